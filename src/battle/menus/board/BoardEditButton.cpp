#include "battle/menus/board/BoardEditButton.h"

#include "ui/ChangeSpriteImage.h"
#include "ui/LongPressButton.h"

REGISTER_TEMPLATE("UI/BoardEdit/BoardEditSkillButton2", BoardEditButton)

void BoardEditButton::SetSkillLevel(int level, int maxLevel) {
    levelText->SetText(std::to_string(level));
    levelBg->Object()->SetActive(true);
    levelBg->SetImageSprite(level >= maxLevel ? 1 : 0);
}

void BoardEditButton::UpdateNumText() {
    numTextTM->SetText(SkillData() ? "x" + std::to_string(SkillData()->Num) : "");
    if (SkillData() && SkillData()->Num == 0) SetGray();
}

void BoardEditButton::SetGray() {
    ShowGauge(true);
    SetCoolDown(1);
}
void BoardEditButton::UnsetGray() {
    if (SkillData() && SkillData()->IsCantUse()) return;
    ShowGauge(false);
    SetCoolDown(0);
}

void BoardEditButton::MarkShortCut(bool isSet) {
    if (SkillData()) SkillData()->IsSetShortCut = isSet;
    if (isSet) SetGray();
    else UnsetGray();
    setLabel->Object()->SetActive(isSet);
}

void BoardEditButton::SetLongPressCallback(LongPressCallback callback) {
    button->SetLongPressThreshold(0.1f);
    SetLongPressAction(engine::Bind(this, [this, callback] { callback(this); }));
}

void BoardEditButton::SealActivate() {
    SetSealActive();
    UnsetGray();
}
void BoardEditButton::SealInactivate() {
    SetSealInactive();
    if (setLabel->Object()->IsActiveSelf()) SetGray();  // the seal has taken the mark's grey
}
