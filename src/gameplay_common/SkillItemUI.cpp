#include "gameplay_common/SkillItemUI.h"

#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(SkillItemUI)

using Ostravins::OstravinsSystemUtil, Ostravins::SkillKind;

void SkillItemUI::SetFrame(FrameIndex index) {
    nameBg->SetImageSprite(static_cast<int>(index));
    frame->SetImageSprite(static_cast<int>(index));
}

void SkillItemUI::Setup(const TableContainer& container, std::uint32_t id, std::uint32_t lv, SkillKind skillKind,
                        bool isUp, const std::shared_ptr<SpriteScriptableObject>& sprites) {
    using namespace Ostravins;
    nameBg->Image()->SetEnabled(true);
    frame->Object()->SetActive(true);
    if (gachaPageFrame) gachaPageFrame->Object()->SetActive(false);

    std::string name;
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    bool isMax = false;
    if (skillKind == SkillKind::Passive) {
        name = OstravinsSystemUtil::GetDataName(container, DataCategory::Passive, id, MsgAttribute::Indent);
        OstravinsSystemUtil::GetIcon(container, sprites, IconCategory::PassiveSkill, id, sprite, material);
        SetFrame(FrameIndex::Passive);
        Master::PassiveMasterData row{};
        isMax = container.GetPassive(id, row) && lv >= row.MaxLevel;
    } else if (skillKind == SkillKind::Active) {
        name = OstravinsSystemUtil::GetDataName(container, DataCategory::Skill, id, MsgAttribute::Indent);
        OstravinsSystemUtil::GetIcon(container, sprites, IconCategory::ActiveSkill, id, sprite, material);
        Master::SkillMasterData row{};
        const bool isKnown = container.GetSkill(id, row);
        SetFrame(row.SkillType == Tavro::NameId("Building") ? FrameIndex::Building
                 : row.IsMagic                              ? FrameIndex::Magic
                                                            : FrameIndex::Attack);
        isMax = isKnown && lv >= row.MaxLevel;
    }
    skillName->SetText(name);
    icon->SetSprite(sprite);
    icon->material = material;
    if (!levelBg) return;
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
