/*
 * Plays the mission list, the present box and the feats in a town served by a local game server,
 * pressing buttons by name and reading back what the screen shows. Each test enters the town and
 * closes its notices before anything else, then waits for a screen to settle before reading it.
 * Where a witness is used, each Tell() gives what was shown, hidden, moved, sounded and asked
 * since the one before, so leaving one out would change the text of the next. Transcripts gather
 * notes at named moments and are checked by Changes() once the last note is taken.
 */
#include <gmock/gmock.h>

#include "home/missions/HomeAchievementList.h"
#include "home/missions/HomeMissionList.h"
#include "home/missions/HomePresentBox.h"
#include "home/quest/choice/HomeQuestMultiSelect.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/shop/store/HomeShopCrystal.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

TEST_F(TownTest, AMissionsRewardIsReceivedOnce) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    // Made only after the notices are closed, so the first Tell() begins with the press of
    // missionButton.
    TownWitness witness(*home, local.Game());
    Transcript transcript("missions");
    ASSERT_TRUE(Press("missionButton"));
    ASSERT_TRUE(Settle<HomeMissionListCtrl>());
    StepSeconds(1);
    transcript.Note("Missions");
    EXPECT_EQ(witness.Tell(),
              "shows leftSideObjs0/returnButton title, uiRoot/HomeMissionList; hides floatingRoot/HomeFloating, "
              "header/playerRoot, ltdRoot/ltdEffView, uiRoot/HomeMainUI; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, header/ltdRoot, scrollList/0 1 2 3 4 5; asks home/checkmission");
    // The one mission that is reached, 1/1, stands first and alone carries "Receive". One that is
    // under way, such as 1/3, shows its count without it.
    EXPECT_EQ(
        StateOf("scrollList"),
        "Guild mission | Change equipment | Receive | Reward | x5 | Progress | 1/1 | Guild mission | Win your "
        "first quest | Reward | x5 | Progress | 0/1 | Guild mission | Power up equipment | Reward | x10 | Progress "
        "| 0/1 | Guild mission | Reach level 3 | Reward | x1 | Progress | 1/3 | Guild mission | Make a friend | "
        "Reward | x5 | Progress | 0/1 | Guild mission | Draw once | Reward | x5 | Progress | 0/1");
    // In the order of the rows above: the third, "Power up equipment" for x10, has the iron ore,
    // and the fourth, "Reach level 3" for x1, has the feather.
    EXPECT_EQ(PicturesOf("scrollList"),
              "cell thing, Potion, cell thing, Potion, cell thing, Iron ore, found in the ground, cell thing, Feather, "
              "cell thing, Potion, cell thing, Potion");
    // A press on the row is all it takes: the popup opens and the reward is asked for without a
    // further button.
    ASSERT_TRUE(Press("Change equipment"));
    ASSERT_TRUE(Until([] { return Driver::Shows("getIcon"); })) << "at once";
    StepSeconds(1);
    EXPECT_EQ(StateOf("HomeMissionList/detailPopup"),
              "Change equipment | Change what you wear. | 5 potions | Your own room has a mirror. | Back");
    // Only the sound and the request are held to here, so the other changes on the screen may vary
    // without failing this.
    EXPECT_THAT(witness.Tell(), testing::HasSubstr("sounds 1100750; asks home/missionreward"));
    transcript.Note("Rewarded");
    EXPECT_TRUE(KnowsWhatHeOwns());
    EXPECT_FALSE(Driver::Shows("Receive"));
    Driver::Back();
    ASSERT_TRUE(Until([] { return !Driver::Shows("HomeMissionList/detailPopup"); }));
    EXPECT_FALSE(Driver::Shows("Change equipment"));
    // Scrolls the open missions away from their start, so that the next check can fail if the
    // cleared ones took over that position.
    ASSERT_TRUE(Driver::DragOn("HomeMissionList/scrollListView", {0, 200}));
    ASSERT_TRUE(Press("Cleared missions"));  // which begin at the top
    EXPECT_TRUE(Until([] { return Driver::Shows("Change equipment"); }));
    EXPECT_EQ(StateOf("scrollList"),
              "Guild mission | Change equipment | Reward | x5 | Progress | 1/1 | Weekly mission | Log in on 3 days | "
              "Reward | "
              "x1 | Progress | 3/3");
    StepSeconds(1);
    transcript.Note("Cleared");
    ASSERT_TRUE(Press("dailyTab"));
    StepSeconds(1);
    transcript.Note("Today's");
    // The list was left on the cleared missions. "Win your first quest" is still at 0/1 and not
    // among those, so being able to press it shows that the tab has come back to the open ones.
    ASSERT_TRUE(PressAndWait("missionTab"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Win your first quest"));
    StepSeconds(0.5);
    transcript.Note("Open");
    EXPECT_EQ(transcript.Changes(), "");
    // An unreached mission offers "Go there" beside "Back". The reached one above had "Back"
    // alone.
    EXPECT_EQ(StateOf("HomeMissionList/detailPopup"),
              "Win your first quest | Win “Trouble on the plain”. | 5 potions | The guild hall has the quests. | "
              "Back | Go there");
    ASSERT_TRUE(Press("Go there"));
    EXPECT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
    std::string ways;
    // Raised before its first use, so the seven names stand for missions 2 to 8 in this order. A
    // name added in the middle would shift all that follow.
    std::uint8_t id = 1;
    for (const char* mission : {"Power up equipment", "Reach level 3", "Make a friend", "Draw once",
                                "Return from a world", "Change equipment", "Log in on 3 days"}) {
        home->ToHomeMain(true);
        ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
        // One mission alone, with no progress out of 1, so that it counts as unreached and its
        // popup has "Go there". It is set before the list opens, in every round anew.
        Ostravins::Database::ClientDatabase::MyAccount()->SetMissions({{.msID = ++id, .nummax = 1}});
        home->ToMissionList();
        ASSERT_TRUE(Settle<HomeMissionListCtrl>());
        ASSERT_TRUE(PressAndWait(mission));
        ASSERT_TRUE(PressAndWait("Go there"));
        // The way may lead through a change of screens, so the name is read only once the UI is
        // idle and a short while has passed.
        ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
        StepSeconds(0.6);
        ways += Screen() + ", ";
    }
    // In the order of the names: levels and returning from a world both lead to the choice of
    // worlds, and logging in leads to the town's main screen. The comma at the end comes from the
    // loop, which adds one after every screen.
    EXPECT_EQ(ways,
              "HomeBlacksmith, HomeWorldSelectUI, HomeFriendTop, HomeGachaTop, HomeWorldSelectUI, HomeMyRoomTop, "
              "HomeMainUI, ");
    EXPECT_TRUE(KnowsWhatHeOwns());
    isToldAll = false;  // what follows is taken from this device alone
    namespace Container = Ostravins::WebApi::Container;
    auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    // Three cases in one list: mission 2 has more progress than it needs but no state, 4 is marked
    // by nu, and 5 has the state of one that can be received. They are shown as 5, 4, 2, so it is
    // the state that brings a mission to the top and not a full count.
    account->SetMissions({{.msID = 2, .num = 12, .nummax = 3}, {.msID = 4, .nu = 1}, {.msID = 5, .msState = 1}});
    home->ToMissionList();
    ASSERT_TRUE(Settle<HomeMissionListCtrl>());
    EXPECT_EQ(Rows("scrollList", "missionText"), "Draw once, Make a friend, Power up equipment")
        << "what can be received, then what is new";
    // Mission 2 has 12 of 3 and reads 3/3. The two that were given no numbers read 0/1.
    EXPECT_EQ(Rows("scrollList", "statusValue"), "0/1, 0/1, 3/3") << "never more than is asked for";
    EXPECT_TRUE(Driver::Shows("scrollList/1/newIcon"));
    // Row 1 is "Make a friend", the one with nu set. Its mark has to go once the popup was opened
    // and closed, without the list being opened anew.
    ASSERT_TRUE(PressAndWait("scrollList/1"));
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("scrollList/1/newIcon")) << "he has read it";
    home->ToHomeMain(true);
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    using Ostravins::Database::ClientDatabase;
    // World 4 is given no state, unlike world 1. This has to be there before the list opens, as
    // the third daily mission below depends on its world.
    ClientDatabase::GetDBWorld(Ostravins::Database::DBWorldGroup::Type::Default)
        ->SetWorldBodys({{.wID = 1, .wState = 1}, {.wID = 4}});
    // The end is the largest value the type holds, so that none of the three runs out during the
    // test. Only the first has a state, which is why its popup lacks "Go there".
    account->SetDailyMissions(
        {{.dmID = 1, .dmState = 1, .tEnd = ~0u}, {.dmID = 2, .tEnd = ~0u}, {.dmID = 4, .tEnd = ~0u}});
    home->ToMissionList();
    ASSERT_TRUE(Settle<HomeMissionListCtrl>());
    ASSERT_TRUE(PressAndWait("dailyTab"));
    StepSeconds(0.5);
    for (const auto& [row, shown] :
         {std::pair(
              "scrollList/0",
              "Beat 5 slimes | Beat 5 slimes in the sunny hills. | 3 crystals | The world map is in the guild hall. "
              "| Back"),
          std::pair(
              "scrollList/1",
              "Beat 3 wolves | Beat 3 wolves in the sunny hills. | 100 experience | The world map is in the guild "
              "hall. | Back | Go there")}) {
        ASSERT_TRUE(PressAndWait(row));
        EXPECT_EQ(StateOf("HomeMissionList/detailPopup"), shown) << "a reached one was paid at once";
        // Compared as a string_view, because two plain character pointers would be compared by
        // address. The icon belongs to the second row, which pays experience, while the first pays
        // crystals.
        EXPECT_EQ(Driver::Shows("rect/expIcon"), row == std::string_view("scrollList/1"));
        Driver::Back();
        StepSeconds(0.5);
    }
    EXPECT_EQ(StateOf("scrollList/2"),
              "Daily | Beat 3 goblin archers | Reward | 200 | Progress | 0/1 | At Lowland: Sunken road");
    // The result of the press is not looked at: what counts is that no popup follows. The half
    // second gives one time to appear, since its absence cannot be waited for.
    Driver::Press("scrollList/2");
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("HomeMissionList/detailPopup")) << "its world is closed";
    home->ToHomeMain(true);
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    account->SetMissions(engine::List<Container::Mission>::Empty());
    account->SetDailyMissions(engine::List<Container::DailyMission>::Empty());
    home->ToMissionList();
    ASSERT_TRUE(Settle<HomeMissionListCtrl>());
    std::string lists;
    // The state is read before each press and once more after the loop, so three presses give four
    // states: open, cleared, open again, then daily. The brackets in the text mark the chosen tab.
    for (const char* button : {"changeButton", "changeButton", "dailyTab"}) {
        lists += StateOf("HomeMissionList") + "; ";
        ASSERT_TRUE(PressAndWait(button));
        StepSeconds(0.5);
    }
    EXPECT_EQ(lists + StateOf("HomeMissionList"),
              "[Missions] | Daily | No open missions. | Cleared missions; [Missions] | Daily | No rewards to receive. "
              "| Open missions; [Missions] | Daily | No open missions. | Cleared missions; Missions | [Daily] | No "
              "open missions. | Cleared missions");
}

