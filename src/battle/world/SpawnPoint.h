#pragma once

#include "battle/world/PickingPoint.h"
#include "battle/world/TreasureBox.h"

enum class SpawnPointType : int { Zako, Boss, Picking, WorldTreasureBox, QuestTreasureBox };

/// A place of a map where something appears.
class SpawnPoint : public Tavro::CustomBehaviour {
public:
    ::SpawnPointType SpawnPointType() const { return spawnPointType; }
    std::uint8_t PointId() const { return pointId; }
    engine::Vec3 Position() const { return Object()->Position(); }

private:
    FIELD(::SpawnPointType, spawnPointType, ::SpawnPointType::Zako);
    FIELD(std::uint8_t, pointId, 0);
};

/// Where something can be gathered, and where a chest stands.
class PickingSpawnPoint : public SpawnPoint {
public:
    ::PickingPoint* PickingPoint() const { return pickingPoint; }

private:
    PART(::PickingPoint, pickingPoint, ".");
};
class TreasureBoxSpawnPoint : public SpawnPoint {
public:
    ::TreasureBox* TreasureBox() const { return treasureBox; }

private:
    PART(::TreasureBox, treasureBox, ".");
};

/// The places around a building where its monsters appear.
class SpawnPositionController : public Tavro::CustomBehaviour {
public:
    /// One of them; every client may choose another.
    engine::Vec3 GetSpawnPosition() const;

private:
    PARTS(engine::SceneObject, spawnPositions);
};
