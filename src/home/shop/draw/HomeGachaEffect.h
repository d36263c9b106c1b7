#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Tween.h"
#include "framework/StateMachine.h"
#include "gameplay_common/OstravinsXorShift.h"
#include "home/town/HomeScreenCtrl.h"
#include "masterdata/ItemRows.h"
#include "ui/InputMask.h"
#include "webapi/PlayerRecords.h"
#include "webapi/ResultRecords.h"

class EquipmentDetail;
class EquipmentModelController;
class FlipButton;
class GachaArrowDrag;
class GachaCrystalObject;
class GachaEquipIcon;
class GachaPullFontAnim;
class HomeGachaBackground;
class ResultAnim;
class WearableMark;
namespace engine {
class Animator;
}
namespace Ostravins {
class GameEffectPlayer;
class GameSoundPlayer;
enum class GachaNpcExpectationType : int;
}  // namespace Ostravins

/// A draw on the stage: the player pulls the bow, the arrow breaks the crystals, and what they held is shown. One that
/// is drawn alone may come back better before it breaks.
class HomeGachaEffect : public HomeBaseUI {
public:
    /// What a tap, or the back key, does.
    enum class ButtonState : int { None, Skip, BackResult, SingleGachaEquipDetail, BackGacha };
    enum class GachaUIAnim : int { PullFont, PullObj, ResultTitle, Rare, SRare, SRareIcon, SSRare, SSRareIcon, All };
    using Result = Ostravins::WebApi::Container::GachaResult;
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using AnimTemplates = std::array<std::shared_ptr<engine::Template>, static_cast<std::size_t>(GachaUIAnim::All)>;

    void SetUIAnimObject(const AnimTemplates& animTemplates);
    void Init(SceneHome* home) override;
    void UpdateLogic() override;
    void Finish(SceneHome* home) override;
    void OnTapBgButton();
    void OnBackKey();
    void OnPullFontAnimSE();
    void ToSkip();
    static bool IsFinishedCurrentAnimation(const engine::Animator& animator, float finishLength);
    static std::uint32_t GetCrystalEffectId(std::uint32_t rarity);

    // --- the results
    void ToGachaResult();
    void ToSingleGachaEquipDetail();
    void ToGachaHome();
    void ToEquipDetail(const Equipment& equipment);
    void LeaveEquipDetail();
    void FinishResult();

    PROPERTY(Result, GachaResult)
    PROPERTY(std::shared_ptr<engine::Template>, EquipDetailPrefab)
    PROPERTY(std::shared_ptr<engine::Template>, EquipmentModelPrefab)

private:
    using Signal = Quon::FiniteStateMachine::Signal;
    using EquipList = Ostravins::Master::EquipList;
    static constexpr int CrystalNum = 3, CrystalMax = 10;
    /// The animations over a cell with something rare.
    struct EquipIconData {
        std::array<engine::Ref<ResultAnim>, 2> anims;
        void SetAnim(engine::SceneObject* parent, engine::Vec3 position, const engine::Template& srAnimPrefab,
                     const engine::Template& ssrAnimPrefab);
        void SetAnimSR(bool isActive);
        void SetAnimSSR(bool isActive);
    };

    // --- setting up
    void SetupStage();
    void SetupResults();
    int Percent();
    void PlanPromotion();
    void SetNpc(bool isTypeInitialize);
    void SetupResultPieces();
    void MakeResultCells();

    // --- the draw: states
    void StartLogic(Signal signal);
    void WaitKeyLogic(Signal signal);
    void FireLogic(Signal signal);
    void PromotionLogic(Signal signal);
    void ContinueCrashLogic(Signal signal);
    void FinishCrashLogic(Signal signal);
    // --- their steps
    void FollowPull();
    void HoldDrawing(float pulled);
    void Release();
    void Fly();
    void ComeBackBetter();
    void CrashCrystal();
    void SlowForRarity(std::uint32_t rarity);
    void PlayArrowEffect();
    void StopFlight();
    void StopNpcEffects();
    void ShowPullPrompt(bool isActive);

    // --- the results: states
    void ShowSingleResult(Signal signal);
    void ShowResultCrystal(Signal signal);
    void ShowContinueResult(Signal signal);
    void ToResult(Signal signal);
    // --- their steps
    void OpenNextCell();
    void RevealModel();
    void OnModelReady();
    void LeaveModel();
    void SetName(const EquipList& row);
    void PlayRareAnimation(std::uint8_t rarity);
    void ResultModelSoundPlay(std::uint8_t rarity);
    void ShowDetailPage(const Equipment& equipment, engine::Action back);
    void ShowGainedOrbs(bool isActive);

