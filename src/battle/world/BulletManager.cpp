/*
 * Turns a request for a shot into a flying bullet: it takes the next id from the shooter, reports
 * the spawn where this client has to, and sets up a free instance from the pool. Init must have
 * filled the pool before.
 */
#include "battle/world/BulletManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Assets.h"
#include "framework/AssetFileInfo.h"
#include "masterdata/TableContainer.h"
#include "realtime/ActionHistoryManager.h"

using Ostravins::ActorType;

BulletManager::BulletManager(BattleSceneManager& hub) : bsm(&hub) {}

const std::vector<Quon::AssetFileInfo>& BulletManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> infos{
        {"character", "Assets/AssetBundle/Character/BulletRootPrefab.prefab"}};
    return infos;
}

void BulletManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    ActorManagerBase<Bullet>::Init(loadedAssetBundles, parentName);
    if (const auto bullet = FindLoaded<engine::Template>(loadedAssetBundles, AssetFileInfos().front().AssetName))
        pool->Setup(bullet->Root(), BulletMaxNum, parent);
    spawnId = 0;
}

void BulletManager::CreateAndShot(std::uint32_t masterId, std::uint32_t level, std::uint32_t riseId,
                                  ActorBase* ownerActor, ActorBase* targetActor, Vec3 initPosition, float offsetAngleX,
                                  float offsetAngleY, bool isControllPlayer) {
    if (!ownerActor) return;
    // The same value as Ballistic in Bullet.cpp; the two must change together.
    constexpr std::uint8_t ballistic = 5;
    const ActorType owner = ownerActor->ActorType();
    // Read before the count goes up. The id is used up and the spawn reported even if the pool
    // then has no free instance, in which case just the local bullet is left out.
    const std::uint32_t bulletId = ownerActor->GetBulletId();
    ownerActor->IncBulletCount();
    if (isControllPlayer || owner == ActorType::Enemy || owner == ActorType::Building)
        bsm->ActionHistoryManager()->RegistSpawnActorCommand(
            bsm->GameFrame(), bsm->ClientRoomFrame(), masterId, level, ActorType::Bullet, bulletId, owner,
            ownerActor->ActorId(), {0, 0, 0}, ownerActor->AreaId(), riseId, 0, 0);
    Bullet* bullet = pool->GetFreeInstance();
    if (!bullet) return;
    Ostravins::Master::BulletMasterData row;
    bsm->TableContainer()->GetBullet(masterId, row);
    const bool isBallistic = row.MoveType == ballistic;
    // Bullets of enemies are never marked so; those of players and buildings are, unless this
    // client decides about the shot.
    const bool isReportedElsewhere = !isControllPlayer && (owner == ActorType::Player || owner == ActorType::Building);
    // A ballistic bullet gets the target but no offset angles, the others the angles but no
    // target. A homing one thus flies straight on until SetTarget names somebody.
    bullet->Setup(*bsm, bulletId, level, riseId, row, *ownerActor, initPosition, isBallistic ? targetActor : nullptr,
                  isBallistic ? 0 : offsetAngleX, isBallistic ? 0 : offsetAngleY, isReportedElsewhere);
    bullet->Shot();
    actorList->AddCreateedObj(bullet);
}
