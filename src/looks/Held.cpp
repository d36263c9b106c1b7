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

/// Tongues that flicker along what is enchanted.
void DrawAura(const Pen& pen, Magic magic, float from, float to, float width, float time) {
    if (magic == Magic::None) return;
    const auto [inner, outer] = AuraOf(magic);
    constexpr int tongues = 6;
    for (int i = 0; i < tongues; ++i) {
        const float part = (static_cast<float>(i) + 0.5f) / tongues,
                    flicker = std::sin(time * 9 + static_cast<float>(i) * 2.1f);
        const Vec3 root(width * (i % 2 == 0 ? 1.0f : -1.0f), from + (to - from) * part, -0.01f);
        const Vec3 tip = root + Vec3(root.x * (0.9f + 0.4f * flicker), 0.13f + 0.04f * flicker, 0);
        pen.Glow(root, width * 1.9f, {Vec3(outer), 0.5f});
        pen.Plate({root + Vec3(0, -0.05f, 0), tip, root + Vec3(-root.x, 0.05f, 0)}, outer);
        pen.Plate({root + Vec3(0, -0.02f, 0.005f), engine::Lerp(root, tip, 0.6f) + Vec3(0, 0, 0.005f),
                   root + Vec3(-root.x, 0.03f, 0.005f)},
                  inner);
    }
}

/// Plain steel is straight; fire and dragons have forged theirs.
void Blade(const Pen& pen, const Held& held, float length, float width, float gripLength) {
    constexpr std::size_t most = 9;
    const std::size_t steps = held.magic == Magic::None ? 2 : most;
    for (const float side : {-1.0f, 1.0f}) {
        std::array<Vec3, most + 2> half{Vec3(0, 0.08f, 0), Vec3(0, length + width * 1.4f, 0)};
        for (std::size_t i = 0; i < steps; ++i) {  // from the point back to the guard
            const float along = 1 - static_cast<float>(i) / static_cast<float>(steps - 1);
            const float wave = held.magic == Magic::Fire ? 0.4f * std::sin(along * 11) * (1.2f - along) : 0,
                        wide = held.magic != Magic::Dragon ? 1 - 0.14f * along
                               : i % 2 == 1                ? 1.5f
                                                           : 0.75f;
            half[i + 2] = {width * (side * wide + wave), 0.08f + (length - 0.08f) * along, 0};
        }
        pen.Plate(std::span(half).first(steps + 2), Lighter(held.metal, side < 0 ? 0.45f : -0.14f));
    }
    pen.Limb({0, -gripLength, 0}, {0, 0.06f, 0}, 0.024f, 0.024f, held.grip);
    pen.Limb({-width * 2.2f, 0.07f, 0}, {width * 2.2f, 0.07f, 0}, 0.028f, 0.028f, Gold);
    pen.Ball({0, -gripLength, 0}, 0.037f, Gold);
    pen.Ball({0, 0.07f, 0}, 0.04f, Lighter(held.grip, 0.3f));
}

void Sword(const Pen& pen, const Held& held) { Blade(pen, held, 0.62f, 0.058f, 0.1f); }
void Greatsword(const Pen& pen, const Held& held) { Blade(pen, held, 0.98f, 0.085f, 0.22f); }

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
    constexpr int joints = 6;
    const float pull = std::max(held.pull, 0.0f), half = 0.5f - 0.06f * pull, back = 0.18f + 0.12f * pull;
    const Vec3 nock(0, 0, -0.12f - Draught * pull);
    Vec3 last(0, -half, 0.06f - back);
    for (const float end : {-half, half}) pen.Limb({0, end, 0.06f - back}, nock, 0.006f, 0.006f, Hex(0xf4efe0));
    for (int i = 1; i <= joints; ++i) {
        const float along = static_cast<float>(i) / joints * 2 - 1;
        const Vec3 next(0, along * half, 0.06f - back * along * along);
        pen.Limb(last, next, 0.026f - 0.01f * std::abs(along), 0.026f - 0.01f * std::abs(along), held.grip);
        last = next;
    }
    pen.Limb({0, -0.07f, 0.06f}, {0, 0.07f, 0.06f}, 0.034f, 0.034f, Leather);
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
    pen.Limb({0, -0.34f, 0}, {0, 0.56f, 0}, 0.022f, 0.03f, held.grip);
    pen.Limb({0, 0.54f, 0}, {-0.08f, 0.66f, 0}, 0.026f, 0.018f, held.grip);
    pen.Limb({0, 0.54f, 0}, {0.08f, 0.66f, 0}, 0.026f, 0.018f, held.grip);
    pen.Glow({0, 0.7f, 0}, 0.14f, {Vec3(Glass), 0.35f});
    pen.Ball({0, 0.7f, 0}, 0.07f, Glass);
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
    pen.Plate({{-0.16f, -0.05f, 0.02f}, {-0.16f, 0.2f, 0.02f}, {0.16f, 0.2f, 0.02f}, {0.16f, -0.05f, 0.02f}},
              held.grip);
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
    DrawAura(pen.Part(-0.1f), held.magic, shape.from, shape.to, shape.width, time);
    shape.draw(pen, held);
}

}  // namespace looks
