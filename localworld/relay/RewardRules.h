#pragma once

#include "localworld/relay/RoomRules.h"

namespace localworld {

/// What a battle brings, and what the game server hears of it.
class RewardRules : public RoomRules {
public:
    explicit RewardRules(BattleRoom& room);
    void Give(std::int32_t member, const char* kind, std::uint32_t enemyMaster = 0, std::uint32_t enemy = 0);
};

}  // namespace localworld
