#include <algorithm>
#include <span>

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/EnemyRecords.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "masterdata/TableContainer.h"
#include "realtime/ActionHistoryManager.h"

using Ostravins::ActorType;
using Ostravins::AIShared::BehaviorActionType;

namespace {

enum TargetPattern : std::uint8_t { RandomPlayer, Hated, Nearest };
constexpr std::uint8_t HuntsAtOnce = 1, WaitsForDamage = 2;  // search patterns

constexpr std::int32_t Steps(std::int32_t milliseconds) { return milliseconds * 60 / 1000; }
constexpr float Metres(std::uint32_t thousandths) { return static_cast<float>(thousandths) / 1000; }
constexpr float Square(float value) { return value * value; }

/// 0 when the chances end below the draw. Their sum wraps at 256, alike on every client.
std::size_t ChoiseZakoAIIndexByRatio(std::int32_t draw, std::span<const std::uint8_t> chances) {
    std::uint8_t total = 0;
    for (std::size_t i = 0; i < chances.size(); ++i) {
        total = static_cast<std::uint8_t>(total + chances[i]);
        if (total > draw) return i;
    }
    return 0;
}

}  // namespace

// --- what it is like

void Enemy::ZakoAISetup(bool isActiveAtFirst) {
    const auto& tables = *BattleSceneManager().TableContainer();
    Ostravins::Master::EnemyZakoAIParam row;
    if (!tables.GetEnemyZakoAIData(master->masterTuneParam.ZakoAIId, row)) return;
    auto& ai = *zako;
    ai.isActiveAtFirst = isActiveAtFirst;
    ai.isAssaultPlayer = isActiveAtFirst || row.SearchPattern == HuntsAtOnce;
    ai.searchPattern = row.SearchPattern;
    ai.targetSelectPattern = row.TargetSelect;
    ai.isFixTarget = row.FixTarget;
    SetLinkRate(row.LinkAttack);
    ai.shortAttackRate = {row.ShortMoveRate, row.ShortAttack1Rate, row.ShortAttack2Rate, row.ShortAttack3Rate};
    ai.middleAttackRate = {row.MiddleMoveRate, row.MiddleAttack1Rate, row.MiddleAttack2Rate, row.MiddleAttack3Rate};
    auto& sheet = *tables.EnemyZakoAIAccessor();
    row.ShortActionIDsValue(sheet, ai.shortAttackRate.ActionIds);
    row.MiddleActionIDsValue(sheet, ai.middleAttackRate.ActionIds);
    ai.AIMoveIntervalMin = Steps(row.SearchActionSpanMin), ai.AIMoveIntervalMax = Steps(row.SearchActionSpanMax);
    ai.AIAssaultIntervalMin = Steps(row.AssaultActionSpanMin),
    ai.AIAssaultIntervalMax = Steps(row.AssaultActionSpanMax);
    SetSearchDestination(Metres(row.SearchRange));
    ai.linkDestination = Metres(row.LinkRange);
    ai.battleFieldInRange = Square(Metres(row.BattleFieldInRange));
    ai.battleFieldOutRange = Square(Metres(row.BattleFieldOutRange));
    ai.searchRangeMin = row.SearchRangeMin, ai.searchRangeMax = row.SearchRangeMax;
    ai.shortRange = Metres(row.ShortRange), ai.middleRange = Metres(row.MiddleRange);
    ai.searchMoveSpeed = Metres(MasterEnemyParam().MoveSpeed);
    ai.assaultMoveSpeedRatio = static_cast<float>(row.AssaultMoveRatio) / 100;
    assaultMoveSpeed = ai.searchMoveSpeed * ai.assaultMoveSpeedRatio;

    // Two points to walk to in each quarter around its home, a near and a far one.
    const Vec3 home = EnemyInfo() ? EnemyInfo()->SpawnPosition : Position();
    const auto min = static_cast<std::int32_t>(row.SearchRangeMin), max = static_cast<std::int32_t>(row.SearchRangeMax);
    for (std::int32_t i = 0; i < static_cast<std::int32_t>(ai.randomWalkPoints.size()); ++i) {
        const std::int32_t quarter = i / 2 * 90;
        const auto angle = static_cast<float>(xorShift.RandRangeIncludeMax(quarter, quarter + 90));
        const std::int32_t distance = i % 2 == 0 ? xorShift.RandRangeIncludeMax(min, max / 2)
                                                 : xorShift.RandRangeIncludeMax(min + (max - min) / 2, max);
        ai.randomWalkPoints[static_cast<std::size_t>(i)] =
            home + engine::Rotate(engine::AngleAxis(angle, engine::Up), engine::Forward) *
                       (static_cast<float>(distance) / 1000);
    }
    ZakoExtraAISetup(row);
}

