#include "battle/enemies/EnemyAnimationController.h"

#include <fmt/format.h>

#include <algorithm>

REGISTER_COMPONENT(EnemyAnimationController)

namespace {

using State = EnemyAnimationController::AnimatorState;
constexpr float NearlyOver = 0.9f;

/// The names of the model's states, by AnimatorState.
constexpr const char* AnimatorStateLabel[EnemyAnimationController::animatorStateNum] = {
    "None", "Base Layer.Idle", "Base Layer.Run", "Base Layer.Damage.Wince", "Base Layer.Damage.Down",
    "Base Layer.Damage.DownLoop", "Base Layer.Damage.Blow", "Base Layer.Damage.Rise", "Base Layer.Faint",
    "Base Layer.Cast", "Base Layer.Appear", "Base Layer.Death.Death", "Base Layer.Death.DeadLoop",
    "Base Layer.Air.Fly", "Base Layer.Air.FlyLoop", "Base Layer.Air.Glide", "Base Layer.Air.Land",
    "Base Layer.AreaEnter", "Base Layer.AreaExit", "Base Layer.Reserve19", "Base Layer.Reserve20",
    "Base Layer.Reserve21", "Base Layer.Reserve22", "Base Layer.Reserve23", "Base Layer.Reserve24",
    "Base Layer.Reserve25", "Base Layer.Reserve26", "Base Layer.Reserve27", "Base Layer.Reserve28",
    "Base Layer.Reserve29", "Base Layer.Reserve30", "Base Layer.Act.Act01", "Base Layer.Act.Act02",
    "Base Layer.Act.Act03", "Base Layer.Act.Act04", "Base Layer.Act.Act05", "Base Layer.Act.Act06",
    "Base Layer.Act.Act07", "Base Layer.Act.Act08", "Base Layer.Act.Act09", "Base Layer.Act.Act10",
    "Base Layer.Act.Act11", "Base Layer.Act.Act12", "Base Layer.Act.Act13", "Base Layer.Act.Act14",
    "Base Layer.Act.Act15", "Base Layer.Act.Act16", "Base Layer.Act.Act17", "Base Layer.Act.Act18",
    "Base Layer.Act.Act19", "Base Layer.Act.Act20", "Base Layer.Act.Act255", "Base Layer.SpRun"};

const auto& StateHashes() {
    static const auto hashes = [] {
        std::array<std::uint32_t, EnemyAnimationController::animatorStateNum> all{};
        std::ranges::transform(
            AnimatorStateLabel, all.begin(), [](const char* label) { return engine::Animator::Hash(label); });
        return all;
    }();
    return hashes;
}
std::uint32_t HashOf(State state) { return StateHashes()[static_cast<std::size_t>(state)]; }

const std::uint32_t KnockBackHash = engine::Animator::Hash("Base Layer.Damage.KnockBack");

}  // namespace

bool EnemyAnimationController::Setup(engine::Animator* modelAnimator) {
    if (!modelAnimator) return false;
    animator = modelAnimator;
    animators = {animator};
    winceAnimNameHash = HashOf(AnimatorState::Wince);
    cbFinishAnimatorStateThreshold = 0.99f;
    cbFinishAnimatorState = nullptr;
    cbTransitionAnimatorState = nullptr;
    isChangeMove = isFinishTrigger = false;
    slowSpeedRatio = 1;
    stopFinishFrame = stopDelayFinishFrame = {};
    currentAnimStateNo = AnimatorState::Idle;
    currentAnimStateHash = HashOf(currentAnimStateNo);
    SetIsCreated(true);
    return true;
}

bool EnemyAnimationController::SetAnimatorState(AnimatorState animStateNo, float speed) {
    if (animStateNo == AnimatorState::Run && isChangeMove) animStateNo = AnimatorState::SpRun;
    const int number = static_cast<int>(animStateNo);
    if (number < 0 || number >= animatorStateNum) return false;
    animator->SetInt(AnimatorStateNoKey, number);
    animator->SetSpeed(slowSpeedRatio * speed);
    return true;
}

