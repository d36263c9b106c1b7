#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToTemple() { engine::Unbuilt(); }
void SceneHome::ToTempleReturn() { engine::Unbuilt(); }
void SceneHome::ToTempleJobSelect() { engine::Unbuilt(); }
void SceneHome::ToTempleJobChange(const Job&) { engine::Unbuilt(); }
void SceneHome::ToTempleJobChangeEffect(const Job&, const Job&) { engine::Unbuilt(); }
