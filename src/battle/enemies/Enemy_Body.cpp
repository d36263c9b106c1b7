#include "battle/enemies/Enemy.h"

#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyWeaponContainer.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/ModelTextureChanger.h"
#include "battle/players/NodeData.h"
#include "battle/players/ShadowController.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/MapManager.h"
#include "engine/Media.h"

using Ostravins::ActorType;

void Enemy::SimpleAssaultMove(float speed) {
    moveDist = Forward() * assaultMoveSpeed * speed;
    SetMoveVector(moveDist);
}

void Enemy::ChangeDir(float yAngle) {
    Object()->SetRotation(engine::AngleAxis(yAngle, engine::Up) * Object()->Rotation());
}

void Enemy::Face(Vec3 position) {
    const Vec3 own = Position();
    if (position.x != own.x || position.z != own.z) Object()->LookAt({position.x, own.y, position.z});
}

void Enemy::ChangeDirFromTargetActor(float yAngle) {
    if (const ActorBase* target = BattleSceneManager().GetActor(TargetActorType(), TargetActorId()))
        SetDirectionToTarget(*target);
    ChangeDir(yAngle);
}

void Enemy::ChangeDirToNearestWayPoint(float) {
    Vec3 wayPoint{0, 0, 0};
    const auto* map = BattleSceneManager().MapManager().Get();
    if (map && map->TryGetNearestWayPoint(AreaId(), Position(), Position(), wayPoint)) Face(wayPoint);
}

void Enemy::ActivateAttackCollision(HitNodeType nodeType, std::uint32_t damageParamId, std::uint32_t level,
                                    std::uint32_t collisionWidth, std::uint32_t collisionHeight) {
    auto& hits = *hitCollisionController;
    // Switched on twice, it would keep the first attack's hit id for ever.
    hits.DeactivateAttackHitCollision(nodeType);
    hits.SetAttackCollisionSize(
        nodeType, static_cast<float>(collisionWidth) / 100, static_cast<float>(collisionHeight) / 100);
    hits.SetAttackInfo(nodeType, damageParamId, level, damageParamId, 1, 0, false, false);
    hits.ActivateAttackHitCollision(nodeType);
}

void Enemy::DeactivateAttackCollision(HitNodeType nodeType) {
    hitCollisionController->DeactivateAttackHitCollision(nodeType);
}

void Enemy::SetStriking(bool isStriking) {
    if (!isStriking) hitCollisionController->DeactivateAllAttackHitCollision();
}

bool Enemy::GetAttackCollisionTransform(HitNodeType nodeType, engine::SceneObject*& tf) const {
    return hitCollisionController->GetCollisionTransform(nodeType, tf);
}
bool Enemy::GetAttackCollisionCenter(HitNodeType nodeType, Vec3& center) const {
    return hitCollisionController->GetCollisionCenter(nodeType, center);
}
bool Enemy::GetAttackCollisionRotation(HitNodeType nodeType, engine::Quat& rotation) const {
    return hitCollisionController->GetCollisionRotation(nodeType, rotation);
}
bool Enemy::IsAttackCollisionCapsule(HitNodeType nodeType) const {
    return hitCollisionController->IsCapsuleCollision(nodeType);
}

void Enemy::SetBuildingDestroyerCollisions(bool isEnable) {
    if (hitCollisionController) hitCollisionController->SetBuildingDestroyerCollisions(isEnable);
}

void Enemy::SetBodyEnabled(bool isEnabled) {
    if (myRigidBody) myRigidBody->isKinematic = !isEnabled;
    if (moveCollider) moveCollider->SetEnabled(isEnabled);
    if (hitCollisionController) hitCollisionController->SetOptionMoveCollidersEnabled(isEnabled);
}

void Enemy::EnableRigidbody() { SetBodyEnabled(true); }
void Enemy::DisableRigidbody() { SetBodyEnabled(false); }

void Enemy::SetFlying(bool isFlying) {
    if (myRigidBody) myRigidBody->usesGravity = !isFlying;
    moveCollider->SetEnabled(!isFlying);
    if (isFlying) hitCollisionController->DeactivateDefenseHitCollision();
    else hitCollisionController->ActivateDefenseHitCollision();
    isCanTargetLockOn = !isFlying;
}

void Enemy::EnableFlying() { SetFlying(true); }
void Enemy::DisableFlying() { SetFlying(false); }

void Enemy::SetHidden(bool active) {
    isHidden = active;
    if (modelRenderer) modelRenderer->isVisible = !active;
    shadow->SetEnabled(!active);
    SetBodyEnabled(!active);
    auto& bsm = BattleSceneManager();
    auto* ui = bsm.BattleUI().Get();
    if (active) {
        bsm.DeactiveActorUI(ActorType::Enemy, ActorId());
        if (ui) ui->HideMapPointer(ActorId(), ActorType::Enemy);
    } else {
        bsm.ActiveActorUI(ActorType::Enemy, ActorId());
        if (ui) ui->ShowMapPointer(ActorId(), ActorType::Enemy);
    }
}

void Enemy::SetEscape(bool active) {
    isEscape = active;
    SetIsIgnorePull(active);
}

void Enemy::SetPull(Vec3 dstPosition, float power) {
    pullDstPosition = dstPosition;
    pullPower = power;
}
void Enemy::FinishPull() { pullPower = 0; }

void Enemy::SetTexture(std::int32_t index) {
    if (textureChanger) textureChanger->SetTexture(index);
}

void Enemy::ChangeWeaponEnable(bool isEnable, std::int32_t index) {
    if (weaponContainer) weaponContainer->ChangeEnable(isEnable, index);
}

void Enemy::SetSlowMode(float slowRatio) { animationController->SetSlowMode(slowRatio); }

void Enemy::SetShadowRoot() {
    engine::SceneObject* root = NodeData() ? NodeData()->ShadowRoot.Get() : nullptr;
    if (!root) return;
    shadow->SetRoot(root);
    isChangedShadowRoot = true;
}
