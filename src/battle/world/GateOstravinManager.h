#pragma once

#include <vector>

#include "battle/actors/ActorManagerBase.h"
#include "battle/world/GateOstravin.h"

class AvatarFactory;
namespace Quon {
struct AssetFileInfo;
}

/// The guard of a world's gate.
class GateOstravinManager : public ActorManagerBase<GateOstravin> {
public:
    explicit GateOstravinManager(BattleSceneManager& hub);
    static const std::vector<Quon::AssetFileInfo>& AssetFileInfos();
    void Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) override;
    /// There is one; a second call makes none.
    void CreatePlayer(std::uint32_t userId, AvatarFactory& avatarFactory, std::uint8_t areaId, engine::Vec3 spawnPos);

private:
    engine::Ref<BattleSceneManager> bsm;
};
