#pragma once

#include "engine/Camera.h"
#include "engine/Input.h"

/// The phase of the first touch.
enum class TouchInfo : int { None = 99, Began = 0, Moved, Stationary, Ended, Canceled };

/// Reads the first touch directly.
class TouchUtil {
public:
    static TouchInfo GetTouch() {
        const auto& touches = engine::Input::Touches();
        return touches.empty() ? TouchInfo::None : static_cast<TouchInfo>(touches.front().phase);
    }
    /// Zero without a touch, though the last position is kept.
    static engine::Vec3 GetTouchPosition() {
        const auto& touches = engine::Input::Touches();
        if (touches.empty()) return {0, 0, 0};
        touchPosition = engine::Vec3(touches.front().position, touchPosition.z);
        return touchPosition;
    }
    static engine::Vec3 GetTouchWorldPosition(const engine::Camera* camera) {
        return camera->ScreenToWorld(GetTouchPosition());
    }
    static engine::Vec3 TouchPosition() { return touchPosition; }

private:
    static inline engine::Vec3 touchPosition{0, 0, 0};
};
