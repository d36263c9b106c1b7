/*
 * Drives two clients of one relay room through the lobby: link, which works beside the app's own
 * relay client, and other, a second socket for another player. The fixture plays to Home before it
 * sets up the link, whose actions append words to calls, so the tests read what the link told its
 * screen and in which order. Nothing moves by itself: Until steps the app, other and link
 * together, so what the network brings can only be expected after such a wait. Whoever joins first
 * is actor 1, so the order of Meet and Connect matters.
 */
#include <gmock/gmock.h>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "localworld/relay/RelayServer.h"
#include "realtime/HomeQuestRelay.h"
#include "realtime/SocketConstants.h"
#include "tests/support/PlayTest.h"
#include "ui/CommonUI.h"
#include "ui/InputMask.h"

namespace {

using namespace Ostravins::Relay;
using engine::Bind;
using testing::ElementsAre;
using testing::IsEmpty;

/// A screen's link beside another player's client, on the relay that the boot configuration names.
class LobbyLinkTest : public PlayTest {
protected:
    LobbyLinkTest() {
        Start();
        // ASSERT macros cannot stand in a constructor, so a failed start is only recorded and the
        // test body still runs.
        EXPECT_TRUE(PlayTo("Home"));
        AppDelegator::Instance()->ConfigInstance()->SetViewerID(77);
        isToldAll = false;  // that is somebody else
        link.Setup();
        link.SetHostAction = Bind(&link, [this] { calls.push_back("host"); });
        link.RoomUpdateAction = Bind(&link, [this] { calls.push_back("update"); });
        link.ToGameAction = Bind(&link, [this] { calls.push_back("game"); });
        link.LeavePlayerAction =
            Bind(&link, [this](bool isOwner) { calls.push_back(isOwner ? "owner left" : "left"); });
        link.ErrorAction.Add(Bind(&link, [this] { calls.push_back("error"); }));
    }
    // The cast to a reference throws std::bad_cast if the manager's client is of another type,
    // which fails the test.
    OstravinsSocket& Mine() { return dynamic_cast<OstravinsSocket&>(*Quon::Sys::RelayManager::Client()); }
    bool Meet() {
        return other.CallConnect(local.Relay().Address(), "S1_q_17", "app", "1.2", "Other", 8) &&
               Until([&] { return other.IsJoined(); });
    }
    // Checks the condition before each frame and once more after the last, so one that already
    // holds costs no frame and one that comes true on the last frame still counts. It may be
    // called twice with no frame between, so it must have no side effects. A condition that is
    // never true makes a plain wait of exactly the given number of frames.
    template <class Condition>
    bool Until(Condition condition, int frames = 2000) {
        for (; frames > 0 && !condition(); --frames) {
            Step();
            other.UpdateLoop();
            link.UpdateLogic();
        }
        return condition();
    }

