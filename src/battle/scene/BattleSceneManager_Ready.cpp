#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::WaitReadyBattle(Signal) { engine::Unbuilt(); }
void BattleSceneManager::SendReadyBattle() { engine::Unbuilt(); }
void BattleSceneManager::OnResponseReadyBattle(const BattleReadyInfo&) { engine::Unbuilt(); }
void BattleSceneManager::FinishWaitReadyBattle() { engine::Unbuilt(); }
void BattleSceneManager::GameStart() { engine::Unbuilt(); }
