#pragma once

#include "battle/actors/AnimationControllerBase.h"

/// Moves a character in the town.
class PlayerHomeAnimationController : public AnimationControllerBase {
public:
    void SetBody(engine::SceneObject* body) { animator = body->Get<engine::Animator>(); }
    void PlayActionMotion(std::uint32_t actionId, float fadeDuration) override;
    /// When the model shows again.
    void Restart() { PlayActionMotion(lastActionId, 0); }

private:
    std::uint32_t lastActionId = 0;
};
