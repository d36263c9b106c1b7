/*
 * Checks the conversions between ticks of 100 nanoseconds, seconds and Unix time, and the 32-bit
 * tick counter as it wraps.
 */
#include "framework/TimeBase.h"

#include <gtest/gtest.h>

using Quon::TimeBase;

TEST(TimeBase, ConvertsTicks) {
    TimeBase::Init();
    EXPECT_EQ(TimeBase::GetSecondsFromTicks(10'000'000), 1.0f);
    EXPECT_EQ(TimeBase::GetTicksFromMilliSeconds(2.5f), 25'000u);
    EXPECT_EQ(TimeBase::GetDateTimeFromUnixTime(0), TimeBase::EpochTime());
    // 1.9 seconds are cut towards zero, giving 1 after the epoch and -1 before it.
    EXPECT_EQ(TimeBase::GetUnixTimeFromDateTime(TimeBase::EpochTime() + 19'000'000), 1);
    EXPECT_EQ(TimeBase::GetUnixTimeFromDateTime(TimeBase::EpochTime() - 19'000'000), -1);
}

TEST(TimeBase, BeginsAtThePresentDate) { EXPECT_GT(engine::Clock().SteadyTicks(), engine::TicksAtUnixEpoch); }

TEST(TimeBase, IntervalsHoldAcrossTheWrap) {
    auto& clock = engine::Clock::Get();
    clock.SetWall(engine::TicksAtUnixEpoch);
    while (TimeBase::CurrentTick() < 0xFFFFFF00)
        clock.Advance({(0xFFFFFF00 - std::int64_t(TimeBase::CurrentTick())) * 100});
    const std::uint32_t before = TimeBase::CurrentTick();
    // From 0xFFFFFF00, 512 ticks lead past the end to 0x100; the unsigned difference is still 512.
    clock.Advance({512 * 100});
    EXPECT_LT(TimeBase::CurrentTick(), before);
    EXPECT_EQ(TimeBase::GetDiffTick(before), 512u);
    clock.Reset();
}
