#include "battle/enemies/Enemy.h"

#include "engine/Unbuilt.h"

void Enemy::ReceivedDamage(DamageCommand cmd) {
    engine::Unbuilt();
    ActorBase::ReceivedDamage(cmd);
}

void Enemy::Wince(bool) { engine::Unbuilt(); }
void Enemy::KnockBack(Vec3, float, float, bool, bool) { engine::Unbuilt(); }
void Enemy::Blow(Vec3, float, float, int, bool) { engine::Unbuilt(); }
void Enemy::Faint() { engine::Unbuilt(); }
void Enemy::HitStop(int, int) { engine::Unbuilt(); }
void Enemy::RiseStAilment(command::StAilmentCommand&) { engine::Unbuilt(); }
void Enemy::ReceiveDestroyCommand(std::uint8_t) { engine::Unbuilt(); }

bool Enemy::CanHit(const HitEventManager_HitEvent&) const {
    engine::Unbuilt();
    return false;
}

void Enemy::SetSuperArmor(SuperArmorType) { engine::Unbuilt(); }
void Enemy::ClrSuperArmor(SuperArmorType) { engine::Unbuilt(); }
void Enemy::Down(float) { engine::Unbuilt(); }
void Enemy::Paralysis() { engine::Unbuilt(); }
void Enemy::OnDamaged() { engine::Unbuilt(); }
void Enemy::OnDead() { engine::Unbuilt(); }
void Enemy::PlayDestroyBlow(ActorBase*) { engine::Unbuilt(); }
void Enemy::ClearDestroyBlow() { engine::Unbuilt(); }
void Enemy::ChangeAfterDamageState() { engine::Unbuilt(); }
void Enemy::ExecuteDestroy() { engine::Unbuilt(); }
void Enemy::ForceExecuteDestroy() { engine::Unbuilt(); }
void Enemy::ExecuteEscape() { engine::Unbuilt(); }

bool Enemy::IsOnDeadSummonInvoke() const {
    engine::Unbuilt();
    return false;
}

void Enemy::SetEscapeShader() { engine::Unbuilt(); }
void Enemy::SetEscapeColor(float) { engine::Unbuilt(); }

bool Enemy::DeathBlowLogic(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::FaintLogic(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::BlowLogic(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::KnockBackLogic(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::ParalysisLogic(Signal) {
    engine::Unbuilt();
    return false;
}

void Enemy::playSandEffect() { engine::Unbuilt(); }
