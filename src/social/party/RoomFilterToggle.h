#pragma once

#include <string_view>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/RecruitInfo.h"

/// A toggle of the room list's filter. It tells its index when it is switched on, and when it is switched off.
class RoomFilterToggle : public Tavro::CustomBehaviour {
public:
    int Type() const { return type; }
    bool IsOn() const { return toggle->IsOn(); }
    void SetIsOn(bool isOn) { toggle->SetIsOn(isOn); }
    void SetWord(std::string_view value) {
        if (word) word->SetText(value);
    }
    void SetCallback(engine::Callback<void(int type, bool isOn)> callback) {
        valueChangeCallback = std::move(callback);
    }

public:
    void OnStart();

private:
    void OnValueChanged(bool isOn);

    PART(engine::Toggle, toggle, ".");
    PART(engine::Text, word, engine::Optional);
    PART(engine::Image, OnImage, engine::Optional);
    FIELD(int, type, 0);
    engine::Callback<void(int, bool)> valueChangeCallback;
};

/// A toggle that stands for whom a room is open to. It tells it only when it is switched on.
class RoomSearchToggle : public Tavro::CustomBehaviour {
public:
    using RecruitCondition = Ostravins::RecruitCondition;

    RecruitCondition Condition() const { return condition; }
    bool IsOn() const { return toggle->IsOn(); }
    void SetIsOn(bool isOn) { toggle->SetIsOn(isOn); }
    void SetText(std::string_view value) { text->SetText(value); }
    void SetCallback(engine::Callback<void(RecruitCondition)> callback) { valueChangeCallback = std::move(callback); }
    void OnStart();

private:
    void OnValueChanged(bool isOn);

    PART(engine::Toggle, toggle, ".");
    PART(engine::Text, text);
    PART(engine::Image, offOverSprite, engine::Optional);
    FIELD(RecruitCondition, condition, RecruitCondition::All);
    engine::Callback<void(RecruitCondition)> valueChangeCallback;
};
