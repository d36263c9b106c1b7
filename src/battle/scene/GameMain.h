#pragma once

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"

class BattleSceneManager;
class BattleUI;

/// The root of the battle's scene: sets the hub up when the application is ready, then steps it, 60 times a second of
/// real time whatever the frame rate is.
class GameMain : public Tavro::CustomBehaviour {
public:
    ~GameMain();
    ::BattleSceneManager* BattleSceneManager() const { return battleSceneManager.Get(); }

    void OnMade();
    void OnStart();
    void OnFrame();
    void OnStep();
    void OnDestroy();

private:
    engine::Routine StartUp();
    void RoutineConnection();

    engine::Ref<::BattleUI> battleUI;
    engine::Own<::BattleSceneManager> battleSceneManager;
    bool isReady = false;  // the hub is set up
    std::int64_t stepTime = 0;
    double diffTime = 0, routineInterval = 0;  // of the call that tells the server that the battle goes on
    bool isRoutineApiComplate = true;
};
