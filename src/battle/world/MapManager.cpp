#include "battle/world/MapManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapWorld.h"
#include "engine/Unbuilt.h"
#include "framework/AssetFileInfo.h"

REGISTER_COMPONENT(MapManager)

std::vector<Quon::AssetFileInfo> MapManager::GetResourceBundleInfos() {
    engine::Unbuilt();
    return {};
}

void MapManager::Init(const LoadedAssetBundles&) { engine::Unbuilt(); }
void MapManager::LoadDatas(std::uint32_t) { engine::Unbuilt(); }
void MapManager::UpdateLogic(const Player*) { engine::Unbuilt(); }
void MapManager::Destroy() { engine::Unbuilt(); }
void MapManager::ChangeArea(std::uint8_t) { engine::Unbuilt(); }
void MapManager::GoHome() { engine::Unbuilt(); }
void MapManager::SetActiveHomeArea() { engine::Unbuilt(); }
void MapManager::SetActiveStagingArea() { engine::Unbuilt(); }

std::uint32_t MapManager::GetAreaOwenerId(std::uint8_t) const {
    engine::Unbuilt();
    return {};
}

void MapManager::ChangeAreaOwener(std::uint8_t, std::uint32_t) { engine::Unbuilt(); }

engine::Vec3 MapManager::GetNextAreaPosition(std::uint8_t, std::uint8_t, bool) const {
    engine::Unbuilt();
    return {};
}

engine::Vec3 MapManager::GetSpawnPositionFromPoint(SpawnPointType, std::uint8_t, std::uint8_t) const {
    engine::Unbuilt();
    return {};
}

engine::Vec3 MapManager::GetNearestSpawnPosition(std::uint8_t, Vec3) {
    engine::Unbuilt();
    return {};
}

engine::Vec3 MapManager::GetWorldEnemySpawnPosition(std::uint8_t) const {
    engine::Unbuilt();
    return {};
}

bool MapManager::TryGetNearestWayPoint(std::uint8_t, Vec3, Vec3, Vec3&) const {
    engine::Unbuilt();
    return false;
}

::GateOstravinBase* MapManager::GateOstravinBase() const {
    engine::Unbuilt();
    return nullptr;
}
