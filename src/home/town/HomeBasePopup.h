#pragma once

#include <string_view>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class FlipButton;

/// A panel with a question, which jumps into the middle of the screen, and beside the screen when it was answered.
class HomeBasePopup : public Tavro::CustomBehaviour {
public:
    /// `resolution`: how far away it waits. Only OK runs the callback.
    virtual void Setup(float resolution, engine::Action callback);
    virtual void Open() { JumpTo(0); }
    virtual void Close() { JumpTo(canvasResolution); }
    virtual void SetTitleText(std::string_view message);
    virtual void SetOkButtonText(std::string_view message);
    virtual void SetCancelButtonText(std::string_view message);
    void OnMade();

protected:
    void SetupButtons(float resolution, engine::Action ok, engine::Action cancel);

private:
    static constexpr float moveTime = 0.01f;
    void JumpTo(float x);

    PART(engine::Text, title, engine::Optional);
    PART(FlipButton, cancelButton);
    PART(FlipButton, okButton);
    float canvasResolution = 1080;
};

class HomeMessagePopup : public HomeBasePopup {
public:
    using HomeBasePopup::Setup;
    void Setup(std::string_view titleMessage, std::string_view message, float resolution, engine::Action callback);

private:
    PART(engine::Text, msg);
};
