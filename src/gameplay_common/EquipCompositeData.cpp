#include "gameplay_common/EquipCompositeData.h"

#include <algorithm>

#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "webapi/ClientDatabase.h"

namespace Ostravins {

namespace {

constexpr int RareFrom = 4;

std::uint32_t Need(const TableContainer& container, std::uint32_t expType, std::uint32_t level) {
    Master::EquipCompositeRequireExpData row{};
    container.GetEquipCompositeRequireExpData(expType, level, row);
    return row.RequireExp;
}

}  // namespace

void DropUnusable(std::vector<WebApi::Container::Equipment>& chosen) {
    engine::List<WebApi::Container::Equipment> owned{};
    Database::ClientDatabase::MyAccount()->GetEquipments(owned);
    std::erase_if(chosen, [&](const auto& piece) {
        const auto* now = std::ranges::find(owned, piece.eAid, &WebApi::Container::Equipment::eAid);
        return now == owned.end() || now->IsLock();
    });
}

void EquipCompositeData::SetCostEquip(const Equipment& cost, const Master::EquipCompositeDefine& compositeDefine) {
    if (std::erase_if(costEquipments, [&](const Equipment& chosen) { return chosen.eAid == cost.eAid; })) return;
    if (!isMaxLevel && UsedSlots() < compositeDefine.SelectableMax) costEquipments.push_back(cost);
}

void EquipCompositeData::SetAbrasiveData(std::uint32_t id, std::uint32_t count) {
    if (count == 0) abrasiveDatas.erase(id);
    else abrasiveDatas[id] = count;
}

EquipCompositeData::Result EquipCompositeData::Clear(
    const TableContainer& container, const Master::EquipCompositeDefine& compositeDefine, std::uint32_t coLvMax) {
    costEquipments.clear();
    abrasiveDatas.clear();
    return Calculation(container, compositeDefine, coLvMax, 0);
}

EquipCompositeData::Result EquipCompositeData::Calculation(const TableContainer& container,
                                                           const Master::EquipCompositeDefine& compositeDefine,
                                                           std::uint32_t coLvMax, std::uint32_t success) {
    Result result{.level = baseEquip.coLV};
    isMaxLevel = false;
    Master::EquipList base{};
    if (!container.GetEquipment(baseEquip.iID, base)) return result;
    baseParam.Reset();
    OstravinsSharedUtil::GetEquipParameter(
        container, baseEquip.iID, baseEquip.eLV, baseEquip.syLV, baseEquip.coLV, baseParam);
    isCostEquipRarity = isCostEquipUpgrade = isSelectedMaterial = isSelectedMaterialMax = isExpOver = false;
    if (!AddEquipments(container, compositeDefine, base.EquipType, result)) return result;
    AddAbrasives(container, result);
    if (success == 1 || success == 2) {
        const std::vector<std::uint16_t> bonuses =
            compositeDefine.GainExpSuccessfulBonusValue(container.EquipCompositeDefineAccessor());
        if (success <= bonuses.size()) result.materialExp = result.materialExp * bonuses[success - 1] / 100;
    }
    Rise(container, base.RequireCompositeExpType, coLvMax, result);
    afterParam.Reset();
    OstravinsSharedUtil::GetEquipParameter(
        container, baseEquip.iID, baseEquip.eLV, baseEquip.syLV, result.level, afterParam);
    isSelectedMaterial = UsedSlots() > 0;
    isSelectedMaterialMax = UsedSlots() >= compositeDefine.SelectableMax;
    return result;
}

bool EquipCompositeData::AddEquipments(const TableContainer& container,
                                       const Master::EquipCompositeDefine& compositeDefine, std::uint8_t baseType,
                                       Result& result) {
    EquipRarityDefineMng rules;
    for (const Equipment& material : costEquipments) {
        Master::EquipList row{};
        if (!container.GetEquipment(material.iID, row)) return false;
        isCostEquipRarity |= row.Rarity >= RareFrom;
        isCostEquipUpgrade |= material.eLV > 1 || material.syNum != 0 || material.coExp != 0;
        rules.Init(container, row.Rarity);
        const std::uint32_t gain = rules.GainExpBase(), gold = rules.RequireGoldBase();
        std::uint32_t exp = gain + material.syNum * gain + rules.GainExpAdjust() * material.coExp / 100;
        if (row.EquipType == baseType) exp = exp * compositeDefine.GainExpBonusByType / 100;
        result.materialExp += exp;
        // A rarity without rules has no experience to divide by.
        result.requireGold += gold + material.syNum * gold +
                              rules.RequireGoldAdjust() * material.coExp / 100 * (gain == 0 ? 0 : gold / gain);
    }
    return true;
}

void EquipCompositeData::AddAbrasives(const TableContainer& container, Result& result) const {
    for (const auto& [id, count] : abrasiveDatas) {
        Master::EquipCompositeAbrasives row{};
        if (!container.GetEquipCompositeAbrasives(id, row)) continue;
        result.materialExp += row.GainExpBase * count;
        result.requireGold += row.RequireGoldBase * count;
    }
}

void EquipCompositeData::Rise(const TableContainer& container, std::uint32_t expType, std::uint32_t coLvMax,
                              Result& result) {
    std::uint32_t level = baseEquip.coLV;
    const std::uint32_t stored = baseEquip.coExp;
    std::uint32_t prev = level >= 2 ? Need(container, expType, level - 1) : 0;
    const float gauge = static_cast<float>(stored - prev) / static_cast<float>(Need(container, expType, level) - prev);
    result.baseGauge = gauge >= 0 ? gauge : 0;  // also without a number

    const std::uint32_t total = stored + result.materialExp;
    while (level < coLvMax) {
        const std::uint32_t need = Need(container, expType, level);
        if (total >= prev) result.impound = total - prev;
        result.nextNeed = need - prev;
        if (total < need) break;
        result.level = ++level;
        prev = need;
    }
    if (level >= coLvMax) {
        result.level = coLvMax;
        result.impound = result.nextNeed = 1;
        isMaxLevel = true;
        if (total > prev) {
            isExpOver = true;
            // Only what the cap takes counts; a piece may have more than that already.
            result.materialExp -= std::min(result.materialExp, total - prev);
        }
    }
    isLevelUp = baseEquip.coLV < result.level;
    if (isLevelUp) result.baseGauge = 0;
}

}  // namespace Ostravins
