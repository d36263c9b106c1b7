/*
 * An animator carries the camera on a round, and tweens fly it to listed places and back.
 * PauseCamera stops the round and notes its state, time and pose in restartData; RestartCamera
 * flies to that pose and lets the round go on from that time. Every flight goes through Fly and
 * shares one tween handle, so a new one replaces the last. isPause and isZoomIndex together tell
 * whether the camera is held at a place.
 */
#include "home/hall/HomeCamera.h"

#include "engine/Crypto.h"

REGISTER_COMPONENT(HomeCamera)

void HomeCamera::SetCamera(engine::Camera* camera, bool isAutoStart) {
    myCamera = camera;
    // Now the animator moves the camera by moving this rig, so any offset of its own has to be
    // cleared next.
    if (camera) camera->Object()->SetParent(Object());
    ResetTransform();
    if (isAutoStart) StartCamera();
}

void HomeCamera::ResetTransform() {
    if (!myCamera) return;
    engine::SceneObject* object = myCamera->Object();
    object->SetLocalPosition({0, 0, 0});
    object->SetLocalEuler({0, 0, 0});
    object->SetLocalScale({1, 1, 1});
}

void HomeCamera::StartCamera() {
    constexpr float framesPerSecond = 30;
    constexpr const char* round = "Idle";
    engine::Stop(sequence);
    cameraAnimator->SetEnabled(true);
    cameraAnimator->Play(round, 0);
    if (!startFrames.empty()) {
        // One of the listed frames is drawn at random; with an empty list the round begins at its
        // start.
        const float frame = startFrames[engine::RandomNumber() % startFrames.size()];
        // Play wants a share of the whole length, not a frame: frame 45 of a state lasting 10
        // seconds is 45 / (10 * 30) = 0.15.
        cameraAnimator->Play(round, 0, frame / (cameraAnimator->StateLength(0) * framesPerSecond));
    }
    isStartAnim = true;
    isPause = false;
    isZoomIndex = -1;
    // A new round has begun, so the next pause must note a new pose instead of keeping the old
    // one.
    restartData.reset();
}

bool HomeCamera::FindPlace(int index, CameraPose& place) const {
    const auto i = static_cast<std::size_t>(index);
    // A place needs both a position and a rotation. The field of view may be missing from its
    // list; then the one already in place is kept.
    if (index < 0 || i >= zoomPositions.size() || i >= zoomRotations.size()) return false;
    place = {zoomPositions[i], engine::FromEuler(zoomRotations[i]),
             i < zoomFieldOfViews.size() ? zoomFieldOfViews[i] : place.fieldOfView};
    return true;
}

void HomeCamera::Fly(const CameraPose& to, float speed, float addTime, float wait, engine::Ease ease,
                     engine::Action callback) {
    const float way = glm::distance(myCamera->Object()->Position(), to.position);
    engine::Stop(sequence);
    // The time follows from the way: 30 units at speed 10 with 0.5 added take 3.5. A speed of 0 or
    // less leaves only the added time, which also avoids a division by zero.
    sequence = engine::Play(to.Fly(myCamera, (speed > 0 ? way / speed : 0) + addTime)
                                .Delay(wait)
                                .SetEase(ease)
                                .OnComplete(std::move(callback)));
}

void HomeCamera::ZoomHomeCamera(int index, engine::Action prevAction, engine::Action afterAction) {
    CameraPose place;
    // When refused, neither action runs. On the way back isPause is false, so the same place may
    // be chosen again at once.
    if (!myCamera || CheckZoomIndex(index) || !FindPlace(index, place)) return;
    isZoomIndex = index;
    prevAction();
    PauseCamera();
    Fly(place, zoomInSpeed, zoomInAddTime, 0, CameraInEasing, std::move(afterAction));
}

// Jumps there without stopping the round or a flight. The index is noted, but CheckZoomIndex
// answers true for it only once the camera is paused.
void HomeCamera::ZoomHomeCameraNotPause(int index) {
    CameraPose place;
    if (!myCamera || !FindPlace(index, place)) return;
    isZoomIndex = index;
    place.Apply(*myCamera);
}

void HomeCamera::PauseCamera() {
    if (!isPause) engine::Stop(sequence);  // on its way back the round would begin again beside whatever moves it now
    isPause = true;
    cameraAnimator->SetEnabled(false);
    // It goes back to where it first left, however often it flies on.
    if (!restartData && myCamera)
        restartData = {cameraAnimator->StateHash(0), cameraAnimator->NormalizedTime(0), CameraPose::Of(*myCamera)};
}

void HomeCamera::RestartCamera() {
    // Only a started round that was paused with a noted pose can go on; a second call during the
    // flight back finds isPause false and does nothing.
    if (!isStartAnim || !isPause || !restartData || !myCamera) return;
    // Cleared as the flight begins and not when it ends, so that PauseCamera can still stop it.
    // restartData lasts until arrival for the same case.
    isPause = false;
    const auto goOn = engine::Bind(this, [this] {
        cameraAnimator->SetEnabled(true);
        cameraAnimator->Play(restartData->nameHash, 0, restartData->time);
        restartData.reset();
    });
    Fly(restartData->pose, zoomOutSpeed, zoomOutAddTime, zoomOutIntervalTime, CameraOutEasing, goOn);
}
