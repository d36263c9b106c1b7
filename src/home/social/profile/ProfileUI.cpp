#include "home/social/profile/ProfileUI.h"

#include "engine/Unbuilt.h"

REGISTER_TEMPLATE("UI/ProfileUI", ProfileUI)

void ProfileUI::SetUIObject(const engine::Template&, const engine::Template&) {}
void ProfileUI::Init(SceneHome*) { engine::Unbuilt(); }
void ProfileUI::Init(BattleSceneManager*) { engine::Unbuilt(); }
void ProfileUI::InitBattleFriendAction(BattleSceneManager*, Ostravins::BattleFriendActionType) { engine::Unbuilt(); }
void ProfileUI::Init(SceneBattleResult*) { engine::Unbuilt(); }
void ProfileUI::SetBattleButtonsConditions(bool, bool, bool) { engine::Unbuilt(); }
void ProfileUI::UpdateLogic() {}
void ProfileUI::FixScrollContentPosition(engine::Vec3) {}
void ProfileUI::Finish() {}
void ProfileUI::SetModelVisible(bool) {}
void ProfileUI::SetSlideButtonActive(bool) {}
bool ProfileUI::IsOpenMedalDialog() const { return false; }
void ProfileUI::CloseMedalDialog() {}
