#include "gameplay_common/EquipRarityDefineMng.h"

#include <algorithm>

#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"

namespace Ostravins {

namespace {
template <class T>
T AtLevel(const std::vector<T>& list, std::uint32_t syLv) {
    return syLv != 0 && syLv <= list.size() ? list[syLv - 1] : T{0};
}

bool IsLimited(const std::vector<std::uint8_t>& list, std::uint32_t syLv) {
    if (syLv == 0 || syLv > list.size()) return true;
    return *std::max_element(list.begin() + syLv - 1, list.end()) == list[syLv - 1];
}
}  // namespace

bool EquipRarityDefineMng::Init(const TableContainer& container, std::uint16_t rare) {
    Master::EquipRarityDefine row;
    if (!container.GetEquipRarityDefine(rare, row)) return false;
    SetSynthesisLvMax(row.SynthesisLvMax);
    SetRequireGoldBase(row.CompositeRequireGoldBase);
    SetRequireGoldAdjust(row.CompositeRequireGoldAdjust);
    SetGainExpBase(row.CompositeGainExpBase);
    SetGainExpAdjust(row.CompositeGainExpAdjust);
    const auto& sheet = container.EquipRarityDefineAccessor();
    awakeIconValues = row.EquipAwakeIconDataIdsValue(sheet);
    upgradeLvMaxValues = row.UpgradeLvMaxValue(sheet);
    compositeLvMaxValues = row.CompositeLvMaxValue(sheet);
    return true;
}

std::uint16_t EquipRarityDefineMng::GetAwakeIconDataID(std::uint32_t syLv) const {
    return AtLevel(awakeIconValues, syLv);
}
std::uint32_t EquipRarityDefineMng::GetUpgradeMaxLevel(std::uint32_t syLv) const {
    return AtLevel(upgradeLvMaxValues, syLv);
}
std::uint32_t EquipRarityDefineMng::GetCompositeMaxLevel(std::uint32_t syLv) const {
    return AtLevel(compositeLvMaxValues, syLv);
}
bool EquipRarityDefineMng::IsUpgradeMaxLevelLimited(std::uint32_t syLv) const {
    return IsLimited(upgradeLvMaxValues, syLv);
}
bool EquipRarityDefineMng::IsCompositeMaxLevelLimited(std::uint32_t syLv) const {
    return IsLimited(compositeLvMaxValues, syLv);
}

}  // namespace Ostravins
