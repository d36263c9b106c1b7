#include "home/temple/HomeTempleSkillLearning.h"
#include "home/temple/HomeTempleSkillSelect.h"

#include "home/town/SceneHome.h"
void SceneHome::ToTempleSkillSelect(std::uint32_t jID, bool isLeaningBtn) {
    EntryUI<HomeTempleSkillSelectCtrl>(UIControllType::InvisibleSuspend, [&](HomeTempleSkillSelectCtrl& screen) {
        screen.SetselectJID(jID);
        screen.SetIsLearningBtn(isLeaningBtn);
    });
}
void SceneHome::ToTempleSkillLearning(const Ostravins::WebApi::Container::Skill& skill, Ostravins::SkillKind type,
                                      bool isLearning) {
    EntryUI<HomeTempleSkillLearningCtrl>(UIControllType::InvisibleSuspend, [&](HomeTempleSkillLearningCtrl& screen) {
        screen.SetData(skill, type, isLearning);
    });
}
