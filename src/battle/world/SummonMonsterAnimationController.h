/*
 * Declares the animation side of a summoned monster, whose death calls share one animator
 * parameter, so the last of them wins.
 */
#pragma once

#include "battle/actors/AnimationControllerBase.h"

/// Moves a summoned monster's model.
class SummonMonsterAnimationController : public AnimationControllerBase {
public:
    static constexpr std::string_view DeadKey = "deathPattern";

    void Setup(engine::SceneObject& model);
    void PlayActionMotion(std::uint32_t actionId, float fadeDuration) override;
    void FinishAttack() override;
    void DeadFromNormalAttack() { SetDeath(1); }
    void DeadToFinish() { SetDeath(3); }
    // Zero replaces the pattern that either death call has set.
    void Revive() { SetDeath(0); }
    bool IsDeadFinish() const;

private:
    void SetDeath(int pattern);
};
