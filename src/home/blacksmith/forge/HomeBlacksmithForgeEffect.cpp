#include "home/blacksmith/forge/HomeBlacksmithForgeEffect.h"

#include <stdexcept>

#include "engine/Assets.h"
#include "framework/AppManager.h"
#include "framework/FXCamera.h"
#include "framework/FadeController.h"
#include "framework/FxParam.h"
#include "gameplay_common/DemoCamera.h"
#include "gameplay_common/EquipmentModelController.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/blacksmith/forge/BlacksmithGainsUI.h"
#include "home/blacksmith/forge/HomeBlacksmithBackground.h"
#include "home/town/SceneHome.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/FrontCanvasManager.h"
#include "ui/InputMask.h"
#include "ui/ResultAnim.h"
#include "ui/Visit.h"

using namespace Ostravins;
using Quon::FX::FxCoord;

namespace {

constexpr const char *AnimTriggerToStart = "Start", *AnimTriggerToNext = "Next", *AnimTriggerToSkip = "Skip",
                     *TypeIntegerName = "Type";
constexpr float FadeTime = 0.5f, FinishFadeTime = 1, PanelEffectResize = 0.75f, UIEffectScale = 2,
                IngotAbsorptionTime = 0.3f, ShakeDuration = 0.1f, ShakeStrength = 0.2f;
constexpr engine::Vec3 EffectReverse{0, -180, 0};
constexpr std::uint32_t AbsorptionMaxCount = 10, IngotAbsorptionTrigger = 1, IngotFlashTrigger = 2;
constexpr std::uint32_t IngotIn = 1100500, Absorption = 1100520, EquipIn = 1100550;

FadeController& Fade() { return *CommonUI::Instance()->FadeCtrl(); }

}  // namespace

void HomeBlacksmithForgeEffect::Init(SceneHome* homeScene) {
    home = homeScene;
    fsm = Quon::FiniteStateMachine();
    tapState = BlacksmithTapState::Skip;
    isEffectFinish = isResult = isSkip = isBacked = false;
    Object()->SetActive(true);
    lock = InputMask::Lock(InputMask::LockType::ConnectingImage, VisitOf(this));
    home->SetActiveToModelCamera(true, 1, false);
    home->FxCamera()->SetEnabled(true);
    CommonUI::Instance()->SetEffectMode(true);
    background = home->GetUIManager()->GetBackground<HomeBlacksmithBackground>();
    home->TableContainer()->GetEquipment(Piece().iID, equipData);
    button->Setup(engine::Bind(this, &HomeBlacksmithForgeEffect::OnNext));

    FrontCanvasManager* front = home->FrontCanvasManager();
    front->SetFrontUI(typeid(*this), frontUI->Object(), staging.frontUIName);
    front->SetActiveUI(typeid(*this), true);
    equipNameText->Object()->SetActive(false);
    gains->Clear();
    ShowPiece();
    Prepare();
    PlayEffect(Vignette, 0, OnScreen(staging.vignetteDepth, PanelEffectResize));
}

void HomeBlacksmithForgeEffect::ShowPiece() {
    const TableContainer& tables = *home->TableContainer();
    const auto category = static_cast<RewardCategory>(equipData.EquipGroup);  // counted alike
    const bool isAccessory = category == RewardCategory::Accessory;
    equipNameText->SetText(
        category == RewardCategory::None
            ? ""
            : OstravinsSystemUtil::GetDataName(tables, OstravinsSystemUtil::ConvertToDataFromReward(category),
                                               equipData.NameMsgId, MsgAttribute::None));
    if (!baseEquipment) baseEquipment = ItemSetIconPrefab->Make<itemSetIcon>(baseEquipmentRoot);
    baseEquipment->SetEquipIcon(home, equipData.Id, IconLevel(), category);
    baseEquipment->Object()->SetActive(true);

    if (!equipModelCtrl) equipModelCtrl = EquipmentModelController->Make<::EquipmentModelController>(modelRoot);
    resultObjectParent->SetActive(!isAccessory);
    modelRoot->SetActive(!isAccessory);
    accImg->Object()->SetActive(isAccessory);
    isEquipModelCreate = isAccessory;
    if (isAccessory) {
        engine::SpritePtr sprite;
        OstravinsSystemUtil::GetAccessoryLargeIcon(
            tables, home->AccessoryScriptable(), equipData.Id, sprite, accImg->material);
        accImg->SetSprite(sprite);
        accImg->SetNativeSize();
    } else {  // a model is only built while it would show
        equipModelCtrl->Setup(
            *home->TableContainer(), equipData, Piece().syLV, false,
            engine::Bind(this,
                         [this] {
                             isEquipModelCreate = true;
                             resultObjectParent->SetActive(false);
                         }),
            false);
    }
}

