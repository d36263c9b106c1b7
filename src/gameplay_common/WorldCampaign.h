#pragma once

#include <cstdint>
#include <vector>

class TableContainer;

namespace Ostravins::Master {
struct CampaignMasterData;
}

namespace Ostravins {

/// The rows of "WorldEnemyList" that a campaign adds to a world; none if it does something else, or is held elsewhere.
std::vector<std::uint32_t> GetCampaignEnemies(const TableContainer& tables, const Master::CampaignMasterData& campaign,
                                              std::uint32_t worldId);

}  // namespace Ostravins
