#include "battle/players/Player.h"

#include "engine/Unbuilt.h"

void Player::ChangeStateByCommand(const ActionCommandData&) { engine::Unbuilt(); }
void Player::AddMoveCommand(const ActionCommandData&) { engine::Unbuilt(); }
void Player::FlushCommand() { engine::Unbuilt(); }
void Player::ResetMoveCommand() { engine::Unbuilt(); }
void Player::ToIdle() { engine::Unbuilt(); }
void Player::GeneralWait() { engine::Unbuilt(); }
void Player::ResetAttack() { engine::Unbuilt(); }
void Player::FinishAttack() { engine::Unbuilt(); }
void Player::FinishSkill() { engine::Unbuilt(); }
void Player::FinishUseItem() { engine::Unbuilt(); }
bool Player::IsCanActState() const {
    engine::Unbuilt();
    return false;
}
bool Player::CanTarget() const {
    engine::Unbuilt();
    return false;
}
bool Player::CanGiveDamageState() const {
    engine::Unbuilt();
    return false;
}
bool Player::IsAcceptUseSkill() const {
    engine::Unbuilt();
    return false;
}
bool Player::IsReadyBuilding() const {
    engine::Unbuilt();
    return false;
}
bool Player::IsActiveTimeLine() const {
    engine::Unbuilt();
    return false;
}
bool Player::IdleLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::GeneralWaitLogic(Signal) {
    engine::Unbuilt();
    return false;
}
