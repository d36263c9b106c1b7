#pragma once

#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class FlipButton;

/// Asks for a number. What was typed goes unchecked to whoever asked, who also closes it.
class InputNumberWindow : public Tavro::CustomBehaviour {
public:
    using TextAction = engine::Callback<void(const std::string&)>;

    void Init();
    void SetWord(const std::string& title, const std::string& topWord, const std::string& bottomWord,
                 const std::string& defaultString);
    void SetCallback(TextAction yes, engine::Action cancel);
    void OnBackKey();

private:
    PART(engine::Image, bg);
    PART(engine::LayoutGroup, rows, "bg");
    PART(engine::ContentSizeFitter, rowsSize, "bg");
    PART(engine::Text, title, "bg/");
    PART(engine::Text, topWord, "bg/");
    PART(engine::InputField, inputField, "bg/");
    PART(engine::Text, bottomWord, "bg/");
    PART(engine::LayoutGroup, buttons, "bg/");
    PART(FlipButton, cancelButton, "buttons/");
    PART(FlipButton, yesButton, "buttons/");

    TextAction yesCallback;
    engine::Action cancelCallback;
    bool isInit = false;
};
