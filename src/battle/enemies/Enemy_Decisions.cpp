#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/ActorUtility.h"
#include "battle/actors/TimeLineData.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyRecords.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/enemies/ZakoAI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/SpawnPoint.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableContainer.h"
#include "realtime/ActionHistoryManager.h"

using Ostravins::ActorType;
using Ostravins::AIShared::BehaviorActionType;

void Enemy::ReceiveAIRoutine(const ActionCommandData& action) {
    const auto& decision = action.BossAICommand;
    if (IsDead()) return BattleSceneManager().PathFinderManager()->ClearPath(decision.PathId);
    aiArg = decision.Arg1;
    if (decision.ActionNumber != -1) {
        if (aiData) aiData->ActionNumber = decision.ActionNumber;
        if (actionFinishData) actionFinishData->ActionNumber = decision.ActionNumber;
        SetBulletOptionId(decision.ActionNumber);
    }
    SetCurrentMeleeRange(decision.ActionId);
    const auto go = [&](std::int32_t newActionId, State state) {
        actionId = newActionId;
        ReceiveAIRoutineSetPath(action);
        nextAIStateReserv = state;
        leaderAskedFrom.reset();
        if (IsBoss() && !pathPositions.empty()) leaderAskedFrom = pathPositions.front();
    };
    const auto turn = [&](::Ostravins::ActorType type, std::uint32_t id, bool isForce) {
        if (aiData) aiData->TargetActorType = type, aiData->TargetActorId = id;
        SetTargetActor(id, type, isForce);
    };
    switch (decision.ActionType) {
        case BehaviorActionType::Attack:
            turn(decision.TargetActorType, decision.TargetActorId, true);
            go(decision.ActionId, State::Attack);
            break;
        case BehaviorActionType::AttackAfterMove:
            SetBuildingDestroyerCollisions(decision.IsDestroyBuildingMove);
            turn(decision.TargetActorType, decision.TargetActorId, true);
            go(decision.ActionId, State::Move);
            break;
        case BehaviorActionType::BuildingDestroyMove: SetBuildingDestroyerCollisions(true); [[fallthrough]];
        case BehaviorActionType::Move: go(0, State::Move); break;
        case BehaviorActionType::AreaChange:
            NextAreaPoint = {static_cast<std::int32_t>(decision.TargetActorId), decision.ActionId};
            actionId = 0;
            turn(ActorType::None, 0, false);
            nextAIStateReserv = State::AreaExit;
            break;
        case BehaviorActionType::Routing: ReceiveAIRoutineSetPath(action); break;
        case BehaviorActionType::SpawnEnemy: ReceiveAIRoutineSpawnEnemy(action); break;
        case BehaviorActionType::Musou: ReceiveAIRoutineSetMusou(action); break;
        case BehaviorActionType::Cancel:
            taken.BreakOff();
            askedFrom.reset();
            if (nextStateReserv == State::AreaEnter) break;  // it arrives all the same, and asks from there
            SetNextState(State::Idle, true);
            OnFinishedAction();
            break;
        default: break;
    }
}

void Enemy::ReceiveAIRoutineSetPath(const ActionCommandData& action) {
    auto& paths = *BattleSceneManager().PathFinderManager();
    const std::int32_t id = action.BossAICommand.PathId;
    const auto* path = paths.GetPath(id);
    if (path) pathPositions.assign(path->Path.begin(), path->Path.end());
    else pathPositions.clear();
    paths.ClearPath(id);
    pathIndex = 0;
}

/// Whoever came late, or missed an action, has it elsewhere. From there it would never do what it does for the others.
/// But what has moved it since it asked from the same place as theirs has moved theirs, too.
void Enemy::CatchUp() {
    constexpr float farOff = 1;
    const Vec3 here = askedFrom.value_or(Position());
    const Vec3 there = std::exchange(leaderAskedFrom, std::nullopt).value_or(here);
    const bool isAstray = engine::Distance({there.x, here.y, there.z}, here) > farOff;
    if (isAstray && !CheckRange(there, farOff)) SetPosition({there.x, Position().y, there.z});
}

