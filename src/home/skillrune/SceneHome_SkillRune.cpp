#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToMyRoomRuneSelect(Ostravins::EquipParts, int) { engine::Unbuilt(); }
void SceneHome::ToSkillRuneStorage(Ostravins::StorageMenuType) { engine::Unbuilt(); }
