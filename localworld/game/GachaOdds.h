#pragma once
// What a gacha's draws can bring. They go by what the gacha shows: to each of its pages belongs a reward box, and the
// page that tells the chances is made of the same rows.

#include <cstdint>
#include <string>
#include <vector>

namespace localworld {

/// The keys of their rows in RewardData.
std::vector<std::vector<std::int64_t>> OddsOf(std::int64_t view);
/// "" for a path that isn't "gacha/<view>_odds.html", or without any odds.
std::string OddsPage(const std::string& path);

}  // namespace localworld
