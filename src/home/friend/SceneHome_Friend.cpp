/*
 * Opens the friend screens from SceneHome, each through EntryUI with InvisibleSuspend.
 */
#include "home/friend/HomeFriendSearch.h"
#include "home/friend/HomeFriendTop.h"
#include "home/town/SceneHome.h"
#include "home/friend/HomeFriendListCtrl.h"

void SceneHome::ToFirend() { EntryUI<HomeFriendTopCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToFriendSearch() { EntryUI<HomeFriendSearchCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToFriendList(Ostravins::FriendDispType type) {
    // One controller serves every type of list, so the type is set on it by the callback given to
    // EntryUI.
    EntryUI<HomeFriendListCtrl>(
        UIControllType::InvisibleSuspend, [type](HomeFriendListCtrl& screen) { screen.SetType(type); });
}
void SceneHome::ToFriendCall() { EntryUI<HomeFriendCallCtrl>(UIControllType::InvisibleSuspend); }
