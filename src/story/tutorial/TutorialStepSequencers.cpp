#include "story/tutorial/TutorialStepSequencers.h"

#include "app/AppDelegator.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/ServerCall.h"
#include "realtime/HomeQuestRelay.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonUI.h"
#include "webapi/Player.h"
#include "webapi/WebApiError.h"

using Ostravins::GameSound;
namespace Player = Ostravins::WebApi::Player;

void TutorialSequencerBase::GiveUp() {
    // Most refusals tell the player themselves and lead back.
    if (!AppDelegator::IsNoticeOpen())
        HomeQuestRelay::OnConnectError(
            engine::Bind(AppDelegator::Instance(), &Ostravins::WebApi::WebApiError::JumpToTitle));
}

void TutorialListSequencer::Init(TutorialManager* mng) {
    TutorialSequencerBase::Init(mng);
    List().Init();
}

void TutorialListSequencer::Start(std::uint32_t firstStep) {
    TutorialSequencerBase::Start(firstStep);
    fsm.Transition({this, &TutorialListSequencer::StateLoadPlayerCheck});
}

void TutorialListSequencer::StateLoadPlayerCheck(Signal signal) {
    if (signal == Signal::Enter) {
        isFinishApi = false;
        ServerCall::AskAndStore<Player::PlayerCheckResponse>(
            this, [this](auto received, auto failed) { Player::Check(RequestIds(), received, failed); },
            [this](const auto* answer) {
                isFinishApi = answer != nullptr;
                if (!answer) GiveUp();  // as if he owned nothing, each lesson would count as learned
            });
    } else if (signal == Signal::Execute && isFinishApi && IsReady()) {
        fsm.Transition({this, &TutorialListSequencer::StateRunningSequence});
    }
}

void TutorialListSequencer::StateRunningSequence(Signal signal) {
    if (signal == Signal::Enter) {
        OnListStart();
        List().SetTutorialManager(tutorialManager);
        List().Start(step);
    } else if (signal == Signal::Execute) {
        List().UpdateLogic();
        if (!List().IsEndSequence()) return;
        OnListEnd();
        fsm.Transition(nullptr);
        SetFinishSequence();
    }
}

void TutorialSequencerUserInitialize::Init(TutorialManager* mng) {
    TutorialListSequencer::Init(mng);
    sndBgmPlayer = GameSound::CreateSoundPlayer(GameSound::PlayerType::Bgm);
}

/// Music that is asked for before it has come stays silent.
bool TutorialSequencerUserInitialize::IsReady() const { return !sndBgmPlayer || sndBgmPlayer->IsReady(); }

void TutorialSequencerUserInitialize::OnListStart() {
    if (sndBgmPlayer) sndBgmPlayer->Request(bgmRequestId);
}
void TutorialSequencerUserInitialize::OnListEnd() {
    if (sndBgmPlayer) sndBgmPlayer->FadeOut(fadeTime);
}

void TutorialSequencerUserInitialize::StartSimpleCharacterMaking() {
    fsm.Transition({this, &TutorialSequencerUserInitialize::StateNameEdit});
}

void TutorialSequencerUserInitialize::StateNameEdit(Signal signal) {
    if (signal == Signal::Enter) sequencer.StartNameEdit();
    else if (signal == Signal::Execute && sequencer.IsFinishNameEdit())
        fsm.Transition({this, &TutorialSequencerUserInitialize::StateAvatarEdit});
}

void TutorialSequencerUserInitialize::StateAvatarEdit(Signal signal) {
    if (signal == Signal::Enter) sequencer.StartAvatarEdit();
    else if (signal == Signal::Execute && sequencer.IsFinishAvatarEdit()) {
        fsm.Transition(nullptr);
        SetFinishSequence();
    }
}

void TutorialSequencerHome::OnListStart() { CommonUI::Instance()->InitTips(); }