// Goes from a refused present to a single one, then to all that are left, and in the end fills the
// box twice more from the server's side. The order matters, since each amount and each list builds
// on what was received before.
TEST_F(TownTest, PresentsAreReceivedOneByOneAndAllAtOnce) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("presents");
    TownWitness witness(*home, local.Game());
    Transcript transcript("presents");
    ASSERT_TRUE(Press("presentboxButton"));
    ASSERT_TRUE(Settle<HomePresentBoxCtrl>());
    EXPECT_EQ(witness.Tell(),
              "shows leftSideObjs0/returnButton title, uiRoot/HomePresentBox; hides floatingRoot/HomeFloating, "
              "header/playerRoot, ltdRoot/ltdEffView, uiRoot/HomeMainUI; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, header/ltdRoot, scrollList/0 1 2 3 4 5; asks pbox/list");
    transcript.Note("Presents");
    // Six presents, of which only the spear has levels. They stand ahead of its sender, as "Lv.3 |
    // 2".
    EXPECT_EQ(
        StateOf("scrollList"),
        "Welcome | Potion x3 | 1 min ago | Receive | From the guild | 500 zell | 1 min ago | Receive | From the guild "
        "| Crystal x10 | 1 min ago | Receive | Lv.3 | 2 | Lost and found | Long spear x1 | 1 min ago | Receive | Lost "
        "and found | Rune of insight x1 | 1 min ago | Receive | Welcome, traveller! | Potion x5 | 1 min ago | Receive");
    EXPECT_EQ(PicturesOf("scrollList"),
              "cell thing, Potion, receive key, cell thing, kx_common_icon_coin, receive key, cell thing, "
              "kx_common_icon_crystal, receive key, cell 2, Long spear, kx_common_icon_lance_01, receive key, cell "
              "thing, passive_5103, receive key, cell thing, Potion, receive key");
    EXPECT_TRUE(Driver::Shows("newIcon"));
    // The marks last for the first look only: they are gone among the received presents, and still
    // gone on coming back to the others.
    for (const char* tab : {"receivedTgl", "notReceivedTgl"}) {
        ASSERT_TRUE(Driver::DragOn("HomePresentBox/scrollListView", {0, 200}));
        ASSERT_TRUE(Press(tab));
        StepSeconds(1);
        EXPECT_FALSE(Driver::Shows("newIcon")) << tab;
    }
    // Holds for one request, so the same press can succeed further down. The refused present has
    // to stay in the list.
    local.Game().RefuseOnce("pbox/receive", 12002);
    ASSERT_TRUE(Press("500 zell"));
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("500 zell")) << "nothing was received";
    // This takes in both changes of tab as well as the refusal. pbox/receive is the only request
    // named, so the tabs are filled without asking the server.
    EXPECT_EQ(witness.Tell(),
              "shows 3/levels, ItemSetIcon/runeFrame, scrollList/0, typeRoot/equipTypeIcon itemTypeIcon, "
              "uiRoots5/systemDialog; hides 0/newIcon, 1/newIcon, 2/newIcon, 3/levels newIcon, 4/newIcon, "
              "ItemSetIcon/runeFrame, scrollList/5, typeRoot/equipTypeIcon itemTypeIcon; slides "
              "HomePresentBox/allReceiveButton, Viewport/scrollList, scrollList/0 1 2 3 4; grows "
              "systemDialog/messageDialog; asks pbox/receive");
    transcript.Note("Refused");
    if (Driver::Shows("singleButton")) ASSERT_TRUE(Press("singleButton"));
    ASSERT_TRUE(Press("500 zell"));
    // The new total has the 500 zell in it once. Had the refused try counted too, it would read
    // 6,000.
    EXPECT_TRUE(Until([] { return Driver::Shows("You received:") && Driver::Shows("5,500"); }));
    StepSeconds(0.6);
    EXPECT_EQ(witness.Tell(),
              "shows 2/levels, HomePresentBox/detailWindow, ItemSetIcon/runeFrame, scrollList/0, "
              "typeRoot/equipTypeIcon itemTypeIcon; hides 3/levels, scrollList/3 4, typeRoot/equipTypeIcon "
              "itemTypeIcon, uiRoots5/systemDialog; grows detailWindow/rect; asks pbox/receive");
    transcript.Note("One");
    // Only the zell has left, and the other five keep their order.
    EXPECT_EQ(StateOf("scrollList"),
              "Welcome | Potion x3 | 1 min ago | Receive | From the guild | Crystal x10 | 1 min ago | Receive | Lv.3 | "
              "2 | Lost and found | Long spear x1 | 1 min ago | Receive | Lost and found | Rune of insight x1 | 1 min "
              "ago | Receive | Welcome, traveller! | Potion x5 | 1 min ago | Receive");
    Driver::Back();
    StepSeconds(0.5);
    // Leaves the box for the shop and comes back, to see that the list shown on return still lacks
    // what was received.
    ASSERT_TRUE(Press("toCrystalCharge"));
    ASSERT_TRUE(Settle<HomeCrystalShopCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomePresentBoxCtrl>());
    EXPECT_FALSE(Driver::Shows("500 zell")) << "it stays received";
    ASSERT_TRUE(Press("allReceiveButton"));
    // The zell must stay at 5,500, as that present was taken before. The crystals reach 110 with
    // the ten from the guild.
    EXPECT_TRUE(Until([] { return Driver::Shows("5,500") && Driver::Shows("110"); })) << "the zell came once";
    StepSeconds(1);
    // Covers the visit to the shop too: there is no pbox/list in it, so the box was shown again
    // without asking for a new list. The window now uses allRoot where the single present had
    // singleRoot.
    EXPECT_EQ(witness.Tell(),
              "shows HomePresentBox/emptyText, mainUiRoot/floatingRoot, rect/allRoot; hides mainUiRoot/floatingRoot, "
              "rect/singleRoot, scrollList/0 1 2; slides commonHeader/leftSideObjs0 rightSideObjs0; grows "
              "detailWindow/rect; sounds 1100970, 1100960; asks pbox/receive");
    transcript.Note("All");
    Driver::Back();
    EXPECT_TRUE(Until([] { return Driver::Shows("No presents."); }));
    StepSeconds(0.5);
    // The text for an empty box was already shown beneath the window, so closing that hides it and
    // changes nothing else.
    EXPECT_EQ(witness.Tell(), "hides HomePresentBox/detailWindow");
    EXPECT_TRUE(KnowsWhatHeOwns());
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    Change([](localworld::Account& player) {
        constexpr std::uint32_t weapon = 1, armour = 2, ring = 3, spear = 13010001, clothes = 22010001,
                                strength = 31010001;
        // The first entry names its type and the other two take theirs from it, so it has to stay
        // a full tuple. The numbers of the presents are 100 plus the kind, 101 to 103, and so
        // differ from each other.
        for (const auto& [kind, id, levels] :
             {std::tuple(weapon, spear, engine::List<std::uint32_t>{1, 1, 1}),
              {armour, clothes, {2, 10, 1}},
              {ring, strength, {1, 1, 1}}})
            localworld::Append(player.pboxes, {.pAid = 100 + kind, .cID = kind, .iID = id, .num = 1, .detail = levels});
    });
    ASSERT_TRUE(Press("presentboxButton"));
    ASSERT_TRUE(Settle<HomePresentBoxCtrl>());
    StepSeconds(1);
    // Nothing is received here: the note holds how a weapon, an armour and a ring look in the
    // list.
    transcript.Note("Equipment");
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());

    // Of each kind, and some of them twice.
    Change([](localworld::Account& player) {
        // Drops the three pieces of equipment that were left in the box, so that the next note has
        // only the gifts sent below.
        player.pboxes = engine::Absent;
        constexpr std::uint32_t text = 1;
        // Seven gifts sent twice make fourteen presents, to be received by a single press.
        for (int time = 0; time < 2; ++time)
            for (const std::uint32_t gift : {1, 2, 3, 4, 9, 11, 13}) player.Send(gift, localworld::Now(), text, text);
    });
    ASSERT_TRUE(Press("presentboxButton"));
    ASSERT_TRUE(Settle<HomePresentBoxCtrl>());
    ASSERT_TRUE(PressAndWait("allReceiveButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("rect/allRoot"); }));
    StepSeconds(0.6);
    transcript.Note("Many kinds");
    EXPECT_TRUE(KnowsWhatHeOwns());
    EXPECT_EQ(transcript.Changes(), "");
}

// The missions are reached through the help button of the empty box, not from the town's own
// button.
TEST_F(TownTest, WhoComesFromAnEmptyBoxSeesHisMissionsAsTheyStand) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    Change([](localworld::Account& player) {
        // The button pressed below is part of the text for an empty box, so no present may be
        // left. Mission 2 is changed after the town was entered, so the list has to show a state
        // newer than the one he came in with.
        player.pboxes = engine::Absent;
        for (auto& mission : player.missions)
            if (mission.msID == 2) mission.msState = 1;
    });
    ASSERT_TRUE(Press("presentboxButton"));
    ASSERT_TRUE(Settle<HomePresentBoxCtrl>());
    ASSERT_TRUE(Press("emptyText/helpButton"));
    ASSERT_TRUE(Settle<HomeMissionListCtrl>());
    EXPECT_THAT(StateOf("scrollList"), testing::HasSubstr("Power up equipment | Receive"));
}

