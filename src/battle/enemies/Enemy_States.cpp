#include <algorithm>
#include <array>

#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/ShadowController.h"
#include "battle/scene/BattleSceneManager.h"
#include "gameplay_common/GameEffectPlayer.h"

using AnimatorState = EnemyAnimationController::AnimatorState;

namespace {

/// By Enemy::State.
struct StateRule {
    bool (Enemy::*logic)(Enemy::Signal);  // none: the machine stands still
    std::uint8_t priority;
    bool isInterruptible;  // by a decision
};

}  // namespace

struct Enemy::StateTable {
    static constexpr std::size_t Num = static_cast<std::size_t>(State::MAX);
    static constexpr std::array<StateRule, Num> Rules{{
        {nullptr, 255, true},                       // Reset
        {&Enemy::MainStateIdle, 0, true},           // Idle
        {&Enemy::MainStateDemo, 0, false},          // Demo
        {&Enemy::MainStateAction, 1, false},        // Action
        {&Enemy::MainStateMove, 0, true},           // Move
        {&Enemy::MainStateAreaEnter, 254, false},   // AreaEnter
        {&Enemy::MainStateAreaExit, 253, false},    // AreaExit
        {nullptr, 1, false},                        // Cast
        {&Enemy::MainStateAttack, 1, false},        // Attack
        {&Enemy::MainStateDamaged, 2, false},       // Damaged
        {&Enemy::FaintLogic, 3, false},             // Faint
        {&Enemy::MainStateDowned, 4, false},        // Downed
        {&Enemy::MainStateDead, 253, false},        // Dead
        {&Enemy::MainStateDestroy, 254, false},     // Destroy
        {&Enemy::BlowLogic, 3, false},              // Blow
        {&Enemy::DeathBlowLogic, 250, false},       // DeathBlow
        {&Enemy::KnockBackLogic, 3, false},         // Knockback
        {&Enemy::ParalysisLogic, 6, false},         // Paralysis
        {&Enemy::MainStateWaitAIProcess, 0, true},  // WaitAIProcess
        {&Enemy::MainStateHidden, 0, true},         // Hidden
        {&Enemy::MainStateEscape, 0, false},        // Escape
        {&Enemy::MainStatePlayTimeLine, 0, false},  // PlayTimeLine
        {&Enemy::MainStateClear, 255, false},       // ClearEvent
        {&Enemy::SolarisPotShield, 0, false},       // SolarisPotShield
        {&Enemy::SolarisPotShieldBreak, 0, false},  // SolarisPotShieldBreak
        {&Enemy::WaitRelayAIDecide, 0, true},       // WaitRelayAIDecide
        {&Enemy::MainStateDestroyWait, 254, true},  // DeadWait
        {&Enemy::EscapeOutRange, 255, false},       // EscapeOutRange
    }};
};

namespace {

/// States in which it goes for good.
bool IsEnd(Enemy::State state) {
    using enum Enemy::State;
    constexpr Enemy::State ends[] = {Dead, Destroy, DeathBlow, DeadWait, ClearEvent, EscapeOutRange};
    return std::ranges::find(ends, state) != std::end(ends);
}

/// States that break into an action, where all others follow its end.
bool IsBrokenInto(Enemy::State state) {
    using enum Enemy::State;
    constexpr Enemy::State blows[] = {
        Damaged, Faint, Downed, Dead, Destroy, Blow, DeathBlow, Knockback, Paralysis, ClearEvent, AreaEnter};
    return std::ranges::find(blows, state) != std::end(blows);
}

template <class T, auto Member>
constexpr auto Column(const auto& rules) {
    std::array<T, std::tuple_size_v<std::remove_cvref_t<decltype(rules)>>> column{};
    for (std::size_t i = 0; i < column.size(); ++i) column[i] = rules[i].*Member;
    return column;
}

}  // namespace

const std::array<bool, 28> Enemy::StateInterruptibleAIs = Column<bool, &StateRule::isInterruptible>(StateTable::Rules);
const std::array<std::uint8_t, 28> Enemy::StatePrioritys =
    Column<std::uint8_t, &StateRule::priority>(StateTable::Rules);

bool Enemy::SetNextState(State nextState, bool isForce) {
    if (nextStateReserv && nextState != State::Idle && CurrentMainState() == State::Dead)
        return nextStateReserv.reset(), false;
    if ((IsDead() || IsOutRangeEscaped()) && !IsEnd(nextState)) return false;
    if (nextStateReserv) {
        const auto priority = [](State state) { return StatePrioritys[static_cast<std::size_t>(state)]; };
        const std::uint8_t reserved = priority(*nextStateReserv);
        if (priority(nextState) < reserved && (reserved == 255 || !isForce)) return false;
    }
    nextStateReserv = nextState;
    return true;
}

