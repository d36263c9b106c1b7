#include "battle/scene/BattleSceneManager.h"

#include "engine/Unbuilt.h"

void BattleSceneManager::ChangeState() { engine::Unbuilt(); }

void BattleSceneManager::WhenCovered(float, engine::Action action) {
    engine::Unbuilt();
    action();
}

void BattleSceneManager::WhenClear(float, engine::Action action) {
    engine::Unbuilt();
    action();
}
void BattleSceneManager::BattleMainLogic(Signal) { engine::Unbuilt(); }
