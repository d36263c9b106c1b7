#pragma once

#include <cstdint>
#include <vector>

#include "engine/Math.h"
#include "gameplay_common/ActorType.h"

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
};

}  // namespace Ostravins::AIShared
