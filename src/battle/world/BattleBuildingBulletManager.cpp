/*
 * Holds back shots of buildings for a number of steps, then hands them to the battle's bullets; a
 * shot whose owner can no longer be found is dropped.
 */
#include "battle/world/BattleBuildingBulletManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BulletManager.h"

void BattleBuildingBulletManager::Setup(BulletManager& manager) { bulletManager = &manager; }

void BattleBuildingBulletManager::Shoot(std::uint32_t masterId, std::uint32_t riseId, const ActorBase& ownerActor,
                                        Vec3 initPosition, std::int32_t shootWait, bool isControllPlayer) {
    bullets.push_back(
        {masterId, riseId, ownerActor.ActorType(), ownerActor.ActorId(), initPosition, isControllPlayer, shootWait});
}

void BattleBuildingBulletManager::UpdateLogic(const BattleSceneManager& hub) {
    constexpr std::uint32_t level = 1;
    // Runs backwards, so that an erase moves only entries already visited.
    for (std::size_t i = bullets.size(); i-- > 0;) {
        // A wait of 3 goes to 2, 1, 0 and fires on the third call; 0 and 1 both fire on the first.
        if (--bullets[i].ShootWait >= 1) continue;
        const ShootWaitBullet shot = bullets[i];
        bullets.erase(bullets.begin() + static_cast<std::ptrdiff_t>(i));
        if (ActorBase* owner = hub.GetActor(shot.OwnerType, shot.OwnerId); owner && bulletManager)
            bulletManager->CreateAndShot(
                shot.MasterId, level, shot.RiseId, owner, nullptr, shot.InitPosition, 0, 0, shot.IsControllPlayer);
    }
}
