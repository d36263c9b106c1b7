// From the opening door to the white flash.

#include "framework/FadeController.h"
#include "framework/FxParam.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "home/shop/draw/GachaObjects.h"
#include "home/shop/draw/GachaRequests.h"
#include "home/shop/draw/HomeGachaBackground.h"
#include "home/shop/draw/HomeGachaEffect.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/Visit.h"

using Ostravins::FadeColorType;
using Ostravins::FadePatternType;

namespace {
// WaitKeyLogic and FollowPull ask by this name whether the string is still being drawn by hand, so
// the clip played and the clip asked for must stay the same.
constexpr const char *bowDrawClip = "Anm_obj_0220_01", *arrowDrawClip = "Anm_obj_0230_01";
// relaxStep is taken off once per Execute, not per second, so how fast the bow relaxes depends on
// the rate of updates.
constexpr float SoundFadeOutTime = 0.2f, shotPull = 0.5f, relaxStep = 0.1f, flightSpeed = 30;
constexpr double flightDelay = 0.2, flashDelay = 0.33, flashWait = 0.3;
// The numbers go to the camera animator as its State integer, so a new order here would pick other
// camera moves.
enum CameraState : int { Idle, Single, Ten, Promotion };

FadeController* Fader() { return CommonUI::Instance()->FadeCtrl(); }

/// A clip that goes its own way, whatever speed the one before stood at.
void PlayClip(engine::ClipPlayer* clips, const char* name) {
    // FollowPull leaves both clip players at speed 0, and without this reset the next clip would
    // stand still on its first frame.
    clips->SetSpeed(1);
    clips->Play(name);
}
}  // namespace

// The handle is kept because the later Pull, Shot and End triggers are kicked through it. A
// running effect has to be stopped before this is called again, as PromotionLogic does, or its
// handle is lost.
void HomeGachaEffect::PlayArrowEffect() {
    Quon::FX::FxExpression idle;
    idle.SetTrigger(EffectTrigger::Idle);
    arrowEffectHandle =
        effects->Play(EffectReqNo::Arrow, 0, background->ArrowObject()->BodyPosition(), true, true, true, &idle);
}

// Any rarity other than 5 clears the slow state, so this has to be called each time another
// crystal comes to the front.
void HomeGachaEffect::SlowForRarity(std::uint32_t rarity) { background->GachaCamera()->SetSlowState(rarity == 5); }

// Enter sets door, camera and crystals moving. Execute then waits for the camera to finish before
// it fills the crystals and hands over to WaitKeyLogic.
void HomeGachaEffect::StartLogic(Signal signal) {
    engine::Animator* camera = background->GachaCamera()->CameraAnimator();
    if (signal == Signal::Enter) {
        arrowDrag->Init();
        background->ArrowObject()->Object()->SetActive(true);
        PlayArrowEffect();
        // Promotion is tested before single mode, so it wins when both are set. The value is
        // written ahead of the trigger, so that it is in place when the animator acts on Next.
        camera->SetInt("State", isPromotionMode ? Promotion : isSingleMode ? Single : Ten);
        camera->SetTrigger("Next");
        background->DoorAnimator()->SetTrigger("Next");
        PlaySound(SoundReqNo::DoorOpen);
        for (int i = 0; i < activeCrystalNum; ++i) background->CrystalObjects()[static_cast<std::size_t>(i)]->ToNext();
    } else if (signal == Signal::Execute && IsFinishedCurrentAnimation(*camera, 1)) {
        // A crystal to be promoted shows pCrystalRarity, not the rarity of its piece.
        // PromotionLogic raises it step by step until the two meet.
        if (isPromotionMode) {
            background->CrystalObjects().front()->SetCrystal(*effects, pCrystalRarity, false);
        } else {
            // Only the crystals in play are filled here, each with the row of its own index. In a
            // longer draw CrashCrystal refills them with the later rows.
            for (std::size_t i = 0; i < static_cast<std::size_t>(activeCrystalNum); ++i)
                background->CrystalObjects()[i]->SetCrystal(*effects, equipDataList[i].Rarity, false);
        }
        SlowForRarity(isPromotionMode ? pCrystalRarity : equipDataList.front().Rarity);
        fsm.Transition({this, &HomeGachaEffect::WaitKeyLogic});
    }
}

