#include <gmock/gmock.h>

#include <chrono>
#include <limits>
#include <set>
#include <thread>

#include "battle/scene/BattleDataContainer.h"
#include "localworld/relay/RelayServer.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/SocketConstants.h"
#include "realtime/SyncBlob.h"
#include "tests/support/WorldTest.h"

namespace {

using namespace Ostravins;
using namespace Ostravins::Relay;
using engine::Bind;
using testing::ElementsAre;
using Keys = SocketConstants;

/// Two clients on the relay of this machine.
class RoomTest : public WorldTest {
protected:
    bool Connect(OstravinsSocket& client, const std::string& room = "S1_q_17", std::int64_t viewer = 7) {
        return client.CallConnect(relay.Address(), room, "app", "1.2", "Someone", viewer);
    }
    template <class Condition>
    bool Until(Condition condition, int frames = 1500) {
        for (; frames > 0 && !condition(); --frames) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            world.Step();
            a.UpdateLoop();
            b.UpdateLoop();
        }
        return condition();
    }
    void MeetInRoom() {
        ASSERT_TRUE(Connect(a));
        ASSERT_TRUE(Until([&] { return a.IsJoined(); }));
        ASSERT_TRUE(Connect(b, "S1_q_17", 8));
        ASSERT_TRUE(Until([&] { return b.IsJoined() && a.LocalRoom()->Players.size() == 2; }));
    }
    /// The first has said 1, and the second has heard it.
    void BeginTalk() {
        MeetInRoom();
        b.OnEventLobbyAction =
            Bind(&b, [&](std::uint8_t action, std::uint32_t sender, const engine::List<std::int32_t>&) {
                if (sender == 1) heard.push_back(action);
            });
        b.SendMyStatusAtRoom(2, 8, 1);  // by it the relay knows whose line it cuts
        a.OnLobbyAction(1, 1, engine::Absent);
        ASSERT_TRUE(Until([&] {
            return !heard.empty() &&
                   a.LocalRoom()->Players.at(2)->CustomProperties.contains(OstravinsSocket::ActorViewerIdKey);
        }));
    }

    localworld::RelayServer relay;
    OstravinsSocket a, b;
    std::vector<int> heard;  // of what the first says
};

TEST_F(RoomTest, WhoDoesNotKnowTheWorldsKeyStaysOutside) {
    localworld::RelayServer shut(nullptr, 0, "key");
    const auto knock = [&](OstravinsSocket& client, const char* key) {
        return client.CallConnect(shut.Address(), "S1_q_17", key, "1.2", "Someone", 7);
    };
    ASSERT_TRUE(knock(a, "key"));
    EXPECT_TRUE(Until([&] { return a.IsJoined(); }));
    ASSERT_TRUE(knock(b, "app"));
    EXPECT_TRUE(Until([&] { return b.State() == ClientState::Disconnected; }));
    EXPECT_EQ(a.LocalRoom()->Players.size(), 1u);
}

TEST_F(RoomTest, WhoPlaysFasterThanTheClockWaitsForABusyRelay) {
    const auto isAnswered = [&](const std::function<bool()>& holds) {
        relay.SetSilent(true);
        std::thread busy([this] {
            std::this_thread::sleep_for(std::chrono::milliseconds(300));
            relay.SetSilent(false);
        });
        for (int frames = 600; frames > 0 && !holds(); --frames) world.Step(), a.UpdateLoop();
        busy.join();
        return holds();
    };
    ASSERT_TRUE(Connect(a));
    ASSERT_TRUE(isAnswered([&] { return a.IsJoined(); }));
    bool hasBegun = false;
    a.OnEventStartBattle = Bind(&a, [&] { hasBegun = true; });
    a.StartBattle(false);
    EXPECT_TRUE(isAnswered([&] { return hasBegun; }));
}

TEST_F(RoomTest, MembersShareARoomAndItsProperties) {
    MeetInRoom();
    EXPECT_EQ(a.MyActorNr(), 1);
    EXPECT_EQ(b.MyActorNr(), 2);
    const Properties& room = b.LocalRoom()->CustomProperties;
    EXPECT_EQ(*Find<std::string>(room, "m"), "Forest");
    EXPECT_EQ(*Find<std::int32_t>(room, "s"), 16);
    EXPECT_EQ(*Find<std::int32_t>(room, "GameStatus"), 0);
    EXPECT_EQ(*Find<std::int64_t>(room, "viewerID"), 7);

    a.SendRecruit({.condition = 2, .jobs = {300, 5}, .level = 40, .isLock = true, .pass = "1234", .comment = "hello"});
    a.SendMyStatusAtRoom(99, 7, 1);  // its own, whatever number is given
    ASSERT_TRUE(Until([&] { return b.LocalRoom()->Players.at(1)->CustomProperties.contains("ReadyStatus"); }));
    RecruitInfo info;
    b.GetRecruit(info);
    EXPECT_THAT(info.jobs, ElementsAre(44, 5));
    EXPECT_EQ(std::tuple(info.condition, info.level, info.isLock, info.pass, info.comment),
              std::tuple(2, 40, true, "1234", "hello"));
    a.SendMyFoodMenu(1, 7, 300, true);
    a.SendCreateNewAvator(1, 7, true);
    const Properties& his = b.LocalRoom()->Players.at(1)->CustomProperties;
    ASSERT_TRUE(Until([&] { return his.contains("CreateAvator"); }));
    EXPECT_EQ(*Find<std::int32_t>(his, "FoodEffect"), 300);
    EXPECT_TRUE(*Find<bool>(his, "AlreadyAteFood") && *Find<bool>(his, "CreateAvator"));
    EXPECT_EQ(ViewerIdOf(*b.LocalRoom()->Players.at(1)), 7);
    EXPECT_EQ(a.LocalRoom()->Players.at(2)->Room.Get(), a.LocalRoom()) << "who comes in later belongs to it, too";
    for (const std::string& line : complaints) EXPECT_EQ(line.find("1234"), line.npos);
}

