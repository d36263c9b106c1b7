#pragma once

#include "engine/Animation.h"
#include "engine/Camera.h"
#include "framework/CustomBehaviour.h"

class CameraShaker;

/// The animated rig of staged shots. Its scale is no size: it carries the camera's near and far plane and field of
/// view.
class DemoCamera : public Tavro::CustomBehaviour {
public:
    engine::Animator* CameraAnimator() const { return cameraAnimator; }
    void StartCamera();
    void SetCamera(engine::Camera* camera, bool isAutoStart);
    /// The camera to the rig's place, looking backwards.
    void ResetTransform();
    void Shake(float duration, engine::Vec3 shakeVec);
    void ShakeStop();
    void OnMade();
    void OnFrame();
    void OnLateFrame();

private:
    PART(CameraShaker, cameraShaker, ".");
    PART(engine::Animator, cameraAnimator, ".");
    FIELD(bool, isFindChild, true);
    PART(engine::Camera, MainCamera, "view/",
         engine::Optional);  // stands off while nothing moves the rig, in its odd scale

    void Carry(engine::Camera* camera);
    engine::Ref<engine::Camera> myCamera;
    engine::Vec3 resting{0, 0, 0};
    bool wasShaking = false;
};
