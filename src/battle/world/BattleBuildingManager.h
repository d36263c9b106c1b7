#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "battle/actors/ActorManagerBase.h"
#include "battle/world/BattleBuilding.h"
#include "battle/world/BattleBuildingBulletManager.h"

class BulletManager;
class TimeLineFlowData;
class TimeLineGroup;
namespace command {
struct ReadySkillCommand;
}
namespace Ostravins::Master {
struct BuildingBasisIds;
}
namespace Quon {
struct AssetFileInfo;
}

/// All buildings of a battle.
class BattleBuildingManager : public ActorManagerBase<BattleBuilding> {
public:
    using Vec3 = engine::Vec3;
    static constexpr int BattleBuildingMaxNum = 16;

    explicit BattleBuildingManager(BattleSceneManager& hub);
    ~BattleBuildingManager() override;
    static const std::vector<Quon::AssetFileInfo>& AssetFileInfos();
    static std::vector<Quon::AssetFileInfo> GetResourceBundleInfos(std::span<const std::uint32_t> buildIds);
    static std::string GetTimeLineName(std::uint32_t timelineId);
    static std::string GetModelPath(const std::string& modelName);
    void Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) override;
    void InitBuildingBulletManager(BulletManager& bulletManager);
    void UpdateLogic(RoomFrame battleFrame) override;

    /// A player readies or uses a skill that puts up a building.
    void OnRiseAction(const ActionCommandData& action);
    // Over a slow line the game server has yet to say who its owner is: `action` puts it up as soon as he is here, and
    // what it suffers until then counts.
    void AwaitOwner(std::uint32_t owner, std::uint32_t actorId, const ActionCommandData& action);
    void HurtAwaited(const DamageCommand& hit);
    void ForgetAwaited(std::uint32_t actorId);
    /// None when all places are taken.
    BattleBuilding* ReadyBuilding(const Ostravins::Master::BuildingMasterData& buildingParam,
                                  const Ostravins::Master::BuildingTuningData& tuningData,
                                  const Ostravins::Master::BuildingBasisIds& basisId, std::uint32_t owenerActorId,
                                  std::uint32_t actorId, bool isImmediate);
    void Building(std::uint32_t acturalActorId, Vec3 targetPosition, RoomFrame spawnFrame, BattleBuilding* building,
                  bool isImmediate);
    /// Another player has put it up already, and may have left since.
    void BuildingImmediate(const Ostravins::Master::BuildingMasterData& buildingParam,
                           const Ostravins::Master::BuildingTuningData& tuningData,
                           const Ostravins::Master::BuildingBasisIds& basisId, std::uint32_t owenerActorId,
                           std::uint32_t acturalActorId, Vec3 targetPosition, RoomFrame spawnFrame,
                           std::uint32_t spawnStartId);
    void CancelBuilding(std::uint32_t owenerActorId);
    void ExecuteDestroy(std::uint32_t actorId);
    void OnActionFromRelayCommand(const ActionCommandData& actionCommandData);
    std::shared_ptr<const TimeLineFlowData> GetTimeLineData(std::uint32_t timelineId, std::uint32_t actionId) const;

    ::BattleBuildingBulletManager& BuildingBulletManager() { return buildingBulletManager; }

private:
    void SetupBuildingResources(const LoadedAssetBundles& loadedAssetBundles);
    BattleBuilding* ReadyBySkill(const command::ReadySkillCommand& command, bool isImmediate);
    void PutUpAwaited();
    struct Awaited;

    engine::Ref<BattleSceneManager> bsm;
    ::BattleBuildingBulletManager buildingBulletManager;
    std::map<std::uint32_t, std::shared_ptr<TimeLineGroup>> timeLineGroups;
    std::vector<Awaited> awaited;
};