void Enemy::TransitionState(State newState) {
    if (IsBrokenInto(newState)) taken.BreakOff();
    else taken.End();
    runningState = newState;
    const auto index = static_cast<std::size_t>(newState);
    if (index < StateTable::Num && StateTable::Rules[index].logic)
        return stateMachine.Transition({this, StateTable::Rules[index].logic});
    stateMachine.Transition(nullptr);
    animationController->Reset(1);
}

void Enemy::TransitionSubState(std::uint32_t subStateType, Quon::BattleFSM::State state) {
    SetCurrentSubState(subStateType);
    subStateMachine.Transition(state);
}

void Enemy::ResetSubState() { TransitionSubState(0, nullptr); }
void Enemy::ToIdle() { SetNextState(State::Idle, false); }
void Enemy::ToWaitAIProcess() { SetNextState(State::WaitAIProcess, false); }

void Enemy::DeadEvent() {
    SetIsFinishedClearEvent(false);
    SetNextState(State::ClearEvent, true);
}

void Enemy::Report(State state, bool isAIBlocking) {
    SetCurrentMainState(state);
    SetIsAIBlocking(isAIBlocking);
}

/// What most states do: the coprocessor says what happens in them.
bool Enemy::RunState(Signal signal, State state, bool (EnemyCoprocessor::*enter)(), bool (EnemyCoprocessor::*execute)(),
                     bool (EnemyCoprocessor::*exit)()) {
    switch (signal) {
        case Signal::Enter: return (coprocessor->*enter)();
        case Signal::Execute: subStateMachine.UpdateLogic(); return (coprocessor->*execute)();
        case Signal::Exit: {
            ResetSubState();
            const bool result = (coprocessor->*exit)();
            coprocessor->OnFinishedMainState(state);
            return result;
        }
    }
    return true;
}

