#include "ui/SwitchingToggle.h"

#include "ui/WidgetSound.h"

REGISTER_COMPONENT(SwitchingToggle)
REGISTER_COMPONENT(SwitchingToggleGroup)

void SwitchingToggle::Init() {
    if (!std::exchange(isInit, true)) {
        toggle->OnValueChanged().Add(engine::Bind(this, &SwitchingToggle::OnValueChanged));
        Ostravins::GameSound::CreateSoundPlayer(Ostravins::GameSound::PlayerType::Common);
    }
    toggle->SetIsOn(false);
}

void SwitchingToggle::OnValueChanged(bool isOn) {
    (isOn ? activeCallback : inactiveCallback)(index);
    if (activeImage) activeImage->SetEnabled(isOn);
    if (inactiveImage) inactiveImage->SetEnabled(!isOn);
}

void SwitchingToggle::SetText(std::string_view value) {
    if (text) text->SetText(value);
}

void SwitchingToggle::SetTextColor(engine::Color color) {
    if (text) text->SetColor(color);
}

void SwitchingToggle::SetGroup(engine::ToggleGroup* group) { toggle->SetGroup(group); }

void SwitchingToggle::Select() {
    toggle->SetIsOn(true);
    toggle->Select();
}

void SwitchingToggle::OnPointerDown(engine::PointerEvent&) { Quon::UI::PlayWidgetSound(seRequestId); }

void SwitchingToggleGroup::Setup(std::span<const std::string> texts, SwitchingToggle::IndexCallback activeCallback,
                                 SwitchingToggle::IndexCallback inactiveCallback) {
    // Off for a moment, all of them, so that the first one really turns on.
    const bool allowsAllOff = std::exchange(group->allowsAllOff, true);
    for (std::size_t i = 0; i < toggles.size(); ++i) {
        SwitchingToggle& tab = *toggles[i];
        const int index = static_cast<int>(i);
        tab.SetGroup(group);
        tab.Init();
        tab.SetIndex(index);
        tab.Object()->SetActive(i < texts.size());
        tab.SetText(i < texts.size() ? texts[i] : "");
        tab.SetActiveCallback(activeCallback);
        tab.SetInactiveCallback(inactiveCallback);
        inactiveCallback(index);
    }
    if (!toggles.empty()) Select(0);
    group->allowsAllOff = allowsAllOff;
}

void SwitchingToggleGroup::SortSibling(std::span<const int> sortedIndex) {
    for (std::size_t k = 0; k < sortedIndex.size(); ++k)
        GetToggle(sortedIndex[k])->Object()->SetSiblingIndex(static_cast<int>(k));
}
