/*
 * Fills one skill row from master data. Setup builds a SkillLevel, takes the name, the frame and
 * the highest level from it, and fetches the icon separately. ChangeGachaPageSkillUI swaps the
 * ordinary name plate and frame for the gacha frame. Setup undoes that swap, so the gacha look has
 * to be asked for after Setup.
 */
#include "gameplay_common/SkillItemUI.h"

#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/SkillLevel.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(SkillItemUI)

using Ostravins::OstravinsSystemUtil, Ostravins::SkillKind;

void SkillItemUI::SetFrame(FrameIndex index) {
    nameBg->SetImageSprite(static_cast<int>(index));
    frame->SetImageSprite(static_cast<int>(index));
}

void SkillItemUI::Setup(const TableContainer& container, std::uint32_t id, std::uint32_t lv, SkillKind skillKind,
                        bool isUp, const std::shared_ptr<SpriteScriptableObject>& sprites) {
    using Ostravins::IconCategory;
    nameBg->Image()->SetEnabled(true);
    frame->Object()->SetActive(true);
    if (gachaPageFrame) gachaPageFrame->Object()->SetActive(false);

    const SkillLevel skill(container, skillKind, id, lv);
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    // For None the sprite and material stay empty, so the icon is cleared, while the frame keeps
    // the image it had.
    if (skillKind != SkillKind::None) {
        OstravinsSystemUtil::GetIcon(
            container, sprites,
            skillKind == SkillKind::Passive ? IconCategory::PassiveSkill : IconCategory::ActiveSkill, id, sprite,
            material);
        SetFrame(static_cast<FrameIndex>(skill.Look));
    }
    skillName->SetText(skill.Name);
    icon->SetSprite(sprite);
    icon->material = material;
    if (!levelBg) return;
    // A MaxLevel of 0 means that no limit is known. At 10 of 10 the plate takes image 1 and the
    // number stays plain even if isUp; at 9 of 10 it turns green.
    const bool isMax = skill.MaxLevel != 0 && lv >= skill.MaxLevel;
    upImg->Object()->SetActive(isUp);
    levelBg->SetImageSprite(isMax ? 1 : 0);
    const std::string text = std::to_string(lv);
    level->SetText(isUp && !isMax ? GameMessageUtil::FormatColorMessage(MsgColorCode::Green, text) : text);
}

void SkillItemUI::ChangeGachaPageSkillUI() {
    nameBg->Image()->SetEnabled(false);
    frame->Object()->SetActive(false);
    if (gachaPageFrame) gachaPageFrame->Object()->SetActive(true);
}
