#pragma once

class ActorBase;
namespace engine {
class PictureArea;
}

/// How a battle shows itself where nobody draws art: from above, around the point that its camera looks at.
struct BattlePicture {
    static void DrawGround(engine::PictureArea& area);
    /// A mark with name and HP.
    static void DrawActor(engine::PictureArea& area, const ActorBase& actor);
};
