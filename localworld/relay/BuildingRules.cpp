#include "localworld/relay/BuildingRules.h"

using namespace Ostravins;

namespace localworld {

BuildingRules::BuildingRules(BattleRoom& battle) : RoomRules(battle) {
    room.On<ElininateActorElementSocketType>([this](std::int32_t, const auto& request) {
        DestroyActorElementSocketType gone;
        gone.DestroyActorID = request.TargetActorID;
        room.Tell(gone);
    });
}

}  // namespace localworld
