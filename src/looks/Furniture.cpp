#include <cmath>

#include "looks/Held.h"
#include "looks/Things.h"

namespace looks {
namespace {

constexpr Color Oak = Hex(0xa06a38), DarkOak = Hex(0x6e4526), Iron = Hex(0x5a616c), Gold = Hex(0xe8b84a),
                Stone = Hex(0xb4ada2), Cream = Hex(0xf6ecd2);

Color Or(Color color, Color usual) { return color.a > 0 ? color : usual; }

void Flame(const Pen& pen, Vec3 at, float size, float time) {
    const float flicker = 0.12f * std::sin(time * 11) + 0.08f * std::sin(time * 17);
    pen.Glow(at + Vec3(0, size * 0.6f, 0), size * 2.4f, {1, 0.65f, 0.2f, 0.3f});
    pen.Plate({at + Vec3(-size * 0.5f, size * 0.3f, 0), at + Vec3(-size * 0.36f, size, 0),
               at + Vec3(size * flicker, size * 1.8f, 0), at + Vec3(size * 0.4f, size * 0.9f, 0),
               at + Vec3(size * 0.5f, size * 0.3f, 0), at},
              Hex(0xff7a2a));
    pen.Plate({at + Vec3(-size * 0.28f, size * 0.3f, -0.01f), at + Vec3(size * flicker * 0.6f, size * 1.1f, -0.01f),
               at + Vec3(size * 0.28f, size * 0.3f, -0.01f), at + Vec3(0, 0, -0.01f)},
              Hex(0xffe27a));
}

void Table(const Pen& pen, Color color, float) {
    const Color wood = Or(color, Oak);
    const Pen table = pen.Part();
    for (const float x : {-0.8f, 0.8f})
        for (const float z : {0.3f, -0.3f})
            table.Box({x - 0.06f, 0, z - 0.06f}, {x + 0.06f, 0.74f, z + 0.06f}, Lighter(wood, -0.3f));
    pen.Part(0.2f).Box({-1, 0.74f, -0.45f}, {1, 0.84f, 0.45f}, wood);
}

void RoundTable(const Pen& pen, Color color, float) {
    const Color wood = Or(color, Oak);
    const Pen table = pen.Part();
    table.Cone({0, 0, 0}, {0, 0.1f, 0}, 0.36f, 0.3f, Lighter(wood, -0.3f));
    table.Cone({0, 0.1f, 0}, {0, 0.7f, 0}, 0.1f, 0.1f, Lighter(wood, -0.3f));
    pen.Part(0.2f).Cone({0, 0.7f, 0}, {0, 0.79f, 0}, 0.72f, 0.72f, wood, Lighter(wood, 0.22f));
}

void Stool(const Pen& pen, Color color, float) {
    const Color wood = Or(color, DarkOak);
    const Pen stool = pen.Part();
    for (const float x : {-0.14f, 0.14f}) stool.Limb({x, 0.02f, 0}, {x * 0.7f, 0.42f, 0}, 0.035f, 0.035f, wood);
    stool.Cone({0, 0.42f, 0}, {0, 0.5f, 0}, 0.24f, 0.24f, Lighter(wood, 0.15f), Lighter(wood, 0.35f));
}

void Counter(const Pen& pen, Color color, float) {
    const Color wood = Or(color, Oak);
    const Pen desk = pen.Part();
    desk.Box({-1.3f, 0, -0.3f}, {1.3f, 0.66f, 0.3f}, wood);
    const Pen front = pen.Part(0.3f);
    for (int i = -1; i <= 1; ++i)
        front.Box({static_cast<float>(i) * 0.84f - 0.34f, 0.12f, 0.3f},
                  {static_cast<float>(i) * 0.84f + 0.34f, 0.56f, 0.33f}, Lighter(wood, -0.18f));
    pen.Part(0.35f).Box({-1.42f, 0.66f, -0.4f}, {1.42f, 0.76f, 0.42f}, Lighter(wood, 0.2f));
}

/// Shelves with something on each.
template <class Put>
void DrawShelves(const Pen& pen, Color wood, Put&& put) {
    pen.Part().Box({-0.9f, 0, -0.16f}, {0.9f, 2.2f, 0.1f}, Lighter(wood, -0.35f));
    const Pen boards = pen.Part(0.1f);
    for (int level = 0; level < 4; ++level) {
        const float height = 0.12f + 0.55f * static_cast<float>(level);
        boards.Box({-0.9f, height - 0.05f, 0}, {0.9f, height, 0.2f}, wood);
        const Pen row = pen.At({0, height, 0.14f}).Part(0.2f);
        for (int i = 0; i < 6; ++i) put(row.At({-0.72f + 0.29f * static_cast<float>(i), 0, 0}), level * 6 + i);
    }
    for (const float x : {-0.92f, 0.92f}) pen.Part(0.25f).Box({x - 0.05f, 0, -0.16f}, {x + 0.05f, 2.25f, 0.22f}, wood);
}

void Bookshelf(const Pen& pen, Color color, float) {
    constexpr Color covers[] = {Hex(0xb8483a), Hex(0x3a6ab0), Hex(0x3f8a56), Hex(0xc89a3a), Hex(0x7a4a92)};
    DrawShelves(pen, Or(color, DarkOak), [&](const Pen& spot, int i) {
        for (int k = 0; k < 3; ++k) {
            const float high = 0.3f + 0.05f * static_cast<float>((i * 7 + k * 3) % 4),
                        x = static_cast<float>(k) * 0.09f - 0.12f;
            spot.Box({x, 0, 0}, {x + 0.08f, high, 0.02f}, covers[(i * 3 + k) % 5]);
        }
    });
}

void Potions(const Pen& pen, Color color, float) {
    constexpr Color juices[] = {Hex(0xe85a5a), Hex(0x5ac8a0), Hex(0x5a8ae8), Hex(0xe8b84a), Hex(0xb06ad8)};
    DrawShelves(pen, Or(color, Oak), [&](const Pen& spot, int i) {
        if (i % 4 == 3) return spot.Box({-0.1f, 0, 0}, {0.1f, 0.2f, 0.02f}, Hex(0xc89a5a));
        spot.Ball({0, 0.1f, 0}, {0.1f, 0.1f, 0.04f}, juices[i % 5]);
        spot.Limb({0, 0.18f, 0}, {0, 0.25f, 0}, 0.035f, 0.03f, Lighter(juices[i % 5], 0.5f));
    });
}

void WeaponRack(const Pen& pen, Color color, float time) {
    const Color wood = Or(color, DarkOak);
    pen.Part().Box({-1, 0.2f, -0.1f}, {1, 0.34f, 0}, wood);
    pen.Part().Box({-1, 1.1f, -0.1f}, {1, 1.24f, 0}, wood);
    const Held all[] = {{.tool = Tool::Sword}, {.tool = Tool::Axe}, {.tool = Tool::Greatsword}, {.tool = Tool::Spear}};
    for (int i = 0; i < 4; ++i)
        Draw(pen.At({-0.72f + 0.48f * static_cast<float>(i), i == 3 ? 0.62f : 0.42f, 0.1f}).Part(0.2f), all[i], time);
}

void Anvil(const Pen& pen, Color, float) {
    const Pen stump = pen.Part();
    stump.Cone({0, 0, 0}, {0, 0.4f, 0}, 0.3f, 0.28f, DarkOak, Oak);
    const Pen anvil = pen.Part(0.2f);
    anvil.Box({-0.16f, 0.42f, -0.1f}, {0.16f, 0.56f, 0.1f}, Iron);
    anvil.Box({-0.3f, 0.56f, -0.14f}, {0.26f, 0.72f, 0.14f}, Lighter(Iron, 0.12f));
    anvil.Limb({0.26f, 0.65f, 0}, {0.52f, 0.69f, 0}, 0.08f, 0.02f, Lighter(Iron, 0.12f));
}

/// As it lies on an anvil.
void HotBlade(const Pen& pen, Color, float) {
    const Pen blade = pen.At({-0.18f, 0.74f, 0.02f}, {0, 0, -90}).Part(0.4f);
    blade.Box({0, 0, 0}, {0.035f, 0.5f, 0.05f}, Hex(0xff8a3a));
    blade.Glow({0, 0.28f, 0}, 0.3f, {1, 0.5f, 0.1f, 0.35f});
}

void Forge(const Pen& pen, Color color, float time) {
    const Color stone = Or(color, Hex(0x8a7a72));
    pen.Part().Box({-0.95f, 0, -0.6f}, {0.95f, 0.8f, 0.4f}, stone);
    const Pen chimney = pen.Part(-0.1f);
    chimney.Box({-0.95f, 0.8f, -0.6f}, {0.95f, 2.0f, -0.3f}, Lighter(stone, -0.2f));
    chimney.Plate(
        {{-1.0f, 1.75f, 0.3f}, {-0.55f, 2.5f, 0}, {0.55f, 2.5f, 0}, {1.0f, 1.75f, 0.3f}}, Lighter(stone, 0.08f));
    chimney.Box({-0.55f, 2.5f, -0.5f}, {0.55f, 4.2f, 0}, stone);
    const Pen coals = pen.Part(0.3f);
    coals.Ball({0, 0.84f, 0}, {0.62f, 0.12f, 0.3f}, Hex(0x4a2a22));
    for (int i = -2; i <= 2; ++i)
        Flame(coals, {static_cast<float>(i) * 0.2f, 0.86f, 0.05f}, 0.22f - 0.03f * std::abs(static_cast<float>(i)),
              time + static_cast<float>(i));
    const Pen bricks = pen.Part(0.35f);
    for (int i = 0; i < 6; ++i)
        bricks.Box(
            {-0.82f + 0.3f * static_cast<float>(i % 3 * 2) * 0.9f, 0.16f + 0.3f * static_cast<float>(i / 3), 0.4f},
            {-0.5f + 0.3f * static_cast<float>(i % 3 * 2) * 0.9f, 0.32f + 0.3f * static_cast<float>(i / 3), 0.42f},
            Lighter(stone, 0.15f));
}

/// How a forge's fire rises under the bellows, and sinks again.
void Blaze(const Pen& pen, Color, float time, float part) {
    const Pen fire = pen.Part();
    for (int i = -2; i <= 2; ++i)
        Flame(fire, {static_cast<float>(i) * 0.22f, 0.86f, 0.1f}, 0.6f * std::sin(part * 3.14159f),
              time + static_cast<float>(i));
}
void NoBlaze(const Pen&, Color, float) {}

void Fireplace(const Pen& pen, Color color, float time) {
    const Color stone = Or(color, Stone);
    const Pen hearth = pen.Part();
    hearth.Box({-0.95f, 0, -0.3f}, {0.95f, 1.5f, 0.2f}, stone);
    hearth.Box({-0.6f, 1.5f, -0.3f}, {0.6f, 4, 0.05f}, Lighter(stone, -0.06f));
    const Pen bricks = pen.Bare(0.02f);
    for (int row = 0; row < 9; ++row)
        for (const float x : {-0.34f, 0.2f}) {
            const float from = x + (row % 2 == 0 ? 0.0f : 0.16f), low = 1.68f + 0.25f * static_cast<float>(row);
            bricks.Plate({{from - 0.18f, low, 0.06f},
                          {from - 0.18f, low + 0.16f, 0.06f},
                          {from + 0.16f, low + 0.16f, 0.06f},
                          {from + 0.16f, low, 0.06f}},
                         Lighter(stone, row % 3 == 0 ? 0.16f : -0.16f));
        }
    const Pen mouth = pen.Part(1.2f);
    mouth.Plate({{-0.6f, 0.08f, 0.21f},
                 {-0.6f, 0.8f, 0.21f},
                 {-0.35f, 1.1f, 0.21f},
                 {0.35f, 1.1f, 0.21f},
                 {0.6f, 0.8f, 0.21f},
                 {0.6f, 0.08f, 0.21f}},
                Hex(0x3a2420));
    const Pen fire = pen.Part(1.5f);
    for (const float side : {-1.0f, 1.0f})
        fire.Limb({side * 0.35f, 0.14f, 0.25f}, {-side * 0.25f, 0.22f, 0.25f}, 0.07f, 0.07f, DarkOak);
    for (int i = -1; i <= 1; ++i)
        Flame(fire, {static_cast<float>(i) * 0.22f, 0.2f, 0.27f}, i == 0 ? 0.38f : 0.25f, time + static_cast<float>(i));
    pen.Part(0.35f).Box({-1.1f, 1.42f, 0}, {1.1f, 1.56f, 0.34f}, Oak);
}

void Altar(const Pen& pen, Color color, float time) {
    const Color stone = Or(color, Hex(0xe8e4da));
    pen.Part().Box({-1.1f, 0, -0.5f}, {1.1f, 0.2f, 0.6f}, Lighter(stone, -0.1f));
    pen.Part(0.05f).Box({-0.75f, 0.2f, -0.3f}, {0.75f, 0.95f, 0.3f}, stone);
    const Pen cloth = pen.Part(0.2f);
    cloth.Plate(
        {{-0.3f, 0.35f, 0.32f}, {-0.3f, 0.96f, 0.32f}, {0.3f, 0.96f, 0.32f}, {0.3f, 0.35f, 0.32f}, {0, 0.22f, 0.32f}},
        Hex(0x4a7ac8));
    cloth.Ball({0, 0.65f, 0.34f}, {0.1f, 0.1f, 0.01f}, Gold);
    for (const float x : {-0.58f, 0.58f}) {
        const Pen candle = pen.Part(0.25f);
        candle.Cone({x, 0.95f, 0}, {x, 1.22f, 0}, 0.05f, 0.05f, Cream);
        Flame(candle, {x, 1.22f, -0.02f}, 0.08f, time + x);
    }
}

void Statue(const Pen& pen, Color color, float time) {
    const Color stone = Or(color, Hex(0xdcd8ce));
    pen.Part().Box({-0.5f, 0, -0.5f}, {0.5f, 0.6f, 0.5f}, Lighter(stone, -0.12f));
    const Pen figure = pen.Part(0.1f);
    figure.Glow({0, 2.0f, 0}, 1.4f + 0.05f * std::sin(time), {1, 0.95f, 0.7f, 0.35f});
    figure.Cone({0, 0.6f, 0}, {0, 1.7f, 0}, 0.42f, 0.2f, stone);
    figure.Ball({0, 1.98f, 0}, 0.22f, stone);
    for (const float side : {-1.0f, 1.0f}) {
        figure.Plate({{side * 0.1f, 1.6f, -0.1f},
                      {side * 0.95f, 2.35f, -0.2f},
                      {side * 0.85f, 1.7f, -0.2f},
                      {side * 0.6f, 1.25f, -0.2f},
                      {side * 0.1f, 1.1f, -0.1f}},
                     Lighter(stone, 0.25f));
        figure.Limb({side * 0.18f, 1.58f, 0}, {0, 1.45f, 0.28f}, 0.08f, 0.06f, stone);
    }
    figure.Limb({-0.2f, 2.28f, 0}, {0.2f, 2.28f, 0}, 0.03f, 0.03f, Gold);
}

void Column(const Pen& pen, Color color, float) {
    const Color stone = Or(color, Hex(0xe4ddce));
    const Pen column = pen.Part();
    column.Box({-0.32f, 0, -0.32f}, {0.32f, 0.26f, 0.32f}, Lighter(stone, -0.08f));
    column.Cone({0, 0.26f, 0}, {0, 3.6f, 0}, 0.24f, 0.21f, stone);
    pen.Part(0.1f).Box({-0.32f, 3.6f, -0.32f}, {0.32f, 3.85f, 0.32f}, Lighter(stone, -0.05f));
}

void Lamp(const Pen& pen, Color, float time) {
    const Pen lamp = pen.Part();
    lamp.Limb({0, 0, 0}, {0, 1.9f, 0}, 0.05f, 0.035f, Iron);
    lamp.Glow({0, 2.1f, 0}, 0.75f + 0.03f * std::sin(time * 5), {1, 0.8f, 0.4f, 0.35f});
    lamp.Box({-0.13f, 1.95f, -0.13f}, {0.13f, 2.25f, 0.13f}, Hex(0xffdf8a));
    lamp.Cone({0, 2.25f, 0}, {0, 2.42f, 0}, 0.2f, 0.03f, Iron);
}

void Chandelier(const Pen& pen, Color, float time) {
    const Pen ring = pen.Part();
    ring.Limb({0, 0, 0}, {0, 1.6f, 0}, 0.02f, 0.02f, Iron);
    for (int i = 0; i < 6; ++i) {
        const float angle = static_cast<float>(i) * 1.0472f, next = angle + 1.0472f;
        const Vec3 at(std::sin(angle) * 0.7f, 0, std::cos(angle) * 0.7f);
        ring.Limb(at, {std::sin(next) * 0.7f, 0, std::cos(next) * 0.7f}, 0.04f, 0.04f, DarkOak);
        ring.Limb(at, {0, 0.6f, 0}, 0.012f, 0.012f, Iron);
        const Pen candle = pen.Part(0.1f);
        candle.Cone(at, at + Vec3(0, 0.16f, 0), 0.035f, 0.035f, Cream);
        Flame(candle, at + Vec3(0, 0.16f, 0), 0.07f, time + angle);
    }
}

void Barrel(const Pen& pen, Color color, float) {
    const Color wood = Or(color, Oak);
    const Pen barrel = pen.Part();
    barrel.Cone({0, 0, 0}, {0, 0.4f, 0}, 0.28f, 0.34f, wood);
    barrel.Cone({0, 0.4f, 0}, {0, 0.8f, 0}, 0.34f, 0.28f, wood, Lighter(wood, 0.25f));
    for (const float height : {0.2f, 0.6f})
        pen.Part(0.1f).Cone({0, height, 0}, {0, height + 0.04f, 0}, 0.33f, 0.33f, Iron);
}

void Crate(const Pen& pen, Color color, float) {
    const Color wood = Or(color, Hex(0xc08a4a));
    pen.Part().Box({-0.35f, 0, -0.35f}, {0.35f, 0.66f, 0.35f}, wood);
    const Pen frame = pen.Part(0.2f);
    frame.Limb({-0.3f, 0.06f, 0.36f}, {0.3f, 0.6f, 0.36f}, 0.035f, 0.035f, Lighter(wood, -0.25f));
    for (const float y : {0.05f, 0.61f})
        frame.Limb({-0.32f, y, 0.36f}, {0.32f, y, 0.36f}, 0.035f, 0.035f, Lighter(wood, -0.25f));
}

void Sacks(const Pen& pen, Color color, float) {
    const Color cloth = Or(color, Hex(0xd8bc8a));
    for (const float x : {-0.28f, 0.28f}) {
        const Pen sack = pen.Part(x * 0.1f);
        sack.Ball({x, 0.26f, 0}, {0.28f, 0.28f, 0.25f}, cloth);
        sack.Cone({x, 0.46f, 0}, {x + 0.03f, 0.64f, 0}, 0.08f, 0.14f, cloth, Lighter(cloth, -0.3f));
        sack.Limb({x - 0.07f, 0.49f, 0.05f}, {x + 0.07f, 0.49f, 0.05f}, 0.022f, 0.022f, DarkOak);
    }
}

/// What shines is what it holds: an open one has been emptied.
void OpenChest(const Pen& pen, Color color, float time, float open) {
    const Color wood = Or(color, Hex(0xb0642e));
    pen.Glow({0, 0.45f, 0}, 0.85f + 0.05f * std::sin(time * 3), {1, 0.85f, 0.35f, 0.35f * (1 - open)});
    const Pen chest = pen.Part();
    chest.Box({-0.5f, 0, -0.3f}, {0.5f, 0.42f, 0.3f}, wood);
    chest.Box({-0.54f, 0.42f, -0.33f}, {0.54f, 0.52f, 0.33f}, Gold);
    const float rim = 0.52f, hinge = -0.28f;
    const Vec3 turned(-105 * open, 0, 0);
    const auto lid = [&](const Pen& part) { return part.At({0, rim, hinge}, turned).At({0, -rim, -hinge}); };
    if (open > 0)
        pen.Part(0.1f).Plate(
            {{-0.46f, rim, -0.26f}, {0.46f, rim, -0.26f}, {0.46f, rim, 0.26f}, {-0.46f, rim, 0.26f}}, DarkOak);
    lid(open > 0 ? pen.Part() : chest).Box({-0.5f, rim, hinge}, {0.5f, 0.72f, 0.28f}, Lighter(wood, 0.12f));
    const Pen bands = pen.Part(0.3f);
    for (const float x : {-0.36f, 0.36f}) {
        bands.Box({x - 0.05f, 0, 0.29f}, {x + 0.05f, rim, 0.32f}, Gold);
        lid(bands).Box({x - 0.05f, rim, 0.29f}, {x + 0.05f, 0.72f, 0.32f}, Gold);
    }
    bands.Box({-0.1f, 0.32f, 0.33f}, {0.1f, 0.56f, 0.37f}, Lighter(Gold, 0.3f));
    bands.Ball({0, 0.42f, 0.38f}, {0.03f, 0.045f, 0.01f}, DarkOak);
}

void Chest(const Pen& pen, Color color, float time) { OpenChest(pen, color, time, 0); }

void Bed(const Pen& pen, Color color, float) {
    const Color cloth = Or(color, Hex(0x5a8ac8));
    pen.Part().Box({-1.0f, 0.1f, -0.5f}, {1.0f, 0.4f, 0.5f}, Oak);
    pen.Part(0.1f).Box({-0.95f, 0.4f, -0.46f}, {0.95f, 0.56f, 0.46f}, Cream);
    pen.Part(0.2f).Box({-0.35f, 0.42f, -0.5f}, {1.0f, 0.62f, 0.52f}, cloth);
    pen.Part(0.15f).Ball({-0.68f, 0.62f, 0}, {0.22f, 0.11f, 0.36f}, engine::White);
    pen.Part(0.05f).Box({-1.1f, 0, -0.55f}, {-0.98f, 1.0f, 0.55f}, DarkOak);
}

void Rug(const Pen& pen, Color color, float) {
    const Color cloth = Or(color, Hex(0xb8483a));
    const auto oval = [&](float size, Color shade) {
        Vec3 edge[20];
        for (int i = 0; i < 20; ++i)
            edge[i] = {std::sin(static_cast<float>(i) * 0.314159f) * 1.7f * size, 0.002f,
                       std::cos(static_cast<float>(i) * 0.314159f) * size};
        pen.Part(-3 + 0.001f / size).Plate(edge, shade);
    };
    oval(1, Gold);
    oval(0.92f, cloth);
    oval(0.6f, Lighter(cloth, 0.18f));
}

void Banner(const Pen& pen, Color color, float time) {
    const Color cloth = Or(color, Hex(0xb83a3a));
    const Pen banner = pen.Part();
    const float sway = 0.02f * std::sin(time);
    banner.Limb({-0.45f, 0, 0}, {0.45f, 0, 0}, 0.035f, 0.035f, Gold);
    banner.Plate({{-0.38f, 0, 0.02f},
                  {0.38f, 0, 0.02f},
                  {0.38f + sway, -1.25f, 0.02f},
                  {sway, -1.0f, 0.02f},
                  {-0.38f + sway, -1.25f, 0.02f}},
                 cloth);
    banner.Ball({sway * 0.5f, -0.48f, 0.04f}, {0.2f, 0.2f, 0.01f}, Gold);
    banner.Plate({{-0.1f, -0.36f, 0.06f},
                  {0.1f, -0.36f, 0.06f},
                  {0.09f, -0.5f, 0.06f},
                  {0, -0.62f, 0.06f},
                  {-0.09f, -0.5f, 0.06f}},
                 cloth);
}

void Window(const Pen& pen, Color color, float) {
    const Color sky = Or(color, Hex(0xa8dcf4));
    const auto arch = [&](const Pen& pane, float grow, float z, Color shade) {
        Vec3 edge[12] = {{-0.45f - grow, -grow, z}, {0.45f + grow, -grow, z}};
        for (int i = 0; i < 10; ++i)
            edge[2 + i] = {std::cos(static_cast<float>(i) * 0.34907f) * (0.45f + grow),
                           1.05f + std::sin(static_cast<float>(i) * 0.34907f) * (0.45f + grow), z};
        pane.Plate(edge, shade);
    };
    arch(pen.Part(), 0.1f, 0, DarkOak);
    arch(pen.Part(0.3f), 0, 0.02f, sky);
    pen.Part(0.6f).Plate(
        {{-0.45f, 0, 0.03f},
         {-0.45f, 0.35f, 0.03f},
         {-0.1f, 0.5f, 0.03f},
         {0.2f, 0.38f, 0.03f},
         {0.45f, 0.5f, 0.03f},
         {0.45f, 0, 0.03f}},
        Hex(0x8cc46a));
    const Pen bars = pen.Part(0.9f);
    bars.Limb({0, 0, 0.05f}, {0, 1.48f, 0.05f}, 0.028f, 0.028f, DarkOak);
    bars.Limb({-0.45f, 0.75f, 0.05f}, {0.45f, 0.75f, 0.05f}, 0.028f, 0.028f, DarkOak);
}

/// The way out to the worlds.
void Gate(const Pen& pen, Color color, float time) {
    const Color stone = Or(color, Hex(0x9a94b0));
    const auto arch = [&](float radius, float z, Color shade) {
        Vec3 edge[14] = {{-radius, 0, z}, {radius, 0, z}};
        for (int i = 0; i < 12; ++i)
            edge[2 + i] = {std::cos(static_cast<float>(i) * 0.2856f) * radius,
                           1.5f + std::sin(static_cast<float>(i) * 0.2856f) * radius, z};
        pen.Part(z).Plate(edge, shade);
    };
    arch(1.25f, 0, stone);
    arch(0.95f, 0.05f, Hex(0x4a3a9a));
    const Pen light = pen.Part(0.2f);
    for (int i = 0; i < 3; ++i)
        light.Glow({0.2f * std::sin(time + static_cast<float>(i) * 2),
                    1.2f + 0.4f * std::cos(time * 0.8f + static_cast<float>(i) * 2), 0.08f},
                   0.85f, {0.45f + 0.2f * static_cast<float>(i), 0.7f, 1, 0.45f});
    for (int i = 0; i < 7; ++i) {
        const float angle = static_cast<float>(i) * 0.5236f;
        pen.Part(0.25f).Ball({std::cos(angle) * 1.1f, 1.5f + std::sin(angle) * 1.1f, 0.06f}, 0.07f, Hex(0x8af0ff));
    }
}

/// Leads on to the next part of a map.
void Passage(const Pen& pen, Color color, float time) {
    const Color stone = Or(color, Hex(0xb8ae9a));
    for (const float x : {-2.2f, 2.2f}) {
        pen.Part().Box({x - 0.35f, 0, -0.35f}, {x + 0.35f, 2.6f, 0.35f}, stone);
        pen.Part(0.1f).Box({x - 0.45f, 2.6f, -0.45f}, {x + 0.45f, 2.85f, 0.45f}, Lighter(stone, 0.15f));
        pen.Part(0.2f).Ball({x, 3.05f, 0}, 0.22f, Hex(0x8af0ff));
        pen.Part(0.2f).Glow({x, 3.05f, 0}, 0.6f, {0.5f, 0.9f, 1, 0.5f});
    }
    const Pen ways = pen.Bare();
    for (int i = 0; i < 3; ++i) {
        const float part = std::fmod(time * 0.7f + static_cast<float>(i) / 3, 1.0f), z = -1.6f + 3.2f * part,
                    left = std::sin(part * 3.14f);
        ways.Plate({{-0.9f, 0.04f, z},
                    {0, 0.04f, z + 0.7f},
                    {0.9f, 0.04f, z},
                    {0.9f, 0.04f, z - 0.35f},
                    {0, 0.04f, z + 0.35f},
                    {-0.9f, 0.04f, z - 0.35f}},
                   {1, 1, 0.8f, 0.75f * left});
    }
}

void Board(const Pen& pen, Color color, float) {
    const Pen board = pen.Part();
    for (const float x : {-0.8f, 0.8f}) board.Box({x - 0.06f, 0, -0.06f}, {x + 0.06f, 1.75f, 0.06f}, DarkOak);
    pen.Part(0.1f).Box({-0.95f, 0.7f, -0.05f}, {0.95f, 1.85f, 0.08f}, Or(color, Oak));
    const Pen notes = pen.Part(0.2f);
    constexpr Color papers[] = {Cream, Hex(0xfff4c0), Hex(0xe8f0d0), Cream, Hex(0xf8d8c0)};
    for (int i = 0; i < 5; ++i) {
        const float x = -0.72f + 0.34f * static_cast<float>(i), y = i % 2 ? 0.86f : 1.12f;
        notes.Plate({{x - 0.12f, y, 0.1f},
                     {x - 0.13f, y + 0.42f, 0.1f},
                     {x + 0.13f, y + 0.44f, 0.1f},
                     {x + 0.12f, y + 0.02f, 0.1f}},
                    papers[i]);
        notes.Ball({x, y + 0.39f, 0.12f}, 0.025f, Hex(0xd8483a));
        for (int line = 0; line < 3; ++line)
            notes.Limb({x - 0.07f, y + 0.1f + 0.08f * static_cast<float>(line), 0.11f},
                       {x + 0.07f, y + 0.1f + 0.08f * static_cast<float>(line), 0.11f}, 0.008f, 0.008f, Hex(0xa89878));
    }
}

void Pot(const Pen& pen, Color color, float time) {
    const Pen pot = pen.Part();
    pot.Cone({0, 0, 0}, {0, 0.34f, 0}, 0.16f, 0.23f, Or(color, Hex(0xc8683a)), Hex(0x5a3a2a));
    const Pen leaves = pen.Part(0.1f);
    for (int i = -2; i <= 2; ++i) {
        const float x = static_cast<float>(i), lean = 0.02f * std::sin(time + x);
        leaves.Plate({{0, 0.3f, 0},
                      {x * 0.13f - 0.08f, 0.62f, 0},
                      {x * 0.2f + lean, 0.98f - 0.08f * x * x, 0},
                      {x * 0.13f + 0.08f, 0.6f, 0}},
                     i % 2 ? Hex(0x4a9a48) : Hex(0x6ab858));
    }
}

/// Asleep: only its breath and its tail move.
void Cat(const Pen& pen, Color color, float time) {
    const Color fur = Or(color, Hex(0xe09848)), pale = Lighter(fur, 0.6f);
    const float breath = 0.012f * std::sin(time * 1.6f), wag = 0.05f * std::sin(time * 0.9f);
    const Pen body = pen.Part();
    body.Ball({0, 0.14f, 0}, {0.3f, 0.15f + breath, 0.2f}, fur);
    for (const float x : {-0.04f, 0.08f, 0.2f})
        body.Mark({0, 0.14f, 0}, {0.3f, 0.16f, 0.2f}, x * 150, 40, {0.02f, 0.07f}, Lighter(fur, -0.3f));
    pen.Part(0.1f).Limb({0.28f, 0.08f, 0.04f}, {0.02f, 0.06f + wag, 0.25f}, 0.055f, 0.04f, fur);
    const Pen head = pen.Part(0.3f);
    const Vec3 skull(-0.25f, 0.18f, 0.13f);
    for (const float side : {-1.0f, 1.0f})
        head.Plate({skull + Vec3(side * 0.03f, 0.09f, 0), skull + Vec3(side * 0.11f, 0.21f, 0),
                    skull + Vec3(side * 0.13f, 0.04f, 0)},
                   fur);
    head.Ball(skull, {0.145f, 0.12f, 0.12f}, fur);
    head.Mark(skull, Vec3(0.13f), 0, -22, {0.06f, 0.035f}, pale);
    head.Mark(skull, Vec3(0.13f), 0, -8, {0.018f, 0.012f}, Hex(0xd0706a));
    for (const float side : {-1.0f, 1.0f})
        head.Mark(skull, Vec3(0.13f), side * 30, 6, {0.032f, 0.008f}, Hex(0x4a2a18), side * 14);
}

constexpr Thing all[] = {
    {"cat", Cat, Thing::Kept::Never},
    {"table", Table},
    {"round table", RoundTable},
    {"stool", Stool},
    {"counter", Counter},
    {"bookshelf", Bookshelf},
    {"potions", Potions},
    {"weapons", WeaponRack},
    {"anvil", Anvil},
    {"hot blade", HotBlade, Thing::Kept::Exactly, true},
    {"forge", Forge, Thing::Kept::Never},
    {"blaze", NoBlaze, Thing::Kept::Never, true, Blaze},
    {"fireplace", Fireplace, Thing::Kept::Never},
    {"altar", Altar, Thing::Kept::Never},
    {"statue", Statue},
    {"column", Column},
    {"lamp", Lamp},
    {"chandelier", Chandelier, Thing::Kept::Never},
    {"barrel", Barrel},
    {"crate", Crate},
    {"sacks", Sacks},
    {"chest", Chest, Thing::Kept::Never, false, OpenChest},
    {"bed", Bed},
    {"rug", Rug, Thing::Kept::Exactly, true},
    {"banner", Banner},
    {"window", Window},
    {"gate", Gate, Thing::Kept::Never},
    {"passage", Passage, Thing::Kept::Never},
    {"board", Board},
    {"pot", Pot}};

}  // namespace

std::span<const Thing> Furniture() { return all; }

}  // namespace looks
