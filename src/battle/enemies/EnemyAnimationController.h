#pragma once

#include "battle/actors/AnimationControllerBase.h"
#include "engine/Callback.h"

// clang-format off
enum class EnemyAnimationController_AnimatorState : int {
    None, Idle, Run, Wince, Down, Downing, Blow, Rise, Faint, Cast, Appear, Death, DeadLoop, Fly, FlyLoop, Glide,
    Land, AreaEnter, AreaExit, Reserve19, Reserve20, Reserve21, Reserve22, Reserve23, Reserve24, Reserve25, Reserve26,
    Reserve27, Reserve28, Reserve29, Reserve30, Act01, Act02, Act03, Act04, Act05, Act06, Act07, Act08, Act09, Act10,
    Act11, Act12, Act13, Act14, Act15, Act16, Act17, Act18, Act19, Act20, Act255, SpRun
};
// clang-format on

/// Moves an enemy's model, and a gimmick's. "animatorStateNo" chooses the state; actions are played by name.
class EnemyAnimationController : public AnimationControllerBase {
public:
    using AnimatorState = EnemyAnimationController_AnimatorState;
    static constexpr std::string_view AnimatorStateNoKey = "animatorStateNo";
    static constexpr int animatorStateNum = 53;
    using FinishAnimatorState = engine::Callback<void(AnimatorState finState)>;
    using TransitionAnimatorState = engine::Callback<void(AnimatorState newState, AnimatorState prevState)>;

    /// False without an animator.
    bool Setup(engine::Animator* modelAnimator);
    engine::Animator* GetAnimator() const { return animator; }
    /// False for a number that is no state.
    bool SetAnimatorState(AnimatorState animStateNo, float speed);
    /// Mode 1 runs in another way.
    void SetMode(std::uint8_t moveModeId) { isChangeMove = moveModeId == 1; }
    /// Holds from the next state on.
    void SetSlowMode(float slowRatio) { slowSpeedRatio = slowRatio; }
    void SetAnimationSpeedRate(float speed);
    void UpdateLogic(RoomFrame battleFrame) { UpdateStopFrame(battleFrame); }
    void StartStopFrame() override;
    void FinishStopFrame() override;
    void PlayActionMotion(std::uint32_t actionId, float fadeDuration) override;
    virtual void ResetDamage();

    void Reset(float modeRatio);
    void Death();
    void Wince();
    void KnockBack();
    void Blow();
    void Faint();
    void DeathBlow();
    bool IsWinceFinished() const;
    bool IsKnockBackFinished() const;
    bool IsBlowFinished() const;
    bool IsBlowPlaying() const;
    bool IsDeathFinished() const;
    bool IsFinishedDeath() const { return IsDeathFinished(); }

    AnimatorState CurrentAnimationState() const { return currentAnimStateNo; }
    AnimatorState GetAnimationStateNo() const;
    /// Called once a visit, when the state has come that far.
    void SetFinishAnimatorState(FinishAnimatorState cb, float threshold);
    void SetTransitionAnimatorState(TransitionAnimatorState cb) { cbTransitionAnimatorState = std::move(cb); }

    void OnFrame();

private:
    bool IsFinishedState(std::uint32_t stateHash) const;
    void BreakOff();
    void Damage(int pattern);

    bool isChangeMove = false, isFinishTrigger = false;
    float cbFinishAnimatorStateThreshold = 0.99f, slowSpeedRatio = 1;
    FinishAnimatorState cbFinishAnimatorState;
    TransitionAnimatorState cbTransitionAnimatorState;
    AnimatorState currentAnimStateNo = AnimatorState::None;
    std::uint32_t currentAnimStateHash = 0;
};
