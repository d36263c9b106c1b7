#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/AutoFight.h"
#include "battle/scene/BattleSceneManager.h"
#include "framework/LevelManager.h"
#include "home/quest/choice/HomeQuestMultiSelect.h"
#include "home/quest/raid/HomeRaidSelect.h"
#include "home/quest/raid/LevelHomeRaidSelect.h"
#include "localworld/game/GameServer.h"
#include "localworld/relay/RelayServer.h"
#include "realtime/SocketRoom.h"
#include "realtime/WorldSyncMessages.h"
#include "tests/support/FightDiary.h"
#include "tests/support/InBattle.h"
#include "tests/support/RoomWords.h"
#include "tests/support/Surroundings.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"
#include "webapi/ClientDatabase.h"

namespace {

using Ostravins::Database::ClientDatabase;

class RaidTest : public TownTest, protected InBattle {
protected:
    static constexpr std::uint32_t callItem = 30010004, itemCategory = 10;
    static constexpr std::uint32_t bossLevel = 5;
    static constexpr int formerMember = 2;  // of a party that has gone home
    static constexpr const char *bossName = "Storm wyvern Lv.5",
                                *bossRow =
                                    "HomeRaidBossSelect/scrollFrame/scrollListView/Viewport/scrollList/0/bgButton";

    testing::AssertionResult ToRaids() {
        if (const auto result = ToTown(); !result) return result;
        if (const auto result = CloseNotices(); !result) return result;
        for (const char* button : {"questButton", "raidButton"})
            if (const auto result = Press(button); !result) return result;
        return Settle<HomeRaidSelectCtrl>();
    }
    testing::AssertionResult ToDetail(Transcript* transcript = nullptr) {
        const auto note = [&](const char* title) {
            StepSeconds(0.5);  // it unfolds
            if (transcript) transcript->Note(title);
        };
        if (const auto result = Press("createButton"); !result) return result;
        note("Bosses");
        if (const auto result = Press(bossRow); !result) return result;
        note("Whom to call");
        if (const auto result = PressAndWait("commentButton"); !result) return result;
        note("Its comment");
        if (!engine::Driver::Type("inputField", "Bring ropes")) return testing::AssertionFailure() << "no field";
        if (const auto result = PressAndWait("yesButton"); !result) return result;
        note("With a comment");
        return Press("recruitButton");
    }
    /// Called by hand, by a player who has come so far.
    testing::AssertionResult ToBoss(std::uint32_t jobLevel) {
        if (const auto result = ToTown(); !result) return result;
        local.Game().Change([jobLevel](localworld::Accounts& accounts, auto&) {
            for (const auto& account : accounts.All()) {
                if (account->IsResident()) continue;
                account->PresentJob()->jLV = jobLevel;
                account->Give(itemCategory, callItem, 1);
            }
        });
        if (const auto result = ToRaids(); !result) return result;
        if (const auto result = ToDetail(); !result) return result;
        ClientDatabase::PartyPlayerGroup()->SetMember(
            std::make_shared<Ostravins::Database::DBPartyPlayer>(formerMember));
        if (const auto result = Press("goQuestButton"); !result) return result;
        if (jobLevel < bossLevel) {
            if (const auto result = ReadNotice("Call it all the same?", "doubleRightButton"); !result) return result;
        }
        return PlayUntil([] {
            const auto* battle = Battle();
            return battle && battle->CurState() == BattleSceneManager::State::BattleUpdate &&
                   !battle->EnemyManager()->GetActiveActors().empty();
        });
    }
    testing::AssertionResult ToHome() {
        const auto ended = PlayUntil([this] {
            if (const auto* battle = Battle()) AutoFight::Act(*battle);
            return IsAt("BattleResult");
        });
        return ended ? PlayUntil([this] { return IsAt("Home") || (AutoFight::LeafOn(), false); }) : ended;
    }
};

TEST_F(RaidTest, WhoseCallIsLostWithTheLineKnowsWhatItCost) {
    ASSERT_TRUE(ToTown());
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        for (const auto& account : accounts.All())
            if (!account->IsResident())
                account->PresentJob()->jLV = bossLevel, account->Give(itemCategory, callItem, 3);
    });
    ASSERT_TRUE(ToRaids() && ToDetail());
    KeepLedger("lost_call");
    for (auto badDay : {&localworld::RelayServer::SetAway, &localworld::RelayServer::SetSilent}) {
        (local.Relay().*badDay)(true);
        ASSERT_TRUE(Press("goQuestButton"));
        ASSERT_TRUE(PlayUntil([] { return engine::Driver::Press("singleRect/singleButton"); }, 60));
        local.Relay().Recover();
        StepSeconds(2);
        EXPECT_TRUE(KnowsWhatHeOwns());
    }
}

