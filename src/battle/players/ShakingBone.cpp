#include "battle/players/ShakingBone.h"

REGISTER_COMPONENT(ShakingBone)

void ShakingBone::CopyController(const EquipmentController& ec) {
    const auto* other = dynamic_cast<const ShakingBone*>(&ec);
    if (!other) return;
    CopySettings(*other);
    angleSpeed = other->angleSpeed;
    axis = other->axis;
}

void ShakingBone::UpdateController() {
    Vec3 velocity;
    if (!Restore(velocity)) return;
    const Vec3 rest = Vector(axis);
    const Vec3 force = Shape(velocity + engine::Up * gravity, *Object());
    Quat turn = engine::TurnBetween(rest, engine::Normalize(rest + force));
    if (const float angle = engine::Angle(localRotation, turn); angle > angleSpeed)
        turn = engine::SlerpUnclamped(localRotation, turn, angleSpeed / angle);
    localRotation = turn;
    Object()->SetLocalRotation(initLocalRotation * turn);
}
