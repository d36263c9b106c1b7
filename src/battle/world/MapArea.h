#pragma once

#include <string>
#include <vector>

#include "battle/world/MapEvent.h"
#include "battle/world/MapPointInfo.h"
#include "battle/world/SpawnPoint.h"

namespace looks {
struct Eye;
struct Scene;
}  // namespace looks
namespace Ostravins {
class CollisionUnit;
class OstravinsXorShift;
}  // namespace Ostravins

/// A place around which enemies appear.
class MapEnemyPoint : public Tavro::CustomBehaviour {
public:
    std::int32_t Range() const { return range; }

private:
    FIELD(std::int32_t, range, 100);  // hundredths of a metre
};

/// Such places together.
class MapEnemyPointParent : public Tavro::CustomBehaviour {
public:
    std::uint8_t PointId() const { return pointId; }
    const std::vector<engine::Ref<MapEnemyPoint>>& GetEnemyPoints() const { return enemyPoints; }
    /// The same on every client whose generator stands alike.
    engine::Vec3 GetSpawnPoint(Ostravins::OstravinsXorShift& random) const;

private:
    FIELD(std::uint8_t, pointId, 0);
    PARTS(MapEnemyPoint, enemyPoints);
};

/// Where players appear at home, and where they get up again.
class MapHome : public Tavro::CustomBehaviour {
public:
    engine::SceneObject* PlayerSpawnPosition() const { return playerSpawnPosition; }
    engine::SceneObject* PlayerRevivePosition() const { return playerRevivePosition; }

private:
    PART(engine::SceneObject, playerSpawnPosition);
    PART(engine::SceneObject, playerRevivePosition);
};

/// One area of a battle's map, and where in it things are. For a point that it lacks it gives another place.
class MapArea : public Tavro::CustomBehaviour {
public:
    using Vec3 = engine::Vec3;

    void OnGround(engine::PictureArea& area);
    std::uint8_t AreaId() const { return areaId; }
    std::int32_t AreaChangePointsCount() const { return static_cast<std::int32_t>(areaChangePoints.size()); }
    Vec3 CalcLocalPosition(Vec3 position) const { return position - Object()->Position(); }
    /// Opens the exits that lead somewhere.
    void SetAreaChangePoint();
    const std::vector<engine::Ref<AreaChangePoint>>& GetAreaChangePoints() const { return areaChangePoints; }
    const std::vector<engine::Ref<AreaChangePoint>>& GetAllAreaChangePoints() const { return areaChangePoints; }
    AreaChangePoint* GetAreaChangePoint(std::uint8_t pointId) const;
    Vec3 GetBasePointPosition() const;
    Vec3 GetRespawnPosition(std::uint8_t pointId) const;
    Vec3 GetRevivePosition(std::uint8_t pointId) const;
    Vec3 GetAreaChangePosition(std::uint8_t pointId) const;
    MapEnemyPointParent* GetEnemySpawnPoint(std::uint8_t pointId) const;
    Vec3 GetEnemySpawnPosition(std::uint8_t pointId) const;
    MapEnemyPointParent* GetNearestSpawnPosition(Vec3 position) const;
    const std::vector<engine::Ref<MapEnemyPointParent>>& GetAllEnemySpawnPoints() const { return enemySpawnPoints; }
    const std::vector<engine::Ref<SpawnPoint>>& GetAllBossSpawnPoints() const { return bossSpawnPoints; }
    SpawnPoint* GetBossSpawnPoint(std::uint8_t pointId) const;
    Vec3 GetBossSpawnPosition(std::uint8_t pointId) const;
    PickingSpawnPoint* GetPickingSpawnPoint(std::uint8_t pointId) const;
    Vec3 GetPickingSpawnPosition(std::uint8_t pointId) const;
    TreasureBoxSpawnPoint* GetTreasureBoxSpawnPoint(std::uint8_t pointId) const;
    Vec3 GetTreasureBoxSpawnPosition(std::uint8_t pointId) const;
    const std::vector<engine::Ref<PickingSpawnPoint>>& GetAllPickingSpawnPoints() const { return pickingSpawnPoints; }
    const std::vector<engine::Ref<TreasureBoxSpawnPoint>>& GetAllTreasureBoxSpawnPoints() const {
        return treasureBoxSpawnPoints;
    }
    void SetBaseRecovery(std::int32_t radius, std::int32_t wait);
    void Enable() {}
    void Disable() {}
    void PlayBasePointEffect();
    void StopBasePointEffect();
    Ostravins::MapPointInfo* GetWayPoints() const { return wayPoints; }
    Ostravins::MapPointInfo* GetSummonPoints() const { return summonPoints; }
    /// What stands in the way on its ground.
    std::vector<Ostravins::CollisionUnit*> GetCollisionUnits() const;
    bool TryGetNearestWayPoint(Vec3 currentPosition, Vec3 targetPosition, Vec3& wayPoint) const;

    PROPERTY(std::string, SceneName)
    PROPERTY(Vec3, GlobalPosition, 0, 0, 0)  // in the map as a whole, thousandths of its diameter
    PROPERTY(std::int32_t, RecoveryWait, 0)

private:
    void DrawWall(engine::PictureArea& area, const looks::Eye& eye, const looks::Scene& scene,
                  const engine::BoxCollider& wall) const;
    /// Where an exit leads on.
    bool IsOpenAt(Vec3 place) const;

    FIELD(std::uint8_t, areaId, 0);
    PARTS(AreaChangePoint, areaChangePoints);
    PART(BasePoint, basePoint, engine::Optional);
    PARTS(SpawnPoint, bossSpawnPoints);
    PARTS(MapEnemyPointParent, enemySpawnPoints);
    PARTS(PickingSpawnPoint, pickingSpawnPoints);
    PARTS(TreasureBoxSpawnPoint, treasureBoxSpawnPoints);
    PART(engine::SceneObject, respawnPoint, engine::Optional);
    PART(engine::SceneObject, revivePoint, engine::Optional);
    PART(Ostravins::MapPointInfo, wayPoints, engine::Optional);
    PART(Ostravins::MapPointInfo, summonPoints, engine::Optional);
    PARTS(engine::BoxCollider, walls);          // nobody leaves the map
    PARTS(engine::CapsuleCollider, obstacles);  // round, so that whoever chases somebody gets past them
};
