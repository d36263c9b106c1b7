/*
 * Sorts an actor's passives into lists by the kind of condition they carry and adds up their
 * effects when asked. Set reads the master data and files one entry per effect.
 * CalclationPassiveValues sums the equipment list, and the GetStatusPassive queries sum the
 * update, weapon and spawn lists; they write into an array the caller hands in, indexed by effect
 * type, so it must cover every type in use. Heal effects take another path:
 * RiseLimitedTriggerEffects reports them through a callback.
 */
#include "battle/actors/PassiveController.h"

#include <algorithm>

#include "battle/actors/ActorParameter.h"
#include "battle/world/StatusEffectRow.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableContainer.h"

using Ostravins::ActorParamContainer_Subweapon;
using Ostravins::PassiveSourceType;
using Condition = Ostravins::Master::StatusEffectConditionType;
using Kind = Ostravins::Master::StatusEffectType;

// Both targets are bit sets in which 0 means no restriction. The shift binds after % and before &,
// so TargetJobs 4 admits job 2, since 4 >> 2 & 1 is 1, and also job 34, which shares the bit. One
// common weapon bit is enough. The result is stored as well as returned.
bool PassiveController::PassiveData::CheckEnabled(std::uint32_t curJobId, std::int32_t curEquip) {
    const bool isJob = TargetJobs == 0 || (static_cast<std::uint32_t>(TargetJobs) >> curJobId % 32 & 1);
    const bool isWeapon = TargetWeapon == 0 || (static_cast<std::uint32_t>(curEquip) & TargetWeapon);
    return IsEnabled = isJob && isWeapon;
}

PassiveController::PassiveDatas& PassiveController::ListFor(std::uint32_t condition, std::int32_t conditionValue) {
    // Conditions are compared by their numeric order here and in the next range, so a new
    // enumerator placed inside a range lands in that range's list.
    if (condition <= Condition::Map || condition == Condition::LevelLess) return equipStatusEffectDatas;
    if (condition >= Condition::BackAttack && condition <= Condition::ProbabilityAtDebuff)
        return calcDamageCheckConditionEffectDatas;
    // Creates the list if this value has none yet, so ask for it only when there is something to
    // store.
    if (condition == Condition::SpawnApplyPassive)
        return spawnApplyCheckCondtionEffectDatas[static_cast<std::uint32_t>(conditionValue)];
    if (condition == Condition::ActivateBossEncount) return bossEncountCheckCondtionEffectDatas;
    return updateCheckCondtionEffectDatas;
}

void PassiveController::Set(PassiveSourceType sourceType, std::uint32_t sourceId, std::int32_t sourceIndex,
                            std::uint32_t passiveId, std::uint32_t level, const TableContainer& tableContainer) {
    Ostravins::Master::PassiveMasterData passive;
    Ostravins::Master::PassiveUpgradeData upgrade;
    if (level == 0 || !tableContainer.GetPassive(passiveId, passive) ||
        !tableContainer.GetPassiveUpgradeData(passiveId, level, upgrade))
        return;
    const std::vector<std::uint32_t> statusEffectIds =
        upgrade.StatusEffectIdsValue(tableContainer.PassiveUpgradeAccessor());
    // Leaving before ListFor avoids creating an empty spawn list, which GetStatusPassiveSpawnApply
    // would find and prefer to the one under 0.
    if (statusEffectIds.empty()) return;
    PassiveDatas& list = ListFor(passive.Condition, passive.ConditionValue);
    for (const std::uint32_t id : statusEffectIds) {
        for (const StatusEffectRow::Effect& effect : StatusEffectRow(tableContainer, id)) {
            PassiveData data;
            data.SourceType = sourceType;
            data.SourceId = sourceId;
            data.SourceIndex = sourceIndex;
            data.ConditionType = passive.Condition;
            data.ConditionValue = passive.ConditionValue;
            data.EffectType = effect.type;
            data.EffectValueType = effect.valueType;
            data.EffectValue = effect.value;
            data.TargetJobs = passive.TargetJobs;
            // Heal goes to the limited list whatever the condition chose, which keeps it out of
            // the sums.
            data.TargetWeapon = passive.WeaponType;
            (effect.type == Kind::Heal ? limitedTriggerStatusEffectDatas : list).push_back(data);
        }
    }
}

