#include "engine/Unbuilt.h"
#include "home/quest/HomeQuestDetailCtrl.h"
#include "home/town/SceneHome.h"

void SceneHome::ToQuestDetail(const Quest& questData, bool isCheckOnly) {
    if (!questData) return;
    EntryUI<HomeQuestDetailCtrl>(UIControllType::InvisibleSuspend,
                                 [&](HomeQuestDetailCtrl& screen) { screen.SetQuest(questData, isCheckOnly); });
}

void SceneHome::SetDetailIsModeSelect(bool isSelect) { HomeQuestDetailCtrl::IsSelectWindow = isSelect; }
void SceneHome::ToFoodOrder(bool) { engine::Unbuilt(); }
void SceneHome::ToFoodMenuList(engine::Callback<void(const FoodItemData&)>) { engine::Unbuilt(); }
