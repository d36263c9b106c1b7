#include "battle/enemies/EnemyCoprocessor.h"

#include <algorithm>

#include "battle/actors/ActorParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/EnemyTimeLinePlayer.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuilding.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/MapManager.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/GameSound.h"

REGISTER_COMPONENT(EnemyBlank)

using AnimatorState = EnemyAnimationController::AnimatorState;
using Ostravins::AIShared::BehaviorActionType;
using State = Enemy::State;

namespace {

constexpr float NearlyFinished = 0.99f, MoveTimeLimit = 30, ApproachTimeLimit = 15, RouteInterval = 1.5f;
constexpr std::uint32_t HasEntered = 1, HasLeft = 3;

/// What TryUpdateMovePath tells.
enum MoveResult : std::int32_t { OnTheWay = 0, Arrived = 1, AroundObstacle = -4 };
bool IsOnTheWay(std::int32_t result) { return result == OnTheWay || result == AroundObstacle; }

}  // namespace

EnemyCoprocessor::~EnemyCoprocessor() = default;

void EnemyCoprocessor::Setup(Enemy& owner) {
    enemy = &owner;
    timeLine = engine::MakeOwn<EnemyTimeLinePlayer>(owner.BattleSceneManager(), owner);
}

BattleSceneManager& EnemyCoprocessor::Hub() const { return enemy->BattleSceneManager(); }
float EnemyCoprocessor::Now() const { return Hub().GameRealTime(); }
ActorBase* EnemyCoprocessor::Target() const { return Hub().GetActor(enemy->TargetActorType(), enemy->TargetActorId()); }
void EnemyCoprocessor::Play(AnimatorState state, float speed) {
    enemy->GetAnimationController()->SetAnimatorState(state, speed);
}

/// The animation is over when the model has come to its end; `then` runs once.
template <class F>
void EnemyCoprocessor::PlayAndThen(AnimatorState state, F then) {
    Play(state, 1);
    enemy->GetAnimationController()->SetFinishAnimatorState(
        engine::Bind(this,
                     [state, then](AnimatorState finished) {
                         if (finished == state) then();
                     }),
        NearlyFinished);
}
void EnemyCoprocessor::ForgetAnimationEnd() {
    enemy->GetAnimationController()->SetFinishAnimatorState(nullptr, NearlyFinished);
}

// --- what happens to it

void EnemyCoprocessor::OnHitAttack(DamageCommand& command) {
    hitAttackHistory.push_back({command.ActionId, command.DefenseActorType, command.DefenseActorId});
}

bool EnemyCoprocessor::IsHitAttack(std::uint32_t damageParamId) const {
    return std::ranges::any_of(hitAttackHistory, [&](const HitAttackData& hit) {
        return hit.ActionId == damageParamId && hit.DefenseActorType == enemy->TargetActorType() &&
               hit.DefenseActorId == enemy->TargetActorId();
    });
}

void EnemyCoprocessor::OnEventWince() {
    enemy->SetCurrentDamageType(Enemy::DamageType::Wince);
    enemy->SetNextState(State::Damaged, false);
}

void EnemyCoprocessor::OnEventBlow(Vec3, float) {
    enemy->SetCurrentDamageType(Enemy::DamageType::Blow);
    enemy->SetNextState(State::Damaged, false);
}

void EnemyCoprocessor::OnEventKnockBack(Vec3, float, bool) {
    enemy->SetCurrentDamageType(Enemy::DamageType::KnockBack);
    enemy->SetNextState(State::Knockback, false);
}

void EnemyCoprocessor::OnEventFaint() {
    enemy->SetCurrentDamageType(Enemy::DamageType::Faint);
    enemy->SetNextState(State::Faint, false);
}

void EnemyCoprocessor::OnEventDown(float) {
    enemy->SetCurrentDamageType(Enemy::DamageType::Down);
    enemy->SetNextState(State::Downed, false);
}

void EnemyCoprocessor::OnEventParalysis() { enemy->SetNextState(State::Paralysis, false); }

void EnemyCoprocessor::OnEventHitStop(std::int32_t hitStopFrame, std::int32_t delayFrame) {
    enemy->GetAnimationController()->SetStopFrame(RoomFrame{hitStopFrame}, RoomFrame{delayFrame});
}

void EnemyCoprocessor::OnEventEscape() { enemy->SetEscape(true); }
void EnemyCoprocessor::OnEventEscapeFinish() { enemy->ExecuteEscape(); }

