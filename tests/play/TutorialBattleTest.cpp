#include <fmt/format.h>

#include "app/UserDataContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/BattleGuideArrow.h"
#include "battle/players/Player.h"
#include "battle/scene/AutoFight.h"
#include "battle/scene/BattleSceneManager.h"
#include "localworld/data/SheetWriter.h"
#include "localworld/game/GameServer.h"
#include "localworld/relay/RelayServer.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/MasterManager.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableDefines.h"
#include "story/daily/DailyMissionManager.h"
#include "story/tutorial/AutoTutorial.h"
#include "story/tutorial/TutorialManager.h"
#include "story/tutorial/world/TutorialWorldSequencer.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Transcript.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"
#include "webapi/WebApiError.h"

namespace {

using engine::Driver;
using TutorialStep = TutorialManager::Step;

/// A new player who has a name and a face, and has not seen the town yet.
class TutorialBattleTest : public BattleTest {
protected:
    testing::AssertionResult BeginAt(TutorialStep step, std::string_view scene = "GameBattle",
                                     std::uint32_t level = 1) {
        Start();
        if (auto there = PlayTo("Downloading"); !there) return there;
        local.Game().Change([=](localworld::Accounts& accounts, auto&) {
            localworld::Account& player = *accounts.All()[0];
            player.stories = std::vector<TutorialManager::Story>{
                {.evID = TutorialManager::tutorialEventId, .steps = (1u << static_cast<int>(step)) - 1}};
            player.jobs[0].jLV = level;
            accounts.Save(player);
        });
        Start();
        return PlayTo(scene);
    }
    /// What a player does who is told what to do.
    void Obey() {
        Read();
        if (!AutoTutorial::Act() && !Driver::Press("OK") && Battle()) AutoFight::Act(*Battle());
    }
    bool IsRead(TutorialStep step) {
        bool isRead = false;
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            isRead = accounts.All()[0]->stories.front().steps >> static_cast<int>(step) & 1;
        });
        return isRead;
    }
    /// The game server has heard that the step is done.
    testing::AssertionResult ObeyUntilRead(TutorialStep step) {
        return PlayUntil([=, this] { return Obey(), IsRead(step); }, 240);
    }
    /// What he is shown, where he is led, and what he may press.
    void Read() {
        const CommonUI* common = transcript ? CommonUI::Existing() : nullptr;
        if (!common || !Own()) return;
        const auto* arrow = world.Find<BattleGuideArrow>();
        led = arrow ? led + 1 : 0;
        if (led == 2) {  // it has turned
            const engine::Vec3 way = arrow->Object()->Forward();
            transcript->Write("An arrow leads him", {fmt::format("to ({:.1f}, {:.1f})", way.x, way.z)});
        }
        const engine::SceneObject* target = common->ButtonFocusGuide()->Target();
        const std::string now = common->IsOpenTips() ? "Tips" : target ? "Focus on " + target->Name() : "He is free";
        if (now == std::exchange(lastRead, now)) return;
        StepSeconds(1);
        transcript->Note(now);
        if (common->IsOpenTips()) transcript->Write("He reads", {TextsOf("tipsBg")});
    }
    std::optional<Transcript> transcript;
    std::string lastRead;
    int led = 0;  // since when an arrow leads him
};

TEST_F(TutorialBattleTest, LeadsThroughTheFirstBattleIntoTheNext) {
    ASSERT_TRUE(BeginAt(TutorialStep::WorldBattle1));
    transcript.emplace("first_fight");
    EXPECT_TRUE(ObeyUntilRead(TutorialStep::WorldBattle1));
    for (int second = 1; IsAt("GameBattle") && second < 20; ++second) {
        StepSeconds(1);
        transcript->NoteNews("It is done since " + std::to_string(second) + " s");
    }
    EXPECT_TRUE(PlayTo("BattleResult"));
    EXPECT_TRUE(PlayTo("GameBattle"));
    EXPECT_TRUE(ObeyUntilRead(TutorialStep::WorldBattle2));
    EXPECT_EQ(transcript->Changes(), "");
}

TEST_F(TutorialBattleTest, TheLastOneLeadsToTheTown) {
    ASSERT_TRUE(BeginAt(TutorialStep::WorldBattle3));
    KeepLedger("last_lesson", Ledger::SignIn::Told);
    transcript.emplace("last_fight");
    EXPECT_TRUE(ObeyUntilRead(TutorialStep::WorldBattle3));
    EXPECT_EQ(transcript->Changes(), "");
    EXPECT_TRUE(PlayTo("Home"));
    EXPECT_FALSE(UserDataContainer::Instance()->IsTutorialBattle());
}

/// By a code that screens usually explain themselves.
TEST_F(TutorialBattleTest, ARefusedStartLeadsBackToTheTitle) {
    using Ostravins::WebApi::WebApiError;
    const auto code = WebApiError::GetSupportedErrorCode(WebApiError::Supported::NotQuestRelease);
    local.Game().RefuseOnce("world/start", static_cast<std::int32_t>(code));
    ASSERT_TRUE(BeginAt(TutorialStep::WorldBattle1, "Connect"));
    ASSERT_TRUE(ReadNotice("Connection lost"));
    EXPECT_TRUE(PlayTo("Title"));
}

