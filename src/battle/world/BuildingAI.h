#pragma once

#include <cstdint>
#include <optional>

#include "battle/actors/ActorBase.h"

class BattleBuilding;
class Enemy;
class SpawnPositionController;
namespace Ostravins::Master {
struct BuildingAnimation;
struct BuildingTuningData;
}  // namespace Ostravins::Master

/// Decides when a building acts; what it then does is its timeline's. Runs on its owner's client, while it stands idle.
class BattleBuildingAIBase : public engine::Referable {
public:
    explicit BattleBuildingAIBase(BattleBuilding& owner) : building(&owner) {}
    virtual void UpdateLogic() {}
    virtual void Reset() {}
    virtual void SetNextCoolTime() {}

protected:
    BattleSceneManager& Hub() const;
    engine::Ref<BattleBuilding> building;
};

/// Shoots at whoever comes into its ring.
class BattleBuildingAttackAI : public BattleBuildingAIBase {
public:
    using BattleBuildingAIBase::BattleBuildingAIBase;
    void Setup(const Ostravins::Master::BuildingTuningData& tuningData);
    void UpdateLogic() override;
    void SetNextCoolTime() override { attackCount = attackInterval; }
    void OnFire(std::uint32_t bulletId);
    ActorBase* TargetActor() const;
    void SetTargetActor(const ActorBase* actor);
    bool IsReadyForAttack() const { return attackCount < 1; }
    /// The nearest one in its ring becomes its target.
    ActorBase* SearchEnemy();

private:
    /// Squared; none outside of the ring, or for one that hides.
    std::optional<double> DistanceInRing(const Enemy* enemy) const;
    bool SearchEnemyInRange();
    std::int32_t attackCount = 0, attackInterval = 0;  // room frames
    RoomFrame prevAIRunFrame{};
    double searchRangeFar = 0, searchRangeNear = 0;
    // By type and id: an enemy's place may be another's by the next shot.
    Ostravins::ActorType targetType = Ostravins::ActorType::None;
    std::uint32_t targetId = 0;
};

/// Sends out monsters: first until there are enough, then for each that falls.
class BattleBuildingSpawnAI : public BattleBuildingAIBase {
public:
    using BattleBuildingAIBase::BattleBuildingAIBase;
    void Setup(const Ostravins::Master::BuildingTuningData& tuningData, std::uint32_t level);
    void SetSpawnPositionController(SpawnPositionController* positions) { spawnPositions = positions; }
    void UpdateLogic() override;
    void SetNextCoolTime() override;
    void OnSummon();
    void DeadSummonMonster() { --curSummonNum; }

private:
    enum class SpawnState : int { InitSpawn, NormalSpan };
    SpawnState curState = SpawnState::InitSpawn;
    RoomFrame prevSpawnTime{};
    std::int32_t curSpawnInterval = 0, initSpawnInterval = 900, normalSpawnInterval = 900;
    std::uint32_t summonMonsterId = 0, summonMonsterLevel = 0;
    std::int32_t summonMax = 0, curSummonNum = 0, spawnedNum = 0;
    engine::Ref<SpawnPositionController> spawnPositions;
};

/// Strikes back when it was hit.
class BattleBuildingRevengeAI : public BattleBuildingAIBase {
public:
    using BattleBuildingAIBase::BattleBuildingAIBase;
    void Setup(const Ostravins::Master::BuildingTuningData& tuningData);
    void UpdateLogic() override;
    void SetNextCoolTime() override;
    void OnReceiveDamage() { isDamaged = true; }
    /// It waits for blows from its first idle moment on.
    void ToIdle() { isWatching = true; }

private:
    std::int32_t interval = 0;
    RoomFrame canAttackStartTime{};
    bool isDamaged = false, isWatching = false;
};

/// Turns a part of the model to and fro, and toward what is shot at.
class BattleBuildingBarrelAnimationAI : public BattleBuildingAIBase {
public:
    using Vec3 = engine::Vec3;
    enum class RotateSide : int { None = 100, L = 1, R = -1, C = 0 };

    using BattleBuildingAIBase::BattleBuildingAIBase;
    void Setup(const Ostravins::Master::BuildingAnimation& row, const std::string& rootName,
               const std::vector<std::int16_t>& range, engine::SceneObject& model);
    void StartAnimation();
    void UpdateLogic() override;
    void Aim(Vec3 target);
    void SetAttackAngle(RotateSide inSide);
    void ResetAttackAngle();
    static std::int32_t CheckLineSide(Vec3 pos, Vec3 lineStart, Vec3 lineEnd);

private:
    engine::Ref<engine::SceneObject> rotateRoot;
    Vec3 rotateAxis{0, 0, 0};  // degrees a step
    std::int32_t rotateTime = 0, rotateCnt = 0, rotateInterWait = 0, rotateInterCnt = 0, rotateDir = 1;
    bool isStart = false, isInAttack = false;
    engine::Quat limitL = engine::NoRotation, limitR = engine::NoRotation;
    RotateSide attackDir = RotateSide::None;
};
