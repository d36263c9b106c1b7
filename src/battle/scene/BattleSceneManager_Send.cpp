#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::NetworkUpdateLogic() { engine::Unbuilt(); }
void BattleSceneManager::UpdateOnlineStatus(Ostravins::Relay::OstravinsSocket*) { engine::Unbuilt(); }
void BattleSceneManager::RequestBattleSync(Ostravins::Relay::OstravinsSocket&) { engine::Unbuilt(); }
void BattleSceneManager::FinishBattleByRelayError(bool, std::int32_t) { engine::Unbuilt(); }
