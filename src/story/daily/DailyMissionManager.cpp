#include "story/daily/DailyMissionManager.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/InstanceWindowData.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Clock.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/Accessor.h"
#include "masterdata/MessageRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "webapi/ClientDatabase.h"
#include "webapi/World.h"

void DailyMissionManager_DailyMissionData::UpdateCount(std::uint32_t num) {
    goal.curCount =
        num < goal.clearAmount - std::min(goal.curCount, goal.clearAmount) ? goal.curCount + num : goal.clearAmount;
}

void DailyMissionManager_DailyMissionData::SetCount(std::uint32_t num, bool isCheckClear) {
    goal.curCount = std::min(num, goal.clearAmount);
    if (isCheckClear && goal.curCount >= goal.clearAmount) goal.isCleared = true;
}

void DailyMissionManager_DailyMissionData::SetClear() {
    goal.isCleared = true;
    goal.curCount = goal.clearAmount;
}

DailyMissionManager::DailyMissionManager(BattleSceneManager* bsm) : battle(bsm) {}

void DailyMissionManager::Init() {
    engine::List<DailyMission> records{};
    Ostravins::Database::ClientDatabase::MyAccount()->GetDailyMissions(records);
    SetMissionDataList(MakeDailyMissionDataList(battle->StageId(), records, *battle->TableContainer()));
}

namespace {

struct WorldNames {
    std::string area, level;
};
WorldNames NamesOf(const TableContainer& tables, std::uint16_t worldId) {
    WorldNames names;
    if (worldId != 0) Ostravins::OstravinsSystemUtil::GetWorldAreaName(tables, worldId, names.area, names.level);
    return names;
}

bool IsReleased(std::uint16_t worldId) {
    using Ostravins::Database::ClientDatabase;
    engine::List<Ostravins::WebApi::Container::WorldBody> worlds{};
    ClientDatabase::GetDBWorld(Ostravins::Database::DBWorldGroup::Type::Default)->GetWorldBodys(worlds);
    return std::ranges::any_of(worlds, [=](const auto& world) { return world.wID == worldId && world.wState != 0; });
}

}  // namespace

DailyMissionManager::DataList DailyMissionManager::MakeDailyMissionDataList(
    std::uint32_t questId, const engine::List<DailyMission>& dailyMissions, const ::TableContainer& tableContainer) {
    DataList list;
    const std::int64_t now = AppDelegator::Instance()->ServerTime();
    for (const DailyMission& record : dailyMissions) {
        const std::int64_t end = engine::TicksAtUnixEpoch + std::int64_t{record.tEnd} * engine::TicksPerSecond;
        Ostravins::Master::DailyMissionList row;
        if (now > end || !tableContainer.GetDailyMissionList(record.dmID, row)) continue;
        const auto& names = tableContainer.DailyMissionNameAccessor();
        const WorldNames here = NamesOf(tableContainer, row.MissionArea),
                         opens = NamesOf(tableContainer, row.AreaToOpen);
        auto& mission = list.emplace_back(std::make_shared<DailyMissionData>());
        mission->Setup(
            {.missionId = record.dmID,
             .areaId = row.MissionArea,
             .curCount = record.num,
             .clearAmount = record.nummax,
             .targetId = row.CheckX,
             .rewardType = row.RewardType,
             .rewardValue = row.RewardValue,
             .type = static_cast<Ostravins::DailyMissionType>(row.CheckType),
             .isCleared = record.dmState == 1 || record.dmState == 3,
             .isUnreleasedArea = row.AreaToOpen != 0 && !IsReleased(row.AreaToOpen),
             .isActiveArea = row.MissionArea == 0 || row.MissionArea == questId,
             .missionName = names ? GameMessageUtil::GetMessage(*names, row.MsgNameId) : "",
             .areaName = here.area,
             .levelName = here.level,
             .unreleasedAreaName = opens.area,
             .unreleasedLevelName = opens.level});
        mission->SetMissionData(record);
    }
    return list;
}

void DailyMissionManager::UpdateMissionDataList(const DataList& dataList, std::uint32_t questId) {
    for (const auto& mission : dataList)
        mission->SetIsActiveArea(mission->AreaId() == 0 || mission->AreaId() == questId);
}

