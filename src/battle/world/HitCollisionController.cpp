/*
 * Passes orders for an actor's colliders on to the right triggers. Attack triggers are addressed
 * by node through At, while defence triggers, option colliders and building destroyer colliders
 * are switched as whole groups. The setup calls come first: they give the triggers their actor and
 * handlers, and the defence setup also fixes how many triggers the later switching covers. After
 * that an attack is described with SetAttackInfo and the size and centre setters, then switched on
 * and off for its node.
 */
#include "battle/world/HitCollisionController.h"

#include "battle/world/HitEventManager.h"

REGISTER_COMPONENT(HitCollisionController)

HitCollisionController::EnemyPrefabHitInfo HitCollisionController::EnemyPrefabHitInfo::Create(
    const engine::Collider& collider) {
    const engine::SceneObject& object = *collider.Object();
    EnemyPrefabHitInfo info;
    info.Name = object.Name();
    // An object at the root has no parent, and the name stays empty.
    if (const engine::SceneObject* parent = object.Parent()) info.ParentNodeName = parent->Name();
    info.LocalPosition = object.LocalPosition();
    info.LocalRotaion = object.LocalEuler();
    info.LocalScale = object.LocalScale();
    info.Center = collider.center;
    info.IsTrigger = collider.isTrigger;
    // Capsule is the starting value, and only a sphere changes it.
    info.ColliderType = HitTriggerBase::CollisionType::Capsule;
    if (const auto* sphere = dynamic_cast<const engine::SphereCollider*>(&collider)) {
        info.ColliderType = HitTriggerBase::CollisionType::Sphere;
        info.Radius = sphere->radius;
    }
    // Only a capsule has height and direction; for a sphere both stay 0.
    if (const auto* capsule = dynamic_cast<const engine::CapsuleCollider*>(&collider)) {
        info.Radius = capsule->radius;
        info.Height = capsule->height;
        info.Direction = capsule->axis;
    }
    return info;
}

// Gives null for an empty slot as well as for a node beyond the end of the list, which may be
// shorter than the number of nodes. The functions that take a node rely on this to do nothing or
// to report false.
AttackHitTrigger* HitCollisionController::At(HitNodeType node) const {
    const auto index = static_cast<std::size_t>(node);
    return index < attackHitTriggers.size() ? attackHitTriggers[index].Get() : nullptr;
}

void HitCollisionController::SetupAttackHitCollision(ActorBase* actor, const HitEventManager_OnHit& onHit,
                                                     const HitEventManager_OnHitStart& onStart,
                                                     const HitEventManager_OnHitFinish& onFinish, float offsetZ) {
    for (const auto& trigger : attackHitTriggers) {
        if (!trigger) continue;
        trigger->Setup(actor, onHit, onStart, onFinish, offsetZ);
        // A trigger is off after the setup, so nothing hits until its node is activated.
        trigger->Deactivate();
        // One size serves the whole actor, and the last trigger present decides: with radii 0.3
        // and then 0.5 it is 0.5. With no trigger the former value stays.
        attackCollisionSize = trigger->GetDefaultRadius();
    }
}

// The handlers are bound to the given event manager, which therefore has to outlive their use by
// the triggers.
void HitCollisionController::SetupAttackHitCollision(ActorBase& actor, HitEventManager& events, float offsetZ) {
    SetupAttackHitCollision(&actor, engine::Bind(&events, &HitEventManager::OnRiseHitEvent),
                            engine::Bind(&events, &HitEventManager::OnRiseHitStartEvent),
                            engine::Bind(&events, &HitEventManager::OnRiseHitFinishEvent), offsetZ);
}

void HitCollisionController::SetupDefenseHitCollision(ActorBase* actor) {
    // The count includes empty slots, because the switching loops use it as an index limit and
    // test each slot themselves.
    defenseHitCollisionNum = defenseHitTriggers.size();
    // Defence triggers get the actor but no handlers, so hits are reported from the attack side.
    for (const auto& trigger : defenseHitTriggers)
        if (trigger) trigger->Setup(actor, nullptr, nullptr, nullptr, 0);
}

// Grows the list to one slot per node and keeps the triggers already in it. The new trigger is
// only stored: it gets its actor and handlers from a later SetupAttackHitCollision.
void HitCollisionController::SetAttackHitTrigger(HitNodeType node, AttackHitTrigger* trigger) {
    if (attackHitTriggers.size() < AttackHitNodeNum) attackHitTriggers.resize(AttackHitNodeNum);
    attackHitTriggers[static_cast<std::size_t>(node)] = trigger;
}

