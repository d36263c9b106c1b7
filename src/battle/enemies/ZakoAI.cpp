#include "battle/enemies/ZakoAI.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "battle/actors/ActorParamContainer.h"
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
constexpr std::int32_t numbersSpan = 300, wayToRoom = 75;  // room frames; told of in time, a plan has equal numbers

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
    assaultMoveSpeedRatio = static_cast<float>(row.AssaultMoveRatio) / 100;
    enemy->assaultMoveSpeed = enemy->GetBaseMoveSpeed() * assaultMoveSpeedRatio;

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
    enemy->currentAIPlanInterval = steps + (mind != Mind::Decides && enemy->IsDrivenElsewhere() ? longestWay : 0);
}

void ZakoAI::ZakoAIChange(bool isAssault) {
    actPattern = isAssault ? ZakoAIActPattern::Assault : ZakoAIActPattern::Search;
    enemy->SetCurrentAssaultMoveSpeedRatio(isAssault ? assaultMoveSpeedRatio : 1);
    enemy->SetMoveSpeed(enemy->GetBaseMoveSpeed());
}

// --- who leads it

/// All devices play it, but each sees its players elsewhere and draws other numbers. So one decides for it and tells of
/// each plan, which the others make with the same numbers: that of whom it hunts, else of who keeps its area. In the
/// open world, which nobody keeps, it's the first of those who see it.
const ActorBase* ZakoAI::Leader() const {
    constexpr float sight = 40;
    const auto& bsm = enemy->BattleSceneManager();
    const PlayerManager* players = bsm.PlayerManager();
    if (!players) return nullptr;
    if (const ActorBase* holder = players->GetActor(enemy->ctrlID)) return holder;
    if (!bsm.IsWorldMode())
        return bsm.MapManager() ? players->GetActor(bsm.MapManager()->GetAreaOwenerId(enemy->AreaId())) : nullptr;
    const ActorBase* first = nullptr;
    for (const auto& player : players->GetActiveActors())
        if (player && (!first || player->ActorId() < first->ActorId()) && enemy->CheckRange(player->Position(), sight))
            first = player.Get();
    return first;
}

bool ZakoAI::IsShared() const {
    const PlayerManager* players = enemy->BattleSceneManager().PlayerManager();
    return players && players->GetActiveActors().size() > 1;
}

bool ZakoAI::IsLedHere() const { return Leader() == enemy->BattleSceneManager().ControlPlayer(); }

bool ZakoAI::IsFollowing() const { return mind == Mind::Follows || (enemy->ctrlID != 0 && enemy->IsDrivenElsewhere()); }

bool ZakoAI::IsAheadOf(std::uint32_t heardCtrlID) const {
    return IsLedHere() && (heardCtrlID == 0 || heardCtrlID == enemy->ctrlID);
}

/// Whom it hunts, and where it is as it makes its next plan.
void ZakoAI::TellTarget() {
    const auto& bsm = enemy->BattleSceneManager();
    const ShortVector2 place = ShortVector2::FromPosition(enemy->Position());
    bsm.ActionHistoryManager()->RegistZakoTargetLock(
        bsm.GameFrame(), bsm.GameTime(), enemy->ActorId(), enemy->TargetActorId(), enemy->TargetActorType(),
        enemy->ctrlID, place.x, place.z);
    // Whoever hands it over goes by his own word, like all others.
    if (enemy->IsDrivenElsewhere()) FollowPlan(place.ToPosition(), bsm.ClientRoomFrame());
}

/// False while word of it would reach the others too late for the same numbers.
bool ZakoAI::TellPlan() {
    const auto& bsm = enemy->BattleSceneManager();
    if (mind == Mind::Follows || !IsLedHere() || !IsShared()) return true;
    if (Count(bsm.ClientRoomFrame()) % numbersSpan >= numbersSpan - wayToRoom) return false;
    TellTarget();
    BeginNumbers(ShortVector2::FromPosition(enemy->Position()).ToPosition(), bsm.ClientRoomFrame());
    return true;
}

void ZakoAI::ZakoAIFollowLock(ActorBase& target, std::uint32_t newCtrlID) {
    enemy->SetTargetActorUwagaki(target.ActorId(), target.ActorType(), newCtrlID);
}

