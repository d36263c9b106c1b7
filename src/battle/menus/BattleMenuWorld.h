#pragma once

#include <memory>
#include <vector>

#include "battle/menus/BattleWindowBase.h"

class SceneHome;
class SpriteScriptableObject;
class TableContainer;
class DailyMissionManager_DailyMissionData;
namespace Ostravins::Master {
struct WorldBattleList;
}

/// The menu of a battle in the open world; its lobby shows the same page.
class BattleMenuWorld : public BattleWindowBase {
public:
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    using DailyMissions = std::vector<std::shared_ptr<DailyMissionManager_DailyMissionData>>;

    using BattleWindowBase::Init;
    void Init(BattleSceneManager& bsm, std::uint32_t stageId, const SpriteTable& areaSprite);
    /// Each time that the lobby shows a world.
    void InitLobby(SceneHome& home, std::uint32_t stageId, const DailyMissions& missions, const SpriteTable& areaSprite,
                   engine::Action callback);
    void SetData(const TableContainer& container, const Ostravins::Master::WorldBattleList& battleList,
                 const SpriteTable& areaSprite);
    void SetupDailyMission(const DailyMissions& missions);
    void ResetMission(const DailyMissions& missions);
    void UpdateMission(const DailyMissionManager_DailyMissionData& data);
    void CreateMissionList(const DailyMissions& missions);
};
