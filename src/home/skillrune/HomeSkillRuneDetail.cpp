/*
 * Fills the view of the skill that a rune gives. SetSkillRuneData goes from the rune's id to its
 * master row and on to the upgrade data for skill and level, and hands the result to SetData,
 * which writes the parts of the view. A rune without a master row goes to SetUnUsedData instead.
 * SetUp has to run before, as the tables are used without a test.
 */
#include "home/skillrune/HomeSkillRuneDetail.h"

#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/Home/HomeSkillRuneDetail", HomeSkillRuneDetail)

using Ostravins::OstravinsSystemUtil;
namespace Master = Ostravins::Master;

// Values of SkillType in the master row, and also what SetData takes as its type.
static constexpr int active = 1, passive = 2;

void HomeSkillRuneDetail::SetUp(std::shared_ptr<SpriteScriptableObject> icons, TableContainer* tables) {
    skillIcon = std::move(icons);
    container = tables;
}

void HomeSkillRuneDetail::SetSkillRuneData(const Ostravins::WebApi::Container::SkillRune& skillRune) {
    Master::SkillRuneList row;
    if (!container->GetSkillRune(skillRune.iID, row)) return SetUnUsedData();
    const std::string name = OstravinsSystemUtil::GetDataName(
        *container, Ostravins::DataCategory::SkillRune, row.NameMsgID, Ostravins::MsgAttribute::None);
    // A passive skill has no cooldown and needs no weapon: the 0 and the empty text make SetData
    // blank the one and hide the other.
    if (Master::PassiveUpgradeData skill; row.SkillType == passive)
        if (container->GetPassiveUpgradeData(row.UniqueSkill, row.SkillLevel, skill))
            SetData(row.SkillLevel, passive, 0, false, name, OstravinsSystemUtil::GetPassiveDesc(*container, skill), "",
                    skill.IconImageNameValue(container->PassiveUpgradeAccessor()));
    if (Master::SkillUpgradeData skill; row.SkillType == active) {
        // CoolTime is in milliseconds and the division drops the rest: 15500 shows as 15, and
        // anything below 1000 becomes 0, which SetData shows as no cooldown.
        constexpr std::uint32_t second = 1000;
        Master::SkillMasterData master;
        // Both rows are needed: the skill itself tells magic and weapon motion, the row for its
        // level gives cooldown, text and icon.
        if (container->GetSkill(row.UniqueSkill, master) &&
            container->GetSkillUpgradeData(row.UniqueSkill, row.SkillLevel, skill))
            SetData(row.SkillLevel, active, skill.CoolTime / second, master.IsMagic != 0, name,
                    OstravinsSystemUtil::GetSkillDesc(*container, skill),
                    OstravinsSystemUtil::GetSkillUseWeaponName(master.MotionType),
                    skill.IconImageNameValue(container->SkillUpgradeAccessor()));
    }
}

void HomeSkillRuneDetail::SetData(std::uint32_t skillLv, int type, std::uint32_t coolTime, bool isMagic,
                                  const std::string& name, const std::string& detail, const std::string& equip,
                                  const std::string& iconName) {
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    // A name that the icon set lacks gets the stock icon. Without an icon set both pointers stay
    // empty.
    if (skillIcon && !skillIcon->GetSpriteAndMaterial(iconName, sprite, material))
        skillIcon->GetSpriteAndMaterial("btn_eff_000000", sprite, material);
    icon->SetImageSpriteAndMaterial(std::move(sprite), std::move(material));
    // The view is used again for other runes, so what SetUnUsedData hid has to be switched on
    // here.
    typeIcon->Object()->SetActive(true);
    typeIcon->SetImageSprite(type == passive ? 2 : isMagic ? 1 : 0);
    typeIconText->SetText(MessageText(type == passive ? "Msg_Public_10003102"
                                      : isMagic       ? "Msg_Public_10003101"
                                                      : "Msg_Public_10003100"));
    levelRoot->SetActive(true);
    level->SetText(std::to_string(skillLv));
    ct->SetText(coolTime == 0 ? "" : MessageText("Msg_Public_10029300", coolTime));
    skillName->SetText(name);
    info->SetText(detail);
    equipTypeRoot->SetActive(!equip.empty());
    equipText->SetText(equip);
}

// Level, type and weapon texts keep their old words, since their roots are hidden and SetData
// writes them anew before it shows them.
void HomeSkillRuneDetail::SetUnUsedData() {
    icon->SetImageSprite(1);
    levelRoot->SetActive(false);
    equipTypeRoot->SetActive(false);
    typeIcon->Object()->SetActive(false);
    ct->SetText("");
    skillName->SetText(MessageText("Msg_Public_10003200"));
    info->SetText("");
}
