#pragma once

#include "engine/Clock.h"

/// On it all events of the sample world are open.
inline constexpr engine::Date sampleDay{.year = 2026, .month = 6, .day = 15, .hour = 3};
