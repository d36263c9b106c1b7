/*
 * Checks goals of the day from the records they are made of to the pay for reaching them. The town
 * tests hand records straight to DailyMissionManager or to the client's account and look at the
 * resulting list and panel; they enter the town first. The battle tests then use a running world:
 * one swaps in its own list and feeds it kills, finds and the room's counts, the other edits the
 * account on the local server before entering, so that real fights finish the goals. Goals are
 * held by shared pointer, so a change made through one list shows in the others.
 */
#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapManager.h"
#include "framework/TimeBase.h"
#include "home/missions/MissionData.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/Progress.h"
#include "realtime/TreasureMessages.h"
#include "story/daily/DailyMissionManager.h"
#include "story/daily/DailyMissionPanel.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Pictures.h"
#include "tests/support/RoomWords.h"
#include "tests/support/TownTest.h"
#include "webapi/ClientDatabase.h"

namespace {

TEST_F(TownTest, GoalsOfTheDayEndOnTheSecondAndCountWhereTheyAreMeant) {
    ASSERT_TRUE(ToTown());
    using Record = DailyMissionManager::DailyMission;
    // Ends are set against the server's clock. They lie one second either side of it, so the list
    // has to be made right away.
    const auto now =
        static_cast<std::uint32_t>(Quon::TimeBase::GetUnixTimeFromDateTime(AppDelegator::Instance()->ServerTime()));
    // The third record has ended and the fourth has an unknown id, which leaves ids 1, 2 and 3 at
    // indexes 0, 1 and 2.
    const auto list = DailyMissionManager::MakeDailyMissionDataList(
        7,
        std::vector<Record>{{.dmID = 1, .num = 8, .nummax = 10, .tEnd = now + 1},
                            {.dmID = 2, .dmState = 3, .num = 5, .nummax = 5, .tEnd = now + 1},
                            {.dmID = 1, .tEnd = now - 1},
                            {.dmID = 60000, .tEnd = now + 1},
                            {.dmID = 3, .nummax = 3, .tEnd = now + 1}},
        *home->TableContainer());
    ASSERT_EQ(list.size(), 3u) << "one is over, and one nobody knows";
    EXPECT_FALSE(list[0]->IsCleared());
    EXPECT_TRUE(list[1]->IsCleared());
    EXPECT_FALSE(list[0]->MissionName().empty());
    // 8 + 5 would be 13, but the count stops at the record's maximum of 10.
    list[0]->UpdateCount(5);
    EXPECT_EQ(list[0]->CurCount(), 10u);
    EXPECT_FALSE(list[0]->IsCleared()) << "only the room clears it";
    auto* panel = engine::Build<DailyMissionPanel>();
    panel->SetPrefab(engine::Resources::Load<engine::Template>("UI/DailyMissionListItem"));
    panel->Init();
    panel->Setup(list);
    panel->Open(true);
    Step();
    // The number in a title doesn't follow nummax: the first goal reads "Beat 5 slimes" beside
    // 10/10.
    EXPECT_EQ(TextsOf("DailyMissionPanel"),
              "Daily missions | Beat 5 slimes | Southland: Sunny hills | Progress | 10/10 | 3 crystals | Dig up 3 "
              "iron ore | Southland: Sunny hills | Progress | 0/3 | 2 crystals | Close")
        << "a cleared one only has its mark";
    // Three pictures for two titles, because the cleared goal keeps its icon though it shows no
    // text.
    EXPECT_EQ(PicturesOf("DailyMissionPanel"), "Enemy, Enemy, Item");
    const auto anywhere = std::make_shared<DailyMissionManager::DailyMissionData>();
    // Nothing here ties the goal to a world, so it has to stay active in both passes below.
    anywhere->Setup({.missionId = 99});
    for (const std::uint32_t world : {1u, 2u}) {
        DailyMissionManager::UpdateMissionDataList({list[0], anywhere}, world);
        EXPECT_EQ(list[0]->IsActiveArea(), world == 1);
        EXPECT_TRUE(anywhere->IsActiveArea());
    }
    panel->Setup({});
    EXPECT_EQ(TextsOf("DailyMissionPanel"), "Daily missions | Close") << "the day is over";

    isToldAll = false;
    // Only ids 3 and 1 survive, and they come back as 1, 3, so the account's order isn't kept. A
    // dmState of 1 is still listed, while 3 is not.
    Ostravins::Database::ClientDatabase::MyAccount()->SetDailyMissions(
        {{.dmID = 3, .tEnd = now + 1},
         {.dmID = 2, .dmState = 3, .tEnd = now + 1},
         {.dmID = 60000, .tEnd = now + 1},
         {.dmID = 2, .tEnd = now - 1},
         {.dmID = 1, .dmState = 1, .tEnd = now + 1}});
    std::vector<std::uint32_t> listed;
    for (const MissionData& mission : MissionData::DailyMissions(*home->TableContainer())) listed.push_back(mission.Id);
    EXPECT_EQ(listed, (std::vector<std::uint32_t>{1, 3})) << "what was received or is over isn't listed in the town";
}

TEST_F(TownTest, GoalsOfAWorldThatIsNotOpenYetSaySo) {
    isToldAll = false;
    ASSERT_TRUE(ToTown());
    using Ostravins::Database::ClientDatabase;
    constexpr std::uint16_t ofTheFourthWorld = 4;
    // The largest 32-bit time keeps the goal from ending during the test.
    ClientDatabase::MyAccount()->SetDailyMissions({{.dmID = ofTheFourthWorld, .tEnd = ~0u}});
    // State 0 is the closed world and 1 the open one. Both lists are made anew in each pass, after
    // the state is set.
    for (const std::uint32_t state : {0, 1}) {
        ClientDatabase::GetDBWorld(Ostravins::Database::DBWorldGroup::Type::Default)
            ->SetWorldBodys({{.wID = 4, .wState = state}});
        const auto goals = MissionData::DailyMissions(*home->TableContainer());
        ASSERT_EQ(goals.size(), 1u);
        EXPECT_EQ(goals[0].LockMessage.empty(), state != 0) << goals[0].LockMessage;
        // The battle's list tells the same through a flag instead of a message.
        const auto inBattle = DailyMissionManager::MakeDailyMissionDataList(
            1, std::vector<DailyMissionManager::DailyMission>{{.dmID = ofTheFourthWorld, .tEnd = ~0u}},
            *home->TableContainer());
        EXPECT_EQ(inBattle.at(0)->IsUnreleasedArea(), state == 0);
    }
}

TEST_F(TownTest, GoalsOfTheDayCanBeOpenedWhileTheyClose) {
    ASSERT_TRUE(ToTown());
    auto* panel = engine::Build<DailyMissionPanel>();
    panel->Init();
    panel->Open(false);
    StepSeconds(0.3);
    panel->Close(false);
    // Reopened with no step in between, so the close is still under way. The wait that follows
    // would reveal a late end of that close switching the panel off.
    panel->Open(false);
    StepSeconds(0.3);
    EXPECT_TRUE(panel->Object()->IsActive());
    panel->Close(false);
    StepSeconds(0.3);
    EXPECT_FALSE(panel->Object()->IsActive());
    panel->Open(true);
    // With true, the panel is inactive at once, without a step; with false, the test gives it 0.3
    // seconds.
    panel->Close(true);
    EXPECT_FALSE(panel->Object()->IsActive());
}

using BattleGoalsTest = BattleTest;

TEST_F(BattleGoalsTest, CountOnlyWhatTheyAskFor) {
    constexpr std::uint32_t world = 1, slime = 100010001, herb = 20010001;  // of the first and of the third goal
    ASSERT_TRUE(PlayToWorld(2));
    DailyMissionManager& goals = *Battle()->DailyMissionManager();
    std::vector<DailyMissionManager::DailyMission> records(3);
    // Each maximum is 9, whatever the title says, which leaves room for the counts below.
    for (std::uint16_t i = 0; i < 3; ++i) records[i].dmID = i + 1, records[i].nummax = 9, records[i].tEnd = ~0u;
    goals.SetMissionDataList(
        DailyMissionManager::MakeDailyMissionDataList(world, records, *Battle()->TableContainer()));
    // The display gets the same goals as the manager, so the texts checked later follow their
    // counts.
    Battle()->BattleUI()->ResetDailyMission(goals.MissionDataList(), false);
    const auto counts = [&] {
        std::vector<std::uint32_t> all;
        for (const auto& goal : goals.MissionDataList()) all.push_back(goal->CurCount());
        return all;
    };
    using Counts = std::vector<std::uint32_t>;
    Ostravins::ActorGetRewardSocketType won;
    won.ActorNr = Battle()->MyActorNr(), won.EnemyMasterId = slime;
    RoomSays(*Battle(), won);
    EXPECT_EQ(counts(), (Counts{1, 0, 0}));
    goals.GetItem(herb, Ostravins::RewardCategory::Material, 2);
    EXPECT_EQ(counts(), (Counts{1, 0, 2}));
    // The id matches the third goal but the category doesn't, so the count stays at 2.
    goals.GetItem(herb, Ostravins::RewardCategory::Gold, 2);
    EXPECT_EQ(counts(), (Counts{1, 0, 2})) << "another thing with that number";

    Battle()->OnPicking(
        *Own()->Object(), std::array{RewardUtil::RewardData{
                              .Category = Ostravins::RewardCategory::Material, .ItemId = herb, .Amount = 3}});
    EXPECT_EQ(counts(), (Counts{1, 0, 5})) << "what the player gathers";
    EXPECT_EQ(TextsOf(*engine::Driver::Find("missionUIController", false)),
              "Beat 5 slimes | 1/9 | Beat 3 wolves | 0/9 | Dig up 3 iron ore | 5/9");
    EXPECT_EQ(PicturesOf(*engine::Driver::Find("missionUIController", false)), "Enemy, Enemy, Item");

    // Standing at the chest's place is enough to get its contents. Going from 5 to the maximum of
    // 9 proves that at least 4 arrived, not how many.
    Own()->SetPosition(Battle()->MapManager()->GetHomeArea()->GetTreasureBoxSpawnPoint(1)->Position());
    EXPECT_TRUE(PlayUntil([&] { return counts() == Counts{1, 0, 9}; }, 2)) << "what lies in a chest";

    const auto& all = goals.MissionDataList();
    DailyMissionManager::UpdateMissionDataList(all, world + 1);
    goals.DefeatEnemy(slime);
    EXPECT_EQ(counts(), (Counts{1, 0, 9})) << "in another world";
    DailyMissionManager::UpdateMissionDataList(all, world);
    // Ids and counts pair up by position, and they replace the count instead of adding to it: goal
    // 3 drops from 9 to 7, goal 1 gets 12 cut to 9, and the unknown 99 is ignored.
    goals.SetProgress({3, 1, 99}, {7, 12, 1}, false);
    EXPECT_EQ(counts(), (Counts{9, 0, 7})) << "as the room has counted";
    EXPECT_FALSE(all[0]->IsCleared());
    // With true, a goal at its maximum is cleared: goal 1 at 9 of 9, but not goal 3 at 8. The call
    // before left goal 1 uncleared at the same count.
    goals.SetProgress({3, 1}, {8, 9}, true);
    EXPECT_TRUE(all[0]->IsCleared());
    EXPECT_FALSE(all[2]->IsCleared());
    // Setting the goal up again without naming an enemy starts it from 0 and lets a slime count
    // where wolves were asked for.
    all[1]->Setup({.clearAmount = 9, .type = Ostravins::DailyMissionType::DefeatEnemy, .isActiveArea = true});
    goals.DefeatEnemy(slime);
    EXPECT_EQ(all[1]->CurCount(), 1u) << "any enemy will do";
}

TEST_F(BattleGoalsTest, WhoReachesThemIsPaidAtOnce) {
    using engine::Driver;
    constexpr std::uint32_t slime = 100010001, wolf = 100020001;
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    // Runs the given function on this player's account inside the server's Change and passes its
    // result out. It also serves for writing, as the account comes by reference; the writer below
    // returns a dummy 0.
    const auto read = [this](auto value) {
        std::uint32_t result = 0;
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            result = value(*accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID()));
        });
        return result;
    };
    const auto crystals = [&] { return read([](auto& player) { return player.gems.Total(); }); };
    read([](auto& player) {
        // Both goals are one short, 4 of 5 and 2 of 3, so a single kill finishes each.
        player.dmissions = {{.dmID = 1, .num = 4, .nummax = 5, .tEnd = localworld::Midnight(localworld::Now())},
                            {.dmID = 2, .num = 2, .nummax = 3, .tEnd = localworld::Midnight(localworld::Now())}};
        return 0u;
    });
    const std::uint32_t before = crystals();
    ASSERT_TRUE(PlayToWorld(1));
    // Keeps the player from being hurt during the fights.
    Own()->IncrInvincibleCount();
    for (const auto& [kind, notice] :
         {std::pair(slime, "Cleared: Beat 5 slimes\n3 crystals"), std::pair(wolf, "100 EXP")}) {
        std::uint32_t id = 0;
        ASSERT_TRUE(PlayUntil(
            [&] {
                // Zero stands for none found yet; with several of a kind, the last one is taken.
                for (const Enemy* enemy : Battle()->EnemyManager()->GetActiveActors())
                    if (enemy->MasterId() == kind) id = enemy->ActorId();
                return id != 0;
            },
            20));
        // Strikes again and again until Strike returns false.
        ASSERT_TRUE(PlayUntil([&] { return !Strike(id); }, 30));
        EXPECT_TRUE(ReadNotice(notice, "buttonAccept"));
    }
    Ostravins::WebApi::Container::Gem gems;
    Ostravins::Database::ClientDatabase::MyAccount()->GetGem(gems);
    // The client's copy and the server's account must both have grown by the 3 crystals of the
    // slime goal.
    EXPECT_EQ(gems.Total(), before + 3);
    EXPECT_EQ(crystals(), before + 3);
    EXPECT_EQ(Own()->ParamContainer()->Level(), 2u) << "by the other one";
}

}  // namespace
