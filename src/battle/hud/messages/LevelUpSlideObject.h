#pragma once

#include <cstdint>
#include <string>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class FlexiblePane;

/// One gain of a level-up.
class LevelUpSlideObject : public Tavro::CustomBehaviour {
public:
    /// `slot` counts from the top: so many pushes it survives.
    void Init(const std::string& name, std::int32_t value, std::uint32_t slot, engine::Action endCallback);
    void MoveUp();
    void Hide();

private:
    void SlideTo(engine::Vec3 position);

    PART(FlexiblePane, BgPanel);
    PART(engine::Text, ParamName);
    PART(engine::Text, valueText);
    engine::TweenHandle seq, fading;
    float moveUpTotal = 0, moveUpValue = 0;
    engine::Vec3 destPos{0, 0, 0};
    std::uint32_t curIndex = 0;
    engine::Action endCallback;
    bool isFading = false;
};
