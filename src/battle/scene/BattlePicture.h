#pragma once

#include <string_view>

#include "engine/Math.h"

class ActorBase;
namespace engine {
class PictureArea;
class SceneObject;
}

/// How a battle shows itself where nobody draws art: as its camera sees it, with a grid for ground and a figure for
/// each actor. Names and HP stand on the plates of the interface.
struct BattlePicture {
    /// What a material says of a model: its texture, which is a colour here, and of one that fades how much is left.
    static constexpr const char *MainTexture = "_MainTex", *FadingMaterial = "KX/Character/StandardTransparent",
                                *Transparency = "_Transparency";
    static constexpr engine::Color Pointing{0.95f, 0.5f, 0.1f, 1};  // what shows the player his aim
    static void DrawGround(engine::PictureArea& area);
    static void DrawLine(engine::PictureArea& area, engine::Vec3 from, engine::Vec3 to, engine::Color color);
    /// Flat on the ground, or on what is as high.
    static void DrawRing(engine::PictureArea& area, engine::Vec3 middle, float radius, engine::Color color);
    /// From that far before it, the way it looks.
    static void DrawArrow(engine::PictureArea& area, const engine::SceneObject& from, float start, float length);
    /// A ring on the ground with a word in it.
    static void DrawPlace(engine::PictureArea& area, engine::Vec3 place, float radius, std::string_view word);
    /// A box on the ground, as seen from above.
    static void DrawWall(engine::PictureArea& area, engine::Vec3 middle, engine::Vec3 size);
    /// A figure that looks where it goes, and what its attack reaches.
    static void DrawActor(engine::PictureArea& area, const ActorBase& actor);
};
