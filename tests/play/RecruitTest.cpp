#include <gmock/gmock.h>

#include "app/AppDelegator.h"
#include "engine/Device.h"
#include "engine/Strings.h"
#include "framework/ConstConfig.h"
#include "framework/LevelManager.h"
#include "gameplay_common/QuestData.h"
#include "home/lobby/HomeQuestLobbyCtrl.h"
#include "home/quest/recruit/HomeQuestPartyRecruitCtrl.h"
#include "home/quest/choice/HomeQuestChapter.h"
#include "home/quest/rooms/HomeQuestMultiRoomSelectCtrl.h"
#include "home/quest/rooms/LevelHomeQuestMultiRoomSelect.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "localworld/game/GameServer.h"
#include "social/GameInvitation.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

/// The window in which a party is called together, opened for a new room.
class RecruitTest : public TownTest {
protected:
    static constexpr std::uint32_t questId = 10100;

    testing::AssertionResult ToWindow() {
        if (const auto result = ToTown(); !result) return result;
        if (const auto result = CloseNotices(); !result) return result;
        ToRecruit();
        return Settle<HomeQuestPartyRecruitCtrl>();
    }
    void ToRecruit() {
        home->ToQuestPartyRecruit(QuestData::CreateQuestData(questId, *home->TableContainer()), true,
                                  SceneHome::List<SceneHome::UserData>::Empty());
    }
    localworld::QuestRoom Room() {
        localworld::QuestRoom room;
        local.Game().Change([&](auto&, localworld::Town& town) {
            if (!town.rooms.empty()) room = town.rooms.begin()->second;
        });
        return room;
    }
};

TEST_F(RecruitTest, ARoomIsOpenedAsTheWindowSays) {
    ASSERT_TRUE(ToWindow());
    KeepLedger("recruiting");
    Ostravins::WebApi::Container::UserMain me;
    Ostravins::Database::ClientDatabase::MyAccount()->GetUserMain(me);
    me.score = 4321;
    Ostravins::Database::ClientDatabase::MyAccount()->SetUserMain(me);
    EXPECT_EQ(TextsOf("HomeQuestPartyRecruit"),
              "Roles wanted | Lv.1 | Traveller | Warrior | Free | All | Free | All | Free | All | "
              "Players wanted | Everyone | Friends | Messenger friends | Level wanted | All levels | Similar level | "
              "Password | None | Password | Comment | Nice to meet you! | Recruit | To go alone, recruit and press "
              "“Start”.");
    ASSERT_TRUE(Press("Friends"));
    ASSERT_TRUE(Press("Similar level"));
    ASSERT_TRUE(Press("playerSlot1/playersInfo1/button"));
    StepSeconds(0.3);  // it grows
    Transcript transcript("recruiting");
    transcript.Note("Roles wanted");
    EXPECT_EQ(transcript.Changes(), "");
    EXPECT_EQ(StateOf("HomeQuestPartyRecruit"),
              "Roles wanted | Lv.1 | Traveller | Warrior | Free | All | All | Free | All | Free | All | Players wanted "
              "| Everyone | [Friends] | Messenger friends | Level wanted | All levels | [Similar level] | Password | "
              "[None] | Password | Comment | Nice to meet you! | Recruit | To go alone, recruit and press “Start”. "
              "| Choose a role | [All] | Tank | "
              "Attacker | Healer | Tap one, or outside to leave it as it is.");
    ASSERT_TRUE(Press("jobTypeRow/jobTypeToggles3"));
    for (const char* place : {"2", "3"}) {
        StepSeconds(0.5);
        ASSERT_TRUE(PressAndWait(std::string("playerSlot") + place + "/playersInfo" + place + "/button"));
        ASSERT_TRUE(PressAndWait(std::string("jobTypeRow/jobTypeToggles") + (*place == '2' ? "1" : "2")));
    }
    EXPECT_FALSE(Driver::Shows("passwordButton"));
    ASSERT_TRUE(Press("passwordRow/passwordToggles1"));
    ASSERT_TRUE(Until([] { return Driver::Type("inputNumber/bg/inputField", "12345"); }));
    ASSERT_TRUE(Press("inputNumber/bg/buttons/yesButton"));
    ASSERT_TRUE(Press("menuBg/recruitButton"));
    ASSERT_TRUE(Until([this] { return Room().shown.qID == questId; }));
    const localworld::QuestRoom room = Room();
    EXPECT_EQ(room.pass, "12345");
    EXPECT_EQ(room.shown.rState, 2u + 8u);
    EXPECT_EQ(room.shown.rFP, 4321u);
    EXPECT_EQ(
        std::vector(room.shown.rFlags.begin(), room.shown.rFlags.end()), (std::vector<std::uint32_t>{7, 4, 1, 2}));
    EXPECT_EQ(room.shown.greeting, "Nice to meet you!");

    ASSERT_TRUE(Settle<HomeQuestLobbyCtrl>());
    ASSERT_TRUE(Until([] { return Driver::Shows("Ready"); }));
    StepSeconds(0.5);
    EXPECT_THAT(StateOf("HomeQuestLobby"),
                testing::HasSubstr("Players | 1/4 | Password | Yes | Players wanted | Friends | Roles wanted | Certain "
                                   "roles | Level wanted | Similar level"));
    ASSERT_TRUE(PressAndWait("recruitButton"));
    ASSERT_TRUE(PressAndWait("playerSlot2/playersInfo2/button"));
    EXPECT_EQ(StateOf("jobTypeRow"), "All | [Tank] | Attacker | Healer");
    ASSERT_TRUE(PressAndWait("jobTypeRow/jobTypeToggles1"));  // the chosen one
    EXPECT_FALSE(Driver::Shows("Choose a role"));
    ASSERT_TRUE(PressAndWait("passwordButton"));
    ASSERT_TRUE(PressAndWait("inputNumber/bg/buttons/cancelButton"));
    EXPECT_EQ(StateOf("HomeQuestPartyRecruit"),
              "Recruit | Roles wanted | Lv.1 | Traveller | Warrior | Free | Healer | Free | Tank | Free | Attacker | "
              "Players wanted | Everyone | [Friends] | Level wanted | All levels | [Similar level] | Password | None | "
              "[Password] | 12345 | Comment | Nice to meet you! | Close | Change")
        << "whom he looks for already";
    ASSERT_TRUE(PressAndWait("menuBg/recruitButton"));
    ASSERT_TRUE(Press("toQuestButton"));
    EXPECT_TRUE(PlayUntil([this] { return IsAt("GameBattle"); }));
}

