#pragma once

#include <algorithm>
#include <cstdint>

/// What the state of a room in the list says. Only these sums count.
struct RoomState {
    /// Its battle has begun: who joins goes straight there.
    static constexpr bool IsUnderWay(std::uint32_t rState) { return IsAmong({17, 18, 25, 26, 48, 56}, rState); }
    static constexpr bool IsLocked(std::uint32_t rState) { return IsAmong({9, 10, 25, 26, 40, 56}, rState); }

private:
    static constexpr bool IsAmong(std::initializer_list<std::uint32_t> states, std::uint32_t rState) {
        return std::ranges::find(states, rState) != states.end();
    }
};