TEST_F(RoomTest, TheFifthFindsTheRoomFullAndIsNotTriedAgain) {
    std::vector<std::unique_ptr<OstravinsSocket>> others;
    MeetInRoom();
    const auto all = [&](auto condition) {
        return Until([&] {
            for (auto& other : others) other->UpdateLoop();
            return condition();
        });
    };
    for (int i = 0; i < 3; ++i) {
        others.push_back(std::make_unique<OstravinsSocket>());
        others.back()->SetreconnectCount(5);
        ASSERT_TRUE(Connect(*others.back()));
        ASSERT_TRUE(
            all([&] { return others.back()->IsJoined() || others.back()->State() == ClientState::Disconnected; }));
    }
    EXPECT_TRUE(others[1]->IsJoined());
    EXPECT_EQ(others[2]->State(), ClientState::Disconnected);
    EXPECT_EQ(others[2]->reconnectCount(), 0);
    EXPECT_EQ(others[2]->MyActorNr(), 0);
    EXPECT_EQ(others[2]->EntryCode(), Wire::RoomFull);
    EXPECT_FALSE(others[2]->CallConnect("nowhere", "room", "app", "1.2", "Someone", 7));
    EXPECT_EQ(others[2]->EntryCode(), Wire::Ok) << "this time it is the line";
}

TEST_F(RoomTest, WhoCaresForHisSurroundingsHearsThem) {
    ASSERT_TRUE(Connect(a));
    ASSERT_TRUE(Until([&] { return a.IsJoined(); }));
    a.SetUseInterestGroups(true);
    EXPECT_EQ(a.LocalPlayer()->VisibleGroup, a.LocalPlayer()->GetGroup());
    EXPECT_NE(a.LocalPlayer()->VisibleGroup, 0);
    a.SetUseInterestGroups(false);
    EXPECT_EQ(a.LocalPlayer()->VisibleGroup, 0);
}

TEST_F(RoomTest, WhoMakesARoomSaysHowManyItHolds) {
    a.SetRoomMemberMaxNum(1);
    ASSERT_TRUE(Connect(a));
    ASSERT_TRUE(Until([&] { return a.IsJoined(); }));
    ASSERT_TRUE(Connect(b));
    EXPECT_TRUE(Until([&] { return b.State() == ClientState::Disconnected; }));
    EXPECT_EQ(b.MyActorNr(), 0);
}

TEST_F(RoomTest, ADroppedMemberComesBackByItselfThirtyTimes) {
    ASSERT_TRUE(Connect(a));
    ASSERT_TRUE(Until([&] { return a.IsJoined(); }));
    int errors = 0;
    a.OnError = Bind(&a, [&](StatusCode status) { errors += status == StatusCode::Disconnect; });
    relay.DropMembers();
    ASSERT_TRUE(Until([&] { return a.reconnectCount() == 1 && a.IsJoined(); }));
    EXPECT_EQ(a.MyActorNr(), 1) << "his place was kept";
    a.SetreconnectCount(30);
    relay.DropMembers();
    ASSERT_TRUE(Until([&] { return errors == 1; }));
    EXPECT_EQ(a.State(), ClientState::Disconnected);
    EXPECT_TRUE(HasComplaint("DisconnectByServer caused a disconnect"));
    ASSERT_TRUE(Connect(a, "S1_q_18"));
    EXPECT_TRUE(Until([&] { return a.IsJoined(); })) << "he may begin anew elsewhere";
}

