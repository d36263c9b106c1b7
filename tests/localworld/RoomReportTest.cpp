#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include "engine/Clock.h"
#include "engine/World.h"
#include "gameplay_common/BattleType.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/game/Members.h"
#include "localworld/game/Progress.h"
#include "localworld/relay/BattleRoom.h"
#include "localworld/relay/PlayerRules.h"
#include "localworld/relay/RelayServer.h"
#include "localworld/relay/RewardRules.h"
#include "realtime/ActionMessages.h"
#include "realtime/ActorSocketType.h"
#include "realtime/BattleFlowMessages.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/SocketConstants.h"
#include "realtime/SocialMessages.h"
#include "realtime/SpawnMessages.h"
#include "realtime/SyncBlob.h"
#include "realtime/TreasureMessages.h"
#include "realtime/WorldSyncMessages.h"
#include "tests/localworld/GameClient.h"

namespace localworld {

using Keys = Ostravins::SocketConstants;
using Ostravins::RewardCategory;

/// A room that tells the game server what its players did.
class RoomReportTest : public GameServerTest {
protected:
    static constexpr std::uint32_t magicKey = 30010001;

    void Enter(BattleRoom& room, std::int32_t member = 1, BattleJoinType how = BattleJoinType::Normal) const {
        Ostravins::ActorSocketType actor;
        actor.JoinType = how;
        actor.ViewerId = viewerID + member - 1;
        room.OnJoin(member);
        room.OnEvent(member, Keys::EvReadyBattleScene,
                     {{Keys::EvActor, Relay::CustomValue{Keys::ActorSocketType, actor.Serialize()}}});
    }
    template <class... Elements>
    static void Send(BattleRoom& room, const Elements&... elements) {
        SendAs(1, room, elements...);
    }
    template <class... Elements>
    static void SendAs(std::int32_t member, BattleRoom& room, const Elements&... elements) {
        engine::ByteWriter blob;
        (Ostravins::SyncBlob::Add(blob, elements), ...);
        room.OnEvent(member, Keys::EvSyncBattleScene, {{Keys::EvSyncBlob, blob.bytes}});
    }
    static RoomLink LinkTo(GameServer& server, const std::string& name) {
        return {.send = [](std::int32_t, std::uint8_t, const Relay::Parameters&) {}, .name = name, .game = &server};
    }
};

TEST_F(RoomReportTest, WhatWasUsedAndOpenedInAWorldIsTakenAndPaidOnce) {
    Play(1);
    Get("home/check");
    std::uint32_t potions = 0, crystals = 0;
    constexpr std::uint16_t findOre = 3, beatSlimes = 1;
    server->Change([&](Accounts& accounts, Town&) {
        Account& player = Player(accounts);
        player.TakeItem(magicKey, player.Count(magicKey));
        player.Give(static_cast<std::uint32_t>(RewardCategory::Special), magicKey, 2);
        potions = player.portables[0].num + player.Count(player.portables[0].iID);
        crystals = player.gems.Total();
        player.dmissions = {{.dmID = findOre, .num = 1, .nummax = 9, .tEnd = Midnight(Now())},
                            {.dmID = beatSlimes, .dmState = Done, .num = 5, .nummax = 5, .tEnd = Midnight(Now())}};
    });
    const int number = Get("world/start", {{"wID", 1}})["rNum"];
    RoomLink link = LinkTo(*server, "S1_w_" + std::to_string(number));
    std::string recalled;
    std::vector<std::uint32_t> drunk;
    link.send = [&](std::int32_t, std::uint8_t, const Relay::Parameters& data) {
        const auto* blob = Relay::Find<std::vector<std::uint8_t>>(data, Keys::EvSyncBlob);
        if (!blob) return;
        Ostravins::SyncBlob::ReadAsClient(*blob, [&]<class Element>(Element& element) {
            if constexpr (std::same_as<Element, Ostravins::ActorUseItemElementSocketType>)
                drunk.push_back(element.ItemMasterId);
            if constexpr (std::same_as<Element, Ostravins::RecoverPlayerSocketType>)
                recalled = fmt::format(
                    "boxes {}, used {} {}, left {} {}, missions {} {}", element.TreasureBoxPointIds.Copy(),
                    element.UsedPortableIds.Copy(), element.UsedPortableAmounts.Copy(), element.UsedSpItemIds.Copy(),
                    element.UsedSpItemAmounts.Copy(), element.DailyMissionIds.Copy(),
                    element.DailyMissionProgress.Copy());
        });
    };
    BattleRoom room(std::move(link));
    Enter(room);
    Ostravins::ActorUseItemElementSocketType potion, unpacked;
    potion.ItemMasterId = 10010001, unpacked.ItemMasterId = 10010004;
    Ostravins::ActorTreasureBoxSocketType open, locked;
    open.AreaId = locked.AreaId = 1;
    open.PointId = 1, locked.PointId = 3;
    Send(room, potion, unpacked, potion, open, open, locked, locked);
    room.Step();
    EXPECT_EQ(drunk, std::vector(2, potion.ItemMasterId)) << "nobody hears of what he hasn't got";
    room.OnLeave(1);
    Enter(room, 1, BattleJoinType::WorldRecovery);
    room.Step();
    EXPECT_EQ(recalled, "boxes [1, 3], used [10010001] [2], left [30010001] [1], missions [3, 0, 0] [6, 0, 0]")
        << "his game has forgotten it";
    Ostravins::MappingDataUpdateSocketType explored;
    explored.MappingData = std::vector<std::int64_t>{1, 2, 3, 4};
    Send(room, potion, explored);
    room.OnLeave(1);

    const Json end = Get("world/end", {{"wID", 1}});
    EXPECT_EQ(Row(end, "worlds", "wID", 1)["maps"], Json({1, 2, 3, 4})) << "though his line broke";
    const int next = Get("world/start", {{"wID", 1}})["rNum"];
    BattleRoom again(LinkTo(*server, "S1_w_" + std::to_string(next)));
    Enter(again);
    again.OnLeave(1);
    EXPECT_EQ(Row(Get("world/end", {{"wID", 1}}), "worlds", "wID", 1)["maps"], Json({1, 2, 3, 4})) << "nothing new";
    EXPECT_EQ(Row(end, "worlds", "wID", 1)["rewards"], Json({402}));
    server->Change([&](Accounts& accounts, Town&) {
        const auto& packed = Player(accounts).portables[0];
        EXPECT_EQ(packed.num + Player(accounts).Count(packed.iID), potions - 3) << "of both visits";
        EXPECT_EQ(Player(accounts).Count(magicKey), 1u);
        EXPECT_EQ(Player(accounts).dmissions[0].num, 6);
        EXPECT_EQ(Player(accounts).gems.Total(), crystals + 3 + 3)
            << "of a chest, and of a mission, for which his game never asked";
    });
}

TEST_F(RoomReportTest, AMealForAPlaceStrengthensThere) {
    constexpr std::uint16_t roadDumplings = 6;
    Play(1);
    std::vector<std::int32_t> defences;
    for (const int world : {1, 4}) {
        server->Change([&](Accounts& accounts, Town&) {
            Player(accounts).user.fmID = roadDumplings;
            Player(accounts).Did(Deed::QuestWon, 10200);  // which opens the sunken road
        });
        const int number = Get("world/start", {{"wID", world}})["rNum"];
        BattleRoom room(LinkTo(*server, "S1_w_" + std::to_string(number)));
        Enter(room);
        defences.push_back(room.players->Of(1)->Total().Def);
        room.OnLeave(1);
        Get("world/end", {{"wID", world}});
    }
    EXPECT_EQ(defences[1], defences[0] * 110 / 100);
}

TEST_F(RoomReportTest, WhoIsOnHisWayAsItIsWonHasWonAndWhoComesLaterHasNot) {
    constexpr std::uint32_t quest = 10100;
    std::map<std::int32_t, Ostravins::BattleResultType> results;
    for (const bool isThere : {true, false}) {
        if (isThere) Play(1);
        const std::string name = OpenRoom(quest, 2);
        Get("quest/start", {{"qID", quest}});
        RoomLink link = LinkTo(*server, name);
        link.send = [&](std::int32_t receiver, std::uint8_t, const Relay::Parameters& data) {
            const auto* blob = Relay::Find<std::vector<std::uint8_t>>(data, Keys::EvSyncBlob);
            if (!blob) return;
            Ostravins::SyncBlob::ReadAsClient(*blob, [&]<class Element>(Element& element) {
                if constexpr (std::same_as<Element, Ostravins::GameResultElementSocketType>)
                    results.try_emplace(receiver, element.Result);
            });
        };
        BattleRoom room(std::move(link));
        room.FindBattle(viewerID);
        Enter(room, 2);
        if (isThere) room.OnJoin(1);
        room.End(Ostravins::BattleResultType::Win);
        room.Step();
        Enter(room, 1, BattleJoinType::QuestIntermediate);
        EXPECT_EQ(results[1], isThere ? Ostravins::BattleResultType::Win : Ostravins::BattleResultType::Failed);
        EXPECT_EQ(Get("quest/end", {{"qID", quest}})["resultQC"]["endState"], isThere ? 1 : 0);
        results.clear();
    }
}

TEST_F(RoomReportTest, WhoHasBecomeACloserFriendIsTold) {
    constexpr std::uint32_t quest = 10100;
    const std::int64_t ada = Play(1), ben = Play(2);
    Play(1);
    server->Change([&](Accounts& accounts, Town&) {
        accounts.ById(ada)->bonds = {{.uID = static_cast<std::uint32_t>(ben), .fState = Friend, .fPoint = 95}};
        accounts.ById(ben)->bonds = {{.uID = static_cast<std::uint32_t>(ada), .fState = Friend, .fPoint = 20}};
    });
    RoomLink link = LinkTo(*server, OpenRoom(quest, 2));
    Get("quest/start", {{"qID", quest}});
    std::vector<std::array<std::int64_t, 3>> told;
    link.send = [&](std::int32_t receiver, std::uint8_t, const Relay::Parameters& data) {
        if (const auto* blob = Relay::Find<std::vector<std::uint8_t>>(data, Keys::EvSyncBlob))
            Ostravins::SyncBlob::ReadAsClient(*blob, [&]<class Element>(Element& element) {
                if constexpr (std::same_as<Element, Ostravins::FriendRankUpSocketType>)
                    told.push_back({receiver, element.TargetActorId, element.Point});
            });
    };
    BattleRoom room(std::move(link));
    for (const std::int32_t member : {1, 2}) Enter(room, member);
    room.End(Ostravins::BattleResultType::Win);
    room.Step();
    EXPECT_THAT(told, testing::ElementsAre(testing::ElementsAre(1, 2, 105)));
}

TEST_F(RoomReportTest, WhatEnemiesLeaveIsPaidAsItWasTold) {
    constexpr std::uint32_t quest = 10100, takesAll = 0xFFFFFFFF;
    Play(1);
    const std::string name = OpenRoom(quest, 1);
    Get("quest/start", {{"qID", quest}});
    std::vector<std::uint32_t> enemies;
    std::uint32_t gold = 0, experience = 0;
    std::map<std::uint32_t, std::uint32_t> things;
    Ostravins::ActorDiscardTreasureSocketType thrown;
    RoomLink link = LinkTo(*server, name);
    link.send = [&](std::int32_t, std::uint8_t, const Relay::Parameters& data) {
        const auto* blob = Relay::Find<std::vector<std::uint8_t>>(data, Keys::EvSyncBlob);
        if (!blob) return;
        Ostravins::SyncBlob::ReadAsClient(*blob, [&]<class Element>(Element& element) {
            if constexpr (std::same_as<Element, Ostravins::SpawnEnemyElementSocketType>)
                enemies.push_back(element.SpawnActorId);
            if constexpr (std::same_as<Element, Ostravins::ActorGetRewardSocketType>) {
                gold += element.Gold, experience += element.Exp;
                EXPECT_EQ(static_cast<std::int32_t>(element.Exp), 2 * element.BonusExp) << "as a campaign promises";
                for (std::size_t i = 0; i < element.ItemNum; ++i) {
                    std::uint32_t& held = things[element.ItemIds[i]];
                    // Of what lies in two piles.
                    if (held != 0) thrown.ItemId = element.ItemIds[i], thrown.CategoryId = element.ItemCategories[i];
                    held += element.ItemNums[i];
                }
            }
        });
    };
    BattleRoom room(std::move(link));
    engine::Clock::Get().Advance({});
    Enter(room);
    ASSERT_FALSE(enemies.empty());
    engine::Clock::Get().Advance(engine::Time::Seconds(90));
    const std::size_t killed = enemies.size();
    for (std::size_t i = 0; i < killed; ++i) {
        Ostravins::ActorHitAttackElementSocketType hit;
        hit.OffenseActorNr = OstravinsSharedUtil::ConvertActorIdToWithType(1, Ostravins::ActorType::Player);
        hit.DefenseActorNr = enemies[i];
        hit.ActionId = takesAll;
        if (i + 1 == killed) Send(room, Ostravins::ActorBattleFinishSocketType{});  // he gives up, and looks on
        Send(room, hit);
        room.Step();
        if (thrown.ItemId == 0 || std::exchange(thrown.Num, 1) != 0) continue;
        Send(room, thrown);
        --things[thrown.ItemId];
    }
    EXPECT_EQ(thrown.Num, 1u) << "something was thrown away";
    const Json end = Get("quest/end", {{"qID", quest}});
    EXPECT_EQ(end["resultQC"]["clearTime"], 90);
    EXPECT_EQ(end["resultP"]["gold"], gold);
    EXPECT_EQ(end["resultP"]["jExp"], experience);
    EXPECT_GT(gold * experience, 0u);
    for (const Json& thing : Rows(end, "resultHM")) things[thing["iID"]] -= thing["num"].get<std::uint32_t>();
    EXPECT_FALSE(things.empty());
    for (const auto& [id, left] : things) EXPECT_EQ(left, 0u) << id;
    std::size_t met = 0;
    for (const Json& enemy : Rows(Get("home/collection"), "enemies")) met += enemy["num"].get<std::size_t>();
    EXPECT_EQ(met, killed - 1) << "without the last one";
}

TEST_F(RoomReportTest, WhoGivesUpWhileHisLineIsBrokenIsPaidWhatHeHadWon) {
    constexpr std::uint32_t quest = 10100, greyWolf = 100020001;
    Play(1);
    const std::string name = OpenRoom(quest, 1);
    Get("quest/start", {{"qID", quest}});
    BattleRoom room(LinkTo(*server, name));
    Enter(room);
    room.rewards->GiveForEnemy(greyWolf, 1, 1, 0, 1, {{1, 1}});
    room.OnAway(1);
    EXPECT_GT(Get("quest/end", {{"qID", quest}})["resultP"]["gold"], 0);
}

TEST_F(RoomReportTest, NobodyTakesAnothersPay) {
    constexpr std::uint32_t quest = 10100;
    for (const bool isSameRoom : {true, false}) {
        Play(1);
        const std::string name = OpenRoom(quest, 2);
        Get("quest/start", {{"qID", quest}});
        BattleRoom room(LinkTo(*server, name)), other(LinkTo(*server, "S1_q_9"));
        Enter(room);
        BattleRoom& where = isSameRoom ? room : other;
        Ostravins::ActorSocketType thief;
        thief.ViewerId = viewerID;
        where.OnJoin(2);
        where.OnEvent(2, Keys::EvReadyBattleScene,
                      {{Keys::EvActor, Relay::CustomValue{Keys::ActorSocketType, thief.Serialize()}}});
        room.End(Ostravins::BattleResultType::Win);
        where.OnLeave(2);
        EXPECT_EQ(Get("quest/end", {{"qID", quest}})["resultQC"]["endState"], 1);
    }
}

TEST_F(RoomReportTest, ARaidEndsWithItsTimeAndWithTheLastWhoStands) {
    using enum Ostravins::BattleResultType;
    constexpr std::uint32_t horn = 30010004, takesAll = 0xFFFFFFFF;
    const auto id = OstravinsSharedUtil::ConvertActorIdToWithType;
    Play(1);
    server->Change([&](Accounts& accounts, Town&) {
        Player(accounts).Give(static_cast<std::uint32_t>(RewardCategory::Special), horn, 1);
    });
    const int number = Get("raid/start", {{"iID", horn}, {"rLV", 1}})["rNum"];
    const auto listed = [this] { return Rows(Get("raid/list"), "participate").size(); };
    for (const std::string end : {"he gives up", "his line breaks", "its time is over"}) {
        SCOPED_TRACE(end);
        const std::size_t before = listed();
        Ostravins::BattleResultType result{};
        std::uint32_t prey = 0;
        RoomLink link = LinkTo(*server, "S1_r_" + std::to_string(number));
        link.send = [&](std::int32_t, std::uint8_t, const Relay::Parameters& data) {
            const auto* blob = Relay::Find<std::vector<std::uint8_t>>(data, Keys::EvSyncBlob);
            if (!blob) return;
            Ostravins::SyncBlob::ReadAsClient(*blob, [&]<class Element>(Element& element) {
                if constexpr (std::same_as<Element, Ostravins::GameResultElementSocketType>) result = element.Result;
                if constexpr (std::same_as<Element, Ostravins::BossActionDecideElementSocketType>)
                    prey = element.TargetActorId;
            });
        };
        BattleRoom room(std::move(link));
        for (const std::int32_t member : {1, 2, 3}) Enter(room, member);
        const auto pass = [&](int seconds) {
            while (seconds-- > 0) engine::Clock::Get().Advance(engine::Time::Seconds(1)), room.Step();
        };
        Ostravins::ActorHitAttackElementSocketType blow, fall;
        blow.OffenseActorNr = id(3, Ostravins::ActorType::Player);
        blow.DefenseActorNr = fall.OffenseActorNr = id(1, Ostravins::ActorType::Enemy);
        blow.ActionId = 1002, blow.ActionLevel = 1;
        SendAs(3, room, blow);
        pass(5);
        EXPECT_EQ(prey, id(3, Ostravins::ActorType::Player)) << "he hurt it most";
        SendAs(3, room, Ostravins::ActorBattleFinishSocketType{});
        fall.DefenseActorNr = id(1, Ostravins::ActorType::Player), fall.ActionId = takesAll;
        SendAs(1, room, fall);
        pass(30);
        EXPECT_EQ(prey, id(2, Ostravins::ActorType::Player)) << "the other reads that he has given up";
        if (end == "he gives up") SendAs(2, room, Ostravins::ActorBattleFinishSocketType{});
        else if (end == "his line breaks") room.OnLeave(2);
        pass(1);
        EXPECT_EQ(result, end == "its time is over" ? None : Failed);
        if (end == "he gives up") {
            EXPECT_EQ(before, 1u);
            EXPECT_EQ(listed(), 0u) << "nobody comes too late";
        }
        pass(570);
        EXPECT_EQ(result, end == "its time is over" ? TimeUp : Failed);
    }
}

TEST_F(RoomReportTest, WhoseGameEndsWithoutAWordLosesHisPlaceAfterAWhile) {
    Play(1);
    const int number = Get("world/start", {{"wID", 1}})["rNum"];
    RelayServer relay(server.get(), engine::NearPort);
    Ostravins::Relay::OstravinsSocket game;
    const auto pass = [&](double seconds, int steps) {
        for (; steps > 0; --steps) engine::World::Get().Step(engine::Time::Seconds(seconds));
    };
    const auto play = [&] {
        for (int frame = 0; frame < 60; ++frame) pass(1.0 / 60, 1), game.UpdateLoop();
    };
    ASSERT_TRUE(game.CallConnect(relay.Address(), "S1_w_" + std::to_string(number), "app", "1.2", "Someone", viewerID));
    play();
    ASSERT_TRUE(game.IsJoined());
    game.SendMyStatusAtRoom(1, viewerID, 1);
    play();
    relay.CutLine(viewerID);
    for (const bool isKept : {true, false}) {
        pass(1, 120);
        server->Change([&](Accounts&, Town& town) {
            EXPECT_EQ(town.worldRooms.contains(static_cast<std::uint32_t>(number)), isKept);
        });
    }
}

/// What the last member that came hears of parties.
class WorldPartiesTest : public RoomReportTest {
protected:
    void SetUp() override {
        Play(1);
        const std::uint32_t number = Get("world/start", {{"wID", 1}})["rNum"];
        server->Change([&](Accounts&, Town& town) {
            for (std::uint32_t other = 1; other < 3; ++other)
                town.worldRooms.at(number).members.push_back({static_cast<std::uint32_t>(viewerID) + other, other, 0});
        });
        RoomLink link = LinkTo(*server, "S1_w_" + std::to_string(number));
        link.send = [this](std::int32_t receiver, std::uint8_t, const Relay::Parameters& data) {
            if (receiver == listener) Hear(*Relay::Find<std::vector<std::uint8_t>>(data, Keys::EvSyncBlob));
        };
        room.emplace(std::move(link));
    }
    static const char* NameOf(Ostravins::PartyUpdateFactor factor) {
        using enum Ostravins::PartyUpdateFactor;
        return factor == Create    ? "new"
               : factor == Join    ? "joined"
               : factor == Combine ? "combined"
               : factor == Leave   ? "left"
                                   : "ended";
    }
    void Hear(const std::vector<std::uint8_t>& blob) {
        Ostravins::SyncBlob::ReadAsClient(blob, [this]<class Element>(Element& element) {
            if constexpr (std::same_as<Element, Ostravins::UpdatePartyConditionSocketType>)
                told.push_back(fmt::format("{}: {} leads {}", NameOf(element.UpdateFactor), element.LeaderActorId,
                                           fmt::join(element.PlayerIds, ",")));
            if constexpr (std::same_as<Element, Ostravins::WorldGetAllPlayerIdsSocketType>)
                told.push_back(fmt::format("styles {}", fmt::join(element.PlayStlyles, ",")));
            if constexpr (std::same_as<Element, Ostravins::WorldGetAllPartyInfosSocketType>)
                for (const auto& members : element.PartyMemberIds)
                    told.push_back(fmt::format("party {}", fmt::join(members, ",")));
            if constexpr (std::same_as<Element, Ostravins::BattleChatSocketType>)
                told.push_back(fmt::format("{} says {}", element.ActorNr, element.Message));
        });
    }
    std::vector<std::string> Order(std::int32_t member, Ostravins::PartyOrderType type, std::uint32_t target = 0) {
        Ostravins::WorldPartyOrderSocketType order;
        order.OrderType = type, order.TargetActorId = target;
        SendAs(member, *room, order);
        room->Step();
        return std::exchange(told, {});
    }

