#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/Health.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/MapManager.h"
#include "engine/Clock.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "realtime/ActionHistoryManager.h"

namespace {

constexpr std::int64_t lieTime = 3 * engine::TicksPerSecond;  // before it comes back at the base
constexpr std::int32_t paidReviveFrames = 150, reviveFrames = 300;

bool IsQuest() { return BattleDataContainer::battleType == Ostravins::BattleType::Quest; }

}  // namespace

std::int64_t Player::BattleClock() const {
    return std::int64_t{Count(bsm->ClientRoomFrame())} * engine::TicksPerSecond / OstravinsSharedUtil::FramePerSecond;
}

// --- death

void Player::ReceiveDestroyCommand(std::uint8_t attribute) {
    // After a break of the line his blow may have come before the word that he had got up.
    if (!IsControlPlayer() && IsGettingUp()) GetUpAtOnce();
    if (auto* own = ActorParameter()) own->Hp = 0;
    ResetCurrentAction();
    SetIsReceiveDestroyCommand(true);
    isStatusDead = true;
    isRevivable = attribute == 0;
}

void Player::Dead() {
    ResetCurrentAction();
    ResetSurvivalTime();
    To(&Player::DeadLogic);
    deadTime = BattleClock();
}

bool Player::DeadLogic(Signal signal) {
    if (signal == Signal::Enter) {
        SetCurState(State::Dead);
        isHomeAsked = false;
        reserverdAreaChangePoint = nullptr;
        HitCollisionController()->DeactivateAllAttackHitCollision();
        taken.Take({this, &Player::SetOutOfReach});
        Health::Fall(*ParamContainer());
        animationController->Death();
        SetMoveVector({0, 0, 0});
        TellPlace();
    } else if (signal == Signal::Execute && IsQuest() && IsControlPlayer() && isRevivable && !isHomeAsked &&
               BattleClock() >= deadTime + lieTime) {
        isHomeAsked = true;
        ReviveAtHome();
    }
    return true;
}

bool Player::IsFallenForGood() const {
    constexpr std::int64_t delay = 2 * engine::TicksPerSecond;  // of the word that he goes home
    return CurState() == State::Dead && NeedsContinue() && BattleClock() > deadTime + lieTime + delay;
}

void Player::GoHome() {
    bsm->ActionHistoryManager()->RegistAreaChangeCommand(
        ::Ostravins::ActorType::Player, ActorId(), bsm->GameFrame(), bsm->MapManager()->MapHomeAreaId(), 0, true);
}

void Player::ReviveAtHome() {
    SetNextState(State::Revive);
    GoHome();
}

// --- revival

void Player::ToRevive(bool isUseCrystal) {
    isReviveWithCrystal = isUseCrystal;
    if (CurState() == State::AreaChange) return SetNextState(State::Revive);
    if (!IsDead() || IsGettingUp()) return;
    if (CurState() != State::Dead) Dead();  // over a slow line both are heard in one step
    ExecuteRevive(isUseCrystal);
}

void Player::ExecuteRevive(bool isUseCrystal) {
    isReviveWithCrystal = isUseCrystal;
    To(&Player::ReviveLogic);
    if (isUseCrystal) Protect();
    if (!IsControlPlayer()) return;
    bsm->ActionHistoryManager()->RegistReviveCommand(bsm->GameFrame(), isUseCrystal);
    bsm->BattleUI()->CloseSkillSelectWindow();
}

