#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Input.h"
#include "gameplay_common/BattleType.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/QuestData.h"
#include "home/lobby/HomeQuestLobbyCtrl.h"
#include "home/blacksmith/list/HomeBlacksmithEquipSelectCtrl.h"
#include "home/myroom/HomeEquipmentDetail.h"
#include "home/myroom/HomeMyRoomEquip.h"
#include "home/myroom/palette/HomePaletteEditCtrl.h"
#include "home/quest/choice/HomeQuestChapter.h"
#include "home/quest/choice/HomeQuestMultiSelect.h"
#include "home/quest/orders/HomeFoodMenu.h"
#include "home/quest/orders/HomeFoodOrder.h"
#include "home/quest/rooms/HomeQuestMultiRoomSelectCtrl.h"
#include "home/quest/rooms/HomeQuestSoloLobby.h"
#include "home/system/AccountLink.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "localworld/game/GameServer.h"
#include "localworld/relay/RelayServer.h"
#include "localworld/sdk/LocalSdk.h"
#include "realtime/RelayManager.h"
#include "social/FriendMark.h"
#include "social/party/PartyPlayerInfoObj.h"
#include "tests/support/PublisherGate.h"
#include "tests/support/RoomTalk.h"
#include "tests/support/StageWitness.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;
using LobbyAction = Ostravins::SocketConstants::LobbyAction;

/// A room for a quest, entered without the screens before, and one of the guild's residents with a client of his own.
class LobbyTest : public TownTest {
protected:
    static constexpr std::uint32_t questId = 10100, resident = 1002;
    std::uint32_t room = 7;

    /// The first of them leads.
    void MakeRoom(const std::vector<std::uint32_t>& members) {
        local.Game().Change([&](localworld::Accounts&, localworld::Town& town) {
            localworld::QuestRoom& made = town.rooms[room];
            made.shown = {.rNum = room, .qID = questId};
            made.members.clear();
            for (std::uint32_t uID : members) {
                const auto place = static_cast<std::uint32_t>(made.members.size());
                made.members.push_back({uID, place, 1000 + place});
            }
        });
    }
    std::size_t MembersOnServer() {
        std::size_t count = 0;
        local.Game().Change([&](localworld::Accounts&, localworld::Town& town) {
            if (const auto found = town.rooms.find(room); found != town.rooms.end())
                count = found->second.members.size();
        });
        return count;
    }
    static std::uint32_t Me() {
        return static_cast<std::uint32_t>(AppDelegator::Instance()->ConfigInstance()->ViewerID());
    }
    std::string RoomName() const {
        const std::string server = AppDelegator::Instance()->ConfigInstance()->ServerName();
        return OstravinsSharedUtil::MakeRoomName(server, Ostravins::BattleType::Quest, room);
    }
    testing::AssertionResult Arrive() {
        const auto result = ToTown();
        return result ? CloseNotices() : result;
    }
    void ToLobby(bool isHost) {
        RecruitInfo info;
        info.condition = 1;
        info.jobs = {7, 7, 7, 7};
        home->ToQuestLobby(
            QuestData::CreateQuestData(questId, *home->TableContainer()), RoomName(), room, isHost, info, isHost);
    }
    testing::AssertionResult EnterLobby(bool isHost) {
        ToLobby(isHost);
        const auto result = Settle<HomeQuestLobbyCtrl>();
        return result ? See("Ready") : result;
    }
    testing::AssertionResult EnterSoloLobby() {
        if (const auto came = Arrive(); !came) return came;
        MakeRoom({Me()});
        home->ToQuestSoloLobby(QuestData::CreateQuestData(questId, *home->TableContainer()), RoomName(), room);
        const auto result = Settle<HomeQuestSoloLobbyCtrl>();
        return result ? See("playerObject/playerName") : result;
    }
    bool JoinOther() {
        return other.CallConnect(local.Relay().Address(), RoomName(), "app", "1.2", "Other", resident) &&
               Together([&] { return other.IsJoined(); });
    }
    void OtherIs(int status) { other.SendMyStatusAtRoom(other.MyActorNr(), resident, status); }
    void OtherSays(LobbyAction action, const engine::List<std::int32_t>& values) {
        other.OnLobbyAction(static_cast<std::uint8_t>(action), static_cast<std::uint32_t>(other.MyActorNr()), values);
    }
    /// Also what that member can't know.
    static void RoomPassesOn(LobbyAction action, std::uint32_t member, const engine::List<std::int32_t>& values) {
        auto& line = dynamic_cast<Ostravins::Relay::OstravinsSocket&>(*Quon::Sys::RelayManager::Client());
        line.OnEventLobbyAction(static_cast<std::uint8_t>(action), member, values);
    }
    /// The server knows of it; the player hears of it in the room, or when he looks.
    void AsksForFriendship(std::uint32_t suitor) {
        local.Game().Change([suitor](localworld::Accounts& accounts, auto&) {
            accounts.ById(Me())->bonds = {{.uID = suitor, .fState = 2}};
            accounts.ById(suitor)->bonds = {{.uID = Me(), .fState = 1}};
        });
    }
    testing::AssertionResult Say(const std::string& text) {
        const auto said = TownTest::Say(text);
        return said ? See(text) : said;
    }
    /// Also what the members of the room say to each other, in a file of tests/play/messages.
    void Record(const std::string& name) {
        TownTest::Record(name);
        talk.emplace(local.Relay());
        said.emplace(name, "messages");
    }
    void TearDown() override {
        if (said) {
            said->Write("Members and room", talk->Tell());
            EXPECT_EQ(said->Changes(), "");
            talk.reset();
        }
        TownTest::TearDown();
    }
    /// Both clients go on until it holds.
    testing::AssertionResult Together(const std::function<bool()>& holds) {
        return Until([&] { return other.UpdateLoop(), holds(); });
    }
    testing::AssertionResult See(std::string_view text) {
        return Together([text] { return Driver::Shows(text); });
    }
    /// Both stand in the lobby, and the server has his words, of which nobody has heard yet.
    testing::AssertionResult WaitWithOtherWhoWrites(const std::string& words) {
        if (const auto came = Arrive(); !came) return came;
        MakeRoom({Me(), resident});
        if (const auto entered = EnterLobby(true); !entered) return entered;
        if (!JoinOther()) return testing::AssertionFailure() << "he can't join";
        OtherIs(1);
        if (const auto seen = See("Bors"); !seen) return seen;
        StepSeconds(1);
        local.Game().Change([&](auto&, localworld::Town& town) {
            town.rooms.at(room).chat.push_back({.cNum = 1, .uID = resident, .message = words, .target = 1});
        });
        return testing::AssertionSuccess();
    }

    Ostravins::Relay::OstravinsSocket other;

private:
    std::optional<RoomTalk> talk;
    std::optional<Transcript> said;
};

TEST_F(LobbyTest, WhoStartsAloneStandsInTheBattle) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    BattleDataContainer::IsIntermediatePlayer = true;  // to his last battle he came late
    ASSERT_TRUE(EnterLobby(true));
    ASSERT_TRUE(Press("toQuestButton"));
    ASSERT_TRUE(PlayUntil([this] { return IsAt("GameBattle"); }));
    EXPECT_FALSE(BattleDataContainer::IsIntermediatePlayer);
    EXPECT_EQ(BattleDataContainer::QuestRoomNumber, room);
}

TEST_F(LobbyTest, WhoLeavesAsItBeginsFightsAllTheSame) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    local.Relay().SetSilent(true);
    for (const char* press : {"toQuestButton", "releaseRoom", "Yes"}) ASSERT_TRUE(Press(press));
    local.Relay().SetSilent(false);
    ASSERT_TRUE(PlayUntil([this] { return IsAt("GameBattle"); }));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("menuButton"); }, 20)) << "in his room";
    EXPECT_EQ(MembersOnServer(), 1u);
}

TEST_F(LobbyTest, TheMembersTalkWhileTheyWait) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    KeepLedger("lobby_talk");
    AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
    // Who has come in says something on the server.
    local.Game().Change([this](localworld::Accounts&, localworld::Town& town) {
        town.rooms.at(room).chat.push_back({.cNum = 1, .uID = Me(), .message = "Anybody there?"});
    });
    // What was begun stays while he looks for a stamp, and also when he thinks better of what he has added.
    const auto written = [] { return TextsOf("inputRoot/inputMessageButton"); };
    ASSERT_TRUE(PressAndWait("inputMessageButton"));
    engine::Input::FeedText("I thi");
    StepSeconds(0.1);
    ASSERT_TRUE(PressAndWait("inputRoot/stampButton"));
    ASSERT_TRUE(PressAndWait("closeArea"));
    EXPECT_EQ(written(), "I thi");
    ASSERT_TRUE(PressAndWait("inputMessageButton"));
    engine::Input::FeedText("nk so");
    StepSeconds(0.1);
    EXPECT_EQ(written(), "I think so");
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_EQ(written(), "I thi");
    ASSERT_TRUE(TownTest::Say("nk"));
    EXPECT_TRUE(See("I think"));
    ASSERT_TRUE(Say("Here I am"));
    EXPECT_TRUE(Until([] { return Driver::Shows("Anybody there?"); }));
    ASSERT_TRUE(PressAndWait("inputRoot/stampButton"));
    ASSERT_TRUE(PressAndWait("inputMessageButton"));
    EXPECT_TRUE(engine::ScreenKeyboard::IsVisible()) << "the stamps make way for it";
    EXPECT_FALSE(Driver::Shows("stampListRoot"));
    Driver::Back();
    StepSeconds(0.5);
    ASSERT_TRUE(PressAndWait("targetTypeBtn"));
    ASSERT_TRUE(Say("My friends alone"));
    ASSERT_TRUE(Press("chatLogButton"));
    EXPECT_TRUE(See("Traveller: My friends alone")) << "he is no friend of his own, and reads it all the same";
}

