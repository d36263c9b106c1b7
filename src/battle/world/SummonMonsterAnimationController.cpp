/*
 * Drives a summoned monster's animator by writing integer parameters for attacks and deaths. Setup
 * has to find an animator first; without one the motion calls do nothing.
 */
#include "battle/world/SummonMonsterAnimationController.h"

#include "engine/Animation.h"

REGISTER_COMPONENT(SummonMonsterAnimationController)

void SummonMonsterAnimationController::Setup(engine::SceneObject& model) {
    animator = model.GetInChildren<engine::Animator>(true);
    animators.clear();
    // The list is emptied first, so a second Setup does not leave the former model's animator in
    // it.
    if (animator) animators.push_back(animator);
    SetIsCreated(animator);
}

void SummonMonsterAnimationController::PlayActionMotion(std::uint32_t actionId, float) {
    if (animator) animator->SetInt(AttackIdKey, static_cast<int>(actionId));
}

void SummonMonsterAnimationController::FinishAttack() {
    if (animator) AnimationControllerBase::FinishAttack();
}

void SummonMonsterAnimationController::SetDeath(int pattern) {
    if (animator) animator->SetInt(DeadKey, pattern);
}

// Without an animator this is true at once, so a wait for the death motion cannot hang.
bool SummonMonsterAnimationController::IsDeadFinish() const {
    return !animator || (animator->IsState("Base Layer.Death.Blow") && animator->NormalizedTime() > 0.99f);
}
