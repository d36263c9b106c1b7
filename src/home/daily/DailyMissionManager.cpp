/*
 * Keeps the progress of daily missions and marks which of them count in the current area. Each
 * mission holds its count, the amount needed and a cleared flag; the count and the flag are
 * separate, and only some methods change both.
 */
#include "home/daily/DailyMissionManager.h"

#include <algorithm>

#include "engine/Unbuilt.h"

// Takes the values as given: the count is not capped here, and isCleared is not worked out from
// it.
void DailyMissionManager_DailyMissionData::Setup(
    std::uint32_t missionId, std::uint32_t areaId, std::uint32_t curCount, std::uint32_t clearAmount,
    std::uint32_t targetId, std::uint8_t rewardType, std::uint32_t rewardValue, Ostravins::DailyMissionType type,
    bool isCleared, bool isUnreleasedArea, bool isActiveArea, const std::string& missionName,
    const std::string& areaName, const std::string& levelName, const std::string& unreleasedAreaName,
    const std::string& unreleasedLevelName) {
    SetMissionId(missionId);
    SetAreaId(areaId);
    SetCurCount(curCount);
    SetClearAmount(clearAmount);
    SetTargetId(targetId);
    SetRewardType(rewardType);
    SetRewardValue(rewardValue);
    SetMissionType(type);
    SetIsCleared(isCleared);
    SetIsUnreleasedArea(isUnreleasedArea);
    SetIsActiveArea(isActiveArea);
    SetMissionName(missionName);
    SetAreaName(areaName);
    SetLevelName(levelName);
    SetUnreleasedAreaName(unreleasedAreaName);
    SetUnreleasedLevelName(unreleasedLevelName);
}

void DailyMissionManager_DailyMissionData::UpdateCount(std::uint32_t num) {
    // Compares with what is still missing instead of adding first, so a large num can't overflow
    // the sum. With 7 of 10 done, 2 gives 9, while 3 or more gives 10. The min keeps the
    // subtraction from going below zero if the count already exceeds the amount. The cleared flag
    // stays as it is.
    SetCurCount(num < ClearAmount() - std::min(CurCount(), ClearAmount()) ? CurCount() + num : ClearAmount());
}

void DailyMissionManager_DailyMissionData::SetCount(std::uint32_t num, bool isCheckClear) {
    // Replaces the count instead of adding to it, capped at the amount: 12 of 10 is stored as 10.
    SetCurCount(std::min(num, ClearAmount()));
    // The flag is only ever raised here; a lower count later does not take it back.
    if (isCheckClear && CurCount() >= ClearAmount()) SetIsCleared(true);
}

void DailyMissionManager_DailyMissionData::SetClear() {
    SetIsCleared(true);
    SetCurCount(ClearAmount());
}

DailyMissionManager::DailyMissionManager(BattleSceneManager* bsm) : battle(bsm) {}

void DailyMissionManager::Init() {
    engine::Unbuilt();
    (void)battle;
}

DailyMissionManager::DataList DailyMissionManager::MakeDailyMissionDataList(std::uint32_t,
                                                                            const engine::List<DailyMission>&,
                                                                            const ::TableContainer&) {
    engine::Unbuilt();
    return {};
}

void DailyMissionManager::UpdateMissionDataList(const DataList& dataList, std::uint32_t questId) {
    // Area 0 means that a mission counts everywhere. For questId 5, missions of area 0 and 5
    // become active and one of area 7 does not. The missions are changed in place through their
    // pointers.
    for (const auto& mission : dataList) mission->SetIsActiveArea(mission->AreaId() == 0 || mission->AreaId() == questId);
}

void DailyMissionManager::SetProgress(const engine::List<std::uint32_t>&, const engine::List<std::uint32_t>&, bool) {
    engine::Unbuilt();
}
void DailyMissionManager::DefeatEnemy(std::uint32_t) { engine::Unbuilt(); }
void DailyMissionManager::GetReward(const std::vector<RewardUtil::RewardData>&) { engine::Unbuilt(); }
void DailyMissionManager::GetItem(std::uint32_t, Ostravins::RewardCategory, std::uint32_t) { engine::Unbuilt(); }
void DailyMissionManager::ClearMission(std::uint32_t, engine::Action onCloseCallback, bool) {
    engine::Unbuilt();
    onCloseCallback();
}
