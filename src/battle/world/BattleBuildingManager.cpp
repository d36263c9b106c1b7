#include "battle/world/BattleBuildingManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"
#include "framework/AssetFileInfo.h"

BattleBuildingManager::BattleBuildingManager(BattleSceneManager& hub) : bsm(&hub) {}
BattleBuildingManager::~BattleBuildingManager() = default;

const std::vector<Quon::AssetFileInfo>& BattleBuildingManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> infos{
        {"character", "Assets/AssetBundle/Character/BattleBuildingRootPrefab.prefab"}};
    return infos;
}

std::vector<Quon::AssetFileInfo> BattleBuildingManager::GetResourceBundleInfos(std::span<const std::uint32_t>) {
    engine::Unbuilt();
    return {};
}

std::string BattleBuildingManager::GetTimeLineName(std::uint32_t) {
    engine::Unbuilt();
    return {};
}

std::string BattleBuildingManager::GetModelPath(const std::string&) {
    engine::Unbuilt();
    return {};
}

void BattleBuildingManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    engine::Unbuilt();
    ActorManagerBase<BattleBuilding>::Init(loadedAssetBundles, parentName);
}

void BattleBuildingManager::InitBuildingBulletManager(BulletManager&) { engine::Unbuilt(); }

void BattleBuildingManager::UpdateLogic(RoomFrame battleFrame) {
    engine::Unbuilt();
    ActorManagerBase<BattleBuilding>::UpdateLogic(battleFrame);
}

void BattleBuildingManager::OnRiseAction(const ActionCommandData&) { engine::Unbuilt(); }
BattleBuilding* BattleBuildingManager::ReadyBuilding(const Ostravins::Master::BuildingMasterData&,
                                                     const Ostravins::Master::BuildingTuningData&,
                                                     const Ostravins::Master::BuildingBasisIds&, ActorBase&,
                                                     std::uint32_t, bool) {
    engine::Unbuilt();
    return nullptr;
}

void BattleBuildingManager::Building(std::uint32_t, Vec3, RoomFrame, ActorBase&, BattleBuilding*, bool) {
    engine::Unbuilt();
}

void BattleBuildingManager::BuildingImmediate(const Ostravins::Master::BuildingMasterData&,
                                              const Ostravins::Master::BuildingTuningData&,
                                              const Ostravins::Master::BuildingBasisIds&, ActorBase&, std::uint32_t,
                                              Vec3, RoomFrame, std::uint32_t) {
    engine::Unbuilt();
}

void BattleBuildingManager::CancelBuilding(std::uint32_t) { engine::Unbuilt(); }
void BattleBuildingManager::ExecuteDestroy(std::uint32_t) { engine::Unbuilt(); }
void BattleBuildingManager::OnActionFromRelayCommand(const ActionCommandData&) { engine::Unbuilt(); }

std::shared_ptr<const TimeLineFlowData> BattleBuildingManager::GetTimeLineData(std::uint32_t, std::uint32_t) const {
    engine::Unbuilt();
    return {};
}
