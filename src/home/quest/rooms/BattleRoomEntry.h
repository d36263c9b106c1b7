#pragma once

#include <string>

#include "engine/Ref.h"
#include "realtime/HomeQuestRelay.h"
#include "ui/InputMask.h"

/// The way into a battle past the lobby: joins its room, under an input lock, and goes on when the room lets it begin.
class BattleRoomEntry : public engine::Referable {
public:
    /// `onJoined` runs in the room, `toGame` when the battle begins there. Where neither comes in time the player is
    /// told so, and `failed` runs.
    void Enter(const std::string& roomName, std::uint8_t memberMax, engine::Action onJoined, engine::Action toGame,
               engine::Action failed);
    /// For a battle that waits for nobody: once joined.
    void BeginNow();
    /// Out of the room again, where the battle can't be entered after all.
    void Leave();
    /// Each frame.
    void UpdateLogic();

private:
    void Fail();

    engine::Own<HomeQuestRelay> realtime;
    engine::Action joinedAction, failedAction;
    InputMask::Lock lock;
    double patience = 0;
    bool isWaiting = false;
};
