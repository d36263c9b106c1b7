#include <gmock/gmock.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/AssetBundleVirtualStorage.h"
#include "app/Config.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Animation.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Input.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "framework/ConstConfig.h"
#include "framework/FadeController.h"
#include "gameplay_common/BattleType.h"
#include "home/quest/QuestShortcut.h"
#include "home/town/SceneHome.h"
#include "localworld/content/ContentServer.h"
#include "localworld/data/SheetWriter.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/Routes.h"
#include "localworld/relay/RelayServer.h"
#include "localworld/sdk/LocalSdk.h"
#include "masterdata/MasterSet.h"
#include "platform_sdk/MorvathUtil.h"
#include "realtime/OstravinsSocket.h"
#include "story/tutorial/TutorialManager.h"
#include "tests/support/PlayTest.h"
#include "tests/support/Transcript.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/CustomVideoPlayer.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputMask.h"
#include "webapi/ClientDatabase.h"
#include "webapi/WebApiError.h"

namespace {

using engine::Driver;

class JourneyTest : public PlayTest {
protected:
    static constexpr std::uint32_t ofTheFirstLessons = 1;  // a world that later is one like the others
    /// The bundles that were asked for since the last time.
    std::vector<std::string> TakeBundles() {
        std::vector<std::string> paths = local.Content().Server().TakeRequests();
        std::erase_if(paths, [](const std::string& path) { return !path.starts_with("/bundles/"); });
        return paths;
    }
    /// Where the bundle "master" has the first row of its texts. Enciphering moves nothing.
    static std::streamoff PlaceOfARow() {
        engine::BundleWriter master;
        std::vector<std::uint8_t> texts;
        for (const auto& [name, bytes] : localworld::MakeMasterSheets()) {
            master.Add(name, engine::AssetKind::Bytes, bytes);
            if (name == Quon::MasterSet::MakeAssetName("Message")) texts = bytes;
        }
        const auto bundle = master.Finish();
        Quon::BinarySheet::Body body;
        std::memcpy(&body, texts.data() + sizeof(Quon::BinarySheet::Header), sizeof body);
        return std::ranges::search(bundle, texts).begin() - bundle.begin() +
               static_cast<std::streamoff>(sizeof(Quon::BinarySheet::Header) + body.sheetOffset);
    }
    /// What lies on the device of the game's content.
    static std::vector<std::string> StoredFiles() {
        std::vector<std::string> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(
                 AssetBundles::AssetBundleManager::VirtualStorage()->RootDir()))
            if (entry.is_regular_file()) files.push_back(entry.path().filename());
        return files;
    }
    static std::int64_t ViewerId() { return AppDelegator::Instance()->ConfigInstance()->ViewerID(); }
    /// The game ended in a world battle, and the next start asks its room. The answer is left to the test.
    engine::Callback<void(bool)> AskWorldRoom() {
        Start();
        EXPECT_TRUE(PlayTo("Home"));
        LeaveBattle(&localworld::Account::worlds, {.wID = 1, .wState = 2, .rNum = 7});
        AppDelegator::Instance()->ConfigInstance()->SaveUnfinishBattle(Ostravins::BattleType::World);
        Start();
        EXPECT_TRUE(PlayTo("Downloading"));
        EXPECT_TRUE(world.StepUntil([&] { return Client() && Client()->OnResponseCheckBattleRecovery; }, 3000));
        return Client() ? std::exchange(Client()->OnResponseCheckBattleRecovery, nullptr) : nullptr;
    }
    static Ostravins::Relay::OstravinsSocket* Client() {
        return dynamic_cast<Ostravins::Relay::OstravinsSocket*>(Quon::Sys::RelayManager::Client());
    }
    /// As it is when the game ended in the middle of a battle.
    template <class Body>
    void LeaveBattle(engine::List<Body> localworld::Account::*battles, const Body& battle) {
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            accounts.ById(ViewerId())->*battles = {battle};
        });
    }
};

