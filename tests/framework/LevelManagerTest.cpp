#include "framework/LevelManager.h"

#include <array>

#include "engine/Fields.h"
#include "framework/AppManager.h"
#include "framework/Signal.h"
#include "tests/support/WorldTest.h"
#include "ui/InputMask.h"

using Quon::Level;
using Quon::Sys::AppManager;
using Quon::Sys::LevelManager;

namespace {

struct ProbeScene : engine::Component {};
REGISTER_SCENE("ProbeTitle", ProbeScene)
REGISTER_SCENE("ProbeHome", ProbeScene)

std::vector<std::string> calls;

struct Probe : Level {
    void OnInitialize() override { Say("OnInitialize"); }
    void OnLoadStart() override { Say("OnLoadStart"); }
    void OnLoading() override {
        Say("OnLoading");
        if (loads) SetLoadComplete();
    }
    void OnLoadEnd() override { Say("OnLoadEnd"); }
    void OnMain() override {
        Say("OnMain");
        if (inMain) inMain();
    }
    void OnFinalize() override { Say("OnFinalize"); }
    void Say(const char* what) { calls.push_back(Name() + "." + what); }
    bool loads = true;
    std::function<void()> inMain;
};

struct SignalRecorder : Quon::ISystem {
    void OnSignal(const Quon::Signal& signal) override {
        if (signal.GetID() == Quon::SigSceneJump::ID)
            jumps.push_back(static_cast<const Quon::SigSceneJump&>(signal).SceneName);
    }
    void OnInit(AppDelegator*) override {}
    void OnStart() override {}
    void OnDestroy() override {}
    void OnUpdate() override {}
    std::vector<std::string> jumps;
};

}  // namespace

class LevelManagerTest : public WorldTest {
protected:
    LevelManagerTest() {
        world.LoadScene("ProbeTitle");
        Step(3);
        calls.clear();
        mask = engine::SceneObject::Make("mask")->Add<InputMask>();
        mask->Object()->KeepAcrossScenes();
        AppManager::InvokeInit(systems, nullptr);
    }
    ~LevelManagerTest() override {
        AppManager::InvokeDestroy(systems);
        LevelManager::Destroy();
    }
    std::vector<std::string> Update() {
        calls.clear();
        AppManager::InvokeUpdate(systems);
        return calls;
    }
    using Calls = std::vector<std::string>;

    SignalRecorder recorder;
    LevelManager& manager = *LevelManager::New();
    std::array<Quon::ISystem*, 2> systems{&manager, &recorder};
    engine::Ref<InputMask> mask;
};

TEST_F(LevelManagerTest, ALevelLoadsRunsAndEnds) {
    Probe* home = LevelManager::AddLevel<Probe>("Home");
    home->loads = false;
    EXPECT_EQ(calls, Calls{"Home.OnInitialize"});
    EXPECT_EQ(LevelManager::FindLevel("Home"), nullptr);
    EXPECT_EQ(LevelManager::AddLevel<Probe>("HOME"), home);  // also before its first step
    EXPECT_EQ(Update(), Calls{"Home.OnLoadStart"});
    EXPECT_EQ(LevelManager::FindLevel("home"), home);
    EXPECT_EQ(Update(), Calls{"Home.OnLoading"});
    home->loads = true;
    EXPECT_EQ(Update(), (Calls{"Home.OnLoading", "Home.OnLoadEnd"}));
    EXPECT_EQ(Update(), Calls{"Home.OnMain"});
    calls.clear();
    LevelManager::DeleteLevel("Home");
    EXPECT_EQ(calls, Calls{"Home.OnFinalize"});
    EXPECT_EQ(manager.LevelCount(), 0);
    EXPECT_TRUE(Update().empty());
}

