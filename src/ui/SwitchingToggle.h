#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// A tab: shows one image while it is on, another while off, and reports its index.
class SwitchingToggle : public Tavro::CustomBehaviour {
public:
    using IndexCallback = engine::Callback<void(int index)>;

    /// Switches it off, every time.
    void Init();
    void SetIndex(int value) { index = value; }
    void SetActiveCallback(IndexCallback callback) { activeCallback = std::move(callback); }
    void SetInactiveCallback(IndexCallback callback) { inactiveCallback = std::move(callback); }
    void SetText(std::string_view value);
    void SetTextColor(engine::Color color);
    void SetGroup(engine::ToggleGroup* group);
    void Select();

    void OnPointerDown(engine::PointerEvent& event);

private:
    void OnValueChanged(bool isOn);

    PART(engine::Toggle, toggle, ".");
    PART(engine::Image, activeImage);
    PART(engine::Image, inactiveImage);
    PART(engine::Text, text);
    FIELD(std::uint32_t, seRequestId, 0);
    bool isInit = false;
    int index = 0;
    IndexCallback activeCallback, inactiveCallback;
};

/// A strip of tabs, one of them on.
class SwitchingToggleGroup : public Tavro::CustomBehaviour {
public:
    /// A text for each tab. Reports each as inactive, then the first one as active.
    void Setup(std::span<const std::string> texts, SwitchingToggle::IndexCallback activeCallback,
               SwitchingToggle::IndexCallback inactiveCallback);
    void Select(int id) { GetToggle(id)->Select(); }
    SwitchingToggle* GetToggle(int id) const { return toggles.at(static_cast<std::size_t>(id)); }
    int Count() const { return static_cast<int>(toggles.size()); }
    /// The tab of each index in the order in which they are to stand.
    void SortSibling(std::span<const int> sortedIndex);

private:
    PARTS(SwitchingToggle, toggles);
    PART(engine::ToggleGroup, group, ".");
};
