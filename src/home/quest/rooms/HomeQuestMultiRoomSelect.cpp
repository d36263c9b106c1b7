#include "home/quest/rooms/HomeQuestMultiRoomSelect.h"

#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/QuestData.h"
#include "gameplay_common/QuestType.h"
#include "home/hall/HomeTopBackground.h"
#include "home/quest/rooms/HomeQuestMultiRoomListItem.h"
#include "home/quest/rooms/RoomGuest.h"
#include "home/quest/rooms/RoomState.h"
#include "home/town/SceneHome.h"
#include "social/PartyPlayerInfo.h"
#include "social/party/RoomFilterToggle.h"
#include "ui/BaseToggle.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/LimitedScrollList.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Quest.h"
#include "webapi/WebApiError.h"

REGISTER_TEMPLATE("UI/Home/HomeQuestMultiRoomSelect", HomeQuestMultiRoomSelect)

using namespace Ostravins;
using Database::ClientDatabase;
using WebApi::WebApiError;

namespace {

constexpr const char* okText = "Msg_Public_10000100";

struct Tab {
    RecruitCondition condition;
    const char *label, *tag;
};
/// In the order of the toggles.
constexpr Tab allTabs[] = {
    {RecruitCondition::All, "Msg_Guild_10031800", "Msg_Guild_10000702"},
    {RecruitCondition::Event, "Msg_Guild_10031900", "Msg_Guild_10000703"},
    {RecruitCondition::Dispatch, "Msg_Guild_10022700", "Msg_Guild_10022700"},
    {RecruitCondition::Friend, "Msg_Guild_10000704", "Msg_Guild_10000704"},
    {RecruitCondition::Password, "Msg_Guild_10000705", "Msg_Guild_10025200"},
};

}  // namespace

void HomeQuestMultiRoomSelect::SetRooms(const engine::List<Room>& rooms, const engine::List<RoomUser>& users) {
    Rooms.assign(rooms.begin(), rooms.end());
    Users.assign(users.begin(), users.end());
}

void HomeQuestMultiRoomSelect::Init(SceneHome* homeScene) {
    home = homeScene;
    ClientDatabase::MyAccount()->GetUserMain(myUser);
    CommonUI::Instance()->SetLimitedEffectStatusActive(false);
    if (auto* hall = home->GetUIManager()->GetBackground<HomeTopBackground>()) hall->BlackBoardActive(true);
    SetHeaderRefineOn(isFillterOn);
    SetHeaderProfileActive();
    Object()->SetActive(true);
    SetWords();
    SetTabs();
    ChangeRoomTagText();
    FilterTogglesInit();
    researchButton->Setup(engine::Bind(this, &HomeQuestMultiRoomSelect::SearchAgain));
    if (!partyPlayerInfo) {
        partyPlayerInfo =
            OstravinsBattleUtil::InstantiateObj<PartyPlayerInfo>(PartyPlayerInfoResourceName, infoPlayers, true);
        infoCloseButton->Setup(engine::Bind(this, &HomeQuestMultiRoomSelect::CloseInfo));
    }
    partyPlayerInfo->Init(home->GetSpriteScriptable(SceneHome::IconType::JobIcon), true, home->TableContainer());
    partyPlayerInfo->InitFriendEffect();
    SetupList();
    SetSideInStartPosition();
}

void HomeQuestMultiRoomSelect::SetWords() {
    notFoundTitle->SetText(MessageText("Msg_Guild_10000730"));
    notFoundWord->SetText(MessageText("Msg_Guild_10000731"));
    researchButton->SetButtonText(MessageText("Msg_Guild_10000701"));
    infoTitle->SetText(MessageText("Msg_Guild_10000720"));
    infoCloseButton->SetButtonText(MessageText("Msg_Public_10001700"));
}

void HomeQuestMultiRoomSelect::Reset() {
    SetOriginalPosition();
    ShowNotFound(false);
    isFillterOn = false;
    isSearch = false;
    SetHeaderRefineOn(false);
    Object()->SetActive(false);
    if (!quest) questSelectTgl->SetIsOn(false);
    for (const auto& tab : searchToggles) tab->SetCallback(nullptr);
    condition = RecruitCondition::All;
    searchToggles.front()->SetIsOn(true);
}

void HomeQuestMultiRoomSelect::UpdateLogic() {
    battleRoom.UpdateLogic();
    scrollList->UpdateLogic();
}

// --- tabs

void HomeQuestMultiRoomSelect::SetTabs() {
    for (std::size_t i = 0; i < std::min(searchToggles.size(), std::size(allTabs)); ++i) {
        BaseToggle& toggle = *searchToggles[i];
        const RecruitCondition tab = allTabs[i].condition;
        toggle.SetGroup(tabs);
        toggle.SetText(MessageText(allTabs[i].label));
        toggle.SetIsEnableColor(true);
        toggle.SetIsOn(tab == condition);
        toggle.SetToggleEnable(tab == condition);
        toggle.SetCallback(engine::Bind(this, [this, tab](int, bool isOn) {
            if (isOn) OnTab(tab);
        }));
    }
}

