#pragma once

#include <span>
#include <string>
#include <vector>

#include "battle/world/MapRoot.h"

class GateOstravinBase;
class GatewayLinePoint;
class Player;

/// A world's map, of which only what lies around the player is loaded.
class MapWorld : public Tavro::CustomBehaviour {
public:
    using Vec3 = engine::Vec3;
    enum class MapLoadState : int { None, LoadReserved, Loading, Loaded };

    void Setup(std::int32_t columns, std::int32_t rows, std::int32_t width, std::int32_t depth, std::uint32_t firstId,
               const std::string& bundle);
    void InitLoading(Vec3 startPosition);
    bool IsInitLoading();
    void LoadTargetArea();
    void UpdateLogic(const Player* player);
    Vec3 GetPlayerSpawnPosition() const;
    Vec3 GetBasePointPosition() const;
    engine::SceneObject* GetGateOstravinSpawnPoint() const { return gateOstravinSpawnPosition; }
    ::GateOstravinBase* GateOstravinBase() const { return gateOstravinBase; }
    MapEnemyPointParent* GetEnemyPointParent(std::uint8_t pointId) const;
    void SetRoadClosedObject(const MapRoot::Templates& gatewayLines);
    void Destroy();

private:
    PART(engine::SceneObject, playerSpawnPosition);
    PART(BasePoint, basePoint, engine::Optional);
    PART(::GateOstravinBase, gateOstravinBase, engine::Optional);
    PART(engine::SceneObject, gateOstravinSpawnPosition, engine::Optional);
    PARTS(MapEnemyPointParent, enemyPoints);
    PARTS(GatewayLinePoint, tutorialRoadClosedParents);
};