TEST_F(LobbyTest, WhatIsWrittenInAWindowDoesNotGoIntoTheChat) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
    // He has changed his mind, and says it to the whole guild.
    for (const char* next : {"inputMessageButton", "recruitButton", "commentButton", "inputMessage/bg/inputField"})
        ASSERT_TRUE(PressAndWait(next)) << next;
    engine::Input::FeedText("Bring potions");
    StepSeconds(0.3);
    EXPECT_EQ(TextsOf("inputMessage/bg/inputField"), "Bring potions");
    EXPECT_EQ(Driver::Find("inputMessageButton/inputMessageText", false)->Get<engine::Text>()->GetText(), "");
}

TEST_F(LobbyTest, WhatTheRoomIsToldOfIsHeardAtOnce) {
    ASSERT_TRUE(WaitWithOtherWhoWrites("Anybody there?"));
    OtherSays(LobbyAction::None, engine::Absent);
    EXPECT_TRUE(Until([this] { return other.UpdateLoop(), Driver::Shows("Anybody there?"); }, 2));
    bool isTold = false;
    other.OnEventLobbyAction =
        engine::Bind(home, [&isTold](std::uint8_t type, std::uint32_t, const auto&) { isTold |= type == 0; });
    AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
    ASSERT_TRUE(Say("Here I am"));
    EXPECT_TRUE(Together([&] { return isTold; }));
}

TEST_F(LobbyTest, WhatSomebodySaysAsHeLeavesIsHeardThen) {
    ASSERT_TRUE(WaitWithOtherWhoWrites("Back in a minute"));
    MakeRoom({Me()});
    other.CallDisconnect();
    ASSERT_TRUE(See("1/4"));
    EXPECT_TRUE(Until([] { return Driver::Shows("Back in a minute"); }, 12)) << "it is asked for every ten seconds";
}

/// The relay has no place left, though the server has given him one.
class FullLobbyTest : public LobbyTest {
protected:
    testing::AssertionResult FillRoom() {
        if (const auto came = Arrive(); !came) return came;
        for (std::size_t i = 0; i < lines.size(); ++i) {
            if (!lines[i].CallConnect(local.Relay().Address(), RoomName(), "app", "1.2", "Other", party[i]))
                return testing::AssertionFailure() << "no line";
            if (const auto joined = All([&] { return lines[i].IsJoined(); }); !joined) return joined;
            lines[i].SendMyStatusAtRoom(lines[i].MyActorNr(), party[i], 0);
        }
        StepSeconds(0.5);
        MakeRoom({party[0], party[1], party[2], Me()});
        return testing::AssertionSuccess();
    }
    testing::AssertionResult All(const std::function<bool()>& holds) {
        return Until([&] {
            for (auto& line : lines) line.UpdateLoop();
            return holds();
        });
    }
    static constexpr std::uint32_t party[] = {resident, 1001, 1003, 1005};
    std::array<Ostravins::Relay::OstravinsSocket, 4> lines;
};

/// The relay keeps a broken line's place for some seconds, which the game server gives away at once.
TEST_F(FullLobbyTest, WhoTakesThePlaceOfOneWhoLeftOnABrokenLineGetsIn) {
    ASSERT_TRUE(FillRoom());
    local.Relay().CutLine(party[3]);
    lines[3].Disconnect();
    ToLobby(false);
    EXPECT_TRUE(All([] { return Driver::Shows("playerFloatings3/playerObject/playerName"); }));
}

TEST_F(FullLobbyTest, WhoDoesNotGetInReadsWhy) {
    ASSERT_TRUE(FillRoom());
    ToLobby(false);
    ASSERT_TRUE(All([] { return Driver::Shows("The room is full."); }));
    StepSeconds(1);
    ASSERT_TRUE(Driver::Press("OK")) << Driver::Describe();
    EXPECT_TRUE(All([] { return !Driver::Shows("HomeQuestLobbyUI"); }));
}

TEST_F(LobbyTest, WhoWaitsIsToldOfTheComingMaintenance) {
    ASSERT_TRUE(Arrive());
    const auto now = static_cast<std::uint32_t>(engine::Clock::Get().UnixSeconds());
    const auto announce = [&](const char* text, std::uint32_t interval, std::uint32_t later = 0) {
        local.Game().SetMaintenance(localworld::Container::Maintenance{
            .pStart = now + later,
            .tStart = now + later + 600,
            .tEnd = now + later + 900,
            .interval = interval,
            .msgP = {text, "", "", ""}});
    };
    announce("The town will be swept.", 4);
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    const auto shows = [] { return Driver::Shows("The town will be swept."); };
    for (const char* when : {"soon", "and from time to time"}) {
        ASSERT_TRUE(Until(shows, 5)) << when;
        StepSeconds(5);
        EXPECT_TRUE(shows()) << "long enough to read it";
        ASSERT_TRUE(Until([&] { return !shows(); }, 5));
        StepSeconds(2);
        EXPECT_FALSE(shows()) << "not all the time";
    }
    ASSERT_TRUE(Until(shows, 5));
    AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
    const auto tellsOther = [] { return Driver::Shows("The town will be painted."); };
    announce("The town will be painted.", 4);
    ASSERT_TRUE(Say("We know"));
    ASSERT_TRUE(Until(tellsOther, 8)) << "the next answer tells otherwise";
    EXPECT_FALSE(shows());
    announce("The town will be painted.", 60);
    ASSERT_TRUE(Say("Again?"));
    EXPECT_TRUE(Until([&] { return !tellsOther(); }, 2)) << "it comes less often now";
    announce("The town will be painted.", 4);
    ASSERT_TRUE(Say("And again?"));
    ASSERT_TRUE(Until(tellsOther, 8));
    announce("The town will be painted.", 4, 300);
    ASSERT_TRUE(Say("Not yet"));
    EXPECT_TRUE(Until([&] { return !tellsOther(); }, 2)) << "it was put off";
    announce("The town will be painted.", 4);
    ASSERT_TRUE(Say("Today, then"));
    ASSERT_TRUE(Until(tellsOther, 8));
    local.Game().SetMaintenance(std::nullopt);
    ASSERT_TRUE(Say("What a pity"));
    EXPECT_TRUE(Until([&] { return !tellsOther(); }, 3)) << "the next answer takes it back";
    AppDelegator::Instance()->Maintenance();  // after all
    ASSERT_TRUE(Until([this] { return IsAt("Title"); }));
    StepSeconds(0.5);
    EXPECT_FALSE(Quon::Sys::RelayManager::Client()->IsJoined()) << "nobody waits for him in the lobby";
}

TEST_F(LobbyTest, TheHostChangesWhomHeLooksFor) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    local.Game().Change([this](auto&, localworld::Town& town) {
        town.rooms.at(room).members[0].slot = 1;
    });  // who led before has left
    ASSERT_TRUE(EnterLobby(true));
    KeepLedger("recruiting_anew");
    TownWitness witness(*home, local.Game());
    Transcript transcript("lobby");
    ASSERT_TRUE(Press("partyInfoButton"));
    StepSeconds(1);
    EXPECT_EQ(
        witness.Tell(),
        "shows HomeQuestLobby/partyInfoPage, header/mask; hides ltdRoot/ltdEffView; grows partyInfoPage/partyInfoRect");
    transcript.Note("The party");
    EXPECT_EQ(
        TextsOf("partyInfoPage"), "Members | Lv.1 | Traveller | Warrior | Power | 221 | Free | Free | Free | Close");
    ASSERT_TRUE(Press("partyInfoCloseButton"));
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(), "shows ltdRoot/ltdEffView; hides HomeQuestLobby/partyInfoPage, header/mask");
    transcript.Note("The lobby");
    const auto isHeaderShaded = [] { return CommonUI::Instance()->Header()->Object()->Find("mask")->IsActive(); };
    for (const bool isGivenUp : {true, false}) {
        ASSERT_TRUE(Press("recruitButton"));
        StepSeconds(1);
        EXPECT_TRUE(isHeaderShaded());
        if (isGivenUp) transcript.Note("Whom he looks for"), Driver::Back(), StepSeconds(1);
        EXPECT_EQ(isHeaderShaded(), !isGivenUp);
    }
    ASSERT_TRUE(PressAndWait("playerSlot1/playersInfo0/button"));
    ASSERT_TRUE(PressAndWait("jobTypeRow/jobTypeToggles1"));
    ASSERT_TRUE(Press("Friends"));
    ASSERT_TRUE(Press("menuBg/recruitButton"));
    ASSERT_TRUE(Until([this] {
        std::uint32_t looksFor = 0;
        local.Game().Change([&](auto&, localworld::Town& town) { looksFor = town.rooms.at(room).shown.rState; });
        return looksFor == 2;
    }));
    StepSeconds(1);
    EXPECT_FALSE(isHeaderShaded());
    transcript.Note("Friends wanted");
    RecruitInfo told;
    dynamic_cast<Ostravins::Relay::OstravinsSocket&>(*Quon::Sys::RelayManager::Client()).GetRecruit(told);
    EXPECT_EQ(told.condition, 2u) << "the others know it, too";
    EXPECT_TRUE(Press("toQuestButton")) << "nothing covers the lobby any longer";
    ASSERT_TRUE(Until([] { return !Driver::Shows("HomeCommonUI/header/goldText"); }));
    EXPECT_EQ(witness.Tell(), "hides HomeCommonUI/header; asks quest/setrecruit");
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(LobbyTest, WhoComesAsTheHostChoosesWhomHeWantsTakesHisPlaceThere) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    StepSeconds(1);
    for (const char* button : {"recruitButton", "playerSlot2/playersInfo2/button", "jobTypeRow/jobTypeToggles1"})
        ASSERT_TRUE(PressAndWait(button));
    const std::string wanted = TextsOf("playerSlot2");
    MakeRoom({Me(), resident});
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    EXPECT_TRUE(Together([] { return TextsOf("playerSlot1").find("Bors") != std::string::npos; }));
    EXPECT_EQ(TextsOf("playerSlot2"), wanted);
}

