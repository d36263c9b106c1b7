#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>

class StatusEffectRow;
class TableContainer;

/// What a nearby building does to an actor.
struct BuildingBuffData {
    bool IsEnabled = false;
    std::uint32_t SourceId = 0;  // the building's actor id
    // The rest stays when the buff ends, and serves again when the actor comes back to such a building.
    std::uint32_t SourceMasterId = 0;
    std::uint32_t Level = 0;
    std::array<std::uint16_t, 10> StatusEffectType{};
    std::array<std::int8_t, 10> StatusEffectValueType{};
    std::array<std::int32_t, 10> StatusEffectValue{};
    std::int32_t StatusEffectNum = 0;
    std::string IconName;

    void Set(std::uint32_t sourceId, std::uint32_t sourceMasterId, std::uint32_t level, std::string iconName,
             const StatusEffectRow& effects);
    void SetEnabled(std::uint32_t sourceId);
    /// A buff without effects.
    void SetDummyData(std::uint32_t sourceId);
    void Reset();
    bool IsSameBuilding(std::uint32_t sourceMasterId, std::uint32_t level) const;
};

/// The buffs that an actor has from the buildings around it.
class BuildingBuffController {
public:
    /// False when the building's buff is there already, or there is no room for it.
    bool ApplyBuff(const TableContainer& tableContainer, std::uint32_t sourceId, std::uint32_t sourceMasterId,
                   std::uint32_t level);
    bool RemoveBuff(std::uint32_t sourceId);
    bool IsCanApply(std::uint32_t sourceId) const;
    std::span<const BuildingBuffData> GetBuffDatas() const { return buildingBuffDatas; }
    void Clear();
    /// Rises whenever a buff comes or goes.
    std::uint32_t Changes() const { return changes; }

private:
    std::array<BuildingBuffData, 8> buildingBuffDatas;
    std::uint32_t changes = 0;
};
