#include "battle/scene/BattleTreasureManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"

BattleTreasureManager::BattleTreasureManager(BattleSceneManager& bsm) : bsm(&bsm) {}
void BattleTreasureManager::AddTreasure(std::span<const RewardUtil::RewardData>) { engine::Unbuilt(); }
bool BattleTreasureManager::IsTreasureGettable() const {
    engine::Unbuilt();
    return false;
}
void BattleTreasureManager::CheckLimit() { engine::Unbuilt(); }
void BattleTreasureManager::DiscardTreasure(std::size_t) { engine::Unbuilt(); }
