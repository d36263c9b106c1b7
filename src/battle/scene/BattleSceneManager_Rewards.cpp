#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::GetRewardBackGround(const Ostravins::ActorGetRewardSocketType&) { engine::Unbuilt(); }
void BattleSceneManager::GetRewardEnemyDrop(const Ostravins::ActorGetRewardSocketType&) { engine::Unbuilt(); }
void BattleSceneManager::OnGetTreasure() { engine::Unbuilt(); }
void BattleSceneManager::PlayerRewardAction(Enemy&) { engine::Unbuilt(); }

void BattleSceneManager::OnPicking(engine::SceneObject&, std::span<const RewardUtil::RewardData>) {
    engine::Unbuilt();
}
void BattleSceneManager::OnTreasureBox(engine::SceneObject&) { engine::Unbuilt(); }
