#include "home/quest/recruit/HomeQuestPartyRecruit.h"
#include "home/town/SceneHome.h"

void SceneHome::ToQuestPartyRecruit(const Quest& questData, bool isCreateRoom, const List<UserData>& players) {
    EntryUI<HomeQuestPartyRecruitCtrl>(UIControllType::InvisibleSuspend, [&](HomeQuestPartyRecruitCtrl& screen) {
        screen.SetQuest(questData);
        screen.SetIsCreateRoom(isCreateRoom);
        screen.SetPlayers(players);
    });
}
