#include "tests/support/WorldTest.h"

#include <thread>

#include "engine/Fields.h"
#include "engine/Input.h"
#include "engine/Routine.h"
#include "engine/ServerClock.h"

using namespace engine;

namespace {

std::string told;
void Tell(std::string_view what) {
    if (!told.empty()) told += ' ';
    told += what;
}
std::string Told() { return std::exchange(told, {}); }

class Witness : public Component {
public:
    std::string name = "w";
    void OnMade() { Tell(name + ".made"); }
    void OnEnabled() { Tell(name + ".on"); }
    void OnDisabled() { Tell(name + ".off"); }
    void OnStart() { Tell(name + ".start"); }
    void OnStep() { Tell(name + ".step"); }
    void OnFrame() {
        Tell(name + ".frame");
        if (onFrame) onFrame();
    }
    void OnLateFrame() { Tell(name + ".late"); }
    void OnDestroy() { Tell(name + ".end"); }
    void OnPause(bool paused) { Tell(paused ? "pause" : "resume"); }
    void OnQuit() { Tell("quit"); }
    std::function<void()> onFrame;
};

class Lives : public WorldTest {
protected:
    Lives() { told.clear(); }
    static Witness* Make(const char* name, SceneObject* parent = nullptr) {
        auto* made = SceneObject::Make(name, parent)->Add<Witness>();
        made->name = name;
        return made;
    }
};

TEST_F(Lives, HooksRunInTheOrderOfTheFrame) {
    Witness* a = Make("a");
    EXPECT_EQ(Told(), "w.made w.on");
    Dispatcher::Post([] { Tell("posted"); });
    a->StartRoutine([]() -> Routine {
        Tell("routine1");
        co_await NextFrame();
        Tell("routine2");
    }());
    EXPECT_EQ(Told(), "routine1");
    world.Step(Time::Seconds(0.02));
    EXPECT_EQ(Told(), "posted a.start a.step a.frame routine2 a.late");
    world.Step(Time::Seconds(0.045));
    EXPECT_EQ(Told(), "a.step a.step a.frame a.late");
    Destroy(a->Object());
    Destroy(a->Object());
    const Ref<Witness> ref = a;
    EXPECT_TRUE(ref);
    world.Step(Time::Seconds(0));
    EXPECT_EQ(Told(), "a.frame a.late a.off a.end");
    EXPECT_FALSE(ref);
    try {
        (void)ref->IsEnabled();
        ADD_FAILURE() << "it reads as none";
    } catch (const ExpiredReference& error) {
        EXPECT_NE(std::string(error.what()).find("Witness"), std::string::npos) << error.what();
    }
}

TEST_F(Lives, WhoWakesLaterInAFrameStartsBeforeItsFirstOnFrame) {
    Witness *a = Make("a"), *b = Make("b");
    b->SetEnabled(false);
    a->onFrame = [&] {
        b->SetEnabled(true);
        Make("c");
        a->onFrame = nullptr;
    };
    Told();
    world.Step(Time::Seconds(0));
    EXPECT_EQ(Told(), "a.start a.frame b.on w.made w.on b.start b.frame a.late b.late c.start c.late");
}

TEST_F(Lives, InactiveObjectsTakeNoPart) {
    SceneObject* parent = SceneObject::Make("parent");
    parent->SetActive(false);
    Witness* a = Make("a", parent);
    Step();
    EXPECT_EQ(Told(), "w.made");
    parent->SetActive(true);
    EXPECT_EQ(Told(), "a.on");
    int steps = 0;
    a->StartRoutine([](int* steps) -> Routine {
        for (;; ++*steps) co_await NextFrame();
    }(&steps));
    a->SetEnabled(false);
    Step(2);
    EXPECT_EQ(steps, 2);
    parent->SetActive(false);
    parent->SetActive(true);
    Step(2);
    EXPECT_EQ(steps, 2) << "an inactive object ends its routines";
    EXPECT_EQ(Told(), "a.off");
}

TEST_F(Lives, WhatIsMadeHiddenHearsOfItAtOnceAndNotAtItsFirstShow) {
    SceneObject* model = SceneObject::Make("model");
    Make("shown", model);
    SceneObject* hidden = Make("hidden", model)->Object();
    Make("below", hidden);
    hidden->SetActive(false);
    Told();
    SceneObject* copy = Instantiate(model);
    EXPECT_EQ(Told(), "w.made w.on w.made w.made");
    copy->Find("hidden")->SetActive(true);
    EXPECT_EQ(Told(), "w.on w.on");
}

TEST_F(Lives, ACopyStandsWhereItsMakerSays) {
    SceneObject *far = SceneObject::Make("far"), *model = SceneObject::Make("model");
    far->SetPosition({10, 0, 0});
    model->SetPosition({1, 2, 3});
    EXPECT_EQ(Instantiate(model, far)->Position(), Vec3(11, 2, 3)) << "as far from its parent";
    EXPECT_EQ(Instantiate(model, far, true)->Position(), Vec3(1, 2, 3)) << "where the model stands";
    const SceneObject* turned = Instantiate(model, {4, 5, 6}, FromEuler({0, 90, 0}), far);
    EXPECT_EQ(turned->Position(), Vec3(4, 5, 6));
    EXPECT_NEAR(Distance(turned->Forward(), Right), 0, 1e-5);
    EXPECT_EQ(Instantiate(static_cast<SceneObject*>(nullptr), {4, 5, 6}, NoRotation), nullptr);
}

TEST_F(Lives, DestroyNowIsSafeForTheCallerItself) {
    Witness *a = Make("a"), *b = Make("b");
    Witness* below = Make("below", a->Object());
    a->onFrame = [&, a] {
        DestroyNow(a->Object());
        a->name = "still there";
    };
    const Ref<Witness> ref = below;
    Told();
    world.Step(Time::Seconds(0));
    EXPECT_EQ(Told(), "a.start b.start below.start a.frame a.off a.end below.off below.end b.frame b.late");
    EXPECT_FALSE(ref);
    EXPECT_EQ(world.AllRoots().size(), 1u);
    DestroyNow(b);
    EXPECT_EQ(Told(), "b.off b.end");
    EXPECT_EQ(world.FindObject("b")->Get<Witness>(), nullptr);
}

TEST_F(Lives, OneThatThrowsStopsNobodyElse) {
    Witness *a = Make("a"), *b = Make("b");
    int frames = 0;
    a->onFrame = [] { throw std::runtime_error("broken"); };
    b->onFrame = [&] { ++frames; };
    a->StartRoutine([]() -> Routine {
        co_await NextFrame();
        throw std::runtime_error("tired");
    }());
    Step(2);
    EXPECT_EQ(frames, 2);
    EXPECT_TRUE(HasComplaint("Witness: broken") && HasComplaint("Witness: tired"));
    ExpectCaughtErrors(3);
}

TEST_F(Lives, RoutinesWaitForTimeConditionsAndOneAnother) {
    struct Steps {
        static Routine Inner() {
            Tell("inner");
            co_await Wait{0.05};  // three frames
            Tell("rested");
        }
        static Routine Outer(std::shared_ptr<SceneOperation> load) {
            co_await Inner();
            Tell("outer");
            co_await Until(load);
            Tell("loaded");
        }
    };
    Witness* a = Make("a");
    Told();
    a->SetEnabled(false);
    a->StartRoutine(Steps::Outer(world.LoadScene("", true)));
    EXPECT_EQ(Told(), "a.off inner");
    Step(3);
    EXPECT_EQ(Told(), "rested outer");
    Step();
    EXPECT_EQ(Told(), "loaded");
    for (int i = 0; i < 2; ++i) a->StartRoutine(Steps::Inner());
    a->StopRoutines();
    Step(5);
    EXPECT_EQ(Told(), "inner inner");
}

TEST_F(Lives, TreeKeepsWorldPlacesAndRefusesLoops) {
    SceneObject* a = SceneObject::Make("a");
    a->SetLocalPosition({1, 2, 3});
    a->SetLocalEuler({0, 90, 0});
    a->SetLocalScale({2, 2, 2});
    SceneObject *b = SceneObject::Make("b"), *c = SceneObject::Make("c", b);
    b->SetLocalPosition({5, 0, 0});
    b->SetParent(a);
    EXPECT_NEAR(Distance(b->Position(), {5, 0, 0}), 0, 1e-5);
    EXPECT_NEAR(b->WorldScale().x, 1, 1e-5);
    EXPECT_NEAR(Distance(a->PointToLocal(a->PointToWorld({1, 2, 3})), {1, 2, 3}), 0, 1e-5);
    a->SetParent(c);
    EXPECT_EQ(a->Parent(), nullptr);
    EXPECT_TRUE(HasComplaint("a can't be put below a/b/c"));
    EXPECT_EQ(world.FindObject("a/b/c"), c);
    EXPECT_EQ(a->Find("b/c"), c);
    a->SetLayer(5, true);
    b->SetLayer(7);
    EXPECT_EQ(100 * a->Layer() + 10 * b->Layer() + c->Layer(), 575);
    SceneObject* first = SceneObject::Make("first", a);
    first->SetAsFirstSibling();
    EXPECT_EQ(first->SiblingIndex() + 10 * b->SiblingIndex(), 10);
    SceneObject* root = SceneObject::Make("root");
    root->SetAsFirstSibling();
    EXPECT_EQ(root->SiblingIndex() + 10 * a->SiblingIndex(), 10);
}

TEST_F(Lives, RectanglesHangBetweenTheirAnchors) {
    SceneObject* screen = SceneObject::Make("screen");
    screen->SetSizeDelta({1280, 720});
    SceneObject* panel = SceneObject::Make("panel", screen);
    panel->Stretch();
    panel->SetOffsetMin({10, 20});
    panel->SetOffsetMax({-30, -40});
    EXPECT_EQ(panel->Size(), Vec2(1240, 660));
    Vec3 corners[4];
    panel->WorldCorners(corners);
    // The middle of the screen lies at 360, 640.
    EXPECT_EQ(corners[0], Vec3(-270, 300, 0));
    EXPECT_EQ(corners[2], Vec3(970, 960, 0));
    panel->SetSize({100, 50});
    EXPECT_EQ(panel->Size(), Vec2(100, 50));
    panel->SetLocalPosition({7, 8, 9});
    EXPECT_EQ(panel->LocalPosition(), Vec3(7, 8, 9));
}

TEST_F(Lives, WhatIsFlatLiesInTheScreen) {
    Screen::SetSize(1440, 3000);
    SceneObject* body = SceneObject::Make("body");
    body->SetPosition({500, 600, 700});
    SceneObject* panel = SceneObject::Make("panel", body);
    panel->Stretch();
    EXPECT_EQ(panel->Size(), Vec2(720, 1500));
    SceneObject* holder = SceneObject::Make("holder", panel);
    SceneObject* mark = SceneObject::Make("mark", holder);
    mark->SetAnchoredPosition({100, -50});
    EXPECT_EQ(mark->Position(), Vec3(720 + 200, 1500 - 100, 0));
    EXPECT_EQ(mark->PointToLocal({920, 1402, 0}), Vec3(0, 1, 0));
    mark->SetParent(nullptr);
    EXPECT_EQ(mark->AnchoredPosition(), Vec2(100, -50));
    EXPECT_EQ(mark->LocalScale(), Vec3(1));
}

class Hall : public Component {
public:
    void OnMade() { Tell("hall in " + World::Get().ActiveScene().Name()); }
    void OnDestroy() { Tell("hall gone"); }
};
REGISTER_SCENE("TestHall", Hall)

TEST_F(Lives, ScenesChangeInALaterFrame) {
    SceneObject::Make("old");
    SceneObject* kept = SceneObject::Make("kept");
    kept->KeepAcrossScenes();
    const auto load = world.LoadScene("TestHall");
    EXPECT_FALSE(load->IsDone());
    Step();
    EXPECT_TRUE(load->IsDone());
    EXPECT_EQ(Told(), "hall in TestHall");
    EXPECT_EQ(world.FindObject("old"), nullptr);
    EXPECT_EQ(world.FindObject("kept"), kept);
    EXPECT_TRUE(world.Find<Hall>());
    world.LoadScene("Nowhere", true);
    world.UnloadScene("TestHall");
    Step();
    EXPECT_TRUE(HasComplaint("Nowhere"));
    EXPECT_EQ(world.LoadedScenes(), std::vector<std::string>{"Nowhere"});
    EXPECT_EQ(world.ActiveScene().Name(), "Nowhere");
    EXPECT_EQ(Told(), "hall gone");
}

TEST_F(Lives, ClocksStandWhileRealWorkIsUnderWay) {
    auto work = std::make_unique<RealWork>();
    int result = 0;
    std::thread worker([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        Dispatcher::Post([&] { result = 1; });
        work.reset();
    });
    Step();
    EXPECT_EQ(result, 1);
    EXPECT_EQ(Clock::Get().FrameCount(), 1u);
    worker.join();
}

TEST_F(Lives, EveryoneHearsOfPauseAndEnd) {
    Make("a");
    Told();
    world.Pause(true);
    world.Pause(false);
    world.Quit();
    EXPECT_EQ(Told(), "pause resume quit a.off a.end");
    EXPECT_TRUE(world.IsQuitting());
    EXPECT_TRUE(world.AllRoots().empty());
}

TEST_F(WorldTest, AMachineThatSleptWakesUpOnALaterDay) {
    const Clock machine;
    Clock::Get().SetWall(ToTicks({.year = 2018, .month = 6, .day = 15}));
    Clock::Get().CatchUp();
    EXPECT_EQ(ToDate(ServerTicks()).year, 2018) << "it goes by the clock it was given";
    machine.CatchUp();
    EXPECT_LT(machine.UtcTicks() - ServerTicks(), 60 * TicksPerSecond);
}

TEST_F(WorldTest, TheClockIsThePlayersOwnWhileHeWatches) {
    using RealClock = std::chrono::steady_clock;
    world.SetHeadless(false);
    world.SetTargetFrameRate(200);
    const Time before = Clock::Get().RealNow();
    const auto start = RealClock::now();
    Step(8);
    const double passed = (Clock::Get().RealNow() - before).InSeconds(),
                 real = std::chrono::duration<double>(RealClock::now() - start).count();
    EXPECT_GE(passed, 7 / 200.0);
    EXPECT_LE(passed, real + 0.01);
    std::this_thread::sleep_for(std::chrono::milliseconds(400));
    const Time rested = Clock::Get().RealNow();
    Step();
    EXPECT_LT((Clock::Get().RealNow() - rested).InSeconds(), 0.4) << "what was away for long goes on, and doesn't jump";
    world.SetHeadless(true);
}

}  // namespace
