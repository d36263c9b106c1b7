#include "looks/Scene.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <utility>

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "engine/ColorCode.h"
#include "engine/Log.h"
#include "engine/Look.h"
#include "looks/Standing.h"

namespace looks {
namespace {

using engine::PictureArea;

/// The same for a place whenever it's asked for.
std::uint32_t Chance(int x, int z) {
    std::uint32_t mixed = static_cast<std::uint32_t>(x) * 73856093u ^ static_cast<std::uint32_t>(z) * 19349663u;
    mixed = (mixed ^ mixed >> 13) * 1274126177u;
    return mixed ^ mixed >> 16;
}

/// Where it looks at the ground, or as far as there is something to see.
Vec3 LookedAt(const Eye& eye, float ground) {
    const Vec3 forward = eye.Forward();
    const float way = forward.y < -0.05f ? std::min((ground - eye.place.y) / forward.y, 14.0f) : 14.0f;
    return {eye.place.x + forward.x * way, ground, eye.place.z + forward.z * way};
}

template <class Each>
void EachCell(Vec3 around, float cell, float reach, Each&& each) {
    const int x = static_cast<int>(std::floor(around.x / cell)), z = static_cast<int>(std::floor(around.z / cell)),
              cells = static_cast<int>(reach / cell);
    for (int row = z + cells; row >= z - cells; --row)
        for (int column = x - cells; column <= x + cells; ++column) each(column, row, Chance(column, row));
}

void DrawLand(PictureArea& area, const Scene& land, const Eye& eye, Vec3 middle, float time) {
    const engine::Rect all = area.place;
    const float horizon = std::min(eye.Horizon(), all.y + all.height);
    if (horizon < all.y + all.height) {
        const float top = all.y + all.height - horizon;
        area.Fill({all.x, horizon, all.width, top}, land.sky);
        const Vec3 forward = eye.Forward();
        const float turned = std::atan2(forward.x, forward.z) * eye.focal;
        for (int i = 0; i < 4; ++i) {
            const float x = std::fmod(static_cast<float>(i) * 310 + time * 6 - turned * 0.6f + 90000, all.width + 400) -
                            200,
                        y = horizon + top * (0.5f + 0.12f * static_cast<float>(i % 3));
            for (int puff = -1; puff <= 1; ++puff)
                area.Oval({all.x + x + static_cast<float>(puff) * 46, y + (puff == 0 ? 14.0f : 0.0f)},
                          {52, puff == 0 ? 30.0f : 20.0f}, land.clouds);
        }
        for (const int row : {1, 0})
            for (int i = -1; i < 6; ++i) {
                const float width = all.width * (0.3f - 0.06f * static_cast<float>(row)),
                            shift = std::fmod(turned * 0.8f, width * 2);
                area.Oval(
                    {all.x + static_cast<float>(i) * width + static_cast<float>(row) * width / 2 - shift, horizon},
                    {width * 0.8f, width * (0.3f + 0.16f * static_cast<float>((i + 7 + row) % 3))},
                    Lighter(land.hills, row == 1 ? 0.35f : 0.0f));
            }
    }
    area.Fill({all.x, all.y, all.width, horizon - all.y}, land.ground);
    const Vec3 seen = LookedAt(eye, middle.y);
    EachCell(seen, 4, 26, [&](int x, int z, std::uint32_t chance) {
        const Vec3 at(static_cast<float>(x) * 4 + static_cast<float>(chance % 30) / 10, middle.y,
                      static_cast<float>(z) * 4 + static_cast<float>(chance / 30 % 30) / 10);
        const float wide = 0.7f + static_cast<float>(chance / 900 % 16) / 10;
        if (chance / 7 % 3 != 0 || !eye.Sees(at, wide)) return;
        const Color tint = chance / 21 % 3 != 0 ? land.spots : Lighter(land.ground.high, 0.25f);
        eye.Spot(area, at, {wide * 1.5f, wide}, Color(Vec3(tint), 0.35f));
    });
    if (!land.marks.empty())
        EachCell(seen, 9, 27, [&](int x, int z, std::uint32_t chance) {
            const Vec3 at(static_cast<float>(x) * 9 + static_cast<float>(chance % 60) / 10, middle.y,
                          static_cast<float>(z) * 9 + static_cast<float>(chance / 60 % 60) / 10);
            if (!eye.Sees(at, 1.5f)) return;
            Figure figure(eye.ViewOf(at, static_cast<float>(chance % 360)));
            land.marks[chance / 13 % land.marks.size()]->draw(figure.Whole(), engine::Clear, time);
            figure.Draw(area);
        });
    if (land.grows.empty()) return;
    EachCell(seen, 1.6f, 16, [&](int x, int z, std::uint32_t chance) {
        const Vec3 at(static_cast<float>(x) * 1.6f + static_cast<float>(chance % 15) / 10, middle.y,
                      static_cast<float>(z) * 1.6f + static_cast<float>(chance / 15 % 15) / 10);
        if (chance / 11 % 2 != 0 || !eye.Sees(at, 0.4f)) return;
        Figure figure(eye.ViewOf(at, static_cast<float>(chance % 360), 0.5f));
        // The first of them grows most.
        const std::size_t kind = chance / 97 % 3 != 0 ? 0 : chance / 311 % land.grows.size();
        land.grows[kind]->draw(figure.Whole(), engine::Clear, time + static_cast<float>(x));
        figure.Draw(area);
    });
}

void DrawRoom(PictureArea& area, const Scene& room, const Eye& eye, Vec3 middle) {
    const Vec3 half = room.size / 2.0f;
    const float left = middle.x - half.x, right = middle.x + half.x, back = middle.z + half.z,
                front = middle.z - half.z - 8, top = middle.y + room.size.y, low = middle.y;
    area.Fill(area.place, Lighter(room.panel, -0.5f));
    // Boards run away from the viewer.
    constexpr float board = 0.6f;
    for (float x = left; x < right; x += board) {
        const bool isOdd = static_cast<int>((x - left) / board + 0.5f) % 2 != 0;
        const float end = std::min(x + board, right);
        eye.Face(
            area, {{x, low, front}, {x, low, back}, {end, low, back}, {end, low, front}},
            isOdd ? room.ground : engine::Tone(Lighter(room.ground.low, -0.07f), Lighter(room.ground.high, -0.07f)));
    }
    const auto wall = [&](Vec3 from, Vec3 to, float shade) {
        const Vec3 up(0, 1, 0);
        const auto band = [&](float start, float end, engine::Tone tone) {
            eye.Face(area, {from + up * start, from + up * end, to + up * end, to + up * start},
                     {Lighter(tone.low, shade), Lighter(tone.high, shade)});
        };
        band(0, top - low, room.wall);
        band(0, 1.1f, {Lighter(room.panel, -0.12f), room.panel});
        band(1.1f, 1.22f, Lighter(room.panel, 0.25f));
        band(top - low - 0.35f, top - low, room.panel);
    };
    wall({left, low, front}, {left, low, back}, -0.1f);
    wall({right, low, front}, {right, low, back}, -0.1f);
    wall({left, low, back}, {right, low, back}, 0);
    eye.Face(area, {{left, top, front}, {left, top, back}, {right, top, back}, {right, top, front}},
             Lighter(room.panel, -0.25f));
    for (const float x : {left + 0.1f, middle.x - half.x / 3, middle.x + half.x / 3, right - 0.1f})
        eye.Face(area,
                 {{x - 0.12f, low + 1.2f, back - 0.02f},
                  {x - 0.12f, top, back - 0.02f},
                  {x + 0.12f, top, back - 0.02f},
                  {x + 0.12f, low + 1.2f, back - 0.02f}},
                 room.panel);
    eye.Face(area,
             {{left, low + 0.01f, back - 0.5f},
              {left, low + 0.01f, back},
              {right, low + 0.01f, back},
              {right, low + 0.01f, back - 0.5f}},
             Color(0, 0, 0, 0.14f));
}

}  // namespace

// --- as the data have it

static engine::Tone ToneOf(const nlohmann::json& data, const char* key, engine::Tone usual) {
    const auto found = data.find(key);
    if (found == data.end()) return usual;
    const auto read = [](const nlohmann::json& text) {
        Color color = engine::White;
        engine::ParseColorCode(text.get<std::string>(), color);
        return color;
    };
    return found->is_array() ? engine::Tone(read(found->at(0)), read(found->at(1))) : engine::Tone(read(*found));
}

static const Thing* Known(const std::string& name) {
    if (const Thing* thing = FindThing(name)) return thing;
    throw std::runtime_error("nobody can draw a thing called " + name);
}

static Scene ReadScene(const engine::Look& look) {
    Scene scene;
    const nlohmann::json& data = look.Data();
    scene.isRoom = data.contains("wall");
    scene.sky = ToneOf(data, "sky", scene.sky);
    scene.ground = ToneOf(data, "ground", scene.ground);
    scene.wall = ToneOf(data, "wall", scene.wall);
    scene.clouds = look.ColorOf("clouds", scene.clouds);
    scene.spots = look.ColorOf("spots", scene.spots);
    scene.hills = look.ColorOf("hills", scene.hills);
    scene.panel = look.ColorOf("panel", scene.panel);
    if (const auto size = data.value("size", std::vector<float>()); size.size() == 3)
        scene.size = {size[0], size[1], size[2]};
    for (const auto& [key, things] :
         {std::pair("grows", &scene.grows), std::pair("marks", &scene.marks), std::pair("beyond", &scene.beyond)})
        for (const auto& name : data.value(key, std::vector<std::string>())) things->push_back(Known(name));
    if (const std::string edge = look.TextOf("edge"); !edge.empty()) scene.edge = Known(edge);
    scene.way = look.ColorOf("way", scene.way);
    for (const auto& one : data.value("things", nlohmann::json::array())) {
        const auto number = [&](std::size_t at, float usual) { return one.size() > at ? one[at].get<float>() : usual; };
        Placed placed{
            Known(one.at(0)), {number(1, 0), number(5, 0), number(2, 0)}, number(3, 180), number(6, 1), engine::Clear};
        if (one.size() > 4) engine::ParseColorCode(one[4].get<std::string>(), placed.color);
        scene.things.push_back(placed);
    }
    return scene;
}

const Scene& SceneOf(const engine::Look& look) {
    static std::map<const engine::Look*, Scene> read;
    const auto [known, isNew] = read.try_emplace(&look);
    if (isNew && look.Data().is_object()) engine::Guard("look of a place", [&] { known->second = ReadScene(look); });
    return known->second;
}

void DrawGround(PictureArea& area, const Scene& scene, const Eye& eye, Vec3 middle, float time) {
    if (scene.isRoom) DrawRoom(area, scene, eye, middle);
    else DrawLand(area, scene, eye, middle, time);
    for (Placed thing : scene.things) {
        thing.place += middle;
        if (thing.thing->liesFlat && eye.Depth(thing.place) > eye.nearest + 1) DrawThing(area, thing, eye, time);
    }
}

static void DrawShadowOf(PictureArea& area, const View& view, const engine::Rect& box) {
    DrawShadow(area, view, 0.38f * box.width / view.scale);
}

/// What doesn't live is a picture that is made anew when it is seen in another way: at the slightest turn of a room's
/// furniture, at greater ones of what grows around a fight.
static void DrawKept(PictureArea& area, const Thing& thing, Color color, View view, bool hasShadow) {
    const bool isRough = thing.kept == Thing::Kept::Roughly;
    const float turn = isRough ? 15.0f : 1.0f, tilt = isRough ? 4.0f : 1.0f, growth = isRough ? 0.03f : 0.006f;
    const auto step = [](float value, float by) { return std::round(value / by); };
    const float yaw = step(std::fmod(view.yaw + 720, 360.0f), turn), pitch = step(view.pitch, tilt),
                size = step(std::log(view.scale), growth);
    view.yaw = yaw * turn;
    view.pitch = pitch * tilt;
    view.scale = std::exp(size * growth);
    const std::string key = fmt::format("{} {} {} {} {}", thing.name, yaw, pitch, size,
                                        engine::ToInt(color.r * 255) << 16 | engine::ToInt(color.g * 255) << 8 |
                                            engine::ToInt(color.b * 255 * color.a));
    const Vec2 feet = std::exchange(view.feet, {0, 0});
    const auto draw = [&](const auto& use) {
        Figure figure(view);
        thing.draw(figure.Whole(), color, 0);
        return use(figure);
    };
    static std::unordered_map<std::string, engine::Rect> boxes;  // about the feet
    constexpr std::size_t most = 4000;
    if (boxes.size() > most) boxes.clear();
    auto box = boxes.find(key);
    if (box == boxes.end()) box = boxes.emplace(key, draw([](const Figure& figure) { return figure.Box(); })).first;
    const engine::Rect at{std::round(feet.x + box->second.x), std::round(feet.y + box->second.y),
                          std::ceil(box->second.width), std::ceil(box->second.height)};
    view.feet = {at.x - box->second.x, at.y - box->second.y};
    if (hasShadow) DrawShadowOf(area, view, at);
    area.Keep(key, at, [&](PictureArea& inside) { draw([&](Figure& figure) { figure.Draw(inside); }); });
}

void DrawThing(PictureArea& area, const Placed& thing, const Eye& eye, float time) {
    const bool hasShadow = !thing.thing->liesFlat && thing.place.y < 0.1f;  // others hang on a wall
    View view = eye.ViewOf(thing.place, thing.yaw);
    view.scale *= thing.size;
    if (thing.thing->kept != Thing::Kept::Never) return DrawKept(area, *thing.thing, thing.color, view, hasShadow);
    Figure figure(view);
    thing.thing->draw(figure.Whole(), thing.color, time);
    if (hasShadow) DrawShadowOf(area, view, figure.Box());
    figure.Draw(area);
}

void DrawThings(PictureArea& area, const Scene& scene, const Eye& eye, Vec3 middle, float time) {
    for (Placed thing : scene.things) {
        thing.place += middle;
        const float depth = eye.Depth(thing.place);
        if (thing.thing->liesFlat || depth < eye.nearest + 1) continue;
        area.AtDepth(depth, [thing, eye, time](PictureArea& all) { DrawThing(all, thing, eye, time); });
    }
}

}  // namespace looks
