#include "battle/enemies/EnemyManager.h"

#include "engine/Unbuilt.h"

void EnemyManager::SetWorldSyncInfo() { engine::Unbuilt(); }

void EnemyManager::AddEnemyData(std::uint32_t, std::uint32_t, std::uint32_t, std::uint8_t, Vec3, bool, std::int32_t) {
    engine::Unbuilt();
}

std::int32_t EnemyManager::FindEnemyData(std::uint32_t) const {
    engine::Unbuilt();
    return {};
}

void EnemyManager::RemoveEnemyData(std::uint32_t) { engine::Unbuilt(); }
void EnemyManager::SetSyncEnemies(std::uint64_t, Vec3) { engine::Unbuilt(); }
void EnemyManager::OnWorldSync(const Ostravins::WorldSyncEnemySocketType&) { engine::Unbuilt(); }
void EnemyManager::OnSyncDeadEnemy(std::uint32_t, Enemy*) { engine::Unbuilt(); }
void EnemyManager::OnCompleteSync(std::uint32_t) { engine::Unbuilt(); }
