#pragma once

#include "ui/DetailWindow.h"

class FlipButton;
class SceneHome;

/// Asks whether the skill points are to come back, and tells the price.
class HomeSpResetPopup : public DetailWindow {
public:
    void Init(const SceneHome& home);
    /// The first time costs nothing.
    void Setup(bool firstCheck, std::uint32_t crystal, std::uint32_t costCrystal, engine::Action openAction);

private:
    PART(engine::Text, title, "rect/");
    PART(engine::Image, crystalImg, "rect/");
    PART(engine::Text, crystalText, "rect/");
    PART(engine::Text, crystalCount, "rect/");
    PART(engine::Text, spResetText, "rect/");
    PART(FlipButton, okButton, "rect/");
    PART(FlipButton, cancelButton, "rect/");
};
