#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "engine/List.h"
#include "gameplay_common/RewardUtil.h"
#include "webapi/ProgressRecords.h"

class BattleSceneManager;
class TableContainer;

namespace Ostravins {
enum class DailyMissionType : std::int32_t {
    TutorialJobLv = 1,
    DefeatSpecificEnemy = 25,
    DefeatEnemy,
    GetSpecificItem
};
}

/// One goal as it is shown. All who hold it see it count.
class DailyMissionManager_DailyMissionData {
public:
    using DailyMission = Ostravins::WebApi::Container::DailyMission;
    struct Goal {
        std::uint32_t missionId = 0;
        std::uint32_t areaId = 0;  // where it counts; 0: everywhere
        std::uint32_t curCount = 0, clearAmount = 0;
        std::uint32_t targetId = 0;  // the enemy or item; 0: any enemy
        std::uint8_t rewardType = 0;
        std::uint32_t rewardValue = 0;
        Ostravins::DailyMissionType type{};
        bool isCleared = false, isUnreleasedArea = false, isActiveArea = false;
        std::string missionName, areaName, levelName, unreleasedAreaName, unreleasedLevelName;
    };

    void Setup(Goal value) { goal = std::move(value); }
    void UpdateCount(std::uint32_t num);
    void SetCount(std::uint32_t num, bool isCheckClear);
    void SetClear();
    void SetMissionData(const DailyMission& record) {
        propertyMissionData = record;
        SetIsMissionDataExist(true);
    }
    void SetIsActiveArea(bool value) { goal.isActiveArea = value; }

    std::uint32_t MissionId() const { return goal.missionId; }
    std::uint32_t AreaId() const { return goal.areaId; }
    std::uint32_t CurCount() const { return goal.curCount; }
    std::uint32_t ClearAmount() const { return goal.clearAmount; }
    std::uint32_t TargetId() const { return goal.targetId; }
    std::uint8_t RewardType() const { return goal.rewardType; }
    std::uint32_t RewardValue() const { return goal.rewardValue; }
    Ostravins::DailyMissionType MissionType() const { return goal.type; }
    bool IsCleared() const { return goal.isCleared; }
    bool IsUnreleasedArea() const { return goal.isUnreleasedArea; }
    bool IsActiveArea() const { return goal.isActiveArea; }
    const std::string& MissionName() const { return goal.missionName; }
    const std::string& AreaName() const { return goal.areaName; }
    const std::string& LevelName() const { return goal.levelName; }
    const std::string& UnreleasedAreaName() const { return goal.unreleasedAreaName; }
    const std::string& UnreleasedLevelName() const { return goal.unreleasedLevelName; }
    PROPERTY(bool, IsMissionDataExist, false)  // goals of the tutorial have no record
    const DailyMission& MissionData() const { return propertyMissionData; }

private:
    Goal goal;
    DailyMission propertyMissionData;
};

/// The small goals of the day, with what a battle of the world has added to them.
class DailyMissionManager : public engine::Referable {
public:
    using DailyMission = Ostravins::WebApi::Container::DailyMission;

    using DailyMissionData = DailyMissionManager_DailyMissionData;
    using DataList = std::vector<std::shared_ptr<DailyMissionData>>;

    explicit DailyMissionManager(BattleSceneManager* bsm);
    void Init();
    /// Those that still run, as they count in that map.
    static DataList MakeDailyMissionDataList(std::uint32_t questId, const engine::List<DailyMission>& dailyMissions,
                                             const ::TableContainer& tableContainer);
    static void UpdateMissionDataList(const DataList& dataList, std::uint32_t questId);
    void SetTutorialMission(DataList missions) { SetMissionDataList(std::move(missions)); }
    void AddMission(std::shared_ptr<DailyMissionData> mission) {
        propertyMissionDataList.push_back(std::move(mission));
    }
    void SetProgress(const engine::List<std::uint32_t>& ids, const engine::List<std::uint32_t>& progress,
                     bool isCheckClear);
    void DefeatEnemy(std::uint32_t enemyId);
    void GetReward(const std::vector<RewardUtil::RewardData>& rewards);
    void GetItem(std::uint32_t itemId, Ostravins::RewardCategory category, std::uint32_t num);
    void ClearMission(std::uint32_t missionId, engine::Action onCloseCallback, bool isTutorial);
    PROPERTY(DataList, MissionDataList)

private:
    DailyMissionData* Find(std::uint32_t missionId) const;
    /// Those that are open and count here.
    void Count(std::uint32_t num, const std::function<bool(const DailyMissionData&)>& isMeant);
    static void Report(const DailyMission& record);
    BattleSceneManager* battle;
};
