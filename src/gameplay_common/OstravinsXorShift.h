#pragma once

#include <cstdint>

namespace Ostravins {

/// The random numbers of battle logic: equal seeds and equal calls give equal numbers on every client.
class OstravinsXorShift {
public:
    explicit OstravinsXorShift(std::uint32_t seed) { ResetSeed(seed); }

    /// Starts the stream anew; the count of draws goes on.
    void ResetSeed(std::uint32_t seed) {
        x = 123456789;
        y = 362436069;
        z = 521288629;
        w = seed;
    }
    std::uint32_t Rand() {
        ++consumeCount;
        const std::uint32_t t = x ^ (x << 11);
        x = y;
        y = z;
        z = w;
        return w = w ^ (w >> 19) ^ t ^ (t >> 8);
    }
    /// From min up to but without max. Always one draw: the streams of all clients must stay in step.
    std::int32_t RandRange(std::int32_t min, std::int32_t max) {
        const std::int64_t draw = Rand();
        const auto low = static_cast<std::uint32_t>(min);
        const std::int64_t span = static_cast<std::int32_t>(static_cast<std::uint32_t>(max) - low);
        if (span == 0) return min;  // equal bounds leave one number; there is no remainder to take
        return static_cast<std::int32_t>(low + static_cast<std::uint32_t>(draw % span));
    }
    std::int32_t RandRangeIncludeMax(std::int32_t min, std::int32_t max) {
        return RandRange(min, static_cast<std::int32_t>(static_cast<std::uint32_t>(max) + 1));
    }
    bool IsInRange(std::int32_t min, std::int32_t max, std::int32_t possibility) {
        return RandRange(min, max) < possibility;
    }

    /// Draws are counted from here on, up to 255 and round again.
    void RecordCount() { consumeCount = 0; }
    std::uint8_t GetRecordCount() const { return consumeCount; }

private:
    std::uint8_t consumeCount = 0;
    std::uint32_t x, y, z, w;
};

}  // namespace Ostravins
