#pragma once

#include <memory>
#include <vector>

#include "battle/menus/BattleWindowBase.h"

class DailyMissionInfo;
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
    void InitLobby(std::uint32_t stageId, const DailyMissions& missions, const SpriteTable& areaSprite,
                   engine::Action callback);
    void SetupDailyMission(const DailyMissions& missions);
    void ResetMission(const DailyMissions& missions) { SetupDailyMission(missions); }
    void UpdateMission(const DailyMissionManager_DailyMissionData& data);

private:
    void SetTexts();
    void SetData(const TableContainer& container, const Ostravins::Master::WorldBattleList& battleList,
                 const SpriteTable& areaSprite);
    void CreateMissionList(const DailyMissions& missions);

    PART(engine::Text, stageName, "bgRect/");
    PART(engine::Image, icon, "bgRect/");
    PART(engine::Text, suggestedLevel, "bgRect/");
    PART(engine::Text, diffText, "bgRect/");
    PARTS(engine::Image, difficulty, "bgRect/");
    PART(engine::Text, dailyMissionLabel, "bgRect/");
    PART(DailyMissionInfo, missionItemRoot, "bgRect/");
    PART(FlipButton, worldOptionBtn, "bgRect/");
    PART(FlipButton, worldBackBtn, "bgRect/");
    PART(FlipButton, closeButton, "bgRect/");  // of the lobby
};
