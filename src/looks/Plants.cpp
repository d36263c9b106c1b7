#include <array>
#include <cmath>

#include "looks/Things.h"

namespace looks {
namespace {

constexpr Color Bark = Hex(0x7a5230), Leaf = Hex(0x5aa03c), Stone = Hex(0x9a9ea6);

Color Or(Color color, Color usual) { return color.a > 0 ? color : usual; }

void Tree(const Pen& pen, Color color, float time) {
    const Color leaf = Or(color, Leaf);
    const float sway = 0.03f * std::sin(time * 0.9f);
    pen.Part().Cone({0, 0, 0}, {0, 1.3f, 0}, 0.2f, 0.12f, Bark);
    const Pen crown = pen.At({sway, 0, 0}).Part(0.1f);
    crown.Ball({0.45f, 1.65f, 0}, {0.62f, 0.55f, 0.6f}, Lighter(leaf, -0.12f));
    crown.Ball({-0.45f, 1.7f, 0}, {0.62f, 0.55f, 0.6f}, leaf);
    crown.Ball({0, 2.2f, 0}, {0.72f, 0.68f, 0.7f}, Lighter(leaf, 0.08f));
}

void Pine(const Pen& pen, Color color, float) {
    const Color leaf = Or(color, Hex(0x3c7a52));
    const Pen tree = pen.Part();
    tree.Cone({0, 0, 0}, {0, 0.6f, 0}, 0.16f, 0.13f, Bark);
    for (int i = 0; i < 3; ++i) {
        const float at = static_cast<float>(i);
        pen.Part(0.05f * at + 0.05f)
            .Cone({0, 0.45f + at * 0.62f, 0}, {0, 1.5f + at * 0.62f, 0}, 0.82f - at * 0.19f, 0.03f,
                  Lighter(leaf, at * 0.08f));
    }
}

void Birch(const Pen& pen, Color color, float time) {
    const Color leaf = Or(color, Hex(0xd8a03a));
    const Pen trunk = pen.Part();
    trunk.Cone({0, 0, 0}, {0, 1.6f, 0}, 0.11f, 0.07f, Hex(0xf0ece0));
    for (const float height : {0.3f, 0.7f, 1.05f})
        trunk.Mark({0, height, 0}, Vec3(0.1f), 20, 0, {0.05f, 0.015f}, Hex(0x4a4440));
    const Pen crown = pen.At({0.02f * std::sin(time), 0, 0}).Part(0.1f);
    crown.Ball({0, 1.75f, 0}, {0.5f, 0.5f, 0.5f}, Lighter(leaf, -0.1f));
    crown.Ball({0, 2.25f, 0}, {0.42f, 0.55f, 0.42f}, leaf);
}

/// Its twigs hang down almost to the water.
void Willow(const Pen& pen, Color color, float time) {
    const Color leaf = Or(color, Hex(0x6f9a5c));
    const Pen trunk = pen.Part();
    trunk.Limb({0, 0, 0}, {0.08f, 0.8f, 0}, 0.22f, 0.16f, Hex(0x6a5a44));
    trunk.Limb({0.08f, 0.8f, 0}, {-0.06f, 1.5f, 0}, 0.16f, 0.13f, Hex(0x6a5a44));
    constexpr int twigs = 19;
    for (int i = 0; i < twigs; ++i) {
        const float angle = static_cast<float>(i) * 2.4f, x = std::sin(angle), z = std::cos(angle),
                    low = 0.75f + 0.3f * std::abs(std::sin(angle * 3)), sway = 0.03f * std::sin(time + angle);
        pen.Part(z < 0 ? 0.3f : -0.1f)
            .Limb({x * 0.62f, 1.75f, z * 0.62f}, {x * 0.86f + sway, low, z * 0.86f}, 0.19f, 0.05f,
                  Lighter(leaf, i % 3 == 0 ? 0.1f : -0.08f * static_cast<float>(i % 3)));
    }
    const Pen crown = pen.Part(0.35f);
    crown.Ball({-0.3f, 1.95f, 0}, {0.62f, 0.42f, 0.66f}, Lighter(leaf, 0.08f));
    crown.Ball({0.3f, 2.05f, 0}, {0.6f, 0.42f, 0.62f}, Lighter(leaf, 0.08f));
    crown.Ball({0, 2.3f, 0}, {0.5f, 0.4f, 0.5f}, Lighter(leaf, 0.08f));
}

void DeadTree(const Pen& pen, Color color, float) {
    const Color wood = Or(color, Hex(0x75706a));
    const Pen tree = pen.Part();
    tree.Limb({0, 0, 0}, {0.06f, 1.1f, 0}, 0.17f, 0.11f, wood);
    tree.Limb({0.06f, 1.1f, 0}, {-0.1f, 2.2f, 0}, 0.11f, 0.03f, wood);
    struct Branch { Vec3 from, to, tip; };
    static constexpr Branch branches[] = {
        {{0.04f, 0.9f, 0}, {0.5f, 1.35f, 0.1f}, {0.62f, 1.85f, 0.1f}},
        {{0.04f, 1.15f, 0}, {-0.5f, 1.5f, 0}, {-0.78f, 1.95f, 0.1f}},
        {{0, 1.5f, 0}, {0.3f, 1.85f, -0.2f}, {0.36f, 2.25f, -0.2f}},
        {{0.04f, 1.3f, 0}, {0.1f, 1.6f, 0.5f}, {0, 2, 0.7f}}};
    for (const Branch& branch : branches) {
        tree.Limb(branch.from, branch.to, 0.075f, 0.05f, wood);
        tree.Limb(branch.to, branch.tip, 0.05f, 0.015f, wood);
    }
    for (const Vec3 moss : {Vec3(0.05f, 0.12f, 0), Vec3(0.48f, 1.36f, 0.08f), Vec3(-0.46f, 1.5f, 0)})
        pen.Part(0.1f).Ball(moss, {0.17f, 0.09f, 0.17f}, Hex(0x6f9a5c));
}

void Bush(const Pen& pen, Color color, float) {
    const Color leaf = Or(color, Hex(0x63a844));
    const Pen bush = pen.Part();
    bush.Ball({-0.3f, 0.28f, 0}, {0.36f, 0.32f, 0.34f}, Lighter(leaf, -0.1f));
    bush.Ball({0.3f, 0.26f, 0}, {0.36f, 0.3f, 0.34f}, leaf);
    bush.Ball({0, 0.42f, 0}, {0.38f, 0.36f, 0.36f}, Lighter(leaf, 0.06f));
    for (int i = 0; i < 5; ++i)
        bush.Mark({0, 0.36f, 0}, {0.5f, 0.36f, 0.36f}, static_cast<float>(i) * 72, 20 + static_cast<float>(i % 2) * 25,
                  {0.045f, 0.045f}, Hex(0xe0484a));
}

void Rock(const Pen& pen, Color color, float) {
    const Color stone = Or(color, Stone);
    const Pen rock = pen.Part();
    rock.Ball({0, 0.3f, 0}, {0.55f, 0.42f, 0.5f}, stone);
    rock.Ball({0.36f, 0.16f, -0.1f}, {0.34f, 0.24f, 0.3f}, Lighter(stone, -0.12f));
    rock.Mark({0, 0.3f, 0}, {0.55f, 0.42f, 0.5f}, 160, 30, {0.16f, 0.06f}, Lighter(stone, 0.3f));
}

void Boulder(const Pen& pen, Color color, float time) {
    Rock(pen.At({0, 0, 0}, {0, 40, 0}, Vec3(2.1f)), color, time);
    Rock(pen.At({1.0f, 0, 0.3f}, {0, 0, 0}, Vec3(1.1f)), color, time);
}

void Grass(const Pen& pen, Color color, float time) {
    const Color blade = Or(color, Hex(0x6cb03e));
    const Pen tuft = pen.Bare();
    for (int i = -2; i <= 2; ++i) {
        const float x = static_cast<float>(i), lean = 0.02f * std::sin(time * 1.7f + x);
        tuft.Plate(
            {{x * 0.06f - 0.04f, 0, 0}, {x * 0.13f + lean, 0.32f - 0.035f * x * x, 0}, {x * 0.06f + 0.04f, 0, 0}},
            Lighter(blade, i % 2 ? -0.14f : 0.14f));
    }
}

void Flower(const Pen& pen, Color color, float time) {
    const Color petal = Or(color, Hex(0xf6d048));
    const Vec3 head(0.02f * std::sin(time * 1.3f), 0.26f, 0);
    pen.Limb({0, 0, 0}, head, 0.012f, 0.012f, Hex(0x4f9440));
    for (int i = 0; i < 5; ++i)
        pen.Ball(head + Vec3(std::sin(static_cast<float>(i) * 1.2566f), std::cos(static_cast<float>(i) * 1.2566f), 0) *
                            0.055f,
                 0.045f, petal);
    for (const float side : {-0.02f, 0.02f}) pen.Ball(head + Vec3(0, 0, side), 0.035f, Hex(0xc8782a));
}

void Poppy(const Pen& pen, Color color, float time) { Flower(pen, Or(color, Hex(0xf0604c)), time); }
void Bluebell(const Pen& pen, Color color, float time) { Flower(pen, Or(color, Hex(0x8c8cf4)), time); }
void Daisy(const Pen& pen, Color color, float time) { Flower(pen, Or(color, Hex(0xffffff)), time); }

void Mushroom(const Pen& pen, Color color, float) {
    const Color cap = Or(color, Hex(0xd8503c));
    const Pen one = pen.Part();
    one.Cone({0, 0, 0}, {0, 0.18f, 0}, 0.07f, 0.055f, Hex(0xf2e8d2));
    one.Ball({0, 0.2f, 0}, {0.17f, 0.1f, 0.17f}, cap);
    for (int i = 0; i < 5; ++i)
        one.Mark({0, 0.2f, 0}, {0.17f, 0.1f, 0.17f}, static_cast<float>(i) * 72, 40, {0.03f, 0.022f}, Hex(0xfff6e6));
}

void Stump(const Pen& pen, Color, float) {
    const Pen stump = pen.Part();
    stump.Cone({0, 0, 0}, {0, 0.36f, 0}, 0.34f, 0.28f, Bark, Hex(0xd8b07a));
    stump.Mark({0, 0.1f, 0}, Vec3(0.262f), 0, 89, {0.14f, 0.14f}, Hex(0xb88a54));
}

void Crystals(const Pen& pen, Color color, float time) {
    const Color ice = Or(color, Hex(0x6ac8e8));
    pen.Glow({0, 0.5f, 0}, 0.9f + 0.05f * std::sin(time * 2), {Vec3(ice), 0.3f});
    for (int i = -1; i <= 1; ++i) {
        const float x = static_cast<float>(i), high = i == 0 ? 1.1f : 0.65f;
        const Pen one = pen.At({x * 0.26f, 0, 0}, {0, 0, -x * 18}).Part(i == 0 ? 0.02f : 0.0f);
        one.Plate({{-0.14f, 0, 0}, {-0.17f, high * 0.7f, 0}, {0, high, 0}, {0, 0, 0}}, Lighter(ice, 0.35f));
        one.Plate({{0.14f, 0, 0}, {0.17f, high * 0.7f, 0}, {0, high, 0}, {0, 0, 0}}, Lighter(ice, -0.12f));
    }
}

/// What can be gathered sparkles.
void Sparkles(const Pen& pen, float high, float time) {
    for (int i = 0; i < 3; ++i) {
        const float part = std::fmod(time * 0.6f + static_cast<float>(i) / 3, 1.0f);
        pen.Glow(
            {0.3f * std::sin(static_cast<float>(i) * 2.4f), high + part * 0.7f, -0.05f}, 0.09f, {1, 1, 0.7f, 1 - part});
    }
}

void Herbs(const Pen& pen, Color, float time) {
    for (int i = 0; i < 7; ++i) {
        const float x = static_cast<float>(i - 3), turn = x * 22;
        const Pen leaf = pen.At({0, 0, 0}, {0, 0, -turn}).Part(0.02f * static_cast<float>(i % 2));
        leaf.Plate({{0, 0.05f, 0}, {-0.08f, 0.34f, 0}, {0, 0.62f, 0}, {0.08f, 0.34f, 0}},
                   i % 2 ? Hex(0x4fbf68) : Hex(0x86d860));
    }
    Sparkles(pen.Part(0.5f), 0.3f, time);
}

/// Broken open, so that one sees what is in it.
void Ore(const Pen& pen, Color color, float time) {
    const Color stone = Hex(0x7c7f8a), metal = Or(color, Hex(0xe88a4a));
    const Pen rock = pen.Part();
    rock.Plate({{-0.52f, 0, 0}, {-0.46f, 0.3f, 0}, {-0.2f, 0.56f, 0}, {0.02f, 0.36f, 0}, {-0.06f, 0, 0}}, stone);
    rock.Plate({{-0.2f, 0.56f, 0}, {0.16f, 0.62f, 0}, {0.3f, 0.34f, 0}, {0.02f, 0.36f, 0}}, Lighter(stone, 0.4f));
    rock.Plate({{-0.06f, 0, 0}, {0.02f, 0.36f, 0}, {0.3f, 0.34f, 0}, {0.36f, 0, 0}}, Lighter(stone, 0.15f));
    rock.Plate(
        {{0.36f, 0, 0}, {0.3f, 0.34f, 0}, {0.16f, 0.62f, 0}, {0.46f, 0.36f, 0}, {0.54f, 0, 0}}, Lighter(stone, -0.2f));
    const Pen veins = pen.Part(0.3f);
    for (const Vec3 at :
         {Vec3(-0.3f, 0.26f, 0.1f), Vec3(0.14f, 0.17f, 0.13f), Vec3(0.06f, 0.48f, 0.08f), Vec3(0.42f, 0.2f, 0.07f)})
        veins.Plate({{at.x - at.z, at.y, 0},
                     {at.x, at.y + 0.8f * at.z, 0},
                     {at.x + at.z, at.y, 0},
                     {at.x, at.y - 0.7f * at.z, 0}},
                    Lighter(metal, at.y > 0.4f ? 0.35f : 0));
    Sparkles(pen.Part(0.5f), 0.35f, time);
}

void Pebbles(const Pen& pen, Color color, float) {
    const Pen stones = pen.Bare();
    for (const Vec3 at : {Vec3(-0.14f, 0.03f, 0), Vec3(0.05f, 0.05f, 0.06f), Vec3(0.2f, 0.03f, -0.04f)})
        stones.Ball(at, {at.y * 1.9f, at.y, at.y * 1.6f}, Or(color, Hex(0xb0a898)));
}

/// What lies flat on the ground, so that one sees oneself pass it.
template <std::size_t Count>
void Flat(const Pen& pen, const Vec3 (&stones)[Count], Color color) {
    for (std::size_t i = 0; i < Count; ++i) {
        Vec3 edge[9];
        for (int k = 0; k < 9; ++k) {
            const float angle = static_cast<float>(k) * 0.698f,
                        rough = 1 + 0.1f * std::sin(angle * 3 + static_cast<float>(i) * 2);
            edge[k] = {stones[i].x + std::sin(angle) * stones[i].y * rough, 0.01f,
                       stones[i].z + std::cos(angle) * stones[i].y * rough * 0.85f};
        }
        pen.Part(-0.2f).Plate(edge, Lighter(color, 0.08f * static_cast<float>(i % 3)));
    }
}

void Slabs(const Pen& pen, Color color, float) {
    static constexpr Vec3 stones[] = {
        {-0.9f, 0.42f, -0.2f}, {0, 0.5f, 0.2f}, {0.95f, 0.44f, -0.1f}, {0.4f, 0.3f, -0.75f}, {-0.4f, 0.32f, 0.95f}};
    Flat(pen, stones, Or(color, Hex(0xbcb8a8)));
}

void Puddle(const Pen& pen, Color color, float time) {
    const Pen water = pen.Part(-0.2f);
    // Small and pale, so that nobody takes it for a pond.
    for (const Vec3 pool : {Vec3(0, 0.75f, 0), Vec3(0.6f, 0.42f, 0.3f)})
        water.Ball({pool.x, 0.01f, pool.z}, {pool.y, 0.01f, pool.y * 0.8f}, Or(color, Hex(0xa6d0d8)));
    const Pen shine = pen.Bare();
    for (const float x : {-0.4f, 0.2f})
        shine.Limb({x, 0.02f, 0.2f * x}, {x + 0.4f + 0.05f * std::sin(time * 2), 0.02f, 0.2f * x}, 0.02f, 0.02f,
                   {1, 1, 1, 0.6f});
}

void Flowerbed(const Pen& pen, Color color, float time) {
    constexpr Color petals[] = {Hex(0xf08ab0), Hex(0xf6d048), Hex(0xffffff), Hex(0xb08af0)};
    for (int i = 0; i < 9; ++i) {
        const float angle = static_cast<float>(i) * 2.4f, out = 0.3f * std::sqrt(static_cast<float>(i));
        Flower(pen.At({std::sin(angle) * out, 0, std::cos(angle) * out}, {0, 0, 0}, Vec3(0.8f)).Part(),
               Or(color, petals[i % 4]), time + static_cast<float>(i));
    }
}

/// Where the i-th of many small things lies that fell around one point.
Vec3 Strewn(int i, float step) {
    const float angle = static_cast<float>(i) * 2.4f, out = step * std::sqrt(static_cast<float>(i) + 0.5f);
    return {std::sin(angle) * out, 0.012f, std::cos(angle) * out};
}

constexpr float matt = 0.85f;  // what is a little clear isn't shaded like a ball
void Clumps(const Pen& ground, Color color) {
    for (const Vec3 clump : {Vec3(-0.35f, 0.8f, 0.1f), Vec3(0.4f, 0.75f, -0.15f), Vec3(0, 0.7f, 0.4f)})
        ground.Ball({clump.x, 0, clump.z}, {clump.y, 0.004f, clump.y * 0.8f}, color);
}

void Daisies(const Pen& pen, Color color, float) {
    Clumps(pen.Bare(), Or(color, Hex(0x79b248, matt)));
    const Pen heads = pen.Bare();
    for (int i = 0; i < 14; ++i) {
        const Vec3 at = Strewn(i, 0.26f);
        heads.Ball(at, {0.075f, 0.03f, 0.075f}, Hex(0xffffff));
        heads.Ball(at + Vec3(0, 0.03f, 0), 0.03f, Hex(0xf6c838));
    }
}

/// Its tips shine in the dark.
void Moss(const Pen& pen, Color color, float) {
    Clumps(pen.Bare(), Or(color, Hex(0x4a7a6a, matt)));
    const Pen shine = pen.Bare();
    for (int i = 0; i < 11; ++i) {
        const Vec3 at = Strewn(i, 0.28f);
        shine.Glow(at, 0.16f, Hex(0x6ae8d0, 0.5f));
        shine.Ball(at, {0.035f, 0.03f, 0.035f}, Hex(0xc8fff0));
    }
}

void Leaves(const Pen& pen, Color color, float) {
    constexpr Color fallen[] = {Hex(0xd88a34), Hex(0xc85c30), Hex(0xe0b048), Hex(0x9a6a34)};
    const Pen flat = pen.Bare();
    for (int i = 0; i < 16; ++i)
        flat.At(Strewn(i, 0.3f), {0, static_cast<float>(i) * 77, 0})
            .Ball({0, 0, 0}, {0.13f, 0.01f, 0.06f}, Or(color, fallen[i % 4]));
}

void MushroomRing(const Pen& pen, Color color, float time) {
    constexpr int count = 9;
    for (int i = 0; i < count; ++i) {
        const float angle = static_cast<float>(i) * engine::FullCircle / count;
        Mushroom(
            pen.At({std::sin(angle) * 0.95f, 0, std::cos(angle) * 0.85f}, {0, 0, 0}, Vec3(0.7f)).Part(), color, time);
    }
}

void Bones(const Pen& pen, Color color, float) {
    const Color bone = Or(color, Hex(0xe4dcc4));
    const Pen flat = pen.Part();
    for (int i = 0; i < 4; ++i) {
        const float x = static_cast<float>(i) * 0.24f - 0.5f;
        flat.Limb({x, 0.02f, -0.32f}, {x + 0.1f, 0.05f, 0.3f}, 0.03f, 0.022f, bone);
    }
    flat.Limb({-0.7f, 0.04f, 0}, {0.5f, 0.04f, 0.04f}, 0.035f, 0.035f, bone);
    flat.Ball({0.72f, 0.1f, 0.04f}, {0.17f, 0.12f, 0.13f}, bone);
    flat.Mark({0.72f, 0.1f, 0.04f}, {0.17f, 0.12f, 0.13f}, 160, 20, {0.035f, 0.035f}, Hex(0x4a4038));
}

void Reeds(const Pen& pen, Color, float time) {
    const Pen stalks = pen.Bare();
    for (int i = -2; i <= 2; ++i) {
        const float x = static_cast<float>(i), lean = 0.03f * std::sin(time * 1.4f + x),
                    high = 0.62f - 0.06f * std::abs(x);
        stalks.Limb({x * 0.06f, 0, 0}, {x * 0.1f + lean, high, 0}, 0.014f, 0.008f, Hex(0x7a9a4a));
        if (i % 2 == 0)
            stalks.Limb({x * 0.1f + lean, high - 0.16f, 0}, {x * 0.1f + lean, high, 0}, 0.03f, 0.03f, Hex(0x7a4a2a));
    }
}

/// Too deep to wade through, as stones and reeds around it tell.
void Pond(const Pen& pen, Color color, float time) {
    const Color water = Or(color, Hex(0x5fb4dc));
    const auto shore = [](float wider, float out) {
        std::array<Vec3, 26> edge;
        for (std::size_t i = 0; i < edge.size(); ++i) {
            const float angle = static_cast<float>(i) * 0.2417f, rough = 1 + 0.06f * std::sin(angle * 3 + 1);
            edge[i] = {std::sin(angle) * (2.55f * rough + wider), out, std::cos(angle) * (2.25f * rough + wider)};
        }
        return edge;
    };
    const Pen flat = pen.Bare();
    flat.Plate(shore(0.3f, 0), Hex(0xb89c6c));
    pen.Part(0.1f).Plate(shore(0, 0.01f), water);
    pen.Part(0.2f).Plate(shore(-0.7f, 0.01f), Lighter(water, -0.14f));
    const Pen on = pen.Part(0.3f);
    for (const Vec3 leaf : {Vec3(-1.2f, 0.02f, 0.5f), Vec3(-0.8f, 0.02f, 0.1f), Vec3(1.3f, 0.02f, -0.5f)})
        on.Ball(leaf, {0.26f, 0.02f, 0.2f}, Hex(0x5aa84a));
    const Pen shine = pen.Part(0.3f).Bare();
    for (const Vec3 wave : {Vec3(0.2f, 0.02f, 0.7f), Vec3(-0.5f, 0.02f, -0.7f), Vec3(0.8f, 0.02f, 0.1f)})
        shine.Limb(
            wave, wave + Vec3(0.6f + 0.1f * std::sin(time * 1.5f + wave.x), 0, 0), 0.025f, 0.025f, {1, 1, 1, 0.55f});
    constexpr int glints = 6;  // of the sun, each in its turn
    for (int i = 0; i < glints; ++i) {
        const Vec3 at = Strewn(i, 0.75f);
        shine.Glow(at, 0.3f * std::max(std::sin(time * 2.2f + static_cast<float>(i) * 2), 0.0f), {1, 1, 0.9f, 0.95f});
    }
    for (int i = 0; i < 7; ++i) {
        const float angle = static_cast<float>(i) * 0.9f + 0.4f;
        const Vec3 at(std::sin(angle) * 2.7f, 0.06f, std::cos(angle) * 2.4f);
        if (i % 3 == 0) Reeds(pen.At(at, {0, 0, 0}, Vec3(1.3f)), color, time);
        else pen.Part(0.4f).Ball(at, {0.26f, 0.15f, 0.2f}, Lighter(Stone, 0.06f * static_cast<float>(i % 3)));
    }
}

void Fence(const Pen& pen, Color color, float) {
    const Color wood = Or(color, Hex(0xa87a4a));
    constexpr float half = 2.5f;
    const Pen rails = pen.Part();
    for (const float height : {0.34f, 0.66f})
        rails.Box({-half, height - 0.05f, -0.03f}, {half, height + 0.05f, 0.03f}, Lighter(wood, 0.08f));
    for (int i = 0; i < 5; ++i) {
        const float x = -half + static_cast<float>(i) * half / 2;
        pen.Part(0.02f).Box({x - 0.08f, 0, -0.08f}, {x + 0.08f, 0.92f, 0.08f}, wood);
    }
}

/// One piece of a row: many small bushes, which grow together.
void Hedge(const Pen& pen, Color color, float) {
    struct Bush { Vec3 at; float radius, light; };
    static constexpr Bush bushes[] = {
        {{-0.55f, 0.32f, -0.2f}, 0.4f, -0.16f}, {{0.1f, 0.3f, -0.28f}, 0.42f, -0.08f},
        {{0.6f, 0.34f, -0.12f}, 0.4f, -0.18f},  {{-0.3f, 0.36f, 0.24f}, 0.42f, -0.12f},
        {{0.4f, 0.34f, 0.26f}, 0.42f, -0.1f},   {{-0.35f, 0.78f, 0}, 0.36f, 0.04f},
        {{0.3f, 0.84f, 0.06f}, 0.4f, 0.1f}};
    const Color leaf = Or(color, Hex(0x4f9a3c));
    const Pen hedge = pen.Part();
    for (const Bush& bush : bushes) {
        hedge.Ball(bush.at, bush.radius, Lighter(leaf, bush.light));
        for (const float yaw : {20.0f, 140.0f, 260.0f})
            hedge.Mark(bush.at, Vec3(bush.radius), yaw + bush.at.x * 90, 50, {0.09f, 0.05f},
                       Lighter(leaf, bush.light + 0.2f), 20);
    }
}

constexpr Thing all[] = {
    {"tree", Tree, Thing::Kept::Grown},
    {"pine", Pine, Thing::Kept::Grown},
    {"birch", Birch, Thing::Kept::Grown},
    {"willow", Willow, Thing::Kept::Grown},
    {"dead tree", DeadTree, Thing::Kept::Grown},
    {"bush", Bush, Thing::Kept::Grown},
    {"rock", Rock, Thing::Kept::Grown},
    {"boulder", Boulder, Thing::Kept::Grown},
    {"grass", Grass, Thing::Kept::Never},
    {"flower", Flower, Thing::Kept::Never},
    {"poppy", Poppy, Thing::Kept::Never},
    {"bluebell", Bluebell, Thing::Kept::Never},
    {"daisy", Daisy, Thing::Kept::Never},
    {"mushroom", Mushroom, Thing::Kept::Never},
    {"stump", Stump, Thing::Kept::Grown},
    {"crystals", Crystals, Thing::Kept::Never},
    {"herbs", Herbs, Thing::Kept::Never},
    {"ore", Ore, Thing::Kept::Never},
    {"pebbles", Pebbles, Thing::Kept::Never},
    {"reeds", Reeds, Thing::Kept::Never},
    {"pond", Pond, Thing::Kept::Never, true},
    {"fence", Fence, Thing::Kept::Roughly},
    {"hedge", Hedge, Thing::Kept::Roughly},
    {"slabs", Slabs, Thing::Kept::Exactly, true},
    {"puddle", Puddle, Thing::Kept::Exactly, true},
    {"flowerbed", Flowerbed, Thing::Kept::Exactly, true},
    {"daisies", Daisies, Thing::Kept::Exactly, true},
    {"moss", Moss, Thing::Kept::Exactly, true},
    {"leaves", Leaves, Thing::Kept::Exactly, true},
    {"mushroom ring", MushroomRing, Thing::Kept::Exactly, true},
    {"bones", Bones, Thing::Kept::Exactly, true}};

}  // namespace

std::span<const Thing> Plants() { return all; }

}  // namespace looks
