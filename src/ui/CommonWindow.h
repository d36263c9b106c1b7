#pragma once

#include <cstdint>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/OpenWindow.h"

class FlipButton;

/// A small message window, made anew for each message. Its buttons only run their actions; whoever opened it closes it.
class CommonWindow : public Tavro::CustomBehaviour {
public:
    // --- an empty text of a button leaves it out; without a title an alert icon shows
    static CommonWindow* OpenNoButtonWindow(const std::string& text, const std::string& title,
                                            engine::SceneObject* parent);
    static CommonWindow* OpenWindowFixedSize(const std::string& text, const std::string& buttonText,
                                             engine::Action buttonCallback, engine::SceneObject* parent,
                                             const std::string& titleText);
    static CommonWindow* OpenWindowTwoButton(
        const std::string& text, const std::string& yesText, engine::Action yesAction, const std::string& noText,
        engine::Action noAction, engine::SceneObject* parent, const std::string& titleText, bool isBtnInverse);

    /// Until that server time `func` makes the text out of the ticks that are left; then the action runs and the window
    /// closes.
    void SetUpdateCallback(std::int64_t cancelTime, engine::Callback<std::string(std::int64_t)> func,
                           engine::Action limitAction);
    void Close();
    bool HasButton() const;
    void OnBackKey() { backKeyAction(); }
    /// Closes it with the answer of the back key, since whoever has asked waits for one. With a time limit he doesn't.
    void TakeAway();
    void OnFrame();

private:
    static CommonWindow* SetBody(const std::string& text, const std::string& yesText, engine::Action yesAction,
                                 const std::string& noText, engine::Action noAction, engine::SceneObject* parent,
                                 const std::string& titleText, bool isBtnInverse);
    void SetUp(const std::string& text, const std::string& yesText, engine::Action yesAction, const std::string& noText,
               engine::Action noAction, const std::string& titleText, bool isBtnInverse);
    void SetButton(FlipButton* button, const std::string& text, engine::Action action,
                   const engine::SceneObject* place);
    void OnOpened();

    PART(engine::SceneObject, bgRect);
    PART(engine::Image, bgPanel, "bgRect/");
    PART(engine::Image, alertIcon, "bgPanel/");
    PART(engine::Text, TitleText, "bgPanel/");
    PART(engine::Text, bodyText, "bgPanel/");
    PART(engine::SceneObject, buttons, "bgPanel/");
    PART(engine::LayoutGroup, buttonPlaces, "buttons/");
    PART(engine::SceneObject, twoButtonNoPosition, "buttonPlaces/");
    PART(engine::SceneObject, oneButtonPosition, "buttonPlaces/");
    PART(engine::SceneObject, twoButtonYesPosition, "buttonPlaces/");
    PART(FlipButton, noButton, "buttons/");
    PART(FlipButton, yesButton, "buttons/");

    engine::Callback<std::string(std::int64_t)> OnUpdateFunc;
    engine::Action timeLimitAction, backKeyAction;
    OpenWindow open;
    std::int64_t autoCancelTime = 0;  // 0: none
    bool isActive = false, isClosing = false;
};