TEST_F(LobbyTest, TheBlockedAreNotHeard) {
    constexpr std::uint32_t friendly = 1001, stranger = 1005, toFriends = 2;
    ASSERT_TRUE(Arrive());
    MakeRoom({Me(), friendly, resident, stranger});
    ASSERT_TRUE(EnterLobby(true));
    Ostravins::WebApi::Container::UserData blocked;
    blocked.uID = resident;
    Ostravins::Database::ClientDatabase::MyNgUserList()->SetUserDatas({blocked});
    Heard();
    local.Game().Change([this](localworld::Accounts&, localworld::Town& town) {
        town.rooms.at(room).chat.push_back({.cNum = 1, .uID = resident, .message = "Cheap gold"});
        town.rooms.at(room).chat.push_back(
            {.cNum = 1, .uID = stranger, .message = "Only for those I know", .target = toFriends});
        town.rooms.at(room).chat.push_back(
            {.cNum = 2, .uID = friendly, .message = "Anybody there?", .target = toFriends});
        town.rooms.at(room).chat.push_back({.cNum = 3, .uID = friendly, .csID = 2});
        town.rooms.at(room).chat.push_back({.cNum = 4, .uID = Me(), .message = "Only you", .target = toFriends});
    });
    ASSERT_TRUE(Until([] { return Driver::Shows("Anybody there?"); }));
    StepSeconds(0.5);
    EXPECT_EQ(Heard(), "1101020") << "what comes at once sounds once";
    Transcript transcript("lobby_chat");
    transcript.Note("Said");
    AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
    ASSERT_TRUE(PressAndWait("inputRoot/stampButton"));
    transcript.Note("Stamps");
    ASSERT_TRUE(Press("stampBtnObject"));
    ASSERT_TRUE(Until([] { return Driver::Shows("playerFloatings0/chatStampRoot/ChatBalloon"); }));
    StepSeconds(0.5);
    transcript.Note("One of his own");
    ASSERT_TRUE(Press("chatLogButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Anybody there?"); }));
    StepSeconds(0.5);
    transcript.Note("Log");
    EXPECT_EQ(transcript.Changes(), "");
    EXPECT_TRUE(Until([] { return Driver::Describe().find("Thank you!") != std::string::npos; }));
    EXPECT_FALSE(Driver::Shows("Cheap gold"));
    EXPECT_FALSE(Driver::Shows("Only for those I know"));
}

TEST_F(LobbyTest, WhoDressesGoesOnTalking) {
    ASSERT_TRUE(Arrive());
    home->ToQuestMultiSelect();
    ASSERT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    Record("dressing_in_the_lobby");
    AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
    ASSERT_TRUE(Say("Wait for me"));
    ASSERT_TRUE(PressAndWait("playerFloatings0/playerObject"));
    ASSERT_TRUE(Press("rightButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    KeepLedger("dressing_in_the_lobby");
    ASSERT_TRUE(PressAndWait("hacsChangeBtn"));
    EXPECT_TRUE(Say("Nearly done"));
    MakeRoom({Me(), resident});
    local.Game().Change([this](localworld::Accounts&, localworld::Town& town) {
        town.rooms.at(room).chat.push_back({.cNum = 100, .uID = resident, .message = "May I come, too?"});
        town.rooms.at(room).chat.push_back({.cNum = 101, .uID = resident, .csID = 2});
    });
    EXPECT_TRUE(See("May I come, too?"));
    EXPECT_TRUE(See("Thank you!")) << "a stamp without a place for its balloon";
    ASSERT_TRUE(Press("chatLogButton"));
    EXPECT_TRUE(See("Traveller: Wait for me"));
    ASSERT_TRUE(Press("returnButton"));  // closes the log
    ASSERT_TRUE(Until([] { return !Driver::Shows("Traveller: Wait for me"); }));
    ASSERT_TRUE(Press("equipments0/equipPartsButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    ASSERT_TRUE(Driver::Hold("Content/0", 1));
    ASSERT_TRUE(Settle<HomeEquipmentDetailCtrl>());
    EXPECT_FALSE(Driver::Shows("chatLogButton"));
    Driver::Back();
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    EXPECT_TRUE(Driver::Shows("chatLogButton"));
    EXPECT_FALSE(Driver::Shows("toTemple")) << "he is still in the lobby";
    StepSeconds(0.1);
    ASSERT_TRUE(Press("returnButton"));
    ASSERT_TRUE(Settle<HomeQuestLobbyCtrl>());
    EXPECT_TRUE(Say("Here again"));
    for (const char* button : {"releaseRoom", "Yes"}) ASSERT_TRUE(Press(button));
    ASSERT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_TRUE(Until([] { return Driver::Shows("Mira"); })) << "the hall has its guests again";
}

TEST_F(LobbyTest, AnEmptyListDoesNotLeadWhoDressesAwayFromHisLobby) {
    const auto isLedAway = [this] {
        constexpr std::int64_t onlyAccessory = 9;
        Ostravins::Database::ClientDatabase::MyAccount()->DeleteEquipments({onlyAccessory});
        local.Game().Change([](localworld::Accounts& accounts, auto&) {
            localworld::Remove(
                accounts.All()[0]->equipments, [](const auto& piece) { return piece.eAid == onlyAccessory; });
        });
        StepSeconds(1);
        for (const char* button : {"playerFloatings0/playerObject", "rightButton", "accessorys0"})
            if (!PressAndWait(button)) return true;
        EXPECT_TRUE(Until([] { return Driver::Shows("Nothing here yet."); }));
        return Driver::Shows("Draw");
    };
    ASSERT_TRUE(EnterSoloLobby());
    EXPECT_FALSE(isLedAway());
    home->ToHomeMain(true);
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    home->ToQuestMultiSelect();
    ASSERT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    EXPECT_FALSE(isLedAway());
}

TEST_F(LobbyTest, WhoGoesAloneHasATableForHimself) {
    ASSERT_TRUE(EnterSoloLobby());
    TownWitness witness(*home, local.Game());
    Transcript transcript("lobby_alone");
    EXPECT_EQ(StateOf("HomeQuestSoloLobby"),
              "Traveller | Lv.1 | Battle palette | Meals and drinks | Details | Members | (Recruit) | Start | Back");
    ASSERT_TRUE(Press("detailButton"));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows HomeQuestSoloLobby/detailPage, header/mask; hides ltdRoot/ltdEffView; grows "
              "detailPage/HomeQuestDetail");
    transcript.Note("The quest");
    ASSERT_TRUE(Press("Close"));
    ASSERT_TRUE(Press("partyInfoButton"));
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(),
              "shows HomeQuestSoloLobby/partyInfoPage; hides HomeQuestSoloLobby/detailPage; grows "
              "partyInfoPage/partyInfoRect");
    transcript.Note("The party");
    EXPECT_EQ(TextsOf("partyInfoPage"), "Members | Lv.1 | Traveller | Warrior | Power | 221 | Close");
    ASSERT_TRUE(Press("partyInfoCloseButton"));
    local.Relay().DropMembers();
    ASSERT_TRUE(Until([] { return !Quon::Sys::RelayManager::Client()->IsJoined(); }));
    ASSERT_TRUE(Press("goButton")) << "it waits for his line";
    ASSERT_TRUE(PlayUntil([this] { return IsAt("GameBattle"); }));
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(LobbyTest, WhoEatsReadsWhatItIsGoodFor) {
    ASSERT_TRUE(EnterSoloLobby());
    KeepLedger("eaten");
    TownWitness witness(*home, local.Game());
    StageWitness table(*home);
    for (const char* button : {"orderButton", "foodButton", "Meat stew", "okButton"}) {
        ASSERT_TRUE(Press(button));
        StepSeconds(1.5);  // from screen to screen
    }
    EXPECT_TRUE(See("STR +10%"));
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(),
              "shows foodLogRoot/BattleUICommonMessageObj15, playerObject/buffIcon; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, foodLogRoot/BattleUICommonMessageObj15, header/ltdRoot; sounds 2000101, 2000101, "
              "1100670, 1100660, 1100760; asks home/takefmenu");
    EXPECT_EQ(table.Tell(), "Chr_npc_0010 Talk, Idle; Skeleton Action1, Idle; shows Skeleton; shines 410, 411...");
    for (const char* button : {"orderButton", "drinkButton", "Lucky juice", "okButton"}) {
        ASSERT_TRUE(Press(button));
        StepSeconds(1.5);
    }
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows ltdEffView/LimitedEffectStatus; hides foodLogRoot/BattleUICommonMessageObj15; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0, header/ltdRoot; sounds 2000101, 2000101, 1100680; asks "
              "home/drink");
    EXPECT_EQ(table.Tell(), "Skeleton Action2; shows Chr_obj_0110; shines 411") << "with a mug in his hand";
}

TEST_F(LobbyTest, WhoClosedHisProfileWithTheBackKeyStillLeavesHisRoom) {
    ASSERT_TRUE(EnterSoloLobby());
    Record("lobby_alone_and_away");
    ASSERT_TRUE(Press("openBoardButton"));
    ASSERT_TRUE(Settle<HomePaletteEditCtrl>());
    EXPECT_FALSE(Driver::Shows("returnButton")) << "the palette lies over the lobby, and closes";
    EXPECT_TRUE(Driver::Shows("header/mask"));
    EXPECT_FALSE(Driver::Press("toMyProfile")) << "there would be no way back from the equipment";
    ASSERT_TRUE(Press("HomePaletteEdit/closeButton"));
    ASSERT_TRUE(Settle<HomeQuestSoloLobbyCtrl>());
    EXPECT_FALSE(Driver::Shows("header/mask")) << "the header is as bright as before";
    for (const char* way : {"playerObject", "toMyProfile"}) {
        ASSERT_TRUE(PressAndWait(way));
        ASSERT_TRUE(Press("Equipment")) << way;
        ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
        Driver::Back();
        ASSERT_TRUE(Settle<HomeQuestSoloLobbyCtrl>());
    }
    ASSERT_TRUE(Press("playerObject"));
    StepSeconds(0.7);
    Driver::Back();
    StepSeconds(0.7);
    ASSERT_TRUE(Press("releaseButton"));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_TRUE(Until([] { return !Quon::Sys::RelayManager::Client()->IsJoined(); }));
}

TEST_F(LobbyTest, WhoDoesNotGoAloneAfterAllLeavesNoRoom) {
    ASSERT_TRUE(EnterSoloLobby());
    ASSERT_TRUE(Press("releaseButton"));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_EQ(MembersOnServer(), 0u);
    MakeRoom({Me()});
    home->ToQuestSoloLobby(QuestData::CreateQuestData(questId, *home->TableContainer()), RoomName(), room);
    ASSERT_TRUE(Settle<HomeQuestSoloLobbyCtrl>());
    StepSeconds(1);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_EQ(MembersOnServer(), 0u);

    MakeRoom({Me()});
    home->ToQuestSoloLobby(QuestData::CreateQuestData(questId, *home->TableContainer()), RoomName(), room);
    ASSERT_TRUE(Settle<HomeQuestSoloLobbyCtrl>());
    StepSeconds(1);
    local.Relay().SetAway(true);
    ASSERT_TRUE(Until([] { return !Quon::Sys::RelayManager::Client()->IsJoined(); }));
    ASSERT_TRUE(Press("goButton"));
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>(60)) << "his line never came back";
}

