#pragma once

#include <array>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "battle/actors/LoadedAssetBundles.h"
#include "battle/world/MapRoot.h"
#include "engine/Routine.h"
#include "gameplay_common/OstravinsXorShift.h"

class GateOstravinBase;
class MapDifficultyController;
class Player;
class TreasureBoxObject;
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
    static constexpr const char* BattleMapNameFormat = "Env_ouf_{}";  // of its scenes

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
    /// In which a place lies.
    std::uint8_t FindAreaId(Vec3 place) const;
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
    /// Where the map of a quest or raid stands.
    struct Stage {
        std::uint32_t LevelDesignScene = 0, StagingMap = 0, MinimapId = 0;
        std::vector<std::uint32_t> useMapList;
    };
    bool FindQuestStage(std::uint32_t stageId, Stage& stage) const;
    bool FindRaidStage(std::uint32_t stageId, Stage& stage) const;
    engine::Routine LoadQuestMapModels(std::uint32_t stageId);
    engine::Routine LoadRaidMapModels(std::uint32_t stageId);
    engine::Routine LoadWorldMapModels(std::uint32_t stageId);
    void FindAndAddRootObject(const std::string& sceneName);
    void FinishAreas(std::span<const std::uint32_t> mapIds);
    void SetGlobalPositions();
    void Fail();
    MapWorld* World() const { return mapRoot ? mapRoot->GetWorld() : nullptr; }
    TreasureBoxObject* CreateTreasureBoxObject(const TreasureBox* box, bool isNeedKey);
    /// The pool for chests that need a key, or that of the others.
    std::vector<engine::Ref<TreasureBoxObject>>& Idle(bool isNeedKey) { return idleTreasureBoxObjects[isNeedKey]; }

    engine::Ref<BattleSceneManager> bsm;
    engine::Ref<MapRoot> mapRoot;
    engine::Ref<MapDifficultyController> difficultyController;  // a world's
    MapRoot::Templates gatewayLineModels;
    MapRoot::DrawAreas rootObjects;
    std::shared_ptr<engine::Template> treasureBoxPrefab, treasureBoxModel1, treasureBoxModel2;
    std::array<std::vector<engine::Ref<TreasureBoxObject>>, 2> idleTreasureBoxObjects;
    std::vector<engine::Ref<TreasureBoxObject>> activeTreasureBoxObjects;
    std::vector<engine::Ref<TreasureBox>> treasureBoxList;
    engine::Ref<engine::SceneObject> gateOstravinSpawnPoint;
    Vec3 spawnPos{0, 0, 0}, revivePos{2.7f, 0, -15}, basePointPosition{0, 0, 0};
    float deadYPosition = -0.5f;
    std::map<std::uint8_t, std::uint32_t> areaOwenerIds;
    Ostravins::OstravinsXorShift mapRandom{0};
};
