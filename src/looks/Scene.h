#pragma once
// Places, as the data of a scene describe them:
//   {"kind": "scene", "sky": ["#cfefff", "#7cc4f0"], "ground": ["#8cc65a", "#b6dc84"], "spots": "#7cb84c", "hills":
//   "#6aa8a0", "clouds": "#ffffffc0",
//    "blades": "#5c9c38", "grows": ["grass", "flower"], "marks": ["slabs"], "edge": "hedge", "beyond": ["tree",
//    "pine"], "way": "#d8b884", "ways": [[[0, -20], [3, -10], [0, 0]]], "things": [["tree", -4, 6], ["house", 5, 12,
//    200, "#c8603a"]]}
//   {"kind": "scene", "size": [9, 5, 9], "wall": ["#e8cfa2", "#f6e6c4"], "ground": "#b98850", "panel": "#8a5a34",
//   "things": [...]}
// "instead": {"tree": "willow"} has other things stand where the map has some.
// "hours" says what is otherwise there on an occasion, such as "quest 10200" or "world 3": {"world 3": {"light":
//   "#7a90d0", "moon": true, "falls": "fireflies"}}. "light" falls on ground and things, "sun" is seen low in the sky,
//   "roof" makes it a cave with crystals that "shine", "fog" runs from 0 to 1.
// "guests": [{"at": [-2.5, 3], "yaw": 150, "hair": "bob", ...}] stand there with a mug, dressed as looks/Data.h tells.
// A thing is its name, its place to the right and ahead in metres, where it turns to (180: to the viewer), and its
// colour; a sixth number lifts it from the ground, a seventh stretches it.

#include <map>
#include <string>

#include "looks/Eye.h"
#include "looks/Person.h"
#include "looks/Things.h"

namespace engine {
class Look;
}

namespace looks {

struct Placed {
    const Thing* thing;
    Vec3 place;
    float yaw, size;
    Color color;
};

struct Guest {
    Person person;
    Vec3 place;
    float yaw;
};

/// What is in the air.
enum class Falling { Nothing, Rain, Leaves, Petals, Fireflies, Motes, Embers };

struct Scene {
    bool isRoom = false;
    engine::Tone sky{Hex(0xd6f2ff), Hex(0x78c2f0)}, ground{Hex(0xa8d878), Hex(0x7fbf4e)},
        wall{Hex(0xe6cc9c), Hex(0xf8ead0)};
    Color clouds{1, 1, 1, 0.75f}, spots = Hex(0x74b446), hills = Hex(0x7ab8a0), panel = Hex(0x8a5a34);
    Color blades = engine::Clear;  // of short grass all over the ground
    Color light = engine::Clear;   // none: that of the world
    Color sun = Hex(0xffed9e, 0.55f), shine = Hex(0x6ae0e8);
    float fog = 0;
    bool hasMoon = false, hasRoof = false, hasLightning = false;
    Falling falls = Falling::Nothing;
    Vec3 size{9, 5, 9};  // of a room, whose middle is at 0
    // Small things all over the ground, which nobody minds walking through: the first everywhere, the others in drifts.
    std::vector<const Thing*> grows;
    std::map<const Thing*, const Thing*> instead;  // what stands here for what the map has
    std::vector<const Thing*> marks;               // larger ones here and there, by which one sees oneself walk
    std::vector<Placed> things;
    std::vector<Guest> guests;
    // Of a map, whose own data say where its walls and exits are:
    const Thing* edge = nullptr;          // what its walls are made of
    std::vector<const Thing*> beyond;     // what grows behind them
    Color way = engine::Clear;            // of its paths
    std::vector<std::vector<Vec3>> ways;  // those that lead to no exit
};

/// Places have hours and weather of their own for it; none: as they usually are.
void SetOccasion(std::string name);
/// Whether one sees what drifts through the air, from now on.
void ShowWeather(bool isShown);
/// Read once, and kept.
const Scene& SceneOf(const engine::Look& look);
/// What stands for it in the place that was drawn last: a marsh has other trees than a meadow.
const Thing* Here(const Thing* thing);
/// Of the place that was drawn last. Whoever fights there stays bright enough to be seen at a glance.
Vec3 LightOnActors();
/// Sky, ground or walls, and what grows there. Things that stand there ask the scene, so it must live on.
void DrawGround(engine::PictureArea& area, const Scene& scene, const Eye& eye, Vec3 middle, float time);
/// What stands about, each at its depth.
void DrawThings(engine::PictureArea& area, const Scene& scene, const Eye& eye, Vec3 middle, float time);
/// Trodden earth, each from point to point.
void DrawWays(engine::PictureArea& area, const Eye& eye, std::span<const std::vector<Vec3>> ways, Vec3 middle,
              Color color);
/// `open` is how far its lid is, from 0 to 1.
void DrawThing(engine::PictureArea& area, const Thing& thing, Color color, View view, float time, bool hasShadow,
               float open = 0);
void DrawThing(engine::PictureArea& area, const Placed& thing, const Eye& eye, float time);

}  // namespace looks
