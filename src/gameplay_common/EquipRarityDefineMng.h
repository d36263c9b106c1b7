#pragma once

#include <cstdint>
#include <vector>

#include "engine/Ref.h"

class TableContainer;

namespace Ostravins {

/// How far equipment of one rarity can grow. Levels of awakening count from 1; others have no caps and no icon.
class EquipRarityDefineMng {
public:
    /// False, and nothing changed, for a rarity without a row.
    bool Init(const TableContainer& container, std::uint16_t rare);

    std::uint16_t GetAwakeIconDataID(std::uint32_t syLv) const;
    std::uint32_t GetUpgradeMaxLevel(std::uint32_t syLv) const;
    std::uint32_t GetCompositeMaxLevel(std::uint32_t syLv) const;
    /// Whether more awakening would not raise the cap.
    bool IsUpgradeMaxLevelLimited(std::uint32_t syLv) const;
    bool IsCompositeMaxLevelLimited(std::uint32_t syLv) const;

    PROPERTY(std::uint8_t, SynthesisLvMax, 0)
    PROPERTY(std::uint32_t, RequireGoldBase, 0)
    PROPERTY(std::uint32_t, RequireGoldAdjust, 0)
    PROPERTY(std::uint32_t, GainExpBase, 0)
    PROPERTY(std::uint32_t, GainExpAdjust, 0)

private:
    std::vector<std::uint16_t> awakeIconValues;
    std::vector<std::uint8_t> upgradeLvMaxValues;
    std::vector<std::uint8_t> compositeLvMaxValues;
};

}  // namespace Ostravins
