#include "engine/Unbuilt.h"
#include "home/system/HomeSystemMenu.h"
#include "home/town/SceneHome.h"

void SceneHome::ToSystemMenu() { EntryUI<HomeSystemMenuCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToSystemDataTransfer(engine::Action) { engine::Unbuilt(); }
