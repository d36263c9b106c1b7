#pragma once

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"

namespace engine {
class VideoPlayer;
}

/// Plays the boot movie, until it ends or a touch ends it.
class BootUpMain : public Tavro::CustomBehaviour {
public:
    void ToTitle();
    void OnStart();
    void OnFrame();

private:
    PART(engine::VideoPlayer, videoPlayer, ".");
};

/// A way through: applies the first server there is and goes on to the title.
class SceneServerSelect : public Tavro::CustomBehaviour {
public:
    void OnStart();

private:
    engine::Routine StartUp();
};

/// For scenes that are started on their own: waits until the application root is ready.
class SceneGame : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void OnStart();
    bool IsReady() const { return isReady; }

private:
    engine::Routine StartUp();
    bool isReady = false;
};

class GameInputManager : public Tavro::CustomBehaviour {};
