#include "home/temple/job/HomeTempleJobChangeEffect.h"

#include <algorithm>

#include "battle/players/PlayerAnimationController.h"
#include "engine/Tween.h"
#include "framework/AppManager.h"
#include "framework/FadeController.h"
#include "framework/FxParam.h"
#include "gameplay_common/DemoCamera.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/temple/job/HomeTempleBackground.h"
#include "home/town/HomeUITempleGroup.h"
#include "home/town/SceneHome.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/InputMask.h"
#include "ui/Visit.h"
#include "ui/WidgetSound.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeTempleJobChangeEffect", HomeTempleJobChangeEffect)

using namespace Ostravins;

namespace {

constexpr const char *StartTriggerName = "IsJobChangeAnim", *StopTriggerName = "IsIdle", *SkipTriggerName = "Skip";
constexpr std::uint32_t RodEffect = 672, MagicCircleEffect = 465, LightEffect = 466;
constexpr std::uint32_t RodSound = 1100450, MagicCircleSound = 1100460;
constexpr std::uint32_t tag = 1, CircleEndTrigger = 7;
constexpr int PriestEndState = 99;
constexpr float startFadeTime = 0.2f, fadeTime = 0.5f;
constexpr float patience = 20;  // seconds for the models

FadeController& Fade() { return *CommonUI::Instance()->FadeCtrl(); }
HomeUITempleGroup* Temple(const SceneHome& home) { return home.GetUIManager()->GetCurGroup<HomeUITempleGroup>(); }

}  // namespace

void HomeTempleJobChangeEffect::Init(SceneHome* homeScene) {
    home = homeScene;
    Object()->SetActive(true);
    lock = InputMask::Lock(InputMask::LockType::ConnectingImage, VisitOf(this));
    CommonUI::Instance()->SetEffectMode(true);
    home->CommonBackgroundSetActive(false);
    templeBg = home->GetUIManager()->GetBackground<HomeTempleBackground>();
    isStart = false;
    waited = 0;
    tapState = TapActionState::NoneAction;
    rodEffectHandle = magicCircleEffectHandle = lightEffectHandle = 0;
    Master::JobList row;
    home->TableContainer()->GetJobList(ChangeJob().jID, row);
    jobName->SetText(MessageText(
        "Msg_Temple_10004900", OstravinsSystemUtil::GetDataName(
                                   *home->TableContainer(), DataCategory::Job, row.NameMsgID, MsgAttribute::None)));
    jobNameFrame->Object()->SetActive(false);
    button->Setup(engine::Bind(this, &HomeTempleJobChangeEffect::OnNext));
    templeBg->InitJobChange(home, NowJob(), ChangeJob());
    SetSideInStartPosition();
}

void HomeTempleJobChangeEffect::UpdateLogic() {
    if (isStart) return;
    WebApi::Container::UserMain user;
    Database::ClientDatabase::MyAccount()->GetUserMain(user);
    waited += Quon::Sys::AppManager::GetLimitedDeltaTime(2);
    const bool isRefused = user.jID != ChangeJob().jID;
    if (!isRefused && waited < patience && !templeBg->IsDoneJobChange()) return;
    isStart = true;
    lock.Release();
    if (isRefused || waited >= patience) Leave();
    else Start();
}

void HomeTempleJobChangeEffect::Start() {
    templeBg->ChangeJobAvatar(false);
    templeBg->ChangeCamera(HomeBaseBackground::ModelCameraType::Maya, true);
    if (auto* temple = Temple(*home)) temple->FadeOutSoundEnvironmental();
    if (DemoCamera* camera = templeBg->MayaCamera()) camera->CameraAnimator()->SetSpeed(0);
    Fade().FadeIn(startFadeTime, engine::Bind(VisitOf(this), [this] {
                      tapState = TapActionState::Skip;
                      animator->SetTrigger(StartTriggerName);
                      if (DemoCamera* camera = templeBg->MayaCamera()) camera->CameraAnimator()->SetSpeed(1);
                  }));
}

// --- what the clip tells

void HomeTempleJobChangeEffect::OnClipEvent(const engine::ClipEvent& event) {
    if (tapState != TapActionState::Skip) return;  // skipped meanwhile
    if (event.name == "OnPriestEvent") templeBg->PriestAction(event.number);
    else if (event.name == "OnRodEffect") OnRodEffect();
    else if (event.name == "OnMagicFieldEffect") OnMagicFieldEffect();
    else if (event.name == "OnChangeAvatarEvent") OnChangeAvatarEvent();
    else if (event.name == "OnJobNameEvent") OnJobNameEvent();
    else if (event.name == "OnAvatarMotionEvent") OnAvatarMotionEvent();
}

void HomeTempleJobChangeEffect::OnRodEffect() {
    rodEffectHandle = templeBg->SetPriestEffect(RodEffect);
    Quon::UI::PlayWidgetSound(RodSound, GameSound::PlayerType::Home);
}

