#pragma once

#include <string_view>
#include <vector>

#include "engine/Math.h"

namespace engine {

/// A part of a plain text that has a colour of its own.
struct TextTint {
    std::size_t begin, end;
    Color color;
};
/// What the colour tags of a text say, by the places in its Text::PlainText().
std::vector<TextTint> TintsOf(std::string_view text);

}  // namespace engine
