#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/EnemySkillMessageDraw.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerAutoHealController.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/HitCollisionController.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableDefines.h"

using Ostravins::Master::StAilmentType;

void Player::ReceivedDamage(DamageCommand cmd) {
    ActorBase::ReceivedDamage(cmd);
    if (ActorParameter()->Hp <= 0) isStatusDead = true;
    autoHealReadyFrame = bsm->ClientRoomFrame();
    // His line may have been away: whoever hears of his rest only after the blow would heal him of that, too.
    if (!cmd.IsHeal && autoHealController && (autoHealController->IsActive() || isRestTold)) EndAutoHeal(true);
}

void Player::ResetCurrentAction() {
    CancelSkill();
    if (IsControlPlayer() && HaveReadyBuilding() && CurState() != State::Building) {
        TellPutAway();
        EnemySkillMessageDraw::Hint(*bsm, MessageText("MsgDropped"));
    }
    CancelReadyBuilding(false);
    ResetAttack();
}

void Player::ChangeAfterDamageState() {
    if (StAilmentController()->Paralysis().IsActive) To(&Player::ParalysisLogic);
    else if (IsFaint()) To(&Player::FaintLogic);
    else To(&Player::IdleLogic);
}

/// The last acts of another come after the word of what has struck him down.
void Player::ComeToRest() {
    SetIsFaint(StAilmentController()->Faint().IsActive);
    ChangeAfterDamageState();
}

// --- what reactions have in common

void Player::BeginReaction(State state) {
    SetCurState(state);
    // Whoever is thrown about may still choose whom to heal.
    if (state == State::Faint && IsControlPlayer()) bsm->BattleUI()->CloseSingleTarget();
}

void Player::FaceHit() { Object()->LookAt({hitRisePosition.x, Position().y, hitRisePosition.z}); }

/// Only on his own device can a player be hit.
void Player::SetOutOfReach(bool isOutOfReach) {
    if (!IsControlPlayer()) return;
    if (isOutOfReach) HitCollisionController()->DeactivateDefenseHitCollision();
    else HitCollisionController()->ActivateDefenseHitCollision();
}

float Player::ReactionTime() const { return bsm->GameRealTime() - actionStartTime; }

/// Whoever was thrown down is up again after some 1.6 s, and stands firm for another: blows hurt him, but leave him his
/// next move. Among several enemies he would never get to one.
bool Player::StandsFirm() const {
    constexpr float secondsSinceThrow = 2.5f;
    return isTransitionBlowFinish && ReactionTime() < secondsSinceThrow;
}

/// Nothing pushes a player out of a place that is inviolable.
void Player::Push(Vec3 way) { SetMoveVector(isInviolabilityIn ? Vec3(0, 0, 0) : way); }

/// For others until he is where his own device has told, which can be a while later.
bool Player::IsFlying() const {
    constexpr float longestDelay = 1;
    return CurState() == State::Blow && ReactionTime() <= actionTime + (actionFrame > 0 ? longestDelay : 0);
}

/// Each device has him and his attacker in places of its own, and would throw him another way. So his own tells the
/// others where he is, as when he runs.
void Player::Fly(Vec3 way) {
    if (IsControlPlayer()) {
        Push(way);
        bsm->PlayerManager()->TellPlace(*this);
    } else {
        SlideOn();
    }
}

/// To where his own device has told that he is.
void Player::SlideOn() {
    if (actionFrame > 0) CreateMoveDist(MoveTargetPosition(), actionFrame);
    SetMoveVector(actionFrame-- > 0 ? moveDist : Vec3(0, 0, 0));
}

/// An enemy that comes by pushes him aside, not as far on each device.
bool Player::WasPushed() const {
    constexpr float far = 0.5f;
    const Vec3 way = Position() - MoveTargetPosition();
    return IsControlPlayer() && engine::Length(engine::Vec2(way.x, way.z)) > far;
}

void Player::TellPlaceInTime() {
    if (placeDelay > 0 && --placeDelay == 0) TellPlace();
    else if (placeDelay == 0 && WasPushed()) placeDelay = SettlingSteps;
}

void Player::TellPlace() {
    const bool isAtRest =
        CurState() == State::Idle || CurState() == State::ReadyBuildingIdle || CurState() == State::Dead;
    if (!IsControlPlayer() || !isAtRest) return;
    SetMoveTargetPosition({Position().x, 0, Position().z});
    bsm->PlayerManager()->TellPlace(*this);
}