std::uint32_t EnemyCoprocessor::OnEventPlayEffect(std::uint32_t reqNo) {
    auto* effects = enemy->GetEffectPlayer();
    if (!enemy->IsThereOwner() || !effects) return 0;
    return effects->Play(reqNo, enemy->ActorId(), enemy->Position(), enemy->Object()->Rotation());
}

std::uint32_t EnemyCoprocessor::OnEventPlaySound(std::uint32_t reqNo) {
    auto* sounds = enemy->GetSoundPlayer();
    return enemy->IsThereOwner() && sounds ? sounds->Request(reqNo, enemy->ActorId(), enemy->Position()) : 0;
}

// --- idle and moving

void EnemyCoprocessor::OnFinishedMainState(Enemy::State) {
    const auto next = enemy->GetNextState();
    if (next && Enemy::StateInterruptibleAIs[static_cast<std::size_t>(*next)]) enemy->SetAIRequest();
}

bool EnemyCoprocessor::OnEnterMainStateIdle() {
    Play(AnimatorState::Idle, enemy->ModeRatio());
    enemy->SetMoveVector({0, 0, 0});
    enemy->AskAfterBrokenAction();
    idleTimer.Reset(Now(), static_cast<float>(Enemy::DefaultAIPlanInterval) / 60);
    return true;
}

bool EnemyCoprocessor::OnExecuteMainStateIdle() {
    if (enemy->IsAIHosting() && enemy->IsEnableAI() && idleTimer.CheckElapsed(Now())) {
        enemy->SetAIRequest();
        idleTimer.Reset(Now(), idleTimer.Limit);
    }
    return true;
}

bool EnemyCoprocessor::OnEnterMainStateDemo() {
    PlayAndThen(AnimatorState::Appear, [this] {
        enemy->ToIdle();
        ForgetAnimationEnd();
    });
    return true;
}

bool EnemyCoprocessor::OnEnterMainStateMove() {
    if (enemy->TryStartMovePath(enemy->GetPathPositions(), 1, enemy->MoveSpeedBySec(), MoveTimeLimit)) {
        Play(AnimatorState::Run, 1);
        targetDestPosition = enemy->GetPathPositions().back();
    } else enemy->ToIdle();
    return true;
}

bool EnemyCoprocessor::OnExecuteMainStateMove() {
    const std::int32_t result = enemy->TryUpdateMovePath(targetDestPosition, enemy->MoveSpeedBySec(), 0);
    if (IsOnTheWay(result)) return true;
    if (result == Arrived && enemy->IsBoss()) {
        if (enemy->GetActionId() != 0) {  // it came to strike
            enemy->SetNextState(State::Attack, false);
            return true;
        }
        enemy->OnFinishedAction();
    } else if (auto* decision = enemy->GetAIData()) {  // a boss that found no way
        decision->ActionType = BehaviorActionType::Alert;
        decision->TargetPosition = targetDestPosition;
        decision->PathPositions = {enemy->Position()};
        enemy->RegisterAICommand(*decision, Hub().PathFinderManager()->AddPath(decision->PathPositions), true);
    }
    enemy->ToIdle();
    enemy->SetBuildingDestroyerCollisions(false);
    return true;
}

bool EnemyCoprocessor::OnExitMainStateMove() {
    enemy->SetMoveVector({0, 0, 0});
    return true;
}

// --- damage and death

bool EnemyCoprocessor::OnEnterMainStateDamaged() {
    enemy->GetHitCollisionController()->DeactivateAllAttackHitCollision();
    const auto recover = [this] { enemy->ChangeAfterDamageState(); };
    switch (enemy->CurrentDamageType()) {
        case Enemy::DamageType::Wince:
            PlayAndThen(AnimatorState::Wince, recover);
            enemy->ForceMoveStop();
            break;
        case Enemy::DamageType::Blow:
        case Enemy::DamageType::KnockBack: PlayAndThen(AnimatorState::Blow, recover); break;
        default: enemy->ToIdle(); break;
    }
    return true;
}

bool EnemyCoprocessor::OnExecuteMainStateDamaged() {
    enemy->GetHitCollisionController()->DeactivateAllAttackHitCollision();
    const auto type = enemy->CurrentDamageType();
    if (type != Enemy::DamageType::Wince && type != Enemy::DamageType::Blow && type != Enemy::DamageType::KnockBack)
        enemy->SetNextState(enemy->StAilmentController()->Paralysis().IsActive ? State::Paralysis : State::Idle, false);
    return true;
}

