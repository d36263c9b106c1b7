#pragma once

#include <optional>
#include <vector>

#include "engine/Animation.h"
#include "engine/Camera.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "home/hall/CameraPose.h"

/// The rig that carries the camera through a place of the town, flies it to what a screen shows, and back to where the
/// round was left.
class HomeCamera : public Tavro::CustomBehaviour {
public:
    void SetCamera(engine::Camera* camera, bool isAutoStart);
    void ResetTransform();
    void StartCamera();
    /// Nothing for a place that there isn't, or where it stands already.
    void ZoomHomeCamera(int index, engine::Action prevAction, engine::Action afterAction);
    void ZoomHomeCameraNotPause(int index);
    /// Whether it stands at that place already.
    bool CheckZoomIndex(int index) const { return isPause && isZoomIndex == index; }
    void PauseCamera();
    void RestartCamera();
    engine::Animator* CameraAnimator() const { return cameraAnimator; }

private:
    /// Where the round stopped.
    struct RestartData {
        std::uint32_t nameHash;
        float time;
        CameraPose pose;
    };
    bool FindPlace(int index, CameraPose& place) const;
    void Fly(const CameraPose& to, float speed, float addTime, float wait, engine::Ease ease, engine::Action callback);

    PART(engine::Animator, cameraAnimator, ".");
    FIELD(std::vector<float>, startFrames);  // of the round, at one of which a visit begins
    // --- the places that it flies to
    FIELD(std::vector<engine::Vec3>, zoomPositions);
    FIELD(std::vector<engine::Vec3>, zoomRotations);
    FIELD(std::vector<float>, zoomFieldOfViews);
    FIELD(float, zoomInSpeed, 10);
    FIELD(float, zoomInAddTime, 0);
    FIELD(float, zoomOutSpeed, 10);
    FIELD(float, zoomOutAddTime, 0);
    FIELD(float, zoomOutIntervalTime, 0);
    FIELD(engine::Ease, CameraInEasing, engine::Ease::OutQuad);
    FIELD(engine::Ease, CameraOutEasing, engine::Ease::OutQuad);

    engine::Ref<engine::Camera> myCamera;
    std::optional<RestartData> restartData;
    engine::TweenHandle sequence;
    int isZoomIndex = -1;
    bool isStartAnim = false, isPause = false;
};
