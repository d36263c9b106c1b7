#include "engine/Camera.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/FrameParts.h"
#include "engine/Input.h"
#include "engine/SceneObject.h"
#include "engine/Strings.h"

namespace engine {

REGISTER_COMPONENT(Camera)

namespace {

std::vector<Ref<Camera>>& Active() {
    static std::vector<Ref<Camera>> cameras;
    return cameras;
}

Rect PixelRect(const Camera& camera) {
    const auto width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
    return {camera.viewport.x * width, camera.viewport.y * height, camera.viewport.width * width,
            camera.viewport.height * height};
}

/// Half the height of what it sees at that distance.
float HalfHeight(const Camera& camera, float distance) {
    return camera.isOrthographic ? camera.orthographicSize : distance * std::tan(glm::radians(camera.fieldOfView) / 2);
}

/// Flat things lie in the plane of the screen, and a camera for them ("uiCamera", "frontUiCamera") sees just that: so
/// what is turned from the world into the screen and back by way of such a camera lands among them.
void AimAtScreen(Camera& camera) {
    if (!ToLower(camera.Object()->Name()).ends_with("uicamera")) return;
    const Vec2 middle = Screen::Area().Center();
    camera.isOrthographic = true;
    camera.orthographicSize = middle.y;
    camera.Object()->SetPosition({middle, -100});
    camera.Object()->SetRotation(NoRotation);
}

}  // namespace

void AimCamerasAtScreen() {
    for (Camera* camera : Active())
        if (camera) AimAtScreen(*camera);
}

void Camera::OnEnabled() {
    Active().push_back(this);
    AimAtScreen(*this);
}
void Camera::OnDisabled() {
    std::erase_if(Active(), [this](const Ref<Camera>& camera) { return !camera || camera.Get() == this; });
}

Camera* Camera::Main() {
    Camera* first = nullptr;
    for (Camera* camera : Active()) {
        if (!camera) continue;
        if (camera->Object()->Name() == "MainCamera") return camera;
        if (!first) first = camera;
    }
    return first;
}

float Camera::Aspect() const {
    const Rect pixels = PixelRect(*this);
    return pixels.height > 0 ? pixels.width / pixels.height : 1;
}

Vec3 Camera::WorldToViewport(Vec3 world) const {
    const Vec3 seen = Rotate(glm::conjugate(Object()->Rotation()), world - Object()->Position());
    float half = HalfHeight(*this, seen.z);
    if (std::abs(half) < 1e-6f) half = 1e-6f;  // in the plane of the eye there is no right place
    return {seen.x / (half * Aspect()) / 2 + 0.5f, seen.y / half / 2 + 0.5f, seen.z};
}

Vec3 Camera::WorldToScreen(Vec3 world) const {
    const Vec3 at = WorldToViewport(world);
    const Rect pixels = PixelRect(*this);
    return {pixels.x + at.x * pixels.width, pixels.y + at.y * pixels.height, at.z};
}

Vec3 Camera::ScreenToWorld(Vec3 screen) const {
    const Rect pixels = PixelRect(*this);
    if (pixels.width <= 0 || pixels.height <= 0) return Object()->Position();
    const float half = HalfHeight(*this, screen.z);
    const Vec3 seen{((screen.x - pixels.x) / pixels.width * 2 - 1) * half * Aspect(),
                    ((screen.y - pixels.y) / pixels.height * 2 - 1) * half, screen.z};
    return Object()->Position() + Rotate(Object()->Rotation(), seen);
}

void Camera::ScreenRay(Vec2 screen, Vec3& origin, Vec3& direction) const {
    origin = ScreenToWorld({screen, nearPlane});
    direction = isOrthographic ? Object()->Forward() : Normalize(ScreenToWorld({screen, nearPlane + 1}) - origin);
}

}  // namespace engine