bool Player::ReviveLogic(Signal signal) {
    if (signal == Signal::Enter) {
        SetCurState(State::Revive);
        taken.Take({this, &Player::SetOutOfReach});
        reviveEndFrame = bsm->ClientRoomFrame() + (isReviveWithCrystal ? paidReviveFrames : reviveFrames);
        PlayAt(isReviveWithCrystal ? ReviveEffectId : TeleportEffectId);
        if (!isReviveWithCrystal && modelRoot) modelRoot->SetLocalScale({0, 0, 0});
    } else if (signal == Signal::Exit) {
        if (modelRoot) modelRoot->SetLocalScale({1, 1, 1});
        animationController->Reset();
    } else if (reviveEndFrame != RoomFrame{}) {
        if (bsm->ClientRoomFrame() < reviveEndFrame) return true;
        if (modelRoot) modelRoot->SetLocalScale({1, 1, 1});
        animationController->Revive();
        ComeToLife();
    } else if (animationController->IsFinishRevive()) {
        OnRevive();
        To(&Player::IdleLogic);
    }
    return true;
}

void Player::ComeToLife() {
    reviveEndFrame = {};
    SetIsReceiveDestroyCommand(false);
    ReviveUpdateParameter(isReviveWithCrystal, bsm->GameTime(), IsQuest());
}

void Player::GetUpAtOnce() {
    if (CurState() == State::AreaChange) {
        SetNextState(State::Idle);
        ExecuteRevive(false);
    }
    if (reviveEndFrame != RoomFrame{}) ComeToLife();
    OnRevive();
    To(&Player::IdleLogic);
}

void Player::PlayAt(std::uint32_t effectId) {
    bsm->PlayEffect(this, bsm->EfxPlayerBattle(), effectId, ActorId(), nullptr, Position(), engine::NoRotation,
                    {1, 1, 1}, false, false, false, nullptr);
}

void Player::OnRevive() {
    SetIsSuperArmor(false);
    if (IsControlPlayer()) CancelSkill();
}

void Player::ReviveUpdateParameter(bool isUseCrystal, LocalTime gameTime, bool isResetSurvivalTime) {
    if (!isUseCrystal || isResetSurvivalTime) {
        survivalTimeAtCurrentBattleStart = gameTime;
    } else {
        survivalTimeAtBattleStart = prevSurvivalTimeAtBattleStart;
        survivalTimeAtCurrentBattleStart = prevSurvivalTimeAtCurrentBattleStart;
    }
    Health::Revive(*ParamContainer(), !isUseCrystal, bsm->BattleDefine());
    const auto& parameter = *ActorParameter();
    bsm->UpdatePlayerHp(ActorId(), parameter.Hp, parameter.MaxHp);
    if (IsControlPlayer()) bsm->BattleUI()->ResetPaletteManager();
}

// --- nobody hits it for a while

void Player::ProtectUntilContinue() {
    if (!std::exchange(isReviveInvincible, true)) IncrInvincibleCount();
    reviveTime = 0;
}

void Player::Protect() {
    ProtectUntilContinue();
    StartInvincibleEffect();
    reviveTime = BattleClock();
}

void Player::StartInvincibleEffect() {
    if (invincibleEffectHandle == 0)
        invincibleEffectHandle = bsm->PlayEffect(this, bsm->EfxPlayerBattle(), InvincibleEffectId, ActorId(), Object(),
                                                 {0, 0, 0}, engine::NoRotation, {1, 1, 1}, true, false, false, nullptr);
}

void Player::EndInvincibleEffect() {
    auto* effects = bsm->EfxPlayerBattle().Get();
    if (std::exchange(invincibleEffectHandle, 0) != 0 && effects)
        effects->KickTriggerReqNo(InvincibleEffectId, ActorId(), InvincibleEffectEndTrigger);
}

// --- while the party decides whether to go on

void Player::StartContinueWait() {
    ForceMoveStop();
    ResetCurrentAction();
    animationController->Faint();
    GeneralWait();
    isContinueWaiting = true;
}

void Player::FinishContinueWait() {
    animationController->ToIdle();
    animationController->ResetDamage();
    To(&Player::IdleLogic);
    isContinueWaiting = false;
}

void Player::QuestContinue(LocalTime gameTime) {
    ReviveUpdateParameter(true, gameTime, true);
    PlayAt(ReviveEffectId);
    Protect();
}
