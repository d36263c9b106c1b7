#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "home/hall/HomeBaseBackground.h"

class GachaArrow;
class GachaCamera;
class GachaCrystalObject;
class TownNpc;
namespace engine {
class Animator;
class ClipPlayer;
class Template;
}  // namespace engine
namespace Ostravins {
class GameEffectPlayer;
/// What the onlookers expect of a draw.
enum class GachaNpcExpectationType : int { Normal, Rare, Extreme };
}  // namespace Ostravins

/// Somebody who looks on: one of two figures.
class GachaNpc : public Tavro::CustomBehaviour {
public:
    void Init(const engine::Template& normalPrefab, const engine::Template& rarePrefab,
              const engine::SceneObject* target);
    void HideNpcObject();
    /// 0 normal, 1 rare; any other shows nobody.
    void SetNpc(int type);
    int GetNpcType() const { return npcType; }
    engine::Animator* GetNpcAnimator() const;
    void PlayAction(int state);

private:
    std::vector<engine::Ref<TownNpc>> npcDatas;
    int npcType = 0;
};

/// The stage of the draw: a door, a bow, three crystals and those who look on.
class HomeGachaBackground : public HomeBaseBackground {
public:
    void Init(SceneHome* home) override;
    void Finish(SceneHome* home) override;

    engine::Animator* DoorAnimator() const { return doorAnimator; }
    engine::ClipPlayer* BowAnims() const { return bowAnims; }
    engine::ClipPlayer* ArrowAnims() const { return arrowAnims; }
    const std::vector<engine::Ref<GachaCrystalObject>>& CrystalObjects() const { return crystalObjects; }
    GachaArrow* ArrowObject() const { return arrowObject; }
    engine::SceneObject* ResultCrystalParent() const { return resultCrystalParent; }
    engine::SceneObject* ResultDetailCrystalParent() const { return resultDetailCrystalParent; }
    const std::vector<engine::Ref<GachaNpc>>& GachaNpcs() const { return gachaNpcs; }
    ::GachaCamera* GachaCamera() const { return gachaCamera; }

    void ZoomPlayer(SceneHome* home, float duration, engine::Vec3 screenPosition, engine::Action prevAction,
                    engine::Action afterAction);
    void ZoomMixingPot(SceneHome* home, float duration, engine::Vec3 screenPosition, engine::Action prevAction,
                       engine::Action afterAction);

    // --- crystals
    void IsCrystalActive(bool isActive);
    void ChangeCrystalParentsRunMode();
    void ResetCrystalParents();
    void SetResultCrystalOutSideMode(bool isOutSide);
    void SetResultModelMode();
    void Reset();

    // --- onlookers
    void SetNormalNpcPrefab(std::shared_ptr<engine::Template> value) { normalNpcPrefab = std::move(value); }
    void SetRareNpcPrefab(std::shared_ptr<engine::Template> value) { rareNpcPrefab = std::move(value); }
    void CreateNpc();
    void SetNpc(Ostravins::GachaNpcExpectationType type);
    void SetNpcPlayAnimation(int state);
    bool CheckNpcAnimState(int index, std::string_view name) const;
    static bool CheckAnimState(const engine::Animator& animator, std::string_view name);

    // --- effects
    void MaskEffect(Ostravins::GameEffectPlayer& effects, bool isPlay);
    /// Plays the crystals once out of view, so that the first draw needn't wait for them.
    void PreLoadEffect(Ostravins::GameEffectPlayer& effects);
    void UnloadPreEffect(Ostravins::GameEffectPlayer& effects);

private:
    PART(HomeActorPoint, playerPoint);
    PART(HomeActorPoint, mixingPot);
    PART(engine::Animator, doorAnimator);
    PART(engine::ClipPlayer, bowAnims);
    PART(engine::ClipPlayer, arrowAnims);
    PART(GachaArrow, arrowObject);
    PART(engine::SceneObject, crystalRunParent);
    PART(engine::SceneObject, resultCrystalParent);
    PART(engine::SceneObject, resultDetailCrystalParent);
    PARTS(GachaNpc, gachaNpcs);
    PART(engine::SceneObject, maskRoot);
    PART(::GachaCamera, gachaCamera);
    // Behind the onlookers, who are told apart by their number among all parts: the crystals leave these as they fly.
    PARTS(GachaCrystalObject, crystalObjects);

    std::vector<engine::Ref<engine::SceneObject>> crystalInitialParents;
    std::vector<engine::Vec3> crystalPlaces;  // below them, in a row
    engine::Vec3 resultCrystalPosition{0, 0, 0};
    std::uint32_t maskEffectHandle = 0;
    std::shared_ptr<engine::Template> normalNpcPrefab, rareNpcPrefab;
    std::vector<std::uint32_t> preLoadEffectHandleIds;
};
