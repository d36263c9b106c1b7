#include <gmock/gmock.h>

#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/relay/BattleRoom.h"
#include "realtime/ActorSocketType.h"
#include "realtime/SocketConstants.h"
#include "realtime/SyncBlob.h"
#include "tests/support/WorldTest.h"

namespace {

using namespace Ostravins;
using localworld::BattleRoom;
using testing::ElementsAre;
using testing::IsEmpty;
using Keys = SocketConstants;
namespace Relay = Ostravins::Relay;

/// The room's side of a battle, without a network.
class BattleRoomTest : public WorldTest {
protected:
    static std::uint32_t IdOf(std::int32_t member) {
        return OstravinsSharedUtil::ConvertActorIdToWithType(static_cast<std::uint32_t>(member), ActorType::Player);
    }
    void Enter(std::int32_t member) {
        room.OnJoin(member);
        room.OnEvent(member, Keys::EvReadyBattleScene,
                     {{Keys::EvActor, Relay::CustomValue{Keys::ActorSocketType, ActorSocketType().Serialize()}}});
    }
    template <class... Elements>
    void Send(std::int32_t member, const Elements&... elements) {
        engine::ByteWriter blob;
        (SyncBlob::Add(blob, elements), ...);
        room.OnEvent(member, Keys::EvSyncBattleScene, {{Keys::EvSyncBlob, blob.bytes}});
        room.Step();
    }
    void Hit(std::int32_t member, std::uint32_t target, bool isHeal = false) {
        ActorHitAttackElementSocketType hit;
        hit.DefenseActorNr = target;
        hit.IsHeal = isHeal;
        Send(member, hit);
    }
    void Receive(std::int32_t receiver, std::uint8_t code, const Relay::Parameters& data) {
        if (code == Keys::EvReadyBattleScene) hosts.push_back(*Relay::Find<std::int32_t>(data, Keys::EvHostActorId));
        const auto* blob = Relay::Find<std::vector<std::uint8_t>>(data, Keys::EvSyncBlob);
        if (!blob) return;
        EXPECT_TRUE(SyncBlob::ReadAsClient(*blob, [&]<class Element>(Element& element) {
            if constexpr (std::same_as<Element, ActorGetRewardSocketType>) rewarded.push_back(receiver);
            if constexpr (std::same_as<Element, SpawnEnemyElementSocketType>)
                standing[receiver].emplace_back(element.SpawnActorId, element.SpawnHp);
            if (receiver != 1) return;
            if constexpr (std::same_as<Element, ActorGiveDamageElementSocketType>)
                hp = element.RemainHp, attribute = element.Attribute;
            if constexpr (std::same_as<Element, GameResultElementSocketType>) results.push_back(element.Result);
            if constexpr (std::same_as<Element, AreaOwenerChangeElementSocketType>)
                owners.push_back(
                    {element.AreaId, static_cast<int>(element.PrevOwenerId), static_cast<int>(element.NextOwenerId)});
        }));
    }

    BattleRoom room{[this](std::int32_t receiver, std::uint8_t code, const Relay::Parameters& data) {
        Receive(receiver, code, data);
    }};
    std::vector<std::int32_t> hosts, rewarded;
    std::map<std::int32_t, std::vector<std::pair<std::uint32_t, std::int32_t>>> standing;  // enemies and their HP
    std::vector<BattleResultType> results;
    std::vector<std::array<int, 3>> owners;
    std::int32_t hp = -1, attribute = 0;
};

TEST_F(BattleRoomTest, EveryMemberIsToldTheSameHost) {
    room.OnJoin(1);
    Enter(2);
    Enter(1);
    EXPECT_THAT(hosts, ElementsAre(1, 1));
}

TEST_F(BattleRoomTest, WhoComesLaterIsShownTheBattleAsItStands) {
    Enter(1);
    const std::uint32_t first = standing[1].at(0).first, second = standing[1].at(1).first;
    Hit(1, first);
    const std::int32_t left = hp;
    while (hp > 0) Hit(1, second);
    Enter(2);
    ASSERT_EQ(standing[2].size(), standing[1].size() - 1);
    EXPECT_EQ(standing[2].at(0), std::pair(first, left));
}

TEST_F(BattleRoomTest, TheLastEnemyEndsItAndRewardsGoToWhoEarnedThem) {
    Enter(1);
    Enter(2);
    const auto enemies = standing[1];
    ASSERT_FALSE(enemies.empty());
    for (const auto& [enemy, whole] : enemies) {
        EXPECT_THAT(results, IsEmpty());
        for (hp = -1; hp != 0;) Hit(2, enemy);
    }
    EXPECT_THAT(results, ElementsAre(BattleResultType::Win));
    EXPECT_THAT(rewarded, testing::AllOf(testing::SizeIs(enemies.size()), testing::Each(2)));
    Send(1, ActorTreasureBoxSocketType());
    EXPECT_EQ(rewarded.back(), 1);
    hp = -1;
    Hit(2, IdOf(1));
    EXPECT_EQ(hp, -1) << "it is over";
}

TEST_F(BattleRoomTest, AFallenPlayerGetsUpWhole) {
    Enter(1);
    Hit(2, IdOf(1));
    const std::int32_t hurt = hp;
    Hit(2, IdOf(1), true);
    EXPECT_GT(hp, hurt);
    EXPECT_EQ(attribute & 16, 16) << "a heal";
    while (hp > 0) Hit(2, IdOf(1));
    Send(1, ActorReviveSocketType());
    Hit(2, IdOf(1));
    EXPECT_EQ(hp, hurt);
}

TEST_F(BattleRoomTest, AnAreaGoesToTheFirstAndThenToWhoIsLeft) {
    ActorAreaChangeElementSocketType change;
    for (const std::int32_t member : {1, 2}) {
        Enter(member);
        change.AreaId = 5;
        Send(member, change);
    }
    EXPECT_THAT(owners, ElementsAre(std::array{5, 0, 1}));
    change.AreaId = 6;
    Send(1, change);
    EXPECT_THAT(owners, ElementsAre(std::array{5, 0, 1}, std::array{5, 1, 2}, std::array{6, 0, 1}));
    room.OnLeave(2);
    room.Step();
    EXPECT_EQ(owners.back(), (std::array{5, 2, 0}));
}

}  // namespace
