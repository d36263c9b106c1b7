#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToTempleSkillSelect(std::uint32_t, bool) { engine::Unbuilt(); }
void SceneHome::ToTempleSkillLearning(const Ostravins::WebApi::Container::Skill&, Ostravins::SkillKind, bool) {
    engine::Unbuilt();
}
