/*
 * Reports a release without a drag as a click and horizontal drags as angles.
 */
#include "home/myroom/HomeMyRoomPlayerCollider.h"

#include "engine/Input.h"

REGISTER_COMPONENT(HomeMyRoomPlayerCollider)

namespace {
constexpr float UnitsOfOneTurn = 720;
}

void HomeMyRoomPlayerCollider::OnDrag(engine::PointerEvent& event) {
    if (event.dragged.Get() != Object() || event.hit.Get() != Object()) return;
    // A scaled delta of 180 units is a quarter turn: 180 / 720 * -360 = -90.
    rotateAction(event.delta.x / engine::Screen::UnitScale() / UnitsOfOneTurn * -360);
}

void HomeMyRoomPlayerCollider::OnPointerUp(engine::PointerEvent& event) {
    if (!event.isDragging) ClickCallback();
}
