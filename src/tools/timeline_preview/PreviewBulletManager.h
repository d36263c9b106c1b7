#pragma once

#include "battle/world/BulletManager.h"

/// Shoots without a battle around it: nothing is counted, reported or aimed anew.
class PreviewBulletManager final : public BulletManager {
public:
    explicit PreviewBulletManager(BattleSceneManager& hub) : BulletManager(hub), hub(&hub) {}
    void CreateAndShot(std::uint32_t masterId, std::uint32_t level, std::uint32_t riseId, ActorBase* ownerActor,
                       ActorBase* targetActor, Vec3 initPosition, float offsetAngleX, float offsetAngleY,
                       bool isControllPlayer) override;
    void DestroyAll();

private:
    engine::Ref<BattleSceneManager> hub;
};