TEST_F(RecruitTest, TheMessengerCallsFriendsIntoAnOpenRoom) {
    ASSERT_TRUE(ToWindow());
    Record("messenger");
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(Press("Messenger friends"));
    EXPECT_EQ(witness.Tell(), "");
    const auto write = [this](const char* password) {
        if (auto typed = Until([=] { return Driver::Type("inputNumber/bg/inputField", password); }); !typed)
            return typed;
        return Press("inputNumber/bg/buttons/yesButton");
    };
    for (const bool isGivenUp : {true, false}) {
        ASSERT_TRUE(Press("passwordToggles1"));
        StepSeconds(0.5);
        if (isGivenUp) ASSERT_TRUE(PressAndWait("inputNumber/bg/buttons/cancelButton"));
        EXPECT_EQ(StateOf("HomeQuestPartyRecruit").find("[None]") != std::string::npos, isGivenUp);
    }
    ASSERT_TRUE(write("1234"));
    ASSERT_TRUE(ReadNotice("A password has five digits."));
    ASSERT_TRUE(write("12345"));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(), "shows menuBg/passwordButton");
    EXPECT_TRUE(Driver::Shows("12345"));
    ASSERT_TRUE(Press("passwordToggles0"));
    EXPECT_FALSE(Driver::Shows("12345"));
    ASSERT_TRUE(Press("menuBg/recruitButton"));
    ASSERT_TRUE(Settle<HomeQuestLobbyCtrl>());
    const localworld::QuestRoom room = Room();
    EXPECT_EQ(room.pass, "");
    EXPECT_EQ(room.shown.rState, 1u) << "whoever reads the message can come";
    ASSERT_EQ(engine::Device::Get().openedPages.size(), 1u);
    const std::string link = engine::EscapeUrl(engine::FormatText(
        AppDelegator::Instance()->ConstConfigInstance()->Current().PartyRecruitUrlFormat, room.shown.rNum));
    EXPECT_NE(engine::Device::Get().openedPages[0].find(link), std::string::npos)
        << engine::Device::Get().openedPages[0];
    StepSeconds(1);
    ASSERT_TRUE(Press("recruitButton"));
    EXPECT_TRUE(ReadNotice("You are recruiting through the messenger."));
}

