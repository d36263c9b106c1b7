#pragma once
// What skills and passives ask of the equipment, and what stands for them.

#include <cstdint>
#include <string>

#include "gameplay_common/EquipmentType.h"

namespace Quon::BinarySheet {
template <class T>
class Accessor;
}
namespace Ostravins::Master {
struct PassiveMasterData;
struct PassiveUpgradeData;
struct SkillMasterData;
struct SkillUpgradeData;
}  // namespace Ostravins::Master

class SkillMasterUtil {
public:
    using WeaponType = Ostravins::WeaponType;
    using Skill = Ostravins::Master::SkillMasterData;
    template <class T>
    using Rows = const Quon::BinarySheet::Accessor<T>&;

    static std::string GetSkillUseWeaponName(WeaponType type);
    // --- these read the motion as a set of bits
    static WeaponType GetSkillUseWeapon(const Skill& skill);
    static std::uint32_t SkillWeaponCheck(std::uint8_t motionType) { return 1u << motionType; }
    static bool IsSkillUseWeaponCheck(WeaponType type, const Skill& skill);
    /// Leaves the name as it is for a level that does not exist.
    static void GetSkillIconName(Rows<Ostravins::Master::SkillUpgradeData> upgrades, std::uint32_t id,
                                 std::uint32_t level, std::string& name);
};

class PassiveMasterUtil {
public:
    using EquipmentType = Ostravins::EquipmentType;
    using Passive = Ostravins::Master::PassiveMasterData;
    template <class T>
    using Rows = const Quon::BinarySheet::Accessor<T>&;

    /// None for a passive that serves with several.
    static EquipmentType GetPassiveUseEquip(const Passive& passive);
    static std::string GetPassiveUseEquipName(EquipmentType type);
    static bool IsPassiveUseEquipCheck(EquipmentType type, const Passive& passive);
    static void GetPassiveIconName(Rows<Ostravins::Master::PassiveUpgradeData> upgrades, std::uint32_t id,
                                   std::uint32_t level, std::string& name);
};
