/*
 * Plays the world screens of the town as a player would, by pressing and dragging named objects,
 * while a local game server answers. The way leads from the town to the choice of a world, then
 * into its lobby or to the search for friends, and in two tests on into a battle. What the screens
 * say, show, move, sound and ask is compared with fixed texts and kept transcripts. A witness's
 * Tell gives what has happened since its Tell before, so a step added, dropped or moved changes
 * the expectations after it. Refusals by the server are armed before the press that sends the
 * request.
 */
#include "app/AppDelegator.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Clock.h"
#include "home/quest/orders/HomeFoodOrder.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/world/HomeWorldLobbyUI.h"
#include "home/world/HomeWorldSearchPlayerUI.h"
#include "home/world/HomeWorldSelectUI.h"
#include "localworld/game/Account.h"
#include "localworld/game/GameServer.h"
#include "ui/CommonUI.h"
#include "tests/support/Course.h"
#include "tests/support/StageWitness.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

// Adds the shared way to the choice of a world. Its steps give back an AssertionResult instead of
// asserting themselves, so that the test's own ASSERT_TRUE stops it and prints the step that
// failed.
class WorldRoadTest : public TownTest {
protected:
    // Two tests prepare the account with ToTownWith and then call this, so the ToTown in here must
    // also succeed for a player who has been brought to the town already.
    testing::AssertionResult ToWorlds() {
        if (const auto result = ToTown(); !result) return result;
        if (const auto result = CloseNotices(); !result) return result;
        if (const auto result = Press("worldButton"); !result) return result;
        return Settle<HomeWorldSelectUICtrl>();
    }
};

