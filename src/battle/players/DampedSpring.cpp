#include "battle/players/DampedSpring.h"

#include <algorithm>
#include <cmath>

using Vec3 = DampedSpring::Vec3;
using Quat = DampedSpring::Quat;

namespace {

struct Tuning {
    float criticality, frequency;
    Tuning(float criticality, float frequency)
        : criticality(std::max(criticality, 0.0f)), frequency(frequency > 0 ? frequency : 1) {}
};

}  // namespace

void DampedSpring::ToAngleAndAxis(float& angleRadians, Vec3& axis, Quat q) {
    q = glm::normalize(q);
    const Vec3 turned(q.x, q.y, q.z);
    const float sine = glm::length(turned);
    if (sine == 0) {
        angleRadians = 0;
        axis = engine::Right;
        return;
    }
    // Near no turn the sine is the more exact of the two.
    angleRadians = std::abs(q.w) > 0.99f ? 2 * std::asin(std::min(sine, 1.0f)) : 2 * std::acos(q.w);
    axis = turned / sine;
}

Vec3 DampedSpring::ToAngularVelocity(Quat dQ, float dT) {
    float angle;
    Vec3 axis;
    ToAngleAndAxis(angle, axis, dQ);
    return axis * (angle / dT);
}
Vec3 DampedSpring::ToAngularVelocity(Quat now, Quat before, float dT) {
    return ToAngularVelocity(now * glm::conjugate(before), dT);
}

Quat DampedSpring::ToQuaternion(float angleRadians, Vec3 axis) {
    const Vec3 turned = engine::Normalize(axis) * std::sin(angleRadians / 2);
    return {std::cos(angleRadians / 2), turned.x, turned.y, turned.z};
}

Quat DampedSpring::QuaternionScale(Quat q, float power) {
    float angle;
    Vec3 axis;
    ToAngleAndAxis(angle, axis, q);
    return ToQuaternion(angle * power, axis);
}

Quat DampedSpring::ToQuaternionFromAngularVelocityAndTime(Vec3 omega, float time) {
    const float angle = engine::Length(omega) * time;
    return std::abs(angle) > 1e-15f ? ToQuaternion(angle, omega) : engine::NoRotation;
}

void DampedSpring::DampedSpringGeneralSolution(float& newX, float& newV, float x, float v, float time,
                                               float criticality, float naturalFrequency) {
    const Tuning spring(criticality, naturalFrequency);
    const float z = spring.criticality, w = spring.frequency;
    if (z == 1) {
        const float fade = std::exp(-w * time), push = w * x + v;
        newX = (push * time + x) * fade;
        newV = (push * (1 - w * time) - w * x) * fade;
    } else if (z < 1) {
        const float a = z * w, d = w * std::sqrt(1 - z * z), fade = std::exp(-a * time);
        const float c = std::cos(d * time), s = std::sin(d * time), b = (a * x + v) / d;
        newX = fade * (x * c + b * s);
        newV = fade * (c * (d * b - a * x) - s * (d * x + a * b));
    } else {
        const float r = std::sqrt(z * z - 1), slow = w * (r - z), fast = w * (z + r);
        const float second = (slow * x - v) / (slow + fast), first = x - second;
        const float f = std::exp(slow * time), g = std::exp(-fast * time);
        newX = g * second + f * first;
        newV = slow * f * first - fast * g * second;
    }
}

/// The same, with products of turns for sums of lengths.
void DampedSpring::DampedSpringGeneralSolution(Quat& newX, Vec3& newV, Quat x, Vec3 v, float time, float criticality,
                                               float naturalFrequency) {
    const Tuning spring(criticality, naturalFrequency);
    const float z = spring.criticality, w = spring.frequency;
    const Vec3 whole = ToAngularVelocity(x, 1);  // the angle about its axis
    const auto turn = ToQuaternionFromAngularVelocityAndTime;
    if (z == 1) {
        const float fade = std::exp(-w * time);
        const Vec3 push = v + whole * w;
        newX = QuaternionScale(turn(push, time) * x, fade);
        newV = (push * (1 - w * time) - whole * w) * fade;
    } else if (z < 1) {
        const float a = z * w, d = w * std::sqrt(1 - z * z), fade = std::exp(-a * time);
        const float c = std::cos(d * time), s = std::sin(d * time);
        const Vec3 b = (whole * a + v) / d;
        newX = QuaternionScale(turn(b, s) * QuaternionScale(x, c), fade);
        newV = ((b * d - whole * a) * c - (whole * d + b * a) * s) * fade;
    } else {
        const float r = std::sqrt(z * z - 1), slow = w * (r - z), fast = w * (z + r);
        const Vec3 second = (whole * slow - v) / (slow + fast);
        const Quat first = x * glm::conjugate(turn(second, 1));
        const float f = std::exp(slow * time), g = std::exp(-fast * time);
        newX = turn(second, g) * QuaternionScale(first, f);
        newV = ToAngularVelocity(first, 1) * f * slow - second * g * fast;
    }
}

std::array<DampedSpring::Vec3, 2> DampedSpring::MakeOrthonormalBasis(Vec3 v) {
    // Never with the axis along which it lies.
    const Vec3 size = glm::abs(v);
    const Vec3 axis = size.y >= size.x && size.y >= size.z ? Vec3(0, 0, 1)
                      : size.x >= size.z                   ? Vec3(0, 1, 0)
                                                           : Vec3(1, 0, 0);
    const Vec3 first = engine::Normalize(glm::cross(v, axis));
    return {first, engine::Normalize(glm::cross(v, first))};
}
