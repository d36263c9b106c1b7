#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::Destroy() { engine::Unbuilt(); }
void BattleSceneManager::BackToHome(bool) { engine::Unbuilt(); }
void BattleSceneManager::SetBattleResult(BattleResultType, std::uint32_t) { engine::Unbuilt(); }

bool BattleSceneManager::CheckWorldMoviePlay(std::uint32_t&, std::string&) const {
    engine::Unbuilt();
    return false;
}
void BattleSceneManager::OnEventLeaveFromRelay(Ostravins::Relay::SocketPlayer&) { engine::Unbuilt(); }
void BattleSceneManager::LeaveQuest(std::uint32_t) { engine::Unbuilt(); }
void BattleSceneManager::NewMapMovie(Signal) { engine::Unbuilt(); }
void BattleSceneManager::BossStaging(Signal) { engine::Unbuilt(); }
void BattleSceneManager::WaitResultLogic(Signal) { engine::Unbuilt(); }
void BattleSceneManager::ResultLogic(Signal) { engine::Unbuilt(); }
void BattleSceneManager::ClearEffectLogic(Signal) { engine::Unbuilt(); }
void BattleSceneManager::ClearWaitKeyLogic(Signal) { engine::Unbuilt(); }
void BattleSceneManager::BackToHomeLogic(Signal) { engine::Unbuilt(); }
