#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/Math.h"
#include "engine/Ref.h"
#include "gameplay_common/ActorType.h"

class ActorBase;
class BattleSceneManager;
class Enemy;

namespace Ostravins::AIShared {

enum class BehaviorActionType : int {
    None,
    Attack,
    Move,
    AreaChange,
    Routing,
    SpawnEnemy,
    Musou,
    Demo,
    Alert,
    Success,
    ScriptError,
    BuildingDestroyMove,
    AttackAfterMove,
    EscapeOutRange,
    Cancel
};

/// What an enemy does next, decided here or by the room.
class EnemyAIData {
public:
    BehaviorActionType ActionType{};
    std::int32_t ActionId = 0;
    Ostravins::ActorType TargetActorType = Ostravins::ActorType::None;
    std::uint32_t TargetActorId = 0;
    engine::Vec3 TargetPosition{};
    std::vector<engine::Vec3> PathPositions;
    std::int32_t NextIntervalFrame = 0;
    bool RequestFromAttack = false;
    std::int32_t ActionNumber = 0;  // counts a boss's actions; -1: none to report
    std::uint32_t StartSpecialBuffCount = 0;

    // What whoever decides works with.
    void Setup(::Enemy* owner, ::BattleSceneManager* hub);
    void Clear();
    void SetTargetActor(::ActorBase* target);
    void SetAction(BehaviorActionType actionType, std::int32_t actionId);
    ::Enemy* GetEnemy() const { return enemy; }
    ::BattleSceneManager* GetBattleSceneManager() const { return bsm; }
    ::ActorBase* GetTargetActor() const { return targetActor; }

private:
    engine::Ref<::Enemy> enemy;
    engine::Ref<::BattleSceneManager> bsm;
    engine::Ref<::ActorBase> targetActor;
};

enum class BreakOperation : int {
    IntervalTime,
    Actioned,
    DamageStored,
    PhysicDamageStored,
    MagicDamageStored,
    BressDamageStored
};

/// A condition that breaks a boss's buff.
class BreakOperationClass {
public:
    BreakOperation Ope{};
    std::uint32_t ActorId = 0;
    bool IsDone = false;
    float StartTime = 0;
    std::int32_t MonitorActionId = 0;
    std::uint32_t damageType = 0;
    std::int32_t StoredDamage = 0;

    void StoreDamage(std::uint32_t dType, std::int32_t damage);
};

/// Four enemies that shield each other as long as all of them live.
class BossSolaris {
public:
    enum class State : int { kInactive, kActive };
    static constexpr std::int32_t Max = 4;
    static constexpr std::uint32_t ID = 110003000;

    void Add(::Enemy& enemy);
    void Del(::Enemy& enemy);
    void Update();
    std::int32_t Count() const { return count; }

private:
    std::array<engine::Ref<::Enemy>, Max> members;
    std::int32_t count = 0;
    State state = State::kInactive;
};

}  // namespace Ostravins::AIShared