TEST_F(JourneyTest, ANewPlayerArrivesAndTheNextStartLoadsNothing) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Traveller") || (Driver::Back(), false); }))
        << "the announcements hide who the player is";
    EXPECT_GT(world.Find<SceneHome>()->ParamContainer()->GetTotalParameter().MaxHp, 0);
    const std::int64_t viewerId = ViewerId();
    EXPECT_GT(TakeBundles().size(), 20u);
    const auto stored = StoredFiles();
    const std::filesystem::path master =
        AssetBundles::AssetBundleManager::VirtualStorage()->GetFileDetail("master")->FullPath();
    const std::filesystem::path cut = master.parent_path() / "0123456789abcdef.part";
    std::ofstream(cut) << "half of a file";

    Start();
    ASSERT_TRUE(PlayTo("Home"));
    EXPECT_EQ(ViewerId(), viewerId);
    EXPECT_EQ(StoredFiles().size(), stored.size());
    EXPECT_EQ(TakeBundles(), std::vector<std::string>());
    EXPECT_FALSE(std::filesystem::exists(cut)) << "what nobody needs takes no room";
}

TEST_F(JourneyTest, GoingBackFromTheTownAsksWhetherToQuit) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Quit the game?") || (Driver::Back(), false); }));
    StepSeconds(0.5);
    Transcript transcript("quitting");
    transcript.Note("Quit?");
    EXPECT_TRUE(Driver::Press("doubleRect/doubleLeftButton"));
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("Quit the game?"));
    AppDelegator::Instance()->ForceUpdate({.GooglePlayUrl = "https://store.example/game"});  // a new version came out
    StepSeconds(1);
    transcript.Note("A new version");
    ASSERT_TRUE(ReadNotice("A new version of the game is out."));
    ASSERT_TRUE(PlayTo("Title"));
    EXPECT_EQ(engine::Device::Get().openedPages, std::vector<std::string>{"https://store.example/game"});
    ASSERT_TRUE(PlayTo("Home"));
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Press("doubleRect/doubleRightButton"));
    StepSeconds(0.5);
    EXPECT_TRUE(world.IsQuitting());
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(JourneyTest, NothingBehindADialogTipsOrALockTakesAPress) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    CommonUI* common = CommonUI::Instance();
    common->CommonHeader()->SetReturnButtonActive(true);
    SceneHome* home = world.Find<SceneHome>();
    ASSERT_TRUE(PlayUntil([this] {  // past the notices of the day
        StepSeconds(0.5);
        for (const std::string& path : Driver::FreeButtons())
            if (path.find("toAdventure") != path.npos) return true;
        return Driver::Back(), false;
    }));
    constexpr std::string_view nothing = "no such thing";
    /// What could be pressed although it doesn't belong to that.
    const auto freeBeside = [&](std::string_view what) {
        StepSeconds(0.5);
        auto free = Driver::FreeButtons();
        const auto own = std::erase_if(free, [&](const std::string& path) { return path.find(what) != path.npos; });
        EXPECT_EQ(own > 0, what != nothing) << what << '\n' << Driver::Describe();
        return engine::Join(free, "\n");
    };
    for (const auto& [width, height] : {std::pair(720, 1280), std::pair(1536, 2048), std::pair(1080, 2340)}) {
        engine::Screen::SetSize(width, height);
        const std::string all = freeBeside(nothing);
        for (const char* button : {"header/toGoldCharge", "leftSideObjs0/returnButton", "footer/toAdventure"})
            EXPECT_NE(all.find(button), std::string::npos) << button << " at " << width << '\n' << all;

        for (HomeUIDialog* dialog : {common->Dialog(), home->Dialog(), common->SystemDialog()}) {
            dialog->OpenMessageSingleDialog("title", "word", "button", nullptr);
            EXPECT_EQ(freeBeside("singleButton"), "") << width;
            dialog->CloseMessageDialog();
            StepSeconds(0.5);
        }
        common->Dialog()->OpenInputNumber("title", "top", "bottom", "1");
        EXPECT_EQ(freeBeside("inputNumber"), "") << width;
        common->Dialog()->CloseMessageDialog();
        StepSeconds(0.5);

        common->OpenWindowModeTips(1, nullptr);
        EXPECT_EQ(freeBeside("tipsUI"), "") << width;
        common->CloseTips(false, 0);

        auto lock = InputMask::Lock(InputMask::LockType::NoneImage);
        EXPECT_EQ(freeBeside(nothing), "") << width;
        lock.Release();
        EXPECT_NE(freeBeside(nothing), "") << width;
    }
    using Lock = InputMask::LockType;
    for (const auto& [type, sign] : {std::pair(Lock::ConnectingImage, "Common_Connecting/connecting"),
                                     {Lock::NowLoadingImage, "Common_Connecting/loading"},
                                     {Lock::LoadingImage, "loadingRoot/Common_Loading"}}) {
        EXPECT_FALSE(world.FindObject(sign)) << sign;
        const InputMask::Lock lock(type);
        Step();
        EXPECT_TRUE(world.FindObject(sign)) << sign << " tells what is waited for";
    }
    common->FadeCtrl()->FadeOut(0, nullptr, Ostravins::FadePatternType::Loading);
    Step(2);
    EXPECT_TRUE(world.FindObject("loadingAnimRoot/Common_Loading")) << "the dark does, too";
}

