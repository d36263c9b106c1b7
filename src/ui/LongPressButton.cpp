#include "ui/LongPressButton.h"

#include "ui/WidgetSound.h"

REGISTER_COMPONENT(LongPressButton)

using namespace Quon::UI;

static constexpr const char* actionNames[] = {"Normal", "Click", "Press", "Flash", "FlashRestore", "Online", "Offline"};

LongPressButton::LongPressButton() : AnimatedButton(actionNames) {}

void LongPressButton::Run(const Handler& handler) {
    const std::any obj = handler.obj;  // the action may set another
    engine::RunGuarded("button", handler.action, this, obj);
}

void LongPressButton::OnUIEvent(const UIEvent& ev) {
    switch (ev.Type()) {
        case UIEventType::POINTERDOWN:
            if (!isOnline) break;
            if (!isPressing) {
                Start(ActionType::Press);
                ShowSprite(touchOnSprite);
            }
            isPressing = true;
            longPressTime = pressedTime = 0;
            break;
        case UIEventType::POINTERUP:
        case UIEventType::POINTEREXIT:
            if (isOnline) Release(ev.Type() == UIEventType::POINTEREXIT);
            break;
        case UIEventType::POINTERCLICK:
            if (isOnline) Click();
            break;
        case UIEventType::ONLINE:
        case UIEventType::OFFLINE:
            isOnline = ev.Type() == UIEventType::ONLINE;
            if (isPressing && isOnline) break;  // it is held all the while
            isPressing = false;
            Stop(ActionType::Normal);
            Stop(ActionType::Press);
            Start(isOnline ? ActionType::Online : ActionType::Offline);
            break;
        case UIEventType::LONGPRESS:
            if (isPressing && isOnline) LongPress();
            break;
        default: break;
    }
}

void LongPressButton::Release(bool isExit) {
    if (isPressing) {
        Start(ActionType::Normal);
        ShowSprite(touchOffSprite);
    }
    if (isExit) {
        Run(pointerExit);
    } else {
        if (!isLongPressEventAnime && !isPressing) Start(ActionType::Normal);  // the long press has left its look
        Run(pressExit);
    }
    isPressing = false;
    pressedTime = 0;
}

void LongPressButton::Click() {
    isPressing = false;
    if (!enableClick) return;
    Stop(ActionType::Press);
    StartThen(ActionType::Click, ActionType::Normal);
    StartThen(ActionType::Flash, ActionType::FlashRestore);
    // Many are only there to be held, or looked at. What a long press did was heard as it came.
    const bool endsLongPress = enableLongPress && longPress.action && IsLongPressed();
    if (push.action && !endsLongPress) PlayWidgetSound(clickSe);
    Run(push);
    ShowSprite(touchOffSprite);
}

void LongPressButton::LongPress() {
    isPressing = false;
    if (!longPress.action) return;
    Run(longPress);
    PlayWidgetSound(longPressSE);
    if (isLongPressEventAnime) Start(ActionType::Normal);
}

void LongPressButton::OnFrame() {
    const float time = FrameTime();
    if (enableLongPress && isPressing) {
        longPressTime += time;
        if (longPressThreshold >= 0 && IsLongPressed()) OnUIEvent(UIEventLongPress());
    }
    if (!enableLongPress && isPressing) {
        longPressTime += time;
        if (longPressTime >= pressedSpan) pressedTime += time;
        if (pressedTime >= RepeatSpan) {
            pressedTime = 0;
            const std::any obj = pressedObj;
            engine::RunGuarded("button", pressedAction, this, obj, longPressTime);
        }
    }
    if (anime) anime->update(time);
}
