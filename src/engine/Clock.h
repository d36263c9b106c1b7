#pragma once
// Game time counts whole nanoseconds; seconds as doubles exist only at the edges. Tests set and step every clock.

#include <chrono>
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

/// A span or a moment of game time.
struct Time {
    std::int64_t nanos = 0;

    static constexpr Time Seconds(double seconds) {
        return {static_cast<std::int64_t>(seconds * 1e9 + (seconds < 0 ? -0.5 : 0.5))};
    }
    constexpr double InSeconds() const { return static_cast<double>(nanos) / 1e9; }
    constexpr auto operator<=>(const Time&) const = default;
    friend constexpr Time operator+(Time a, Time b) { return {a.nanos + b.nanos}; }
    friend constexpr Time operator-(Time a, Time b) { return {a.nanos - b.nanos}; }
    constexpr Time& operator+=(Time other) { return nanos += other.nanos, *this; }
    constexpr Time& operator-=(Time other) { return nanos -= other.nanos, *this; }
};

inline constexpr Time FrameAt60{16'666'667};

/// Ticks of 100 ns since 0001-01-01 00:00:00, as the game's dates count.
inline constexpr std::int64_t TicksPerSecond = 10'000'000;
inline constexpr std::int64_t TicksAtUnixEpoch = 621'355'968'000'000'000;

/// The clocks of the running game. The frame advances them; everything that measures reads them here.
class Clock {
public:
    Clock();
    static Clock& Get();

    /// Game time since the start, scaled; and the span of this frame. What slow motion slows.
    Time Now() const { return now; }
    Time Delta() const { return delta; }
    float DeltaSeconds() const { return static_cast<float>(delta.InSeconds()); }
    /// The same without the time scale.
    Time RealNow() const { return realNow; }
    Time RealDelta() const { return realDelta; }
    double Scale() const { return scale; }
    void SetScale(double value) { scale = value; }
    std::uint64_t FrameCount() const { return frames; }

    /// Wall clock, UTC, in ticks. Only for dates: intervals are measured on the clocks above, which no change of the
    /// device's clock disturbs.
    std::int64_t UtcTicks() const;
    /// The device's local time, with the zone's offset of that instant.
    std::int64_t LocalTicks() const { return ToLocalTicks(UtcTicks()); }
    std::int64_t UnixSeconds() const { return (UtcTicks() - TicksAtUnixEpoch) / TicksPerSecond; }
    static std::int64_t ToLocalTicks(std::int64_t utcTicks);
    /// Local time in ticks that goes on evenly from the start of the run, for short intervals.
    std::int64_t SteadyTicks() const;

    /// One frame of real time passes. While following the machine, RealDelta is what really passed.
    void Advance(Time realSpan);
    /// From now on the wall clock stands at `utcTicks` and moves with Advance only. Tests begin like this.
    void SetWall(std::int64_t utcTicks);
    /// The servers' time stands still while the machine sleeps: it goes on from the machine's own.
    void CatchUp() const;
    void Reset() { *this = Clock(); }

private:
    Time now, delta, realNow, realDelta;
    double scale = 1;
    std::uint64_t frames = 0;
    std::int64_t steadyStart = 0;
    std::int64_t wallOffset = 0;
    bool wallSet = false;
};

struct Date {
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    int weekday = 1;  // 0 is Sunday
};
Date ToDate(std::int64_t ticks);
std::int64_t ToTicks(const Date& date);
/// In the manner of "yyyy/MM/dd HH:mm:ss".
std::string FormatDate(std::int64_t ticks, std::string_view format);

}  // namespace engine
