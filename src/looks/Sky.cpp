#include "looks/Sky.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace looks {
namespace {

using engine::PictureArea;

/// From one side of the picture to the other, as high at each point as `rise` says.
template <std::size_t Steps, class Rise>
void DrawRidge(PictureArea& area, float foot, engine::Tone tone, Rise&& rise) {
    std::array<Vec2, Steps + 3> edge;
    for (std::size_t i = 0; i <= Steps; ++i) {
        const float part = static_cast<float>(i) / Steps;
        edge[i] = {area.place.x + part * area.place.width, foot + rise(part)};
    }
    edge[Steps + 1] = {area.place.x + area.place.width, foot};
    edge[Steps + 2] = {area.place.x, foot};
    area.Polygon(edge, tone);
}

/// Hills so far away that one only turns past them, each range paler than the nearer one, and the woods at their feet.
void DrawHills(PictureArea& area, const Scene& land, Color air, float horizon, float top, float turned) {
    constexpr int ridges = 3;
    const float width = area.place.width, high = std::min(width * 0.3f, top);
    for (int ridge = 0; ridge < ridges; ++ridge) {
        const float near = static_cast<float>(ridge), from = turned * (0.5f + 0.2f * near) / width;
        const Color color = engine::Lerp(engine::Vec4(air), engine::Vec4(land.hills), 0.35f + 0.28f * near);
        DrawRidge<36>(
            area, horizon - 1, {engine::Lerp(engine::Vec4(color), engine::Vec4(air), 0.35f), color}, [&](float part) {
                const float at = (part + from) * (5 + 2 * near) + near * 2.1f;
                return high * (0.8f - 0.24f * near) *
                       (0.5f + 0.26f * std::sin(at) + 0.16f * std::sin(at * 2.3f + 1) + 0.05f * std::sin(at * 7));
            });
    }
    const Color woods = Lighter(engine::Lerp(engine::Vec4(air), engine::Vec4(land.hills), 0.85f), -0.1f);
    DrawRidge<140>(area, horizon - 1, {Lighter(woods, 0.16f), woods}, [&](float part) {
        const float at = (part + turned / width) * 34;
        return high * 0.05f * (1.2f + std::sin(at * 0.31f) + 1.1f * std::abs(std::sin(at + std::sin(at * 0.7f))));
    });
}

void DrawClouds(PictureArea& area, Color color, float horizon, float top, float turned, float time) {
    const engine::Rect all = area.place;
    const float size = std::min(all.width / 720, top / 160);
    if (color.a <= 0) return;
    for (int i = 0; i < 4; ++i) {
        const float x = std::fmod(static_cast<float>(i) * 310 * size + time * 6 - turned * 0.6f + 90000,
                                  all.width + 400 * size) -
                        200 * size,
                    y = horizon + top * (0.5f + 0.12f * static_cast<float>(i % 3));
        for (int puff = -1; puff <= 1; ++puff)
            area.Oval({all.x + x + static_cast<float>(puff) * 46 * size, y + (puff == 0 ? 14 * size : 0)},
                      Vec2(52, puff == 0 ? 30 : 20) * size, color);
    }
}

void DrawMoonAndStars(PictureArea& area, float horizon, float top, float time) {
    constexpr int stars = 46;
    const float width = area.place.width;
    for (int i = 0; i < stars; ++i) {
        const float across = std::fmod(static_cast<float>(i) * 0.618f, 1.0f),
                    up = 0.35f + 0.65f * std::fmod(static_cast<float>(i) * 0.381f + 0.2f, 1.0f),
                    shine = 0.5f + 0.4f * std::sin(time * 1.5f + static_cast<float>(i));
        area.Disc({area.place.x + across * width, horizon + up * top}, width * (i % 5 == 0 ? 0.0028f : 0.0018f),
                  Color(1, 1, 0.92f, shine));
    }
    const Vec2 moon(area.place.x + width * 0.56f, horizon + top * 0.72f);
    area.Glow(moon, Vec2(width * 0.16f), Color(0.8f, 0.88f, 1, 0.6f));
    area.Disc(moon, width * 0.04f, Hex(0xfff6d8));
    area.Disc(moon + Vec2(width * 0.01f, width * 0.008f), width * 0.009f, Hex(0xe8dcb4));
    area.Disc(moon - Vec2(width * 0.013f, width * 0.01f), width * 0.006f, Hex(0xe8dcb4));
}

/// Rocks that hang and stand one behind the other, with light from crystals and from a gap above.
void DrawCave(PictureArea& area, const Scene& cave, float horizon, float top, float turned, float time) {
    constexpr int layers = 3;
    const float width = area.place.width, roof = horizon + top;
    area.Glow({area.place.x + width * 0.5f, horizon + top * 0.2f}, Vec2(width * 0.7f, top * 0.9f),
              engine::Faded(cave.shine, 0.5f));
    for (int layer = 0; layer < layers; ++layer) {
        const float near = static_cast<float>(layer), from = turned * (0.5f + 0.25f * near) / width;
        const Color stone = engine::Lerp(engine::Vec4(cave.sky.low), engine::Vec4(cave.hills), 0.3f + 0.35f * near);
        const auto teeth = [&](float part, float number) {
            const float at = (part + from) * (7 + 2 * near) + number + near * 1.7f;
            return 0.35f + 0.2f * std::sin(at) + 0.45f * std::pow(std::abs(std::sin(at * 1.9f + 0.6f)), 6.0f);
        };
        DrawRidge<72>(area, roof, {Lighter(stone, 0.1f), Lighter(stone, -0.35f)},
                      [&](float part) { return -top * (0.62f - 0.14f * near) * teeth(part, 2); });
        DrawRidge<72>(area, horizon - 1, {Lighter(stone, -0.25f), Lighter(stone, 0.12f)},
                      [&](float part) { return top * (0.5f - 0.13f * near) * teeth(part, 0); });
        for (int i = 0; i < 3; ++i) {
            const int number = layer * 3 + i;
            const float across = std::fmod(Chance(number) - from + 9, 1.0f), size = width * (0.007f + 0.003f * near);
            const Vec2 foot(area.place.x + across * width, horizon + top * (0.16f - 0.05f * near));
            area.Glow(foot + Vec2(0, size), Vec2(7 * size),
                      engine::Faded(cave.shine, 0.5f + 0.1f * std::sin(time * 1.3f + static_cast<float>(number))));
            for (const float lean : {-0.7f, 0.0f, 0.8f}) {
                const float high = size * (lean == 0 ? 4.0f : 2.6f);
                area.Polygon(std::array{foot + Vec2(lean - 0.5f, 0) * size, foot + Vec2(lean * 1.8f * size, high),
                                        foot + Vec2(lean + 0.5f, 0) * size},
                             {cave.shine, Lighter(cave.shine, 0.6f)});
            }
        }
    }
}

/// It strikes now and then, and lights up the sky for a moment.
void DrawLightning(PictureArea& area, float horizon, float top, float time) {
    constexpr float pause = 6.5f, length = 0.35f;
    const float since = std::fmod(time, pause);
    if (since > length) return;
    const int number = static_cast<int>(time / pause);
    const float left = 1 - since / length, width = area.place.width;
    area.Fill({area.place.x, horizon, width, top}, Color(0.75f, 0.8f, 1, 0.35f * left));
    Vec2 at(area.place.x + width * (0.2f + 0.6f * Chance(number)), horizon + top);
    for (int i = 1; i <= 7; ++i) {
        const Vec2 next(at.x + (Chance(number + i, 2) - 0.5f) * width * 0.09f, horizon + top * (1 - 0.13f * i));
        area.Limb(at, width * 0.009f * left, next, width * 0.006f * left, Color(1, 1, 0.92f, left));
        at = next;
    }
}

}  // namespace

