#pragma once

#include <span>
#include <string_view>

#include "looks/Figure.h"

namespace looks {

/// What stands about in rooms and on maps, and what players build, by the name that the data call it.
struct Thing {
    std::string_view name;
    /// At 0, in metres. `color` is that of its cloth, leaves or stone; clear is its usual one.
    void (*draw)(const Pen& pen, Color color, float time);
    bool liesFlat = false;  // one walks on it
};

std::span<const Thing> Plants();
std::span<const Thing> Furniture();
std::span<const Thing> Buildings();
/// Of all three; none of another name.
const Thing* FindThing(std::string_view name);

}  // namespace looks
