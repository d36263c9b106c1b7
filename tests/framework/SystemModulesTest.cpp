/*
 * Runs the system modules and the device helpers against a simulated screen, input and phone. The
 * first fixture builds the modules, steps the world and then updates them in turn, with a recorder
 * among them that keeps the signals they send. Input is fed before an update and read after it, so
 * a test has to count updates exactly where something lasts for one only. The second fixture needs
 * no modules; it sets fields of the one shared device and resets it afterwards.
 */
#include <array>
#include <cmath>

#include "engine/Device.h"
#include "engine/Input.h"
#include "framework/AndroidPluginHelper.h"
#include "framework/AppManager.h"
#include "framework/DebugLogger.h"
#include "framework/InputManager.h"
#include "framework/Setting.h"
#include "framework/Signal.h"
#include "framework/StatusBarController.h"
#include "framework/StatusBarInfo.h"
#include "framework/StorageInfo.h"
#include "framework/TimeBase.h"
#include "framework/TouchUtil.h"
#include "tests/support/WorldTest.h"

using namespace Quon;
using namespace Quon::Sys;
using engine::Input;
using engine::Screen;
using engine::TouchPhase;
using engine::Vec2;

namespace {
struct Recorder : ISystem {
    void OnSignal(const Signal& signal) override {
        ids.push_back(signal.GetID());
        // The cast holds because the ID was compared first; other signals leave the width as it
        // was.
        if (signal.GetID() == SigChangeResolution::ID) width = static_cast<const SigChangeResolution&>(signal).Width;
    }
    void OnInit(AppDelegator*) override {}
    void OnStart() override {}
    void OnDestroy() override {}
    void OnUpdate() override {
        if (fails) throw std::runtime_error("on purpose");
    }
    std::vector<std::uint32_t> ids;
    int width = 0;
    bool fails = false;
};
}  // namespace

class SystemModules : public WorldTest {
protected:
    // The screen gets its size before the modules start, so they begin with it and have no change
    // to report.
    SystemModules() {
        Screen::SetSize(1280, 2272);
        AppManager::InvokeInit(systems, nullptr);
    }
    ~SystemModules() override { AppManager::InvokeDestroy(systems); }
    void Update(int frames = 1) {
        while (frames-- > 0) Step(), AppManager::InvokeUpdate(systems);
    }
    // Feeds one finger for each place, numbered from 0 in the order of the list, and runs one
    // update. They share a phase, so a test in which one finger moves while another begins has to
    // feed them itself.
    void Touch(std::initializer_list<Vec2> fingers, TouchPhase phase = TouchPhase::Moved) {
        int id = 0;
        for (const Vec2 at : fingers) Input::FeedTouch(id++, at, phase);
        Update();
    }

    Recorder recorder;
    // The recorder stands first, so it is updated before the others, and its failure would hit
    // them all if it were not caught. The modules are made here, before the constructor body
    // starts them.
    std::array<ISystem*, 4> systems{&recorder, AppManager::New(), Setting::New(), InputManager::New()};
    Device::Touchpane& pane() { return *InputManager::GetTouchpane(); }
};

TEST_F(SystemModules, TellOfEachChangeOfTheScreenOnce) {
    Update(2);
    // Two updates without a change must send nothing, not even the size at the start.
    EXPECT_TRUE(recorder.ids.empty());
    EXPECT_EQ(Setting::GuiScalerWidth(), 2);
    EXPECT_EQ(Setting::ActualScreenSizeScaler(), 2);
    Screen::SetSize(640, 1136);
    Screen::SetFullScreen(!Screen::IsFullScreen());
    Update(2);
    // Two changes before one update give one signal each, full screen first although the size was
    // changed first, and the second update adds none. The scale is the width over 640: 1280 gives
    // 2 and 640 gives 1.
    EXPECT_EQ(recorder.ids, (std::vector{SigChangeFullScreen::ID, SigChangeResolution::ID}));
    EXPECT_EQ(recorder.width, 640);
    EXPECT_EQ(Setting::ActualScreenSizeScaler(), 1);
}

TEST_F(SystemModules, TheBackKeyTellsOncePerPress) {
    Input::FeedKey(engine::Key::Back, true);
    Update(5);
    Input::FeedKey(engine::Key::Back, false);
    Update(2);
    Input::FeedKey(engine::Key::Back, true);
    Update(2);
    // Two copies of the same id: five updates with the key down count as one press, and only
    // letting go makes the next one count.
    EXPECT_EQ(recorder.ids, std::vector(2, SigSystemEscape::ID));
    AppManager::GetDeviceCapability().SetIsUsableSystemEscape(false);
    Update();
    AppManager::GetDeviceCapability().SetIsUsableSystemEscape(true);
    Update();
    // Switching the capability off and on again makes a key that is still down tell once more.
    EXPECT_EQ(recorder.ids.size(), 3u);  // it is still held
}