void HomeTempleJobChangeEffect::OnMagicFieldEffect(std::uint32_t trigger) {
    Quon::FX::FxExpression expression;
    if (trigger != 0) expression.SetTrigger(trigger);
    magicCircleEffectHandle =
        home->EffectPlayer()->Play(MagicCircleEffect, tag, templeBg->GetPlayerPos(false), &expression);
    if (trigger == 0) Quon::UI::PlayWidgetSound(MagicCircleSound, GameSound::PlayerType::Home);
}

void HomeTempleJobChangeEffect::PlayLight() {
    lightEffectHandle = home->EffectPlayer()->Play(LightEffect, tag, templeBg->GetPlayerPos(false));
}

void HomeTempleJobChangeEffect::OnChangeAvatarEvent() {
    templeBg->ChangeJobAvatar(true);
    PlayLight();
}

void HomeTempleJobChangeEffect::OnJobNameEvent() {
    engine::SceneObject* frame = jobNameFrame->Object();
    frame->SetLocalScale({2, 2, 1});
    engine::Play(
        engine::Scale(frame, {1, 1, 1}, 0.2).Delay(0.5).OnStart(engine::Bind(this, [frame = engine::Ref(frame)] {
            if (frame) frame->SetActive(true);
        })));
}

void HomeTempleJobChangeEffect::OnAvatarMotionEvent() {
    StrikePose();
    tapState = TapActionState::ReturnTempleTop;
}

void HomeTempleJobChangeEffect::StrikePose() {
    if (auto* player = templeBg->GetAnimController(ChangeJob().jID)) player->Win();
    Quon::UI::PlayWidgetSound(VictorySound());
}

std::uint32_t HomeTempleJobChangeEffect::VictorySound() const {
    const auto& account = *Database::ClientDatabase::MyAccount();
    engine::List<WebApi::Container::Deck> decks{};
    WebApi::Container::UserMain user;
    account.GetDecks(decks);
    account.GetUserMain(user);
    const auto* deck = std::ranges::find(decks, ChangeJob().jID, &WebApi::Container::Deck::jID);
    if (deck == decks.end()) return 0;
    const auto worn = account.GetDeckEquipments(*deck);
    Master::EquipList weapon;
    if (worn.empty() || !home->TableContainer()->GetEquipment(worn.front().iID, weapon)) return 0;
    return OstravinsSystemUtil::GetPlayerVictoryMotionSE(user.geID, static_cast<EquipmentType>(weapon.EquipType));
}

// --- a tap

void HomeTempleJobChangeEffect::OnNext() {
    if (tapState == TapActionState::Skip) {
        animator->SetTrigger(StopTriggerName);
        SetSkipAfterUI();
    } else if (tapState == TapActionState::ReturnTempleTop) {
        tapState = TapActionState::NoneAction;
        Fade().FadeOut(fadeTime, engine::Bind(VisitOf(this), [this] { Leave(); }));
    }
}

void HomeTempleJobChangeEffect::SetSkipAfterUI() {
    tapState = TapActionState::NoneAction;
    Fade().FadeOut(fadeTime,
                   engine::Bind(VisitOf(this),
                                [this] {
                                    templeBg->ChangeJobAvatar(true);
                                    StrikePose();
                                    jobNameFrame->Object()->SetActive(true);
                                    jobNameFrame->Object()->SetLocalScale({1, 1, 1});
                                    if (DemoCamera* camera = templeBg->MayaCamera())
                                        camera->CameraAnimator()->SetTrigger(SkipTriggerName);
                                    templeBg->PriestAction(PriestEndState);
                                    for (const std::uint32_t handle : {rodEffectHandle, magicCircleEffectHandle})
                                        if (handle != 0) home->EffectPlayer()->StopHandleID(handle);
                                    OnMagicFieldEffect(CircleEndTrigger);
                                    Fade().FadeIn(fadeTime, engine::Bind(VisitOf(this), [this] {
                                                      PlayLight();
                                                      tapState = TapActionState::ReturnTempleTop;
                                                  }));
                                }),
                   FadePatternType::Normal, FadeColorType::White);
}

void HomeTempleJobChangeEffect::Leave() {
    templeBg->DeletePlayerObject();
    templeBg->PriestSetFirstPosition();
    templeBg->ChangeCamera(HomeBaseBackground::ModelCameraType::Town, true);
    CommonUI::Instance()->SetEffectMode(false);
    if (auto* temple = Temple(*home)) temple->PlaySoundEnvironmental();
    for (const std::uint32_t handle : {rodEffectHandle, magicCircleEffectHandle, lightEffectHandle})
        if (handle != 0) home->EffectPlayer()->StopHandleID(handle);
    home->ToTempleReturn();
    Fade().FadeIn(fadeTime);
}

void HomeTempleJobChangeEffect::Finish(SceneHome*) {
    CommonUI::Instance()->SetEffectMode(false);
    templeBg->DeletePlayerObject();
    SetOriginalPosition();
    Object()->SetActive(false);
}
