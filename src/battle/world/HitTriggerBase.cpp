#include "battle/world/HitTriggerBase.h"

#include "battle/actors/ActorBase.h"

using engine::CapsuleCollider;
using engine::SphereCollider;

void HitTriggerBase::Setup(ActorBase* actor, HitEventManager_OnHit onHit, HitEventManager_OnHitStart onStart,
                           HitEventManager_OnHitFinish onFinish, float offsetZ) {
    FinishHit();
    SetActor(actor);
    if (actor) Object()->SetLayer(engine::LayerByName(LayerFor(actor->ActorType())));
    onHitCallback = std::move(onHit);
    onHitStart = std::move(onStart);
    onHitFinish = std::move(onFinish);
    if (!hitCollider) hitCollider = Object()->Get<engine::Collider>();
    if (!place) place = Object()->LocalPosition();
    Object()->SetLocalPosition(*place + Vec3(0, 0, offsetZ));
    if (const auto* sphere = SphereCollider()) SetWidth(sphere->radius);
    if (const auto* capsule = CapsuleCollider()) {
        SetWidth(capsule->radius);
        SetHeight(capsule->height);
    }
    isNeedDefaultSize = false;
}

void HitTriggerBase::FinishHit() {
    if (onHitFinish && HitId() != -1) onHitFinish(HitId());
    SetHitId(-1);
}

void HitTriggerBase::Activate() {
    FinishHit();
    if (onHitStart) SetHitId(onHitStart());
    if (const ActorBase* actor = Actor()) SetStartPosition(actor->Position());
    Object()->SetActive(true);
    SetIsEnabled(true);
}

void HitTriggerBase::Deactivate() {
    if (isNeedDefaultSize) {
        RestretchCollider(hitCollider);
        isNeedDefaultSize = false;
    }
    FinishHit();
    SetIsEnabled(false);
    Object()->SetActive(false);
}

void HitTriggerBase::SetCollisionSize(float radius, float height) {
    SetWidth(radius);
    if (auto* sphere = SphereCollider()) {
        center.z = height * 0.5f;
        defaultSize = Vec3(sphere->radius);
        sphere->radius = radius;
        sphere->center = center;
    } else if (auto* capsule = CapsuleCollider()) {
        center[capsule->axis] = height * 0.5f;
        defaultSize = {capsule->radius, capsule->height, capsule->radius};
        capsule->radius = radius;
        capsule->height = height;
        SetHeight(height);
        capsule->center = center;
    }
}

void HitTriggerBase::SetDefaultSize(const engine::Collider* collider) {
    if (isNeedDefaultSize) return;
    if (const auto* sphere = dynamic_cast<const engine::SphereCollider*>(collider)) defaultSize = Vec3(sphere->radius);
    else if (const auto* capsule = dynamic_cast<const engine::CapsuleCollider*>(collider))
        defaultSize = {capsule->radius, capsule->height, capsule->radius};
}

void HitTriggerBase::CompressCollider(engine::Collider* collider, Vec3 recastSize) {
    if (recastSize.x >= defaultSize.x) return;
    if (auto* sphere = dynamic_cast<engine::SphereCollider*>(collider)) {
        sphere->radius = recastSize.x;
    } else if (auto* capsule = dynamic_cast<engine::CapsuleCollider*>(collider)) {
        capsule->radius = recastSize.x;
        capsule->height = recastSize.y;
    }
}

void HitTriggerBase::RestretchCollider(engine::Collider* collider) {
    if (auto* sphere = dynamic_cast<engine::SphereCollider*>(collider)) {
        sphere->radius = defaultSize.x;
    } else if (auto* capsule = dynamic_cast<engine::CapsuleCollider*>(collider)) {
        capsule->radius = defaultSize.x;
        capsule->height = defaultSize.y;
    }
}

float HitTriggerBase::GetDefaultRadius() const {
    if (const auto* capsule = CapsuleCollider()) return capsule->radius;
    const auto* sphere = SphereCollider();
    return sphere ? sphere->radius : 0;
}

void HitTriggerBase::SetColliderCenter(Vec3 value) {
    center = value;
    if (hitCollider) hitCollider->center = value;
}

engine::Quat HitTriggerBase::GetColliderRotation() const {
    const auto* capsule = CapsuleCollider();
    if (!capsule || capsule->axis == 1) return engine::NoRotation;
    return engine::FromEuler(capsule->axis == 0 ? Vec3(0, 0, 90) : Vec3(90, 0, 0));
}
