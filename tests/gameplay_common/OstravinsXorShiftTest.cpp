/*
 * Holds the random generator to exact numbers, and battle arithmetic and time types to results
 * that don't depend on the machine. The generator's state moves on by one draw per call, so two
 * sides stay in step as long as they start from the same seed and make the same calls.
 */
#include "gameplay_common/OstravinsXorShift.h"

#include <gtest/gtest.h>

#include <limits>

#include "gameplay_common/BattleTime.h"
#include "gameplay_common/CombatArithmetic.h"

using Ostravins::OstravinsXorShift;

TEST(XorShift, GivesTheSameNumbersEverywhere) {
    OstravinsXorShift random(88675123);
    for (const std::uint32_t expected : {3701687786u, 458299110u, 2500872618u, 3633119408u})
        EXPECT_EQ(random.Rand(), expected);
    random.ResetSeed(1);
    for (const int expected : {25, 36, 97, 43, 15}) EXPECT_EQ(random.RandRange(0, 100), expected);
    // Four draws before the new seed and five after: ResetSeed leaves the count alone.
    EXPECT_EQ(random.GetRecordCount(), 9);
}

TEST(XorShift, DrawsOnceWhateverTheBounds) {
    constexpr int Min = std::numeric_limits<int>::min(), Max = std::numeric_limits<int>::max();
    // Besides usual bounds there are equal ones, reversed ones and spans too wide for an int, such
    // as Min to Max.
    const std::pair<int, int> bounds[] = {{5, 6}, {5, 5}, {7, 3}, {Min, Max}, {Max, Min}, {0, Min}};
    for (const auto& [min, max] : bounds) {
        OstravinsXorShift random(3), same(3);
        random.RandRange(min, max);
        same.Rand();
        // Equal next numbers show that RandRange used up just one draw, even where there was
        // nothing to choose.
        EXPECT_EQ(random.Rand(), same.Rand());
    }
    OstravinsXorShift random(4);
    EXPECT_EQ(random.RandRange(5, 6), 5);
    EXPECT_EQ(random.RandRange(5, 5), 5);
    for (int i = 0; i < 100; ++i) {
        const int value = random.RandRangeIncludeMax(1, 3);
        EXPECT_TRUE(value >= 1 && value <= 3);
    }
}

TEST(XorShift, CountsDrawsInAByte) {
    OstravinsXorShift random(1);
    for (int i = 0; i < 256; ++i) random.Rand();
    // The 256th draw brings the count back to 0, so it can't tell 0 from 256.
    EXPECT_EQ(random.GetRecordCount(), 0);
    random.Rand();
    random.ResetSeed(1);
    EXPECT_EQ(random.GetRecordCount(), 1);
}

TEST(CombatArithmetic, DividesWithoutTrapping) {
    // -190 / 100 is cut towards zero, giving -1 and not -2.
    EXPECT_EQ(Div(-19 * 10, 100), -1);
    EXPECT_EQ(Div(5, 0), 0);
    // The true quotient is one more than an int can hold, and plain division would be undefined,
    // so the dividend comes back.
    EXPECT_EQ(Div(std::numeric_limits<int>::min(), -1), std::numeric_limits<int>::min());
    EXPECT_EQ(Div(std::int64_t{1} << 40, 2), std::int64_t{1} << 39);
}

TEST(BattleTime, LengthsAreNumbersAndMomentsWrap) {
    EXPECT_EQ(RoomFrame{30} - RoomFrame{10}, 20);
    // Adding past the largest step goes round to the smallest instead of overflowing a signed int.
    EXPECT_EQ(BattleStep{std::numeric_limits<int>::max()} + 1, BattleStep{std::numeric_limits<int>::min()});
    EXPECT_LT(LocalTime{1}, LocalTime{2});
}
