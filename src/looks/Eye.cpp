#include "looks/Eye.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/Input.h"

namespace looks {

void Eye::Turn(float degrees, Vec3 about) {
    const engine::Quat back = engine::FromEuler({0, -degrees, 0});
    place = about + engine::Rotate(back, place - about);
    toEye = toEye * glm::mat3(glm::mat4_cast(glm::conjugate(back)));
}

bool Eye::Sees(Vec3 world, float radius) const {
    const Vec3 seen = See(world);
    if (seen.z < nearest) return false;
    // The picture may have slid aside.
    const engine::Rect screen = engine::Screen::Area();
    const Vec2 at = OnScreen(seen);
    const float reach = radius * focal / seen.z;
    return at.x > -reach && at.x < screen.width + reach && at.y > -reach && at.y < screen.height + reach;
}

float Eye::Horizon() const {
    const Vec3 forward = Forward();
    const float flat = std::hypot(forward.x, forward.z);
    return middle.y - focal * forward.y / std::max(flat, 0.001f);
}

View Eye::ViewOf(Vec3 feet, float yaw, float tilt) const {
    const Vec3 seen = See(feet), way = feet - place;
    const float flat = std::hypot(way.x, way.z);
    const auto metres = [](float at) { return static_cast<std::uint32_t>(static_cast<int>(std::floor(at))); };
    return {.feet = OnScreen(seen),
            .scale = focal / seen.z,
            .yaw = yaw - glm::degrees(std::atan2(way.x, way.z)),
            .pitch = glm::degrees(std::atan2(-way.y, std::max(flat, 0.01f))) * tilt,
            .distance = seen.z,
            .own = (metres(feet.x) * 73856093u ^ metres(feet.z) * 19349663u) >> 7};
}

void Eye::Face(engine::PictureArea& area, std::span<const Vec3> corners, engine::Tone tone) const {
    constexpr std::size_t most = 64;
    std::array<Vec2, most> onScreen;
    std::size_t count = 0;
    for (std::size_t i = 0; i < corners.size() && count + 2 < most; ++i) {
        const Vec3 here = See(corners[i]), next = See(corners[(i + 1) % corners.size()]);
        if (here.z >= nearest) onScreen[count++] = OnScreen(here);
        if ((here.z >= nearest) != (next.z >= nearest))
            onScreen[count++] = OnScreen(here + (next - here) * ((nearest - here.z) / (next.z - here.z)));
    }
    if (count > 2) area.Polygon(std::span(onScreen.data(), count), tone);
}

Eye::Oval Eye::SpotOnScreen(Vec3 at, float radius) const {
    constexpr float wideness = 0.3f;  // of its distance; a wider one is no oval any more
    const Vec3 seen = See(at), forward = Forward();
    if (seen.z < nearest || radius > seen.z * wideness) return {};
    const Vec3 ahead = engine::Normalize(Vec3(forward.x, 0, forward.z)) * radius;
    const Vec2 far = OnScreen(See(at + ahead)), near = OnScreen(See(at - ahead));
    const float scale = focal / seen.z;
    return {(far + near) / 2.0f, {radius * scale, std::abs(far.y - near.y) / 2}, scale};
}

void Eye::Spot(engine::PictureArea& area, Vec3 at, Vec2 radii, engine::Tone tone) const {
    std::array<Vec3, 20> edge;
    for (std::size_t i = 0; i < edge.size(); ++i) {
        const float angle = static_cast<float>(i) * engine::FullCircle / static_cast<float>(edge.size());
        edge[i] = at + Vec3(std::cos(angle) * radii.x, 0, std::sin(angle) * radii.y);
    }
    Face(area, edge, tone);
}

}  // namespace looks