TEST_F(RecruitTest, ARefusedCommentOpensNoRoom) {
    ASSERT_TRUE(ToWindow());
    KeepLedger("refused_comment");
    for (const char* choice : {"Friends", "Similar level", "playerSlot1/playersInfo1/button", "Healer"})
        ASSERT_TRUE(PressAndWait(choice));
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    ToRecruit();  // nothing of it is left
    ASSERT_TRUE(Settle<HomeQuestPartyRecruitCtrl>());
    Record("refused_comment");
    constexpr int isUnderWay = 21110;
    local.Game().RefuseOnce("quest/recruit", isUnderWay);
    ASSERT_TRUE(Press("menuBg/recruitButton"));
    ASSERT_TRUE(ReadNotice("Recruiting is over."));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("commentButton"));
    ASSERT_TRUE(Until([] { return Driver::Type("inputMessage/bg/inputField", "Ask the Moderator"); }));
    ASSERT_TRUE(Press("inputMessage/bg/buttons/yesButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Ask the Moderator"); }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("menuBg/recruitButton"));
    ASSERT_TRUE(ReadNotice("This text contains words that cannot be used."));
    EXPECT_EQ(Room().shown.qID, 0u);
    EXPECT_FALSE(Driver::Shows("Ask the Moderator"));
}

/// The list of rooms, with two in which residents wait.
class RoomListTest : public TownTest {
protected:
    static constexpr std::uint32_t openRoom = 901, lockedRoom = 902;

    void OpenRooms() {
        local.Game().Change([](localworld::Accounts& accounts, localworld::Town& town) {
            const auto open = [&](std::uint32_t rNum, const char* leader, std::uint32_t rState, const char* pass) {
                for (const auto& account : accounts.All())
                    if (account->user.uName == leader) {
                        localworld::QuestRoom& room = town.rooms[rNum] = {};
                        room.shown = {.rNum = rNum, .rState = rState, .qID = 10100};
                        room.pass = pass;
                        room.members = {{account->Id(), 0, 1}};
                    }
            };
            open(openRoom, "Mira", 1, "");
            open(lockedRoom, "Bors", 1 + 8, "12345");
        });
    }
    testing::AssertionResult ToList() {
        if (const auto result = ToTown(); !result) return result;
        if (const auto result = CloseNotices(); !result) return result;
        OpenRooms();
        home->ToQuestMultiRoomList();
        return Settle<HomeQuestMultiRoomSelectCtrl>();
    }
    /// Between which powers of their leaders rooms are looked for, after each of these presses.
    std::string Powers(const std::vector<const char*>& steps) {
        std::string ranges;
        for (const char* step : steps) {
            EXPECT_TRUE(Press(step));
            StepSeconds(0.3);
            ranges += TextsOf("filterBg/minScoreText") + "-" + TextsOf("filterBg/maxScoreText") + ", ";
        }
        return ranges;
    }
    std::size_t Members(std::uint32_t rNum) {
        std::size_t members = 0;
        local.Game().Change([&](auto&, localworld::Town& town) { members = town.rooms[rNum].members.size(); });
        return members;
    }
};

