#include "battle/world/MapManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"

void MapManager::ActivatePickingPoint(const Ostravins::MapActivatePickingPointSocketType&) { engine::Unbuilt(); }

void MapManager::ActivateQuestTreasureBox(const Ostravins::MapActivateQuestTreasureBoxSocketType&) {
    engine::Unbuilt();
}

void MapManager::ActivateWorldTreasureBox(BattleSceneManager&, std::span<const std::uint32_t>,
                                          std::span<const std::uint8_t>) {
    engine::Unbuilt();
}

void MapManager::SwitchPickingPointEffect(std::uint8_t, bool) { engine::Unbuilt(); }
void MapManager::SwitchTreasureBoxObject(std::uint8_t) { engine::Unbuilt(); }
void MapManager::RecoverTreasureBox(std::span<const std::uint8_t>) { engine::Unbuilt(); }