TEST_F(LobbyTest, TheHostWaitsForWhoComes) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    Record("waiting_host");
    MakeRoom({Me(), resident});
    ASSERT_TRUE(JoinOther());
    OtherIs(0);
    ASSERT_TRUE(See("2/4"));
    EXPECT_TRUE(See("Bors has joined!\nFriend bonus: +10% EXP"));
    ASSERT_TRUE(See("Preparing"));
    EXPECT_TRUE(Driver::Shows("playerFloatings0/playerObject/leaderIcon"));
    EXPECT_FALSE(Driver::Shows("playerFloatings1/playerObject/leaderIcon"));
    RecruitInfo wanted;
    other.GetRecruit(wanted);
    EXPECT_EQ(wanted.jobs, std::vector<std::uint32_t>(4, 7)) << "the others know whom he looks for";
    ASSERT_TRUE(Press("toQuestButton"));
    ASSERT_TRUE(ReadNotice("Some players are not ready yet."));
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("ltdRoot/ltdEffView")) << "what helps him shows again";
    for (const char* button : {"orderButton", "foodButton", "Meat stew", "okButton"}) {
        ASSERT_TRUE(Press(button));
        const Deadline fromScreenToScreen(1.5);
        ASSERT_TRUE(Together([&] { return !fromScreenToScreen.IsAhead(); }));
    }
    EXPECT_TRUE(Together([this] {
        const auto& mine = other.LocalRoom()->Players.at(1)->CustomProperties;
        const auto* meal = Ostravins::Relay::Find<std::int32_t>(mine, other.FoodEffectStatusKey);
        return meal && *meal == 1;
    })) << "the others see him eat";
    const auto isTold = [] { return Driver::Shows("STR +10%"); };
    ASSERT_TRUE(Together([&] { return !isTold(); }));
    other.SendMyFoodMenu(other.MyActorNr(), resident, 1, false);
    const Deadline untilHeHasEaten(3);
    EXPECT_TRUE(Together([&] { return isTold() || !untilHeHasEaten.IsAhead(); }));
    EXPECT_FALSE(isTold()) << "what another eats does him no good";
    OtherIs(1);
    ASSERT_TRUE(Together([] { return !Driver::Shows("Preparing"); }));
    ASSERT_TRUE(Press("toQuestButton"));
    ASSERT_TRUE(Together([this] { return IsAt("GameBattle"); }));
}

TEST_F(LobbyTest, WhoComesWhileTheServerRefusesToTellOfHimIsSeenALittleLater) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    StepSeconds(1);
    MakeRoom({Me(), resident});
    local.Game().RefuseOnce("quest/roommember", 29001);
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(See("2/4"));
    EXPECT_EQ(StateOf("playerFloatings1"), "Free");
    EXPECT_TRUE(Together([] { return Driver::Shows("playerFloatings1/playerObject/playerName"); }));
}

TEST_F(LobbyTest, WhoHearsOfAFriendAtTheChefsCanStillOrder) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    StepSeconds(1);
    MakeRoom({Me(), resident});
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        accounts.ById(Me())->bonds = {{.uID = resident, .fState = 3}};
    });
    local.Game().SetDelay([] { return engine::Time::Seconds(1); });
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(See("2/4"));
    // He has pressed it just before.
    Driver::Find("orderButton")->Get<FlipButton>()->GetButtonAction()({});
    ASSERT_TRUE(Together([this] { return home->GetUIManager()->IsCurCtrlType<HomeFoodOrderCtrl>(); }));
    StepSeconds(3);
    EXPECT_TRUE(Press("foodButton"));
}

TEST_F(LobbyTest, WhoRemainsIsTheHost) {
    ASSERT_TRUE(Arrive());
    MakeRoom({resident, Me()});
    ASSERT_TRUE(JoinOther());
    other.SendSetRoomOwener(1);
    OtherIs(1);
    ASSERT_TRUE(EnterLobby(false));
    Record("who_remains");
    EXPECT_TRUE(See("You have joined a friend!\nFriend bonus: +10% EXP"));
    ASSERT_TRUE(See("toReady"));
    StepSeconds(0.3);  // the button still slides in
    ASSERT_TRUE(Press("toReady"));
    ASSERT_TRUE(Together([this] {
        const auto& mine = other.LocalRoom()->Players.at(2)->CustomProperties;
        const auto* status = Ostravins::Relay::Find<std::int32_t>(mine, "ReadyStatus");
        return status && *status == 1;
    }));
    MakeRoom({Me()});
    other.CallDisconnect();
    EXPECT_TRUE(See("You lead this lobby now."));
    ASSERT_TRUE(See("toQuestButton"));
    ASSERT_TRUE(See("1/4"));
    ASSERT_TRUE(Together([] { return !Driver::Shows("Preparing"); }));
    ASSERT_TRUE(Press("toQuestButton"));
    ASSERT_TRUE(PlayUntil([this] { return IsAt("GameBattle"); }));
}

TEST_F(LobbyTest, WhoComesAsItsHostLeavesIsTheHost) {
    ASSERT_TRUE(Arrive());
    MakeRoom({resident, Me()});
    ASSERT_TRUE(JoinOther());
    other.SendSetRoomOwener(1);
    OtherIs(1);
    ASSERT_TRUE(Together([this] { return other.HostActorNr() == 1; }));
    ToLobby(false);
    MakeRoom({Me()});
    other.CallDisconnect();
    EXPECT_TRUE(See("toQuestButton"));
}

