/*
 * Loads the scenes of a battle's map and answers where things on it are. Setup and Init have to
 * come before LoadDatas, which starts one of three routines by battle type. Each looks up its
 * stage, checks that the bundles are there, and loads the level scene before the ground. Quests
 * and raids end in FinishAreas, which fills the areas and keeps the start, revival and base
 * positions; a world leaves its ground to MapWorld. Success and failure both end with
 * IsLoadCompleted, so a waiting caller has to look at IsLoadFailed as well.
 */
#include "battle/world/MapManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/AssetBundleManager.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/GatewayLinePoint.h"
#include "battle/world/MapDifficultyController.h"
#include "battle/world/MapWorld.h"
#include "battle/world/TreasureBoxObject.h"
#include "engine/Camera.h"
#include "engine/Media.h"
#include "engine/World.h"
#include "framework/AssetFileInfo.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableDefines.h"

REGISTER_COMPONENT(MapManager)

using AssetBundles::AssetBundleManager;
using Ostravins::TableDefines;
namespace Master = Ostravins::Master;

namespace {

// Map 1203 has the scene Env_ouf_1203, and the bundle named after it is scenes1203.
std::string SceneOf(std::uint32_t mapId) { return fmt::format(MapManager::BattleMapNameFormat, mapId); }
std::string BundleOf(std::uint32_t mapId) { return fmt::format("scenes{}", mapId); }

// The result can be empty, so callers test it before they search it.
template <class Row>
auto Sheet(std::uint32_t id) {
    return BattleSceneManager::TableAccessorManager()->GetAccessor<Row>(id);
}

/// A load from a bundle that isn't there never ends.
bool IsThere(const std::string& bundle) { return AssetBundleManager::IsCached(bundle); }

/// Loads scenes, and keeps their bundles open until all have come, or nobody waits for them any more.
class Scenes {
public:
    // Has to be written out, because the deleted copy constructor takes the implicit one away. A
    // copy would close the same bundles a second time.
    Scenes() = default;
    Scenes(const Scenes&) = delete;
    // Covers a routine that returns early or is dropped while it still waits.
    ~Scenes() { CloseBundles(); }
    auto Load(const std::string& bundle, const std::string& scene) {
        // Noted once for each load, even if the bundle is the same, so that every load is matched
        // by one unload.
        bundles.push_back(bundle);
        return AssetBundleManager::LoadLevelAsync(bundle, scene, true);
    }
    void CloseBundles() {
        // The list is emptied first, so the destructor finds nothing left to close after an
        // explicit call.
        for (const std::string& bundle : std::exchange(bundles, {})) AssetBundleManager::UnloadAssetBundle(bundle);
    }

private:
    std::vector<std::string> bundles;
};

// Null if no root of that scene holds a T. The loaders notice a level scene without a map root by
// this.
template <class T>
T* FindIn(const std::string& sceneName) {
    for (engine::SceneObject* root : engine::World::Get().AllRoots())
        if (root->GetScene() && root->GetScene()->Name() == sceneName)
            if (T* found = root->GetInChildren<T>(true)) return found;
    return nullptr;
}

}  // namespace

std::vector<Quon::AssetFileInfo> MapManager::GetResourceBundleInfos() {
    auto infos = TreasureBoxObject::GetResourceBundleInfos();
    const auto& lines = GatewayLinePoint::GetResourceBundleInfos();
    infos.insert(infos.end(), lines.begin(), lines.end());
    return infos;
}

void MapManager::Init(const LoadedAssetBundles& loadedAssetBundles) {
    const auto find = [&](const std::string& name) { return FindLoaded<engine::Template>(loadedAssetBundles, name); };
    SetActiveAreaId(1);
    treasureBoxPrefab = find(TreasureBoxObject::PrefabName);
    treasureBoxModel1 = find(TreasureBoxObject::ModelName1);
    treasureBoxModel2 = find(TreasureBoxObject::ModelName2);
    // Without this a second Init would add the same models again.
    gatewayLineModels.clear();
    for (const auto& info : GatewayLinePoint::GetResourceBundleInfos())
        gatewayLineModels.push_back(find(info.AssetName));
}

