#include "battle/world/BulletManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"
#include "framework/AssetFileInfo.h"

BulletManager::BulletManager(BattleSceneManager& hub) : bsm(&hub) {}

const std::vector<Quon::AssetFileInfo>& BulletManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> infos{
        {"character", "Assets/AssetBundle/Character/BulletRootPrefab.prefab"}};
    return infos;
}

void BulletManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    engine::Unbuilt();
    ActorManagerBase<Bullet>::Init(loadedAssetBundles, parentName);
}

void BulletManager::CreateAndShot(std::uint32_t, std::uint32_t, std::uint32_t, ActorBase*, ActorBase*, Vec3, float,
                                  float, bool) {
    engine::Unbuilt();
}
