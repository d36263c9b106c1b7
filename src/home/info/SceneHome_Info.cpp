#include "engine/Unbuilt.h"
#include "home/info/HomeSystemLoginBonus.h"
#include "home/town/SceneHome.h"

void SceneHome::ToSystemCommonInfo(bool) { engine::Unbuilt(); }
void SceneHome::ToSystemCredit() { engine::Unbuilt(); }
void SceneHome::ToSystemCopywriter() { engine::Unbuilt(); }
void SceneHome::ToCrystalInfo() { engine::Unbuilt(); }
void SceneHome::ToLoginBonus() { EntryUI<HomeSystemLoginBonusCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToMatching() { engine::Unbuilt(); }
