#pragma once

#include "engine/Clock.h"
#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"

class BattleSceneManager;
class BattleUI;
class UISafeAreaScaler;

/// The root of the battle's scene: sets the hub up when the application is ready, then steps it, 60 times a second of
/// real time whatever the frame rate is.
class GameMain : public Tavro::CustomBehaviour {
public:
    GameMain();
    ~GameMain();
    /// None until everything is loaded that the battle needs to start.
    ::BattleSceneManager* BattleSceneManager() const { return battleSceneManager.Get(); }

    void OnMade();
    void OnStart();
    void OnFrame();
    void OnStep();
    void OnDestroy();

private:
    engine::Routine StartUp();
    void StepBattle();
    /// Tells the server now and then that the player is still there.
    void RoutineConnection();

    PART(UISafeAreaScaler, screen);
    PART(::BattleUI, battleUI, "screen/safeArea/");
    engine::Own<::BattleSceneManager> battleSceneManager;
    bool isSetUp = false;
    engine::Time owedTime;  // not stepped yet
    double diffTime = 0, routineInterval = 0;
    bool isRoutineApiComplate = true;
};