void Enemy::ZakoExtraAISetup(const Ostravins::Master::EnemyZakoAIParam& row) {
    if (!BattleSceneManager().TableContainer()->GetEnemyZakoExtraAIData(row.SpecialActionId, zako->ExtraParam))
        ResetExtraAIParam();
}

const Ostravins::Master::EnemyZakoExtraAIParam& Enemy::ExtraParam() const { return zako->ExtraParam; }
float Enemy::GetBaseShortRange() const { return zako->shortRange; }
float Enemy::GetBaseMiddleRange() const { return zako->middleRange; }

std::int32_t Enemy::GetRandomInterval(std::int32_t min, std::int32_t max) {
    return zako->randElapsedInterval = xorShift.RandRangeIncludeMax(min, max);
}
std::int32_t Enemy::GetZakoAIMoveInterval() {
    return GetRandomInterval(zako->AIMoveIntervalMin, zako->AIMoveIntervalMax);
}
std::int32_t Enemy::GetZakoAIAssaultInterval() {
    return GetRandomInterval(zako->AIAssaultIntervalMin, zako->AIAssaultIntervalMax);
}

void Enemy::SetPlanInterval(std::int32_t steps) {
    SetAIPlanningInverval(steps);
    currentAIPlanInterval = steps;
}

void Enemy::ZakoAIChangeAssault() { ZakoAIChange(true); }
void Enemy::ZakoAIChangeSearch() { ZakoAIChange(false); }

void Enemy::ZakoAIChange(bool isAssault) {
    using Pattern = Enemy_ZakoAI::ZakoAIActPattern;
    zako->actPattern = isAssault ? Pattern::Assault : Pattern::Search;
    SetCurrentAssaultMoveSpeedRatio(isAssault ? zako->assaultMoveSpeedRatio : 1);
    SetMoveSpeedBySec(isAssault ? assaultMoveSpeed : zako->searchMoveSpeed);
    master->masterEnemyParam.MoveSpeed = static_cast<std::uint32_t>(engine::ToInt(MoveSpeedBySec() * 1000));
}

// --- its plans

void Enemy::ZakoAIProcess() {
    if (IsDead() || RiseSpecialAction()) return;
    if (zako->isAssaultPlayer) ZakoAIAssaultProcess();
    else if (zako->searchPattern != WaitsForDamage) ZakoAICounterProcess();
}

bool Enemy::RiseSpecialAction() {
    const auto& extra = zako->ExtraParam;
    if (extra.Possibility == 0 || extra.LogicInterval != 0 || runningState == State::PlayTimeLine ||
        !xorShift.IsInRange(0, 100, extra.Possibility))
        return false;
    coprocessor->PlayTimeLineState(static_cast<std::uint8_t>(extra.TimeLineId), false);
    return true;
}

void Enemy::ZakoAIAssaultProcess() { ZakoAIPlan(&Enemy::ZakoAIMoveCheckPlayer); }
void Enemy::ZakoAICounterProcess() { ZakoAIPlan(&Enemy::ZakoAIMoveCheckDamaged); }

void Enemy::ZakoAIPlan(bool (Enemy::*check)(const ActorBase&)) {
    ActorBase* target = BattleSceneManager().GetActor(TargetActorType(), TargetActorId());
    if (target && IsBehind(*target)) {
        if (CheckAndEscape(false)) return;
        ZakoAIChangeAssault();
        ZakoAIMove(target->Position());
    } else if (target && zako->actPattern == Enemy_ZakoAI::ZakoAIActPattern::Assault) ZakoAIAssaultAttack(target);
    else ZakoAIMoveFunc(target, check);
}

