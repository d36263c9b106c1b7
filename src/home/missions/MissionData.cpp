/*
 * Joins the player's mission records with the master tables into MissionData, and later shows a
 * mission's reward. Missions and DailyMissions follow the same path: read the records from the
 * client database, drop those that cannot be shown, build the rest with Make, then sort. Daily
 * missions also get a lock text if their world is not open yet. The two kinds store their reward
 * in different fields, and ShowReward tells them apart by IsDaily.
 */
#include "home/missions/MissionData.h"

#include <algorithm>
#include <set>

#include "app/AppDelegator.h"
#include "framework/TimeBase.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/ItemRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "webapi/ClientDatabase.h"

using namespace Ostravins;
using Database::ClientDatabase;

namespace {

// A missing sheet gives an empty text, so callers need no check of their own.
std::string TextOf(const OstravinsAccessorUtil::Accessor<Master::Message>* sheet, std::uint32_t id) {
    return sheet ? OstravinsAccessorUtil::GetMessage(id, *sheet) : "";
}

/// The worlds that the player may enter.
std::set<std::uint32_t> OpenWorlds() {
    engine::List<WebApi::Container::WorldBody> worlds{};
    ClientDatabase::GetDBWorld(Database::DBWorldGroup::Type::Default)->GetWorldBodys(worlds);
    std::set<std::uint32_t> open;
    // A world in state 0 counts as closed, and any other state as open.
    for (const auto& world : worlds)
        if (world.wState != 0) open.insert(world.wID);
    return open;
}

// The inner message joins the area and the level, and the outer one puts them into the sentence
// about the lock.
std::string LockOf(const TableContainer& tables, std::uint32_t world) {
    std::string area, level;
    OstravinsSystemUtil::GetWorldAreaName(tables, static_cast<std::uint16_t>(world), area, level);
    return MessageText("Msg_Guild_10033100", MessageText("Msg_Public_10028200", area, level));
}

}  // namespace

// The state is cast unchecked: a 2 from the server has no enumerator and equals none of the
// states. A goal of 0 is raised to 1, because the gauge divides by it.
MissionData MissionData::Make(const WebApi::Container::Mission& mission, const Master::MissionList& row,
                              const TableContainer& tables) {
    return {.Id = mission.msID,
            .Status = static_cast<State>(mission.msState),
            .Num = mission.num,
            .NumMax = std::max(mission.nummax, 1u),
            .IsNew = mission.nu != 0,
            .SortNo = row.SortNo,
            .Type = OstravinsSystemUtil::GetMissionTypeText(static_cast<MissionType>(row.MissionType), ""),
            .Name = TextOf(tables.MissionNameAccessor().get(), row.MsgNameId),
            .Condition = TextOf(tables.MissionCondAccessor().get(), row.MsgCondId),
            .Reward = TextOf(tables.MissionRewardAccessor().get(), row.MsgRewardId),
            .Hint = TextOf(tables.MissionHintAccessor().get(), row.MsgHintId),
            .ItemSetId = row.ItemSetId,
            .JoinPageId = row.MissionJoinPageId};
}

// Leaves ItemSetId at 0, since a daily reward is described by GivesCrystals and RewardValue. The
// page to join is the world for each of them.
MissionData MissionData::Make(const WebApi::Container::DailyMission& mission, const Master::DailyMissionList& row,
                              const TableContainer& tables) {
    return {.Id = mission.dmID,
            .IsDaily = true,
            .Status = static_cast<State>(mission.dmState),
            .Num = mission.num,
            .NumMax = std::max(mission.nummax, 1u),
            .IsNew = mission.nu != 0,
            .SortNo = row.SortNo,
            .Type = MessageText("Msg_Guild_10028400"),
            .Name = TextOf(tables.DailyMissionNameAccessor().get(), row.MsgNameId),
            .Condition = TextOf(tables.DailyMissionCondAccessor().get(), row.MsgCondId),
            .Reward = TextOf(tables.DailyMissionRewardAccessor().get(), row.MsgRewardId),
            .Hint = TextOf(tables.DailyMissionHintAccessor().get(), row.MsgHintId),
            .GivesCrystals = static_cast<RewardCategory>(row.RewardType) == RewardCategory::FreeCrystal,
            .RewardValue = row.RewardValue,
            .JoinPageId = Master::MissionJoinPageEnumerate::World};
}

void MissionData::SortMissionData(std::vector<MissionData>& list) {
    // False sorts before true, hence the negations. An achieved old mission gives (false, true, 9)
    // and goes before an open new one with (true, false, 1), which goes before an open old one
    // with (true, true, 1). Equal keys keep the order of the database.
    std::ranges::stable_sort(list, {}, [](const MissionData& one) {
        return std::tuple(one.Status != State::Achieved, !one.IsNew, one.SortNo);
    });
}
void MissionData::SortDailyData(std::vector<MissionData>& list) {
    std::ranges::stable_sort(list, {}, &MissionData::SortNo);
}

std::vector<MissionData> MissionData::Missions(const TableContainer& tables) {
    engine::List<WebApi::Container::Mission> missions{};
    ClientDatabase::MyAccount()->GetMissions(missions);
    std::vector<MissionData> made;
    for (const auto& mission : missions) {
        Master::MissionList row;
        Master::ItemSetData reward;
        // Both the mission's row and its reward set must exist. ShowReward looks the set up again
        // without checking the result, so it relies on this filter.
        if (tables.GetMissionList(static_cast<std::uint8_t>(mission.msID), row) && tables.Find(row.ItemSetId, reward))
            made.push_back(Make(mission, row, tables));
    }
    SortMissionData(made);
    return made;
}

std::vector<MissionData> MissionData::DailyMissions(const TableContainer& tables) {
    engine::List<WebApi::Container::DailyMission> missions{};
    ClientDatabase::MyAccount()->GetDailyMissions(missions);
    // Read once, so that all missions are judged against the same moment.
    const std::int64_t now = AppDelegator::Instance()->ServerTime();
    const auto worlds = OpenWorlds();
    std::vector<MissionData> made;
    for (const auto& mission : missions) {
        Master::DailyMissionList row;
        // A mission still counts at the very moment of its end, and is dropped only after it.
        if (now > Quon::TimeBase::GetDateTimeFromUnixTime(mission.tEnd) ||
            static_cast<State>(mission.dmState) == State::Received ||
            !tables.GetDailyMissionList(static_cast<std::uint16_t>(mission.dmID), row))
            continue;
        made.push_back(Make(mission, row, tables));
        // An AreaToOpen of 0 sets no condition. The text goes to the entry just added, so this
        // must follow push_back, and a text that is not empty is what makes IsLocked true.
        if (row.AreaToOpen != 0 && !worlds.contains(row.AreaToOpen))
            made.back().LockMessage = LockOf(tables, row.AreaToOpen);
    }
    SortDailyData(made);
    return made;
}

std::uint32_t MissionData::ShowReward(itemSetIcon& icon, const SceneHome& home) const {
    // The caller reads this switch too: the list row shows its experience mark when the icon is
    // off.
    icon.Object()->SetActive(!IsDaily || GivesCrystals);
    if (IsDaily) {
        if (GivesCrystals) icon.SetItemIcon(&home, 0, RewardCategory::FreeCrystal);
        // The amount of crystals or of experience, whichever the mission gives.
        return RewardValue;
    }
    Master::ItemSetData reward;
    HomeShare::Tables()->Find(ItemSetId, reward);
    icon.SetIcon(&home, reward);
    // The number comes from the icon, so SetIcon must have run first.
    return icon.GetNum();
}