void HomeQuestMultiRoomSelect::OnTab(RecruitCondition tab) {
    condition = tab;
    if (tab != RecruitCondition::Password) {
        ChangeRoomTagText();
        return Research("");
    }
    AskPassword(engine::Bind(this,
                             [this](const std::string& pass) {
                                 ChangeRoomTagText();
                                 Research(pass);
                             }),
                engine::Bind(this, [this] {
                    SetRooms(engine::Absent, engine::Absent);
                    SetupList();
                }));
}

void HomeQuestMultiRoomSelect::ChangeRoomTagText() {
    for (const Tab& tab : allTabs)
        if (tab.condition == condition) SetHeaderSortMsg(MessageText("Msg_Public_10011600", MessageText(tab.tag)));
}

void HomeQuestMultiRoomSelect::AskPassword(engine::Callback<void(const std::string&)> found, engine::Action canceled) {
    HomeUIDialog* dialog = home->Dialog();
    dialog->SetInputNumberCallbak(
        engine::Bind(this,
                     [dialog, found](const std::string& pass) {
                         dialog->CloseMessageDialog();
                         found(pass);
                     }),
        std::move(canceled));
    dialog->OpenInputNumber(MessageText("Msg_Guild_10012500"), "", MessageText("Msg_Guild_10012700"), "");
}

// --- the list

/// Whoever has given no password yet, or a wrong one, is asked for it.
void HomeQuestMultiRoomSelect::SearchAgain() {
    const bool isMistyped = condition == RecruitCondition::Password && Rooms.empty();
    isMistyped ? OnTab(condition) : Research(password);
}

void HomeQuestMultiRoomSelect::Research(const std::string& pass) {
    if (std::exchange(isSearch, true)) return;
    password = pass;
    ShowNotFound(false);
    SwitchTab();
    SearchRoomInfo wanted{.questID = SearchRoomInfo::Numbers::Empty(), .byGr = {0u, 0u, 0u, 0u}, .byLevel = {0u, 0u}};
    if (isFillterOn) {
        if (IsFilterQuest()) wanted.questID = {quest->ID};
        std::vector<std::uint32_t> ranks;
        for (const ToggleRef& rank : gRankToggles) ranks.push_back(rank->IsOn() ? 1 : 0);
        wanted.byGr = ranks;
        if (levelToggle->IsOn()) wanted.byLevel = fillterScore;
    }
    wanted.condition = condition;
    wanted.isLock = condition == RecruitCondition::Password;
    wanted.pass = pass;
    wanted.callback = engine::Bind(this, [this] {
        isSearch = false;
        SetupList();
    });
    SearchAction(wanted);
}

bool HomeQuestMultiRoomSelect::LeavesTab() const {
    return isFillterOn && isQuestSwich && (IsFilterQuest() || IsAnyRank());
}

/// Event quests have a tab of their own; other filters begin with all rooms. The search that this asks for is the one
/// that runs already.
void HomeQuestMultiRoomSelect::SwitchTab() {
    const bool isLeft = LeavesTab();
    if (isFillterOn) isQuestSwich = false;
    const bool isEvent = IsFilterQuest() && quest->Type == QuestType::Event;
    if (isLeft) searchToggles[isEvent ? 1 : 0]->SetIsOn(true);
}

void HomeQuestMultiRoomSelect::SetupList() {
    SetHeaderSortEnable(!Rooms.empty() || IsOnFliter());
    RemoveRightSideObjects(rows);
    scrollList->SetScrollPos(1);
    scrollList->Fill<HomeQuestMultiRoomListItem>(
        *rowTemplate, static_cast<int>(Rooms.size()), engine::Bind(this, &HomeQuestMultiRoomSelect::ShowRow));
    rows.clear();
    for (const auto& row : scrollList->ScrollItems()) rows.push_back(row->Object());
    AddRightSideObjects(rows);
    ShowNotFound(Rooms.empty());
}

void HomeQuestMultiRoomSelect::ShowRow(HomeQuestMultiRoomListItem& row, int index) {
    const Room& room = Rooms[static_cast<std::size_t>(index)];
    row.Show(room, home, condition == RecruitCondition::Password);
    row.SetActions(engine::Bind(this, [this, room] { OnRoom(room); }),
                   engine::Bind(this, [this, rNum = room.rNum] { OpenInfo(rNum); }));
}

void HomeQuestMultiRoomSelect::ShowNotFound(bool isShown) { notFound->Object()->SetActive(isShown); }

// --- who is in a room