TEST_F(JourneyTest, WithoutANetworkTheGameWaitsForIt) {
    local.Content().Server().SetReachable(false);
    Start();
    ASSERT_TRUE(ReadNotice("Connection error"));
    ASSERT_TRUE(ReadNotice("Connection error"));
    StepSeconds(1);  // the next attempt fails as well
    local.Content().Server().SetReachable(true);
    ASSERT_TRUE(ReadNotice("Connection error"));
    EXPECT_TRUE(PlayTo("Home"));
}

TEST_F(JourneyTest, ABrokenDownloadIsTakenUpAgain) {
    Start();
    ASSERT_TRUE(PlayTo("Downloading"));
    std::vector<std::string> before = TakeBundles();
    ASSERT_TRUE(PlayUntil([&] {
        const auto more = TakeBundles();
        before.insert(before.end(), more.begin(), more.end());
        return before.size() > 8 || IsAt("Home");
    }));
    ASSERT_FALSE(IsAt("Home"));

    Start();
    ASSERT_TRUE(PlayTo("Home"));
    // Only what was on its way comes twice.
    int twice = 0;
    for (const std::string& path : TakeBundles()) twice += std::ranges::count(before, path) > 0;
    EXPECT_LE(twice, 4);
}

TEST_F(JourneyTest, ADamagedOrCutFileIsFetchedAgain) {
    const std::string manifest = AssetBundles::AssetBundleManager::ManifestName();
    for (const std::string& name : {manifest, std::string("master"), std::string("timeline")})
        local.Content().Server().BreakOnce('/' + name, 10);
    local.Content().Server().DamageOnce("/enemies");
    Start();
    Transcript transcript("broken_download");
    double told = 0;
    int steps = 0;
    const auto watchUntil = [&](const std::function<bool()>& holds) {
        return PlayUntil([&] {
            const auto* text = Driver::Find("dlUI/percentText");
            if (!text) return holds();
            const double now = std::atof(text->Get<engine::Text>()->PlainText().c_str());
            EXPECT_GE(now, told) << "it never goes back";
            EXPECT_NEAR(Driver::Find("dlUI/progressSlider")->Get<engine::Slider>()->NormalizedValue() * 100, now, 0.11);
            steps += now > std::exchange(told, now);
            return holds();
        });
    };
    const auto isSignMoving = [] {
        const auto* sign = Driver::Find("dlUI/dlAnimObjRoot");
        return sign && sign->GetInChildren<engine::ClipPlayer>()->IsPlaying();
    };
    for (const char* scene : {"Title", "Title", "Downloading", "Downloading"}) {
        ASSERT_TRUE(watchUntil([] { return Driver::Shows("The download failed.\nPlease check your connection."); }));
        EXPECT_TRUE(IsAt(scene));
        StepSeconds(2);
        transcript.Note(scene);
        EXPECT_TRUE(IsAt(scene)) << "it waits for the player";
        auto* movie = world.Find<CustomVideoPlayer>();
        const bool isLoading = IsAt("Downloading");
        EXPECT_EQ(Driver::Shows("Downloading data"), isLoading);
        EXPECT_EQ(movie->StateValue() == CustomVideoPlayer::State::Paused, isLoading);
        EXPECT_FALSE(isSignMoving());
        local.Content().Server().SetSilent(true);
        ASSERT_TRUE(Driver::Press("Retry")) << scene;
        StepSeconds(0.5);
        EXPECT_FALSE(Driver::Shows("Retry")) << "the answer is still on its way";
        EXPECT_EQ(movie->StateValue() == CustomVideoPlayer::State::Playing, isLoading);
        EXPECT_EQ(isSignMoving(), isLoading);
        local.Content().Server().SetSilent(false);
    }
    EXPECT_TRUE(watchUntil([this] { return IsAt("Home"); }));
    EXPECT_EQ(told, 100);
    EXPECT_GT(steps, 10);
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(JourneyTest, MasterDataThatNobodyCanReadAreAskedForUntilTheyCanBe) {
    engine::BundleWriter master;
    for (const auto& [name, bytes] : localworld::MakeMasterSheets()) master.Add(name, engine::AssetKind::Bytes, bytes);
    local.Content().Publish("master", "Master", {'n', 'o', 'n', 'e'});
    Start();
    ASSERT_TRUE(ReadNotice("The download failed.\nPlease check your connection."));
    StepSeconds(0.5);
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Download error"); })) << "it is still the same";
    local.Content().Publish("master", "Master", master.Finish());
    ASSERT_TRUE(ReadNotice("Download error"));
    EXPECT_TRUE(PlayTo("Home"));
}

TEST_F(JourneyTest, MasterDataThatWentBadOnTheDiskIsFetchedAgain) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    TakeBundles();
    const std::string path = AssetBundles::AssetBundleManager::VirtualStorage()->GetFileDetail("master")->FullPath();
    End();
    std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
    const std::streamoff place = PlaceOfARow();
    file.seekg(place);
    const auto changed = static_cast<char>(file.get() ^ 1);
    file.seekp(place).put(changed);
    file.close();

    Start();
    ASSERT_TRUE(PlayTo("Home"));
    EXPECT_THAT(TakeBundles(), testing::ElementsAre("/bundles/Master1/AndroidHiDetail/master"));
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    EXPECT_THAT(TakeBundles(), testing::IsEmpty());
}

