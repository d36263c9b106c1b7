#include "battle/enemies/Enemy.h"

#include <algorithm>

#include "battle/actors/ActorParameter.h"
#include "battle/enemies/EnemyRecords.h"
#include "battle/enemies/HateController.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuilding.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/TableDefines.h"

using Ostravins::HateFluctuation;

bool Enemy::InitialHateStatus() {
    using Row = Ostravins::Master::EnemyHateAttribute;
    const auto& sheets = *BattleSceneManager::TableAccessorManager();
    hate->hateParamAccessor =
        sheets.GetAccessor<Ostravins::Master::HateParamMasterData>(Ostravins::TableDefines::HateParamDataNameCrc32);
    const auto sheet = sheets.GetAccessor<Row>(Ostravins::TableDefines::EnemyHateAttributeCrc32);
    auto& row = master->masterHateAttrParam;
    if (!sheet || !sheet->FindUInt32(MasterEnemyParam().HateAttributeId, row) ||
        row.HateFluctuationsValue(*sheet, hate->hateAttribute.Fluctuations) == 0)
        return false;
    hate->hatePerceptionRange = static_cast<float>(row.PerceptiveRange) / 1000;
    hate->hateTimer.Reset(BattleSceneManager().GameRealTime(), hate->HateTimerIntervalSec);
    SetHateRecordEnable(true);
    return true;
}

/// About once a second, whoever is near draws its attention.
void Enemy::UpdateHateLogic() {
    const auto& bsm = BattleSceneManager();
    auto& timer = hate->hateTimer;
    if (!timer.CheckElapsed(bsm.GameRealTime())) return;
    HateController().TrimHateParameters(bsm);
    const auto notice = [this](const ActorBase& actor) {
        if (!actor.IsTargetable()) return;
        const bool isNear = engine::Distance(actor.Position(), Position()) <= hate->hatePerceptionRange;
        const auto cause = !actor.IsAffectToTarget(AreaId()) ? HateFluctuation::DecreaseByOuterArea
                           : isNear                          ? HateFluctuation::IncreaseByInnerPerceptionRange
                                                             : HateFluctuation::DecreaseByOuterPerceptionRange;
        UpdateHate(actor.ActorType(), actor.ActorId(), cause, actor.HateBuffPerValue());
    };
    for (const auto& player : EnemyMisc::GetActivePlayers(bsm))
        if (player) notice(*player);
    for (const auto& building : EnemyMisc::GetActiveBattleBuildings(bsm))
        if (building && (!building->IsWall() || building->IsDecoy())) notice(*building);
    timer.Reset(bsm.GameRealTime(), hate->HateTimerIntervalSec);
}

void Enemy::UpdateHate(::Ostravins::ActorType actorType, std::uint32_t actorId, HateFluctuation type, float scaler) {
    std::int32_t amount = 0;
    if (type == HateFluctuation::DecreaseByTargetKill) HateController().ResetHate(actorType, actorId);
    else {
        amount = engine::ToInt(static_cast<float>(hate->hateAttribute.GetFluction(type)) * scaler);
        HateController().UpdateHate(actorType, actorId, amount, 100);
    }
    RecordHate(actorType, actorId, type, amount);
}

void Enemy::UpdateHateByParameter(::Ostravins::ActorType actorType, std::uint32_t actorId, std::int32_t addValue) {
    if (addValue == 0) return;
    HateController().UpdateHate(actorType, actorId, addValue, 100);
    RecordHate(actorType, actorId,
               addValue > 0 ? HateFluctuation::IncreaseByHateParameter : HateFluctuation::DecreaseByHateParameter,
               addValue);
}

/// A new building is hated like the players on average, and more.
void Enemy::CalcHateByInitialHate(const ActorBase& building, ::Ostravins::ActorType actorType, std::uint32_t actorId,
                                  std::int32_t initialHate) {
    std::int64_t sum = 0, count = 0;
    for (const auto& entry : HateController().GetHateArray().first(HateController().HateParameterCount()))
        if (entry.ActorType == ::Ostravins::ActorType::Player) sum += entry.Value, ++count;
    if (count == 0) return;
    const std::int32_t value =
        engine::ToInt(static_cast<float>(initialHate + sum / count) * building.HateBuffPerValue());
    HateController().SetHate(actorType, actorId, value);
    RecordHate(actorType, actorId, HateFluctuation::AppearInitialize, value);
}

