#include "home/temple/HomeSkillDetailItem.h"

#include "battle/menus/SkillListItem.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(HomeSkillDetailItem)

using namespace Ostravins;

namespace {
constexpr std::uint32_t MillisecondsOfOne = 1000;
enum Look { Attack, Magic, Built, Passive };
}  // namespace

void HomeSkillDetailItem::SetLook(int entry) {
    bg->SetImageSprite(entry);
    type->SetImageSprite(entry);
}

void HomeSkillDetailItem::Setup(const TableContainer& container, std::uint32_t id, std::uint32_t lv,
                                SkillKind skillKind, bool isUp,
                                const std::shared_ptr<SpriteScriptableObject>& skillIconSprite,
                                const std::shared_ptr<engine::Template>& SkillListIconObj) {
    std::string name, description;
    std::vector<std::int16_t> before;
    if (skillKind == SkillKind::Passive) {
        Master::PassiveUpgradeData row{}, previous{};
        container.GetPassiveUpgradeData(id, lv, row);
        if (isUp && container.GetPassiveUpgradeData(id, lv - 1, previous))
            before = previous.DescValuesValue(container.PassiveUpgradeAccessor());
        SetLook(Look::Passive);
        name = OstravinsSystemUtil::GetDataName(container, DataCategory::Passive, id, MsgAttribute::Indent);
        description = OstravinsSystemUtil::GetPassiveDesc(container, row, before);
        coolTimeRoot->SetActive(false);
    } else if (skillKind == SkillKind::Active) {
        Master::SkillMasterData skill{};
        container.GetSkill(id, skill);
        Master::SkillUpgradeData row{}, previous{};
        container.GetSkillUpgradeData(id, lv, row);
        const std::uint32_t coolTime = row.CoolTime / MillisecondsOfOne;
        std::string coolText = std::to_string(coolTime);
        if (isUp && container.GetSkillUpgradeData(id, lv - 1, previous)) {
            before = previous.DescValuesValue(container.SkillUpgradeAccessor());
            if (coolTime < previous.CoolTime / MillisecondsOfOne)
                coolText = GameMessageUtil::FormatColorMessage(MsgColorCode::Green, coolText);
        }
        name = OstravinsSystemUtil::GetDataName(container, DataCategory::Skill, skill.NameId, MsgAttribute::Indent);
        description = OstravinsSystemUtil::GetSkillDesc(container, row, before);
        coolTimeRoot->SetActive(coolTime > 0);
        coolTimeValue->SetText(coolText);
        SetLook(skill.SkillType == Tavro::NameId("Building") ? Look::Built
                : skill.IsMagic                              ? Look::Magic
                                                             : Look::Attack);
    }
    skillName->SetText(name);
    skillDesc->SetText(description);
    if (!skillIcon && SkillListIconObj) {
        skillIcon = SkillListIconObj->Make<SkillListItem>(skillIconRoot);
        const engine::Vec2 size = skillIcon->Object()->Size();
        skillIcon->Object()->SetAnchoredPosition({size.x / 2, -size.y / 2});
    }
    if (!skillIcon) return;
    skillIcon->SetSkill(container, id, lv, skillKind, skillIconSprite, isUp);
    skillIcon->SetCoolTime(0);
    skillIcon->SetLongPressBtnSE(0);
}

void HomeSkillDetailItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (!Object()->IsActiveSelf()) return;
    SetIndex(index);
    setDataCallback(this);
}
