#include "battle/hud/messages/BattleInstanceWindowController.h"

#include "engine/Unbuilt.h"

REGISTER_COMPONENT(BattleInstanceWindowController)

void BattleInstanceWindowController::Init(BattleSceneManager&) { isInitialized = true; }
void BattleInstanceWindowController::HomeInit() { isInitialized = true; }
void BattleInstanceWindowController::RegisterWindow(const InstanceWindowData& data) {
    engine::Unbuilt();
    (data.BtnRejectCallback ? data.BtnRejectCallback : data.BtnAcceptCallback)();
}
void BattleInstanceWindowController::Reset() {}
void BattleInstanceWindowController::Stop() {}
bool BattleInstanceWindowController::IsWndActivating() const { return false; }
void BattleInstanceWindowController::OnBackKey() {}