    std::optional<BattleRoom> room;
    std::int32_t listener = 0;
    std::vector<std::string> told;
};

TEST_F(WorldPartiesTest, PartiesGrowAreFullAndEnd) {
    using enum Ostravins::PartyOrderType;
    using testing::ElementsAre;
    for (std::int32_t member = 1; member <= 6; ++member) Enter(*room, member);
    listener = 6;
    EXPECT_THAT(Order(2, Join, 1), ElementsAre("new: 1 leads 1,2"));
    EXPECT_THAT(Order(6, Join, 5), ElementsAre("new: 5 leads 5,6"));
    Order(3, Join, 2);
    EXPECT_THAT(Order(4, Join, 5), ElementsAre("joined: 5 leads 5,6,4"));
    EXPECT_THAT(Order(4, Join, 1), ElementsAre("left: 5 leads 5,6", "joined: 1 leads 1,2,3,4"));
    EXPECT_THAT(Order(6, Join, 1), ElementsAre()) << "it is full, and he keeps his own";

    Ostravins::UpdatePartySettingSocketType open;
    open.PlayStyle = Ostravins::PartyPlayStyle::PartyWisher;
    SendAs(5, *room, open);
    room->Step();
    told.clear();
    listener = 7;
    Enter(*room, 7);
    EXPECT_THAT(std::exchange(told, {}), ElementsAre("styles 0,0,0,0,2,0,0", "party 1,2,3,4", "party 5,6"));
    EXPECT_THAT(Order(1, Leave), ElementsAre("left: 2 leads 2,3,4"));
    room->OnLeave(6);
    room->Step();
    EXPECT_THAT(told, ElementsAre("ended: 5 leads 5"));
}

TEST_F(WorldPartiesTest, WhatIsSaidToAPartyStaysThere) {
    using enum Ostravins::ChatTargetType;
    for (std::int32_t member = 1; member <= 3; ++member) Enter(*room, member);
    Order(2, Ostravins::PartyOrderType::Join, 1);
    for (listener = 1; listener <= 3; ++listener) {
        for (const auto target : {Everyone, Friend, Party}) {
            Ostravins::BattleChatSocketType word;
            word.Message = std::to_string(static_cast<int>(target)), word.TargetType = target;
            SendAs(1, *room, word);
        }
        room->Step();
        const std::size_t heard = std::exchange(told, {}).size();
        EXPECT_EQ(heard, listener == 3 ? 2u : 3u) << listener;
    }
}

TEST_F(WorldPartiesTest, ALeaderBringsHisPartyAlong) {
    using enum Ostravins::PartyOrderType;
    using testing::ElementsAre;
    for (std::int32_t member = 1; member <= 6; ++member) Enter(*room, member);
    listener = 6;
    Order(2, Join, 1);
    EXPECT_THAT(Order(1, Join, 3), ElementsAre("combined: 3 leads 3,1,2"));
    Order(5, Join, 4);
    EXPECT_THAT(Order(4, Join, 3), ElementsAre()) << "they would be five";
    EXPECT_THAT(Order(5, Join, 3), ElementsAre("ended: 4 leads 4", "joined: 3 leads 3,1,2,5"));
}

TEST_F(WorldPartiesTest, WhoOnlyHealsHisPartyLearnsFromWhatItFells) {
    constexpr std::uint32_t takesAll = 0xFFFFFFFF;
    for (std::int32_t member = 1; member <= 3; ++member) Enter(*room, member);
    Order(2, Ostravins::PartyOrderType::Join, 1);
    const auto learned = [&](std::int32_t member) { return room->players->Of(member)->who.experience; };
    for (const bool isNear : {true, false}) {
        const std::uint32_t before = learned(2);
        if (!isNear) room->players->Of(2)->position = {500, 0, 0};
        Ostravins::ActorHitAttackElementSocketType hit;
        hit.OffenseActorNr = BattleRoom::IdOf(1);
        hit.DefenseActorNr = OstravinsSharedUtil::ConvertActorIdToWithType(isNear ? 1 : 2, Ostravins::ActorType::Enemy);
        hit.ActionId = takesAll;
        Send(*room, hit);
        EXPECT_EQ(learned(2) > before, isNear);
    }
    EXPECT_GT(learned(1), learned(2));
    EXPECT_EQ(learned(3), 0u) << "a stranger";
}

TEST_F(WorldPartiesTest, WhoseProgramEndsComesBackToHisParty) {
    using enum Ostravins::PartyOrderType;
    for (std::int32_t member = 1; member <= 3; ++member) Enter(*room, member);
    Order(2, Join, 1);
    for (const auto how : {BattleJoinType::WorldRecovery, BattleJoinType::Normal}) {
        room->OnLeave(2);
        room->Step();
        listener = 3;
        Enter(*room, 2, how);
        room->Step();
        const bool isBack = how == BattleJoinType::WorldRecovery;
        EXPECT_THAT(std::exchange(told, {}), testing::Contains("new: 1 leads 1,2").Times(isBack ? 1 : 0));
    }
}

TEST_F(WorldPartiesTest, TwoWhoAreLostTogetherFindEachOtherAgain) {
    using enum Ostravins::PartyOrderType;
    for (std::int32_t member = 1; member <= 3; ++member) Enter(*room, member);
    listener = 3;
    Order(2, Join, 1);
    room->OnLeave(1);
    room->OnLeave(2);
    for (const std::int32_t member : {2, 1}) Enter(*room, member, BattleJoinType::WorldRecovery);
    room->Step();
    EXPECT_THAT(told, testing::Contains("new: 2 leads 2,1"));
}

TEST_F(WorldPartiesTest, WhoComesBackDoesNotFollowACompanionToStrangers) {
    using enum Ostravins::PartyOrderType;
    for (std::int32_t member = 1; member <= 4; ++member) Enter(*room, member);
    Order(2, Join, 1);
    room->OnLeave(2);
    listener = 4;
    EXPECT_THAT(Order(1, Join, 3), testing::ElementsAre("ended: 1 leads 1", "new: 3 leads 3,1"));
    Enter(*room, 2, BattleJoinType::WorldRecovery);
    room->Step();
    EXPECT_THAT(told, testing::Not(testing::Contains(testing::HasSubstr("1,2"))));
}

}  // namespace localworld
