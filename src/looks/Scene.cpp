#include "looks/Scene.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <stdexcept>
#include <string>
#include <tuple>
#include <unordered_map>
#include <utility>

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "engine/Clock.h"
#include "engine/ColorCode.h"
#include "engine/Log.h"
#include "engine/Look.h"
#include "engine/Media.h"
#include "looks/Data.h"
#include "looks/Sky.h"
#include "looks/Standing.h"

namespace looks {

static void DrawKept(engine::PictureArea& area, const Thing& thing, Color color, View view, bool hasShadow);

namespace {

using engine::PictureArea;

/// Of the place that was drawn last: what falls on all that stands there, and what lies between the eye and the far.
struct Air {
    Vec3 light{1, 1, 1};
    Color haze = engine::Clear;
    float fog = 0;
    const Scene* place = nullptr;
};
Air& AirNow() {
    static Air air;
    return air;
}
Color Lit(Color color) { return {Vec3(color) * AirNow().light, color.a}; }
engine::Tone Lit(engine::Tone tone) { return {Lit(tone.low), Lit(tone.high)}; }

bool& ShowsWeather() {
    static bool shows = true;
    return shows;
}

/// The same for a place whenever it's asked for.
std::uint32_t ChanceAt(int x, int z) {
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
        for (int column = x - cells; column <= x + cells; ++column) each(column, row, ChanceAt(column, row));
}

/// A patch of another green, whose edge nobody has drawn with a compass.
void DrawPatch(PictureArea& area, const Eye& eye, Vec3 at, float radius, std::uint32_t chance, engine::Tone tone) {
    std::array<Vec3, 16> edge;
    std::array<Vec2, 16> onScreen;
    bool isWhole = true;
    const float shape = static_cast<float>(chance % 628) / 100;
    for (std::size_t i = 0; i < edge.size(); ++i) {
        const float angle = static_cast<float>(i) * engine::FullCircle / static_cast<float>(edge.size()),
                    out = radius * (1 + 0.2f * std::sin(angle * 2 + shape) + 0.12f * std::sin(angle * 5 - shape * 3));
        edge[i] = at + Vec3(std::cos(angle) * 1.35f, 0, std::sin(angle)) * out;
        const Vec3 seen = eye.See(edge[i]);
        isWhole &= seen.z > eye.nearest;
        if (isWhole) onScreen[i] = eye.OnScreen(seen);
    }
    isWhole ? area.Blob(onScreen, tone) : eye.Face(area, edge, tone);
}

/// Short grass, by which the ground has a grain.
void DrawBlades(PictureArea& area, const Eye& eye, Vec3 seen, Color color, Color inLight) {
    constexpr float cell = 0.7f, reach = 10, high = 0.11f, leastPixels = 4, bare = -0.35f;
    if (color.a <= 0) return;
    EachCell(seen, cell, reach, [&](int x, int z, std::uint32_t chance) {
        const Vec3 at((static_cast<float>(x) + static_cast<float>(chance % 97) / 97) * cell, seen.y,
                      (static_cast<float>(z) + static_cast<float>(chance / 97 % 89) / 89) * cell);
        if (std::sin(at.x * 0.9f) + std::sin(at.z * 1.3f + at.x * 0.4f) < bare || !eye.Sees(at, high)) return;
        const Vec3 from = eye.See(at);
        const float size = high * (0.7f + static_cast<float>(chance / 8633 % 7) / 10) * eye.focal / from.z;
        if (size < leastPixels) return;
        const Vec2 foot = eye.OnScreen(from);
        const auto corner = [&](float aside, float up) { return foot + Vec2(aside, up) * size; };
        const std::array tuft{corner(-0.5f, 0),    corner(-0.75f, 0.7f), corner(-0.2f, 0.2f), corner(0.05f, 1),
                              corner(0.25f, 0.2f), corner(0.8f, 0.6f),   corner(0.5f, 0)};
        area.Polygon(tuft, chance / 13 % 3 == 0 ? inLight : color);
    });
}

/// Shadows of clouds, which the wind takes along.
void DrawCloudShadows(PictureArea& area, const Eye& eye, float ground, float time, float strength) {
    constexpr float field = 70, wind = 0.9f, nearest = 11, full = 22;
    constexpr int clouds = 5;
    const auto around = [](float at, float middle) { return middle + std::remainder(at - middle, field); };
    for (int i = 0; i < clouds; ++i) {
        const float number = static_cast<float>(i), radius = 3.2f + std::fmod(number * 1.7f, 2.0f);
        const Vec3 at(around(number * 26 + time * wind, eye.place.x), ground, around(number * 43, eye.place.z));
        const Eye::Oval oval = eye.SpotOnScreen(at, radius);
        const float part = std::clamp((eye.Depth(at) - nearest) / (full - nearest), 0.0f, 1.0f);
        if (oval.scale > 0 && part > 0)
            area.Glow(oval.middle, oval.radii * Vec2(2.2f, 1.2f), {0.02f, 0.16f, 0.2f, strength * part});
    }
}

/// Where one looks it is a little brighter, so that whoever fights there stands out.
void DrawPool(PictureArea& area, const Scene& land, const Eye& eye, Vec3 at) {
    const Vec3 seen = eye.See(at);
    if (seen.z < eye.nearest) return;
    const Vec2 reach = glm::round(Vec2(0.62f, 0.3f) * area.place.width), middle = glm::round(eye.OnScreen(seen));
    const bool isDark = land.hasRoof || land.hasMoon;
    area.Keep(
        "pool", {middle.x - reach.x, middle.y - reach.y, 2 * reach.x, 2 * reach.y},
        [&](PictureArea& inside) { inside.Glow(inside.place.Center(), reach, engine::White); },
        isDark ? Color(engine::Lerp(Vec3(land.shine), Vec3(1), 0.3f), 0.26f) : Color(1, 1, 0.8f, 0.2f));
}

/// One that says nothing of its light takes that of the world, as its ground does.
engine::Tone SkyOf(const Scene& land) { return land.light.a > 0 ? land.sky : Lit(land.sky); }

void DrawLand(PictureArea& area, const Scene& land, const Eye& eye, Vec3 middle, float time) {
    const engine::Rect all = area.place;
    const engine::Tone ground = Lit(land.ground);
    const Color spots = Lit(land.spots);
    const float horizon = std::min(eye.Horizon(), all.y + all.height);
    area.Fill({all.x, all.y, all.width, horizon - all.y}, ground);
    if (horizon < all.y + all.height) DrawSky(area, land, SkyOf(land), eye, horizon, time);
    const Vec3 seen = LookedAt(eye, middle.y);
    const auto placeIn = [&](int x, int z, float cell, std::uint32_t chance) {
        return Vec3((static_cast<float>(x) + static_cast<float>(chance % 97) / 97) * cell, middle.y,
                    (static_cast<float>(z) + static_cast<float>(chance / 97 % 89) / 89) * cell);
    };
    // Wide ones tell from afar how one walks, small ones from near.
    for (const auto& [cell, reach, strength] : {std::tuple(9.0f, 72.0f, 0.5f), std::tuple(3.0f, 18.0f, 0.4f)})
        EachCell(seen, cell, reach, [&](int x, int z, std::uint32_t chance) {
            const Vec3 at = placeIn(x, z, cell, chance);
            const float radius = cell * (0.2f + static_cast<float>(chance / 8633 % 16) / 70);
            if (chance / 7 % 5 > 2 || !eye.Sees(at, radius * 2)) return;
            const Color tint = chance / 21 % 2 != 0 ? spots : Lighter(ground.low, 0.16f);
            // As if it were half clear, but quicker to draw.
            const auto mixed = [&](float z) {
                const Vec3 seen = eye.See(at + Vec3(0, 0, z));
                const float high = seen.z > eye.nearest ? (eye.OnScreen(seen).y - all.y) / (horizon - all.y) : 0;
                const Vec3 under = engine::Lerp(Vec3(ground.low), Vec3(ground.high), std::clamp(high, 0.0f, 1.0f));
                return Color(engine::Lerp(under, Vec3(tint), strength), 1);
            };
            DrawPatch(area, eye, at, radius, chance, {mixed(-radius), mixed(radius)});
        });
    DrawBlades(area, eye, seen, Lit(land.blades), ground.high);
    DrawWays(area, eye, land.ways, middle, land.way);
    DrawCloudShadows(area, eye, middle.y, time, 0.42f * land.clouds.a);
    // Air lies between the eye and what is far.
    const float haze = (horizon - all.y) * engine::Lerp(0.3f, 0.8f, land.fog);
    const Vec3 air(SkyOf(land).low);
    area.Fill(
        {all.x, horizon - haze, all.width, haze}, {Color(air, 0), Color(air, engine::Lerp(0.55f, 0.95f, land.fog))});
    DrawSunlight(area, land, horizon);
    DrawPool(area, land, eye, seen);
    const auto draw = [&](const Thing& thing, View view, float now) {
        constexpr float far = 130;  // pixels of a metre, below which nobody sees that it's a picture
        if (view.scale < far) return DrawKept(area, thing, engine::Clear, view, false);
        view.light = AirNow().light;
        Figure figure(view);
        thing.draw(figure.Whole(), engine::Clear, now);
        figure.Draw(area);
    };
    if (!land.marks.empty())
        EachCell(seen, 7, 35, [&](int x, int z, std::uint32_t chance) {
            const Vec3 at = placeIn(x, z, 7, chance / 3);
            if (eye.Sees(at, 1.5f))
                draw(*land.marks[chance / 13 % land.marks.size()], eye.ViewOf(at, static_cast<float>(chance % 360)),
                     time);
        });
    if (!land.grows.empty())
        EachCell(seen, 1.6f, 16, [&](int x, int z, std::uint32_t chance) {
            const Vec3 at = placeIn(x, z, 1.6f, chance);
            const float drift = std::sin(at.x * 0.42f + std::sin(at.z * 0.3f)) * std::sin(at.z * 0.47f + 1);
            const bool isDrift = drift > 0.35f && land.grows.size() > 1;
            if ((!isDrift && chance / 11 % 3 != 0) || !eye.Sees(at, 0.4f)) return;
            const auto field =
                ChanceAt(static_cast<int>(std::floor(at.x / 7.5f)), static_cast<int>(std::floor(at.z / 6.7f)));
            const std::size_t kind = isDrift && chance % 4 != 0 ? 1 + field % (land.grows.size() - 1) : 0;
            View view = eye.ViewOf(at, static_cast<float>(chance % 360), 0.5f);
            view.scale *= 0.7f + static_cast<float>(chance / 7 % 8) / 10;
            draw(*land.grows[kind], view, time + static_cast<float>(x));
        });
    if (ShowsWeather()) DrawWeather(area, land, eye, seen, time);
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

static Falling FallingOf(const std::string& name) {
    static const std::map<std::string, Falling> known{
        {"", Falling::Nothing},      {"rain", Falling::Rain},           {"leaves", Falling::Leaves},
        {"petals", Falling::Petals}, {"fireflies", Falling::Fireflies}, {"motes", Falling::Motes},
        {"embers", Falling::Embers}};
    return known.at(name);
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
    scene.blades = look.ColorOf("blades", scene.blades);
    scene.light = look.ColorOf("light", scene.light);
    scene.sun = look.ColorOf("sun", engine::Faded(scene.sun, scene.clouds.a));
    scene.shine = look.ColorOf("shine", scene.shine);
    scene.fog = look.NumberOf("fog", scene.fog);
    scene.hasMoon = data.contains("moon");
    scene.hasRoof = data.contains("roof");
    scene.hasLightning = data.contains("lightning");
    scene.falls = FallingOf(look.TextOf("falls"));
    if (const auto size = data.value("size", std::vector<float>()); size.size() == 3)
        scene.size = {size[0], size[1], size[2]};
    for (const auto& [key, things] :
         {std::pair("grows", &scene.grows), std::pair("marks", &scene.marks), std::pair("beyond", &scene.beyond)})
        for (const auto& name : data.value(key, std::vector<std::string>())) things->push_back(Known(name));
    for (const auto& [thing, other] : data.value("instead", std::map<std::string, std::string>()))
        scene.instead[Known(thing)] = Known(other);
    if (const std::string edge = look.TextOf("edge"); !edge.empty()) scene.edge = Known(edge);
    scene.way = look.ColorOf("way", scene.way);
    for (const auto& way : data.value("ways", std::vector<std::vector<std::array<float, 2>>>()))
        for (scene.ways.emplace_back(); const auto& [x, z] : way) scene.ways.back().emplace_back(x, 0, z);
    for (const auto& one : data.value("things", nlohmann::json::array())) {
        const auto number = [&](std::size_t at, float usual) { return one.size() > at ? one[at].get<float>() : usual; };
        Placed placed{
            Known(one.at(0)), {number(1, 0), number(5, 0), number(2, 0)}, number(3, 180), number(6, 1), engine::Clear};
        if (one.size() > 4) engine::ParseColorCode(one[4].get<std::string>(), placed.color);
        scene.things.push_back(placed);
    }
    for (const auto& one : data.value("guests", nlohmann::json::array())) {
        Guest guest{{}, {one.at("at").at(0), 0, one.at("at").at(1)}, one.value("yaw", 180.0f)};
        Dress(guest.person, engine::Look::Of(one.dump()));
        guest.person.right.tool = Tool::Mug;
        scene.guests.push_back(guest);
    }
    return scene;
}

static std::string& Occasion() {
    static std::string now;
    return now;
}
void SetOccasion(std::string name) { Occasion() = std::move(name); }
void ShowWeather(bool isShown) { ShowsWeather() = isShown; }

/// What a place says of that occasion goes before what it says of itself.
static const engine::Look& AtOccasion(const engine::Look& look) {
    const auto hours = look.Data().find("hours");
    if (hours == look.Data().end() || !hours->contains(Occasion())) return look;
    nlohmann::json data = look.Data();
    data.update(hours->at(Occasion()));
    return engine::Look::Of(data.dump());
}

const Scene& SceneOf(const engine::Look& look) {
    static std::map<std::pair<const engine::Look*, std::string>, Scene> read;
    const auto [known, isNew] = read.try_emplace({&look, Occasion()});
    if (isNew && look.Data().is_object())
        engine::Guard("look of a place", [&] { known->second = ReadScene(AtOccasion(look)); });
    return known->second;
}

const Thing* Here(const Thing* thing) {
    const Scene* place = AirNow().place;
    if (!place) return thing;
    const auto found = place->instead.find(thing);
    return found == place->instead.end() ? thing : found->second;
}

Vec3 LightOnActors() { return engine::Lerp(Vec3(1), AirNow().light, 0.35f); }

void DrawGround(PictureArea& area, const Scene& scene, const Eye& eye, Vec3 middle, float time) {
    const Color light = scene.light.a > 0 ? scene.light : engine::AmbientLight::Get().color;
    AirNow() = {Vec3(light), scene.isRoom ? engine::Clear : scene.sky.low, scene.fog, &scene};
    if (scene.isRoom) DrawRoom(area, scene, eye, middle);
    else DrawLand(area, scene, eye, middle, time);
    for (Placed thing : scene.things) {
        thing.place += middle;
        if (thing.thing->liesFlat && eye.Depth(thing.place) > eye.nearest + 1) DrawThing(area, thing, eye, time);
    }
}

/// Smooth through the points.
static std::vector<Vec3> Trodden(std::span<const Vec3> points, Vec3 middle) {
    constexpr float step = 0.8f;
    std::vector<Vec3> way;
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        const Vec3 b = points[i], c = points[i + 1], a = i > 0 ? points[i - 1] : b,
                   d = i + 2 < points.size() ? points[i + 2] : c;
        const int steps = std::max(static_cast<int>(engine::Distance(b, c) / step), 1);
        for (int k = 0; k < steps; ++k) {
            const float t = static_cast<float>(k) / static_cast<float>(steps), t2 = t * t, t3 = t2 * t;
            way.push_back(middle + 0.5f * (2.0f * b + (c - a) * t + (2.0f * a - 5.0f * b + 4.0f * c - d) * t2 +
                                           (3.0f * b - a - 3.0f * c + d) * t3));
        }
    }
    way.push_back(middle + points.back());
    return way;
}

void DrawWays(PictureArea& area, const Eye& eye, std::span<const std::vector<Vec3>> ways, Vec3 middle, Color color) {
    constexpr float half = 1.35f, farthest = 90;
    constexpr std::size_t most = 24;  // pieces that are drawn as one
    if (color.a <= 0) return;
    color = Lit(color);
    std::vector<std::vector<Vec3>> trodden;
    for (const auto& points : ways)
        if (points.size() > 1) trodden.push_back(Trodden(points, middle));
    // The edges of all go first, or one would lie across another where they meet.
    for (const auto& [wider, tone] :
         {std::pair(0.28f, Lighter(color, -0.2f)), std::pair(0.0f, color), std::pair(-0.6f, Lighter(color, 0.14f))})
        for (const std::vector<Vec3>& way : trodden) {
            const auto side = [&, wider = wider](std::size_t i, float to) {
                const Vec3 along = way[std::min(i + 1, way.size() - 1)] - way[i > 0 ? i - 1 : 0];
                // Towards its round ends it becomes as wide as they are.
                const float inside = static_cast<float>(std::min({i, way.size() - 1 - i, std::size_t{4}})) / 4;
                const float rough = 0.16f * inside * std::sin(way[i].x * 1.1f + way[i].z * 0.8f + to);
                return way[i] + engine::Normalize(Vec3(along.z, 0, -along.x)) * (to * (half + wider + rough));
            };
            for (const Vec3 end : {way.front(), way.back()}) eye.Spot(area, end, Vec2(half + wider), tone);
            for (std::size_t from = 0; from + 1 < way.size(); from += most) {
                const std::size_t to = std::min(from + most, way.size() - 1);
                if (eye.Depth(way[from]) < eye.nearest && eye.Depth(way[to]) < eye.nearest) continue;
                if (std::min(eye.Depth(way[from]), eye.Depth(way[to])) > farthest) continue;
                std::vector<Vec3> edge;
                for (std::size_t i = from; i <= to; ++i) edge.push_back(side(i, -1));
                for (std::size_t i = to + 1; i-- > from;) edge.push_back(side(i, 1));
                eye.Face(area, edge, tone);
            }
        }
}

/// From afar the shadows of a hedge would be one black line.
static void DrawShadowOf(PictureArea& area, View view, const engine::Rect& box) {
    constexpr float full = 14, none = 30;
    view.alpha *= std::clamp((none - view.distance) / (none - full), 0.0f, 1.0f);
    if (view.alpha > 0) DrawShadow(area, view, 0.38f * box.width / view.scale);
}

/// As the hero walks, all around him changes; but all that is drawn anew at once would hold up the frame.
static bool HasTurn() {
    constexpr int most = 3;
    static std::uint64_t frame = 0;
    static int drawn = 0;
    if (const std::uint64_t now = engine::Clock::Get().FrameCount(); std::exchange(frame, now) != now) drawn = 0;
    return drawn++ < most;
}

/// In a few steps, so that a picture serves for a while.
static Color HazeAt(float distance) {
    constexpr float step = 10, most = 5;
    const Air& air = AirNow();
    const float clear = engine::Lerp(18.0f, 8.0f, air.fog), thick = engine::Lerp(0.07f, 0.16f, air.fog),
                part = std::clamp(std::round((distance - clear) / step), 0.0f, most) * thick;
    return air.haze.a > 0 && part > 0 ? Color(Vec3(air.haze), part) : engine::Clear;
}

/// How one of several trees or stones differs from the others.
struct Growth {
    int form = 0;
    float lean = 0;
    Vec3 size{1, 1, 1}, shade{1, 1, 1};
};
static Growth GrowthOf(std::uint32_t own) {
    static constexpr Growth forms[] = {
        {0, 0, {1, 1, 1}},
        {1, 3, {0.84f, 1.18f, 0.84f}},
        {2, -2, {1.16f, 0.9f, 1.16f}},
        {3, -4, {0.92f, 1.04f, 0.92f}},
        {4, 2, {0.8f, 0.8f, 0.8f}}};
    static constexpr Vec3 shades[] = {{1, 1, 1}, {0.9f, 0.94f, 0.96f}, {1, 0.95f, 0.82f}, {0.86f, 0.92f, 0.86f}};
    Growth growth = forms[own % std::size(forms)];
    growth.shade = shades[own / std::size(forms) % std::size(shades)];
    return growth;
}

/// What doesn't live is a picture that is made anew when it is seen in another way: at the slightest turn of a room's
/// furniture, at greater ones of what grows around a fight.
static void DrawKept(PictureArea& area, const Thing& thing, Color color, View view, bool hasShadow) {
    const bool isRough = thing.kept != Thing::Kept::Exactly;
    const Growth growth = thing.kept == Thing::Kept::Grown ? GrowthOf(view.own) : Growth();
    const float turn = isRough ? 15.0f : 1.0f, tilt = isRough ? 4.0f : 1.0f, sizes = isRough ? 0.03f : 0.006f;
    const auto step = [](float value, float by) { return std::round(value / by); };
    const float yaw = step(std::fmod(view.yaw + 720, 360.0f), turn), pitch = step(view.pitch, tilt);
    float size = step(std::log(view.scale), sizes);
    view.tint = HazeAt(view.distance);
    const auto keyOf = [&](float sized) {
        const auto number = [](Color of) {
            std::uint32_t packed = 0;
            for (int i = 0; i < 4; ++i) packed = packed << 8 | static_cast<std::uint32_t>(engine::ToInt(of[i] * 255));
            return packed;
        };
        return fmt::format(
            "{}{} {} {} {} {} {}", thing.name, growth.form, yaw, pitch, sized, number(color), number(view.tint));
    };
    static std::unordered_map<std::string, engine::Rect> boxes;  // about the feet
    std::string key = keyOf(size);
    if (isRough && !boxes.contains(key) && !HasTurn())
        for (const float before : {size - 1, size + 1})
            if (std::string last = keyOf(before); boxes.contains(last)) {
                key = std::move(last);
                size = before;
                break;
            }
    view.yaw = yaw * turn;
    view.pitch = pitch * tilt;
    view.scale = std::exp(size * sizes);
    const Vec2 feet = std::exchange(view.feet, {0, 0});
    const auto draw = [&](const auto& use) {
        Figure figure(view);
        thing.draw(figure.Whole().At({0, 0, 0}, {0, 0, growth.lean}, growth.size), color, 0);
        return use(figure);
    };
    constexpr std::size_t most = 4000;
    if (boxes.size() > most) boxes.clear();
    auto box = boxes.find(key);
    if (box == boxes.end()) box = boxes.emplace(key, draw([](const Figure& figure) { return figure.Box(); })).first;
    const engine::Rect at{std::round(feet.x + box->second.x), std::round(feet.y + box->second.y),
                          std::ceil(box->second.width), std::ceil(box->second.height)};
    view.feet = {at.x - box->second.x, at.y - box->second.y};
    if (hasShadow) DrawShadowOf(area, view, at);
    view.light = Vec3(1);
    const Color light(AirNow().light * growth.shade, std::exchange(view.alpha, 1.0f));
    area.Keep(
        key, at, [&](PictureArea& inside) { draw([&](Figure& figure) { figure.Draw(inside); }); }, light);
}

void DrawThing(PictureArea& area, const Thing& thing, Color color, View view, float time, bool hasShadow, float open) {
    // What is half clear is one picture, too, or its parts would show through each other.
    if (thing.kept != Thing::Kept::Never || (view.alpha < 1 && open <= 0))
        return DrawKept(area, thing, color, view, hasShadow);
    view.light = AirNow().light;
    Figure figure(view);
    if (open > 0 && thing.drawOpen) thing.drawOpen(figure.Whole(), color, time, open);
    else thing.draw(figure.Whole(), color, time);
    if (hasShadow) DrawShadowOf(area, view, figure.Box());
    figure.Draw(area);
}

void DrawThing(PictureArea& area, const Placed& thing, const Eye& eye, float time) {
    const bool hasShadow = !thing.thing->liesFlat && thing.place.y < 0.1f;  // others hang on a wall
    View view = eye.ViewOf(thing.place, thing.yaw);
    view.scale *= thing.size;
    DrawThing(area, *thing.thing, thing.color, view, time, hasShadow);
}

/// He takes a sip now and then.
static void DrawGuest(PictureArea& area, const Guest& guest, const View& view, float time) {
    const float sip = std::max(std::sin(time * 0.7f) * 4 - 3, 0.0f);
    Pose pose = PoseOf(0, 0, Grip::Empty, time);
    pose.rightHand = {0.2f, 0.62f + 0.3f * sip, 0.24f};
    pose.rightHeld = {-30 * sip, 0, 0};
    DrawShadow(area, view, 0.36f);
    Figure figure(view);
    Draw(figure.Whole(), guest.person, pose, time);
    figure.Draw(area);
}

void DrawThings(PictureArea& area, const Scene& scene, const Eye& eye, Vec3 middle, float time) {
    for (const Guest& guest : scene.guests) {
        const Vec3 place = middle + guest.place;
        const float depth = eye.Depth(place), own = time + 10 * guest.place.x;
        if (depth > eye.nearest + 1)
            area.AtDepth(depth, [&guest, view = eye.ViewOf(place, guest.yaw, 0.6f), own](PictureArea& all) {
                DrawGuest(all, guest, view, own);
            });
    }
    for (Placed thing : scene.things) {
        thing.place += middle;
        const float depth = eye.Depth(thing.place);
        if (thing.thing->liesFlat || depth < eye.nearest + 1) continue;
        area.AtDepth(depth, [thing, eye, time](PictureArea& all) { DrawThing(all, thing, eye, time); });
    }
}

}  // namespace looks
