// What the crystals held: one piece as a model, or ten in a grid, where each that is new is shown as a model first.

#include "app/UserDataContainer.h"
#include "engine/Assets.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "framework/FXCamera.h"
#include "framework/FadeController.h"
#include "gameplay_common/EquipmentDetail.h"
#include "gameplay_common/EquipmentModelController.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/WearableMark.h"
#include "home/shop/draw/GachaEquipIcon.h"
#include "home/shop/draw/GachaObjects.h"
#include "home/shop/draw/GachaRequests.h"
#include "home/shop/draw/HomeGachaBackground.h"
#include "home/shop/draw/HomeGachaEffect.h"
#include "home/town/SceneHome.h"
#include "masterdata/Keywords.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/FrontCanvasManager.h"
#include "ui/Visit.h"

using Ostravins::IconCategory;
using Ostravins::OstravinsSystemUtil;

namespace {

constexpr int cellsPerRow = 5;
// Positions run right and down from the first cell, hence the negative y values.
constexpr engine::Vec2 firstCell{80, -80}, cellPitch{140, -180};
constexpr float markBelow = 62, smallCrystalScale = 0.04f, burstScale = 0.2f, backLightScale = 2, modelGrowTime = 0.3f;
constexpr float crystalInterval = 0.1f, cellInterval = 0.3f, cellDelay = 0.3f;
constexpr double titleDelay = 0.7, whiteFadeTime = 0.5;

/// How a rarity is celebrated. 0: not at all.
struct Celebration {
    // Played over the cell of a new piece before its model appears.
    std::uint32_t lightBurst;
    // Seconds that ToResult waits under the burst before it goes on to the model.
    float hold;
    // Three sounds in the order they are heard: with the burst, when the model is ready, and with
    // the rarity title. A font of 0 drops the title as well.
    std::uint32_t whiteOut, result, font;
    // Where the title starts again after it has run through, as a fraction of its length.
    float loopPoint;
    std::uint32_t backLight;
};
// The entries are static, so the reference stays valid for callbacks that run later.
const Celebration& CelebrationOf(std::uint8_t rarity) {
    namespace Fx = EffectReqNo;
    namespace Se = SoundReqNo;
    static constexpr Celebration r{
        Fx::LightBurstR, 1.0f, Se::WhiteOutR, Se::ResultR, Se::RarityFontR, 0.6f, Fx::BackLightR};
    static constexpr Celebration sr{
        Fx::LightBurstSR, 1.3f, Se::WhiteOutSR, Se::ResultSR, Se::RarityFontSR, 0.65f, Fx::BackLightSR};
    static constexpr Celebration ssr{
        Fx::LightBurstSSR, 2.5f, Se::WhiteOutSSR, Se::ResultSSR, Se::RarityFontSSR, 0.65f, Fx::BackLightSSR};
    // Other rarities borrow the burst and light of 3 but have neither result sound nor title.
    static constexpr Celebration other{Fx::LightBurstR, 1.0f, Se::WhiteOutR, 0, 0, 0, Fx::BackLightR};
    return rarity == 3 ? r : rarity == 4 ? sr : rarity == 5 ? ssr : other;
}

/// As it comes from a draw.
HomeGachaEffect::Equipment NewPiece(std::uint32_t id) { return {.iID = id, .eLV = 1, .syLV = 1, .coLV = 1}; }

}  // namespace

// --- animations over rare cells

void HomeGachaEffect::EquipIconData::SetAnim(engine::SceneObject* parent, engine::Vec3 position,
                                             const engine::Template& srAnimPrefab,
                                             const engine::Template& ssrAnimPrefab) {
    // The order fixes the meaning of the index: 0 is SR and 1 is SSR, as SetAnimSR and SetAnimSSR
    // expect.
    const engine::Template* prefabs[] = {&srAnimPrefab, &ssrAnimPrefab};
    for (std::size_t i = 0; i < anims.size(); ++i) {
        anims[i] = prefabs[i]->Make<ResultAnim>(parent);
        // The marks hang under a root of their own at the position of the cell, so that root and
        // the root of the cells must be moved together.
        anims[i]->Object()->SetLocalPosition(position - engine::Vec3{0, markBelow, 0});
        anims[i]->Object()->SetActive(false);
    }
}
void HomeGachaEffect::EquipIconData::SetAnimSR(bool isActive) { anims[0]->Object()->SetActive(isActive); }
void HomeGachaEffect::EquipIconData::SetAnimSSR(bool isActive) { anims[1]->Object()->SetActive(isActive); }