void DrawSky(PictureArea& area, const Scene& land, engine::Tone sky, const Eye& eye, float horizon, float time) {
    const engine::Rect all = area.place;
    const float top = all.y + all.height - horizon;
    const Vec3 forward = eye.Forward();
    const float turned = std::atan2(forward.x, forward.z) * eye.focal;
    area.Fill({all.x, horizon, all.width, top}, sky);
    if (land.hasRoof) return DrawCave(area, land, horizon, top, turned, time);
    if (land.hasMoon) DrawMoonAndStars(area, horizon, top, time);
    if (land.sun.a > 0.6f) {  // so low that it's seen itself
        const Vec2 sun(all.x + all.width * 0.3f, horizon + std::min(top, all.width * 0.3f) * 0.55f);
        area.Glow(sun, Vec2(all.width * 0.34f), engine::Faded(land.sun, 0.8f));
        area.Disc(sun, all.width * 0.055f, Lighter({Vec3(land.sun), 1}, 0.6f));
    }
    DrawClouds(area, land.clouds, horizon, top, turned, time);
    if (land.hasLightning) DrawLightning(area, horizon, top, time);
    DrawHills(area, land, sky.low, horizon, top, turned);
}

void DrawSunlight(PictureArea& area, const Scene& land, float horizon) {
    const engine::Rect all = area.place;
    // It stands beyond the left edge. Drawn anew each time this would be the dearest part of the land.
    const Vec2 reach = glm::round(Vec2(all.width) * Vec2(0.8f, 0.3f));
    area.Keep(
        "sun", {all.x, std::round(horizon) - reach.y, reach.x, 2 * reach.y},
        [&](PictureArea& inside) {
            inside.Glow({inside.place.x, inside.place.y + reach.y}, reach, engine::White);
        },
        land.sun);
}

