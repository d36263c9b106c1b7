#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// Lies over the player's model: a drag on it turns the model, a tap calls back.
class HomeMyRoomPlayerCollider : public Tavro::CustomBehaviour {
public:
    engine::Callback<void(float angle)> rotateAction;  // degrees
    engine::Action ClickCallback;

    void OnDrag(engine::PointerEvent& event);
    void OnPointerDown(engine::PointerEvent&) {}
    void OnPointerUp(engine::PointerEvent& event);
};
