#include "battle/enemies/EnemyAnimationController.h"

#include "engine/Unbuilt.h"

REGISTER_COMPONENT(EnemyAnimationController)

bool EnemyAnimationController::Setup(engine::Animator*) {
    engine::Unbuilt();
    return false;
}

bool EnemyAnimationController::SetAnimatorState(AnimatorState, float) {
    engine::Unbuilt();
    return false;
}

void EnemyAnimationController::SetAnimationSpeedRate(float) { engine::Unbuilt(); }
void EnemyAnimationController::StartStopFrame() { engine::Unbuilt(); }
void EnemyAnimationController::FinishStopFrame() { engine::Unbuilt(); }
void EnemyAnimationController::PlayActionMotion(std::uint32_t, float) { engine::Unbuilt(); }
void EnemyAnimationController::ResetDamage() { engine::Unbuilt(); }
void EnemyAnimationController::Reset(float) { engine::Unbuilt(); }
void EnemyAnimationController::Death() { engine::Unbuilt(); }
void EnemyAnimationController::Wince() { engine::Unbuilt(); }
void EnemyAnimationController::KnockBack() { engine::Unbuilt(); }
void EnemyAnimationController::Blow() { engine::Unbuilt(); }
void EnemyAnimationController::Faint() { engine::Unbuilt(); }
void EnemyAnimationController::DeathBlow() { engine::Unbuilt(); }

bool EnemyAnimationController::IsWinceFinished() const {
    engine::Unbuilt();
    return false;
}

bool EnemyAnimationController::IsKnockBackFinished() const {
    engine::Unbuilt();
    return false;
}

bool EnemyAnimationController::IsBlowFinished() const {
    engine::Unbuilt();
    return false;
}

bool EnemyAnimationController::IsBlowPlaying() const {
    engine::Unbuilt();
    return false;
}

bool EnemyAnimationController::IsDeathFinished() const {
    engine::Unbuilt();
    return false;
}

EnemyAnimationController::AnimatorState EnemyAnimationController::GetAnimationStateNo() const {
    engine::Unbuilt();
    return {};
}

void EnemyAnimationController::SetFinishAnimatorState(FinishAnimatorState, float) { engine::Unbuilt(); }
void EnemyAnimationController::OnFrame() { engine::Unbuilt(); }

bool EnemyAnimationController::IsFinishedState(std::uint32_t) const {
    engine::Unbuilt();
    return false;
}

void EnemyAnimationController::Damage(int) { engine::Unbuilt(); }
