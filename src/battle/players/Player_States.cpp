#include "battle/actors/ActorParamContainer.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerAutoHealController.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/HitCollisionController.h"
#include "masterdata/JobRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/TableContainer.h"

namespace {

template <class... S>
constexpr bool IsOneOf(Player::State state, S... states) {
    return ((state == states) || ...);
}

}  // namespace

using State = Player::State;

// --- commands

void Player::ChangeStateByCommand(const ActionCommandData& command) {
    if (!modelRoot || !animationController) return;
    // He acts, so on his own device he stands already.
    if (!IsControlPlayer() && IsGettingUp()) GetUpAtOnce();
    curCommand = command;
    if (CurState() == State::Move && command.ActionType != ActionType::Move) {
        animationController->MoveStop();
        ForceMoveStop();
    }
    // Another player has lifted it already when he goes on: here it takes some steps more.
    const bool isLate = command.ActionType == ActionType::Move && !IsControlPlayer();
    if (command.ActionType != ActionType::UseSkill && !isLate && CurState() == State::ReadyBuilding) {
        animationController->FinishBuilding();
        CancelReadyBuilding(false);
    }
    switch (command.ActionType) {
        case ActionType::Move: MoveByCommand(command); break;
        case ActionType::Attack:
            if (!CanBegin(command.ActionType)) break;
            FollowBulletCount(command.AttackCommand.SpawnId);
            To(&Player::AttackLogic);
            break;
        case ActionType::Avoid: To(&Player::AvoidLogic); break;
        case ActionType::ReadySkill: {
            const auto& ready = command.ReadySkillCommand;
            if (ready.SkillLevel == 0) {
                CancelReadyBuilding(true);
                if (IsControlPlayer()) bsm->CancelBuildingUI();  // also when nothing had come of it
                ToIdle();
            } else if (CurState() == State::Idle || !IsControlPlayer()) {
                ReadyBuilding(ready.SkillId, ready.SkillLevel, ready.SpawnStartId, ready.OptionId);
            } else {
                bsm->CancelBuildingUI();  // he has been struck or has moved on meanwhile
                TellPutAway();
            }
            break;
        }
        case ActionType::UseSkill: UseSkillByCommand(command); break;
        case ActionType::UseItem:
            if (CanBegin(command.ActionType)) UseItem(command);
            break;
        default: To(&Player::IdleLogic); break;
    }
    if (CurState() != State::Attack) ResetAttack();
}

void Player::MoveByCommand(const ActionCommandData& command) {
    if (!IsControlPlayer()) {
        // The word of his death overtakes his last steps.
        if (CurState() == State::Dead) SetPosition(command.MoveCommand.TargetPosition);
        AddMoveCommand(command);
        return;
    }
    if (IsDead() || IsOneOf(CurState(), State::Dead, State::Revive, State::AreaChange, State::Held, State::GeneralWait))
        return;
    animationController->ResetDamage();
    animationController->ResetSkill();
    To(&Player::MoveLogic);
}

void Player::UseSkillByCommand(const ActionCommandData& command) {
    const auto& use = command.UseSkillCommand;
    if (!CanBegin(command.ActionType)) return;
    Ostravins::Master::SkillMasterData skill;
    if (!bsm->TableContainer()->GetSkill(use.SkillId, skill)) return;
    if (skill.SkillType != Ostravins::Master::SkillTypeEnumerate::Building) {
        FollowBulletCount(use.SpawnStartId);
        return UseSkill(skill, use.SkillId, use.SkillLevel, use.TargetActorType, use.TargetActorId);
    }
    if (HaveReadyBuilding()) return Building();
    CancelReadyBuilding(false);
    To(&Player::IdleLogic);
}

/// The room ends bullets by their ids, so all clients give them the same ones.
void Player::FollowBulletCount(std::uint32_t count) {
    if (!IsControlPlayer()) ResetBulletCount(static_cast<std::int32_t>(count % OstravinsSharedUtil::ActorBulletMaxNum));
}

// The moves of others come in bursts: those of one step become one.

void Player::AddMoveCommand(const ActionCommandData& command) {
    const std::int32_t former = isAdded && !isMoveKept ? moveCommand.MoveCommand.ActionTime : 0;
    isAdded = true;
    isMoveKept = false;
    ++moveAddCount;
    moveCommand = command;
    moveCommand.MoveCommand.ActionTime += former;
}

bool Player::IsBusy() const {
    if (CurState() == State::Attack) return !IsUnlockAttack();  // he can walk off then
    return IsOneOf(CurState(), State::ReadyBuilding, State::Building, State::UseSkill, State::UseItem,
                   State::AreaChange, State::Held, State::GeneralWait);
}

