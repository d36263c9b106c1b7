#include "battle/world/SpawnPoint.h"

#include "engine/Unbuilt.h"

REGISTER_COMPONENT(SpawnPoint)
REGISTER_COMPONENT(SpawnPositionController)

engine::Vec3 SpawnPositionController::GetSpawnPosition() const {
    engine::Unbuilt();
    return {};
}