void ZakoAI::FollowPlan(Vec3 place, RoomFrame told) {
    BeginNumbers(place, told);
    ZakoAIChange(enemy->TargetActorId() != 0);
    enemy->currentAIPlanInterval = 0;
    if (!ComeTo(place)) ZakoAIMove(place);
    mind = Mind::Told;
}

void ZakoAI::BeginNumbers(Vec3 place, RoomFrame told) {
    constexpr std::uint32_t spread = 2654435761;
    enemy->xorShift.ResetSeed(
        (enemy->ActorId() * 1000 + static_cast<std::uint32_t>(Count(told) / numbersSpan)) * spread);
    const auto nearest = std::ranges::min_element(
        randomWalkPoints, {}, [place](Vec3 point) { return std::hypot(point.x - place.x, point.z - place.z); });
    currentRandomWalkPoint = static_cast<std::int32_t>(nearest - randomWalkPoints.begin());
}

/// Where its leader has it. Nobody shall see it leap: before his eyes it has to go there.
bool ZakoAI::ComeTo(Vec3 place) const {
    constexpr float farthest = 4;  // that equal plans may lead it apart
    if (enemy->CheckRange(place, farthest)) return true;
    const BattleCameraManager* cameras = enemy->BattleSceneManager().BattleCameraManager();
    const FollowCamera* camera = cameras ? cameras->GetFollowCamera() : nullptr;
    if (mind != Mind::New && !enemy->IsOutsideMode() && camera && camera->IsInView(enemy->Position(), 0)) return false;
    enemy->SetPosition({place.x, enemy->Position().y, place.z});
    return true;
}

// --- its plans

void ZakoAI::ZakoAIProcess() {
    if (enemy->IsDead()) return;
    if (mind == Mind::Told) mind = Mind::Follows;
    else if (mind == Mind::Follows) mind = Mind::Decides;
    const bool isIdle = mind != Mind::Follows && !isAssaultPlayer && searchPattern == WaitsForDamage;
    if ((!isIdle && !TellPlan()) || RiseSpecialAction() || isIdle) return;
    ActorBase* target = enemy->GetTargetActor();
    if (target && actPattern == ZakoAIActPattern::Assault) ZakoAIAssaultAttack(target);
    else ZakoAIMoveFunc(target);
}

bool ZakoAI::RiseSpecialAction() {
    if (extraParam.Possibility == 0 || extraParam.LogicInterval != 0 ||
        enemy->runningState == Enemy::State::PlayTimeLine || !enemy->xorShift.IsInRange(0, 100, extraParam.Possibility))
        return false;
    enemy->coprocessor->PlayTimeLineState(static_cast<std::uint8_t>(extraParam.TimeLineId), false);
    return true;
}

/// One that leaves this device's player alone may still hunt another.
bool ZakoAI::ZakoAIMoveCheckPlayer(const ActorBase& target) const {
    if (!enemy->CheckRange(target.Position(), enemy->SearchDestination())) return false;
    if (isAssaultPlayer || &target == enemy->BattleSceneManager().ControlPlayer()) return isAssaultPlayer;
    const auto strength = OstravinsBattleUtil::GetStrengthType(
        static_cast<std::int32_t>(enemy->Level()), target.ParamContainer()->DamageCalcLevel());
    return searchPattern == HuntsAtOnce && strength != OstravinsBattleUtil::EnemyStrengthType::Weak;
}

void ZakoAI::ZakoAIMoveFunc(ActorBase* target) {
    if (CheckAndEscape(false)) return;
    if (IsFollowing()) return ZakoAIWalkOn();
    if (ActorBase* found = ZakoAISearchPlayer(); found && enemy->CanHunt(*found)) target = found;
    // In company it has no prey until it goes for him: the others would see it do so at once.
    if (targetSelectPattern == Hated || IsShared()) ResetTarget();
    else TurnTo(target);
    if (!target || target->IsDead()) return ZakoAIWalkOn();
    const bool wasDamaged = enemy->IsDamaged();
    enemy->SetIsDamaged(false);
    if (!wasDamaged && !ZakoAIMoveCheckPlayer(*target)) return ZakoAIMove(GetZakoAIRandomMoveDir());
    ZakoAIChangeAssault();
    ZakoAIFirstAssault(*target);
    if (enemy->LinkRate() != 0) ZakoAILinkAttack(target->ActorId(), target->ActorType());
}

