#include "home/friend/HomeFriendListCtrl.h"

#include "app/GameRecoveryManager.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeUIGuildGroup.h"
#include "home/town/SceneHome.h"
#include "webapi/Friend.h"
#include "webapi/User.h"

using namespace Ostravins;
using Database::ClientDatabase;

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
    if (Type() == FriendDispType::NG) {
        list.Send<UserNglistResponse>(this, WebApi::User::Nglist, [](const UserNglistResponse* answer) {
            if (!answer) return;
            auto* blocked = ClientDatabase::MyNgUserList();
            blocked->SetUserDatas(answer->nglist);
            blocked->SetUserJobs(answer->uJobs);
            blocked->SetUserMedals(answer->uMedals);
        });
    } else {
        list.Send<FriendListResponse>(this, WebApi::Friend::List, [](const FriendListResponse* answer) {
            if (answer) GameRecoveryManager::StoreFriends(*answer);
        });
    }
}

void HomeFriendListCtrl::OnBackKey() { ClearNews(engine::Bind(Home(), &SceneHome::ReturnUILevel)); }

/// By the footer it is left, too.
void HomeFriendListCtrl::OnDeactivating() { ClearNews(nullptr); }

void HomeFriendListCtrl::ClearNews(engine::Action callback) {
    using News = OstravinsSystemUtil::NewsCategory;
    if (Type() == FriendDispType::NG) return callback();
    OstravinsSystemUtil::ClearNewsApi(Type() == FriendDispType::List ? News::NewFriend : News::RequestFriend, callback);
}
