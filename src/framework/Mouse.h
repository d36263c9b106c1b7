#pragma once

#include <array>
#include <cstdint>

#include "engine/Math.h"

namespace Quon::Device {

/// Three buttons with their flags, the pointer and the wheel, this frame and the last.
class Mouse {
public:
    static constexpr int BtnNum = 3;
    static constexpr float DefaultRepeatTimeThreshold = 1.5f;
    enum class ButtonType : int { Left, Right, Middle };

    void init() { btnStatOn = btnStatPrev = btnStatTrg = btnStatRel = btnStatHold = 0; }
    void clear() { init(); }
    void update(float deltaTime);

    float RepeatTimeThreshold() const { return repeatTimeThreshold; }
    void SetRepeatTimeThreshold(float value) { repeatTimeThreshold = value; }

    engine::Vec3 Position() const { return curBtnPos; }
    engine::Vec3 PrevPosition() const { return preBtnPos; }
    engine::Vec3 PositionDelta() const { return curBtnDlt; }
    engine::Vec3 PrevPositionDelta() const { return preBtnDlt; }
    engine::Vec2 ScrollDelta() const { return curBtnScr; }
    engine::Vec2 PrevScrollDelta() const { return preBtnScr; }

    bool IsButtonDown(ButtonType btn) const { return Has(btnStatOn, btn); }
    bool IsButtonUp(ButtonType btn) const { return !IsButtonDown(btn); }
    bool IsButtonHold(ButtonType btn) const { return Has(btnStatHold, btn); }
    bool IsButtonTrigger(ButtonType btn) const { return Has(btnStatTrg, btn); }
    bool IsButtonRelease(ButtonType btn) const { return Has(btnStatRel, btn); }

private:
    static bool Has(std::uint32_t set, ButtonType btn) { return set >> static_cast<int>(btn) & 1; }

    float repeatTimeThreshold = DefaultRepeatTimeThreshold;
    std::uint32_t btnStatOn = 0, btnStatPrev = 0, btnStatTrg = 0, btnStatRel = 0, btnStatHold = 0;
    std::array<float, BtnNum> btnDownTimes{};
    engine::Vec3 curBtnPos{0, 0, 0}, preBtnPos{0, 0, 0}, curBtnDlt{0, 0, 0}, preBtnDlt{0, 0, 0};
    engine::Vec2 curBtnScr{0, 0}, preBtnScr{0, 0};
};

}  // namespace Quon::Device