// Describes the attack but does not switch the trigger on; that takes ActivateAttackHitCollision.
void HitCollisionController::SetAttackInfo(HitNodeType node, std::uint32_t attackId, std::uint32_t level,
                                           std::uint32_t riseId, std::int32_t hitNumByUnit, std::int32_t hitInterval,
                                           bool isAllHit, bool isPenetratable) {
    if (auto* trigger = At(node))
        trigger->SetAttack(attackId, level, riseId, hitNumByUnit, hitInterval, isAllHit, isPenetratable);
}

void HitCollisionController::SetAttackCollisionSize(HitNodeType node, float radius, float height) {
    if (auto* trigger = At(node)) trigger->SetCollisionSize(radius, height);
}

void HitCollisionController::SetAttackCenterPos(HitNodeType node, Vec3 position) {
    if (auto* trigger = At(node)) trigger->SetColliderCenter(position);
}

void HitCollisionController::ActivateAttackHitCollision(HitNodeType node) {
    if (auto* trigger = At(node)) trigger->Activate();
}

void HitCollisionController::DeactivateAttackHitCollision(HitNodeType node) {
    if (auto* trigger = At(node)) trigger->Deactivate();
}

void HitCollisionController::DeactivateAllAttackHitCollision() {
    for (const auto& trigger : attackHitTriggers)
        if (trigger) trigger->Deactivate();
}

void HitCollisionController::ActivateDefenseHitCollision() {
    // The count is 0 before SetupDefenseHitCollision, so an earlier call switches nothing on.
    for (std::size_t i = 0; i < defenseHitCollisionNum; ++i)
        if (defenseHitTriggers[i]) defenseHitTriggers[i]->Activate();
}

void HitCollisionController::DeactivateDefenseHitCollision() {
    for (std::size_t i = 0; i < defenseHitCollisionNum; ++i)
        if (defenseHitTriggers[i]) defenseHitTriggers[i]->Deactivate();
}

void HitCollisionController::DoAttackExitTrigger(HitNodeType node, Vec3 position, float radius,
                                                 engine::LayerMask layerMask) {
    auto* trigger = At(node);
    if (!trigger) return;
    // The buffer limits the search to 256 colliders. Cutting it to the returned number keeps the
    // unfilled null entries out of the loop.
    std::vector<engine::Collider*> found(256);
    found.resize(engine::Physics::OverlapSphere(position, radius, layerMask, found));
    for (engine::Collider* collider : found) trigger->OnTriggerExit(*collider);
}

// The output is written in either case, so a false result also clears what the caller had in it.
bool HitCollisionController::GetCollisionTransform(HitNodeType node, engine::SceneObject*& transform) const {
    const auto* trigger = At(node);
    transform = trigger ? trigger->Object() : nullptr;
    return trigger;
}

bool HitCollisionController::GetCollisionCenter(HitNodeType node, Vec3& center) const {
    const auto* trigger = At(node);
    // The zero centre could also be a real one, so only the return value tells whether there is a
    // trigger.
    center = trigger ? trigger->GetColliderCenter() : Vec3(0, 0, 0);
    return trigger;
}

bool HitCollisionController::GetCollisionRotation(HitNodeType node, engine::Quat& rotation) const {
    const auto* trigger = At(node);
    // Four zeros are not a valid rotation; the caller must look at the result before using it.
    rotation = trigger ? trigger->GetColliderRotation() : engine::Quat(0, 0, 0, 0);
    return trigger;
}

// False means either another shape or no trigger at this node.
bool HitCollisionController::IsCapsuleCollision(HitNodeType node) const {
    const auto* trigger = At(node);
    return trigger && trigger->IsCapsuleCollider();
}

void HitCollisionController::SetOptionMoveCollidersEnabled(bool enabled) {
    for (const auto& collider : optionMoveColliders)
        if (collider) collider->SetEnabled(enabled);
}

// OnMade calls this with false, so these colliders stay off until they are asked for.
void HitCollisionController::SetBuildingDestroyerCollisions(bool enabled) {
    for (const auto& collider : buildingDestroyerColliders)
        if (collider) collider->SetEnabled(enabled);
}
