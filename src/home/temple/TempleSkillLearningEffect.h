#pragma once

#include <memory>

#include "engine/Animation.h"
#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class FlipButton;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
enum class SkillKind : int;
}

/// Celebrates a skill that was learned or raised.
class TempleSkillLearningEffect : public Tavro::CustomBehaviour {
public:
    void Open(const TableContainer& container, const std::shared_ptr<SpriteScriptableObject>& skillIconSprite,
              bool isMastery, Ostravins::SkillKind skillKind, std::uint32_t id, std::uint32_t level,
              engine::Action closeCallback);
    /// The icon has arrived: what it is called fades in, and then a tap ends it.
    void OnClipEvent(const engine::ClipEvent& event);

private:
    PART(engine::ClipPlayer, iconAnim, ".");
    PART(engine::Image, bg);
    PART(engine::Image, icon);
    PART(engine::Text, levelText);
    PART(engine::CanvasGroup, titleImgCG);
    PART(engine::Text, title, "titleImgCG/");
    PART(engine::CanvasGroup, footerUI);
    PART(engine::Text, skillName, "footerUI/");
    PART(engine::Text, skillDesc, "footerUI/");
    PART(engine::Text, coolTimeValue, "footerUI/");
    PART(FlipButton, tapButton);
};