bool EnemyCoprocessor::OnExitMainStateDamaged() {
    enemy->GetHitCollisionController()->DeactivateAllAttackHitCollision();
    ForgetAnimationEnd();
    return true;
}

bool EnemyCoprocessor::OnExecuteMainStateDead() {
    const auto& animation = *enemy->GetAnimationController();
    const bool staysOnGround = !enemy->IsNeedDestroyBlow();
    if (!staysOnGround && !animation.IsBlowFinished() && animation.IsBlowPlaying())
        return enemy->DeathBlowLogic(Signal::Execute);
    const bool isOver = !staysOnGround && animation.IsBlowFinished();
    enemy->GetHitCollisionController()->DeactivateAllAttackHitCollision();
    enemy->GetHitCollisionController()->DeactivateDefenseHitCollision();
    if (!isOver) Play(staysOnGround ? AnimatorState::Death : AnimatorState::Blow, 1);
    enemy->ForceMoveStop();
    SetDeadAnimationFinishState();
    return true;
}

void EnemyCoprocessor::SetDeadAnimationFinishState() {
    enemy->GetAnimationController()->SetFinishAnimatorState(
        engine::Bind(this,
                     [this](AnimatorState finished) {
                         if (finished != AnimatorState::Death && finished != AnimatorState::Blow) return;
                         ForgetAnimationEnd();
                         if (enemy->IsBoss()) enemy->ForceMoveStop();
                     }),
        NearlyFinished);
}

bool EnemyCoprocessor::OnExitMainStateDead() {
    enemy->GetHitCollisionController()->ActivateDefenseHitCollision();
    enemy->GetAnimationController()->Reset(1);
    return true;
}

// --- attacks

bool EnemyCoprocessor::OnEnterMainStateAttack() {
    enemy->SetMoveSpeed(enemy->GetBaseMoveSpeed());
    CommonEnterMoveAttack(enemy->GetActionId(), Target());
    return true;
}

void EnemyCoprocessor::CommonEnterMoveAttack(std::int32_t actionId, ActorBase* targetActor) {
    if (!targetActor) TryStartMeleeAttack(actionId);
    else {
        const Vec3 place = targetActor->Position();
        const bool isBuilding = targetActor->ActorType() == Ostravins::ActorType::Building;
        const auto* building = isBuilding ? static_cast<BattleBuilding*>(targetActor) : nullptr;
        const bool isInReach =
            enemy->MoveSpeedBySec() <= 0 || enemy->CheckRange(place, enemy->GetBaseMeleeRange() + enemy->MoveHitSize());
        const bool standsInTheWay = building && (building->IsWall() || building->IsDecoy()) &&
                                    enemy->CheckRange(place, enemy->MoveHitSize() + building->MoveHitSize());
        if (!isInReach && !standsInTheWay) {
            isMeleeAttack = false;
            if (enemy->TryStartMovePath(enemy->GetPathPositions(), 1, enemy->MoveSpeedBySec(), ApproachTimeLimit)) {
                Play(AnimatorState::Run, enemy->MoveSpeedRatio() * enemy->CurrentAssaultMoveSpeedRatio());
                routeTimer.Reset(Now(), RouteInterval);
            } else enemy->ToIdle();
            return;
        }
        enemy->SetDirectionToTarget(*targetActor);
        if (isBuilding) TryStartMeleeSimpleAttack(actionId);
        else TryStartMeleeAttack(actionId);
    }
    isMeleeAttack = true;
    enemy->SetMoveVector({0, 0, 0});
}

void EnemyCoprocessor::CommonEnterStandAttack(std::int32_t actionId, ActorBase* targetActor) {
    if (targetActor) enemy->SetDirectionToTarget(*targetActor);
    TryStartMeleeAttack(actionId);
    isMeleeAttack = true;
}

void EnemyCoprocessor::TryStartMeleeAttack(std::int32_t actionId) {
    if (enemy->GetActionListByIndex(actionId - 1, tmpActionId))
        enemy->TransitionSubState(SubStateAttackStandard, {this, &EnemyCoprocessor::ProcSubStateAttackStandard});
    else enemy->ToIdle();
}

void EnemyCoprocessor::TryStartMeleeSimpleAttack(std::int32_t actionId) {
    enemy->SetPathPositions({});
    TryStartMeleeAttack(enemy->IsInActionListIndex(actionId - 1) ? actionId : 2);
}