void DrawWeather(PictureArea& area, const Scene& land, const Eye& eye, Vec3 around, float time) {
    if (land.falls == Falling::Nothing) return;
    struct Kind {
        int count;
        float fall, drift, size;  // metres a second, and metres
        Color color, other;
    };
    constexpr float field = 13, high = 5, closest = 3.5f;
    const Kind kind = [&]() -> Kind {
        switch (land.falls) {
            case Falling::Rain: return {150, 13, -2.2f, 0.02f, Hex(0xd8ecff, 0.5f), Hex(0xffffff, 0.36f)};
            case Falling::Leaves: return {26, 0.7f, 0.9f, 0.055f, Hex(0xe08a34), Hex(0xc8502c)};
            case Falling::Petals: return {30, 0.5f, 0.7f, 0.045f, Hex(0xffc4dc), Hex(0xfff0f6)};
            case Falling::Fireflies: return {26, -0.1f, 0.12f, 0.16f, Hex(0xf4ff8a), Hex(0xa8ffb0)};
            case Falling::Embers: return {34, -0.8f, 0.3f, 0.07f, Hex(0xffa040), Hex(0xffe080)};
            default: return {30, -0.08f, 0.1f, 0.07f, engine::Faded(Lighter(land.shine, 0.5f), 0.8f), engine::White};
        }
    }();
    const bool glows =
        land.falls == Falling::Fireflies || land.falls == Falling::Embers || land.falls == Falling::Motes;
    constexpr float beforeAll = 1;
    area.AtDepth(beforeAll, [=, isRain = land.falls == Falling::Rain](PictureArea& all) {
        const auto within = [](float at, float from, float size) {
            const float part = std::fmod(at - from, size);
            return from + (part < 0 ? part + size : part);
        };
        for (int i = 0; i < kind.count; ++i) {
            const float own = static_cast<float>(i), sway = std::sin(time * 1.3f + own) * 0.4f;
            const Vec3 at(within(Chance(i) * field + kind.drift * time + sway, around.x - field / 2, field),
                          within(Chance(i, 2) * high - kind.fall * time, around.y, high),
                          within(Chance(i, 3) * field, around.z - field / 2, field));
            const Vec3 seen = eye.See(at);
            if (seen.z < closest) continue;
            const Vec2 place = eye.OnScreen(seen);
            const float scale = eye.focal / seen.z, size = kind.size * scale;
            const Color color = i % 3 == 0 ? kind.other : kind.color;
            if (isRain) {
                all.Limb(
                    place, 0.6f * size, place + Vec2(-kind.drift, kind.fall) * (0.045f * scale), 0.2f * size, color);
            } else if (glows) {
                const float shine = 0.55f + 0.45f * std::sin(time * 2.1f + own * 1.7f);
                all.Glow(place, Vec2(size * 2), engine::Faded(color, 0.7f * shine));
                all.Disc(place, std::max(size * 0.22f, 1.0f), engine::Faded(Lighter(color, 0.5f), shine));
            } else {
                all.Oval(place, Vec2(size, size * (0.3f + 0.35f * std::abs(std::sin(time * 2 + own)))), color,
                         own * 40 + time * 60);
            }
        }
    });
}

}  // namespace looks