TEST_F(RoomTest, NobodyIsThere) {
    int errors = 0;
    a.OnError = Bind(&a, [&](StatusCode status) { errors += status == StatusCode::ExceptionOnConnect; });
    for (const char* senseless : {"", ":5000", "here:", "here:0", "here:65536", "here:5x", "nowhere"})
        EXPECT_FALSE(a.CallConnect(senseless, "room", "app", "1.2", "Someone", 7)) << senseless;
    EXPECT_TRUE(HasComplaint("Can't connect to: nowhere"));
    ASSERT_TRUE(a.CallConnect("127.0.0.1:1", "room", "app", "1.2", "Someone", 7));
    ASSERT_TRUE(Until([&] { return errors == 1; }));
    EXPECT_EQ(a.State(), ClientState::Disconnected);
    ASSERT_TRUE(Connect(a)) << "it can be tried again";
    EXPECT_TRUE(Until([&] { return a.IsJoined(); }));
}

TEST_F(RoomTest, ASilentRelayIsGivenUpAndRejoined) {
    ASSERT_TRUE(a.CallConnect(
        "localhost" + relay.Address().substr(relay.Address().find(':')), "room", "app", "1.2", "Someone", 7));
    ASSERT_TRUE(Until([&] { return a.IsJoined(); }));
    a.SetPatience(std::chrono::milliseconds(50));  // not before: a busy machine takes longer to join
    relay.SetSilent(true);
    ASSERT_TRUE(Until([&] { return a.reconnectCount() == 1; }));
    EXPECT_TRUE(HasComplaint("TimeOut caused a disconnect"));
    a.SetPatience(std::chrono::seconds(10));
    relay.SetSilent(false);
    EXPECT_TRUE(Until([&] { return a.IsJoined(); }));
}

TEST_F(RoomTest, WhoHasNothingToSayStays) {
    localworld::RelayServer near(nullptr, engine::NearPort);  // by the game's clock, which is quick
    ASSERT_TRUE(a.CallConnect(near.Address(), "room", "app", "1.2", "Someone", 7));
    a.MoveInterval.IsEnabled = a.UpdateOthersInterval.IsEnabled = false;
    for (int frame = 0; frame < 60 * 15; ++frame) world.Step(), a.UpdateLoop();
    EXPECT_TRUE(a.IsJoined());
    EXPECT_EQ(a.reconnectCount(), 0);
}

TEST_F(RoomTest, EventsLeaveTogetherWithTheNextSend) {
    MeetInRoom();
    int actions = 0;
    b.OnEventLobbyAction = Bind(
        &b, [&](std::uint8_t, std::uint32_t sender, const engine::List<std::int32_t>&) { actions += sender == 1; });
    a.SendInterval.IsEnabled = false;
    for (int i = 0; i < 3; ++i) a.OnLobbyAction(1, 2, engine::Absent);  // in another's name
    Until([] { return false; }, 50);
    EXPECT_EQ(actions, 0);
    a.SendInterval.IsEnabled = true;
    EXPECT_TRUE(Until([&] { return actions == 3; }));
}

TEST_F(RoomTest, WhatWasSaidWhileTheLineBrokeIsHeardOnce) {
    BeginTalk();
    a.SendInterval.IsEnabled = false;
    a.OnLobbyAction(2, 1, engine::Absent);
    relay.DropMembers();
    ASSERT_TRUE(Until([&] { return a.reconnectCount() == 1; }));
    ASSERT_EQ(a.State(), ClientState::Joining);
    a.OnLobbyAction(3, 1, engine::Absent);
    a.SendInterval.IsEnabled = true;
    EXPECT_TRUE(Until([&] { return heard.size() == 3; }));
    Until([] { return false; }, 50);
    EXPECT_THAT(heard, ElementsAre(1, 2, 3));
}

TEST_F(RoomTest, WhatWasSetWhileTheLineBrokeIsSeen) {
    MeetInRoom();
    const auto comment = [](const OstravinsSocket& client) {
        RecruitInfo info;
        client.GetRecruit(info);
        return info.comment;
    };
    a.SendInterval.IsEnabled = false;
    a.SendMyFoodMenu(1, 7, 3, false);
    relay.DropMembers();
    ASSERT_TRUE(Until([&] { return a.reconnectCount() == 1; }));
    EXPECT_TRUE(a.HasPlace() && !a.IsJoined());
    a.SendRecruit({.jobs = {5}, .comment = "late"});
    EXPECT_EQ(comment(a), "late");
    a.SendInterval.IsEnabled = true;
    ASSERT_TRUE(Until([&] { return a.IsJoined(); }));
    EXPECT_EQ(comment(a), "late") << "though the relay hears of it only now";
    EXPECT_TRUE(Until([&] { return b.IsJoined() && comment(b) == "late"; }));
    EXPECT_TRUE(b.LocalRoom()->Players.at(1)->CustomProperties.contains("FoodEffect"));
    a.CallDisconnect();
    EXPECT_TRUE(a.LocalPlayer()->CustomProperties.empty()) << "in the next room he has eaten nothing yet";
}

