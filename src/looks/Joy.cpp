// What falls from above when something was won.

#include <array>
#include <cmath>

#include "engine/Look.h"
#include "looks/Figure.h"
#include "looks/Standing.h"

namespace looks {
namespace {

using engine::Look, engine::PictureArea, engine::Rect;

/// Between 0 and 1, other for each piece and each of its `traits`.
float Chance(int piece, int trait) {
    return std::fmod(static_cast<float>(piece) * 0.618034f + static_cast<float>(trait * piece % 17) * 0.37f, 1.0f);
}

void DrawConfetti(PictureArea& area, const Look& look, Rect box, float alpha) {
    static constexpr std::array colors{Hex(0xf2545b), Hex(0xffc93c), Hex(0x4fb0e8),
                                       Hex(0x6cc551), Hex(0xb07ae8), Hex(0xff8fb4)};
    const int pieces = static_cast<int>(look.NumberOf("pieces", 56));
    const float size = box.width * 0.011f, time = TimeNow();
    for (int i = 0; i < pieces; ++i) {
        const float fallen = std::fmod(time * (0.12f + 0.1f * Chance(i, 1)) + Chance(i, 2), 1.0f);
        const float turn = time * (1.5f + 2 * Chance(i, 3)) + static_cast<float>(i);
        const Vec2 at(box.x + box.width * (Chance(i, 0) + 0.03f * std::sin(turn * 0.7f)),
                      box.y + box.height * (1 - fallen));
        const Vec2 along = Vec2(std::cos(turn), std::sin(turn)) * size;
        const Vec2 across = Vec2(-along.y, along.x) * (0.6f * std::sin(turn * 1.7f));  // it shows its edge, too
        const std::array corners{at - along - across, at + along - across, at + along + across, at - along + across};
        const float left = std::min((1 - fallen) * 4, 1.0f);
        area.Polygon(corners, engine::Faded(colors[static_cast<std::size_t>(i) % colors.size()], alpha * left));
    }
}

const engine::LookKind confetti("confetti", DrawConfetti, nullptr, nullptr, true);

}  // namespace
}  // namespace looks