std::vector<HomeQuestMultiRoomSelect::RoomUser> HomeQuestMultiRoomSelect::GetRoomUsers(std::uint32_t rNum) const {
    std::vector<RoomUser> members;
    for (const RoomUser& user : Users)
        if (user.rNum == rNum) members.push_back(user);
    return members;
}

void HomeQuestMultiRoomSelect::OpenInfo(std::uint32_t roomNumber) {
    partyPlayerInfo->SetQuestUser(GetRoomUsers(roomNumber));
    SetHeaderSortEnable(false);
    info.OpenOver(infoRoot, infoWindow->Object(), engine::Bind(this, &HomeQuestMultiRoomSelect::CloseInfo));
}

void HomeQuestMultiRoomSelect::CloseInfo() {
    if (!info.IsOpen()) return;
    info.Close(engine::Bind(this, [this] { SetHeaderSortEnable(!Rooms.empty() || IsOnFliter()); }));
}

// --- joining

void HomeQuestMultiRoomSelect::OnRoom(const Room& room) {
    if (room.qState == 0)
        return home->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
            MessageText("Msg_Guild_10011000"), MessageText("Msg_Guild_10030400"), MessageText(okText), nullptr);
    if (!QuestData::CreateQuestData(room.qID, *home->TableContainer()))  // newer than this game
        return JoinError(room, "Msg_Guild_10011000", "Msg_Guild_10011200");
    if (condition == RecruitCondition::Password) return Join(room, true, password);
    if (!RoomState::IsLocked(room.rState)) return Join(room, false, "");
    AskPassword(engine::Bind(this, [this, room](const std::string& pass) { Join(room, true, pass); }), nullptr);
}

void HomeQuestMultiRoomSelect::Join(const Room& room, bool isLock, const std::string& pass) {
    joining.Send<WebApi::Quest::QuestJoinResponse>(
        this, [&](auto received, auto failed) { WebApi::Quest::Join(room.rNum, pass, received, failed); },
        [this, room, pass](const WebApi::Quest::QuestJoinResponse* answer) {
            if (answer) OnJoined(room, answer->room, pass);
        },
        [this, room, isLock] { return OnRefused(room, isLock), true; });
}

void HomeQuestMultiRoomSelect::OnJoined(const Room& room, const Room& answer, const std::string& pass) {
    if (RoomState::IsUnderWay(room.rState)) StartBattle(room, answer);
    else RoomGuest::ToLobby(home, room, answer.rNum, pass);
}

void HomeQuestMultiRoomSelect::StartBattle(const Room& room, const Room& answer) {
    const Quest started = QuestData::CreateQuestData(room.qID, *home->TableContainer());
    BattleDataContainer::battleType = BattleType::Quest;
    BattleDataContainer::MyStartTime = answer.tSatrt;
    BattleDataContainer::MySlotId = answer.slot;
    const std::uint32_t roomId = answer.rNum;
    const engine::Action leave = engine::Bind(this, [roomId] { WebApi::Quest::Leave(roomId, nullptr, nullptr); });
    battleRoom.Enter(
        RoomGuest::RoomName(roomId), OstravinsSharedUtil::PlayerPartyMax,
        engine::Bind(this,
                     [] {
                         auto& client = dynamic_cast<HomeQuestRelay::Socket&>(*Quon::Sys::RelayManager::Client());
                         client.SendMyStatusAtRoom(client.MyActorNr(), client.viewerId(), 1);
                         BattleDataContainer::IsIntermediatePlayer = true;
                         client.StartBattle(true);
                     }),
        engine::Bind(this,
                     [this, started, roomId, leave] {
                         BattleDataContainer::QuestRoomNumber = roomId;
                         home->ToQuest(started, engine::Bind(this, [this, leave] {
                                           battleRoom.Leave();
                                           leave();
                                       }));
                     }),
        leave);
}

void HomeQuestMultiRoomSelect::OnRefused(const Room& room, bool isLock) {
    using Supported = WebApiError::Supported;
    constexpr const char* title = "Msg_Guild_10011000";
    if (WebApiError::WasRefusedFor(Supported::RoomAlready) || WebApiError::WasRefusedFor(Supported::RoomLimit))
        JoinError(room, title, "Msg_Guild_10011100");
    else if (isLock)
        home->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
            MessageText("Msg_Guild_10012800"), MessageText("Msg_Guild_10013000"), MessageText(okText), nullptr);
    else if (WebApiError::WasRefusedFor(Supported::RoomContinue))
        JoinError(room, "Msg_Guild_10022700", "Msg_Guild_10031300");
    else JoinError(room, title, "Msg_Guild_10011200");
}

/// That room leaves the list, without a new search.
void HomeQuestMultiRoomSelect::JoinError(const Room& room, const char* title, const char* word) {
    home->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText(title), MessageText(word), MessageText(okText), engine::Bind(this, [this, rNum = room.rNum] {
            std::erase_if(Rooms, [&](const Room& listed) { return listed.rNum == rNum; });
            SetupList();
        }));
}
