#include <gmock/gmock.h>

#include "gameplay_common/IconCategory.h"
#include "localworld/relay/BattleRoom.h"
#include "realtime/ActionMessages.h"
#include "realtime/ActorSocketType.h"
#include "realtime/SocketConstants.h"
#include "realtime/SyncBlob.h"
#include "tests/localworld/GameClient.h"

namespace localworld {

using Keys = Ostravins::SocketConstants;
using Ostravins::RewardCategory;

/// A room that tells the game server what its players did.
class RoomReportTest : public GameServerTest {
protected:
    static constexpr std::uint32_t magicKey = 30010001;

    void Enter(BattleRoom& room) const {
        Ostravins::ActorSocketType actor;
        actor.ViewerId = viewerID;
        room.OnJoin(1);
        room.OnEvent(1, Keys::EvReadyBattleScene,
                     {{Keys::EvActor, Relay::CustomValue{Keys::ActorSocketType, actor.Serialize()}}});
    }
    template <class... Elements>
    static void Send(BattleRoom& room, const Elements&... elements) {
        engine::ByteWriter blob;
        (Ostravins::SyncBlob::Add(blob, elements), ...);
        room.OnEvent(1, Keys::EvSyncBattleScene, {{Keys::EvSyncBlob, blob.bytes}});
    }
    static RoomLink LinkTo(GameServer& server, const std::string& name) {
        return {.send = [](std::int32_t, std::uint8_t, const Relay::Parameters&) {}, .name = name, .game = &server};
    }
};

TEST_F(RoomReportTest, WhatWasUsedAndOpenedInAWorldIsTakenAndPaidOnce) {
    Play(1);
    Get("home/check");
    std::uint32_t packed = 0;
    server->Change([&](Accounts& accounts, Town&) {
        Account& player = Player(accounts);
        player.TakeItem(magicKey, player.Count(magicKey));
        player.Give(static_cast<std::uint32_t>(RewardCategory::Special), magicKey, 2);
        packed = player.portables[0].num;
    });
    const int number = Get("world/start", {{"wID", 1}})["rNum"];
    BattleRoom room(LinkTo(*server, "S1_w_" + std::to_string(number)));
    Enter(room);
    Ostravins::ActorUseItemElementSocketType potion;
    potion.ItemMasterId = 10010001;
    Ostravins::ActorTreasureBoxSocketType open, locked;
    open.AreaId = locked.AreaId = 1;
    open.PointId = 1, locked.PointId = 3;
    Send(room, potion, potion, open, open, locked, locked);
    room.OnLeave(1);

    const Json end = Get("world/end", {{"wID", 1}});
    EXPECT_EQ(Row(end, "worlds", "wID", 1)["rewards"], Json({402}));
    server->Change([&](Accounts& accounts, Town&) {
        EXPECT_EQ(Player(accounts).portables[0].num, packed - 2);
        EXPECT_EQ(Player(accounts).Count(magicKey), 1u);
    });
}

}  // namespace localworld