/// The client that drives it has it near its prey, who got away here by what that word took on its way. By itself it
/// would let him go, and he would be seen fighting nobody.
bool Enemy::IsBehind(const ActorBase& prey) const {
    const bool isAssault = zako->targetSelectPattern == Hated;  // others turn to whom they don't go for yet
    return isAssault && IsDrivenElsewhere() && CanHunt(prey) && !CheckRange(prey.Position(), SearchDestination()) &&
           CheckRange(prey.Position(), SearchDestination() * 2);
}

bool Enemy::ZakoAIMoveCheckDamaged(const ActorBase&) {
    const bool wasDamaged = IsDamaged();
    SetIsDamaged(false);
    return wasDamaged;
}

bool Enemy::ZakoAIMoveCheckPlayer(const ActorBase& target) {
    return ZakoAIMoveCheckDamaged(target) || CheckRange(target.Position(), SearchDestination());
}

void Enemy::ZakoAIMoveFunc(ActorBase* target, bool (Enemy::*check)(const ActorBase&)) {
    if (CheckAndEscape(false)) return;
    // Whom it hunts is for the client to say that drives it.
    ActorBase* found = target && IsDrivenElsewhere() ? target : ZakoAISearchPlayer();
    if (found && CanHunt(*found)) {
        const bool isHeld = found->ActorId() == TargetActorId() && found->ActorType() == TargetActorType();
        // Hate is each client's own: a new target waits for the assault, and is told to nobody before. That it lets go
        // of the one it had is for all to know.
        if (zako->targetSelectPattern != Hated || isHeld) SetTargetActor(found->ActorId(), found->ActorType(), false);
        else if (TargetActorId() != 0) ResetTarget();
        target = found;
    }
    if (!target || target->IsDead()) ZakoAIWalkOn();
    else if ((this->*check)(*target)) {
        ZakoAIChangeAssault();
        ZakoAIFirstAssault(*target);
        if (LinkRate() != 0) ZakoAILinkAttack(target->ActorId(), target->ActorType());
    } else ZakoAIMove(GetZakoAIRandomMoveDir());
}

void Enemy::ZakoAIAssaultAttack(ActorBase* target) {
    ZakoAIChangeAssault();
    if (CheckAndEscape(!target || target->IsDead())) return;
    ActorBase* chosen = nullptr;
    if (CheckAssaultRange(target, chosen)) {
        const std::int32_t draw = xorShift.RandRange(0, 100);
        const Vec3 place = chosen->Position();
        if (CheckRange(place, zako->shortRange)) ZakoAIActByRatio(place, false, draw);
        else if (CheckRange(place, zako->middleRange)) ZakoAIActByRatio(place, true, draw);
        else if (zako->isFixTarget || IsForceTarget()) ZakoAIActByRatio(place, false, draw);
        SetPlanInterval(GetZakoAIAssaultInterval());
    } else ZakoAIWalkOn();
    if (IsForceTarget() && IsFinishTimeForceTarget()) ResetForceTarget();
}

bool Enemy::CheckAssaultRange(ActorBase* target, ActorBase*& chosen) {
    chosen = target;
    if (!target || target->IsDead() || !target->IsAffectToTarget(AreaId())) {
        ResetTarget();
        SetIsForceTarget(false);
        return false;
    }
    if (zako->isFixTarget || IsForceTarget()) return true;
    if (!CheckRange(target->Position(), SearchDestination())) {
        ResetTarget();
        return false;
    }
    if (zako->targetSelectPattern == Hated)
        if (ActorBase* hated =
                EnemyMisc::GetStandardHateActor(BattleSceneManager(), *this, AreaId(), 0, SearchDestination()))
            chosen = hated;
    return true;
}

