/*
 * Turns pointer and screen events into touch, click and usable states, with the animation, sound
 * and callback that belong to them. Events come in through OnUIEvent, which Click locks for
 * EventClickSpanTime; OnFrame counts the lock down and steps the animation. Subclasses follow the
 * changes through hooks such as OnTouchEnter and OnOffline.
 */
#include "ui/FlipButton.h"

#include <algorithm>

#include "gameplay_common/MessageText.h"
#include "ui/HelpButton.h"
#include "ui/WidgetSound.h"

REGISTER_COMPONENT(FlipButton)
REGISTER_COMPONENT(HelpButton)

using namespace Quon::UI;

// In the order of ActionType; a new action goes into both at the same place.
static constexpr const char* actionNames[] = {
    "Normal", "Click", "Highlight", "Online", "Offline", "FadeIn", "FadeOut", "Flash", "FlashRestore", "GetItem"};

FlipButton::FlipButton() : AnimatedButton(actionNames) {}

void FlipButton::Setup(ButtonAction action, std::any pushObject) {
    cbButtonAction = std::move(action);
    cbPushObject = std::move(pushObject);
}

void FlipButton::SetButtonText(std::string_view text) {
    if (buttonText) buttonText->SetText(text);
}

// Resets the flags alone; the tint and a running animation stay.
void FlipButton::StatusReset() {
    isOnline = true;
    isClicking = isTouching = false;
}

void FlipButton::ToOnline() {
    isOnline = isTouching = true;
    SetTint(engine::White);
}

void FlipButton::ToOffline() {
    Stop(ActionType::Highlight);  // its looks are learned before it is grey
    isOnline = isTouching = false;
    SetTint({0.5f, 0.5f, 0.5f, 1});
}

void FlipButton::SetTint(engine::Color color) {
    for (engine::Graphic* graphic :
         {static_cast<engine::Graphic*>(buttonImage), static_cast<engine::Graphic*>(buttonText),
          static_cast<engine::Graphic*>(extraImage)})
        if (graphic) graphic->SetColor(color);
}

void FlipButton::OnUIEvent(const UIEvent& ev) {
    // OnFrame's timer stands still while the button is hidden, so real time decides when it is
    // shown again. Clicked and hidden at 10.0 and shown at 10.5, it takes events at once.
    if (ev.Type() == UIEventType::ENABLE &&
        engine::Clock::Get().RealNow() - clickTime >= engine::Time::Seconds(EventClickSpanTime))
        isClicking = false;
    // Dropped events are not made up for later: an OFFLINE sent in this span is lost, whereas
    // ToOffline does not pass through here.
    if (isClicking) return;
    switch (ev.Type()) {
        case UIEventType::ONLINE:
            Stop(ActionType::Highlight);
            Start(ActionType::Online);
            isOnline = true;
            OnOnline();
            break;
        case UIEventType::OFFLINE:
            Stop(ActionType::Highlight);
            Start(ActionType::Offline);
            isOnline = false;
            OnOffline();
            // TouchOff is not reached while offline, so the touch has to end here. OnTouchExit is
            // not called for it.
            isTouching = false;
            break;
        case UIEventType::FADEIN:
            Stop(ActionType::Highlight);
            Start(ActionType::FadeIn, static_cast<const UIEventFadeIn&>(ev).Callback);
            break;
        case UIEventType::FADEOUT:
            Stop(ActionType::Highlight);
            Start(ActionType::FadeOut, static_cast<const UIEventFadeOut&>(ev).Callback);
            // Keeps the release that follows from starting Normal over the fade.
            isTouching = false;
            break;
        case UIEventType::POINTERCLICK:
            if (isOnline) Click();
            break;
        case UIEventType::POINTERENTER:
            if (!isHoverTouchOn) break;
            [[fallthrough]];
        case UIEventType::POINTERDOWN:
            if (isOnline) TouchOn();
            break;
        case UIEventType::POINTEREXIT:
            if (!isHoverTouchOn) break;
            [[fallthrough]];
        case UIEventType::POINTERUP:
            if (isOnline) TouchOff();
            break;
        case UIEventType::GETITEM:
            Stop(ActionType::Highlight);
            StartThen(ActionType::GetItem, ActionType::Normal);
            break;
        default: break;
    }
}

std::uint32_t FlipButton::Sound() const {
    constexpr const char* wordsForBack[] = {"Msg_Public_10000300", "Msg_Public_10001700", "Msg_Public_10002500",
                                            "Msg_Public_10008800"};  // no, close, back, cancel
    // Only a button with the usual TapSound is judged by its words; one with another sound keeps
    // it. If its text equals that of Msg_Public_10001700, TapSound gives way to BackSound.
    const std::string word = clickSe == TapSound && buttonText ? buttonText->PlainText() : "";
    const auto isWord = [&word](const char* name) { return word == MessageText(name); };
    return !word.empty() && std::ranges::any_of(wordsForBack, isWord) ? BackSound : clickSe;
}

void FlipButton::Click() {
    Stop(ActionType::Highlight);
    StartThen(ActionType::Click, ActionType::Normal);
    StartThen(ActionType::Flash, ActionType::FlashRestore);
    PlayWidgetSound(Sound(), overrideSoundPlayerType ? soundPlayerType : Ostravins::GameSound::PlayerType::Common);
    const std::any pushObject = cbPushObject;  // the action may set up the button anew
    engine::RunGuarded("button", cbButtonAction, pushObject);
    // Set only after the action, so events that the action sends to this button still get through.
    isClicking = true;
    clickingTimer = 0;
    clickTime = engine::Clock::Get().RealNow();
    isTouching = false;
    // Runs even if TouchOff has already told of the release, so overrides have to bear a second
    // call.
    OnTouchExit();
}

void FlipButton::TouchOn() {
    // With isHoverTouchOn, entering and pressing both lead here; only the first counts as a new
    // touch.
    if (std::exchange(isTouching, true)) return;
    ShowSprite(touchOnSprite, isNativeSize);
    Start(ActionType::Highlight);
    OnTouchEnter();
}

void FlipButton::TouchOff() {
    if (!std::exchange(isTouching, false)) return;
    ShowSprite(touchOffSprite, isNativeSize);
    Stop(ActionType::Highlight);
    Start(ActionType::Normal);
    OnTouchExit();
}

void FlipButton::OnFrame() {
    const float time = FrameTime();
    if (isClicking) {
        clickingTimer += time;
        // At 0.03 seconds a frame the lock ends on the seventh frame, at 0.21.
        if (clickingTimer >= EventClickSpanTime) {
            isClicking = false;
            clickingTimer = 0;
        }
    }
    if (isTouching) OnTouch();
    if (anime) anime->update(time);
}
