#include "battle/players/InertiaBone.h"

#include <cmath>

#include "engine/Clock.h"

void InertiaBone::CaptureRest() {
    initLocalRotation = Object()->LocalRotation();
    originalPosition = Object()->Position();
}

bool InertiaBone::Restore(Vec3& velocity) {
    const float passed = engine::Clock::Get().DeltaSeconds();
    if (passed <= 0) return false;
    Object()->SetLocalRotation(initLocalRotation);
    const Vec3 position = Object()->Position();
    velocity = (position - originalPosition) / passed;
    originalPosition = position;
    return true;
}

InertiaBone::Vec3 InertiaBone::Shape(Vec3 force, const engine::SceneObject& frame) const {
    const Vec3 local = ToLocal(frame, force);
    return hardness > 0 ? engine::Normalize(local) * std::pow(engine::Length(local) / hardness, power) : Vec3(0);
}

void InertiaBone::CopySettings(const InertiaBone& other) {
    gravity = other.gravity;
    hardness = other.hardness;
    power = other.power;
}

InertiaBone::Vec3 InertiaBone::Vector(Axis axis) {
    const auto index = static_cast<int>(axis);
    Vec3 vector(0);
    if (index < 0 || index > 5) return Vec3(1);
    vector[index % 3] = index < 3 ? 1.0f : -1.0f;
    return vector;
}

bool InertiaBone::Flatten(Vec3& direction, Axis axis) {
    const auto index = static_cast<int>(axis);
    if (index < 0 || index > 5 || direction[index % 3] * Vector(axis)[index % 3] <= 0) return false;
    direction[index % 3] = 0;
    return true;
}

InertiaBone::Vec3 InertiaBone::ToLocal(const engine::SceneObject& frame, Vec3 direction) {
    return engine::Rotate(glm::conjugate(frame.Rotation()), direction);
}
