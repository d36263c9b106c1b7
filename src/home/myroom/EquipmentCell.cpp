#include "home/myroom/EquipmentCell.h"

#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/TableContainer.h"

using namespace Ostravins;

EquipmentLook::EquipmentLook(const SceneHome& home, const Equipment& piece) {
    const TableContainer& tables = *HomeShare::Tables();
    isKnown = tables.GetEquipment(piece.iID, row);
    rules.Init(tables, row.Rarity);
    OstravinsSystemUtil::GetIcon(
        &home, OstravinsSystemUtil::ConvertToIconFromReward(static_cast<RewardCategory>(row.EquipGroup)), piece.iID,
        sprite, material);
    OstravinsSystemUtil::GetEquipTypeIcon(
        piece.iID, piece.syLV, HomeShare::Icons(home, HomeShare::IconType::EquipType), typeSprite, typeMaterial);
}

const EquipmentLook& EquipmentLooks::Of(const SceneHome& home, const EquipmentLook::Equipment& piece) {
    const std::uint64_t kind = std::uint64_t{piece.syLV} << 32 | piece.iID;
    const auto known = looks.find(kind);
    return known != looks.end() ? known->second : looks.try_emplace(kind, home, piece).first->second;
}

void FillEquipmentCell(EquipmentListItem& cell, const EquipmentLook& look, const EquipmentLook::Equipment& piece) {
    cell.SetEquip(
        look.sprite, look.material, look.row.EquipGroup, look.row.Rarity, piece.eLV, piece.coLV,
        look.rules.GetCompositeMaxLevel(piece.syLV), look.rules.GetCompositeMaxLevel(look.rules.SynthesisLvMax()));
    cell.SetTypeIcon(look.typeSprite, look.typeMaterial, static_cast<EquipmentType>(look.row.EquipType));
}

void FillEquipmentCell(EquipmentListItem& cell, const SceneHome& home, const EquipmentLook::Equipment& piece) {
    FillEquipmentCell(cell, EquipmentLook(home, piece), piece);
}
