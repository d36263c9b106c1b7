/*
 * Steers the preview's camera by mouse and keys. Setup must run before the first UpdateLogic,
 * because it takes over the mouse position and the angles from which Rotation goes on.
 */
#include "tools/timeline_preview/TimeLinePreviewCamera.h"

#include <algorithm>

#include "engine/Input.h"
#include "engine/PictureArea.h"

using engine::Input;
using engine::Key;

REGISTER_COMPONENT(TimeLinePreviewCamera)

void TimeLinePreviewCamera::Setup() {
    speed = 0;
    dir = {0, 0, 0};
    oldMousePos = Input::MousePosition();
    cacheEulerAngle = Object()->LocalEuler();
    // Angles read back from 0 to 360; a look slightly up would else be taken for one far down.
    if (cacheEulerAngle.x > 180) cacheEulerAngle.x -= 360;
}

void TimeLinePreviewCamera::UpdateLogic() {
    Rotation();
    Move();
}

void TimeLinePreviewCamera::Rotation() {
    const engine::Vec2 position = Input::MousePosition(), turn = (position - oldMousePos) * mousePosPerAngle;
    // Kept up to date even while the button is up; otherwise pressing it would turn the camera by
    // the whole way the mouse had gone since the last turn. At 0.25 degrees a unit, 40 units give
    // 10 degrees.
    oldMousePos = position;
    if (!Input::MouseDown(1)) return;
    cacheEulerAngle.x = std::clamp(cacheEulerAngle.x - turn.y, -90.0f, 90.0f);
    cacheEulerAngle.y += turn.x;
    if (cacheEulerAngle.y < 0) cacheEulerAngle.y += 360;
    Object()->SetRotation(engine::FromEuler(cacheEulerAngle));
}

void TimeLinePreviewCamera::Move() {
    struct Way {
        Key key;
        engine::Vec3 direction;
    };
    constexpr Way ways[] = {{Key::W, {0, 0, 1}}, {Key::S, {0, 0, -1}}, {Key::A, {-1, 0, 0}},
                            {Key::D, {1, 0, 0}}, {Key::E, {0, 1, 0}},  {Key::Q, {0, -1, 0}}};
    dir = {0, 0, 0};
    bool isMoving = false;
    for (const Way& way : ways) {
        if (!Input::KeyDown(way.key)) continue;
        isMoving = true;
        for (int axis = 0; axis < 3; ++axis)
            if (way.direction[axis] != 0) dir[axis] = way.direction[axis];  // of two opposite ones the later holds
    }
    // Speed grows by 0.025 an update and reaches the top of 0.5 after 20; letting go of all keys
    // stops it at once.
    speed = isMoving ? std::min(speed + acceleration, topSpeed) : 0;
    // Only the turn about the upright axis counts, so W stays level even when the camera looks
    // down, and E and Q go straight up and down.
    const engine::Quat level = engine::AngleAxis(engine::ToEuler(Object()->Rotation()).y, engine::Up);
    Object()->SetPosition(Object()->Position() + engine::Rotate(level, engine::Normalize(dir) * speed));
}

/// First of all that stands in the scene, so that everything else lies before it.
void TimeLinePreviewCamera::OnPicture(engine::PictureArea& area) {
    if (cacheCamera->clearFlags == engine::Camera::ClearFlags::SolidColor)
        area.Fill(area.place, cacheCamera->background);
}