void Enemy::ReceiveAIRoutineSpawnEnemy(const ActionCommandData& action) {
    auto& [actorIds, count] = spawningWork;
    if (static_cast<std::size_t>(count) < actorIds.size())
        actorIds[static_cast<std::size_t>(count++)] = action.BossAICommand.TargetActorId;
}

void Enemy::ReceiveAIRoutineSetMusou(const ActionCommandData&) { coprocessor->OnEventSetMusou(); }

void Enemy::RegisterAICommand(const EnemyAIData& data, std::int32_t pathId, bool isSendServer) {
    auto& bsm = BattleSceneManager();
    if (isSendServer) {
        bsm.ActionHistoryManager()->RegistBossAIDecideCommand(bsm.GameFrame(), bsm.GameTime(), ActorId(), data, pathId);
        return;
    }
    ActionCommandData action;
    auto& decision = action.Begin(&ActionCommandData::BossAICommand);
    decision.ActionType = data.ActionType;
    decision.ActionId = data.ActionId;
    decision.TargetActorType = data.TargetActorType;
    decision.TargetActorId = data.TargetActorId;
    decision.PathId = pathId;
    decision.ActionNumber = -1;
    ReceiveAIRoutine(action);
}

void Enemy::OnFinishedAction() {
    const Vec3 here = Position();
    if (!askedFrom) askedFrom = here;  // some actions ask more than once
    // A call that something broke off here has brought its brood elsewhere.
    if (IsBoss() && !IsDead()) BattleSceneManager().SpawnEnemy(*this, 0, 0);
    if (!IsBoss() || !actionFinishData || actionFinishData->ActionNumber == -1) return;
    if (nextAIStateReserv) return;  // the answer would be lost if it were answered again
    RegisterAICommand(*actionFinishData, BattleSceneManager().PathFinderManager()->AddPath({&here, 1}), true);
}

void Enemy::AskAfterBrokenAction() {
    if (!askedFrom && GetNextState() != State::Blow) OnFinishedAction();
}

void Enemy::OnWaitNextAIDecide(std::uint8_t nextTimeLineId) {
    SetNextState(State::WaitRelayAIDecide, true);
    coprocessor->PlayTimeLineState(nextTimeLineId, true);
    OnFinishedAction();
}

void Enemy::SetCurrentMeleeRange(std::int32_t newActionId) {
    const bool isKnown =
        newActionId != 0 &&
        BattleSceneManager().TableContainer()->GetEnemyActionData(
            MasterEnemyParam().TimeLineGroupId, static_cast<std::uint32_t>(newActionId), master->masterEnemyAction);
    currentMeleeRange = isKnown ? static_cast<float>(master->masterEnemyAction.MeleeRange) / 1000 : 0;
}

ActorBase* Enemy::GetTargetActor() const {
    switch (TargetActorType()) {
        case ActorType::Player:
        case ActorType::Enemy:
        case ActorType::Building: return BattleSceneManager().GetActor(TargetActorType(), TargetActorId());
        default: return nullptr;
    }
}

/// Some buffs draw all blows on whoever has them.
bool Enemy::IsHeldBy(const ActorBase& target) const {
    constexpr std::size_t holds = Ostravins::Master::StatusEffectType::FixedAttackTarget;
    const auto* parameters = target.ParamContainer();
    return parameters && target.IsAffectToTarget(AreaId()) &&
           parameters->StatusEffectContainer().GetCompositeBuffDatas(true, true, true)[holds].IsActive;
}

bool Enemy::IsDrivenElsewhere() const {
    const ActorBase* leader = zako->Leader();
    return leader && leader != BattleSceneManager().ControlPlayer();
}

bool Enemy::CanHunt(const ActorBase& actor) const { return actor.IsTargetable() && actor.IsAffectToTarget(AreaId()); }

void Enemy::CheckTarget() {
    const ActorBase* target = GetTargetActor();
    if (target && !CanHunt(*target)) SetTargetActor(0, ActorType::None, false);
    if (target || !aiData || IsDead()) return;
    const ActorBase* prey = BattleSceneManager().GetActor(aiData->TargetActorType, aiData->TargetActorId);
    if (prey && CanHunt(*prey)) SetTargetActor(prey->ActorId(), prey->ActorType(), false);
}