TEST_F(LobbyTest, TheMembersSitInTheOrderInWhichTheyCame) {
    constexpr std::uint32_t mira = 1001, tilde = 1003, quill = 1005;
    constexpr int preparing = 0, ready = 1, dressing = 2;
    ASSERT_TRUE(Arrive());
    MakeRoom({mira, quill, Me(), tilde});
    local.Game().Change([&](localworld::Accounts& accounts, localworld::Town& town) {
        auto& members = town.rooms.at(room).members;
        members[1].since = 2000, members[3].since = 1000;  // whatever the server's order is
        accounts.ById(quill)->user.uName = "<b>Quill</b>";
        localworld::Append(
            accounts.ById(Me())->bonds, {.uID = tilde, .fState = 3});  // she is one of the messenger, too
    });
    std::vector<std::unique_ptr<Ostravins::Relay::OstravinsSocket>> others;
    const auto all = [&](const std::function<bool()>& holds) {
        return Until([&] {
            for (const auto& one : others) one->UpdateLoop();
            return holds();
        });
    };
    for (const auto& [id, status] : {std::pair(mira, ready), {tilde, dressing}, {quill, preparing}}) {
        auto& line = *others.emplace_back(std::make_unique<Ostravins::Relay::OstravinsSocket>());
        ASSERT_TRUE(line.CallConnect(local.Relay().Address(), RoomName(), "app", "1.2", "Other", id));
        ASSERT_TRUE(all([&] { return line.IsJoined(); }));
        if (id == mira) line.SendSetRoomOwener(1);
        line.SendMyStatusAtRoom(line.MyActorNr(), id, status);
    }
    StageWitness table(*home);
    ASSERT_TRUE(EnterLobby(false));
    ASSERT_TRUE(all([] { return Driver::Shows("4/4"); }));
    const auto pass = [&](double seconds) {
        (void)all([deadline = Deadline(seconds)] { return !deadline.IsAhead(); });
    };
    pass(4);  // what is told of friends has gone
    Transcript transcript("full_lobby");
    transcript.Note("Full");
    transcript.Write("At the table", {table.Tell()});
    const auto seats = [] {
        std::string names;
        for (int seat = 0; seat < 4; ++seat)
            names += TextsOf("playerFloatings" + std::to_string(seat) + "/playerObject/playerName") + ", ";
        return names;
    };
    EXPECT_EQ(seats(), "Mira, Tilde, Traveller, Quill, ");
    EXPECT_EQ(BattleDataContainer::MySlotId, 2u) << "where he will stand in the battle";
    others.front()->SendMyFoodMenu(1, mira, 1, false);
    others[1]->SendMyFoodMenu(2, tilde, 1, true);  // she ate in the room before
    pass(1);
    transcript.Write("Mira is served", {table.Tell()});
    transcript.Note("Her plate");
    pass(6);
    transcript.Write("She has eaten", {table.Tell()});
    constexpr std::uint32_t cap = 21010003, helmet = 21010005;
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        for (auto& piece : accounts.ById(tilde)->equipments)
            if (piece.iID == cap) piece.iID = helmet;
        accounts.ById(tilde)->user.uName = "Tilda";
    });
    others[1]->SendMyStatusAtRoom(2, tilde, ready);
    others[1]->SendCreateNewAvator(2, tilde, true);
    pass(1);
    others[1]->SendCreateNewAvator(2, tilde, false);
    pass(1);
    transcript.Note("Tilde is back in another hat, and under another name");
    ASSERT_TRUE(PressAndWait("partyInfoButton"));
    transcript.Note("Its party");
    ASSERT_TRUE(PressAndWait("partyInfoCloseButton"));
    ASSERT_TRUE(Press("toReady"));
    pass(1);
    transcript.Note("Ready");
    Driver::Back();
    pass(2);
    EXPECT_TRUE(Driver::Shows("4/4")) << "who is ready stays";
    local.Game().Change([&](localworld::Accounts&, localworld::Town& town) {
        town.rooms.at(room).chat.push_back({.cNum = 1, .uID = quill, .csID = 2});
    });
    const auto waves = [] { return Driver::Shows("playerFloatings3/chatStampRoot/ChatBalloon"); };
    ASSERT_TRUE(all(waves));
    table.Tell();
    others.back()->SendMyFoodMenu(3, quill, 1, false);
    pass(1);
    EXPECT_TRUE(waves());
    transcript.Write("Quill is served", {table.Tell()});
    const auto leave = [&](std::uint32_t id, Ostravins::Relay::OstravinsSocket& line) {
        local.Game().Change([&](localworld::Accounts&, localworld::Town& town) {
            std::erase_if(town.rooms.at(room).members, [id](const auto& member) { return member.uID == id; });
        });
        const int actor = line.MyActorNr();
        line.CallDisconnect();
        pass(0.5);
        EXPECT_FALSE(Ostravins::Database::ClientDatabase::PartyPlayerGroup()->GetMember(actor))
            << "the battle won't take another one for him";
        EXPECT_FALSE(waves()) << "his stamp goes with him";
        pass(1.5);
    };
    leave(quill, *others.back());
    transcript.Write("He leaves before he has eaten", {table.Tell()});
    transcript.Note("Three");
    leave(tilde, *others[1]);
    transcript.Note("The next one moves up to the seat of who has gone");
    leave(mira, *others[0]);
    transcript.Note("And leads once he is alone");
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(LobbyTest, WhoBecameTheHostGoesBackToTheRoomsHeCameFrom) {
    ASSERT_TRUE(Arrive());
    home->ToQuestChapterSelect(Ostravins::QuestType::Main, false, false);
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    home->ToQuestMultiRoomList();
    ASSERT_TRUE(Settle<HomeQuestMultiRoomSelectCtrl>());
    MakeRoom({resident, Me()});
    ASSERT_TRUE(JoinOther());
    other.SendSetRoomOwener(1);
    OtherIs(1);
    ASSERT_TRUE(EnterLobby(false));
    MakeRoom({Me()});
    other.CallDisconnect();
    ASSERT_TRUE(See("toQuestButton"));
    StepSeconds(2);
    EXPECT_EQ(StateOf("HomeQuestLobby"),
              "Traveller | Lv.1 | Ready | Free | Free | Free | Battle palette | Meals and drinks | Details | Members | "
              "Recruit | Start | Leave | Players | 1/4 | Password | None | Players wanted | Everyone | Roles wanted | "
              "All roles | Level wanted | All levels | Stamps | Say something | Log");
    ASSERT_TRUE(Press("releaseRoom"));
    ASSERT_TRUE(Press("Yes"));
    EXPECT_TRUE(Settle<HomeQuestMultiRoomSelectCtrl>());
}

TEST_F(LobbyTest, OnlyTheHostThrowsSomebodyOut) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me(), resident});
    ASSERT_TRUE(EnterLobby(true));
    Record("thrown_out");
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(See("Bors"));
    other.SendSetRoomOwener(2);
    OtherSays(LobbyAction::Kick, {1});
    RoomPassesOn(LobbyAction::Disconnect, 2, {1, static_cast<std::int32_t>(Me())});
    (void)Together([deadline = 60]() mutable { return --deadline == 0; });
    EXPECT_EQ(MembersOnServer(), 2u) << "he is a guest, whatever he says";
    ASSERT_TRUE(Press("releaseRoom"));
    ASSERT_TRUE(Press("Yes"));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());

    ++room;
    MakeRoom({resident, Me()});
    other.CallDisconnect();
    ASSERT_TRUE(Together([&] { return other.State() == Ostravins::Relay::ClientState::Disconnected; }));
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(EnterLobby(false));
    ASSERT_TRUE(See("Bors"));
    local.Game().TakeCalls();
    RoomPassesOn(LobbyAction::Disconnect, 0, {0, resident});
    RoomPassesOn(LobbyAction::HostChange, 1, {2});
    const Deadline untilAllIsTold(6);
    (void)Together([&] { return Driver::Shows("You lead this lobby now.") || !untilAllIsTold.IsAhead(); });
    EXPECT_FALSE(Driver::Shows("You lead this lobby now.")) << "only the room can say so";
    EXPECT_EQ(std::ranges::count(local.Game().TakeCalls(), "quest/kick"), 0) << "who is lost is the host's business";
    OtherSays(LobbyAction::Kick, {2});
    ASSERT_TRUE(See("You were removed from the lobby."));
    EXPECT_EQ(MembersOnServer(), 1u);
    ASSERT_TRUE(ReadNotice("You were removed from the lobby."));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
}

TEST_F(LobbyTest, TheHostThrowsSomebodyOut) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me(), resident});
    ASSERT_TRUE(EnterLobby(true));
    std::int32_t thrownOut = 0;
    other.OnEventLobbyAction = engine::Bind(home, [&](std::uint8_t type, std::uint32_t, const auto& values) {
        if (static_cast<LobbyAction>(type) == LobbyAction::Kick && !values.empty()) thrownOut = values[0];
    });
    ASSERT_TRUE(JoinOther());
    OtherIs(0);
    ASSERT_TRUE(See("Bors"));
    constexpr const char* news = "Bors has joined!\nFriend bonus: +10% EXP";
    ASSERT_TRUE(See(news));
    ASSERT_TRUE(Together([] { return !Driver::Shows(news); }));
    Transcript transcript("party_of_two");
    ASSERT_TRUE(PressAndWait("recruitButton"));
    transcript.Note("Whom he looks for");
    Driver::Back();
    StepSeconds(0.7);
    ASSERT_TRUE(Press("partyInfoButton"));
    StepSeconds(0.5);
    transcript.Note("The party");
    EXPECT_EQ(transcript.Changes(), "");
    std::string marks;
    for (const auto* panel : Driver::Find("partyInfoPage")->AllInChildren<PartyPlayerInfoObj>())
        marks += std::to_string(panel->Object()->GetInChildren<FriendMark>() != nullptr);
    EXPECT_EQ(marks, "0100") << "the second is a friend";
    ASSERT_TRUE(Press("Remove"));
    ASSERT_TRUE(See("Remove Bors from the lobby?"));
    ASSERT_TRUE(Press("Yes"));
    EXPECT_TRUE(Together([&] { return thrownOut == 2; }));
    EXPECT_FALSE(Driver::Press("Remove")) << "he is on his way out";
    ASSERT_TRUE(PressAndWait("partyInfoCloseButton"));
    const auto placesToFill = [&] {
        EXPECT_TRUE(Press("recruitButton"));
        StepSeconds(0.7);
        const auto buttons = Driver::FreeButtons();
        Driver::Back();
        StepSeconds(0.7);
        return std::ranges::count_if(
            buttons, [](const std::string& button) { return button.find("/playersInfo") != button.npos; });
    };
    EXPECT_EQ(placesToFill(), 2);
    OtherSays(LobbyAction::PreLeave, engine::Absent);
    MakeRoom({Me()});
    other.CallDisconnect();
    ASSERT_TRUE(See("1/4"));
    EXPECT_EQ(placesToFill(), 3);
    ASSERT_TRUE(Together([&] { return other.State() == Ostravins::Relay::ClientState::Disconnected; }));
    MakeRoom({Me(), resident});
    ASSERT_TRUE(JoinOther());
    OtherIs(0);
    EXPECT_TRUE(See(news)) << "he counts again";
}

