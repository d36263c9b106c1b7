#include "battle/actors/CollisionUtil.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Ostravins {

using Vec2 = engine::Vec2;

namespace {

constexpr float Epsilon = std::numeric_limits<float>::denorm_min();

bool IsPart(float t) { return 0 <= t && t <= 1; }

/// Where two lines cross; the second answer counts from the first.
void Cross(Vec2 o1, Vec2 d1, Vec2 o2, Vec2 d2, float& t1, float& t2, Vec2& h1, Vec2& h2) {
    t1 = CollisionUtil::Vector2Cross(o2 - o1, d2) / CollisionUtil::Vector2Cross(d1, d2);
    h1 = o1 + d1 * t1;
    t2 = glm::dot(d2, h1 - o2) / glm::dot(d2, d2);
    h2 = o2 + d2 * t2;
}

/// Where the line from `o` along `d` crosses the borders of a band, as parts of `d`.
bool CrossBand(LineSegment2D& p, Vec2& n, Vec2 o, Vec2 d, const Cylinder2D& c, float& t0, float& t1) {
    p = {};
    n = Vec2(0);
    if (c.r < 0 || glm::length(d) < Epsilon) return false;
    const Vec2 w = c.seg.p0 - o, s = c.seg.p1 - c.seg.p0;
    const float sd = glm::dot(s, d), ss = glm::dot(s, s), ws = glm::dot(w, s);
    if (ss == 0) return false;
    const float a = glm::dot(d, d) - sd * sd / ss;
    if (a == 0) return false;
    const float b = glm::dot(w, d) - sd * ws / ss;
    const float discriminant = b * b - a * (glm::dot(w, w) - ws * ws / ss - c.r * c.r);
    if (discriminant < 0) return false;
    const float q = std::sqrt(discriminant);
    t0 = (b - q) / a;
    t1 = (b + q) / a;
    p = {o + d * t0, o + d * t1};
    const float side = CollisionUtil::Vector2Cross(s, p.p0 - c.seg.p0);
    const Vec2 axis = engine::Normalize(s);
    if (side > 0) n = {-axis.y, axis.x};
    else if (side < 0) n = {axis.y, -axis.x};
    return true;
}

/// The two ends and the side of a capsule; the tests for a line and for a segment differ only in their parts.
template <class Circle, class Band>
bool CollideCapsule(LineSegment2D& p, Vec2& n, const Capsule2D& c, Circle&& circle, Band&& band) {
    p = {};
    n = Vec2(0);
    const Vec2 c0 = c.seg.p0, c1 = c.seg.p1, axis = c1 - c0;
    const auto isBeyond0 = [&](Vec2 x) { return glm::dot(axis, x - c0) <= 0; };
    const auto isBeyond1 = [&](Vec2 x) { return glm::dot(-axis, x - c1) <= 0; };
    const auto isAlongside = [&](Vec2 x) { return !isBeyond0(x) && !isBeyond1(x); };
    LineSegment2D pa, pc, pw;
    Vec2 na, nc, nw;
    const bool hit0 = circle(pa, na, Circle2D{c0, c.r});
    const bool hit1 = circle(pc, nc, Circle2D{c1, c.r});
    const bool hitSide = band(pw, nw, Cylinder2D{c.seg, c.r});
    Vec2 entry;
    const bool on0 = hit0 && isBeyond0(pa.p0);
    const bool on1 = !on0 && hit1 && isBeyond1(pc.p0);
    const bool onSide = !on0 && !on1 && hitSide && isAlongside(pw.p0);
    if (on0) entry = pa.p0, n = na;
    else if (on1) entry = pc.p0, n = nc;
    else if (onSide) entry = pw.p0, n = nw;
    else return false;

    Vec2 exit = pw.p1;
    if (on0 && isBeyond0(pa.p1)) exit = pa.p1;
    else if (on1 && isBeyond1(pc.p1)) exit = pc.p1;
    else if (onSide && isAlongside(pw.p1)) exit = pw.p1;
    else if (hit0 && isBeyond0(pa.p1)) exit = pa.p1;
    else if (hit1 && isBeyond1(pc.p1)) exit = pc.p1;
    p = {entry, exit};
    return true;
}

}  // namespace

