#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "ui/LimitedScrollItem.h"

class BattleAnim;
class ChangeSpriteImage;
class FlipButton;
class SceneHome;
class SkillListItem;
struct JobSkillData;
namespace engine {
class Template;
}

/// A skill of a job, with what the next level costs.
class TempleSkillSelectListItem : public LimitedScrollItem {
public:
    /// Without a button it is only looked at.
    void SetData(const JobSkillData& data, const SceneHome& home, const engine::Template& skillIconPrefab,
                 std::uint32_t nowSp, bool isLearningBtn);
    /// It blinks with all the others, which are at that time.
    void SetNew(const engine::Template& newIconPrefab, bool isNew, float newIconAnimTime);
    void SetButtonAction(engine::Action callback);

private:
    void ShowButton(const JobSkillData& data, std::uint32_t cost, std::uint32_t nowSp);

    PART(ChangeSpriteImage, background, ".");
    PART(ChangeSpriteImage, typeIcon);
    PART(engine::SceneObject, skillIconRoot);
    PART(engine::Image, noneIcon);  // not learned yet
    PART(engine::Text, skillName);
    PART(engine::Text, skillLevel);
    PART(engine::Text, skillDesc);
    PART(engine::Image, skillLevelMaxImage);
    PART(engine::SceneObject, newIconRoot);
    PART(ChangeSpriteImage, jobImage);
    PART(engine::Text, learningLvText);
    PART(FlipButton, button);
    PART(engine::Text, sp, "button/");
    engine::Ref<SkillListItem> skillListItem;
    engine::Ref<BattleAnim> newIconAnim;
};