TEST_F(LobbyTest, WhoIsAskedForFriendshipIsNotReadyUntilHeAnswers) {
    KeepLedger("friend_requests");
    ASSERT_TRUE(Arrive());
    MakeRoom({resident, Me()});
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town&) {
        accounts.ById(resident)->user.uName = "<size=90>Bors</size>";  // a name is no markup
    });
    AsksForFriendship(resident);
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(EnterLobby(false));
    Record("asked_in_the_lobby");
    ASSERT_TRUE(See("Preparing"));  // both are seated
    ASSERT_TRUE(Press("toReady"));
    ASSERT_TRUE(Together([] { return !Driver::Shows("Preparing"); }));
    Heard();
    OtherSays(LobbyAction::FriendRequest, {2});
    ASSERT_TRUE(See("Bors wants to be your friend."));
    ASSERT_TRUE(See("Preparing"));
    StepSeconds(0.5);  // it still grows
    EXPECT_EQ(Heard(), "1101010");
    ASSERT_TRUE(Press("Refuse"));
    ASSERT_TRUE(See("The request has been refused."));
    EXPECT_EQ(FriendStateOf(resident), Ostravins::FriendDispType()) << "no list of his asks him once more";
    ASSERT_TRUE(Together([] { return !Driver::Shows("Preparing"); }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("OK"));
    StepSeconds(0.5);

    // Asked again, he changes his mind.
    bool isTold = false;
    other.OnEventLobbyAction = engine::Bind(home, [&](std::uint8_t type, std::uint32_t, const auto& values) {
        isTold = static_cast<LobbyAction>(type) == LobbyAction::FriendApproval && !values.empty() && values[0] == 1;
    });
    AsksForFriendship(resident);
    const auto* mine = Ostravins::Database::ClientDatabase::MyFriend();
    engine::List<Ostravins::WebApi::Container::UserData> friends{};
    mine->GetUserDatas(friends);
    std::vector<Ostravins::WebApi::Container::UserData> many;
    while (many.size() < 50) many.push_back({.uID = static_cast<std::uint32_t>(5000 + many.size()), .fState = 3});
    Ostravins::Database::ClientDatabase::MyFriend()->SetUserDatas(many);
    OtherSays(LobbyAction::FriendRequest, {2});
    ASSERT_TRUE(See("Bors wants to be your friend."));
    StepSeconds(0.5);
    ASSERT_TRUE(PressAndWait("Accept"));
    ASSERT_TRUE(PressAndWait("OK")) << "there is no room for him";
    Ostravins::Database::ClientDatabase::MyFriend()->SetUserDatas(friends);
    constexpr int isFull = 34001, hisIsFull = 34002;
    for (const auto& [code, answer] :
         {std::pair(isFull, "Your friend list is full."),
          std::pair(hisIsFull, "The other player's friend list is full."), std::pair(0, "You are friends now.")}) {
        if (code != 0) local.Game().RefuseOnce("friend/send", code);
        EXPECT_FALSE(Driver::Shows("playerFloatings0/playerObject/friendImage"));
        OtherSays(LobbyAction::FriendRequest, {2});
        ASSERT_TRUE(See("Bors wants to be your friend."));
        StepSeconds(0.5);
        ASSERT_TRUE(Press("Accept"));
        ASSERT_TRUE(See(answer));
        StepSeconds(0.5);
        ASSERT_TRUE(Press(code == 0 ? "OK" : "Back"));
        StepSeconds(0.5);
    }
    EXPECT_TRUE(Together([&] { return isTold; }));
    EXPECT_TRUE(See("playerFloatings0/playerObject/friendImage"));
    RoomPassesOn(LobbyAction::Kicked, 1, engine::Absent);
    StepSeconds(1.5);
    EXPECT_EQ(Driver::Describe().find("has joined!"), std::string::npos) << "he was there before";

    // What he was asked in a room that is gone doesn't keep him in the next one.
    OtherSays(LobbyAction::FriendRequest, {2});
    ASSERT_TRUE(See("Bors wants to be your friend."));
    Quon::Sys::RelayManager::Client()->Disconnect();
    other.CallDisconnect();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    ++room;
    MakeRoom({resident, Me()});
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(EnterLobby(false));
    ASSERT_TRUE(See("Preparing"));
    ASSERT_TRUE(Press("toReady"));
    EXPECT_TRUE(Together([] { return !Driver::Shows("Preparing"); }));
}

TEST_F(LobbyTest, WhoIsAskedForFriendshipAsHeBecomesTheHostCanStillAnswer) {
    constexpr std::uint32_t quill = 1005;
    Ostravins::Relay::OstravinsSocket third;
    const auto allSee = [&](const char* text) {
        return Together([&] { return third.UpdateLoop(), Driver::Shows(text); });
    };
    ASSERT_TRUE(Arrive());
    MakeRoom({resident, Me(), quill});
    AsksForFriendship(quill);
    ASSERT_TRUE(JoinOther());
    other.SendSetRoomOwener(1);
    OtherIs(1);
    ASSERT_TRUE(EnterLobby(false));
    third.CallConnect(local.Relay().Address(), RoomName(), "app", "1.2", "Third", quill);
    ASSERT_TRUE(Together([&] { return third.UpdateLoop(), third.IsJoined(); }));
    third.SendMyStatusAtRoom(3, quill, 1);
    ASSERT_TRUE(allSee("Quill"));
    third.OnLobbyAction(static_cast<std::uint8_t>(LobbyAction::FriendRequest), 3, {2});
    ASSERT_TRUE(allSee("Quill wants to be your friend."));
    MakeRoom({Me(), quill});
    other.CallDisconnect();
    ASSERT_TRUE(allSee("toQuestButton"));
    StepSeconds(1);
    ASSERT_TRUE(Press("Accept"));
    EXPECT_TRUE(allSee("You are friends now."));
}

TEST_F(LobbyTest, WhatIsAskedOfWhoDressesWaitsForHim) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me(), resident});
    AsksForFriendship(resident);
    ASSERT_TRUE(EnterLobby(true));
    Record("asked_while_dressing");
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(See("Bors"));
    StepSeconds(0.5);
    ASSERT_TRUE(PressAndWait("playerFloatings0/playerObject"));
    ASSERT_TRUE(Press("rightButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    OtherSays(LobbyAction::FriendRequest, {1});
    constexpr const char* question = "Bors wants to be your friend.";
    (void)Together([frames = 60]() mutable { return --frames == 0; });
    EXPECT_FALSE(Driver::Shows(question));
    ASSERT_TRUE(Press("returnButton"));
    ASSERT_TRUE(See(question));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Refuse"));
    ASSERT_TRUE(PressAndWait("OK"));

    // Who has gone in the meantime needn't be removed.
    ASSERT_TRUE(PressAndWait("partyInfoButton"));
    ASSERT_TRUE(PressAndWait("Remove"));
    MakeRoom({Me()});
    other.CallDisconnect();
    ASSERT_TRUE(See("1/4"));
    ASSERT_TRUE(Press("Yes"));
    EXPECT_TRUE(ReadNotice("This player has already left."));
}

TEST_F(LobbyTest, WhoAsksForFriendshipHearsOfTheAnswer) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me(), resident});
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town&) {
        accounts.ById(Me())->bonds = engine::Absent;
        accounts.ById(resident)->bonds = engine::Absent;
    });
    ASSERT_TRUE(EnterLobby(true));
    Record("asking_in_the_lobby");
    KeepLedger("lobby_friendship");
    int asked = 0;
    other.OnEventLobbyAction = engine::Bind(home, [&](std::uint8_t type, std::uint32_t, const auto& values) {
        if (static_cast<LobbyAction>(type) == LobbyAction::FriendRequest && !values.empty()) asked = values[0];
    });
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(See("Bors"));
    (void)Together([frames = 60]() mutable { return --frames == 0; });
    ASSERT_TRUE(Press("playerFloatings1/playerObject"));
    StepSeconds(0.7);
    ASSERT_TRUE(Press("Friend request"));
    ASSERT_TRUE(ReadNotice("Your friend request has been sent."));
    EXPECT_TRUE(Together([&] { return asked == other.MyActorNr(); })) << asked;
    StepSeconds(0.7);
    ASSERT_TRUE(Press("playerFloatings1/playerObject"));
    StepSeconds(0.7);
    EXPECT_FALSE(Driver::Press("Friend request")) << "he was asked already";
    Driver::Back();
    StepSeconds(0.7);
    EXPECT_FALSE(Driver::Shows("friendImage"));
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        accounts.ById(Me())->bonds = {{.uID = resident, .fState = 3}};
    });
    constexpr const char* news = "Bors is now your friend!\nFriend bonus: +5% EXP";
    ASSERT_TRUE(PressAndWait("toMyProfile"));
    OtherSays(LobbyAction::FriendApproval, {1});
    (void)Together([frames = 60]() mutable { return --frames == 0; });
    EXPECT_FALSE(Driver::Shows(news)) << "he couldn't read it behind his profile";
    Driver::Back();
    EXPECT_TRUE(See(news));
    EXPECT_TRUE(See("playerFloatings1/playerObject/friendImage"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("playerFloatings1/playerObject"));
    StepSeconds(0.7);
    EXPECT_FALSE(Driver::Shows("ProfileUI/rightButton")) << "a friend needn't be asked";
    MakeRoom({Me()});
    other.CallDisconnect();
    ASSERT_TRUE(See("1/4"));
    Driver::Back();
    StepSeconds(0.7);
    EXPECT_TRUE(Driver::Press("toQuestButton")) << "he left while his profile was read";
}

