#include "battle/world/Bullet.h"

#include "engine/Unbuilt.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Character/BulletRootPrefab.prefab", Bullet)

Bullet::Bullet() = default;
Bullet::~Bullet() = default;

bool Bullet::IsDead() const {
    engine::Unbuilt();
    return false;
}

void Bullet::Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) {
    engine::Unbuilt();
    ActorBase::Init(actorType, hub);
}

void Bullet::PreUpdateLogic() {
    engine::Unbuilt();
    ActorBase::PreUpdateLogic();
}

void Bullet::UpdateLogic(RoomFrame battleFrame) {
    engine::Unbuilt();
    ActorBase::UpdateLogic(battleFrame);
}

void Bullet::LateUpdateLogic() {
    engine::Unbuilt();
    ActorBase::LateUpdateLogic();
}

void Bullet::ReceivedDamage(DamageCommand cmd) {
    engine::Unbuilt();
    ActorBase::ReceivedDamage(cmd);
}

void Bullet::ReceiveDestroyCommand(std::uint8_t) { engine::Unbuilt(); }
void Bullet::Setup(BattleSceneManager&, std::uint32_t, std::uint32_t, std::uint32_t,
                   const Ostravins::Master::BulletMasterData&, ActorBase&, Vec3, ActorBase*, float, float, bool) {
    engine::Unbuilt();
}

void Bullet::Shot() { engine::Unbuilt(); }
void Bullet::SetTarget(::Ostravins::ActorType, std::uint32_t, Vec3) { engine::Unbuilt(); }
void Bullet::ShotPreview() { engine::Unbuilt(); }
