#include "battle/players/FlutterBone.h"

#include <algorithm>
#include <cmath>

#include "battle/players/AvatarUtil.h"

REGISTER_COMPONENT(FlutterBone)

using engine::Quat, engine::SceneObject, engine::Vec3;

float FlutterBone::TargetData::CorrectAngle(float degrees) {
    return degrees > 180 ? degrees - 360 : degrees < -180 ? degrees + 360 : degrees;
}

bool FlutterBone::TargetData::WorldMoveVector(Vec3 delta, Vec3& out) {
    out = delta;
    if (!target) return false;
    Vec3 local = ToLocal(*target, delta);
    bool isLimited = false;
    if (bLimitationAxis) {
        baseAxis = {0, 0, 0};
        isLimited = Flatten(local, limitationAxis);
    } else {
        if (limitationAxis != Axis::none) baseAxis = -Vector(limitationAxis);
        Vec3 angles = engine::ToEuler(engine::TurnBetween(baseAxis, local));
        for (int i = 0; i < 3; ++i) {
            angles[i] = CorrectAngle(angles[i]);
            const float limited = std::clamp(angles[i], limitationEulerMin[i], limitationEulerMax[i]);
            isLimited |= limited != angles[i];
            angles[i] = limited;
        }
        local = engine::Rotate(engine::FromEuler(angles), baseAxis);
    }
    out = engine::Rotate(target->Rotation(), local);
    return isLimited;
}

bool FlutterBone::TargetData::WorldMoveVector(Quat rot, Vec3 delta, Vec3& out) {
    if (!target) return WorldMoveVector(delta, out);
    const Quat before = target->Rotation();
    target->SetRotation(rot);
    const bool isLimited = WorldMoveVector(delta, out);
    target->SetRotation(before);
    return isLimited;
}

void FlutterBone::TargetData::InitTarget(SceneObject* root) {
    SceneObject* found = targetName.empty() ? nullptr : AvatarUtil::FindAllChild(root, targetName);
    if (!found) {
        targetName = reserveTargetName;
        if (!targetName.empty()) found = AvatarUtil::FindAllChild(root, targetName);
    }
    if (found) target = found;
    if (target) targetName = target->Name();
}

void FlutterBone::OnMade() {
    CaptureRest();
    prevQt = initLocalRotation;
    boneAxis = ToLocal(*Object(), -engine::Up * gravity);
    for (const auto& limit : targets)
        if (limit->target) limit->targetName = limit->target->Name();
}

void FlutterBone::InitController(SceneObject* root) {
    OnMade();
    for (const auto& limit : targets) limit->InitTarget(root);
}

void FlutterBone::CopyController(const EquipmentController& ec) {
    const auto* other = dynamic_cast<const FlutterBone*>(&ec);
    if (!other) return;
    CopySettings(*other);
    solutionStrategy = other->solutionStrategy;
    targets = other->targets;
    scaleAxis = other->scaleAxis;
}

void FlutterBone::UpdateController() {
    Vec3 velocity;
    if (!Restore(velocity)) return;
    const Quat turn = engine::TurnBetween(boneAxis, WorldMoveVector(-velocity - engine::Up * gravity));
    const float angle = engine::Angle(prevQt, turn);
    prevQt = engine::Slerp(prevQt, turn, angle != 0 ? std::min(angleSpeed / angle, 1.0f) : 1);
    Object()->SetLocalRotation(prevQt);
}

Vec3 FlutterBone::WorldMoveVector(Vec3 delta) const {
    const float strength = hardness > 0 ? std::pow(engine::Length(delta) / hardness, power) : 0;
    return engine::Normalize(ToLocal(*Object(), Limit(engine::Normalize(delta))) * strength * scaleAxis);
}

Vec3 FlutterBone::Limit(Vec3 direction) const {
    Vec3 out = direction;
    if (solutionStrategy == SolutionStrategy::average) {
        if (targets.empty()) return out;
        Quat middle = engine::NoRotation;
        float sum = 0;
        for (const auto& limit : targets) {
            if (!limit->target || limit->weight <= 0) continue;
            sum += limit->weight;
            middle = engine::Slerp(middle, limit->target->Rotation(), limit->weight / sum);
        }
        targets.front()->WorldMoveVector(middle, direction, out);
        return out;
    }
    for (const auto& limit : targets) {
        const bool isLimited = limit->WorldMoveVector(out, out);
        if (!isLimited && solutionStrategy == SolutionStrategy::Or) return direction;
    }
    return out;
}