/// The timeline says when it is over. Without one, nothing would.
void EnemyCoprocessor::StartTimeLine() {
    const auto flow = Hub().EnemyManager()->GetTimeLineFlowData(enemy->MasterId(), tmpActionId);
    timeLine->Start(flow);
    if (!flow) enemy->ToIdle();
}

bool EnemyCoprocessor::ProcSubStateAttackStandard(Signal signal) {
    switch (signal) {
        case Signal::Enter:
            hitAttackHistory.clear();
            enemy->SetMoveVector({0, 0, 0});
            StartTimeLine();
            break;
        case Signal::Execute: timeLine->UpdateLogic(Hub().ClientRoomFrame()); break;
        case Signal::Exit:
            timeLine->Reset();
            enemy->SetMoveVector({0, 0, 0});
            break;
    }
    return true;
}

bool EnemyCoprocessor::OnExecuteMainStateAttack() {
    if (isMeleeAttack) {
        if (!enemy->IsSubStateBusy()) enemy->ToIdle();
        return true;
    }
    // Nearer to its target elsewhere, it has struck there. Here it would run after it, and never do what comes next.
    if (enemy->IsBoss() && enemy->IsNextDecided()) return enemy->ToIdle(), true;
    ActorBase* target = Target();
    const bool isInRange = target && enemy->CheckRange(target->Position(), enemy->GetBaseMeleeRange());
    bool isWayOver = true;
    if (target) {
        const auto& path = enemy->GetPathPositions();
        const Vec3 end = path.empty() ? enemy->Position() : path.back();
        isWayOver = !IsOnTheWay(enemy->TryUpdateMovePath(end, enemy->MoveSpeedBySec(), 0));
    }
    if (isInRange || isWayOver) {
        if (isInRange) enemy->SetDirectionToTarget(*target);
        TryStartMeleeAttack(enemy->GetActionId());
        isMeleeAttack = true;
        enemy->SetMoveVector({0, 0, 0});
    } else if (enemy->IsAIHosting() && routeTimer.CheckElapsed(Now())) AskForRoute(*target);
    return true;
}

/// The target has gone elsewhere: a boss asks for another way, a mob gives up.
void EnemyCoprocessor::AskForRoute(const ActorBase& target) {
    if (!enemy->IsBoss()) return enemy->ToIdle();
    if (auto* decision = enemy->GetAIData()) {
        decision->ActionType = BehaviorActionType::Routing;
        decision->ActionId = enemy->GetActionId();
        decision->TargetPosition = target.Position();
        decision->PathPositions = {enemy->Position(), target.Position()};
        enemy->RegisterAICommand(*decision, Hub().PathFinderManager()->AddPath(decision->PathPositions), true);
    }
    routeTimer.Reset(Now(), RouteInterval);
}

/// Only here is it over: it may have gone through several sub-states, and the room answers each word with a new action.
bool EnemyCoprocessor::OnExitMainStateAttack() {
    enemy->ResetSubState();
    enemy->AskAfterBrokenAction();
    enemy->SetMoveVector({0, 0, 0});
    return true;
}

bool EnemyCoprocessor::OnEnterMainStateCast() {
    Play(AnimatorState::Cast, 1);
    return true;
}

// --- areas, teleports and what lies outside

bool EnemyCoprocessor::OnEnterMainStateAreaEnter() {
    areaChangeStep = 0;
    enemy->ForceMoveStop();
    enemy->SetRotationEuler({0, enemy->RotationEuler().y, 0});
    enemy->SetPosition(enemy->RespawnPosition());
    enemy->SetBuildingDestroyerCollisions(true);
    PlayAndThen(AnimatorState::AreaEnter, [this] { areaChangeStep = HasEntered; });
    return true;
}

bool EnemyCoprocessor::OnExecuteMainStateAreaEnter() {
    if (areaChangeStep == HasEntered) enemy->ToIdle();
    return true;
}

bool EnemyCoprocessor::OnExitMainStateAreaEnter() {
    enemy->SetMoveVector({0, 0, 0});
    enemy->SetBuildingDestroyerCollisions(false);
    return true;
}

bool EnemyCoprocessor::OnEnterMainStateAreaExit() {
    areaChangeStep = 0;
    enemy->ForceMoveStop();
    ChangeEnableAllCollisions(false);
    PlayAndThen(AnimatorState::AreaExit, [this] { areaChangeStep = HasLeft; });
    return true;
}

bool EnemyCoprocessor::OnExitMainStateAreaExit() {
    enemy->SetMoveVector({0, 0, 0});
    ChangeEnableAllCollisions(true);
    return true;
}

