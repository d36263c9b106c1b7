#pragma once

#include <string_view>

#include "engine/Math.h"

class ActorBase;
namespace engine {
class PictureArea;
class SceneObject;
}

/// What a battle shows beside models and effects: whose side everybody is on, where blows land, and what the player's
/// aim and the map's events have to say. Names and HP stand on the plates of the interface.
struct BattlePicture {
    static constexpr engine::Color Pointing{1, 0.72f, 0.12f, 1};  // what shows the player his aim
    static constexpr engine::Color Danger{1, 0.2f, 0.12f, 1};     // what will hurt in a moment
    /// A meadow, where no map says how its ground looks.
    static void DrawGround(engine::PictureArea& area);
    static void DrawLine(engine::PictureArea& area, engine::Vec3 from, engine::Vec3 to, engine::Color color);
    /// Flat on the ground, or on what is as high.
    static void DrawRing(engine::PictureArea& area, engine::Vec3 middle, float radius, engine::Color color);
    /// Filled, with its edge.
    static void DrawZone(engine::PictureArea& area, engine::Vec3 middle, float radius, engine::Color color);
    /// From that far before it, the way it looks.
    static void DrawArrow(engine::PictureArea& area, const engine::SceneObject& from, float start, float length);
    /// A ring on the ground with a word in it.
    static void DrawPlace(engine::PictureArea& area, engine::Vec3 place, float radius, std::string_view word);
    static bool IsAboutToStrike(const ActorBase& actor);
    /// Under an actor's feet: friend or foe, and what its attack reaches.
    static void DrawActor(engine::PictureArea& area, const ActorBase& actor);
};