TEST_F(RaidTest, ABossIsCalledAndFelled) {
    KeepLedger("raid");
    ASSERT_TRUE(ToBoss(20));
    EXPECT_FALSE(ClientDatabase::PartyPlayerGroup()->GetMember(formerMember));
    local.Game().Change([](auto&, localworld::Town& town) {
        ASSERT_EQ(town.raids.size(), 1u);
        EXPECT_EQ(town.raids.begin()->second.greeting, "Bring ropes");
    });
    EXPECT_GT(Battle()->QuestRemainTime(), 60) << "there is time enough";
    Transcript transcript("raid");
    StepSeconds(2);
    transcript.Note("Raid");
    ASSERT_TRUE(engine::Driver::Press("menuButton"));
    StepSeconds(0.5);
    transcript.Note("Its menu");
    engine::Driver::Back();
    Transcript diary("raid", "worlds");
    Surroundings surroundings;
    diary.Write("It begins", surroundings.Tell());
    const std::uint32_t boss = Boss();
    ASSERT_TRUE(PlayUntil([&] { return !Strike(boss); }, 120));
    EXPECT_TRUE(PlayUntil([] { return engine::Driver::Shows("Storm wyvern defeated!"); }, 2));
    ASSERT_TRUE(PlayUntil([] { return Battle()->CurState() == BattleSceneManager::State::ClearEffect; }, 15));
    StepSeconds(1);
    diary.Write("The boss is felled", surroundings.Tell());
    EXPECT_EQ(diary.Changes(), "");
    ASSERT_TRUE(PlayUntil([this] { return engine::Driver::Press("tapAction"), IsAt("BattleResult"); }, 60));
    ASSERT_TRUE(PlayUntil([] { return engine::Driver::Shows("Treasure"); }, 20));
    StepSeconds(3);
    EXPECT_TRUE(engine::Driver::Shows("feast")) << "his guild cheers";
    transcript.Note("What it has brought");
    EXPECT_EQ(transcript.Changes(), "");
    EXPECT_TRUE(ToHome());
    EXPECT_TRUE(KnowsWhatHeOwns());
}

TEST_F(RaidTest, ItIsLostOnceAllHaveFallen) {
    ASSERT_TRUE(ToBoss(1));
    const Enemy* boss = Battle()->EnemyManager()->GetActor(Boss());
    Transcript fight("wyvern", "fights");
    FightDiary diary(*Battle());
    for (const char* scene : {"It comes", "It rages", "It goes on"}) {
        StepSeconds(10);
        fight.Write(scene, diary.Tell());
    }
    EXPECT_EQ(fight.Changes(), "");
    ASSERT_TRUE(PlayUntil(
        [&] {
            Own()->SetPosition(boss->Position() + engine::Vec3(-1, 0, 0));
            return Own()->IsDead();
        },
        120));
    EXPECT_TRUE(ToHome());
}

/// It stops him before he is as near to its middle as to that of a slime.
TEST_F(RaidTest, WhoPlaysByItselfStrikesALargeBoss) {
    ASSERT_TRUE(ToBoss(1));
    Own()->IncrInvincibleCount();
    const auto& hp = Battle()->EnemyManager()->GetActor(Boss())->ActorParameter()->Hp;
    const auto whole = hp;
    EXPECT_TRUE(PlayUntil([&] { return AutoFight::Act(*Battle()), hp < whole; }, 60));
}