void Player::Land() {
    if (std::exchange(isTransitionBlowFinish, true)) return;
    animationController->ResetDamage();
    animationController->Next();
}

// --- struck

void Player::Wince(bool isFaint) {
    if (StandsFirm()) return;
    ResetCurrentAction();
    SetIsFaint(isFaint);
    To(&Player::WinceLogic);
}

bool Player::WinceLogic(Signal signal) {
    if (signal == Signal::Enter) {
        SetCurState(State::Wince);
        ForceMoveStop();
        animationController->Wince();
    } else if (signal == Signal::Execute) {
        LookZOnly();
        if (animationController->IsWinceFinished()) ChangeAfterDamageState();
    }
    return true;
}

void Player::KnockBack(Vec3 hitRisePosition, float length, float speed, bool isGuard, bool isFaint) {
    if (StandsFirm()) return;
    this->isGuard = isGuard;
    ResetCurrentAction();
    CalcKnockBackVector(hitRisePosition, length, speed, bsm->GameRealTime(), isFaint);
    To(&Player::KnockBackLogic);
}

bool Player::KnockBackLogic(Signal signal) {
    if (signal == Signal::Enter) {
        BeginReaction(State::KnockBack);
        FaceHit();
        if (isGuard) animationController->Guard();
        else animationController->KnockBack();
    } else if (signal == Signal::Execute) {
        LookZOnly();
        Push(moveDist);
        if (ReactionTime() <= actionTime) return true;
        animationController->ResetDamage();
        if (isGuard) animationController->Next();
        ChangeAfterDamageState();
    } else {
        SetMoveVector({0, 0, 0});
    }
    return true;
}

void Player::Blow(Vec3 hitRisePosition, float length, float speed, int weight, bool isFaint) {
    if (StandsFirm()) return;
    ResetCurrentAction();
    CalcBlowVector(
        hitRisePosition, length, speed, weight != 0 ? weight : BlowWeight(), bsm->GameRealTime(), isFaint, false);
    To(&Player::BlowLogic);
}

void Player::BeginFlight() {
    BeginReaction(State::Blow);
    actionFrame = 0;
    FaceHit();
    taken.Take({this, &Player::SetOutOfReach});
    animationController->Blow();
}

bool Player::BlowLogic(Signal signal) {
    constexpr float slowing = 0.2f;
    if (signal == Signal::Enter) BeginFlight();
    if (signal == Signal::Exit) LookZOnly();
    if (signal != Signal::Execute) return true;
    LookZOnly();
    if (IsControlPlayer()) blowSpeed = std::max(blowSpeed - slowing, 0.0f);
    if (IsFlying() && blowSpeed > 0) return Fly(blowNormal * blowSpeed), true;
    Land();
    SetMoveVector({0, 0, 0});
    GoOn(&Player::BlowFinishLogic);
    return true;
}

bool Player::BlowFinishLogic(Signal signal) {
    if (signal != Signal::Execute || ReactionTime() <= actionTime) return true;
    if (!animationController->IsFinishWakeUp() && !animationController->IsIdle()) return true;
    animationController->Next();
    ChangeAfterDamageState();
    return true;
}

void Player::MonsterSpecialAttackBlow(Vec3 hitPosition, float length, float speed, bool isFaint) {
    ResetCurrentAction();
    hitRisePosition = hitPosition;
    CalcMonsterSpecialAttackBlowVector(length, speed);
    SetIsFaint(isFaint);
    To(&Player::MonsterSpecialBlowLogic);
}

void Player::CalcMonsterSpecialAttackBlowVector(float length, float speed) {
    const Vec3 away = Position() - hitRisePosition;
    moveDist = engine::Normalize(Vec3(away.x, 0, away.z)) * speed;
    actionStartTime = bsm->GameRealTime();
    actionTime = speed > 0 ? length / speed : 0;
    transitonBlowFinishTime = actionTime / 2;
    isTransitionBlowFinish = false;
}

bool Player::MonsterSpecialBlowLogic(Signal signal) {
    if (signal == Signal::Enter) BeginFlight();
    if (signal == Signal::Exit) LookZOnly();
    if (signal != Signal::Execute) return true;
    LookZOnly();
    if (ReactionTime() > transitonBlowFinishTime) Land();
    if (IsFlying()) return Fly(moveDist), true;
    SetMoveVector({0, 0, 0});
    GoOn(&Player::BlowFinishLogic);
    return true;
}