TEST_F(LobbyTest, WhoAsksHimWhoHasAskedTellsHimThatTheyAreFriends) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me(), resident});
    AsksForFriendship(resident);
    ASSERT_TRUE(EnterLobby(true));
    auto told = LobbyAction::None;
    other.OnEventLobbyAction = engine::Bind(home, [&](std::uint8_t type, std::uint32_t, const auto& values) {
        if (!values.empty() && values[0] == other.MyActorNr()) told = static_cast<LobbyAction>(type);
    });
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(See("Bors"));
    StepSeconds(1);
    ASSERT_TRUE(PressAndWait("playerFloatings1/playerObject"));
    OtherSays(LobbyAction::FriendRequest, {1});
    ASSERT_TRUE(See("Bors wants to be your friend."));
    ASSERT_TRUE(Press("Friend request"));
    ASSERT_TRUE(ReadNotice("You are friends now."));
    EXPECT_TRUE(Together([&] { return told == LobbyAction::FriendApproval; })) << static_cast<int>(told);
    EXPECT_TRUE(See("playerFloatings1/playerObject/friendImage"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Accept")) << "he is still asked";
    EXPECT_TRUE(See("You are friends now."));
}

TEST_F(LobbyTest, WhoAsksForFriendshipAsItBeginsFightsAllTheSame) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me(), resident});
    local.Game().Change([](localworld::Accounts& accounts, auto&) { accounts.ById(Me())->bonds = engine::Absent; });
    ASSERT_TRUE(EnterLobby(true));
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(See("Bors"));
    ASSERT_TRUE(PressAndWait("playerFloatings1/playerObject"));
    local.Game().SetDay(localworld::GameServer::Day::Slow);
    home->OnPusehdToQuestButton();
    StepSeconds(1);  // the way into the battle is asked for
    ASSERT_TRUE(Press("Friend request"));
    local.Game().SetDay(localworld::GameServer::Day::Good);
    ASSERT_TRUE(PlayUntil([this] { return IsAt("GameBattle"); }));
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("Your friend request has been sent.")) << "the profile is closed";
}

/// The publisher's answer leads to the title, and the others would wait without him.
TEST_F(LobbyTest, AnAccountThatIsLinkedMeanwhileLeadsNobodyAway) {
    ASSERT_TRUE(Arrive());
    PublisherGate gate(localworld::LocalSdk::Get().thread);
    AccountLink::Start(nullptr);
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    gate.Open();
    constexpr const char* isLinked = "Your data are linked now.\nThe game starts again from the title.";
    EXPECT_FALSE(Until([] { return Driver::Shows(isLinked); }, 3));
    Driver::Back();
    ASSERT_TRUE(See("doubleRect/doubleRightButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("doubleRect/doubleRightButton"));
    EXPECT_TRUE(ReadNotice(isLinked)) << "now he is free";
}

TEST_F(LobbyTest, ARefusedStartLeadsBackToTheTown) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    KeepLedger("refused_start");
    constexpr int isOver = 21001;
    local.Game().RefuseOnce("quest/start", isOver);
    ASSERT_TRUE(Press("toQuestButton"));
    ASSERT_TRUE(ReadNotice("No event at the moment."));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>(20));
    EXPECT_EQ(MembersOnServer(), 0u);
}

TEST_F(LobbyTest, WhoIsLostLeavesNoGhost) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me(), resident});
    ASSERT_TRUE(EnterLobby(true));
    Record("lost_guest");
    KeepLedger("lost_guest");
    {
        Ostravins::Relay::OstravinsSocket lost;
        ASSERT_TRUE(lost.CallConnect(local.Relay().Address(), RoomName(), "app", "1.2", "Lost", resident));
        ASSERT_TRUE(Until([&] { return lost.UpdateLoop(), lost.IsJoined(); }));
        lost.SendMyStatusAtRoom(2, resident, 1);
        ASSERT_TRUE(Until([&] { return lost.UpdateLoop(), Driver::Shows("2/4"); }));
    }
    StepSeconds(3);
    EXPECT_TRUE(Driver::Shows("2/4")) << "he may come back";
    ASSERT_TRUE(See("1/4"));
    EXPECT_TRUE(Until([this] { return MembersOnServer() == 1; }));
    StepSeconds(1);
    EXPECT_EQ(StateOf("playerFloatings1"), "Free");
    ASSERT_TRUE(PressAndWait("partyInfoButton"));
}

TEST_F(LobbyTest, NobodyWaitsForWhoNeverArrives) {
    constexpr std::uint32_t neverArrives = 1003;
    ASSERT_TRUE(Arrive());
    MakeRoom({Me(), neverArrives, resident});
    ASSERT_TRUE(EnterLobby(true));
    ASSERT_TRUE(JoinOther());
    OtherIs(0);
    ASSERT_TRUE(See("Bors"));
    StepSeconds(1);
    ASSERT_TRUE(Press("toQuestButton"));
    ASSERT_TRUE(ReadNotice("Some players are not ready yet."));
    OtherIs(1);
    ASSERT_TRUE(Together([] { return StateOf("playerFloatings2").find("| Ready") != std::string::npos; }));
    ASSERT_TRUE(Press("toQuestButton"));
    EXPECT_TRUE(Together([this] { return IsAt("GameBattle"); }));
}

TEST_F(LobbyTest, WhoRenamesHimselfAtTheChefsIsKnownByHisNewName) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me(), resident});
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(EnterLobby(true));
    ASSERT_TRUE(See("Bors"));
    StepSeconds(1);
    ASSERT_TRUE(Press("orderButton"));
    ASSERT_TRUE(Settle<HomeFoodOrderCtrl>());
    for (const char* button : {"toMyProfile", "renameButton"}) ASSERT_TRUE(PressAndWait(button));
    ASSERT_TRUE(Driver::Type("inputField", "Ada"));
    ASSERT_TRUE(PressAndWait("yesButton"));
    for (int back = 0; back < 2; ++back) Driver::Back(), StepSeconds(1);
    ASSERT_TRUE(Settle<HomeQuestLobbyCtrl>());
    bool isTold = false;
    other.OnEventAction = engine::Bind(home, [&] {
        const auto* isNew =
            Ostravins::Relay::Find<bool>(other.LocalRoom()->Players.at(2)->CustomProperties, other.RoomCreateAvatorKey);
        isTold |= isNew && *isNew;
    });
    EXPECT_TRUE(Together([&] { return isTold; })) << "the others ask anew who he is";
}

TEST_F(LobbyTest, WhoLosesHisRoomAtTheChefsHearsOfItInTheLobby) {
    ASSERT_TRUE(Arrive());
    for (const bool isOrdering : {false, true}) {
        MakeRoom({Me()});
        ASSERT_TRUE(EnterLobby(true)) << "the next one is as good as new";
        ASSERT_TRUE(Press("orderButton"));
        ASSERT_TRUE(Settle<HomeFoodOrderCtrl>());
        if (isOrdering) {
            ASSERT_TRUE(Press("foodButton"));
            ASSERT_TRUE(Settle<HomeFoodMenuCtrl>());
            ASSERT_TRUE(Press("Meat stew"));
            ASSERT_TRUE(Settle<HomeFoodOrderCtrl>());
        }
        Quon::Sys::RelayManager::Client()->Disconnect();
        ASSERT_TRUE(Until([] { return !Quon::Sys::RelayManager::Client()->IsJoined(); }));
        if (isOrdering) ASSERT_TRUE(Press("okButton"));
        else Driver::Back();
        ASSERT_TRUE(ReadNotice("You were removed from the lobby."));
        ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
        EXPECT_EQ(MembersOnServer(), 0u);
        ++room;
    }
    Change([](const localworld::Account& me) { EXPECT_EQ(me.user.fmID, 0u) << "he has paid for nothing"; });
}

TEST_F(LobbyTest, WhoComesFromTheChefBeforeHisLineIsBackCanStillLeave) {
    ASSERT_TRUE(Arrive());
    MakeRoom({resident, Me()});
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(EnterLobby(false));
    ASSERT_TRUE(See("Bors"));
    ASSERT_TRUE(Press("orderButton"));
    ASSERT_TRUE(Settle<HomeFoodOrderCtrl>());
    local.Relay().SetAway(true);
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeQuestLobbyCtrl>());
    local.Relay().SetAway(false);
    const auto* client = Quon::Sys::RelayManager::Client();
    ASSERT_TRUE(Until([&] { return client->IsJoined(); }));
    ASSERT_TRUE(Press("leaveRoom"));
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>());
}

TEST_F(LobbyTest, WhoseConnectionBrokeForAMomentCanStillLeave) {
    ASSERT_TRUE(Arrive());
    MakeRoom({resident, Me()});
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(EnterLobby(false));
    ASSERT_TRUE(See("Bors"));
    StepSeconds(0.5);
    const auto* client = Quon::Sys::RelayManager::Client();
    local.Relay().DropMembers();
    ASSERT_TRUE(Together([&] { return !client->IsJoined(); }));
    ASSERT_TRUE(Together([&] { return client->IsJoined(); })) << "it comes back by itself, under another number";
    StepSeconds(1);
    Driver::Back();
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>());
}

TEST_F(LobbyTest, WhoseConnectionIsBrokenEatsAndLeavesAsEver) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    for (const char* button : {"orderButton", "foodButton", "Meat stew"}) {
        ASSERT_TRUE(Press(button));
        StepSeconds(1.5);
    }
    local.Relay().SetAway(true);
    StepSeconds(0.5);
    ASSERT_TRUE(Press("okButton"));
    ASSERT_TRUE(Settle<HomeQuestLobbyCtrl>());
    Change([](const localworld::Account& me) { EXPECT_EQ(me.user.fmID, 1u); });
    Driver::Back();
    ASSERT_TRUE(Press("Yes"));
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_EQ(MembersOnServer(), 0u);
}

TEST_F(LobbyTest, WhoStartsWhileHisLineIsBrokenSetsOutOnceItIsBack) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    StepSeconds(1);
    local.Relay().SetAway(true);
    StepSeconds(0.5);
    ASSERT_TRUE(Press("toQuestButton"));
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("Some players are not ready yet."));
    local.Relay().SetAway(false);
    EXPECT_TRUE(PlayUntil([this] { return IsAt("GameBattle"); }, 20));
}

