/*
 * The background's camera is handed between two rigs, HomeCamera and DemoCamera, and flown to
 * people and back. Init sets the starting pose and chooses the rig, and isHomeCamera remembers
 * which one has the camera. Zooms and jumps put the pose they leave on cameraTransformStack, and
 * ToPrevCameraPosition takes the last one off again.
 */
#include "gameplay_common/DemoCamera.h"
#include "home/hall/HomeActorPoint.h"
#include "home/hall/HomeBaseBackground.h"
#include "home/hall/HomeCamera.h"
#include "home/town/SceneHome.h"

void HomeBaseBackground::Init(SceneHome*) {
    Object()->SetActive(true);
    modelCamera->Object()->SetPosition(cameraStartPosition->Position());
    modelCamera->Object()->SetRotation(cameraStartPosition->Rotation());
    defaultCameraFieldOfView = modelCamera->fieldOfView;
    // Taken before a rig gets the camera, because HomeCamera makes it its child and resets its
    // local pose. The lowest entry is therefore the start position.
    cameraTransformStack = {CameraPose::Of(*modelCamera)};
    isHomeCamera = static_cast<bool>(homeCamera);
    if (homeCamera) homeCamera->SetCamera(modelCamera, true);
    if (!mayaCamera) return;
    // When both rigs exist the HomeCamera wins and the staged one is switched off.
    mayaCamera->Object()->SetActive(!isHomeCamera);
    // The exchange gives the old value: the first Init passes true and starts the staged camera,
    // each later one passes false.
    if (!isHomeCamera) mayaCamera->SetCamera(modelCamera, !std::exchange(isSetCamera, true));
}

void HomeBaseBackground::Finish(SceneHome*) { Object()->SetActive(false); }

// Asking for a rig that this background lacks changes nothing, not even isHomeCamera.
void HomeBaseBackground::ChangeCamera(ModelCameraType type, bool isAutoStart) {
    if (type == ModelCameraType::Maya && mayaCamera) {
        // Paused before the camera is handed over, so the round keeps the pose it was left in and
        // its animator no longer runs.
        if (homeCamera) homeCamera->PauseCamera();
        mayaCamera->Object()->SetActive(true);
        mayaCamera->SetCamera(modelCamera, isAutoStart);
        isHomeCamera = false;
    } else if (type == ModelCameraType::Town && homeCamera) {
        if (mayaCamera) mayaCamera->Object()->SetActive(false);
        // A zoom or the staged camera may have left another field of view.
        modelCamera->fieldOfView = defaultCameraFieldOfView;
        homeCamera->SetCamera(modelCamera, isAutoStart);
        isHomeCamera = true;
    }
}

void HomeBaseBackground::ZoomModel(SceneHome* home, HomeActorPoint* actor, float duration, engine::Vec3 screenPosition,
                                   engine::Action prevAction, engine::Action afterAction) {
    constexpr float speed = 10;  // of the way from a place's round to somebody
    prevAction();
    cameraTransformStack.push_back(CameraPose::Of(*modelCamera));
    if (isHomeCamera) {
        homeCamera->PauseCamera();
        // The caller's duration is replaced, so that the pace stays the same however far the round
        // has gone: 25 units at speed 10 give 2.5. It is measured after the pause, when the round
        // no longer moves the camera.
        duration = glm::distance(modelCamera->Object()->Position(), actor->Object()->Position()) / speed;
    }
    engine::SceneObject* target = actor->ToCameraFoward();
    // A zero vector stands for no given direction. The target then falls back to the actor, and to
    // the place itself while nobody stands there.
    const engine::Vec3 direction = target ? target->Forward() : engine::Vec3(0, 0, 0);
    if (!target) target = actor->ActorObject() ? actor->ActorObject() : actor->Object();
    home->ZoomModel(
        modelCamera, target, duration, screenPosition, direction, std::move(afterAction), actor->CameraDistance(),
        actor->CameraFieldOfView() > 0 ? actor->CameraFieldOfView() : defaultCameraFieldOfView);
}

void HomeBaseBackground::ZoomOutInitPosition(SceneHome* home, float duration, engine::Action prevAction,
                                             engine::Action afterAction) {
    // Pushed even if the camera turns out to be at the start already, so each call adds one entry
    // for ToPrevCameraPosition to take back.
    cameraTransformStack.push_back(CameraPose::Of(*modelCamera));
    prevAction();
    // Only the position is compared; when it is equal there is no flight and the callback runs at
    // once.
    if (modelCamera->Object()->Position() == cameraStartPosition->Position()) return afterAction();
    home->SetCameraTransform(
        modelCamera, cameraStartPosition, duration, std::move(afterAction), defaultCameraFieldOfView);
}

// A jump without a flight or callbacks; the pose left behind can still be returned to.
void HomeBaseBackground::SetCameraInitialPosition() {
    cameraTransformStack.push_back(CameraPose::Of(*modelCamera));
    CameraPose{cameraStartPosition->Position(), cameraStartPosition->Rotation(), defaultCameraFieldOfView}.Apply(
        *modelCamera);
}

void HomeBaseBackground::ToPrevCameraPosition(SceneHome*, float duration, engine::Action prevAction,
                                              engine::Action afterAction) {
    prevAction();
    // With nothing left to return to, the camera stays where it is and afterAction is not run,
    // though prevAction has been.
    if (cameraTransformStack.empty()) return;
    // Copied, since pop_back ends the life of the entry. After Init and one ZoomModel the stack
    // holds the start and the pose before the zoom; this takes the second and leaves the start.
    const CameraPose previous = cameraTransformStack.back();
    cameraTransformStack.pop_back();
    // Tweens still running on the camera are finished first, or two would move it at once.
    engine::CompleteTweensOf(modelCamera.Get());
    engine::Play(previous.Fly(modelCamera, duration).OnComplete(std::move(afterAction)));
}