    // Declared before the link and so destroyed after it: the link's actions push into it through
    // this.
    std::vector<std::string> calls;
    OstravinsSocket other;
    HomeQuestRelay link;
};

TEST_F(LobbyLinkTest, ItTellsItsStatusAndThenThatItIsReady) {
    ASSERT_TRUE(link.Connect("S1_q_17", 4, true));
    ASSERT_TRUE(Until([&] { return !calls.empty(); }));
    EXPECT_THAT(calls, ElementsAre("host", "update"));
    ASSERT_TRUE(Meet());
    const Properties& status = other.LocalRoom()->Players.at(1)->CustomProperties;
    EXPECT_EQ(*Find<std::int32_t>(status, "ReadyStatus"), 0) << "nobody is the owner yet";
    EXPECT_EQ(*Find<std::int64_t>(status, "ViewerId"), 77);

    // Without this the wait below would end at once on the words left from joining.
    calls.clear();
    other.SendSetRoomOwener(2);
    ASSERT_TRUE(Until([&] { return !calls.empty(); }));
    other.CallDisconnect();
    // back() needs an entry, which the wait before has ensured.
    ASSERT_TRUE(Until([&] { return calls.back() == "left"; }));
    link.LeaveRobby();
    EXPECT_TRUE(Until([&] { return Mine().State() == ClientState::Disconnected; }));
    EXPECT_THAT(calls, testing::Not(testing::Contains("error")));
}

TEST_F(LobbyLinkTest, WhoComesBackIsAsReadyAsHeWas) {
    ASSERT_TRUE(Meet());
    ASSERT_TRUE(link.Connect("S1_q_17", 4, true));
    ASSERT_TRUE(Until([&] { return !calls.empty(); }));
    const auto isReady = [&] {
        const auto& players = other.LocalRoom()->Players;
        // The link joins second here, so its number is looked up and not taken to be 1.
        const auto mine = players.find(Mine().MyActorNr());
        return mine != players.end() && FindNumber<int>(mine->second->CustomProperties, "ReadyStatus") == 1;
    };
    EXPECT_FALSE(isReady());
    Mine().SendMyStatusAtRoom(Mine().MyActorNr(), 77, 1);
    ASSERT_TRUE(Until(isReady));
    local.Relay().DropMembers();
    ASSERT_TRUE(Until([&] { return Mine().reconnectCount() > 0 && Mine().IsJoined() && other.IsJoined(); }));
    Until([] { return false; }, 60);
    EXPECT_TRUE(isReady());
}

TEST_F(LobbyLinkTest, ABattleOfTheRoomTakesEverybodyAlong) {
    ASSERT_TRUE(Meet());
    ASSERT_TRUE(link.Connect("S1_q_17", 4, true));
    ASSERT_TRUE(Until([&] { return !calls.empty(); }));
    other.StartBattle(true);
    ASSERT_TRUE(Until([&] { return calls.back() == "game"; }));
    EXPECT_TRUE(Mine().IsJoined());
    EXPECT_FALSE(Mine().IsLobby());
    other.CallDisconnect();
    Until([] { return false; }, 100);
    EXPECT_EQ(calls.back(), "game") << "the town hears nothing of the battle";
    // With the count raised, the drop ends the membership, where the test above sees a rejoin.
    // After the change to the battle even this adds no word to calls, unlike in
    // ALostConnectionIsTold.
    Mine().SetreconnectCount(30);
    local.Relay().DropMembers();
    ASSERT_TRUE(Until([&] { return !Mine().IsJoined(); }));
    Until([] { return false; }, 20);
    EXPECT_EQ(calls.back(), "game");
    ASSERT_TRUE(link.Connect("S1_q_18", 4, true));
    ASSERT_TRUE(Until([&] { return Mine().IsJoined(); }));
    link.StartBattle();
    EXPECT_TRUE(Until([&] { return FindNumber<int>(Mine().LocalRoom()->CustomProperties, "GameStatus") == 1; }));
}

TEST_F(LobbyLinkTest, WithoutARoomItReadsTheListOnce) {
    ASSERT_TRUE(Meet());
    RoomList rooms;
    int lists = 0;
    link.RoomListAction = Bind(&link, [&](const RoomList& list) { rooms = list, ++lists; });
    Until([] { return false; }, 2);
    ASSERT_TRUE(link.Connect("", 4, false));
    ASSERT_TRUE(Until([&] { return lists > 0 && Mine().State() == ClientState::Disconnected; }));
    EXPECT_EQ(lists, 1);
    ASSERT_TRUE(rooms.contains("S1_q_17"));
    // The check for the key comes first because operator[] would add an empty room for a missing
    // one.
    const RoomInfo& room = rooms["S1_q_17"];
    EXPECT_EQ(room.PlayerCount, 1);
    EXPECT_EQ(room.MaxPlayers, 4);
    std::vector<std::string> shown;
    for (const auto& [key, value] : room.CustomProperties) shown.push_back(key);
    EXPECT_THAT(shown, testing::UnorderedElementsAre("m", "s", "GameStatus", "RoomActorJobIds"));
    EXPECT_THAT(calls, IsEmpty());
}

TEST_F(LobbyLinkTest, ALostConnectionIsTold) {
    ASSERT_TRUE(link.Connect("S1_q_17", 4, false));
    ASSERT_TRUE(Until([&] { return !calls.empty(); }));
    Mine().SetreconnectCount(30);
    local.Relay().DropMembers();
    ASSERT_TRUE(Until([&] { return calls.back() == "error"; }));
    bool isClosed = false;
    CommonUI::Instance()->InputMask()->LockInput(InputMask::LockType::LoadingImage);
    HomeQuestRelay::OnConnectError(Bind(&link, [&] { isClosed = true; }));
    ASSERT_TRUE(ReadNotice("The connection was lost.\nCode: 403"));
    EXPECT_TRUE(Until([&] { return isClosed; }));
}

}  // namespace
