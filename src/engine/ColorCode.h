#pragma once

#include <string_view>

#include "engine/Math.h"

namespace engine {

/// "#" with three, four, six or eight hexadecimal digits, or one of the plain colour names. False, and the colour as it
/// was, for anything else.
bool ParseColorCode(std::string_view code, Color& color);

}  // namespace engine
