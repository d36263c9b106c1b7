#pragma once

#include <unordered_map>

#include "engine/Assets.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "masterdata/ItemRows.h"
#include "webapi/PlayerRecords.h"

class EquipmentListItem;
class SceneHome;

/// What all pieces of one item and stage of awakening have in common.
struct EquipmentLook {
    using Equipment = Ostravins::WebApi::Container::Equipment;
    EquipmentLook(const SceneHome& home, const Equipment& piece);

    bool isKnown = false;
    Ostravins::Master::EquipList row{};
    Ostravins::EquipRarityDefineMng rules;
    engine::SpritePtr sprite, typeSprite;
    engine::MaterialPtr material, typeMaterial;
};

/// Those of a list, each looked up once.
class EquipmentLooks {
public:
    const EquipmentLook& Of(const SceneHome& home, const EquipmentLook::Equipment& piece);
    void Clear() { looks.clear(); }

private:
    std::unordered_map<std::uint64_t, EquipmentLook> looks;  // by item and stage
};

/// A piece with its picture, levels and type, without marks.
void FillEquipmentCell(EquipmentListItem& cell, const EquipmentLook& look, const EquipmentLook::Equipment& piece);
void FillEquipmentCell(EquipmentListItem& cell, const SceneHome& home, const EquipmentLook::Equipment& piece);