void EnemyCoprocessor::SetCanBeHit(bool canBeHit) {
    if (canBeHit) enemy->GetHitCollisionController()->ActivateDefenseHitCollision();
    else enemy->GetHitCollisionController()->DeactivateDefenseHitCollision();
}

void EnemyCoprocessor::ChangeEnableAllCollisions(bool isEnable) {
    enemy->GetMoveCollider()->SetEnabled(isEnable);
    SetCanBeHit(isEnable);
}

void EnemyCoprocessor::SetLeaping(bool isLeaping) {
    enemy->SetBuildingDestroyerCollisions(isLeaping);
    ChangeEnableAllCollisions(!isLeaping);
}

void EnemyCoprocessor::TeleportReady() { enemy->Taken().Take({this, &EnemyCoprocessor::SetLeaping}, true); }

void EnemyCoprocessor::Teleport(std::uint8_t areaNo, std::uint8_t pointNo) {
    if (const auto* map = Hub().MapManager().Get())
        enemy->SetPosition(map->GetSpawnPositionFromPoint(SpawnPointType::Boss, areaNo, pointNo));
    enemy->Taken().GiveBack({this, &EnemyCoprocessor::SetLeaping});
}

bool EnemyCoprocessor::OnSuicide() {
    enemy->ActorParameter()->Hp = 0;
    enemy->ReceiveDestroyCommand(0);
    return true;
}

void EnemyCoprocessor::SetOutside(bool isOutside) {
    enemy->SetHidden(isOutside);
    SetCanBeHit(!isOutside);
    enemy->SetCanTargetLockOn(!isOutside);
}

/// An action may leave it there; a later one brings it back.
bool EnemyCoprocessor::OnGoOutSide() {
    enemy->Taken().Take({this, &EnemyCoprocessor::SetOutside}, true);
    return true;
}

bool EnemyCoprocessor::OnBackFromOutSide(Vec3 position) {
    enemy->SetPosition({position.x, 0, position.z});
    enemy->Taken().GiveBack({this, &EnemyCoprocessor::SetOutside});
    return true;
}

// --- timelines of their own

void EnemyCoprocessor::PlayTimeLineState(std::uint8_t timelineId, bool isIgnoreState) {
    tmpActionId = timelineId;
    if (!isIgnoreState) enemy->SetNextState(State::PlayTimeLine, false);
}

bool EnemyCoprocessor::OnEnterMainStatePlayTimeLine() {
    timeLine->Reset();
    StartTimeLine();
    return true;
}

bool EnemyCoprocessor::OnExecuteMainStatePlayTimeLine() {
    timeLine->UpdateLogic(Hub().ClientRoomFrame());
    return true;
}

bool EnemyCoprocessor::OnExitMainStatePlayTimeLine() {
    timeLine->Reset();
    return true;
}

void EnemyCoprocessor::OnEventFinishTimeLine() {
    if (enemy->CurrentMainState() != State::PlayTimeLine) return;
    ForgetAnimationEnd();
    enemy->ForceMoveStop();
    OnFinishedMainState(State::PlayTimeLine);
}

// --- it has run too far from where it belongs

void EnemyCoprocessor::OnReceivedEscapeOutRange() {
    if (!enemy->IsOutRangeEscaped() && !enemy->IsDead()) enemy->SetNextState(State::EscapeOutRange, true);
}

bool EnemyCoprocessor::OnEnterEscapeOutRange() {
    if (const auto* info = enemy->EnemyInfo().Get()) {
        enemy->SetMoveVector(engine::Normalize(info->SpawnPosition - enemy->Position()) * enemy->MoveSpeedBySec());
        if (enemy->MoveVector() != Vec3(0, 0, 0)) enemy->Object()->LookAt(enemy->Position() + enemy->MoveVector());
    }
    Play(AnimatorState::Run, 1);
    enemy->GetHitCollisionController()->DeactivateAllAttackHitCollision();
    SetCanBeHit(false);
    enemy->SetEscapeShader();
    curEscapeTime = EscapeTime;
    return true;
}

bool EnemyCoprocessor::OnExecuteEscapeOutRange() {
    enemy->GetAnimationController()->UpdateStopFrame(Hub().ClientRoomFrame());
    curEscapeTime -= Hub().GameDeltaTime();
    enemy->SetEscapeColor(engine::Clamp01(curEscapeTime / EscapeTime));
    return curEscapeTime > 0;
}
