#include "story/tutorial/AutoTutorial.h"

#include <fmt/format.h>

#include "app/UserDataContainer.h"
#include "framework/CRC32.h"
#include "home/blacksmith/forge/HomeBlacksmithUI.h"
#include "home/missions/HomeMissionList.h"
#include "home/top/HomeBanner.h"
#include "localworld/data/SheetWriter.h"
#include "localworld/game/Account.h"
#include "localworld/game/GameServer.h"
#include "masterdata/Accessor.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableContainer.h"
#include "story/tutorial/TutorialManager.h"
#include "story/tutorial/TutorialSequencer.h"
#include "tests/support/InBattle.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"
#include "webapi/WebApiError.h"

namespace {

using engine::Driver;
using Ostravins::Database::ClientDatabase;

class TutorialTest : public TownTest {
protected:
    using Step = TutorialManager::Step;
    TutorialTest() {
        local.Game().Change([](localworld::Accounts&, localworld::Town& town) { town.hasTutorial = true; });
    }
    /// As the player's own account tells it.
    static Step Reached() {
        TutorialManager::Story story;
        engine::List<TutorialManager::Story> stories;
        ClientDatabase::MyAccount()->GetStories(stories);
        TutorialManager::TryGetStory(stories, TutorialManager::tutorialEventId, story);
        return static_cast<Step>(TutorialManager::GetStep(story));
    }
    testing::AssertionResult PlayToStep(Step step, double seconds = 90) {
        return PlayUntil([=, this] { return Read(), AutoTutorial::Act(), Reached() >= step; }, seconds);
    }
    /// What he is shown, and where he is led.
    void Read() {
        const CommonUI* common = transcript ? CommonUI::Existing() : nullptr;
        if (!common) return;
        const engine::SceneObject* target = common->ButtonFocusGuide()->Target();
        const std::string now = common->IsOpenTips() ? "Tips" : target ? "Focus on " + target->Name() : "";
        if (now == std::exchange(lastRead, now) || now.empty()) return;
        StepSeconds(1);
        SavePicture();
        transcript->Note(now);
        if (Driver::Shows("windowObjRoot/button")) transcript->Write("He reads", {TextsOf("tipsBg")});
    }
    std::optional<Transcript> transcript;
    std::string lastRead;
    /// The next run of the program, with what the steps before have brought.
    void StartAt(Step step, std::uint32_t level = 1, std::uint32_t job = 110100) {
        Start();
        ASSERT_TRUE(PlayTo("Downloading"));
        local.Game().Change([=](localworld::Accounts& accounts, auto&) {
            localworld::Account& player = *accounts.All()[0];
            player.stories = {{.evID = 100, .steps = (1u << static_cast<int>(step)) - 1}};
            player.jobs[0].jLV = level;
            player.user.jID = job;
        });
        Start();
    }
};

TEST(TutorialProgressTest, IsTheFirstStepThatWasNotRead) {
    const struct {
        std::uint32_t steps, next;
        bool isFinished;
    } cases[] = {{0x3F, 6, false}, {0x1FFF, 13, false}, {0x3FFF, 14, true}, {0xFFFF, 16, true}};
    for (const auto& [steps, next, isFinished] : cases) {
        const TutorialManager::Story story{.evID = 100, .steps = steps};
        EXPECT_EQ(TutorialManager::GetStep(story), next);
        EXPECT_EQ(TutorialManager::IsFinishTutorial({story}), isFinished) << next;
    }
    EXPECT_FALSE(TutorialManager::IsFinishTutorial({{.evID = 200, .steps = 0x3FFF}}));
}

/// Plays a list of its own.
class ListPlayer : public TutorialSequencer {
public:
    explicit ListPlayer(std::string_view rows) {
        using Row = Ostravins::Master::TutorialSequence;
        accessor = std::make_shared<Rows>(localworld::MakeSheet(Row::Table(), Row::Table().name, rows));
        Init();
    }
};

TEST(TutorialListTest, AnEventCountsOnlyWhileItIsWaitedFor) {
    constexpr std::uint32_t opened = Tavro::NameId("InitializeUI"), other = Tavro::NameId("ActivateUI");
    UserDataContainer& flags = *UserDataContainer::New();
    ListPlayer list(R"([
        {"ID": 0, "Command": "SetParam", "ArgCrc": "SkipNews", "ArgUint": 1},
        {"ID": 1, "Command": "WaitEvent", "ArgCrc": "InitializeUI"},
        {"ID": 2, "Command": "SetParam", "ArgCrc": "SkipNews", "ArgUint": 0},
        {"ID": 4, "Command": "SetParam", "ArgCrc": "SkipNews", "ArgUint": 1}])");
    list.OnLogicEvent(opened);
    list.Start(3);
    for (int i = 0; i < 10; ++i) list.UpdateLogic();
    EXPECT_TRUE(flags.IsSkipNews()) << "it came too early";
    list.OnLogicEvent(other);
    list.UpdateLogic();
    EXPECT_TRUE(flags.IsSkipNews());
    list.OnLogicEvent(other);
    list.OnLogicEvent(opened);
    list.UpdateLogic();
    EXPECT_FALSE(flags.IsSkipNews());
    EXPECT_TRUE(list.IsEndSequence()) << "a gap ends the list";
    UserDataContainer::New();
}