// --- setting up

void HomeGachaEffect::SetupResultPieces() {
    // Runs for each draw. Detail page, model controller and cells are made the first time and
    // reused, while everything that depends on the draw is set again.
    isResultTitleAnim = false;
    // -1 means that no cell carries the new mark yet.
    newIconCnt = -1;
    gainOrbs = GachaResult().sOrb;
    resultGainOrbRoot->SetActive(false);
    singleResultGainOrbRoot->SetActive(false);
    for (engine::Image* icon : {resultGainOrbImg.Get(), singleResultGainOrbImg.Get()})
        OstravinsSystemUtil::GetIcon(sceneHome, IconCategory::Orb, 0, icon->sprite, icon->material);
    if (!equipmentDetail) {
        equipmentDetail = EquipDetailPrefab()->Make<EquipmentDetail>(Object());
        equipmentDetail->Init();
        equipmentDetail->Object()->SetActive(false);
    }
    if (!equipModelCtrl) equipModelCtrl = EquipmentModelPrefab()->Make<EquipmentModelController>(modelRoot);
    modelRoot->SetActive(false);
    // Must come before the loop, which needs the cells and their marks to exist.
    if (gachaEquipIcons.empty()) MakeResultCells();
    for (std::size_t i = 0; i < gachaEquipIcons.size(); ++i) {
        gachaEquipIcons[i]->InitScale();
        equipIconAnims[i].SetAnimSR(false);
        equipIconAnims[i].SetAnimSSR(false);
        // There can be more cells than results. The marks of the spare ones are still switched off
        // above, but there is no row to fill them from.
        if (i >= equipDataList.size()) continue;
        const EquipList& row = equipDataList[i];
        // The ids and equipDataList run in parallel, one entry per result.
        const std::uint32_t id = GachaResult().iID[i];
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
        OstravinsSystemUtil::GetIcon(sceneHome, IconCategory::Weapon, id, sprite, material);
        gachaEquipIcons[i]->Setup(
            NewPiece(id), row.Rarity, static_cast<Ostravins::EquipmentType>(row.EquipType), sprite, material,
            sceneHome->EquipTypeIconScriptable(), engine::Bind(this, &HomeGachaEffect::ToEquipDetail));
    }
    // Handles of the last draw mean nothing for this one.
    resultCrystalHandle.fill(0);
    for (const auto& anim : uiAnims)
        if (anim) anim->Object()->SetActive(false);
}

// Makes CrystalMax cells whatever the size of the draw, so later draws can share them.
void HomeGachaEffect::MakeResultCells() {
    // The template itself must not show up among the results; each copy is switched on separately.
    resultIconPrefab->Object()->SetActive(false);
    for (int i = 0; i < CrystalMax; ++i) {
        engine::SceneObject* cell = engine::Instantiate(resultIconPrefab->Object(), resultIconParent);
        cell->SetActive(true);
        cell->Place().anchorMin = cell->Place().anchorMax = {0, 1};
        // Cell 7 has column 2 and row 1, which puts it at 80 + 2 * 140 = 360 and -80 - 180 = -260.
        cell->SetAnchoredPosition(firstCell + cellPitch * engine::Vec2{static_cast<float>(i % cellsPerRow),
                                                                       static_cast<float>(i / cellsPerRow)});
        gachaEquipIcons.emplace_back(cell->Get<GachaEquipIcon>())->SetObject();
        // Cells and marks are added in the same pass, so one index serves both.
        equipIconAnims.emplace_back().SetAnim(
            rareIconAnimRoot, cell->LocalPosition(), *SRareIconPrefab, *SSRareIconPrefab);
    }
    equipIconWidth = gachaEquipIcons.front()->Object()->Size().x;
    // Taken before RevealModel ever moves the cells, and LeaveModel puts them back here.
    cellsPlace = resultIconParent->LocalPosition();
}