    ResultAnim* Anim(GachaUIAnim anim) const { return uiAnims[static_cast<std::size_t>(anim)]; }
    void StartAnim(GachaUIAnim anim);
    std::size_t ShownResult() const { return static_cast<std::size_t>(crashCrystalCount - 1); }
    bool IsNew(std::size_t result) const;
    GachaCrystalObject* FrontCrystal() const;
    void PlaySound(std::uint32_t reqNo, int owner = 0);
    void FadeSound(std::uint32_t reqNo, float duration);
    void StopEffect(std::uint32_t& handle);
    /// Covers the screen, acts, and clears it; the player can do nothing meanwhile.
    void BehindFade(float duration, engine::Action action);

    PART(engine::Image, resultMask);
    PART(GachaArrowDrag, arrowDrag);
    PART(FlipButton, bgButton);
    PART(FlipButton, okBtn);
    PART(engine::SceneObject, frontUI);
    PART(engine::SceneObject, pullFontRoot);
    PART(engine::SceneObject, pullObjRoot);
    PART(engine::SceneObject, resultTitleRoot);
    PART(engine::SceneObject, rarityAnimRoot);
    PART(engine::SceneObject, resultIconParent);
    PART(GachaEquipIcon, resultIconPrefab);
    PART(engine::SceneObject, rareIconAnimRoot);
    PART(engine::SceneObject, modelRoot);
    PART(engine::Text, nameText);
    PART(WearableMark, wearable);
    PART(engine::SceneObject, resultGainOrbRoot);
    PART(engine::Image, resultGainOrbImg, "resultGainOrbRoot/");
    PART(engine::Text, resultGainOrbText, "resultGainOrbRoot/");
    PART(engine::SceneObject, singleResultGainOrbRoot);
    PART(engine::Image, singleResultGainOrbImg, "singleResultGainOrbRoot/");
    PART(engine::Text, singleResultGainOrbText, "singleResultGainOrbRoot/");

    engine::Ref<SceneHome> sceneHome;
    engine::Ref<HomeGachaBackground> background;
    engine::Ref<Ostravins::GameEffectPlayer> effects;
    engine::Ref<Ostravins::GameSoundPlayer> sndHomePlayer;
    engine::Ref<engine::Animator> waterfallAnimator, cloudAnimator;
    std::array<engine::Ref<ResultAnim>, static_cast<std::size_t>(GachaUIAnim::All)> uiAnims;
    engine::Ref<GachaPullFontAnim> pullFontAnim;
    std::shared_ptr<engine::Template> SRareIconPrefab, SSRareIconPrefab;
    Quon::FiniteStateMachine fsm;
    std::unique_ptr<Quon::FiniteStateMachine> subFsm;  // while a result is shown as a model

    // --- the draw
    std::vector<EquipList> equipDataList;
    Ostravins::OstravinsXorShift chances{1};
    int activeCrystalNum = 1, resultCrystalNum = 1, foregroundCrystalIndex = 0;
    int crashCrystalCount = 0;  // then the result that comes next
    bool isSingleMode = false, isPromotionMode = false, isPressed = false, isOnceReleased = false, isSetting = false;
    std::uint8_t maxRarity = 3, pCrystalRarity = 3;
    Ostravins::GachaNpcExpectationType npcType{};
    float remainingAnimTime = 0;
    bool isFinishFade = false;
    engine::Time coveredAt;
    ButtonState currentButtonState = ButtonState::None;
    std::uint32_t arrowEffectHandle = 0, speedLineHandle = 0;
    std::vector<std::uint32_t> npcEffectHandles;
    engine::TweenHandle flight, flash;

    // --- the results
    std::uint32_t gainOrbs = 0;
    std::vector<engine::Ref<GachaEquipIcon>> gachaEquipIcons;
    std::vector<EquipIconData> equipIconAnims;
    float equipIconWidth = 0;
    engine::Vec3 cellsPlace{0, 0, 0};
    std::array<std::uint32_t, CrystalMax> resultCrystalHandle{};
    int newIconCnt = -1;  // the first whose badge blinks
    bool isResultTitleAnim = false, isFinishFadeSub = false;
    float onFinishedTime = 0, onFinishedTimeSub = 0;
    engine::Ref<EquipmentDetail> equipmentDetail;
    engine::Ref<EquipmentModelController> equipModelCtrl;
    std::uint32_t fadeEffectHandle = 0, lightBurstEffectHandle = 0, lightEffectHandle = 0;
    InputMask::Lock lock, modelLock;
};

class HomeGachaEffectCtrl : public HomeScreenCtrl<HomeGachaEffect> {
public:
    HomeGachaEffectCtrl();
    PROPERTY(HomeGachaEffect::Result, GachaResult)
    void OnBackKey() override;
    bool IsBackKeyAlwaysFree() override { return true; }

private:
    void HandOver(HomeGachaEffect& ui) override;
};