void HomeBlacksmithForgeEffect::UpdateLogic() {
    if (std::exchange(isEquipModelCreate, false)) {
        if (DemoCamera* camera = background->MayaCamera())
            camera->CameraAnimator()->SetInt(TypeIntegerName, staging.cameraType);
        background->ChangeCamera(HomeBaseBackground::ModelCameraType::Maya, true);
        RestSmiths();
        Fade().FadeIn(FadeTime, engine::Bind(VisitOf(this), [this] { Start(); }));
    }
    if (equipModelCtrl->Object()->IsActive()) equipModelCtrl->UpdateLogic();
    home->FrontCanvasManager()->SetTransform(typeid(*this), staging.frontUIName, Object());
    fsm.UpdateLogic();
    gains->UpdateLogic();
}

void HomeBlacksmithForgeEffect::Start() {
    lock.Release();
    animator->SetTrigger(AnimTriggerToStart);
}

void HomeBlacksmithForgeEffect::OnClipEvent(const engine::ClipEvent& event) {
    if (isSkip) return;  // the result comes by another way then
    const std::string_view name = event.name;
    if (name == "PlaySoundIngotSE") PlaySound(IngotIn);
    else if (name == "ShowIngot") ShowIngot();
    else if (name == "StartResultFlash") StartResultFlash();
    else if (name == "StartResultEquipment") StartResultEquipment();
    else if (name == "StartModelRotate") StartModelRotate();
    else if (!OnForgeEvent(name, event.number)) throw std::logic_error("no scene at the forge knows " + event.name);
}

// --- the ingot

void HomeBlacksmithForgeEffect::ShowIngot() {
    PlayEffect(Flash, 0, OnScreen(-1, 1));
    PlayEffect(staging.ingot, 0, {.Position = Ingot()->Position()});
    fsm = Quon::FiniteStateMachine({this, &HomeBlacksmithForgeEffect::AbsorptionLogic});
}

void HomeBlacksmithForgeEffect::AbsorptionLogic(Signal signal) {
    constexpr float firstPause = 1, pause = 0.2f;
    if (signal == Signal::Enter) {
        absorptionCnt = 0;
        onFinishedTime = firstPause;
    }
    if (signal != Signal::Execute || isEffectFinish || absorptionCnt == AbsorptionMaxCount) return;
    onFinishedTime -= Quon::Sys::AppManager::GetLimitedDeltaTime(2);
    if (onFinishedTime > 0) return;
    onFinishedTime = pause;
    KickEffect(staging.ingot, IngotAbsorptionTrigger);
    Later(IngotAbsorptionTime, engine::Bind(this, [this, pulse = ++absorptionCnt] { Absorb(pulse); }));
}

void HomeBlacksmithForgeEffect::Absorb(std::uint32_t pulse) {
    if (isEffectFinish) return;  // skipped meanwhile
    if (DemoCamera* camera = background->MayaCamera()) camera->Shake(ShakeDuration, {ShakeStrength, ShakeStrength, 0});
    PlaySound(Absorption, pulse);
    if (pulse == AbsorptionMaxCount) IngotFlash();
}

void HomeBlacksmithForgeEffect::IngotFlash() {
    KickEffect(staging.ingot, IngotFlashTrigger);
    StopEffectReqNo(Vignette);
    PlayEffect(Flash, 0, OnScreen(-1, 1));
    baseEquipment->Object()->SetActive(false);
    NextCamera();
    StartBeat();
}

void HomeBlacksmithForgeEffect::StartResultFlash() {
    const engine::Vec3 overIngot =
        home->UICamera()->ScreenToWorld(background->ModelCamera()->WorldToScreen(Ingot()->Position()));
    PlayEffect(staging.resultFlash, 0, {.Position = overIngot, .Rotation = engine::FromEuler(EffectReverse)});
    PlaySound(IngotLightSound);
}

// --- the piece

void HomeBlacksmithForgeEffect::StartResultEquipment() {
    if (isResult || isSkip) return;
    isResult = true;
    tapState = BlacksmithTapState::Back;
    PlaySound(EquipIn);
    resultObjectParent->SetActive(true);
    equipNameText->Object()->SetActive(true);
    equipModelCtrl->SetAnimation(::EquipmentModelController::ModelAnimation, 0);
    StopEffectReqNo(staging.ingot);
    FxCoord behind = On(modelRoot, UIEffectScale);
    behind.Position = {0, 0, -1};
    behind.Rotation = engine::FromEuler(EffectReverse);
    PlayEffect(staging.backLight, 0, behind);
    PlayEffect(BlackOut, 0, OnScreen(0, PanelEffectResize));
}

void HomeBlacksmithForgeEffect::StartModelRotate() { equipModelCtrl->SetAutoRotate(true); }

void HomeBlacksmithForgeEffect::ShowTitle(ResultAnim& title) {
    title.Object()->SetActive(true);
    title.StartAnimNomarizedTime(0, true);
}

// --- leaving

void HomeBlacksmithForgeEffect::OnNext() { tapState == BlacksmithTapState::Back ? ToBack() : ToSkip(); }

