/*
 * Lists players who are in an open world and lets the user follow one of them. The controller asks
 * the server, joins users with their worlds in MakeFriendInfo and gives the result to the screen.
 * The screen passes it through the sort filter, and SetupHomeList builds the rows from what comes
 * out. A touch on a row goes through OnFriendPushAction and CheckRoom, and on to the world lobby
 * if the room still admits the player. Reload repeats the request and redraws the same screen.
 */
#include "home/world/HomeWorldSearchPlayerUI.h"

#include <algorithm>

#include "battle/scene/BattleDataContainer.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "ui/HomeHeaderTitleAttachment.h"
#include "ui/HomeUIDialog.h"
#include "home/town/SceneHome.h"
#include "home/world/WorldAreaData.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "ui/LimitedScrollList.h"
#include "webapi/World.h"
#include "webapi/WebApiError.h"

REGISTER_TEMPLATE("UI/Home/HomeWorldSearchPlayerItem", HomeWorldSearchPlayerItem)
REGISTER_TEMPLATE("UI/Home/HomeWorldSearchPlayerUI", HomeWorldSearchPlayerUI)

using Ostravins::OstravinsSystemUtil;
using Ostravins::WebApi::WebApiError;

namespace {
constexpr const char* itemName = "HomeWorldSearchPlayerItem";
}

// --- a row

void HomeWorldSearchPlayerItem::SetButtonAction(engine::Action action) {
    // The action is kept by value in the button's callback, so it lives on after this call
    // returns.
    bgButton->Setup(engine::Bind(this, [action] { action(); }));
}

void HomeWorldSearchPlayerItem::SetupFriendData(const FriendInfo& info, const SceneHome& home) {
    constexpr int levelSize = 18;
    powerLabel->SetText(MessageText("Msg_Guild_10033200"));
    worldNameLabel->SetText(MessageText("Msg_Guild_10033300"));
    difficultyLabel->SetText(MessageText("Msg_Guild_10033400"));
    averageLabel->SetText(MessageText("Msg_Guild_10033500"));
    lockLabel->SetText(MessageText("Msg_Guild_10019000"));

    const auto& user = info.Friend;
    hostName->SetText(GameMessageUtil::GetReplaceRichTextString(user.uName.Get(), ""));
    hostLevel->SetText(MessageText("Msg_Public_10031300", levelSize, user.jLV));
    powerValueText->SetText(std::to_string(user.score));
    OstravinsSystemUtil::SetJobIcon(*hostJobImage, home.GetSpriteScriptable(SceneHome::IconType::JobIcon),
                                    *home.TableContainer(), user.jID, static_cast<Ostravins::GenderType>(user.geID));
    // Two separate questions: IsFriend decides whether the picture is seen at all, and the user
    // key decides which of its two forms is used.
    friendImage->Object()->SetActive(IsFriend(user.uID));
    friendImage->SetImageSprite(OstravinsSystemUtil::IsVemoFriend(user.userKey.Get()) ? 1 : 0);

    // A join value of 0 marks a world this player can't enter. OnFriendPushAction tests the same
    // value, so the lock and the refusal agree.
    lockIcon->SetActive(info.extra.join == 0);
    std::string area, world;
    OstravinsSystemUtil::GetWorldAreaName(
        *home.TableContainer(), static_cast<std::uint16_t>(info.extra.wID), area, world);
    worldNameText->SetText(OstravinsAccessorUtil::GetWorldBattleQuestName(area, world));
    averageText->SetText(
        MessageText("Msg_Guild_10032000", info.battleList.SuggestedMinLevel, info.battleList.SuggestedMaxLevel));
    stars->SetText(StarsText(info.battleList.Difficulty));
}

// --- the screen

void HomeWorldSearchPlayerUI::SetFriendsInfo(const Friends& infos) {
    // Remembers whether the unfiltered list was empty. SetupHomeList needs this later to tell that
    // nobody is there from everybody being filtered out.
    isNone = infos.empty();
    sortFilter->SetFriendInfo(infos);
}