// --- loading

void MapManager::LoadDatas(std::uint32_t stageId) {
    // Both flags are reset before a routine starts, or a waiting caller would take the result of
    // an earlier load for this one.
    SetIsLoadCompleted(false);
    SetIsLoadFailed(false);
    SetMapHomeAreaId(1);
    switch (BattleDataContainer::battleType) {
        case Ostravins::BattleType::Quest: StartRoutine(LoadQuestMapModels(stageId)); break;
        case Ostravins::BattleType::Raid: StartRoutine(LoadRaidMapModels(stageId)); break;
        case Ostravins::BattleType::World: StartRoutine(LoadWorldMapModels(stageId)); break;
        default: Fail(); break;
    }
}

/// Whoever waits for the map must not wait for ever.
void MapManager::Fail() {
    SetIsLoadFailed(true);
    SetIsLoadCompleted(true);
}

// Goes through two tables: the stage's row names a map configuration, and that row names the
// scenes. A stage without maps counts as not found, because the loaders take the first or smallest
// entry of the list without asking.
bool MapManager::FindQuestStage(std::uint32_t stageId, Stage& stage) const {
    Master::QuestStageData row;
    BattleSceneManager::Sheet<Master::QuestStageData> stages;
    Master::QuestMapData map;
    const auto maps = Sheet<Master::QuestMapData>(TableDefines::QuestMapDataMasterNameCrc32);
    if (!bsm->TryGetQuestStageData(stageId, row, stages) || !maps || !maps->FindUInt32(row.MapConfigId, map))
        return false;
    // Filled by position, so the order has to match the members of Stage.
    stage = {map.LevelDesignScene, map.StagingMap, map.MinimapId, map.UseMapListValue(*maps)};
    return !stage.useMapList.empty();
}

// Needs a single table, since a raid's row names its scenes itself.
bool MapManager::FindRaidStage(std::uint32_t stageId, Stage& stage) const {
    Master::RaidStageData row;
    const auto stages = Sheet<Master::RaidStageData>(TableDefines::RaidStageDataCrc32);
    if (!stages || !stages->FindUInt32(stageId, row)) return false;
    stage = {row.LevelDesignScene, row.StagingMap, row.MinimapId, row.UseMapListValue(*stages)};
    return !stage.useMapList.empty();
}

engine::Routine MapManager::LoadQuestMapModels(std::uint32_t stageId) {
    Stage stage;
    if (!FindQuestStage(stageId, stage)) co_return Fail();
    SetMinimapId(stage.MinimapId);
    const std::string levelBundle = BundleOf(stage.LevelDesignScene), levelScene = SceneOf(stage.LevelDesignScene);
    // The list isn't sorted yet, so the smallest id is searched for; after sorting it is the front
    // one. For maps 1203, 1201 and 1202 the bundle is scenes1201, and all three scenes come out of
    // it.
    if (!IsThere(levelBundle) || !IsThere(BundleOf(*std::ranges::min_element(stage.useMapList)))) co_return Fail();
    Scenes scenes;
    co_await engine::Until(scenes.Load(levelBundle, levelScene));
    mapRoot = FindIn<MapRoot>(levelScene);
    if (mapRoot) {
        mapRoot->Init(gatewayLineModels);
        auto& maps = stage.useMapList;
        // Sorted in the stage itself, so FinishAreas later gets the maps in the same order in
        // which their scenes were loaded.
        std::ranges::sort(maps);
        const std::string modelBundle = BundleOf(maps.front());
        std::vector<std::uint32_t> parts = maps;
        // 0 means there is no staging map. It goes into the copy only, behind the others, because
        // it is drawn but isn't an area.
        if (stage.StagingMap != 0) parts.push_back(stage.StagingMap);
        rootObjects.clear();
        for (const std::uint32_t id : parts) {
            // Each scene is awaited before its root is looked for, which keeps rootObjects in the
            // order of the parts.
            co_await engine::Until(scenes.Load(modelBundle, SceneOf(id)));
            FindAndAddRootObject(SceneOf(id));
        }
    }
    scenes.CloseBundles();
    if (!mapRoot) co_return Fail();
    co_await engine::NextFrame();
    FinishAreas(stage.useMapList);
}

