#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToMissionList() { engine::Unbuilt(); }
void SceneHome::ToAchievement() { engine::Unbuilt(); }
void SceneHome::ToPresentBox(const List<Ostravins::WebApi::Container::PboxBody>&) { engine::Unbuilt(); }
