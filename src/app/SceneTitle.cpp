#include "app/SceneTitle.h"

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/AssetBundleVirtualStorage.h"
#include "app/BuiltinText.h"
#include "app/Config.h"
#include "app/MaintenanceUI.h"
#include "app/TitleMenu.h"
#include "app/UITitle.h"
#include "app/UserDataContainer.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/Media.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "framework/Setting.h"
#include "framework/SoundManager.h"
#include "gameplay_common/GameSound.h"
#include "home/clan/ClanRequests.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MessageRows.h"
#include "platform_sdk/MorvathUtil.h"
#include "realtime/RelayManager.h"
#include "social/GameInvitation.h"
#include "ui/CommonUI.h"
#include "ui/CustomVideoPlayer.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputMask.h"
#include "ui/OpenWindow.h"
#include "webapi/WebApiError.h"

REGISTER_SCENE("Title", SceneTitle)

using Ostravins::GameSound;

void SceneTitle::OnMade() { AppDelegator::Create(false); }
void SceneTitle::OnStart() { StartRoutine(Prepare()); }

/// The one way out of everything: a notice, a lost session, an error, a cleared cache or a linked account may lead here
/// from anywhere, and leave the town's bars, a question, downloads or a battle's room behind.
static void EndAllElse() {
    CommonUI::Instance()->ResetCommonUI();
    AppDelegator::Instance()->EndReload();
    if (auto* storage = AssetBundles::AssetBundleManager::VirtualStorage()) storage->EndDownloads();
    if (auto* relay = Quon::Sys::RelayManager::Client()) relay->Disconnect();
}

engine::Routine SceneTitle::Prepare() {
    EndAllElse();
    AppDelegator* app = AppDelegator::Instance();
    FadeController* fade = CommonUI::Instance()->FadeCtrl();
    BattleDataContainer::Reset();
    UserDataContainer::Instance()->ResetTutorial();
    ClanRequests::Destroy();
    Ostravins::WebApi::WebApiError::SetGoTitleAction(nullptr);
    fade->FadeOut(0);
    uiTitle->InactivateButton();
    uiTitle->SetVersionText(engine::FormatText(Quon::Sys::Setting::AppVersionFormat, app->AppVersion()));
    co_await app->WaitUntilReady();

    sndBgmPlayer = GameSound::CreateSoundPlayer(GameSound::PlayerType::BuildinBgm, app->BuiltinSoundRequestAccessor());
    sndCmnPlayer = GameSound::CreateSoundPlayer(GameSound::PlayerType::BuildinSe, app->BuiltinSoundRequestAccessor());
    while (!sndBgmPlayer->IsReady() || !sndCmnPlayer->IsReady()) co_await engine::NextFrame();
    uiTitle->SetCampanyText(BuiltinText("Msg_System_10009500"));
    uiTitle->SetMenuButtonText(BuiltinText("Msg_System_10007700"));
    const bool isInvited = app->Invitation()->IsInvitation();
    if (app->CheckAndAndroidStoragePermission(app->BuiltintMsgAccessor())) {
        if (!isInvited) fade->FadeIn(0);
        co_return;
    }
    SetVolumes();
    titleMenu->Init();
    titleMenu->SetSePlayer(sndCmnPlayer);
    if (auto start = MorvathUtil::Instance()->MorvathSDKInitialize()) co_await std::move(*start);

    sndBgmPlayer->Request(titleBgmRequestId);
    uiTitle->StartIdleAnimation();
    uiTitle->SetStartButtonOnClick(engine::Bind(this, &SceneTitle::OnPushStartButton));
    uiTitle->SetMenuButtonOnClick(engine::Bind(this, &SceneTitle::OnPushMenuOpenButton));
    uiTitle->ActivateButton();
    uiTitle->RestartBgAnim();
    if (isInvited) {
        inputState = InputState::Start;
        OnPushStartButton();
    } else {
        videoPlayer->SetVideoClip(engine::Resources::Load<engine::VideoClip>("Movie/ostravins_opening"));
        animFsm.Transition({this, &SceneTitle::StateTitleAnimation});
    }
    isReady = true;
}

void SceneTitle::SetVolumes() {
    AppDelegator* app = AppDelegator::Instance();
    Ostravins::Config* config = app->ConfigInstance();
    Ostravins::Master::BuiltinDefinesMaster defaults;
    const auto& sheet = app->BuiltinDefineMasterAccessor();
    if (!engine::Settings::Get().Has("OptionBgmVolume") && sheet && sheet->FindUInt32(1, defaults)) {
        config->SetUserBgmVolume(static_cast<float>(defaults.DefaultBgmVolume) / 100);
        config->SetUserSEVolume(static_cast<float>(defaults.DefaultSeVolume) / 100);
        config->SetUserSystemVolume(static_cast<float>(defaults.DefaultSeVolume) / 100);
        config->SetUserVoiceVolume(static_cast<float>(defaults.DefaultVoiceVolume) / 100);
    }
    using Category = Quon::Snd::SoundCategory;
    auto* sounds = Quon::Sys::SoundManager::Instance();
    sounds->SetCategoryMasterVolume(Category::None, config->MasterVolume());
    sounds->SetCategoryMasterVolume(Category::Bgm, config->BgmVolume());
    sounds->SetCategoryMasterVolume(Category::Se, config->SEVolume());
    sounds->SetCategoryMasterVolume(Category::System, config->SystemVolume());
    sounds->SetCategoryMasterVolume(Category::Voice, config->VoiceVolume());
}

