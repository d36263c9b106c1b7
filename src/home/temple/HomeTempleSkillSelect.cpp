#include "home/temple/HomeTempleSkillSelect.h"

#include <algorithm>

#include "battle/hud/BattleAnim.h"
#include "engine/Assets.h"
#include "framework/FadeController.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/temple/HomeTempleSkillLearning.h"
#include "home/temple/TempleSkillSelectListItem.h"
#include "home/town/HomeUITempleGroup.h"
#include "home/town/SceneHome.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Skill.h"

REGISTER_TEMPLATE("UI/Home/HomeTempleSkillSelect", HomeTempleSkillSelect)

using namespace Ostravins;
using Database::ClientDatabase;
using WebApi::Skill::SkillResetResponse;

namespace {
constexpr const char *iconName = "HomeSkillListItemObj", *rowName = "TempleSkillSelectListItem",
                     *newIconName = "UI/CommonNewAnim";

HomeUITempleGroup* Temple(SceneHome& home) { return home.GetUIManager()->GetCurGroup<HomeUITempleGroup>(); }
}  // namespace

void HomeTempleSkillSelect::SetJob(std::uint32_t jID, bool isLearning, std::shared_ptr<engine::Template> icon,
                                   std::shared_ptr<engine::Template> newIcon) {
    selectJID = jID;
    isLearningBtn = isLearning;
    skillIconPrefab = std::move(icon);
    newIconPrefab = std::move(newIcon);
}

void HomeTempleSkillSelect::Init(SceneHome* homeScene) {
    home = homeScene;
    // Only the list of his present job says what is new.
    if (auto* temple = Temple(*home); temple && isLearningBtn) temple->SetNewSkillClear(true);
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    Object()->SetActive(true);
    Master::JobList job{};
    home->TableContainer()->GetJobList(selectJID, job);
    jobName->SetText(OstravinsSystemUtil::GetDataName(
        *home->TableContainer(), DataCategory::Job, job.NameMsgID, MsgAttribute::None));
    spText->SetText(MessageText("Msg_Public_10012700"));
    resetButton->SetButtonText(MessageText("Msg_Temple_10003100"));
    resetButton->Setup(engine::Bind(this, &HomeTempleSkillSelect::OpenReset));
    resetButton->Object()->SetActive(isLearningBtn);
    spResetPopup->Init(*home);
    if (!newIconAnim) {
        newIconAnim = newIconPrefab->Make<BattleAnim>(newIconRoot);
        newIconAnim->Init();
    }
    newIconAnim->RestartAnim(false);
    SetJobSkill();
    skillList->SetListOutPos();
    SetSideInStartPosition();
}

void HomeTempleSkillSelect::Finish(SceneHome*) { SetOriginalPosition(); }

void HomeTempleSkillSelect::SetJobSkill() {
    WebApi::Container::Job job{};
    engine::List<WebApi::Container::Skill> learned{};
    const auto* account = ClientDatabase::MyAccount();
    account->GetFittingJob(selectJID, job);
    account->GetSkills(learned);
    SetSpPoint(job.sPoint, false);
    // Jobs can be looked at before they are taken up.
    const JobSkillList skills(*home->TableContainer(), learned, selectJID, std::max(job.jLV, 1u));
    jobSkillList = skills.Rows;
    OstravinsSystemUtil::SetButtonEnabled(*resetButton, skills.IsReset);
    skillList->Fill<TempleSkillSelectListItem>(
        *engine::Resources::Load<engine::Template>(std::string("UI/Home/") + rowName),
        static_cast<int>(jobSkillList.size()), engine::Bind(this, &HomeTempleSkillSelect::GetSkillFromScrollIndex));
}

void HomeTempleSkillSelect::SetSpPoint(std::uint32_t sp, bool isTweenAnim) {
    const std::uint32_t next = OstravinsSystemUtil::SpCounterStopCheck(sp);
    OstravinsSystemUtil::NumberUpdate(
        static_cast<int>(sPoint), static_cast<int>(next),
        engine::Bind(
            this,
            [this](int value) {
                spValue->SetText(GameMessageUtil::FormatColorMessage(
                    MsgColorCode::Yellow, GameMessageUtil::GetDigitSeparator(static_cast<std::uint32_t>(value))));
            }),
        isTweenAnim ? 1.0f : 0.0f, nullptr);
    sPoint = next;
}

