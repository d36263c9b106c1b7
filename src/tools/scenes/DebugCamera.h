#pragma once

#include "engine/Fields.h"
#include "framework/CustomBehaviour.h"

namespace engine {
class Camera;
}
namespace Quon::Device {
class Touchpane;
}

/// Flies freely: the wheel or a pinch moves it on, the middle button shifts it, the right one or a finger turns it.
class DebugCamera : public Tavro::CustomBehaviour {
public:
    void OnStart();
    void OnFrame();

private:
    void MouseUpdate();
    void TouchpaneUpdate(const Quon::Device::Touchpane& touch);
    void MouseWheel(float delta);
    void MouseDrag(engine::Vec3 mousePos);
    void CameraRotate(engine::Vec2 angle);

    PART(engine::Camera, camera, ".");
    FIELD(float, wheelSpeed, 1);
    FIELD(float, moveSpeed, 0.3f);
    FIELD(float, rotateSpeed, 0.3f);
    engine::Vec3 preMousePos{0, 0, 0};
};
