#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToCollectionTop() { engine::Unbuilt(); }
void SceneHome::ToCollectionSelect(Ostravins::CollectionType) { engine::Unbuilt(); }
void SceneHome::ResumeCollectionSelect() { engine::Unbuilt(); }
void SceneHome::ToCollectionDetail(Ostravins::CollectionType, std::uint32_t) { engine::Unbuilt(); }
