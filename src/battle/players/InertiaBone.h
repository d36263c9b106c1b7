#pragma once

#include "battle/players/EquipmentController.h"
#include "engine/Math.h"

/// What bones that sway have in common: a pose of rest, and the force that the movement of their model puts on them.
class InertiaBone : public EquipmentController {
public:
    enum class Axis : int { x, y, z, mx, my, mz, none };
    using Vec3 = engine::Vec3;
    using Quat = engine::Quat;
    FIELD(float, gravity, 0);
    FIELD(float, hardness, 1);
    FIELD(float, power, 1);
    FIELD(float, angleSpeed, 1);  // degrees a frame

protected:
    void CaptureRest();
    /// Back to the pose of rest. Gives how fast it moved since the last step; false when no time has passed.
    bool Restore(Vec3& velocity);
    /// Its force in a node's eyes, bent by hardness and power.
    Vec3 Shape(Vec3 force, const engine::SceneObject& frame) const;
    void CopySettings(const InertiaBone& other);

    static Vec3 Vector(Axis axis);  // {1, 1, 1} for none
    /// Takes away what points along the axis. Whether there was any.
    static bool Flatten(Vec3& direction, Axis axis);
    static Vec3 ToLocal(const engine::SceneObject& frame, Vec3 direction);

    Quat initLocalRotation = engine::NoRotation;

private:
    Vec3 originalPosition{0, 0, 0};
};
