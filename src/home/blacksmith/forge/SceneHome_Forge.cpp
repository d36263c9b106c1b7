#include "engine/Unbuilt.h"
#include "home/blacksmith/forge/HomeBlacksmithUI.h"
#include "home/town/SceneHome.h"

void SceneHome::ToBlacksmith() { EntryTop<HomeBlackSmithTopCtrl>(); }
void SceneHome::ToBlacksmithEquipPowerup(const Equipment&, Ostravins::EquipGroup) { engine::Unbuilt(); }
void SceneHome::ToBlacksmithEquipPowerupEffect(const Equipment&) { engine::Unbuilt(); }
void SceneHome::ToBlacksmithEquipAwakeEffect(const Equipment&) { engine::Unbuilt(); }
void SceneHome::ToBlacksmithEquipCompositeEffect(const Ostravins::EquipCompositeData&, bool) { engine::Unbuilt(); }
