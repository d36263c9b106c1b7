#pragma once

#include "engine/Ref.h"
#include "ui/InputMask.h"

class BattleSceneManager;

/// The player's own ways out of a battle that runs: he gives up, or goes home. Nothing can be pressed until the room
/// has let him go.
class BattleExit : public engine::Referable {
public:
    explicit BattleExit(BattleSceneManager& bsm) : bsm(&bsm) {}
    void CallbackPushRetire();
    void CallbackBackToHome();
    void EndTutorial();
    /// The farewell still stands on the screen.
    bool IsActiveBackHomeInstanceMsg() const { return isActiveBackHomeInstanceMsg; }
    void Unlock() { inputLock.Release(); }

private:
    void RegisterBackHomeInstanceMessage();

    engine::Ref<BattleSceneManager> bsm;
    InputMask::Lock inputLock;
    bool isActiveBackHomeInstanceMsg = false;
};
