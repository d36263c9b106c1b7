#pragma once

#include <cstdint>

namespace engine {

/// UTC in ticks as game time carries it on from the start of the run: what the servers of this machine go by. From any
/// thread.
std::int64_t ServerTicks();
/// The same in seconds since 1970.
std::int64_t ServerSeconds();

}  // namespace engine
