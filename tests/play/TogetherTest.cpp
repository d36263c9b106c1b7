#include <sstream>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "gameplay_common/FriendSendType.h"
#include "gameplay_common/QuestData.h"
#include "home/clan/ClanScreen.h"
#include "home/lobby/HomeQuestLobbyCtrl.h"
#include "home/myroom/HomeMyRoomEquip.h"
#include "home/quest/recruit/HomeQuestPartyRecruitCtrl.h"
#include "home/quest/rooms/HomeQuestMultiRoomSelectCtrl.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "localworld/game/Account.h"
#include "localworld/game/GameServer.h"
#include "social/ChatManager.h"
#include "tests/support/InBattle.h"
#include "tests/support/Partner.h"
#include "tests/support/RoomTalk.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;
using Ostravins::Database::ClientDatabase;

/// What either of the two players does by hand.
class TogetherPlayer : public TownTest, protected InBattle {
protected:
    testing::AssertionResult Arrive() {
        if (const auto came = ToTown(); !came) return came;
        AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
        return CloseNotices();
    }
    /// By which others find the player.
    static std::string MyCode() {
        Ostravins::WebApi::Container::UserInfo info;
        ClientDatabase::MyAccount()->GetUserInfo(info);
        return std::string(info.uCode);
    }
    static int Friends() {
        return ClientDatabase::MyFriend()->GetFittingUserDataCount(Ostravins::FriendDispType::List);
    }
    static bool IsFighting() { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; }
    /// Who said what last in the battle: a text, or a stamp's number.
    static std::string LastWord() {
        const auto& log = Battle()->BattleUI()->ChatManager()->MsgDataList();
        if (log.empty()) return "nothing";
        return log.back()->Name + ": " +
               (log.back()->StampId != 0 ? std::to_string(log.back()->StampId) : log.back()->Message);
    }
};

/// The second player of the test below, in his own process.
class DISABLED_GuestTest : public TogetherPlayer {
protected:
    localworld::Connection GetConnection() const override { return *localworld::World::Join(Partner::World()); }

    static std::string Tell(const testing::AssertionResult& result) { return result ? "done" : "failed"; }
    std::string Do(const std::string& command) {
        const std::size_t space = command.find(' ');
        const std::string verb = command.substr(0, space),
                          what = space == std::string::npos ? "" : command.substr(space + 1);
        if (verb == "arrive") return Tell(Arrive());
        if (verb == "rooms") return home->ToQuestMultiRoomList(), Tell(Settle<HomeQuestMultiRoomSelectCtrl>());
        if (verb == "press") return Tell(Press(what));
        if (verb == "say") return Tell(Say(what));
        if (verb == "back") return Driver::Back(), "done";
        if (verb == "code") return MyCode();
        if (verb == "clan") return std::to_string(MyClanId());
        if (verb == "sees") return Driver::Shows(what) ? "yes" : "no";
        if (verb == "frames") return Step(std::stoi(what)), "done";
        if (verb == "watches") return seen.emplace(what), "done";
        if (verb == "notes") return seen->Note(what), "done";
        if (verb == "changes") return "changes: " + seen->Changes();
        if (verb == "fights") return IsFighting() ? "yes" : "no";
        return verb == "heard" ? LastWord() : "what is " + command + "?";
    }
    std::optional<Transcript> seen;
};

TEST_F(DISABLED_GuestTest, Plays) {
    for (std::string command = Partner::NextCommand(); !command.empty(); command = Partner::NextCommand())
        Partner::Reply(Do(command));
}

class TogetherTest : public TogetherPlayer {
protected:
    /// A frame of the one is a frame of the other.
    testing::AssertionResult Together(const std::function<bool()>& holds, double seconds = 20) {
        for (int frame = 0; frame < static_cast<int>(seconds * 60); frame += 5) {
            if (holds()) return testing::AssertionSuccess();
            guest->Tell("frames 5");
            Step(5);
            guest->Answer();
        }
        return testing::AssertionFailure() << Driver::Describe();
    }
    testing::AssertionResult GuestDoes(const std::string& command) {
        const std::string answer = guest->Ask(command);
        return answer == "done" ? testing::AssertionSuccess()
                                : testing::AssertionFailure() << command << ": " << answer;
    }
    testing::AssertionResult BothArrive() {
        guest.emplace("DISABLED_GuestTest.Plays", local.Folder(), folder + "/guest");
        guest->Tell("arrive");
        const auto came = Arrive();
        const std::string answer = guest->Answer();
        return came && answer != "done" ? testing::AssertionFailure() << "the guest has " << answer : came;
    }
    testing::AssertionResult OpenRoom() {
        home->ToQuestPartyRecruit(QuestData::CreateQuestData(10100, *home->TableContainer()), true,
                                  SceneHome::List<SceneHome::UserData>::Empty());
        if (const auto asked = Settle<HomeQuestPartyRecruitCtrl>(); !asked) return asked;
        const auto opened = Press("menuBg/recruitButton");
        return opened ? Settle<HomeQuestLobbyCtrl>() : opened;
    }
    /// The room is the only one.
    testing::AssertionResult GuestJoins() {
        const auto looks = GuestDoes("rooms");
        return looks ? GuestDoes("press bgButton") : looks;
    }
    testing::AssertionResult GuestSees(const std::string& text) {
        return Together([&] { return guest->Ask("sees " + text) == "yes"; });
    }