TEST_F(TownTest, AStepIsLeftOutWhoseThingThePlayerHasNot) {
    isToldAll = false;
    ASSERT_TRUE(ToTown());
    UserDataContainer& flags = *UserDataContainer::Instance();
    const auto begin = [&flags](const char* condition, int potions) {
        flags.SetIsSkipNews(false), flags.SetisGuideWorldMode(false);
        ListPlayer list(fmt::format(R"([
            {{"ID": 0, "Command": "RestartPoint", "ArgUint": 20, "ArgCrc": "{}", "ArgUint2": 10010001, "ArgInt": {}}},
            {{"ID": 1, "Command": "SetParam", "ArgCrc": "SkipNews", "ArgUint": 1}},
            {{"ID": 3, "Command": "RestartPoint", "ArgUint": 21, "ArgCrc": "None"}},
            {{"ID": 4, "Command": "SetParam", "ArgCrc": "GuideWorldMode", "ArgUint": 1}}])",
                                    condition, potions));
        list.SetTutorialManager(TutorialManager::Instance());
        list.Start(20);
        return flags.IsSkipNews() ? "played" : flags.isGuideWorldMode() ? "left out" : "lost";
    };
    EXPECT_STREQ(begin("HaveItem", 1), "played");
    EXPECT_STREQ(begin("HaveItem", -1), "played") << "however many there are";
    EXPECT_STREQ(begin("HaveItem", 999), "left out");
    EXPECT_STREQ(begin("Drank", 1), "played");
    ClientDatabase::MyAccount()->SetLimitedEffects({{.leID = 1}});
    EXPECT_STREQ(begin("Drank", 1), "left out") << "he knows it already";
    flags.ResetTutorial();
    engine::Destroy(TutorialManager::Instance()->Object());
}

TEST_F(TutorialTest, ANewPlayerIsLedFromTheNameToTheFirstBattle) {
    Start();
    ASSERT_TRUE(PlayToStep(Step::CharacterMaking));
    const auto chooses = [] { return Driver::Shows("jobSelect/okButton"); };
    ASSERT_TRUE(PlayUntil([&] { return chooses() || (AutoTutorial::Act(), false); }, 60));
    StepSeconds(2);
    EXPECT_TRUE(chooses()) << "his looks are his own choice";
    ASSERT_TRUE(PlayToStep(Step::BattleStartAnnounce));
    ASSERT_TRUE(PlayToStep(Step::WorldBattle1));
    ASSERT_TRUE(PlayTo("GameBattle"));
}

