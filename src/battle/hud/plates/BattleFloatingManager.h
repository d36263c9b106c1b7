#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "battle/hud/plates/BattleFloating.h"

struct BattleSyncSettings;
namespace Ostravins {
enum class ActorType : int;
}
namespace engine {
class Template;
}

/// Makes all plates of a battle beforehand, as many of each kind as the room says, and lends them out.
class BattleFloatingManager : public engine::Referable {
public:
    using FloatingType = BattleFloating::FloatingType;
    /// What to make: a template and a count for each kind.
    struct BattleFloatingSet {
        using Prefab = std::shared_ptr<engine::Template>;
        Prefab PlayerPrefab, ZakoPrefab, BossPrefab, OtherPrefab, GOPrefab;
        int PlayerCount = 0, ZakoCount = 0, BossCount = 0, OtherCount = 0, GOCount = 0;
        int Sum() const { return PlayerCount + ZakoCount + BossCount + OtherCount + GOCount; }
        void SetFromSyncSettings(const BattleSyncSettings& settings);
    };

    void Init(const BattleFloatingSet& set, engine::SceneObject* freeParent, engine::SceneObject* activeParent,
              engine::Camera* uiCamera, engine::Camera* battleCamera, engine::Vec3 scale, float z,
              const std::shared_ptr<SpriteScriptableObject>& statusIcons);
    static FloatingType GetFloatingTypeFromActorType(Ostravins::ActorType actorType, bool isBoss);
    /// None while all of that kind are in use.
    BattleFloating* AllocObject(FloatingType kind);
    void FreeObject(BattleFloating* plate);
    /// `keys`: what else lies over the battle, measured as the plates are; `numbers`: what flies up from the struck,
    /// for which plates make way.
    void UpdateLogic(std::span<const engine::Rect> keys = {}, std::span<const engine::Rect> numbers = {});
    /// What can't be covered, since the last step: plates, keys and the player.
    const std::vector<engine::Rect>& Taken() const { return taken; }

private:
    using Plates = std::vector<engine::Ref<BattleFloating>>;
    Plates* FreeList(FloatingType kind);

    std::array<Plates, 5> freeLists;  // by kind
    Plates activeList;
    std::vector<engine::Rect> taken;
    engine::Ref<engine::SceneObject> parent, activeParent;
};
