#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToClan() { engine::Unbuilt(); }
void SceneHome::ToClanEntry() { engine::Unbuilt(); }
void SceneHome::ToClanMaking() { engine::Unbuilt(); }
void SceneHome::ToClanSearch() { engine::Unbuilt(); }
void SceneHome::ToClanRoom() { engine::Unbuilt(); }
void SceneHome::ToClanInfo() { engine::Unbuilt(); }
void SceneHome::ToClanManage() { engine::Unbuilt(); }
void SceneHome::ToClanSkill() { engine::Unbuilt(); }
void SceneHome::ToClanShop() { engine::Unbuilt(); }
void SceneHome::ToClanShopSelect() { engine::Unbuilt(); }
