#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/Assets.h"

namespace Quon::FX {

/// One registered effect: what to show, where it comes from, and how many of it at once.
struct FxParam {
    std::uint32_t Tag = 0;
    std::uint32_t Limits = 0;    // 0: any number
    std::uint32_t Priority = 0;  // the largest is stopped first, 0 never
    std::uint32_t PrioMode = 0;  // 1: at the limit a new one is refused
    float DelayTime = 0;         // seconds
    std::uint32_t DrawLayer = 4;
    int DrawPriority = 0;
    engine::Color DrawColor = engine::White;
    float Opacity = 1;
    float PlaySpeed = 1;
    std::uint32_t Trigger = 0;
    std::shared_ptr<engine::Template> FxSource;
    std::string AssetBundleName;  // empty: it comes with the program
    std::string AssetName;
};

/// What one play changes of its effect.
class FxExpression {
public:
    bool IsSetPlaySpeed = false, IsSetDelayTime = false, IsSetTrigger = false;

    float PlaySpeed() const { return playSpeed; }
    void SetPlaySpeed(float value) { playSpeed = value, IsSetPlaySpeed = true; }
    float DelayTime() const { return delayTime; }
    void SetDelayTime(float value) { delayTime = value, IsSetDelayTime = true; }
    std::uint32_t Trigger() const { return trigger; }
    void SetTrigger(std::uint32_t value) { trigger = value, IsSetTrigger = true; }
    void Clear() { *this = FxExpression(); }

private:
    float playSpeed = 1, delayTime = 0;
    std::uint32_t trigger = 0;
};

}  // namespace Quon::FX
