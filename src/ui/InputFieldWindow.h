#pragma once

#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/OpenWindow.h"

class FlipButton;

/// Asks for a text. Both buttons close it, unless its owner does.
class InputFieldWindow : public Tavro::CustomBehaviour {
public:
    using TextAction = engine::Callback<void(const std::string&)>;

    void Init();
    void OpenWindow(const std::string& titleMsg, const std::string& worninfMsg, int characterLimit,
                    const std::string& defaultString, const std::string& emptyMsg, bool multiline);
    void OpenWindow(const std::string& titleMsg, const std::string& topWord, const std::string& worninfMsg,
                    int characterLimit, const std::string& defaultString, const std::string& emptyMsg, bool multiline);
    void SetInputOnEndEdit(int characterLimit);
    void SetCallback(TextAction yes, engine::Action cancel);
    void SetButtonText(const std::string& ok, const std::string& cansel);
    /// As high as the text that stands in it needs.
    void ChangeWindowSize();
    void CloseWindow();
    PROPERTY(bool, ClosesItself, true)

public:
    void OnBackKey();
    engine::SceneObject* Bg() const { return bg->Object(); }

private:
    void Cancel();
    static constexpr float textPadding = 6, objectDistance = 20, minTextHeight = 30;

    PART(engine::Image, bg);
    PART(engine::LayoutGroup, rows, "bg");
    PART(engine::ContentSizeFitter, rowsSize, "bg");
    PART(engine::Text, title, "bg/");
    PART(engine::Text, topWord, "bg/", engine::Optional);
    PART(engine::InputField, inputField, "bg/");
    PART(engine::Text, inputFieldEmptyText, "inputField/Placeholder");
    PART(engine::Text, worning, "bg/");
    PART(engine::LayoutGroup, buttons, "bg/");
    PART(FlipButton, cancelButton, "buttons/");
    PART(FlipButton, yesButton, "buttons/");

    TextAction yesCallback;
    engine::Action cancelCallback;
    bool multiline = false;
    int characterLimit = 0;
    float buttonHeight = 0;
    ::OpenWindow open;
};
