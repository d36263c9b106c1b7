#include "battle/enemies/Enemy.h"

#include "engine/Unbuilt.h"

void Enemy::SimpleAssaultMove(float) { engine::Unbuilt(); }
void Enemy::ChangeDir(float) { engine::Unbuilt(); }
void Enemy::ChangeDirFromTargetActor(float) { engine::Unbuilt(); }
void Enemy::ChangeDirToNearestWayPoint(float) { engine::Unbuilt(); }

void Enemy::ActivateAttackCollision(HitNodeType, std::uint32_t, std::uint32_t, std::uint32_t, std::uint32_t) {
    engine::Unbuilt();
}

void Enemy::DeactivateAttackCollision(HitNodeType) { engine::Unbuilt(); }

bool Enemy::GetAttackCollisionTransform(HitNodeType, engine::SceneObject*&) const {
    engine::Unbuilt();
    return false;
}

bool Enemy::GetAttackCollisionCenter(HitNodeType, Vec3&) const {
    engine::Unbuilt();
    return false;
}

bool Enemy::GetAttackCollisionRotation(HitNodeType, engine::Quat&) const {
    engine::Unbuilt();
    return false;
}

bool Enemy::IsAttackCollisionCapsule(HitNodeType) const {
    engine::Unbuilt();
    return false;
}

void Enemy::SetBuildingDestroyerCollisions(bool) { engine::Unbuilt(); }
void Enemy::EnableRigidbody() { engine::Unbuilt(); }
void Enemy::DisableRigidbody() { engine::Unbuilt(); }
void Enemy::EnableFlying() { engine::Unbuilt(); }
void Enemy::DisableFlying() { engine::Unbuilt(); }
void Enemy::SetHidden(bool) { engine::Unbuilt(); }
void Enemy::SetEscape(bool) { engine::Unbuilt(); }
void Enemy::SetPull(Vec3, float) { engine::Unbuilt(); }
void Enemy::FinishPull() { engine::Unbuilt(); }
void Enemy::SetTexture(std::int32_t) { engine::Unbuilt(); }
void Enemy::ChangeWeaponEnable(bool, std::int32_t) { engine::Unbuilt(); }
void Enemy::SetSlowMode(float) { engine::Unbuilt(); }
void Enemy::SetShadowRoot() { engine::Unbuilt(); }
bool Enemy::SetupPreview(::BattleSceneManager&, std::uint32_t, std::uint32_t, std::uint32_t, Vec3, engine::Quat, Vec3,
                         std::int32_t, std::uint8_t, bool) {
    engine::Unbuilt();
    return false;
}

void Enemy::UpdatePreview(RoomFrame) { engine::Unbuilt(); }