TEST_F(RaidTest, WhoLeavesIsSeenNoMore) {
    ASSERT_TRUE(ToBoss(20));
    constexpr int other = 21;
    Ostravins::WorldSyncPlayerSocketType shown;
    shown.ActorId = other, shown.CurrentHp = 500, shown.JobLevel = 3;
    shown.JobId = Own()->ParamContainer()->BaseId();
    auto& players = *Battle()->PlayerManager();
    players.AddQuestUserData(other, -1);
    players.CreateSyncActorPlayer(shown);
    StepSeconds(0.2);
    ASSERT_TRUE(players.GetActor(other));
    Ostravins::Relay::SocketPlayer gone("Ada", other, false, {});
    Battle()->OnEventLeaveFromRelay(gone);
    StepSeconds(0.2);
    EXPECT_FALSE(players.GetActor(other));
    EXPECT_FALSE(players.GetQuestUserDataByActorId(other));
}

TEST_F(RaidTest, WhoComesWhileTheServerIsSilentIsSeenOnceItSpeaks) {
    ASSERT_TRUE(ToBoss(20));
    constexpr int other = 21;
    Ostravins::WorldSyncPlayerSocketType shown;
    shown.ActorId = other, shown.CurrentHp = 500, shown.JobLevel = 3, shown.PartyMemberId = 1;
    shown.JobId = Own()->ParamContainer()->BaseId();
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        for (const auto& account : accounts.All())
            if (account->IsResident()) shown.ViewerId = static_cast<std::uint32_t>(account->Id());
    });
    EntersRoom(other);
    local.Game().SetDay(localworld::GameServer::Day::Silent);
    auto& players = *Battle()->PlayerManager();
    players.CreateQuestIntermediatePlayer(shown);
    ASSERT_TRUE(PlayUntil([] { return engine::Driver::Shows("Try again?"); }, 60));
    EXPECT_FALSE(players.GetActor(other));
    local.Game().Recover();
    ASSERT_TRUE(Press("Retry"));
    StepSeconds(3);
    EXPECT_FALSE(players.GetActor(other)) << "what the room told is old by now: it is asked again";
    shown.CurrentHp = 300;
    players.CreateQuestIntermediatePlayer(shown);
    ASSERT_TRUE(PlayUntil([&] { return players.GetActor(other) != nullptr; }, 5));
    EXPECT_EQ(players.GetActor(other)->ActorParameter()->Hp, 300);
}

TEST_F(RaidTest, NoBossComesWithoutAHorn) {
    ASSERT_TRUE(ToRaids());
    ASSERT_TRUE(Press("HomeRaidSelect/returnButton"));
    ASSERT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
    StepSeconds(0.3);  // buttons take no second tap at once
    ASSERT_TRUE(Press("raidButton"));
    ASSERT_TRUE(Settle<HomeRaidSelectCtrl>());
    StepSeconds(0.5);
    Transcript transcript("raids");
    transcript.Note("Raids");
    ASSERT_TRUE(PressAndWait("createButton"));
    ASSERT_TRUE(PressAndWait("HomeRaidBossSelect/scrollFrame/returnButton"));
    EXPECT_FALSE(engine::Driver::Shows("HomeRaidBossSelect")) << "it folds";
    ASSERT_TRUE(ToDetail(&transcript));
    EXPECT_TRUE(Until([] { return engine::Driver::Shows("Wyvern horn 0/1"); }));
    EXPECT_EQ(
        StateOf("HomeRaidSelect"),
        "Call a raid boss | Join a raid | Back | Quest details | Storm wyvern Lv.5 | Up to 20 players | Time limit | "
        "10 min | Wyvern horn 0/1 | The zell shop sells them. | Back | (Start)");
    StepSeconds(0.5);
    transcript.Note("Without a horn");
    EXPECT_EQ(transcript.Changes(), "");
    EXPECT_FALSE(engine::Driver::Press("goQuestButton"));
}

