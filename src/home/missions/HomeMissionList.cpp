#include "home/missions/HomeMissionList.h"

#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ServerCall.h"
#include "home/missions/HomeMissionListDetailPopup.h"
#include "home/missions/HomeMissionListItem.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "ui/BaseToggle.h"
#include "ui/ChangeUIController.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/InputMask.h"
#include "ui/Tab.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Home.h"

REGISTER_TEMPLATE("UI/Home/HomeMissionList", HomeMissionList)

using Ostravins::OstravinsSystemUtil;
using News = OstravinsSystemUtil::NewsCategory;
namespace Home = Ostravins::WebApi::Home;

namespace {
constexpr const char *iconName = "UI/Item/ItemSetIcon", *rowName = "HomeMissionListItem";
}

void HomeMissionList::Init(SceneHome* homeScene) {
    home = homeScene;
    CommonUI::Instance()->Header()->SetPlayerInfoActive(false);
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    Object()->SetActive(true);
    detailPopup->Init(home, *iconPrefab);
    detailPopup->SetUpdateDataCallback(engine::Bind(this, &HomeMissionList::GetMissionRewardCalback));
    detailPopup->SetClearNews(engine::Bind(this, [this] { ClearNews(nullptr); }));
    isMissionType = MissionType::Normal;
    isListType = true;
    changeButton->Setup(
        engine::Bind(this, [this] { ChangeScroll(engine::Bind(this, [this] { isListType = !isListType; })); }));
    ShowChangeButton(0);
    Tab::Setup(*missionTab, tabs, MessageText("Msg_Guild_10028300"), true,
               engine::Bind(this, [this] { ToggleCallback(MissionType::Normal); }));
    Tab::Setup(*dailyTab, tabs, MessageText("Msg_Guild_10028200"), false,
               engine::Bind(this, [this] { ToggleCallback(MissionType::Daily); }));

    LoadMissionData();
    LoadDailyMissionData();
    CheckBatch();
    SetScroll();
    SetSideInStartPosition();
    scrollList->SetListOutPos();
}

void HomeMissionList::Finish(SceneHome*) {
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, false);
    SetOriginalPosition();
    Object()->SetActive(false);
}

// --- the lists

void HomeMissionList::LoadMissionData() {
    releaseMissionListDatas = MissionData::Missions(*home->TableContainer());
    const auto received = std::ranges::stable_partition(releaseMissionListDatas, [](const MissionData& mission) {
        return mission.Status != MissionData::State::Received;
    });
    receivedMissionListDatas.assign(received.begin(), received.end());
    releaseMissionListDatas.erase(received.begin(), received.end());
}

void HomeMissionList::LoadDailyMissionData() { dailyListDatas = MissionData::DailyMissions(*home->TableContainer()); }

std::vector<MissionData>& HomeMissionList::Shown() {
    if (isMissionType == MissionType::Daily) return dailyListDatas;
    return isListType ? releaseMissionListDatas : receivedMissionListDatas;
}

void HomeMissionList::SetScroll() {
    notDataDialogText->Object()->SetActive(Shown().empty());
    notDataDialogText->SetText(MessageText(isListType ? "Msg_Guild_10027400" : "Msg_Guild_10027300"));
    scrollList->Fill<HomeMissionListItem>(
        *rowPrefab, static_cast<int>(Shown().size()), engine::Bind(this, &HomeMissionList::ShowRow));
}

void HomeMissionList::ShowRow(HomeMissionListItem& row, int index) {
    row.SetMissionListUI(Shown()[static_cast<std::size_t>(index)], *home, *iconPrefab);
    row.SetPushCallback(engine::Bind(this, [this, index] { ToPushCallback(index); }));
}

void HomeMissionList::ToPushCallback(int index) {
    MissionData& mission = Shown()[static_cast<std::size_t>(index)];
    mission.IsNew = false;
    scrollList->RefreshItem(index);
    detailPopup->Setup(mission);
    detailPopup->Open();
    if (mission.HasRewardWaiting()) detailPopup->MissionRewardApi();
}

void HomeMissionList::GetMissionRewardCalback() {
    LoadMissionData();
    SetScroll();
    CheckBatch();
    // The reward's answer tells of that mission alone, and another one may open after it.
    ServerCall::AskAndStore<Home::HomeCheckMissionResponse>(
        this, Home::CheckMission, [this, known = releaseMissionListDatas.size()](const auto*) {
            LoadMissionData();
            if (releaseMissionListDatas.size() != known) SetScroll();
        });
}

void HomeMissionList::ToggleCallback(MissionType type) {
    if (type == isMissionType) return;
    ClearNews(engine::Bind(this, [this, type] {
        ChangeScroll(engine::Bind(this, [this, type] {
            isMissionType = type;
            isListType = true;
        }));
    }));
}

void HomeMissionList::ChangeScroll(engine::Action change) {
    auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage);
    scrollList->OutList(engine::Bind(this, [this, change, lock] {
        for (MissionData& mission : Shown()) mission.IsNew = false;  // the player has seen them
        change();
        scrollList->SetScrollPos(1);
        SetScroll();
        scrollList->SetListOutPos();
        scrollList->InList(engine::Bind(this, [lock] { lock->Release(); }));
        ShowChangeButton(0.2f);
    }));
}

void HomeMissionList::ShowChangeButton(float duration) {
    const bool isDaily = isMissionType == MissionType::Daily;
    changeButton->SetButtonText(MessageText(isListType ? "Msg_Guild_10006200" : "Msg_Guild_10006100"));
    btnMoveCtrl->MovePosition(isDaily ? 1 : 0, duration, isDaily ? engine::Ease::InQuad : engine::Ease::OutQuad);
}

// --- news

void HomeMissionList::CheckBatch() {
    missionBatch->Object()->SetActive(OstravinsSystemUtil::GetNewBatch(News::Mission) != 0);
    dailyBatch->Object()->SetActive(OstravinsSystemUtil::GetNewBatch(News::DailyMission) != 0);
}

engine::List<std::uint32_t> HomeMissionList::GetOpenMissionIds() const {
    std::vector<std::uint32_t> ids;
    for (const auto* list : {&releaseMissionListDatas, &receivedMissionListDatas})
        for (const MissionData& mission : *list) ids.push_back(mission.Id);
    return ids.empty() ? engine::List<std::uint32_t>(engine::Absent) : engine::List<std::uint32_t>(ids);
}

void HomeMissionList::ClearNews(engine::Action callback) {
    const bool isDaily = isMissionType == MissionType::Daily;
    const News category = isDaily ? News::DailyMission : News::Mission;
    if (OstravinsSystemUtil::GetNewBatch(category) == 0) return callback();
    OstravinsSystemUtil::ClearNewsApi(
        category,
        engine::Bind(this,
                     [this, callback] {
                         callback();
                         CheckBatch();
                     }),
        0, isDaily ? engine::List<std::uint32_t>(engine::Absent) : GetOpenMissionIds());
}

// --- the controller

HomeMissionListCtrl::HomeMissionListCtrl()
    : RewardListCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomeMissionList",
                      .BgState = 4,
                      .Title = "Msg_Guild_10005600",
                      .Templates = {iconName, rowName}}) {}

void HomeMissionListCtrl::HandOver(HomeMissionList& ui) { ui.SetPrefabs(Template(iconName), Template(rowName)); }

void HomeMissionListCtrl::OnExitConnectStart() {
    isApiFinish = !MainUI();
    if (MainUI()) MainUI()->ClearNews(engine::Bind(this, [this] { isApiFinish = true; }));
}
