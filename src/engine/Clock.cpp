#include "engine/Clock.h"

#include <atomic>
#include <ctime>

#include "engine/ServerClock.h"

namespace engine {

namespace {

std::int64_t SystemUtcTicks() {
    using namespace std::chrono;
    const auto since = system_clock::now().time_since_epoch();
    return TicksAtUnixEpoch + duration_cast<nanoseconds>(since).count() / 100;
}

std::atomic<std::int64_t> serverTicks = SystemUtcTicks();  // servers may run before any clock does
}  // namespace

std::int64_t ServerTicks() { return serverTicks.load(std::memory_order_relaxed); }
std::int64_t ServerSeconds() { return (ServerTicks() - TicksAtUnixEpoch) / TicksPerSecond; }

Clock::Clock() {
    serverTicks = SystemUtcTicks();
    steadyStart = ToLocalTicks(serverTicks);
}

Clock& Clock::Get() {
    static Clock clock;
    return clock;
}

std::int64_t Clock::UtcTicks() const { return wallSet ? wallOffset + realNow.nanos / 100 : SystemUtcTicks(); }

std::int64_t Clock::ToLocalTicks(std::int64_t utcTicks) {
    const std::time_t seconds = (utcTicks - TicksAtUnixEpoch) / TicksPerSecond;
    std::tm local{};
    localtime_r(&seconds, &local);
    return utcTicks + local.tm_gmtoff * TicksPerSecond;
}

std::int64_t Clock::SteadyTicks() const { return steadyStart + realNow.nanos / 100; }

void Clock::Advance(Time realSpan) {
    realDelta = realSpan;
    delta = scale == 1 ? realSpan : Time{static_cast<std::int64_t>(static_cast<double>(realSpan.nanos) * scale)};
    realNow += realDelta;
    now += delta;
    ++frames;
    serverTicks += realSpan.nanos / 100;
}

void Clock::SetWall(std::int64_t utcTicks) {
    wallSet = true;
    wallOffset = utcTicks - realNow.nanos / 100;
    steadyStart = ToLocalTicks(wallOffset);
    serverTicks = utcTicks;
}

void Clock::CatchUp() const {
    constexpr std::int64_t mostDrift = 60 * TicksPerSecond;
    if (const std::int64_t now = UtcTicks(); now - serverTicks > mostDrift) serverTicks = now;
}

Date ToDate(std::int64_t ticks) {
    using namespace std::chrono;
    const auto seconds =
        (ticks - TicksAtUnixEpoch) / TicksPerSecond - ((ticks - TicksAtUnixEpoch) % TicksPerSecond < 0 ? 1 : 0);
    const sys_seconds moment{std::chrono::seconds(seconds)};
    const auto dayStart = floor<days>(moment);
    const year_month_day date{dayStart};
    const hh_mm_ss time{moment - dayStart};
    return {static_cast<int>(date.year()),
            static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day())),
            static_cast<int>(time.hours().count()),
            static_cast<int>(time.minutes().count()),
            static_cast<int>(time.seconds().count()),
            static_cast<int>(weekday{dayStart}.c_encoding())};
}

std::int64_t ToTicks(const Date& date) {
    using namespace std::chrono;
    const sys_days day{
        year{date.year} / month{static_cast<unsigned>(date.month)} / std::chrono::day{static_cast<unsigned>(date.day)}};
    const auto seconds =
        day.time_since_epoch() + hours(date.hour) + minutes(date.minute) + std::chrono::seconds(date.second);
    return TicksAtUnixEpoch + duration_cast<std::chrono::seconds>(seconds).count() * TicksPerSecond;
}

std::string FormatDate(std::int64_t ticks, std::string_view format) {
    const Date date = ToDate(ticks);
    std::string text;
    for (std::size_t at = 0; at < format.size();) {
        const char letter = format[at];
        const std::size_t end = std::min(format.find_first_not_of(letter, at), format.size());
        const int* value =
            letter == 'y'   ? &date.year
            : letter == 'M' ? &date.month
            : letter == 'd' ? &date.day
            : letter == 'H' ? &date.hour
            : letter == 'm' ? &date.minute
            : letter == 's' ? &date.second
                            : nullptr;
        if (value) {
            const std::string digits = std::to_string(*value);
            text.append(end - at > digits.size() ? end - at - digits.size() : 0, '0');
            text += digits;
        } else {
            text += format.substr(at, end - at);
        }
        at = end;
    }
    return text;
}

}  // namespace engine
