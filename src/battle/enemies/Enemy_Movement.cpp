#include "battle/enemies/Enemy.h"

#include "engine/Unbuilt.h"

bool Enemy::TryStartMoveDirect(Vec3, Vec3, float) {
    engine::Unbuilt();
    return false;
}

bool Enemy::TryStartMovePath(std::vector<Vec3>, std::int32_t, float, float) {
    engine::Unbuilt();
    return false;
}

std::int32_t Enemy::TryUpdateMovePath(Vec3, float, float) {
    engine::Unbuilt();
    return {};
}

std::int32_t Enemy::TryUpdateFlyMovePath(Vec3, float, float) {
    engine::Unbuilt();
    return {};
}

bool Enemy::CheckRange(Vec3, float) const {
    engine::Unbuilt();
    return false;
}

void Enemy::SetDirectionToTarget(const ActorBase&) { engine::Unbuilt(); }

bool Enemy::TurnToTarget(Vec3, float, float) {
    engine::Unbuilt();
    return false;
}

void Enemy::HitAttack(DamageCommand&) { engine::Unbuilt(); }
void Enemy::RiseBuff(std::span<BuffController_BuffData>) { engine::Unbuilt(); }
