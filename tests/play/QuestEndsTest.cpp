#include <algorithm>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/scene/AutoFight.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleExit.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Canvas.h"
#include "framework/TimeBase.h"
#include "home/quest/QuestShortcut.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/Routes.h"
#include "localworld/relay/RelayServer.h"
#include "tests/support/BattleTest.h"
#include "tests/support/RoomWords.h"
#include "tests/support/Senses.h"
#include "tests/support/Transcript.h"
#include "tests/support/Witness.h"
#include "webapi/ClientDatabase.h"
#include "webapi/PlayerRecords.h"

namespace {

using namespace Ostravins;
using engine::Driver;

/// Ways out of a battle that nobody has won.
class QuestEndsTest : public BattleTest {
protected:
    testing::AssertionResult Press(std::string_view name) {
        StepSeconds(0.5);
        return PlayUntil([name] { return Driver::Press(name); }, 5)
               << "\nnobody could press " << name << "\n"
               << Driver::Describe();
    }
    localworld::Account Player() {
        localworld::Account copy;
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            copy = *accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID());
        });
        return copy;
    }
    testing::AssertionResult LeafHome() {
        return PlayUntil([this] {
            if (IsAt("BattleResult")) AutoFight::LeafOn();
            return IsAt("Home");
        });
    }
    static bool IsAsked() { return Driver::Shows("Use crystals"); }
    /// His line breaks as he pays, for so long that the battle is left.
    void PayWithoutLine(localworld::GameServer::Day day) {
        ASSERT_TRUE(Press("Use crystals"));
        StepSeconds(0.5);
        local.Relay().SetAway(true);
        local.Game().SetDay(day);
        ASSERT_TRUE(Press("Yes"));
        for (int i = 0; i < 40; ++i) StepSeconds(0.5), Driver::Press("singleRect/singleButton");
        local.Relay().SetAway(false);
        local.Game().SetDay(localworld::GameServer::Day::Good);
    }
    /// Each fight's banner waits for a tap.
    testing::AssertionResult ReadBanner(const char* words) {
        if (auto shown = PlayUntil([words] { return Driver::Shows(words); }, 10); !shown) return shown;
        if (auto asked = PlayUntil([] { return Driver::Shows("tapToNextText"); }, 5); !asked) return asked;
        if (auto read = Press("battleUI/screenBtn"); !read) return read;
        if (Driver::Press("battleUI/screenBtn")) return testing::AssertionFailure() << "it asks again";
        return PlayUntil([this] { return IsAt("BattleResult"); }, 20);
    }
};

TEST_F(QuestEndsTest, TheTimeRunsOutWithWarnings) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    const auto left = [this](double seconds) {
        Battle()->BattleUI()->SetTimer(
            AppDelegator::Instance()->ServerTime() + static_cast<std::int64_t>(seconds * engine::TicksPerSecond));
        StepSeconds(0.1);
        const auto* large = Driver::Find("countDownTimeText");
        return (large ? large : Driver::Find("digitTimeText"))->Get<engine::Text>()->PlainText();
    };
    EXPECT_TRUE(Driver::Find("digitTimeText")->Get<engine::Text>()->PlainText().starts_with("14:5"));
    EXPECT_EQ(left(302.5), "05:03");
    EXPECT_FALSE(Driver::Shows("warningAnim"));
    EXPECT_EQ(left(299.5), "05:00");
    EXPECT_TRUE(Driver::Shows("warningAnim"));
    const auto* digits = Driver::Find("digitTimeText")->Get<engine::Text>();
    EXPECT_NE(digits->GetColor(), engine::White) << "it blinks";
    StepSeconds(2);
    EXPECT_EQ(digits->GetColor(), engine::White);
    EXPECT_EQ(left(179.5), "03:00");
    EXPECT_NE(digits->GetColor(), engine::White) << "once more";
    EXPECT_EQ(left(61.5), "01:02");
    EXPECT_EQ(left(59.5), "60");
    EXPECT_FALSE(Driver::Shows("digitTimeText"));
    constexpr std::uint32_t tick = 1600990;
    Ears ears;
    std::vector<std::uint32_t> heard;
    EXPECT_EQ(left(7.5), "8");
    for (int i = 0; i < 20; ++i, StepSeconds(0.1)) std::ranges::copy(ears.Listen(), std::back_inserter(heard));
    EXPECT_EQ(std::ranges::count(heard, tick), 3) << "the eighth, the seventh and the sixth last";
    Witness witness(*Own());
    GameResultElementSocketType over;
    over.Result = BattleResultType::TimeUp;
    RoomSays(*Battle(), over);
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Faint; }, 3));
    EXPECT_FALSE(Driver::Shows("countDownTimeText"));
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(), "Faint; sounds 1600980");
    EXPECT_TRUE(Own()->IsInvincible()) << "it is over for him";
    EXPECT_EQ(Music(), "3500160") << "the defeat's";
    ASSERT_TRUE(ReadBanner("Time up"));
    EXPECT_FALSE(BattleDataContainer::IsClear || BattleDataContainer::IsRetire);
    EXPECT_TRUE(LeafHome());
    StepSeconds(1);
    EXPECT_EQ(Music(), "3100020") << "the town's";
    EXPECT_EQ(Player().quests[0].clears, 0u);
}

