#pragma once

#include <cstdint>

#include "engine/Ref.h"

class BattleSceneManager;
class SceneCharacterMaking;
class SceneHome;
class TutorialManager;

/// Plays one step of the tutorial. The kinds of steps override what they wait for.
class TutorialSequencerBase : public engine::Referable {
public:
    virtual void Init(TutorialManager* mng) { tutorialManager = mng; }
    virtual void Start(std::uint32_t firstStep) { step = firstStep; }
    virtual void UpdateLogic() {}
    virtual void OnFinishAdv() {}
    virtual void OnEndBattleScene() {}
    virtual void OnFinishBattle() {}
    virtual void OnReadyBattleStart() {}
    virtual void OnLogicEvent(std::uint32_t eventType) { (void)eventType; }
    virtual bool OnJumpConnect() { return false; }
    virtual void SetBattleSceneManager(BattleSceneManager* bsm) { (void)bsm; }
    virtual void SetSceneCharacterMaking(SceneCharacterMaking* scene) { (void)scene; }
    virtual void SetSceneHome(SceneHome* scene) { (void)scene; }
    virtual void OnLevelUp() {}
    virtual void DefeatEnemy(std::uint32_t masterId) { (void)masterId; }

    void SetFinishSequence() { isFinishSequence = true; }
    bool IsFinish() const { return isFinishSequence; }

protected:
    engine::Ref<TutorialManager> tutorialManager;
    std::uint32_t step = 0;
    bool isFinishSequence = false;
};
