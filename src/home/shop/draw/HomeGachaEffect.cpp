// The stage is set; what a tap does; the way in and out. The draw itself stands in _Draw, what comes of it in _Results.

#include "home/shop/draw/HomeGachaEffect.h"

#include "app/AppDelegator.h"
#include "app/HWProperty.h"
#include "battle/players/AvatarUtil.h"
#include "engine/Assets.h"
#include "framework/CRC32.h"
#include "gameplay_common/EquipmentDetail.h"
#include "gameplay_common/EquipmentModelController.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/WearableMark.h"
#include "home/shop/draw/GachaEquipIcon.h"
#include "home/shop/draw/GachaObjects.h"
#include "home/shop/draw/GachaRequests.h"
#include "home/shop/draw/HomeGachaBackground.h"
#include "home/town/HomeCommonUI.h"
#include "home/town/HomeUIGachaGroup.h"
#include "home/town/SceneHome.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/FrontCanvasManager.h"

REGISTER_TEMPLATE("UI/Home/HomeGachaEffect", HomeGachaEffect)
REGISTER_TEMPLATE("UI/GachaPullObjectAnim", TitleAnim)
REGISTER_TEMPLATE("UI/GachaResultTitleAnim", TitleAnim)
REGISTER_TEMPLATE("UI/GachaRareFontAnim", TitleAnim)
REGISTER_TEMPLATE("UI/GachaSRareFontAnim", TitleAnim)
REGISTER_TEMPLATE("UI/GachaSRareEffectIconAnim", TitleAnim)
REGISTER_TEMPLATE("UI/GachaSSRareFontAnim", TitleAnim)
REGISTER_TEMPLATE("UI/GachaSSRareEffectIconAnim", TitleAnim)

using Ostravins::GachaNpcExpectationType;
using Ostravins::OstravinsSystemUtil;

namespace {
constexpr const char* GachaEffectUiName = "GachaEffectUI";
constexpr const char *EquipDetailResourceName = "UI/EquipmentDetail", *EquipmentModelResourceName = "UI/EquipmentModel";
/// By GachaUIAnim.
constexpr const char* animNames[] = {
    "UI/GachaPullFontAnim",  "UI/GachaPullObjectAnim",      "UI/GachaResultTitleAnim", "UI/GachaRareFontAnim",
    "UI/GachaSRareFontAnim", "UI/GachaSRareEffectIconAnim", "UI/GachaSSRareFontAnim",  "UI/GachaSSRareEffectIconAnim"};
}  // namespace

void HomeGachaEffect::SetUIAnimObject(const AnimTemplates& animTemplates) {
    if (uiAnims.front()) return;
    engine::SceneObject* parents[] = {
        pullFontRoot, pullObjRoot, resultTitleRoot, rarityAnimRoot, rarityAnimRoot, nullptr, rarityAnimRoot, nullptr};
    for (std::size_t i = 0; i < uiAnims.size(); ++i) {
        if (!parents[i]) continue;
        uiAnims[i] = animTemplates[i]->Make<ResultAnim>(parents[i]);
        uiAnims[i]->Object()->SetActive(false);
    }
    pullFontAnim = static_cast<GachaPullFontAnim*>(Anim(GachaUIAnim::PullFont));
    pullFontAnim->SetSeCallback(engine::Bind(this, &HomeGachaEffect::OnPullFontAnimSE));
    SRareIconPrefab = animTemplates[static_cast<std::size_t>(GachaUIAnim::SRareIcon)];
    SSRareIconPrefab = animTemplates[static_cast<std::size_t>(GachaUIAnim::SSRareIcon)];
}

