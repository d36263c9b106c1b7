#include "battle/enemies/EnemyManager.h"

#include "battle/enemies/EnemyAIData.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"
#include "framework/AssetFileInfo.h"

EnemyManager::EnemyManager(BattleSceneManager& hub) : bsm(&hub) {}
EnemyManager::~EnemyManager() = default;

const std::vector<Quon::AssetFileInfo>& EnemyManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> infos{
        {"character", "Assets/AssetBundle/Character/EnemyRootPrefab.prefab"}};
    return infos;
}

std::vector<Quon::AssetFileInfo> EnemyManager::GetResourceBundleInfos(std::span<const std::uint64_t>) {
    engine::Unbuilt();
    return {};
}

std::vector<Quon::AssetFileInfo> EnemyManager::GetResourceBundleQuestClearTargetInfos(std::span<const std::uint32_t>) {
    engine::Unbuilt();
    return {};
}

const std::set<std::uint32_t>& EnemyManager::GetEffectTagList() {
    engine::Unbuilt();
    static const std::set<std::uint32_t> none;
    return none;
}

const std::vector<std::uint32_t>& EnemyManager::GetSoundTagList() {
    engine::Unbuilt();
    static const std::vector<std::uint32_t> none;
    return none;
}

std::string EnemyManager::GetModelPath(const std::string&) {
    engine::Unbuilt();
    return {};
}

std::string EnemyManager::GetStagingCameraAnimatorPath(std::uint32_t) {
    engine::Unbuilt();
    return {};
}

void EnemyManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    engine::Unbuilt();
    ActorManagerBase<Enemy>::Init(loadedAssetBundles, parentName);
}

void EnemyManager::Init(const LoadedAssetBundles&, const std::string&, std::span<const std::uint32_t>) {
    engine::Unbuilt();
}

void EnemyManager::SetupEnemyResources(const LoadedAssetBundles&, const Quon::BinarySheet::AccessorManager&,
                                       std::span<const std::uint64_t>, std::span<const std::uint32_t>) {
    engine::Unbuilt();
}

Enemy* EnemyManager::SpawnEnemy(BattleSceneManager&, std::uint32_t, std::uint32_t, std::uint32_t, Vec3, std::int32_t,
                                std::uint8_t, bool, bool, std::uint32_t, WorldEnemyInfo*, std::uint32_t, std::uint32_t,
                                bool) {
    engine::Unbuilt();
    return nullptr;
}

void EnemyManager::AddEnemyIdent(std::uint32_t, std::uint32_t) { engine::Unbuilt(); }
void EnemyManager::RemoveEnemyIdent(std::uint32_t, std::uint32_t) { engine::Unbuilt(); }

bool EnemyManager::GetEnemyIdents(std::int32_t, EnemyIdent&) const {
    engine::Unbuilt();
    return false;
}

std::uint32_t EnemyManager::CurrentEnemyCount() const {
    engine::Unbuilt();
    return {};
}

engine::SceneObject* EnemyManager::LoadModel(std::uint32_t, std::uint32_t) const {
    engine::Unbuilt();
    return nullptr;
}

void EnemyManager::PreUpdateLogic() {
    engine::Unbuilt();
    ActorManagerBase<Enemy>::PreUpdateLogic();
}

void EnemyManager::UpdateLogic(RoomFrame battleFrame) {
    engine::Unbuilt();
    ActorManagerBase<Enemy>::UpdateLogic(battleFrame);
}

void EnemyManager::LateUpdateLogic() {
    engine::Unbuilt();
    ActorManagerBase<Enemy>::LateUpdateLogic();
}

std::uint64_t EnemyManager::CreateActionId(std::uint32_t, std::uint32_t) {
    engine::Unbuilt();
    return {};
}

void EnemyManager::AddTimeLineData(const std::string&, std::uint64_t, std::uint32_t) { engine::Unbuilt(); }

std::shared_ptr<const TimeLineFlowData> EnemyManager::GetTimeLineFlowData(const std::string&, std::uint32_t) const {
    engine::Unbuilt();
    return {};
}

std::shared_ptr<const TimeLineFlowData> EnemyManager::GetTimeLineFlowData(std::uint32_t, std::uint32_t) const {
    engine::Unbuilt();
    return {};
}

bool EnemyManager::OnPlayerAreaChange(std::uint8_t, bool) {
    engine::Unbuilt();
    return false;
}

Enemy* EnemyManager::OnResult(std::uint32_t) {
    engine::Unbuilt();
    return nullptr;
}

void EnemyManager::SetupStagingEnemy(std::uint32_t, engine::SceneObject*) { engine::Unbuilt(); }

bool EnemyManager::UpdateStagingEnemy() {
    engine::Unbuilt();
    return false;
}

void EnemyManager::SkipStaging() { engine::Unbuilt(); }
void EnemyManager::DeleteStagingModel() { engine::Unbuilt(); }
