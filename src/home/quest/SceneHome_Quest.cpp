#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToQuestDetail(const Quest&, bool) { engine::Unbuilt(); }
void SceneHome::SetDetailIsModeSelect(bool) { engine::Unbuilt(); }
void SceneHome::ToFoodOrder(bool) { engine::Unbuilt(); }
void SceneHome::ToFoodMenuList(engine::Callback<void(const FoodItemData&)>) { engine::Unbuilt(); }
