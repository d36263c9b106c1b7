#include <algorithm>
#include <cmath>
#include <initializer_list>

#include "looks/Things.h"

namespace looks {
namespace {

constexpr Color Wood = Hex(0xa8743e), DarkWood = Hex(0x74502c), Straw = Hex(0xe6c25a), Stone = Hex(0xa8a6a0);

Color Or(Color color, Color usual) { return color.a > 0 ? color : usual; }

void Flag(const Pen& pen, Vec3 foot, Color color, float time) {
    const float wave = 0.04f * std::sin(time * 4);
    pen.Limb(foot, foot + Vec3(0, 0.55f, 0), 0.02f, 0.015f, DarkWood);
    pen.Plate({foot + Vec3(0, 0.53f, 0), foot + Vec3(0.36f, 0.42f + wave, 0), foot + Vec3(0, 0.28f, 0)}, color);
}

void Watchtower(const Pen& pen, Color color, float time) {
    const Pen legs = pen.Part();
    for (const float x : {-1.0f, 1.0f}) {
        legs.Limb({x * 0.55f, 0, 0.3f}, {x * 0.4f, 1.5f, 0.25f}, 0.07f, 0.06f, Wood);
        legs.Limb({x * 0.55f, 0, -0.3f}, {x * 0.4f, 1.5f, -0.25f}, 0.07f, 0.06f, DarkWood);
        legs.Limb({x * 0.52f, 0.3f, 0.3f}, {-x * 0.44f, 1.15f, 0.27f}, 0.035f, 0.035f, DarkWood);
    }
    pen.Part(0.05f).Box({-0.6f, 1.5f, -0.45f}, {0.6f, 1.62f, 0.45f}, Wood);
    pen.Part(0.1f).Box({-0.58f, 1.62f, -0.43f}, {0.58f, 1.92f, 0.43f}, Lighter(Wood, 0.1f));
    const Pen bow = pen.Part(0.2f);
    bow.Limb({0, 1.95f, 0}, {0, 2.02f, 0.6f}, 0.05f, 0.03f, DarkWood);
    bow.Limb({-0.35f, 2.0f, 0.38f}, {0.35f, 2.0f, 0.38f}, 0.03f, 0.03f, Hex(0x8a93a0));
    for (const float x : {-0.5f, 0.5f}) pen.Part().Limb({x, 1.9f, -0.3f}, {x, 2.35f, -0.3f}, 0.04f, 0.04f, DarkWood);
    const Pen roof = pen.Part(0.15f);
    roof.Cone({0, 2.3f, -0.1f}, {0, 2.8f, -0.1f}, 0.75f, 0.04f, Or(color, Hex(0x4a7ac8)));
    Flag(roof, {0, 2.75f, -0.1f}, Or(color, Hex(0x4a7ac8)), time);
}

void Palisade(const Pen& pen, Color color, float) {
    for (int i = -3; i <= 3; ++i) {
        const float x = static_cast<float>(i) * 0.24f, high = 1.25f + 0.07f * static_cast<float>((i + 4) % 3);
        const Pen post = pen.Part(0.001f * static_cast<float>(i));
        post.Cone({x, 0, 0}, {x, high, 0}, 0.12f, 0.11f, i % 2 ? Wood : Lighter(Wood, -0.1f));
        post.Cone({x, high - 0.02f, 0}, {x, high + 0.24f, 0}, 0.12f, 0.01f, Lighter(Wood, 0.25f));
    }
    const Pen rope = pen.Part(0.3f);
    for (const float y : {0.42f, 0.95f})
        rope.Limb({-0.82f, y, 0.12f}, {0.82f, y, 0.12f}, 0.035f, 0.035f, Or(color, Hex(0xe0cfa0)));
}

void Spring(const Pen& pen, Color color, float time) {
    const Color water = Or(color, Hex(0x6ad8f0));
    pen.Glow({0, 0.5f, 0}, 1.3f, {0.5f, 1, 0.8f, 0.3f});
    const Pen basin = pen.Part();
    basin.Cone({0, 0, 0}, {0, 0.34f, 0}, 0.75f, 0.82f, Stone, Lighter(Stone, 0.2f));
    basin.Mark({0, 0.33f, 0}, Vec3(0.02f), 0, 89, {0.7f, 0.7f}, water);
    const Pen middle = pen.Part(0.3f);
    middle.Cone({0, 0.3f, 0}, {0, 0.8f, 0}, 0.12f, 0.09f, Stone);
    middle.Cone({0, 0.8f, 0}, {0, 0.95f, 0}, 0.14f, 0.34f, Stone, water);
    for (int i = 0; i < 8; ++i) {
        const float part = std::fmod(time * 0.9f + static_cast<float>(i) / 8, 1.0f),
                    angle = static_cast<float>(i) * 2.4f, out = 0.55f * part;
        middle.Ball({std::sin(angle) * out, 1.0f + 0.8f * part - 1.5f * part * part, std::cos(angle) * out}, 0.05f,
                    Lighter(water, 0.35f));
    }
}

void Kennel(const Pen& pen, Color color, float) {
    pen.Part().Box({-0.55f, 0, -0.5f}, {0.55f, 0.62f, 0.5f}, Wood);
    const Pen front = pen.Part(0.1f);
    front.Plate({{-0.55f, 0.62f, 0.5f}, {0, 1.15f, 0.5f}, {0.55f, 0.62f, 0.5f}}, Wood);
    front.Plate({{-0.24f, 0.02f, 0.52f},
                 {-0.24f, 0.42f, 0.52f},
                 {0, 0.62f, 0.52f},
                 {0.24f, 0.42f, 0.52f},
                 {0.24f, 0.02f, 0.52f}},
                Hex(0x3a2a20));
    const Pen roof = pen.Part(0.2f);
    for (const float x : {-1.0f, 1.0f})
        roof.Plate({{x * 0.7f, 0.52f, 0.6f}, {0, 1.24f, 0.6f}, {0, 1.24f, -0.6f}, {x * 0.7f, 0.52f, -0.6f}},
                   Lighter(Or(color, Hex(0xc8503a)), x > 0 ? -0.12f : 0.08f));
    const Pen bone = pen.Part(0.4f);
    bone.Limb({-0.12f, 0.82f, 0.56f}, {0.12f, 0.82f, 0.56f}, 0.03f, 0.03f, engine::White);
    for (const float x : {-0.14f, 0.14f})
        for (const float y : {0.79f, 0.85f}) bone.Ball({x, y, 0.56f}, 0.035f, engine::White);
}

void Scarecrow(const Pen& pen, Color color, float time) {
    const Pen doll = pen.At({0, 0, 0}, {0, 0, 3 * std::sin(time * 1.5f)});
    doll.Part().Limb({0, 0, 0}, {0, 1.1f, 0}, 0.05f, 0.05f, DarkWood);
    const Pen shirt = doll.Part(0.05f);
    shirt.Limb({-0.55f, 0.98f, 0}, {0.55f, 0.98f, 0}, 0.08f, 0.08f, Or(color, Hex(0x5a8a5a)));
    shirt.Cone({0, 0.5f, 0}, {0, 1.05f, 0}, 0.28f, 0.2f, Or(color, Hex(0x5a8a5a)));
    for (const float x : {-1.0f, 1.0f})
        for (int i = -1; i <= 1; ++i)
            doll.Part().Limb(
                {x * 0.58f, 0.98f, 0}, {x * 0.76f, 0.98f + 0.07f * static_cast<float>(i), 0}, 0.025f, 0.01f, Straw);
    const Pen head = doll.Part(0.15f);
    head.Ball({0, 1.28f, 0}, {0.22f, 0.21f, 0.2f}, Hex(0xe8cf96));
    for (const float x : {-20.0f, 20.0f})
        head.Mark({0, 1.28f, 0}, {0.22f, 0.21f, 0.2f}, x, 6, {0.035f, 0.035f}, Hex(0x3a2a20));
    head.Mark({0, 1.28f, 0}, {0.22f, 0.21f, 0.2f}, 0, -22, {0.09f, 0.012f}, Hex(0x3a2a20));
    head.Cone({0, 1.4f, 0}, {0, 1.43f, 0}, 0.36f, 0.36f, Straw);
    head.Cone({0, 1.42f, 0}, {0, 1.68f, 0}, 0.2f, 0.05f, Straw);
}

/// Lies in wait: teeth around a plate.
void Trap(const Pen& pen, Color, float) {
    const Pen trap = pen.Part();
    trap.Cone({0, 0, 0}, {0, 0.05f, 0}, 0.42f, 0.4f, Hex(0x6a7078), Hex(0x8a9098));
    for (int i = 0; i < 10; ++i) {
        const float angle = static_cast<float>(i) * 0.62832f, x = std::sin(angle), z = std::cos(angle);
        trap.Plate({{x * 0.4f - z * 0.06f, 0.05f, z * 0.4f + x * 0.06f},
                    {x * 0.34f, 0.22f, z * 0.34f},
                    {x * 0.4f + z * 0.06f, 0.05f, z * 0.4f - x * 0.06f}},
                   Hex(0xd0d6de));
    }
}

void House(const Pen& pen, Color color, float) {
    const Color roofs = Or(color, Hex(0xc8603a));
    pen.Part().Box({-1.1f, 0, -0.9f}, {1.1f, 1.5f, 0.9f}, Hex(0xf2e4c4));
    const Pen front = pen.Part(0.1f);
    front.Plate({{-1.1f, 1.5f, 0.9f}, {0, 2.6f, 0.9f}, {1.1f, 1.5f, 0.9f}}, Hex(0xf2e4c4));
    front.Box({-0.25f, 0, 0.9f}, {0.25f, 0.95f, 0.94f}, DarkWood);
    for (const float x : {-0.7f, 0.7f}) front.Box({x - 0.2f, 0.7f, 0.9f}, {x + 0.2f, 1.1f, 0.93f}, Hex(0x9ad4f0));
    const Pen roof = pen.Part(0.25f);
    for (const float x : {-1.0f, 1.0f})
        roof.Plate({{x * 1.35f, 1.3f, 1.05f}, {0, 2.75f, 1.05f}, {0, 2.75f, -1.05f}, {x * 1.35f, 1.3f, -1.05f}},
                   Lighter(roofs, x > 0 ? -0.12f : 0.08f));
}

/// What is left of a wall.
void Ruin(const Pen& pen, Color color, float) {
    const Color stone = Or(color, Hex(0xa8aaa4));
    constexpr float heights[] = {1.25f, 0.85f, 1.05f, 0.5f};
    for (int i = 0; i < 4; ++i) {
        const float x = -0.8f + 0.4f * static_cast<float>(i);
        for (float y = 0; y < heights[i]; y += 0.3f)
            pen.Part(0.001f * y)
                .Box({x, y, -0.25f}, {x + 0.39f, std::min(y + 0.29f, heights[i]), 0.25f},
                     Lighter(stone, std::fmod(x * 7 + y * 5, 1.0f) * 0.16f));
    }
    pen.Part(0.3f).Ball({0.5f, 0.62f, 0.2f}, {0.26f, 0.12f, 0.12f}, Hex(0x6a9a52));
}

/// Holds up the roof of a mine.
void Beam(const Pen& pen, Color, float time) {
    for (const float x : {-0.9f, 0.9f}) pen.Part().Box({x - 0.12f, 0, -0.12f}, {x + 0.12f, 2, 0.12f}, DarkWood);
    pen.Part(0.1f).Box({-1.15f, 1.95f, -0.14f}, {1.15f, 2.2f, 0.14f}, Wood);
    pen.Glow({0, 1.6f, 0.1f}, 0.7f + 0.04f * std::sin(time * 6), {1, 0.75f, 0.35f, 0.45f});
    pen.Part(0.2f).Box({-0.09f, 1.5f, 0}, {0.09f, 1.75f, 0.18f}, Hex(0xffdf8a));
}

constexpr Thing all[] = {
    {"watchtower", Watchtower, Thing::Kept::Never},
    {"palisade", Palisade, Thing::Kept::Roughly},
    {"spring", Spring, Thing::Kept::Never},
    {"kennel", Kennel},
    {"scarecrow", Scarecrow, Thing::Kept::Never},
    {"trap", Trap},
    {"house", House},
    {"ruin", Ruin, Thing::Kept::Roughly},
    {"beam", Beam, Thing::Kept::Never}};

}  // namespace

std::span<const Thing> Buildings() { return all; }

const Thing* FindThing(std::string_view name) {
    for (const auto kind : {Plants(), Furniture(), Buildings()})
        for (const Thing& thing : kind)
            if (thing.name == name) return &thing;
    return nullptr;
}

}  // namespace looks
