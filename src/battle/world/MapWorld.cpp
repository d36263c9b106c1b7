#include "battle/world/MapWorld.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <limits>

#include "app/AssetBundleManager.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/GateOstravinBase.h"
#include "battle/world/GatewayLinePoint.h"
#include "battle/world/MapManager.h"
#include "engine/Camera.h"
#include "engine/Media.h"
#include "engine/World.h"
#include "gameplay_common/OstravinsSharedUtil.h"

REGISTER_COMPONENT(GateOstravinBase)
REGISTER_COMPONENT(MapWorld)

using AssetBundles::AssetBundleManager;

namespace {

std::string SceneOf(std::uint32_t id) { return fmt::format(MapManager::BattleMapNameFormat, id); }

/// What of the scene stands on the ground.
engine::SceneObject* GroundOf(const std::string& sceneName) {
    for (engine::SceneObject* root : engine::World::Get().AllRoots())
        if (root->GetScene() && root->GetScene()->Name() == sceneName && !root->Get<engine::Light>() &&
            !root->Get<engine::Camera>())
            return root;
    return nullptr;
}

}  // namespace

void MapWorld::Setup(std::int32_t columns, std::int32_t rows, std::int32_t width, std::int32_t depth,
                     std::uint32_t firstId, const std::string& bundle) {
    bundleName = bundle;
    worldXNum = columns, worldZNum = rows;
    worldHeight = static_cast<float>(depth);
    worldAdjustWidth = static_cast<float>(width) / 2, worldAdjustHeight = worldHeight / 2;
    worldDivWidth = static_cast<float>(width / columns), worldDivHeight = static_cast<float>(depth / rows);
    prevMortonArea = 255;
    worldMapState.assign(static_cast<std::size_t>(columns * rows), {});
    for (std::uint32_t i = 0; i < worldMapState.size(); ++i) worldMapState[i].Id = firstId + i + 1;
    dispAreaIndexs.clear();
    loadQueue.clear();
}

MapWorld::Cell MapWorld::CellOf(Vec3 position) const {
    const double x = position.x + worldAdjustWidth, z = position.z + worldAdjustHeight;
    const auto quarterColumn = static_cast<std::int32_t>(x / (worldDivWidth * 0.5)),
               quarterRow = 2 * worldZNum - 1 - static_cast<std::int32_t>(z / (worldDivHeight * 0.5));
    return {static_cast<std::int32_t>(x / worldDivWidth), worldZNum - 1 - static_cast<std::int32_t>(z / worldDivHeight),
            static_cast<std::int32_t>(OstravinsSharedUtil::GetMortonNumber(quarterColumn, quarterRow))};
}

bool MapWorld::IsShown(std::int32_t index) const {
    return std::ranges::find(dispAreaIndexs, index) != dispAreaIndexs.end();
}

/// The piece under the player and those toward which it stands, and one more to the north.
void MapWorld::LoadAndDispRequest(const Cell& cell) {
    constexpr std::array<std::array<std::int32_t, 2>, 4> offsets{{{-1, -1}, {1, -1}, {-1, 0}, {1, 0}}};
    constexpr std::array<std::array<bool, 9>, 2> masks{{{1, 1, 1, 0, 1, 1, 0, 1, 1}, {1, 1, 1, 1, 1, 0, 1, 1, 0}}};
    const auto [columnOffset, rowOffset] = offsets[static_cast<std::size_t>(cell.quarter & 3)];
    const auto& mask = masks[static_cast<std::size_t>(cell.quarter & 1)];
    dispAreaIndexs.clear();
    loadQueue.clear();
    for (std::int32_t i = 0; i < 9; ++i) {
        const std::int32_t row = cell.row + rowOffset - 1 + i / 3, column = cell.column + columnOffset - 1 + i % 3,
                           index = worldXNum * row + column;
        if (!mask[static_cast<std::size_t>(i)] || index < 0 || index >= static_cast<std::int32_t>(worldMapState.size()))
            continue;
        dispAreaIndexs.push_back(index);
        if (At(index).State == MapLoadState::None) loadQueue.push_back(index);
    }
    for (std::int32_t i = 0; i < static_cast<std::int32_t>(worldMapState.size()); ++i)
        if (At(i).ParentObject) At(i).ParentObject->SetActive(IsShown(i));
}

