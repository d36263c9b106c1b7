#include "battle/players/PlayerAnimationController.h"

#include <fmt/format.h>

#include "battle/players/PlayerAnimationEventTrigger.h"
#include "battle/players/UpperBodyControler.h"
#include "engine/SceneObject.h"

REGISTER_COMPONENT(PlayerAnimationController)

using engine::Animator;

namespace {

enum DamagePattern {
    NoDamage,
    WincePattern,
    KnockBackPattern,
    BlowPattern,
    GuardPattern,
    RevivePattern,
    FaintPattern,
    ParalysisPattern
};
enum BuildingPattern { NoBuilding, ReadyPattern, ThrowPattern };

struct States {
    std::uint32_t idle = Animator::Hash("Base Layer.Idle"), wince = Animator::Hash("Base Layer.Damage.Wince"),
                  wakeUp = Animator::Hash("Base Layer.Damage.WakeUp"),
                  guardFinish = Animator::Hash("Base Layer.Damage.GuardFinish"),
                  deathLoop = Animator::Hash("Base Layer.Damage.DeathLoop"),
                  revive = Animator::Hash("Base Layer.Damage.Revive"),
                  building = Animator::Hash("Base Layer.Building.Building"),
                  useSpellFinish = Animator::Hash("Base Layer.UseSpell.UseSpellFinish"),
                  useSpell2Finish = Animator::Hash("Base Layer.UseSpell.UseSpell2Finish"),
                  winLoop = Animator::Hash("Base Layer.WinLoop");
    std::array<std::uint32_t, 3> attacks{
        Animator::Hash("Base Layer.Attack.Attack1"), Animator::Hash("Base Layer.Attack.Attack2"),
        Animator::Hash("Base Layer.Attack.Attack3")};
};
const States states;

}  // namespace

void PlayerAnimationController::Setup() {
    animators.assign(1, nullptr);
    SetIsCreated(false);
}

void PlayerAnimationController::SetBody(engine::SceneObject* body, std::uint32_t motionType) {
    SetMotionType(motionType);
    animators.assign(1, body->Get<Animator>());
    upperBodyController = body->Get<UpperBodyControler>();
    SetEventTrigger(body->Get<PlayerAnimationEventTrigger>());
    winceAnimNameHash = states.wince;
    SetIsCreated(true);
}

void PlayerAnimationController::Clear() {
    animators.clear();
    SetIsCreated(false);
}

void PlayerAnimationController::StartStopFrame() { SetEnabled(false); }
void PlayerAnimationController::FinishStopFrame() {
    AnimationControllerBase::FinishStopFrame();
    SetEnabled(true);
}

void PlayerAnimationController::Move(float speed) {
    moveSpeed = speed;
    SetFloat(MoveSpeedKey, speed);
}
void PlayerAnimationController::MoveOnlyParam(float speed) { Move(speed); }
void PlayerAnimationController::MoveStop() { Move(-1); }

void PlayerAnimationController::Attack(int) { ResetDamage(); }
bool PlayerAnimationController::IsAttackFinished(int attackId) const {
    const auto index = static_cast<std::size_t>(attackId) - 1;
    return index >= states.attacks.size() || IsFinish(states.attacks[index]);
}
void PlayerAnimationController::FinishAttack() { SetInt(AttackIdKey, 0); }

void PlayerAnimationController::PlayActionMotion(std::uint32_t actionId, float) {
    SetDoingAction(true);
    SetInt(ActionIdKey, static_cast<int>(actionId));
    SetTrigger(ActionKey);
}
void PlayerAnimationController::ToIdle() { SetBool(IdleKey, true); }
bool PlayerAnimationController::IsIdle() const { return IsPlaying(states.idle); }
void PlayerAnimationController::ResetIdle() {
    SetBool(IdleKey, false);
    SetDoingAction(false);
}

void PlayerAnimationController::Reset() {
    SetInt(DamagePatternKey, NoDamage);
    SetInt(BuildingKey, NoBuilding);
    SetInt(SkillKey, 0);
    SetInt(SpellKey, 0);
    SetFloat(MoveSpeedKey, 0);
    SetBool(FinishCastTimeKey, true);
    Loop(false);
    SetBool(DeathhKey, false);
    SetDoingAction(false);
}

