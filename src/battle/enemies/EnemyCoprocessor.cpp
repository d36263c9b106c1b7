#include "battle/enemies/EnemyCoprocessor.h"

#include "battle/enemies/EnemyTimeLinePlayer.h"
#include "engine/Unbuilt.h"

REGISTER_COMPONENT(EnemyBlank)

EnemyCoprocessor::~EnemyCoprocessor() = default;
void EnemyCoprocessor::Setup(Enemy&) { engine::Unbuilt(); }
void EnemyCoprocessor::OnHitAttack(DamageCommand&) { engine::Unbuilt(); }
void EnemyCoprocessor::OnEventWince() { engine::Unbuilt(); }
void EnemyCoprocessor::OnEventBlow(Vec3, float) { engine::Unbuilt(); }
void EnemyCoprocessor::OnEventKnockBack(Vec3, float, bool) { engine::Unbuilt(); }
void EnemyCoprocessor::OnEventHitStop(std::int32_t, std::int32_t) { engine::Unbuilt(); }
void EnemyCoprocessor::OnEventFaint() { engine::Unbuilt(); }
void EnemyCoprocessor::OnEventDown(float) { engine::Unbuilt(); }
void EnemyCoprocessor::OnEventParalysis() { engine::Unbuilt(); }
void EnemyCoprocessor::OnEventDestroy() { engine::Unbuilt(); }
void EnemyCoprocessor::OnEventUpdate() { engine::Unbuilt(); }
void EnemyCoprocessor::OnEventEscape() { engine::Unbuilt(); }
void EnemyCoprocessor::OnEventEscapeFinish() { engine::Unbuilt(); }
void EnemyCoprocessor::OnEventFinishTimeLine() { engine::Unbuilt(); }

std::uint32_t EnemyCoprocessor::OnEventPlayEffect(std::uint32_t) {
    engine::Unbuilt();
    return {};
}

std::uint32_t EnemyCoprocessor::OnEventPlaySound(std::uint32_t) {
    engine::Unbuilt();
    return {};
}

void EnemyCoprocessor::OnFinishedMainState(Enemy::State) { engine::Unbuilt(); }

bool EnemyCoprocessor::OnEnterMainStateIdle() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExecuteMainStateIdle() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnEnterMainStateDemo() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnEnterMainStateMove() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExecuteMainStateMove() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExitMainStateMove() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnEnterMainStateAreaEnter() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExecuteMainStateAreaEnter() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExitMainStateAreaEnter() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnEnterMainStateAreaExit() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExitMainStateAreaExit() {
    engine::Unbuilt();
    return false;
}

void EnemyCoprocessor::ChangeEnableAllCollisions(bool) { engine::Unbuilt(); }
void EnemyCoprocessor::TeleportReady() { engine::Unbuilt(); }
void EnemyCoprocessor::Teleport(std::uint8_t, std::uint8_t) { engine::Unbuilt(); }

bool EnemyCoprocessor::OnEnterMainStateCast() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnEnterMainStateAttack() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExecuteMainStateAttack() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExitMainStateAttack() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnEnterMainStateDamaged() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExecuteMainStateDamaged() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExitMainStateDamaged() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExecuteMainStateDead() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExitMainStateDead() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnSuicide() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnGoOutSide() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnBackFromOutSide(Vec3) {
    engine::Unbuilt();
    return false;
}

void EnemyCoprocessor::PlayTimeLineState(std::uint8_t, bool) { engine::Unbuilt(); }

bool EnemyCoprocessor::OnEnterMainStatePlayTimeLine() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExecuteMainStatePlayTimeLine() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExitMainStatePlayTimeLine() {
    engine::Unbuilt();
    return false;
}

void EnemyCoprocessor::OnReceivedEscapeOutRange() { engine::Unbuilt(); }

bool EnemyCoprocessor::OnEnterEscapeOutRange() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::OnExecuteEscapeOutRange() {
    engine::Unbuilt();
    return false;
}

bool EnemyCoprocessor::IsHitAttack(std::uint32_t) const {
    engine::Unbuilt();
    return false;
}

void EnemyCoprocessor::CommonEnterMoveAttack(std::int32_t, ActorBase*) { engine::Unbuilt(); }
void EnemyCoprocessor::CommonEnterStandAttack(std::int32_t, ActorBase*) { engine::Unbuilt(); }
void EnemyCoprocessor::TryStartMeleeAttack(std::int32_t) { engine::Unbuilt(); }
void EnemyCoprocessor::TryStartMeleeSimpleAttack(std::int32_t) { engine::Unbuilt(); }

bool EnemyCoprocessor::ProcSubStateAttackStandard(Signal) {
    engine::Unbuilt();
    return false;
}

void EnemyCoprocessor::SetDeadAnimationFinishState() { engine::Unbuilt(); }
