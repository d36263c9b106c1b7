#pragma once

#include <cstdint>

#include "engine/Callback.h"

class FlipButton;
namespace engine {
class Slider;
}

/// A slider with a button at each end, by which the player says how many. With one as the most there is nothing to
/// choose, and it shows full.
struct CountSlider {
    /// `changed` gets the chosen number.
    static void Bind(engine::Slider* slider, FlipButton* minus, FlipButton* plus,
                     engine::Callback<void(std::uint32_t)> changed);
    static void SetMost(engine::Slider* slider, FlipButton* minus, FlipButton* plus, std::uint32_t most);
};
