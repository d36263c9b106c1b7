#pragma once

#include "battle/hud/BattleAnim.h"
#include "engine/Canvas.h"

/// A badge that blinks with its clip: those whose clips stand at the same time blink as one.
class NewMark : public BattleAnim {
public:
    /// In step with all other badges that blink.
    void Show(bool isNew);
    void OnFrame();

private:
    PART(engine::Image, badge, ".");
    PART(engine::CanvasGroup, group, ".");
    PART(engine::ClipPlayer, clip, ".");
};
