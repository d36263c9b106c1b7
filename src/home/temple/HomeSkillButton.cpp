#include "home/temple/HomeSkillButton.h"

#include "engine/Assets.h"
#include "ui/LongPressButton.h"
#include "ui/PressButton.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_COMPONENT(HomeSkillButton)

void HomeSkillButton::Setup(const HomeUserSkillData& data, bool isLevelup,
                            const HomeUserSkillListItem::SpriteTable& spriteData) {
    skillData = data;
    if (data.Id == 0 || data.Image.empty()) return SetupEmpty();
    skillName->SetText(data.Name);
    levelFrame->Object()->SetActive(level != nullptr);
    levelupIcon->Object()->SetActive(level && isLevelup);
    if (level) {
        level->SetText(std::to_string(data.Level));
        level->SetColor(isLevelup ? engine::Color{0, 1, 0, 1} : engine::White);
    }
    if (spriteData) {
        image->SetSprite(spriteData->GetSprite(data.Image));
        image->material = spriteData->GetMaterial(data.Image);
    }
    button->Object()->SetActive(true);
}

void HomeSkillButton::SetCallback(engine::Action selectAction, engine::Action longPressAction) {
    button->Object()->SetActive(true);
    pressButton->Object()->SetActive(false);
    HomeBaseIconButton::SetCallback(std::move(selectAction), std::move(longPressAction));
}

void HomeSkillButton::SetSkillDetail(HomeUserSkillListItem* detailObj, Ostravins::PositionType posType) {
    button->Object()->SetActive(false);
    pressButton->Object()->SetActive(true);
    pressButton->Setup(engine::Bind(this,
                                    [this, detail = engine::Ref(detailObj), posType] {
                                        if (!detail) return;
                                        detail->Object()->SetActive(true);
                                        detail->SetSkillData(skillData);
                                        detail->SetPosition(Object(), posType);
                                    }),
                       engine::Bind(this, [detail = engine::Ref(detailObj)] {
                           if (detail) detail->Object()->SetActive(false);
                       }));
}
