#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

bool BattleSceneManager::OnRiseAction(const ActionCommandData&) {
    engine::Unbuilt();
    return false;
}
void BattleSceneManager::ReadySkill(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::UseSkill(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::SyncBuilding(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::DecideBossAI(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::DecideSummonMonsterAI(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::OnRisePlayerAction(const ActionCommandData&) { engine::Unbuilt(); }
void BattleSceneManager::OnReceiveBuildingAction(const ActionCommandData&) { engine::Unbuilt(); }

void BattleSceneManager::DeclareUseSkill(const BattleActionButtonData&, std::int32_t, std::uint32_t) {
    engine::Unbuilt();
}
void BattleSceneManager::DeclareUseItem(const BattleActionButtonData&) { engine::Unbuilt(); }
void BattleSceneManager::CallbackBuildingCancel() { engine::Unbuilt(); }
