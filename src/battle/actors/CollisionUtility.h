#pragma once

#include "engine/Math.h"

namespace engine {
class CapsuleCollider;
class SphereCollider;
}  // namespace engine

namespace Tavro::Collision {

/// Overlap tests in space, for answers at once. Touching is a hit. All distances are squared.
class CollisionUtility {
public:
    using Vec3 = engine::Vec3;
    enum class CollisionType : int { Sphere, Capsule };

    struct Sphere {
        Vec3 p;
        float radius;
        Sphere(Vec3 p, float radius) : p(p), radius(radius) {}
        /// Its object's place; the collider's own offset and the object's scale don't count.
        Sphere(const engine::SphereCollider& collider);
    };
    struct Capsule {
        Vec3 s, e;
        float size;
        Capsule(Vec3 s, Vec3 e, float size) : s(s), e(e), size(size) {}
        /// From its object's place along the collider's axis; likewise.
        Capsule(const engine::CapsuleCollider& collider);
    };

    static bool IsHitSphereToSphere(const Sphere& a, const Sphere& b);
    static bool IsHitCapsuleToCapsule(const Capsule& a, const Capsule& b);
    static bool IsHitCapsuleToSphere(const Capsule& a, const Sphere& b);
    static bool IsHitSphereToCapsule(const Sphere& a, const Capsule& b) { return IsHitCapsuleToSphere(b, a); }
    /// On the ground; heights don't count.
    static bool IsHitCircleToCircle(Vec3 offensePos, float offenseSize, Vec3 defensePos, float defenseSize);
    /// `angle` is half the opening, in degrees.
    static bool IsInsideFov(Vec3 basePos, Vec3 baseDir, float length, float angle, Vec3 targetPos);
    static void SetCapsuleBounds(const engine::CapsuleCollider& capsule1, Vec3& sPos, Vec3& ePos);

    // The nearest points, and where they lie on their lines: 0 at the start, 1 at the end.
    static float CalcDistancePointToLine(Vec3 position, Vec3 lineStart, Vec3 direction, Vec3& resultPos, float& t);
    static float CalcDistancePointToSegment(Vec3 position, Vec3 segStart, Vec3 segEnd, Vec3& resultPos, float& t);
    static float CalcDistanceLineToLine(Vec3 s1, Vec3 e1, Vec3 s2, Vec3 e2, Vec3& p1, Vec3& p2, float& t1, float& t2);
    static float CalcDistanceSegmentToSegment(Vec3 s1, Vec3 e1, Vec3 s2, Vec3 e2, Vec3& p1, Vec3& p2, float& t1,
                                              float& t2);
    static bool IsSharpAngle(Vec3 p1, Vec3 p2, Vec3 p3) { return glm::dot(p1 - p2, p3 - p2) > 0; }
    static bool IsParallel(Vec3 s1, Vec3 e1, Vec3 s2, Vec3 e2);
};

}  // namespace Tavro::Collision