    std::optional<Partner> guest;
};

TEST_F(TogetherTest, TwoMeetInARoomTalkAndFight) {
    ASSERT_TRUE(BothArrive());

    // He changes what others see of him.
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        const std::int64_t me = AppDelegator::Instance()->ConfigInstance()->ViewerID();
        accounts.ById(me)->Learn(700);
        accounts.ById(me)->medals = {{.mdID = 1, .mdState = 2}};
    });
    ASSERT_TRUE(Press("toMyProfile"));
    for (const auto& [button, text] : {std::pair("renameButton", "Ada"), {"greetingChangeButton", "I go first"}}) {
        StepSeconds(0.5);
        ASSERT_TRUE(Press(button));
        ASSERT_TRUE(Until([text] { return Driver::Type("inputField", text); }));
        ASSERT_TRUE(Press("yesButton"));
    }
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Close"));
    home->ToMyRoomEquip();
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(PressAndWait("hacsChangeBtn"));
    home->ToHomeMain(true);
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    StepSeconds(1);

    RoomTalk talk(local.Relay());
    Transcript diary("lobby", "messages");
    ASSERT_TRUE(OpenRoom());
    ASSERT_TRUE(GuestJoins());
    ASSERT_TRUE(GuestSees("toReady"));
    ASSERT_TRUE(Together([] { return Driver::Shows("2/4"); }));
    diary.Write("A guest comes", talk.Tell());
    const auto guestNotes = [&](const std::string& title, const std::string& button) {
        if (!button.empty()) EXPECT_TRUE(GuestDoes("press " + button));
        (void)Together([] { return false; }, 1);
        EXPECT_TRUE(GuestDoes("notes " + title));
    };
    (void)Together([] { return false; }, 3);  // what is told of who came
    ASSERT_TRUE(GuestDoes("watches seen_by_a_guest"));
    guestNotes("Lobby", "");
    guestNotes("Its host", "playerFloatings0/playerObject");
    guestNotes("His medals", "rightSlideButton");
    EXPECT_TRUE(GuestDoes("back"));

    ASSERT_TRUE(Say("Are you ready?"));
    EXPECT_TRUE(GuestSees("Are you ready?"));
    ASSERT_TRUE(GuestDoes("say In a moment"));
    EXPECT_TRUE(Together([] { return Driver::Shows("In a moment"); }));
    ASSERT_TRUE(GuestDoes("press toReady"));
    ASSERT_TRUE(Together([] { return !Driver::Shows("Preparing"); }));
    diary.Write("The guest is ready", talk.Tell());
    ASSERT_TRUE(Press("toQuestButton"));
    ASSERT_TRUE(Together([&] { return IsFighting() && guest->Ask("fights") == "yes"; }, 90));
    diary.Write("They go", talk.Tell());
    EXPECT_EQ(diary.Changes(), "");

    ASSERT_TRUE(Together([] { return Driver::Shows("inputMessageButton"); }));
    ASSERT_TRUE(GuestSees("inputMessageButton"));
    guestNotes("In the battle", "partyButton");
    guestNotes("The host there", "Ada");
    for (int window = 0; window < 2; ++window) {
        EXPECT_TRUE(GuestDoes("back"));
        (void)Together([] { return false; }, 1);
    }
    EXPECT_EQ(guest->Ask("changes"), "changes: ");
    ASSERT_TRUE(Say("Over here!"));
    EXPECT_TRUE(Together([&] { return guest->Ask("heard") == "Ada: Over here!"; }));
    ASSERT_TRUE(GuestDoes("press inputRoot/stampButton"));
    ASSERT_TRUE(GuestDoes("press stampBtnObject"));
    EXPECT_TRUE(Together([&] { return !LastWord().ends_with("Over here!") && LastWord() == guest->Ask("heard"); }));
}

TEST_F(TogetherTest, WhoComesAsItBeginsFightsBesideTheOther) {
    ASSERT_TRUE(BothArrive());
    const std::string code = guest->Ask("code");
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        accounts.ById(std::stoll(MyCode()))->user.uName = "Ada";
        accounts.ById(std::stoll(code))->user.uName = "Bea";
    });
    ASSERT_TRUE(OpenRoom());
    StepSeconds(1);
    ASSERT_TRUE(GuestJoins());
    ASSERT_TRUE(Together([this] {
        std::size_t members = 0;
        local.Game().Change([&](auto&, localworld::Town& town) {
            members = town.rooms.begin()->second.members.size();
        });
        return members == 2;
    }));
    ASSERT_TRUE(Press("toQuestButton")) << "he sees nobody yet";
    ASSERT_TRUE(Together([&] { return IsFighting() && guest->Ask("fights") == "yes"; }, 90));
    EXPECT_TRUE(Together([] { return Driver::Shows("Bea"); }));
    EXPECT_TRUE(GuestSees("Ada"));
}

