#pragma once

#include "battle/actors/CollisionShapes2D.h"

namespace Ostravins {

/// Distances and contacts on the ground. Nothing here fails: degenerate shapes are far apart or not hit.
class CollisionUtil {
public:
    using Vec2 = engine::Vec2;
    /// The endless line through a point; its direction has length 1, or is none.
    struct Ray2D {
        Vec2 origin, direction;
        Ray2D(Vec2 origin, Vec2 direction) : origin(origin), direction(engine::Normalize(direction)) {}
    };

    static float Vector2Cross(Vec2 lhs, Vec2 rhs) { return lhs.x * rhs.y - lhs.y * rhs.x; }
    // What becomes of a move at a surface with that normal.
    static Vec2 CalcSlideVector2D(Vec2 f, Vec2 n) { return f - glm::dot(f, n) * n; }
    static Vec2 CalcReflectVector2D(Vec2 f, Vec2 n) { return f - 2 * glm::dot(f, n) * n; }
    static Vec2 CalcCrossVector2D(Vec2 f, Vec2 n);

    // The nearest points, and where they lie on their lines: 0 at the start, 1 at the end. Past the ends of a segment
    // that goes on, though the point is the end.
    static float DistancePointToLine2D(float& t, Vec2& h, const Ray2D& l, Vec2 p);
    static float DistancePointToSegment2D(float& t, Vec2& h, const LineSegment2D& l, Vec2 p);
    static float DistanceLineToLine2D(float& t1, float& t2, Vec2& h1, Vec2& h2, const Ray2D& l1, const Ray2D& l2);
    static float DistanceSegmentToSegment2D(float& t1, float& t2, Vec2& h1, Vec2& h2, const LineSegment2D& l1,
                                            const LineSegment2D& l2);

    // Where a moving point enters and leaves the shape (`p`), and which way its border looks there. One that starts
    // inside does not enter.
    static bool CalcCollisionLineToCircle2D(LineSegment2D& p, Vec2& n, const Ray2D& l, const Circle2D& c);
    static bool CalcCollisionSegmentToCircle2D(LineSegment2D& p, Vec2& n, const LineSegment2D& l, const Circle2D& c);
    static bool CalcCollisionLineToInfinityCylinder2D(LineSegment2D& p, Vec2& n, const Ray2D& l, const Cylinder2D& c);
    static bool CalcCollisionSegmentToInfinityCylinder2D(LineSegment2D& p, Vec2& n, const LineSegment2D& l,
                                                         const Cylinder2D& c);
    static bool CalcCollisionLineToCapsule2D(LineSegment2D& p, Vec2& n, const Ray2D& l, const Capsule2D& c);
    static bool CalcCollisionSegmentToCapsule2D(LineSegment2D& p, Vec2& n, const LineSegment2D& l, const Capsule2D& c);
};

}  // namespace Ostravins
