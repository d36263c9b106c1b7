#include "engine/Canvas.h"

#include "engine/Camera.h"

REGISTER_COMPONENT(engine::Canvas)
REGISTER_COMPONENT(engine::CanvasGroup)
REGISTER_COMPONENT(engine::Graphic)
REGISTER_COMPONENT(engine::Image)
REGISTER_COMPONENT(engine::RawImage)
REGISTER_COMPONENT(engine::Mask)

namespace engine {

void Canvas::OnMade() { Object()->Place(); }
void Graphic::OnMade() { Object()->Place(); }

void Image::SetNativeSize() {
    if (sprite) Object()->SetSize(sprite->size);
}

bool ScreenToRect(const SceneObject* rect, Vec2 screen, const Camera*, Vec2& local) {
    local = rect ? Vec2(rect->PointToLocal({screen, 0})) : Vec2{0, 0};
    return rect != nullptr;
}

Vec2 WorldToScreen(const Camera* camera, Vec3 world) { return Vec2(camera ? camera->WorldToScreen(world) : world); }

bool RectContains(const SceneObject* rect, Vec2 screen, const Camera* camera) {
    Vec2 local;
    return ScreenToRect(rect, screen, camera, local) && rect->LocalRect().Contains(local);
}

}  // namespace engine
