#include "app/AppDelegator.h"
#include "engine/Clock.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/world/HomeWorldLobbyUI.h"
#include "home/world/HomeWorldSearchPlayerUI.h"
#include "home/world/HomeWorldSelectUI.h"
#include "tests/support/TownTest.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

class WorldRoadTest : public TownTest {
protected:
    testing::AssertionResult ToWorlds() {
        if (const auto result = ToTown(); !result) return result;
        if (const auto result = CloseNotices(); !result) return result;
        if (const auto result = Press("worldButton"); !result) return result;
        return Settle<HomeWorldSelectUICtrl>();
    }
};

TEST_F(WorldRoadTest, AWorldIsChosenAndEntered) {
    ASSERT_TRUE(ToWorlds());
    ASSERT_TRUE(Press("dailyMissionButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("missionPanel/tweenTf/title"); }));
    StepSeconds(0.3);
    EXPECT_EQ(StateOf("missionPanel"),
              "Daily missions | Archers on the road | Lowland: Sunken road | Progress | 0/3 | 200 EXP | At Lowland: "
              "Sunken road | Slimes, five | Southland: Sunny hills | Progress | 0/5 | 3 crystals | Wolves, three | "
              "Southland: Sunny hills | Progress | 0/3 | 100 EXP | Close");
    Driver::Back();
    ASSERT_TRUE(Until([] { return !Driver::Shows("missionPanel/tweenTf/title"); }));
    ASSERT_TRUE(Press("decideButton"));
    ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
    EXPECT_TRUE(Driver::Shows("Traveller"));
    Driver::Back();
    ASSERT_TRUE(Settle<HomeWorldSelectUICtrl>());
    StepSeconds(0.3);  // buttons take no second tap at once
    ASSERT_TRUE(Press("decideButton"));
    ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
    ASSERT_TRUE(Press("goButton"));
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("menuButton"); }));
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("worldBackBtn"); }));
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("Go back"); }));
    ASSERT_TRUE(PlayUntil([this] {
        for (const char* button : {"toNextPanelButton", "windowBtn", "nextBtn", "toNextButton"})
            if (IsAt("Home") || Driver::Press(button)) break;
        return IsAt("Home");
    }));
}

TEST_F(WorldRoadTest, EachAreaTellsOfItsOwnWorld) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    Ostravins::Database::ClientDatabase::GetDBWorld(Ostravins::Database::DBWorldGroup::Type::Default)
        ->SetWorldBodys({{.wID = 1, .wState = 1}, {.wID = 4, .wState = 1}});
    home->ToWorldMap();
    ASSERT_TRUE(Settle<HomeWorldSelectUICtrl>());
    EXPECT_EQ(StateOf("routableList"), "Southland | Southland | Lowland | Lowland | Southland");
    EXPECT_TRUE(Driver::Shows("Where every traveller begins."));
    EXPECT_TRUE(Driver::Shows("Slime parade")) << "what goes on there";
    ASSERT_TRUE(Press("rightButtons0"));
    EXPECT_TRUE(Until([] { return Driver::Shows("An old road, half under water."); }, 2));
    EXPECT_FALSE(Driver::Shows("Slime parade"));
}

TEST_F(WorldRoadTest, WhoReadYesterdaysGoalsGoesBackForTodays) {
    ASSERT_TRUE(ToWorlds());
    ASSERT_TRUE(Press("decideButton"));
    ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
    auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    engine::List<Ostravins::WebApi::Container::DailyMission> missions{};
    account->GetDailyMissions(missions);
    ASSERT_FALSE(missions.empty());
    const std::int64_t now = AppDelegator::Instance()->ServerTime();
    auto ending = missions.Copy();
    for (auto& mission : ending)
        mission.tEnd = static_cast<std::uint32_t>((now - engine::TicksAtUnixEpoch) / engine::TicksPerSecond) + 2;
    account->SetDailyMissions(ending);
    ASSERT_TRUE(Press("detailButton"));
    StepSeconds(4);
    Driver::Back();
    StepSeconds(0.5);
    ASSERT_TRUE(Press("goButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("A new day"); }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("OK"));
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>());
}

TEST_F(WorldRoadTest, AFriendIsFollowedIntoHisWorld) {
    ASSERT_TRUE(ToWorlds());
    ASSERT_TRUE(Press("searchButton"));
    ASSERT_TRUE(Settle<HomeWorldSearchPlayerUICtrl>());
    EXPECT_EQ(StateOf("roomList"),
              "Lv.12 | Mira | Power | 553 | World | Southland: Sunny hills at dusk | Difficulty | ★★ | Average power | "
              "5 to 10");
    ASSERT_TRUE(Press("sortButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("sortTgl1"));
    ASSERT_TRUE(Press("levelTglList5"));  // far above any world
    ASSERT_TRUE(Press("cancelBtn"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("sortButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("okButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Driver::Shows("Mira")) << "nothing was chosen";
    ASSERT_TRUE(Press("sortButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("levelTglList5"));
    ASSERT_TRUE(Press("okButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("No players found."); }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("sortButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("resetButton"));
    ASSERT_TRUE(Press("okButton"));
    ASSERT_TRUE(Press("Mira"));
    ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
    ASSERT_TRUE(Press("goButton"));
    ASSERT_TRUE(PlayUntil([this] { return IsAt("GameBattle"); }));
}

}  // namespace