TEST_F(SystemModules, OneThatFailsLeavesTheOthersTheirTurn) {
    recorder.fails = true;
    Input::FeedKey(engine::Key::Back, true);
    Update();
    // The signal still arrived although the recorder threw in the same update, so the other
    // modules had their turn.
    EXPECT_EQ(recorder.ids.size(), 1u);
    ExpectCaughtErrors(1);
}

TEST_F(SystemModules, LongFramesCountAsTwo) {
    world.SetTargetFrameRate(30);
    world.Step(engine::Time::Seconds(1));
    // The frame lasted a whole second, but at most two frames of 1/30 are counted. Without a
    // target rate there is no frame length to limit by, and the full second comes back.
    EXPECT_FLOAT_EQ(AppManager::GetLimitedDeltaTime(2), 2 / 30.0f);
    world.SetTargetFrameRate(-1);
    EXPECT_FLOAT_EQ(AppManager::GetLimitedDeltaTime(2), 1);
}

TEST_F(SystemModules, FramesAreCountedInWindowsOfASecond) {
    // The 45 frames last 1/30 of a second each, 1.5 seconds in all. The figure read is that of the
    // first window; the half second after it has not filled another.
    for (int i = 0; i < 45; ++i) world.Step(engine::Time::Seconds(1.5 / 45)), AppManager::InvokeUpdate(systems);
    EXPECT_EQ(AppManager::GetFPS(), 31);
}

TEST_F(SystemModules, ServersAreKnownByTheirNameInAnyCase) {
    ASSERT_NE(Setting::GetServerInfo("WEB"), nullptr);
    EXPECT_EQ(Setting::GetServerInfo("WEB"), Setting::GetTypicalServerInfo(Setting::TypicalServer::Web));
    EXPECT_EQ(Setting::GetServerInfo("nobody"), nullptr);
}

TEST_F(SystemModules, TouchesMoveTheirCentre) {
    Touch({{100, 100}}, TouchPhase::Began);
    EXPECT_TRUE(pane().IsTouchTrigger(Device::Touchpane::ID1));
    EXPECT_EQ(pane().GetPositionDelta(), Vec2(0, 0));
    Touch({{110, 100}});
    EXPECT_EQ(pane().GetPositionDelta(), Vec2(10, 0));
    EXPECT_EQ(pane().GetFingerPositionDelta(Device::Touchpane::ID1), Vec2(10, 0));
    // A move to the same place, so that the finger rests before it is lifted.
    Touch({{110, 100}});
    Touch({{110, 100}}, TouchPhase::Ended);
    // The release is seen one update after the phase Ended was fed, and it is gone again after the
    // next.
    Update();
    EXPECT_EQ(pane().TouchCount(), 0);
    EXPECT_TRUE(pane().IsTouchRelease(Device::Touchpane::ID1));
    EXPECT_EQ(pane().GetPositionDelta(), Vec2(0, 0));
    // The last place and the way stay readable after the finger has gone: it went from 100 to 110,
    // so the way is 10.
    EXPECT_EQ(pane().GetPosition(Device::Touchpane::Occasion::Current), Vec2(110, 100));
    EXPECT_EQ(pane().GetVector(), Vec2(10, 0)) << "how far it had come";
    Update();
    EXPECT_FALSE(pane().IsTouchRelease(Device::Touchpane::ID1));
    // With no finger down the strict question compares the whole set and says yes to None, while
    // the other finds no finger in common and says no.
    EXPECT_TRUE(pane().IsStrictTouchOn(Device::Touchpane::None));
    EXPECT_FALSE(pane().IsTouchOn(Device::Touchpane::None));
}

