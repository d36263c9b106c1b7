#pragma once
// People, monsters and things as solid shapes in space, in metres: x to their right, y up, z the way they look. Seen
// from any side they are drawn far to near, each part with an outline of its own.

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <span>
#include <vector>

#include "engine/PictureArea.h"

namespace looks {

using engine::Color, engine::Lighter, engine::Mat4, engine::Vec2, engine::Vec3;

/// "#5aa0f0" as numbers, for tables of colours.
constexpr Color Hex(std::uint32_t rgb, float alpha = 1) {
    return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
            static_cast<float>(rgb & 255) / 255, alpha};
}

/// Between 0 and 1: the same for each of many and each of its traits, yet different for all of them.
inline float Chance(int i, float of = 1) {
    return std::abs(std::fmod(std::sin(static_cast<float>(i) * 12.9898f + of * 78.233f) * 43758.547f, 1.0f));
}

/// From where somebody looks at it, and where it stands on the screen.
struct View {
    Vec2 feet{0, 0};
    float scale = 100;  // pixels of a metre
    float yaw = 180;    // degrees; 0 sees its back, 180 its face
    float pitch = 0;    // degrees from above
    float alpha = 1;
    Color rim{1, 1, 1, 0};   // a line around the whole of it
    Color tint{1, 1, 1, 0};  // its alpha says how much: who was struck flashes
    float distance = 0;      // in metres
    Vec3 light{1, 1, 1};     // that falls on it
    std::uint32_t own = 0;   // of its place: by it those of one kind differ
};

class Figure;

/// Adds shapes in a space of its own.
class Pen {
public:
    /// Moved, then turned about x, y and z, then stretched.
    Pen At(Vec3 place, Vec3 degrees = {0, 0, 0}, Vec3 stretch = {1, 1, 1}) const;
    /// What is added by it has one outline, and is nearer or farther than other parts as a whole.
    Pen Part(float nearer = 0) const;
    /// The same without an outline, for what is small and many.
    Pen Bare(float nearer = 0) const;

    void Ball(Vec3 middle, Vec3 radii, Color color) const;
    void Ball(Vec3 middle, float radius, Color color) const { Ball(middle, Vec3(radius), color); }
    /// Round at its ends.
    void Limb(Vec3 from, Vec3 to, float fromRadius, float toRadius, Color color) const;
    /// Flat at its ends, of which the one that faces the viewer shows in `lid`.
    void Cone(Vec3 from, Vec3 to, float fromRadius, float toRadius, Color color, Color lid) const;
    void Cone(Vec3 from, Vec3 to, float fromRadius, float toRadius, Color color) const {
        Cone(from, to, fromRadius, toRadius, color, color);
    }
    /// Between two corners. Its top is lighter than its sides.
    void Box(Vec3 low, Vec3 high, Color color) const;
    void Plate(std::initializer_list<Vec3> corners, Color color) const;
    void Plate(std::span<const Vec3> corners, Color color) const;
    /// A flat mark on a ball's surface, which only shows from its side: turned by `yaw` to the right and `pitch` up
    /// from the way it looks.
    void Mark(Vec3 middle, Vec3 radii, float yaw, float pitch, Vec2 size, Color color, float roll = 0) const;
    /// Light, without outline or shade.
    void Glow(Vec3 middle, float radius, Color color) const;

    Vec3 Place(Vec3 local) const;
    /// How far, in degrees, it looks past whoever sees it: 0 to his face, 90 to his right.
    float LooksAside() const;
    /// The same part, in the space of the whole.
    Pen InWorld() const { return {*figure, Mat4(1), part}; }

private:
    friend class Figure;
    void Face(std::span<const Vec3> corners, Color color, float depth) const;
    Pen(Figure& figure, const Mat4& space, int part) : figure(&figure), space(space), part(part) {}
    Figure* figure;
    Mat4 space;
    int part;
};

/// Used again for each thing that is drawn: it keeps its room.
class Figure {
public:
    explicit Figure(const View& view);
    Pen Whole() { return {*this, Mat4(1), NewPart(0)}; }
    void Draw(engine::PictureArea& area);
    /// All that it covers on the screen, with its lines.
    engine::Rect Box(bool withShine = true) const;
    const View& Seen() const { return view; }

private:
    friend class Pen;
    enum class Kind : std::uint8_t { Oval, Limb, Plate, Mark, Glow };
    struct Shape {
        Kind kind;
        int part;
        float depth;
        Vec2 at, to;       // of a plate: first corner and number of corners
        float width, end;  // of an oval: its half axes
        float angle;
        Color color;
    };
    struct PartOf { float depth = 0, nearer = 0; int shapes = 0; bool isBare = false; };
    static float Thickness(const Shape& shape) {
        return shape.kind == Kind::Limb ? std::max(shape.width, shape.end) : shape.end;
    }
    float Scale(const Mat4& space) const;  // pixels of its metre
    float LineWidth() const;
    int NewPart(float nearer);
    Vec3 Turn(Vec3 place) const;  // to the viewer's right, up and away
    Vec2 OnScreen(Vec3 turned) const { return view.feet + Vec2(turned) * view.scale; }
    void Add(Shape shape, float depth);
    void AddOval(Kind kind, const Mat4& space, Vec3 middle, const glm::mat3& axes, Color color, int part);
    void DrawShape(engine::PictureArea& area, const Shape& shape, float wider, engine::Tone tone,
                   Vec2 shift = {0, 0}) const;
    /// Round ones of one colour that touch are lit as one body.
    void DrawLit(engine::PictureArea& area, std::span<const int> shapes, Color color) const;

    View view;
    glm::mat3 turn;
    struct Store { std::vector<Shape> shapes; std::vector<PartOf> parts; std::vector<Vec2> corners; std::vector<int> order; };
    Store& store;
    static Store& Room();
};

}  // namespace looks
