#include "battle/players/PlayerAnimationController.h"

#include "engine/Unbuilt.h"

void PlayerAnimationController::Setup() { engine::Unbuilt(); }
void PlayerAnimationController::SetBody(engine::SceneObject*, std::uint32_t) { engine::Unbuilt(); }
void PlayerAnimationController::Clear() { engine::Unbuilt(); }
void PlayerAnimationController::StartStopFrame() { engine::Unbuilt(); }
void PlayerAnimationController::FinishStopFrame() { engine::Unbuilt(); }
void PlayerAnimationController::Move(float) { engine::Unbuilt(); }
void PlayerAnimationController::MoveOnlyParam(float) { engine::Unbuilt(); }
void PlayerAnimationController::MoveStop() { engine::Unbuilt(); }
void PlayerAnimationController::Attack(int) { engine::Unbuilt(); }
bool PlayerAnimationController::IsAttackFinished(int) const {
    engine::Unbuilt();
    return false;
}
void PlayerAnimationController::FinishAttack() { engine::Unbuilt(); }
void PlayerAnimationController::PlayActionMotion(std::uint32_t, float) { engine::Unbuilt(); }
void PlayerAnimationController::ToIdle() { engine::Unbuilt(); }
bool PlayerAnimationController::IsIdle() const {
    engine::Unbuilt();
    return false;
}
void PlayerAnimationController::ResetIdle() { engine::Unbuilt(); }
void PlayerAnimationController::Reset() { engine::Unbuilt(); }
void PlayerAnimationController::Avoid(bool) { engine::Unbuilt(); }
void PlayerAnimationController::Wince() { engine::Unbuilt(); }
bool PlayerAnimationController::IsWinceFinished() const {
    engine::Unbuilt();
    return false;
}
void PlayerAnimationController::KnockBack() { engine::Unbuilt(); }
void PlayerAnimationController::Blow() { engine::Unbuilt(); }
bool PlayerAnimationController::IsFinishWakeUp() const {
    engine::Unbuilt();
    return false;
}
void PlayerAnimationController::Guard() { engine::Unbuilt(); }
bool PlayerAnimationController::IsFinishGuard() const {
    engine::Unbuilt();
    return false;
}
void PlayerAnimationController::Faint() { engine::Unbuilt(); }
void PlayerAnimationController::Paralysis() { engine::Unbuilt(); }
void PlayerAnimationController::ResetDamage() { engine::Unbuilt(); }
void PlayerAnimationController::Death() { engine::Unbuilt(); }
bool PlayerAnimationController::IsDeathLoop() const {
    engine::Unbuilt();
    return false;
}
void PlayerAnimationController::Revive() { engine::Unbuilt(); }
bool PlayerAnimationController::IsFinishRevive() const {
    engine::Unbuilt();
    return false;
}
void PlayerAnimationController::BuildingUp() { engine::Unbuilt(); }
void PlayerAnimationController::Building() { engine::Unbuilt(); }
bool PlayerAnimationController::IsFinishBuilding() const {
    engine::Unbuilt();
    return false;
}
void PlayerAnimationController::FinishBuilding() { engine::Unbuilt(); }
void PlayerAnimationController::UseSkill(std::uint32_t) { engine::Unbuilt(); }
bool PlayerAnimationController::IsFinishSkill() const {
    engine::Unbuilt();
    return false;
}
void PlayerAnimationController::FinishSkill() { engine::Unbuilt(); }
void PlayerAnimationController::ResetSkill() { engine::Unbuilt(); }
void PlayerAnimationController::SetCastTime() { engine::Unbuilt(); }
void PlayerAnimationController::FinishCastTime() { engine::Unbuilt(); }
void PlayerAnimationController::UseSpell(std::int32_t) { engine::Unbuilt(); }
void PlayerAnimationController::FinishUseSpell() { engine::Unbuilt(); }
bool PlayerAnimationController::IsFinishUseSpell(std::int32_t) const {
    engine::Unbuilt();
    return false;
}
void PlayerAnimationController::Win() { engine::Unbuilt(); }
void PlayerAnimationController::Walk() { engine::Unbuilt(); }
void PlayerAnimationController::Stand() { engine::Unbuilt(); }
void PlayerAnimationController::HIdle() { engine::Unbuilt(); }
bool PlayerAnimationController::IsFinishedWinAnim() const {
    engine::Unbuilt();
    return false;
}
void PlayerAnimationController::SetPitch(float) { engine::Unbuilt(); }
void PlayerAnimationController::SetYaw(float) { engine::Unbuilt(); }
void PlayerAnimationController::ResetPitch() { engine::Unbuilt(); }
void PlayerAnimationController::ResetYaw() { engine::Unbuilt(); }
