#include "battle/players/ControllerHelper.h"

#include <algorithm>
#include <limits>

#include "battle/players/AvatarUtil.h"
#include "engine/SceneObject.h"

using engine::SceneObject, engine::Vec3;

namespace {

Vec3 GetNormal(ControllerHelper::Axis axis) {
    Vec3 normal{0, 0, 0};
    if (axis != ControllerHelper::Axis::none) normal[static_cast<int>(axis)] = 1;
    return normal;
}

/// What is left of a point in the plane of the turn.
Vec3 Masked(Vec3 point, ControllerHelper::Axis axis) { return point * (Vec3(1) - GetNormal(axis)); }

}  // namespace

float ControllerHelper::TargetData::GetTagetAngle(Axis axis, const SceneObject& transform, float center) const {
    if (!target) return offset;
    Vec3 point = target->Position();
    if (parent) point += engine::Rotate(parent->Rotation(), lookPoition);
    float angle;
    Vec3 turn;
    engine::ToAngleAxis(
        engine::TurnBetween(initOffsetWithMask, Masked(transform.PointToLocal(point), axis)), angle, turn);
    if (engine::Dot(turn, GetNormal(axis)) < 0) angle = -angle;
    if (angle > center + 180) angle -= 360;
    else if (angle < center - 180) angle += 360;
    return angle * influence + offset;
}

void ControllerHelper::TargetData::InitTargetData(const SceneObject& transform, Axis axis) {
    if (!target) return;
    targetName = target->Name();
    parent = target->Parent();
    Vec3 point = target->Position();
    if (parent) point += engine::Rotate(parent->Rotation(), lookPoition);
    initOffsetWithMask = Masked(transform.PointToLocal(point), axis);
}

void ControllerHelper::TargetData::InitTarget(SceneObject* root, const SceneObject& transform, Axis axis) {
    if (targetName.empty() && target) targetName = target->Name();
    target = AvatarUtil::FindAllChild(root, targetName);
    InitTargetData(transform, axis);
}

void ControllerHelper::LookData::Awake(const SceneObject& transform) const {
    for (const auto& target : targets) target->InitTargetData(transform, axis);
}

void ControllerHelper::LookData::InitLook(SceneObject* root, const SceneObject& transform) const {
    for (const auto& target : targets) target->InitTarget(root, transform, axis);
}

engine::Quat ControllerHelper::LookData::UpdateLook(const SceneObject& transform) const {
    constexpr float infinity = std::numeric_limits<float>::infinity();
    float sum = 0, least = infinity, most = -infinity;
    for (const auto& target : targets) {
        const float angle = target->GetTagetAngle(axis, transform, (max + min) / 2);
        sum += angle;
        least = std::min(least, angle);
        most = std::max(most, angle);
    }
    const auto limit = [this](float angle) { return std::max(std::min(angle, max), min); };
    const float angle =
        solutionStrategy == SolutionStrategy::max   ? limit(most)
        : solutionStrategy == SolutionStrategy::min ? limit(least)
        : targets.empty()                           ? 0
                                                    : limit(sum / static_cast<float>(targets.size()));
    return engine::AngleAxis(angle, GetNormal(axis));
}