// A result beyond the end of the list counts as not new.
bool HomeGachaEffect::IsNew(std::size_t result) const {
    return result < GachaResult().nu.size() && GachaResult().nu[result] == 1;
}

// Picks the display that fits the draw. With no orbs gained it stays hidden even when asked to
// show.
void HomeGachaEffect::ShowGainedOrbs(bool isActive) {
    engine::SceneObject* root = isSingleMode ? singleResultGainOrbRoot : resultGainOrbRoot;
    root->SetActive(isActive && gainOrbs != 0);
    (isSingleMode ? singleResultGainOrbText : resultGainOrbText)->SetText(MessageText("Msg_Gacha_10001500", gainOrbs));
}

// --- one result

void HomeGachaEffect::ShowSingleResult(Signal signal) {
    // The model is shown by a second state machine inside this state. FinishResult destroys it,
    // and that is the sign for Execute to end the outer one too.
    if (signal == Signal::Enter) {
        background->SetResultModelMode();
        // OpenNextCell, which otherwise moves the count past the piece on show, has no part in a
        // single draw, so the count is set by hand.
        crashCrystalCount = 1;
        resultMask->Object()->SetActive(true);
        sceneHome->FxCamera()->SetEnabled(true);
        subFsm = std::make_unique<Quon::FiniteStateMachine>();
        subFsm->Transition({this, &HomeGachaEffect::ToResult});
    } else if (signal == Signal::Execute) {
        subFsm ? subFsm->UpdateLogic() : fsm.Transition(nullptr);
    }
}

// --- ten results

void HomeGachaEffect::ShowResultCrystal(Signal signal) {
    // Fades in, lets the title play and then puts one small crystal on each cell. The crystals are
    // opened in ShowContinueResult.
    if (signal == Signal::Enter) {
        CommonUI::Instance()->FadeCtrl()->FadeIn(0.5f);
        resultMask->Object()->SetActive(true);
        sceneHome->FxCamera()->SetEnabled(true);
        background->SetResultModelMode();
        onFinishedTime = 0.5f;
        background->SetResultCrystalOutSideMode(false);
        crashCrystalCount = 0;
        // The flag holds back the crystals until the title is done. The callback removes itself,
        // so that later replays of the title do not call it.
        Anim(GachaUIAnim::ResultTitle)->SetFinishCallback(engine::Bind(this, [this] {
            isResultTitleAnim = true;
            Anim(GachaUIAnim::ResultTitle)->SetFinishCallback(nullptr);
        }));
        flight = engine::After(
            titleDelay,
            engine::Bind(this,
                         [this] {
                             StartAnim(GachaUIAnim::ResultTitle);
                             PlaySound(SoundReqNo::ResultFont);
                         }),
            true);
    } else if (signal == Signal::Execute) {
        // Tested before the count is used as an index, which keeps the lines below within the
        // list.
        if (crashCrystalCount >= resultCrystalNum) {
            fsm.Transition({this, &HomeGachaEffect::ShowContinueResult});
            return;
        }
        onFinishedTime -= engine::Clock::Get().DeltaSeconds();
        // Both conditions must hold. The time runs on during the title, so the first crystal comes
        // at once if the title took longer than the wait.
        if (onFinishedTime > 0 || !isResultTitleAnim) return;
        const auto at = static_cast<std::size_t>(crashCrystalCount);
        // OpenNextCell shatters the crystal through this handle.
        resultCrystalHandle[at] = effects->Play(
            GetCrystalEffectId(equipDataList[at].Rarity), static_cast<std::uint32_t>(at), gachaEquipIcons[at]->Object(),
            {0, 0, 0}, engine::NoRotation, {smallCrystalScale, smallCrystalScale, smallCrystalScale}, true, false,
            true);
        PlaySound(SoundReqNo::CrystalAppear10, crashCrystalCount);
        ++crashCrystalCount;
        onFinishedTime = crystalInterval;
    }
}

