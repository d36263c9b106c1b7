/*
 * Works out which enemy rows a campaign adds to a world, either from an explicit list or by
 * counting up from 0, and then shifts them into their block of a hundred.
 */
#include "gameplay_common/WorldCampaign.h"

#include "masterdata/AccessorManager.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"

std::vector<std::uint32_t> Ostravins::GetCampaignEnemies(
    const TableContainer& tables, const Master::CampaignMasterData& campaign, std::uint32_t worldId) {
    constexpr std::uint16_t moreEnemies = 1;
    constexpr std::uint32_t listed = 1;
    Master::WorldCampaignData world;
    if (campaign.Type != moreEnemies || !tables.GetWorldCampaignData(campaign.GroupId, worldId, world)) return {};
    const auto& worlds = *tables.WorldCampaignAccessor();
    const std::vector<std::uint32_t> params = world.ParamsValue(worlds);
    // All three are read below: the block, whether rows are listed, and how many to count.
    if (params.size() < 3) return {};
    std::vector<std::uint32_t> rows;
    if (params[1] == listed) rows = world.Params2Value(worlds);
    else
        for (std::uint32_t i = 0; i < params[2]; ++i) rows.push_back(i);
    // Parameters 2, 0, 3 count 0, 1, 2 and give 200, 201, 202. With 2, 1, 3 and listed rows 4 and
    // 7 the result is 204 and 207.
    for (std::uint32_t& row : rows) row += params[0] * 100;
    return rows;
}
