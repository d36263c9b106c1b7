#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::OnResponseDestroyActor(const Ostravins::DestroyActorElementSocketType&) { engine::Unbuilt(); }
void BattleSceneManager::OnDeadPlayer(std::uint32_t, std::uint8_t) { engine::Unbuilt(); }
void BattleSceneManager::OnDeadEnemy(std::uint32_t) { engine::Unbuilt(); }
void BattleSceneManager::OnDeadSummonMonster(std::uint32_t) { engine::Unbuilt(); }
void BattleSceneManager::ReviveActor(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::QuestContinue(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::OnLevelUpCommand(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::HealAtHome(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::BattleFinishByActor(const ActionCommandData&) { engine::Unbuilt(); }
