#pragma once

#include <cstdint>
#include <vector>

#include "battle/actors/ActorParameter.h"
#include "engine/Callback.h"
#include "gameplay_common/BaseParameter.h"
#include "gameplay_common/ServerCall.h"
#include "webapi/PlayerRecords.h"

class TableContainer;

namespace Ostravins {

/// The sub-equipment of a deck: a row of slots whose weapons and armour lend the character a part of their values.
class SubEquipManager : public engine::Referable {
public:
    using Equipment = WebApi::Container::Equipment;
    enum class SubEquipParamType : int { Hp, Str, Def, Int, Mnd, Tec, Cri };
    struct EquipData {
        Equipment equipment;  // eAid 0: an empty slot
        BaseParameter param;
        std::int32_t TotalParam = 0;  // what it is worth in battle
    };

    void Setup(std::uint32_t jID, std::uint32_t dID, const TableContainer& table);
    /// Changed since Setup.
    bool IsUpdate() const { return isUpdate; }
    PROPERTY(std::uint32_t, JobID, 0)
    PROPERTY(std::uint32_t, DeckID, 0)
    PROPERTY(std::uint32_t, SubDeckNum, 0)

    int GetSubEquipAmount() const { return static_cast<int>(subEquipDatas.size()); }
    int GetSubEquipCount() const;  // filled ones
    int GetSubEquipped() const { return GetSubEquipCount(); }
    engine::List<Equipment> GetSubEquipArray() const;
    engine::List<Equipment> GetSubEquipList() const { return GetSubEquipArray(); }
    engine::List<std::int64_t> GetSubEquipIds() const;
    std::vector<std::int64_t> GetSubEquipIdsToEmptyPack() const;

    // --- one slot; one that doesn't exist takes nothing
    void SetChangeTargetIndex(int index) { targetIndex = index; }
    Equipment GetTargetSubEquip() const;
    void ChangeSubEquip(std::int64_t eAid);
    /// Swaps the slot with the one that has the piece already; false when none has.
    bool ReplaceSubEquip(std::int64_t eAid);

    void SetSubEquipAll(const std::vector<std::int64_t>& ids);
    bool RemoveTarget(std::int64_t eAid);
    void Reset();
    void UpdateEquipment(const Equipment& record);
    engine::List<Equipment> GetRecommendSubEquipData(SubEquipParamType type,
                                                     const std::vector<std::int64_t>& equippedIds);

    SubWeaponParameter GetSubEquipParameter() const;
    int GetSubEquipTotalParam() const;
    WebApi::Container::SubDeckInput GetSubDeckInput() const;
    void SetSubEquipApi(engine::Action callback);

private:
    EquipData* Target();
    /// A copy of the candidate; an empty one when there is none.
    EquipData Candidate(std::int64_t eAid) const;

    ServerCall call;
    bool isUpdate = false;
    int targetIndex = -1;
    std::vector<EquipData> equipDatas, subEquipDatas;
};

}  // namespace Ostravins
