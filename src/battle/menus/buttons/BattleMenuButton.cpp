#include "battle/menus/buttons/BattleMenuButton.h"

REGISTER_TEMPLATE("UI/Battle/BattleMenuButton", BattleMenuButton)

using namespace Quon::UI;

static constexpr const char* actionNames[] = {
    "Normal", "Click", "Highlight", "Online", "Offline", "FadeIn", "FadeOut", "Flash", "FlashRestore"};

BattleMenuButton::BattleMenuButton() : AnimatedButton(actionNames) {}

void BattleMenuButton::Setup(int type, ButtonAction action, std::any pushObject) {
    menuType = type;
    cbButtonAction = std::move(action);
    cbPushObject = std::move(pushObject);
}

void BattleMenuButton::OnUIEvent(const UIEvent& ev) {
    if (isClicking) return;
    switch (ev.Type()) {
        case UIEventType::FADEIN:
            Stop(ActionType::Highlight);
            Start(ActionType::FadeIn, static_cast<const UIEventFadeIn&>(ev).Callback);
            break;
        case UIEventType::FADEOUT:
            Stop(ActionType::Highlight);
            Start(ActionType::FadeOut, static_cast<const UIEventFadeOut&>(ev).Callback);
            isTouching = false;
            break;
        case UIEventType::POINTERDOWN:
        case UIEventType::POINTERENTER: Touch(); break;
        case UIEventType::POINTERUP:
        case UIEventType::POINTEREXIT: Release(); break;
        case UIEventType::POINTERCLICK:
            if (isOnline) Click();
            break;
        case UIEventType::ONLINE:
        case UIEventType::OFFLINE: SetOnline(ev.Type() == UIEventType::ONLINE); break;
        default: break;
    }
}

void BattleMenuButton::SetOnline(bool value) {
    Stop(ActionType::Highlight);
    Start(value ? ActionType::Online : ActionType::Offline);
    isOnline = value;
    if (value) OnOnline();
    else OnOffline();
    isTouching = false;
}

void BattleMenuButton::Touch() {
    if (std::exchange(isTouching, true)) return;
    isTouchTrg = true;
    if (isOnline) {
        Stop(ActionType::Normal);
        Start(ActionType::Highlight);
    }
    OnTouchEnter();
}

void BattleMenuButton::Release() {
    if (!std::exchange(isTouching, false)) return;
    isReleaseTrg = true;
    if (isOnline) {
        Stop(ActionType::Highlight);
        Start(ActionType::Normal);
    }
    OnTouchExit();
}

void BattleMenuButton::Click() {
    Stop(ActionType::Highlight);
    StartThen(ActionType::Click, ActionType::Normal);
    if (effectImg) {
        effectImg->SetEnabled(true);
        effectImg->SetColor({1, 1, 1, 0});
        effectImg->Object()->SetLocalScale({1, 1, 1});
        Start(ActionType::Flash, engine::Bind(this, [this] {
                  Start(ActionType::FlashRestore, engine::Bind(this, [this] { effectImg->SetEnabled(false); }));
              }));
    }
    isClicking = true;
    clickingTimer = 0;
    isTouching = false;
    OnTouchClick();
    const std::any pushObject = cbPushObject;  // the action may set up the button anew
    engine::RunGuarded("button", cbButtonAction, menuType, pushObject);
}

void BattleMenuButton::OnFrame() {
    constexpr float EVENT_CLICK_SPAN_TIME = 0.2f;
    const float time = FrameTime();
    if (isClicking && (clickingTimer += time) >= EVENT_CLICK_SPAN_TIME) isClicking = false;
    if (isTouching) OnTouch();
    if (anime) anime->update(time);
    isTouchTrg = isReleaseTrg = false;
}