TEST_F(JourneyTest, NewContentIsFetchedAlone) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    TakeBundles();
    const std::size_t files = StoredFiles().size();
    local.Content().Publish("banner", "Standard", engine::BundleWriter().Finish());
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    EXPECT_EQ(StoredFiles().size(), files) << "the old one has gone";
    EXPECT_THAT(TakeBundles(), testing::ElementsAre("/bundles/Standard2/AndroidHiDetail/banner"));
    for (const std::string version : {"2", "3"}) {
        engine::BundleWriter other;
        other.Add("text", engine::AssetKind::Bytes, version);
        local.Content().Publish("banner", "Extra", other.Finish());
        Ostravins::WebApi::WebApiError::JumpToTitle();
        ASSERT_TRUE(PlayTo("Title"));
        ASSERT_TRUE(PlayTo("Home"));
        EXPECT_THAT(TakeBundles(), testing::ElementsAre("/bundles/Extra" + version + "/AndroidHiDetail/banner"));
    }
    const auto asksWhatIsNew = [this] {
        Ostravins::WebApi::WebApiError::JumpToTitle();
        EXPECT_TRUE(PlayTo("Title"));
        local.Game().TakeCalls();
        EXPECT_TRUE(PlayTo("Home"));
        return std::ranges::count(local.Game().TakeCalls(), "version/getcurrentall") > 0;
    };
    EXPECT_FALSE(asksWhatIsNew());
    engine::BundleWriter master;
    for (const auto& [name, bytes] : localworld::MakeMasterSheets()) master.Add(name, engine::AssetKind::Bytes, bytes);
    master.Add("new", engine::AssetKind::Bytes, std::string("sheet"));
    local.Content().Publish("master", "Master", master.Finish());
    EXPECT_TRUE(asksWhatIsNew());
    EXPECT_THAT(TakeBundles(), testing::ElementsAre(testing::StartsWith("/bundles/Master2/")));
}

TEST_F(JourneyTest, TheTitlesMenuClearsWhatWasLoaded) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    Start();
    ASSERT_TRUE(world.StepUntil([] { return Driver::Press("Menu"); }, 2000));
    StepSeconds(0.5);
    Transcript transcript("title");
    transcript.Note("Menu");
    TakeBundles();
    ASSERT_TRUE(Driver::Press("Clear cache"));
    StepSeconds(0.5);
    transcript.Note("Clear cache");
    ASSERT_TRUE(Driver::Press("doubleRect/doubleRightButton"));
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("The downloaded data have been deleted."));
    EXPECT_TRUE(Driver::Press("singleRect/singleButton"));
    StepSeconds(0.5);
    Driver::Back();
    StepSeconds(0.5);
    transcript.Note("Title");
    EXPECT_EQ(transcript.Changes(), "");
    local.Content().Server().SetReachable(false);
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Retry"); }));
    local.Content().Server().SetReachable(true);
    ASSERT_TRUE(PlayUntil([this] { return Driver::Press("Retry"), IsAt("Home"); }));
    EXPECT_GT(TakeBundles().size(), 20u);
}

