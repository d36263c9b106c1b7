#include "home/myroom/EquipmentCell.h"

#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/SceneHome.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"

using namespace Ostravins;

void FillEquipmentCell(EquipmentListItem& cell, const SceneHome& home, const WebApi::Container::Equipment& piece) {
    const TableContainer& tables = *home.TableContainer();
    Master::EquipList row{};
    tables.GetEquipment(piece.iID, row);
    EquipRarityDefineMng rules;
    rules.Init(tables, row.Rarity);
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    OstravinsSystemUtil::GetIcon(
        &home, OstravinsSystemUtil::ConvertToIconFromReward(static_cast<RewardCategory>(row.EquipGroup)), piece.iID,
        sprite, material);
    cell.SetEquip(sprite, material, row.EquipGroup, row.Rarity, piece.eLV, piece.coLV,
                  rules.GetCompositeMaxLevel(piece.syLV), rules.GetCompositeMaxLevel(rules.SynthesisLvMax()));
    cell.SetTypeIcon(piece.iID, piece.syLV, static_cast<EquipmentType>(row.EquipType), home.EquipTypeIconScriptable());
}
