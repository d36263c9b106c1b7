#include "framework/Mouse.h"

#include "engine/Input.h"

namespace Quon::Device {

void Mouse::update(float deltaTime) {
    preBtnPos = curBtnPos;
    preBtnScr = curBtnScr;
    curBtnPos = engine::Vec3(engine::Input::MousePosition(), 0);
    curBtnScr = {0, engine::Input::Wheel()};
    preBtnDlt = curBtnDlt;
    curBtnDlt = curBtnPos - preBtnPos;

    btnStatPrev = btnStatOn;
    btnStatOn = btnStatHold = 0;
    for (int b = 0; b < BtnNum; ++b) {
        float& downTime = btnDownTimes[static_cast<std::size_t>(b)];
        if (!engine::Input::MouseDown(b)) continue;
        btnStatOn |= 1u << b;
        const bool wasDown = btnStatPrev >> b & 1;
        downTime = wasDown ? downTime + deltaTime : deltaTime;
        if (wasDown && downTime >= repeatTimeThreshold) btnStatHold |= 1u << b;
    }
    btnStatTrg = btnStatOn & ~btnStatPrev;
    btnStatRel = btnStatPrev & ~btnStatOn;
}

}  // namespace Quon::Device
