#include "looks/Burst.h"

#include <algorithm>
#include <cmath>

namespace looks {
namespace {

constexpr float fullTurn = 6.2831853f;

Color Fading(Color color, float left) { return {Vec3(color), color.a * std::clamp(left, 0.0f, 1.0f)}; }
/// How far each of many that rise or fly is on its way; they start one after the other.
float Round(float time, int i, int count) {
    return std::fmod(time + static_cast<float>(i) / static_cast<float>(count), 1.0f);
}

void Star(const Pen& pen, Vec3 at, float size, Color color, float turn = 0) {
    Vec3 corners[8];
    for (int i = 0; i < 8; ++i) {
        const float angle = static_cast<float>(i) / 8 * fullTurn + turn, radius = i % 2 ? size * 0.3f : size;
        corners[i] = at + Vec3(std::sin(angle), std::cos(angle), 0) * radius;
    }
    pen.Plate(corners, color);
}

// --- blows

void Hit(const Pen& pen, float progress, float, Color color) {
    const Pen flash = pen.Bare();
    const float left = 1 - progress, out = std::sqrt(progress);
    flash.Glow({0, 0, 0}, 0.5f + 0.5f * out, Fading(color, left * 0.8f));
    Star(flash, {0, 0, -0.05f}, (0.35f + 0.3f * out) * left + 0.05f, Fading(engine::White, left * 1.6f), progress);
    for (int i = 0; i < 9; ++i) {
        const float angle = (static_cast<float>(i) + Chance(i)) / 9 * fullTurn;
        const Vec3 way(std::sin(angle), std::cos(angle), 0);
        flash.Limb(way * (0.2f + 0.55f * out), way * (0.32f + (0.6f + 0.3f * Chance(i, 2)) * out), 0.035f * left,
                   0.008f, Fading(i % 2 ? color : engine::White, left * 1.5f));
    }
    // Splinters fly up and fall.
    for (int i = 0; i < 7; ++i) {
        const float aside = (Chance(i, 3) - 0.5f) * 2.6f, up = 1.1f + Chance(i, 4);
        flash.Ball({aside * progress, (up - 2.6f * progress) * progress, -0.1f}, 0.03f + 0.035f * Chance(i, 5),
                   Fading(Lighter(color, -0.25f), left * 3));
    }
}

/// The way that a blade has come.
void Slash(const Pen& pen, float progress, float, Color color) {
    constexpr int pieces = 12;
    const Pen arc = pen.At({0, 0, 0}, {62, 0, 0}).Bare();
    const float head = -1.9f + 4.2f * std::min(progress * 1.6f, 1.0f), left = 1.3f - progress * 1.3f;
    for (int i = 0; i < pieces; ++i) {
        const float part = static_cast<float>(i) / pieces, from = head - 2.4f * (1 - part),
                    to = head - 2.4f * (1 - part - 1.0f / pieces), thick = 0.45f * part;
        const auto at = [](float angle, float radius) { return Vec3(std::sin(angle), std::cos(angle), 0) * radius; };
        arc.Plate({at(from, 1.05f), at(to, 1.05f), at(to, 1.05f - thick - 0.02f), at(from, 1.05f - thick)},
                  Fading(i > pieces - 4 ? engine::White : color, left * part));
    }
}

void Wave(const Pen& pen, float, float time, Color color) {
    const Pen crescent = pen.Bare();
    crescent.Glow({0, 0, 0}, 0.9f, Fading(color, 0.4f));
    Vec3 corners[18];
    for (int i = 0; i < 9; ++i) {
        const float angle = (static_cast<float>(i) / 8 - 0.5f) * 2.6f;
        corners[i] = {std::sin(angle) * 0.8f, 0.04f * std::sin(time * 30), std::cos(angle) * 0.8f - 0.4f};
        corners[17 - i] = {std::sin(angle) * 0.8f, 0, std::cos(angle) * 0.5f - 0.4f};
    }
    crescent.Plate(corners, Fading(Lighter(color, 0.5f), 0.9f));
}

// --- what flies

void Arrow(const Pen& pen, float, float, Color) {
    const Pen arrow = pen.Part();
    arrow.Limb({0, 0, -0.45f}, {0, 0, 0.35f}, 0.02f, 0.02f, Hex(0x8a5a2b));
    arrow.Plate({{-0.06f, 0, 0.32f}, {0, 0, 0.54f}, {0.06f, 0, 0.32f}}, Hex(0xe8eef6));
    for (const float side : {-1.0f, 1.0f})
        arrow.Plate({{0, 0, -0.3f}, {side * 0.08f, 0.02f, -0.42f}, {side * 0.08f, 0.02f, -0.54f}, {0, 0, -0.45f}},
                    Hex(0xe0503a));
    pen.Bare().Limb({0, 0, -1.5f}, {0, 0, -0.5f}, 0.004f, 0.03f, {1, 1, 1, 0.4f});
}

void Orb(const Pen& pen, float, float time, Color color) {
    const Pen orb = pen.Bare();
    for (int i = 5; i >= 0; --i) {
        const float behind = static_cast<float>(i) * 0.16f;
        orb.Glow({0.05f * std::sin(time * 20 + behind * 9), 0.05f * std::cos(time * 17 + behind * 9), -behind},
                 0.5f - 0.06f * static_cast<float>(i), Fading(color, 0.6f - 0.08f * static_cast<float>(i)));
    }
    orb.Ball({0, 0, 0}, 0.2f, Lighter(color, 0.35f));
    orb.Ball({0, 0, -0.02f}, 0.12f, Lighter(color, 0.85f));
}

/// Arrows that fall all over the place.
void Rain(const Pen& pen, float, float time, Color) {
    for (int i = 0; i < 10; ++i) {
        const float part = Round(time * 1.8f, i, 10), angle = static_cast<float>(i) * 2.4f,
                    out = 0.15f + 0.8f * Chance(i);
        const Vec3 tip(std::sin(angle) * out, std::max(1.6f - 2.4f * part, 0.0f), std::cos(angle) * out);
        const Pen arrow = pen.Part();
        arrow.Limb(tip, tip + Vec3(0, 0.3f, 0), 0.007f, 0.007f, Hex(0x8a5a2b));
        arrow.Plate(
            {tip + Vec3(-0.025f, 0.05f, 0), tip + Vec3(0, -0.03f, 0), tip + Vec3(0.025f, 0.05f, 0)}, Hex(0xe8eef6));
        arrow.Plate(
            {tip + Vec3(-0.03f, 0.34f, 0), tip + Vec3(0, 0.26f, 0), tip + Vec3(0.03f, 0.34f, 0)}, Hex(0xe0503a));
    }
}

// --- spells on somebody

void Heal(const Pen& pen, float progress, float time, Color color) {
    const Pen rising = pen.Bare();
    const float left = std::min((1 - progress) * 3, 1.0f);
    rising.Glow({0, 0.5f, 0}, 0.9f, Fading(color, 0.4f * left));
    for (int i = 0; i < 7; ++i) {
        const float part = Round(time * 0.9f, i, 7), size = 0.085f * (1.3f - part);
        const Vec3 at((Chance(i) - 0.5f) * 1.1f, 0.1f + 1.5f * part, -0.3f);
        rising.Limb(at - Vec3(size, 0, 0), at + Vec3(size, 0, 0), size * 0.42f, size * 0.42f,
                    Fading(Lighter(color, 0.4f), left * (1.2f - part)));
        rising.Limb(at - Vec3(0, size, 0), at + Vec3(0, size, 0), size * 0.42f, size * 0.42f,
                    Fading(Lighter(color, 0.4f), left * (1.2f - part)));
    }
}

void Strengthen(const Pen& pen, float progress, float time, Color color) {
    const Pen rising = pen.Bare();
    const float left = std::min((1 - progress) * 3, 1.0f);
    rising.Glow({0, 0.4f, 0}, 0.9f, Fading(color, 0.45f * left));
    for (int i = 0; i < 5; ++i) {
        const float part = Round(time, i, 5), x = (static_cast<float>(i) - 2) * 0.24f, y = 0.1f + 1.3f * part;
        rising.Plate(
            {{x, y + 0.28f, -0.3f},
             {x + 0.13f, y + 0.1f, -0.3f},
             {x + 0.05f, y + 0.1f, -0.3f},
             {x + 0.05f, y - 0.08f, -0.3f},
             {x - 0.05f, y - 0.08f, -0.3f},
             {x - 0.05f, y + 0.1f, -0.3f},
             {x - 0.13f, y + 0.1f, -0.3f}},
            Fading(color, left * (1.3f - part)));
    }
}

void Bubbles(const Pen& pen, float progress, float time, Color color) {
    const Pen rising = pen.Bare();
    for (int i = 0; i < 8; ++i) {
        const float part = Round(time * 0.8f, i, 8), left = std::min((1 - progress) * 3, 1.0f) * (1 - part);
        const Vec3 at((Chance(i) - 0.5f) * 0.9f, 0.2f + part * 1.1f, -0.3f);
        rising.Ball(at, 0.05f + 0.07f * Chance(i, 2), Fading(color, left));
        rising.Ball(at + Vec3(-0.02f, 0.03f, -0.01f), 0.02f, Fading(engine::White, left));
    }
}

/// Around the head of who has fainted.
void Stars(const Pen& pen, float, float time, Color color) {
    for (int i = 0; i < 4; ++i) {
        const float angle = time * 3 + static_cast<float>(i) / 4 * fullTurn;
        Star(pen.Part(), {std::sin(angle) * 0.42f, 0.06f * std::sin(angle * 2), std::cos(angle) * 0.42f}, 0.12f, color,
             time * 2);
    }
}

void Zap(const Pen& pen, float, float time, Color color) {
    const Pen sparks = pen.Bare();
    const int beat = static_cast<int>(time * 12);
    for (int i = 0; i < 4; ++i) {
        Vec3 last((Chance(beat + i) - 0.5f) * 1.1f, -0.2f, -0.35f);
        for (int k = 1; k < 6; ++k) {
            const Vec3 next = last + Vec3((Chance(beat + i + k * 7, 3) - 0.5f) * 0.45f,
                                          0.12f + 0.2f * Chance(beat + i + k * 5, 4), 0);
            sparks.Limb(last, next, 0.025f, 0.02f, k % 2 ? color : engine::White);
            last = next;
        }
    }
}

void Barrier(const Pen& pen, float, float time, Color color) {
    const Pen shell = pen.Bare();
    shell.Glow({0, 0.8f, 0}, 1.35f + 0.04f * std::sin(time * 4), Fading(color, 0.5f));
    for (int i = 0; i < 12; ++i) {
        const float angle = static_cast<float>(i) / 12 * fullTurn, next = angle + fullTurn / 12;
        shell.Limb({std::sin(angle) * 0.95f, 0.8f + std::cos(angle) * 0.95f, -0.4f},
                   {std::sin(next) * 0.95f, 0.8f + std::cos(next) * 0.95f, -0.4f}, 0.025f, 0.025f,
                   Fading(Lighter(color, 0.4f), 0.6f + 0.3f * std::sin(time * 5 + angle)));
    }
}

// --- on the ground

void Ring(const Pen& pen, float progress, float, Color color) {
    const Pen ring = pen.Bare();
    const float radius = 0.2f + 0.9f * std::sqrt(progress), left = 1 - progress;
    constexpr int pieces = 24;
    for (int i = 0; i < pieces; ++i) {
        const float angle = static_cast<float>(i) / pieces * fullTurn, next = angle + fullTurn / pieces;
        ring.Plate({{std::sin(angle) * radius, 0.03f, std::cos(angle) * radius},
                    {std::sin(next) * radius, 0.03f, std::cos(next) * radius},
                    {std::sin(next) * radius * 0.8f, 0.03f, std::cos(next) * radius * 0.8f},
                    {std::sin(angle) * radius * 0.8f, 0.03f, std::cos(angle) * radius * 0.8f}},
                   Fading(color, left));
        if (i % 4 == 0)
            ring.Limb({std::sin(angle) * radius, 0.05f, std::cos(angle) * radius},
                      {std::sin(angle) * radius, 0.05f + 0.5f * left, std::cos(angle) * radius}, 0.05f, 0.005f,
                      Fading(Lighter(color, 0.4f), left));
    }
}

void Pillar(const Pen& pen, float progress, float time, Color color) {
    const Pen light = pen.Bare();
    const float left = std::min((1 - progress) * 2.5f, 1.0f), wide = 0.6f + 0.05f * std::sin(time * 6);
    constexpr int layers = 9;  // one within the other, so that its light has no edge
    for (int i = 0; i < layers; ++i) {
        const float inside = static_cast<float>(i) / layers, half = wide * (1.1f - inside), low = 0.15f * (1 - inside);
        light.Plate(
            {{-half, low, 0}, {half, low, 0}, {half * 0.9f, 2.4f + inside, 0}, {-half * 0.9f, 2.4f + inside, 0}},
            Fading(Lighter(color, 0.6f * inside), 0.1f * left));
    }
    light.Glow({0, 0.1f, 0}, 1, Fading(color, 0.6f * left));
    for (int i = 0; i < 9; ++i) {
        const float part = Round(time * 0.7f, i, 9);
        Star(light, {(Chance(i) - 0.5f) * 1.1f, 2.4f * part, -0.3f}, 0.09f, Fading(engine::White, left * (1 - part)),
             time);
    }
}

void Puff(const Pen& pen, float progress, float, Color color) {
    const Pen smoke = pen.Bare();
    const float out = std::sqrt(progress), left = 1 - progress;
    for (int i = 0; i < 9; ++i) {
        const float angle = (static_cast<float>(i) + Chance(i)) / 9 * fullTurn;
        const Vec3 at(std::sin(angle) * 0.8f * out, 0.35f + std::cos(angle) * 0.35f * out + 0.4f * progress, -0.1f);
        smoke.Ball(at, (0.16f + 0.14f * Chance(i, 2)) * (0.6f + out) * std::max(left, 0.2f),
                   Fading(Lighter(color, 0.3f * Chance(i, 3)), left * 0.85f));
    }
}

/// Thrown up all around by something heavy: it rolls away over the ground.
void Dust(const Pen& pen, float progress, float, Color color) {
    constexpr int clouds = 18, clods = 9;
    const float out = 0.6f + 0.65f * std::sqrt(progress), left = 1 - progress;
    const Pen ground = pen.At({0, 0, 0}, {0, 0, 0}, {1, 0.6f, 1}).Bare();
    for (int i = 0; i < clouds; ++i) {
        const float angle = (static_cast<float>(i) + 0.7f * Chance(i)) / clouds * fullTurn,
                    far = out * (0.8f + 0.3f * Chance(i, 2)), size = (0.09f + 0.08f * Chance(i, 3)) * (0.7f + progress);
        const Vec3 at(std::sin(angle) * far, size * 0.7f + 0.12f * progress, std::cos(angle) * far);
        ground.Glow(at, size * 2.2f, Fading(Lighter(color, 0.35f * Chance(i, 6)), left * 0.8f));
    }
    for (int i = 0; i < clods; ++i) {
        const float angle = static_cast<float>(i) * 2.4f, far = 0.4f + 0.9f * progress,
                    up = (1.5f + Chance(i, 4)) * progress * (1 - progress);
        ground.Ball({std::sin(angle) * far, up * 0.8f, std::cos(angle) * far}, 0.018f + 0.02f * Chance(i, 5),
                    Fading(Lighter(color, -0.45f), left * 3));
    }
}

void Sparkle(const Pen& pen, float, float time, Color color) {
    const Pen light = pen.Bare();
    light.Glow({0, 0.2f, 0}, 0.5f, Fading(color, 0.5f));
    for (int i = 0; i < 5; ++i) {
        const float part = Round(time * 0.8f, i, 5);
        Star(light, {(Chance(i) - 0.5f) * 0.9f, 0.1f + 0.8f * Chance(i, 2) + 0.25f * part, -0.2f},
             0.16f * std::sin(part * fullTurn / 2), Fading(Lighter(color, 0.5f), 1), time);
    }
}

/// One tongue of fire or spike of ice, on the spot.
void Tongue(const Pen& pen, Vec3 foot, float width, float high, float lean, Color color) {
    pen.Plate(
        {foot - Vec3(width, 0, 0), foot + Vec3(lean * 0.4f - width * 0.7f, high * 0.45f, 0), foot + Vec3(lean, high, 0),
         foot + Vec3(lean * 0.4f + width * 0.7f, high * 0.45f, 0), foot + Vec3(width, 0, 0)},
        color);
}

void Flames(const Pen& pen, float progress, float time, Color color) {
    constexpr Color hot = Hex(0xffe870);
    const Pen fire = pen.Bare();
    const float left = std::min((1 - progress) * 2.2f, 1.0f), grown = std::min(progress * 5, 1.0f) * left;
    fire.Glow({0, 0.4f, 0}, 1.4f, Fading(color, 0.7f * left));
    for (int i = 0; i < 11; ++i) {
        const float angle = static_cast<float>(i) * 2.4f, out = 0.85f * std::sqrt(Chance(i, 4)),
                    high = (0.6f + 0.8f * Chance(i)) * grown * (0.85f + 0.15f * std::sin(time * 17 + angle));
        const Vec3 foot(std::sin(angle) * out, 0, std::cos(angle) * out);
        const float lean = 0.12f * std::sin(time * 9 + angle);
        for (const auto& [size, heat] : {std::pair(1.0f, 0.0f), std::pair(0.66f, 0.6f), std::pair(0.36f, 1.0f)})
            Tongue(fire, foot + Vec3(0, 0, 0.3f * (1 - size)), 0.19f * size * (0.4f + 0.6f * grown), high * size,
                   lean * size, Fading({engine::Lerp(Vec3(color), Vec3(hot), heat), 1}, left));
    }
}

void Frost(const Pen& pen, float progress, float time, Color color) {
    const Pen ice = pen.Part();
    const float left = std::min((1 - progress) * 2.5f, 1.0f), reach = std::min(progress * 3, 1.0f);
    pen.Bare().Glow({0, 0.1f, 0}, 1.3f, Fading(color, 0.55f * left));
    constexpr int spikes = 26;
    for (int i = 0; i < spikes; ++i) {
        const float angle = static_cast<float>(i) / spikes * fullTurn, out = 0.4f + 0.3f * static_cast<float>(i % 3);
        if (out > reach) continue;
        const Vec3 foot(std::sin(angle) * out, 0, std::cos(angle) * out);
        const float high = (0.1f + 0.12f * Chance(i)) * left, width = 0.04f;
        ice.Plate({foot - Vec3(width, 0, 0), foot + Vec3(0.03f, high, 0), foot}, Fading(Lighter(color, 0.65f), left));
        ice.Plate({foot, foot + Vec3(0.03f, high, 0), foot + Vec3(width, 0, 0)}, Fading(Lighter(color, 0.15f), left));
    }
    const Pen flakes = pen.Bare();
    for (int i = 0; i < 8; ++i)
        Star(flakes, {(Chance(i, 5) - 0.5f) * 1.8f, 0.2f + 0.6f * Round(time * 0.5f, i, 8), -0.2f}, 0.045f,
             Fading(engine::White, left), time + static_cast<float>(i));
}

/// A ball of fire that grows, and turns into smoke.
void Explosion(const Pen& pen, float progress, float, Color color) {
    const Pen cloud = pen.Bare();
    const float out = std::pow(progress, 0.35f), left = 1 - progress;
    cloud.Glow({0, 0.4f, 0}, 0.8f + out, Fading(Lighter(color, 0.3f), left * 1.2f));
    for (int i = 0; i < 14; ++i) {
        const float angle = (static_cast<float>(i) + Chance(i)) / 14 * fullTurn,
                    far = (0.4f + 0.6f * Chance(i, 2)) * out;
        const Vec3 at(std::sin(angle) * far, 0.45f + std::cos(angle) * far * 0.75f, -0.05f * Chance(i, 3));
        const Color hot = Lighter(color, 0.5f - progress), smoke{0.28f, 0.24f, 0.24f, 0.75f};
        cloud.Ball(at, (0.34f - 0.1f * Chance(i, 4)) * (0.5f + 0.6f * out),
                   Fading(progress < 0.4f + 0.3f * Chance(i, 5) ? hot : smoke, left * 1.8f));
    }
    if (progress < 0.3f) Star(cloud, {0, 0.45f, 0.5f}, 1.1f * (1 - progress * 2), Fading(engine::White, 1), 0.3f);
    for (int i = 0; i < 8; ++i) {
        const float angle = (static_cast<float>(i) + 0.5f * Chance(i, 6)) / 8 * fullTurn;
        const Vec3 way(std::sin(angle), std::cos(angle) * 0.8f, 0);
        cloud.Limb(Vec3(0, 0.45f, -0.1f) + way * (0.9f * out), Vec3(0, 0.45f, -0.1f) + way * (1.25f * out),
                   0.035f * left, 0.01f, Fading(Lighter(color, 0.5f), left * 1.5f));
    }
}

/// Blades all around.
void Whirl(const Pen& pen, float progress, float time, Color color) {
    const float left = std::min((1 - progress) * 2, 1.0f);
    for (int ring = 0; ring < 3; ++ring) {
        const float high = 0.3f + 0.3f * static_cast<float>(ring), radius = 0.75f + 0.12f * static_cast<float>(ring);
        const Pen arc = pen.At({0, high, 0}, {6.0f * static_cast<float>(ring - 1), 0, 0}).Bare();
        constexpr int pieces = 14;
        for (int i = 0; i < pieces; ++i) {
            const float part = static_cast<float>(i) / pieces,
                        from = time * 16 + static_cast<float>(ring) * 2.1f + part * 3.6f, to = from + 3.6f / pieces;
            const auto at = [](float angle, float out) {
                return Vec3(std::sin(angle) * out, 0, std::cos(angle) * out);
            };
            arc.Plate({at(from, radius), at(to, radius), at(to, radius - 0.3f * part), at(from, radius - 0.3f * part)},
                      Fading(Lighter(color, part * 0.7f), left * part * 0.9f));
        }
    }
}

/// Where somebody speaks a spell.
void Circle(const Pen& pen, float progress, float time, Color color) {
    const Pen drawn = pen.Bare();
    const float left = std::min({progress * 6, (1 - progress) * 4, 1.0f});
    drawn.Glow({0, 0.02f, 0}, 1.1f, Fading(color, 0.5f * left));
    const auto at = [&](float angle, float out) {
        return Vec3(std::sin(angle + time) * out, 0.03f, std::cos(angle + time) * out);
    };
    constexpr int pieces = 24, points = 6;
    for (const float radius : {0.95f, 0.78f})
        for (int i = 0; i < pieces; ++i)
            drawn.Limb(at(fullTurn * static_cast<float>(i) / pieces, radius),
                       at(fullTurn * static_cast<float>(i + 1) / pieces, radius), 0.022f, 0.022f,
                       Fading(Lighter(color, 0.4f), left));
    for (int i = 0; i < points; ++i)
        drawn.Limb(at(fullTurn * static_cast<float>(i) / points, 0.78f),
                   at(fullTurn * static_cast<float>(i + 2) / points, 0.78f), 0.02f, 0.02f,
                   Fading(Lighter(color, 0.2f), left));
    for (int i = 0; i < 7; ++i) {
        const float part = Round(time * 0.9f, i, 7), angle = static_cast<float>(i) * 2.4f;
        drawn.Glow({std::sin(angle) * 0.7f, part * 1.3f, std::cos(angle) * 0.7f}, 0.1f,
                   Fading(Lighter(color, 0.5f), left * (1 - part)));
    }
}

// --- of the town

/// Rays around what was won.
void Rays(const Pen& pen, float progress, float time, Color color) {
    const Pen light = pen.Bare();
    const float left = std::min((1 - progress) * 3, 1.0f);
    for (int i = 0; i < 12; ++i) {
        const float angle = static_cast<float>(i) / 12 * fullTurn + time * 0.4f, half = 0.09f;
        light.Plate({{0, 0, 0.1f},
                     {std::sin(angle - half) * 1.3f, std::cos(angle - half) * 1.3f, 0.1f},
                     {std::sin(angle + half) * 1.3f, std::cos(angle + half) * 1.3f, 0.1f}},
                    Fading(color, (i % 2 ? 0.4f : 0.25f) * left));
    }
    light.Glow({0, 0, 0.05f}, 0.9f, Fading(Lighter(color, 0.4f), 0.6f * left));
}

/// A cut stone, which hangs in the air and turns.
void Crystal(const Pen& pen, float, float time, Color color) {
    pen.Bare().Glow({0, 0, 0.2f}, 1.1f + 0.06f * std::sin(time * 3), Fading(color, 0.55f));
    const Pen stone = pen.At({0, 0.05f * std::sin(time * 2), 0}, {0, time * 60, 0}).Part();
    constexpr int sides = 6;
    for (int i = 0; i < sides; ++i) {
        const float angle = static_cast<float>(i) / sides * fullTurn, next = angle + fullTurn / sides;
        const Vec3 a(std::sin(angle) * 0.3f, 0.12f, std::cos(angle) * 0.3f),
            b(std::sin(next) * 0.3f, 0.12f, std::cos(next) * 0.3f);
        const float shine = 0.25f + 0.3f * std::sin(angle + time);
        stone.Plate({a, {0, 0.6f, 0}, b}, Lighter(color, std::clamp(shine + 0.2f, -0.3f, 0.8f)));
        stone.Plate({a, {0, -0.65f, 0}, b}, Lighter(color, std::clamp(shine - 0.2f, -0.4f, 0.6f)));
    }
}

/// A bar of hot metal, into which power flies from all sides.
void Ingot(const Pen& pen, float, float time, Color color) {
    const Pen light = pen.Bare();
    light.Glow({0, 0.1f, 0.1f}, 0.8f + 0.06f * std::sin(time * 9), Fading(color, 0.6f));
    const Pen bar = pen.At({0, 0, 0}, {0, 20, 0}).Part();
    bar.Box({-0.36f, 0, -0.14f}, {0.36f, 0.12f, 0.14f}, Lighter(color, -0.15f));
    bar.Box({-0.3f, 0.12f, -0.1f}, {0.3f, 0.2f, 0.1f}, Lighter(color, 0.2f));
    constexpr int sparks = 9;
    const Pen power = pen.Part(0.5f).Bare();
    for (int i = 0; i < sparks; ++i) {
        const float part = Round(time * 1.2f, i, sparks), angle = static_cast<float>(i) * 2.4f;
        const Vec3 way(std::sin(angle), std::cos(angle), 0);
        power.Glow(
            Vec3(0, 0.1f, 0) + way * (1.2f * (1 - part)), 0.05f + 0.08f * part, Fading(Lighter(color, 0.5f), part));
    }
}

using enum Burst::Seen;
constexpr Burst all[] = {
    {"hit", Hit},
    {"slash", Slash, AsTurned},
    {"wave", Wave, AsTurned},
    {"arrow", Arrow, AsTurned},
    {"orb", Orb, AsTurned},
    {"heal", Heal},
    {"strengthen", Strengthen},
    {"bubbles", Bubbles},
    {"stars", Stars},
    {"zap", Zap},
    {"barrier", Barrier},
    {"ring", Ring, AsTurned},
    {"pillar", Pillar},
    {"puff", Puff},
    {"dust", Dust, AsTurned},
    {"rain", Rain, AsTurned},
    {"sparkle", Sparkle},
    {"rays", Rays},
    {"crystal", Crystal},
    {"ingot", Ingot},
    {"flames", Flames, FromAbove},
    {"frost", Frost, FromAbove},
    {"explosion", Explosion},
    {"whirl", Whirl, FromAbove},
    {"circle", Circle, FromAbove}};

}  // namespace

const Burst* FindBurst(std::string_view name) {
    const auto burst = std::ranges::find(all, name, &Burst::name);
    return burst == std::end(all) ? nullptr : burst;
}

}  // namespace looks
