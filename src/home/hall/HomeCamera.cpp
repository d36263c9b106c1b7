#include "home/hall/HomeCamera.h"

REGISTER_COMPONENT(HomeCamera)

void HomeCamera::SetCamera(engine::Camera* camera, bool isAutoStart) {
    myCamera = camera;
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
    isPause = false;
    isZoomIndex = -1;
}

void HomeCamera::ZoomHomeCamera(int index, engine::Action prevAction, engine::Action afterAction) {
    if (CheckZoomIndex(index)) return;
    isZoomIndex = index;
    prevAction();
    PauseCamera();
    afterAction();
}
void HomeCamera::ZoomHomeCameraNotPause(int index) { isZoomIndex = index; }
void HomeCamera::PauseCamera() { isPause = true; }
void HomeCamera::RestartCamera() { isPause = false; }