void HomeGachaEffect::Init(SceneHome* home) {
    Object()->SetActive(true);
    SetHeaderProfileActive();
    sceneHome = home;
    effects = home->EffectPlayer();
    sndHomePlayer = Ostravins::GameSound::FindSoundPlayer(Ostravins::GameSound::PlayerType::Home);
    isOnceReleased = false;
    chances.ResetSeed(OstravinsSharedUtil::GetRandSeed());  // one for all rolls: two of the same moment are alike
    SetupStage();
    CommonUI::Instance()->SetEffectMode(true);
    home->HomeUIObject()->SetFooterActive(false);
    bgButton->Setup(engine::Bind(this, &HomeGachaEffect::OnTapBgButton));
    okBtn->Object()->SetActive(false);
    okBtn->SetButtonText(MessageText("Msg_Public_10000100"));
    okBtn->Setup(engine::Bind(this, &HomeGachaEffect::ToGachaHome));
    SetupResults();
    SetupResultPieces();
    PlanPromotion();
    SetNpc(false);
    foregroundCrystalIndex = crashCrystalCount = 0;
    nameText->Object()->SetActive(false);
    wearable->Object()->SetActive(false);
    subFsm = nullptr;
    resultMask->Object()->SetActive(false);
    bgButton->Object()->SetActive(false);
    arrowDrag->Object()->SetActive(true);
    currentButtonState = ButtonState::None;
    FrontCanvasManager* front = home->FrontCanvasManager();
    front->SetFrontUI(typeid(HomeGachaEffect), frontUI, GachaEffectUiName);
    front->SetActiveUI(typeid(HomeGachaEffect), true);
    front->SetFrontFxCameraEnable(false);
    fsm.Transition({this, &HomeGachaEffect::StartLogic});
}

void HomeGachaEffect::SetupStage() {
    background = sceneHome->GetUIManager()->GetBackground<HomeGachaBackground>();
    npcEffectHandles.assign(background->GachaNpcs().size(), 0);
    if (const auto* place = sceneHome->GetUIManager()->GetCurGroup<HomeUIGachaGroup>()) {
        waterfallAnimator = place->GetWaterfallAnimator();
        cloudAnimator = place->GetCloudAnimator();
    }
    background->BowAnims()->Play("Anm_obj_0220_10");
    background->ArrowAnims()->Object()->SetActive(true);
    background->ArrowAnims()->Play("Anm_obj_0230_10");
}

void HomeGachaEffect::SetupResults() {
    const auto& drawn = GachaResult().iID;
    isSingleMode = drawn.size() == 1;
    resultCrystalNum = std::min(static_cast<int>(drawn.size()), CrystalMax);
    activeCrystalNum = std::min(resultCrystalNum, CrystalNum);
    equipDataList.clear();
    maxRarity = 3;
    for (int i = 0; i < resultCrystalNum; ++i) {
        EquipList& row = equipDataList.emplace_back();
        // A piece that this client doesn't know yet is shown as an ordinary one.
        if (!sceneHome->TableContainer()->GetEquipment(drawn[static_cast<std::size_t>(i)], row)) row.Rarity = 3;
        maxRarity = std::max(maxRarity, row.Rarity);
    }
    background->IsCrystalActive(true);
    for (int i = 0; i < CrystalNum; ++i) {
        GachaCrystalObject* crystal = background->CrystalObjects().at(static_cast<std::size_t>(i));
        i < activeCrystalNum ? crystal->Init(i + 1) : crystal->SetOutSideMode();
    }
}

/// 1 to 100.
int HomeGachaEffect::Percent() { return chances.RandRange(1, 101); }

void HomeGachaEffect::PlanPromotion() {
    pCrystalRarity = 3;
    isPromotionMode = false;
    if (!isSingleMode) return;
    const int luck = Percent();
    if (maxRarity == 4) pCrystalRarity = luck <= 40 ? 3 : 4;
    if (maxRarity == 5) pCrystalRarity = luck == 1 ? 3 : luck <= 41 ? 4 : 5;
    isPromotionMode = pCrystalRarity < maxRarity;
}

void HomeGachaEffect::SetNpc(bool isTypeInitialize) {
    if (!isTypeInitialize) {
        npcType = GachaNpcExpectationType::Normal;
        if (isSingleMode && maxRarity == 5 && pCrystalRarity == 5) {
            npcType = GachaNpcExpectationType::Extreme;
        } else {
            const int luck = Percent();
            if (maxRarity == 4 && luck <= 60) npcType = GachaNpcExpectationType::Rare;
            if (maxRarity == 5 && luck <= 52)
                npcType = luck <= 3 ? GachaNpcExpectationType::Extreme : GachaNpcExpectationType::Rare;
        }
    }
    background->SetNpc(npcType);
    background->SetNpcPlayAnimation(1);
}

void HomeGachaEffect::UpdateLogic() {
    fsm.UpdateLogic();
    if (!sceneHome) return;  // the player has left
    if (equipmentDetail->Object()->IsActive()) equipmentDetail->UpdateLogic();
    if (equipModelCtrl->Object()->IsActive()) equipModelCtrl->UpdateLogic();
    sceneHome->FrontCanvasManager()->SetTransform(typeid(HomeGachaEffect), GachaEffectUiName, Object());
}

