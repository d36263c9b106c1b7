#include "home/social/friend/HomeFriendList.h"
#include "home/social/friend/HomeFriendSearch.h"
#include "home/social/friend/HomeFriendTop.h"
#include "home/town/SceneHome.h"

void SceneHome::ToFirend() { EntryUI<HomeFriendTopCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToFriendSearch() { EntryUI<HomeFriendSearchCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToFriendList(Ostravins::FriendDispType type) {
    EntryUI<HomeFriendListCtrl>(UIControllType::InvisibleSuspend,
                                [type](HomeFriendListCtrl& screen) { screen.SetType(type); });
}
void SceneHome::ToFriendCall() { EntryUI<HomeFriendCallCtrl>(UIControllType::InvisibleSuspend); }
