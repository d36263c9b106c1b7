#pragma once

#include <vector>

#include "battle/actors/ActorBase.h"

class BulletManager;

/// Shots of buildings on their way to the battle's bullets.
class BattleBuildingBulletManager {
public:
    using Vec3 = engine::Vec3;
    void Setup(BulletManager& manager);
    void Shoot(std::uint32_t masterId, std::uint32_t riseId, const ActorBase& ownerActor, Vec3 initPosition,
               std::int32_t shootWait, bool isControllPlayer);
    void UpdateLogic(const BattleSceneManager& hub);

private:
    struct ShootWaitBullet {
        std::uint32_t MasterId, RiseId;
        Ostravins::ActorType OwnerType;  // by type and id: its place may be another's when the time comes
        std::uint32_t OwnerId;
        Vec3 InitPosition;
        bool IsControllPlayer;
        std::int32_t ShootWait;  // steps
    };
    engine::Ref<BulletManager> bulletManager;
    std::vector<ShootWaitBullet> bullets;
};