// Opens the cells in turn. While a model is on show subFsm exists, so only that machine is updated
// and the grid stands still.
void HomeGachaEffect::ShowContinueResult(Signal signal) {
    if (signal == Signal::Enter) {
        // Starts over, now counting opened cells. The time left from the last crystal is kept, so
        // the first cell opens about 0.1 seconds later.
        crashCrystalCount = 0;
    } else if (signal == Signal::Execute) {
        if (subFsm) {
            subFsm->UpdateLogic();
        } else if (crashCrystalCount >= resultCrystalNum) {
            // The cells can be pressed only when all are open, so no detail page can cut into the
            // sequence.
            for (const auto& cell : gachaEquipIcons) cell->SetButtonEnable(true);
            ShowGainedOrbs(true);
            okBtn->Object()->SetActive(true);
            fsm.Transition(nullptr);
        } else if ((onFinishedTime -= engine::Clock::Get().DeltaSeconds()) <= 0) {
            OpenNextCell();
        }
    }
}

// A piece already owned is uncovered at once. A new one goes through ToResult first, and
// LeaveModel uncovers its cell afterwards.
void HomeGachaEffect::OpenNextCell() {
    const auto at = static_cast<std::size_t>(crashCrystalCount);
    GachaEquipIcon* cell = gachaEquipIcons[at];
    PlaySound(SoundReqNo::SmallCrystalBreak, crashCrystalCount);
    effects->KickTriggerHandleID(resultCrystalHandle[at], EffectTrigger::Crash);
    const bool isNew = IsNew(at);
    if (isNew) {
        subFsm = std::make_unique<Quon::FiniteStateMachine>();
        subFsm->Transition({this, &HomeGachaEffect::ToResult});
    } else {
        cell->SetMask(false);
        cell->SetAlpha(1);
    }
    // The index is captured by value because the count has moved on by the time the cell has
    // grown. Only rarities 4 and 5 get a mark.
    engine::Play(engine::Scale(cell->Object(), {1, 1, 1}, isNew ? 0.5 : 0.1)
                     .Delay(cellDelay)
                     .OnComplete(engine::Bind(this, [this, at] {
                         if (at >= equipDataList.size()) return;  // the player has left
                         equipIconAnims[at].SetAnimSR(equipDataList[at].Rarity == 4);
                         equipIconAnims[at].SetAnimSSR(equipDataList[at].Rarity == 5);
                     })));
    // Raised last, because ToResult enters with the old count as the index of this piece and the
    // steps after that expect the new one.
    ++crashCrystalCount;
    onFinishedTime = cellInterval;
}

// --- a result as a model. While it enters, the result is the one that comes next; afterwards the one before that.

void HomeGachaEffect::ToResult(Signal signal) {
    // Enter prepares the white, Execute waits and then reveals the model, and the remaining
    // signal, sent when FinishResult ends the machine, tidies up.
    if (signal == Signal::Enter) {
        // In a draw of ten the burst has to pass before isSetting is raised. A single draw starts
        // with isSetting, so its first Execute goes straight to the model.
        isFinishFadeSub = !isSingleMode;
        isSetting = isSingleMode;
        onFinishedTimeSub = 0;
        // A single draw arrives with the screen already covered, so it fades in and needs no
        // burst.
        if (isSingleMode) {
            CommonUI::Instance()->FadeCtrl()->FadeIn(0.5f);
            ShowGainedOrbs(true);
            return;
        }
        const auto at = static_cast<std::size_t>(crashCrystalCount);
        const Celebration& celebration = CelebrationOf(equipDataList[at].Rarity);
        onFinishedTimeSub = celebration.hold;
        lightBurstEffectHandle =
            effects->Play(celebration.lightBurst, 0, gachaEquipIcons[at]->Object(), -engine::Forward,
                          engine::FromEuler({0, 180, 0}), {burstScale, burstScale, burstScale}, true, false, false);
        PlaySound(celebration.whiteOut);
    } else if (signal == Signal::Execute) {
        onFinishedTimeSub -= engine::Clock::Get().DeltaSeconds();
        if (onFinishedTimeSub > 0) return;
        // Each exchange clears its flag as it reads it, so either step happens once. For ten, one
        // Execute ends the wait and the next reveals the model.
        if (std::exchange(isFinishFadeSub, false)) isSetting = true;
        else if (std::exchange(isSetting, false)) RevealModel();
    } else {
        LeaveModel();
    }
}

