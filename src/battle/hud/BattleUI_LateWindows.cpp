// Windows that are made when the player first asks for them: who the others are, friend requests, options.

#include "battle/hud/BattleUI.h"
#include "battle/menus/BattleOptionWindow.h"
#include "battle/menus/BattleProfileInfo.h"
#include "battle/menus/BattleSearchPlayerView.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "social/friend/HomeFriendList.h"

BattleProfileInfo& BattleUI::ProfileInfo() {
    if (!profileInfoWindow) {
        profileInfoWindow = Object()->Add<BattleProfileInfo>();
        profileInfoWindow->Init(*hub);
    }
    return *profileInfoWindow;
}

void BattleUI::OpenUserProfileWindow(const PlayerManager_UserInfo& userInfo,
                                     engine::Callback<void(bool)> closeCallbak) {
    ProfileInfo().SetUserInfo(userInfo, std::move(closeCallbak));
}
void BattleUI::OpenUserProfileWindow(std::uint32_t viewerId) { ProfileInfo().Open(viewerId); }
void BattleUI::OpenUserProfileWindow(const UserData& userData, const Medals& medals, engine::Action closeCallbak,
                                     engine::Callback<void(const UserData&)> resultCallback) {
    ProfileInfo().SetUserData(
        userData, medals, engine::Bind(this, [closeCallbak] { closeCallbak(); }), std::move(resultCallback));
}
void BattleUI::OpenProfileFriendAction(
    const UserData& userData, const Medals& medals, Ostravins::BattleFriendActionType type,
    engine::Callback<void(bool)> closeCallbak, engine::Callback<void(const UserData&)> resultCallback) {
    ProfileInfo().SetBattleFriendAction(userData, medals, type, std::move(closeCallbak), std::move(resultCallback));
}

void BattleUI::OpenFriendList(Ostravins::FriendDispType type, engine::Action closeCallback) {
    if (!friendListView)
        friendListView =
            OstravinsBattleUtil::InstantiateUIObj<HomeFriendList>("UI/Home/HomeFriendList", windowRoot, true);
    friendListView->SetType(type);
    friendListView->OpenInBattle(*hub, std::move(closeCallback));
}
void BattleUI::CloseFriendList() {
    if (friendListView) friendListView->Object()->SetActive(false);
}

void BattleUI::OpenSearchPlayerView(BattleSearchPlayerView_ListType listType, engine::Action backCallback) {
    if (!searchPlayerViewObject) {
        searchPlayerViewObject = OstravinsBattleUtil::InstantiateUIObj<BattleSearchPlayerView>(
            "UI/Battle/BattleSearchPlayerView", windowRoot, true);
        searchPlayerViewObject->Init(*hub);
    }
    searchPlayerViewObject->Open(listType, std::move(backCallback));
}
void BattleUI::CloseSearchPlayerView() {
    if (searchPlayerViewObject && searchPlayerViewObject->IsOpen()) searchPlayerViewObject->Close(true);
}
void BattleUI::UpdateSearchPlayerView() {
    if (searchPlayerViewObject && searchPlayerViewObject->IsOpen()) searchPlayerViewObject->SetupList();
}
void BattleUI::UpdateUserProfile() {
    if (profileInfoWindow) profileInfoWindow->UpdateUserInfo();
}

void BattleUI::OpenOptionWindow(bool, engine::Action backCallback) {
    if (!optionWindow) {
        optionWindow =
            OstravinsBattleUtil::InstantiateUIObj<BattleOptionWindow>("UI/Battle/BattleOptionWindow", windowRoot, true);
        optionWindow->Init(*hub);
    }
    optionWindow->Open(false, engine::Bind(this, [this, backCallback] {
                           backCallback();
                           OnOptionWindowClose();
                       }));
}
