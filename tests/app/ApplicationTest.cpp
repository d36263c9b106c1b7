/*
 * Plays the application from its start to the title's menu and checks what it shows and what
 * AppDelegator keeps. Tests on ApplicationTest start it, mostly through ToTitle, change the
 * device, server or settings around it, step the world, and then look at the screen through Driver
 * or ask the shared objects. The order of start, change and look therefore matters within a test.
 * Version comparison and the loading view are checked without starting the application.
 */
#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/DownLoadProgressUI.h"
#include "app/MaintenanceUI.h"
#include "app/SplashScene.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Storage.h"
#include "localworld/content/ContentServer.h"
#include "social/GameInvitation.h"
#include "tests/support/PlayTest.h"
#include "ui/CommonUI.h"

namespace {

using engine::Driver;

class ApplicationTest : public PlayTest {
protected:
    void ToTitle() {
        Start();
        ASSERT_TRUE(world.StepUntil([] { return Driver::Shows("Menu"); }, 2000));
    }
};

TEST(Application, TellsWhichVersionsAreTooOld) {
    // Parts are compared as numbers, so 1.10.0 is newer than 1.9.0 although its text sorts first.
    // In these cases a part that is missing or no number gives false.
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"1.2.3", "1.3.0", true}, {"1.2.3", "1.2.*", false}, {"1.10.0", "1.9.0", false}, {"2.0.0", "1.5.0", false}, {"1.2", "1.2.1", false},
        {"1.2.x", "1.2.4", false}, {"", "1.0.0", false}};
    for (const auto& [current, needed, isOld] : cases)
        EXPECT_EQ(AppDelegator::IsNeedVersionUp(current, needed), isOld) << current << " " << needed;
}

TEST_F(WorldTest, ALoadingShowsThatItGoesOn) {
    auto* view = engine::Build<LoadProgressView>();
    view->Init();
    // The percentage is cut, not rounded: 50.9 shows as 50%.
    view->SetProgress(0.509f);
    EXPECT_TRUE(Driver::Shows("50%"));
    for (const char* text : {"Loading.", "Loading..", "Loading...", "Loading", "Loading."}) {
        // Seven frames pass before each look, and the fourth look finds no dots, so the texts go
        // round in a cycle of four.
        for (int frame = 0; frame < 7; ++frame) Step(), view->UpdateLogic();
        EXPECT_TRUE(Driver::Shows(text)) << text;
    }
    view->Hide();
    EXPECT_FALSE(Driver::Shows("50%"));
}

TEST_F(ApplicationTest, ASilentServerIsNotWaitedForAtTheLogo) {
    local.Content().Server().SetSilent(true);
    Start();
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Connection error"); }, 40));
    local.Content().Server().SetSilent(false);
    ASSERT_TRUE(ReadNotice("Connection error"));
    EXPECT_TRUE(world.StepUntil([] { return Driver::Shows("Menu"); }, 2000));
}

TEST_F(ApplicationTest, ADeviceThatIsTooSmallComesNoFurtherThanTheLogo) {
    // 1024 is the last amount refused; one more is enough.
    for (const auto& [megabytes, isEnough] : {std::pair(1024, false), std::pair(1025, true)}) {
        Start();
        engine::Device::Get().memoryMegabytes = megabytes;
        EXPECT_EQ(world.StepUntil([] { return Driver::Shows("Menu"); }, 1200), isEnough) << megabytes;
        EXPECT_EQ(Driver::Shows("The game does not run on this device."), !isEnough);
        Driver::Back();
        StepSeconds(1);
        EXPECT_EQ(Driver::Shows("Menu"), isEnough) << "the notice can't be waved away";
    }
}

TEST_F(ApplicationTest, TheChosenFrameRateStays) {
    for (const int rate : {30, 60}) {
        ToTitle();
        // Setting 0 gives 60 frames and 1 gives 30. The second ToTitle starts anew, so the rate
        // seen after it must have been kept from the run before.
        AppDelegator::Instance()->SetFrameRateSetting(rate == 60 ? 0 : 1);
        EXPECT_EQ(world.TargetFrameRate(), rate);
        ToTitle();
        EXPECT_EQ(world.TargetFrameRate(), rate);
    }
}

TEST_F(ApplicationTest, TheServersClockGoesOnBetweenAnswers) {
    ToTitle();
    AppDelegator* app = AppDelegator::Instance();
    app->UpdateAPITime(1600000000);
    // Time is counted in ticks of 100 ns from the year 1: 1600000000 s are 16000000000000000
    // ticks, and 621355968000000000 lie before 1970.
    EXPECT_EQ(app->ServerTime(), 637355968000000000);
    StepSeconds(2.5);
    const auto passed = [&] { return static_cast<double>(app->ServerTime() - 637355968000000000) / 1e7; };
    EXPECT_NEAR(passed(), 2.5, 0.02);
    // The clock stands at 2.5 s. Answers of 2 and 1 lag a little and leave it alone, so it does
    // not jump back; 3 is ahead and is taken at once, and so is a time a whole minute back.
    for (const int agreeing : {2, 1}) app->UpdateAPITime(1600000000u + static_cast<std::uint32_t>(agreeing));
    EXPECT_NEAR(passed(), 2.5, 0.02);
    app->UpdateAPITime(1600000003);
    EXPECT_EQ(passed(), 3);
    app->UpdateAPITime(1600000000 - 60);
    EXPECT_EQ(passed(), -60);
}

