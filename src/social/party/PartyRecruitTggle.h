#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/RecruitInfo.h"

/// A toggle that stands for one value of one recruiting setting, and tells it when it is switched on.
class PartyRecruitTggle : public Tavro::CustomBehaviour {
public:
    using SettingType = Ostravins::RecruitSettingType;
    using ValueChangeCallback = engine::Callback<void(SettingType, std::uint32_t type)>;

    std::uint32_t GetRecruitType() const { return type; }
    bool IsOn() const { return toggle->IsOn(); }
    void SetIsOn(bool isOn) { toggle->SetIsOn(isOn); }
    void SetGroup(engine::ToggleGroup* group) { toggle->SetGroup(group); }
    void SetCallback(ValueChangeCallback callback) { valueChangeCallback = std::move(callback); }

public:
    void OnStart();

private:
    void OnValueChanged(bool isOn);
    void ShowState();

    PART(engine::Toggle, toggle, ".");
    PART(engine::Text, toggleText);
    PART(engine::Image, offOverSprite, engine::Optional);
    PART(engine::Image, onImage, engine::Optional);
    FIELD(SettingType, settingType, SettingType::Condition);
    FIELD(std::uint32_t, type, 0);
    ValueChangeCallback valueChangeCallback;
};