void HomeBlacksmithForgeEffect::ToSkip() {
    if (isResult || isSkip) return;
    isSkip = isEffectFinish = true;
    const engine::Action uncovered = engine::Bind(VisitOf(this), [this] {
        isSkip = false;
        StartResultEquipment();
        Later(staging.resultDelay, engine::Bind(this, [this] {
                  StartModelRotate();
                  ShowResult();
              }));
    });
    Fade().FadeOut(FadeTime,
                   engine::Bind(VisitOf(this),
                                [this, uncovered] {
                                    TriggerCamera(AnimTriggerToSkip);
                                    animator->SetTrigger(AnimTriggerToSkip);
                                    CancelCalls();
                                    RestSmiths();
                                    baseEquipment->Object()->SetActive(false);
                                    while (!effectHandleIds.empty()) StopEffectReqNo(effectHandleIds.begin()->first);
                                    Fade().FadeIn(FadeTime, uncovered);
                                }),
                   FadePatternType::Normal, FadeColorType::White);
}

void HomeBlacksmithForgeEffect::ToBack() {
    if (std::exchange(isBacked, true)) return;
    Fade().FadeOut(FadeTime, engine::Bind(VisitOf(this), [this] {
                       background->FinishMode();
                       background->ChangeCamera(HomeBaseBackground::ModelCameraType::Town, false);
                       StopEffectReqNo(staging.backLight);
                       StopEffectReqNo(BlackOut);
                       if (Leave()) Fade().FadeIn(FinishFadeTime);
                   }));
}

void HomeBlacksmithForgeEffect::Finish(SceneHome* homeScene) {
    CancelCalls();
    gains->Finish();
    equipModelCtrl->Finish();
    homeScene->FrontCanvasManager()->SetActiveUI(typeid(*this), false);
    homeScene->FxCamera()->SetEnabled(false);
    homeScene->SetActiveToModelCamera(false, 1, false);
    homeScene->EffectPlayer()->Stop();
    effectHandleIds.clear();
    CommonUI::Instance()->SetEffectMode(false);
}

// --- what the scenes are made of

void HomeBlacksmithForgeEffect::PlaySound(std::uint32_t reqNo, std::uint32_t thisId) {
    if (auto* player = GameSound::FindSoundPlayer(GameSound::PlayerType::Home)) player->Request(reqNo, thisId);
}

void HomeBlacksmithForgeEffect::PlayEffect(std::uint32_t reqNo, std::uint32_t thisId, const FxCoord& coord,
                                           std::uint32_t trigger) {
    Quon::FX::FxExpression expression;
    if (trigger != 0) expression.SetTrigger(trigger);
    AddEffectHandleReqNo(reqNo, home->EffectPlayer()->Play(reqNo, thisId, coord, &expression, nullptr));
}

void HomeBlacksmithForgeEffect::AddEffectHandleReqNo(std::uint32_t reqNo, std::uint32_t handle) {
    effectHandleIds[reqNo] = handle;
}
std::uint32_t HomeBlacksmithForgeEffect::GetEffectHandleReqNo(std::uint32_t reqNo) const {
    const auto handle = effectHandleIds.find(reqNo);
    return handle == effectHandleIds.end() ? 0 : handle->second;
}

void HomeBlacksmithForgeEffect::KickEffect(std::uint32_t reqNo, std::uint32_t trigger) {
    if (const std::uint32_t handle = GetEffectHandleReqNo(reqNo))
        home->EffectPlayer()->KickTriggerHandleID(handle, trigger);
}

void HomeBlacksmithForgeEffect::StopEffectReqNo(std::uint32_t reqNo) {
    if (const auto handle = effectHandleIds.extract(reqNo)) home->EffectPlayer()->StopHandleID(handle.mapped());
}

FxCoord HomeBlacksmithForgeEffect::OnScreen(float z, float scale) const {
    FxCoord coord = On(Object(), scale);
    coord.Position = {0, 0, z};
    coord.Rotation = engine::FromEuler(EffectReverse);
    return coord;
}

FxCoord HomeBlacksmithForgeEffect::On(engine::SceneObject* target, float scale) {
    return {.Scale = {scale, scale, scale}, .TracePosition = true, .TargetTrans = target};
}

void HomeBlacksmithForgeEffect::TriggerCamera(const char* name) {
    if (DemoCamera* camera = background->MayaCamera()) camera->CameraAnimator()->SetTrigger(name);
}
void HomeBlacksmithForgeEffect::NextCamera() { TriggerCamera(AnimTriggerToNext); }
void HomeBlacksmithForgeEffect::NextClip() { animator->SetTrigger(AnimTriggerToNext); }

void HomeBlacksmithForgeEffect::Later(double seconds, engine::Action action) {
    std::erase_if(calls, [](const engine::TweenHandle& call) { return !call.IsPlaying(); });
    calls.push_back(engine::After(seconds, std::move(action)));
}

void HomeBlacksmithForgeEffect::CancelCalls() {
    for (const engine::TweenHandle& call : std::exchange(calls, {})) engine::Stop(call);
}
