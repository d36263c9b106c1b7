#pragma once

#include <cstdint>

#include "engine/Clock.h"

namespace Quon {

/// Ticks of 100 ns: 32 bits of them for short intervals, 64 for time stamps and dates.
class TimeBase {
public:
    /// Sets the factors; until then the conversions give 0.
    static void Init();

    /// Local time since the year 1. It goes on evenly when the device's clock is changed, so that intervals hold.
    static std::uint64_t CurrentTime() { return static_cast<std::uint64_t>(engine::Clock::Get().SteadyTicks()); }
    /// Wraps after about 429 seconds; intervals must be shorter.
    static std::uint32_t CurrentTick() { return static_cast<std::uint32_t>(CurrentTime()); }
    static std::int64_t GetDiffTime(std::uint64_t prevTime) {
        return static_cast<std::int64_t>(CurrentTime() - prevTime);
    }
    static std::uint32_t GetDiffTick(std::uint32_t prevTick) { return CurrentTick() - prevTick; }

    static float GetSecondsFromTicks(std::uint32_t ticks) { return static_cast<float>(ticks) * secPerTick; }
    static float GetMilliSecondsFromTicks(std::uint32_t ticks) { return static_cast<float>(ticks) * milliSecPerTick; }
    static float GetMicroSecondsFromTicks(std::uint32_t ticks) { return static_cast<float>(ticks) * microSecPerTick; }
    static float GetNanoSecondsFromTicks(std::uint32_t ticks) { return static_cast<float>(ticks) * nanoSecPerTick; }
    static std::uint32_t GetTicksFromSeconds(float value) { return ToTicks(value * ticksPerSec); }
    static std::uint32_t GetTicksFromMilliSeconds(float value) { return ToTicks(value * ticksPerMilliSec); }
    static std::uint32_t GetTicksFromMicroSeconds(float value) { return ToTicks(value * ticksPerMicroSec); }
    static std::uint32_t GetTicksFromNanoSeconds(float value) { return ToTicks(value * ticksPerNanoSec); }

    // --- dates are 64-bit ticks, UTC where Unix time is meant
    static std::int64_t EpochTime() { return epochTime; }
    static std::int64_t GetDateTimeFromUnixTime(std::int64_t unixTime) {
        return engine::TicksAtUnixEpoch + unixTime * engine::TicksPerSecond;
    }
    static std::int64_t GetUnixTimeFromDateTime(std::int64_t target) {
        return (target - engine::TicksAtUnixEpoch) / engine::TicksPerSecond;
    }

private:
    static std::uint32_t ToTicks(float ticks);

    static inline float nanoSecPerTick = 0, microSecPerTick = 0, milliSecPerTick = 0, secPerTick = 0;
    static inline float ticksPerNanoSec = 0, ticksPerMicroSec = 0, ticksPerMilliSec = 0, ticksPerSec = 0;
    static inline std::int64_t epochTime = engine::TicksAtUnixEpoch;
};

}  // namespace Quon