TEST_F(RoomListTest, ALockedRoomIsFoundAndJoinedByItsPassword) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        player.quests = {{.qID = 10100, .qState = 1, .clears = 3, .bTime = 95}};
    }));
    ASSERT_TRUE(ToList());
    Record("locked_room");
    KeepLedger("locked_room");
    local.Game().Change([](auto&, localworld::Town& town) {
        town.rooms[lockedRoom].shown.rFlags = {7u, 4u, 7u, 7u}, town.rooms[lockedRoom].shown.rFP = 300;
    });
    EXPECT_TRUE(Driver::Shows("Mira"));
    ASSERT_TRUE(Press("tabs/searchToggles4"));
    ASSERT_TRUE(Until([] { return Driver::Type("inputNumber/bg/inputField", "1234"); }));
    ASSERT_TRUE(Press("inputNumber/bg/buttons/yesButton"));
    StepSeconds(1);
    ASSERT_TRUE(PressAndWait("singleRect/singleButton")) << "too short";
    ASSERT_TRUE(PressAndWait("tabs/searchToggles0"));
    ASSERT_TRUE(PressAndWait("tabs/searchToggles4"));
    ASSERT_TRUE(PressAndWait("inputNumber/bg/buttons/cancelButton"));
    EXPECT_FALSE(Driver::Shows("Mira") || Driver::Shows("Bors")) << "no room without a password";
    ASSERT_TRUE(Press("Search again"));
    ASSERT_TRUE(Until([] { return Driver::Type("inputNumber/bg/inputField", "12345"); }));
    ASSERT_TRUE(Press("inputNumber/bg/buttons/yesButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Bors") && !Driver::Shows("Mira"); }));
    EXPECT_EQ(TextsOf("sortInfo"), "Password | Filter: Off");
    ASSERT_TRUE(PressAndWait("Search again"));
    EXPECT_TRUE(Driver::Shows("Bors") && !Driver::Shows("Mira")) << "by the same password";
    ASSERT_TRUE(Press("partyButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("infoCloseButton"));
    ASSERT_TRUE(Press("bgButton"));
    ASSERT_TRUE(Until([this] { return Members(lockedRoom) == 2; }));
    EXPECT_TRUE(Settle<HomeQuestLobbyCtrl>());
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Details"));
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("01:35")) << "he has won it before";
    ASSERT_TRUE(PressAndWait("closeButton"));
    ASSERT_TRUE(Press("leaveRoom"));
    ASSERT_TRUE(Settle<HomeQuestMultiRoomSelectCtrl>());
    EXPECT_TRUE(Until([] { return Driver::Shows("Bors") && Driver::Shows("Mira"); })) << "all rooms again";
}

TEST_F(RoomListTest, EachTabListsItsRooms) {
    ASSERT_TRUE(ToList());
    local.Game().Change([](localworld::Accounts&, localworld::Town& town) {
        constexpr std::uint32_t tilde = 1003, quill = 1005, forEvent = 32, fromBattle = 16;
        town.rooms[903].shown = {.rNum = 903, .rState = forEvent, .qID = 120100};
        town.rooms[903].members = {{quill, 0, 1}};
        town.rooms[904].shown = {.rNum = 904, .rState = 1 + fromBattle, .qID = 10100};
        town.rooms[904].members = {{tilde, 0, 1}, {quill + 1, 1, 2}};
    });
    Transcript transcript("rooms");
    TownWitness witness(*home, local.Game());
    const auto title = [] { return TextsOf("sortInfo"); };
    std::string shown;
    for (const char* tab :
         {"tabs/searchToggles1", "tabs/searchToggles2", "tabs/searchToggles3", "tabs/searchToggles0"}) {
        StepSeconds(1);
        ASSERT_TRUE(PressAndWait(tab));
        StepSeconds(1);
        transcript.Note(tab);
        shown += title() + (Driver::Shows("Mira") ? ": Mira" : "") + (Driver::Shows("Bors") ? ", Bors" : "") + "; ";
    }
    constexpr std::uint32_t notYetHis = 20200, newerThanThisGame = 99999;
    for (const std::uint32_t quest : {notYetHis, newerThanThisGame}) {
        local.Game().Change([&](localworld::Accounts& accounts, localworld::Town& town) {
            town.rooms[openRoom].shown.qID = quest;
            localworld::Append(accounts.All().back()->quests, {.qID = newerThanThisGame, .qState = 1});
        });
        ASSERT_TRUE(PressAndWait("Search again"));
        ASSERT_TRUE(PressAndWait("Mira"));
        StepSeconds(0.5);
        transcript.Note(quest == notYetHis ? "Not yet his" : "Newer than this game");
        ASSERT_TRUE(PressAndWait("singleRect/singleButton"));
    }
    local.Game().Change([](auto&, localworld::Town& town) { town.rooms.clear(); });
    ASSERT_TRUE(PressAndWait("Search again"));
    StepSeconds(0.5);
    transcript.Note("None any more");
    EXPECT_EQ(shown,
              "Events | Filter: Off; Running | Filter: Off; Friends | Filter: Off: Mira, Bors; Quests | Filter: Off: "
              "Mira, Bors; ");
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(RoomListTest, ARoomThatHasFilledUpLeavesTheList) {
    ASSERT_TRUE(ToList());
    Record("filled_rooms");
    constexpr int isGone = 21102, isOver = 21110;
    for (const auto& [code, notice, tab] :
         {std::tuple(isGone, "You cannot join this room.", "tabs/searchToggles3"),
          std::tuple(isOver, "This quest cannot be continued any more.", "tabs/searchToggles0")}) {
        local.Game().RefuseOnce("quest/join", code);
        ASSERT_TRUE(Press("Mira"));
        ASSERT_TRUE(ReadNotice(notice));
        EXPECT_TRUE(Until([] { return !Driver::Shows("Mira") && Driver::Shows("Bors"); }));
        StepSeconds(1);
        ASSERT_TRUE(Press(tab));
        ASSERT_TRUE(Until([] { return Driver::Shows("Mira"); })) << "a new search tells whether it is there";
        StepSeconds(1);
    }
    ASSERT_TRUE(Press("Bors"));
    ASSERT_TRUE(Until([] { return Driver::Type("inputNumber/bg/inputField", "54321"); }));
    ASSERT_TRUE(Press("inputNumber/bg/buttons/yesButton"));
    ASSERT_TRUE(ReadNotice("The password is wrong."));
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("Bors"));
    local.Game().Change([](auto&, localworld::Town& town) {
        auto& members = town.rooms[openRoom].members;
        for (std::uint32_t slot = 1; slot < 4; ++slot) members.push_back({99 + slot, slot, 1});
    });
    ASSERT_TRUE(Press("Mira"));
    ASSERT_TRUE(Press("singleRect/singleButton"));
    EXPECT_TRUE(Until([] { return !Driver::Shows("Mira") && Driver::Shows("Bors"); }));
    local.Game().Change([](auto&, localworld::Town& town) { town.rooms[lockedRoom].isListed = false; });
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Bors"));
    ASSERT_TRUE(Until([] { return Driver::Type("inputNumber/bg/inputField", "12345"); }));
    ASSERT_TRUE(Press("inputNumber/bg/buttons/yesButton"));
    ASSERT_TRUE(Press("singleRect/singleButton"));
    EXPECT_TRUE(Until([] { return !Driver::Shows("Bors"); }));
    EXPECT_EQ(Members(lockedRoom), 1u) << "they have gone into their battle";
}

