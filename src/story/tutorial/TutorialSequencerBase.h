#pragma once

#include <cstdint>

#include "engine/Ref.h"
#include "framework/StateMachine.h"
#include "story/tutorial/TutorialManager.h"

/// Plays the steps of one kind. The kinds override what they wait for.
class TutorialSequencerBase : public engine::Referable {
public:
    using Signal = Quon::FiniteStateMachine::Signal;

    virtual void Init(TutorialManager* mng) {
        tutorialManager = mng;
        fsm = Quon::FiniteStateMachine();
        isFinishSequence = false;
    }
    virtual void Start(std::uint32_t firstStep) { step = firstStep; }
    virtual void UpdateLogic() { fsm.UpdateLogic(); }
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
    /// Name and looks only, for who skips the rest.
    virtual void StartSimpleCharacterMaking() {}

    void SetFinishSequence() { isFinishSequence = true; }
    bool IsFinish() const { return isFinishSequence; }

protected:
    /// The player is told, and taken back to the title.
    static void GiveUp();

    engine::Ref<TutorialManager> tutorialManager;
    Quon::FiniteStateMachine fsm;
    std::uint32_t step = 0;  // that it was started with
    bool isFinishSequence = false;
};
