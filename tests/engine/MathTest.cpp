#include "engine/Math.h"

#include <cmath>
#include <limits>

#include <gtest/gtest.h>

using namespace engine;

namespace {

void ExpectNear(Vec3 a, Vec3 b) { EXPECT_LT(Distance(a, b), 1e-3f) << a.x << ' ' << a.y << ' ' << a.z; }

TEST(Math, EulerAnglesGoBothWays) {
    for (const Vec3 angles :
         {Vec3(0, 0, 0), Vec3(10, 20, 30), Vec3(300, 200, 100), Vec3(90, 45, 0), Vec3(270, 45, 0), Vec3(0, 180, 0)})
        ExpectNear(ToEuler(FromEuler(angles)), angles);
    ExpectNear(Rotate(FromEuler({0, 90, 0}), Forward), Right);
    ExpectNear(Rotate(FromEuler({90, 0, 0}), Forward), -Up);
    // z first, then x, then y
    ExpectNear(Rotate(FromEuler({90, 90, 0}), Up), Right);
}

TEST(Math, LookRotationPointsForward) {
    for (const Vec3 way : {Vec3(1, 0, 0), Vec3(0, 0, -1), Vec3(1, 2, 3), Vec3(0, 1, 0), Vec3(0, -1, 0)})
        ExpectNear(Rotate(LookRotation(way), Forward), Normalize(way));
    EXPECT_EQ(LookRotation({0, 0, 0}), NoRotation);
    EXPECT_FLOAT_EQ(Angle({1, 0, 0}, {0, 0, -2}), 90);
}

TEST(Math, TurnsBetweenDirections) {
    struct Case { Vec3 from, to; float degrees; };
    for (const Case& c :
         {Case{{0, 0, 2}, {3, 0, 0}, 90},
          {{1, 2, 3}, {-1, -2, -3}, 180},
          {{0, 1, 0}, {0, -4, 0}, 180},
          {{1, 2, 3}, {2, 4, 6}, 0},
          {{1, 0, 0}, {1, 1, 0}, 45}}) {
        const Quat turn = TurnBetween(c.from, c.to);
        ExpectNear(Rotate(turn, Normalize(c.from)), Normalize(c.to));
        EXPECT_NEAR(Angle(NoRotation, turn), c.degrees, 0.05f);
        float degrees;
        Vec3 axis;
        ToAngleAxis(turn, degrees, axis);
        EXPECT_NEAR(degrees, c.degrees, 0.05f);
        ExpectNear(Rotate(AngleAxis(degrees, axis), c.from), Rotate(turn, c.from));
        ExpectNear(Slerp(c.from, c.to, 1), c.to);
    }
    ExpectNear(Slerp(Vec3(0, 0, 2), Vec3(4, 0, 0), 0.5f), Normalize(Vec3(1, 0, 1)) * 3.0f);
    ExpectNear(Slerp(Vec3(0), Vec3(4, 0, 0), 0.25f), {1, 0, 0});
    const Quat turn = AngleAxis(30, Up);
    EXPECT_NEAR(Angle(SlerpUnclamped(NoRotation, turn, 2), NoRotation), 60, 0.05f);
    EXPECT_NEAR(Angle(turn, Quat(-turn.w, -turn.x, -turn.y, -turn.z)), 0, 0.05f) << "the same turn, written otherwise";
}

TEST(Math, FloatsBecomeIntsWithoutSurprise) {
    constexpr float inf = std::numeric_limits<float>::infinity();
    EXPECT_EQ(ToInt(-1.9f), -1);
    EXPECT_EQ(ToInt(3e9f), INT32_MAX);
    EXPECT_EQ(ToInt(-inf), INT32_MIN);
    EXPECT_EQ(ToInt(std::nanf("")), 0);
    EXPECT_EQ(ToInt(2147483647.0), INT32_MAX);
    EXPECT_EQ(ToInt64(9.3e18), INT64_MAX);
    EXPECT_EQ(Normalize(Vec3(1e-6f, 0, 0)), Vec3(0));
    EXPECT_EQ(Lerp(1.0f, 3.0f, 7.0f), 3);
}

}  // namespace
