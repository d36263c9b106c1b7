#include "localworld/relay/LobbyRules.h"

#include <nlohmann/json.hpp>

#include "realtime/RoomClient.h"

using Keys = Ostravins::SocketConstants;
using Action = Keys::LobbyAction;

namespace localworld {

void LobbyRules::OnEvent(std::int32_t sender, std::uint8_t code, const Relay::Parameters& data) {
    switch (code) {
        case Keys::EvStartBattle: return StartBattle(sender);
        case Keys::EvLobbyAction: return Act(sender, data);
        case Keys::EvCheckBattleRecovery:
            return room.send(sender, code, {{Keys::EvBattleRecoverable, room.HasBegun() && !room.IsOver()}});
        default: return;
    }
}

void LobbyRules::StartBattle(std::int32_t sender) {
    const nlohmann::json& sync = room.Script()["sync"];
    const auto number = [&](const char* name) { return sync[name].get<std::int32_t>(); };
    room.send(0, Keys::EvStartBattle,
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
    // A heartbeat only tells that its sender lives; the host is the room's to name.
    if (!action || *action == static_cast<std::uint8_t>(Action::HeartBeat) ||
        *action == static_cast<std::uint8_t>(Action::HostChange))
        return;
    Relay::Parameters told = data;
    told[Relay::Wire::ActorNr] = sender;
    room.send(0, Keys::EvLobbyAction, told);
}

void LobbyRules::OnLeave(std::int32_t member) {
    const auto& members = room.Members();
    if (room.Host() != member || members.size() < 2) return;
    room.send(0, Keys::EvLobbyAction,
              {{Keys::EvLobbyActionOwnerId, 0},
               {Keys::EvLobbyActionType, static_cast<std::uint8_t>(Action::HostChange)},
               {Keys::EvLobbyActionParam, std::vector<std::int32_t>{*std::next(members.begin())}}});
}

}  // namespace localworld
