#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "gameplay_common/EquipParameter.h"
#include "webapi/PlayerRecords.h"

class TableContainer;

namespace Ostravins {

namespace Master {
struct EquipCompositeDefine;
}

/// Whoever chose pieces to be used up may have locked or used some since: those come off.
void DropUnusable(std::vector<WebApi::Container::Equipment>& chosen);

/// What feeding a piece of equipment with others and with abrasives would give, before the blacksmith does it.
class EquipCompositeData {
public:
    using Equipment = WebApi::Container::Equipment;
    struct Result {
        std::uint32_t level = 0, materialExp = 0;
        float baseGauge = 0;                      // how full the present level is, 0 to 1
        std::uint32_t impound = 0, nextNeed = 0;  // within the level that is reached
        std::uint32_t requireGold = 0;
    };

    explicit EquipCompositeData(const Equipment& baseEquip) : baseEquip(baseEquip) {}
    void SetBaseEquipment(const Equipment& equipment) { baseEquip = equipment; }
    /// Chosen again, it comes off.
    void SetCostEquip(const Equipment& cost, const Master::EquipCompositeDefine& compositeDefine);
    void DropUnusable() { Ostravins::DropUnusable(costEquipments); }
    void SetAbrasiveData(std::uint32_t id, std::uint32_t count);
    /// `success`: 0 for a preview, 1 or 2 for how well it went.
    Result Calculation(const TableContainer& container, const Master::EquipCompositeDefine& compositeDefine,
                       std::uint32_t coLvMax, std::uint32_t success);
    /// Without materials.
    Result Clear(const TableContainer& container, const Master::EquipCompositeDefine& compositeDefine,
                 std::uint32_t coLvMax);
    void Clear() { *this = EquipCompositeData({}); }
    EquipCompositeData Clone() const { return *this; }

    const Equipment& BaseEquip() const { return baseEquip; }
    const EquipParameter& BaseParam() const { return baseParam; }
    const EquipParameter& AfterParam() const { return afterParam; }
    const std::vector<Equipment>& CostEquipments() const { return costEquipments; }
    const std::map<std::uint32_t, std::uint32_t>& AbrasiveDatas() const { return abrasiveDatas; }
    bool IsLevelUp() const { return isLevelUp; }
    bool IsMaxLevel() const { return isMaxLevel; }
    bool IsCostEquipRarity() const { return isCostEquipRarity; }    // a rare piece would go
    bool IsCostEquipUpgrade() const { return isCostEquipUpgrade; }  // one that was improved
    bool IsSelectedMaterial() const { return isSelectedMaterial; }
    bool IsSelectedMaterialMax() const { return isSelectedMaterialMax; }
    bool IsExpOver() const { return isExpOver; }

private:
    std::size_t UsedSlots() const { return costEquipments.size() + abrasiveDatas.size(); }
    bool AddEquipments(const TableContainer& container, const Master::EquipCompositeDefine& compositeDefine,
                       std::uint8_t baseType, Result& result);
    void AddAbrasives(const TableContainer& container, Result& result) const;
    void Rise(const TableContainer& container, std::uint32_t expType, std::uint32_t coLvMax, Result& result);

    Equipment baseEquip;
    EquipParameter baseParam, afterParam;
    std::vector<Equipment> costEquipments;
    std::map<std::uint32_t, std::uint32_t> abrasiveDatas;
    bool isLevelUp = false, isMaxLevel = false, isCostEquipRarity = false, isCostEquipUpgrade = false,
         isSelectedMaterial = false, isSelectedMaterialMax = false, isExpOver = false;
};

}  // namespace Ostravins