TEST_F(TutorialBattleTest, ABattleThatWasLeftBeginsAnewAtTheNextStart) {
    const auto isTold = [] { return Driver::Shows("Walking"); };
    ASSERT_TRUE(BeginAt(TutorialStep::WorldBattle1));
    ASSERT_TRUE(PlayUntil(isTold));
    Start();
    EXPECT_TRUE(PlayUntil(isTold));
}

TEST_F(TutorialBattleTest, ABattleBetweenTheLessonsGoesOnAtTheNextStart) {
    ASSERT_TRUE(BeginAt(TutorialStep::CheckJobLv3, "Home", 2));
    ASSERT_TRUE(PlayToWorld(1));
    Start();
    EXPECT_TRUE(PlayTo("GameBattle"));
}

TEST_F(TutorialBattleTest, AFirstQuestIsWonAlsoIfTheProgramEndsBeforeItsResult) {
    constexpr TutorialStep first = TutorialStep::CheckFristQuestClear;
    ASSERT_TRUE(BeginAt(first, "Home", 20));
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    Own()->IncrInvincibleCount();
    const std::uint32_t boss = Boss();
    ASSERT_TRUE(PlayUntil([&] { return !Strike(boss); }, 120));
    StepSeconds(2);
    Start();
    EXPECT_TRUE(PlayUntil([&] { return IsRead(first); }));
}

TEST_F(TutorialBattleTest, ALostConnectionLeadsToTheTitle) {
    ASSERT_TRUE(BeginAt(TutorialStep::WorldBattle1));
    ASSERT_TRUE(PlayUntil([] { return AutoTutorial::Act(), Driver::Shows("Beat the slimes"); }));
    local.Relay().SetAway(true);
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("To the title"); }));
    local.Relay().SetAway(false);
    ASSERT_TRUE(ReadNotice("The connection was lost."));
    EXPECT_TRUE(PlayUntil([this] { return IsAt("Title"); }, 10));
}

TEST_F(TutorialBattleTest, WhoFallsGetsUpAgainForNothing) {
    ASSERT_TRUE(BeginAt(TutorialStep::WorldBattle1));
    ASSERT_TRUE(PlayUntil([] { return AutoTutorial::Act(), Own() && Driver::Shows("Beat the slimes"); }));
    ASSERT_TRUE(FallUntil([] { return Driver::Shows("You get up again for free this time."); }));
    EXPECT_TRUE(PlayUntil([] { return !Own()->IsDead() || (AutoTutorial::Act(), false); }));
    for (int times = 0; times < 2; ++times) {  // the first may close a hint
        Driver::Back();
        StepSeconds(0.5);
        EXPECT_FALSE(Battle()->BattleUI()->IsOpenBattleMenu()) << "nobody leaves the first fights";
    }
}

TEST_F(TutorialBattleTest, AGapInTheScriptHoldsNobodyUp) {
    using Row = Ostravins::Master::TutorialWorldSequence;
    constexpr std::uint32_t sheet = Ostravins::TableDefines::TutorialWorldSequenceCrc32;
    ASSERT_TRUE(PlayToWorld(2));
    auto* sheets = Quon::MasterManager::Instance()->Current();
    sheets->UnregisterAccessor(sheet);
    sheets->RegisterAccessor(
        sheet, std::make_shared<Quon::BinarySheet::Accessor<Row>>(localworld::MakeSheet(
                   Row::Table(), Row::Table().name, R"([{"ID": 0, "Command": 13}, {"ID": 3, "Command": 127}])")));
    TutorialWorldSequencer script;
    script.Init();
    script.SetBattleSceneManager(Battle());
    script.Start(0);
    EXPECT_TRUE(PlayUntil([&] { return script.UpdateLogic(), !Battle(); }, 20));
}

TEST_F(TutorialBattleTest, WhoeverHasDoneALessonGoesOnByHimself) {
    ASSERT_TRUE(PlayToWorld(2));
    const auto mission = std::make_shared<DailyMissionManager::DailyMissionData>();
    mission->Setup({.missionId = 5, .clearAmount = 1, .missionName = "Beat the slimes"});
    Battle()->DailyMissionManager()->SetTutorialMission({mission});
    bool isClosed = false;
    Battle()->DailyMissionManager()->ClearMission(5, engine::Bind(Battle(), [&] { isClosed = true; }), true);
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Tutorial mission"); }, 5));
    EXPECT_FALSE(isClosed);
    EXPECT_TRUE(PlayUntil([&] { return isClosed; }, 5)) << "enemies don't wait until he has pressed something";
}

TEST_F(TutorialBattleTest, AHintLiesOverTheBattleUntilItIsRead) {
    ASSERT_TRUE(PlayToWorld(2));
    TutorialWorldSequencer script;
    script.Init();
    script.SetBattleSceneManager(Battle());
    script.CreateMissionPopup(*engine::Resources::Load<engine::Template>("UI/Home/TutorialMissionPopup"));
    const auto isShown = [] { return Driver::Shows("TutorialMissionPopup/windowRoot"); };
    EXPECT_FALSE(isShown());
    script.RunGuideDialog(14, 0);
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("The menu"); }));
    StepSeconds(0.3);  // it comes with an animation
    EXPECT_TRUE(Driver::Press("TutorialMissionPopup/windowRoot/button"));
    EXPECT_FALSE(isShown());
}

}  // namespace
