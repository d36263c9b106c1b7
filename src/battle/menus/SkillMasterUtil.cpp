/*
 * Works out which weapon or equipment a skill or passive asks for by comparing a field of its row
 * with single bits, and fetches names and icon names for display. The skill half leans on the
 * passive half for its names, and both read icons through one template.
 */
#include "battle/menus/SkillMasterUtil.h"

#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"

using Ostravins::EquipmentType, Ostravins::WeaponType;

namespace {

template <class Row>
void ReadIconName(const Quon::BinarySheet::Accessor<Row>& upgrades, std::uint32_t id, std::uint32_t level,
                  std::string& name) {
    Row row{};
    // The upgrade row is keyed by id and level together.
    if (upgrades.FindCompositeKey(id, level, row)) name = row.IconImageNameValue(upgrades);
}

}  // namespace

std::string SkillMasterUtil::GetSkillUseWeaponName(WeaponType type) {
    // The cast goes by number, so both enums must agree up to Shield.
    return type > WeaponType::Shield ? "" : PassiveMasterUtil::GetPassiveUseEquipName(static_cast<EquipmentType>(type));
}

WeaponType SkillMasterUtil::GetSkillUseWeapon(const Skill& skill) {
    // A needed shield wins over whatever the motion says.
    if (skill.IsNeedShd) return WeaponType::Shield;
    // Type 3 matches a motion of exactly 1 << 3 = 8. A motion of 6 has two bits, equals none of
    // the tested values and ends as None.
    for (std::uint8_t type = 1; type <= 6; ++type)
        if (skill.MotionType == SkillWeaponCheck(type)) return static_cast<WeaponType>(type);
    return WeaponType::None;
}

bool SkillMasterUtil::IsSkillUseWeaponCheck(WeaponType type, const Skill& skill) {
    if (type == WeaponType::Shield && skill.IsNeedShd) return true;
    return type != WeaponType::None && skill.MotionType == SkillWeaponCheck(static_cast<std::uint8_t>(type));
}

void SkillMasterUtil::GetSkillIconName(Rows<Ostravins::Master::SkillUpgradeData> upgrades, std::uint32_t id,
                                       std::uint32_t level, std::string& name) {
    ReadIconName(upgrades, id, level, name);
}

EquipmentType PassiveMasterUtil::GetPassiveUseEquip(const Passive& passive) {
    for (int type = 1; type <= static_cast<int>(EquipmentType::LightHelm); ++type)
        if (IsPassiveUseEquipCheck(static_cast<EquipmentType>(type), passive)) return static_cast<EquipmentType>(type);
    return EquipmentType::None;
}

std::string PassiveMasterUtil::GetPassiveUseEquipName(EquipmentType type) {
    if (type < EquipmentType::Sword || type > EquipmentType::LightHelm) return "";
    return MessageText("Msg_Public_10010601", Ostravins::OstravinsSystemUtil::GetEquipmentTypeName(type));
}

bool PassiveMasterUtil::IsPassiveUseEquipCheck(EquipmentType type, const Passive& passive) {
    // Bits start one lower than for skills: type 3 matches 1 << 2 = 4. None is ruled out first,
    // before the shift by type minus one.
    return type != EquipmentType::None && passive.WeaponType == 1u << (static_cast<int>(type) - 1);
}

void PassiveMasterUtil::GetPassiveIconName(Rows<Ostravins::Master::PassiveUpgradeData> upgrades, std::uint32_t id,
                                           std::uint32_t level, std::string& name) {
    ReadIconName(upgrades, id, level, name);
}