// --- pulling the bow

void HomeGachaEffect::ShowPullPrompt(bool isActive) {
    for (const GachaUIAnim prompt : {GachaUIAnim::PullFont, GachaUIAnim::PullObj}) {
        Anim(prompt)->Object()->SetActive(isActive);
        if (isActive) Anim(prompt)->StartAnim(false);
    }
}

// Each Execute does one of three things: follow the drag, settle a pull that has just ended, or
// let an undershot bow relax.
void HomeGachaEffect::WaitKeyLogic(Signal signal) {
    if (signal == Signal::Enter) {
        // The state is entered again after every promotion, so what is left of the last pull must
        // be cleared.
        isPressed = false;
        remainingAnimTime = 0;
        using Font = GachaPullFontAnim::FontImageType;
        // isOnceReleased is set by the first shot, so the other wording appears when a promotion
        // asks for a second one.
        pullFontAnim->ChangeSprite(isOnceReleased ? Font::OneMore : Font::Pull);
        ShowPullPrompt(true);
        // The loop below overwrites the handles, and an effect still running under an old one
        // could no longer be stopped.
        StopNpcEffects();
        for (std::size_t i = 0; i < npcEffectHandles.size(); ++i) {
            // Handles and NPCs share an index, so the background must have at least as many NPCs
            // as there are handles.
            const auto& npc = background->GachaNpcs()[i];
            npcEffectHandles[i] =
                effects->Play(npc->GetNpcType() == 0 ? EffectReqNo::TribeMagicNormal : EffectReqNo::TribeMagicRare,
                              static_cast<std::uint32_t>(i), npc->Object(), true, true, true);
        }
        PlaySound(SoundReqNo::GachaNpcAura);
    } else if (signal == Signal::Execute) {
        // isPressed without a drag means the finger has just lifted. Release clears it, so that
        // branch runs once per pull. A pull let go at 0.45 then relaxes through 0.35, 0.25, 0.15
        // and 0.05 to -0.05, where the counting stops.
        if (arrowDrag->IsDrag()) FollowPull();
        else if (isPressed) Release();
        else if (remainingAnimTime >= 0 && background->BowAnims()->IsPlaying(bowDrawClip))
            HoldDrawing(remainingAnimTime -= relaxStep);
    }
}

// Bow and arrow get the same fraction, so the arrow stays on the string. The last relaxing step
// goes below zero and is held at 0.
void HomeGachaEffect::HoldDrawing(float pulled) {
    for (engine::ClipPlayer* clips : {background->BowAnims(), background->ArrowAnims()})
        clips->SetNormalizedTime(std::max(pulled, 0.0f));
}

// Four cases: the pull begins, it is full, it moves within the drawing clip, or it eases back from
// full and needs the drawing clip started again.
void HomeGachaEffect::FollowPull() {
    // Speed 0 keeps the clips from running on by themselves, so their position comes from the hand
    // alone. They are started first because HoldDrawing places whatever clip is current.
    const auto drawByHand = [this](float pulled) {
        background->BowAnims()->Play(bowDrawClip);
        background->ArrowAnims()->Play(arrowDrawClip);
        for (engine::ClipPlayer* clips : {background->BowAnims(), background->ArrowAnims()}) clips->SetSpeed(0);
        HoldDrawing(pulled);
    };
    // Sounds, trigger and the hiding of the prompt belong to the start of a pull, and isPressed
    // keeps them from repeating on every update.
    if (!isPressed) {
        isPressed = true;
        drawByHand(0);
        PlaySound(SoundReqNo::ArrowDraw);
        effects->KickTriggerHandleID(arrowEffectHandle, EffectTrigger::Pull);
        PlaySound(SoundReqNo::ArrowAura);
        FadeSound(SoundReqNo::PullFont, SoundFadeOutTime);
        ShowPullPrompt(false);
    } else if (arrowDrag->MoveValue() >= 1) {
        // At full pull the bow leaves the hand-driven clip for one that runs at normal speed.
        PlayClip(background->BowAnims(), "Anm_obj_0220_12");
        PlayClip(background->ArrowAnims(), "Anm_obj_0230_12");
    } else if (background->BowAnims()->IsPlaying(bowDrawClip)) {
        HoldDrawing(arrowDrag->MoveValue());
    } else {
        drawByHand(arrowDrag->MoveValue());
    }
}

