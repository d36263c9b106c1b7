#include "ui/PressButton.h"

#include "ui/WidgetSound.h"

REGISTER_COMPONENT(PressButton)

using namespace Quon::UI;

static constexpr const char* actionNames[] = {"Normal", "Press"};

PressButton::PressButton() : AnimatedButton(actionNames) {}

void PressButton::ChangeButtonImage(bool on) {
    if (touchOnSprite && touchOffSprite) ShowSprite(on ? touchOnSprite : touchOffSprite, isNativeSize);
}

void PressButton::SetButtonText(std::string_view text) {
    if (buttonText) buttonText->SetText(text);
}

void PressButton::OnUIEvent(const UIEvent& ev) {
    if (ev.Type() == UIEventType::POINTERDOWN) {
        ChangeButtonImage(true);
        PlayWidgetSound(pressSe);
        Start(ActionType::Press);
        OnPress();
    } else if (ev.Type() == UIEventType::POINTERUP) {
        ChangeButtonImage(false);
        Stop(ActionType::Press);
        Start(ActionType::Normal);
        OnRelease();
    }
}

void PressButton::OnFrame() {
    if (anime) anime->update(FrameTime());
}
