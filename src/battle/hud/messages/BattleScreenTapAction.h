#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// Covers the screen below all buttons and tells whether it is held.
class BattleScreenTapAction : public Tavro::CustomBehaviour {
public:
    PROPERTY(bool, IsPressed, false)
    void OnPointerDown(engine::PointerEvent&) { SetIsPressed(true); }
    void OnPointerUp(engine::PointerEvent&) { OnPointerUp(); }
    /// For who takes a touch for himself.
    void OnPointerUp() { SetIsPressed(false); }
};