TEST_F(SystemModules, TwoFingersPinch) {
    Touch({{100, 100}}, TouchPhase::Began);
    // The fingers differ in phase, so they are fed one by one and share a single update.
    Input::FeedTouch(0, {100, 100}, TouchPhase::Moved);
    Input::FeedTouch(1, {200, 100}, TouchPhase::Began);
    Update();
    EXPECT_EQ(pane().GetPinchDistance(Device::Touchpane::Occasion::Current), 100);
    EXPECT_EQ(pane().GetPinchDistanceDelta(), 0);
    EXPECT_EQ(pane().GetPositionDelta(), Vec2(0, 0));  // the centre jumps, the hand does not
    Touch({{100, 100}, {230, 100}});
    EXPECT_EQ(pane().GetPinchDistanceDelta(), 30);
    EXPECT_EQ(pane().GetPinchDistanceStride(), 30);
    EXPECT_EQ(pane().GetFingerPosition(Device::Touchpane::ID2, Device::Touchpane::Occasion::First), Vec2(200, 100));
    using enum Device::Touchpane::Finger;
    // The centre of both is (100 + 230) / 2 = 165, and their way is the mean of 0 and 30. None
    // stands for the touch as a whole, whose way is counted from where the first finger came down:
    // 165 - 100 = 65.
    const std::tuple<std::uint32_t, Vec2, Vec2> selections[] = {
        {ID1, {100, 100}, {0, 0}}, {ID2, {230, 100}, {30, 0}}, {ID1 | ID2, {165, 100}, {15, 0}}, {None, {165, 100}, {65, 0}}};
    for (const auto& [fingers, place, way] : selections) {
        EXPECT_EQ(pane().GetFingerPosition(fingers, Device::Touchpane::Occasion::Current), place) << fingers;
        EXPECT_EQ(pane().GetFingerVector(fingers), way) << fingers << ": since it came";
    }
    EXPECT_EQ(pane().GetFingerPositionDelta(ID3), Vec2(0, 0));
    Input::FeedTouch(2, {300, 400}, TouchPhase::Began);
    Update();
    // A pinch needs exactly two fingers, so a third makes the distance 0. The boundary takes in
    // all three: 100 to 300 across and 100 to 400 up.
    EXPECT_EQ(pane().GetPinchDistance(Device::Touchpane::Occasion::Current), 0);
    const engine::Rect bounds = pane().GetBoundary(Device::Touchpane::Occasion::Current);
    EXPECT_EQ(Vec2(bounds.width, bounds.height), Vec2(200, 300));
}

TEST_F(SystemModules, HoldingAFingerRepeatsAndSixthOnesAreNotCounted) {
    Touch({{0, 0}, {100, 0}, {200, 0}, {300, 0}, {400, 0}, {500, 0}}, TouchPhase::Began);
    EXPECT_EQ(pane().TouchCount(), 5);
    // The mean of the first five places is 200; with the sixth it would be 250. The boundary does
    // take in the sixth, which is why it is 500 wide.
    EXPECT_EQ(pane().GetPosition(Device::Touchpane::Occasion::Current), Vec2(200, 0));
    EXPECT_EQ(pane().GetBoundary(Device::Touchpane::Occasion::Current).width, 500);
    Update(80);
    EXPECT_EQ(pane().TouchRepeat(), 0u);
    Update(15);
    // The lowest five bits are set, one for each finger that is counted, and all of them after the
    // same time.
    EXPECT_EQ(pane().TouchRepeat(), 31u);
}

TEST_F(SystemModules, FirstTouch) {
    EXPECT_EQ(TouchUtil::GetTouch(), TouchInfo::None);
    Touch({{7, 8}}, TouchPhase::Began);
    EXPECT_EQ(TouchUtil::GetTouch(), TouchInfo::Began);
    EXPECT_EQ(TouchUtil::GetTouchPosition(), engine::Vec3(7, 8, 0));
    Touch({{7, 8}}, TouchPhase::Ended);
    Update();
    // Without a touch GetTouchPosition gives zero, whereas TouchPosition keeps the last place.
    EXPECT_EQ(TouchUtil::GetTouchPosition(), engine::Vec3(0, 0, 0));
    EXPECT_EQ(TouchUtil::TouchPosition(), engine::Vec3(7, 8, 0));
}

TEST_F(SystemModules, MouseButtonsAreHeld) {
    EXPECT_EQ(InputManager::GetMouse(), nullptr);
    // The input manager has no mouse here, so the test makes one and updates it by hand after each
    // step.
    Device::Mouse mouse;
    const auto update = [&](int frames) {
        while (frames-- > 0) Step(), mouse.update(0.1f);
    };
    Input::FeedMouse(0, true, {10, 20});
    update(1);
    EXPECT_TRUE(mouse.IsButtonTrigger(Device::Mouse::ButtonType::Left));
    // The button counts as held only after a while: 13 updates of 0.1 after the press are too few,
    // 15 are enough.
    update(13);
    EXPECT_FALSE(mouse.IsButtonHold(Device::Mouse::ButtonType::Left));
    update(2);
    EXPECT_TRUE(mouse.IsButtonHold(Device::Mouse::ButtonType::Left));
    Input::FeedMouse(0, false, {15, 20});
    update(1);
    EXPECT_TRUE(mouse.IsButtonRelease(Device::Mouse::ButtonType::Left));
    EXPECT_EQ(mouse.PositionDelta(), engine::Vec3(5, 0, 0));
    update(1);
    EXPECT_FALSE(mouse.IsButtonRelease(Device::Mouse::ButtonType::Left));
}

