#include "gameplay_common/SkillDetailDialog.h"

#include "battle/menus/SkillListItem.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/SkillLevel.h"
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

    const SkillLevel skill(tables, kind, sId, sLv);
    if (kind != SkillKind::None) {
        skillNameBg->SetImageSprite(skill.Look);
        skillIconBg->SetImageSprite(skill.Look);
    }
    skillName->SetText(skill.Name);
    description->SetText(skill.Desc);
    coolTimeRoot->Object()->SetActive(skill.CoolTime != 0);
    coolTimeValue->SetText(std::to_string(skill.CoolTime));
    levelBg->Object()->SetActive(sLv != 0);
    level->SetText(std::to_string(sLv));
    Ostravins::Master::SkillUpgradeData active;
    levelBg->SetImageSprite(tables.GetSkillUpgradeData(sId, sLv, active) ? 0 : 1);
}

void SkillDetailDialog::SetCloseButtonCallback(engine::Action callback) {
    closeCacheCallback = std::move(callback);
    closeButton->Setup(engine::Bind(this, &SkillDetailDialog::OnBackKey));
}
