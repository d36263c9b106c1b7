#include "gameplay_common/HomeSkillDetailItem.h"

#include "battle/menus/SkillListItem.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/SkillLevel.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_TEMPLATE("UI/Home/HomeSkillDetailListItem", HomeSkillDetailItem)

using namespace Ostravins;

void HomeSkillDetailItem::Setup(const TableContainer& container, std::uint32_t id, std::uint32_t lv,
                                SkillKind skillKind, bool isUp,
                                const std::shared_ptr<SpriteScriptableObject>& skillIconSprite,
                                const std::shared_ptr<engine::Template>& SkillListIconObj) {
    const SkillLevel skill(container, skillKind, id, lv, isUp);
    if (skillKind != SkillKind::None) {
        bg->SetImageSprite(skill.Look);
        type->SetImageSprite(skill.Look);
        coolTimeRoot->SetActive(skill.CoolTime > 0);
        coolTimeValue->SetText(skill.CoolTimeText);
    }
    Master::SkillMasterData row{};
    const bool isActive = skillKind == SkillKind::Active && container.GetSkill(id, row);
    skillName->SetText(
        isActive ? OstravinsSystemUtil::GetDataName(container, DataCategory::Skill, row.NameId, MsgAttribute::Indent)
                 : skill.Name);
    skillDesc->SetText(skill.Desc);
    if (!skillIcon && SkillListIconObj) {
        skillIcon = SkillListIconObj->Make<SkillListItem>(skillIconRoot);
        skillIcon->Object()->Stretch();
    }
    if (!skillIcon) return;
    skillIcon->SetSkill(container, id, lv, skillKind, skillIconSprite, isUp);
    skillIcon->SetNameActive(false);
    skillIcon->SetCoolTime(0);
    skillIcon->SetLongPressBtnSE(0);
}

void HomeSkillDetailItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (!Object()->IsActiveSelf()) return;
    SetIndex(index);
    setDataCallback(this);
}
