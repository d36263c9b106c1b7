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
    /// What the player has to reach for it.
    static std::string WhatReleases(FuncType type);
    /// Whether the player may go there by another way than its button; if not, it tells.
    static bool LetsIn(const FunctionRestrictionManager& features, FuncType type);
    void OnPointerClick(engine::PointerEvent&) { Tell(feature); }

private:
    FuncType feature{};
};
