#pragma once
// What the frame asks of the engine's other rooms, in the order in which it asks. Only World and those rooms include
// this.

#include "engine/Clock.h"
#include "engine/SceneObject.h"

namespace engine {

// 1. after the clocks
void UpdateInput();    // takes over what was fed since the last frame
void UpdatePointer();  // enter, down, drags, up, click, end of drag, exit
// 2. before what other threads queued
void TakeNearAnswers();
void PollTransfers();  // also again and again while a headless step waits for real work, so it calls nobody back
void FinishLoads();    // of bundles and assets asked for in an earlier frame
bool HasLoads();       // that the next frame will finish
// 4. after the OnStep hooks, for each step of PhysicsStep seconds: movement, then contacts
void StepPhysics();
// 7. after the routines; each reads its time from the clocks
void UpdateTweens();
void UpdateAnimations();  // animators and clips with their events
void UpdateMedia();       // sounds, effects, video
// 8. after the OnLateFrame hooks
void DrawGui(Component* component);  // runs its hook OnGui
void EndGui();                       // of all that were drawn in this frame
void UpdateLayout();

/// When the screen has another size.
void AimCamerasAtScreen();

/// Between tests: back to how the program starts. Runs after all objects are gone.
void ResetInput();
void ResetPointer();
void ResetTransfers();
void ResetPhysics();
void ResetTweens();
void ResetAnimations();
void ResetMedia();
void ResetAssets();

/// Calls one hook of each component of an object that takes part, in their order, guarded. True when one has the hook.
///   Tell(*object, &ComponentType::pointerClick, event);
template <class... P, class... A>
bool Tell(SceneObject& object, void (*ComponentType::*hook)(Component*, P...), A&&... arguments) {
    bool any = false;
    // A hook may add and remove components, itself included; the memory of removed ones stays until the frame's end.
    for (std::size_t i = 0; i < object.Components().size();) {
        Component* component = object.Components()[i].get();
        if (const auto call = component->Type().*hook; call && component->IsActiveAndEnabled()) {
            any = true;
            Guard(component->Type().name, [&] { call(component, arguments...); });
        }
        if (i < object.Components().size() && object.Components()[i].get() == component) ++i;
    }
    return any;
}

}  // namespace engine
