#pragma once

#include <array>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <vector>

#include "battle/actors/ActorManagerBase.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager_WorldEnemyInfo.h"

class EnemyManager;
class TimeLineFlowData;
class TimeLineGroup;
struct ActionCommandData;
namespace Ostravins {
struct WorldSyncEnemySocketType;
namespace AIShared {
class BossSolaris;
}
}  // namespace Ostravins
namespace Quon {
struct AssetFileInfo;
namespace BinarySheet {
class AccessorManager;
template <class T>
class Accessor;
}  // namespace BinarySheet
}  // namespace Quon

/// All enemies of a battle. In a world battle it also knows those that are too far away to be there.
class EnemyManager : public ActorManagerBase<Enemy> {
public:
    using Vec3 = engine::Vec3;
    using WorldEnemyInfo = EnemyManager_WorldEnemyInfo;
    using WorldSyncStatus = WorldEnemyInfo::WorldSyncStatus;
    struct EnemyIdent {
        std::uint32_t MasterId = 0, ActorId = 0;
        friend bool operator==(const EnemyIdent&, const EnemyIdent&) = default;
    };
    static constexpr std::size_t EnemyDataMaxNum = 256;
    /// The timeline with which an enemy appears.
    static constexpr std::uint32_t StagingActionId = 255;

    explicit EnemyManager(BattleSceneManager& hub);
    ~EnemyManager() override;

    // --- what a stage needs (EnemyManager.cpp)
    static const std::vector<Quon::AssetFileInfo>& AssetFileInfos();
    /// Enemies are named by their id and level in one number. Also gathers the tags of their effects and sounds.
    static std::vector<Quon::AssetFileInfo> GetResourceBundleInfos(std::span<const std::uint64_t> enemyIds);
    static std::vector<Quon::AssetFileInfo> GetResourceBundleQuestClearTargetInfos(
        std::span<const std::uint32_t> enemyIds);
    static const std::set<std::uint32_t>& GetEffectTagList();
    static const std::vector<std::uint32_t>& GetSoundTagList();
    static std::string GetModelPath(const std::string& modelName);
    static std::string GetStagingCameraAnimatorPath(std::uint32_t enemyId);
    void Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) override;
    void Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName,
              std::span<const std::uint32_t> stagingEnemies);
    void SetupEnemyResources(const LoadedAssetBundles& loadedAssetBundles,
                             const Quon::BinarySheet::AccessorManager& accessorManager,
                             std::span<const std::uint64_t> enemyIds, std::span<const std::uint32_t> stagingEnemies);
    void SetUp() {}
    void Destroy() {}

    // --- who is there (EnemyManager.cpp)
    /// None when all places are taken. One that could not be set up is not active.
    Enemy* SpawnEnemy(BattleSceneManager& hub, std::uint32_t actorId, std::uint32_t masterId, std::uint32_t level,
                      Vec3 spawnPos, std::int32_t spawnHp, std::uint8_t areaId, bool isBoss, bool isSpawn,
                      std::uint32_t targetLevel, WorldEnemyInfo* enemyInfo, std::uint32_t spawnEffectId,
                      std::uint32_t spawnEffectTrigger, bool isActiveAtFirst);
    void AddEnemyIdent(std::uint32_t masterId, std::uint32_t actorId);
    void RemoveEnemyIdent(std::uint32_t masterId, std::uint32_t actorId);
    bool GetEnemyIdents(std::int32_t index, EnemyIdent& ident) const;
    std::uint32_t CurrentEnemyCount() const;
    PROPERTY(std::uint32_t, CreatedEnemyCount, 0)
    PROPERTY(std::uint32_t, RandomSeed, 0)  // for the damage of the next one
    /// A new copy of an enemy's model, or none.
    engine::SceneObject* LoadModel(std::uint32_t masterId, std::uint32_t level) const;

    void PreUpdateLogic() override;
    void UpdateLogic(RoomFrame battleFrame) override;
    void LateUpdateLogic() override;

    static std::uint64_t CreateActionId(std::uint32_t groupId, std::uint32_t actionId);
    /// The first one under an id stays.
    void AddTimeLineData(const std::string& fileName, std::uint64_t actionId, std::uint32_t timelineId);
    std::shared_ptr<const TimeLineFlowData> GetTimeLineFlowData(const std::string& fileName,
                                                                std::uint32_t timeLineId) const;
    std::shared_ptr<const TimeLineFlowData> GetTimeLineFlowData(std::uint32_t groupId, std::uint32_t attackId) const;

    /// Whether the player meets a boss there.
    bool OnPlayerAreaChange(std::uint8_t nextAreaId, bool isControllPlayer);
    /// The battle is over: nobody hits any more. Finds the one that decided it.
    Enemy* OnResult(std::uint32_t finalTargetId);
    void SetupStagingEnemy(std::uint32_t masterId, engine::SceneObject* stagingRoot);
    /// True as long as it goes on.
    bool UpdateStagingEnemy();
    void SkipStaging();
    void DeleteStagingModel();

    // --- what bosses are told (EnemyManager_Boss.cpp)
    void DecideBossAI(const ActionCommandData& action);
    void DoLastBossAction(Enemy& boss);

    // --- the enemies of a world (EnemyManager_WorldSync.cpp)
    void SetWorldSyncInfo();
    void AddEnemyData(std::uint32_t actorId, std::uint32_t masterId, std::uint32_t level, std::uint8_t areaId, Vec3 pos,
                      bool isBoss, std::int32_t lastActId);
    /// -1: unknown.
    std::int32_t FindEnemyData(std::uint32_t actorId) const;
    void RemoveEnemyData(std::uint32_t actorId);
    std::int32_t GetWorldEnemyDataNum() const { return enemyDataNum; }
    void SetSyncEnemies(std::uint64_t playerAffectAreaId, Vec3 playerPos);
    void OnWorldSync(const Ostravins::WorldSyncEnemySocketType& action);
    void OnSyncDeadEnemy(std::uint32_t actorId, Enemy* enemy);
    void OnCompleteSync(std::uint32_t actorId);

private:
    engine::Ref<BattleSceneManager> bsm;
    engine::Own<Ostravins::AIShared::BossSolaris> bossSolaris;  // none in a world battle
    std::int32_t EnemyMaxNum = 40;
    std::vector<EnemyIdent> enemyIdents;
    std::map<std::uint64_t, TimeLineIndexData> attackTimeLineIndexDatas;
    std::map<std::string, std::shared_ptr<TimeLineGroup>> timeLineGroups;
    engine::Ref<Enemy> stagingBossEnemy;

    std::array<WorldEnemyInfo, EnemyDataMaxNum> worldEnemyInfos;
    std::int32_t enemyDataNum = 0;
    /// One of the few enemies of the world that are there, or were asked for.
    struct SyncSlot {
        std::uint32_t actorId = 0;  // 0: free
        float askedAt = 0;          // seconds
    };
    void Ask(SyncSlot& slot, WorldEnemyInfo& info);
    void ReleaseFar(Vec3 playerPos);
    Enemy* SpawnFromSync(const Ostravins::WorldSyncEnemySocketType& action, WorldEnemyInfo& info);
    std::vector<SyncSlot> syncSlots;
    std::vector<std::int32_t> addEnemyIdIndexs;  // the nearest that could be asked for
    float worldEnemySyncNearDistance = 0, worldEnemySyncFarDistance = 0, worldEnemyDesyncDistance = 0;  // squared
};
