#pragma once

#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "battle/world/MapRoot.h"
#include "gameplay_common/OstravinsXorShift.h"

class GateOstravinBase;
class Player;
class TreasureBoxObject;
namespace AssetBundles {
class AssetBundleLoadAssetOperation;
}
namespace Ostravins {
struct MapActivatePickingPointSocketType;
struct MapActivateQuestTreasureBoxSocketType;
}  // namespace Ostravins
namespace Quon {
struct AssetFileInfo;
}

/// Loads the map of a battle, and knows where on it everything is. Without a map it gives no areas and the origin.
class MapManager : public Tavro::CustomBehaviour {
public:
    using Vec3 = engine::Vec3;
    using LoadedAssetBundles = std::map<std::string, std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation>>;

    // --- loading (MapManager.cpp)
    static std::vector<Quon::AssetFileInfo> GetResourceBundleInfos();
    void Init(const LoadedAssetBundles& loadedAssetBundles);
    void Setup(BattleSceneManager& hub) { bsm = &hub; }
    /// Ends with IsLoadCompleted, whatever comes of it.
    void LoadDatas(std::uint32_t stageId);
    void UpdateLogic(const Player* player);
    void Destroy();
    PROPERTY(bool, IsLoadCompleted, false)
    PROPERTY(bool, IsLoadFailed, false)  // there is no map: the battle can't go on
    PROPERTY(std::uint8_t, MapHomeAreaId, 1)
    PROPERTY(std::uint8_t, ActiveAreaId, 1)  // where the player of this device is
    PROPERTY(std::uint32_t, MinimapId, 0)

    // --- areas (MapManager.cpp)
    MapRoot* GetMapRoot() const { return mapRoot; }
    MapArea* GetHomeArea() const { return GetMapArea(MapHomeAreaId()); }
    /// None when the map lacks it.
    MapArea* GetMapArea(std::uint8_t areaId) const { return mapRoot ? mapRoot->GetArea(areaId) : nullptr; }
    void ChangeArea(std::uint8_t nextAreaId);
    void GoHome();
    void SetActiveHomeArea();
    void SetActiveStagingArea();
    /// The player who owns it; 0: nobody.
    std::uint32_t GetAreaOwenerId(std::uint8_t areaId) const;
    void ChangeAreaOwener(std::uint8_t areaId, std::uint32_t actorId);

    // --- places (MapManager.cpp)
    Vec3 GetNextAreaPosition(std::uint8_t nextAreaId, std::uint8_t nextPointId, bool isRespawn) const;
    Vec3 GetSpawnPositionFromPoint(SpawnPointType type, std::uint8_t areaId, std::uint8_t pointId) const;
    Vec3 GetNearestSpawnPosition(std::uint8_t areaId, Vec3 position);
    Vec3 GetWorldEnemySpawnPosition(std::uint8_t pointId) const;
    bool TryGetNearestWayPoint(std::uint8_t areaId, Vec3 currentPosition, Vec3 targetPosition, Vec3& wayPoint) const;
    Vec3 GetSpawnPos() const { return spawnPos; }
    Vec3 GetRevivePos() const { return revivePos; }
    Vec3 GetBasePointPos() const { return basePointPosition; }
    engine::SceneObject* GetGateOstravinSpawnPoint() const { return gateOstravinSpawnPoint; }
    ::GateOstravinBase* GateOstravinBase() const;
    /// Who has fallen that far is dead.
    bool IsReachDeadPosition(float y) const { return y <= deadYPosition; }

    // --- chests and what can be gathered (MapManager_Treasure.cpp)
    void ActivatePickingPoint(const Ostravins::MapActivatePickingPointSocketType& message);
    void ActivateQuestTreasureBox(const Ostravins::MapActivateQuestTreasureBoxSocketType& message);
    /// By point; an id of 0 is a box that was opened before.
    void ActivateWorldTreasureBox(BattleSceneManager& hub, std::span<const std::uint32_t> treasureIds,
                                  std::span<const std::uint8_t> isNeedKeys);
    void SwitchPickingPointEffect(std::uint8_t areaId, bool isOn);
    void SwitchTreasureBoxObject(std::uint8_t nextAreaId);
    void SetupTreasureBoxObject() { SwitchTreasureBoxObject(ActiveAreaId()); }
    void RecoverTreasureBox(std::span<const std::uint8_t> pointIds);

private:
    engine::Ref<BattleSceneManager> bsm;
    engine::Ref<MapRoot> mapRoot;
    engine::Ref<engine::SceneObject> gateOstravinSpawnPoint;
    Vec3 spawnPos{0, 0, 0}, revivePos{2.7f, 0, -15}, basePointPosition{0, 0, 0};
    float deadYPosition = -0.5f;
    std::map<std::uint8_t, std::uint32_t> areaOwenerIds;
    Ostravins::OstravinsXorShift mapRandom{0};
};
