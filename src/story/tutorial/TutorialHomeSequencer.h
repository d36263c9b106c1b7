#pragma once

#include <memory>

#include "story/daily/DailyMissionManager.h"
#include "story/tutorial/TutorialSequencer.h"

namespace Ostravins {
/// Job levels at which the guide goes on, by their place in the system's defines.
enum class TutorialMilestoneLevelId : int { OpenBlacksmith, OpenQuest };
}  // namespace Ostravins

class BattleSceneManager;
class HomeUIManager;
class SceneHome;

/// Leads through the town. In between it lets the player go, until he comes back with what was asked for.
class TutorialHomeSequencer : public TutorialSequencer {
public:
    static std::uint32_t GetTargetJobLv(Ostravins::TutorialMilestoneLevelId id);
    static bool CheckJobLv(Ostravins::TutorialMilestoneLevelId id);
    /// The one thing that the device remembers of the tutorial.
    static constexpr const char* questClearPrefsKey = "TutorialQuestClear";
    static constexpr std::uint32_t tutorialDailyMissionId = 1234567890;

    void Init() override;
    void SetSceneHome(SceneHome* scene);
    void SetBattleSceneManager(BattleSceneManager* manager);
    void OnEndBattleScene();
    void OnLevelUp();
    void OnLogicEvent(std::uint32_t eventType) override;
    /// Whether the player's return is the tutorial's to decide.
    bool OnJumpConnect();

private:
    void CommandActionAdventure(const Data& data) override;
    void CommandActionToHome(const Data& data) override;
    void CommandActionEntryUI(const Data& data) override;
    void CommandActionSendDeckSet(const Data& data) override;
    void CommandActionReleaseFuncWindow(const Data& data) override;
    void CommandActionRemovePlayerPrefsKey(const Data& data) override;
    void CommandActionFocusEquipItem(const Data& data) override;
    void CommandActionFocusCompositeItem(const Data& data) override;
    void CommandActionFocusMaterialItem(const Data& data) override;
    void CommandActionFocusDrinkItem(const Data& data) override;
    void CommandActionUICtrlEvent(const Data& data) override;
    void CommandActionOverrideBtnAction(const Data& data) override;
    void CommandActionFooterActive(const Data& data) override;
    bool CheckFinishToHome() override { return readyHomeScene; }
    bool CheckFinishEntryUI() override;
    bool CheckFinishSendDeckSet() override { return isFinishApi && isFinishFadeout; }
    bool CheckFinishCheckUIParam() override;
    bool CheckFinishCheckInConnect() override;

    HomeUIManager* Navigator() const;
    static void OnQuestClear();
    static bool CheckQuestClear();
    bool IsConditionMet() const;
    void SetJobLvMission();
    void CheckClearJobLvMission();
    std::uint32_t BattleLevel() const;

    engine::Ref<SceneHome> sceneHome;
    engine::Ref<BattleSceneManager> bsm;
    std::shared_ptr<DailyMissionManager::DailyMissionData> missionData;
    bool readyHomeScene = false, isFinishApi = false, isFinishFadeout = false;
};
