#include "battle/players/Player.h"

#include "engine/Unbuilt.h"

void Player::MoveByInput(float, float) { engine::Unbuilt(); }
void Player::AvoidByInput(float, float) { engine::Unbuilt(); }
void Player::AttackByInput(Vec3) { engine::Unbuilt(); }
void Player::CreateMoveData(float, float, std::int32_t) { engine::Unbuilt(); }
void Player::CreateAvoidData() { engine::Unbuilt(); }
void Player::CreateMoveTargetPosition(float, float, std::int32_t, float) { engine::Unbuilt(); }
void Player::CreateMoveDist(Vec3, std::int32_t) { engine::Unbuilt(); }
void Player::Move(Vec3) { engine::Unbuilt(); }
void Player::ChangeDir(float) { engine::Unbuilt(); }
void Player::ChangeDirFromTargetActor(::Ostravins::ActorType, float) { engine::Unbuilt(); }
void Player::SimpleMove(float) { engine::Unbuilt(); }
void Player::LookZOnly() { engine::Unbuilt(); }
void Player::SetAutoTarget() { engine::Unbuilt(); }
bool Player::SetLockOnTarget() {
    engine::Unbuilt();
    return false;
}
void Player::LockOnTarget(Enemy*) { engine::Unbuilt(); }
void Player::ChangeLockonTarget() { engine::Unbuilt(); }
bool Player::ExistAttackTargetActor() const {
    engine::Unbuilt();
    return false;
}
bool Player::SetAttackTargetPosition(Vec3&) const {
    engine::Unbuilt();
    return false;
}
bool Player::IsReachAttackToLockOnTarget() const {
    engine::Unbuilt();
    return false;
}
bool Player::MoveLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::AvoidLogic(Signal) {
    engine::Unbuilt();
    return false;
}
