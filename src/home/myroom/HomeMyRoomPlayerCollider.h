#pragma once

#include "engine/Canvas.h"
#include "engine/Physics.h"
#include "framework/CustomBehaviour.h"

/// Lies over a model: a drag on it turns the model, a tap calls back.
class HomeMyRoomPlayerCollider : public Tavro::CustomBehaviour {
public:
    engine::Vec3 foward{0, 0, 0}, position{0, 0, 0};   // of the marker that faces the camera
    engine::Callback<void(float angle)> rotateAction;  // degrees
    engine::Action ClickCallback;

    void OnDrag(engine::PointerEvent& event);
    void OnPointerDown(engine::PointerEvent&) {}
    void OnPointerUp(engine::PointerEvent& event);

private:
    PART(engine::Collider, area, ".");
};