TEST_F(JourneyTest, AFullDiskLeadsBackToTheTitle) {
    Start();
    engine::Device::Get().freeSpace = 1000;
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Not enough space"); }));
    StepSeconds(0.5);
    Transcript transcript("full_disk");
    transcript.Note("Full");
    Driver::Back();
    EXPECT_TRUE(PlayUntil([&] { return IsAt("Title"); }, 10));
    engine::Device::Get().freeSpace = -1;
    EXPECT_TRUE(PlayTo("Home"));
    EXPECT_EQ(transcript.Changes(), "");
    AppDelegator::Instance()->ConfigInstance()->SaveUnfinishBattle(Ostravins::BattleType::Quest);
    Start();
    engine::Device::Get().freeSpace = 0;
    EXPECT_TRUE(PlayTo("Home")) << "who has all files needs no room";
}

TEST_F(JourneyTest, WhoHasNoRoomLeftDoesNotLookToHisConnection) {
    Start();
    ASSERT_TRUE(PlayTo("Downloading"));
    TakeBundles();
    ASSERT_TRUE(PlayUntil([&] { return !TakeBundles().empty(); }));
    engine::Device::Get().freeSpace = 1000;
    local.Content().Server().SetSilent(true);
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Not enough space"); }));
    StepSeconds(1);
    Transcript transcript("no_room_on_the_way");
    transcript.Note("Full");
    engine::Device::Get().freeSpace = -1;
    local.Content().Server().SetSilent(false);

    // His card is taken out, and the way to it leads nowhere.
    const std::filesystem::path card = AssetBundles::AssetBundleManager::VirtualStorage()->RootDir(),
                                out = card.string() + ".out";
    std::filesystem::rename(card, out);
    std::filesystem::create_symlink("nowhere", card);
    ASSERT_TRUE(Driver::Press("Retry"));
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Storage"); }));
    StepSeconds(1);
    transcript.Note("Not writable");
    std::filesystem::remove(card);
    std::filesystem::rename(out, card);
    ASSERT_TRUE(Driver::Press("Retry"));
    EXPECT_TRUE(PlayTo("Home"));
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(JourneyTest, MaintenanceIsToldAndEnds) {
    const auto now = static_cast<std::uint32_t>(engine::Clock::Get().UnixSeconds());
    local.Game().SetMaintenance(localworld::Container::Maintenance{
        .pStart = now - 600,
        .tStart = now - 60,
        .tEnd = now + 600,
        .interval = 60,
        .msgP = {"soon", "Works", "The town is swept.", ""}});
    Start();
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("The town is swept."); }));
    Transcript transcript("maintenance");
    StepSeconds(1);
    transcript.Note("At the title");
    EXPECT_TRUE(IsAt("Title"));
    EXPECT_TRUE(Driver::Shows("Works"));
    EXPECT_NE(Driver::Describe().find("2026-06-1"), std::string::npos) << "when it will end, by the player's own clock";
    local.Game().SetMaintenance(localworld::Container::Maintenance{
        .pStart = now - 600, .tStart = now - 60, .tEnd = now - 1, .msgP = {"", "", "", "Nobody knows how long"}});
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("dialogRect/okBtn"); }));
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Nobody knows how long"); }));
    StepSeconds(1);
    transcript.Note("Without an end");
    local.Game().SetMaintenance(std::nullopt);
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("dialogRect/okBtn"); }));
    EXPECT_TRUE(PlayTo("Home"));

    local.Game().SetMaintenance(localworld::Container::Maintenance{
        .pStart = now - 600, .tStart = now - 60, .tEnd = now + 6000, .msgP = {"", "", "Everybody out", ""}});
    world.Find<SceneHome>()->ToGacha();
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Everybody out"); }));
    StepSeconds(1);
    transcript.Note("In the town");
    EXPECT_EQ(world.ActiveScene().Name(), "Home");
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("dialogRect/okBtn"); }));
    EXPECT_TRUE(PlayTo("Title"));
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(JourneyTest, AnOldProgramIsSentToTheStore) {
    local.Content().ChangeBoot(
        R"({"ForceUpdateInfo": {"NeedVersion": "1.0.1", "GooglePlayUrl": "https://store.example/game",
                                "TitleText": "Come along", "ButtonText": "Off we go"}})");
    Start();
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Come along"); }));
    Transcript transcript("old_program");
    StepSeconds(0.5);
    transcript.Note("Old");
    ASSERT_TRUE(ReadNotice("A new version of the game is out.", "Off we go"));
    StepSeconds(1);
    EXPECT_EQ(engine::Device::Get().openedPages, std::vector<std::string>{"https://store.example/game"});
    EXPECT_TRUE(IsAt("Title"));
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(JourneyTest, AnAccountThatWentToAnotherDeviceIsLeftThere) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    const std::int64_t moved = ViewerId();
    local.Game().Change([moved](localworld::Accounts& accounts, auto&) {
        localworld::Account& account = *accounts.ById(moved);
        account.passHash = localworld::HashPass("given to the other device");
        account.publisherID = "its account";
    });
    Start();
    ASSERT_TRUE(ReadNotice("You have signed in on another device."));
    EXPECT_EQ(ViewerId(), 0);
    ASSERT_TRUE(PlayTo("Home"));
    EXPECT_GT(ViewerId(), moved) << "somebody new";
}

