#include "battle/world/MapArea.h"

#include <algorithm>
#include <limits>

#include "battle/actors/CollisionUnit.h"
#include "gameplay_common/OstravinsXorShift.h"

REGISTER_COMPONENT(MapEnemyPoint)
REGISTER_COMPONENT(MapEnemyPointParent)
REGISTER_COMPONENT(MapHome)
REGISTER_COMPONENT(MapArea)

namespace {

using engine::Vec3;

template <class Points>
auto* ById(const Points& points, std::uint8_t pointId) {
    const auto point = std::ranges::find_if(points, [&](const auto& one) { return one && one->PointId() == pointId; });
    return point == points.end() ? nullptr : point->Get();
}

template <class Points>
auto* First(const Points& points) {
    const auto point = std::ranges::find_if(points, [](const auto& one) { return static_cast<bool>(one); });
    return point == points.end() ? nullptr : point->Get();
}

}  // namespace

engine::Vec3 MapEnemyPointParent::GetSpawnPoint(Ostravins::OstravinsXorShift& random) const {
    const auto index = random.RandRange(0, static_cast<std::int32_t>(enemyPoints.size()));
    const MapEnemyPoint& point = *enemyPoints[static_cast<std::size_t>(index)];
    const std::int32_t distance = random.RandRange(0, point.Range()) / 100, angle = random.RandRange(0, 360);
    return point.Object()->Position() +
           engine::Rotate(engine::AngleAxis(static_cast<float>(angle), engine::Up), engine::Forward) *
               static_cast<float>(distance);
}

// --- exits and the base

void MapArea::SetAreaChangePoint() {
    for (const auto& point : areaChangePoints)
        if (point) point->ToAreaId() != 0 ? point->Enable() : point->Disalbe();
}

AreaChangePoint* MapArea::GetAreaChangePoint(std::uint8_t pointId) const { return ById(areaChangePoints, pointId); }

Vec3 MapArea::GetAreaChangePosition(std::uint8_t pointId) const {
    const AreaChangePoint* point = GetAreaChangePoint(pointId);
    return (point ? point->AppearPoint() : Object())->Position();
}

Vec3 MapArea::GetBasePointPosition() const { return (basePoint ? basePoint->Object() : Object())->Position(); }
Vec3 MapArea::GetRespawnPosition(std::uint8_t) const {
    return (respawnPoint ? respawnPoint.Get() : Object())->Position();
}
Vec3 MapArea::GetRevivePosition(std::uint8_t) const { return (revivePoint ? revivePoint.Get() : Object())->Position(); }

void MapArea::SetBaseRecovery(std::int32_t radius, std::int32_t wait) {
    if (auto* base = basePoint ? dynamic_cast<engine::CapsuleCollider*>(basePoint->GetCollision()) : nullptr)
        base->radius = base->height = static_cast<float>(radius) * 0.01f;
    SetRecoveryWait(wait);
}

void MapArea::PlayBasePointEffect() {
    if (basePoint) basePoint->PlayBaseEffect();
}

void MapArea::StopBasePointEffect() {
    if (basePoint) basePoint->StopBaseEffect();
}

// --- where things appear

MapEnemyPointParent* MapArea::GetEnemySpawnPoint(std::uint8_t pointId) const { return ById(enemySpawnPoints, pointId); }

Vec3 MapArea::GetEnemySpawnPosition(std::uint8_t pointId) const {
    const auto* group = GetEnemySpawnPoint(pointId);
    if (!group) group = First(enemySpawnPoints);
    return (group ? group->Object() : Object())->Position();
}

MapEnemyPointParent* MapArea::GetNearestSpawnPosition(Vec3 position) const {
    MapEnemyPointParent* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const auto& group : enemySpawnPoints) {
        if (!group || group->GetEnemyPoints().empty()) continue;
        const float distance = engine::Distance(group->Object()->Position(), position);
        if (distance < least) least = distance, nearest = group.Get();
    }
    return nearest;
}

SpawnPoint* MapArea::GetBossSpawnPoint(std::uint8_t pointId) const { return ById(bossSpawnPoints, pointId); }

Vec3 MapArea::GetBossSpawnPosition(std::uint8_t pointId) const {
    const SpawnPoint* point = GetBossSpawnPoint(pointId);
    if (!point) point = First(bossSpawnPoints);
    return point ? point->Position() : Object()->Position();
}

PickingSpawnPoint* MapArea::GetPickingSpawnPoint(std::uint8_t pointId) const {
    return ById(pickingSpawnPoints, pointId);
}

Vec3 MapArea::GetPickingSpawnPosition(std::uint8_t pointId) const {
    const SpawnPoint* point = GetPickingSpawnPoint(pointId);
    return point ? point->Position() : Object()->Position();
}

TreasureBoxSpawnPoint* MapArea::GetTreasureBoxSpawnPoint(std::uint8_t pointId) const {
    return ById(treasureBoxSpawnPoints, pointId);
}

Vec3 MapArea::GetTreasureBoxSpawnPosition(std::uint8_t pointId) const {
    const SpawnPoint* point = GetTreasureBoxSpawnPoint(pointId);
    return point ? point->Position() : Object()->Position();
}

bool MapArea::TryGetNearestWayPoint(Vec3 currentPosition, Vec3 targetPosition, Vec3& wayPoint) const {
    wayPoint = {0, 0, 0};
    return wayPoints && wayPoints->TryGetNearyNodePosition(currentPosition, targetPosition, wayPoint);
}

std::vector<Ostravins::CollisionUnit*> MapArea::GetCollisionUnits() const {
    return Object()->AllInChildren<Ostravins::CollisionUnit>();
}