TEST_F(TutorialTest, GoesOnAfterAReturnToTheTitle) {
    Start();
    ASSERT_TRUE(PlayToStep(Step::CharacterMaking));
    ASSERT_TRUE(PlayTo("Adventure"));
    Ostravins::WebApi::WebApiError::JumpToTitle();
    ASSERT_TRUE(PlayTo("Title"));
    StepSeconds(1);
    EXPECT_TRUE(IsAt("Title")) << "the former run leads nowhere any more";
    ASSERT_TRUE(PlayToStep(Step::BattleStartAnnounce));
}

TEST_F(TutorialTest, AHintThatWasTakenAwayComesAgain) {
    const auto playToHint = [this] {
        return PlayUntil([] { return Driver::Shows("windowObjRoot/button") || (AutoTutorial::Act(), false); }, 90);
    };
    StartAt(Step::Gacha);
    ASSERT_TRUE(playToHint());
    Ostravins::WebApi::WebApiError::JumpToTitle();
    ASSERT_TRUE(PlayTo("Title"));
    EXPECT_FALSE(Driver::Shows("windowObjRoot/button"));
    EXPECT_TRUE(playToHint());
    StepSeconds(0.5);
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("windowObjRoot/button")) << "the back key closes it, though he is led";
}

TEST_F(TutorialTest, TheFirstDrawAndTheFirstBladeComeInTheTown) {
    constexpr std::uint32_t mage = 210100;  // who has only one staff at first
    StartAt(Step::Gacha, 1, mage);
    KeepLedger("first_draw", Ledger::SignIn::Told);
    transcript.emplace("first_draw");
    ASSERT_TRUE(PlayToStep(Step::Equip));
    ASSERT_TRUE(PlayToStep(Step::GuildToWorldSelect));
    EXPECT_EQ(transcript->Changes(), "");
}

TEST_F(TutorialTest, WhoIsRefusedTheFirstDrawAsksAgainUnlessHisSessionIsOver) {
    constexpr int isSessionOver = 20002, isHandledByScreens = 21001;
    StartAt(Step::Gacha);
    local.Game().RefuseOnce("gacha/check", isSessionOver);
    ASSERT_TRUE(ReadNotice("You are no longer signed in."));
    ASSERT_TRUE(PlayTo("Title"));
    local.Game().RefuseOnce("gacha/check", isHandledByScreens);
    ASSERT_TRUE(ReadNotice("Not available"));
    EXPECT_TRUE(PlayToStep(Step::Equip));
}

TEST_F(TutorialTest, OneRefusedCallCostsNobodyHisLesson) {
    constexpr int isHandledByScreens = 21001;
    StartAt(Step::Gacha);
    ASSERT_TRUE(PlayTo("Downloading"));
    ASSERT_TRUE(PlayUntil([this] { return !IsAt("Downloading"); }));
    local.Game().RefuseOnce("player/check", isHandledByScreens);  // what he owns, before the lessons of the town
    ASSERT_TRUE(ReadNotice("The connection was lost."));
    EXPECT_TRUE(PlayTo("Title"));
    EXPECT_EQ(Reached(), Step::Gacha);
}

TEST_F(TutorialTest, WhoHasSeenAWorldIsAskedToVisitOneOnceMore) {
    StartAt(Step::GuildToWorldSelect, 6);
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        for (auto& world : accounts.All()[0]->worlds) world.starts = 1;
    });
    ASSERT_TRUE(PlayUntil([this] { return IsAt("Home") || (AutoTutorial::Act(), false); }));
    home = world.Find<SceneHome>();
    ASSERT_TRUE(CloseNotices());
    EXPECT_TRUE(Driver::Shows("Visit a world once more"));
}

