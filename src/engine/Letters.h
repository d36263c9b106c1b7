#pragma once
// Letters and pictographs as pictures. Only the engine's own sources include this.

#include <string_view>

#include "engine/Math.h"
#include "engine/PictureArea.h"
#include "engine/Pixels.h"

namespace engine {

struct Letters {
    /// White, to be tinted; good until the next call. With an edge it is the letters' shadow, so much larger on each
    /// side. None where there is no font.
    static const Bitmap* Line(std::string_view line, int height, Weight weight, int edge = 0);
    static float Width(std::string_view line, int height, Weight weight);
    /// As high and wide as fits, or nearly so: sizes that hardly differ share one.
    static const Bitmap* Pictograph(std::string_view pictograph, float size, bool isFlipped, Color tint);
};

}  // namespace engine