// --- loading, one piece after another

/// Also those that the player has left behind meanwhile.
void MapWorld::FinishLoads() {
    for (std::int32_t i = 0; i < static_cast<std::int32_t>(worldMapState.size()); ++i) {
        WorldAreaStatus& area = At(i);
        if (area.State != MapLoadState::Loading || !area.LoadOperation->IsDone()) continue;
        area.State = MapLoadState::Loaded;
        area.ParentObject = GroundOf(SceneOf(area.Id));
        if (area.ParentObject) area.ParentObject->SetActive(IsShown(i));
        std::erase(loadQueue, i);
        currentLoadInterval = loadQueue.empty() ? 0 : LoadInterval;
    }
}

void MapWorld::LoadTargetArea() {
    FinishLoads();
    if (loadQueue.empty() ||
        std::ranges::find(worldMapState, MapLoadState::Loading, &WorldAreaStatus::State) != worldMapState.end())
        return;
    WorldAreaStatus& next = At(loadQueue.back());
    next.LoadOperation = AssetBundleManager::LoadLevelAsync(bundleName, SceneOf(next.Id), true);
    next.State = MapLoadState::Loading;
}

void MapWorld::InitLoading(Vec3 startPosition) { LoadAndDispRequest(CellOf(startPosition)); }

bool MapWorld::IsInitLoading() {
    LoadTargetArea();
    return !loadQueue.empty();
}

void MapWorld::SetNextLoadAreaIndex(Vec3 playerPosition) {
    if (loadQueue.empty()) return;
    const auto distance = [&](std::int32_t index) {
        const auto column = static_cast<float>(index % worldXNum), row = static_cast<float>(index / worldXNum);
        return engine::Distance(playerPosition, {column * worldDivWidth - worldAdjustWidth, 0,
                                                 worldHeight - row * worldDivHeight - worldAdjustHeight});
    };
    std::iter_swap(std::ranges::min_element(loadQueue, {}, distance), loadQueue.end() - 1);
}

void MapWorld::UpdateLogic(const Player* player) {
    constexpr float step = 1.0f / 60;
    if (!player) return;
    LoadTargetArea();
    const bool wasWaiting = currentLoadInterval > 0;
    currentLoadInterval -= wasWaiting ? step : 0;
    const Cell cell = CellOf(player->Position());
    const bool hasMoved = cell.quarter != prevMortonArea;
    if (hasMoved) LoadAndDispRequest(cell);
    if (hasMoved || (wasWaiting && currentLoadInterval <= 0)) SetNextLoadAreaIndex(player->Position());
    prevMortonArea = cell.quarter;
}

void MapWorld::Destroy() {
    for (WorldAreaStatus& area : worldMapState)
        if (std::exchange(area.LoadOperation, nullptr)) AssetBundleManager::UnloadAssetBundle(bundleName);
}

// --- its fixed points

engine::Vec3 MapWorld::GetPlayerSpawnPosition() const { return playerSpawnPosition->Position(); }
engine::Vec3 MapWorld::GetBasePointPosition() const { return (basePoint ? basePoint->Object() : Object())->Position(); }

MapEnemyPointParent* MapWorld::GetEnemyPointParent(std::uint8_t pointId) const {
    const auto group = std::ranges::find_if(
        enemyPoints, [&](const engine::Ref<MapEnemyPointParent>& one) { return one && one->PointId() == pointId; });
    return group == enemyPoints.end() ? nullptr : group->Get();
}

void MapWorld::SetRoadClosedObject(const MapRoot::Templates& gatewayLines) {
    for (const auto& place : tutorialRoadClosedParents) {
        const auto type = static_cast<std::size_t>(place ? place->LineType() : -1);
        if (type >= gatewayLines.size() || !gatewayLines[type]) continue;
        engine::SceneObject* line = engine::Instantiate(gatewayLines[type]->Root(), place->Object());
        line->SetLocalPosition({0, 0, 0});
        line->SetLocalRotation(engine::NoRotation);
    }
}