DailyMissionManager::DailyMissionData* DailyMissionManager::Find(std::uint32_t missionId) const {
    const auto found =
        std::ranges::find(MissionDataList(), missionId, [](const auto& one) { return one->MissionId(); });
    return found == MissionDataList().end() ? nullptr : found->get();
}

void DailyMissionManager::SetProgress(const engine::List<std::uint32_t>& ids,
                                      const engine::List<std::uint32_t>& progress, bool isCheckClear) {
    for (std::size_t i = 0; i < std::min(ids.size(), progress.size()); ++i)
        if (DailyMissionData* mission = Find(ids[i])) mission->SetCount(progress[i], isCheckClear);
}

void DailyMissionManager::Count(std::uint32_t num, const std::function<bool(const DailyMissionData&)>& isMeant) {
    for (const auto& mission : MissionDataList()) {
        if (mission->IsCleared() || !mission->IsActiveArea() || !isMeant(*mission)) continue;
        mission->UpdateCount(num);
        if (battle->BattleUI()) battle->BattleUI()->UpdateDailyMission(*mission);
    }
}

void DailyMissionManager::DefeatEnemy(std::uint32_t enemyId) {
    using Type = Ostravins::DailyMissionType;
    Count(1, [=](const DailyMissionData& mission) {
        return (mission.TargetId() == 0 || mission.TargetId() == enemyId) &&
               (mission.MissionType() == Type::DefeatSpecificEnemy || mission.MissionType() == Type::DefeatEnemy);
    });
}

void DailyMissionManager::GetReward(const std::vector<RewardUtil::RewardData>& rewards) {
    for (const RewardUtil::RewardData& reward : rewards) GetItem(reward.ItemId, reward.Category, reward.Amount);
}

void DailyMissionManager::GetItem(std::uint32_t itemId, Ostravins::RewardCategory category, std::uint32_t num) {
    if (category != Ostravins::RewardCategory::Material) return;
    Count(num, [=](const DailyMissionData& mission) { return mission.TargetId() == itemId; });
}

void DailyMissionManager::ClearMission(std::uint32_t missionId, engine::Action onCloseCallback, bool isTutorial) {
    // Another job may have the same mission, and be done with it.
    const auto open = std::ranges::find_if(
        MissionDataList(), [missionId](const auto& one) { return one->MissionId() == missionId && !one->IsCleared(); });
    if (open == MissionDataList().end()) return;
    const auto mission = *open;
    mission->SetClear();
    ::BattleUI* hud = battle->BattleUI();
    hud->UpdateDailyMission(*mission);

    using Ostravins::RewardCategory;
    std::string text = MessageText("Msg_Battle_10021000", mission->MissionName());
    const auto reward = static_cast<RewardCategory>(mission->RewardType());
    if (reward == RewardCategory::FreeCrystal) {
        text += "\r\n" + MessageText("Msg_Battle_10024200", mission->RewardValue());
    } else if (reward == RewardCategory::Exp && mission->RewardValue() != 0) {
        text += "\r\n" + MessageText("Msg_Battle_10021100", mission->RewardValue());
        hud->AddControllPlayerJobExp(mission->RewardValue());
    }
    InstanceWindowData window;
    // The next lesson waits at home, and nothing else here says so.
    if (mission->MissionType() == Ostravins::DailyMissionType::TutorialJobLv)
        text += "\r\n" + MessageText("Msg_Tutorial_10000702");
    else window.ViewTime = 4;
    window.SetAchievementOneBtn(MessageText(isTutorial ? "Msg_Tutorial_10000100" : "Msg_Battle_10020900"), text,
                                MessageText("Msg_Public_10000100"), std::move(onCloseCallback));
    hud->RegisterInstanceWindow(window);
    if (mission->IsMissionDataExist()) Report(mission->MissionData());
}

void DailyMissionManager::Report(const DailyMission& record) {
    namespace World = Ostravins::WebApi::World;
    // The battle may be over when the answer comes.
    ServerCall::Ask<World::WorldUpdateDailyMissionResponse>(
        AppDelegator::Instance(),
        [&](auto received, auto failed) {
            World::UpdateDailyMission({{.jID = record.jID, .dmID = record.dmID}}, received, failed);
        },
        [](const auto* answer) {
            if (answer && answer->responsedgems) Ostravins::Database::ClientDatabase::MyAccount()->SetGem(answer->gems);
        });
}
