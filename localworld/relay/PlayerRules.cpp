#include "localworld/relay/PlayerRules.h"

#include <nlohmann/json.hpp>

using namespace Ostravins;

namespace localworld {

PlayerRules::PlayerRules(BattleRoom& battle) : RoomRules(battle) {
    room.On<ActorBuffRequestElementSocketType>(
        [this](std::int32_t, const auto& request) { room.Tell(ActorBuffUpdateElementSocketType(request)); });
    room.On<ActorStAilmentRequestElementSocketType>(
        [this](std::int32_t, const auto& request) { room.Tell(ActorStAilmentUpdateElementSocketType(request)); });
    const auto restore = [this](std::int32_t member, const ElementSocketType& message) {
        Restore(member);
        room.Tell(message);
    };
    room.On<ActorReviveSocketType>(restore);
    room.On<ActorHealAtHomeElementSocketType>(restore);
    // Each receiver of a kick would answer it with one of its own.
    room.On<KickPlayerSocketType>([](std::int32_t, const auto&) {});
}

void PlayerRules::OnReady(std::int32_t member) {
    const std::int32_t hp = room.Script()["playerHp"];
    const std::uint32_t id = BattleRoom::IdOf(member);
    fighters.try_emplace(id, Fighter{.id = id, .hp = hp, .mostHp = hp});
}

Fighter* PlayerRules::Find(std::uint32_t id) {
    const auto fighter = fighters.find(id);
    return fighter == fighters.end() ? nullptr : &fighter->second;
}

void PlayerRules::Restore(std::int32_t member) {
    if (Fighter* player = Find(BattleRoom::IdOf(member))) player->hp = player->mostHp;
}

}  // namespace localworld