void Enemy::SetTargetActor(std::uint32_t targetActorId, ::Ostravins::ActorType targetActorType, bool isForce) {
    const ActorBase* current = GetTargetActor();
    if (current && IsHeldBy(*current)) return;
    auto& bsm = BattleSceneManager();
    if (IsBoss()) {
        SetTargetActorType(targetActorType), SetTargetActorId(targetActorId);
        return;
    }

    // One that hunts nobody is anybody's.
    const ActorBase* me = bsm.ControlPlayer();
    const bool mayTurn = isForce || (ctrlID == 0 ? targetActorId != 0 : !IsDrivenElsewhere());
    if (!me || !mayTurn) return;
    if (current && !current->IsTargetable()) targetActorId = 0, targetActorType = ActorType::None;
    const bool isHeld = ctrlID != 0 && TargetActorId() == targetActorId && TargetActorType() == targetActorType;
    // Nobody elsewhere: his device would let it go at once.
    const ActorBase* target = bsm.GetActor(targetActorType, targetActorId);
    if (isHeld || (target && !target->IsAffectToTarget(AreaId()))) return;
    // It follows the device of whom it hunts. A building has none that could say whom it hunts next.
    SetTargetActorUwagaki(
        targetActorId, targetActorType, targetActorType == ActorType::Building ? me->ActorId() : targetActorId);
    ZakoAI().TellTarget();
}

void Enemy::SetTargetActorUwagaki(std::uint32_t targetActorId, ::Ostravins::ActorType targetActorType,
                                  std::uint32_t newCtrlID) {
    ctrlID = newCtrlID;
    SetTargetActorId(targetActorId);
    SetTargetActorType(targetActorType);
}

void Enemy::ReceiveAreaChange(std::uint8_t areaId, std::uint8_t pointId) {
    if (const auto* map = BattleSceneManager().MapManager().Get())
        SetRespawnPosition(
            map->GetSpawnPositionFromPoint(IsBoss() ? SpawnPointType::Boss : SpawnPointType::Zako, areaId, pointId));
    SetAreaId(areaId);
    if (nextAIStateReserv == State::AreaExit) nextAIStateReserv.reset();  // it has left already
    SetNextState(State::AreaEnter, false);
}

void Enemy::OnModeChange(const timeline::EnemyModeChange& modeChangeEvent, std::uint32_t effectHandle) {
    if (currentModeEffectHandle != 0 && efxPlayer) {
        if (modeEffectFinishTrigger != 0)
            efxPlayer->KickTriggerHandleID(currentModeEffectHandle, modeEffectFinishTrigger);
        else efxPlayer->StopHandleID(currentModeEffectHandle);
    }
    modeEffectFinishTrigger = 0;
    currentModeEffectHandle = effectHandle;

    auto& mode = master->modeDataBuffer;
    if (!ActorUtility::ChangeMode(MasterId(), Level(), modeChangeEvent.ModeId, mode, *ParamContainer(),
                                  *BattleSceneManager().TableContainer()))
        return;
    if (modeChangeEvent.ModeId != 0 && modeChangeEvent.IsEffectPlay)
        modeEffectFinishTrigger = modeChangeEvent.FinishedEffectTrigger;
    SetModeRatio(static_cast<float>(mode.MotionSpeedRatio) / 100);
    animationController->SetMode(mode.ChangeMove);
}

void Enemy::TeleportReady() { coprocessor->TeleportReady(); }
void Enemy::Teleport() { coprocessor->Teleport(AreaId(), static_cast<std::uint8_t>(aiArg)); }

engine::Vec3 Enemy::GetSummonPosition() {
    const std::int32_t farthest = master->summonParam.SummonDist;
    if (farthest == 0) return Position();
    const auto angle = static_cast<float>(xorShift.RandRange(0, 360));
    const auto distance = static_cast<float>(xorShift.RandRange(0, farthest));
    return Position() + engine::Rotate(engine::AngleAxis(angle, engine::Up), engine::Forward) * distance;
}