void Enemy::CalcHateByAttackToTarget(const ActorBase& target, ::Ostravins::ActorType actorType, std::uint32_t actorId,
                                     const DamageCommand&) {
    UpdateHate(actorType, actorId,
               target.IsDead() ? HateFluctuation::DecreaseByTargetKill : HateFluctuation::DecreaseByHitAttackDamage,
               target.HateBuffPerValue());
}

HateParameter Enemy::FormerHate(::Ostravins::ActorType actorType, std::uint32_t actorId) const {
    HateParameter former;
    if (!HateController().TryGetParameter(former, actorType, actorId)) former.Set(actorType, actorId, 1);
    return former;
}

void Enemy::CalcHateByAttackFromTarget(const ActorBase& target, ::Ostravins::ActorType actorType, std::uint32_t actorId,
                                       const DamageCommand& command, std::uint32_t hateId) {
    const HateParameter former = FormerHate(actorType, actorId);
    UpdateHate(actorType, actorId, HateFluctuation::IncreaseByAttackedDamagePoints,
               static_cast<float>(std::max(1, command.Damage / 10)) * target.HateBuffPerValue());
    CalcHateFromParameter(target, actorType, actorId, command, hateId, former);
}

void Enemy::CalcHateByTargetHealAction(const ActorBase& target, ::Ostravins::ActorType actorType, std::uint32_t actorId,
                                       const DamageCommand& command, std::uint32_t hateId) {
    const HateParameter former = FormerHate(actorType, actorId);
    const float unit = static_cast<float>(target.ActorParameter()->MaxHp) * 0.05f;
    const std::int32_t units = unit > 0 ? std::max(1, engine::ToInt(static_cast<float>(command.Damage) / unit)) : 1;
    UpdateHate(actorType, actorId, HateFluctuation::IncreaseByRestrationPoints,
               static_cast<float>(units) * target.HateBuffPerValue());
    CalcHateFromParameter(target, actorType, actorId, command, hateId, former);
}

/// Some actions draw more or less than their damage tells.
void Enemy::CalcHateFromParameter(const ActorBase& target, ::Ostravins::ActorType actorType, std::uint32_t actorId,
                                  const DamageCommand& command, std::uint32_t hateId, const HateParameter& former) {
    Ostravins::Master::HateParamMasterData row;
    if (hateId == 0 || !hate->hateParamAccessor || !hate->hateParamAccessor->FindUInt32(hateId, row)) return;
    const float percent = command.IsCritical ? row.CriPer : row.HatePer;
    const std::int32_t added = command.IsCritical ? row.CriValue : row.HateValue;
    const std::int32_t whole =
        engine::ToInt(percent * (static_cast<float>(former.Value) + static_cast<float>(added)) / 100);
    const std::int32_t wanted = engine::ToInt(static_cast<float>(whole) * target.HateBuffPerValue());
    UpdateHateByParameter(actorType, actorId, wanted - former.Value);
}

void Enemy::CalcHateByDebuffFromTarget(const ActorBase* target, ::Ostravins::ActorType actorType, std::uint32_t actorId,
                                       const command::BuffCommand&) {
    if (target)
        UpdateHate(actorType, actorId, HateFluctuation::IncreaseByAttackedStAilment, target->HateBuffPerValue());
}

void Enemy::CalcHateByStAilmentFromTarget(const ActorBase* target, ::Ostravins::ActorType actorType,
                                          std::uint32_t actorId, const command::StAilmentCommand&) {
    if (target)
        UpdateHate(actorType, actorId, HateFluctuation::IncreaseByAttackedStAilment, target->HateBuffPerValue());
}

void Enemy::RecordHate(::Ostravins::ActorType actorType, std::uint32_t actorId, HateFluctuation type,
                       std::int32_t value) {
    if (!IsBoss() || !HateRecordEnable()) return;
    auto& records = hate->hateRecordQueue;
    if (records.size() >= Enemy_Hate::DefaultHateRecordSize) records.pop_front();
    records.push_back({BattleSceneManager().GameFrame(), actorType, actorId, type, value});
}

const std::deque<Enemy_HateRecord>& Enemy::GetHateRecords() const { return hate->hateRecordQueue; }
void Enemy::ClearHateRecords() { hate->hateRecordQueue.clear(); }
