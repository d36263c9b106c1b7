#include "social/party/RoomFilterToggle.h"

#include "ui/WidgetSound.h"

REGISTER_COMPONENT(RoomFilterToggle)
REGISTER_COMPONENT(RoomSearchToggle)

void RoomFilterToggle::OnStart() {
    if (OnImage) OnImage->SetEnabled(toggle->IsOn());
    toggle->OnValueChanged().Add(engine::Bind(this, &RoomFilterToggle::OnValueChanged));
}

void RoomFilterToggle::OnValueChanged(bool isOn) {
    valueChangeCallback(type, isOn);
    if (OnImage) OnImage->SetEnabled(isOn);
    if (isOn) Quon::UI::PlayWidgetSound(Quon::UI::TapSound);
}

void RoomSearchToggle::OnStart() {
    if (offOverSprite) offOverSprite->SetEnabled(!toggle->IsOn());
    toggle->OnValueChanged().Add(engine::Bind(this, &RoomSearchToggle::OnValueChanged));
}

void RoomSearchToggle::OnValueChanged(bool isOn) {
    if (offOverSprite) offOverSprite->SetEnabled(!isOn);
    if (!isOn) return;
    Quon::UI::PlayWidgetSound(Quon::UI::TapSound);
    valueChangeCallback(condition);
}
