#include "battle/hud/NewMark.h"

#include <cmath>

#include "engine/Clock.h"

REGISTER_TEMPLATE("UI/CommonNewAnim", NewMark)

void NewMark::Show(bool isNew) {
    Object()->SetActive(isNew);
    if (!isNew) return;
    const double time = engine::Clock::Get().RealNow().InSeconds();
    SetTimeStartAnim(static_cast<float>(std::fmod(time, clip->Length())), false);
}

void NewMark::OnFrame() {
    constexpr float faintest = 0.25f;
    group->alpha = std::lerp(faintest, 1.0f, std::abs(1 - 2 * clip->NormalizedTime()));
}
