#pragma once
// Brings PictureArea's calls onto a sheet. Only the engine's own sources include this.

#include "engine/PictureArea.h"
#include "engine/Pixels.h"

namespace engine {

class SceneObject;

struct Paint {
    /// Draws all that shows, as large as the sheet is. Only who sees frame after frame is shown how it comes up.
    static void DrawScreen(Sheet& sheet, bool isFollowed = false);

    /// From now on all is drawn there: the part of the screen that lies at `area`, whose width is the sheet's.
    class Target {
    public:
        Target(Sheet& sheet, Rect area);
        ~Target();
        Target(const Target&) = delete;

    private:
        void* before;
    };
    /// From now on nothing is drawn outside; in pixels of the screen.
    static void SetClip(Rect clip);

    /// What stands in the world, from these down to what is flat.
    static void DrawWorld(std::span<SceneObject* const> roots, PictureArea& area);
};

}  // namespace engine