// Ends by building the rows, so the friends, the row template and the reload action must have been
// handed over before.
void HomeWorldSearchPlayerUI::Init(SceneHome* home) {
    cachedHomeScene = home;
    notFoundWord->SetText(MessageText("Msg_Guild_10019100"));
    reloadButton->SetButtonText(MessageText("Msg_Guild_10000701"));
    // The lambda looks up reloadAction at the moment of the touch and not when the button is set
    // up.
    reloadButton->Setup(engine::Bind(this, [this] { reloadAction(); }));
    roomList->Init();
    // The filter calls SetupHomeList when the player changes the order, so the callback is given
    // to it before its Init.
    sortFilter->SetSortList(engine::Bind(this, &HomeWorldSearchPlayerUI::SetupHomeList));
    sortFilter->Init();
    SetSideInStartPosition();
    SetupHomeList();
}

void HomeWorldSearchPlayerUI::UpdateLogic() {
    // SetupHomeList switches the list off when there are no rows, and then it needs no stepping.
    if (roomList->Object()->IsActive()) roomList->UpdateLogic();
}

// Rebuilds the whole list from the filter's current result. It serves the first display, a changed
// order and a reload alike, and either the rows or the notice that nobody was found is active
// afterwards.
void HomeWorldSearchPlayerUI::SetupHomeList() {
    friendsInfo = sortFilter->GetSortList();
    SetSortText();
    roomNotFoundWindow->SetActive(friendsInfo.empty());
    roomList->Object()->SetActive(!friendsInfo.empty());
    roomList->SetScrollPos(1);
    roomList->Fill<HomeWorldSearchPlayerItem>(
        *playerPrefab, static_cast<int>(friendsInfo.size()),
        engine::Bind(this, [this](HomeWorldSearchPlayerItem& row, int index) {
            const FriendInfo& info = friendsInfo.at(static_cast<std::size_t>(index));
            row.SetupFriendData(info, *cachedHomeScene);
            // The row's data is captured by value. friendsInfo is replaced on the next sort or
            // reload, and a reference into it would then dangle.
            row.SetButtonAction(engine::Bind(this, [this, info] { OnFriendPushAction(info); }));
        }));
    // The sort button stays usable as long as it can change something. Nobody there and no filter
    // turns it off. Five players all filtered out leave it on, and so does an empty list with a
    // filter active, so the filter can still be removed.
    SetHeaderSortEnable(!isNone || sortFilter->IsFilterActive());
}

void HomeWorldSearchPlayerUI::SetSortText() {
    const bool isByLevel = sortFilter->CurSortType() == PlayerSearchSortFilter::FriendSortType::Level;
    SetHeaderSortMsg(
        MessageText("Msg_Public_10011600", MessageText(isByLevel ? "Msg_Guild_10018800" : "Msg_Guild_10018900")));
    SetHeaderRefineOn(sortFilter->IsFilterActive());
}

// The same header button opens the filter and, pressed again, cancels it.
void HomeWorldSearchPlayerUI::OnSort() { sortFilter->IsOpen() ? sortFilter->Cancel() : sortFilter->Open(); }

void HomeWorldSearchPlayerUI::OnBackKey() { cachedHomeScene->ReturnUILevel(); }

// --- to a friend

void HomeWorldSearchPlayerUI::OnFriendPushAction(const FriendInfo& info) {
    // A locked world is refused at once, without asking the server.
    if (info.extra.join == 0) TellRefusal("Msg_Guild_10019400");
    else CheckRoom(info);
}

void HomeWorldSearchPlayerUI::TellRefusal(const char* text) {
    cachedHomeScene->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Guild_10019300"), MessageText(text), MessageText("Msg_Public_10000100"), nullptr);
}

void HomeWorldSearchPlayerUI::CheckRoom(const FriendInfo& info) {
    using Ostravins::WebApi::World::WorldCheckroomResponse;
    // Both numbers are copied out because the answer comes later, when the row's data behind
    // `info` may be gone. The lambdas capture these copies.
    const std::uint32_t world = info.extra.wID, room = info.extra.rNum;
    roomCall.Send<WorldCheckroomResponse>(
        this,
        [=](auto received, auto failed) { Ostravins::WebApi::World::WorldCheckroom(world, room, received, failed); },
        [=, this](const WorldCheckroomResponse* answer) {
            // With no answer the player stays on the list.
            if (!answer) return;
            // He sees of that world what he has explored himself.
            const auto ways = ExploredWays(world);
            // The way data is replaced before the lobby opens, so nothing of another world's map
            // is left in it.
            BattleDataContainer::WorldMapWayData.assign(ways.begin(), ways.end());
            cachedHomeScene->ToWorldLobby(world, room);
        },
        [this] {
            // Two refusals are explained here: the room is full, or it no longer exists. For
            // others the handler returns false and shows no message.
            const bool isFull = WebApiError::WasRefusedFor(WebApiError::Supported::WorldFriendRoomLimit);
            if (!isFull && !WebApiError::WasRefusedFor(WebApiError::Supported::WorldFriendRoomNone)) return false;
            TellRefusal(isFull ? "Msg_Guild_10019500" : "Msg_Guild_10033600");
            // A full room may empty again, so its row stays; a vanished one calls for a fresh
            // list.
            if (!isFull) reloadAction();  // he is there no longer
            return true;
        });
}

