#include "battle/world/SpawnPoint.h"

#include "engine/Crypto.h"

REGISTER_COMPONENT(SpawnPoint)
REGISTER_COMPONENT(PickingSpawnPoint)
REGISTER_COMPONENT(TreasureBoxSpawnPoint)
REGISTER_COMPONENT(SpawnPositionController)

engine::Vec3 SpawnPositionController::GetSpawnPosition() const {
    if (spawnPositions.empty()) return {0, 0, 0};
    return spawnPositions[engine::RandomNumber() % spawnPositions.size()]->Position();
}
