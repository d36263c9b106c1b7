#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// Covers the screen below all buttons and tells whether it is held. What other fingers do meanwhile changes nothing.
class BattleScreenTapAction : public Tavro::CustomBehaviour {
public:
    PROPERTY(bool, IsPressed, false)
    void OnPointerDown(engine::PointerEvent& event) {
        if (IsPressed()) return;
        finger = event.id;
        SetIsPressed(true);
    }
    void OnPointerUp(engine::PointerEvent& event) {
        if (event.id == finger) OnPointerUp();
    }
    /// For who takes a touch for himself.
    void OnPointerUp() { SetIsPressed(false); }
    /// Where the finger is that holds it, or the mouse.
    engine::Vec2 Place() const;

private:
    int finger = 0;
};