TEST_F(WorldRoadTest, AWorldIsChosenAndEntered) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        // Four different values, so that a lost or exchanged map shows. They are looked for twice
        // below: unchanged on the way into the battle, and as bits that must survive once the
        // player has looked around.
        for (auto& world : player.worlds) world.maps = {5, 6, 7, 8};
    }));
    ASSERT_TRUE(ToWorlds());
    KeepLedger("world_entered");
    // Made when the select screen already stands, so that the first Tell holds the mission panel
    // and nothing of the way here.
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(Press("dailyMissionButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("missionPanel/tweenTf/title"); }));
    StepSeconds(0.3);
    EXPECT_EQ(witness.Tell(), "shows uiRoots3/missionPanel; grows missionPanel/tweenTf");
    EXPECT_EQ(StateOf("missionPanel"),
              "Daily missions | Beat 3 goblin archers | Progress | 0/3 | 200 EXP | At Lowland: "
              "Sunken road | Beat 5 slimes | Southland: Sunny hills | Progress | 0/5 | 3 crystals | Beat 3 wolves | "
              "Southland: Sunny hills | Progress | 0/3 | 100 EXP | Close");
    Driver::Back();
    // Back only starts the closing. The test waits until the title is gone and half a second more,
    // so that the hiding falls into this Tell and not into the one about the lobby.
    ASSERT_TRUE(Until([] { return !Driver::Shows("missionPanel/tweenTf/title"); }));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(), "hides uiRoots3/missionPanel");
    ASSERT_TRUE(Press("decideButton"));
    ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows header/playerRoot, ltdRoot/ltdEffView, rightSideObjs0/infoButton, uiRoot/HomeWorldLobby; hides "
              "HomeCommonUI/footer, header/toCrystalCharge toGoldCharge, leftSideObjs0/returnButton title, "
              "uiRoot/HomeWorldSelectUI; slides commonHeader/leftSideObjs0 rightSideObjs0; asks home/checkmedal");
    EXPECT_EQ(StateOf("HomeWorldLobby"),
              "Traveller | Lv.1 | Battle palette | Meals and drinks | Details | Profile | (Recruit) | Start | Back | "
              "Southland: Sunny hills | ★  Lv.1 to 5");
    // The tuples turn their literals into const char*, so entries of different lengths have one
    // type, as a braced list needs. Each window is closed again before the next button is pressed,
    // because these buttons belong to the lobby beneath.
    for (const auto& [button, window, texts] :
         {std::tuple("infoButton", "tipsUI", "Parties | Four are stronger than one. | OK"),
          std::tuple("partyInfoButton", "profPlayerStatus",
                     "Right hand | Iron sword | Left hand | Nothing equipped | Head | Felt hat | Body | Traveller's "
                     "clothes | Accessory 1 | Nothing equipped | Accessory 2 | From Lv.5 | Accessory 3 | From Lv.10 | "
                     "Power | 221 | Nice to meet you!"),
          std::tuple(
              "detailButton", "BattleMenuWorld",
              "Overview | Southland: Sunny hills | Lv.1 to 5 | Area level | Daily missions | Beat 3 goblin archers "
              "| Progress | 0/3 | 200 EXP | At Lowland: Sunken road | Beat 5 slimes | "
              "Southland: Sunny hills | Progress | 0/5 | 3 crystals | Beat 3 wolves | Southland: Sunny hills | "
              "Progress | 0/3 | 100 EXP | Close")}) {
        ASSERT_TRUE(PressAndWait(button));
        StepSeconds(1);
        EXPECT_EQ(StateOf(window), texts);
        // Both sides would be plain pointers without the string_view, and == would then compare
        // addresses instead of letters.
        if (window == std::string_view("profPlayerStatus")) {
            // The jobs stand two pages to the right of the equipment. The single Back below must
            // close the profile from there as well, not leaf back through its pages.
            for (int page = 0; page < 2; ++page) ASSERT_TRUE(PressAndWait("rightSlideButton"));
            StepSeconds(0.5);
            EXPECT_EQ(StateOf("profJobStatus"), "Jobs | Warrior | Lv.1 | Archer | Lv.1 | Mage | Lv.1");
        }
        Driver::Back();
        StepSeconds(1);
        // Asked after every window, since a mask left behind by one would darken the lobby for the
        // next; the message names the window that left it.
        EXPECT_FALSE(Driver::Shows("header/mask")) << "it is as bright as before " << window;
    }
    // The result is dropped on purpose: it empties the record of the three windows, so that the
    // Tell after the meal speaks of the meal alone.
    witness.Tell();
    StageWitness table(*home);
    // Names of objects and a text on the screen stand side by side here: the dish is chosen by
    // what the player reads.
    for (const char* button : {"orderButton", "foodButton", "Meat stew", "okButton"}) {
        ASSERT_TRUE(Press(button));
        StepSeconds(1.5);  // from screen to screen
    }
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(),
              "shows foodLogRoot/BattleUICommonMessageObj15, playerObject/buffIcon; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, foodLogRoot/BattleUICommonMessageObj15, header/ltdRoot; sounds 2000101, 2000101, "
              "1100670, 1100660, 1100760; asks home/takefmenu");
    // The table's first Tell covers the whole meal. The two below are compared against it: a lobby
    // entered later may shine, but nobody may act out the eating again.
    EXPECT_EQ(table.Tell(), "Chr_npc_0010 Talk, Idle; Skeleton Action1, Idle; shines 410, 411...");
    Driver::Back();
    ASSERT_TRUE(Settle<HomeWorldSelectUICtrl>());
    StepSeconds(0.3);  // buttons take no second tap at once
    // The codes with which the server refuses world/start. Each has a notice of its own, and after
    // each the player is back at the choice of worlds.
    constexpr int isLocked = 21001, isClosed = 22102, isFull = 22103;
    EXPECT_EQ(witness.Tell(),
              "shows HomeCommonUI/footer, header/toCrystalCharge toGoldCharge, leftSideObjs0/returnButton title, "
              "uiRoot/HomeWorldSelectUI; hides header/playerRoot, ltdRoot/ltdEffView, rightSideObjs0/infoButton, "
              "uiRoot/HomeWorldLobby; slides commonHeader/leftSideObjs0 rightSideObjs0");
    // A refusal throws the player out of the lobby, so every round chooses and enters again. The
    // difficulty goes 1, 0, 1, so that each round begins with a real change of the toggle.
    for (const auto& [code, notice, difficulty] :
         {std::tuple(isLocked, "You have not unlocked this world yet.", "toggles1"),
          std::tuple(isClosed, "This world is closed.", "toggles0"),
          std::tuple(isFull, "This world is full.", "toggles1")}) {
        ASSERT_TRUE(PressAndWait(difficulty));
        ASSERT_TRUE(Press("decideButton"));
        ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
        // Armed between the lobby and the start: goButton sends the request, so a refusal armed
        // after it would come too late. It counts for one request, which leaves the next round and
        // the real start untouched.
        local.Game().RefuseOnce("world/start", code);
        ASSERT_TRUE(Press("goButton"));
        ASSERT_TRUE(ReadNotice(notice));
        ASSERT_TRUE(Settle<HomeWorldSelectUICtrl>());
        // The next thing to come is a tap again, on a difficulty or, after the last round, on
        // decideButton. Without the pause it could be ignored, as after the Back above.
        StepSeconds(0.3);
    }
    ASSERT_TRUE(Press("decideButton"));
    ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
    StepSeconds(1);
    // This Tell reaches back to the meal, so it covers the three refused visits to the lobby as
    // well as this one. A single light is all that may have come of the four.
    EXPECT_EQ(table.Tell(), "shines 411") << "he doesn't eat again";
    ASSERT_TRUE(Press("orderButton"));
    ASSERT_TRUE(Settle<HomeFoodOrderCtrl>());
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
    StepSeconds(1);
    EXPECT_EQ(table.Tell(), "") << "the meal was eaten before";
    // The second picture is the sign of the meal on the player. It has outlasted three refusals
    // and another look at the menu.
    EXPECT_EQ(PicturesOf("playerObject"), "job_110100_m, kx_common_icon_2000100");
    BattleDataContainer::IsIntermediatePlayer = true;  // to his last battle he came late
    ASSERT_TRUE(Press("goButton"));
    ASSERT_TRUE(PlayUntil([] { return CommonUI::Instance()->IsOpenTips(); })) << "something to read on the way";
    // A reference, not a copy: the comparison below sees the maps as they are on the way in, and
    // the loop after menuButton sees the same container once the battle has added to it.
    const auto& explored = BattleDataContainer::WorldMapWayData;
    EXPECT_EQ(std::vector(explored.begin(), explored.begin() + 4), (std::vector<std::int64_t>{5, 6, 7, 8}));
    // Press says whether it could press, so it serves as the condition itself: it is tried again
    // until the battle has its menu ready.
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("menuButton"); }));
    // It was set to true by hand before the start. Otherwise false could simply be the value it
    // had all along, and nothing would show that entering a world resets it.
    EXPECT_FALSE(BattleDataContainer::IsIntermediatePlayer);
    EXPECT_EQ(BattleDataContainer::UnfinishBattleType, Ostravins::BattleType::World) << "what he would come back to";
    for (std::size_t i = 0; i < 4; ++i) {
        const auto known = static_cast<std::int64_t>(5 + i);
        // The bits are compared, not the numbers, since new ones may be added. For the first map
        // known is 5, binary 101: had it become 1101, the and would still give 5; had the battle
        // put 1000 in its place, it would give 0.
        EXPECT_EQ(explored[i] & known, known) << "to what he knows comes what he sees now";
    }
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("worldBackBtn"); }));
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("Go back"); }));
    ASSERT_TRUE(PlayUntil([this] {
        // The panels after a battle come one by one, with differently named buttons. Each turn
        // presses at most one of them, and asks first whether the town is reached, so that nothing
        // is pressed there by mistake.
        for (const char* button : {"toNextPanelButton", "windowBtn", "nextBtn", "toNextButton"})
            if (IsAt("Home") || Driver::Press(button)) break;
        return IsAt("Home");
    }));
}

