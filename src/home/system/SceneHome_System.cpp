#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToSystemMenu() { engine::Unbuilt(); }
void SceneHome::ToSystemDataTransfer(engine::Action) { engine::Unbuilt(); }