class DeviceServices : public WorldTest {
protected:
    // The device is shared by the whole program, so what one test sets would otherwise reach the
    // next.
    ~DeviceServices() override { engine::Device::Get().Reset(); }
    engine::Device& device = engine::Device::Get();
};

TEST_F(DeviceServices, TheStatusBarReplacesAllWindowFlags) {
    Tavro::StatusBarController bar;
    bar.Disp(true);
    EXPECT_TRUE(device.windowFlags.empty());  // later, on the phone's own thread
    // The change is carried out only in a step. One step after each call gives one value per call,
    // in the order of the calls.
    Step();
    bar.Disp();
    Step();
    bar.Hide();
    Step();
    EXPECT_EQ(device.windowFlags, (std::vector{67111168, 2304, 1280}));
}

TEST_F(DeviceServices, LaunchParameters) {
    using Parameters = std::map<std::string, std::optional<std::string>>;
    const auto read = [&](const char* address) {
        // The comma operator sets the address first and then reads the parameters from it.
        return device.launchAddress = address, AndroidPluginHelper::GetUrlSchemeParameters();
    };
    EXPECT_EQ(read(""), Parameters());
    // An address without a query still gives the key, but with no value.
    EXPECT_EQ(read("app://open"), (Parameters{{"qid", std::nullopt}}));
    // Only qid is kept. Its %2F becomes a slash and its plus a space, and what follows the # is
    // cut off. An escape that is broken off, as below, stays as it was written.
    EXPECT_EQ(read("app://open?x=1&y&qid=a%2Fb+c#z"), (Parameters{{"qid", "a/b c"}}));
    for (const char* cut : {"%4", "5%"})
        EXPECT_EQ(read((std::string("app://open?qid=") + cut).c_str()), (Parameters{{"qid", cut}}));
}

TEST_F(DeviceServices, BatteryPermissionClipboardAndSpace) {
    using Battery = Tavro::StatusBarInfo::BatteryStatus;
    const Battery expected[] = {Battery::NotCharging, Battery::Unknown, Battery::Charging, Battery::NotCharging,
                                Battery::NotCharging, Battery::Full,    Battery::Unknown};
    // The loop counts in the device's own field, so each round asks with the state that is also
    // the index of the expected answer.
    for (device.batteryState = 0; device.batteryState < 7; ++device.batteryState)
        EXPECT_EQ(Tavro::StatusBarInfo::GetBatteryState(), expected[device.batteryState]) << device.batteryState;
    device.mayUseStorage = false;
    EXPECT_FALSE(AndroidPermissionManager::IsPermittedStorage());
    ClipBoard::ExportString("000000042");
    Step();
    EXPECT_EQ(device.clipboard, "000000042");
    // The folder does not exist, and the question for free space must be answered all the same.
    EXPECT_GT(Tavro::StorageInfo::GetFreeSpace(testing::TempDir() + "/not/there/yet"), 0);
}

TEST_F(DeviceServices, TheLoggerKeepsTheLatestRecords) {
    using Level = DebugLogger::LogLv;
    DebugLogger::New();
    DebugLogger::PrintError("first");
    // Starting at 1 gives 4095 warnings, which fill the 4096 places together with the error. One
    // more record then pushes out the oldest, the error, and the newest stands in front.
    for (int i = 1; i < DebugLogger::MaxRecordLogCount; ++i) DebugLogger::PrintWarning(std::to_string(i));
    EXPECT_EQ(DebugLogger::GetCategorizedLogs(Level::Error).size(), 1u);
    DebugLogger::PrintInfo("last");
    EXPECT_EQ(DebugLogger::GetLogs().size(), 4096u);
    EXPECT_EQ(DebugLogger::GetLogs().front()->log, "last");
    EXPECT_TRUE(DebugLogger::GetCategorizedLogs(Level::Error).empty());
    EXPECT_EQ(DebugLogger::GetCategorizedLogs(Level::Warning).front()->log, "4095");
    DebugLogger::Clear();
    EXPECT_TRUE(DebugLogger::GetLogs().empty());
    // Counts all requests, 1 + 4095 + 1, and is not set back when the records are pushed out or
    // cleared.
    EXPECT_EQ(DebugLogger::Instance()->RequestCount(), 4097u);
    EXPECT_THROW(Debug::Assert(false, "why"), std::runtime_error);
    // The text is made only when the assertion fails; if the function were called here, it would
    // fail the test.
    EXPECT_NO_THROW(Debug::Assert(true, [] { return ADD_FAILURE(), std::string(); }));
    DebugLogger::Destroy();
}