// --- unable to act

void Player::Faint() {
    if (IsDead()) return;  // it would take him off his way back to life
    ResetCurrentAction();
    isRetired = false;
    To(&Player::FaintLogic);
}

void Player::FaintByRetire() {
    isRetired = true;
    SetIsFaint(true);
    ResetCurrentAction();
    To(&Player::FaintLogic);
}

bool Player::FaintLogic(Signal signal) {
    auto* effects = bsm->EfxPlayerBattle().Get();
    if (signal == Signal::Enter) {
        BeginReaction(State::Faint);
        animationController->Faint();
        moveDist = {0, 0, 0};
        SetMoveVector({0, 0, 0});
        if (!isRetired)
            residentEffectHandle = bsm->PlayEffect(this, effects, FaintEffectId, ActorId(), InfoRoot(), {0, 0, 0},
                                                   engine::NoRotation, {1, 1, 1}, true, true, false, nullptr);
    } else if (signal == Signal::Execute) {
        if (isRetired || StAilmentController()->Faint().IsActive) return true;
        animationController->ResetDamage();
        To(&Player::IdleLogic);
    } else {
        if (const std::uint32_t handle = std::exchange(residentEffectHandle, 0); effects && handle != 0)
            effects->StopHandleID(handle);
        SetIsFaint(false);
    }
    return true;
}

void Player::Paralysis() {
    if (IsDead() || CurState() == State::Wince || CurState() == State::KnockBack || CurState() == State::Blow) return;
    ResetCurrentAction();
    ForceMoveStop();
    To(&Player::ParalysisLogic);
}

bool Player::ParalysisLogic(Signal signal) {
    auto* effects = bsm->EfxPlayerBattle().Get();
    using Trigger = OstravinsBattleUtil::ParalysiseEffectTrigger;
    if (signal == Signal::Enter) {
        BeginReaction(State::Paralysis);
        animationController->Paralysis();
        paralysiseEffectExtension.SetTrigger(static_cast<std::uint32_t>(Trigger::PlayNormal));
        residentEffectHandle =
            bsm->PlayEffect(this, effects, ParalysisEffectId, ActorId(), BodyCenter(), {0, 0, 0}, engine::NoRotation,
                            {1, 1, 1}, true, true, false, &paralysiseEffectExtension);
        SetIsFaint(false);
    } else if (signal == Signal::Execute) {
        if (StAilmentController()->Paralysis().IsActive) return true;
        animationController->ResetDamage();
        ChangeAfterDamageState();
    } else if (const std::uint32_t handle = std::exchange(residentEffectHandle, 0); effects && handle != 0) {
        effects->KickTriggerHandleID(handle, static_cast<std::uint32_t>(Trigger::Finish));
    }
    return true;
}

void Player::RiseStAilment(command::StAilmentCommand& cmd) {
    using Row = Ostravins::Master::StAilmentMasterData;
    const auto sheet =
        BattleSceneManager::TableAccessorManager()->GetAccessor<Row>(Ostravins::TableDefines::StAilmentDataNameCrc32);
    Row row;
    if (!sheet || !sheet->FindUInt32(cmd.StAilmentId, row)) return;
    if (row.Type == StAilmentType::Faint) Faint();
    else if (row.Type == StAilmentType::Paralysis) Paralysis();
}

// --- in the hands of an enemy, who also lets go

void Player::Held() {
    ResetCurrentAction();
    To(&Player::HeldLogic);
}

bool Player::HeldLogic(Signal signal) {
    if (signal == Signal::Enter) {
        BeginReaction(State::Held);
        isStatusHeld = true;
        SetIsUnlockAttack(false);
        if (IsControlPlayer()) HitCollisionController()->DeactivateAllAttackHitCollision();
        taken.Take({this, &Player::SetOutOfReach});
        FaceHit();
        animationController->MoveStop();
        animationController->KnockBack();
    } else if (signal == Signal::Execute) {
        // Whoever held him may have gone without a word.
        const bool isInHands = std::ranges::any_of(bsm->EnemyManager()->GetActiveActors(), [this](const Enemy* enemy) {
            return enemy && enemy->GetCoprocessor() && enemy->GetCoprocessor()->HeldPlayer() == this;
        });
        if (!isInHands) ChangeAfterDamageState();
    } else {
        isStatusHeld = false;
        LookZOnly();
    }
    return true;
}
