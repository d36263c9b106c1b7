/*
 * Pins down how the shared helpers pack ids into bits, read and write room names, number the areas
 * of the open world, reckon the survival bonus and draw at random. Packed ids and names are mostly
 * built by one helper and read by another, so a change to a layout has to be made on both sides.
 * The expected values are written out in full, so such a change shows even where both sides still
 * agree.
 */
#include "gameplay_common/OstravinsSharedUtil.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "gameplay_common/BattleType.h"

using Ostravins::ActorType;
using Ostravins::BattleType;
using Util = OstravinsSharedUtil;

TEST(SharedUtil, ActorIdsKeepTypeOwnerAndNumber) {
    const std::uint32_t enemy = Util::ConvertActorIdToWithType(5, ActorType::Enemy);
    EXPECT_EQ(enemy, 1u << 27 | 5);
    EXPECT_EQ(Util::GetTypeFromActorId(enemy), ActorType::Enemy);
    EXPECT_EQ(Util::ConvertActorIdToWithoutType(enemy), 5u);
    // The type starts at bit 27, the owner at bit 16, and the number sits below them.
    EXPECT_EQ(Util::ConvertActorIdToWithTypeAndUserActorId(1, ActorType::SummonMonster, 3), 3u << 27 | 3u << 16 | 1);
    // Player is type 0 and adds nothing. Owner 2 gives 0x20000, the third argument goes to bit 7
    // as 0x80, and 5 fills the low bits, which makes 0x20085.
    EXPECT_EQ(Util::CreateBulletId(ActorType::Player, 2, 1, 5), 0x00020085u);
}

TEST(SharedUtil, CompositeKeysReadBackGroupAndLevel) {
    std::uint32_t group = 0, level = 0;
    Util::GetGroupIdAndLevel(Util::GenerateIdFromGroupAndLevel(0x12345, 7), group, level);
    EXPECT_EQ(group, 0x12345u);
    EXPECT_EQ(level, 7u);
    // The level is read from the lowest 8 bits, so one above 255 doesn't survive: 300 - 256 = 44.
    EXPECT_EQ(
        Util::GetLevelFromCompositeKey(static_cast<std::int64_t>(Util::GenerateIdFromGroupAndLevel(1, 300))), 44u);
}

TEST(SharedUtil, RoomNames) {
    EXPECT_EQ(Util::MakeRoomName("S1", BattleType::World, 42), "S1_w_42");
    EXPECT_EQ(Util::GetRoomIdFromRoomName("S1_w_42"), 42u);
    struct Case {
        const char* name;
        const char* server;
        BattleType type;
        const char* room;
    };
    // The name is read from its end, so the server's part may hold underscores itself. An unknown
    // letter gives Raid, and a name without the separators is taken whole as the server, with an
    // empty room.
    for (const Case& test :
         {Case{"S1_w_42", "S1", BattleType::World, "42"}, Case{"S1_q_17", "S1", BattleType::Quest, "17"},
          Case{"my_own_server_q_5", "my_own_server", BattleType::Quest, "5"},
          Case{"S1_x_3", "S1", BattleType::Raid, "3"}, Case{"broken", "broken", BattleType::Raid, ""}}) {
        std::string server, room;
        // Left without a value, so GetRoomMode has to set it even for a name it can't split.
        BattleType type;
        Util::GetRoomMode(test.name, server, type, room);
        EXPECT_EQ(server, test.server);
        EXPECT_EQ(type, test.type);
        EXPECT_EQ(room, test.room);
    }
    EXPECT_EQ(Util::GetRoomIdFromRoomName("broken"), 0u);
}

TEST(SharedUtil, AreasOfTheOpenWorld) {
    // The bits of the two coordinates are interleaved, the first in the even places: 7 and 7 fill
    // all six bits, which is 63.
    EXPECT_EQ(Util::GetMortonNumber(7, 7), 63);
    EXPECT_EQ(Util::GetMortonNumber(1, 0), 1);
    EXPECT_EQ(Util::GetMortonNumber(0, 1), 2);
    // The first axis counts up and the second down: -125, -125 is column 0, row 7, so the bits are
    // 101010, or 42. 130, 130 is column 7, row 0, or 21.
    EXPECT_EQ(Util::GetWorldAreaId(-125, -125), 42);
    EXPECT_EQ(Util::GetWorldAreaId(130, 130), 21);
    // One bit for each area, its own and its neighbours. In the corner just four exist, 40 to 43.
    EXPECT_EQ(Util::GetWorldAffectAreaId(-125, -125), std::uint64_t{0xF} << 40);
    // In the middle it is a full block of nine, columns 2 to 4 and rows 3 to 5 around area 37.
    EXPECT_EQ(Util::GetWorldAffectAreaId(0, 0), 0x000500F00400C000u);
    EXPECT_EQ(Util::GetWorldAffectAreaId(100000, -100000), 0u);
}

// Time is capped at 12000. Each full 60 adds 0.001 to the rate, so 59 adds nothing, 11940 gives
// 199 steps and 12000 gives 200, which is shown as 20 percent.
TEST(SharedUtil, SurvivorsFindMore) {
    EXPECT_EQ(Util::GetSurvivalTime(20000), 12000);
    EXPECT_FALSE(Util::IsMaxSurvivalTime(11999));
    EXPECT_EQ(Util::GetItemDropBonusRate(59), 1.0f);
    EXPECT_EQ(Util::GetItemDropBonusDispRate(59), 0.0f);
    EXPECT_EQ(Util::GetItemDropBonusDispRate(240), 0.3f);  // the product falls just below 1004
    EXPECT_EQ(Util::GetItemDropBonusDispRate(12000), 20.0f);
    EXPECT_TRUE(Util::IsMaxItemDropBonusRate(Util::GetItemDropBonusRate(12000)));
    EXPECT_FALSE(Util::IsMaxItemDropBonusRate(Util::GetItemDropBonusRate(11940)));
}

TEST(SharedUtil, PicksByWeight) {
    Ostravins::OstravinsXorShift random(1);
    // Without any weight there is nothing to pick, and -1 says so.
    EXPECT_EQ(Util::GetRandomIndex(std::array{0, 0}, random), -1);
    EXPECT_EQ(random.GetRecordCount(), 1);  // a number is drawn all the same
    std::array<int, 3> hits{};
    for (int i = 0; i < 4000; ++i)
        ++hits.at(static_cast<std::size_t>(Util::GetRandomIndex(std::array{1, 0, 3}, random)));
    EXPECT_EQ(hits[1], 0);
    // Weight 1 of 4 in 4000 draws makes about 1000. The seed is fixed, so the outcome is the same
    // in each run.
    EXPECT_NEAR(hits[0], 1000, 150);
}

TEST(SharedUtil, ShufflesACopy) {
    const std::vector<int> list{1, 2, 3, 4, 5, 6, 7, 8};
    // Checks that nothing is lost or doubled, whatever the order; it doesn't ask that the order
    // has changed.
    EXPECT_THAT(Util::ShuffleList(list), testing::UnorderedElementsAreArray(list));
    EXPECT_TRUE(Util::ShuffleList(std::vector<int>{}).empty());
}