// Two areas are leafed through by arrows and by a finger, and the panel must follow each time. At
// the end the screen is opened anew with a single world whose events are over.
TEST_F(WorldRoadTest, EachAreaTellsOfItsOwnWorld) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    // The worlds are put straight into the client's store before the screen is opened. There are
    // exactly two, in two areas, with the higher id first.
    Ostravins::Database::ClientDatabase::GetDBWorld(Ostravins::Database::DBWorldGroup::Type::Default)
        ->SetWorldBodys({{.wID = 4, .wState = 1}, {.wID = 1, .wState = 1}});
    TownWitness witness(*home, local.Game());
    Transcript transcript("areas");
    home->ToWorldMap();
    ASSERT_TRUE(Settle<HomeWorldSelectUICtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows header/gradation, leftSideObjs0/returnButton title, uiRoot/HomeWorldSelectUI; hides "
              "floatingRoot/HomeFloating, header/playerRoot, ltdRoot/ltdEffView, uiRoot/HomeMainUI; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0, header/ltdRoot; fades HomeWorldSelectUI/pageIndexer");
    transcript.Note("Southland");
    // Two areas fill five places, so their names repeat. One step to the right exchanges the two
    // names in all five, which is what the second list further down says.
    EXPECT_EQ(StateOf("routableList"), "Southland | Southland | Lowland | Lowland | Southland");
    EXPECT_EQ(PicturesOf("routableList"), "world_area_1, world_area_1, world_area_2, world_area_2, world_area_1");
    EXPECT_TRUE(Driver::Shows("Where every traveller begins."));
    EXPECT_TRUE(Driver::Shows("Slime parade")) << "what goes on there";
    ASSERT_TRUE(Press("rightButtons0"));
    EXPECT_TRUE(Until([] { return Driver::Shows("An old road, half under water."); }, 2));
    // This means something only after the wait for the Lowland's text: asked directly after the
    // press, it might still find the page of the Southland, where the parade belongs.
    EXPECT_FALSE(Driver::Shows("Slime parade"));
    StepSeconds(0.6);
    EXPECT_EQ(witness.Tell(),
              "hides areaPanel/campaignRoot, openRoot/campaignRoot; slides HomeWorldSelectUI/areaPanel, "
              "itemParent/HomeWorldRoutableListItem; fades HomeWorldSelectUI/areaPanel");
    transcript.Note("Lowland");
    EXPECT_EQ(StateOf("routableList"), "Lowland | Lowland | Southland | Southland | Lowland");
    // The whole panel for each area, kept because the swipes and the return from the search are
    // measured by the same texts. The parade and the special enemies stand in the second alone.
    const char *
        sunkenRoad =
           "[Sunken road | Difficulty | ★ | Level | 5 to 10] | Opens after the quest / “Lights in the mine”. | Opens "
           "after the quest / “The deepest gallery”. | An old road, half under water.",
       *sunnyHills =
           "[Sunny hills | Difficulty | ★ | Level | 1 to 5 | Special enemies] | Opens after the quest / “Trouble on "
           "the plain”. | Opens after the quest / “Lights in the mine”. | Where every traveller begins. | Slime parade";
    EXPECT_EQ(StateOf("areaPanel"), sunkenRoad);
    // A second transcript beside the one of the screens: it records how things move during a
    // swipe, where the first notes how they stand at rest.
    Transcript swipes("areas", "courses");
    Course course(*Driver::Find("HomeWorldSelectUI"), {"listArrows", "lockRoot", "campaignObjects0"});
    // The first pair fixes the type, so the others can be bare braces. A drag of 50 is too short
    // and leaves the Sunken road; 200 to the right turns to the Sunny hills; 200 to the left,
    // written as a negative number, turns back.
    for (const auto& [way, area] : {std::pair(50.0f, sunkenRoad), {200.0f, sunnyHills}, {-200.0f, sunkenRoad}}) {
        ASSERT_TRUE(Driver::DragOn("HomeWorldSelectUI", {way, 0})) << "by a finger";
        StepSeconds(1);
        EXPECT_EQ(StateOf("areaPanel"), area) << way;
        swipes.Write(way > 0 ? "A finger goes to the right" : "And to the left", course.Tell());
    }
    // Three drags but two sounds: the one of 50 turns no page.
    EXPECT_EQ(witness.Tell(),
              "slides HomeWorldSelectUI/areaPanel, itemParent/HomeWorldRoutableListItem; fades "
              "HomeWorldSelectUI/areaPanel pageIndexer; sounds 1100060, 1100060");
    // One step right and one step left cancel out, so the Sunken road is in front again when the
    // search is opened. The check after the search relies on it.
    for (const char* arrow : {"rightButtons0", "leftButtons0"}) {
        ASSERT_TRUE(Press(arrow));
        StepSeconds(1);
        swipes.Write(arrow, course.Tell());
    }
    EXPECT_EQ(swipes.Changes(), "");
    ASSERT_TRUE(Press("searchButton"));
    ASSERT_TRUE(Settle<HomeWorldSearchPlayerUICtrl>());
    StepSeconds(1);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeWorldSelectUICtrl>());
    StepSeconds(1);
    EXPECT_EQ(StateOf("areaPanel"), sunkenRoad) << "where he was";
    // A copy of the place at rest. The two presses below follow without a pause, so the second
    // meets the panel while it moves. The panel must still end exactly where it began, or quick
    // leafing would shift it a little more each time.
    const engine::Vec3 place = Driver::Find("areaPanel")->LocalPosition();
    for (const char* arrow : {"rightButtons0", "leftButtons0"}) ASSERT_TRUE(Press(arrow));
    StepSeconds(1);
    EXPECT_EQ(Driver::Find("areaPanel")->LocalPosition(), place) << "however quickly he leafs";
    Driver::Back();
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>());

    auto* worlds = Ostravins::Database::ClientDatabase::GetDBWorld(Ostravins::Database::DBWorldGroup::Type::Default);
    // This replaces both worlds of before. The screen is not open at this moment; ToWorldMap below
    // brings it up again from the new list.
    worlds->SetWorldBodys({{.wID = 2, .wState = 1}});
    engine::List<Ostravins::WebApi::Container::Campaign> campaigns{};
    worlds->GetCampaigns(campaigns);
    std::vector<Ostravins::WebApi::Container::Campaign> over(campaigns.begin(), campaigns.end());
    // An end right after the beginning lies in the past for every campaign that has begun, so none
    // is left to show. The changed list counts for the client only when it is given back with
    // SetCampaigns.
    for (auto& campaign : over) campaign.tEnd = campaign.tStart + 1;
    worlds->SetCampaigns(over);
    home->ToWorldMap();
    ASSERT_TRUE(Settle<HomeWorldSelectUICtrl>());
    StepSeconds(0.5);
    transcript.Note("Only a harder one, where nothing goes on any more");
    EXPECT_EQ(transcript.Changes(), "");
}

