#pragma once

#include <span>
#include <vector>

#include "battle/actors/ActorManagerBase.h"
#include "battle/world/Gimmick.h"

namespace Quon {
struct AssetFileInfo;
}

/// All gimmicks of a battle.
class GimmickManager : public ActorManagerBase<Gimmick> {
public:
    using Vec3 = engine::Vec3;
    static constexpr int GimmickMaxNum = 40;

    explicit GimmickManager(BattleSceneManager& hub);
    static const std::vector<Quon::AssetFileInfo>& AssetFileInfos();
    static std::vector<Quon::AssetFileInfo> GetResourceBundleInfos(std::span<const std::uint64_t> gimmickIds);
    void Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) override;
    void SetUp() {}
    void UpdateLogic(RoomFrame battleFrame) override;

    /// None when all places are taken. One that could not be set up is not active.
    Gimmick* SpawnGimmick(BattleSceneManager& hub, std::uint32_t actorId, std::uint32_t masterId, std::uint32_t level,
                          Vec3 spawnPos, std::int32_t spawnHp, std::uint8_t areaId, bool isSpawn,
                          std::uint32_t targetLevel, std::uint32_t spawnEffectId);
    /// The player of this device goes to that area.
    void SetOutsideMode(std::uint8_t areaId);
    PROPERTY(std::uint32_t, RandomSeed, 0)

private:
    engine::Ref<BattleSceneManager> bsm;
};
