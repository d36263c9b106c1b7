#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToShop() { engine::Unbuilt(); }
void SceneHome::ToShop(const Banner&) { engine::Unbuilt(); }
void SceneHome::ToShopItem(Ostravins::ShopType) { engine::Unbuilt(); }
void SceneHome::ToShopBox() { engine::Unbuilt(); }