void Player::FlushCommand() {
    if (!isAdded || IsDead() || IsBusy() || IsOneOf(CurState(), State::Dead, State::Revive)) return;
    if (moveAddCount >= moveWarpThreshold) {
        moveCommand.MoveCommand.ActionTime = 1;
        // Physics has steps of its own: at such a speed it would carry him far beyond.
        const engine::Vec3& place = moveCommand.MoveCommand.TargetPosition;
        if (!IsFlying()) Object()->LookAt({place.x, Position().y, place.z});
        SetPosition(place);
        ForceMoveStop();
    }
    isAdded = false;
    curCommand = moveCommand;
    if (IsFlying()) return CreateMoveDist(curCommand.MoveCommand.TargetPosition, curCommand.MoveCommand.ActionTime);
    ResetAttack();
    animationController->ResetDamage();
    animationController->ResetSkill();
    To(&Player::MoveLogic);
}

/// An action lasts longer here than on his own device, from where he may have told where he stands by now.
void Player::ResetMoveCommand() {
    isMoveKept = isAdded = isAdded && IsBusy() && !IsDead();
    moveAddCount = 0;
}

// --- ends of actions

void Player::ToIdle() {
    if (IsReadyBuilding()) ComeToRest();
    else if (CurState() == State::UseSkill) FinishSkill();
    else if (CurState() == State::UseItem) FinishUseItem();
    else if (CurState() == State::Attack) FinishAttack();
}

void Player::ResetAttack() {
    SetAttackCount(0);
    isWaitCommand = false;
    animationController->FinishAttack();
}

void Player::FinishAttack() {
    ResetAttack();
    animationController->ToIdle();
    To(&Player::IdleLogic);
}

/// A timeline can lack the moment that starts the cool time: an action played to its end was used all the same.
void Player::FinishSkill() {
    isPassedCoolTimeTrigger = false;
    ExecuteSkill();
    animationController->ToIdle();
    To(&Player::IdleLogic);
    SetUseSkillId(0);
}

void Player::FinishUseItem() {
    isPassedCoolTimeTrigger = false;
    ExecuteSkill();
    animationController->ToIdle();
    To(&Player::IdleLogic);
    SetUseItemId(0);
}

// --- what it may do

bool Player::IsCanActState() const {
    return !IsDamageAction() && !IsOneOf(CurState(), State::AreaChange, State::Held, State::Paralysis);
}

/// What another player did before lasts longer here than on his own device, where he goes on already. Only the word of
/// his death overtakes his last acts.
bool Player::CanBegin(ActionType action) const {
    if (!IsControlPlayer()) return !IsDead();
    return action == ActionType::Attack ? CurState() != State::Attack && IsCanActState() : !IsDamageAction();
}

bool Player::CanTarget() const {
    return !isStatusDead && !isContinueWaiting && !IsInvincible() &&
           !IsOneOf(CurState(), State::Dead, State::Revive, State::AreaChange);
}

bool Player::CanGiveDamageState() const { return IsOneOf(CurState(), State::Attack, State::UseSkill, State::UseItem); }

bool Player::IsAcceptUseSkill() const { return !IsDead() && IsOneOf(CurState(), State::Idle, State::Attack); }

bool Player::IsReadyBuilding() const {
    return IsOneOf(CurState(), State::BuildingMove, State::ReadyBuilding, State::ReadyBuildingIdle);
}

bool Player::IsActiveTimeLine() const { return timeLine && CanGiveDamageState(); }

// --- at rest

bool Player::IdleLogic(Signal signal) {
    if (signal == Signal::Enter) {
        if (CurState() != State::Move) placeDelay = SettlingSteps;
        actionFrame = 1;
        SetMoveVector({0, 0, 0});
        animationController->MoveStop();
        HitCollisionController()->DeactivateAllAttackHitCollision();
        SetCurState(HaveReadyBuilding() ? State::ReadyBuildingIdle : State::Idle);
        if (!HaveReadyBuilding()) EnabledWeapons(true, true, true);
        // A death that waits for the end of a fade is still to come.
        if (ActorParameter()->Hp > 0 && !IsReceiveDestroyCommand()) isStatusDead = false;
        doResetIdle = true;
        autoHealReadyFrame = bsm->ClientRoomFrame();
        if (AreaChangePoint* point = std::exchange(reserverdAreaChangePoint, nullptr))
            areaChangeCallback(ActorId(), *point);
    } else if (signal == Signal::Execute) {
        if (std::exchange(doResetIdle, false)) animationController->ResetIdle();
        TellPlaceInTime();
        if (IsControlPlayer()) WaitAutoHeal();
    } else if (IsControlPlayer() && autoHealController && autoHealController->IsActive()) {
        EndAutoHeal(true);
    }
    return true;
}

void Player::GeneralWait() { To(&Player::GeneralWaitLogic); }

bool Player::GeneralWaitLogic(Signal signal) {
    if (signal == Signal::Enter) SetCurState(State::GeneralWait);
    return true;
}
