#include "looks/Held.h"

#include <array>
#include <cmath>
#include <span>

namespace looks {
namespace {

constexpr Color Gold = Hex(0xe8b84a), Wood = Hex(0x8a5a2b), Leather = Hex(0x5c3a24), Glass = Hex(0x7fd8ff);

struct Aura { Color inner, outer; };
Aura AuraOf(Magic magic) {
    switch (magic) {
        case Magic::Fire: return {Hex(0xffe27a), Hex(0xff6a2a)};
        case Magic::Ice: return {Hex(0xe6fbff), Hex(0x62c8f5)};
        case Magic::Storm: return {Hex(0xfff6a0), Hex(0x8a7bf0)};
        case Magic::Dragon: return {Hex(0xd8ffb0), Hex(0x3fae6a)};
        default: return {Hex(0xffffff), Hex(0xffe9a0)};
    }
}

/// Tongues that lick along what is enchanted.
void DrawAura(const Pen& pen, Magic magic, float from, float to, float width, float time) {
    if (magic == Magic::None) return;
    const auto [inner, outer] = AuraOf(magic);
    const Pen fire = pen.Bare(-0.1f);
    constexpr int tongues = 6;
    for (int i = 0; i < tongues; ++i) {
        const float part = (static_cast<float>(i) + 0.5f) / tongues, side = i % 2 == 0 ? width : -width,
                    flicker = std::sin(time * 9 + static_cast<float>(i) * 2.1f);
        const Vec3 root(0.7f * side, from + (to - from) * part, 0),
            tip = root + Vec3(side * (0.9f + 0.3f * flicker), 0.15f + 0.04f * flicker, 0);
        fire.Glow(root, width * 1.9f, {Vec3(outer), 0.5f});
        fire.Limb(root, tip, width * 0.8f, 0.006f, outer);
        fire.Limb(root, engine::Lerp(root, tip, 0.7f), width * 0.45f, 0.004f, inner);
    }
}

/// How a blade runs from its guard to its point: the middle of it, and how wide it is there.
struct Cut { float up, middle, half; };  // parts of its length and of its width
std::span<const Cut> OutlineOf(Form form) {
    static constexpr Cut plain[] = {{0, 0, 1}, {0.88f, 0, 0.84f}, {1, 0, 0}},
                         curved[] = {{0, 0, 0.8f}, {0.35f, 0.45f, 0.9f}, {0.65f, 0.5f, 1.15f}, {0.86f, -0.1f, 0.95f},
                                     {1, -1.2f, 0}},
                         broad[] = {{0, 0, 0.62f}, {0.13f, 0, 0.62f}, {0.17f, 0, 1.45f}, {0.23f, 0, 0.95f},
                                    {0.86f, 0, 1.1f}, {1, 0, 0}},
                         wavy[] = {{0, 0, 0.9f}, {0.14f, 0.45f, 0.95f}, {0.28f, 0, 0.8f}, {0.42f, -0.45f, 0.95f},
                                   {0.56f, 0, 0.8f}, {0.7f, 0.4f, 0.85f}, {0.84f, 0, 0.6f}, {1, -0.3f, 0}},
                         fanged[] = {{0, 0, 0.8f}, {0.3f, 0, 1.5f}, {0.27f, 0, 0.8f}, {0.58f, 0, 1.4f},
                                     {0.55f, 0, 0.7f}, {0.82f, 0, 1.2f}, {0.8f, 0, 0.6f}, {1, 0, 0}};
    switch (form) {
        case Form::Plain: break;
        case Form::Curved: return curved;
        case Form::Broad: return broad;
        case Form::Wavy: return wavy;
        case Form::Fanged: return fanged;
    }
    return plain;
}

void Blade(const Pen& pen, const Held& held, float length, float width, float gripLength) {
    constexpr float guard = 0.08f;
    constexpr std::size_t most = 8;
    const auto outline = OutlineOf(held.form);
    for (const float side : {-1.0f, 1.0f}) {  // one of them in the light
        std::array<Vec3, 2 * most> half;
        std::size_t corners = 0;
        const auto add = [&](const Cut& cut, float out) {
            half[corners++] = {width * (cut.middle + out * cut.half), guard + (length - guard) * cut.up, 0};
        };
        for (const Cut& cut : outline) add(cut, side);
        for (std::size_t i = outline.size() - 1; i-- > 0;) add(outline[i], 0);
        pen.Plate(std::span(half).first(corners), Lighter(held.metal, side < 0 ? 0.45f : -0.14f));
    }
    pen.Limb({0, -gripLength, 0}, {0, 0.06f, 0}, 0.024f, 0.024f, held.grip);
    pen.Limb({-width * 2.2f, 0.07f, 0}, {width * 2.2f, 0.07f, 0}, 0.028f, 0.028f, held.guard);
    pen.Ball({0, -gripLength, 0}, 0.037f, held.guard);
}

void Sword(const Pen& pen, const Held& held) { Blade(pen, held, 0.7f, 0.058f, 0.1f); }
void Greatsword(const Pen& pen, const Held& held) { Blade(pen, held, 1.1f, 0.085f, 0.24f); }

void Spear(const Pen& pen, const Held& held) {
    pen.Limb({0, -0.6f, 0}, {0, 0.85f, 0}, 0.022f, 0.02f, held.grip);
    pen.Plate({{-0.06f, 0.9f, 0}, {0, 1.2f, 0}, {0, 0.82f, 0}}, Lighter(held.metal, 0.45f));
    pen.Plate({{0.06f, 0.9f, 0}, {0, 1.2f, 0}, {0, 0.82f, 0}}, Lighter(held.metal, -0.14f));
    pen.Limb({-0.05f, 0.82f, 0}, {0.05f, 0.82f, 0}, 0.028f, 0.028f, Hex(0xc8473a));
}

void Axe(const Pen& pen, const Held& held) {
    pen.Limb({0, -0.25f, 0}, {0, 0.68f, 0}, 0.024f, 0.026f, held.grip);
    for (const float side : {-1.0f, 1.0f}) {
        const float reach = side > 0 ? 0.27f : 0.12f;  // the edge, and the back
        pen.Plate({{side * 0.02f, 0.46f, 0},
                   {side * reach, 0.36f, 0},
                   {side * reach * 1.12f, 0.54f, 0},
                   {side * reach, 0.72f, 0},
                   {side * 0.02f, 0.62f, 0}},
                  side > 0 ? Lighter(held.metal, 0.3f) : held.metal);
    }
    pen.Plate({{0.22f, 0.38f, 0.002f},
               {0.27f, 0.36f, 0.002f},
               {0.305f, 0.54f, 0.002f},
               {0.27f, 0.72f, 0.002f},
               {0.22f, 0.7f, 0.002f},
               {0.25f, 0.54f, 0.002f}},
              Lighter(held.metal, 0.8f));
    pen.Ball({0, 0.7f, 0}, 0.035f, Gold);
}

/// How far a full pull takes the string back.
constexpr float Draught = 0.42f;

void Bow(const Pen& pen, const Held& held) {
    constexpr int joints = 8;
    const float pull = std::max(held.pull, 0.0f), half = 0.5f - 0.06f * pull, back = 0.18f + 0.12f * pull;
    const bool isCurved = held.form == Form::Curved;  // its ends turn back
    const auto at = [&](float along) {
        const float bent = along * along;
        return Vec3(0, along * half, 0.06f - back * bent * (isCurved ? 2.2f - 1.3f * bent : 1));
    };
    const Vec3 nock(0, 0, -0.12f - Draught * pull);
    for (const float end : {-1.0f, 1.0f}) pen.Limb(at(end), nock, 0.006f, 0.006f, Hex(0xf4efe0));
    for (int i = 0; i < joints; ++i) {
        const float from = static_cast<float>(i) / joints * 2 - 1, to = from + 2.0f / joints,
                    thick = 0.026f - 0.01f * std::abs(from + to) / 2;
        pen.Limb(at(from), at(to), thick, thick, held.grip);
    }
    pen.Limb({0, -0.07f, 0.06f}, {0, 0.07f, 0.06f}, 0.034f, 0.034f, isCurved ? held.guard : Leather);
}

/// Where it lies on a bow.
void Arrow(const Pen& pen, const Held& held) {
    const Pen arrow = pen.At({0, 0, -0.12f - Draught * held.pull});
    arrow.Limb({0, 0, 0}, {0, 0, 0.7f}, 0.016f, 0.016f, held.grip);
    arrow.Plate({{0, -0.05f, 0.68f}, {0, 0, 0.84f}, {0, 0.05f, 0.68f}}, Lighter(held.metal, 0.4f));
    for (const float side : {-1.0f, 1.0f})
        arrow.Plate({{0, 0, 0.2f}, {0, side * 0.055f, 0.12f}, {0, side * 0.055f, 0}, {0, 0, 0.05f}}, Hex(0xe0503a));
}

void Wand(const Pen& pen, const Held& held) {
    const Color stone = held.magic == Magic::None ? Glass : AuraOf(held.magic).outer;
    pen.Limb({0, -0.34f, 0}, {0, 0.56f, 0}, 0.022f, 0.03f, held.grip);
    for (const float side : {-0.08f, 0.08f}) pen.Limb({0, 0.54f, 0}, {side, 0.66f, 0}, 0.026f, 0.018f, held.grip);
    pen.Glow({0, 0.7f, 0}, 0.14f, {Vec3(stone), 0.35f});
    pen.Ball({0, 0.7f, 0}, 0.07f, stone);
}

void Shield(const Pen& pen, const Held& held) {
    pen.Ball({0, 0, 0.06f}, {0.27f, 0.3f, 0.05f}, held.metal);
    pen.Ball({0, 0, 0.075f}, {0.22f, 0.25f, 0.05f}, held.grip);
    pen.Ball({0, 0, 0.12f}, {0.07f, 0.07f, 0.04f}, Gold);
}

void Ladle(const Pen& pen, const Held& held) {
    pen.Limb({0, -0.08f, 0}, {0, 0.42f, 0}, 0.018f, 0.018f, held.grip);
    pen.Ball({0, 0.46f, 0.02f}, {0.09f, 0.07f, 0.09f}, held.metal);
}

void Hammer(const Pen& pen, const Held& held) {
    pen.Limb({0, -0.12f, 0}, {0, 0.44f, 0}, 0.024f, 0.024f, held.grip);
    pen.Limb({0, 0.46f, -0.13f}, {0, 0.46f, 0.13f}, 0.085f, 0.085f, Lighter(held.metal, -0.25f));
}

void Book(const Pen& pen, const Held& held) {
    pen.Plate(
        {{-0.16f, -0.05f, 0.02f}, {-0.16f, 0.2f, 0.02f}, {0.16f, 0.2f, 0.02f}, {0.16f, -0.05f, 0.02f}}, held.grip);
    pen.Plate({{-0.06f, 0.075f, 0.03f}, {0, 0.15f, 0.03f}, {0.06f, 0.075f, 0.03f}, {0, 0, 0.03f}}, Gold);
    pen.Plate({{-0.13f, -0.02f, 0.01f}, {-0.13f, 0.18f, 0.01f}, {0.13f, 0.18f, 0.01f}, {0.13f, -0.02f, 0.01f}},
              Hex(0xfff8e6));
}

void Mug(const Pen& pen, const Held&) {
    pen.Limb({0, -0.04f, 0.05f}, {0, 0.08f, 0.05f}, 0.07f, 0.07f, Wood);
    pen.Ball({0, 0.13f, 0.05f}, {0.08f, 0.045f, 0.08f}, Hex(0xfff6dd));
}

struct Shape {
    void (*draw)(const Pen&, const Held&);
    float from, to, width;  // where magic licks it
    float low, high;        // its ends
};
Shape ShapeOf(Tool tool) {
    switch (tool) {
        case Tool::Sword: return {Sword, 0.1f, 0.62f, 0.055f, -0.14f, 0.7f};
        case Tool::Greatsword: return {Greatsword, 0.1f, 1.0f, 0.09f, -0.26f, 1.1f};
        case Tool::Spear: return {Spear, 0.75f, 1.15f, 0.05f, -0.62f, 1.2f};
        case Tool::Axe: return {Axe, 0.35f, 0.7f, 0.2f, -0.27f, 0.74f};
        case Tool::Bow: return {Bow, -0.4f, 0.4f, 0.04f, -0.5f, 0.5f};
        case Tool::Wand: return {Wand, 0.55f, 0.75f, 0.07f, -0.36f, 0.8f};
        case Tool::Shield: return {Shield, -0.2f, 0.2f, 0.2f, -0.32f, 0.32f};
        case Tool::Ladle: return {Ladle, 0, 0, 0, -0.1f, 0.54f};
        case Tool::Hammer: return {Hammer, 0, 0, 0, -0.14f, 0.56f};
        case Tool::Book: return {Book, 0, 0, 0, -0.05f, 0.2f};
        case Tool::Mug: return {Mug, 0, 0, 0, -0.1f, 0.2f};
        case Tool::Arrow: return {Arrow, 0, 0, 0, -0.5f, 0.5f};  // as large as beside its bow
        case Tool::None: break;
    }
    return {};
}

}  // namespace

std::pair<float, float> ReachOf(Tool tool) {
    const Shape shape = ShapeOf(tool);
    return {shape.low, shape.high};
}

void Draw(const Pen& pen, const Held& held, float time) {
    const Shape shape = ShapeOf(held.tool);
    if (!shape.draw) return;
    DrawAura(pen, held.magic, shape.from, shape.to, shape.width, time);
    shape.draw(pen, held);
}

}  // namespace looks