// Decides between a shot and a failed pull. The comparison is strict, so 0.45 brings the prompt
// back while exactly 0.5 fires.
void HomeGachaEffect::Release() {
    isPressed = false;
    // Also the point from which WaitKeyLogic lets the bow relax if the pull was too short.
    remainingAnimTime = arrowDrag->MoveValue();
    FadeSound(SoundReqNo::ArrowAura, SoundFadeOutTime);
    if (remainingAnimTime < shotPull) {
        effects->KickTriggerHandleID(arrowEffectHandle, EffectTrigger::Idle);
        ShowPullPrompt(true);
        return;
    }
    isOnceReleased = true;
    fsm.Transition({this, &HomeGachaEffect::FireLogic});
    StopNpcEffects();
    FadeSound(SoundReqNo::GachaNpcAura, SoundFadeOutTime);
}

// A shot stops these effects in Release and FinishCrashLogic stops them again, so StopEffect has
// to cope with a handle that is already stopped.
void HomeGachaEffect::StopNpcEffects() {
    for (std::uint32_t& handle : npcEffectHandles) StopEffect(handle);
}

// --- the arrow flies

void HomeGachaEffect::FireLogic(Signal signal) {
    // Enter looses the arrow and sets a timer for Fly. Execute waits for the camera to arrive,
    // then either promotes the crystal or breaks it.
    engine::Animator* camera = background->GachaCamera()->CameraAnimator();
    if (signal == Signal::Enter) {
        PlaySound(isSingleMode ? SoundReqNo::ArrowShoot : SoundReqNo::ArrowShoot10);
        PlayClip(background->BowAnims(), "Anm_obj_0220_03");
        PlayClip(background->ArrowAnims(), "Anm_obj_0230_03");
        camera->SetTrigger("Next");
        for (int i = 0; i < activeCrystalNum; ++i) background->CrystalObjects()[static_cast<std::size_t>(i)]->ToNext();
        // The timer is kept in a member so that ToSkip can stop it.
        flight = engine::After(flightDelay, engine::Bind(this, &HomeGachaEffect::Fly), true);
    } else if (signal == Signal::Execute && IsFinishedCurrentAnimation(*camera, 1)) {
        background->ChangeCrystalParentsRunMode();
        // Index 0 is left out; CrashCrystal moves the crystal it breaks outside by itself.
        for (int i = 1; i < activeCrystalNum; ++i)
            background->CrystalObjects()[static_cast<std::size_t>(i)]->SetOutSideMode();
        // Leaving before CrashCrystal means that a promotion does not count as an opened result.
        if (isPromotionMode) {
            fsm.Transition({this, &HomeGachaEffect::PromotionLogic});
            return;
        }
        // This has to come before the transition, because the count it raises picks the next
        // state. With one result the count already equals the total and the sequence finishes;
        // with ten it is 1 and the breaking goes on.
        CrashCrystal();
        camera->SetTrigger("Next");
        fsm.Transition({this, crashCrystalCount == resultCrystalNum ? &HomeGachaEffect::FinishCrashLogic
                                                                    : &HomeGachaEffect::ContinueCrashLogic});
    }
}

// Switches the scene to flight: mask, speed lines and surroundings at 30 times their speed, all
// undone by StopFlight. The drag gives way to the button, which only gets the Skip state in a draw
// of ten.
void HomeGachaEffect::Fly() {
    background->MaskEffect(*effects, true);
    speedLineHandle = effects->Play(EffectReqNo::SpeedLine, 0, engine::Vec3{0, 0, 0});
    effects->KickTriggerHandleID(arrowEffectHandle, EffectTrigger::Shot);
    // Either animator may be null, here and in StopFlight.
    for (const auto& surroundings : {waterfallAnimator, cloudAnimator})
        if (surroundings) surroundings->SetSpeed(flightSpeed);
    arrowDrag->Object()->SetActive(false);
    bgButton->Object()->SetActive(true);
    if (!isSingleMode) currentButtonState = ButtonState::Skip;
}

void HomeGachaEffect::StopFlight() {
    background->MaskEffect(*effects, false);
    StopEffect(speedLineHandle);
    for (const auto& surroundings : {waterfallAnimator, cloudAnimator})
        if (surroundings) surroundings->SetSpeed(1);
}