TEST_F(RoomListTest, TheFilterAsksForOneThingAtATime) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    OpenRooms();
    Ostravins::WebApi::Container::UserMain me;
    Ostravins::Database::ClientDatabase::MyAccount()->GetUserMain(me);
    me.score = 97500;
    Ostravins::Database::ClientDatabase::MyAccount()->SetUserMain(me);
    home->ToQuestMultiRoomList();
    ASSERT_TRUE(Settle<HomeQuestMultiRoomSelectCtrl>());
    KeepLedger("filtered_rooms");
    Record("filtered_rooms");
    ASSERT_TRUE(PressAndWait("sortButton"));
    ASSERT_TRUE(PressAndWait("gRankToggles1"));
    EXPECT_EQ(Powers({"maxAdd", "maxAdd", "minAdd", "minAdd", "minAdd", "maxDec", "minDec"}),
              "96000-99000, 96000-99000, 97000-99000, 98000-99000, 98000-99000, 97000-98000, 96000-98000, ");
    EXPECT_EQ(
        StateOf("filterWindow"),
        "to | Rank | Rank 1 | Rank 2 | Rank 3 | Rank 4 | Level | [Similar level] | Power 97500 | 96000 | 98000 | All "
        "quests | Reset | OK")
        << "by power instead of ranks";
    ASSERT_TRUE(PressAndWait("filterRightButton"));
    EXPECT_FALSE(Driver::Shows("Mira") || Driver::Shows("Bors"));
    ASSERT_TRUE(PressAndWait("sortButton"));
    ASSERT_TRUE(PressAndWait("gRankToggles2"));
    EXPECT_EQ(
        StateOf("filterWindow"),
        "to | Rank | Rank 1 | Rank 2 | [Rank 3] | Rank 4 | Level | Similar level | Power 97500 | 96000 | 98000 | All "
        "quests | Reset | OK")
        << "and the other way round";
    ASSERT_TRUE(PressAndWait("filterRightButton"));
    EXPECT_TRUE(Until([] { return Driver::Shows("Mira") && Driver::Shows("Bors"); }));
    for (const char* button : {"tabs/searchToggles3", "sortButton", "gRankToggles1", "filterRightButton"})
        ASSERT_TRUE(PressAndWait(button));
    EXPECT_EQ(TextsOf("sortInfo"), "Quests | Filter: On") << "all ranks have their rooms there";
}

