#pragma once

#include <cstdint>

#include "engine/Animation.h"
#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;

/// The picture of a skill that arrives, and then moves on in place for as long as it shows.
class TempleSkillAnim : public Tavro::CustomBehaviour {
public:
    void SetIcon(engine::SpritePtr sprite, engine::MaterialPtr material);
    void SetIconFrame(int index);
    void SetLevelFrame(int index);
    void SetLevelValue(std::uint32_t level, bool isMax);
    /// `arrived` runs once.
    void StartAnim(engine::Action arrived);
    void OnClipEvent(const engine::ClipEvent& event);

private:
    PART(engine::ClipPlayer, myAnimation, ".");
    PART(ChangeSpriteImage, iconFrame);
    PART(engine::Image, icon);
    PART(ChangeSpriteImage, levelFrame);
    PART(engine::Text, levelText, "levelFrame/");
    FIELD(bool, isLoop, true);
    FIELD(float, loopFrame, 0);  // the clip goes on from there when it has ended
    engine::Action onNext;
};
