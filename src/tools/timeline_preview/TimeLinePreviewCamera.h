#pragma once

#include "engine/Camera.h"
#include "framework/CustomBehaviour.h"

/// Flies over the stage: the right mouse button turns it, W, A, S, D, E and Q move it. It goes on while the game's
/// clock stands.
class TimeLinePreviewCamera : public Tavro::CustomBehaviour {
public:
    void Setup();
    void UpdateLogic();
    void SetClearFlags(engine::Camera::ClearFlags clearFlag) { cacheCamera->clearFlags = clearFlag; }
    void SetBackgroundColor(engine::Color color) { cacheCamera->background = color; }
    void OnPicture(engine::PictureArea& area);

private:
    static constexpr float acceleration = 0.025f, topSpeed = 0.5f, mousePosPerAngle = 0.25f;
    void Rotation();
    void Move();

    PART(engine::Camera, cacheCamera, ".");
    float speed = 0;
    engine::Vec3 dir{0, 0, 0}, cacheEulerAngle{0, 0, 0};
    engine::Vec2 oldMousePos{0, 0};
};