// Unlike a quest's, the maps stay in the order of the row, and the first one names the bundle:
// 1203 before 1201 means scenes1203.
engine::Routine MapManager::LoadRaidMapModels(std::uint32_t stageId) {
    Stage stage;
    if (!FindRaidStage(stageId, stage)) co_return Fail();
    SetMinimapId(stage.MinimapId);
    const std::string levelBundle = BundleOf(stage.LevelDesignScene), levelScene = SceneOf(stage.LevelDesignScene),
                      modelBundle = BundleOf(stage.useMapList.front());
    if (!IsThere(levelBundle) || !IsThere(modelBundle)) co_return Fail();
    Scenes scenes;
    co_await engine::Until(scenes.Load(levelBundle, levelScene));
    mapRoot = FindIn<MapRoot>(levelScene);
    std::vector<std::shared_ptr<AssetBundles::AssetBundleLoadLevelBaseOperation>> loadOperations;
    // All loads are started together and then polled, rather than awaited one by one.
    for (const std::uint32_t id : stage.useMapList) loadOperations.push_back(scenes.Load(modelBundle, SceneOf(id)));
    if (stage.StagingMap != 0) loadOperations.push_back(scenes.Load(modelBundle, SceneOf(stage.StagingMap)));
    while (!std::ranges::all_of(loadOperations, [](const auto& operation) { return operation->IsDone(); }))
        co_await engine::Wait{0.5};
    // Closed only when every load is done. That is also why a missing map root is reported after
    // this and not as soon as it is known.
    scenes.CloseBundles();
    if (!mapRoot) co_return Fail();
    FinishAreas(stage.useMapList);
}

engine::Routine MapManager::LoadWorldMapModels(std::uint32_t stageId) {
    constexpr std::int32_t columns = 4, rows = 4, width = 250, depth = 250;
    Master::WorldBattleList world;
    BattleSceneManager::Sheet<Master::WorldBattleList> worlds;
    if (!bsm->TryGetWorldBattleList(stageId, world, worlds)) co_return Fail();
    // Whole-number division drops the last two digits: design 1234 has its scene Env_ouf_1234 in
    // the bundle scenes1200.
    const std::string levelBundle = BundleOf(world.MapDesignId / 100 * 100), levelScene = SceneOf(world.MapDesignId),
                      groundBundle = BundleOf(world.MapFirstId);
    if (!IsThere(levelBundle) || !IsThere(groundBundle)) co_return Fail();
    Scenes scenes;
    co_await engine::Until(scenes.Load(levelBundle, levelScene));
    mapRoot = FindIn<MapRoot>(levelScene);
    co_await engine::Until(scenes.Load(groundBundle, SceneOf(world.MapFirstId)));
    scenes.CloseBundles();
    // Also null when the level scene had no map root, so this one test covers both.
    MapWorld* segments = World();
    if (!segments) co_return Fail();
    const auto& defines = bsm->BattleDefine();
    // A world can do without a home area; a quest or raid fails without one.
    if (MapArea* home = GetHomeArea()) home->SetBaseRecovery(defines.BaseRecoveryRadius, defines.BaseRecoveryWait);
    auto& light = engine::AmbientLight::Get();
    // Has to come before SetUp, which replaces the light with that of the difficulty. The white
    // remains if there is no controller or no such difficulty.
    light.color = light.ground = engine::White;
    difficultyController = FindIn<MapDifficultyController>(SceneOf(world.MapFirstId));
    if (difficultyController) difficultyController->SetUp(world.MapEffectId);
    SetMinimapId(world.MinimapId);
    areaOwenerIds.clear();
    segments->Setup(columns, rows, width, depth, world.MapFirstId, groundBundle);
    // Read before InitLoading, which is given this place to begin from.
    spawnPos = segments->GetPlayerSpawnPosition();
    gateOstravinSpawnPoint = segments->GetGateOstravinSpawnPoint();
    segments->InitLoading(spawnPos);
    while (segments->IsInitLoading()) co_await engine::NextFrame();
    // Asked for only once the first loading is over, and before completion is announced, so that
    // whoever waits finds the positions ready.
    basePointPosition = segments->GetBasePointPosition();
    segments->SetRoadClosedObject(gatewayLineModels);
    SetIsLoadCompleted(true);
}

