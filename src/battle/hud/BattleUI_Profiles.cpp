// Who the others are: their profiles, and the friend requests that came.

#include "battle/hud/BattleUI.h"
#include "battle/menus/BattleProfileInfo.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "home/social/friend/HomeFriendList.h"

BattleProfileInfo& BattleUI::ProfileInfo() {
    if (!profileInfo) {
        profileInfo = Object()->Add<BattleProfileInfo>();
        profileInfo->Init(*hub);
    }
    return *profileInfo;
}

void BattleUI::OpenUserProfileWindow(const PlayerManager_UserInfo& userInfo, engine::Action closeCallbak) {
    ProfileInfo().SetUserInfo(userInfo, engine::Bind(this, [closeCallbak] { closeCallbak(); }));
}
void BattleUI::OpenUserProfileWindow(std::uint32_t viewerId) { ProfileInfo().Open(viewerId); }
void BattleUI::OpenUserProfileWindow(const UserData& userData, const Medals& medals, engine::Action closeCallbak,
                                     engine::Callback<void(const UserData&)> resultCallback) {
    ProfileInfo().SetUserData(userData, medals, engine::Bind(this, [closeCallbak] { closeCallbak(); }),
                              std::move(resultCallback));
}
void BattleUI::OpenProfileFriendAction(const UserData& userData, const Medals& medals,
                                       Ostravins::BattleFriendActionType type,
                                       engine::Callback<void(bool)> closeCallbak,
                                       engine::Callback<void(const UserData&)> resultCallback) {
    ProfileInfo().SetBattleFriendAction(userData, medals, type, std::move(closeCallbak), std::move(resultCallback));
}

void BattleUI::OpenFriendList(Ostravins::FriendDispType type, engine::Action closeCallback) {
    if (!friendList)
        friendList = OstravinsBattleUtil::InstantiateUIObj<HomeFriendList>("UI/Home/HomeFriendList", windowRoot, true);
    friendList->SetType(type);
    friendList->OpenInBattle(*hub, std::move(closeCallback));
}
void BattleUI::CloseFriendList() {
    if (friendList) friendList->Object()->SetActive(false);
}
bool BattleUI::BackFromFriendList() {
    if (!friendList || !friendList->Object()->IsActiveSelf()) return false;
    friendList->OnBackKeyForBattle();
    return true;
}
