#include "battle/actors/CollisionUtility.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/Physics.h"
#include "engine/SceneObject.h"

namespace Tavro::Collision {

using Vec3 = engine::Vec3;

namespace {

constexpr float Epsilon = std::numeric_limits<float>::denorm_min();

float Square(Vec3 v) { return glm::dot(v, v); }
bool IsPart(float t) { return 0 <= t && t <= 1; }

float Between(const CollisionUtility::Capsule& a, Vec3 s, Vec3 e) {
    Vec3 p1, p2;
    float t1 = 0, t2 = 0;
    return CollisionUtility::CalcDistanceSegmentToSegment(a.s, a.e, s, e, p1, p2, t1, t2);
}

}  // namespace

CollisionUtility::Sphere::Sphere(const engine::SphereCollider& collider)
    : p(collider.Object()->Position()), radius(collider.radius) {}

CollisionUtility::Capsule::Capsule(const engine::CapsuleCollider& collider) : size(collider.radius) {
    SetCapsuleBounds(collider, s, e);
}

void CollisionUtility::SetCapsuleBounds(const engine::CapsuleCollider& capsule1, Vec3& sPos, Vec3& ePos) {
    Vec3 axis(0);
    axis[capsule1.axis] = 1;
    sPos = capsule1.Object()->Position();
    ePos = sPos + engine::Rotate(capsule1.Object()->Rotation(), axis) * capsule1.height;
}

bool CollisionUtility::IsHitSphereToSphere(const Sphere& a, const Sphere& b) {
    const float reach = a.radius + b.radius;
    return Square(b.p - a.p) <= reach * reach;
}

bool CollisionUtility::IsHitCapsuleToCapsule(const Capsule& a, const Capsule& b) {
    const float reach = a.size + b.size;
    return Between(a, b.s, b.e) <= reach * reach;
}

bool CollisionUtility::IsHitCapsuleToSphere(const Capsule& a, const Sphere& b) {
    const float reach = a.size + b.radius;
    return Between(a, b.p, b.p) <= reach * reach;
}

bool CollisionUtility::IsHitCircleToCircle(Vec3 offensePos, float offenseSize, Vec3 defensePos, float defenseSize) {
    const float x = defensePos.x - offensePos.x, z = defensePos.z - offensePos.z, reach = offenseSize + defenseSize;
    return x * x + z * z <= reach * reach;
}

bool CollisionUtility::IsInsideFov(Vec3 basePos, Vec3 baseDir, float length, float angle, Vec3 targetPos) {
    if (Square(basePos - targetPos) > length * length) return false;
    const float cosine =
        std::clamp(glm::dot(engine::Normalize(baseDir), engine::Normalize(targetPos - basePos)), -1.0f, 1.0f);
    return angle >= glm::degrees(std::acos(cosine));
}

bool CollisionUtility::IsParallel(Vec3 s1, Vec3 e1, Vec3 s2, Vec3 e2) {
    return Square(glm::cross(e1 - s1, e2 - s2)) == 0;
}

float CollisionUtility::CalcDistancePointToLine(Vec3 position, Vec3 lineStart, Vec3 direction, Vec3& resultPos,
                                                float& t) {
    const float square = Square(direction);
    t = square > 0 ? glm::dot(direction, position - lineStart) / square : 0;
    resultPos = lineStart + direction * t;
    return Square(resultPos - position);
}

float CollisionUtility::CalcDistancePointToSegment(Vec3 position, Vec3 segStart, Vec3 segEnd, Vec3& resultPos,
                                                   float& t) {
    const float distance = CalcDistancePointToLine(position, segStart, segEnd - segStart, resultPos, t);
    if (!IsSharpAngle(position, segStart, segEnd)) resultPos = segStart;
    else if (!IsSharpAngle(position, segEnd, segStart)) resultPos = segEnd;
    else return distance;
    return Square(position - resultPos);
}

float CollisionUtility::CalcDistanceLineToLine(Vec3 s1, Vec3 e1, Vec3 s2, Vec3 e2, Vec3& p1, Vec3& p2, float& t1,
                                               float& t2) {
    if (IsParallel(s1, e1, s2, e2)) {
        p1 = s1;
        t1 = 0;
        return CalcDistancePointToLine(s1, s2, e2 - s2, p2, t2);
    }
    const Vec3 d1 = e1 - s1, d2 = e2 - s2, w = s1 - s2;
    const float b = glm::dot(d1, d2), c = glm::dot(d2, d2);
    // Reckoned as IsParallel does, it is never 0, also for lines that are parallel but for the last digit.
    t1 = (b * glm::dot(d2, w) - c * glm::dot(d1, w)) / Square(glm::cross(d1, d2));
    p1 = s1 + d1 * t1;
    t2 = glm::dot(d2, p1 - s2) / c;
    p2 = s2 + d2 * t2;
    return Square(p2 - p1);
}

float CollisionUtility::CalcDistanceSegmentToSegment(Vec3 s1, Vec3 e1, Vec3 s2, Vec3 e2, Vec3& p1, Vec3& p2, float& t1,
                                                     float& t2) {
    const Vec3 d1 = e1 - s1, d2 = e2 - s2;
    const bool isPoint1 = Square(d1) < Epsilon, isPoint2 = Square(d2) < Epsilon;
    t1 = t2 = 0;
    p1 = s1;
    p2 = s2;
    if (isPoint1 && isPoint2) return Square(s2 - s1);
    if (isPoint1) {
        const float distance = CalcDistancePointToSegment(s1, s2, e2, p2, t2);
        t2 = std::clamp(t2, 0.0f, 1.0f);
        return distance;
    }
    if (isPoint2) {
        const float distance = CalcDistancePointToSegment(s2, s1, e1, p1, t1);
        t1 = std::clamp(t1, 0.0f, 1.0f);
        return distance;
    }
    if (IsParallel(s1, e1, s2, e2)) {
        const float distance = CalcDistancePointToSegment(s1, s2, e2, p2, t2);
        if (IsPart(t2)) return distance;
    } else {
        const float distance = CalcDistanceLineToLine(s1, e1, s2, e2, p1, p2, t1, t2);
        if (IsPart(t1) && IsPart(t2)) return distance;
    }
    t1 = std::clamp(t1, 0.0f, 1.0f);
    p1 = s1 + d1 * t1;
    if (const float distance = CalcDistancePointToSegment(p1, s2, e2, p2, t2); IsPart(t2)) return distance;
    t2 = std::clamp(t2, 0.0f, 1.0f);
    p2 = s2 + d2 * t2;
    if (const float distance = CalcDistancePointToSegment(p2, s1, e1, p1, t1); IsPart(t1)) return distance;
    t1 = std::clamp(t1, 0.0f, 1.0f);
    p1 = s1 + d1 * t1;
    return Square(p2 - p1);
}

}  // namespace Tavro::Collision
