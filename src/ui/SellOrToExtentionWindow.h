/*
 * Declares a dialog with a title, a message and three ways to answer, all of them given together
 * in one Setup call.
 */
#pragma once

#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class FlipButton;

/// What to do about a full storage box: sell something or extend it.
class SellOrToExtentionWindow : public Tavro::CustomBehaviour {
public:
    void Setup(const std::string& title, const std::string& text, engine::Action sellCallback,
               engine::Action extentionCallback, engine::Action cancelCallback);

private:
    PART(engine::Image, bg);
    PART(engine::LayoutGroup, rows, "bg");
    PART(engine::ContentSizeFitter, rowsSize, "bg");
    PART(engine::Text, titleText, "bg/");
    PART(engine::Text, messageText, "bg/");
    PART(engine::LayoutGroup, buttons, "bg/");
    // The two choices share the buttons row, while the cancel button hangs directly under bg,
    // outside that row.
    PART(FlipButton, sellButton, "buttons/");
    PART(FlipButton, extentionButton, "buttons/");
    PART(FlipButton, cancelButton, "bg/");
};
