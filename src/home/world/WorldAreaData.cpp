/*
 * Turns the server's open worlds and campaigns into the areas that the world screens show.
 * MakeWorldData first sorts the campaigns by world, then goes through the open worlds, creating an
 * area with closed maps when its first world turns up and filling in the map that is open. Texts,
 * levels and image names come from the master tables. Sprites and texts may be missing without
 * stopping the rest.
 */
#include "home/world/WorldAreaData.h"

#include <algorithm>
#include <map>

#include "app/AppDelegator.h"
#include "framework/TimeBase.h"
#include "gameplay_common/GameMessageUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"
#include "webapi/SocialRecords.h"

using namespace Ostravins::Master;
using Area = HomeWorldSelectUICtrl_WorldAreaData;
using Map = HomeWorldSelectUICtrl_WorldMapData;

namespace {

std::string Text(const TableContainer& tables, std::uint32_t id) {
    // Without the message table the text is empty, so callers need no check of their own.
    const auto& texts = tables.WorldBattleMsgAccessor();
    return texts ? GameMessageUtil::GetMessage(*texts, id) : "";
}

std::array<std::int64_t, 4> Ways(const Ostravins::WebApi::Container::WorldBody& world) {
    // Always four entries: further ones are cut off, missing ones stay 0, so 7 and 9 become 7, 9,
    // 0, 0.
    std::array<std::int64_t, 4> ways{};
    std::copy_n(world.maps.begin(), std::min(world.maps.size(), ways.size()), ways.begin());
    return ways;
}

/// By the worlds that each is held in. Those of all worlds are told elsewhere.
std::map<std::uint32_t, std::vector<HomeWorldSelectUICtrl_CampaignData>> MakeCampaignIdDict(
    const Area::Campaigns& campaigns, const TableContainer& tables) {
    std::map<std::uint32_t, std::vector<HomeWorldSelectUICtrl_CampaignData>> held;
    const auto worlds = tables.All<WorldCampaignData>();
    const auto& texts = tables.CampaignDescAccessor();
    for (const auto& campaign : campaigns) {
        CampaignMasterData row;
        // A campaign without a master row has no group to match and is left out.
        if (!tables.Find(campaign.caID, row)) continue;
        // One campaign is entered under every world of its group, so a group of three worlds gives
        // three entries.
        for (const WorldCampaignData& world : worlds)
            if (world.GroupID == row.GroupId)
                held[world.WorldId].push_back(
                    {.Type = row.Type,
                     .Name = GameMessageUtil::GetCampaignTypeMessage(row.Type),
                     .Desc = texts ? GameMessageUtil::GetMessage(*texts, row.DescMsgId1) : "",
                     .StartDate = campaign.tStart,
                     .EndDate = campaign.tEnd});
    }
    return held;
}

/// With all its maps closed.
Area MakeAreaData(const WorldBattleAreaList& row, const TableContainer& tables, const Area::SpriteTable& icons) {
    const auto* sheet = tables.Sheet<WorldBattleAreaList>();
    Area area{.AreaID = row.Id, .SortID = row.SortID, .Name = Text(tables, row.AreaName)};
    if (icons) area.RoutableIconSprite = icons->GetSprite(row.IconNameValue(*sheet));
    for (const std::uint32_t id : row.AreaBattleIdValue(*sheet)) {
        WorldBattleList world;
        // Added even when the id has no row, so the map list keeps the length and order of the
        // area's row; just the release message is then missing.
        Map& map = area.MapList.emplace_back(Map{.MapID = id});
        if (tables.Find(id, world)) map.ReleaseMsg = Text(tables, world.ReleaseMsg);
    }
    return area;
}

}  // namespace

const HomeWorldSelectUICtrl_CampaignData* Map::RunningCampaign() const {
    const std::int64_t now = AppDelegator::Instance()->ServerTime();
    // Takes the first in list order whose end has not passed; one that ends exactly now still
    // counts. The pointer refers into Campaigns and is valid only until that list changes.
    const auto running = std::ranges::find_if(
        Campaigns, [now](const auto& one) { return Quon::TimeBase::GetDateTimeFromUnixTime(one.EndDate) >= now; });
    return running == Campaigns.end() ? nullptr : &*running;
}

std::vector<Area> Area::MakeWorldData(const Bodies& worlds, const Area::Campaigns& campaigns,
                                      const TableContainer& tables, const SpriteTable& icons,
                                      const SpriteTable& images) {
    std::vector<Area> areas;
    auto held = MakeCampaignIdDict(campaigns, tables);
    for (const auto& body : worlds) {
        WorldBattleList row;
        WorldBattleAreaList areaRow;
        // A world whose own row or area row is missing cannot be placed and is passed over.
        if (!tables.Find(body.wID, row) || !tables.Find(row.AreaId, areaRow)) continue;
        auto area = std::ranges::find(areas, areaRow.Id, &Area::AreaID);
        // insert may move the whole vector, so its returned iterator is kept in place of the old
        // one.
        if (area == areas.end()) area = areas.insert(areas.end(), MakeAreaData(areaRow, tables, icons));
        const auto map = std::ranges::find(area->MapList, body.wID, &Map::MapID);
        // The area's row does not list this world, so there is no entry to open.
        if (map == area->MapList.end()) continue;
        // The sheet is needed to read the image names of the row. The assignment below replaces
        // the entire closed entry, release message included, and moves the campaigns out of held,
        // which gives an empty list for a world without any.
        const auto* sheet = tables.Sheet<WorldBattleList>();
        *map = {.MapID = body.wID,
                .IsOpen = true,
                .Difficulty = row.Difficulty,
                .MinLevel = row.SuggestedMinLevel,
                .MaxLevel = row.SuggestedMaxLevel,
                .Name = Text(tables, row.NameMsg),
                .Desc = Text(tables, row.DescMsg),
                .MapWayDatas = Ways(body),
                .BtnSprite = icons ? icons->GetSprite(row.ButtonImageNameValue(*sheet)) : nullptr,
                .MapImageSprite = images ? images->GetSprite(row.ImageNameValue(*sheet)) : nullptr,
                .Campaigns = std::move(held[body.wID])};
    }
    // An area can be left with no open map when its world was not in its list; such areas are
    // dropped.
    std::erase_if(areas, [](const Area& area) { return std::ranges::none_of(area.MapList, &Map::IsOpen); });
    // Until now the areas stand in the order of the server's worlds, which still decides between
    // equal SortIDs.
    std::ranges::stable_sort(areas, {}, &Area::SortID);
    return areas;
}

std::string StarsText(int difficulty) {
    std::string stars;
    // Difficulty 3 gives three stars; 0 or less gives an empty text.
    for (int i = 0; i < difficulty; ++i) stars += "★";
    return stars;
}

std::array<std::int64_t, 4> ExploredWays(std::uint32_t wID) {
    using namespace Ostravins::Database;
    Area::Bodies worlds{};
    // Read afresh at each call, so the result follows what the client database holds now.
    ClientDatabase::GetDBWorld(DBWorldGroup::Type::Default)->GetWorldBodys(worlds);
    const auto world = std::ranges::find(worlds, wID, &Ostravins::WebApi::Container::WorldBody::wID);
    // A world that is not among the open ones gives four zeros, the same as one with no ways.
    return world == worlds.end() ? std::array<std::int64_t, 4>{} : Ways(*world);
}
