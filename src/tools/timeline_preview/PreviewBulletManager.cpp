/*
 * Takes a free bullet from the pool, sets it up from its master data, shoots it and hands it to
 * the actor list. DestroyAll later clears the bullets through that same list.
 */
#include "tools/timeline_preview/PreviewBulletManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/TableContainer.h"

void PreviewBulletManager::CreateAndShot(std::uint32_t masterId, std::uint32_t level, std::uint32_t riseId,
                                         ActorBase* ownerActor, ActorBase* targetActor, Vec3 initPosition,
                                         float offsetAngleX, float offsetAngleY, bool) {
    if (!ownerActor) return;
    // The spawn number is combined with the owner's actor id to form the bullet's id.
    const std::uint32_t id =
        OstravinsSharedUtil::ConvertActorIdToWithUserActorId(UpdateSpawnId(), ownerActor->ActorId());
    Bullet* bullet = pool->GetFreeInstance();
    // When the pool has no free bullet the shot is silently dropped.
    if (!bullet) return;
    Ostravins::Master::BulletMasterData row;
    hub->TableContainer()->GetBullet(masterId, row);
    bullet->Setup(
        *hub, id, level, riseId, row, *ownerActor, initPosition, targetActor, offsetAngleX, offsetAngleY, false);
    // Here is no room that would take it away when it has ended.
    bullet->SetIsReceiveDestroyCommand(true);
    bullet->Shot();
    actorList->AddCreateedObj(bullet);
}

void PreviewBulletManager::DestroyAll() {
    // Both lists are walked, since a bullet just shot may not be among the living ones yet.
    for (const auto* list : {&actorList->AliveList(), &actorList->CreateList()})
        for (const auto& bullet : *list) bullet->ExecuteDestroy();
}
