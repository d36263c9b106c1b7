#pragma once

#include <cstdint>
#include <string_view>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// A toggle that reports a value of its own, such as a category, with its state.
class BaseToggle : public Tavro::CustomBehaviour {
public:
    using ValueChangeCallback = engine::Callback<void(int type, bool isOn)>;

    int Type() const { return type; }
    bool IsOn() const { return toggle && toggle->IsOn(); }
    void SetIsOn(bool value) {
        if (toggle) toggle->SetIsOn(value);
    }
    void SetText(std::string_view value) {
        if (text) text->SetText(value);
    }
    void SetGroup(engine::ToggleGroup* group) {
        if (toggle) toggle->SetGroup(group);
    }
    void SetCallback(ValueChangeCallback callback) { valueChangeCallback = std::move(callback); }
    /// White or grey; it goes on taking input.
    void SetToggleEnable(bool enable);
    /// Whether it takes input.
    void SetTglEnable(bool value) {
        if (toggle) toggle->SetEnabled(value);
    }
    PROPERTY(std::uint32_t, Bit, 0)
    PROPERTY(bool, IsEnableColor, false)  // white while it is on, grey while off

public:
    void OnStart();

protected:
    PART(engine::Toggle, toggle, ".");
    PART(engine::Text, text);
    PART(engine::Image, coverImage, engine::Optional);  // shown while it is on
    FIELD(int, type, 0);

private:
    void OnValueChanged(bool isOn);
    ValueChangeCallback valueChangeCallback;
};

/// A toggle with a label.
class CustomToggle : public Tavro::CustomBehaviour {
public:
    bool IsOn() const { return toggle && toggle->IsOn(); }
    void SetIsOn(bool value) {
        if (toggle) toggle->SetIsOn(value);
    }
    void SetWord(std::string_view value) {
        if (word) word->SetText(value);
    }
    void SetGroup(engine::ToggleGroup* group) {
        if (toggle) toggle->SetGroup(group);
    }
    void SetInteractable(bool value) {
        if (toggle) toggle->SetInteractable(value);
    }
    /// Without one it is silent, too.
    void SetCallback(engine::Callback<void(bool isOn)> callback);
    PROPERTY(bool, IsSoundPlay, true)

public:
    void OnStart();

private:
    PART(engine::Toggle, toggle, ".");
    PART(engine::Text, word);
    engine::Callback<void(bool)> valueChangeCallback;
};