void HomeGachaEffect::Finish(SceneHome* home) {
    fsm = Quon::FiniteStateMachine();
    subFsm = nullptr;
    engine::Stop(flight);
    engine::Stop(flash);
    if (background) {
        background->GachaCamera()->EndSlowLogic();
        for (const auto& npc : background->GachaNpcs()) npc->HideNpcObject();  // the place stays for the next page
    }
    if (equipModelCtrl) equipModelCtrl->Finish();
    if (equipmentDetail) equipmentDetail->Finish();
    home->FrontCanvasManager()->SetActiveUI(typeid(HomeGachaEffect), false);
    if (effects) effects->Stop();
    equipDataList.clear();
    if (AppDelegator::Instance()->HWPropertyInstance()->IsLowMemory()) AvatarUtil::ForceUnloadAvatarAssetBundles();
    sceneHome = nullptr;
    Object()->SetActive(false);
}

// --- taps

void HomeGachaEffect::OnTapBgButton() {
    switch (currentButtonState) {
        case ButtonState::None: break;
        case ButtonState::Skip: return ToSkip();
        case ButtonState::BackResult: return ToGachaResult();
        case ButtonState::SingleGachaEquipDetail: return ToSingleGachaEquipDetail();
        case ButtonState::BackGacha: return ToGachaHome();
    }
}

void HomeGachaEffect::OnBackKey() {
    const bool isAmongTen = !isSingleMode && equipmentDetail->Object()->IsActive();
    if (isAmongTen && !lock.IsHeld()) return LeaveEquipDetail();
    if (bgButton->Object()->IsActive()) OnTapBgButton();
}

// --- small things

bool HomeGachaEffect::IsFinishedCurrentAnimation(const engine::Animator& animator, float finishLength) {
    return animator.NormalizedTime() >= finishLength;
}

std::uint32_t HomeGachaEffect::GetCrystalEffectId(std::uint32_t rarity) {
    return rarity == 4   ? EffectReqNo::SmallCrystalSR
           : rarity == 5 ? EffectReqNo::SmallCrystalSSR
                         : EffectReqNo::SmallCrystalR;
}

GachaCrystalObject* HomeGachaEffect::FrontCrystal() const {
    return background->CrystalObjects().at(static_cast<std::size_t>(foregroundCrystalIndex));
}

void HomeGachaEffect::PlaySound(std::uint32_t reqNo, int owner) {
    if (sndHomePlayer) sndHomePlayer->Request(reqNo, static_cast<std::uint32_t>(owner));
}

void HomeGachaEffect::FadeSound(std::uint32_t reqNo, float duration) {
    if (sndHomePlayer) sndHomePlayer->FadeOut(reqNo, 0, duration);
}

void HomeGachaEffect::StopEffect(std::uint32_t& handle) { effects->StopHandleID(std::exchange(handle, 0)); }

void HomeGachaEffect::StartAnim(GachaUIAnim anim) {
    Anim(anim)->Object()->SetActive(true);
    Anim(anim)->StartAnim(false);
}

void HomeGachaEffect::OnPullFontAnimSE() { PlaySound(SoundReqNo::PullFont); }

// --- its controller

HomeGachaEffectCtrl::HomeGachaEffectCtrl()
    : HomeScreenCtrl({.Place = GroupType::Gacha, .MainUI = "HomeGachaEffect", .HasReturn = false, .Templates = [] {
                          std::vector<std::string> names{EquipDetailResourceName, EquipmentModelResourceName};
                          names.insert(names.end(), std::begin(animNames), std::end(animNames));
                          return names;
                      }()}) {}

void HomeGachaEffectCtrl::HandOver(HomeGachaEffect& ui) {
    ui.SetGachaResult(GachaResult());
    ui.SetEquipDetailPrefab(Template(EquipDetailResourceName));
    ui.SetEquipmentModelPrefab(Template(EquipmentModelResourceName));
    HomeGachaEffect::AnimTemplates anims;
    std::ranges::transform(animNames, anims.begin(), [this](const char* name) { return Template(name); });
    ui.SetUIAnimObject(anims);
}

void HomeGachaEffectCtrl::OnBackKey() {
    if (mainUI) MainUI()->OnBackKey();
}
