/*
 * Passes changes of a toggle on to a callback, with a sound when it goes on. Both classes
 * subscribe in OnStart, so changes before that are not reported.
 */
#include "ui/BaseToggle.h"

#include "ui/WidgetSound.h"

REGISTER_COMPONENT(BaseToggle)
REGISTER_COMPONENT(CustomToggle)

void BaseToggle::OnStart() {
    if (!toggle) return;
    // The listener hears only later changes, so the cover is matched to the starting state here.
    if (coverImage) coverImage->SetEnabled(toggle->IsOn());
    toggle->OnValueChanged().Add(engine::Bind(this, &BaseToggle::OnValueChanged));
}

void BaseToggle::OnValueChanged(bool isOn) {
    if (IsEnableColor()) SetToggleEnable(isOn);
    if (coverImage) coverImage->SetEnabled(isOn);
    if (!valueChangeCallback) return;
    valueChangeCallback(type, isOn);
    if (isOn) Quon::UI::PlayWidgetSound(Quon::UI::TapSound);
}

void BaseToggle::SetToggleEnable(bool enable) {
    const engine::Color color = enable ? engine::White : engine::Color(0.5f, 0.5f, 0.5f, 1);
    if (toggle && toggle->targetGraphic) toggle->targetGraphic->SetColor(color);
    if (text) text->SetColor(color);
}

void CustomToggle::OnStart() {
    if (!toggle) return;
    toggle->OnValueChanged().Add(engine::Bind(this, [this](bool isOn) {
        valueChangeCallback(isOn);
        if (isOn && IsSoundPlay()) Quon::UI::PlayWidgetSound(Quon::UI::TapSound);
    }));
}

void CustomToggle::SetCallback(engine::Callback<void(bool)> callback) {
    valueChangeCallback = std::move(callback);
    // Overrides an earlier SetIsSoundPlay, so a control that should differ has to set it after the
    // callback.
    SetIsSoundPlay(static_cast<bool>(valueChangeCallback));
}
