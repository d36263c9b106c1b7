#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::BattleMainBodyLogic(Signal) { engine::Unbuilt(); }
void BattleSceneManager::BattleMainContinueLogic(Signal) { engine::Unbuilt(); }
void BattleSceneManager::QuestContinueFlow(bool, bool) { engine::Unbuilt(); }
void BattleSceneManager::WorldContinueFlow(bool) { engine::Unbuilt(); }
void BattleSceneManager::SendQuestContinueCommand(bool) { engine::Unbuilt(); }
void BattleSceneManager::CallbackPushRetire() { engine::Unbuilt(); }
void BattleSceneManager::CallbackBackToHome() { engine::Unbuilt(); }
void BattleSceneManager::RegisterBackHomeInstanceMessage() { engine::Unbuilt(); }
void BattleSceneManager::EndTutorial() { engine::Unbuilt(); }
void BattleSceneManager::GoTitleByAPIError() { engine::Unbuilt(); }
void BattleSceneManager::OnEventBattleTime(float) { engine::Unbuilt(); }
void BattleSceneManager::OnNoticeEvent(const Ostravins::NoticeEventSocketType&) { engine::Unbuilt(); }
void BattleSceneManager::StartTutorialGuide(std::uint8_t) { engine::Unbuilt(); }

void BattleSceneManager::ShowMissionClearResult(engine::Action onFinish) {
    engine::Unbuilt();
    onFinish();
}
