#pragma once

#include <array>
#include <cstdint>
#include <span>

#include "gameplay_common/BaseParameter.h"

class TableContainer;
namespace Ostravins {
enum class EquipmentType : int;
namespace Master {
struct EquipList;
struct EquipUpgradeMaterial;
}  // namespace Master
}  // namespace Ostravins

struct PlayerSkillData {
    std::uint8_t SkillType = 0;  // 2: a passive
    std::uint32_t SkillId = 0;
    std::uint32_t SkillLevel = 0;
};

/// What an actor wears on one part of its body.
struct PlayerWeaponInfo {
    static constexpr int EquipSkillMax = 3;
    static constexpr int EquipRuneMax = 3;

    std::uint32_t Id = 0;
    std::uint32_t Lv = 0;
    std::uint32_t AwakeLv = 0;
    Ostravins::EquipmentType equipType{};
    Ostravins::BaseParameter Param;
    std::array<std::uint32_t, EquipRuneMax> SkillRuneIds{};
    std::array<PlayerSkillData, EquipSkillMax> SkillDatas{};

    /// Level 0 leaves all but the levels and the parameters as it was; an empty part is made with SetEmpty.
    void SetEquipInfo(std::uint32_t id, std::uint32_t level, std::uint32_t awakeLevel, std::uint32_t compositeLevel,
                      const Ostravins::Master::EquipList& equipData,
                      const Ostravins::Master::EquipUpgradeMaterial& upgradeData, const TableContainer& table);
    void SetSkills(const Ostravins::Master::EquipList& equipData,
                   const Ostravins::Master::EquipUpgradeMaterial& upgradeData, const TableContainer& table);
    /// The awakening level and the skills stay.
    void SetEmpty();
    /// A rune beyond the last slot is ignored.
    void SetRune(std::int32_t index, std::uint32_t runeId);
    void RemoveRune(std::int32_t index) { SetRune(index, 0); }
    void RemoveAllRune() { SkillRuneIds = {}; }
    Ostravins::EquipmentType GetEquipType() const { return equipType; }

    static std::int32_t CreateEquipBit(Ostravins::EquipmentType equipType);
    /// The types of all but accessories, for passives that ask for some.
    static std::int32_t GetEquipBitSet(std::span<const PlayerWeaponInfo> equipments);
};
