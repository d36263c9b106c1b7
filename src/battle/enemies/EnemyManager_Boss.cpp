#include "battle/enemies/EnemyManager.h"

#include "engine/Unbuilt.h"

void EnemyManager::DecideBossAI(const ActionCommandData&) { engine::Unbuilt(); }
void EnemyManager::DoLastBossAction(Enemy&) { engine::Unbuilt(); }
