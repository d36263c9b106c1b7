#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::AreaChange(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::OnPlayerEnterAreaChangePoint(std::uint32_t, AreaChangePoint&) { engine::Unbuilt(); }
void BattleSceneManager::OnFinishAreaChange() { engine::Unbuilt(); }
void BattleSceneManager::RemoveBuildingBuff(ActorBase&) { engine::Unbuilt(); }
void BattleSceneManager::EncountBoss(Enemy&) { engine::Unbuilt(); }
void BattleSceneManager::ShowAllBossToMiniMap() { engine::Unbuilt(); }
