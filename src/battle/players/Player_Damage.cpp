#include "battle/players/Player.h"

#include "engine/Unbuilt.h"

bool Player::DeadLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::WinceLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::KnockBackLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::BlowLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::BlowFinishLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::MonsterSpecialBlowLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::MonsterSpecialAttackBlowFinishLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::FaintLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::ReviveLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::HeldLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::ParalysisLogic(Signal) {
    engine::Unbuilt();
    return false;
}
