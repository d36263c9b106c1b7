#pragma once

#include "engine/Callback.h"
#include "engine/Ref.h"

class BattleSceneManager;
namespace engine {
class SceneObject;
}

/// Lets a sparkle fly from what the player has picked up to the bag button.
class SparklingEffectManager : public engine::Referable {
public:
    explicit SparklingEffectManager(BattleSceneManager& bsm);
    /// Dropped, callbacks included, while all sparkles are flying.
    void StartEffect(BattleSceneManager& bsm, engine::SceneObject* target, bool isInView, engine::Action startCallback,
                     engine::Action endCallback, bool delayFlag);
};
