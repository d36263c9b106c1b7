#include <gmock/gmock.h>

#include "app/AppDelegator.h"
#include "app/BootUpMain.h"
#include "app/Config.h"
#include "engine/Device.h"
#include "engine/Input.h"
#include "engine/Media.h"
#include "framework/ConstConfig.h"
#include "framework/FadeController.h"
#include "framework/SoundManager.h"
#include "gameplay_common/GameSound.h"
#include "localworld/game/GameServer.h"
#include "tests/support/PlayTest.h"
#include "ui/CommonUI.h"
#include "ui/CustomVideoPlayer.h"
#include "ui/InputMask.h"
#include "webapi/WebApiError.h"

namespace {

using engine::Driver;

class StartScenesTest : public PlayTest {
protected:
    bool WaitFor(const std::function<bool()>& holds, int frames = 3000) { return world.StepUntil(holds, frames); }
    bool IsTitleReady() { return IsAt("Title") && Driver::Shows("Menu"); }
    bool IsMoviePlaying() {
        auto* video = world.Find<CustomVideoPlayer>();
        return IsAt("Title") && video && video->StateValue() == CustomVideoPlayer::State::Playing;
    }
};

TEST_F(StartScenesTest, TheBootMovieLeadsToTheTitleWithAndWithoutATouch) {
    Start("BootUp");
    ASSERT_TRUE(WaitFor([&] { return IsTitleReady(); })) << Driver::Describe();

    Start("BootUp");
    Step(2);
    EXPECT_TRUE(IsAt("BootUp"));
    engine::Input::FeedTouch(0, {100, 100}, engine::TouchPhase::Began);
    Step(2);
    EXPECT_FALSE(IsAt("BootUp"));
    engine::Input::FeedTouch(0, {100, 100}, engine::TouchPhase::Ended);
    EXPECT_TRUE(WaitFor([&] { return IsTitleReady(); }));
}

TEST_F(StartScenesTest, ARestartComesToTheTitleAgain) {
    Start();
    ASSERT_TRUE(WaitFor([&] { return IsTitleReady(); }));
    engine::AmbientLight::Get().ground = {1, 0, 0, 1};
    AppDelegator::Instance()->GameRestart();
    ASSERT_TRUE(WaitFor([&] { return IsAt("Splash"); }));
    EXPECT_EQ(engine::AmbientLight::Get().ground, engine::White) << "a battle's light";
    StepSeconds(2);
    EXPECT_TRUE(IsAt("Splash")) << "its picture can be seen";
    EXPECT_TRUE(WaitFor([&] { return IsTitleReady(); })) << Driver::Describe();
}

TEST_F(StartScenesTest, ASceneOfItsOwnTakesAServerThatExists) {
    Start("Empty");
    AppDelegator* app = AppDelegator::Create(false);
    app->StartRoutine(app->WaitUntilReady("Gone"));
    ASSERT_TRUE(WaitFor([&] { return app->IsReady(); }));
    EXPECT_EQ(app->ConfigInstance()->ServerName(), "Dev01");
    EXPECT_EQ(app->ConstConfigInstance()->Current().Name, "Dev01");
    world.LoadScene("Game");
    EXPECT_TRUE(WaitFor([&] { return world.Find<SceneGame>() && world.Find<SceneGame>()->IsReady(); }, 10));
}

TEST_F(StartScenesTest, FilesMissingBesideThePackageAreFetchedOnTheWay) {
    const struct {
        bool hasFolder, hasMain, hasPatch;
        int fetches;
    } cases[] = {{false, false, false, 0}, {true, true, true, 0}, {true, true, false, 1}, {true, false, true, 1}};
    for (const auto& [hasFolder, hasMain, hasPatch, fetches] : cases) {
        Start();
        engine::Device& device = engine::Device::Get();
        device.hasExpansionFolder = hasFolder;
        device.hasMainExpansion = hasMain;
        device.hasPatchExpansion = hasPatch;
        ASSERT_TRUE(WaitFor([&] { return IsAt("Title"); }));
        EXPECT_EQ(device.expansionFetches, fetches) << hasFolder << hasMain << hasPatch;
    }
}

TEST_F(StartScenesTest, WithoutTheDevicesStorageNobodyPlays) {
    Start();
    engine::Device::Get().mayUseStorage = false;
    ASSERT_TRUE(ReadNotice("The game needs access to the storage of this device."));
    StepSeconds(1);
    EXPECT_TRUE(world.IsQuitting());
}

TEST_F(StartScenesTest, TheTitleInvitesToBeginWithMusicAndALogoThatPulses) {
    using enum Ostravins::GameSound::PlayerType;
    const auto isHeard = [](Ostravins::GameSound::PlayerType type) {
        const auto* player = Ostravins::GameSound::FindSoundPlayer(type);
        const auto* sounds = Quon::Sys::SoundManager::Instance();
        const auto* voices = type == BuildinBgm ? sounds->GetStreamVoicePool() : sounds->GetOnMemoryVoicePool();
        for (int i = 0; player && i < voices->ActiveCount(); ++i)
            if (voices->AtActive(i)->Request == player->SoundRequest()) return true;
        return false;
    };
    Start();
    ASSERT_TRUE(WaitFor([&] { return IsTitleReady(); }));
    const auto* logo = world.FindObject("startLogo")->Get<engine::Image>();
    const auto changes = [&](double seconds) {
        int count = 0;
        for (const auto end = engine::Clock::Get().Now() + engine::Time::Seconds(seconds);
             engine::Clock::Get().Now() < end;) {
            const bool wasBright = logo->color.a > 0.65f;
            Step();
            count += wasBright != (logo->color.a > 0.65f);
        }
        return count;
    };
    StepSeconds(1);
    EXPECT_TRUE(isHeard(BuildinBgm));
    EXPECT_FALSE(isHeard(BuildinSe));
    EXPECT_EQ(changes(4), 4);
    ASSERT_TRUE(Driver::Press("Menu"));
    Step(2);
    EXPECT_TRUE(isHeard(BuildinSe));
    StepSeconds(1);
    Driver::Back();
    StepSeconds(2);
    EXPECT_FALSE(isHeard(BuildinSe));
    ASSERT_TRUE(Driver::Press("uiTitle/screenButton"));
    EXPECT_FALSE(Driver::Press("Menu")) << "it begins already";
    Step(2);
    EXPECT_TRUE(isHeard(BuildinSe));
    EXPECT_GT(changes(0.5), 3);
    ASSERT_TRUE(PlayTo("Home"));
    StepSeconds(2);
    EXPECT_FALSE(isHeard(BuildinBgm));
}

TEST_F(StartScenesTest, SoundsBeginAsLoudAsTheGameSaysAndThenAsThePlayerLikes) {
    using enum Quon::Snd::SoundCategory;
    const auto loudness = [](Quon::Snd::SoundCategory kind) {
        return Quon::Sys::SoundManager::Instance()->GetCategoryMasterVolume(kind, false);
    };
    const auto settings = [] { return AppDelegator::Instance()->ConfigInstance(); };
    Start();
    ASSERT_TRUE(WaitFor([&] { return IsTitleReady(); }));
    EXPECT_NEAR(settings()->UserBgmVolume(), 0.8f, 0.01f);
    EXPECT_NEAR(loudness(Bgm), 0.8f, 0.01f);
    EXPECT_NEAR(loudness(Se), 0.8f, 0.01f);
    EXPECT_NEAR(loudness(Voice), 0.8f, 0.01f);
    settings()->SetUserBgmVolume(0.25f);
    settings()->SetUserSEVolume(0.5f);
    settings()->SetUserVoiceVolume(0.75f);
    settings()->Save();
    Start();
    ASSERT_TRUE(WaitFor([&] { return IsTitleReady(); }));
    EXPECT_NEAR(loudness(Bgm), 0.25f, 0.01f);
    EXPECT_NEAR(loudness(Se), 0.5f, 0.01f);
    EXPECT_NEAR(loudness(Voice), 0.75f, 0.01f);
}

TEST_F(StartScenesTest, TheTitleShowsItsMovieToThoseWhoWait) {
    Start();
    ASSERT_TRUE(WaitFor([&] { return IsTitleReady(); }));
    ASSERT_TRUE(WaitFor([] { return Driver::Press("Menu"); }));
    StepSeconds(20);
    EXPECT_FALSE(IsMoviePlaying()) << "the menu is open";
    Driver::Back();
    StepSeconds(14);
    EXPECT_FALSE(IsMoviePlaying());
    ASSERT_TRUE(WaitFor([&] { return IsMoviePlaying(); }, 600));
    ASSERT_TRUE(WaitFor([] { return Driver::Press("uiTitle/screenButton"); }, 60));
    EXPECT_TRUE(WaitFor([&] { return !IsMoviePlaying() && Driver::Press("Menu"); }, 300));
}

TEST_F(StartScenesTest, ATapStartsTheGameWhileTheTitleFadesToItsMovieOrBack) {
    for (const bool hasSeenIt : {false, true}) {
        Start();
        ASSERT_TRUE(WaitFor([&] { return IsTitleReady(); }));
        if (hasSeenIt) {
            ASSERT_TRUE(WaitFor([&] { return IsMoviePlaying(); }, 1800));
            ASSERT_TRUE(WaitFor([] { return Driver::Press("uiTitle/screenButton"); }, 60));
        }
        const auto* fade = CommonUI::Instance()->FadeCtrl();
        ASSERT_TRUE(WaitFor([&] { return fade->IsFadeState() == FadeController::FadeState::FadeOut; }, 1200));
        StepSeconds(0.5);
        Driver::TapAt({360, 300});
        EXPECT_TRUE(WaitFor([&] { return IsAt("Downloading"); }, 900)) << hasSeenIt;
    }
}

TEST_F(StartScenesTest, AFailedCheckLeavesTheTitleAsItWas) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    for (int i = 0; i < 3; ++i) CommonUI::Instance()->InputMask()->LockInput(InputMask::LockType::ConnectingImage);
    // Only a title that need not load the master data again asks for battles itself.
    Ostravins::WebApi::WebApiError::JumpToTitle();
    ASSERT_TRUE(WaitFor([&] { return IsTitleReady(); }));
    constexpr std::int32_t isHandledByScreens = 21001;
    local.Game().TakeCalls();
    local.Game().RefuseOnce("quest/check", isHandledByScreens);
    ASSERT_TRUE(WaitFor([] { return Driver::Press("uiTitle/screenButton"); }));
    ASSERT_TRUE(ReadNotice("Signing in failed."));
    ASSERT_THAT(local.Game().TakeCalls(), testing::Contains("quest/check"));
    ASSERT_TRUE(IsAt("Title"));
    EXPECT_TRUE(WaitFor([&] { return IsMoviePlaying(); }, 1800)) << "nobody touched it for half a minute";
}

TEST_F(StartScenesTest, AnInvitedPlayerIsNeverShownTheMovie) {
    Start();
    engine::Device::Get().launchAddress = "https://invite.example/party?qid=17";
    ASSERT_TRUE(WaitFor([&] { return IsAt("Title"); }));
    local.Game().RefuseOnce("version/getcurrent", 21001);
    ASSERT_TRUE(ReadNotice("Signing in failed."));
    StepSeconds(10);
    for (int second = 0; second < 30; ++second) {
        StepSeconds(1);
        ASSERT_THAT(Driver::FreeButtons(), testing::Contains(testing::HasSubstr("menuButton"))) << second;
    }
    EXPECT_TRUE(Driver::Press("uiTitle/screenButton"));
    EXPECT_TRUE(PlayTo("Downloading"));
}

}  // namespace
