#include "gameplay_common/SkillDetailDialog.h"

#include "battle/menus/SkillListItem.h"
#include "framework/CRC32.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(SkillDetailDialog)

using Ostravins::OstravinsSystemUtil, Ostravins::SkillKind;

void SkillDetailDialog::Init() {
    if (!skillIcon) {
        skillIcon = engine::Resources::Load<engine::Template>("UI/Home/HomeSkillListItemObj")
                        ->Make<SkillListItem>(skillIconBgRect);
        skillIcon->Object()->SetLocalScale({1, 1, 1});
        skillIcon->Object()->SetAnchoredPosition({0, 0});
    }
    closeButton->SetButtonText(MessageText("Msg_Public_10001700"));
    isInit = true;
}

void SkillDetailDialog::Setup(const TableContainer& tables,
                              const std::shared_ptr<SpriteScriptableObject>& skillIconSprite, std::uint32_t sId,
                              std::uint32_t sLv) {
    if (!isInit) Init();
    const SkillKind kind = OstravinsSystemUtil::IsSkillKindCheck(tables, sId);
    skillIcon->SetSkill(tables, sId, sLv, kind, skillIconSprite, false);
    skillIcon->SetNameActive(false);
    skillIcon->SetLevelActive(false);
    skillIcon->SetTypeActive(false);
    skillIcon->SetCoolTime(0);

    std::string name, desc;
    std::uint32_t coolTime = 0;
    auto frame = SkillListItem::FrameType::Passive;
    Ostravins::Master::SkillUpgradeData active;
    const bool isActiveLevel = tables.GetSkillUpgradeData(sId, sLv, active);
    if (kind == SkillKind::Passive) {
        name = OstravinsSystemUtil::GetDataName(tables, Ostravins::DataCategory::Passive, sId,
                                                Ostravins::MsgAttribute::Indent);
        if (Ostravins::Master::PassiveUpgradeData passive; tables.GetPassiveUpgradeData(sId, sLv, passive))
            desc = OstravinsSystemUtil::GetPassiveDesc(tables, passive);
    } else if (kind == SkillKind::Active) {
        Ostravins::Master::SkillMasterData skill;
        tables.GetSkill(sId, skill);
        frame = SkillListItem::GetActiveSkillFrameType(skill);
        name = OstravinsSystemUtil::GetDataName(tables, Ostravins::DataCategory::Skill, sId,
                                                Ostravins::MsgAttribute::Indent);
        if (isActiveLevel) {
            coolTime = active.CoolTime / 1000;
            desc = OstravinsSystemUtil::GetSkillDesc(tables, active);
        }
    }
    if (kind != SkillKind::None) {
        skillNameBg->SetImageSprite(static_cast<int>(frame));
        skillIconBg->SetImageSprite(static_cast<int>(frame));
    }
    skillName->SetText(name);
    description->SetText(desc);
    coolTimeRoot->Object()->SetActive(coolTime != 0);
    coolTimeValue->SetText(std::to_string(coolTime));
    levelBg->Object()->SetActive(sLv != 0);
    level->SetText(std::to_string(sLv));
    levelBg->SetImageSprite(isActiveLevel ? 0 : 1);
}

void SkillDetailDialog::SetCloseButtonCallback(engine::Action callback) {
    closeCacheCallback = std::move(callback);
    closeButton->Setup(engine::Bind(this, &SkillDetailDialog::OnBackKey));
}
