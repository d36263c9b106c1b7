#include "home/temple/TempleSkillSelectListItem.h"

#include "battle/hud/BattleAnim.h"
#include "battle/menus/SkillListItem.h"
#include "engine/Assets.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/temple/JobSkillList.h"
#include "gameplay_common/SkillLevel.h"
#include "home/town/HomeShare.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/TempleSkillSelectListItem", TempleSkillSelectListItem)

using namespace Ostravins;

void TempleSkillSelectListItem::SetData(const JobSkillData& data, const SceneHome& home,
                                        const engine::Template& skillIconPrefab, std::uint32_t nowSp,
                                        bool isLearningBtn) {
    constexpr int lockedBackground = 4, levelSize = 16;
    const TableContainer& tables = *HomeShare::Tables();
    const SkillLevel shown(tables, data.SkillType, data.Skill.sID, data.Skill.sLV);
    const bool isMaster = !data.IsLearning && data.Skill.sLV >= shown.MaxLevel;
    const engine::Color color = data.IslevelCap ? engine::Grey : engine::Black;
    background->SetImageSprite(data.IslevelCap ? lockedBackground : shown.Look);
    skillName->SetText(shown.Name);
    skillName->SetColor(color);
    skillDesc->SetText(shown.Desc);
    skillDesc->SetColor(color);
    skillLevel->SetText(MessageText("Msg_Public_10012000") + std::to_string(data.Skill.sLV));
    skillLevel->Object()->SetActive(!data.IslevelCap && data.Skill.sLV > 1);
    skillLevelMaxImage->Object()->SetActive(!data.IslevelCap && !data.IsCommonSkill && isMaster);
    typeIcon->SetImageSprite(shown.Look * 2 + (data.IslevelCap ? 1 : 0));
    noneIcon->Object()->SetActive(data.IsLearning && !data.IslevelCap && !data.IsCommonSkill);

    learningLvText->SetText(MessageText("Msg_Temple_10004400", levelSize, data.JobLevel));
    learningLvText->Object()->SetActive(data.IslevelCap);
    jobImage->Object()->SetActive(data.IsCommonSkill);
    if (data.IsCommonSkill) {
        WebApi::Container::UserMain user;
        Database::ClientDatabase::MyAccount()->GetUserMain(user);
        OstravinsSystemUtil::SetJobIcon(*jobImage, HomeShare::Icons(home, HomeShare::IconType::JobIcon), tables,
                                        data.Skill.jID, static_cast<GenderType>(user.geID));
    }

    if (!skillListItem) {
        skillListItem = skillIconPrefab.Make<SkillListItem>(skillIconRoot);
        skillListItem->Object()->Stretch();
    }
    skillListItem->Object()->SetActive(!data.IslevelCap);
    skillListItem->SetSkill(tables, data.Skill.sID, data.Skill.sLV, data.SkillType,
                            HomeShare::Icons(home, HomeShare::IconType::Skill), false);
    skillListItem->SetNameActive(false);
    skillListItem->SetLevelActive(false);
    skillListItem->SetCoolTime(data.IsLearning ? 0 : shown.CoolTime);
    skillListItem->SetButtonEnable(false);

    button->Object()->SetActive(isLearningBtn && !data.IslevelCap && !data.IsCommonSkill && !isMaster);
    ShowButton(
        data,
        data.IsLearning ? shown.Cost : SkillLevel(tables, data.SkillType, data.Skill.sID, data.Skill.sLV + 1).Cost,
        nowSp);
}

void TempleSkillSelectListItem::SetNew(const engine::Template& newIconPrefab, bool isNew, float newIconAnimTime) {
    if (!newIconAnim) {
        newIconAnim = newIconPrefab.Make<BattleAnim>(newIconRoot);
        newIconAnim->Init();
    }
    newIconRoot->SetActive(isNew);
    if (isNew) newIconAnim->SetTimeStartAnim(newIconAnimTime, false);
}

void TempleSkillSelectListItem::ShowButton(const JobSkillData& data, std::uint32_t cost, std::uint32_t nowSp) {
    const bool canPay = nowSp >= cost;
    button->SetButtonText(MessageText(data.IsLearning ? "Msg_Temple_10000500" : "Msg_Temple_10000501"));
    OstravinsSystemUtil::SetButtonEnabled(*button, canPay);
    sp->SetText(GameMessageUtil::FormatColorMessage(
        canPay ? MsgColorCode::Yellow : MsgColorCode::Red,
        engine::FormatText("{0} {1}", cost, MessageText("Msg_Public_10012700"))));
}

void TempleSkillSelectListItem::SetButtonAction(engine::Action callback) {
    button->Setup(engine::Bind(this, [callback] { callback(); }));
}
