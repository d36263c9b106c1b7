#pragma once

#include "battle/scene/BattleSceneManager.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/SocketRoom.h"
#include "realtime/SyncBlob.h"

/// The battle's room says this to its client. What all clients do in the same step comes a few steps later.
template <class... Messages>
void RoomSays(BattleSceneManager& battle, const Messages&... messages) {
    engine::ByteWriter blob;
    (Ostravins::SyncBlob::Add(blob, messages), ...);
    battle.OnResponseBattleSync(blob.bytes, battle.ClientRoomFrame());
}

/// Somebody is in the room of whom the client knows nothing else.
inline void EntersRoom(std::int32_t actorNr) {
    BattleSceneManager::Socket()->LocalRoom()->Players[actorNr] =
        std::make_shared<Ostravins::Relay::SocketPlayer>("Ada", actorNr, false, Ostravins::Relay::Properties{});
}
