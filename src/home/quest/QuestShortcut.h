#pragma once

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "realtime/HomeQuestRelay.h"

/// From the town straight into a quest, without the screens between: for tests and `./play --quest`. It recruits
/// nobody, joins the room and starts the battle as the lobby's owner does.
class QuestShortcut : public Tavro::CustomBehaviour {
public:
    static void Take(std::uint32_t questId);
    /// Into a room that another player has opened, while its owner has not started yet.
    static void Join(std::uint32_t questId, std::uint32_t roomNumber);

    void OnFrame() { relay.UpdateLogic(); }

private:
    static QuestShortcut* Make(std::uint32_t questId);
    void Connect(std::uint32_t roomNumber, bool isOwner);
    void EnterBattle();

    HomeQuestRelay relay;
    std::uint32_t questId = 0, room = 0;
};
