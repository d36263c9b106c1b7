/*
 * Drives one list screen for several kinds of people, chosen by Type. Type decides which list is
 * asked of the server, what the screen is told to show, and which news is marked as seen on
 * leaving, so it has to be set before loading starts.
 */
#include "home/friend/HomeFriendListCtrl.h"

#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeUIGuildGroup.h"
#include "home/town/SceneHome.h"
#include "webapi/Friend.h"
#include "webapi/User.h"

using namespace Ostravins;

HomeFriendListCtrl::HomeFriendListCtrl()
    : ListScreenCtrl(
          {.Place = GroupType::Guild, .MainUI = "HomeFriendList", .BgState = 4, .Templates = {"HomeFriendListItem"}}) {}

void HomeFriendListCtrl::OnInitializeHeaderSetting() {
    ListScreenCtrl::OnInitializeHeaderSetting();
    headerSetting->TitleActive = true;
    headerSetting->AttachmentData = std::make_shared<HeaderSortData>();
}

void HomeFriendListCtrl::OnLoadStart() {
    ListScreenCtrl::OnLoadStart();
    using WebApi::Friend::FriendListResponse;
    using WebApi::User::UserNglistResponse;
    // Only the NG type has a request of its own; the other types share Friend::List. The handlers
    // are empty, as nothing is done with the answers here.
    if (Type() == FriendDispType::NG)
        list.SendAndStore<UserNglistResponse>(this, WebApi::User::Nglist, [](const UserNglistResponse*) {});
    else list.SendAndStore<FriendListResponse>(this, WebApi::Friend::List, [](const FriendListResponse*) {});
}

void HomeFriendListCtrl::OnBackKey() { ClearNews(engine::Bind(Home(), &SceneHome::ReturnUILevel)); }

/// By the footer it is left, too.
void HomeFriendListCtrl::OnDeactivating() { ClearNews(nullptr); }

void HomeFriendListCtrl::ClearNews(engine::Action callback) {
    using News = OstravinsSystemUtil::NewsCategory;
    // The NG list has no news to clear, so the callback runs straight away.
    if (Type() == FriendDispType::NG) return callback();
    OstravinsSystemUtil::ClearNewsApi(Type() == FriendDispType::List ? News::NewFriend : News::RequestFriend, callback);
}