TEST_F(LobbyTest, WhoseConnectionBrokeForGoodIsInTheHallAgain) {
    ASSERT_TRUE(Arrive());
    MakeRoom({resident, Me()});
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(EnterLobby(false));
    ASSERT_TRUE(See("Bors"));
    StepSeconds(0.5);
    local.Relay().SetAway(true);
    ASSERT_TRUE(Until([] { return Driver::Press("singleButton") || !Driver::Shows("HomeQuestLobby"); }, 60));
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>(20));
}

TEST_F(LobbyTest, TheHostIsStillTheHostAfterABreak) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& me) { me.user.fmID = 1; }));  // he came from the chef
    ASSERT_TRUE(CloseNotices());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    Record("after_a_break");
    auto* client = dynamic_cast<Ostravins::Relay::OstravinsSocket*>(Quon::Sys::RelayManager::Client());
    local.Relay().DropMembers();
    ASSERT_TRUE(Until([&] { return !client->IsJoined(); }));
    ASSERT_TRUE(Until([&] { return client->IsJoined(); }));
    MakeRoom({Me(), resident});
    ASSERT_TRUE(JoinOther());
    OtherIs(1);
    ASSERT_TRUE(See("Bors"));
    EXPECT_TRUE(Together([&] { return other.HostActorNr() == client->MyActorNr(); }));
    // Unless another one leads by now.
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("toQuestButton"));
    local.Relay().DropMembers();
    client->DispatchInterval.IsEnabled = false;
    ASSERT_TRUE(Together([&] { return !other.IsJoined(); }));
    ASSERT_TRUE(Together([&] { return other.IsJoined(); }));
    MakeRoom({resident, Me()});
    OtherIs(1);
    (void)Together([frames = 60]() mutable { return --frames == 0; });
    client->DispatchInterval.IsEnabled = true;
    EXPECT_TRUE(See("toReady"));
    EXPECT_TRUE(See("playerFloatings1/playerObject/leaderIcon"));
}

TEST_F(LobbyTest, WhateverLiesOverTheLobbyGoesWithIt) {
    ASSERT_TRUE(Arrive());
    for (const char* opener : {"openBoardButton", "playerFloatings1/playerObject"}) {
        SCOPED_TRACE(opener);
        MakeRoom({resident, Me()});
        ASSERT_TRUE(EnterLobby(false));
        StepSeconds(0.5);  // the buttons still slide in
        ASSERT_TRUE(Press(opener));
        StepSeconds(1);
        Quon::Sys::RelayManager::Client()->Disconnect();
        ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
        StepSeconds(1);
        EXPECT_FALSE(Driver::Shows("HomePaletteEdit") || Driver::Shows("leftRightButtonRoot/rightButton"));
        ++room;
    }
}

TEST_F(LobbyTest, TwoQuickPressesOfTheBackKeyCloseOneWindow) {
    ASSERT_TRUE(Arrive());
    MakeRoom({resident, Me()});
    ASSERT_TRUE(EnterLobby(false));
    EXPECT_FALSE(world.FindObject("blackBoard")) << "it would stand before the table";
    for (const char* button : {"partyInfoButton", "detailButton"}) {
        ASSERT_TRUE(Press(button));
        StepSeconds(0.5);
        if (button[0] == 'd')
            EXPECT_EQ(StateOf("detailPage"),
                      "Trouble on the plain | Difficulty | Recommended power | 100 (yours: 221) | Area | Green plain | "
                      "Target | "
                      "King slime Lv.1 | Time limit | 15 min | Description | Slimes keep the farmers from their "
                      "fields. | Rewards | 100 | 5 | Close");
        Driver::Back();
        Driver::Back();
        StepSeconds(1);
        ASSERT_TRUE(Quon::Sys::RelayManager::Client()->IsJoined()) << button;
    }
}

TEST_F(LobbyTest, WhateverOpensOverTheLobbyLeavesItAsItWas) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    StepSeconds(1);
    TownWitness witness(*home, local.Game());
    for (const auto& [opener, closer] :
         {std::pair("partyInfoButton", "partyInfoCloseButton"),
          {"detailButton", "HomeQuestDetail/closeButton"},
          {"recruitButton", "menuBg/closeButton"},
          {"releaseRoom", "No"}})
        for (const bool isByKey : {false, true}) {
            ASSERT_TRUE(Press(opener));
            StepSeconds(1);
            if (isByKey) Driver::Back();
            else ASSERT_TRUE(Press(closer));
            StepSeconds(1);
            const std::string left = witness.Tell();
            EXPECT_TRUE(left.find("shows ") == left.npos && left.find("hides ") == left.npos) << opener << ": " << left;
        }
}

TEST_F(LobbyTest, TheNextRoomHasAChatOfItsOwn) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    Record("next_room");
    AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
    for (const char* text : {"One", "Two"}) ASSERT_TRUE(Say(text));
    ASSERT_TRUE(PressAndWait("playerFloatings0/playerObject"));
    StepSeconds(0.7);
    Driver::Back();
    StepSeconds(0.7);
    ASSERT_TRUE(Press("chatLogButton"));
    ASSERT_TRUE(See("Traveller: Two"));
    Quon::Sys::RelayManager::Client()->Disconnect();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    ++room;
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    EXPECT_FALSE(Driver::Shows("ChatLogWindow/bgRect")) << "the log is closed";
    EXPECT_TRUE(Say("Anybody?"));
    ASSERT_TRUE(Press("chatLogButton"));
    EXPECT_TRUE(See("Traveller: Anybody?"));
    EXPECT_FALSE(Driver::Shows("Traveller: Two"));
}

TEST_F(LobbyTest, WhoBecomesTheHostWhileHeDressesCanStart) {
    ASSERT_TRUE(Arrive());
    MakeRoom({resident, Me()});
    ASSERT_TRUE(JoinOther());
    other.SendSetRoomOwener(1);
    OtherIs(1);
    ASSERT_TRUE(EnterLobby(false));
    Record("new_host");
    ASSERT_TRUE(See("Bors"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("playerFloatings1/playerObject"));
    StepSeconds(1);
    MakeRoom({Me()});
    other.CallDisconnect();
    ASSERT_TRUE(See("toQuestButton"));
    ASSERT_TRUE(Press("rightButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(Press("returnButton"));
    ASSERT_TRUE(Settle<HomeQuestLobbyCtrl>());
    StepSeconds(1);
    ASSERT_TRUE(Press("toQuestButton"));
    EXPECT_TRUE(PlayUntil([this] { return IsAt("GameBattle"); }));
}

TEST_F(LobbyTest, WhoComesBackDressedMayLeadTheLobby) {
    ASSERT_TRUE(Arrive());
    MakeRoom({resident, Me()});
    ASSERT_TRUE(JoinOther());
    other.SendSetRoomOwener(1);
    OtherIs(1);
    ASSERT_TRUE(EnterLobby(false));
    Record("dressed_host");
    ASSERT_TRUE(See("Bors"));
    ASSERT_TRUE(PressAndWait("playerFloatings1/playerObject"));
    ASSERT_TRUE(Press("rightButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    MakeRoom({Me()});
    other.CallDisconnect();
    StepSeconds(1);
    ASSERT_TRUE(Press("returnButton"));
    EXPECT_TRUE(See("You lead this lobby now."));
    ASSERT_TRUE(See("toQuestButton"));
    StepSeconds(2);
    EXPECT_TRUE(Press("toQuestButton"));
}

TEST_F(LobbyTest, WhoLosesHisRoomWhileHeDressesIsToldAndSeesTheOtherRooms) {
    ASSERT_TRUE(Arrive());
    home->ToQuestMultiRoomList();
    for (const bool isThrownOut : {false, true}) {
        SCOPED_TRACE(isThrownOut);
        ASSERT_TRUE(Settle<HomeQuestMultiRoomSelectCtrl>());
        MakeRoom({resident, Me()});
        ASSERT_TRUE(JoinOther());
        OtherIs(1);
        ASSERT_TRUE(EnterLobby(false));
        ASSERT_TRUE(PressAndWait("Traveller"));
        ASSERT_TRUE(Press("rightButton"));
        ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
        if (isThrownOut) OtherSays(LobbyAction::Kick, {2});
        else Quon::Sys::RelayManager::Client()->Disconnect();
        ASSERT_TRUE(Together([] { return !Quon::Sys::RelayManager::Client()->IsJoined(); }));
        EXPECT_EQ(Driver::Shows("chatLogButton"), !isThrownOut) << "there is nobody to talk to";
        ASSERT_TRUE(Press("returnButton"));
        ASSERT_TRUE(ReadNotice("You were removed from the lobby."));
        ASSERT_TRUE(Settle<HomeQuestMultiRoomSelectCtrl>());
        EXPECT_EQ(MembersOnServer(), 1u);
        other.CallDisconnect();
        ASSERT_TRUE(Together([&] { return other.State() == Ostravins::Relay::ClientState::Disconnected; }));
        ++room;
    }
}

TEST_F(LobbyTest, TheHostClosesTheLobbyOnce) {
    ASSERT_TRUE(Arrive());
    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    KeepLedger("lobby_closed");
    Driver::Back();
    ASSERT_TRUE(Press("Yes"));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_EQ(MembersOnServer(), 0u);

    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    home->ToHomeMain(true);
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_TRUE(Until([this] { return MembersOnServer() == 0; })) << "nor does he keep it when he is called away";

    MakeRoom({Me()});
    ASSERT_TRUE(EnterLobby(true));
    ASSERT_TRUE(Press("orderButton"));
    ASSERT_TRUE(Settle<HomeFoodOrderCtrl>());
    home->ToHomeMain(true);
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_TRUE(Until([this] { return MembersOnServer() == 0; })) << "also from the chef's";
}

}  // namespace
