#pragma once

#include <cstdint>

#include "engine/Clock.h"

namespace Ostravins::Relay {

/// Tells when an interval has passed; milliseconds.
class TimeKeeper {
public:
    explicit TimeKeeper(std::int32_t interval) : Interval(interval) {}

    std::int32_t Interval;
    bool IsEnabled = true;

    bool ShouldExecute() const {
        // The count of milliseconds wraps after weeks; differences don't mind.
        return IsEnabled && (shouldExecute || TickCount() - lastExecutionTime > static_cast<std::uint32_t>(Interval));
    }
    /// Makes it due at once.
    void SetShouldExecute(bool value) { shouldExecute = value; }
    void Reset() {
        shouldExecute = false;
        lastExecutionTime = TickCount();
    }

private:
    static std::uint32_t TickCount() {
        return static_cast<std::uint32_t>(engine::Clock::Get().RealNow().nanos / 1'000'000);
    }
    std::uint32_t lastExecutionTime = TickCount();
    bool shouldExecute = false;
};

}  // namespace Ostravins::Relay
