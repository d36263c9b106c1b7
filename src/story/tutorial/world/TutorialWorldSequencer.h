#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "engine/Ref.h"
#include "masterdata/StoryRows.h"

class BattleSceneManager;
class DailyMissionManager_DailyMissionData;
class TutorialManager;
class TutorialMissionPopup;

namespace engine {
class Template;
}
namespace Quon::BinarySheet {
template <class T>
class Accessor;
}

/// Plays the script of a tutorial battle, row by row: what the player is told, whom he has to beat, and the way home.
class TutorialWorldSequencer : public engine::Referable {
public:
    void Init();
    void SetTutorialManager(TutorialManager* mng);
    void SetBattleSceneManager(BattleSceneManager* value);
    /// On top of the battle's own interface, hidden.
    void CreateMissionPopup(const engine::Template& popup);

    /// From the tutorial's step on.
    void Start(std::uint32_t firstId);
    /// Once a frame; at most one row begins.
    void UpdateLogic();
    bool IsEndSequence() const { return isEndSequence; }
    std::uint32_t FirstIdToCurId(std::uint32_t firstId) const;

    // --- what happens in the battle
    void DefeatEnemy(std::uint32_t masterId);
    void OnLogicEvent(std::uint32_t eventType) { ariseLogicEventTypeList.push_back(eventType); }
    void OnFinishBattle() { isFinishBattle = true; }

    /// Tips in the mission's own window, with its animation by number.
    void RunGuideDialog(std::uint32_t tipsId, std::uint32_t animIndex);

private:
    using Row = Ostravins::Master::TutorialWorldSequence;
    template <class T>
    using Sheet = std::shared_ptr<Quon::BinarySheet::Accessor<T>>;

    void CallNextCommand() { RunCommand(++curId); }
    void RunCommand(std::uint32_t id);
    bool CheckFinish();
    bool CheckFinishWaitEvent();
    bool CheckFinishWaitDefeatEnemy();
    void LeadBack();
    void RunPlayerInvincible();
    void RunWaitEvent();
    void OnCloseMissionWindow();
    void RunTipsWindow();
    void RunRegisterDefeatEnemy();
    void ReadyDefeatEnemy(std::uint32_t masterId) { tutorialEnemyDefeatNum[masterId] = 0; }
    std::uint32_t GetDefeateEnemyNum(std::uint32_t masterId) const;
    void RunFocusObj();
    void RunClearAnim();
    void PopupCloseCallback();
    void TipsCloseCallback();
    void OnClickFocusButton();

    Sheet<Row> accessor;
    Sheet<Ostravins::Master::TutorialMissionName> missionNameAccessor;
    engine::Ref<TutorialManager> tutorialManager;
    engine::Ref<BattleSceneManager> bsm;
    engine::Ref<TutorialMissionPopup> missionPopup;

    Row sequence{}, registerDefeatEnemySequence{};
    std::uint32_t curId = 0;
    std::map<std::uint32_t, std::uint32_t> tutorialEnemyDefeatNum;  // of those that count, by master id
    std::vector<std::shared_ptr<DailyMissionManager_DailyMissionData>> missionDatas;  // the one goal
    std::vector<std::uint32_t> ariseLogicEventTypeList;                               // since they were last looked at
    std::uint32_t waitLogicEventType = 0;
    std::uint8_t guidePoint = 0;
    double waitTime = 0;
    bool isOpenWindow = false, isMissionWindowClosed = false, isRunningAnim = false, isClickedFocusButton = false;
    bool isFinishBattle = false, isEndSequence = false;
    bool isFar = false;  // from where he was led
};
