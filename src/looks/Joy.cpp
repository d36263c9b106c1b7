// What makes a gain a joy: paper that falls from above, and light that runs over what is new.

#include <array>
#include <cmath>

#include "engine/Look.h"
#include "looks/Figure.h"
#include "looks/Standing.h"

namespace looks {
namespace {

using engine::Look, engine::PictureArea, engine::Rect;

void DrawConfetti(PictureArea& area, const Look& look, Rect box, float alpha) {
    static constexpr std::array colors{
        Hex(0xf2545b), Hex(0xffc93c), Hex(0x4fb0e8), Hex(0x6cc551), Hex(0xb07ae8), Hex(0xff8fb4)};
    const int pieces = static_cast<int>(look.NumberOf("pieces", 56));
    const float size = box.width * 0.011f, time = TimeNow();
    for (int i = 0; i < pieces; ++i) {
        const float fallen = std::fmod(time * (0.12f + 0.1f * Chance(i, 1)) + Chance(i, 2), 1.0f);
        const float turn = time * (1.5f + 2 * Chance(i, 3)) + static_cast<float>(i);
        const Vec2 at(
            box.x + box.width * (Chance(i, 0) + 0.03f * std::sin(turn * 0.7f)), box.y + box.height * (1 - fallen));
        const Vec2 along = Vec2(std::cos(turn), std::sin(turn)) * size;
        const Vec2 across = Vec2(-along.y, along.x) * (0.6f * std::sin(turn * 1.7f));  // it shows its edge, too
        const std::array corners{at - along - across, at + along - across, at + along + across, at - along + across};
        const float left = std::min((1 - fallen) * 4, 1.0f);
        area.Polygon(corners, engine::Faded(colors[static_cast<std::size_t>(i) % colors.size()], alpha * left));
    }
}

/// Now and then, and a spark where it leaves.
void DrawGlint(PictureArea& area, const Look&, Rect box, float alpha) {
    constexpr float every = 2.2f, runs = 0.25f, sparks = 0.35f, slant = 0.35f, width = 0.3f;
    const float part = std::fmod(TimeNow() / every + box.y * 0.0007f, 1.0f);
    const float low = box.y + box.height * 0.14f, high = box.y + box.height * 0.86f;
    if (part < runs) {
        const float least = box.x + box.width * 0.08f, most = box.x + box.width * 0.92f;
        const float at = box.x + box.width * (part / runs * 1.3f - 0.2f);
        const auto across = [&](float x) { return std::clamp(x, least, most); };
        const float lean = slant * box.height, wide = width * box.height;
        const std::array light{Vec2(across(at), low), Vec2(across(at + wide), low),
                               Vec2(across(at + wide + lean), high), Vec2(across(at + lean), high)};
        area.Polygon(light, {1, 1, 1, 0.65f * alpha});
    }
    const float spark = (part - runs * 0.8f) / sparks;
    if (spark <= 0 || spark >= 1) return;
    const Vec2 middle(box.x + box.width * 0.94f, high);
    const float size = box.height * 0.5f * std::sin(spark * engine::FullCircle / 2);
    std::array<Vec2, 8> star;
    for (std::size_t i = 0; i < star.size(); ++i) {
        const float turn = (static_cast<float>(i) / 8 + spark * 0.2f) * engine::FullCircle;
        star[i] = middle + Vec2(std::cos(turn), std::sin(turn)) * size * (i % 2 == 0 ? 1.0f : 0.28f);
    }
    area.Polygon(star, {1, 1, 0.8f, alpha});
}

const engine::LookKind confetti("confetti", DrawConfetti, nullptr, nullptr, true),
    glint("glint", DrawGlint, nullptr, nullptr, true);

}  // namespace
}  // namespace looks
