#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToSystemOption() { engine::Unbuilt(); }
