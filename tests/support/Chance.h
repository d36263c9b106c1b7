#pragma once

#include <cstdint>

/// What the game and the local world leave to chance follows from this number. Each test begins with the same.
void SetChance(std::uint32_t seed);