// --- its controller

HomeWorldSearchPlayerUICtrl::HomeWorldSearchPlayerUICtrl()
    : HomeScreenCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomeWorldSearchPlayerUI",
                      .BgState = 4,
                      .Title = "Msg_Guild_10018600",
                      .Mask = MaskType::Alpha60,
                      .Templates = {itemName}}) {}

void HomeWorldSearchPlayerUICtrl::OnInitializeHeaderSetting() {
    // The base sets the header up first, and the sorting parts are then added to its settings.
    HomeScreenCtrl::OnInitializeHeaderSetting();
    headerSetting->SortActive = true;
    headerSetting->SortBtnMsgType = CommonUIHeader::SortBtnMsgType::Refine;
    const auto sort = std::make_shared<HeaderSortData>();
    sort->AlignType = HomeHeaderSortInfo::AlignType::Recruit;
    headerSetting->AttachmentData = sort;
}

void HomeWorldSearchPlayerUICtrl::OnLoadStart() {
    HomeScreenCtrl::OnLoadStart();
    // The first request needs no follow-up of its own, because HandOver gives friendsInfo to the
    // screen. Reload, by contrast, has to update a screen that already stands.
    CallFriendCheck(nullptr);
}

/// The world to which he wanted to follow somebody may have closed.
void HomeWorldSearchPlayerUICtrl::OnResumeStart() {
    HomeScreenCtrl::OnResumeStart();
    Reload();
}

void HomeWorldSearchPlayerUICtrl::CallFriendCheck(engine::Action done) {
    using Ostravins::WebApi::World::WorldCheckFriendResponse;
    friendCall.Send<WorldCheckFriendResponse>(
        this, Ostravins::WebApi::World::CheckFriend, [this, done](const WorldCheckFriendResponse* answer) {
            // Without an answer the former list is kept, and `done` still runs, so a reload then
            // redraws what was there before.
            if (answer) MakeFriendInfo(answer->users, answer->extraW);
            done();
        });
}

// Joins the two lists by user id and keeps the order of the users. A user is dropped if no world
// entry matches or if the world isn't in the table.
void HomeWorldSearchPlayerUICtrl::MakeFriendInfo(const engine::List<Ostravins::WebApi::Container::UserData>& users,
                                                 const engine::List<Ostravins::WebApi::Container::WorldExtra>& worlds) {
    friendsInfo.clear();
    for (const auto& user : users) {
        HomeWorldSearchPlayerUI::FriendInfo info{.Friend = user};
        const auto extra = std::ranges::find(worlds, user.uID, &Ostravins::WebApi::Container::WorldExtra::uID);
        // The end test comes first, since `extra` may not be read when nothing was found. The
        // table search also fills info.battleList, from which the row takes its levels and stars.
        if (extra == worlds.end() || !Home()->TableContainer()->Find(extra->wID, info.battleList))
            continue;  // in no world
        info.extra = *extra;
        friendsInfo.push_back(info);
    }
}

void HomeWorldSearchPlayerUICtrl::HandOver(HomeWorldSearchPlayerUI& ui) {
    ui.BeginSearch();
    ui.SetItemPrefab(Template(itemName));
    // The screen asks for a reload through this action and needn't know the controller.
    ui.SetReloadAction(engine::Bind(this, &HomeWorldSearchPlayerUICtrl::Reload));
    ui.SetFriendsInfo(friendsInfo);
}

void HomeWorldSearchPlayerUICtrl::Reload() {
    // One request at a time: a second press while the first is under way is dropped, not queued.
    if (friendCall.IsWaiting()) return;
    CallFriendCheck(engine::Bind(this, [this] {
        // The filter must receive the new friends before SetupHomeList reads its result, or the
        // rows would show the old list.
        MainUI()->SetFriendsInfo(friendsInfo);
        MainUI()->SetupHomeList();
    }));
}
