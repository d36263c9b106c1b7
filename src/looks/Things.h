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
    /// Whether a picture of it serves for a while, also when it is seen from a little aside. What has grown does, and
    /// no two of it are alike. What lives is always drawn.
    enum class Kept : std::uint8_t { Exactly, Roughly, Grown, Never } kept = Kept::Exactly;
    bool liesFlat = false;  // without a shadow: one walks on it, or it lies on something
    /// Of what has a lid: `open` runs from 0 to 1.
    void (*drawOpen)(const Pen& pen, Color color, float time, float open) = nullptr;
};

std::span<const Thing> Plants();
std::span<const Thing> Furniture();
std::span<const Thing> Buildings();
/// Of all three; none of another name.
const Thing* FindThing(std::string_view name);

}  // namespace looks
