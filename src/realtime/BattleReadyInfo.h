#pragma once

#include <cstdint>

#include "gameplay_common/BattleTime.h"

/// What a member is told when its battle scene is ready.
struct BattleSceneManager_BattleReadyInfo {
    std::int64_t ServerFrame = 0;  // when the room was made
    ::RoomFrame RoomFrame{};
    std::int32_t RandSeed = 0;
    std::int64_t StartTime = 0;
};
