#include "story/tutorial/TutorialCharacterMakingSequencer.h"

#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "home/charamake/SceneCharacterMaking.h"
#include "masterdata/TableDefines.h"
#include "ui/CommonUI.h"

void TutorialCharacterMakingSequencer::Init() {
    accessor = GetRows(Ostravins::TableDefines::TutorialCharaMakeSequenceCrc32);
    fsm = Quon::FiniteStateMachine();
    TutorialSequencer::Init();
}

void TutorialCharacterMakingSequencer::SetSceneCharacterMaking(SceneCharacterMaking* scene) {
    sceneCharacterMaking = scene;
}

void TutorialCharacterMakingSequencer::CommandActionAdventure(const Data& data) {
    sceneCharacterMaking = nullptr;
    TutorialSequencer::CommandActionAdventure(data);
}

void TutorialCharacterMakingSequencer::CommandActionNameEdit(const Data&) {
    fsm.Transition({this, &TutorialCharacterMakingSequencer::StateNameEdit});
}
void TutorialCharacterMakingSequencer::CommandActionAvatarEdit(const Data&) {
    fsm.Transition({this, &TutorialCharacterMakingSequencer::StateAvatarEdit});
}

bool TutorialCharacterMakingSequencer::StepPhase() {
    fsm.UpdateLogic();
    return isStateFinish;
}

void TutorialCharacterMakingSequencer::EnterScene() {
    isStateFinish = false;
    // Where the scene is there already, nothing is loaded, and it goes on.
    Quon::Sys::LevelManager::JumpScene("CharacterMaking", false, true, false);
}

void TutorialCharacterMakingSequencer::FadeOut() {
    fsm.Transition(nullptr);
    CommonUI::Instance()->FadeCtrl()->FadeOut(fadeTime, engine::Bind(this, [this] {
                                                  inputLock.Release();
                                                  isStateFinish = true;
                                              }));
}

// --- the name

void TutorialCharacterMakingSequencer::StateNameEdit(Signal signal) {
    if (signal == Signal::Enter) EnterScene();
    else if (signal == Signal::Execute && sceneCharacterMaking)
        fsm.Transition({this, &TutorialCharacterMakingSequencer::StateNameEditIdle});
}

void TutorialCharacterMakingSequencer::StateNameEditIdle(Signal signal) {
    if (signal == Signal::Enter) sceneCharacterMaking->OpenNameEdit();
    if (signal == Signal::Execute) sceneCharacterMaking->UpdateLogic();  // the back key closes what refuses a name
    if (signal == Signal::Execute && sceneCharacterMaking->IsFinishEditName()) FadeOut();
}

// --- the looks

void TutorialCharacterMakingSequencer::StateAvatarEdit(Signal signal) {
    if (signal == Signal::Enter) EnterScene();
    else if (signal == Signal::Execute && sceneCharacterMaking)
        fsm.Transition({this, &TutorialCharacterMakingSequencer::StateInitAvatarEdit});
}

void TutorialCharacterMakingSequencer::StateInitAvatarEdit(Signal signal) {
    if (signal == Signal::Enter) routine = sceneCharacterMaking->Initialize();
    else if (signal == Signal::Exit) routine.reset();
    else if (!routine->Step()) fsm.Transition({this, &TutorialCharacterMakingSequencer::StateAvatarEditIdle});
}

void TutorialCharacterMakingSequencer::StateAvatarEditIdle(Signal signal) {
    if (signal != Signal::Execute) return;
    sceneCharacterMaking->UpdateLogic();
    if (!sceneCharacterMaking->IsFinishCharacterMaking()) return;
    inputLock = InputMask::Lock(InputMask::LockType::NoneImage);
    FadeOut();
}
