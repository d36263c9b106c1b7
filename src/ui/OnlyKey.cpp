#include "ui/OnlyKey.h"

#include "engine/Canvas.h"
#include "engine/Input.h"
#include "engine/Shown.h"
#include "ui/OpenWindow.h"

bool PressOnlyKey() {
    const engine::SceneObject* window = OpenWindow::Uppermost();
    const engine::Shown* only = nullptr;
    for (const engine::Shown& shown : engine::WhatShows()) {
        if (!window || shown.backdrop || !shown.isInteractable || !shown.object->IsBelow(window)) continue;
        const auto* key = shown.object->Get<engine::Button>();
        if (!key || !key->IsEnabled() || !key->IsInteractable()) continue;
        if (only) return false;
        only = &shown;
    }
    if (!only) return false;
    const engine::Rect place = only->Bounds();
    for (const auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended})
        engine::Input::FeedTouch(0, {place.x + place.width / 2, place.y + place.height / 2}, phase);
    return true;
}
