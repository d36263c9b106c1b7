/*
 * Fills and empties the record of one worn piece of equipment, and sums up several such records as
 * a bit mask of types. SetEquipInfo has the parameters worked out from the tables and then lets
 * SetSkills copy the skill columns. SetEmpty and SetRune need no tables and change the record
 * alone. GetEquipBitSet goes over a set of records and joins the bits that CreateEquipBit gives
 * for their types.
 */
#include "battle/actors/PlayerWeaponInfo.h"

#include "gameplay_common/EquipParameter.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"

using Ostravins::EquipmentType;
using Ostravins::Master::EquipList;
using Ostravins::Master::EquipUpgradeMaterial;

void PlayerWeaponInfo::SetEquipInfo(std::uint32_t id, std::uint32_t level, std::uint32_t awakeLevel,
                                    std::uint32_t compositeLevel, const EquipList& equipData,
                                    const EquipUpgradeMaterial& upgradeData, const TableContainer& table) {
    Param = {};
    Lv = level;
    AwakeLv = awakeLevel;
    if (level == 0) return;
    Id = id;
    equipType = static_cast<EquipmentType>(equipData.EquipType);
    Ostravins::EquipParameter parameter;
    OstravinsSharedUtil::GetEquipParameter(table, id, level, awakeLevel, compositeLevel, parameter);
    Param = parameter.BaseParameter;
    SetSkills(equipData, upgradeData, table);
}

void PlayerWeaponInfo::SetSkills(const EquipList& equipData, const EquipUpgradeMaterial& upgradeData,
                                 const TableContainer& table) {
    // A column may be shorter than three: what it lacks is no skill, not that of the equipment before.
    std::array<std::uint8_t, EquipSkillMax> types{};
    // The three arrays run in parallel: entry i of each belongs to the same skill, its type and
    // group id from the equipment row and its level from the upgrade row.
    std::array<std::uint32_t, EquipSkillMax> ids{};
    std::array<std::uint16_t, EquipSkillMax> levels{};
    equipData.SkillTypesValue(table.EquipmentAccessor(), types);
    equipData.SkillGroupIdsValue(table.EquipmentAccessor(), ids);
    upgradeData.SkillLevelsValue(table.EquipmentUpgradeAccessor(), levels);
    for (std::size_t i = 0; i < SkillDatas.size(); ++i) SkillDatas[i] = {types[i], ids[i], levels[i]};
}

void PlayerWeaponInfo::SetEmpty() {
    Id = 0;
    Lv = 0;
    equipType = EquipmentType::None;
    Param = {};
    RemoveAllRune();
}

void PlayerWeaponInfo::SetRune(std::int32_t index, std::uint32_t runeId) {
    // Both ends are tested while the index is still signed; cast first, a negative one would
    // become a huge position.
    if (index >= 0 && index < EquipRuneMax) SkillRuneIds[static_cast<std::size_t>(index)] = runeId;
}

std::int32_t PlayerWeaponInfo::CreateEquipBit(EquipmentType equipType) {
    // Type 1 gives bit 0, and type 4 gives 1 << 3 = 8. The mask keeps the shift within 0 to 31,
    // where it is defined for 32 bits, so type 33 would share the bit of type 1.
    return static_cast<std::int32_t>(1u << ((static_cast<std::uint32_t>(equipType) - 1) & 31));
}

std::int32_t PlayerWeaponInfo::GetEquipBitSet(std::span<const PlayerWeaponInfo> equipments) {
    std::int32_t bits = 0;
    // None has to be left out here, since CreateEquipBit returns a bit for whatever it is given.
    // Two items of one type set the same bit: the result tells which types are worn, not how many.
    for (const PlayerWeaponInfo& equipment : equipments)
        if (equipment.equipType != EquipmentType::None && equipment.equipType != EquipmentType::Accessory)
            bits |= CreateEquipBit(equipment.equipType);
    return bits;
}
