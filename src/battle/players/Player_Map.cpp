#include "battle/players/Player.h"

#include "engine/Unbuilt.h"

void Player::OnTriggerEnter(engine::Collider&) { engine::Unbuilt(); }
void Player::OnTriggerExit(engine::Collider&) { engine::Unbuilt(); }
void Player::AreaChange(std::uint8_t, Vec3) { engine::Unbuilt(); }
bool Player::AreaChangeLogic(Signal) {
    engine::Unbuilt();
    return false;
}