TEST_F(TogetherTest, AMealFromTheLobbyCountsOnBothDevices) {
    ASSERT_TRUE(BothArrive());
    ASSERT_TRUE(OpenRoom());
    ASSERT_TRUE(GuestJoins());
    ASSERT_TRUE(Together([] { return Driver::Shows("2/4"); }));
    (void)Together([] { return false; }, 3);  // what is told of who came
    for (const char* name : {"orderButton", "foodButton", "Meat stew", "okButton", "toReady"}) {
        ASSERT_TRUE(GuestSees(name)) << name;
        ASSERT_TRUE(GuestDoes(std::string("press ") + name));
        (void)Together([] { return false; }, 2);
    }
    ASSERT_TRUE(Together([] { return !Driver::Shows("Preparing"); }));
    ASSERT_TRUE(Press("toQuestButton"));
    ASSERT_TRUE(Together([&] { return IsFighting() && guest->Ask("fights") == "yes"; }, 90));
    for (const Player* player : Battle()->PlayerManager()->GetActiveActors())
        EXPECT_EQ(player->ParamContainer()->IsEnableFood(), player != Own());
}

TEST_F(TogetherTest, TwoBecomeFriendsAndFoundAClan) {
    ASSERT_TRUE(BothArrive());
    const std::string code = guest->Ask("code");
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        accounts.ById(std::stoll(code))->user.uName = "Ada";
    });
    const int friends = Friends();
    const auto wait = [&] { (void)Together([] { return false; }, 1); };
    const auto press = [&](const char* name) {
        auto pressed = Press(name);
        wait();
        return pressed;
    };
    const auto guestPresses = [&](const std::string& name) {
        auto pressed = GuestDoes("press " + name);
        wait();
        return pressed;
    };

    ASSERT_TRUE(press("friendButton"));
    ASSERT_TRUE(press("search"));
    ASSERT_TRUE(Driver::Type("input", code));
    ASSERT_TRUE(press("searchButton"));
    ASSERT_TRUE(Driver::Shows("Ada"));
    ASSERT_TRUE(press("Friend request"));
    ASSERT_TRUE(press("OK"));
    for (const char* name : {"friendButton", "request", "0/requestRoot/okButton"})
        ASSERT_TRUE(guestPresses(name)) << name;
    ASSERT_TRUE(GuestSees("You are friends now."));
    ASSERT_TRUE(guestPresses("OK"));
    Driver::Back();
    wait();
    ASSERT_TRUE(press("friends"));
    EXPECT_EQ(Friends(), friends + 1);
    ASSERT_TRUE(press("Ada"));
    EXPECT_TRUE(Driver::Shows("Iron sword")) << "what she wears";
    ASSERT_TRUE(press("Close"));

    for (int back = 0; back < 2; ++back, wait()) Driver::Back();
    for (const char* name : {"clanButton", "makingBtn"}) ASSERT_TRUE(press(name)) << name;
    ASSERT_TRUE(Driver::Type("HomeClanMaking/input", "Foxes"));
    ASSERT_TRUE(press("HomeClanMaking/okBtn"));
    (void)GuestDoes("back");
    wait();
    const auto guestNotes = [&](const std::string& title, const std::string& button) {
        EXPECT_TRUE(guestPresses(button));
        EXPECT_TRUE(GuestDoes("notes " + title));
    };
    ASSERT_TRUE(GuestDoes("watches seen_by_a_friend"));
    guestNotes("Friends", "friends");
    for (int back = 0; back < 2; ++back, wait()) (void)GuestDoes("back");
    for (const char* name : {"clanButton", "searchBtn", "0/joinBtn", "OK"}) ASSERT_TRUE(guestPresses(name)) << name;
    EXPECT_EQ(guest->Ask("clan"), "0") << "its leader decides";
    ASSERT_TRUE(GuestSees("Asked"));
    for (const char* name : {"toClanInfo", "mngBtn", "Requests"}) ASSERT_TRUE(press(name)) << name;
    while (Driver::Shows("Accept"))  // one of the guild has asked as well
        for (const char* name : {"Accept", "Yes"}) ASSERT_TRUE(press(name)) << name;
    ASSERT_TRUE(guestPresses("toMyRoom"));
    ASSERT_TRUE(GuestSees("storageButton"));
    (void)GuestDoes("back");  // whoever comes into the hall hears what is new
    const std::string clan = std::to_string(MyClanId());
    EXPECT_NE(clan, "0");
    EXPECT_TRUE(Together([&] { return guest->Ask("clan") == clan; }));
    guestNotes("Clan", "clanButton");
    guestNotes("About it", "toClanInfo");
    guestNotes("Its members", "mngBtn");
    EXPECT_EQ(guest->Ask("changes"), "changes: ");

    ASSERT_TRUE(Arrive());
    EXPECT_EQ(std::to_string(MyClanId()), clan);
    EXPECT_EQ(Friends(), friends + 1);
}

}  // namespace