// Clears the stage for the model. Input is locked until OnModelReady, because the setup reports
// back through a callback.
void HomeGachaEffect::RevealModel() {
    StopEffect(isSingleMode ? fadeEffectHandle : lightBurstEffectHandle);
    background->SetResultCrystalOutSideMode(true);
    // A full screen width plus one cell, so that no part of a cell is left in view.
    const float aside = sceneHome->MainUiRoot()->Size().x + equipIconWidth;
    for (engine::SceneObject* cells : {rareIconAnimRoot.Get(), resultIconParent.Get()})
        cells->SetLocalPosition({aside, 0, 0});
    Anim(GachaUIAnim::ResultTitle)->Object()->SetActive(false);
    modelRoot->SetActive(true);
    sceneHome->SetActiveToModelCamera(true, 1, false);
    modelLock = InputMask::Lock(InputMask::LockType::NoneImage, VisitOf(this));
    equipModelCtrl->Setup(*sceneHome->TableContainer(), equipDataList[ShownResult()], 0, false,
                          engine::Bind(this, &HomeGachaEffect::OnModelReady), false);
}

void HomeGachaEffect::OnModelReady() {
    // Released before the test below, since an early return would otherwise leave input locked.
    modelLock.Release();
    // The display may have been ended while the model was being prepared. The same is asked again
    // after the model has grown.
    if (!subFsm) return;
    const EquipList& row = equipDataList[ShownResult()];
    SetName(row);
    ResultModelSoundPlay(row.Rarity);
    // The rarity is copied into the callback, which runs after the local row reference is gone.
    equipModelCtrl->SetScaleCustomAction(
        modelGrowTime, engine::Bind(this, [this, rarity = row.Rarity] {
            if (!subFsm) return;
            PlayRareAnimation(rarity);
            equipModelCtrl->SetAutoRotate(true);
            lightEffectHandle = effects->Play(
                CelebrationOf(rarity).backLight, 0, modelRoot, -engine::Forward, engine::FromEuler({0, 180, 0}),
                {backLightScale, backLightScale, backLightScale}, true, false, false);
            // The button works only from here on, so the model cannot be dismissed while it grows.
            // For a single piece it leads to the detail page, for ten back to the grid.
            bgButton->Object()->SetActive(true);
            currentButtonState = isSingleMode ? ButtonState::SingleGachaEquipDetail : ButtonState::BackResult;
        }));
}

// Takes back what RevealModel and OnModelReady put on the screen. For ten it also uncovers the
// cell of the piece just shown.
void HomeGachaEffect::LeaveModel() {
    background->SetResultCrystalOutSideMode(false);
    rareIconAnimRoot->SetLocalPosition(cellsPlace);
    resultIconParent->SetLocalPosition(cellsPlace);
    modelRoot->SetActive(false);
    sceneHome->SetActiveToModelCamera(false, 1, false);
    equipModelCtrl->Finish();
    if (!isSingleMode) {
        StartAnim(GachaUIAnim::ResultTitle);
        // A title that has already run through is skipped to its end instead of being played
        // again.
        isResultTitleAnim ? Anim(GachaUIAnim::ResultTitle)->Skip() : PlaySound(SoundReqNo::ResultFont);
        GachaEquipIcon* cell = gachaEquipIcons[ShownResult()];
        cell->SetMask(false);
        cell->SetAlpha(1);
        // The first new mark starts at time 0 and later ones take over its time, so they all move
        // in step. If cell 2 was the first, cell 6 copies the time of cell 2.
        cell->SetNewIcon(
            true, newIconCnt < 0 ? 0 : gachaEquipIcons[static_cast<std::size_t>(newIconCnt)]->GetNewIconAnimTime());
        if (newIconCnt < 0) newIconCnt = static_cast<int>(ShownResult());
    }
    // All three are switched off, so the rarity shown need not be remembered.
    for (const GachaUIAnim title : {GachaUIAnim::Rare, GachaUIAnim::SRare, GachaUIAnim::SSRare})
        Anim(title)->Object()->SetActive(false);
    nameText->Object()->SetActive(false);
    wearable->Object()->SetActive(false);
    StopEffect(lightEffectHandle);
}

