#pragma once

#include "home/temple/HomeUserSkillList.h"
#include "home/town/HomeBaseIconButton.h"

class PressButton;

/// The icon of a skill. It can be tapped and held, or shows a card with its details while it is pressed.
class HomeSkillButton : public HomeBaseIconButton {
public:
    void Setup(const HomeUserSkillData& data, bool isLevelup, const HomeUserSkillListItem::SpriteTable& spriteData);
    void SetCallback(engine::Action selectAction, engine::Action longPressAction) override;
    void SetSkillDetail(HomeUserSkillListItem* detailObj, Ostravins::PositionType posType);

private:
    PART(PressButton, pressButton);
    PART(engine::Text, skillName);
    PART(engine::Image, levelFrame);
    PART(engine::Text, level, "levelFrame/", engine::Optional);
    PART(engine::Image, levelupIcon);
    HomeUserSkillData skillData;
};