TEST_F(TutorialTest, WhoGrewInTheWorldMeetsTheSmithWhoseLessonOpensTheQuests) {
    StartAt(Step::GuildToWorldSelect, 3);
    transcript.emplace("first_forging");
    ASSERT_TRUE(PlayToStep(Step::BlackSmith));
    ASSERT_TRUE(PlayToStep(Step::CheckJobLv6));
    EXPECT_EQ(transcript->Changes(), "");
    ASSERT_TRUE(PlayToStep(Step::CheckFristQuestClear)) << "he need not grow any further";
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("messageDialogRect"); }));
    EXPECT_EQ(TextsOf("messageDialogRect"), "New! | Now open: / Quests | OK");
    home = world.Find<SceneHome>();
    ASSERT_TRUE(PressAndWait("OK"));
    ASSERT_TRUE(CloseNotices());
    home->ToMissionList();
    ASSERT_TRUE(Settle<HomeMissionListCtrl>());
    ASSERT_TRUE(PressAndWait("Power up equipment"));
    ASSERT_TRUE(Press("Go there"));
    EXPECT_TRUE(Settle<HomeBlackSmithTopCtrl>()) << "he is open";
}

TEST_F(TutorialTest, WhoStillHasToGrowReadsWhatOpensEachPlace) {
    StartAt(Step::CheckJobLv3, 2);
    ASSERT_TRUE(PlayUntil([this] { return IsAt("Home") || (AutoTutorial::Act(), false); }));
    home = world.Find<SceneHome>();
    ASSERT_TRUE(CloseNotices());
    std::string told;
    for (const char* button : {"questButton", "toTemple", "footer/toFriend"}) {
        ASSERT_TRUE(PressAndWait(button));
        told += TextsOf("messageDialogRect") + "; ";
        ASSERT_TRUE(PressAndWait("OK"));
    }
    EXPECT_EQ(told,
              "Quests | Reach job level 3 | OK; The temple | Clear your first quest | OK; The shop | Clear your first "
              "quest | OK; ");
    for (const char* lock : {"questLockImageObj", "blacksmithLockImage", "templeLockImage", "shopLockImage"})
        EXPECT_TRUE(Driver::Shows(lock)) << lock;
    auto* banners = world.Find<HomeBanner>();
    ASSERT_TRUE(banners);
    told.clear();
    for (const std::uint32_t banner : {3, 4, 8, 10, 16}) {
        Ostravins::Master::BannerData row;
        ASSERT_TRUE(home->TableContainer()->Find(banner, row));
        banners->OnHome(row);
        StepSeconds(1);
        ASSERT_TRUE(Driver::Shows("messageDialogRect")) << banner << " leads past a lock";
        told += TextsOf("messageDialogRect") + "; ";
        ASSERT_TRUE(PressAndWait("OK"));
    }
    EXPECT_EQ(told,
              "Quests | Reach job level 3 | OK; Quests | Reach job level 3 | OK; The temple | Clear your first quest | "
              "OK; The shop | Clear your first quest | OK; The shop | Clear your first quest | OK; ");
    home->ToMissionList();
    ASSERT_TRUE(Settle<HomeMissionListCtrl>());
    for (const char* step : {"Win your first quest", "Go there"}) ASSERT_TRUE(PressAndWait(step));
    EXPECT_TRUE(Driver::Shows("Reach job level 3"));
    for (const char* step : {"OK", "Back", "Power up equipment"}) ASSERT_TRUE(PressAndWait(step));
    ASSERT_TRUE(PressAndWait("Go there"));
    EXPECT_EQ(TextsOf("messageDialogRect"), "The blacksmith | Reach job level 3 | OK");
}

TEST_F(TutorialTest, TheLevelThatIsAskedForIsAGoalOfTheBattle) {
    StartAt(Step::GuildToWorldSelect, 2);
    local.Game().Change([](localworld::Accounts& accounts, auto&) { accounts.All()[0]->jobs[0].jExp = 299; });
    std::string goals;
    ASSERT_TRUE(PlayUntil(
        [&] {
            if (Driver::Shows("BattleMissionUI")) {
                const std::string now = TextsOf("BattleMissionUI") + "; ";
                if (!goals.ends_with(now)) goals += now;
            }
            return AutoTutorial::Act(), Reached() >= Step::BlackSmith;
        },
        200));
    EXPECT_EQ(goals, "Reach job level 3 | 2/3; 3/3; 0/3; ");
}

