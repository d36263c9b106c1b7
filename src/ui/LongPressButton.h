#pragma once

#include <any>

#include "ui/AnimatedButton.h"

/// Tells a tap from a long press; or, with long presses off, repeats an action while it is held. A long press ends in a
/// click as well, when the finger is lifted over the button: ask IsLongPressed where that must not count.
class LongPressButton : public AnimatedButton {
public:
    LongPressButton();
    using PushAction = engine::Callback<void(LongPressButton*, const std::any&)>;
    using LongPressAction = PushAction;
    using PressExitAction = PushAction;
    using PointerExitAction = PushAction;
    using PressedAction = engine::Callback<void(LongPressButton*, const std::any&, float heldSeconds)>;
    enum class ActionType : int { Normal, Click, Press, Flash, FlashRestore, Online, Offline };

    // --- each with an object that it is given back
    void SetPushAction(PushAction action, std::any obj = {}) { push = {std::move(action), std::move(obj)}; }
    void SetLongPressAction(LongPressAction action, std::any obj = {}) {
        longPress = {std::move(action), std::move(obj)};
    }
    void SetPressExitAction(PressExitAction action, std::any obj = {}) {
        pressExit = {std::move(action), std::move(obj)};
    }
    void SetPointerExitAction(PointerExitAction action, std::any obj = {}) {
        pointerExit = {std::move(action), std::move(obj)};
    }
    void SetPressedAction(PressedAction action, std::any obj = {}) {
        pressedAction = std::move(action);
        pressedObj = std::move(obj);
    }
    /// Seconds; a negative one never comes.
    void SetLongPressThreshold(float seconds) { longPressThreshold = seconds; }
    bool EnableLongPress() const { return enableLongPress; }
    void SetEnableLongPress(bool value) {
        enableLongPress = value;
        longPressTime = 0;
    }
    bool EnableClick() const { return enableClick; }
    void SetEnableClick(bool value) { enableClick = value; }
    void SetLongPressActionAnimeEnable(bool value) { isLongPressEventAnime = value; }
    void SetClickSE(std::uint32_t id, std::uint32_t longId) {
        clickSe = id;
        longPressSE = longId;
    }
    bool IsPressing() const { return isPressing; }
    /// Until the next press.
    bool IsLongPressed() const { return longPressThreshold <= longPressTime; }

    void OnUIEvent(const Quon::UI::UIEvent& ev) override;
    void OnFrame();

protected:
    FIELD(std::uint32_t, clickSe, 0);
    FIELD(std::uint32_t, longPressSE, 0);
    FIELD(float, longPressThreshold, 0.5f);
    FIELD(float, pressedSpan, 0.5f);  // how long it is held before it repeats

private:
    static constexpr float RepeatSpan = 0.05f;
    struct Handler {
        PushAction action;
        std::any obj;
    };
    void Run(const Handler& handler);
    void Release(bool isExit);
    void Click();
    void LongPress();

    Handler push, longPress, pressExit, pointerExit;
    PressedAction pressedAction;
    std::any pressedObj;
    bool isOnline = true, isPressing = false, enableLongPress = true, enableClick = true, isLongPressEventAnime = true;
    float longPressTime = 0, pressedTime = 0;
};
