#include "home/quest/HomeQuestDetailCtrl.h"
#include "home/quest/orders/HomeFoodOrder.h"
#include "home/town/SceneHome.h"

void SceneHome::ToQuestDetail(const Quest& questData, bool isCheckOnly) {
    if (!questData) return;
    EntryUI<HomeQuestDetailCtrl>(UIControllType::InvisibleSuspend, [&](HomeQuestDetailCtrl& screen) {
        screen.SetQuest(questData, isCheckOnly);
    });
}

void SceneHome::ToFoodOrder(bool isWorld) {
    EntryUI<HomeFoodOrderCtrl>(
        UIControllType::InvisibleSuspend, [&](HomeFoodOrderCtrl& screen) { screen.SetIsWorld(isWorld); });
}

void SceneHome::ToFoodMenuList(engine::Callback<void(const FoodItemData&)> orderDecideAction) {
    EntryUI<HomeFoodMenuCtrl>(
        UIControllType::InvisibleSuspend, [&](HomeFoodMenuCtrl& screen) { screen.SetDecideAction(orderDecideAction); });
}
