/*
 * Keeps a fixed set of slots for the buffs that buildings give an actor, and reuses what a freed
 * slot still holds. ApplyBuff picks a slot and either switches it on again, fills it from the
 * tables, or marks it as taken without effects. RemoveBuff and Clear switch slots off but leave
 * master id, level and effects in them for the next ApplyBuff. The change counter rises with each
 * successful apply or remove and with each Clear.
 */
#include "battle/world/BuildingBuffController.h"

#include <algorithm>

#include "battle/world/StatusEffectRow.h"
#include "masterdata/Accessor.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/TableContainer.h"

void BuildingBuffData::Set(std::uint32_t sourceId, std::uint32_t sourceMasterId, std::uint32_t level,
                           std::string iconName, const StatusEffectRow& effects) {
    SourceMasterId = sourceMasterId;
    Level = level;
    IconName = std::move(iconName);
    StatusEffectNum = 0;
    for (const StatusEffectRow::Effect& effect : effects) {
        const auto i = static_cast<std::size_t>(StatusEffectNum++);
        StatusEffectType[i] = effect.type;
        StatusEffectValueType[i] = effect.valueType;
        StatusEffectValue[i] = effect.value;
    }
    SetEnabled(sourceId);
}

void BuildingBuffData::SetEnabled(std::uint32_t sourceId) {
    SourceId = sourceId;
    IsEnabled = true;
}

void BuildingBuffData::SetDummyData(std::uint32_t sourceId) {
    SetEnabled(sourceId);
    StatusEffectNum = 0;
    SourceMasterId = Level = 0;  // the effects of the building before are gone: it must not find itself here again
}

// Unlike Clear, this also forgets the building, so the slot no longer matches the one it had.
void BuildingBuffData::Reset() {
    IsEnabled = false;
    SourceId = SourceMasterId = Level = 0;
}

bool BuildingBuffData::IsSameBuilding(std::uint32_t sourceMasterId, std::uint32_t level) const {
    return SourceMasterId == sourceMasterId && Level == level;
}

bool BuildingBuffController::ApplyBuff(const TableContainer& tableContainer, std::uint32_t sourceId,
                                       std::uint32_t sourceMasterId, std::uint32_t level) {
    BuildingBuffData* slot = nullptr;
    for (BuildingBuffData& buff : buildingBuffDatas) {
        // The scan runs to the end even when a fitting slot is found, since a later slot may hold
        // this source's active buff, and then nothing may change.
        if (buff.IsEnabled && buff.SourceId == sourceId) return false;
        // The first slot that knows such a building, else the last free one.
        if (!buff.IsEnabled && !(slot && slot->IsSameBuilding(sourceMasterId, level))) slot = &buff;
    }
    if (!slot) return false;
    ++changes;
    // A slot left by master id 7, level 2 serves any other building with 7 and 2: its effects are
    // still right, so the tables aren't read.
    if (slot->IsSameBuilding(sourceMasterId, level)) {
        slot->SetEnabled(sourceId);
        return true;
    }
    Ostravins::Master::BuildingTuningData tuning;
    tableContainer.GetBuildingTuningData(sourceMasterId, level, tuning);
    // A building without effects takes a slot too, so that RemoveBuff finds it and a second
    // ApplyBuff for it is refused.
    if (tuning.AreaAttackStatusEffectId == 0) {
        slot->SetDummyData(sourceId);
        return true;
    }
    Ostravins::Master::BuildingMasterData building;
    tableContainer.GetBuildingData(sourceMasterId, building);
    slot->Set(sourceId, sourceMasterId, level, building.IconNameValue(tableContainer.BuildingAccessor()),
              StatusEffectRow(tableContainer, tuning.AreaAttackStatusEffectId));
    return true;
}

bool BuildingBuffController::RemoveBuff(std::uint32_t sourceId) {
    const auto buff = std::ranges::find_if(
        buildingBuffDatas, [&](const BuildingBuffData& data) { return data.IsEnabled && data.SourceId == sourceId; });
    if (buff == buildingBuffDatas.end()) return false;
    buff->IsEnabled = false;
    ++changes;
    return true;
}

// True for a source whose ended buff still has its id in a switched-off slot, not for one that was
// never here.
bool BuildingBuffController::IsCanApply(std::uint32_t sourceId) const {
    return std::ranges::any_of(
        buildingBuffDatas, [&](const BuildingBuffData& data) { return !data.IsEnabled && data.SourceId == sourceId; });
}

void BuildingBuffController::Clear() {
    for (BuildingBuffData& buff : buildingBuffDatas) buff.IsEnabled = false;
    ++changes;
}
