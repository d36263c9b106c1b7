/*
 * Keeps the guard of a gate: Init fills a pool with a single instance from the root prefab, and
 * CreatePlayer takes that instance, places it and has it dressed. The guard is built like a
 * player: equipment names from the battle definition go into a PlayerAvatarData, and AvatarFactory
 * hands the finished model to GateOstravin::SetAvatarParts. Init has to come before CreatePlayer,
 * since the pool gets its instance there.
 */
#include "battle/world/GateOstravinManager.h"

#include "battle/players/AvatarFactory.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerAvatarData.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Assets.h"
#include "framework/AssetFileInfo.h"

GateOstravinManager::GateOstravinManager(BattleSceneManager& hub) : bsm(&hub) {}

const std::vector<Quon::AssetFileInfo>& GateOstravinManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> infos{
        {"character", "Assets/AssetBundle/Character/GateOstravinRootPrefab.prefab"}};
    return infos;
}

void GateOstravinManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    // The base goes first, because the lines below use its pool and its parent.
    ActorManagerBase<GateOstravin>::Init(loadedAssetBundles, parentName);
    if (const auto root = FindLoaded<engine::Template>(loadedAssetBundles, AssetFileInfos().front().AssetName))
        pool->Setup(root->Root(), 1, parent);
}

void GateOstravinManager::CreatePlayer(std::uint32_t, AvatarFactory& avatarFactory, std::uint8_t,
                                       engine::Vec3 spawnPos) {
    const auto& pieces = bsm->BattleDefine().GateOstravinsEquipments;
    // The size is checked before the pool is asked, so a list too short for the four name pairs
    // does not use up the only instance.
    GateOstravin* guard = pieces.size() >= 8 ? pool->GetFreeInstance() : nullptr;
    if (!guard) return;
    PlayerAvatarData looks;
    looks.SetBaseParts("", Ostravins::GenderType::Male, 1, 1, 1, 1, 1, 1, *bsm->TableContainer());
    // The list holds pairs of bundle name and part name: head 0 and 1, body 2 and 3, right weapon
    // 4 and 5, left weapon 6 and 7.
    looks.HacsPartAssetBundleName = pieces[0], looks.HacsPartName = pieces[1];
    looks.BodyPartAssetBundleName = pieces[2], looks.BodyPartName = pieces[3];
    looks.RightWeaponPartAssetBundleName = pieces[4], looks.RightWeaponPartName = pieces[5];
    looks.LeftWeaponPartAssetBundleName = pieces[6], looks.LeftWeaponPartName = pieces[7];
    looks.RightWeaponType = Ostravins::WeaponType::Lance;
    looks.LeftWeaponType = Ostravins::WeaponType::Shield;

    // Position, active state and listing are settled before the factory is asked for the model.
    guard->SetUp(*bsm);
    guard->SetupInitPos(spawnPos, 1);
    guard->Object()->SetActive(true);
    guard->SetIsActive(true);
    actorList->AddCreateedObj(guard);
    guard->AnimationController()->Setup();
    avatarFactory.CreatePlayer(BattleSceneManager::GroupAccessorManager(), looks, false, false, false,
                               engine::Bind(guard, &GateOstravin::SetAvatarParts));
}
