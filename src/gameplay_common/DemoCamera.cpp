#include "gameplay_common/DemoCamera.h"

#include "engine/SceneObject.h"
#include "gameplay_common/CameraShaker.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Game/Camera/DemoCamera.prefab", DemoCamera)

void DemoCamera::StartCamera() { cameraAnimator->SetTrigger("Start"); }

void DemoCamera::SetCamera(engine::Camera* camera, bool isAutoStart) {
    Carry(camera);
    if (camera) camera->Object()->SetParent(Object());
    ResetTransform();
    if (isAutoStart) StartCamera();
}

void DemoCamera::ResetTransform() {
    if (!myCamera) return;
    engine::SceneObject* object = myCamera->Object();
    object->SetLocalPosition({0, 0, 0});
    object->SetLocalEuler({0, 180, 0});
    object->SetLocalScale({1, 1, 1});
}

void DemoCamera::Shake(float duration, engine::Vec3 shakeVec) {
    cameraShaker->ShakePosition(duration, shakeVec, 10, 90, false);
}
void DemoCamera::ShakeStop() { cameraShaker->ForceStop(); }

void DemoCamera::OnMade() {
    if (isFindChild) Carry(Object()->GetInChildren<engine::Camera>());
}

void DemoCamera::Carry(engine::Camera* camera) {
    myCamera = camera;
    // A rig that nothing has animated yet would close the camera's eye.
    if (camera && Object()->LocalScale() == engine::Vec3{1, 1, 1})
        Object()->SetLocalScale({camera->nearPlane, camera->farPlane, camera->fieldOfView});
}

void DemoCamera::OnFrame() {
    // Shakes push it on from where it stands, which no clip writes anew here.
    const bool isShaking = cameraShaker->IsShaking();
    if (isShaking || wasShaking) Object()->SetLocalPosition(resting);
    else resting = Object()->LocalPosition();
    wasShaking = isShaking;
}

void DemoCamera::OnLateFrame() {
    if (!myCamera) return;
    const engine::Vec3 carried = Object()->LocalScale();
    myCamera->nearPlane = carried.x;
    myCamera->farPlane = carried.y;
    myCamera->fieldOfView = carried.z;
}
