#include "framework/TimeBase.h"

#include "engine/Math.h"

namespace Quon {

void TimeBase::Init() {
    constexpr auto frequency = static_cast<float>(engine::TicksPerSecond);
    ticksPerSec = frequency;
    ticksPerMilliSec = ticksPerSec / 1000;
    ticksPerMicroSec = ticksPerMilliSec / 1000;
    ticksPerNanoSec = ticksPerMicroSec / 1000;
    secPerTick = 1 / frequency;
    milliSecPerTick = secPerTick * 1000;
    microSecPerTick = milliSecPerTick * 1000;
    nanoSecPerTick = microSecPerTick * 1000;
    epochTime = engine::TicksAtUnixEpoch;
}

std::uint32_t TimeBase::ToTicks(float ticks) { return static_cast<std::uint32_t>(engine::ToInt64(ticks)); }

}  // namespace Quon
