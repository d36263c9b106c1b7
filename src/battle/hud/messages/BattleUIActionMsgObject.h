#pragma once

#include <string>

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class FlexiblePane;

/// One entry of the BattleUIActionMsgManager: slides in, is pushed up by later ones, and fades.
class BattleUIActionMsgObject : public Tavro::CustomBehaviour {
public:
    static constexpr float UnitMarginSizeH = 6, Gap = 3;

    /// How far the older entries must rise.
    float Init(const std::string& text, engine::Action endCallback, int rows);
    void MoveUp(float value);
    void UpdateLogic();
    void Hide();
    bool IsComing() const;
    float UnitSizeW() const;

private:
    enum class State : int { Active, EndFade, None };
    void SlideTo(engine::Vec3 position);

    PART(engine::Canvas, canvas, ".");
    PART(FlexiblePane, BgPabel);
    PART(engine::Text, MessageText);
    engine::TweenHandle seq, fading;
    engine::Time shownSince;
    float moveUpTotal = 0;
    engine::Vec3 destPos{0, 0, 0};
    engine::Action endCallback;
    State curState = State::None;
};
