#include "battle/players/DampedSpringMotionCopier.h"

#include <numbers>

#include "battle/players/DampedSpring.h"
#include "engine/Physics.h"

REGISTER_COMPONENT(DampedSpringMotionCopier)

using Freeze = DampedSpringMotionCopier::PositionalSpringTweaksAndState::eFreezeType;

engine::Vec3 DampedSpringMotionCopier::PositionalSpringTweaksAndState::Target() const {
    return frozenWorldlOffset + sourceObject->PointToWorld(frozenLocalOffset);
}

void DampedSpringMotionCopier::OnStart() {
    if (auto& spring = positionalSpring; spring.sourceObject) {
        const Vec3 own = Object()->Position();
        if (spring.fixRelativePositionAtStart == Freeze::IN_WORLD_FRAME)
            spring.frozenWorldlOffset = own - spring.sourceObject->Position();
        else if (spring.fixRelativePositionAtStart == Freeze::IN_SOURCE_LOCAL_FRAME)
            spring.frozenLocalOffset = spring.sourceObject->PointToLocal(own);
        spring.lastSourcePosition = spring.Target();
        spring.lastPosition = own;
    }
    if (auto& spring = rotationalSpring; spring.sourceObject) {
        const Quat own = Object()->Rotation(), source = spring.sourceObject->Rotation();
        if (spring.fixRelativeOrientationAtStart) spring.frozenLocalOffset = glm::inverse(source) * own;
        spring.lastSourceRotation = source * spring.frozenLocalOffset;
        spring.lastRotation = own;
    }
}

void DampedSpringMotionCopier::OnStep() {
    if (auto& spring = positionalSpring; resetOnNextUpdate && spring.sourceObject) {
        spring.lastPosition = spring.lastSourcePosition = spring.Target();
        spring.springVelocity = {0, 0, 0};
        Object()->SetPosition(spring.lastPosition);
        resetOnNextUpdate = false;
        return;
    }
    ApplyPositionalSpring(engine::PhysicsStep);
    ApplyRotationalSpring(engine::PhysicsStep);
}

void DampedSpringMotionCopier::ApplyPositionalSpring(float zDt) {
    auto& spring = positionalSpring;
    if (!spring.sourceObject || spring.motionCopyingType == eMotionCopyingType::NO_MOTION_COPYING) return;
    const Vec3 target = spring.Target();
    if (spring.motionCopyingType == eMotionCopyingType::INSTANT_REPOSITIONING) return Object()->SetPosition(target);

    const bool isCarried = spring.applySpringInMovingReferenceFrame;
    const Vec3 carried = isCarried ? (target - spring.lastSourcePosition) / zDt : Vec3(0);
    const Vec3 displacement = spring.lastPosition - (isCarried ? spring.lastSourcePosition : target);
    Vec3 result;
    for (int i = 0; i < 3; ++i) {
        float velocity;
        DampedSpring::DampedSpringGeneralSolution(
            result[i], velocity, displacement[i], spring.springVelocity[i] - carried[i], zDt, spring.dampingCriticality,
            spring.naturalFrequency[i]);
        spring.springVelocity[i] = velocity + carried[i];
    }
    spring.lastPosition = target + result;
    spring.lastSourcePosition = target;

    const Quat source = spring.sourceObject->Rotation();
    const auto& limits = spring.scalesAndLimits;
    const Vec3 local = engine::Rotate(glm::conjugate(source), result) * limits.displacementScale;
    const Vec3 shown = glm::max(glm::min(local, limits.maxDisplacement), limits.minDisplacement);
    Object()->SetPosition(target + engine::Rotate(source, shown));
}

void DampedSpringMotionCopier::ApplyRotationalSpring(float zDt) {
    auto& spring = rotationalSpring;
    if (!spring.sourceObject || spring.motionCopyingType == eMotionCopyingType::NO_MOTION_COPYING) return;
    const Quat target = spring.sourceObject->Rotation() * spring.frozenLocalOffset;
    if (spring.motionCopyingType == eMotionCopyingType::INSTANT_REPOSITIONING) return Object()->SetRotation(target);

    Quat displacement = spring.lastRotation * glm::conjugate(target);
    Vec3 carried{0, 0, 0};
    if (spring.applySpringInMovingReferenceFrame && spring.dampingCriticality <= 1) {
        carried = DampedSpring::ToAngularVelocity(target, spring.lastSourceRotation, zDt);
        displacement = target * glm::conjugate(spring.lastSourceRotation) * displacement;
    }
    Quat result;
    Vec3 velocity;
    DampedSpring::DampedSpringGeneralSolution(result, velocity, displacement, spring.springVelocity - carried, zDt,
                                              spring.dampingCriticality, spring.naturalFrequency);
    constexpr float HalfTurn = std::numbers::pi_v<float>;
    if (engine::Length(velocity) * zDt > HalfTurn) velocity *= HalfTurn / engine::Length(velocity);
    spring.springVelocity = velocity + carried;
    spring.lastRotation = result * target;
    spring.lastSourceRotation = target;
    Object()->SetRotation(spring.lastRotation);
}