TEST_F(JourneyTest, AFailedSignInIsToldAndEveryOtherTryGoesOn) {
    using Result = MorvathUtil::AuthResultType;
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    const std::int64_t own = ViewerId();
    const std::pair<Result, const char*> failures[] = {
        {Result::AccessTokenExpired, nullptr},
        {Result(-1), "Signing in failed.\nPlease try again."},
        {Result::AccessTokenPurged, "You have signed in on another device."}};
    Transcript transcript("failed_sign_in");
    for (const auto& [failure, notice] : failures) {
        SCOPED_TRACE(static_cast<int>(failure));
        Start();
        localworld::LocalSdk::Get().thread.FailOnce("refresh", static_cast<std::int32_t>(failure));
        if (notice) {
            EXPECT_TRUE(PlayUntil([notice = notice] { return Driver::Shows(notice); }));
            StepSeconds(0.5);
            transcript.Note(std::to_string(static_cast<int>(failure)));
            EXPECT_EQ(localworld::LocalSdk::Get().accounts.isAuthorized(), failure != Result::AccessTokenPurged)
                << "a token that was taken away is of no use any more";
            EXPECT_TRUE(ReadNotice(notice));
        }
        ASSERT_TRUE(PlayTo("Home"));
        EXPECT_EQ(ViewerId(), own);
    }
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(JourneyTest, AnAnswerWithoutWhatTheWayBackNeedsLeadsToTheTitle) {
    constexpr std::int32_t isHandledByScreens = 21001;
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    for (const char* route : {"player/check", "home/checkmission", "quest/check"}) {
        SCOPED_TRACE(route);
        LeaveBattle(&localworld::Account::quests, {.qID = 10100, .qState = 2});
        Start();
        local.Game().TakeCalls();
        ASSERT_TRUE(PlayUntil([&] { return std::ranges::count(local.Game().TakeCalls(), "player/check") > 0; }));
        local.Game().RefuseOnce(route, isHandledByScreens);
        ASSERT_TRUE(PlayUntil([&] { return IsAt("Title"); }));
        ASSERT_TRUE(PlayTo("Home"));
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            EXPECT_EQ(accounts.ById(ViewerId())->quests[0].qState, 1u) << "it was reported after all";
        });
    }
}

TEST_F(JourneyTest, ARefusedCallLeadsBackToTheTitle) {
    constexpr std::int32_t isHandledByScreens = 21001;  // so there is no dialog that would lead there
    Start();
    local.Game().TakeCalls();
    local.Game().RefuseOnce("version/getcurrent", isHandledByScreens);
    local.Game().RefuseOnce("quest/check", isHandledByScreens);
    ASSERT_TRUE(ReadNotice("Signing in failed."));
    ASSERT_TRUE(ReadNotice("Signing in failed.", "To the title"));
    EXPECT_TRUE(PlayTo("Home"));
    EXPECT_EQ(std::ranges::count(local.Game().TakeCalls(), "player/loginorcreate"), 3) << "once more for each";
}

