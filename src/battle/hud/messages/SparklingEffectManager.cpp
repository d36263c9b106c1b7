#include "battle/hud/messages/SparklingEffectManager.h"

#include "engine/Unbuilt.h"

SparklingEffectManager::SparklingEffectManager(BattleSceneManager&) {}
void SparklingEffectManager::StartEffect(BattleSceneManager&, engine::SceneObject*, bool, engine::Action startCallback,
                                         engine::Action endCallback, bool) {
    engine::Unbuilt();
    startCallback();
    endCallback();
}
