#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToGachaEffect(const Ostravins::WebApi::Container::GachaResult&) { engine::Unbuilt(); }
void SceneHome::ToTutorialGacha() { engine::Unbuilt(); }