void HomeTempleSkillSelect::GetSkillFromScrollIndex(TempleSkillSelectListItem& row, int index) {
    const auto at = static_cast<std::size_t>(index);
    const JobSkillData& data = jobSkillList[at];
    const auto* temple = Temple(*home);
    row.SetData(data, *home, *skillIconPrefab, sPoint, isLearningBtn);
    row.SetNew(
        *newIconPrefab, isLearningBtn && temple && temple->CheckNewSkill(data.Skill.sID), newIconAnim->GetAnimTime());
    row.SetButtonAction(engine::Bind(this, [this, at] { SelectSkill(at); }));
}

void HomeTempleSkillSelect::SelectSkill(std::size_t index) {
    const JobSkillData data = jobSkillList[index];
    auto* temple = Temple(*home);
    home->ToTempleSkillLearning(data.Skill, data.SkillType, data.IsLearning);
    if (temple) temple->ClearNewSkill(data.Skill.sID);
}

// --- skill points come back

void HomeTempleSkillSelect::OpenReset() {
    constexpr std::uint32_t resets = 1;  // among the histories
    const auto* account = ClientDatabase::MyAccount();
    WebApi::Container::Gem gem;
    engine::List<WebApi::Container::History> histories{};
    account->GetGem(gem);
    account->GetHistories(histories);
    const auto before = std::ranges::find(histories, resets, &WebApi::Container::History::hiID);
    const bool isFree = before == histories.end() || before->num == 0;
    Master::SystemDefinesMaster defines;
    home->TableContainer()->GetSystemDefines(defines);
    const std::uint32_t cost = isFree ? 0 : defines.SkillResetGemCost;
    spResetPopup->Setup(isFree, gem.gemP + gem.gemF, cost, engine::Bind(this, [this, cost] {
                            if (!OstravinsSystemUtil::IsCheckGem(home, static_cast<std::int32_t>(cost))) SpResetApi();
                        }));
    spResetPopup->Open();
}

void HomeTempleSkillSelect::SpResetApi() {
    reset.SendAndStore<SkillResetResponse>(
        this, [this](auto received, auto failed) { WebApi::Skill::Reset(selectJID, received, failed); },
        [this](const SkillResetResponse* answer) {
            if (!answer) return;
            const std::uint32_t before = sPoint;
            SetJobSkill();
            SetSpPoint(std::exchange(sPoint, before), true);
            home->Dialog()->OpenMessageSingleDialog(
                MessageText("Msg_Temple_10000200"), MessageText("Msg_Temple_10000400"),
                MessageText("Msg_Public_10000100"), 0, DialogKey::None);
        });
}

// --- the controller

HomeTempleSkillSelectCtrl::HomeTempleSkillSelectCtrl()
    : ListScreenCtrl({.Place = GroupType::Temple,
                      .MainUI = "HomeTempleSkillSelect",
                      .BgState = static_cast<std::uint32_t>(HomeUITempleGroup::BgState::ZoomPriest),
                      .Title = "Msg_Temple_10002800",
                      .Templates = {iconName, rowName, newIconName}}) {}

void HomeTempleSkillSelectCtrl::HandOver(HomeTempleSkillSelect& ui) {
    ui.SetJob(selectJID(), IsLearningBtn(), Template(iconName), Template(newIconName));
}

void HomeTempleSkillSelectCtrl::OnInitializeObject() {
    ListScreenCtrl::OnInitializeObject();
    MainUI()->SetHeaderTitleMsg(MessageText(IsLearningBtn() ? "Msg_Temple_10003000" : "Msg_Temple_10002800"));
}

void HomeTempleSkillSelectCtrl::OnEnterAnimateStart() {
    ListScreenCtrl::OnEnterAnimateStart();
    Home()->SetHeaderGradation(true);
    FadeController* cover = CommonUI::Instance()->FadeCtrl();
    if (cover->IsFadeState() == FadeController::FadeState::Fading) cover->FadeIn(HomeTempleSkillLearning::CoverTime);
}
void HomeTempleSkillSelectCtrl::OnExitAnimateFinish() {
    ListScreenCtrl::OnExitAnimateFinish();
    Home()->SetHeaderGradation(false);
}

void HomeTempleSkillSelectCtrl::OnBackKey() {
    const engine::Action back = engine::Bind(Home(), &SceneHome::ReturnUILevel);
    if (auto* temple = Temple(*Home())) temple->ClearNewJobAPI(back);
    else back();
}