// --- a crystal that comes back better

void HomeGachaEffect::PromotionLogic(Signal signal) {
    // Enter shatters the crystal without giving up its piece. Execute covers the screen in white,
    // and ComeBackBetter rebuilds the scene behind it.
    engine::Animator* camera = background->GachaCamera()->CameraAnimator();
    if (signal == Signal::Enter) {
        // Lets Execute start the fade once only; the state goes on being updated while the screen
        // turns white.
        isSetting = true;
        arrowDrag->Init();
        PlaySound(SoundReqNo::CrystalBreak);
        FrontCrystal()->Crash(*effects, true);
        StopFlight();
        // ComeBackBetter plays a new arrow effect into the same handle.
        StopEffect(arrowEffectHandle);
        background->ArrowAnims()->Object()->SetActive(false);
        camera->SetTrigger("Next");
        // With a crystal at 3 and a piece of 5, the first shot gives 4 < 5, so another promotion
        // follows. The second gives 5 < 5, which is false, and the third shot breaks the crystal
        // for good.
        isPromotionMode = ++pCrystalRarity < equipDataList.front().Rarity;
    } else if (signal == Signal::Execute && isSetting && IsFinishedCurrentAnimation(*camera, 0.7f)) {
        isSetting = false;
        // These three lines take back what Fly did to the controls, so that the bow can be drawn
        // again.
        arrowDrag->Object()->SetActive(true);
        bgButton->Object()->SetActive(false);
        currentButtonState = ButtonState::None;
        // Held through both fades and released when ComeBackBetter has faded back in.
        lock = InputMask::Lock(InputMask::LockType::NoneImage, VisitOf(this));
        Fader()->FadeOut(0.5f, engine::Bind(VisitOf(this), [this] { ComeBackBetter(); }), FadePatternType::Normal,
                         FadeColorType::White);
    }
}

// Runs while the screen is white, so the jump back to the undrawn bow is not seen. It ends in
// WaitKeyLogic, which waits for the next shot.
void HomeGachaEffect::ComeBackBetter() {
    PlayClip(background->BowAnims(), "Anm_obj_0220_10");
    background->ArrowAnims()->Object()->SetActive(true);
    PlayClip(background->ArrowAnims(), "Anm_obj_0230_10");
    PlayArrowEffect();
    engine::Animator* camera = background->GachaCamera()->CameraAnimator();
    camera->SetTrigger("Next");
    // The auras were played on the NPC objects, so they end before SetNpc, and WaitKeyLogic plays
    // them anew.
    StopNpcEffects();
    SetNpc(true);
    // isPromotionMode already speaks of the coming shot here, since PromotionLogic has updated it.
    camera->SetInt("State", isPromotionMode ? Promotion : Single);
    // The old crystal's effects go first, then the same object returns with the raised rarity.
    FrontCrystal()->Remove(*effects);
    FrontCrystal()->ToNext();
    FrontCrystal()->SetCrystal(*effects, pCrystalRarity, true);
    SlowForRarity(pCrystalRarity);
    fsm.Transition({this, &HomeGachaEffect::WaitKeyLogic});
    Fader()->FadeIn(0.5f, engine::Bind(VisitOf(this), [this] { lock.Release(); }));
}

// --- crystals break

void HomeGachaEffect::CrashCrystal() {
    // Breaks the front crystal, brings the next one forward and refills the broken one. The count
    // is still the index of the piece being opened here.
    PlaySound(isSingleMode ? SoundReqNo::CrystalBreak : SoundReqNo::CrystalBreak10, crashCrystalCount);
    GachaCrystalObject* broken = FrontCrystal();
    broken->Crash(*effects, false);
    broken->SetOutSideMode();
    // The index goes round, so with three objects 2 is followed by 0.
    foregroundCrystalIndex = (foregroundCrystalIndex + 1) % CrystalNum;
    // After the last piece there is no crystal to send on and no further row to read.
    if (++crashCrystalCount >= resultCrystalNum) return;
    // After the first break of ten the count is 1: the next two objects hold rows 1 and 2, and the
    // broken one is given row 3. After the eighth, later would be 10, so nothing more is filled.
    FrontCrystal()->Run();
    // Three objects take turns: this one holds what comes after the two that are ready.
    if (const int later = crashCrystalCount + 2; later < resultCrystalNum)
        broken->SetCrystal(*effects, equipDataList[static_cast<std::size_t>(later)].Rarity, true);
    // The raised count is now the index of the crystal running in.
    SlowForRarity(equipDataList[static_cast<std::size_t>(crashCrystalCount)].Rarity);
}

