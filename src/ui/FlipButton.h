#pragma once

#include <any>
#include <string_view>

#include "engine/Clock.h"
#include "gameplay_common/GameSound.h"
#include "ui/AnimatedButton.h"

/// The general button. After a click it takes no event for 0.2 seconds, screens' included.
class FlipButton : public AnimatedButton {
public:
    FlipButton();
    using ButtonAction = engine::Callback<void(const std::any& pushObject)>;
    enum class ActionType : int {
        Normal, Click, Highlight, Online, Offline, FadeIn, FadeOut, Flash, FlashRestore, GetItem
    };
    static constexpr float EventClickSpanTime = 0.2f;

    virtual void Setup(ButtonAction action, std::any pushObject = {});
    const ButtonAction& GetButtonAction() const { return cbButtonAction; }
    void SetButtonText(std::string_view text);
    void SetClickSE(std::uint32_t id) { clickSe = id; }
    /// Where the usual sounds are not loaded yet.
    void SetSoundPlayerType(Ostravins::GameSound::PlayerType type) {
        overrideSoundPlayerType = true;
        soundPlayerType = type;
    }
    virtual void StatusReset();
    /// The looks of a usable and of a greyed button, at once.
    void ToOnline();
    void ToOffline();
    /// Of all that it shows; whether it can be used stays as it is.
    void SetTint(engine::Color color);

    bool IsOnline() const { return isOnline; }
    bool IsTouching() const { return isTouching; }

    void OnUIEvent(const Quon::UI::UIEvent& ev) override;
    void OnFrame();

protected:
    virtual void OnTouchEnter() {}
    virtual void OnTouchExit() {}
    virtual void OnTouch() {}  // each frame
    virtual void OnOnline() {}
    virtual void OnOffline() {}

    PART(engine::Text, buttonText);
    PART(engine::Image, extraImage, engine::Optional);
    FIELD(std::uint32_t, clickSe, 0);
    FIELD(bool, overrideSoundPlayerType, false);
    FIELD(Ostravins::GameSound::PlayerType, soundPlayerType, Ostravins::GameSound::PlayerType::Common);
    FIELD(bool, isHoverTouchOn, true);  // entering and leaving count as touch and release
    FIELD(bool, isNativeSize, false);

private:
    /// A button that sounds as all do is heard to lead back if it says so.
    std::uint32_t Sound() const;
    void Click();
    void TouchOn();
    void TouchOff();

    ButtonAction cbButtonAction;
    std::any cbPushObject;
    bool isOnline = true, isClicking = false, isTouching = false;
    float clickingTimer = 0;
    engine::Time clickTime;  // a hidden button counts no frames
};
