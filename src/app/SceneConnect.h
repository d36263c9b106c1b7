#pragma once

#include "engine/Ref.h"
#include "framework/CustomBehaviour.h"

class GameRecoveryManager;

/// Stands between the scenes of a jump that goes by way of it, so that the one before is gone when the next one loads.
/// Once a run it takes the player back to a battle that was left unfinished.
class SceneConnect : public Tavro::CustomBehaviour {
public:
    SceneConnect();
    ~SceneConnect() override;
    void OnStart();
    void OnFrame();

private:
    static bool IsTutorialLeading();

    engine::Own<GameRecoveryManager> recoverManager;
};
