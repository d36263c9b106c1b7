#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "battle/hud/plates/StatusEffectUi.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/BattleTime.h"

class BattleFloatingInfoObject;
class Enemy;
class StAilmentController;
namespace Ostravins {
enum class PartyPlayStyle : int;
}

enum class BattleFloating_FloatingType : int { Player, Zako, Boss, Other, GO };

/// The plate over an actor: name, HP and what affects it. Pooled; its kind never changes.
class BattleFloating : public Tavro::CustomBehaviour {
public:
    using FloatingType = BattleFloating_FloatingType;
    static constexpr int ClosedPartyIconSpriteId = 3;

    void Init(FloatingType kind, engine::Camera* uiCamera, engine::Camera* battleCamera, engine::Vec3 scale,
              engine::SceneObject* parent, float uiPosZ, const std::shared_ptr<SpriteScriptableObject>& sprites);

    // --- by the kind of actor
    void SetPlayer(const std::string& name, std::int64_t hp, std::int64_t maxHp, engine::Color nameColor);
    void SetEnemy(const std::string& name, std::int64_t hp, std::int64_t maxHp, std::uint32_t level,
                  OstravinsBattleUtil::EnemyStrengthType strengthType);
    void SetBoss(const std::string& name, std::int64_t hp, std::int64_t maxHp, std::uint32_t level);
    void SetBuilding(std::int64_t hp, std::int64_t maxHp) { SetNameless(hp, maxHp); }
    void SetGimmick(std::int64_t hp, std::int64_t maxHp) { SetNameless(hp, maxHp); }
    void SetSummonMonster(std::int64_t hp, std::int64_t maxHp) { SetNameless(hp, maxHp); }
    void SetGateOstravin(const std::string& name, const std::string& message);

    /// What it hangs over, and where its content and a docked marker stand. Without a `markerRoot` the place stays.
    void SetTarget(engine::SceneObject* target, engine::SceneObject* infoRoot, engine::SceneObject* markerRoot,
                   float offsetHeight);
    /// A marker that goes with the plate.
    void AddChildTargetMarker(engine::SceneObject& marker);
    void RemoveChildTargetMarker(engine::SceneObject& marker, engine::SceneObject* newParent);
    void UpdatePosition();
    /// How much of it is to be seen: in a fight all plates together would hide it.
    enum class Shows : int { All, Wounds, Danger };
    void SetShows(Shows shows);
    /// As far as it tells.
    bool IsAlive() const;
    /// Who finds room first.
    enum class Rank : int { Target, Boss, Mine, Others };
    PROPERTY(Rank, RankOfActor, Rank::Others)
    /// What its content takes where it hangs, over the actor's head; nothing while nothing of it shows.
    engine::Rect ContentBox() const;
    /// Where the actor's feet and about the whole of him are seen.
    engine::Vec2 Feet() const { return engine::Vec2(Object()->LocalPosition()); }
    engine::Rect Body() const;
    /// His name and HP glide that far aside, to where they can be read.
    void MoveContent(engine::Vec2 aside);
    /// It fades to that, or appears again.
    void FadeContent(float alpha);
    /// Until it is placed again.
    void HideContent();
    /// What is there would come out mirrored.
    bool IsBehindCamera(engine::Vec3 position) const;
    bool IsOf(const engine::SceneObject& actor) const { return targetTransform.Get() == &actor; }
    /// How far the actor is shown from where he stands.
    engine::Vec3 Aside() const;
    /// Where a point of the battle stands on the canvas of the plate.
    engine::Vec3 WorldToCanvasPoint(engine::Vec3 position) const;
    void InitHp(std::int64_t hp, std::int64_t maxHp, const StAilmentController* ailments);
    void UpdateHp(std::int64_t hp);
    void SetName(const std::string& name);
    void SetNameColor(engine::Color color);
    void SetRelationFlag(std::uint16_t relation);
    void SetPlayStyle(Ostravins::PartyPlayStyle style, bool inParty);
    void SetMessage(const std::string& text);
    void SetMessageActive(bool on);
    void UpdateStatusIcon(const ActorBase& actor, const StatusEffectUi::Tables& tables);
    void UpdateLogic(RoomFrame curRoomFrame);
    /// Hides the plate of a boss that goes from area to area.
    void SetIsAreaChanging(const Enemy& enemy);
    void SetParent(engine::SceneObject* parent) { Object()->SetParent(parent, false); }
    engine::SceneObject* ChatBalloonRoot() const { return chatBalloonRoot; }
    PROPERTY(FloatingType, Type, FloatingType::Player)
    PROPERTY(bool, ShowTargetMarker, false)

private:
    engine::Color GetEnemyNameColor(OstravinsBattleUtil::EnemyStrengthType strengthType) const;
    void SetNameless(std::int64_t hp, std::int64_t maxHp);
    void SetUseInfoRoot();
    void SetAilmentBuffIcons();

    PART(engine::Canvas, canvas, ".");
    PART(BattleFloatingInfoObject, infoRoot);
    PART(StatusEffectUi, ailmentBuffIcons);
    PART(engine::SceneObject, markerRoot);
    PART(engine::SceneObject, chatBalloonRoot);
    /// By the strength of an enemy.
    FIELD(std::vector<engine::Color>, enemyNameColors,
          {{0.7f, 0.7f, 0.7f, 1}, {1, 1, 1, 1}, {1, 0.7f, 0.3f, 1}, {1, 0.3f, 0.3f, 1}});

    engine::Ref<engine::SceneObject> targetTransform;
    engine::Ref<engine::Camera> uiCamera, battleCamera;
    float uiPosZ = 0;
    engine::Vec2 moved{0, 0};
    engine::Vec3 head{0, 0, 0};  // where the content hangs
    std::vector<std::pair<engine::Ref<engine::SceneObject>, engine::Vec3>>
        overHead;       // what stays there, with its place
    bool isNew = true;  // over its actor
    engine::Vec3 infoRootSub{0, 0, 0}, markerRootSub{0, 0, 0};
};