TEST_F(QuestEndsTest, WhoGivesUpIsAskedFirst) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    for (const char* button : {"menuButton", "questOptionBtn", "BattleOptionWindow/bgRect/closeBtn"})
        ASSERT_TRUE(Press(button));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("retireBtn"); }, 3)) << "the options lead back";
    for (const char* button : {"retireBtn", "noButton"}) ASSERT_TRUE(Press(button));
    StepSeconds(1);
    EXPECT_EQ(Own()->CurState(), ::Player::State::Idle);
    EXPECT_FALSE(Battle()->BattleUI()->IsOpenBattleMenu());
    Witness witness(*Own());
    for (const char* button : {"menuButton", "retireBtn", "yesButton"}) ASSERT_TRUE(Press(button));
    EXPECT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Faint; }, 1));
    EXPECT_EQ(witness.Tell(), "Faint");
    EXPECT_TRUE(PlayUntil([] { return Music() == "18"; }, 1)) << "the fight's has gone";
    ASSERT_TRUE(ReadBanner("Another day, perhaps."));
    EXPECT_TRUE(BattleDataContainer::IsRetire);
    EXPECT_FALSE(BattleDataContainer::IsClear);
    EXPECT_TRUE(LeafHome());
    EXPECT_EQ(AppDelegator::Instance()->ConfigInstance()->UnfinishedBattle(), BattleType::None) << "it is over";
    StepSeconds(1);
    EXPECT_EQ(Music(), "3100020") << "the town's";
    EXPECT_EQ(Player().quests[0].clears, 0u);
    QuestShortcut::Take(firstQuest);
    ASSERT_TRUE(PlayUntil([] { return Own() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; }));
    EXPECT_FALSE(BattleDataContainer::IsRetire) << "he tries again";
}

TEST_F(QuestEndsTest, WhoGivesUpAsItIsWonReadsOnAndGoesHome) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Battle()->BattleExit()->CallbackPushRetire();
    Battle()->SetBattleResult(Ostravins::BattleResultType::Win, 0);
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Tap to continue"); }, 20));
    EXPECT_TRUE(PlayUntil([this] { return IsAt("BattleResult") || (Driver::Press("battleUI/tapAction"), false); }, 20));
    EXPECT_TRUE(LeafHome());
}

TEST_F(QuestEndsTest, InTheWorldCrystalsRaiseWhereOneLies) {
    ASSERT_TRUE(PlayToWorld(2));
    const std::uint32_t before = Player().gems.Total();
    Own()->SetPosition({30, 0, -60});
    ASSERT_TRUE(FallUntil([] { return Driver::Shows("Use crystals"); }));
    const engine::Vec3 place = Own()->Position();
    const Config& options = *AppDelegator::Instance()->ConfigInstance();
    EXPECT_EQ(options.RootBgmVolume(), 0.5f) << "the music mourns";
    EXPECT_TRUE(Driver::Shows("Revive here for 10 crystals?")) << Driver::Describe();
    Witness witness(*Own());
    StepSeconds(1);
    Transcript transcript("continue");
    transcript.Note("Fallen in the world");
    ASSERT_TRUE(Press("Use crystals"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Really revive here?"); }, 2));
    StepSeconds(1);
    transcript.Note("Use crystals");
    EXPECT_EQ(transcript.Changes(), "");
    ASSERT_TRUE(Press("Yes"));
    EXPECT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Revive; }, 10));
    EXPECT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 2)) << "sooner than at home";
    EXPECT_EQ(witness.Tell(), "Revive, Idle; shines 752, 757...");
    EXPECT_LT(engine::Distance(Own()->Position(), place), 2);
    EXPECT_GT(Own()->ActorParameter()->Hp, 0);
    EXPECT_EQ(options.RootBgmVolume(), 1);
    AppDelegator* app = AppDelegator::Instance();
    app->UpdateAPITime(static_cast<std::uint32_t>(Quon::TimeBase::GetUnixTimeFromDateTime(app->ServerTime())) + 60);
    StepSeconds(0.5);
    EXPECT_TRUE(Own()->IsInvincible()) << "also when the device's clock is put right";
    EXPECT_EQ(Player().gems.Total(), before - 10);
    EXPECT_TRUE(KnowsWhatHeOwns());
}

