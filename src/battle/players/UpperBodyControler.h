#pragma once

#include "engine/Animation.h"
#include "framework/CustomBehaviour.h"

/// Turns the upper half of a body after its animation, so that a strike aims up, down or aside.
class UpperBodyControler : public Tavro::CustomBehaviour {
public:
    void SetPitch(float value) { pitch = value; }
    void ResetPitch() { pitch = 0; }
    void SetYaw(float value) { yaw = value; }
    void ResetYaw() { yaw = 0; }
    /// Bows by up to `angle` and comes up again within `timeLength` seconds; the higher `agility`, the longer it stays.
    void PitchAnimation(float timeLength, float angle, float agility);
    void FinishPitchAnimation();

    void OnStart();
    void OnFrame();
    void OnLateFrame();
    /// A clip that bows says so: [0, "OnPitch", 45]. It holds for the rest of its state.
    void OnClipEvent(const engine::ClipEvent& event);

private:
    PART(engine::SceneObject, yawTransform, "upperBody");
    PART(engine::SceneObject, pitchTransform, "upperBody");
    engine::Ref<engine::Animator> animator;
    engine::Vec3 baseYaw{0, 0, 0}, basePitch{0, 0, 0};
    float yaw = 0, pitch = 0;  // degrees
    float pitchTimeLength = -1, pitchAngle = 0, pitchAgility = 0;
    double pitchStartTime = 0;
    std::uint32_t pitchState = 0;
};
