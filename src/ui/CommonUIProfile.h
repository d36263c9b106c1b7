#pragma once

#include "engine/Camera.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

/// The player profile over the screens: it grows out of its mask, with a camera for the player's model.
class CommonUIProfile : public Tavro::CustomBehaviour {
public:
    static constexpr float OpenCloseDuration = 0.2f;

    void CreateUiObject();
    void Open(engine::Action callback);
    void Close(engine::Action callback);
    void OnBackKey() { Close(nullptr); }
    bool IsOpen() const { return isOpen; }
    void SetModelLightActive(bool isActive);

private:
    PART(engine::SceneObject, mask);
    PART(engine::Camera, modelCamera);
    PART(engine::SceneObject, profileUIRoot);
    engine::Ref<engine::SceneObject> modelLight;
    bool isOpen = false;
};
