#include "home/town/SceneHome.h"
#include "home/quest/recruit/HomeQuestPartyRecruitCtrl.h"

void SceneHome::ToQuestPartyRecruit(const Quest& questData, bool isCreateRoom, const List<UserData>& players) {
    EntryUI<HomeQuestPartyRecruitCtrl>(UIControllType::InvisibleSuspend, [&](HomeQuestPartyRecruitCtrl& screen) {
        screen.SetQuest(questData);
        screen.SetIsCreateRoom(isCreateRoom);
        screen.SetPlayers(players);
    });
}