TEST_F(TutorialTest, TheWayToTheWorldsIsPointedOutWheneverTheHallIsFree) {
    StartAt(Step::GuildToWorldSelect);
    const auto isLed = [] { return Driver::Shows("focusObj"); };
    ASSERT_TRUE(PlayUntil([&] { return isLed() || (AutoTutorial::Act(), false); }, 90));
    home = world.Find<SceneHome>();
    StepSeconds(1);
    ASSERT_TRUE(Until([this] {
        return !CommonUI::Instance()->IsOpenTips() || (Driver::Press("windowObjRoot/button"), StepSeconds(0.5), false);
    }));
    constexpr const char *view = "charaTapModeTriggerButton", *news = "newsButton",
                         *close = "HomeAnnounce/bg/closeButton";
    for (const auto& [opener, closer] : {std::pair(news, close), {view, view}}) {
        ASSERT_TRUE(PressAndWait(opener));
        EXPECT_FALSE(isLed()) << opener;
        ASSERT_TRUE(Press(closer));
        EXPECT_TRUE(Until(isLed, 3)) << opener;
    }
    Ostravins::WebApi::WebApiError::GoTitle();
    ASSERT_TRUE(PlayTo("Title"));
    EXPECT_FALSE(isLed());
    EXPECT_TRUE(PlayUntil([&] { return isLed() || (AutoTutorial::Act(), false); }, 90)) << "on his way back";
}

TEST_F(TutorialTest, TheFirstQuestOpensTheRestOfTheTown) {
    StartAt(Step::CheckFristQuestClear, 20);
    ASSERT_TRUE(PlayUntil(
        [this] {
            if (Reached() == Step::End) return true;
            if (IsAt("GameBattle")) InBattle::FightBoss();
            else AutoTutorial::Act();
            return false;
        },
        300));
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("messageDialogRect"); }));
    EXPECT_EQ(TextsOf("messageDialogRect"),
              "New! | Now open: / The temple / The shop / Sub-equipment / Mixing items / Skill runes | OK");
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("OK"); }, 5));
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("templeLockImage") || Driver::Shows("shopLockImage"));
}

TEST_F(TutorialTest, TheLastStepLeavesThePlayerFree) {
    StartAt(Step::LastStep, 4);
    ASSERT_TRUE(PlayToStep(Step::End));
    ASSERT_TRUE(PlayUntil([] { return AutoTutorial::Act(), !UserDataContainer::Instance()->IsTutorialPlaying(); }));
    home = world.Find<SceneHome>();
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("footer/toFriend")) << "the shop is open";
    EXPECT_TRUE(PlayTo("Adventure")) << "its clerk greets who comes for the first time";
}

TEST_F(TutorialTest, WhoSkipsItOnlyMakesACharacter) {
    KeepLedger("new_player", Ledger::SignIn::Told);
    Start();
    UserDataContainer::Instance()->SetIsSkipTutorial(true);
    const auto isFree = [] { return AutoTutorial::Act(), !UserDataContainer::Instance()->IsTutorialPlaying(); };
    EXPECT_TRUE(PlayTo("CharacterMaking"));
    EXPECT_TRUE(PlayUntil(isFree));
    UserDataContainer::Instance()->SetIsSkipTutorial(false);
    EXPECT_EQ(Reached(), Step::End);
    EXPECT_TRUE(PlayTo("Home"));
    Ostravins::WebApi::Container::UserMain user;
    ClientDatabase::MyAccount()->GetUserMain(user);
    EXPECT_EQ(user.uName, "Robin");
}

}  // namespace
