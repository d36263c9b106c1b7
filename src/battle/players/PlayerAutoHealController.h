#pragma once

#include "engine/Callback.h"
#include "gameplay_common/BattleTime.h"

class StAilmentController;
namespace Ostravins {
struct ActorParameter;
}

/// Heals a player bit by bit, each time a little more.
class PlayerAutoHealController {
public:
    PROPERTY(bool, IsActive, false)
    PROPERTY(RoomFrame, NextHealFrame, {})
    PROPERTY(std::uint32_t, CurHealAmount, 0)
    PROPERTY(bool, InBase, false)
    PROPERTY(engine::Action, EndCallback)  // when it ends by itself
    PROPERTY(std::int32_t, DiffFrame, 0)

    void StartHeal(RoomFrame curRoomFrame, std::uint32_t healAmount, std::uint32_t healAddAmount, std::int32_t interval,
                   bool inBase);
    void EndHeal() { SetIsActive(false); }
    /// Catches up on what was missed; tells of each heal what it gave.
    void UpdateLogic(RoomFrame curRoomFrame, Ostravins::ActorParameter& actorParameter,
                     const StAilmentController& stAilmentController,
                     const engine::Callback<void(std::int32_t)>& healCallback);

private:
    std::uint32_t healAddAmount = 0;
    std::int32_t interval = 0;
};
