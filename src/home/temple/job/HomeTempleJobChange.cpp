#include "home/temple/job/HomeTempleJobChange.h"

#include <algorithm>

#include "engine/Assets.h"
#include "framework/FadeController.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeCommonUI.h"
#include "home/town/HomeUITempleGroup.h"
#include "home/town/SceneHome.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/SpriteScriptableObject.h"
#include "ui/Visit.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"

REGISTER_TEMPLATE("UI/Home/HomeTempleJobChange", HomeTempleJobChangeUI)

using namespace Ostravins;

namespace {
constexpr std::uint16_t EventStoryID = 2100;
constexpr std::uint8_t EventStoryStep = 0;
}  // namespace

// --- the controller

HomeTempleJobChangeCtrl::HomeTempleJobChangeCtrl()
    : HomeScreenCtrl(
          {.Place = GroupType::Temple, .MainUI = "HomeTempleJobChange", .BgState = 1, .Title = "Msg_Temple_10002600"}) {
}

void HomeTempleJobChangeCtrl::HandOver(HomeTempleJobChangeUI& ui) {
    ui.SetChangeJob(ChangeJob());
    SetIsChangeJob(false);
    SetIsEventStory(OstravinsSystemUtil::IsEventStoryCheck(EventStoryID, EventStoryStep));
    SetIsEventStoryRead(false);
}

void HomeTempleJobChangeCtrl::OnExitConnectStart() {
    isWaitApiFinish = true;
    CallApi();
}

void HomeTempleJobChangeCtrl::CallApi() {
    if (IsChangeJob()) return PlayerChangeApi();
    if (IsEventStoryRead()) return EventStoryReadApi();
    auto* temple = UIManager->GetCurGroup<HomeUITempleGroup>();
    const engine::Action done = engine::Bind(this, [this, temple = engine::Ref(temple)] {
        isWaitApiFinish = false;
        if (temple) temple->TempleNewInit();
    });
    if (temple) temple->ClearNewJobAPI(done);
    else done();
}

void HomeTempleJobChangeCtrl::PlayerChangeApi() {
    using WebApi::Player::PlayerChangeResponse;
    SetIsChangeJob(false);
    call.SendAndStore<PlayerChangeResponse>(
        this, [this](auto received, auto failed) { WebApi::Player::Change(ChangeJob().jID, received, failed); },
        [this](const PlayerChangeResponse* answer) {
            if (answer) Home()->OnChangedJob();
            CallApi();
        });
}

void HomeTempleJobChangeCtrl::EventStoryReadApi() {
    using WebApi::Player::PlayerSetReadResponse;
    SetIsEventStoryRead(false);
    call.SendAndStore<PlayerSetReadResponse>(
        this,
        [](auto received, auto failed) {
            WebApi::Player::SetRead(
                OstravinsSystemUtil::ConvertEventStoryID(EventStoryID, EventStoryStep), received, failed);
        },
        [this](const PlayerSetReadResponse*) { CallApi(); });
}

// --- the screen

void HomeTempleJobChangeUI::Init(SceneHome* homeScene) {
    home = homeScene;
    Object()->SetActive(true);
    SetHeaderProfileActive();
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    equipAffinity->SetText(MessageText("Msg_Temple_10002500"));
    changeButton->SetButtonText(MessageText("Msg_Temple_10002600"));
    changeButton->Setup(engine::Bind(this, &HomeTempleJobChangeUI::OnPushedJobChangeButton));
    skillButton->SetButtonText(MessageText("Msg_Temple_10002700"));
    skillButton->Setup(engine::Bind(this, [this] { home->ToTempleSkillSelect(ChangeJob().jID, false); }));

    const auto& account = *Database::ClientDatabase::MyAccount();
    WebApi::Container::UserMain user;
    account.GetUserMain(user);
    account.GetFittingJob(user.jID, nowJob);
    const TableContainer& tables = *home->TableContainer();
    Master::JobList row;
    tables.GetJobList(ChangeJob().jID, row);
    SetHeaderTitleMsg(OstravinsSystemUtil::GetDataName(tables, DataCategory::Job, row.NameMsgID, MsgAttribute::None));
    jobDesc->SetText(OstravinsSystemUtil::GetDataDesc(tables, DataCategory::Job, row.DescMsgID));
    const auto* temple = home->GetUIManager()->GetCurGroup<HomeUITempleGroup>();
    if (engine::SpritePtr sprite; temple && temple->JobImage() &&
                                  temple->JobImage()->GetSpriteAndMaterial(
                                      row.DetailmageIdValue(tables.JobAccessor()), sprite, jobImage->material))
        jobImage->SetSprite(sprite);
    OstravinsSystemUtil::SetJobImagePos(ChangeJob().jID, *jobImage);
    ShowEquipmentTypes(row.EquipmentType);
    const bool isNow = ChangeJob().jID == nowJob.jID, isAllowed = IsAllowed(row);
    nowJobText->SetText(isNow       ? MessageText("Msg_Temple_10002100")
                        : isAllowed ? ""
                                    : MessageText("Msg_Temple_10004300"));
    changeButton->Object()->SetActive(row.Id != 0 && !isNow && isAllowed);
    SetSideInStartPosition();
}

void HomeTempleJobChangeUI::ShowEquipmentTypes(std::uint32_t types) {
    for (std::size_t i = 0; i < equipIconObjects.size(); ++i) {
        equipIconObjects[i]->Object()->SetActive(types >> i & 1);
        equipIconObjects[i]->SetImageSprite(static_cast<int>(i));
    }
}

bool HomeTempleJobChangeUI::IsAllowed(const JobRow& row) const {
    const TableContainer& tables = *home->TableContainer();
    const auto jobs = row.RequiredJobValue(tables.JobAccessor()), levels = row.RequiredLvValue(tables.JobAccessor());
    for (std::size_t i = 0; i < std::min(jobs.size(), levels.size()); ++i) {
        Job own;
        Database::ClientDatabase::MyAccount()->GetFittingJob(jobs[i], own);
        if (own.jLV < levels[i]) return false;
    }
    return true;
}

void HomeTempleJobChangeUI::OnPushedJobChangeButton() {
    const auto screen = home->GetUIManager()->GetCurController<HomeTempleJobChangeCtrl>();
    if (!screen->IsEventStory()) return JobChange();
    CommonUI::Instance()->Dialog()->OpenMessageDoubleDialogAfterCloseMessage(
        MessageText("Msg_Temple_10005000"), MessageText("Msg_Temple_10005100"), MessageText("Msg_Temple_10002600"),
        engine::Bind(this,
                     [this, screen] {
                         screen->SetIsEventStoryRead(true);
                         JobChange();
                     }),
        MessageText("Msg_Public_10002500"), nullptr);
}

void HomeTempleJobChangeUI::JobChange() {
    constexpr float FadeOutTime = 0.2f;
    lock = InputMask::Lock(InputMask::LockType::ConnectingImage, VisitOf(this));
    CommonUI::Instance()->FadeCtrl()->FadeOut(
        FadeOutTime, engine::Bind(VisitOf(this), [this] {
            home->GetUIManager()->GetCurController<HomeTempleJobChangeCtrl>()->SetIsChangeJob(true);
            home->ToTempleJobChangeEffect(ChangeJob(), nowJob);
        }));
}

void HomeTempleJobChangeUI::Finish(SceneHome* homeScene) {
    homeScene->HomeUIObject()->Init(homeScene);  // which shows the new job
    SetOriginalPosition();
    Object()->SetActive(false);
}