// Takes the first root of the scene that bears its name, with or without the ending: Env_ouf_1203
// or Env_ouf_1203_model. It is hidden at once and handed to the map root later by FinishAreas. If
// none fits, nothing is added.
void MapManager::FindAndAddRootObject(const std::string& sceneName) {
    for (engine::SceneObject* root : engine::World::Get().AllRoots()) {
        if (!root->GetScene() || root->GetScene()->Name() != sceneName) continue;
        if (root->Name() != sceneName && root->Name() != sceneName + "_model") continue;
        rootObjects.push_back(root);
        root->SetActive(false);
        return;
    }
}

void MapManager::FinishAreas(std::span<const std::uint32_t> mapIds) {
    std::vector<std::string> scenes;
    for (const std::uint32_t id : mapIds) scenes.push_back(SceneOf(id));
    // Emptied so that no owner from an earlier map remains; SetAreas is given the table itself.
    areaOwenerIds.clear();
    mapRoot->SetAreas(scenes, areaOwenerIds);
    mapRoot->Init(MapHomeAreaId(), *bsm, rootObjects);
    const MapArea* home = GetHomeArea();
    if (!home) return Fail();
    // These are stored before IsLoadCompleted is set, since callers may read them as soon as it
    // is.
    spawnPos = home->GetRespawnPosition(0);
    revivePos = home->GetRevivePosition(0);
    basePointPosition = home->GetBasePointPosition();
    SetGlobalPositions();
    SetIsLoadCompleted(true);
}

// Turns the table's centres into thousandths of the map's diameter: a centre at 125 on a map 500
// wide becomes 250. Without a row, or with a diameter of 0, by which one can't divide, the areas
// keep the positions they had.
void MapManager::SetGlobalPositions() {
    Master::QuestMinimap row;
    const auto sheet = Sheet<Master::QuestMinimap>(TableDefines::QuestMinimapNameCrc32);
    if (!sheet || !sheet->FindUInt32(MinimapId(), row) || row.AreaDiamater == 0) return;
    const auto x = row.AreaCenterXValue(*sheet), y = row.AreaCenterYValue(*sheet);
    const auto& areas = mapRoot->GetMapArea();
    // Areas and centres are matched by index, so their order has to agree. The shortest list sets
    // the end: four areas with three centres leave the fourth as it was.
    for (std::size_t i = 0; i < std::min({areas.size(), x.size(), y.size()}); ++i)
        areas[i]->SetGlobalPosition(Vec3(x[i] * 1000 / row.AreaDiamater, 0, y[i] * 1000 / row.AreaDiamater));
}

void MapManager::UpdateLogic(const Player* player) {
    if (bsm->IsWorldMode() && World()) World()->UpdateLogic(player);
    const auto* camera = engine::Camera::Main();
    if (difficultyController && camera) difficultyController->ApplyCameraTransform(*camera->Object());
    if (mapRoot) mapRoot->UpdateLogic(*bsm);
}

void MapManager::Destroy() {
    // The test of bsm lets this run even if Setup never did.
    if (bsm && bsm->IsWorldMode() && World()) World()->Destroy();
}

// --- areas

std::uint8_t MapManager::FindAreaId(Vec3 place) const {
    if (!mapRoot || mapRoot->GetMapArea().empty()) return MapHomeAreaId();
    const auto distance = [place](const auto& area) { return engine::Distance(area->Object()->Position(), place); };
    return (*std::ranges::min_element(mapRoot->GetMapArea(), {}, distance))->AreaId();
}

