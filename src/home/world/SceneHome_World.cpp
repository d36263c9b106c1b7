#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToWorldMap() { engine::Unbuilt(); }
void SceneHome::ToWorldSearchPlayer() { engine::Unbuilt(); }
void SceneHome::ToWorldLobby(std::uint32_t, std::uint32_t) { engine::Unbuilt(); }
