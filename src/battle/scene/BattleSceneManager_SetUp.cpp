#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::PreInit() { engine::Unbuilt(); }

bool BattleSceneManager::IsDone() const {
    engine::Unbuilt();
    return false;
}
void BattleSceneManager::Init() { engine::Unbuilt(); }

void BattleSceneManager::SetUp() { engine::Unbuilt(); }
void BattleSceneManager::PostInit() { engine::Unbuilt(); }
void BattleSceneManager::GetStageAppearEnemyIds(std::vector<std::uint64_t>&) { engine::Unbuilt(); }

std::vector<std::uint32_t> BattleSceneManager::GetStageAppearBuildingIds() const {
    engine::Unbuilt();
    return {};
}

std::vector<std::uint32_t> BattleSceneManager::GetStageAppearSummonMonsterIds() const {
    engine::Unbuilt();
    return {};
}

void BattleSceneManager::AddAppearEnemyIds(std::uint32_t, std::uint32_t, std::vector<std::uint64_t>&) const {
    engine::Unbuilt();
}
void BattleSceneManager::AddPreLoadAssetBundles(std::span<const Quon::AssetFileInfo>) { engine::Unbuilt(); }
