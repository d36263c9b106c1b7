#include "home/temple/HomeTempleSkillLearning.h"

#include <algorithm>

#include "battle/menus/SkillListItem.h"
#include "engine/Assets.h"
#include "framework/FadeController.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/SkillLevel.h"
#include "home/temple/TempleSkillLearningEffect.h"
#include "home/town/HomeUITempleGroup.h"
#include "home/town/SceneHome.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/InputMask.h"
#include "ui/Visit.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Skill.h"

REGISTER_TEMPLATE("UI/Home/HomeTempleSkillLearning", HomeTempleSkillLearning)
REGISTER_COMPONENT(TempleSkillObj)

using namespace Ostravins;
using Database::ClientDatabase;
using WebApi::Skill::SkillUpgradeResponse;

namespace {
constexpr const char *iconName = "HomeSkillListItemObj", *effectName = "UI/Home/TempleSkillLearningEffect";
}

// --- a skill

void TempleSkillObj::SetData(const SceneHome& home, const engine::Template& skillIconPrefab, std::uint32_t id,
                             std::uint32_t lv, SkillKind skillKind, bool isAfter) {
    const TableContainer& tables = *home.TableContainer();
    const SkillLevel skill(tables, skillKind, id, lv, isAfter);
    const std::string level = MessageText("Msg_Public_10012000") + std::to_string(lv);
    frame->SetImageSprite(skill.Look);
    skillName->SetText(skill.Name);
    skillDesc->SetText(skill.Desc);
    skillLevel->SetText(isAfter && lv >= skill.MaxLevel ? "MAX"
                        : isAfter ? GameMessageUtil::FormatColorMessage(MsgColorCode::Green, level)
                                  : level);
    coolTimeValue->SetText(MessageText("Msg_MyRoom_10013700") + " " + skill.CoolTimeText);
    coolTimeValue->Object()->SetActive(skill.CoolTime > 0);
    if (!skillListItem) {
        skillListItem = skillIconPrefab.Make<SkillListItem>(skillIconRoot);
        skillListItem->Object()->Stretch();
    }
    skillListItem->SetSkill(tables, id, lv, skillKind, home.SkillIconScriptable(), false);
    skillListItem->SetNameActive(false);
    skillListItem->SetLevelActive(false);
    skillListItem->SetCoolTime(0);
    skillListItem->SetButtonEnable(false);
}

// --- the question

void HomeTempleSkillLearning::SetData(const Skill& chosen, SkillKind kind, bool isNew,
                                      std::shared_ptr<engine::Template> skillIcon,
                                      std::shared_ptr<engine::Template> learningEffect) {
    skill = chosen;
    type = kind;
    isLearning = isNew;
    skillIconPrefab = std::move(skillIcon);
    effectPrefab = std::move(learningEffect);
}

void HomeTempleSkillLearning::Init(SceneHome* homeScene) {
    home = homeScene;
    const TableContainer& tables = *home->TableContainer();
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    WebApi::Container::Job job{};
    Master::JobList row{};
    ClientDatabase::MyAccount()->GetFittingJob(skill.jID, job);
    tables.GetJobList(skill.jID, row);
    jobName->SetText(OstravinsSystemUtil::GetDataName(tables, DataCategory::Job, row.NameMsgID, MsgAttribute::None));
    spText->SetText(MessageText("Msg_Public_10012700"));
    spValue->SetText(GameMessageUtil::FormatColorMessage(
        MsgColorCode::Yellow, GameMessageUtil::GetDigitSeparator(OstravinsSystemUtil::SpCounterStopCheck(job.sPoint))));

    learningSkillObj->Object()->SetActive(isLearning);
    beforeTempleSkillObj->Object()->SetActive(!isLearning);
    afterTempleSkillObj->Object()->SetActive(!isLearning);
    const std::uint32_t level = isLearning ? skill.sLV : skill.sLV + 1;
    const std::uint32_t cost = SkillLevel(tables, type, skill.sID, level).Cost;
    if (isLearning) {
        learningSkillObj->SetData(*home, *skillIconPrefab, skill.sID, level, type, false);
    } else {
        beforeTempleSkillObj->SetData(*home, *skillIconPrefab, skill.sID, skill.sLV, type, false);
        afterTempleSkillObj->SetData(*home, *skillIconPrefab, skill.sID, level, type, true);
    }
    message->SetText(MessageText(isLearning ? "Msg_Temple_10003300" : "Msg_Temple_10003700", cost));
    okButton->SetButtonText(MessageText(isLearning ? "Msg_Temple_10003400" : "Msg_Temple_10004000"));
    okButton->Setup(engine::Bind(this, &HomeTempleSkillLearning::SkillUpgradeApi));
    cancelButton->SetButtonText(MessageText("Msg_Temple_10000503"));
    cancelButton->Setup(engine::Bind(home, &SceneHome::ReturnUILevel));
    SetSideInStartPosition();
    Object()->SetActive(true);
}