TEST_F(TownTest, FeatsAreShownByTheirKinds) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    Change([](localworld::Account& player) {
        // Feat 1 gets 100,000 and feat 6 gets 5, and all others are put to 0. These are the
        // numbers looked for below, as "Quests won" and "Friends".
        for (auto& feat : player.achievements) feat.num = feat.acID == 1 ? 100'000 : feat.acID == 6 ? 5 : 0;
    });
    TownWitness witness(*home, local.Game());
    Transcript transcript("feats");
    ASSERT_TRUE(Press("recodeButton"));
    ASSERT_TRUE(Settle<HomeAchievementListCtrl>());
    EXPECT_EQ(witness.Tell(),
              "shows header/gradation, leftSideObjs0/returnButton title, uiRoot/HomeAchievementList; hides "
              "header/playerRoot, ltdRoot/ltdEffView, mainUiRoot/floatingRoot, uiRoot/HomeMainUI; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0, header/ltdRoot; asks home/achievement");
    transcript.Note("Today");
    EXPECT_TRUE(Driver::Shows("Quests won"));
    EXPECT_EQ(StateOf("Content"),
              "Quests and worlds | Quests won | 100,000 | World battles | 0 | Enemies | Enemies beaten | 0");
    // 100,000 is enough for every step, so all four signs have to be there together.
    for (const char* trophy : {"bronzeTrophyIcon", "silverTrophyIcon", "goldTrophyIcon", "crownIcon"})
        EXPECT_TRUE(Driver::Shows(trophy)) << trophy;
    ASSERT_TRUE(Press("toggles2"));
    // Waits for the old feats to go as well as for a trophy to come, because a trophy alone could
    // still be one of the first tab's.
    EXPECT_TRUE(Until([] { return !Driver::Shows("Quests won") && Driver::Shows("bronzeTrophyIcon"); }));
    StepSeconds(0.5);
    // The same kind of item is both shown and hidden, and no request is named: the second tab is
    // filled from what the first opening asked for.
    EXPECT_EQ(witness.Tell(), "shows Content/HomeAchievementCategoryItem; hides Content/HomeAchievementCategoryItem");
    transcript.Note("All time");
    EXPECT_EQ(StateOf("Content"), "Friends | Friends | 5") << "some are a secret until they have begun";
    EXPECT_TRUE(Driver::Shows("silverTrophyIcon") && !Driver::Shows("crownIcon")) << "for just as many as it takes";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_EQ(transcript.Changes(), "");
}

}  // namespace
