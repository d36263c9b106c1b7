#include "home/options/HomeSystemOption.h"
#include "home/town/SceneHome.h"

void SceneHome::ToSystemOption() { EntryUI<HomeSystemOptionCtrl>(UIControllType::InvisibleSuspend); }
