#include <vector>

#include "gameplay_common/EquipParameter.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"

namespace Master = Ostravins::Master;

bool OstravinsSharedUtil::CheckJobRole(const Quon::BinarySheet::Accessor<Master::JobList>& jobAccessor,
                                       std::uint32_t jobId, Ostravins::JobRoleType type) {
    Master::JobList job;
    return jobAccessor.FindUInt32(jobId, job) && (job.Flags >> static_cast<int>(type) & 1);
}

bool OstravinsSharedUtil::GetEquipParameter(const TableContainer& container, std::uint32_t id, std::uint32_t eLV,
                                            std::uint32_t syLV, std::uint32_t coLV,
                                            Ostravins::EquipParameter& equipParameter) {
    equipParameter = {};
    Master::EquipList equipment;
    container.GetEquipment(id, equipment);
    const bool isAccessory = equipment.EquipGroup == static_cast<int>(Ostravins::EquipGroup::Accessory);
    Master::EquipUpgradeMaterial upgrade;
    Master::MasterParameter parameter;
    if (!container.GetEquipmentUpgradeData(id, isAccessory ? syLV : eLV, upgrade) ||
        !container.GetMasterParameter(upgrade.Id, parameter))
        return false;
    equipParameter.SetFromMaster(parameter);
    if (isAccessory) return true;  // neither awakening nor composition adds to it

    Master::EquipSynthesisMaterial synthesis;
    if (!container.GetEquipmentSynthesisData(id, syLV, synthesis)) return false;
    equipParameter.SetFromSynthesisParam(synthesis);

    Ostravins::EquipRarityDefineMng rarity;
    rarity.Init(container, equipment.Rarity);
    std::vector<Master::EquipCompositeMaterial> composites(rarity.SynthesisLvMax());
    for (std::uint32_t level = 1; level <= composites.size(); ++level)
        if (!container.GetEquipmentCompositeData(id, level, composites[level - 1])) break;
    equipParameter.SetFromCompositeParam(syLV, static_cast<std::int32_t>(coLV), rarity, composites);
    return true;
}

Master::FriendRank OstravinsSharedUtil::GetFriendRankData(const TableContainer& container, std::uint32_t fPoint) {
    Master::FriendRank rank;
    for (std::uint32_t i = 1; i <= FriendRankMax; ++i)
        if (container.GetFriendRankData(i, rank) && (rank.RequestPt == 0 || rank.RequestPt > fPoint)) return rank;
    return {};
}

std::uint32_t OstravinsSharedUtil::GetFriendRank(const TableContainer& container, std::uint32_t fPoint) {
    return GetFriendRankData(container, fPoint).Rank;
}

std::uint8_t OstravinsSharedUtil::GetFriendRankBonus(const TableContainer& container, std::uint8_t rank) {
    const auto& sheet = container.FriendRankAccessor();
    Master::FriendRank row;
    for (int i = 0; sheet && i < sheet->NumOfRows(); ++i)
        if (sheet->GetRow(i, row) && row.Rank == rank) return row.ExpBonus;
    return 0;
}
