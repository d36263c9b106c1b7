#include "battle/enemies/Enemy.h"

#include "engine/Unbuilt.h"

// In the order of the states, to Faint in the first line.
const std::array<bool, 28> Enemy::StateInterruptibleAIs{
    true,  true,  false, false, true,  false, false, false, false, false, false,  //
    false, false, false, false, false, false, false, true,  true,  false, false,  //
    false, false, false, true,  true,  false};
const std::array<std::uint8_t, 28> Enemy::StatePrioritys{255, 0,   0,   1, 0,   254, 253, 1, 1, 2, 3,  //
                                                         4,   253, 254, 3, 250, 3,   6,   0, 0, 0, 0,  //
                                                         255, 0,   0,   0, 254, 255};

bool Enemy::SetNextState(State, bool) {
    engine::Unbuilt();
    return false;
}

void Enemy::TransitionState(State) { engine::Unbuilt(); }
void Enemy::TransitionSubState(std::uint32_t, Quon::BattleFSM::State) { engine::Unbuilt(); }
void Enemy::ResetSubState() { engine::Unbuilt(); }
void Enemy::ToIdle() { engine::Unbuilt(); }
void Enemy::ToWaitAIProcess() { engine::Unbuilt(); }
void Enemy::ToIdleForPreview() { engine::Unbuilt(); }
void Enemy::DeadEvent() { engine::Unbuilt(); }

bool Enemy::MainStateIdle(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateDemo(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateAction(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateMove(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateAreaEnter(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateAreaExit(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateAttack(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateDamaged(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateDowned(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateDead(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateDestroy(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateDestroyWait(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateWaitAIProcess(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateHidden(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateEscape(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStatePlayTimeLine(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::MainStateClear(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::SolarisPotShield(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::SolarisPotShieldBreak(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::WaitRelayAIDecide(Signal) {
    engine::Unbuilt();
    return false;
}

bool Enemy::EscapeOutRange(Signal) {
    engine::Unbuilt();
    return false;
}
