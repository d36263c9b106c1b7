#pragma once

#include "framework/CustomBehaviour.h"

namespace Ostravins {
enum class BattleType : int;
}

/// Plays the banner that tells how a battle has ended.
class BattleUIResultPanel : public Tavro::CustomBehaviour {
public:
    enum class ResultType : int { Clear, GameOver, Retire, TimeUp, MissionClear };
    /// The banner stays when its clip has ended.
    void StartAnim(ResultType resultType, Ostravins::BattleType battleType, engine::Action onFinishedCallback);

private:
    PART(engine::SceneObject, clearAnimRoot);
    PART(engine::SceneObject, failedAnimRoot);
};