void HomeTempleSkillLearning::Finish(SceneHome*) {
    SetOriginalPosition();
    if (effect) engine::Destroy(effect->Object());
    effect = nullptr;
    Object()->SetActive(false);
}

void HomeTempleSkillLearning::SkillUpgradeApi() {
    upgrade.SendAndStore<SkillUpgradeResponse>(
        this,
        [this](auto received, auto failed) {
            WebApi::Skill::Upgrade(static_cast<std::uint32_t>(type), skill.jID, skill.sID, received, failed);
        },
        [this](const SkillUpgradeResponse* answer) {
            if (!answer || !Object()->IsActiveSelf()) return;  // it is raised, but the player was called away
            const auto raised = std::ranges::find_if(
                answer->skills, [this](const Skill& one) { return one.jID == skill.jID && one.sID == skill.sID; });
            if (raised != answer->skills.end()) skill = *raised;
            OpenEffect();
        });
}

void HomeTempleSkillLearning::OpenEffect() {
    if (!effect)
        effect =
            effectPrefab->Make<TempleSkillLearningEffect>(CommonUI::Instance()->GetUiRoot(CommonUI::UIRoot::Front));
    effect->Open(*home->TableContainer(), home->SkillIconScriptable(), isLearning, type, skill.sID, skill.sLV,
                 engine::Bind(this, &HomeTempleSkillLearning::ReturnSkillSelect));
}

/// Behind a cover, which the list of skills takes away.
void HomeTempleSkillLearning::ReturnSkillSelect() {
    const auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage, VisitOf(this));
    CommonUI::Instance()->FadeCtrl()->FadeOut(CoverTime, engine::Bind(VisitOf(this), [town = home, lock] {
                                                  town->ReturnUILevel();
                                                  lock->Release();
                                              }));
}

// --- the controller

HomeTempleSkillLearningCtrl::HomeTempleSkillLearningCtrl()
    : HomeScreenCtrl({.Place = GroupType::Temple,
                      .MainUI = "HomeTempleSkillLearning",
                      .BgState = static_cast<std::uint32_t>(HomeUITempleGroup::BgState::ZoomPriest),
                      .Title = "Msg_Temple_10003200",
                      .Templates = {iconName, effectName}}) {}

void HomeTempleSkillLearningCtrl::SetData(const HomeTempleSkillLearning::Skill& chosen, SkillKind kind, bool isNew) {
    skill = chosen;
    type = kind;
    isLearning = isNew;
}

void HomeTempleSkillLearningCtrl::HandOver(HomeTempleSkillLearning& ui) {
    ui.SetData(skill, type, isLearning, Template(iconName), Template(effectName));
}

void HomeTempleSkillLearningCtrl::OnInitializeObject() {
    HomeScreenCtrl::OnInitializeObject();
    MainUI()->SetHeaderTitleMsg(MessageText(isLearning ? "Msg_Temple_10003200" : "Msg_Temple_10003600"));
}
