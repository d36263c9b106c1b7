#include "home/quest/rooms/HomeQuestMultiRoomSelectCtrl.h"

#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/quest/choice/HomeQuestMultiSelect.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUIHeader.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Quest.h"

using namespace Ostravins::WebApi::Quest;
using Ostravins::RecruitCondition;
using Ostravins::Database::ClientDatabase;

HomeQuestMultiRoomSelectCtrl::HomeQuestMultiRoomSelectCtrl()
    : HomeScreenCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomeQuestMultiRoomSelect",
                      .BgState = 1,
                      .Title = "Msg_Guild_10000700",
                      .Templates = {HomeQuestMultiRoomSelect::ListItemResourceName}}) {}

void HomeQuestMultiRoomSelectCtrl::OnInitializeHeaderSetting() {
    HomeScreenCtrl::OnInitializeHeaderSetting();
    headerSetting->SortActive = true;
    headerSetting->SortBtnMsgType = CommonUIHeader::SortBtnMsgType::Refine;
    const auto data = std::make_shared<HeaderSortData>();
    data->AlignType = HomeHeaderSortInfo::AlignType::Recruit;
    headerSetting->AttachmentData = data;
}

void HomeQuestMultiRoomSelectCtrl::OnLoadStart() {
    HomeScreenCtrl::OnLoadStart();
    roomApiFinished = false;
    check.SendAndStore<QuestCheckResponse>(this, Check, [this](const QuestCheckResponse*) {
        SearchRoom({.callback = engine::Bind(this, [this] { roomApiFinished = true; })});
    });
}

void HomeQuestMultiRoomSelectCtrl::HandOver(HomeQuestMultiRoomSelect& ui) {
    ui.SetTemplate(Template(HomeQuestMultiRoomSelect::ListItemResourceName));
    ui.SetRooms(rooms, users);
    ui.SetSearchAction(engine::Bind(this, &HomeQuestMultiRoomSelectCtrl::SearchRoom));
}

void HomeQuestMultiRoomSelectCtrl::OnInitializeObject() {
    HomeScreenCtrl::OnInitializeObject();
    if (filterQuest) MainUI()->SetFilterQuestSelect(std::exchange(filterQuest, nullptr), true);
}

void HomeQuestMultiRoomSelectCtrl::SetQuestFilter(HomeQuestMultiRoomSelect::Quest quest) {
    if (MainUI()) MainUI()->SetFilterQuestSelect(quest, true);
    else filterQuest = std::move(quest);
}

void HomeQuestMultiRoomSelectCtrl::OnResumeStart() {
    HomeScreenCtrl::OnResumeStart();
    MainUI()->OnResum();
}

void HomeQuestMultiRoomSelectCtrl::OnBackKey() { Home()->ReturnUI<HomeQuestMultiSelectCtrl>(); }

void HomeQuestMultiRoomSelectCtrl::SearchRoom(const SearchRoomInfo& info) {
    if (info.isLock) return FindRoom(info);
    search.Send<QuestRoomlistResponse>(
        this,
        [&](auto received, auto failed) {
            Roomlist(info.questID, info.byGr, info.byLevel, {0u, 0u}, received, failed);
        },
        [this, info](const QuestRoomlistResponse* answer) {
            if (!answer) return info.callback();  // the list stays as it is
            const Rooms& found =
                info.condition == RecruitCondition::Friend     ? answer->partyF
                : info.condition == RecruitCondition::Dispatch ? answer->partyW
                : info.condition == RecruitCondition::Event
                    ? answer->partyE
                    : answer->partyN;
            Show(found, answer->rUsers, info);
        });
}

void HomeQuestMultiRoomSelectCtrl::FindRoom(const SearchRoomInfo& info) {
    if (info.pass.size() < std::size_t{Ostravins::OstravinsSystemUtil::RoomPasswordMaxNum}) {
        Show(engine::Absent, engine::Absent, info);
        return Home()->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
            MessageText("Msg_Guild_10012800"), MessageText("Msg_Guild_10012900"), MessageText("Msg_Public_10000100"),
            nullptr);
    }
    search.Send<QuestFindroomResponse>(
        this, [&](auto received, auto failed) { Findroom(info.pass, received, failed); },
        [this, info](const QuestFindroomResponse* answer) {
            if (answer) Show(answer->partyP, answer->rUsers, info);
            else Show(engine::Absent, engine::Absent, info);
        });
}

void HomeQuestMultiRoomSelectCtrl::Show(const Rooms& found, const Users& members, const SearchRoomInfo& info) {
    rooms = found;
    users = members;
    if (MainUI()) MainUI()->SetRooms(rooms, users);
    info.callback();
}
