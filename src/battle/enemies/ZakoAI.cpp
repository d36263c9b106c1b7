#include "battle/enemies/ZakoAI.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/EnemyRecords.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/FollowCamera.h"
#include "battle/world/MapManager.h"
#include "masterdata/TableContainer.h"
#include "realtime/ActionHistoryManager.h"

using Ostravins::ActorType;
using Ostravins::AIShared::BehaviorActionType;

namespace {

enum TargetPattern : std::uint8_t { RandomPlayer, Hated, Nearest };
constexpr std::uint8_t HuntsAtOnce = 1, WaitsForDamage = 2;  // search patterns

constexpr std::int32_t longestWay = 40;                    // steps that word of a plan takes to another device
constexpr float sight = 40;                                // from how far a player sees what it does
constexpr std::int32_t numbersSpan = 600, wayToRoom = 75;  // room frames; told of in time, a plan has equal numbers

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

void ZakoAI::ZakoAISetup(bool isActiveFromStart) {
    const auto& tables = *enemy->BattleSceneManager().TableContainer();
    Ostravins::Master::EnemyZakoAIParam row;
    if (!tables.GetEnemyZakoAIData(enemy->master->masterTuneParam.ZakoAIId, row)) return;
    isActiveAtFirst = isActiveFromStart;
    isAssaultPlayer = isActiveAtFirst || row.SearchPattern == HuntsAtOnce;
    searchPattern = row.SearchPattern;
    targetSelectPattern = row.TargetSelect;
    isFixTarget = row.FixTarget;
    enemy->SetLinkRate(row.LinkAttack);
    shortAttackRate = {row.ShortMoveRate, row.ShortAttack1Rate, row.ShortAttack2Rate, row.ShortAttack3Rate};
    middleAttackRate = {row.MiddleMoveRate, row.MiddleAttack1Rate, row.MiddleAttack2Rate, row.MiddleAttack3Rate};
    auto& sheet = *tables.EnemyZakoAIAccessor();
    row.ShortActionIDsValue(sheet, shortAttackRate.ActionIds);
    row.MiddleActionIDsValue(sheet, middleAttackRate.ActionIds);
    AIMoveIntervalMin = Steps(row.SearchActionSpanMin), AIMoveIntervalMax = Steps(row.SearchActionSpanMax);
    AIAssaultIntervalMin = Steps(row.AssaultActionSpanMin), AIAssaultIntervalMax = Steps(row.AssaultActionSpanMax);
    enemy->SetSearchDestination(Metres(row.SearchRange));
    linkDestination = Metres(row.LinkRange);
    battleFieldInRange = Square(Metres(row.BattleFieldInRange));
    battleFieldOutRange = Square(Metres(row.BattleFieldOutRange));
    searchRangeMin = row.SearchRangeMin, searchRangeMax = row.SearchRangeMax;
    shortRange = Metres(row.ShortRange), middleRange = Metres(row.MiddleRange);
    searchMoveSpeed = Metres(enemy->MasterEnemyParam().MoveSpeed);
    assaultMoveSpeedRatio = static_cast<float>(row.AssaultMoveRatio) / 100;
    enemy->assaultMoveSpeed = searchMoveSpeed * assaultMoveSpeedRatio;

    // Two points to walk to in each quarter around its home, a near and a far one.
    const Vec3 home = enemy->EnemyInfo() ? enemy->EnemyInfo()->SpawnPosition : enemy->Position();
    const auto min = static_cast<std::int32_t>(row.SearchRangeMin), max = static_cast<std::int32_t>(row.SearchRangeMax);
    for (std::int32_t i = 0; i < static_cast<std::int32_t>(randomWalkPoints.size()); ++i) {
        const std::int32_t quarter = i / 2 * 90;
        const auto angle = static_cast<float>(enemy->xorShift.RandRangeIncludeMax(quarter, quarter + 90));
        const std::int32_t distance = i % 2 == 0 ? enemy->xorShift.RandRangeIncludeMax(min, max / 2)
                                                 : enemy->xorShift.RandRangeIncludeMax(min + (max - min) / 2, max);
        randomWalkPoints[static_cast<std::size_t>(i)] =
            home + engine::Rotate(engine::AngleAxis(angle, engine::Up), engine::Forward) *
                       (static_cast<float>(distance) / 1000);
    }
    ZakoExtraAISetup(row);
}

void ZakoAI::ZakoExtraAISetup(const Ostravins::Master::EnemyZakoAIParam& row) {
    if (!enemy->BattleSceneManager().TableContainer()->GetEnemyZakoExtraAIData(row.SpecialActionId, extraParam))
        ResetExtraAIParam();
}

std::int32_t ZakoAI::GetRandomInterval(std::int32_t min, std::int32_t max) {
    return enemy->xorShift.RandRangeIncludeMax(min, max);
}

void ZakoAI::SetPlanInterval(std::int32_t steps) {
    enemy->SetAIPlanningInverval(steps);
    enemy->currentAIPlanInterval = steps;
}

void ZakoAI::ZakoAIChange(bool isAssault) {
    actPattern = isAssault ? ZakoAIActPattern::Assault : ZakoAIActPattern::Search;
    enemy->SetCurrentAssaultMoveSpeedRatio(isAssault ? assaultMoveSpeedRatio : 1);
    enemy->SetMoveSpeedBySec(isAssault ? enemy->assaultMoveSpeed : searchMoveSpeed);
    enemy->master->masterEnemyParam.MoveSpeed =
        static_cast<std::uint32_t>(engine::ToInt(enemy->MoveSpeedBySec() * 1000));
}

// --- its plans

void ZakoAI::ZakoAIProcess() {
    const bool isIdle = !isAssaultPlayer && searchPattern == WaitsForDamage;
    if (enemy->IsDead() || (!isIdle && !IsTimeToPlan()) || RiseSpecialAction() || isIdle) return;
    if (isAssaultPlayer) ZakoAIAssaultProcess();
    else ZakoAICounterProcess();
}

/// Whose device tells the others of its plans: who drives it, else who keeps its area. In the open world, which nobody
/// keeps, the first of those who see it.
std::uint32_t ZakoAI::Teller() const {
    const auto& bsm = enemy->BattleSceneManager();
    if (enemy->ctrlID != 0) return enemy->ctrlID;
    if (!bsm.IsWorldMode()) return bsm.MapManager() ? bsm.MapManager()->GetAreaOwenerId(enemy->AreaId()) : 0;
    std::uint32_t first = 0;
    for (const auto& player : bsm.PlayerManager()->GetActiveActors())
        if (player && (first == 0 || player->ActorId() < first) && enemy->CheckRange(player->Position(), sight))
            first = player->ActorId();
    return first;
}

bool ZakoAI::IsToldFromHere() const {
    const ActorBase* me = enemy->BattleSceneManager().ControlPlayer();
    return me && Teller() == me->ActorId();
}

bool ZakoAI::IsAheadOf(std::uint32_t heardCtrlID) const {
    return IsToldFromHere() && (heardCtrlID == 0 || heardCtrlID == enemy->ctrlID);
}

/// All devices plan alike, but see their players elsewhere, and so draw other numbers and lead it other ways. One tells
/// of each plan, and the others make it when they hear of it, with the same numbers.
bool ZakoAI::IsTimeToPlan() {
    const auto& bsm = enemy->BattleSceneManager();
    const auto* players = bsm.PlayerManager();
    isFollowing = std::exchange(isPlanTold, false);
    if (!players || players->GetActiveActors().size() < 2 || isFollowing) return true;
    if (IsToldFromHere()) {
        if (Count(bsm.ClientRoomFrame()) % numbersSpan >= numbersSpan - wayToRoom) return false;
        TellTarget();
        BeginNumbers(ShortVector2::FromPosition(enemy->Position()).ToPosition(), bsm.ClientRoomFrame());
    } else if (patience > 0 && players->GetActor(Teller())) {
        --patience;
        return false;
    }
    patience = longestWay;
    return true;
}

void ZakoAI::BeginNumbers(Vec3 place, RoomFrame told) {
    constexpr std::uint32_t spread = 2654435761;
    enemy->xorShift.ResetSeed(
        (enemy->ActorId() * 1000 + static_cast<std::uint32_t>(Count(told) / numbersSpan)) * spread);
    const auto nearest = std::ranges::min_element(
        randomWalkPoints, {}, [place](Vec3 point) { return std::hypot(point.x - place.x, point.z - place.z); });
    currentRandomWalkPoint = static_cast<std::int32_t>(nearest - randomWalkPoints.begin());
}

bool ZakoAI::RiseSpecialAction() {
    if (extraParam.Possibility == 0 || extraParam.LogicInterval != 0 ||
        enemy->runningState == Enemy::State::PlayTimeLine || !enemy->xorShift.IsInRange(0, 100, extraParam.Possibility))
        return false;
    enemy->coprocessor->PlayTimeLineState(static_cast<std::uint8_t>(extraParam.TimeLineId), false);
    return true;
}

void ZakoAI::TellTarget() const {
    const auto& bsm = enemy->BattleSceneManager();
    const ShortVector2 place = ShortVector2::FromPosition(enemy->Position());
    bsm.ActionHistoryManager()->RegistZakoTargetLock(
        bsm.GameFrame(), bsm.GameTime(), enemy->ActorId(), enemy->TargetActorId(), enemy->TargetActorType(),
        enemy->ctrlID, place.x, place.z);
}

void ZakoAI::ZakoAIPlan(Check check) {
    ActorBase* target = enemy->BattleSceneManager().GetActor(enemy->TargetActorType(), enemy->TargetActorId());
    if (target && IsBehind(*target)) {
        if (CheckAndEscape(false)) return;
        ZakoAIChangeAssault();
        ZakoAIMove(target->Position());
    } else if (target && actPattern == ZakoAIActPattern::Assault) ZakoAIAssaultAttack(target);
    else ZakoAIMoveFunc(target, check);
}

/// The client that drives it has it near its prey, who got away here by what that word took on its way. By itself it
/// would let him go, and he would be seen fighting nobody.
bool ZakoAI::IsBehind(const ActorBase& prey) const {
    const bool isAssault = targetSelectPattern == Hated;  // others turn to whom they don't go for yet
    return isAssault && enemy->IsDrivenElsewhere() && enemy->CanHunt(prey) &&
           !enemy->CheckRange(prey.Position(), enemy->SearchDestination()) &&
           enemy->CheckRange(prey.Position(), enemy->SearchDestination() * 2);
}

bool ZakoAI::ZakoAIMoveCheckDamaged(const ActorBase&) {
    const bool wasDamaged = enemy->IsDamaged();
    enemy->SetIsDamaged(false);
    return wasDamaged;
}

bool ZakoAI::ZakoAIMoveCheckPlayer(const ActorBase& target) {
    return ZakoAIMoveCheckDamaged(target) || enemy->CheckRange(target.Position(), enemy->SearchDestination());
}

void ZakoAI::ZakoAIMoveFunc(ActorBase* target, Check check) {
    if (CheckAndEscape(false)) return;
    ActorBase* found = FindPrey();
    if (found && enemy->CanHunt(*found)) {
        const bool isHeld =
            found->ActorId() == enemy->TargetActorId() && found->ActorType() == enemy->TargetActorType();
        // Hate is each client's own: a new target waits for the assault, and is told to nobody before. That it lets go
        // of the one it had is for all to know.
        if (targetSelectPattern != Hated || isHeld) enemy->SetTargetActor(found->ActorId(), found->ActorType(), false);
        else if (enemy->TargetActorId() != 0) ResetTarget();
        target = found;
    }
    if (!target || target->IsDead()) ZakoAIWalkOn();
    else if ((this->*check)(*target)) {
        if (isFollowing) return ZakoAIAssaultAttack(target);
        ZakoAIChangeAssault();
        ZakoAIFirstAssault(*target);
        if (enemy->LinkRate() != 0) ZakoAILinkAttack(target->ActorId(), target->ActorType());
    } else ZakoAIMove(GetZakoAIRandomMoveDir());
}

void ZakoAI::ZakoAIAssaultAttack(ActorBase* target) {
    ZakoAIChangeAssault();
    if (CheckAndEscape(!target || target->IsDead())) return;
    ActorBase* chosen = nullptr;
    if (CheckAssaultRange(target, chosen)) {
        const std::int32_t draw = enemy->xorShift.RandRange(0, 100);
        const Vec3 place = chosen->Position();
        if (enemy->CheckRange(place, shortRange)) ZakoAIActByRatio(place, false, draw);
        else if (enemy->CheckRange(place, middleRange)) ZakoAIActByRatio(place, true, draw);
        else if (isFixTarget || enemy->IsForceTarget()) ZakoAIActByRatio(place, false, draw);
        SetPlanInterval(GetZakoAIAssaultInterval());
    } else ZakoAIWalkOn();
    if (enemy->IsForceTarget() && IsFinishTimeForceTarget()) ResetForceTarget();
}

bool ZakoAI::CheckAssaultRange(ActorBase* target, ActorBase*& chosen) {
    chosen = target;
    if (!target || target->IsDead() || !target->IsAffectToTarget(enemy->AreaId())) {
        ResetTarget();
        enemy->SetIsForceTarget(false);
        return false;
    }
    if (isFixTarget || enemy->IsForceTarget()) return true;
    if (!enemy->CheckRange(target->Position(), enemy->SearchDestination())) {
        ResetTarget();
        return false;
    }
    if (targetSelectPattern == Hated && !isFollowing)
        if (ActorBase* hated = EnemyMisc::GetStandardHateActor(
                enemy->BattleSceneManager(), *enemy, enemy->AreaId(), 0, enemy->SearchDestination())) {
            chosen = hated;
            // Or the others would see it go elsewhere.
            enemy->SetTargetActor(hated->ActorId(), hated->ActorType(), false);
        }
    return true;
}

void ZakoAI::ZakoAIActByRatio(Vec3 destination, bool isMiddle, std::int32_t draw) {
    const auto& ratio = isMiddle ? middleAttackRate : shortAttackRate;
    const std::uint8_t chances[] = {ratio.Move, ratio.Attack1, ratio.Attack2, ratio.Attack3};
    const std::size_t choice = ChoiseZakoAIIndexByRatio(draw, chances);
    if (choice == 0) ZakoAIMove(destination);
    else ZakoAIAttack(destination, ratio.ActionIds[choice - 1]);
}

void ZakoAI::ZakoAIAttack(Vec3 destination, std::int32_t attackActionId) {
    if (const ActorBase* target = FindPrey())
        RegisterZakoAICommand(BehaviorActionType::Attack, destination, GetZakoAIAssaultInterval(), target->ActorId(),
                              target->ActorType(), attackActionId);
}

void ZakoAI::ZakoAIMove(Vec3 destination) {
    RegisterZakoAICommand(BehaviorActionType::Move, destination, GetZakoAIMoveInterval(), enemy->TargetActorId(),
                          enemy->TargetActorType(), 0);
}

void ZakoAI::RegisterZakoAICommand(BehaviorActionType kind, Vec3 destination, std::int32_t interval,
                                   std::uint32_t targetId, ::Ostravins::ActorType targetType, std::int32_t attackId) {
    Enemy::EnemyAIData data;
    data.ActionType = kind;
    data.TargetActorType = targetType;
    data.TargetActorId = targetId;
    data.ActionId = attackId;
    data.NextIntervalFrame = interval;
    const Vec3 path[] = {enemy->Position(), destination};
    enemy->RegisterAICommand(data, enemy->BattleSceneManager().PathFinderManager()->AddPath(path), false);
    SetPlanInterval(interval);
}

void ZakoAI::ZakoAIWalkOn() {
    const Vec3 next = GetZakoAIRandomMoveDir();
    ZakoAIChangeSearch();
    ZakoAIMove(next);
}

void ZakoAI::ZakoAIFirstAssault(ActorBase& target) {
    ZakoAIMove(target.Position());
    enemy->SetTargetActor(target.ActorId(), target.ActorType(), false);
    enemy->SetAIPlanningInverval(GetZakoAIAssaultInterval());
    enemy->currentAIPlanInterval = 0;
}

void ZakoAI::ZakoAIFollowLock(ActorBase& target, std::uint32_t newCtrlID) {
    const bool isKnown = enemy->TargetActorId() == target.ActorId() && enemy->TargetActorType() == target.ActorType();
    if (isKnown && newCtrlID == enemy->ctrlID) return;
    enemy->SetTargetActorUwagaki(target.ActorId(), target.ActorType(), newCtrlID);
    if ((isKnown && actPattern == ZakoAIActPattern::Assault) ||
        !enemy->CheckRange(target.Position(), enemy->SearchDestination()))
        return;
    ZakoAIFirstAssault(target);
    ZakoAIMove(target.Position());
}

void ZakoAI::FollowPlan(Vec3 place, RoomFrame told) {
    BeginNumbers(place, told);
    if (ComeTo(place)) {
        isPlanTold = true;
        enemy->currentAIPlanInterval = 0;
        return;
    }
    if (enemy->TargetActorId() != 0) ZakoAIChangeAssault();
    ZakoAIMove(place);
    patience = longestWay;
}

/// Where its teller has it. Nobody shall see it leap: before his eyes it has to go there.
bool ZakoAI::ComeTo(Vec3 place) {
    constexpr float farthest = 4;  // that equal plans may lead it apart
    const bool wasKnown = std::exchange(isPlaceKnown, true);
    if (enemy->CheckRange(place, farthest)) return true;
    const BattleCameraManager* cameras = enemy->BattleSceneManager().BattleCameraManager();
    const FollowCamera* camera = cameras ? cameras->GetFollowCamera() : nullptr;
    if (wasKnown && !enemy->IsOutsideMode() && camera && camera->IsInView(enemy->Position(), 0)) return false;
    enemy->SetPosition({place.x, enemy->Position().y, place.z});
    return true;
}

void ZakoAI::ZakoAILinkAttack(std::uint32_t targetActorId, ::Ostravins::ActorType targetActorType) {
    ActorBase* target = enemy->BattleSceneManager().GetActor(targetActorType, targetActorId);
    if (!target) return;
    for (const auto& other : enemy->BattleSceneManager().EnemyManager()->GetActiveActors()) {
        if (!other || other->MasterId() != enemy->MasterId() ||
            enemy->xorShift.RandRange(0, 100) >= enemy->LinkRate() ||
            engine::Distance(other->Position(), enemy->Position()) >= linkDestination)
            continue;
        other->ZakoAI().ZakoAIChangeAssault();
        other->ZakoAI().ZakoAIFirstAssault(*target);
    }
}

bool ZakoAI::CheckAndEscape(bool isCheckBack) {
    if (enemy->IsOutRangeEscaped()) return true;
    if (!enemy->EnemyInfo()) return false;
    const Vec3 home = enemy->EnemyInfo()->SpawnPosition;
    const float distance = Square(engine::Distance(enemy->Position(), home));
    if (distance >= battleFieldOutRange) {
        enemy->SetNextState(Enemy::State::EscapeOutRange, false);
        enemy->BattleSceneManager().ActionHistoryManager()->RegistEnemyOutRange(
            enemy->BattleSceneManager().GameFrame(), enemy->ActorId());
        return true;
    }
    if (!isCheckBack || distance < battleFieldInRange) return false;
    ZakoAIMove(home);
    return true;
}

// --- whom and where

/// That is for the device to say that tells of its plans: what each knows of players and of hate differs.
ActorBase* ZakoAI::FindPrey() {
    ActorBase* target = enemy->BattleSceneManager().GetActor(enemy->TargetActorType(), enemy->TargetActorId());
    return isFollowing || (target && enemy->IsDrivenElsewhere()) ? target : ZakoAISearchPlayer();
}

ActorBase* ZakoAI::ZakoAISearchPlayer() {
    const auto& bsm = enemy->BattleSceneManager();
    const auto& players = EnemyMisc::GetActivePlayers(bsm);
    if (players.empty()) return nullptr;
    switch (targetSelectPattern) {
        case RandomPlayer:
            return EnemyMisc::GetRandomPlayer(
                bsm, enemy->AreaId(), enemy->Position(), 0, enemy->SearchDestination(), true);
        case Hated: {
            ActorBase* hated =
                EnemyMisc::GetStandardHateActor(bsm, *enemy, enemy->AreaId(), 0, enemy->SearchDestination());
            return hated ? hated : players.front().Get();
        }
        case Nearest: {
            // Of those who stand, or it would lie in wait beside whom it has felled.
            const auto stands = [](const engine::Ref<Player>& player) { return player->IsTargetable(); };
            const auto first = std::ranges::find_if(players, stands);
            Player* nearest = (first == players.end() ? players.front() : *first).Get();
            float least = engine::Distance(nearest->Position(), enemy->Position());
            for (const auto& player : players) {
                const float distance = engine::Distance(player->Position(), enemy->Position());
                if (distance >= least || distance >= enemy->SearchDestination() ||
                    !player->IsAffectToTarget(enemy->AreaId()) || !stands(player))
                    continue;
                least = distance;
                nearest = player.Get();
            }
            return nearest;
        }
        default: return players.front().Get();
    }
}

engine::Vec3 ZakoAI::GetZakoAIRandomMoveDir() {
    if (enemy->MasterEnemyParam().MoveSpeed == 0 || searchRangeMin == 0 || searchRangeMax == 0) {
        enemy->xorShift.Rand();
        return {0, 0, 0};
    }
    constexpr auto count = static_cast<std::int32_t>(RandomWalkPointNum);
    currentRandomWalkPoint = (currentRandomWalkPoint + enemy->xorShift.RandRange(1, count)) % count;
    return randomWalkPoints[static_cast<std::size_t>(currentRandomWalkPoint)];
}

void ZakoAI::ResetTarget() { enemy->SetTargetActor(0, ActorType::None, false); }

void ZakoAI::SetForceTarget(ActorBase* target, RoomFrame finishFrame) {
    enemy->SetIsForceTarget(false);
    if (!target) return;
    enemy->SetTargetActor(target->ActorId(), target->ActorType(), false);
    enemy->SetIsForceTarget(true);
    if (!enemy->IsBoss()) ZakoAIChangeAssault();
    forceTargetStartTime = enemy->BattleSceneManager().ClientRoomFrame();
    forceTargetFinishTime = finishFrame;
}

ActorBase* ZakoAI::SetForceTarget(RoomFrame finishFrame) {
    ActorBase* target = ZakoAISearchPlayer();
    SetForceTarget(target, finishFrame);
    return target;
}

ActorBase* ZakoAI::SetForceTargetForBoss(RoomFrame finishFrame) {
    ActorBase* target = EnemyMisc::GetRandomPlayer(enemy->BattleSceneManager(), true);
    SetForceTarget(target, finishFrame);
    return target;
}

bool ZakoAI::IsFinishTimeForceTarget() const {
    return enemy->BattleSceneManager().ClientRoomFrame() >= forceTargetFinishTime;
}

void ZakoAI::ResetForceTarget() {
    enemy->SetIsForceTarget(false);
    ZakoAIWalkOn();
}

void ZakoAI::ResetForceTargetForBoss() { enemy->SetIsForceTarget(false); }

void ZakoAI::ResetForceTargetLimit(std::uint16_t limit) {
    constexpr std::int32_t framesASecond = 300;
    enemy->SetForceTargetLimit(limit);
    forceTargetFinishTime = forceTargetStartTime + limit * framesASecond;
}

void ZakoAI::ResetExtraAIParam() {
    enemy->SetIsForceTarget(false);
    forceTargetStartTime = forceTargetFinishTime = {};
    enemy->SetForceTargetLimit(0);
}
