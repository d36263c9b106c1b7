#include "battle/enemies/Enemy.h"

#include "engine/Unbuilt.h"

bool Enemy::InitialHateStatus() {
    engine::Unbuilt();
    return false;
}

void Enemy::UpdateHateLogic() { engine::Unbuilt(); }
void Enemy::UpdateHate(::Ostravins::ActorType, std::uint32_t, Ostravins::HateFluctuation, float) { engine::Unbuilt(); }
void Enemy::UpdateHateByParameter(::Ostravins::ActorType, std::uint32_t, std::int32_t) { engine::Unbuilt(); }

void Enemy::CalcHateByInitialHate(const ActorBase&, ::Ostravins::ActorType, std::uint32_t, std::int32_t) {
    engine::Unbuilt();
}

void Enemy::CalcHateByAttackToTarget(const ActorBase&, ::Ostravins::ActorType, std::uint32_t, const DamageCommand&) {
    engine::Unbuilt();
}

void Enemy::CalcHateByAttackFromTarget(const ActorBase&, ::Ostravins::ActorType, std::uint32_t, const DamageCommand&,
                                       std::uint32_t) {
    engine::Unbuilt();
}

void Enemy::CalcHateByTargetHealAction(const ActorBase&, ::Ostravins::ActorType, std::uint32_t, const DamageCommand&,
                                       std::uint32_t) {
    engine::Unbuilt();
}

void Enemy::CalcHateFromParameter(const ActorBase&, ::Ostravins::ActorType, std::uint32_t, const DamageCommand&,
                                  std::uint32_t, const HateParameter&) {
    engine::Unbuilt();
}

void Enemy::CalcHateByDebuffFromTarget(const ActorBase*, ::Ostravins::ActorType, std::uint32_t,
                                       const command::BuffCommand&) {
    engine::Unbuilt();
}

void Enemy::CalcHateByStAilmentFromTarget(const ActorBase*, ::Ostravins::ActorType, std::uint32_t,
                                          const command::StAilmentCommand&) {
    engine::Unbuilt();
}

void Enemy::RecordHate(::Ostravins::ActorType, std::uint32_t, Ostravins::HateFluctuation, std::int32_t) {
    engine::Unbuilt();
}

void Enemy::ClearHateRecords() { engine::Unbuilt(); }
