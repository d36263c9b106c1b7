#pragma once

#include <string>
#include <vector>

#include "battle/world/MapRoot.h"

namespace AssetBundles {
class AssetBundleLoadLevelBaseOperation;
}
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
    /// The pieces that are shown, by their number from the north-western one on.
    const std::vector<std::int32_t>& AreasAround() const { return dispAreaIndexs; }
    Vec3 GetPlayerSpawnPosition() const;
    Vec3 GetBasePointPosition() const;
    engine::SceneObject* GetGateOstravinSpawnPoint() const { return gateOstravinSpawnPosition; }
    ::GateOstravinBase* GateOstravinBase() const { return gateOstravinBase; }
    MapEnemyPointParent* GetEnemyPointParent(std::uint8_t pointId) const;
    void SetRoadClosedObject(const MapRoot::Templates& gatewayLines);
    void Destroy();

private:
    /// One piece of the ground, in a scene of its own.
    struct WorldAreaStatus {
        std::uint32_t Id = 0;
        MapLoadState State = MapLoadState::None;
        engine::Ref<engine::SceneObject> ParentObject;
        std::shared_ptr<AssetBundles::AssetBundleLoadLevelBaseOperation> LoadOperation;
    };
    struct Cell {
        std::int32_t column, row, quarter;  // quarter: a number that changes every half piece
    };
    static constexpr float LoadInterval = 2.5f;  // seconds
    Cell CellOf(Vec3 position) const;
    void LoadAndDispRequest(const Cell& cell);
    void SetNextLoadAreaIndex(Vec3 playerPosition);
    void FinishLoads();
    bool IsShown(std::int32_t index) const;
    WorldAreaStatus& At(std::int32_t index) { return worldMapState[static_cast<std::size_t>(index)]; }

    std::int32_t worldXNum = 0, worldZNum = 0;
    float worldDivWidth = 1, worldDivHeight = 1, worldHeight = 0, worldAdjustWidth = 0, worldAdjustHeight = 0;
    std::string bundleName;
    std::vector<WorldAreaStatus> worldMapState;  // row by row, from the north
    std::vector<std::int32_t> dispAreaIndexs;    // those around the player
    std::vector<std::int32_t> loadQueue;         // the last one comes next
    std::int32_t prevMortonArea = 255;
    float currentLoadInterval = 0;
    PART(engine::SceneObject, playerSpawnPosition);
    PART(BasePoint, basePoint, engine::Optional);
    PART(::GateOstravinBase, gateOstravinBase, engine::Optional);
    PART(engine::SceneObject, gateOstravinSpawnPosition, engine::Optional);
    PARTS(MapEnemyPointParent, enemyPoints);
    PARTS(GatewayLinePoint, tutorialRoadClosedParents);
};