TEST_F(RoomTest, WhatWasSaidToWhomTheLineLostIsHeardOnce) {
    BeginTalk();
    for (const std::uint8_t word : {2, 3, 4}) {
        b.DispatchInterval.IsEnabled = false;
        const bool isAway = word == 4;  // otherwise it is on its way to him
        if (isAway) relay.CutLine(8), Until([] { return false; }, 50);
        a.OnLobbyAction(word, 1, engine::Absent);
        Until([] { return false; }, 200);
        if (!isAway) relay.CutLine(8);
        b.DispatchInterval.IsEnabled = true;
        EXPECT_TRUE(Until([&] { return heard.size() == word && b.reconnectCount() == word - 1 && b.IsJoined(); }));
        Until([] { return false; }, 50);
    }
    EXPECT_THAT(heard, ElementsAre(1, 2, 3, 4));
}

TEST_F(RoomTest, WhoHasMissedMoreThanIsKeptDoesNotGoOnWithAHole) {
    BeginTalk();
    constexpr std::uint8_t noise = 100, unknown = 1;
    for (const int megabytes : {1, 3}) {
        b.DispatchInterval.IsEnabled = false;
        relay.CutLine(8), Until([] { return false; }, 50);
        for (int i = 0; i < megabytes * 10; ++i)
            relay.RaiseToAll(noise, {{unknown, std::vector<std::uint8_t>(100'000)}});
        a.OnLobbyAction(2, 1, engine::Absent);
        Until([] { return false; }, 200);
        b.DispatchInterval.IsEnabled = true;
        if (megabytes == 1) ASSERT_TRUE(Until([&] { return b.IsJoined() && heard.size() == 2; }));
    }
    EXPECT_TRUE(Until([&] { return b.State() == ClientState::Disconnected; }));
    EXPECT_EQ(heard.size(), 2u);
}

TEST_F(RoomTest, WhoLeftWhileTheLineBrokeIsMissed) {
    BeginTalk();
    std::vector<int> left;
    b.OnEventLeave = Bind(&b, [&](SocketPlayer& player) { left.push_back(player.ActorNumber); });
    b.DispatchInterval.IsEnabled = false;
    relay.CutLine(8);
    a.CallDisconnect();
    Until([] { return false; }, 200);
    b.DispatchInterval.IsEnabled = true;
    EXPECT_TRUE(Until([&] { return b.reconnectCount() == 1 && b.IsJoined() && !left.empty(); }));
    Until([] { return false; }, 50);
    EXPECT_THAT(left, ElementsAre(1));
    EXPECT_EQ(b.LocalRoom()->Players.size(), 1u);
}

TEST_F(RoomTest, WhoseReturnBrokeOffFindsHisPlaceAllTheSame) {
    BeginTalk();
    const std::string known = b.latestAuthToken();
    for (const int breaks : {1, 2}) {
        relay.CutLine(8);
        ASSERT_TRUE(Until([&] { return b.reconnectCount() == breaks && b.IsJoined(); }));
        b.SetlatestAuthToken(known);  // the answer was lost with the line
    }
    EXPECT_EQ(b.MyActorNr(), 2);
}

TEST_F(RoomTest, TheOldestMemberLeftIsTheNextHost) {
    MeetInRoom();
    a.SendSetRoomOwener(1);
    ASSERT_TRUE(Until([&] { return b.LocalRoom()->CustomProperties.contains("SetRoomOwener"); }));
    std::int32_t host = 0;
    b.OnEventLobbyAction = Bind(&b, [&](std::uint8_t action, std::uint32_t, const engine::List<std::int32_t>& list) {
        if (action == 7 && !list.empty()) host = list[0];
    });
    a.CallDisconnect();
    ASSERT_TRUE(Until([&] { return host == 2; }));
    EXPECT_TRUE(Until([&] { return *Find<std::int32_t>(b.LocalRoom()->CustomProperties, "SetRoomOwener") == 2; }));
}

TEST_F(RoomTest, AServerErrorEndsTheConnectionAfterItsBlob) {
    MeetInRoom();
    std::vector<std::string> calls;
    a.OnEventSyncBattleScene = Bind(&a, [&](std::int32_t sender, const engine::List<std::uint8_t>& blob,
                                            RoomFrame frame, const OstravinsSocket::Actors&) {
        calls.push_back(
            std::to_string(sender) + ' ' + std::to_string(blob.size()) + ' ' + std::to_string(Count(frame)));
    });
    a.SetIsLobby(true);
    relay.RaiseToAll(Keys::EvSyncBattleScene,
                     {{Keys::EvRoomFrame, 60},
                      {Keys::EvSyncBlob, std::vector<std::uint8_t>{1, 2}},
                      {Keys::EvErrorCode, 500},
                      {Keys::EvErrorMsg, "over"}});
    ASSERT_TRUE(Until([&] { return a.State() == ClientState::Disconnected; }));
    EXPECT_THAT(calls, ElementsAre("0 2 60"));
    EXPECT_EQ(a.RelayErrorCode(), RelayErrorCode::BattleAleadyFinishError);
    EXPECT_FALSE(a.IsLobby());
    EXPECT_EQ(a.reconnectCount(), 0);
    EXPECT_TRUE(HasComplaint("relay errorCode 500"));
    EXPECT_TRUE(HasComplaint("relay errorMsg over"));
}

TEST_F(RoomTest, WhoIsReadyHearsHowTheBattleStands) {
    MeetInRoom();
    std::vector<std::string> calls;
    const auto note = [&](const std::string& what, auto... values) {
        std::string& line = calls.emplace_back(what);
        ((line += " " + std::to_string(values)), ...);
    };
    a.OnEventReadyBattleScene = Bind(&a, [&](const OstravinsSocket::BattleReadyInfo& info) {
        note("ready", info.ServerFrame, Count(info.RoomFrame), info.RandSeed, info.StartTime);
    });
    a.OnHostChanged = Bind(&a, [&](std::int32_t host) { note("host", host); });
    a.OnEventIntermediate = Bind(&a, [&](std::uint8_t place) { note("place", int{place}); });
    a.OnEventSyncBattleScene = Bind(&a, [&](std::int32_t sender, const engine::List<std::uint8_t>& blob,
                                            RoomFrame frame, const OstravinsSocket::Actors& actors) {
        note("sync", sender, blob.size(), Count(frame), actors.empty() ? 0 : actors[0].ViewerId);
    });
    a.OnEventStartCampaign =
        Bind(&a, [&](const engine::List<std::int32_t>& campaigns) { note("campaigns", campaigns.size()); });
    a.OnEventBattleTime = Bind(&a, [&](float time) { note("door", static_cast<int>(time)); });
    a.OnResponseCheckBattleRecovery = Bind(&a, [&](bool canBe) { note("recovery", canBe); });
    ActorSocketType actor;
    actor.ViewerId = 8;
    relay.RaiseToAll(
        Keys::EvReadyBattleScene,
        {{Keys::EvRoomCreatedUtcFrame, std::int64_t{11}},
         {Keys::EvRoomFrame, 12},
         {Keys::EvSeed, 13},
         {Keys::EvStartTime, std::int64_t{14}},
         {Keys::EvHostActorId, 2},
         {Keys::EvPartyMemberId, std::uint8_t{3}},
         {Keys::EvSyncBlob, std::vector<std::uint8_t>{1, 2}},
         {Keys::EvActors, std::vector{OstravinsSocket::OstravinsSyncPacketSerializeFunction(actor)}},
         {Keys::EvCampaigns, std::vector<std::int32_t>{5}}});
    relay.RaiseToAll(Keys::EvSyncBattleScene, {{Keys::EvRoomFrame, 60}, {Keys::EvOpenDoor, 90.0f}});
    relay.RaiseToAll(Keys::EvCheckBattleRecovery, {{Keys::EvBattleRecoverable, true}});
    ASSERT_TRUE(Until([&] { return calls.size() == 8; }));
    EXPECT_THAT(calls, ElementsAre("ready 11 12 13 14", "host 2", "place 3", "sync 0 2 12 8", "campaigns 1",
                                   "sync 0 0 60 0", "door 90", "recovery 1"));
    EXPECT_EQ(a.HostActorNr(), 2);
    EXPECT_EQ(a.RoomCreatedServerUtcFrame(), 11);
}

TEST_F(RoomTest, TheStartSaysHowMuchIsThereAtOnce) {
    MeetInRoom();
    int starts = 0;
    a.OnEventStartBattle = Bind(&a, [&] { ++starts; });
    a.SetIsLobby(true);
    relay.RaiseToAll(
        Keys::EvStartBattle,
        {{Keys::EvActor, 1},
         {Keys::EvPlayerSyncNum, 1},
         {Keys::EvEnemySyncNum, 2},
         {Keys::EvBossSyncNum, 3},
         {Keys::EvBuildingSyncNum, 4},
         {Keys::EvSMonsterSyncNum, 5},
         {Keys::EvOstravinSyncNum, 6},
         {Keys::EvEnemySyncDistanceIn, 7},
         {Keys::EvEnemySyncDistanceOut, 8},
         {Keys::EvEnemyDesyncDistance, 9}});
    ASSERT_TRUE(Until([&] { return starts == 1; }));
    const auto& told = BattleDataContainer::BattleSyncSettings;
    EXPECT_EQ(std::tuple(told.PlayerSyncNum, told.EnemySyncNum, told.BossSyncNum, told.BuildingSyncNum,
                         told.SMonsterSyncNum, told.GateOstravinSyncNum, told.WorldEnemySyncDistanceIn,
                         told.WorldEnemySyncDistanceOut, told.WorldEnemyDesyncDistance),
              std::tuple(1, 2, 3, 4, 5, 6, 7, 8, 9));
    EXPECT_FALSE(a.IsLobby());
    BattleDataContainer::BattleSyncSettings = {};
}

TEST_F(RoomTest, WhoComesAndGoesIsTold) {
    MeetInRoom();
    std::vector<std::string> calls;
    a.OnEventLeave = Bind(&a, [&](SocketPlayer& player) { calls.push_back("left " + player.NickName); });
    a.OnEventJoin = Bind(&a, [&](SocketPlayer& player) {
        calls.push_back("came " + std::to_string(player.ActorNumber) + " " + std::to_string(ViewerIdOf(player)));
    });
    a.OnEventPropertiesChanged = Bind(&a, [&] { calls.push_back("changed"); });
    a.OnResponsePropertiesChanged = Bind(&a, [&] { calls.push_back("mine"); });
    b.CallDisconnect();
    ASSERT_TRUE(Until([&] { return calls.size() == 1 && b.State() == ClientState::Disconnected; }));
    b.LocalPlayer()->CustomProperties = {{"ViewerId", std::int64_t{8}}};
    ASSERT_TRUE(Connect(b, "S1_q_17", 8));
    ASSERT_TRUE(Until([&] { return calls.size() == 2 && b.IsJoined(); }));
    b.SendMyStatusAtRoom(3, 8, 1);
    ASSERT_TRUE(Until([&] { return calls.size() == 3; }));
    a.SendMyStatusAtRoom(1, 7, 1);
    ASSERT_TRUE(Until([&] { return calls.size() == 4; }));
    EXPECT_THAT(calls, ElementsAre("left Someone", "came 3 8", "changed", "mine"));
}

TEST_F(RoomTest, AValueOfAnotherTypeEndsItsEventOnly) {
    MeetInRoom();
    int syncs = 0;
    for (OstravinsSocket* client : {&a, &b}) client->OnEventSyncBattleScene = Bind(client, [&] { ++syncs; });
    relay.RaiseToAll(Keys::EvSyncBattleScene, {{Keys::EvRoomFrame, std::int64_t{60}}});
    relay.RaiseToAll(
        Keys::EvSyncBattleScene, {{Keys::EvRoomFrame, 60}, {Keys::EvActors, std::vector<CustomValue>{{1, {1, 2, 3}}}}});
    relay.RaiseToAll(Keys::EvSyncBattleScene, {{Keys::EvRoomFrame, 60}});
    ASSERT_TRUE(Until([&] { return syncs == 2; }));
    EXPECT_TRUE(a.IsJoined());
    ExpectCaughtErrors(4);  // both clients, two events
}

TEST_F(RoomTest, OnlyTheRoomOrItsHostNamesANewHost) {
    MeetInRoom();
    std::vector<std::int32_t> heard;
    a.OnEventLobbyAction = Bind(&a, [&](std::uint8_t action, std::uint32_t, const engine::List<std::int32_t>& list) {
        if (action == 7 && !list.empty()) heard.push_back(list[0]);
        if (list.empty()) heard.push_back(0);
    });
    a.SendSetRoomOwener(1);
    ASSERT_TRUE(Until([&] { return b.LocalRoom()->CustomProperties.contains("SetRoomOwener"); }));
    const auto change = [](std::int32_t sender, std::vector<std::int32_t> list) {
        return Parameters{{Wire::ActorNr, sender},
                          {Keys::EvLobbyActionType, std::uint8_t{7}},
                          {Keys::EvLobbyActionParam, std::move(list)}};
    };
    relay.RaiseToAll(Keys::EvLobbyAction, change(2, {2}));
    relay.RaiseToAll(Keys::EvLobbyAction, change(0, {}));
    ASSERT_TRUE(Until([&] { return heard.size() == 2; }));
    Until([] { return false; }, 20);
    EXPECT_EQ(*Find<std::int32_t>(a.LocalRoom()->CustomProperties, "SetRoomOwener"), 1);
    relay.RaiseToAll(Keys::EvLobbyAction, change(0, {2}));
    ASSERT_TRUE(Until([&] { return *Find<std::int32_t>(b.LocalRoom()->CustomProperties, "SetRoomOwener") == 2; }));
    EXPECT_THAT(heard, ElementsAre(2, 0, 2));
}

TEST_F(RoomTest, ABattleStartsAndItsHitsAreDecidedForAll) {
    MeetInRoom();
    int starts = 0;
    for (OstravinsSocket* client : {&a, &b}) client->OnEventStartBattle = Bind(client, [&] { ++starts; });
    a.StartBattle(true);
    ASSERT_TRUE(Until([&] { return starts == 2; }));
    EXPECT_GT(BattleDataContainer::BattleSyncSettings.PlayerSyncNum, 0);
    EXPECT_EQ(*Find<std::int32_t>(b.LocalRoom()->CustomProperties, "GameStatus"), 1);

    std::vector<std::int32_t> seeds;
    std::vector<std::uint32_t> enemies;
    std::vector<std::string> hits;
    std::vector<std::int32_t> hosts;
    for (OstravinsSocket* client : {&a, &b}) {
        client->OnHostChanged = Bind(client, [&](std::int32_t host) { hosts.push_back(host); });
        client->OnEventReadyBattleScene =
            Bind(client, [&](const OstravinsSocket::BattleReadyInfo& info) { seeds.push_back(info.RandSeed); });
        client->OnEventSyncBattleScene = Bind(client, [&, client](std::int32_t, const engine::List<std::uint8_t>& blob,
                                                                  RoomFrame, const OstravinsSocket::Actors&) {
            const std::vector<std::uint8_t> bytes(blob.begin(), blob.end());
            EXPECT_TRUE(SyncBlob::ReadAsClient(bytes, [&]<class Element>(Element& element) {
                if constexpr (std::same_as<Element, SpawnEnemyElementSocketType>) {
                    if (client == &a) enemies.push_back(element.SpawnActorId);
                } else if constexpr (std::same_as<Element, ActorGiveDamageElementSocketType>) {
                    if (element.ActionId == 0) return;  // its target only winces
                    EXPECT_GT(element.Damage, 0);
                    hits.push_back("left " + std::to_string(element.RemainHp));
                } else if constexpr (std::same_as<Element, ActorStartAvoidElementSocketType>) {
                    hits.push_back("avoid of " + std::to_string(element.ActorNr));
                }
            }));
        });
        client->ReadyBattleScene(RoomFrame{321}, 1, 2, 3, 4, 7, {5, 6, 7}, BattleJoinType::Normal);
    }
    ASSERT_TRUE(Until([&] { return seeds.size() == 2 && enemies.size() >= 2; }));
    EXPECT_EQ(seeds[0], seeds[1]);
    EXPECT_THAT(hosts, ElementsAre(1, 1));

    ActorHitAttackElementSocketType hit;
    hit.OffenseActorNr = 2;
    hit.DefenseActorNr = enemies[0];
    hit.ActionId = 101;
    hit.ActionLevel = 1;
    ActorStartAvoidElementSocketType avoid;
    avoid.ActorNr = 1;  // a lie
    engine::ByteWriter blob;
    SyncBlob::Add(blob, hit);
    SyncBlob::Add(blob, avoid);
    b.SyncBattleScene(blob.bytes, false);
    ASSERT_TRUE(Until([&] { return hits.size() == 4; }));
    std::ranges::sort(hits);
    EXPECT_THAT(hits, ElementsAre("avoid of 2", "avoid of 2", hits[2], hits[2])) << "both lose the same";
}

TEST_F(RoomTest, WhoseBattleHasGoneOnWithoutHimIsToldSo) {
    MeetInRoom();
    for (OstravinsSocket* client : {&a, &b})
        client->ReadyBattleScene(RoomFrame{321}, 1, 2, 3, 4, 7, {5, 6, 7}, BattleJoinType::Normal);
    Until([] { return false; }, 50);
    const auto breakOff = [&] {
        b.SetPatience(std::chrono::milliseconds(0));
        Until([&] { return !b.IsJoined(); });
        b.SetPatience(std::chrono::seconds(10));
    };
    breakOff();
    ASSERT_TRUE(Until([&] { return b.IsJoined(); }));
    EXPECT_EQ(b.MyActorNr(), 2) << "his place was kept";
    b.SetreconnectCount(30);  // now he doesn't come by himself
    breakOff();
    Until([] { return false; }, 50);
    StepSeconds(11);
    ASSERT_TRUE(Until([&] { return a.LocalRoom()->Players.size() == 1; }));
    ASSERT_TRUE(b.CallReconnectToGameServer());
    ASSERT_TRUE(Until([&] { return b.State() == ClientState::Disconnected; }));
    EXPECT_EQ(b.MyActorNr(), 2) << "as another member he would fight on alone";
}

TEST(SocketRoom, QuadrantsAndBadSizes) {
    SocketRoom room("r", {{"s", 16}});
    EXPECT_EQ(room.GetGroup(0, 0), 1);
    EXPECT_EQ(room.GetGroup(8, 0), 2);
    EXPECT_EQ(room.GetGroup(0, 8), 3);
    EXPECT_EQ(room.GetGroup(15, 15), 4);
    for (const Value& size : {Value(1), Value(-3), Value("x")})
        EXPECT_EQ(SocketRoom("r", {{"s", size}}).GridSize(), 16);
    EXPECT_EQ(SocketRoom("r", {{"s", "20"}}).GridSize(), 20);
    SocketPlayer player("p", 1, true, {});
    player.Room = &room;
    player.PosX = 99, player.PosY = -1;
    player.ClampPosition();
    EXPECT_EQ(std::pair(player.PosX, player.PosY), std::pair(15, 0));
    EXPECT_EQ(player.GetGroup(), 2);
    std::set<std::int32_t> steps;
    for (int i = 0; i < 200; ++i) {
        player.PosX = player.PosY = 8;
        player.MoveRandom();
        steps.insert({player.PosX, player.PosY});
    }
    EXPECT_EQ(steps, (std::set{7, 8, 9}));
}

TEST(ActorSocketTypeTest, LeavesOutWhatIsNotGiven) {
    ActorSocketType record;
    record.ViewerId = 1234567890123;
    record.TargetPosition = {-0.0f, 0, 0};
    EXPECT_EQ(record.Serialize().size(), 37u);
    record.ActorNr = 3;
    record.ActorState = 4, record.ActorAnimationNo = 5, record.ActorAnimationFrameNo = 600;
    record.ArrivalFrame = 70000, record.RoomFrame = RoomFrame{80000};
    record.TargetPosition = {1, 2, 3}, record.CurrentPosition = {4, 5, 6};
    const auto bytes = record.Serialize();
    ASSERT_EQ(bytes.size(), 53u);
    EXPECT_EQ(bytes[0], 3);
    const ActorSocketType back(bytes);
    EXPECT_EQ(back.ActorNr, 3);
    EXPECT_EQ(back.ViewerId, 1234567890123);
    EXPECT_EQ(std::tuple(back.ActorState, back.ActorAnimationNo, back.ActorAnimationFrameNo, back.ArrivalFrame),
              std::tuple(4, 5, 600, 70000));
    EXPECT_EQ(back.RoomFrame, record.RoomFrame);
    EXPECT_EQ(back.TargetPosition, record.TargetPosition);
    EXPECT_EQ(back.CurrentPosition, record.CurrentPosition);
    EXPECT_THROW(ActorSocketType(std::span(bytes).first(52)), std::runtime_error);
    constexpr float nowhere = std::numeric_limits<float>::quiet_NaN();
    record.CurrentPosition = {1e12f, -1e12f, nowhere};  // a broken client would end everybody's game
    EXPECT_EQ(ActorSocketType(record.Serialize()).CurrentPosition, engine::Vec3(10000, -10000, 0));
}

TEST(RelayValue, NumbersAreFoundInWhateverTypeTheyCome) {
    const Properties table{
        {"text", "12"}, {"byte", std::uint8_t{13}}, {"long", std::int64_t{14}}, {"word", "x"}, {"none", Value()}};
    EXPECT_EQ(std::tuple(FindNumber<std::int32_t>(table, "text"), FindNumber<std::int32_t>(table, "byte"),
                         FindNumber<std::int32_t>(table, "long"), FindNumber<std::int32_t>(table, "word"),
                         FindNumber<std::int32_t>(table, "none"), FindNumber<std::int32_t>(table, "absent")),
              std::tuple(12, 13, 14, 0, 0, 0));
    const std::int32_t* found = nullptr;
    EXPECT_TRUE(Read(table, "none", found));
    EXPECT_FALSE(Read(table, "text", found));
}

TEST(RelayValue, AnyBytesAreReadWithoutHarm) {
    const Parameters table{
        {1, true},
        {2, std::vector<CustomValue>{{1, {9}}}},
        {3, Properties{{"a", 1.5f}, {"b", Properties{{"c", "d"}}}}},
        {4, Value()},
        {5, std::uint8_t{200}},
        {6, std::int16_t{-3}},
        {7, std::int64_t{1} << 40},
        {8, std::vector<std::uint8_t>{7, 8}},
        {9, std::vector<std::int32_t>{-1, 70000}},
        {10, CustomValue{4, {1, 2, 3}}},
        {11, -5}};
    engine::ByteWriter writer;
    Write(writer, table);
    engine::ByteReader whole(writer.bytes);
    const Parameters back = ReadParameters(whole);
    ASSERT_FALSE(whole.Failed());
    EXPECT_EQ(*Find<float>(*Find<Properties>(back, 3), "a"), 1.5f);
    EXPECT_EQ(*Find<std::vector<std::int32_t>>(back, 9), (std::vector{-1, 70000}));
    EXPECT_EQ(*Find<CustomValue>(back, 10), (CustomValue{4, {1, 2, 3}}));
    engine::ByteWriter again;
    Write(again, back);
    EXPECT_EQ(again.bytes, writer.bytes) << "each keeps its type and value";
    for (std::size_t size = 0; size < writer.bytes.size(); ++size) {
        engine::ByteReader cut(std::span(writer.bytes).first(size));
        ReadParameters(cut);
        EXPECT_TRUE(cut.Failed()) << size;
    }
    for (std::size_t at = 0; at < writer.bytes.size(); ++at)
        for (const int value : {0, 1, 12, 13, 127, 255}) {
            auto changed = writer.bytes;
            changed[at] = static_cast<std::uint8_t>(value);
            engine::ByteReader reader(changed);
            ReadParameters(reader);
        }
}

TEST(RelayValue, TablesInTablesEndSomewhere) {
    const auto isRead = [](int depth) {
        Value value("deep");
        for (int i = 0; i < depth; ++i) value = Properties{{"in", std::move(value)}};
        engine::ByteWriter writer;
        Write(writer, {{1, value}});
        engine::ByteReader reader(writer.bytes);
        ReadParameters(reader);
        return !reader.Failed();
    };
    EXPECT_TRUE(isRead(8));
    EXPECT_FALSE(isRead(9));
}

}  // namespace