void PlayerAnimationController::Avoid(bool isAvoid) { SetBool(AvoidKey, isAvoid); }
void PlayerAnimationController::Wince() {
    Reset();
    SetInt(DamagePatternKey, WincePattern);
}
bool PlayerAnimationController::IsWinceFinished() const { return IsFinish(states.wince); }
void PlayerAnimationController::KnockBack() {
    Reset();
    SetInt(DamagePatternKey, KnockBackPattern);
}
void PlayerAnimationController::Blow() {
    Reset();
    SetInt(DamagePatternKey, BlowPattern);
    Loop(true);
}
bool PlayerAnimationController::IsFinishWakeUp() const { return IsFinish(states.wakeUp); }
void PlayerAnimationController::Guard() {
    Reset();
    SetInt(DamagePatternKey, GuardPattern);
    Next();
}
bool PlayerAnimationController::IsFinishGuard() const { return IsFinish(states.guardFinish); }
void PlayerAnimationController::Faint() {
    Reset();
    SetInt(DamagePatternKey, FaintPattern);
    Loop(true);
}
void PlayerAnimationController::Paralysis() {
    Reset();
    SetInt(DamagePatternKey, ParalysisPattern);
}
void PlayerAnimationController::ResetDamage() {
    SetInt(DamagePatternKey, NoDamage);
    Loop(false);
}
void PlayerAnimationController::Death() {
    MoveStop();  // before it falls: each of these starts what it says
    SetInt(BuildingKey, NoBuilding);
    SetBool(DeathhKey, true);
    Next();
}
bool PlayerAnimationController::IsDeathLoop() const { return IsPlaying(states.deathLoop); }
void PlayerAnimationController::Revive() {
    SetInt(DamagePatternKey, RevivePattern);
    SetBool(DeathhKey, false);
}
bool PlayerAnimationController::IsFinishRevive() const { return IsFinish(states.revive); }

void PlayerAnimationController::BuildingUp() { SetInt(BuildingKey, ReadyPattern); }
void PlayerAnimationController::Building() { SetInt(BuildingKey, ThrowPattern); }
bool PlayerAnimationController::IsFinishBuilding() const { return IsFinish(states.building); }
void PlayerAnimationController::FinishBuilding() { SetInt(BuildingKey, NoBuilding); }

void PlayerAnimationController::UseSkill(std::uint32_t useSkillId) {
    skillFinishAnimNameHash = Animator::Hash(fmt::format("Base Layer.UseSkill.Skill{}.Finish", useSkillId));
    SetInt(SkillKey, static_cast<int>(useSkillId));
}
bool PlayerAnimationController::IsFinishSkill() const { return IsFinish(skillFinishAnimNameHash); }
void PlayerAnimationController::FinishSkill() { SetInt(SkillKey, 0); }
void PlayerAnimationController::ResetSkill() {
    FinishCastTime();
    FinishSkill();
}
void PlayerAnimationController::SetCastTime() { SetBool(FinishCastTimeKey, false); }
void PlayerAnimationController::FinishCastTime() { SetBool(FinishCastTimeKey, true); }
void PlayerAnimationController::UseSpell(std::int32_t spellPattern) { SetInt(SpellKey, spellPattern); }
void PlayerAnimationController::FinishUseSpell() { SetInt(SpellKey, 0); }
bool PlayerAnimationController::IsFinishUseSpell(std::int32_t useSpellId) const {
    return IsFinish(useSpellId == 1 ? states.useSpellFinish : states.useSpell2Finish);
}

void PlayerAnimationController::Win() {
    Reset();
    SetTrigger(WinKey);
}
void PlayerAnimationController::Walk() {
    Reset();
    SetTrigger(WalkKey);
}
void PlayerAnimationController::Stand() {
    Reset();
    SetTrigger(StandKey);
}
void PlayerAnimationController::HIdle() {
    Reset();
    SetTrigger(HIdleKey);
}
bool PlayerAnimationController::IsFinishedWinAnim() const { return IsPlaying(states.winLoop); }

void PlayerAnimationController::SetPitch(float pitch) {
    if (upperBodyController) upperBodyController->SetPitch(pitch);
}
void PlayerAnimationController::SetYaw(float yaw) {
    if (upperBodyController) upperBodyController->SetYaw(yaw);
}
void PlayerAnimationController::ResetPitch() { SetPitch(0); }
void PlayerAnimationController::ResetYaw() { SetYaw(0); }
