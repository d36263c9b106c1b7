#pragma once

#include <cstdint>

/// Whether this player has blocked that one, whose words he then doesn't see.
bool IsBlockedPlayer(std::uint32_t uID);