void SceneTitle::OnFrame() {
    if (!isReady) return;
    fsm.UpdateLogic();
    subFsm.UpdateLogic();
    animFsm.UpdateLogic();
    const CommonUI* common = CommonUI::Instance();
    if (engine::Input::KeyPressed(engine::Key::Back) && !common->InputMask()->IsMaskActive() &&
        common->FadeCtrl()->IsFadeState() == FadeController::FadeState::None)
        OnBackKey();
}

void SceneTitle::OnDestroy() {
    fsm = subFsm = Quon::FiniteStateMachine();
    if (titleMenu) titleMenu->Clear();
}

void SceneTitle::OnBackKey() {
    if (!OpenWindow::CloseUppermost()) AppDelegator::Instance()->ApplicationQuitDialog();
}

void SceneTitle::StartUp() {
    fsm.Transition(nullptr);
    subFsm.Transition(nullptr);
    isIgnoreMovie = false;  // a check that failed held the countdown up
    uiTitle->StartIdleAnimation();
    animFsm.Transition({this, &SceneTitle::StateTitleAnimation});
}

void SceneTitle::OnPushStartButton() {
    if (inputState == InputState::StopVideo) forceStopVideo = true;
    if (inputState == InputState::None) LeaveMovie();
    if (inputState != InputState::Start) return;
    animFsm.Transition(nullptr);
    if (!AppDelegator::Instance()->Invitation()->IsInvitation()) sndCmnPlayer->Request(gameStartRequestId);
    uiTitle->StartTapAnimation();
    uiTitle->InactivateButton();
    CommonUI::Instance()->MaintenanceUI()->SetSceneTitleDialogCloseCallback(
        engine::Bind(this, [this] { isIgnoreMovie = false; }));
    if (AppDelegator::Instance()->CheckAndForceUpdate()) StartUp();  // he may come back without it
    else GoTo(&SceneTitle::VemoLoginStart);
}

void SceneTitle::OnPushMenuOpenButton() {
    isIgnoreMovie = true;
    titleMenu->Open(engine::Bind(this, &SceneTitle::OnClosedMenu));
    sndCmnPlayer->Request(menuTapRequestId);
}

void SceneTitle::ToNextScene() {
    fsm.Transition(nullptr);
    subFsm.Transition(nullptr);
    CommonUI::Instance()->FadeCtrl()->FadeOut(fadeTime, engine::Bind(this, [this] {
                                                  UserDataContainer::Instance()->SetIsTutorialStarted(false);
                                                  Quon::Sys::LevelManager::JumpScene("Downloading", false, true, true);
                                                  uiTitle->StopAnimation();
                                              }));
}

void SceneTitle::StateTitleAnimation(Signal signal) {
    if (signal == Signal::Enter) {
        inputState = InputState::Start;
        uiTitle->ActivateButton();
        CommonUI::Instance()->FadeCtrl()->FadeIn(fadeTime);
        waitTime = idlingTime;
    } else if (signal == Signal::Execute && !isIgnoreMovie && !AppDelegator::IsNoticeOpen() &&
               !AppDelegator::Instance()->Invitation()->IsInvitation()) {
        waitTime -= engine::Clock::Get().DeltaSeconds();
        if (waitTime <= 0) animFsm.Transition({this, &SceneTitle::StateFadeOut});
    }
}

void SceneTitle::FadeOut() {
    inputState = InputState::None;
    isFinishFade = false;
    CommonUI::Instance()->FadeCtrl()->FadeOut(fadeTime, engine::Bind(this, [this] { isFinishFade = true; }));
}

void SceneTitle::LeaveMovie() {
    videoPlayer->Stop();
    CommonUI::Instance()->FadeCtrl()->FadeIn(fadeTime);
    inputState = InputState::Start;
}

void SceneTitle::StateFadeOut(Signal signal) {
    if (signal == Signal::Enter) {
        FadeOut();
        uiTitle->InactivateMenuButton();
        videoPlayer->Prepare();
    } else if (signal == Signal::Execute && isFinishFade) {
        animFsm.Transition({this, &SceneTitle::StateVideoPlayingWait});
    }
}

void SceneTitle::StateVideoPlayingWait(Signal signal) {
    using State = CustomVideoPlayer::State;
    if (signal == Signal::Enter) waitTime = maxVideoPlayWaitingTimeout;
    if (signal != Signal::Execute) return;
    waitTime -= engine::Clock::Get().DeltaSeconds();
    const State video = videoPlayer->StateValue();
    if (waitTime <= 0 || video == State::Playing || video == State::Finished)
        animFsm.Transition({this, &SceneTitle::StateVideo});
    else if (video != State::Prepareing) videoPlayer->Play();
}

void SceneTitle::StateVideo(Signal signal) {
    if (signal == Signal::Enter) {
        inputState = InputState::StopVideo;
        forceStopVideo = false;
        CommonUI::Instance()->FadeCtrl()->FadeIn(fadeTime);
    } else if (signal == Signal::Execute &&
               (forceStopVideo || videoPlayer->StateValue() == CustomVideoPlayer::State::Finished)) {
        animFsm.Transition({this, &SceneTitle::StateFadeOutFromVideo});
    }
}

void SceneTitle::StateFadeOutFromVideo(Signal signal) {
    if (signal == Signal::Enter) FadeOut();
    if (signal != Signal::Execute || !isFinishFade) return;
    videoPlayer->Stop();
    uiTitle->RestartBgAnim();
    animFsm.Transition({this, &SceneTitle::StateTitleAnimation});
}