Vec2 CollisionUtil::CalcCrossVector2D(Vec2 f, Vec2 n) {
    const float side = Vector2Cross(f, n);
    if (side == 0) return Vec2(0);
    return side > 0 ? Vec2(-f.y, f.x) : Vec2(f.y, -f.x);
}

float CollisionUtil::DistancePointToLine2D(float& t, Vec2& h, const Ray2D& l, Vec2 p) {
    const float square = glm::dot(l.direction, l.direction);
    t = square > 0 ? glm::dot(l.direction, p - l.origin) / square : 0;
    h = l.origin + l.direction * t;
    return glm::length(h - p);
}

float CollisionUtil::DistancePointToSegment2D(float& t, Vec2& h, const LineSegment2D& l, Vec2 p) {
    const Vec2 s = l.p1 - l.p0;
    const float square = glm::dot(s, s);
    t = square > 0 ? glm::dot(s, p - l.p0) / square : 0;
    h = l.p0 + s * t;
    if (glm::dot(p - l.p0, s) < 0) h = l.p0;
    else if (glm::dot(p - l.p1, -s) < 0) h = l.p1;
    return glm::length(h - p);
}

float CollisionUtil::DistanceLineToLine2D(float& t1, float& t2, Vec2& h1, Vec2& h2, const Ray2D& l1, const Ray2D& l2) {
    t1 = t2 = 0;
    if (glm::length(l1.direction) >= Epsilon && glm::length(l2.direction) < Epsilon) {
        h2 = l2.origin;
        return DistancePointToLine2D(t1, h1, l1, l2.origin);
    }
    if (glm::length(l1.direction) < Epsilon || std::abs(Vector2Cross(l1.direction, l2.direction)) < Epsilon) {
        h1 = l1.origin;
        return DistancePointToLine2D(t2, h2, l2, l1.origin);
    }
    Cross(l1.origin, l1.direction, l2.origin, l2.direction, t1, t2, h1, h2);
    return 0;
}

float CollisionUtil::DistanceSegmentToSegment2D(float& t1, float& t2, Vec2& h1, Vec2& h2, const LineSegment2D& l1,
                                                const LineSegment2D& l2) {
    const Vec2 s1 = l1.p1 - l1.p0, s2 = l2.p1 - l2.p0;
    t1 = t2 = 0;
    h1 = l1.p0;
    h2 = l2.p0;
    const bool isPoint2 = glm::length(s2) < Epsilon;
    if (glm::length(s1) < Epsilon)
        return isPoint2 ? glm::length(l1.p0 - l2.p0) : DistancePointToSegment2D(t2, h2, l2, l1.p0);
    if (isPoint2) return DistancePointToSegment2D(t1, h1, l1, l2.p0);
    if (std::abs(Vector2Cross(s1, s2)) < Epsilon) {
        if (const float distance = DistancePointToSegment2D(t2, h2, l2, l1.p0); IsPart(t2)) return distance;
    } else {
        Cross(l1.p0, s1, l2.p0, s2, t1, t2, h1, h2);
        if (IsPart(t1) && IsPart(t2)) return 0;
    }
    t1 = std::clamp(t1, 0.0f, 1.0f);
    h1 = l1.p0 + s1 * t1;
    if (const float distance = DistancePointToSegment2D(t2, h2, l2, h1); IsPart(t2)) return distance;
    t2 = std::clamp(t2, 0.0f, 1.0f);
    h2 = l2.p0 + s2 * t2;
    if (const float distance = DistancePointToSegment2D(t1, h1, l1, h2); IsPart(t1)) return distance;
    t1 = std::clamp(t1, 0.0f, 1.0f);
    h1 = l1.p0 + s1 * t1;
    return glm::length(h2 - h1);
}