void ZakoAI::ZakoAIAssaultAttack(ActorBase* target) {
    ZakoAIChangeAssault();
    if (CheckAndEscape(!target || target->IsDead())) return;
    if (const ActorBase* prey = CheckAssaultRange(target)) {
        const std::int32_t draw = enemy->xorShift.RandRange(0, 100);
        const Vec3 place = prey->Position();
        if (enemy->CheckRange(place, shortRange)) ZakoAIActByRatio(place, false, draw);
        else if (enemy->CheckRange(place, middleRange)) ZakoAIActByRatio(place, true, draw);
        else if (isFixTarget || enemy->IsForceTarget()) ZakoAIActByRatio(place, false, draw);
        else if (IsFollowing()) ZakoAIMove(place);  // there he is nearer
        SetPlanInterval(GetZakoAIAssaultInterval());
    } else ZakoAIWalkOn();
    if (enemy->IsForceTarget() && IsFinishTimeForceTarget()) ResetForceTarget();
}

/// Whom it goes on to hunt, if anybody.
ActorBase* ZakoAI::CheckAssaultRange(ActorBase* target) {
    if (!target || target->IsDead() || !target->IsAffectToTarget(enemy->AreaId())) {
        ResetTarget();
        enemy->SetIsForceTarget(false);
        return nullptr;
    }
    if (isFixTarget || enemy->IsForceTarget() || IsFollowing()) return target;
    if (!enemy->CheckRange(target->Position(), enemy->SearchDestination())) {
        ResetTarget();
        return nullptr;
    }
    if (targetSelectPattern == Hated) TurnTo(ZakoAISearchPlayer());
    return enemy->GetTargetActor();
}

void ZakoAI::ZakoAIActByRatio(Vec3 destination, bool isMiddle, std::int32_t draw) {
    const auto& ratio = isMiddle ? middleAttackRate : shortAttackRate;
    const std::uint8_t chances[] = {ratio.Move, ratio.Attack1, ratio.Attack2, ratio.Attack3};
    const std::size_t choice = ChoiseZakoAIIndexByRatio(draw, chances);
    if (choice == 0) ZakoAIMove(destination);
    else ZakoAIAttack(destination, ratio.ActionIds[choice - 1]);
}

void ZakoAI::ZakoAIAttack(Vec3 destination, std::int32_t attackActionId) {
    if (!IsFollowing()) TurnTo(ZakoAISearchPlayer());
    RegisterZakoAICommand(BehaviorActionType::Attack, destination, GetZakoAIAssaultInterval(), attackActionId);
}

void ZakoAI::ZakoAIMove(Vec3 destination) {
    RegisterZakoAICommand(BehaviorActionType::Move, destination, GetZakoAIMoveInterval(), 0);
}

void ZakoAI::RegisterZakoAICommand(BehaviorActionType kind, Vec3 destination, std::int32_t interval,
                                   std::int32_t attackId) {
    Enemy::EnemyAIData data;
    data.ActionType = kind;
    data.TargetActorType = enemy->TargetActorType();
    data.TargetActorId = enemy->TargetActorId();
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

void ZakoAI::ZakoAILinkAttack(std::uint32_t targetActorId, ::Ostravins::ActorType targetActorType) {
    ActorBase* target = enemy->BattleSceneManager().GetActor(targetActorType, targetActorId);
    if (!target) return;
    for (const auto& other : enemy->BattleSceneManager().EnemyManager()->GetActiveActors()) {
        if (!other || other->MasterId() != enemy->MasterId() ||
            enemy->xorShift.RandRange(0, 100) >= enemy->LinkRate() ||
            engine::Distance(other->Position(), enemy->Position()) >= linkDestination || other->IsDrivenElsewhere())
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
            if (!hated) hated = enemy->GetTargetActor();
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

void ZakoAI::TurnTo(const ActorBase* target) {
    if (target) enemy->SetTargetActor(target->ActorId(), target->ActorType(), false);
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
