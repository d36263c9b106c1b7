/*
 * Declares the owner of a battle's summoned monsters and of the data they share. Init must run
 * before Spawn, since it sets up the pool and loads the models. RegistSpawnCommand and
 * RegistDecideAICommand only record commands, while Spawn and DecideAI act on command data and
 * change monsters on this client. UpdateLogic must keep running, because it also hands out
 * decisions that had to wait.
 */
#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "battle/actors/ActorManagerBase.h"
#include "battle/world/SummonMonster.h"
#include "realtime/ActionCommandData.h"

class TimeLineFlowData;
class TimeLineGroup;
namespace Quon {
struct AssetFileInfo;
}

/// All summoned monsters of a battle.
class SummonMonsterManager : public ActorManagerBase<SummonMonster> {
public:
    using Vec3 = engine::Vec3;
    using BehaviorActionType = Ostravins::AIShared::BehaviorActionType;
    // Size of the pool that Init sets up; Spawn gives up when the pool has no free instance.
    static constexpr int SummonMonsterMaxNum = 40;

    explicit SummonMonsterManager(BattleSceneManager& hub);
    static const std::vector<Quon::AssetFileInfo>& AssetFileInfos();
    static std::vector<Quon::AssetFileInfo> GetResourceBundleInfos(std::span<const std::uint32_t> ids);
    static std::string GetTimeLineName(std::uint32_t timelineId);
    static std::string GetModelName(std::uint32_t modelId);
    static std::string GetModelPath(const std::string& modelName);
    void Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) override;
    void UpdateLogic(RoomFrame battleFrame) override;

    void RegistSpawnCommand(std::uint32_t masterId, std::uint32_t level, const ActorBase& owener, Vec3 spawnPosition);
    void Spawn(ActionCommandData& action, Vec3 initEuler, bool isUseAI, bool isOutSide,
               ::Ostravins::ActorType owenerActorType, std::uint32_t owenerActorId, std::uint8_t areaId);
    // owener is the deciding monster itself: its id and its current target go into the command, so
    // the target must be set before this call.
    void RegistDecideAICommand(BehaviorActionType actionType, std::int32_t actionId, const SummonMonster& owener);
    void DecideAI(const ActionCommandData& action);
    /// The player of this device goes to that area.
    void SetOutsideMode(std::uint8_t areaId);
    void SetUseAI(std::uint8_t areaId, bool isUseAI);
    std::shared_ptr<const TimeLineFlowData> GetTimeLineData(std::uint32_t timelineId, std::uint32_t actionId) const;
    /// What all monsters of that kind begin with, before anything strengthens them.
    Ostravins::ActorParameter LoadActorParameter(std::uint32_t masterId);

private:
    void SetupSummonMonsterResources(const LoadedAssetBundles& loadedAssetBundles);
    // forceExecute overrides outside mode; UpdateLogic sets it for waiting decisions, DecideAI
    // does not.
    void ExecuteAI(SummonMonster& monster, const command::SummonMonsterAICommand& decision, bool forceExecute);
    engine::Ref<BattleSceneManager> bsm;
    std::uint32_t spawnId = 0;  // counts the requests of this client
    // By time line id, not by monster id; a null value marks an asset that was not found.
    std::map<std::uint32_t, std::shared_ptr<TimeLineGroup>> timeLineGroups;
    std::vector<command::SummonMonsterAICommand> monsterActionPool;  // decisions that wait for their monster
};
