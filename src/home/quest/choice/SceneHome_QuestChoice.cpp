#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToQuestMultiSelect() { engine::Unbuilt(); }
void SceneHome::ToQuestChapterSelect(Ostravins::QuestType, bool, bool) { engine::Unbuilt(); }
void SceneHome::ToQuestSelectFromBanner(Ostravins::QuestType, std::uint32_t, bool, bool) { engine::Unbuilt(); }
void SceneHome::ToDrinkMenuList(engine::Callback<void(const HomeDrinkData&)>) { engine::Unbuilt(); }
