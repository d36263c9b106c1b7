#pragma once

#include <cstdint>

#include "engine/List.h"
#include "engine/Math.h"
#include "gameplay_common/BattleTime.h"

enum class ActorSpecialState : int {
    None, EnemyEscapeNotice, EnemyEscapeExecute, PlayerAutoHealStart, PlayerAutoHealEnd
};

/// An actor enters a special state; what the parameters mean depends on the state.
struct SpecialStateCommand {
    std::uint32_t TargetActorId = 0;
    std::uint8_t StateType = 0;
    ::RoomFrame RoomFrame{};
    engine::Vec3 Vec3Param1{}, Vec3Param2{}, Vec3Param3{};
    std::int32_t IntParam1 = 0, IntParam2 = 0, IntParam3 = 0, IntParam4 = 0, IntParam5 = 0;

    /// Takes what the lists hold. Without a list of vectors they are cleared; without integers those stay.
    void SetParams(const engine::List<engine::Vec3>& vectors, const engine::List<std::int32_t>& integers);
};
