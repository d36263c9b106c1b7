/*
 * Holds the pool of breakable objects and the one model they share. Init prepares both from the
 * loaded bundles, and SpawnGimmick then takes a free object, sets it up and either lists it or
 * gives it back. Logic updates and area changes are passed on to the gimmicks through ForEach.
 */
#include "battle/world/GimmickManager.h"

#include "battle/enemies/EnemyManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Assets.h"
#include "framework/AssetFileInfo.h"

namespace {

/// All gimmicks look alike.
constexpr const char* OnlyModel = "Chr_enm_nor_100340";

}  // namespace

GimmickManager::GimmickManager(BattleSceneManager& hub) : bsm(&hub) {}

const std::vector<Quon::AssetFileInfo>& GimmickManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> infos{
        {"character", "Assets/AssetBundle/Character/GimmickRootPrefab.prefab"}};
    return infos;
}

// The ids do not matter, as the same model serves them all.
std::vector<Quon::AssetFileInfo> GimmickManager::GetResourceBundleInfos(std::span<const std::uint64_t>) {
    return {{"enemies", EnemyManager::GetModelPath(OnlyModel)}};
}

void GimmickManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    ActorManagerBase<Gimmick>::Init(loadedAssetBundles, parentName);
    if (const auto root = FindLoaded<engine::Template>(loadedAssetBundles, AssetFileInfos().front().AssetName))
        pool->Setup(root->Root(), GimmickMaxNum, parent);
    // Cleared first, so that a second Init does not keep models of earlier bundles.
    modelContainer.clear();
    AddModel(OnlyModel, loadedAssetBundles, EnemyManager::GetModelPath(OnlyModel));
}

void GimmickManager::UpdateLogic(RoomFrame battleFrame) {
    ForEach([battleFrame](Gimmick& gimmick) { gimmick.UpdateLogic(battleFrame); });
}

void GimmickManager::SetOutsideMode(std::uint8_t areaId) {
    // A gimmick is outside when its area differs from the given one: for area 2, those of area 1
    // are outside and those of area 2 are not.
    ForEach([areaId](Gimmick& gimmick) { gimmick.SetOutsideMode(gimmick.AreaId() != areaId); });
}

Gimmick* GimmickManager::SpawnGimmick(BattleSceneManager& hub, std::uint32_t actorId, std::uint32_t masterId,
                                      std::uint32_t level, Vec3 spawnPos, std::int32_t spawnHp, std::uint8_t areaId,
                                      bool, std::uint32_t, std::uint32_t spawnEffectId) {
    Gimmick* gimmick = pool->GetFreeInstance();
    if (!gimmick) return nullptr;
    // The fixed rotation turns it half round about the vertical axis.
    if (gimmick->Setup(hub, actorId, masterId, level, spawnPos, engine::FromEuler({0, 180, 0}), {1, 1, 1}, spawnHp,
                       areaId, false, spawnEffectId)) {
        // Only a gimmick that is fully set up is listed, shown and given a plate.
        actorList->AddCreateedObj(gimmick);
        gimmick->Object()->SetActive(true);
        hub.SetActorUI(*gimmick);
    } else {
        gimmick->SetIsActive(false);
        // Given back at once, so a failed spawn does not cost a place. The caller still gets the
        // pointer and has to ask whether it is active.
        pool->ReturnInstance(gimmick);
    }
    return gimmick;
}
