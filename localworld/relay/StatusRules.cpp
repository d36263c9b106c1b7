#include "localworld/relay/StatusRules.h"

#include <algorithm>

#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/relay/BuildingRules.h"
#include "localworld/relay/RoomTables.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"

using namespace Ostravins;
using Update = OstravinsSharedUtil::StatusUpdateType;

namespace localworld {

namespace {
constexpr std::uint8_t allEffects = 0xFF;
}

StatusRules::StatusRules(BattleRoom& battle) : RoomRules(battle) {
    room.On<ActorBuffRequestElementSocketType>([this](std::int32_t member, const auto& request) {
        // His own device sees the blow that weakens a player, too.
        Master::BuffMasterData row;
        const bool isHarmful = RoomTables().GetBuff(request.BuffMasterId, request.BuffLevel, row) &&
                               row.EffectType == Master::BuffEffectTypeMasterData::Debuff;
        if (isHarmful && !SpeaksFor(member, request.TargetActorId)) return;
        if (!IsReportedAlready(member, request)) Raise(request);
    });
    room.On<ActorStAilmentRequestElementSocketType>([this](std::int32_t member, const auto& request) {
        if (SpeaksFor(member, request.TargetActorId)) Raise(request);
    });
}

/// Every client sees an enemy act and reports what it raises. The chance is taken once.
bool StatusRules::IsReportedAlready(std::int32_t member, const ActorBuffRequestElementSocketType& request) {
    if (OstravinsSharedUtil::GetTypeFromActorId(request.OwnerActorId) != ActorType::Enemy) return false;
    std::erase_if(enemyBuffs, [this](const EnemyBuff& one) { return room.Now() >= one.end; });
    for (const EnemyBuff& one : enemyBuffs)
        if (one.enemy == request.OwnerActorId && one.target == request.TargetActorId &&
            one.buff == request.BuffMasterId && one.action == request.EnemySignature)
            return one.member != member;
    enemyBuffs.push_back({request.OwnerActorId, request.TargetActorId, request.BuffMasterId, request.EnemySignature,
                          member, room.Now() + OstravinsSharedUtil::FramePerSecond});
    return false;
}

void StatusRules::Raise(const ActorBuffRequestElementSocketType& request) {
    Fighter* target = room.Find(request.TargetActorId);
    if (!target || target->IsDead()) return;
    ActorBuffUpdateElementSocketType update(request);
    if (OstravinsSharedUtil::GetTypeFromActorId(request.OwnerActorId) == ActorType::Building) {
        // It lasts as long as its target stands there.
        auto& buildings = target->numbers->StatusEffectContainer().BuildingBuffController();
        if (request.BuildingOff) buildings.RemoveBuff(request.OwnerActorId);
        else if (!room.Find(request.OwnerActorId)) return;
        else buildings.ApplyBuff(RoomTables(), request.OwnerActorId, request.BuffMasterId, request.BuffLevel);
        update.UpdateType = request.BuildingOff ? Update::Finish : Update::Rise;
        return room.Tell(update);
    }
    Master::BuffMasterData row;
    if (!RoomTables().GetBuff(request.BuffMasterId, request.BuffLevel, row)) return;
    if (row.Possibility != 0 && room.random.RandRange(0, 100) >= row.Possibility) {
        update.UpdateType = Update::Miss;
        return room.Tell(update);
    }
    update.RiseFlags = allEffects;
    room.Tell(update);

    touched.insert(target->id);
    const Fighter* owner = room.Find(request.OwnerActorId);
    for (const auto& buff : target->numbers->StatusEffectContainer().Apply(
             RoomTables(), request.ApplyType, row, allEffects, RoomConstants())) {
        if (!buff.IsActive) continue;
        std::erase_if(buffs, [&](const Buff& held) {
            return held.actor == target->id && held.way == request.ApplyType && held.type == buff.TargetType;
        });
        if (row.Time == 0) continue;
        const bool isGood = buff.GetEffectType() == StatusEffectValue::EffectType::Buff;
        const std::int32_t percent = target->Total().GetEffectAddTime(isGood, false) +
                                     (owner ? owner->Total().GetEffectAddTime(isGood, true) : 100) - 100;
        buffs.push_back({target->id, request.ApplyType, buff.TargetType,
                         room.Now() + row.Time * OstravinsSharedUtil::FramePerSecond * percent / 100});
    }
}

void StatusRules::Raise(const ActorStAilmentRequestElementSocketType& request, bool isMissTold) {
    Fighter *target = room.Find(request.TargetActorId), *owner = room.Find(request.OwnerActorId);
    const auto sheet = RoomSheets().GetAccessor<Master::StAilmentMasterData>(TableDefines::StAilmentDataNameCrc32);
    Master::StAilmentMasterData row;
    if (!target || target->IsDead() || !owner || !sheet || !sheet->FindUInt32(request.StAilmentMasterId, row)) return;
    for (const Fighter* one : {owner, target})
        one->numbers->CalcDamageParam(room.Now(), UseDamageEquipParamType::Total);
    ActorStAilmentUpdateElementSocketType update(request);
    OstravinsDamageParameter_DamageResult result;
    // The arithmetic leaves fainting to its caller.
    const bool isRaised =
        row.Type == Master::StAilmentType::Faint
            ? room.random.RandRange(0, 100) < row.Possibility
            : result.CalcStAilment(row, room.random, *owner->numbers, *target->numbers, RoomConstants());
    if (!isRaised && !isMissTold) return;
    if (!isRaised || result.IsResist) {
        update.UpdateType = isRaised ? Update::Resist : Update::Miss;
        return room.Tell(update);
    }
    if (row.Type == Master::StAilmentType::Poison)
        update.Value = static_cast<std::int16_t>(
            std::min(StAilmentPoisonData::GetValue(owner->numbers->ActualParameter(), row), 0x7FFF));
    room.Tell(update);
    touched.insert(target->id);
    target->numbers->StAilmentController().Apply(
        row, target->numbers->ActualParameter(), room.Now(), 100, request.OwnerActorId, update.Value);
}

void StatusRules::OnHit(const ActorHitAttackElementSocketType& hit, const OstravinsDamageParameter_DamageResult& result,
                        Fighter& offense, Fighter& defense) {
    const auto& sheet = RoomTables().DamageParamAccessor();
    const ActorType type = OstravinsSharedUtil::GetTypeFromActorId(defense.id);
    const bool isEnemy = type == ActorType::Enemy;
    Master::DamageParamMasterData row;
    if (result.IsMiss || defense.IsDead() || defense.isFirm || !(isEnemy || type == ActorType::Player) || !sheet ||
        !sheet->FindCompositeKey(hit.ActionId, hit.ActionLevel, row))
        return;
    if (StAilmentData& faint = *defense.numbers->StAilmentController().GetStAilmentData(Master::StAilmentType::Faint);
        faint.IsActive && ActorParamContainer::IsForceHealFaint(defense.numbers->DefenseOption()))
        faint.EndFrame = room.Now();  // the blow wakes him
    const auto afflict = [&](std::uint32_t ailment) {
        ActorStAilmentRequestElementSocketType request;
        request.StAilmentMasterId = ailment;
        request.TargetActorId = defense.id;
        request.OwnerActorId = offense.id;
        Raise(request, false);
    };
    if (row.StAilmentId != 0) afflict(row.StAilmentId);
    constexpr std::uint32_t heavy = 100;
    if (!isEnemy && static_cast<std::uint32_t>(row.WinceValue) < heavy) return;  // players bear all lighter blows

    // The points stand in its total set, what it bears in that of this hit.
    ActorParameter& body = defense.Total();
    const ActorParameter& firmness = defense.numbers->ActualParameter();
    body.UpdateFaint(row.FaintValue * offense.numbers->ActualParameter().FaintAttack / 100);
    if (body.Faint > firmness.FaintDef) {
        body.ResetFaint();
        afflict(RoomConstants().FaintId);
    }
    body.Wince += row.WinceValue;
    const bool isShaken =
        result.IsCritical &&
        ActorParamContainer::IsCriticalWince(offense.numbers->OffenseOption(), defense.numbers->DefenseOption());
    if (!isShaken && body.Wince <= firmness.KnockbackResist) return;
    body.Wince = 0;
    if (result.IsKnockBack || result.IsBlow || result.IsMinimumKnockBack) return;
    // By itself and in nobody's name, or whoever struck, and showed his hit at once, would miss it.
    const Fighter* shooter = room.buildings->OwnerOf(offense.id);
    ActorGiveDamageElementSocketType wince;
    wince.OffenseActorID = shooter ? shooter->id : offense.id;
    wince.DefenseActorID = defense.id;
    wince.RemainHp = defense.Hp();
    wince.Attribute = OstravinsDamageParameter::WinceAttribute;
    room.Tell(wince);
}

void StatusRules::Show(const Fighter& fighter, WorldSyncActorSocketTypeBase& state) {
    state.CurrentHp = static_cast<std::uint32_t>(std::max(fighter.Hp(), 0));
    state.Position = {static_cast<std::int16_t>(fighter.position.x), static_cast<std::int16_t>(fighter.position.z)};
    BuffController::Bits checks, status;
    fighter.numbers->StatusEffectContainer()
        .GetBuffController(StatusEffectContainer::BuffCategory::Skill)
        .GetBuffStatus(checks, status);
    state.BuffTypeCheckNum = static_cast<std::uint8_t>(checks.size());
    state.BuffChecks = std::vector<std::uint8_t>(checks.begin(), checks.end());
    state.BuffStatus = std::vector<std::uint8_t>(status.begin(), status.end());
    const StAilmentController& ailments = fighter.numbers->StAilmentController();
    ailments.SetSyncInfos({state.StAilmentIds.begin(), state.StAilmentIds.size()},
                          {state.StAilmentStartTimes.begin(), state.StAilmentStartTimes.size()});
    state.PoisonValue = static_cast<std::int16_t>(ailments.Poison().IsActive ? ailments.Poison().Value : 0);
}

/// What is over works no more: the devices hear of its end first.
void StatusRules::OnStep() {
    EndBuffs();
    std::erase_if(touched, [this](std::uint32_t id) {
        Fighter* fighter = room.Find(id);
        if (!fighter) return true;
        EndAilments(*fighter);
        fighter->numbers->StatusEffectContainer().UpdateLogic(room.Now(), fighter->Total());
        fighter->numbers->StAilmentController().UpdateLogic(room.Now(), fighter->Total());
        return false;
    });
}

// An end names the kind of the effect where a beginning names its row.

void StatusRules::EndAilments(Fighter& fighter) {
    for (StAilmentData* ailment : fighter.numbers->StAilmentController().StAilmentDatas()) {
        if (!ailment->IsActive || room.Now() < ailment->EndFrame) continue;
        ailment->Reset();
        ActorStAilmentUpdateElementSocketType end;
        end.UpdateType = Update::Finish;
        end.StAilmentMasterId = ailment->Type;
        end.TargetActorId = fighter.id;
        end.OwnerActorId = ailment->OwnerActorId;
        room.Tell(end);
    }
}

void StatusRules::EndBuffs() {
    std::erase_if(buffs, [this](const Buff& buff) {
        Fighter* fighter = room.Find(buff.actor);
        if (!fighter) return true;
        const auto type = static_cast<std::int32_t>(buff.type);
        BuffController& held = fighter->numbers->StatusEffectContainer().GetBuffController(
            StatusEffectContainer::ConvertApplyTypeToCategory(buff.way));
        // A fall, a new level or a blow on a barrier ends it early.
        if (room.Now() < buff.end && held.IsActiveCheck(type)) return false;
        held.Clear(type);
        ActorBuffUpdateElementSocketType end;
        end.UpdateType = Update::Finish;
        end.BuffMasterId = buff.type;
        end.TargetActorId = buff.actor;
        end.ApplyType = buff.way;
        room.Tell(end);
        return true;
    });
}

}  // namespace localworld
