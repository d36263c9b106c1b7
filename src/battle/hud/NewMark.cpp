#include "battle/hud/NewMark.h"

#include <cmath>

REGISTER_TEMPLATE("UI/CommonNewAnim", NewMark)

void NewMark::OnFrame() {
    constexpr float faintest = 0.25f;
    group->alpha = std::lerp(faintest, 1.0f, std::abs(1 - 2 * clip->NormalizedTime()));
}
