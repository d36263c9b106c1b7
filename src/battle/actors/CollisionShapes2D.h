#pragma once
// Shapes on the ground: a place (x, y, z) is the point (x, z) here.

#include <string>

#include "engine/Math.h"

namespace Ostravins {

/// Also a move, from its first to its second point.
struct LineSegment2D {
    engine::Vec2 p0{0, 0}, p1{0, 0};
    std::string ToString() const;
};

struct Circle2D {
    engine::Vec2 p{0, 0};
    float r = 0;
    std::string ToString() const;
};

/// A segment with its surroundings.
struct Capsule2D {
    LineSegment2D seg;
    float r = 0;
    std::string ToString() const;
};

/// The endless band along the segment's line.
struct Cylinder2D {
    LineSegment2D seg;
    float r = 0;
    std::string ToString() const { return Capsule2D{seg, r}.ToString(); }
};

}  // namespace Ostravins
