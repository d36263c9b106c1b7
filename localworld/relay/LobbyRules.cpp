#include "localworld/relay/LobbyRules.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "localworld/relay/PlayerRules.h"
#include "realtime/RoomClient.h"

using Keys = Ostravins::SocketConstants;
using Action = Keys::LobbyAction;

namespace localworld {

void LobbyRules::OnEvent(std::int32_t sender, std::uint8_t code, const Relay::Parameters& data) {
    switch (code) {
        case Keys::EvStartBattle: return StartBattle(sender);
        case Keys::EvLobbyAction: return Act(sender, data);
        case Keys::EvCheckBattleRecovery:
            return room.link.send(sender, code, {{Keys::EvBattleRecoverable, room.HasBegun() && !room.IsOver()}});
        default: return;
    }
}

std::uint8_t LobbyRules::PlaceOf(std::int32_t member) {
    auto place = std::ranges::find(places, member);
    if (place == places.end()) place = std::ranges::find(places, 0);
    if (place == places.end()) place = places.insert(places.end(), 0);
    *place = member;
    return static_cast<std::uint8_t>(place - places.begin());
}

void LobbyRules::StartBattle(std::int32_t sender) {
    // Whoever comes later, or back, starts it for himself only.
    const std::int32_t receiver = HasStarted() ? sender : 0;
    if (!HasStarted()) {
        // Without the list all clients would take the same place.
        places.assign(room.Members().begin(), room.Members().end());
        room.FindBattle(0);
        room.link.publish(
            {{Keys::RoomPropertyQuestStartMember, places}, {Keys::RoomPropertyPartyLife, room.players->PartyLife()}});
    }
    const nlohmann::json& sync = room.Script()["sync"];
    const auto number = [&](const char* name) { return sync[name].get<std::int32_t>(); };
    room.link.send(
        receiver, Keys::EvStartBattle,
        {{Relay::Wire::ActorNr, sender},
         {Keys::EvActor, 1},
         {Keys::EvPlayerSyncNum, number("players")},
         {Keys::EvEnemySyncNum, number("enemies")},
         {Keys::EvBossSyncNum, number("bosses")},
         {Keys::EvBuildingSyncNum, number("buildings")},
         {Keys::EvSMonsterSyncNum, number("summoned")},
         {Keys::EvOstravinSyncNum, number("gateGuards")},
         {Keys::EvEnemySyncDistanceIn, number("near")},
         {Keys::EvEnemySyncDistanceOut, number("far")},
         {Keys::EvEnemyDesyncDistance, number("outOfSight")}});
}

void LobbyRules::Act(std::int32_t sender, const Relay::Parameters& data) {
    const auto* action = Relay::Find<std::uint8_t>(data, Keys::EvLobbyActionType);
    // A heartbeat only tells that its sender lives; who is lost or host is the room's to say.
    if (!action || *action == static_cast<std::uint8_t>(Action::HeartBeat) ||
        *action == static_cast<std::uint8_t>(Action::Disconnect) ||
        *action == static_cast<std::uint8_t>(Action::HostChange))
        return;
    Relay::Parameters told = data;
    told[Relay::Wire::ActorNr] = sender;
    room.link.send(0, Keys::EvLobbyAction, told);
}

void LobbyRules::OnLeave(std::int32_t member) { std::ranges::replace(places, member, 0); }

void LobbyRules::TellHost() { Say(Action::HostChange, {room.Host()}); }

void LobbyRules::TellLost(std::int64_t viewerID) {
    if (!room.HasBegun()) Say(Action::Disconnect, {0, static_cast<std::int32_t>(viewerID)});
}

void LobbyRules::Say(Action action, std::vector<std::int32_t> values) {
    room.link.send(0, Keys::EvLobbyAction,
                   {{Keys::EvLobbyActionOwnerId, 0},
                    {Keys::EvLobbyActionType, static_cast<std::uint8_t>(action)},
                    {Keys::EvLobbyActionParam, std::move(values)}});
}

}  // namespace localworld