#define COMMON_STATE(Name)                                                   \
    RunState(signal, State::Name, &EnemyCoprocessor::OnEnterMainState##Name, \
             &EnemyCoprocessor::OnExecuteMainState##Name, &EnemyCoprocessor::OnExitMainState##Name)

bool Enemy::MainStateIdle(Signal signal) {
    if (signal == Signal::Enter) {
        Report(State::Idle, false);
        ResetBulletCount(0);
    }
    return COMMON_STATE(Idle);
}

bool Enemy::MainStateDemo(Signal signal) {
    if (signal == Signal::Enter) Report(State::Demo, true);
    return COMMON_STATE(Demo);
}

bool Enemy::MainStateAction(Signal signal) {
    if (signal == Signal::Enter) Report(State::Action, true);
    return COMMON_STATE(Action);
}

bool Enemy::MainStateMove(Signal signal) {
    if (signal == Signal::Enter) Report(State::Move, false);
    return COMMON_STATE(Move);
}

bool Enemy::MainStateAreaEnter(Signal signal) {
    if (signal == Signal::Enter) {
        Report(State::AreaEnter, true);
        taken.Take({this, &Enemy::SetOutOfAim});
        if (auto* ui = BattleSceneManager().BattleUI().Get()) ui->AddBossMinimapIcon(*this);
    }
    return COMMON_STATE(AreaEnter);
}

/// Whoever calls it back while it leaves finds it there again.
void Enemy::SetOffMap(bool isOffMap) {
    auto& bsm = BattleSceneManager();
    if (!isOffMap) bsm.AddBossMiniMap(*this);
    else if (bsm.BattleUI()) bsm.BattleUI()->RemoveMinimapActor(::Ostravins::ActorType::Enemy, ActorId());
}

bool Enemy::MainStateAreaExit(Signal signal) {
    if (signal == Signal::Enter) {
        taken.Take({this, &Enemy::SetOutOfAim});
        taken.Take({this, &Enemy::SetOffMap});
        if (auto* ui = BattleSceneManager().BattleUI().Get()) ui->DisableTargetMarker();
        Report(State::AreaExit, true);
    }
    return COMMON_STATE(AreaExit);
}

bool Enemy::MainStateAttack(Signal signal) {
    if (signal == Signal::Enter) Report(State::Attack, true);
    return COMMON_STATE(Attack);
}

bool Enemy::MainStateDamaged(Signal signal) {
    if (signal == Signal::Enter) Report(State::Damaged, true);
    return COMMON_STATE(Damaged);
}

bool Enemy::MainStateDowned(Signal signal) {
    if (signal == Signal::Enter) Report(State::Downed, true);
    return COMMON_STATE(Downed);
}

bool Enemy::MainStateHidden(Signal signal) {
    if (signal == Signal::Enter) SetCurrentMainState(State::Hidden);
    if (signal != Signal::Execute) SetHidden(signal == Signal::Enter);
    return COMMON_STATE(Hidden);
}

bool Enemy::MainStateEscape(Signal signal) {
    if (signal == Signal::Enter) SetCurrentMainState(State::Escape);
    if (signal != Signal::Execute) SetEscape(signal == Signal::Enter);
    return COMMON_STATE(Escape);
}

bool Enemy::MainStatePlayTimeLine(Signal signal) {
    if (signal == Signal::Enter) SetCurrentMainState(State::PlayTimeLine);
    return COMMON_STATE(PlayTimeLine);
}

#undef COMMON_STATE

bool Enemy::MainStateDead(Signal) { return true; }

bool Enemy::MainStateDestroy(Signal signal) {
    if (signal == Signal::Enter) {
        Report(State::Dead, true);
        playSandEffect();
        isGotReward = false;
        return coprocessor->OnEnterMainStateDead();
    }
    if (signal == Signal::Execute) {
        subStateMachine.UpdateLogic();
        const bool result = coprocessor->OnExecuteMainStateDead();
        if (animationController->IsDeathFinished() || animationController->IsBlowFinished())
            SetNextState(State::DeadWait, true);
        return result;
    }
    ResetSubState();
    StopEffect(knockbackEffectHandle);
    return true;
}

/// It lies there until the room says that it is gone. A mob that died here may turn out to live.
bool Enemy::MainStateDestroyWait(Signal signal) {
    if (signal == Signal::Enter) SetCurrentMainState(State::DeadWait);
    if (signal != Signal::Execute) return true;
    auto& bsm = BattleSceneManager();
    if (IsReceiveDestroyCommand()) {
        if (isGotReward) return true;
        isGotReward = true;
        bsm.PlayerRewardAction(*this);
        ExecuteDestroy();
    } else if (IsReviveFromLag()) Revive();
    return true;
}

bool Enemy::MainStateWaitAIProcess(Signal signal) {
    if (signal == Signal::Enter) {
        Report(State::WaitAIProcess, false);
        SetAIRequest();
    }
    if (signal == Signal::Exit) coprocessor->OnFinishedMainState(State::WaitAIProcess);
    return true;
}

bool Enemy::MainStateClear(Signal signal) {
    if (signal == Signal::Enter) {
        Report(State::ClearEvent, true);
        SetIsEnableAI(false);
        SetIsFinishedClearEvent(false);
        animationController->SetAnimatorState(AnimatorState::Death, 1);
    }
    if (signal == Signal::Execute) {
        subStateMachine.UpdateLogic();
        if (animationController->IsDeathFinished()) SetIsFinishedClearEvent(true);
    }
    return true;
}

bool Enemy::SolarisPotShield(Signal signal) {
    if (signal == Signal::Enter) Report(State::SolarisPotShield, false);
    if (signal == Signal::Execute) subStateMachine.UpdateLogic();
    return true;
}

bool Enemy::SolarisPotShieldBreak(Signal signal) {
    if (signal == Signal::Enter) Report(State::SolarisPotShieldBreak, false);
    if (signal == Signal::Execute) {
        subStateMachine.UpdateLogic();
        ToIdle();
    }
    return true;
}

/// A boss plays something while its next decision is on its way.
bool Enemy::WaitRelayAIDecide(Signal signal) {
    switch (signal) {
        case Signal::Enter: Report(State::WaitRelayAIDecide, true); return coprocessor->OnEnterMainStatePlayTimeLine();
        case Signal::Execute: return coprocessor->OnExecuteMainStatePlayTimeLine();
        case Signal::Exit:
            coprocessor->OnFinishedMainState(State::PlayTimeLine);
            return coprocessor->OnExitMainStatePlayTimeLine();
    }
    return true;
}

bool Enemy::EscapeOutRange(Signal signal) {
    if (signal == Signal::Enter) {
        const bool result = coprocessor->OnEnterEscapeOutRange();
        shadow->SetEnabled(false);
        BattleSceneManager().RemoveActorUI(::Ostravins::ActorType::Enemy, ActorId());
        isCanTargetLockOn = false;
        SetIsOutRangeEscaped(true);
        SetIsReceiveDestroyCommand(true);
        SetIsAIBlocking(true);
        return result;
    }
    if (signal == Signal::Execute && !coprocessor->OnExecuteEscapeOutRange()) return ExecuteEscape(), false;
    if (signal == Signal::Exit) coprocessor->OnFinishedMainState(State::EscapeOutRange);
    return true;
}
