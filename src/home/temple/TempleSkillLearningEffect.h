#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class FlipButton;
class SpriteScriptableObject;
class TableContainer;
class TempleSkillAnim;
class UIMoveController;
namespace Ostravins {
enum class SkillKind : int;
}

/// Celebrates a skill that was learned or raised.
class TempleSkillLearningEffect : public Tavro::CustomBehaviour {
public:
    void Open(const TableContainer& container, const std::shared_ptr<SpriteScriptableObject>& skillIconSprite,
              bool isMastery, Ostravins::SkillKind skillKind, std::uint32_t id, std::uint32_t level,
              engine::Action closeCallback);

private:
    /// The icon has arrived: what it is called comes in, and then a tap ends it.
    void NextAction(engine::CanvasGroup* bgAnim);

    PART(engine::CanvasGroup, masteryBgAnim);
    PART(engine::Image, masteryBg, "masteryBgAnim");
    PART(engine::CanvasGroup, strengthBgAnim);
    PART(engine::Image, strengthBg, "strengthBgAnim");
    PART(TempleSkillAnim, masteryIconAnim);
    PART(TempleSkillAnim, strengthIconAnim);
    PART(engine::CanvasGroup, titleImgCG);
    PART(engine::Text, title, "titleImgCG/");
    PART(engine::CanvasGroup, footerUI);
    PART(UIMoveController, footerUIMoveCtrl, "footerUI");
    PART(engine::Text, skillName, "footerUI/");
    PART(engine::Text, skillDesc, "footerUI/");
    PART(engine::Text, coolTimeValue, "footerUI/");
    PART(FlipButton, tapButton);
};
