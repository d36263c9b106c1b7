#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "framework/CustomBehaviour.h"

class BattleAnim;
class BattleSceneManager;
class ChangeSpriteImage;
class DailyMissionManager_DailyMissionData;

/// A mission of the day that is still open here, and how far the player is; or what a quest is about.
class BattleMissionUI : public Tavro::CustomBehaviour {
public:
    using DailyMissionData = DailyMissionManager_DailyMissionData;

    /// The callback comes when it is done and has left the screen.
    void InitDailyMission(const DailyMissionData& data, engine::Action finishCallback);
    void UpdateDailyMission(const DailyMissionData& data);
    void InitGoal(const std::string& goal, engine::Action finishCallback);
    /// In from the side, to where it stands.
    void AnimInsert();
    void Leave();
    /// To its picture and how far the player is.
    void Fold(bool isFolded);
    const engine::SceneObject* BgRect() const { return bgRect->Object(); }
    float Height() const { return bgRect->Object()->Size().y; }
    PROPERTY(std::uint32_t, MissionId, 0)

private:
    float OutX() const { return Object()->LocalPosition().x - bgRect->Object()->Size().x; }

    PART(engine::Image, bgRect);
    PART(ChangeSpriteImage, icon, "bgRect/");
    PART(engine::Text, nameText, "bgRect/");
    PART(engine::Text, progressText, "bgRect/");
    FIELD(float, foldedWidth, 104);
    engine::Ref<BattleAnim> clearAnim;
    bool isFolded = false;
    float wholeWidth = 0;
    engine::Action finish;
};

/// The day's missions beside an open world's battle, where what is done makes room for the others; or a quest's goal.
class BattleMissionUIController : public Tavro::CustomBehaviour {
public:
    using DailyMissions = std::vector<std::shared_ptr<DailyMissionManager_DailyMissionData>>;

    void SetupMission(const DailyMissions& missions, bool isAnim);
    void UpdateDailyMission(const DailyMissionManager_DailyMissionData& data);
    void SetupGoal(const BattleSceneManager& bsm);
    /// In each drawn frame: it goes once the player has found what he is here for.
    void UpdateGoal(const BattleSceneManager& bsm);
    /// In each drawn frame: in a fight, and for a while after it, they take less room.
    void SetIsFight(bool isFight);
    void ForEachPanel(const std::function<void(const engine::SceneObject*)>& look) const;

private:
    void FinishCallback(BattleMissionUI* mission);
    engine::Vec3 PlaceOf(std::size_t index) const { return {0, top - row * static_cast<float>(index), 0}; }

    std::vector<engine::Ref<BattleMissionUI>> missionUIList;  // from the top
    engine::Ref<BattleMissionUI> goalUI;
    engine::Time foldedUntil;
    float top = 0, row = 0;
};
