#pragma once
// What can be drawn. For components that draw themselves:
//   OnPicture(PictureArea&)   a flat one in its place; what stands in the world below everything flat, from far to near
//                             by its object's place
//   OnGround(PictureArea&)    what lies under all that stands in the world: ground, horizon, rings on the ground
// Measured in pixels of the screen, from its lower left.

#include <functional>
#include <span>
#include <string_view>

#include "engine/Math.h"

namespace engine {

class Look;

/// One colour, or one that runs into another from the bottom of a shape to its top.
struct Tone {
    Tone(Color color) : low(color), high(color) {}
    Tone(Color low, Color high) : low(low), high(high) {}
    Tone(float r, float g, float b, float a) : Tone(Color(r, g, b, a)) {}
    Tone(Vec3 color, float alpha) : Tone(Color(color, alpha)) {}
    Color low, high;
};

inline Color Faded(Color color, float alpha) { return {Vec3(color), color.a * alpha}; }
/// Towards white above 0, towards black below: -1 to 1.
inline Color Lighter(Color color, float by) {
    return {Lerp(Vec3(color), Vec3(by > 0 ? 1.0f : 0.0f), by > 0 ? by : -by), color.a};
}

enum class Weight { Regular, Bold, Heavy };

inline constexpr float FullCircle = 6.2831853f;  // in radians

class PictureArea {
public:
    explicit PictureArea(Rect place) : place(place) {}
    const Rect place;

    void Fill(Rect box, Tone tone);
    void Frame(Rect box, Color color, float width = 1);
    /// With round corners.
    void Round(Rect box, float radius, Tone tone);
    void RoundFrame(Rect box, float radius, Color color, float width);

    /// As thin as can be seen.
    void Line(Vec2 from, Vec2 to, Color color);
    /// Its ends are round.
    void Stroke(Vec2 from, Vec2 to, float width, Tone tone) { Limb(from, width, to, width, tone); }
    /// Through all the points.
    void Stroke(std::span<const Vec2> way, float width, Color color);
    /// A stroke that grows thicker or thinner on its way: arms, legs, horns, tails.
    void Limb(Vec2 from, float fromWidth, Vec2 to, float toWidth, Tone tone);

    void Disc(Vec2 middle, float radius, Tone tone) { Oval(middle, {radius, radius}, tone); }
    /// Turned by degrees, against the clock.
    void Oval(Vec2 middle, Vec2 radii, Tone tone, float turn = 0);
    void Ring(Vec2 middle, Vec2 radii, float width, Color color);
    /// Any shape whose edge doesn't cross itself.
    void Polygon(std::span<const Vec2> corners, Tone tone);
    /// The smooth shape around through these points.
    void Blob(std::span<const Vec2> points, Tone tone);
    /// Fades away from its middle: a shadow on the ground, the shine of a spell.
    void Glow(Vec2 middle, Vec2 radii, Color color);

    struct GlyphStyle {
        float alpha = 1, turn = 0;  // in degrees, against the clock
        bool isFlipped = false;
        Color tint = Clear;  // drawn in shades of this colour instead of its own
    };
    /// A pictograph, as large as fits, in the middle of the box.
    void Glyph(std::string_view pictograph, Rect box, const GlyphStyle& style);
    void Glyph(std::string_view pictograph, Rect box, float alpha = 1) { Glyph(pictograph, box, GlyphStyle{alpha}); }
    /// What data say of a thing, see Look.h.
    void Draw(const Look& look, Rect box, float alpha = 1) { Draw(look, box, Color(1, 1, 1, alpha)); }
    void Draw(const Look& look, Rect box, Color tint);

    /// One line of that height. `anchor` says which part of it stands at the point: {0, 0} is its lower left.
    void Write(std::string_view line, Vec2 at, Vec2 anchor, float height, Color color, Weight weight = Weight::Regular);
    /// The same with an edge around each letter, to be read on any ground.
    void WriteEdged(std::string_view line, Vec2 at, Vec2 anchor, float height, Color color, Color edge,
                    Weight weight = Weight::Heavy);
    float WidthOf(std::string_view line, float height, Weight weight = Weight::Regular);
    /// Letters have whole pixels. A small window's least ones are rather lower than wider than meant.
    static float LeastLetters(float scale);

    /// Nothing of what `draw` draws is seen outside the box.
    void Within(Rect box, const std::function<void()>& draw);
    /// For what doesn't change: drawn once for each key and size, and copied from then on. It is cut at the box.
    void Keep(std::string_view key, Rect box, const std::function<void(PictureArea&)>& draw, float alpha = 1) {
        Keep(key, box, draw, Color(1, 1, 1, alpha));
    }
    void Keep(std::string_view key, Rect box, const std::function<void(PictureArea&)>& draw, Color tint);
    /// Whether it only has to be copied.
    bool IsKept(std::string_view key, Rect box);
    /// Among all that stands in the world, at that distance before the camera: the trees of a ground, each in its
    /// place.
    void AtDepth(float metres, std::function<void(PictureArea&)> draw);
};

}  // namespace engine
