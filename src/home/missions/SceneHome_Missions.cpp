#include "home/missions/HomeAchievementList.h"
#include "home/missions/HomeMissionList.h"
#include "home/missions/HomePresentBox.h"
#include "home/town/SceneHome.h"

void SceneHome::ToMissionList() { EntryUI<HomeMissionListCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToAchievement() { EntryUI<HomeAchievementListCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToPresentBox(const List<Ostravins::WebApi::Container::PboxBody>& plist) {
    EntryUI<HomePresentBoxCtrl>(
        UIControllType::InvisibleSuspend, [&](HomePresentBoxCtrl& screen) { screen.SetPBoxList(plist); });
}
