#include "localworld/relay/WorldRules.h"

#include <algorithm>

using namespace Ostravins;

namespace localworld {

WorldRules::WorldRules(BattleRoom& battle) : RoomRules(battle) {
    room.On<ActorAreaChangeElementSocketType>([this](std::int32_t member, const auto& change) {
        ChangeArea(member, change.AreaId);
        room.Tell(change);
    });
}

void WorldRules::ChangeArea(std::int32_t member, std::uint8_t area) {
    const auto before = areas.find(member);
    const std::uint8_t left = before == areas.end() ? 0 : before->second;
    areas[member] = area;
    const auto hand = [&](std::uint8_t id, std::int32_t next) {
        AreaOwenerChangeElementSocketType change;
        change.AreaId = id;
        change.PrevOwenerId = static_cast<std::uint32_t>(owners[id]);
        change.NextOwenerId = static_cast<std::uint32_t>(next);
        owners[id] = next;
        room.Tell(change);
    };
    if (left != 0 && left != area && owners[left] == member) {
        const auto heir = std::ranges::find_if(areas, [&](const auto& place) { return place.second == left; });
        hand(left, heir == areas.end() ? 0 : heir->first);
    }
    if (area != 0 && owners[area] == 0) hand(area, member);
}

void WorldRules::OnLeave(std::int32_t member) {
    ChangeArea(member, 0);
    areas.erase(member);
}

}  // namespace localworld