TEST_F(LevelManagerTest, ParentsTakeTheirChildrenWithThem) {
    Probe* a = LevelManager::AddLevel<Probe>("A");
    LevelManager::AddLevel<Probe>("B", a);
    LevelManager::AddLevel<Probe>("C", a);
    Probe* other = LevelManager::AddLevel<Probe>("E");
    Update();
    EXPECT_EQ(LevelManager::GetLevelHierarchy(), " -- A\n     -- B\n     -- C\n -- E\n");
    other->AddChild(LevelManager::FindLevel("C"));
    EXPECT_EQ(LevelManager::GetLevelHierarchy(), " -- A\n     -- B\n -- E\n     -- C\n");
    a->AddChild(LevelManager::FindLevel("C"));
    LevelManager::DeleteLevel(other);
    Probe* late = LevelManager::AddLevel<Probe>("D", a);
    engine::Ref<Level> gone = late;
    calls.clear();
    LevelManager::DeleteLevel(a);
    EXPECT_EQ(calls, (Calls{"B.OnLoadEnd", "B.OnFinalize", "C.OnLoadEnd", "C.OnFinalize", "D.OnFinalize", "A.OnLoadEnd",
                            "A.OnFinalize"}));
    EXPECT_TRUE(Update().empty());
    EXPECT_EQ(gone, nullptr);
}

TEST_F(LevelManagerTest, LevelsMayEndWhileTheyAreStepped) {
    Probe* first = LevelManager::AddLevel<Probe>("First");
    Probe* second = LevelManager::AddLevel<Probe>("Second");
    Update(), Update();
    first->inMain = [&] { second->Destroy(), first->Destroy(); };
    EXPECT_EQ(Update(), (Calls{"First.OnMain", "Second.OnFinalize", "First.OnFinalize"}));
    EXPECT_EQ(manager.LevelCount(), 0);

    LevelManager::AddLevel<Probe>("Pending")->Destroy();
    EXPECT_TRUE(Update().empty());
    EXPECT_EQ(manager.LevelCount(), 0);
}

TEST_F(LevelManagerTest, JumpsByWayOfTheConnectScene) {
    LevelManager::AddLevel<Probe>("L");
    Update();
    LevelManager::JumpScene("ProbeHome", false, false, true);
    EXPECT_EQ(recorder.jumps, Calls{"Connect"});
    EXPECT_EQ(manager.NextSceneName(), "ProbeHome");
    EXPECT_EQ(manager.LastSceneName(), "ProbeTitle");
    EXPECT_EQ(mask->NowLockType(), InputMask::LockType::NowLoadingImage);
    EXPECT_TRUE(Update().empty());

    ASSERT_TRUE(world.StepUntil([&] { return Update(), LevelManager::CurrentSceneName() == "ProbeHome"; }, 10));
    EXPECT_EQ(recorder.jumps, (Calls{"Connect", "ProbeHome"}));
    EXPECT_EQ(manager.LevelCount(), 0);
    ASSERT_TRUE(world.StepUntil([&] { return Update(), mask->NowLockType() == InputMask::LockType::NoLock; }, 10));

    LevelManager::JumpScene("ProbeHome", false, true, false);  // it is there already
    EXPECT_EQ(recorder.jumps.size(), 2u);
    EXPECT_EQ(manager.LastSceneName(), "ProbeHome");
}

TEST_F(LevelManagerTest, AnUnloadedSceneMayBeJumpedToAgain) {
    LevelManager::AddScene("ProbeHome", false);
    ASSERT_TRUE(
        world.StepUntil([&] { return Update(), LevelManager::GetActiveSceneList() == Calls{"ProbeHome"}; }, 10));
    LevelManager::UnloadScene("ProbeHome");
    Update();
    EXPECT_EQ(LevelManager::GetActiveSceneList(), Calls{"ProbeHome"}) << "the only one stays";
    LevelManager::JumpScene("ProbeTitle", false, true, false);
    EXPECT_EQ(recorder.jumps, Calls{"ProbeTitle"});
}
