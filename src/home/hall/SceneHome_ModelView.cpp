// The camera and the light of the models that screens show.

#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Input.h"
#include "engine/Unbuilt.h"
#include "framework/FXCamera.h"
#include "home/town/HomeCommonUI.h"
#include "home/town/SceneHome.h"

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

void SceneHome::ZoomModel(engine::Camera*, engine::SceneObject*, float, engine::Vec3, engine::Vec3,
                          engine::Action callback, float, float) {
    engine::Unbuilt();
    callback();
}

void SceneHome::SetCameraTransform(engine::Camera*, engine::SceneObject*, float, engine::Action callback, float) {
    engine::Unbuilt();
    callback();
}