void Enemy::ZakoAIActByRatio(Vec3 destination, bool isMiddle, std::int32_t draw) {
    const auto& ratio = isMiddle ? zako->middleAttackRate : zako->shortAttackRate;
    const std::uint8_t chances[] = {ratio.Move, ratio.Attack1, ratio.Attack2, ratio.Attack3};
    const std::size_t choice = ChoiseZakoAIIndexByRatio(draw, chances);
    if (choice == 0) ZakoAIMove(destination);
    else ZakoAIAttack(destination, ratio.ActionIds[choice - 1]);
}

void Enemy::ZakoAIAttack(Vec3 destination, std::int32_t attackActionId) {
    if (const ActorBase* target = ZakoAISearchPlayer())
        RegisterZakoAICommand(BehaviorActionType::Attack, destination, GetZakoAIAssaultInterval(), target->ActorId(),
                              target->ActorType(), attackActionId);
}

void Enemy::ZakoAIMove(Vec3 destination) {
    RegisterZakoAICommand(BehaviorActionType::Move, destination, GetZakoAIMoveInterval(), TargetActorId(),
                          TargetActorType(), 0);
}

void Enemy::RegisterZakoAICommand(BehaviorActionType kind, Vec3 destination, std::int32_t interval,
                                  std::uint32_t targetId, ::Ostravins::ActorType targetType, std::int32_t attackId) {
    EnemyAIData data;
    data.ActionType = kind;
    data.TargetActorType = targetType;
    data.TargetActorId = targetId;
    data.ActionId = attackId;
    data.NextIntervalFrame = interval;
    const Vec3 path[] = {Position(), destination};
    RegisterAICommand(data, BattleSceneManager().PathFinderManager()->AddPath(path), false);
    SetPlanInterval(interval);
}

void Enemy::ZakoAIWalkOn() {
    const Vec3 next = GetZakoAIRandomMoveDir();
    ZakoAIChangeSearch();
    ZakoAIMove(next);
}

void Enemy::ZakoAIFirstAssault(ActorBase& target) {
    ZakoAIMove(target.Position());
    SetTargetActor(target.ActorId(), target.ActorType(), false);
    SetAIPlanningInverval(GetZakoAIAssaultInterval());
    currentAIPlanInterval = 0;
}

void Enemy::ZakoAIFollowLock(ActorBase& target, std::uint32_t newCtrlID) {
    // This client drives it itself already. One that another hands over would else hunt somebody else here than there.
    if (controlPlayer && newCtrlID == controlPlayer->ActorId() && newCtrlID == ctrlID) return;
    const bool isHunting = zako->actPattern == Enemy_ZakoAI::ZakoAIActPattern::Assault &&
                           TargetActorId() == target.ActorId() && TargetActorType() == target.ActorType();
    SetTargetActorUwagaki(target.ActorId(), target.ActorType(), newCtrlID);
    // It plans here as there, with the same numbers: what it has decided by itself, or would not do there either, must
    // not lead it elsewhere.
    if (isHunting || !CheckRange(target.Position(), SearchDestination())) return;
    const Ostravins::OstravinsXorShift numbers = xorShift;
    ZakoAIFirstAssault(target);
    ZakoAIMove(target.Position());
    xorShift = numbers;
}

void Enemy::ZakoAILinkAttack(std::uint32_t targetActorId, ::Ostravins::ActorType targetActorType) {
    ActorBase* target = BattleSceneManager().GetActor(targetActorType, targetActorId);
    if (!target) return;
    for (const auto& other : BattleSceneManager().EnemyManager()->GetActiveActors()) {
        if (!other || other->MasterId() != MasterId() || xorShift.RandRange(0, 100) >= LinkRate() ||
            engine::Distance(other->Position(), Position()) >= zako->linkDestination)
            continue;
        other->ZakoAIChangeAssault();
        other->ZakoAIFirstAssault(*target);
    }
}

bool Enemy::CheckAndEscape(bool isCheckBack) {
    if (IsOutRangeEscaped()) return true;
    if (!EnemyInfo()) return false;
    const Vec3 home = EnemyInfo()->SpawnPosition;
    const float distance = Square(engine::Distance(Position(), home));
    if (distance >= zako->battleFieldOutRange) {
        SetNextState(State::EscapeOutRange, false);
        BattleSceneManager().ActionHistoryManager()->RegistEnemyOutRange(BattleSceneManager().GameFrame(), ActorId());
        return true;
    }
    if (!isCheckBack || distance < zako->battleFieldInRange) return false;
    ZakoAIMove(home);
    return true;
}

