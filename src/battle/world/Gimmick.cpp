#include "battle/world/Gimmick.h"

#include "battle/enemies/EnemyAnimationController.h"
#include "engine/Unbuilt.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Character/GimmickRootPrefab.prefab", Gimmick)

Gimmick::Gimmick() = default;
Gimmick::~Gimmick() = default;

bool Gimmick::IsDead() const {
    engine::Unbuilt();
    return false;
}

void Gimmick::Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) {
    engine::Unbuilt();
    ActorBase::Init(actorType, hub);
}

void Gimmick::UpdateLogic(RoomFrame battleFrame) {
    engine::Unbuilt();
    ActorBase::UpdateLogic(battleFrame);
}

bool Gimmick::Setup(BattleSceneManager&, std::uint32_t, std::uint32_t, std::uint32_t, Vec3, engine::Quat, Vec3,
                    std::int32_t, std::uint8_t, bool, std::uint32_t) {
    engine::Unbuilt();
    return false;
}

float Gimmick::GetUIOffsetHeight() const {
    engine::Unbuilt();
    return {};
}

void Gimmick::SetBuildingDestroyerCollisions(bool) { engine::Unbuilt(); }
