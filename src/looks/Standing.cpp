#include "looks/Standing.h"

#include <cmath>

#include "engine/Animation.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Media.h"
#include "engine/SceneObject.h"

namespace looks {
namespace {

/// How much shows of the window that it stands in; below 0 when it stands in the world.
float AlphaInWindow(const engine::SceneObject& object) {
    float alpha = 1;
    bool isInWindow = false;
    for (const engine::SceneObject* above = object.Parent(); above; above = above->Parent()) {
        isInWindow |= above->IsRect();
        if (const auto* group = above->Get<engine::CanvasGroup>()) alpha *= group->alpha;
    }
    return isInWindow ? alpha : -1;
}

float YawOf(const engine::SceneObject& object) {
    const Vec3 forward = object.Forward();
    return 57.29578f * std::atan2(forward.x, forward.z);
}

}  // namespace

bool Eye::Find(Eye& eye) {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera || camera->isOrthographic) return false;
    const engine::Rect screen = engine::Screen::Area();
    eye.place = camera->Object()->Position();
    eye.toEye = glm::transpose(glm::mat3(glm::mat4_cast(camera->Object()->Rotation())));
    eye.focal = screen.height * camera->viewport.height / 2 / std::tan(glm::radians(camera->fieldOfView) / 2);
    eye.middle = Vec2(screen.width, screen.height) * Vec2(camera->viewport.x + camera->viewport.width / 2,
                                                          camera->viewport.y + camera->viewport.height / 2);
    eye.nearest = camera->nearPlane;
    return true;
}

bool IsSeen(const engine::SceneObject& model, float tilt, View& view) {
    const float size = model.WorldScale().y;
    if (size <= 0) return false;
    if (const float alpha = AlphaInWindow(model); alpha >= 0) {
        view = {.feet = Vec2(model.Position()), .scale = size, .yaw = YawOf(model), .alpha = alpha};
        return alpha > 0;
    }
    Eye eye;
    if (!Eye::Find(eye) || !eye.Sees(model.Position() + Vec3(0, size, 0), 2 * size)) return false;
    view = eye.ViewOf(model.Position(), YawOf(model), tilt);
    view.scale *= size;
    return true;
}

void DrawShadow(engine::PictureArea& area, const View& view, float radius) {
    const float flat = 0.25f + 0.6f * std::sin(view.pitch / 57.29578f);
    area.Glow(view.feet, Vec2(radius, radius * flat) * (1.25f * view.scale), {0, 0, 0, 0.4f * view.alpha});
}

Moment MomentOf(const engine::Animator* animator) {
    if (!animator) return {.time = TimeNow()};
    // Two who stand side by side don't breathe as one.
    const float own = static_cast<float>(reinterpret_cast<std::uintptr_t>(animator) / 64 % 37) * 0.3f;
    return {animator->StateHash(), animator->NormalizedTime(), TimeNow() + own};
}

float TimeNow() {
    return static_cast<float>(std::fmod(static_cast<double>(engine::Clock::Get().Now().nanos) * 1e-9, 1000.0));
}

}  // namespace looks