bool CollisionUtil::CalcCollisionLineToCircle2D(LineSegment2D& p, Vec2& n, const Ray2D& l, const Circle2D& c) {
    p = {};
    n = Vec2(0);
    if (c.r < 0 || glm::length(l.direction) < Epsilon) return false;
    const Vec2 a = l.origin - c.p, u = engine::Normalize(l.direction);
    const float b = glm::dot(a, u), discriminant = c.r * c.r + b * b - glm::dot(a, a);
    if (discriminant < 0) return false;
    const float q = std::sqrt(discriminant);
    if (-b - q < 0) return false;
    p = {l.origin + u * (-b - q), l.origin + u * (q - b)};
    n = engine::Normalize(p.p0 - c.p);
    return true;
}

bool CollisionUtil::CalcCollisionSegmentToCircle2D(LineSegment2D& p, Vec2& n, const LineSegment2D& l,
                                                   const Circle2D& c) {
    p = {};
    n = Vec2(0);
    const Vec2 a0 = l.p0 - c.p, a1 = l.p1 - c.p, s = l.p1 - l.p0;
    if (c.r < 0 || glm::length(s) < Epsilon) return false;
    const float b0 = glm::dot(a0, s), b1 = glm::dot(a1, s), ss = glm::dot(s, s);
    const float discriminant = b0 * b0 - (glm::dot(a0, a0) - c.r * c.r) * ss;
    if (discriminant < 0) return false;
    const float q = std::sqrt(discriminant);
    p = {l.p0 + s * ((-b0 - q) / ss), l.p0 + s * ((q - b0) / ss)};
    const bool isOutside0 = glm::length(a0) > c.r, isOutside1 = glm::length(a1) > c.r;
    if ((b0 * b1 > 0 && isOutside0 && isOutside1) || !isOutside0) return false;
    if (!isOutside1) p.p1 = p.p0;
    n = engine::Normalize(p.p0 - c.p);
    return true;
}

bool CollisionUtil::CalcCollisionLineToInfinityCylinder2D(LineSegment2D& p, Vec2& n, const Ray2D& l,
                                                          const Cylinder2D& c) {
    float t0 = 0, t1 = 0;
    return CrossBand(p, n, l.origin, l.direction, c, t0, t1);
}

bool CollisionUtil::CalcCollisionSegmentToInfinityCylinder2D(LineSegment2D& p, Vec2& n, const LineSegment2D& l,
                                                             const Cylinder2D& c) {
    float t0 = 0, t1 = 0;
    if (!CrossBand(p, n, l.p0, l.p1 - l.p0, c, t0, t1)) return false;
    if (t0 < 0) {
        // It starts inside, or the band lies behind it.
        n = Vec2(0);
        p = t1 <= 1 ? LineSegment2D{p.p1, p.p1} : LineSegment2D{};
        return false;
    }
    if (t0 > 1 || t1 > 1) p.p1 = p.p0;
    return t0 <= 1;
}

bool CollisionUtil::CalcCollisionLineToCapsule2D(LineSegment2D& p, Vec2& n, const Ray2D& l, const Capsule2D& c) {
    return CollideCapsule(
        p, n, c,
        [&](LineSegment2D& at, Vec2& normal, const Circle2D& circle) {
            return CalcCollisionLineToCircle2D(at, normal, l, circle);
        },
        [&](LineSegment2D& at, Vec2& normal, const Cylinder2D& band) {
            return CalcCollisionLineToInfinityCylinder2D(at, normal, l, band);
        });
}

bool CollisionUtil::CalcCollisionSegmentToCapsule2D(LineSegment2D& p, Vec2& n, const LineSegment2D& l,
                                                    const Capsule2D& c) {
    return CollideCapsule(
        p, n, c,
        [&](LineSegment2D& at, Vec2& normal, const Circle2D& circle) {
            return CalcCollisionSegmentToCircle2D(at, normal, l, circle);
        },
        [&](LineSegment2D& at, Vec2& normal, const Cylinder2D& band) {
            return CalcCollisionSegmentToInfinityCylinder2D(at, normal, l, band);
        });
}

}  // namespace Ostravins
