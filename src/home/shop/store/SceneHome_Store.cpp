#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToShopCrystalTop() { engine::Unbuilt(); }
void SceneHome::ToShopCrystal() { engine::Unbuilt(); }
void SceneHome::ToShopGold() { engine::Unbuilt(); }
