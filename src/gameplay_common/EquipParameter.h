#pragma once

#include <cstdint>
#include <span>

#include "gameplay_common/BaseParameter.h"

namespace Ostravins {

class EquipRarityDefineMng;
namespace Master {
struct EquipCompositeMaterial;
struct EquipSynthesisMaterial;
}  // namespace Master

/// The combat values of a piece of equipment, put together from its own, its awakening's and its composite level's.
class EquipParameter {
public:
    ::Ostravins::BaseParameter BaseParameter;

    void Reset() { BaseParameter.Reset(); }
    EquipParameter Clone() const { return *this; }
    void SetFromMaster(const Master::MasterParameter& masterParameter) { BaseParameter.SetFromMaster(masterParameter); }
    void SetFromSynthesisParam(const Master::EquipSynthesisMaterial& synthesisData);
    /// Entry n - 1 of the list belongs to awakening level n.
    void SetFromCompositeParam(std::uint32_t syLv, std::int32_t coLV, const EquipRarityDefineMng& rarityDefine,
                               std::span<const Master::EquipCompositeMaterial> compositeDataList);
    /// The bonus rises evenly from the cap of the awakening before to this one's.
    static std::int32_t CalculationCompositeParam(std::uint32_t syLv, std::int32_t currentLv, std::int32_t currentMaxLv,
                                                  std::int32_t currentMaxParam, std::int32_t prevMaxLv,
                                                  std::int32_t prevMaxParam);
};

}  // namespace Ostravins