// Breaks one crystal each time the front one has finished its run, until every result is open.
void HomeGachaEffect::ContinueCrashLogic(Signal signal) {
    if (signal == Signal::Enter) {
        PlayClip(background->ArrowAnims(), "Anm_obj_0230_05");
    } else if (signal == Signal::Execute && FrontCrystal()->IsFinishRun()) {
        CrashCrystal();
        if (crashCrystalCount >= resultCrystalNum) fsm.Transition({this, &HomeGachaEffect::FinishCrashLogic});
    }
}

// Clears the scene, turns the screen white and holds it for flashWait before the results take
// over.
void HomeGachaEffect::FinishCrashLogic(Signal signal) {
    if (signal == Signal::Enter) {
        isFinishFade = false;
        background->IsCrystalActive(false);
        // The effect is given its End trigger now and is stopped only once the white covers it, so
        // its handle must last until then.
        effects->KickTriggerHandleID(arrowEffectHandle, EffectTrigger::End);
        background->ArrowObject()->Object()->SetActive(false);
        StopFlight();
        StopNpcEffects();
        background->GachaCamera()->CameraAnimator()->SetTrigger("Next");
        flash = engine::After(
            flashDelay,
            engine::Bind(this,
                         [this] {
                             // A skip covers the screen itself.
                             if (Fader()->IsFadeState() != FadeController::FadeState::None) return;
                             // If a skip is already fading, isFinishFade stays false and the
                             // callback in ToSkip leaves this state instead.
                             Fader()->FadeOut(1,
                                              engine::Bind(VisitOf(this),
                                                           [this] {
                                                               isFinishFade = true;
                                                               // The wait is measured from the moment the screen is
                                                               // fully covered, not from the start of the fade.
                                                               coveredAt = engine::Clock::Get().RealNow();
                                                           }),
                                              FadePatternType::Normal, FadeColorType::White);
                         }),
            true);
    } else if (signal == Signal::Execute && isFinishFade &&
               engine::Clock::Get().RealNow() - coveredAt > engine::Time::Seconds(flashWait)) {
        StopEffect(arrowEffectHandle);
        currentButtonState = ButtonState::None;
        fsm.Transition({this, isSingleMode ? &HomeGachaEffect::ShowSingleResult : &HomeGachaEffect::ShowResultCrystal});
    }
}

// The state machine keeps running while the screen fades, so the real clearing up waits for the
// callback, when nothing of it can be seen.
void HomeGachaEffect::ToSkip() {
    // Takes the Skip state off the button, so one skip is not followed by another.
    currentButtonState = ButtonState::None;
    background->GachaCamera()->EndSlowLogic();
    background->GachaCamera()->SetSlowState(false);
    FadeSound(isSingleMode ? SoundReqNo::ArrowShoot : SoundReqNo::ArrowShoot10, 1);
    Fader()->FadeOut(1,
                     engine::Bind(VisitOf(this),
                                  [this] {
                                      // Both timers have to end before the results begin, or a
                                      // late flash would fade the screen to white over them.
                                      engine::Stop(flight);
                                      engine::Stop(flash);
                                      StopFlight();
                                      StopEffect(arrowEffectHandle);
                                      StopNpcEffects();
                                      for (const auto& crystal : background->CrystalObjects()) {
                                          crystal->Remove(*effects);
                                          crystal->SetOutSideMode();
                                      }
                                      background->IsCrystalActive(false);
                                      // Repeated from above because CrashCrystal may have set the
                                      // slow state again during the fade.
                                      background->GachaCamera()->SetSlowState(false);
                                      background->GachaCamera()->EndSlowLogic();
                                      fsm.Transition({this, isSingleMode ? &HomeGachaEffect::ShowSingleResult
                                                                         : &HomeGachaEffect::ShowResultCrystal});
                                  }),
                     FadePatternType::Normal, FadeColorType::White);
}
