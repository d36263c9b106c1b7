#include "battle/players/RotBone.h"

#include <algorithm>

#include "battle/players/AvatarUtil.h"

REGISTER_COMPONENT(RotBone)
REGISTER_COMPONENT(RotationBone)

using engine::SceneObject;

void RotBone::OnMade() {
    if (targetBone) targetBoneName = targetBone->Name();
}

void RotBone::OnStart() {
    CaptureRest();
    prevQt = initLocalRotation;
    if (!targetBone) targetBone = Object()->Parent();
    boneAxis = WorldMoveVector(-engine::Up * gravity);
}

void RotBone::InitController(SceneObject* root) {
    targetBone = targetBoneName.empty() ? nullptr : AvatarUtil::FindAllChild(root, targetBoneName);
    CaptureRest();
    prevQt = initLocalRotation;
    if (!targetBone) targetBone = Object()->Parent();
}

RotBone::Vec3 RotBone::WorldMoveVector(Vec3 delta) const {
    if (!targetBone) return Vec3(0);
    Vec3 direction = engine::Normalize(Shape(delta, *targetBone) * scaleAxis);
    Flatten(direction, limitationAxis);
    return ToLocal(*Object(), engine::Rotate(targetBone->Rotation(), direction));
}

void RotBone::UpdateController() {
    Vec3 velocity;
    if (!Restore(velocity)) return;
    const Quat turn = engine::TurnBetween(boneAxis, WorldMoveVector(-velocity - engine::Up * gravity));
    const float angle = engine::Angle(prevQt, turn);
    const float part = angle != 0 ? std::min(angleSpeed / angle, 1.0f) : 1;
    prevQt = glm::normalize(prevQt * (1 - part) + turn * (glm::dot(prevQt, turn) < 0 ? -part : part));
    Object()->SetLocalRotation(prevQt);
}

void RotationBone::OnStart() {
    CaptureRest();
    if (!limitationBone) limitationBone = Object()->Parent();
}

void RotationBone::UpdateController() {
    Vec3 velocity;
    if (!limitationBone || !Restore(velocity)) return;
    Vec3 direction = engine::Normalize(Shape(-velocity - engine::Up * gravity, *limitationBone) * scaleAxis);
    Flatten(direction, limitationAxis);
    const Vec3 pulled = ToLocal(*Object(), engine::Rotate(limitationBone->Rotation(), direction));
    float angle;
    Vec3 axis;
    engine::ToAngleAxis(engine::TurnBetween(boneAxis, pulled), angle, axis);
    if (engine::Dot(axis, prevAxis) < 0) angle = -angle, axis = -axis;
    prevAngle += std::clamp(angle - prevAngle, -angleSpeed, angleSpeed);
    Object()->SetLocalRotation(initLocalRotation * engine::AngleAxis(prevAngle, axis));
    prevAxis = axis;
}
