// The camera and the light of the models that screens show.

#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Input.h"
#include "framework/FXCamera.h"
#include "home/hall/CameraPose.h"
#include "home/town/HomeCommonUI.h"
#include "home/town/SceneHome.h"
#include "ui/InputMask.h"

void SceneHome::SetActiveToModelCamera(bool isActive, float viewPortWidth, bool fxEnable) {
    modelCamera->viewport = {(1 - viewPortWidth) / 2, 0, viewPortWidth, 1};
    modelCamera->Object()->SetActive(isActive);
    modelFxCamera->SetEnabled(fxEnable);
}

float SceneHome::ModelViewWidth() {
    const float aspect =
        static_cast<float>(engine::Screen::Width()) / static_cast<float>(std::max(engine::Screen::Height(), 1));
    return std::min(0.5625f / aspect, 1.0f);
}

void SceneHome::SetModelLight(bool isBack, bool isActive) {
    isModelLightRotation = isBack;
    if (!modelLight)
        if (const auto light = engine::Resources::Load<engine::Template>(ModelUiResourceName))
            modelLight = light->Make(homeUI->Object());
    if (!modelLight) return;
    modelLight->SetLocalEuler({0, isBack ? 180.0f : 0.0f, 0});
    modelLight->SetActive(isActive);
}

void SceneHome::ZoomModel(engine::Camera* camera, engine::SceneObject* targetTransform, float duration,
                          engine::Vec3 uiTargetPoint, engine::Vec3 dir, engine::Action callback, float cameraDistance,
                          float fieldOfView) {
    const CameraPose before = CameraPose::Of(*camera);
    const engine::Vec3 target = targetTransform->Position();
    if (dir == engine::Vec3(0, 0, 0)) dir = before.position - target;
    if (dir == engine::Vec3(0, 0, 0)) dir = -engine::Forward;

    CameraPose goal{target + glm::normalize(dir) * cameraDistance, before.rotation, fieldOfView};
    goal.Apply(*camera);
    camera->Object()->LookAt(target);
    // Looking as far beside the middle as the target is to stand on the other side of it puts it there.
    const engine::Vec2 middle{engine::Screen::Width() / 2, engine::Screen::Height() / 2};
    const engine::Vec2 aim = middle - engine::Vec2(uiTargetPoint) * engine::Screen::UnitScale();
    camera->Object()->LookAt(camera->ScreenToWorld({aim.x, aim.y, cameraDistance}));
    goal.rotation = camera->Object()->Rotation();
    before.Apply(*camera);
    engine::CompleteTweensOf(camera);
    auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage);
    engine::Play(goal.Fly(camera, duration).OnComplete(engine::Bind(this, [lock, callback] {
        lock->Release();
        callback();
    })));
}

void SceneHome::SetCameraTransform(engine::Camera* camera, engine::SceneObject* toCameraTransform, float duration,
                                   engine::Action callback, float fieldOfView) {
    engine::CompleteTweensOf(camera);
    engine::Play(CameraPose{toCameraTransform->Position(), toCameraTransform->Rotation(), fieldOfView}
                     .Fly(camera, duration)
                     .OnComplete(std::move(callback)));
}