void EnemyAnimationController::SetAnimationSpeedRate(float speed) { animator->SetSpeed(speed); }
void EnemyAnimationController::StartStopFrame() { SetEnabled(false); }

void EnemyAnimationController::FinishStopFrame() {
    AnimationControllerBase::FinishStopFrame();
    SetEnabled(true);
}

void EnemyAnimationController::PlayActionMotion(std::uint32_t actionId, float fadeDuration) {
    SetAnimatorState(AnimatorState::None, 1);
    animator->CrossFade(fmt::format("Act{:02}", actionId), fadeDuration);
}

void EnemyAnimationController::ResetDamage() { SetInt(DamagePatternKey, 0); }

/// Whatever it did before has ended.
void EnemyAnimationController::BreakOff() {
    FinishAttack();
    MoveStop();
}

void EnemyAnimationController::Reset(float modeRatio) {
    SetAnimatorState(AnimatorState::Idle, modeRatio);
    BreakOff();
    ResetDamage();
    SetBool(DeathhKey, false);
}

void EnemyAnimationController::Death() {
    BreakOff();
    ResetDamage();
    SetBool(DeathhKey, true);
}

void EnemyAnimationController::Wince() { Damage(1); }
void EnemyAnimationController::KnockBack() { Damage(2); }
void EnemyAnimationController::Blow() { Damage(3); }

/// It takes the place of the state that was on, so that this can begin anew.
void EnemyAnimationController::Damage(int pattern) {
    BreakOff();
    SetAnimatorState(AnimatorState::None, 1);
    SetInt(DamagePatternKey, pattern);
}

void EnemyAnimationController::Faint() {
    Reset(1);
    SetInt(DamagePatternKey, 6);
    Loop(true);
}

void EnemyAnimationController::DeathBlow() {
    SetAnimatorState(AnimatorState::None, 1);
    SetInt(DamagePatternKey, 3);
    animator->Play(HashOf(AnimatorState::Blow));
    Loop(true);
}

bool EnemyAnimationController::IsFinishedState(std::uint32_t stateHash) const {
    return animator->StateHash() == stateHash && animator->NormalizedTime() >= NearlyOver;
}
bool EnemyAnimationController::IsWinceFinished() const { return IsFinishedState(winceAnimNameHash); }
bool EnemyAnimationController::IsKnockBackFinished() const { return IsFinishedState(KnockBackHash); }
bool EnemyAnimationController::IsBlowFinished() const { return IsFinishedState(HashOf(AnimatorState::Blow)); }
bool EnemyAnimationController::IsDeathFinished() const { return IsFinishedState(HashOf(AnimatorState::Death)); }
bool EnemyAnimationController::IsBlowPlaying() const { return animator->StateHash() == HashOf(AnimatorState::Blow); }

EnemyAnimationController::AnimatorState EnemyAnimationController::GetAnimationStateNo() const {
    return static_cast<AnimatorState>(animator->GetInt(engine::Animator::Hash(AnimatorStateNoKey)));
}

void EnemyAnimationController::SetFinishAnimatorState(FinishAnimatorState cb, float threshold) {
    cbFinishAnimatorState = std::move(cb);
    cbFinishAnimatorStateThreshold = threshold;
    isFinishTrigger = false;  // whoever waits for the state that is on hears of its end, too
}

void EnemyAnimationController::OnFrame() {
    if (!animator) return;
    const std::uint32_t playing = animator->StateHash();
    if (playing == currentAnimStateHash) {
        if (!cbFinishAnimatorState || isFinishTrigger || animator->NormalizedTime() < cbFinishAnimatorStateThreshold)
            return;
        isFinishTrigger = true;
        const auto callback = cbFinishAnimatorState;
        callback(currentAnimStateNo);
        return;
    }
    const auto& hashes = StateHashes();
    const auto found = std::ranges::find(hashes, playing);
    if (found == hashes.end()) return;
    const AnimatorState former = currentAnimStateNo;
    currentAnimStateNo = static_cast<AnimatorState>(found - hashes.begin());
    currentAnimStateHash = playing;
    isFinishTrigger = false;
    const auto callback = cbTransitionAnimatorState;
    callback(currentAnimStateNo, former);
}