// The day can change in two ways, and both must lead to the same notice and back to the town: the
// client sees that its missions have ended, or the server refuses the start.
TEST_F(WorldRoadTest, WhoReadYesterdaysGoalsGoesBackForTodays) {
    ASSERT_TRUE(ToWorlds());
    Record("world_lobby");
    ASSERT_TRUE(Press("decideButton"));
    ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
    auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    engine::List<Ostravins::WebApi::Container::DailyMission> missions{};
    account->GetDailyMissions(missions);
    // With an empty list the loop below would change nothing, and the test would wait in vain for
    // the new day.
    ASSERT_FALSE(missions.empty());
    const std::int64_t now = AppDelegator::Instance()->ServerTime();
    auto ending = missions.Copy();
    for (auto& mission : ending)
        mission.tEnd = static_cast<std::uint32_t>((now - engine::TicksAtUnixEpoch) / engine::TicksPerSecond) + 2;
    account->SetDailyMissions(ending);
    ASSERT_TRUE(Press("detailButton"));
    // Four seconds are more than the two the missions have left, so they end while he reads them.
    // No refusal is armed for the press that follows: here the client must notice by itself.
    StepSeconds(4);
    Driver::Back();
    StepSeconds(0.5);
    ASSERT_TRUE(Press("goButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("A new day"); }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("OK"));
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>());

    ASSERT_TRUE(Press("worldButton"));
    ASSERT_TRUE(Settle<HomeWorldSelectUICtrl>());
    ASSERT_TRUE(Press("decideButton"));
    ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
    // In this second round the missions are left as they are, so the refusal of world/start is
    // what brings the notice.
    constexpr int isOfYesterday = 22003;
    local.Game().RefuseOnce("world/start", isOfYesterday);
    ASSERT_TRUE(Press("goButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("A new day"); })) << "the game server knows it first";
    ASSERT_TRUE(PressAndWait("OK"));
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>());
}

TEST_F(WorldRoadTest, AFriendIsFollowedIntoHisWorld) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        // The last map carries the id of its world. It shows at the end whose maps were taken:
        // world 2 gives 5, 6, 7, 2.
        for (auto& world : player.worlds) world.maps = {5, 6, 7, world.wID};
    }));
    ASSERT_TRUE(ToWorlds());
    ASSERT_TRUE(Press("searchButton"));
    ASSERT_TRUE(Settle<HomeWorldSearchPlayerUICtrl>());
    StepSeconds(1);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeWorldSelectUICtrl>());
    StepSeconds(1);
    KeepLedger("world_followed");
    TownWitness witness(*home, local.Game());
    Transcript transcript("world_friends");
    constexpr int refusal = 21102;
    // The search screen asks world/checkfriend as soon as it opens, so the refusal must be armed
    // before searchButton is pressed. It is used up by that request, and "Search again" finds the
    // friend.
    local.Game().RefuseOnce("world/checkfriend", refusal);
    ASSERT_TRUE(Press("searchButton"));
    ASSERT_TRUE(Settle<HomeWorldSearchPlayerUICtrl>());
    ASSERT_TRUE(ReadNotice("Something went wrong."));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows rightSideObjs0/sortButton, title/sortInfo, uiRoot/HomeWorldSearchPlayerUI; hides "
              "uiRoot/HomeWorldSelectUI; slides commonHeader/leftSideObjs0 rightSideObjs0; asks world/checkfriend");
    transcript.Note("Refused");
    ASSERT_TRUE(PressAndWait("Search again"));
    EXPECT_EQ(witness.Tell(),
              "shows Viewport/roomList; hides HomeWorldSearchPlayerUI/roomNotFoundWindow; asks world/checkfriend");
    transcript.Note("Found");
    EXPECT_EQ(
        StateOf("roomList"),
        "Lv.12 | Mira | Power | 553 | World | Southland: Sunny hills at dusk | Difficulty | ★★ | Level | 5 to 10");
    ASSERT_TRUE(Press("sortButton"));
    StepSeconds(0.5);
    EXPECT_EQ(StateOf("sortFilter"), "[Sort] | Filter | Shown: 1/1 | [Level] | Power | Order | Reset | Cancel | OK");
    EXPECT_EQ(witness.Tell(), "shows HomeWorldSearchPlayerUI/sortFilter; grows sortFilter/bg");
    transcript.Note("Sorting");
    ASSERT_TRUE(Press("sortTgl1"));
    ASSERT_TRUE(Press("levelTglList5"));  // far above any world
    // The window now holds a level that would hide Mira. It is cancelled, opened again and
    // confirmed: had the choice survived the cancelling, OK would apply it and her name would be
    // gone.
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
    // Her name changes on the server while the filter hides her. When the filter falls, the new
    // name must appear: the answer of the last search was kept although nothing of it was shown.
    local.Game().Change([](localworld::Accounts& accounts, auto&) { accounts.ById(1001)->user.uName = "Mirabel"; });
    ASSERT_TRUE(PressAndWait("Search again"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("sortButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("resetButton"));
    std::string counts;
    for (const char* choice : {"categoryTglList0", "categoryTglList1", "mapTglList0", "mapTglList1", "mapTglList2",
                               "levelTglList0", "levelTglList1", "levelTglList2"}) {
        // Each choice is pressed, read and pressed again, so that it counts alone. A question mark
        // would mean that neither count was on the screen, which is different from a choice that
        // does not fit.
        ASSERT_TRUE(PressAndWait(choice));
        counts += Driver::Shows("Shown: 1/1") ? "1 " : Driver::Shows("Shown: 0/1") ? "0 " : "? ";
        ASSERT_TRUE(PressAndWait(choice));
    }
    EXPECT_EQ(counts, "1 0 1 0 0 1 0 0 ") << "in Southland, for the first levels";
    // Here the choices stay pressed and add up. A second map in the same row still gives 1/1,
    // since one of a row is enough; the wrong level gives 0/1, since every row must fit; the right
    // level beside it gives 1/1 again.
    for (const auto& [also, count] :
         {std::pair("mapTglList0", "1/1"),
          {"mapTglList1", "1/1"},
          {"levelTglList1", "0/1"},
          {"levelTglList0", "1/1"}}) {
        ASSERT_TRUE(PressAndWait(also));
        EXPECT_TRUE(Driver::Shows(std::string("Shown: ") + count)) << also << ": any of a row will do";
    }
    ASSERT_TRUE(PressAndWait("resetButton"));
    ASSERT_TRUE(Press("sortTgl1"));
    ASSERT_TRUE(Press("okButton"));
    EXPECT_TRUE(Until([] { return Driver::Shows("Mirabel"); })) << "what the server said the last time";
    // Another friend has a lower level, but more power.
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        constexpr std::uint32_t bors = 1002;
        // To be found, Bors needs a world he has started and a bond with the first account. The
        // low level of his job and world puts him behind Mirabel when the list goes by level.
        accounts.ById(bors)->worlds = {{.wID = 1, .wState = localworld::Started, .rNum = bors}};
        accounts.ById(bors)->PresentJob()->jLV = 1;
        localworld::Append(accounts.All()[0]->bonds, {.uID = bors, .fState = 3});
    });
    StepSeconds(0.5);
    ASSERT_TRUE(PressAndWait("Search again"));
    StepSeconds(0.5);
    const auto isMiraFirst = [] {
        // A name that is missing gives npos, the greatest number, and so counts as standing last.
        const std::string list = StateOf("roomList");
        return list.find("Mirabel") < list.find("Bors");
    };
    EXPECT_TRUE(isMiraFirst()) << "her world is for higher levels";
    for (const char* button : {"sortButton", "sortTgl0", "orderTgl1", "okButton"}) {
        ASSERT_TRUE(Press(button));
        StepSeconds(0.5);
    }
    EXPECT_FALSE(isMiraFirst()) << StateOf("roomList");
    engine::List<Ostravins::WebApi::Container::WorldBody> known;
    // The exchange takes his worlds out and keeps them in known, to be put back below. With none
    // of his own, every world of a friend is locked for him.
    Change([&](localworld::Account& player) { known = std::exchange(player.worlds, engine::Absent); });
    Driver::Back();
    ASSERT_TRUE(Settle<HomeWorldSelectUICtrl>());
    StepSeconds(0.5);
    ASSERT_TRUE(Press("searchButton"));
    ASSERT_TRUE(Settle<HomeWorldSearchPlayerUICtrl>());
    StepSeconds(0.5);
    EXPECT_TRUE(isMiraFirst()) << "each search begins by level";
    EXPECT_TRUE(Driver::Shows("lockIcon"));
    ASSERT_TRUE(Press("Mirabel"));
    // No refusal was armed: the notice follows from the missing worlds alone.
    ASSERT_TRUE(ReadNotice("You have not unlocked this world yet."));
    Change([&](localworld::Account& player) { player.worlds = known; });
    StepSeconds(0.5);
    ASSERT_TRUE(PressAndWait("Search again"));
    constexpr int isClosed = 22102, isFull = 22103;
    // A friend's room is asked for when her name is pressed, so world/checkroom is refused here
    // and not world/start. After the notice he is still in the list, and the next round can press
    // her name at once.
    for (const auto& [code, notice] :
         {std::pair(isClosed, "This world is closed."), std::pair(isFull, "This world is full.")}) {
        StepSeconds(0.5);
        local.Game().RefuseOnce("world/checkroom", code);
        ASSERT_TRUE(Press("Mirabel"));
        ASSERT_TRUE(ReadNotice(notice));
    }
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Mirabel"));
    ASSERT_TRUE(Settle<HomeWorldLobbyCtrl>());
    const auto& explored = BattleDataContainer::WorldMapWayData;
    // The 2 at the end is the id of the friend's world, so the maps are those of that world and
    // from his own account. They are there in the lobby already, before he starts.
    EXPECT_EQ(std::vector(explored.begin(), explored.begin() + 4), (std::vector<std::int64_t>{5, 6, 7, 2}))
        << "what he has seen of that world himself";
    ASSERT_TRUE(Press("goButton"));
    ASSERT_TRUE(PlayUntil([this] { return IsAt("GameBattle"); }));
    EXPECT_EQ(transcript.Changes(), "");
}

}  // namespace
