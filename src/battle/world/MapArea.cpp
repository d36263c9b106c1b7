#include "battle/world/MapArea.h"

#include "engine/Unbuilt.h"

REGISTER_COMPONENT(MapEnemyPoint)
REGISTER_COMPONENT(MapEnemyPointParent)
REGISTER_COMPONENT(MapArea)

engine::Vec3 MapEnemyPointParent::GetSpawnPoint(Ostravins::OstravinsXorShift&) const {
    engine::Unbuilt();
    return {};
}

void MapArea::SetAreaChangePoint() { engine::Unbuilt(); }

AreaChangePoint* MapArea::GetAreaChangePoint(std::uint8_t) const {
    engine::Unbuilt();
    return nullptr;
}

engine::Vec3 MapArea::GetBasePointPosition() const {
    engine::Unbuilt();
    return {};
}

engine::Vec3 MapArea::GetRespawnPosition(std::uint8_t) const {
    engine::Unbuilt();
    return {};
}

engine::Vec3 MapArea::GetRevivePosition(std::uint8_t) const {
    engine::Unbuilt();
    return {};
}

engine::Vec3 MapArea::GetAreaChangePosition(std::uint8_t) const {
    engine::Unbuilt();
    return {};
}

MapEnemyPointParent* MapArea::GetEnemySpawnPoint(std::uint8_t) const {
    engine::Unbuilt();
    return nullptr;
}

engine::Vec3 MapArea::GetEnemySpawnPosition(std::uint8_t) const {
    engine::Unbuilt();
    return {};
}

MapEnemyPointParent* MapArea::GetNearestSpawnPosition(Vec3) const {
    engine::Unbuilt();
    return nullptr;
}

SpawnPoint* MapArea::GetBossSpawnPoint(std::uint8_t) const {
    engine::Unbuilt();
    return nullptr;
}

engine::Vec3 MapArea::GetBossSpawnPosition(std::uint8_t) const {
    engine::Unbuilt();
    return {};
}

SpawnPoint* MapArea::GetPickingSpawnPoint(std::uint8_t) const {
    engine::Unbuilt();
    return nullptr;
}

engine::Vec3 MapArea::GetPickingSpawnPosition(std::uint8_t) const {
    engine::Unbuilt();
    return {};
}

SpawnPoint* MapArea::GetTreasureBoxSpawnPoint(std::uint8_t) const {
    engine::Unbuilt();
    return nullptr;
}

engine::Vec3 MapArea::GetTreasureBoxSpawnPosition(std::uint8_t) const {
    engine::Unbuilt();
    return {};
}

void MapArea::SetBaseRecovery(std::int32_t, std::int32_t) { engine::Unbuilt(); }
void MapArea::PlayBasePointEffect() { engine::Unbuilt(); }
void MapArea::StopBasePointEffect() { engine::Unbuilt(); }

bool MapArea::TryGetNearestWayPoint(Vec3, Vec3, Vec3&) const {
    engine::Unbuilt();
    return false;
}
