#pragma once

#include <array>

#include "engine/Math.h"

/// Where a damped spring stands after a while, in one step: of a length, and of a turn with its angular velocity (axis
/// times radians a second). It rests at 0 and at no turn. A criticality of 1 comes to rest soonest without swinging.
struct DampedSpring {
    using Vec3 = engine::Vec3;
    using Quat = engine::Quat;

    static void ToAngleAndAxis(float& angleRadians, Vec3& axis, Quat q);
    static Vec3 ToAngularVelocity(Quat dQ, float dT);
    /// What turns one into the other in that time.
    static Vec3 ToAngularVelocity(Quat now, Quat before, float dT);
    static Quat ToQuaternion(float angleRadians, Vec3 axis);
    /// About the same axis, by `power` times the angle.
    static Quat QuaternionScale(Quat q, float power);
    static Quat ToQuaternionFromAngularVelocityAndTime(Vec3 omega, float time);
    static void DampedSpringGeneralSolution(float& newX, float& newV, float currentX, float currentV, float time,
                                            float criticality, float naturalFrequency);
    static void DampedSpringGeneralSolution(Quat& newX, Vec3& newV, Quat currentX, Vec3 currentV, float time,
                                            float criticality, float naturalFrequency);
    /// Two directions that stand upright on `v` and on each other.
    static std::array<Vec3, 2> MakeOrthonormalBasis(Vec3 v);
};