void PassiveController::Remove(PassiveSourceType sourceType, std::uint32_t sourceId, std::int32_t sourceIndex) {
    const auto remove = [&](PassiveDatas& list) {
        // All three keys must match, so equal sources with different indexes are removed
        // separately.
        std::erase_if(list, [&](const PassiveData& passive) {
            return passive.SourceType == sourceType && passive.SourceId == sourceId &&
                   passive.SourceIndex == sourceIndex;
        });
    };
    remove(equipStatusEffectDatas);
    remove(calcDamageCheckConditionEffectDatas);
    remove(updateCheckCondtionEffectDatas);
    remove(weaponCheckCondtionEffectDatas);
    for (auto& [masterId, list] : spawnApplyCheckCondtionEffectDatas) remove(list);
    remove(bossEncountCheckCondtionEffectDatas);
}

void PassiveController::Reset() {
    equipStatusEffectDatas.clear();
    calcDamageCheckConditionEffectDatas.clear();
    updateCheckCondtionEffectDatas.clear();
    weaponCheckCondtionEffectDatas.clear();
    bossEncountCheckCondtionEffectDatas.clear();
}

// Copies no more than the shorter side holds; further entries of a longer target keep their
// contents.
void PassiveController::Copy(StatusEffectValues values) const {
    std::copy_n(statusEffectValues.begin(), std::min(values.size(), statusEffectValues.size()), values.begin());
}

bool PassiveController::IsApplied(const PassiveData& passive, const ActorParamContainer_Subweapon* subWeapon) const {
    using Count = ActorParamContainer_Subweapon::Count;
    const auto has = [&](Count idx) { return subWeapon && subWeapon->GetCount(idx) >= passive.ConditionValue; };
    // Guards the casts below: -1 would become 4294967295, and LevelLess would then hold at every
    // level.
    const bool isNumber = passive.ConditionValue >= 0;
    switch (passive.ConditionType) {
        case Condition::None:
        case Condition::SubThs:
        case Condition::SubBow:
        case Condition::SubAxe: return true;
        case Condition::SubSwd: return has(Count::Sword);
        case Condition::SubSpr: return has(Count::Spear);
        case Condition::SubWnd: return has(Count::Wand);
        case Condition::Map: return isNumber && static_cast<std::uint32_t>(passive.ConditionValue) == MapId();
        case Condition::LevelLess: return isNumber && Level() <= static_cast<std::uint32_t>(passive.ConditionValue);
        default: return false;
    }
}

void PassiveController::CalclationPassiveValues(StatusEffectValues values, PassiveSourceType sourceType,
                                                const ActorParamContainer_Subweapon* subWeapon) {
    for (StatusEffectValue& value : values) value.Reset(true);
    for (PassiveData& passive : equipStatusEffectDatas) {
        // Runs before the source filter so that IsEnabled is brought up to date for every entry of
        // the list, even those left out of this sum.
        if (!passive.CheckEnabled(CurBaseId(), CurEquipBitSet())) continue;
        if (sourceType != PassiveSourceType::None && sourceType != passive.SourceType) continue;
        if (IsApplied(passive, subWeapon)) values[passive.EffectType].Add(passive.EffectValue, passive.EffectValueType);
    }
    // Only the basic values have a limit.
    for (const PassiveData& passive : equipStatusEffectDatas) {
        // The cap waits until everything is summed, so the order of entries does not matter. With
        // a limit of 150, a sum of 100 + 80 - 20 ends at 150; cutting 180 before the 20 came off
        // would give 130.
        switch (passive.EffectType) {
            case Kind::Hp:
            case Kind::Str:
            case Kind::Int:
            case Kind::Tec:
            case Kind::Def:
            case Kind::Mnd: {
                std::int32_t& percent = values[passive.EffectType].Percent;
                percent = std::min(percent, PerLimit());
            }
        }
    }
}

