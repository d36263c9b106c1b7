#include "gameplay_common/EquipParameter.h"

#include "gameplay_common/CombatArithmetic.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "masterdata/ItemRows.h"

namespace Ostravins {

void EquipParameter::SetFromSynthesisParam(const Master::EquipSynthesisMaterial& row) {
    BaseParameter.Hp += row.HP;
    BaseParameter.Str += row.Str;
    BaseParameter.Def += row.Def;
    BaseParameter.Int += row.Int;
    BaseParameter.Mnd += row.Mnd;
    BaseParameter.Tec += row.Tec;
    BaseParameter.Cri += row.Cri;
    BaseParameter.Grd += row.GuardRatio;
}

std::int32_t EquipParameter::CalculationCompositeParam(std::uint32_t syLv, std::int32_t currentLv,
                                                       std::int32_t currentMaxLv, std::int32_t currentMaxParam,
                                                       std::int32_t prevMaxLv, std::int32_t prevMaxParam) {
    if (currentLv >= currentMaxLv) return currentMaxParam;
    if (syLv < 2) return prevMaxParam + Div(currentMaxParam * (currentLv - 1), currentMaxLv - 1);
    return prevMaxParam + Div((currentMaxParam - prevMaxParam) * (currentLv - prevMaxLv), currentMaxLv - prevMaxLv);
}

void EquipParameter::SetFromCompositeParam(std::uint32_t syLv, std::int32_t coLV,
                                           const EquipRarityDefineMng& rarityDefine,
                                           std::span<const Master::EquipCompositeMaterial> list) {
    if (coLV < 2) return;
    Master::EquipCompositeMaterial previous{};
    std::int32_t previousCap = 0;
    // The awakening level comes from the server and may lie beyond the list.
    for (std::uint32_t level = 1; level <= syLv && level <= list.size(); ++level) {
        const Master::EquipCompositeMaterial& current = list[level - 1];
        const auto cap = static_cast<std::int32_t>(rarityDefine.GetCompositeMaxLevel(level));
        if (cap >= coLV) {
            const auto bonus = [&](std::int32_t currentMax, std::int32_t previousMax) {
                return CalculationCompositeParam(level, coLV, cap, currentMax, previousCap, previousMax);
            };
            BaseParameter.Hp += bonus(current.MaxHP, previous.MaxHP);
            BaseParameter.Str += bonus(current.MaxStr, previous.MaxStr);
            BaseParameter.Def += bonus(current.MaxDef, previous.MaxDef);
            BaseParameter.Int += bonus(current.MaxInt, previous.MaxInt);
            BaseParameter.Mnd += bonus(current.MaxMnd, previous.MaxMnd);
            BaseParameter.Tec += bonus(current.MaxTec, previous.MaxTec);
            return;
        }
        previous = current;
        previousCap = cap;
    }
}

}  // namespace Ostravins
