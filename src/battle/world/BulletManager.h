/*
 * Owns the pool from which bullets are taken and lists the prefab it is built from. Init comes
 * before the first CreateAndShot.
 */
#pragma once

#include <vector>

#include "battle/actors/ActorManagerBase.h"
#include "battle/world/Bullet.h"

namespace Quon {
struct AssetFileInfo;
}

/// All bullets of a battle.
class BulletManager : public ActorManagerBase<Bullet> {
public:
    using Vec3 = engine::Vec3;
    // The size of the pool, shared by all shooters; when no instance is free, CreateAndShot makes
    // no bullet.
    static constexpr int BulletMaxNum = 60;

    explicit BulletManager(BattleSceneManager& hub);
    static const std::vector<Quon::AssetFileInfo>& AssetFileInfos();
    void Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) override;

    /// `isControllPlayer`: this client decides about the shot.
    virtual void CreateAndShot(std::uint32_t masterId, std::uint32_t level, std::uint32_t riseId, ActorBase* ownerActor,
                               ActorBase* targetActor, Vec3 initPosition, float offsetAngleX, float offsetAngleY,
                               bool isControllPlayer);
    // Counts up before it returns, so the first id after Init is 1 and 0 isn't given out until the
    // counter wraps.
    std::uint32_t UpdateSpawnId() { return ++spawnId; }

private:
    engine::Ref<BattleSceneManager> bsm;
    std::uint32_t spawnId = 0;
};
