/*
 * Moves and turns its object by mouse or touch, once a frame. OnStart turns the mouse on where the
 * input manager has none yet; OnFrame then passes each device that is there to its own handler.
 * Mouse drags are measured against preMousePos, and the turns of mouse and finger both end in
 * CameraRotate.
 */
#include "tools/scenes/DebugCamera.h"

#include <cmath>

#include "app/AppDelegator.h"
#include "engine/Camera.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "framework/AppManager.h"
#include "framework/InputManager.h"

REGISTER_COMPONENT(DebugCamera)

using engine::Input;
using engine::Vec2;
using engine::Vec3;
using Quon::Sys::InputManager;

namespace {
constexpr float leastDrag = 0.00001f, leastPinch = 1.5f, pinchSpeed = 0.025f, fingerSpeed = 0.1f;
constexpr int right = 1, middle = 2;
}  // namespace

/// The game itself is for fingers and leaves the mouse out.
void DebugCamera::OnStart() {
    if (!InputManager::IsValid() || InputManager::GetMouse()) return;
    Quon::Sys::AppManager::GetDeviceCapability().SetIsUsableMouse(true);
    InputManager::Instance()->OnInit(AppDelegator::Instance());
}

void DebugCamera::OnFrame() {
    if (!InputManager::IsValid()) return;
    if (InputManager::GetMouse()) MouseUpdate();
    if (const auto* touch = InputManager::GetTouchpane()) TouchpaneUpdate(*touch);
}

void DebugCamera::MouseUpdate() {
    if (const float delta = Input::Wheel(); delta != 0) MouseWheel(delta);
    const Vec3 position(Input::MousePosition(), 0);
    // The frame of a press starts from its own position, so the way is zero there and whatever the
    // mouse did just before the press moves nothing.
    if (Input::MousePressed(0) || Input::MousePressed(right) || Input::MousePressed(middle)) preMousePos = position;
    MouseDrag(position);
}

void DebugCamera::MouseWheel(float delta) {
    Object()->SetPosition(Object()->Position() + Object()->Forward() * delta * wheelSpeed);
}

void DebugCamera::MouseDrag(Vec3 mousePos) {
    const Vec3 way = mousePos - preMousePos;
    if (engine::Length(way) < leastDrag) return;
    if (Input::MouseDown(middle)) {
        const float time = static_cast<float>(engine::Clock::Get().Delta().InSeconds());
        Object()->SetPosition(Object()->Position() - engine::Rotate(Object()->Rotation(), way) * time * moveSpeed);
    } else if (Input::MouseDown(right)) {
        CameraRotate({-way.y * rotateSpeed, way.x * rotateSpeed});
    }
    preMousePos = mousePos;
}

// The tilt goes round the camera's own right axis and the turn round the world's up, so a level
// horizon stays level however the two are mixed.
void DebugCamera::CameraRotate(Vec2 angle) {
    const engine::Quat tilted = engine::AngleAxis(angle.x, Object()->Right()) * Object()->Rotation();
    Object()->SetRotation(engine::AngleAxis(angle.y, engine::Up) * tilted);
}

void DebugCamera::TouchpaneUpdate(const Quon::Device::Touchpane& touch) {
    if (touch.TouchCount() == 2) {
        // A change of 1.5 or less is ignored, so two resting fingers don't make the camera creep;
        // a change of 4 moves it 4 * 0.025 = 0.1 forward.
        const float pinch = touch.GetPinchDistanceDelta();
        if (std::abs(pinch) > leastPinch)
            Object()->SetPosition(Object()->Position() + Object()->Forward() * pinch * pinchSpeed);
    } else if (touch.TouchCount() == 1) {
        const Vec2 way = touch.GetPositionDelta();
        // The signs are the reverse of the mouse's: 10 to the right gives -1 here, but +3 for the
        // mouse at the default rotateSpeed.
        CameraRotate({way.y * fingerSpeed, -way.x * fingerSpeed});
    }
}
