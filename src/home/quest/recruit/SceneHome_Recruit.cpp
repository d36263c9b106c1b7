#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToQuestPartyRecruit(const Quest&, bool, const List<UserData>&) { engine::Unbuilt(); }