TEST_F(RoomListTest, OnlyRoomsOfAChosenQuestAreLookedFor) {
    ASSERT_TRUE(ToList());
    KeepLedger("rooms_of_a_quest");
    local.Game().Change([](auto&, localworld::Town& town) { town.rooms[openRoom].shown.qID = 10200; });
    EXPECT_EQ(
        StateOf("scrollList"),
        "Trouble on the plain | Difficulty | Recommended power | 100 | Area | Green plain | Target | King slime | Time "
        "limit | 15 min | Lv.12 | Mira | 1/4 | Members | Trouble on the plain | Difficulty | Recommended power | 100 | "
        "Area | Green plain | Target | King slime | Time limit | 15 min | Lv.15 | Bors | 1/4 | Password: | Yes | "
        "Members");
    Transcript transcript("rooms_of_a_quest");
    transcript.Note("Rooms");
    for (const char* button : {"sortButton", "gRankToggles1"}) ASSERT_TRUE(PressAndWait(button));
    ASSERT_TRUE(Press("questSelectTgl"));
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    ASSERT_TRUE(Press("Trouble on the plain"));
    ASSERT_TRUE(Settle<HomeQuestMultiRoomSelectCtrl>());
    StepSeconds(0.6);
    transcript.Note("One quest chosen");
    EXPECT_EQ(
        StateOf("filterWindow"),
        "to | Rank | Rank 1 | Rank 2 | Rank 3 | Rank 4 | Level | Similar level | Power 221 | 0 | 1000 | [All quests] "
        "| Trouble on the plain | Reset | OK");
    ASSERT_TRUE(Press("filterRightButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Bors") && !Driver::Shows("Mira"); }));
    StepSeconds(0.6);
    transcript.Note("Its rooms");
    EXPECT_EQ(transcript.Changes(), "");
    ASSERT_TRUE(PressAndWait("sortButton"));
    EXPECT_EQ(Powers({"minDec", "maxDec", "minAdd", "minAdd", "maxDec", "maxDec", "maxDec", "maxAdd", "maxAdd"}),
              "0-1000, 0-1000, 1000-2000, 2000-3000, 1000-2000, 0-1000, 0-1000, 0-2000, 0-3000, ");
    EXPECT_EQ(
        StateOf("filterWindow"),
        "to | Rank | Rank 1 | Rank 2 | Rank 3 | Rank 4 | Level | [Similar level] | Power 221 | 0 | 3000 | All quests "
        "| Trouble on the plain | Reset | OK");
    ASSERT_TRUE(Driver::Hold("maxAdd", 1.5));
    EXPECT_EQ(TextsOf("maxScoreText"), "24000") << "a held button goes on, step by step";
    ASSERT_TRUE(PressAndWait("filterLeftButton"));
    EXPECT_EQ(
        StateOf("filterWindow"),
        "to | Rank | Rank 1 | Rank 2 | Rank 3 | Rank 4 | Level | Similar level | Power 221 | 0 | 1000 | All quests | "
        "Reset | OK");
    ASSERT_TRUE(Press("filterRightButton"));
    EXPECT_TRUE(Until([] { return Driver::Shows("Bors") && Driver::Shows("Mira"); }));
    StepSeconds(0.5);
    ASSERT_TRUE(PressAndWait("sortButton"));
    ASSERT_TRUE(Press("questSelectTgl"));
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    ASSERT_TRUE(PressAndWait("HomeQuestChapterSelect/tabs/eventToggle"));
    ASSERT_TRUE(Press("Harvest feast"));
    ASSERT_TRUE(Settle<HomeQuestMultiRoomSelectCtrl>());
    ASSERT_TRUE(PressAndWait("filterRightButton"));
    EXPECT_EQ(TextsOf("sortInfo"), "Events | Filter: On") << "they have a tab of their own";
    ASSERT_TRUE(Press("footer/toAdventure"));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    home->ToQuestMultiRoomList();
    ASSERT_TRUE(Settle<HomeQuestMultiRoomSelectCtrl>());
    EXPECT_EQ(TextsOf("sortInfo") + " " + StateOf("HomeQuestMultiRoomSelect/tabs"),
              "Quests | Filter: Off [All] | Events | Running | Friends | Password")
        << "each visit begins with all";
}

