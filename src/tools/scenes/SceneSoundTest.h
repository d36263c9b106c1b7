#pragma once

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/GameSound.h"

/// Plays one piece of music and one of the common sounds.
class SceneSoundTest : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void OnStart();
    void OnFrame();
    void OnGui();

private:
    engine::Routine StartUp();

    bool isLoadComplete = false, isBgmRunning = false, isSfxRunning = false;
    engine::Ref<Ostravins::GameSoundPlayer> sndBgmPlayer, sndCmnPlayer;
};