TEST_F(RaidTest, OthersRaidsAreListed) {
    ASSERT_TRUE(ToRaids());
    ASSERT_TRUE(ToDetail());
    for (const char* panel : {"HomeRaidDetail", "HomeRaidConfig", "HomeRaidBossSelect"}) {
        ASSERT_TRUE(Until([panel] { return engine::Driver::Shows(panel); })) << panel;
        engine::Driver::Back();
        StepSeconds(0.5);
        EXPECT_FALSE(engine::Driver::Shows(panel)) << "rather somebody else's";
    }
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town& town) {
        for (const auto& account : accounts.All())
            if (account->user.uName == "Bors") {
                localworld::RaidRoom& raid = town.raids[77];
                raid.raidID = 1, raid.start = localworld::Now() - 150, raid.greeting = "Bring potions";
                raid.members = {{account->Id(), 0, raid.start}};
            }
    });
    ASSERT_TRUE(Press("entryButton"));
    EXPECT_TRUE(Until([] { return engine::Driver::Shows("Bring potions"); }));
    EXPECT_TRUE(engine::Driver::Shows(bossName));
    StepSeconds(0.5);  // it unfolds
    EXPECT_EQ(StateOf("HomeRaidSelect"),
              "Call a raid boss | Join a raid | Back | Join a raid | Bors | Bring potions | Storm wyvern Lv.5 | "
              "Best at Lv.5 and up | Time limit | 8 min left | HP 100% | 1/20 | Back");
    Transcript transcript("others_raids");
    transcript.Note("Others' raids");
    constexpr int isFull = 21103, isGone = 21102;
    for (const auto& [code, notice] : {std::pair(isFull, "The room is full."), {isGone, "The room is closed."}}) {
        ASSERT_TRUE(Press("Bring potions"));
        local.Game().RefuseOnce("raid/start", code);
        ASSERT_TRUE(PressAndWait("goQuestButton"));
        ASSERT_TRUE(ReadNotice(notice));
        StepSeconds(0.5);  // the list again
    }
    ASSERT_TRUE(Press("Bring potions"));
    StepSeconds(0.5);
    transcript.Note("One of them");
    for (const char* panel : {"HomeRaidDetail/bg", "HomeRaidEntry/scrollFrame"})
        ASSERT_TRUE(PressAndWait(panel + std::string("/returnButton"))) << "rather one of his own after all";
    ASSERT_TRUE(ToDetail());
    StepSeconds(0.5);
    transcript.Note("His own again");
    EXPECT_EQ(transcript.Changes(), "");
    for (const char* panel : {"HomeRaidDetail/bg", "HomeRaidConfig/bg", "HomeRaidBossSelect/scrollFrame"})
        ASSERT_TRUE(PressAndWait(panel + std::string("/returnButton")));
    for (const char* button : {"entryButton", "Bring potions"}) ASSERT_TRUE(PressAndWait(button));
    EXPECT_TRUE(Press("goQuestButton")) << "only who calls the boss needs a horn";
}

TEST_F(RaidTest, AnotherLevelCanHostThem) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    auto* level = Quon::Sys::LevelManager::AddLevel<LevelHomeRaidSelect>("Raids");
    ASSERT_TRUE(Until([&] { return level->IsLoadComplete(); }));
    level->CreateMainUi();
    level->InitObjects(home);
    level->InitStageSelect(home, LevelHomeRaidSelect::Scene::CreateList, 0);
    EXPECT_TRUE(Until([] { return engine::Driver::Shows(bossRow); }));
    bool isAway = false;
    level->ToChangeUILevel(home, engine::Bind(home, [&] { isAway = true; }));
    EXPECT_TRUE(Until([&] { return isAway; }));
    EXPECT_FALSE(level->MainUI()->Object()->IsActive()) << "beside the screen it would still be stepped";
    level->ComebackUILevel(home, nullptr);
    EXPECT_TRUE(Until([] { return engine::Driver::Shows(bossRow); }));
    level->FinishObjects(home, true);
    level->Destroy();
}

}  // namespace
