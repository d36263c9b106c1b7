#pragma once

#include "framework/CustomBehaviour.h"
#include "home/town/FunctionRestrictionManager.h"

class FlipButton;

/// On a button whose feature the player's story hasn't released yet: a tap tells what does.
class LockedFeature : public Tavro::CustomBehaviour {
public:
    using FuncType = FunctionRestrictionManager::FuncType;

    static void Set(FlipButton* button, FuncType type, bool isLocked);
    static void Tell(FuncType type);
    void OnPointerClick(engine::PointerEvent&) { Tell(feature); }

private:
    FuncType feature{};
};
