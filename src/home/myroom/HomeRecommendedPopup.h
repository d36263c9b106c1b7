/*
 * Declares the popup that asks by which value to choose, and the toggle with an icon that it
 * offers. Setup stores the actions and binds the buttons, so it belongs before Open; the window
 * itself is run by a ScalingWindow.
 */
#pragma once

#include <cstdint>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/BaseToggle.h"
#include "ui/ScalingWindow.h"

class ChangeSpriteImage;
class FlipButton;

class SubEquipToggle : public BaseToggle {
public:
    void SetIcon(int index);

private:
    PART(ChangeSpriteImage, icon);
};

/// Asks for the value by which the game is to choose the sub-equipment.
class HomeRecommendedPopup : public Tavro::CustomBehaviour {
public:
    void Setup(engine::Callback<void(std::uint32_t)> okAct, engine::Action canselAct);
    void Open(engine::Action action) {
        window.OpenOver(
            Object(), rect->Object(), engine::Bind(this, &HomeRecommendedPopup::OnBackKey), std::move(action));
    }
    void Close(engine::Action action) { window.Close(std::move(action)); }
    // Passes a copy of the action, so it is still there when the popup is opened and cancelled
    // again.
    void OnBackKey() { Close(cacheCancelAct); }
    bool IsOpen() const { return window.IsOpen(); }

private:
    PART(engine::Image, rect);
    PART(engine::Text, title, "rect/");
    PART(engine::Text, attackText, "rect/");
    PART(engine::Text, defenseText, "rect/");
    PART(engine::ToggleGroup, group, "rect");
    PARTS(SubEquipToggle, toggles, "rect/");
    PART(FlipButton, canselButton, "rect/");
    PART(FlipButton, okButton, "rect/");
    ScalingWindow window;
    engine::Action cacheCancelAct;
};
