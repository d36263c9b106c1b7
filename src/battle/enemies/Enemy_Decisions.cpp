#include "battle/enemies/Enemy.h"

#include "engine/Unbuilt.h"

void Enemy::ReceiveAIRoutine(const ActionCommandData&) { engine::Unbuilt(); }
void Enemy::ReceiveAIRoutineSetPath(const ActionCommandData&) { engine::Unbuilt(); }
void Enemy::ReceiveAIRoutineSpawnEnemy(const ActionCommandData&) { engine::Unbuilt(); }
void Enemy::ReceiveAIRoutineSetMusou(const ActionCommandData&) { engine::Unbuilt(); }
void Enemy::RegisterAICommand(const EnemyAIData&, std::int32_t, bool) { engine::Unbuilt(); }
void Enemy::OnFinishedAction() { engine::Unbuilt(); }
void Enemy::OnWaitNextAIDecide(std::uint8_t) { engine::Unbuilt(); }
void Enemy::SetCurrentMeleeRange(std::int32_t) { engine::Unbuilt(); }

ActorBase* Enemy::GetTargetActor() const {
    engine::Unbuilt();
    return nullptr;
}

void Enemy::SetTargetActor(std::uint32_t, ::Ostravins::ActorType, bool) { engine::Unbuilt(); }
void Enemy::SetTargetActorUwagaki(std::uint32_t, ::Ostravins::ActorType, std::uint32_t) { engine::Unbuilt(); }
void Enemy::ReceiveAreaChange(std::uint8_t, std::uint8_t) { engine::Unbuilt(); }
void Enemy::OnModeChange(const timeline::EnemyModeChange&, std::uint32_t) { engine::Unbuilt(); }
void Enemy::TeleportReady() { engine::Unbuilt(); }
void Enemy::Teleport() { engine::Unbuilt(); }

engine::Vec3 Enemy::GetSummonPosition() {
    engine::Unbuilt();
    return {};
}