TEST_F(RoomListTest, AnotherLevelCanHostIt) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    auto* level = Quon::Sys::LevelManager::AddLevel<LevelHomeQuestMultiRoomSelect>("Rooms");
    StepSeconds(1);
    EXPECT_FALSE(level->IsLoadComplete()) << "it waits for its rooms";
    level->SetRooms({{.rNum = 7, .qID = 10100, .uName = "Zoe"}});
    ASSERT_TRUE(Until([&] { return level->IsLoadComplete(); }));
    level->CreateMainUi();
    level->InitObjects(home);
    level->ComebackUILevel(home, nullptr);
    EXPECT_TRUE(Until([] { return Driver::Shows("Zoe"); }));
    bool isLeft = false;
    level->PushFooterButton(engine::Bind(home, [&] { isLeft = true; }));
    EXPECT_TRUE(Until([&] { return isLeft && !Driver::Shows("Zoe"); }));
    level->FinishObjects(home, true);
    level->Destroy();
}

TEST_F(RoomListTest, AFriendsLinkStartsTheGameInHisRoom) {
    ASSERT_TRUE(ToTown());
    OpenRooms();
    const std::string link =
        engine::FormatText(AppDelegator::Instance()->ConstConfigInstance()->Current().PartyRecruitUrlFormat, openRoom);
    Start();
    engine::Device::Get().launchAddress = link;
    ASSERT_TRUE(PlayTo("Home"));
    home = world.Find<SceneHome>();
    EXPECT_TRUE(Settle<HomeQuestLobbyCtrl>(30));
    EXPECT_EQ(Members(openRoom), 2u);
    EXPECT_FALSE(AppDelegator::Instance()->Invitation()->IsInvitation()) << "it leads there once";
}

TEST_F(RoomListTest, WhoIsCalledAwayOnHisWayToAFriendTakesNoPlace) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    OpenRooms();
    local.Game().TakeCalls();
    local.Game().SetDay(localworld::GameServer::Day::Slow);
    AppDelegator::Instance()->Invitation()->Init(true, openRoom, "");
    AppDelegator::Instance()->Invitation()->SetUp(home);
    EXPECT_TRUE(Until([this] {
        local.Game().LetThrough(1);
        return std::ranges::count(local.Game().TakeCalls(), "quest/join") != 0;
    }));
    Quon::Sys::LevelManager::JumpScene("Title", false, true, false);
    StepSeconds(2);
    local.Game().SetDay(localworld::GameServer::Day::Good);
    EXPECT_TRUE(world.StepUntil([this] { return Members(openRoom) == 1; }, 300));
}

TEST_F(RoomListTest, ALinkToARoomThatIsGoneLeadsIntoTheTown) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    const auto follow = [this](const char* answer) {
        AppDelegator::Instance()->Invitation()->Init(true, openRoom, "");
        AppDelegator::Instance()->Invitation()->SetUp(home);
        EXPECT_TRUE(ReadNotice(answer));
        EXPECT_FALSE(AppDelegator::Instance()->Invitation()->IsInvitation());
        StepSeconds(1);
    };
    follow("You cannot join this room.");
    constexpr int isNotOpen = 21001;
    constexpr std::uint32_t newerThanThisGame = 99999;
    OpenRooms();
    local.Game().Change([](auto&, localworld::Town& town) { town.rooms[openRoom].shown.qID = newerThanThisGame; });
    follow("You cannot join this room.");
    OpenRooms();
    local.Game().RefuseOnce("quest/join", isNotOpen);
    follow("You have not opened this quest yet.");

    const std::string link =
        engine::FormatText(AppDelegator::Instance()->ConstConfigInstance()->Current().PartyRecruitUrlFormat, 999);
    Start();
    engine::Device::Get().launchAddress = link;
    ASSERT_TRUE(PlayTo("Home"));
    home = world.Find<SceneHome>();
    ASSERT_TRUE(ReadNotice("You cannot join this room."));
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("header/goldText") && Driver::Shows("footer/toMyRoom"));
}

}  // namespace