// The empty transition makes ToResult leave and run LeaveModel, so it must come before the machine
// is destroyed. The null pointer then tells the outer state to go on.
void HomeGachaEffect::FinishResult() {
    if (!subFsm) return;
    subFsm->Transition(nullptr);
    subFsm = nullptr;
}

void HomeGachaEffect::SetName(const EquipList& row) {
    using Ostravins::DataCategory;
    using Ostravins::EquipGroup;
    const auto group = static_cast<EquipGroup>(row.EquipGroup);
    // Whatever is neither accessory nor armor is looked up as a weapon.
    nameText->SetText(OstravinsSystemUtil::GetDataName(
        *sceneHome->TableContainer(),
        group == EquipGroup::Accessory ? DataCategory::Accessory
        : group == EquipGroup::Armor   ? DataCategory::Armor
                                       : DataCategory::Weapon,
        row.NameMsgId, Ostravins::MsgAttribute::None));
    nameText->Object()->SetActive(true);
    wearable->Show(*sceneHome->TableContainer(), row);
    wearable->Object()->SetActive(true);
}

// Plays the title for rarities 3 to 5. The test for 0 returns for all others, so the last choice
// below can only mean 5.
void HomeGachaEffect::PlayRareAnimation(std::uint8_t rarity) {
    const Celebration& celebration = CelebrationOf(rarity);
    if (celebration.font == 0) return;
    const GachaUIAnim title = rarity == 3 ? GachaUIAnim::Rare : rarity == 4 ? GachaUIAnim::SRare : GachaUIAnim::SSRare;
    PlaySound(celebration.font);
    StartAnim(title);
    // When the title ends it starts again from loopPoint; at 0.65 only its last 35 percent
    // repeats.
    Anim(title)->SetFinishCallback(engine::Bind(this, [anim = Anim(title), loopPoint = celebration.loopPoint] {
        anim->StartAnimNomarizedTime(loopPoint, false);
    }));
}

void HomeGachaEffect::ResultModelSoundPlay(std::uint8_t rarity) {
    if (const std::uint32_t sound = CelebrationOf(rarity).result; sound != 0) PlaySound(sound);
}

// --- ways on

void HomeGachaEffect::ToGachaResult() {
    // Plays a white effect in front of the UI and ends the model display half a second later,
    // behind it.
    FrontCanvasManager* front = sceneHome->FrontCanvasManager();
    front->SetFrontFxCameraEnable(true);
    // An effect still held by this handle has to end before the handle is overwritten.
    StopEffect(fadeEffectHandle);
    fadeEffectHandle = effects->Play(
        EffectReqNo::ResultWhiteFade, 0, frontUI, {0, 0, 100}, engine::FromEuler({0, 180, 0}), true, false, false);
    flash = engine::After(
        whiteFadeTime,
        engine::Bind(this,
                     [this] {
                         sceneHome->FrontCanvasManager()->SetFrontFxCameraEnable(false);
                         // Clearing the state in the same step makes a second timer find None and
                         // leave the results alone.
                         if (std::exchange(currentButtonState, ButtonState::None) != ButtonState::None) FinishResult();
                         StopEffect(fadeEffectHandle);
                     }),
        true);
}

