#pragma once

#include <span>
#include <string_view>

#include "looks/Figure.h"

namespace looks {

/// A short effect, or one that goes on: blows, spells, healing, what flies.
struct Burst {
    std::string_view name;
    /// About a metre around 0, after that part of its time; `time` moves what loops.
    void (*draw)(const Pen& pen, float progress, float time, Color color);
    enum class Seen : std::uint8_t { Facing, FromAbove, AsTurned } seen = Seen::Facing;  // the viewer faces it
};
/// None of another name.
const Burst* FindBurst(std::string_view name);

}  // namespace looks