TEST_F(JourneyTest, AServerThatTellsNoVersionsIsAskedWithPauses) {
    std::ptrdiff_t asked = 0;
    const auto refuse = [&] {
        local.Game().RefuseOnce("version/getcurrentall", 21001);
        return asked += std::ranges::count(local.Game().TakeCalls(), "version/getcurrentall");
    };
    Start();
    ASSERT_TRUE(PlayUntil([&] { return refuse() > 0; }));
    for (int frame = 0; frame < 300; ++frame, refuse()) Step();
    EXPECT_GE(asked, 2);
    EXPECT_LE(asked, 4) << "in five seconds";
    EXPECT_TRUE(PlayTo("Home"));
}

TEST_F(JourneyTest, ANewPlayerWhoseStoriesAreRefusedStillMakesHisCharacter) {
    local.Game().Change([](auto&, localworld::Town& town) { town.hasTutorial = true; });
    local.Game().RefuseOnce("player/check", 21001);
    Start();
    ASSERT_TRUE(ReadNotice("Signing in failed.", "To the title"));
    EXPECT_TRUE(PlayTo("CharacterMaking"));
}

TEST_F(JourneyTest, ATitleWhoseCallFailedBeginsAnew) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    Ostravins::WebApi::WebApiError::JumpToTitle();
    ASSERT_TRUE(PlayUntil([&] { return IsAt("Title"); }));
    local.Game().SetDay(localworld::GameServer::Day::Busy);
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("singleRect/singleButton"); }, 300));
    local.Game().SetDay(localworld::GameServer::Day::Good);
    EXPECT_TRUE(PlayTo("Home"));
}

TEST_F(JourneyTest, WhoeverIsCalledAwayTakesNoPlaceAlong) {
    const auto openPlaces = [] {
        const auto* storage = AssetBundles::AssetBundleManager::VirtualStorage();
        std::vector<std::string> open;
        for (const std::string& name : storage->GetAllAssetBundleNames(true))
            if (name.starts_with("scenes") && storage->IsAssetBundleOpened(name, false)) open.push_back(name);
        return open;
    };
    const auto isCalledAway = [this] {
        Ostravins::WebApi::WebApiError::JumpToTitle();
        const bool isThere = PlayUntil([&] { return IsAt("Title"); });
        StepSeconds(2);
        return isThere;
    };
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    EXPECT_THAT(openPlaces(), testing::ElementsAre("scenes5010100"));
    ASSERT_TRUE(isCalledAway());
    EXPECT_THAT(openPlaces(), testing::IsEmpty());

    ASSERT_TRUE(PlayTo("Home"));
    QuestShortcut::Take(10100);
    ASSERT_TRUE(world.StepUntil([&] { return IsAt("GameBattle") && !openPlaces().empty(); }, 3000));
    ASSERT_TRUE(isCalledAway());
    EXPECT_THAT(openPlaces(), testing::IsEmpty());
    EXPECT_THAT(engine::World::Get().LoadedScenes(), testing::ElementsAre("Title"));
}

TEST_F(JourneyTest, ARoomThatKnowsThePlayerTakesHimBack) {
    const auto answer = AskWorldRoom();
    ASSERT_TRUE(answer);
    answer(true);
    ASSERT_TRUE(PlayTo("GameBattle"));
    EXPECT_EQ(BattleDataContainer::battleType, Ostravins::BattleType::World);
    EXPECT_EQ(BattleDataContainer::QuestId, 1u);
    EXPECT_EQ(BattleDataContainer::WorldRoomNumber, 7u);
    EXPECT_TRUE(BattleDataContainer::IsWorldRecovery && !BattleDataContainer::IsEndByRelayError);
    ASSERT_TRUE(Client() && Client()->IsJoined());
    const auto number = static_cast<std::uint32_t>(Client()->MyActorNr());
    EXPECT_TRUE(Ostravins::Database::ClientDatabase::PartyPlayerGroup()->GetMember(number))
        << "the battle takes the player from here";
}

TEST_F(JourneyTest, ARoomThatFallsSilentIsNotWaitedForForEver) {
    const auto answer = AskWorldRoom();
    ASSERT_TRUE(answer);
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("singleRect/singleButton"); }));
    EXPECT_TRUE(PlayUntil([&] { return IsAt("Title"); }));
}

