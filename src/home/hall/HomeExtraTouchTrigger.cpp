#include "home/hall/HomeExtraTouchTrigger.h"

#include "engine/Camera.h"

REGISTER_COMPONENT(HomeExtraTouchTrigger)

float HomeExtraTouchTrigger::Width(const engine::Camera& camera) const {
    constexpr float radius = 0.5f, middle = 0.8f;
    const engine::Vec3 body = Object()->PointToWorld({0, middle, 0}), side = camera.Object()->Right() * radius;
    return camera.WorldToScreen(body + side).x - camera.WorldToScreen(body - side).x;
}