TEST_F(QuestEndsTest, WhoHasPaidForHisLifeInTheWorldStandsWhenHisLineIsBack) {
    ASSERT_TRUE(PlayToWorld(2));
    BattleDataContainer::UnfinishBattleType = BattleType::World;  // as who comes through the lobby has it
    Own()->SetPosition({30, 0, -60});
    ASSERT_TRUE(FallUntil(IsAsked));
    const std::uint32_t before = Player().gems.Total();
    PayWithoutLine(localworld::GameServer::Day::Good);
    ASSERT_TRUE(PlayUntil(
        [] {
            Driver::Press("singleRect/singleButton");
            return Battle() && Own() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate;
        },
        90));
    StepSeconds(5);
    EXPECT_TRUE(!Own()->IsDead() || Player().gems.Total() == before) << "he would pay twice";
}

TEST_F(QuestEndsTest, NobodyPaysForAQuestThatHasEnded) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Battle()->SetPartyLife(0);
    ASSERT_TRUE(FallUntil(IsAsked));
    const std::uint32_t before = Player().gems.Total();
    PayWithoutLine(localworld::GameServer::Day::Silent);
    ASSERT_TRUE(LeafHome());
    StepSeconds(3);
    EXPECT_EQ(Player().gems.Total(), before);
}

TEST_F(QuestEndsTest, WhoHasFallenThinksItOver) {
    Transcript transcript("fallen");
    const auto answer = [&](const std::vector<const char*>& words) {
        StepSeconds(0.5);
        transcript.Note("Fallen");
        for (const char* word : words) {
            ASSERT_TRUE(Press(word));
            StepSeconds(1);
            transcript.Note(word);
        }
    };
    const auto isAsked = [] { return Driver::Shows("Use crystals"); };
    const auto isUp = [] { return Own()->CurState() == ::Player::State::Idle; };
    ASSERT_TRUE(PlayToBattle());
    Battle()->SetPartyLife(0);
    ASSERT_TRUE(FallUntil(isAsked));
    answer({"No", "No", "Use crystals", "No", "No"});
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("FailedQuestAnim"); }, 40)) << "he has not decided in time";
    StepSeconds(1);
    EXPECT_EQ(Music(), "3500160") << "the defeat's";
    transcript.Note("Too late");

    ASSERT_TRUE(PlayToWorld(2));
    Own()->SetPosition({30, 0, -60});
    ASSERT_TRUE(FallUntil(isAsked));
    answer({"No", "No", "Use crystals", "No", "No", "Go back"});
    ASSERT_TRUE(PlayUntil(isUp, 20));
    EXPECT_LT(engine::Distance(Own()->Position(), {0, 0, -100}), 10) << "where he came from";
    Ostravins::Database::ClientDatabase::MyAccount()->SetGem({});
    Own()->SetPosition({30, 0, -60});
    ASSERT_TRUE(FallUntil([] { return Driver::Shows("You don't have enough crystals."); }));
    answer({"OK"});
    EXPECT_TRUE(PlayUntil(isUp, 20));
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(QuestEndsTest, AMealServesForOneBattle) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        accounts.All()[0]->user.fmID = 1;
        accounts.All()[0]->leffects = {{.leID = 1, .tEnd = localworld::Now() + 3600}};
    });
    Start();
    ASSERT_TRUE(PlayToBattle());
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Quest start"); }, 5));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("STR +10%"); }, 5));
    ActorParamContainer& values = *Own()->ParamContainer();
    EXPECT_TRUE(values.IsEnableFood());
    const auto strength = [&values] { return values.GetTotalParameter().Str; };
    const int fed = strength();
    values.Calculation(false);  // as if he had eaten nothing
    EXPECT_GT(fed, strength());
    constexpr const char* drink = "LimitedEffectStatus/effectText";
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows(drink); }, 5));
    engine::Vec3 above[4], below[4];
    Driver::Find("playersInfoRoot/BattlePlayerOwnerUI", false)->WorldCorners(above);
    Driver::Find(drink)->WorldCorners(below);
    EXPECT_LT(below[1].y, above[0].y) << "it stands below his panel";
    ASSERT_TRUE(FallUntil([] { return Own()->IsDead(); }));
    ASSERT_TRUE(PlayUntil([] { return !Own()->IsDead(); }, 40));
    EXPECT_FALSE(values.IsEnableFood()) << "it was too much for his stomach";
    for (const char* button : {"menuButton", "retireBtn", "yesButton"}) ASSERT_TRUE(Press(button));
    EXPECT_TRUE(PlayUntil([] { return !Driver::Shows(drink); }, 2));
    ASSERT_TRUE(ReadBanner("Another day, perhaps."));
    EXPECT_TRUE(LeafHome());
    StepSeconds(1);
    EXPECT_EQ(Music(), "3100020") << "the town's";
    EXPECT_EQ(Player().user.fmID, 0u);
}

}  // namespace
