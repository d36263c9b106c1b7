#include "battle/world/SummonMonsterManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"
#include "framework/AssetFileInfo.h"

SummonMonsterManager::SummonMonsterManager(BattleSceneManager& hub) : bsm(&hub) {}

const std::vector<Quon::AssetFileInfo>& SummonMonsterManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> infos{
        {"character", "Assets/AssetBundle/Character/SummonMonsterRootPrefab.prefab"}};
    return infos;
}

std::vector<Quon::AssetFileInfo> SummonMonsterManager::GetResourceBundleInfos(std::span<const std::uint32_t>) {
    engine::Unbuilt();
    return {};
}

std::string SummonMonsterManager::GetTimeLineName(std::uint32_t) {
    engine::Unbuilt();
    return {};
}

std::string SummonMonsterManager::GetModelName(std::uint32_t) {
    engine::Unbuilt();
    return {};
}

std::string SummonMonsterManager::GetModelPath(const std::string&) {
    engine::Unbuilt();
    return {};
}

void SummonMonsterManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    engine::Unbuilt();
    ActorManagerBase<SummonMonster>::Init(loadedAssetBundles, parentName);
}

void SummonMonsterManager::UpdateLogic(RoomFrame battleFrame) {
    engine::Unbuilt();
    ActorManagerBase<SummonMonster>::UpdateLogic(battleFrame);
}

void SummonMonsterManager::RegistSpawnCommand(std::uint32_t, std::uint32_t, const ActorBase&, Vec3) {
    engine::Unbuilt();
}

void SummonMonsterManager::Spawn(ActionCommandData&, Vec3, bool, bool, ::Ostravins::ActorType, std::uint32_t,
                                 std::uint8_t) {
    engine::Unbuilt();
}

void SummonMonsterManager::RegistDecideAICommand(BehaviorActionType, std::int32_t, const SummonMonster&) {
    engine::Unbuilt();
}

void SummonMonsterManager::DecideAI(const ActionCommandData&) { engine::Unbuilt(); }
void SummonMonsterManager::SetOutsideMode(std::uint8_t) { engine::Unbuilt(); }
void SummonMonsterManager::SetUseAI(std::uint8_t, bool) { engine::Unbuilt(); }

std::shared_ptr<const TimeLineFlowData> SummonMonsterManager::GetTimeLineData(std::uint32_t, std::uint32_t) const {
    engine::Unbuilt();
    return {};
}
