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

    void Setup(std::uint32_t missionId, std::uint32_t areaId, std::uint32_t curCount, std::uint32_t clearAmount,
               std::uint32_t targetId, std::uint8_t rewardType, std::uint32_t rewardValue,
               Ostravins::DailyMissionType type, bool isCleared, bool isUnreleasedArea, bool isActiveArea,
               const std::string& missionName, const std::string& areaName, const std::string& levelName,
               const std::string& unreleasedAreaName, const std::string& unreleasedLevelName);
    void UpdateCount(std::uint32_t num);
    void SetCount(std::uint32_t num, bool isCheckClear);
    void SetClear();
    void SetMissionData(const DailyMission& record) {
        propertyMissionData = record;
        SetIsMissionDataExist(true);
    }

    PROPERTY(std::uint32_t, MissionId, 0)
    PROPERTY(std::uint32_t, AreaId, 0)  // where it counts; 0: everywhere
    PROPERTY(std::uint32_t, CurCount, 0)
    PROPERTY(std::uint32_t, ClearAmount, 0)
    PROPERTY(std::uint32_t, TargetId, 0)  // the enemy or item; 0: any enemy
    PROPERTY(std::uint8_t, RewardType, 0)
    PROPERTY(std::uint32_t, RewardValue, 0)
    PROPERTY(Ostravins::DailyMissionType, MissionType, Ostravins::DailyMissionType{})
    PROPERTY(bool, IsCleared, false)
    PROPERTY(bool, IsUnreleasedArea, false)
    PROPERTY(bool, IsActiveArea, false)
    PROPERTY(std::string, MissionName)
    PROPERTY(std::string, AreaName)
    PROPERTY(std::string, LevelName)
    PROPERTY(std::string, UnreleasedAreaName)
    PROPERTY(std::string, UnreleasedLevelName)
    PROPERTY(bool, IsMissionDataExist, false)  // goals of the tutorial have no record
    const DailyMission& MissionData() const { return propertyMissionData; }

private:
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
