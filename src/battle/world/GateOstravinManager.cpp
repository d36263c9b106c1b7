#include "battle/world/GateOstravinManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"
#include "framework/AssetFileInfo.h"

GateOstravinManager::GateOstravinManager(BattleSceneManager& hub) : bsm(&hub) {}

const std::vector<Quon::AssetFileInfo>& GateOstravinManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> infos{
        {"character", "Assets/AssetBundle/Character/GateOstravinRootPrefab.prefab"}};
    return infos;
}

void GateOstravinManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    engine::Unbuilt();
    ActorManagerBase<GateOstravin>::Init(loadedAssetBundles, parentName);
}

void GateOstravinManager::CreatePlayer(std::uint32_t, AvatarFactory&, std::uint8_t, engine::Vec3) { engine::Unbuilt(); }
