#pragma once

#include "localworld/relay/RoomRules.h"

namespace localworld {

/// What players put into the battle for a while: bullets, buildings and summoned monsters.
class BuildingRules : public RoomRules {
public:
    explicit BuildingRules(BattleRoom& room);
};

}  // namespace localworld