TEST_F(JourneyTest, ARoomThatCantBeReachedIsToldAndLookedForAgain) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    LeaveBattle(&localworld::Account::worlds, {.wID = 2, .wState = 2, .rNum = 7});
    AppDelegator::Instance()->ConfigInstance()->SaveUnfinishBattle(Ostravins::BattleType::World);
    local.Relay().SetAway(true);
    Start();
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("singleRect/singleButton"); }));
    StepSeconds(0.5);
    Transcript transcript("lost_room");
    transcript.Note("Away");
    EXPECT_EQ(transcript.Changes(), "");
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("singleRect/singleButton"); }));
    ASSERT_TRUE(PlayUntil([&] { return IsAt("Title"); }));
    local.Relay().SetAway(false);
    EXPECT_TRUE(PlayTo("BattleResult"));
}

TEST_F(JourneyTest, AnUnfinishedQuestIsReportedOnTheWayHome) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    LeaveBattle(&localworld::Account::quests, {.qID = 10100, .qState = 2});
    Start();
    ASSERT_TRUE(ReadNotice(BrokenOff));
    ASSERT_TRUE(PlayTo("Home"));
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        EXPECT_EQ(accounts.ById(ViewerId())->quests[0].qState, 1u);
    });
    EXPECT_EQ(BattleDataContainer::QuestId, 0u);
}

TEST_F(JourneyTest, NobodyGoesBackToALesson) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    LeaveBattle(&localworld::Account::worlds, {.wID = ofTheFirstLessons, .wState = 2});
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        accounts.ById(ViewerId())->stories = {{.evID = TutorialManager::tutorialEventId, .steps = 1}};
    });
    Start();
    ASSERT_TRUE(PlayTo("CharacterMaking"));
    EXPECT_EQ(BattleDataContainer::UnfinishBattleType, Ostravins::BattleType::None);
}

TEST_F(JourneyTest, AnUnfinishedWorldBattleWithoutARoomShowsItsResult) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    LeaveBattle(
        &localworld::Account::worlds, {.wID = ofTheFirstLessons, .wState = 2, .rNum = 7, .maps = {5, 6, 7, 8, 9, 10}});
    AppDelegator::Instance()->ConfigInstance()->SaveUnfinishBattle(Ostravins::BattleType::World);
    Start();
    ASSERT_TRUE(PlayTo("BattleResult"));
    EXPECT_EQ(BattleDataContainer::battleType, Ostravins::BattleType::World);
    EXPECT_EQ(BattleDataContainer::WorldRoomNumber, 7u);
    EXPECT_EQ(BattleDataContainer::WorldMapWayData, (std::vector<std::int64_t>{5, 6, 7, 8}));
    EXPECT_TRUE(BattleDataContainer::IsWorldRecovery && BattleDataContainer::IsBackHome);
    EXPECT_FALSE(Client() && Client()->IsJoined()) << "nobody waits for him there";
}

TEST_F(JourneyTest, AWorldBattleThatThisDeviceKnowsNothingOfShowsItsResult) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    LeaveBattle(&localworld::Account::worlds, {.wID = 2, .wState = 2, .rNum = 7});
    Start();
    ASSERT_TRUE(PlayTo("BattleResult"));
    EXPECT_EQ(BattleDataContainer::QuestId, 2u);
    StepSeconds(1);
    EXPECT_FALSE(CommonUI::Instance()->InputMask()->IsMaskActive());
    EXPECT_FALSE(Client() && Client()->IsJoined());
}

TEST_F(JourneyTest, AWorldBattleThatHasEndedMeanwhileIsForgotten) {
    const auto settings = [] { return AppDelegator::Instance()->ConfigInstance(); };
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    LeaveBattle(&localworld::Account::worlds, {.wID = 2, .wState = 2, .rNum = 7});
    settings()->SaveUnfinishBattle(Ostravins::BattleType::World);
    Start();
    local.Game().TakeCalls();
    ASSERT_TRUE(PlayUntil([&] { return std::ranges::count(local.Game().TakeCalls(), "world/check") > 0; }));
    LeaveBattle(&localworld::Account::worlds, {.wID = 2, .wState = 1});
    ASSERT_TRUE(PlayTo("Home"));
    EXPECT_EQ(settings()->UnfinishedBattle(), Ostravins::BattleType::None) << "each start would look for it";
}

}  // namespace
