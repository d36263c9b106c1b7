#include "framework/FxEngine.h"

#include "engine/Clock.h"
#include "tests/support/WorldTest.h"

using namespace Quon::FX;
using engine::Bind;
using engine::Vec3;

namespace {

class FxEngineTest : public WorldTest {
protected:
    void SetUp() override {
        fx.Setup(root, 128, 64);
        Add(1, {});
    }
    void Add(std::uint32_t reqNo, FxParam param) {
        param.FxSource = engine::Resources::Load<engine::Template>("Effect");
        fx.AddParam(reqNo, param);
    }
    FxComplete Ended() {
        return Bind(root, [this] { ++ended; });
    }
    /// The game's frame, in which the engine is stepped before the effects.
    void Frames(double seconds = 0) {
        const auto end = engine::Clock::Get().RealNow() + engine::Time::Seconds(seconds);
        do {
            fx.UpdateLogic(1 / 60.0f);
            Step();
        } while (engine::Clock::Get().RealNow() < end);
    }
    int Out() const { return fx.Pool()->ActiveCount(); }
    Fx* At(int index) const { return fx.Pool()->AtActive(index); }

    engine::SceneObject* root = engine::SceneObject::Make("root");
    FxEngine fx;
    int ended = 0;
};

TEST_F(FxEngineTest, AnEffectShowsWhereItShouldAndTellsItsEnd) {
    const std::uint32_t id = fx.Play(1, 0, {1, 2, 3}, engine::FromEuler({0, 90, 0}), {2, 2, 2}, nullptr, Ended());
    EXPECT_NE(id, 0u);
    EXPECT_EQ(fx.Play(99, 0, {0, 0, 0}), 0u);
    Frames(0.1);
    Fx* shown = nullptr;
    ASSERT_TRUE(fx.TryGetFx(shown, id));
    EXPECT_EQ(shown->FxSourceObj()->Position(), Vec3(1, 2, 3));
    EXPECT_EQ(shown->FxSourceObj()->LocalScale().x, 2);
    EXPECT_NEAR(shown->FxSourceObj()->Forward().x, 1, 1e-5);
    Frames(1);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(Out(), 0);
    EXPECT_FALSE(fx.TryGetFx(shown, id));
    EXPECT_EQ(root->Child(0)->Child(0)->ChildCount(), 0u);  // its copy is gone
}

struct NestedEffect : Tavro::CustomBehaviour {
    PART(engine::EffectEmitter, emitter);
};
REGISTER_TEMPLATE("NestedEffect", NestedEffect)

TEST_F(FxEngineTest, AnEmitterBelowItsRootTakesTheWholeCopyAlong) {
    fx.AddParam(2, {.FxSource = engine::Resources::Load<engine::Template>("NestedEffect")});
    fx.Play(2, 0, {1, 2, 3});
    Frames(0.1);
    ASSERT_EQ(Out(), 1);
    EXPECT_EQ(At(0)->FxSource()->Object()->Parent(), At(0)->FxSourceObj());
    EXPECT_EQ(At(0)->FxSourceObj()->Position(), Vec3(1, 2, 3));
    Frames(1.5);
    EXPECT_EQ(Out(), 0);
    EXPECT_EQ(root->Child(0)->Child(0)->ChildCount(), 0u);
}

TEST_F(FxEngineTest, PlayTriggerAndPauseInOneFrameAllCount) {
    const std::uint32_t id = fx.Play(1, 0, {0, 0, 0}, nullptr, Ended());
    fx.KickTriggerHandleID(id, 3);
    Frames();
    ASSERT_EQ(Out(), 1);
    EXPECT_TRUE(At(0)->FxSource()->IsPlaying());
    EXPECT_EQ(At(0)->FxSource()->Triggers(), std::vector<int>{3});
    fx.KickTriggerHandleID(id, 0);
    Frames();
    EXPECT_EQ(At(0)->FxSource()->Triggers(), (std::vector<int>{3, 0}));
    Frames(1.1);
    EXPECT_EQ(Out(), 0);
    fx.Play(1, 0, {0, 0, 0}, nullptr, Ended());
    fx.Pause(1);
    fx.Pause(2);
    Frames(0.1);
    EXPECT_FALSE(At(0)->FxSource());
    fx.Resume(1);
    Frames(0.1);
    EXPECT_FALSE(At(0)->FxSource());
    fx.Resume(2);
    Frames(0.5);
    EXPECT_TRUE(At(0)->FxSource());
    fx.Pause(4);
    Frames(2);
    EXPECT_EQ(ended, 1);
    fx.Resume(4);
    Frames(0.7);
    EXPECT_EQ(ended, 2);
}

TEST_F(FxEngineTest, AStopCantBeTakenBackInItsFrame) {
    fx.Play(1, 0, {0, 0, 0}, nullptr, Ended());
    fx.Pause(1);
    Frames();
    fx.Stop();
    fx.Resume(1);
    fx.KickTrigger(2);
    Frames();
    EXPECT_EQ(Out(), 0);
    EXPECT_EQ(ended, 1);
}

TEST_F(FxEngineTest, WhatWasNeverLoadedEndsAndTellsIt) {
    fx.AddParam(2, {});
    fx.Play(2, 0, {0, 0, 0}, nullptr, Ended());
    Frames(0.05);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(Out(), 0);
}

TEST_F(FxEngineTest, LimitsCountEachTagForItself) {
    struct Case { std::uint32_t priority, prioMode; int second; };
    for (const Case& c : {Case{1, 0, 1}, {0, 0, 0}, {1, 1, 0}}) {
        Add(2 + c.priority * 2 + c.prioMode, {.Limits = 1, .Priority = c.priority, .PrioMode = c.prioMode});
        const std::uint32_t reqNo = 2 + c.priority * 2 + c.prioMode;
        const std::uint32_t first = fx.Play(reqNo, 7, {0, 0, 0});
        Frames();
        const std::uint32_t second = fx.Play(reqNo, 7, {0, 0, 0});
        fx.Play(reqNo, 8, {0, 0, 0});
        Frames();
        Frames();
        EXPECT_EQ(Out(), 2);
        Fx* shown = nullptr;
        EXPECT_EQ(fx.TryGetFx(shown, second), c.second == 1);
        EXPECT_EQ(fx.TryGetFx(shown, first), c.second == 0);
        fx.Stop();
        Frames();
    }
}

TEST_F(FxEngineTest, ItFollowsItsTarget) {
    engine::SceneObject* target = engine::SceneObject::Make("target");
    fx.Play(1, 1, target, {0, 1, 0}, true, true, true);
    fx.Play(1, 2, target, {0, 1, 0}, true, false, false);
    target->SetPosition({5, 0, 0});
    target->SetLocalEuler({0, 0, 90});
    Frames();
    EXPECT_NEAR(engine::Distance(At(0)->FxSourceObj()->Position(), {4, 0, 0}), 0, 1e-5);
    EXPECT_NEAR(engine::Distance(At(0)->FxSourceObj()->Up(), {-1, 0, 0}), 0, 1e-5);
    EXPECT_NEAR(engine::Distance(At(1)->FxSourceObj()->Position(), {5, 1, 0}), 0, 1e-5);
    engine::DestroyNow(target);
    Frames(0.1);
    EXPECT_EQ(Out(), 2);
}

TEST_F(FxEngineTest, ExpressionsChangeOnePlay) {
    Add(2, {.DelayTime = 0.2f, .PlaySpeed = 2, .Trigger = 7});
    FxExpression changes;
    changes.SetTrigger(0);
    changes.SetDelayTime(0);
    fx.Play(2, 0, {0, 0, 0}, &changes, Ended());
    fx.Play(2, 0, {0, 0, 0}, nullptr, Ended());
    Frames(0.1);
    EXPECT_EQ(At(0)->FxSource()->Triggers(), std::vector<int>{0});
    EXPECT_FALSE(At(1)->FxSource());
    Frames(0.45);
    EXPECT_EQ(ended, 1);  // twice as fast
    EXPECT_EQ(At(0)->FxSource()->Triggers(), std::vector<int>{7});
    fx.Stop();
    Frames();
    ended = 0;
    changes.SetPlaySpeed(10);
    fx.Play(2, 0, {0, 0, 0}, &changes, Ended());
    Frames(0.2);
    EXPECT_EQ(ended, 1);
}

TEST_F(FxEngineTest, SurvivesTheEndOfEverything) {
    for (int i = 0; i < 130; ++i) EXPECT_EQ(fx.Play(1, 0, {0, 0, 0}, nullptr, Ended()) != 0, i < 128);
    Frames();
    EXPECT_EQ(Out(), 64);
    engine::DestroyNow(root);
    Frames();
    fx.Stop();
    Frames();
    fx.Destroy();
    EXPECT_EQ(fx.StopHandleID(1), 0u);
}

}  // namespace
