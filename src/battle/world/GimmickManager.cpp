#include "battle/world/GimmickManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"
#include "framework/AssetFileInfo.h"

GimmickManager::GimmickManager(BattleSceneManager& hub) : bsm(&hub) {}

const std::vector<Quon::AssetFileInfo>& GimmickManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> infos{
        {"character", "Assets/AssetBundle/Character/GimmickRootPrefab.prefab"}};
    return infos;
}

std::vector<Quon::AssetFileInfo> GimmickManager::GetResourceBundleInfos(std::span<const std::uint64_t>) {
    engine::Unbuilt();
    return {};
}

void GimmickManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    engine::Unbuilt();
    ActorManagerBase<Gimmick>::Init(loadedAssetBundles, parentName);
}

void GimmickManager::UpdateLogic(RoomFrame battleFrame) {
    engine::Unbuilt();
    ActorManagerBase<Gimmick>::UpdateLogic(battleFrame);
}

Gimmick* GimmickManager::SpawnGimmick(BattleSceneManager&, std::uint32_t, std::uint32_t, std::uint32_t, Vec3,
                                      std::int32_t, std::uint8_t, bool, std::uint32_t, std::uint32_t) {
    engine::Unbuilt();
    return nullptr;
}
