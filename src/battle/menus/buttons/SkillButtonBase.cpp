#include "battle/menus/buttons/SkillButtonBase.h"

#include <cmath>

#include "ui/ChangeSpriteImage.h"
#include "ui/LongPressButton.h"

REGISTER_COMPONENT(SkillButtonBase)

void SkillButtonBase::SetEmpty(const engine::MaterialPtr& skillMaterial) {
    if (skillMaterial) skillImg->material = skillGaugeImage->material = skillMaterial;
    skillImg->Object()->SetActive(false);
    ShowGauge(false);
    SetSealInactive();
    HideName();
    skillData = nullptr;
}

void SkillButtonBase::SetSkillInfo(const Data& action, bool copies, const engine::SpritePtr& sprite,
                                   const engine::MaterialPtr& material, float scale) {
    if (copies) {
        if (!ownData) ownData = std::make_shared<BattleActionButtonData>();
        ownData->Copy(action.get());
    }
    skillData = copies ? ownData : action;
    skillImg->Object()->SetActive(true);
    for (engine::Image* image : {skillImg.Get(), skillGaugeImage.Get()}) {
        image->SetSprite(sprite);
        if (material) image->material = material;
    }
    for (engine::Image* image : {skillImg.Get(), skillGaugeImage.Get(), maskImg.Get()}) {
        image->SetNativeSize();
        const engine::Vec2 size = image->Object()->Size() * scale;
        image->Object()->SetSize({std::trunc(size.x), std::trunc(size.y)});
    }
    if (!sprite)
        for (ChangeSpriteImage* frame : {changeImage.Get(), changeBackImage.Get()}) {
            frame->SetImageSprite(0);
            frame->Image()->material = nullptr;
        }
    sealObj->SetLocalScale({scale, scale, scale});
    SetNameText(skillData ? skillData->Name : "");
}

void SkillButtonBase::SetNameText(const std::string& text) {
    nameBg->SetActive(true);
    nameText->SetText(text);
}

void SkillButtonBase::ShowSeal(bool isSealed) {
    sealObj->SetActive(isSealed);
    maskImg->Object()->SetActive(isSealed);
    const engine::Color color = isSealed ? engine::Color(0.5f, 0.5f, 0.5f, 1) : engine::White;
    skillImg->SetColor(color);
    nameText->SetColor(color);
}

void SkillButtonBase::EnableButton(bool isEnabled) {
    button->SetEnableClick(isEnabled);
    button->SetEnableLongPress(isEnabled);
}

// None leaves what was bound before.
void SkillButtonBase::SetPushAciton(engine::Action action) {
    if (action) button->SetPushAction(engine::Bind(this, [action] { action(); }));
}
void SkillButtonBase::SetLongPressAction(engine::Action action) {
    if (action) button->SetLongPressAction(engine::Bind(this, [action] { action(); }));
}
void SkillButtonBase::SetPointerExitAction(engine::Action action) {
    if (action) button->SetPointerExitAction(engine::Bind(this, [action] { action(); }));
}
