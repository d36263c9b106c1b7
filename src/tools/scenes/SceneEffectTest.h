/*
 * Declares a scene that StartUp prepares and OnFrame then runs by counting frames, with
 * isLoadComplete keeping the count from starting early.
 */
#pragma once

#include "engine/Media.h"
#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"

class DebugStage;
namespace engine {
class PictureArea;
}
namespace Ostravins {
class GameEffectPlayer;
}

/// Plays five effects in turn on a target, one every 201 frames.
class SceneEffectTest : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void OnStart();
    void OnFrame();
    void OnGui();
    void OnPicture(engine::PictureArea& area);

private:
    engine::Routine StartUp();
    void PlayNext();

    PART(DebugStage, stage);
    PART(engine::SceneObject, TargetTrans);
    PART(engine::EffectEmitter, fxInstance, engine::Optional);
    FIELD(engine::Vec3, OffsetPosition, 0, 0, 0);
    FIELD(engine::Vec3, OffsetScale, 1, 1, 1);
    engine::Quat OffsetRotation = engine::NoRotation;
    engine::Ref<Ostravins::GameEffectPlayer> efxPlayer;
    bool isLoadComplete = false, isEfxRunning = false;
    // count goes from 0 to 200 and starts again; reqNo is the effect that comes next, and its
    // first value has to match firstEffect in the source file.
    std::uint32_t count = 0, reqNo = 10000;
    std::uint32_t shown = 0, shownHandle = 0;  // the last one that was played
};
