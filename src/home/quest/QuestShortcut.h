#pragma once

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/BattleType.h"
#include "realtime/HomeQuestRelay.h"

namespace Ostravins::WebApi::Quest {
struct QuestRoomMemberResponse;
}

/// From the town straight into a quest or the open world, without the screens between: for tests and `./play --quest`.
/// It opens a room and starts the battle as the lobby's owner does.
class QuestShortcut : public Tavro::CustomBehaviour {
public:
    /// Once so many players are in the room.
    static void Take(std::uint32_t questId, std::size_t players = 1);
    /// Into a room that another player has opened, while its owner has not started yet.
    static void Join(std::uint32_t questId, std::uint32_t roomNumber);
    static void TakeWorld(std::uint32_t worldId);

    void OnFrame();

private:
    static QuestShortcut* Make(Ostravins::BattleType type, std::uint32_t id);
    void Connect(std::uint32_t roomNumber);
    void OnMembers(const Ostravins::WebApi::Quest::QuestRoomMemberResponse* answer);
    void EnterBattle();

    HomeQuestRelay relay;
    Ostravins::BattleType type{};
    std::uint32_t questId = 0, room = 0;  // a world's in the open world
    std::size_t awaited = 0;              // players; 0: another one starts, or the battle has been started
};
