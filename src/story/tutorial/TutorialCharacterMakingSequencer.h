#pragma once

#include <optional>

#include "engine/Routine.h"
#include "framework/StateMachine.h"
#include "story/tutorial/TutorialSequencer.h"
#include "ui/InputMask.h"

class SceneCharacterMaking;

/// Takes the player to the scene where characters are made, once for the name and once for the looks.
class TutorialCharacterMakingSequencer : public TutorialSequencer {
public:
    void Init() override;
    void SetSceneCharacterMaking(SceneCharacterMaking* scene);

    // --- without a list
    void StartNameEdit() { CommandActionNameEdit({}); }
    bool IsFinishNameEdit() { return CheckFinishNameEdit(); }
    void StartAvatarEdit() { CommandActionAvatarEdit({}); }
    bool IsFinishAvatarEdit() { return CheckFinishAvatarEdit(); }

private:
    using Signal = Quon::FiniteStateMachine::Signal;
    static constexpr float fadeTime = 1.5f;

    void CommandActionAdventure(const Data& data) override;
    void CommandActionNameEdit(const Data& data) override;
    void CommandActionAvatarEdit(const Data& data) override;
    bool CheckFinishNameEdit() override { return StepPhase(); }
    bool CheckFinishAvatarEdit() override { return StepPhase(); }
    bool StepPhase();
    void EnterScene();
    /// The phase is over when the screen is covered.
    void FadeOut();

    void StateNameEdit(Signal signal);
    void StateNameEditIdle(Signal signal);
    void StateAvatarEdit(Signal signal);
    void StateInitAvatarEdit(Signal signal);
    void StateAvatarEditIdle(Signal signal);

    engine::Ref<SceneCharacterMaking> sceneCharacterMaking;
    Quon::FiniteStateMachine fsm;
    std::optional<engine::Routine> routine;
    InputMask::Lock inputLock;
    bool isStateFinish = false;
};
