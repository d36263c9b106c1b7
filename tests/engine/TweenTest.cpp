#include "engine/Tween.h"

#include "engine/Clock.h"
#include "engine/Curve.h"
#include "engine/SceneObject.h"
#include "tests/support/WorldTest.h"

using namespace engine;

namespace {

struct Listener : Component {};

class TweenTest : public WorldTest {
protected:
    SceneObject* box = SceneObject::Make("box");
    Listener* listener = SceneObject::Make("listener")->Add<Listener>();
    std::string told;
    Action Tell(const char* what) {
        return Bind(listener, [this, what] { told += what; });
    }
    float X() const { return box->LocalPosition().x; }
};

TEST_F(TweenTest, StartsAtTheFrameThatMadeItAndEndsOnTime) {
    const auto tween = Play(Move(box, {10, 0, 0}, 0.3).SetEase(Ease::Linear).OnComplete(Tell("end")));
    Step(9);
    EXPECT_NEAR(X(), 5, 1e-3);
    Step(8);
    EXPECT_EQ(told, "");
    Step();  // 18 frames of a 60th are 0.3 s
    EXPECT_EQ(told, "end");
    EXPECT_EQ(X(), 10);
    EXPECT_FALSE(tween.IsPlaying());
}

TEST_F(TweenTest, EndsInsideTheCallOnlyWithoutDuration) {
    Play(Move(box, {10, 0, 0}, 0).OnStart(Tell("a")).OnStep(Tell("b")).OnComplete(Tell("c")));
    EXPECT_EQ(told, "abc");
    EXPECT_EQ(X(), 10);
    Play(Move(box, {20, 0, 0}, 0).Delay(0.01).OnComplete(Tell("d")));
    EXPECT_EQ(told, "abc");
    Step();
    EXPECT_EQ(told, "abcd");
    Play(Sequence().Then(Tell("e")).Append(Move(box, {0, 0, 0}, 0)).Then(Tell("f")));
    EXPECT_EQ(told, "abcdef");
}

TEST_F(TweenTest, RunsOnHiddenObjectsAndReadsItsStartWhenItStarts) {
    box->SetActive(false);
    Play(Move(box, {10, 0, 0}, 0.1).SetEase(Ease::Linear).Delay(0.1));
    box->SetLocalPosition({-10, 0, 0});
    StepSeconds(0.15);
    EXPECT_NEAR(X(), 0, 1e-3);
}

TEST_F(TweenTest, EndsWithItsTargetAndStillTellsWhoWaits) {
    Play(Move(box, {10, 0, 0}, 60).OnComplete(Tell("gone")));
    Play(Fade(static_cast<Graphic*>(nullptr), 1, 60).OnComplete(Tell(" none")));
    DestroyNow(box);
    Step();
    EXPECT_EQ(told, "gone none");
}

TEST_F(TweenTest, WaitsWhileItIsPaused) {
    const auto tween = Play(Move(box, {10, 0, 0}, 0.3).SetEase(Ease::Linear).OnComplete(Tell("end")));
    Step(9);
    Pause(tween);
    Step(60);
    EXPECT_NEAR(X(), 5, 1e-3);
    EXPECT_TRUE(tween.IsPlaying());
    for (int i = 0; i < 2; ++i) Resume(tween);
    Step(8);
    EXPECT_EQ(told, "");
    Step();
    EXPECT_EQ(told, "end");
}

TEST_F(TweenTest, IgnoresTheTimeScaleWhenAsked) {
    Clock::Get().SetScale(0);
    Play(Move(box, {10, 0, 0}, 0.1).OnComplete(Tell("scaled")));
    After(0.1, Tell("real"), true);
    StepSeconds(0.2);
    EXPECT_EQ(told, "real");
}

TEST_F(TweenTest, SequencesKeepTheirOrder) {
    Play(Sequence()
             .Append(Move(box, {10, 0, 0}, 0.1).OnComplete(Tell("a")))
             .Join(Scale(box, {2, 2, 2}, 0.2).OnComplete(Tell("c")))
             .Insert(0.15, Turn(box, {0, 90, 0}, 0).OnComplete(Tell("b")))
             .Wait(0.1)
             .Then(Tell("d"))
             .Repeat(2)
             .OnComplete(Tell("!")));
    StepSeconds(0.25);
    EXPECT_EQ(told, "abc");
    StepSeconds(0.1);
    EXPECT_EQ(told, "abcd");
    EXPECT_LT(X(), 10);  // the second round begins where the first did
    StepSeconds(0.3);
    EXPECT_EQ(told, "abcdabcd!");
}

TEST_F(TweenTest, EndlessOnesGoBackAndForthUntilStopped) {
    const auto tween =
        Play(Move(box, {10, 0, 0}, 0.1).SetEase(Ease::Linear).Repeat(-1, Loop::Yoyo).OnComplete(Tell("never")));
    StepSeconds(1.55);
    EXPECT_NEAR(X(), 5, 0.2);
    const float before = X();
    Step();
    EXPECT_LT(X(), before);
    Stop(tween);
    const float there = X();
    Step();
    EXPECT_EQ(X(), there);
    EXPECT_EQ(told, "");
}

TEST_F(TweenTest, AnEndlessSequenceEndsWhenNobodyNeedsIt) {
    const auto tween = Play(Sequence().Append(Move(box, {1, 0, 0}, 0.1)).Wait(0.1).Repeat(-1));
    StepSeconds(1);
    EXPECT_TRUE(tween.IsPlaying());
    DestroyNow(box);
    StepSeconds(0.5);
    EXPECT_FALSE(tween.IsPlaying());
}

TEST_F(TweenTest, CompleteRunsWhatIsLeftAndCompleteAllOnlyCompletions) {
    const auto make = [this] {
        return Play(Sequence()
                        .Append(Move(box, {10, 0, 0}, 1).OnComplete(Tell("a")))
                        .Then(Tell("b"))
                        .Wait(5)
                        .Then(Tell("c"))
                        .OnComplete(Tell("d ")));
    };
    Complete(make());
    EXPECT_EQ(told, "abcd ");
    EXPECT_EQ(X(), 10);
    box->SetLocalPosition({0, 0, 0});
    make();
    const auto endless = Play(Move(listener->Object(), {1, 0, 0}, 1).Repeat(-1).OnComplete(Tell("never")));
    CompleteAll();
    EXPECT_FALSE(endless.IsPlaying());
    EXPECT_EQ(told, "abcd ad ");
    EXPECT_EQ(X(), 10);
    Step(600);
    EXPECT_EQ(told, "abcd ad ");
}

TEST_F(TweenTest, StopsAndCompletesByTarget) {
    Play(Sequence().Append(Move(box, {10, 0, 0}, 0.1)).Then(Tell("a")));
    Play(Scale(box, {2, 2, 2}, 0.1).OnComplete(Tell("never")));
    StopTweensOf(box);
    StepSeconds(0.2);
    EXPECT_EQ(told, "a");
    EXPECT_EQ(X(), 0);
    Play(Scale(box, {2, 2, 2}, 0.1).OnComplete(Tell("b")));
    CompleteTweensOf(box);
    EXPECT_EQ(told, "ab");
    EXPECT_EQ(box->LocalScale().x, 2);
}

TEST_F(TweenTest, SurvivesEverythingFromInsideItsOwnUpdate) {
    TweenHandle self, other;
    int calls = 0;
    const auto meddle = [&](auto what) { return Bind(listener, [&calls, what] { ++calls, what(); }); };
    other = Play(Move(box, {1, 0, 0}, 0.5).OnComplete(Tell("other ")));
    self = Play(Sequence()
                    .Wait(0.01)
                    .Then(meddle([&] { Complete(self); }))
                    .Then(Tell("rest "))
                    .Wait(9)
                    .OnComplete(Tell("self ")));
    for (int i = 0; i < 100; ++i)
        Play(Move(box, {1, 0, 0}, 0.02).OnComplete(meddle([&] { Play(Move(box, {2, 0, 0}, 0.02)); })));
    Play(Move(box, {1, 0, 0}, 0.05).OnStep(meddle([&] { Stop(other), CompleteAll(); })));
    Play(Move(box, {1, 0, 0}, 0.05).OnStep(meddle([&] { DestroyNow(box), StopTweensOf(listener); })));
    StepSeconds(1);
    EXPECT_EQ(told, "rest self ");
    EXPECT_GE(calls, 102);
}

TEST_F(TweenTest, OneThatThrowsEndsAlone) {
    Play(Tween(listener, 1, Bind(listener, [](float) { throw std::runtime_error("broken"); }))
             .OnComplete(Tell("ended ")));
    Play(Move(box, {10, 0, 0}, 0.1).OnComplete(Tell("fine")));
    StepSeconds(0.2);
    EXPECT_EQ(told, "ended fine");
    ExpectCaughtErrors(1);
}

TEST_F(TweenTest, EveryEaseTakesItsOwnWay) {
    // In percent, after a quarter, a half and three quarters of the time.
    const int ways[][3] = {
        {25, 50, 75},  {8, 29, 62}, {38, 71, 92},   {15, 50, 85}, {6, 25, 56},  {44, 75, 94},
        {12, 50, 88},  {2, 12, 42}, {58, 88, 98},   {6, 50, 94},  {0, 6, 32},   {68, 94, 100},
        {3, 50, 97},   {0, 3, 24},  {76, 97, 100},  {2, 50, 98},  {1, 3, 18},   {82, 97, 99},
        {2, 50, 98},   {3, 13, 34}, {66, 87, 97},   {7, 50, 93},  {-6, -9, 18}, {82, 109, 106},
        {-4, 50, 104}, {-1, -2, 9}, {91, 102, 101}, {47, 77, 97}, {75, 50, 25}, {19, 25, 19}};
    ASSERT_EQ(std::size(ways), static_cast<std::size_t>(Ease::InFlash) + 1);
    for (std::size_t ease = 0; ease < std::size(ways); ++ease) {
        float first = -1, last = -1;
        const auto note = Bind(listener, [&](float at) { (first == -1 ? first : last) = at; });
        const auto tween = Play(Tween(listener, 10, note).SetEase(static_cast<Ease>(ease)));
        Step();
        EXPECT_LT(std::abs(first), 0.06) << ease;
        Step(149);
        for (const int percent : ways[ease]) {
            EXPECT_NEAR(last * 100, percent, 0.8) << ease;
            Step(150);
        }
        EXPECT_NEAR(last, 1, 1e-4) << ease;
        EXPECT_FALSE(tween.IsPlaying());
    }
    float at = 0;
    Play(Tween(listener, 1, Bind(listener, [&](float value) { at = value; })).SetEase(Curve::Linear(0, 5, 2, 7)));
    StepSeconds(0.5);
    EXPECT_NEAR(at, 6, 0.05);
}

TEST_F(TweenTest, AShakeStaysWithinItsStrengthAndDiesAway) {
    Vec3 most{0, 0, 0}, last{9, 9, 9};
    Play(Shake(listener, Bind(listener, [&](Vec3 offset) { most = glm::max(most, glm::abs(offset)), last = offset; }),
               {1, 2, 0}, 0.5));
    StepSeconds(0.6);
    EXPECT_GT(most.x, 0.4f);
    EXPECT_LE(most.x, 1);
    EXPECT_LE(most.y, 2);
    EXPECT_EQ(most.z, 0);
    EXPECT_EQ(last, Vec3(0, 0, 0));
}

TEST(Curve, FollowsItsKeysAndTangents) {
    EXPECT_EQ(Curve().Evaluate(3), 0);
    const Curve line = Curve::Linear(1, 10, 3, 20);
    const Curve bend({{2, 4, 0, 0}, {0, 0, 0, 0}});  // keys in any order
    const Curve step({{0, 1, 0, INFINITY}, {1, 2, 0, 0}});
    for (const auto& [curve, time, value] :
         {std::tuple{line, 0.f, 10.f},
          {line, 2.f, 15.f},
          {line, 9.f, 20.f},
          {bend, 0.5f, 0.625f},
          {bend, 1.f, 2.f},
          {step, 0.99f, 1.f},
          {step, 1.f, 2.f}})
        EXPECT_NEAR(curve.Evaluate(time), value, 1e-5) << time;
}

}  // namespace