// --- whom and where

ActorBase* Enemy::ZakoAISearchPlayer() {
    const auto& bsm = BattleSceneManager();
    const auto& players = EnemyMisc::GetActivePlayers(bsm);
    if (players.empty()) return nullptr;
    switch (zako->targetSelectPattern) {
        case RandomPlayer: return EnemyMisc::GetRandomPlayer(bsm, AreaId(), Position(), 0, SearchDestination(), true);
        case Hated: {
            ActorBase* hated = EnemyMisc::GetStandardHateActor(bsm, *this, AreaId(), 0, SearchDestination());
            return hated ? hated : players.front().Get();
        }
        case Nearest: {
            // Of those who stand, or it would lie in wait beside whom it has felled.
            const auto stands = [](const engine::Ref<Player>& player) { return player->IsTargetable(); };
            const auto first = std::ranges::find_if(players, stands);
            Player* nearest = (first == players.end() ? players.front() : *first).Get();
            float least = engine::Distance(nearest->Position(), Position());
            for (const auto& player : players) {
                const float distance = engine::Distance(player->Position(), Position());
                if (distance >= least || distance >= SearchDestination() || !player->IsAffectToTarget(AreaId()) ||
                    !stands(player))
                    continue;
                least = distance;
                nearest = player.Get();
            }
            return nearest;
        }
        default: return players.front().Get();
    }
}

engine::Vec3 Enemy::GetZakoAIRandomMoveDir() {
    auto& ai = *zako;
    if (MasterEnemyParam().MoveSpeed == 0 || ai.searchRangeMin == 0 || ai.searchRangeMax == 0) {
        xorShift.Rand();
        return {0, 0, 0};
    }
    constexpr auto count = static_cast<std::int32_t>(Enemy_ZakoAI::RandomWalkPointNum);
    ai.currentRandomWalkPoint = (ai.currentRandomWalkPoint + xorShift.RandRange(1, count)) % count;
    return ai.randomWalkPoints[static_cast<std::size_t>(ai.currentRandomWalkPoint)];
}

void Enemy::ResetTarget() { SetTargetActor(0, ActorType::None, false); }

void Enemy::SetForceTarget(ActorBase* target, RoomFrame finishFrame) {
    SetIsForceTarget(false);
    if (!target) return;
    SetTargetActor(target->ActorId(), target->ActorType(), false);
    SetIsForceTarget(true);
    if (!IsBoss()) ZakoAIChangeAssault();
    zako->forceTargetStartTime = BattleSceneManager().ClientRoomFrame();
    zako->forceTargetFinishTime = finishFrame;
}

ActorBase* Enemy::SetForceTarget(RoomFrame finishFrame) {
    ActorBase* target = ZakoAISearchPlayer();
    SetForceTarget(target, finishFrame);
    return target;
}

ActorBase* Enemy::SetForceTargetForBoss(RoomFrame finishFrame) {
    ActorBase* target = EnemyMisc::GetRandomPlayer(BattleSceneManager(), true);
    SetForceTarget(target, finishFrame);
    return target;
}

bool Enemy::IsFinishTimeForceTarget() const {
    return BattleSceneManager().ClientRoomFrame() >= zako->forceTargetFinishTime;
}

void Enemy::ResetForceTarget() {
    SetIsForceTarget(false);
    ZakoAIWalkOn();
}

void Enemy::ResetForceTargetForBoss() { SetIsForceTarget(false); }

void Enemy::ResetForceTargetLimit(std::uint16_t limit) {
    constexpr std::int32_t framesASecond = 300;
    SetForceTargetLimit(limit);
    zako->forceTargetFinishTime = zako->forceTargetStartTime + limit * framesASecond;
}

void Enemy::ResetExtraAIParam() {
    SetIsForceTarget(false);
    zako->forceTargetStartTime = zako->forceTargetFinishTime = {};
    SetForceTargetLimit(0);
}
