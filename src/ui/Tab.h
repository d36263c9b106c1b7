#pragma once

#include <string>

#include "engine/Callback.h"

class BaseToggle;
namespace engine {
class ToggleGroup;
}

/// A toggle of which one in its group is always on, and the others grey.
struct Tab {
    /// `onSelect` runs when the player turns to it.
    static void Setup(BaseToggle& tab, engine::ToggleGroup* group, const std::string& text, bool isOn,
                      engine::Action onSelect);
};
