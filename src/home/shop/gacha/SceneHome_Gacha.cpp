#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToGacha() { engine::Unbuilt(); }
void SceneHome::ToGachaDetail(std::uint32_t, bool) { engine::Unbuilt(); }
