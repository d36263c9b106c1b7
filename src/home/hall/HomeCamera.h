#pragma once

#include <vector>

#include "engine/Animation.h"
#include "engine/Camera.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

/// The rig that carries the camera through a place of the town, flies it to what a screen shows, and back to where the
/// round was left.
class HomeCamera : public Tavro::CustomBehaviour {
public:
    void SetCamera(engine::Camera* camera, bool isAutoStart);
    void ResetTransform();
    void StartCamera();
    void ZoomHomeCamera(int index, engine::Action prevAction, engine::Action afterAction);
    void ZoomHomeCameraNotPause(int index);
    /// Whether it stands at that place already.
    bool CheckZoomIndex(int index) const { return isPause && isZoomIndex == index; }
    void PauseCamera();
    void RestartCamera();
    engine::Animator* CameraAnimator() const { return cameraAnimator; }

private:
    PART(engine::Animator, cameraAnimator, ".");
    engine::Ref<engine::Camera> myCamera;
    int isZoomIndex = -1;
    bool isPause = false;
};