void MapManager::ChangeArea(std::uint8_t nextAreaId) {
    // The old area's effects go off while ActiveAreaId still names it, so the new id may be stored
    // only afterwards.
    SwitchPickingPointEffect(ActiveAreaId(), false);
    SwitchPickingPointEffect(nextAreaId, true);
    SwitchTreasureBoxObject(nextAreaId);
    SetActiveAreaId(nextAreaId);
    if (mapRoot) mapRoot->ChangeArea(nextAreaId);
}

// Changes the map root only; ActiveAreaId and the gathering effects stay as they are.
void MapManager::GoHome() {
    if (mapRoot) mapRoot->ChangeArea(MapHomeAreaId());
}
void MapManager::SetActiveHomeArea() {
    if (mapRoot) mapRoot->SetActiveDrawArea(0);
}
void MapManager::SetActiveStagingArea() {
    if (mapRoot) mapRoot->SetActiveDrawArea(-1);
}

// Searches instead of indexing, so that asking about an area nobody owns adds no entry.
std::uint32_t MapManager::GetAreaOwenerId(std::uint8_t areaId) const {
    const auto owner = areaOwenerIds.find(areaId);
    return owner == areaOwenerIds.end() ? 0 : owner->second;
}

void MapManager::ChangeAreaOwener(std::uint8_t areaId, std::uint32_t actorId) { areaOwenerIds[areaId] = actorId; }

// --- places

engine::Vec3 MapManager::GetNextAreaPosition(std::uint8_t nextAreaId, std::uint8_t nextPointId, bool isRespawn) const {
    const MapArea* area = GetMapArea(nextAreaId);
    if (!area) return {0, 0, 0};
    return isRespawn ? area->GetRespawnPosition(nextPointId) : area->GetAreaChangePosition(nextPointId);
}

engine::Vec3 MapManager::GetSpawnPositionFromPoint(SpawnPointType type, std::uint8_t areaId,
                                                   std::uint8_t pointId) const {
    const MapArea* area = GetMapArea(areaId);
    if (!area) return {0, 0, 0};
    switch (type) {
        case SpawnPointType::Zako: return area->GetEnemySpawnPosition(pointId);
        case SpawnPointType::Boss: return area->GetBossSpawnPosition(pointId);
        case SpawnPointType::Picking: return area->GetPickingSpawnPosition(pointId);
        default: return {0, 0, 0};
    }
}

// Not const, because choosing a place in the nearest group draws on mapRandom. Clients agree on
// the result only while they have made the same draws in the same order.
engine::Vec3 MapManager::GetNearestSpawnPosition(std::uint8_t areaId, Vec3 position) {
    const MapArea* area = GetMapArea(areaId);
    const auto* group = area ? area->GetNearestSpawnPosition(position) : nullptr;
    return group ? group->GetSpawnPoint(mapRandom) : Vec3(0, 0, 0);
}

// Takes the first point of the group without any chance, and so leaves mapRandom untouched.
engine::Vec3 MapManager::GetWorldEnemySpawnPosition(std::uint8_t pointId) const {
    const auto* group = World() ? World()->GetEnemyPointParent(pointId) : nullptr;
    return group && !group->GetEnemyPoints().empty()
               ? group->GetEnemyPoints().front()->Object()->Position()
               : Vec3(0, 0, 0);
}

bool MapManager::TryGetNearestWayPoint(std::uint8_t areaId, Vec3 currentPosition, Vec3 targetPosition,
                                       Vec3& wayPoint) const {
    // Set first, so the caller has a defined value even when the answer is false.
    wayPoint = {0, 0, 0};
    const MapArea* area = GetMapArea(areaId);
    return area && area->TryGetNearestWayPoint(currentPosition, targetPosition, wayPoint);
}

::GateOstravinBase* MapManager::GateOstravinBase() const { return World() ? World()->GateOstravinBase() : nullptr; }
