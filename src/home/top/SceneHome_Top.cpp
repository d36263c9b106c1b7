#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToHomeMain(bool) { engine::Unbuilt(); }
void SceneHome::ToHomeMainFromBanner(const Banner&, bool) { engine::Unbuilt(); }
void SceneHome::ToTutorialHomeMain() { engine::Unbuilt(); }
