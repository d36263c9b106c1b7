#pragma once
// Draws what shows: boxes, texts and buttons where the art would stand. It costs nothing when nobody looks.

#include <string>
#include <string_view>

#include "engine/Math.h"

namespace engine {

struct Picture {
    /// The present screen as a PNG file.
    static bool Save(const std::string& path);

    /// A window that follows the game and feeds it mouse, touch and keys. The mouse plays a finger.
    static bool CanOpenWindow();
    static bool OpenWindow(const std::string& title);
    /// Once a frame: false when the player has closed it.
    static bool ShowFrame();
    static void CloseWindow();
};

/// For components that draw themselves by a hook OnPicture(PictureArea&): a flat one in its place, one that stands in
/// the world below everything flat. Measured in pixels of the screen, from its lower left.
class PictureArea {
public:
    explicit PictureArea(Rect place) : place(place) {}
    const Rect place;

    void Fill(Rect box, Color color);
    void Frame(Rect box, Color color, float width = 1);
    void Line(Vec2 from, Vec2 to, Color color);
    void Disc(Vec2 middle, float radius, Color color);
    /// One line of that height. `anchor` says which part of it stands at the point: {0, 0} is its lower left.
    void Write(std::string_view line, Vec2 at, Vec2 anchor, float height, Color color);
};

}  // namespace engine