std::int32_t PassiveController::GetValue(std::uint32_t type) const {
    return type < statusEffectValues.size() ? statusEffectValues[type].Value : 0;
}

// An index past the end yields 100 here and 0 from GetValue, which together leave a number
// unchanged when it is scaled and added to.
std::int32_t PassiveController::GetPercent(std::uint32_t type) const {
    return type < statusEffectValues.size() ? statusEffectValues[type].Percent : 100;
}

namespace {
/// Sums the passives of the list that `isMeant`.
template <class IsMeant>
void Sum(StatusEffectValues result, const PassiveController::PassiveDatas& list, IsMeant isMeant) {
    // Reset even when no passive matches, so an array can be reused between queries.
    for (StatusEffectValue& value : result) value.Reset(true);
    for (const PassiveController::PassiveData& passive : list)
        if (isMeant(passive)) result[passive.EffectType].Add(passive.EffectValue, passive.EffectValueType);
}
}  // namespace

void PassiveController::GetStatusPassiveLess(StatusEffectValues result, std::uint32_t conditionType,
                                             std::int64_t value) const {
    // Strictly below, while GetStatusPassiveGreater includes the threshold: with 30, a value of 29
    // counts here and 30 counts there.
    Sum(result, updateCheckCondtionEffectDatas, [&](const PassiveData& passive) {
        return passive.ConditionType == conditionType && value < passive.ConditionValue;
    });
}

void PassiveController::GetStatusPassiveGreater(StatusEffectValues result, std::uint32_t conditionType,
                                                std::int64_t value, bool isMode) const {
    const PassiveDatas& list = isMode ? weaponCheckCondtionEffectDatas : updateCheckCondtionEffectDatas;
    Sum(result, list, [&](const PassiveData& passive) {
        return passive.ConditionType == conditionType && value >= passive.ConditionValue;
    });
}

void PassiveController::GetStatusPassiveSpawnApply(StatusEffectValues result, std::uint32_t masterId) const {
    auto list = spawnApplyCheckCondtionEffectDatas.find(masterId);
    // Key 0 is the fallback for a masterId without a list of its own; the two are not added
    // together. With neither, result stays as handed in.
    if (list == spawnApplyCheckCondtionEffectDatas.end()) list = spawnApplyCheckCondtionEffectDatas.find(0);
    if (list != spawnApplyCheckCondtionEffectDatas.end())
        Sum(result, list->second, [](const PassiveData&) { return true; });
}

void PassiveController::RiseLimitedTriggerEffects(const Ostravins::ActorParameter& actor, std::uint32_t conditionType,
                                                  const std::function<void(const PassiveData&)>& onRiseCallback) {
    if (conditionType != Condition::HpLess) return;
    for (PassiveData& passive : limitedTriggerStatusEffectDatas) {
        if (passive.IsLimit() || passive.ConditionType != conditionType) continue;
        // An actor at 0 HP triggers nothing. With MaxHp 1000 and a ConditionValue of 30 the bound
        // is 300, and 300 itself still triggers. The product comes first, because 30 / 100 in
        // integers is 0.
        if (actor.Hp <= 0 || actor.Hp > actor.MaxHp * passive.ConditionValue / 100) continue;
        // Done before the callback, so that code it runs already meets the updated passive. The
        // callback must not lead to Set, which can append to the list being walked.
        passive.Rise();
        onRiseCallback(passive);
    }
}

void PassiveController::ResetLimitedTriggerEffects() {
    for (PassiveData& passive : limitedTriggerStatusEffectDatas) passive.ResetCount();
}