TEST_F(ApplicationTest, APassLeavesTheSettingsForAProtectedPlace) {
    ToTitle();
    auto& settings = engine::Settings::Get();
    settings.SetText("A:Pass", "s3cret");
    settings.Save();
    Ostravins::Config* config = AppDelegator::Instance()->ConfigInstance();
    config->ApplyUserInfo("A");
    EXPECT_EQ(config->Pass(), "s3cret");
    EXPECT_FALSE(settings.Has("A:Pass"));
    EXPECT_EQ(config->GetPass("A"), "s3cret");
    config->ClearID("A");
    EXPECT_EQ(config->GetPass("A"), "");
}

/// The program may end between writing one file and the other.
TEST_F(ApplicationTest, CodeAndPassAreAlwaysThoseOfOnePlayer) {
    ToTitle();
    Ostravins::Config* config = AppDelegator::Instance()->ConfigInstance();
    config->ApplyUserInfo("A");
    config->TakeOver(10000001, 7, "OLD", "his pass");
    config->SetIsAgreedChatTerms(true);
    config->TakeOver(10000002, 8, "NEW", "her\npass");
    EXPECT_FALSE(config->IsAgreedChatTerms()) << "she has not read them";
    // Puts the old code and id back into the settings, as if the program had ended between the two
    // writes. Applying must then bring id, code and pass of the newer player together, not a
    // mixture.
    engine::Settings::Get().SetText("A:PCode", "OLD");
    engine::Settings::Get().SetText("A:InstallID", "7");
    config->ApplyUserInfo("A");
    EXPECT_EQ(config->InstallID(), 8);
    EXPECT_EQ(config->PCode(), "NEW");
    EXPECT_EQ(config->Pass(), "her\npass");
    config->ClearID("A");
    EXPECT_EQ(config->GetInstallID("A"), 0);
    EXPECT_EQ(config->GetPCode("A"), "");
}

TEST_F(ApplicationTest, ALinkInvitesToItsRoom) {
    Start();
    engine::Device::Get().launchAddress = "https://invite.example/party?qid=17";
    ASSERT_TRUE(world.StepUntil([&] { return world.ActiveScene().Name() == "Title"; }, 2000));
    EXPECT_TRUE(AppDelegator::Instance()->Invitation()->IsInvitation());
    EXPECT_EQ(AppDelegator::Instance()->Invitation()->rNum(), 17u);
    // None of these is a plain run of digits, and a refused one leaves the earlier 17 in place.
    for (const char* none : {"no number", "-5", "+5", " 5", ""}) SplashScene::SetLaunchOptions({{"qid", none}});
    EXPECT_EQ(AppDelegator::Instance()->Invitation()->rNum(), 17u);
}

TEST_F(ApplicationTest, ComingMaintenanceIsToldOnlyInsideARoom) {
    ToTitle();
    MaintenanceUI* notice = CommonUI::Instance()->MaintenanceUI();
    AppDelegator* app = AppDelegator::Instance();
    app->UpdateAPITime(1600000000);
    // The clock lies between -10 and +600, yet on the title nothing is told. At +700 it lies
    // between +600 and +900, and then the first argument decides: true means no maintenance for
    // this player, false means there is.
    notice->SetMaintenanceData(true, 1600000000 - 10, 1600000000 + 600, 1600000000 + 900, 5, {"soon", "t", "m", ""});
    StepSeconds(10);
    EXPECT_FALSE(Driver::Shows("soon"));
    EXPECT_FALSE(notice->IsMaintenance());
    app->UpdateAPITime(1600000000 + 700);
    EXPECT_FALSE(notice->IsMaintenance()) << "the server still serves this player";
    notice->SetMaintenanceData(false, 1600000000 - 10, 1600000000 + 600, 1600000000 + 900, 5, {"soon"});
    EXPECT_TRUE(notice->IsMaintenance());
    notice->ResetMaintenance();
    EXPECT_FALSE(notice->IsMaintenance());

    auto* banner = notice->Object()->GetInChildren<MaintenanceAnnounce>();
    banner->AnnounceStart(5, "soon");
    std::vector<int> seconds;  // in which it comes and goes
    bool isShown = false;
    for (int frame = 0; frame < 35 * 60; ++frame) {
        banner->Updatelogic();
        Step();
        const bool isOpen = banner->Object()->Child(0)->LocalScale().y > 0;
        // Notes the second of each change, rounded to the nearest: frame 835 gives 865 / 60 = 14.
        // The list reads open at 5, closed at 14, open at 18, closed at 27, open at 31, so nine
        // seconds shown and four hidden.
        if (std::exchange(isShown, isOpen) != isOpen) seconds.push_back((frame + 30) / 60);
    }
    EXPECT_EQ(seconds, (std::vector{5, 14, 18, 27, 31}));
}

}  // namespace
