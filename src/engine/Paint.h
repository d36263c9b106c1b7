#pragma once
// The sheet that pictures are drawn on, in memory. Only the engine's own sources include this.

#include "engine/Picture.h"

struct SDL_Surface;

namespace engine {

struct Paint {
    /// Draws all that shows on a sheet of that size; none, with a log line, where that is impossible. It stays good
    /// until the next call.
    static SDL_Surface* DrawScreen(int width, int height);

    /// A clean sheet.
    static bool Begin(int width, int height, Color background);
    static SDL_Surface* Finish();
    /// From now on nothing is drawn outside; in pixels of the screen.
    static void SetClip(Rect clip);
};

}  // namespace engine
