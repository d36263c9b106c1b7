#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Assets.h"
#include "engine/List.h"

class SpriteScriptableObject;
class TableContainer;
namespace Ostravins::WebApi::Container {
struct Campaign;
struct WorldBody;
}  // namespace Ostravins::WebApi::Container

/// What makes a world worth a visit for a while.
struct HomeWorldSelectUICtrl_CampaignData {
    std::uint16_t Type = 0;
    std::string Name, Desc;
    std::int64_t StartDate = 0, EndDate = 0;  // in Unix seconds
};

/// One world, which is one difficulty of its area. Of a closed one only the condition is told.
struct HomeWorldSelectUICtrl_WorldMapData {
    std::uint32_t MapID = 0;
    bool IsOpen = false;
    std::uint8_t Difficulty = 0;
    std::uint32_t MinLevel = 0, MaxLevel = 0;
    std::string Name, Desc, ReleaseMsg;
    std::array<std::int64_t, 4> MapWayDatas{};  // what the player has explored of it
    engine::SpritePtr BtnSprite, MapImageSprite;
    std::vector<HomeWorldSelectUICtrl_CampaignData> Campaigns;

    /// The first that has not ended; none if there is none.
    const HomeWorldSelectUICtrl_CampaignData* RunningCampaign() const;
};

struct HomeWorldSelectUICtrl_WorldAreaData {
    using Bodies = engine::List<Ostravins::WebApi::Container::WorldBody>;
    using Campaigns = engine::List<Ostravins::WebApi::Container::Campaign>;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    std::uint32_t AreaID = 0;
    std::uint8_t SortID = 0;
    std::string Name;
    engine::SpritePtr RoutableIconSprite;
    std::vector<HomeWorldSelectUICtrl_WorldMapData> MapList;

    /// The areas in which the player has a world, in their order.
    static std::vector<HomeWorldSelectUICtrl_WorldAreaData> MakeWorldData(
        const Bodies& worlds, const Campaigns& campaigns, const TableContainer& tables, const SpriteTable& icons,
        const SpriteTable& images);
};

/// A star for each step of difficulty.
std::string StarsText(int difficulty);
/// What the player has explored of that world; all zeros of one that he doesn't have.
std::array<std::int64_t, 4> ExploredWays(std::uint32_t wID);
