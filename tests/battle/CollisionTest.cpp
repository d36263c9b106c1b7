/*
 * Checks the geometry behind hits: CollisionUtil for flat shapes, and CollisionUtility, here
 * called Space, for shapes in the world. Fixed cases pin down borders, points of contact and
 * normals; random ones compare results with a plain search, or a ray with a long move. Mind that
 * the segment distances of Space are squared and those of CollisionUtil are not. The last test
 * shows when a collider takes over the place of its object.
 */
#include <gtest/gtest.h>

#include <random>
#include <tuple>

#include "battle/actors/CollisionUnit.h"
#include "battle/actors/CollisionUtil.h"
#include "battle/actors/CollisionUtility.h"
#include "engine/Physics.h"
#include "tests/support/WorldTest.h"

using namespace Ostravins;
using engine::Vec2;
using engine::Vec3;
using Space = Tavro::Collision::CollisionUtility;

namespace {

void ExpectNear(Vec2 actual, Vec2 expected, const std::string& what) {
    EXPECT_NEAR(actual.x, expected.x, 1e-4f) << what;
    EXPECT_NEAR(actual.y, expected.y, 1e-4f) << what;
}

TEST(CollisionUtil, AMovePointEntersShapes) {
    // shape is 0 for the circle, 1 for the capsule and 2 for the band, which has no ends. entry
    // and exit are points on the move, and normal points outward at the entry.
    struct Case { const char* name; LineSegment2D move; int shape; bool hits; Vec2 entry, exit, normal; };
    const Circle2D circle{{5, 0}, 1};
    const Capsule2D capsule{{{0, 0}, {0, 10}}, 1};
    const Cylinder2D band{{{0, 0}, {0, 10}}, 1};
    // The slanting move meets the round end where x equals y at a distance of 1 from (0, 0), so
    // both are the root of 0.5.
    const float half = std::sqrt(0.5f);
    for (const Case& c : {
             // The circle of radius 1 around x = 5 is entered at 4 and left at 6. Touching it is a
             // hit, with entry and exit the same; starting inside is none and gives a zero normal.
             Case{"through", {{0, 0}, {10, 0}}, 0, true, {4, 0}, {6, 0}, {-1, 0}},
             {"ends inside", {{0, 0}, {5, 0}}, 0, true, {4, 0}, {4, 0}, {-1, 0}},
             {"starts inside", {{5, 0}, {10, 0}}, 0, false, {}, {}, {0, 0}},
             {"stops short", {{0, 0}, {3, 0}}, 0, false, {}, {}, {0, 0}},
             {"touches", {{0, 1}, {10, 1}}, 0, true, {5, 1}, {5, 1}, {0, 1}},
             {"the side", {{-5, 5}, {5, 5}}, 1, true, {-1, 5}, {1, 5}, {-1, 0}},
             {"along the axis", {{0, -5}, {0, 15}}, 1, true, {0, -1}, {0, 11}, {0, -1}},
             {"into the end", {{0, -5}, {0, 5}}, 1, true, {0, -1}, {0, 0}, {0, -1}},
             {"aslant", {{-3, -3}, {3, 3}}, 1, true, {-half, -half}, {1, 1}, {-half, -half}},
             {"into the band", {{-5, 5}, {0, 5}}, 2, true, {-1, 5}, {-1, 5}, {-1, 0}},
             {"out of the band", {{0, 5}, {5, 5}}, 2, false, {1, 5}, {1, 5}, {0, 0}},
         }) {
        LineSegment2D p;
        Vec2 n;
        const bool hits = c.shape == 0   ? CollisionUtil::CalcCollisionSegmentToCircle2D(p, n, c.move, circle)
                          : c.shape == 1 ? CollisionUtil::CalcCollisionSegmentToCapsule2D(p, n, c.move, capsule)
                                         : CollisionUtil::CalcCollisionSegmentToInfinityCylinder2D(p, n, c.move, band);
        EXPECT_EQ(hits, c.hits) << c.name;
        ExpectNear(n, c.normal, c.name);
        // The band fills in its points even when it reports no hit, so they are compared there
        // too.
        if (!hits && c.shape != 2) continue;
        ExpectNear(p.p0, c.entry, c.name);
        ExpectNear(p.p1, c.exit, c.name);
    }
    LineSegment2D p;
    Vec2 n;
    // A negative radius is never hit, even by a move through the centre.
    EXPECT_FALSE(CollisionUtil::CalcCollisionSegmentToCircle2D(p, n, {{0, 0}, {10, 0}}, {{5, 0}, -1}));
}

TEST(CollisionUtil, DistancesAndTurns) {
    float t = 0, t1 = 0, t2 = 0;
    Vec2 h, h1, h2;
    const LineSegment2D segment{{0, 0}, {10, 0}};
    // t is not clamped: the point lies at -5 along a length of 10, hence -0.5. The distance is
    // still taken to the end at (0, 0), the root of 25 + 9.
    EXPECT_FLOAT_EQ(CollisionUtil::DistancePointToSegment2D(t, h, segment, {-5, 3}), std::sqrt(34.0f));
    EXPECT_FLOAT_EQ(t, -0.5f);
    EXPECT_FLOAT_EQ(CollisionUtil::DistanceSegmentToSegment2D(t1, t2, h1, h2, segment, {{5, -5}, {5, 5}}), 0);
    ExpectNear(h1, {5, 0}, "crossing");
    // Overlapping parallels have many nearest pairs; the one expected is where the second segment
    // begins, at 2 of 10.
    EXPECT_FLOAT_EQ(CollisionUtil::DistanceSegmentToSegment2D(t1, t2, h1, h2, segment, {{2, 1}, {12, 1}}), 1);
    EXPECT_FLOAT_EQ(t1, 0.2f);
    ExpectNear(h2, {2, 1}, "parallel");
    // Its length is 3 * 1 - 0 * 0 = 3, and 0 for two vectors on one line.
    ExpectNear(CollisionUtil::CalcCrossVector2D({3, 0}, {0, 1}), {0, 3}, "cross");
    ExpectNear(CollisionUtil::CalcCrossVector2D({3, 0}, {-1, 0}), {0, 0}, "straight");
    // The part of (1, -1) along the normal is (0, -1). Sliding takes it away once, reflecting
    // twice.
    ExpectNear(CollisionUtil::CalcSlideVector2D({1, -1}, {0, 1}), {1, 0}, "slide");
    ExpectNear(CollisionUtil::CalcReflectVector2D({1, -1}, {0, 1}), {1, 1}, "reflect");
    EXPECT_EQ((Circle2D{{1, 2}, 3}.ToString()), "Position: (1,2), Radius: 3");
    EXPECT_EQ((LineSegment2D{{0, 0}, {1.5f, 2}}.ToString()), "P0: (0,0), P1: (1.5,2)");
}

TEST(CollisionUtility, ShapesInSpace) {
    // Touching is a hit: radii of 1 and 2 just bridge a distance of 3.
    EXPECT_TRUE(Space::IsHitSphereToSphere({{0, 0, 0}, 1}, {{3, 0, 0}, 2}));
    EXPECT_FALSE(Space::IsHitSphereToSphere({{0, 0, 0}, 1}, {{3, 0, 0}, 1.9f}));
    // The axes pass each other 3 apart at z = 5, so two capsules of 1.5 just touch.
    for (const auto& [size, hits] : {std::pair{1.0f, false}, {1.5f, true}, {2.0f, true}})
        EXPECT_EQ(Space::IsHitCapsuleToCapsule({{0, 0, 0}, {0, 0, 10}, size}, {{3, 0, 5}, {3, 10, 5}, size}), hits)
            << size;
    EXPECT_TRUE(Space::IsHitCapsuleToSphere({{0, 0, 0}, {10, 0, 0}, 1}, {{12, 0, 0}, 1}));
    EXPECT_FALSE(Space::IsHitSphereToCapsule({{12.1f, 0, 0}, 1}, {{0, 0, 0}, {10, 0, 0}, 1}));
    // Heights of 100 and -50 do not matter; 1 + 0.5 just reaches 1.5.
    EXPECT_TRUE(Space::IsHitCircleToCircle({0, 100, 0}, 1, {1.5f, -50, 0}, 0.5f));
    // The angle counts to one side of straight ahead. (5, 0, 5) lies 45 degrees off, and (0, 0,
    // 11) is out of range. A target at the eye itself has no direction and counts as 90 degrees
    // off, so 89 leaves it out and 90.1 takes it in.
    for (const auto& [target, angle, inside] :
         {std::tuple{Vec3(0, 0, 5), 30.0f, true},
          {Vec3(5, 0, 5), 30.0f, false},
          {Vec3(0, 0, 11), 30.0f, false},
          {Vec3(0, 0, 0), 89.0f, false},
          {Vec3(0, 0, 0), 90.1f, true}})
        EXPECT_EQ(Space::IsInsideFov({0, 0, 0}, {0, 0, 1}, 10, angle, target), inside);
    Vec3 p1, p2;
    float t1 = 0, t2 = 0;
    // The square comes back: 2 apart gives 4, and 25 + 9 gives 34 for the point below.
    EXPECT_FLOAT_EQ(
        Space::CalcDistanceSegmentToSegment({0, 0, 0}, {10, 0, 0}, {5, -5, 2}, {5, 5, 2}, p1, p2, t1, t2), 4);
    EXPECT_EQ(p2, Vec3(5, 0, 2));
    EXPECT_FLOAT_EQ(Space::CalcDistancePointToSegment({-5, 3, 0}, {0, 0, 0}, {10, 0, 0}, p1, t1), 34);
}

/// Places between -4 and 4 on a coarse grid: many of them lie on one line, and some segments are points.
Vec3 AnyPlace(std::mt19937& random) {
    // The cast to int has to come before the subtraction, since unsigned 0 * 2 - 4 would wrap
    // round to a huge number. The values are -4, -2, 0, 2 and 4.
    const auto cell = [&] { return static_cast<float>(static_cast<int>(random() % 5) * 2 - 4); };
    return {cell(), cell(), cell()};
}

TEST(CollisionUtility, DistancesAreTheShortest) {
    std::mt19937 random(7);
    constexpr int parts = 40;
    for (int i = 0; i < 300; ++i) {
        // Turned, lines that are parallel are so but for the last digit.
        const auto turn = engine::AngleAxis(i % 2 == 0 ? 0 : static_cast<float>(i), engine::Up);
        const auto place = [&] { return turn * AnyPlace(random); };
        const Vec3 s1 = place(), e1 = place(), s2 = place(), e2 = place();
        const auto ground = [](Vec3 place) { return Vec2{place.x, place.z}; };
        float nearest = 1000, nearestOnGround = 1000;
        // Tries 41 places on each segment, 1681 pairs. The search may miss the nearest pair but
        // cannot find one that is too near, so the computed distance may lie somewhat below its
        // result, and above it only by rounding.
        for (int a = 0; a <= parts; ++a)
            for (int b = 0; b <= parts; ++b) {
                const Vec3 way =
                    s1 + (e1 - s1) * (static_cast<float>(a) / parts) - s2 - (e2 - s2) * (static_cast<float>(b) / parts);
                nearest = std::min(nearest, glm::length(way));
                nearestOnGround = std::min(nearestOnGround, glm::length(ground(way)));
            }
        float t1 = 0, t2 = 0;
        Vec3 p1, p2;
        const float distance = std::sqrt(Space::CalcDistanceSegmentToSegment(s1, e1, s2, e2, p1, p2, t1, t2));
        EXPECT_NEAR(distance, nearest, 0.2f) << i;
        EXPECT_LE(distance, nearest + 1e-3f) << i;
        // The two points given back must belong to the distance given back.
        EXPECT_NEAR(glm::length(p2 - p1), distance, 1e-3f) << i;
        Vec2 h1, h2;
        const float flat = CollisionUtil::DistanceSegmentToSegment2D(
            t1, t2, h1, h2, {ground(s1), ground(e1)}, {ground(s2), ground(e2)});
        EXPECT_NEAR(flat, nearestOnGround, 0.2f) << i;
        EXPECT_LE(flat, nearestOnGround + 1e-3f) << i;
        EXPECT_NEAR(glm::length(h2 - h1), flat, 1e-3f) << i;
    }
}

TEST(CollisionUtil, ARayHitsWhatALongMoveHits) {
    std::mt19937 random(8);
    int hits = 0;
    for (int i = 0; i < 300; ++i) {
        const Vec3 from = AnyPlace(random) * 3.0f, to = AnyPlace(random), end = AnyPlace(random);
        const Vec2 origin{from.x, from.z}, way = Vec2{to.x, to.z} - origin;
        // Without a way there is no direction to compare.
        if (glm::length(way) == 0) continue;
        const CollisionUtil::Ray2D ray(origin, way);
        // Origins lie within 12 on each axis and the shapes within 4 and a radius, so a move this
        // long passes beyond them all and must meet the same borders as the ray.
        const LineSegment2D far{origin, origin + ray.direction * 100.0f}, seg{{to.y, to.x}, {end.x, end.z}};
        LineSegment2D p, q;
        Vec2 n, m;
        // Compares one way only: what the move hits, the ray must hit with the same entry, exit
        // and normal. The calls in the arguments have filled p, n, q and m before this runs. hits
        // shows that the test did not pass on misses alone.
        const auto same = [&](bool rayHits, bool moveHits, const char* shape) {
            if (!moveHits) return;
            EXPECT_TRUE(rayHits) << shape << i;
            ++hits;
            EXPECT_LT(glm::length(p.p0 - q.p0) + glm::length(p.p1 - q.p1) + glm::length(n - m), 0.01f) << shape << i;
        };
        const Circle2D circle{seg.p0, 1.3f};
        same(CollisionUtil::CalcCollisionLineToCircle2D(p, n, ray, circle),
             CollisionUtil::CalcCollisionSegmentToCircle2D(q, m, far, circle), "circle");
        // A capsule whose ends coincide is the circle that was just compared.
        if (seg.p0 == seg.p1) continue;
        const bool isHit = CollisionUtil::CalcCollisionSegmentToCapsule2D(q, m, far, {seg, 1.3f});
        same(CollisionUtil::CalcCollisionLineToCapsule2D(p, n, ray, {seg, 1.3f}), isHit, "capsule");
        float t = 0;
        Vec2 nearest;
        // Both crossings must lie on the border, 1.3 from the axis.
        for (const Vec2 border : {q.p0, q.p1})
            if (isHit) EXPECT_NEAR(CollisionUtil::DistancePointToSegment2D(t, nearest, seg, border), 1.3f, 0.01f) << i;
    }
    EXPECT_GT(hits, 100);
    float t1 = 0, t2 = 0;
    Vec2 h1, h2;
    // point has no direction and counts as the place (2, 3). beside runs against across, which
    // changes nothing about their distance.
    const CollisionUtil::Ray2D across({0, 0}, {3, 0}), up({5, -2}, {0, 1}), beside({0, 4}, {-1, 0}),
        point({2, 3}, {0, 0});
    EXPECT_EQ(CollisionUtil::DistanceLineToLine2D(t1, t2, h1, h2, across, up), 0);
    ExpectNear(h1, {5, 0}, "crossing");
    EXPECT_EQ(CollisionUtil::DistanceLineToLine2D(t1, t2, h1, h2, across, beside), 4);
    EXPECT_EQ(CollisionUtil::DistanceLineToLine2D(t1, t2, h1, h2, across, point), 3);
    ExpectNear(h1, {2, 0}, "below the point");
}

class CollisionPlacesTest : public WorldTest {};

TEST_F(CollisionPlacesTest, CollidersCountAsTheyStand) {
    auto* object = engine::SceneObject::Make("capsule");
    auto* capsule = object->Add<engine::CapsuleCollider>();
    object->SetLocalEuler({0, 0, 90});
    Vec3 s, e;
    Space::SetCapsuleBounds(*capsule, s, e);
    // A quarter turn about z lays the upper end toward minus x.
    EXPECT_NEAR(e.x, -2, 1e-5f);
    object->SetPosition({2, 3, 5});
    auto* unit = object->Add<CollisionUnitCapsule2D>();
    // The points are offsets from the object, and the flat y is the world's z: 5 - 1 = 4. The turn
    // of 90 degrees is left out.
    unit->CapsuleP0 = {0, -1};
    unit->CapsuleP1 = {0, 1};
    Step();
    ExpectNear(unit->Capsule.seg.p0, {2, 4}, "it does not turn");
    object->SetPosition({9, 9, 9});
    Step();
    ExpectNear(unit->Capsule.seg.p0, {2, 4}, "nor move by itself");
#ifndef NDEBUG
    // Without this flag the place stays as the first step took it. With it the step takes it anew:
    // x = 9 and 9 - 1 = 8.
    unit->IsDebug = true;
    Step();
    ExpectNear(unit->Capsule.seg.p0, {9, 8}, "unless somebody looks for a fault");
#endif
}

}  // namespace