// Runs the action while the screen is covered and input is locked. The lock is released only after
// the screen has come back, so nothing can be pressed halfway.
void HomeGachaEffect::BehindFade(float duration, engine::Action action) {
    lock = InputMask::Lock(InputMask::LockType::NoneImage, VisitOf(this));
    CommonUI::Instance()->FadeCtrl()->FadeOut(
        duration, engine::Bind(VisitOf(this), [this, duration, action] {
            action();
            CommonUI::Instance()->FadeCtrl()->FadeIn(duration, engine::Bind(VisitOf(this), [this] { lock.Release(); }));
        }));
}

// The caller must already have covered the screen. The callback says where the page returns to:
// the gacha home for a single piece, the grid for ten.
void HomeGachaEffect::ShowDetailPage(const Equipment& equipment, engine::Action back) {
    sceneHome->SetActiveToModelCamera(true, 1, false);
    equipmentDetail->Setup(sceneHome, equipment, nullptr, true);
    equipmentDetail->IsBackground(true);
    equipmentDetail->IsLockButton(false);
    equipmentDetail->SetReturnCallback(std::move(back), true);
}

void HomeGachaEffect::ToSingleGachaEquipDetail() {
    currentButtonState = ButtonState::BackGacha;
    BehindFade(0.5f, engine::Bind(this, [this] {
                   // Must come first: it runs LeaveModel, which turns the model camera off, and
                   // ShowDetailPage turns it on again.
                   FinishResult();
                   ShowDetailPage(NewPiece(GachaResult().iID[0]), engine::Bind(this, &HomeGachaEffect::ToGachaHome));
               }));
}

void HomeGachaEffect::ToEquipDetail(const Equipment& equipment) {
    // The piece is captured by value, as the reference may be gone when the fade ends.
    BehindFade(0.5f, engine::Bind(this, [this, equipment] {
                   Anim(GachaUIAnim::ResultTitle)->Object()->SetActive(false);
                   okBtn->Object()->SetActive(false);
                   ShowGainedOrbs(false);
                   ShowDetailPage(equipment, engine::Bind(this, &HomeGachaEffect::LeaveEquipDetail));
               }));
}

// The reverse of ToEquipDetail. The title is skipped to its end, since it has been seen before.
void HomeGachaEffect::LeaveEquipDetail() {
    BehindFade(0.5f, engine::Bind(this, [this] {
                   StartAnim(GachaUIAnim::ResultTitle);
                   Anim(GachaUIAnim::ResultTitle)->Skip();
                   okBtn->Object()->SetActive(true);
                   ShowGainedOrbs(true);
                   sceneHome->SetActiveToModelCamera(false, 1, false);
                   equipmentDetail->Finish();
               }));
}

// Ends the whole display behind a fade of one second and gives the screen back to the home scene.
void HomeGachaEffect::ToGachaHome() {
    currentButtonState = ButtonState::None;
    sceneHome->FxCamera()->SetEnabled(false);
    lock = InputMask::Lock(InputMask::LockType::NoneImage, VisitOf(this));
    CommonUI* common = CommonUI::Instance();
    common->FadeCtrl()->FadeOut(
        1, engine::Bind(VisitOf(this), [this, common] {
            fsm.Transition(nullptr);
            // During the tutorial this method neither resets the background nor fades in. It
            // releases the lock, reports the end of the effect and leaves the rest to the
            // tutorial.
            if (UserDataContainer::Instance()->IsTutorialSequencing()) {
                lock.Release();
                TutorialManager::Instance()->OnLogicEvent(
                    Ostravins::Master::TutorialHomeSequenceWaitTypeEnumerate::FinishGachaEffect);
                return;
            }
            common->SetEffectMode(false);
            // The scene is put back before the fade in, while the change cannot be seen.
            background->Reset();
            SceneHome* home = sceneHome;
            home->ReturnUILevel();
            home->SetActiveToModelCamera(false, 1, false);
            lock.Release();
            common->FadeCtrl()->FadeIn(1);
        }));
}
