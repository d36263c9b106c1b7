#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToQuestMultiRoomList() { engine::Unbuilt(); }
void SceneHome::ReturnMultiQuestSelect(const Quest&) { engine::Unbuilt(); }
void SceneHome::ToQuestSoloLobby(const Quest&, const std::string&, std::uint32_t) { engine::Unbuilt(); }
void SceneHome::ChangeCurrentUILevel(LevelHomeRaidSelect_Scene, int) { engine::Unbuilt(); }
