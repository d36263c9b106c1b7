#include "battle/players/PlayerAIBase.h"

#include "battle/players/Player.h"
#include "engine/Unbuilt.h"

PlayerAIBase::PlayerAIBase(::Player& player) : player(&player) {}

void Player_PlayerManualAI::UpdateLogic() { engine::Unbuilt(); }
void Player_PlayerManualAI::ChangeLockonTarget() { engine::Unbuilt(); }
bool Player_PlayerManualAI::IsAcceptMove() const {
    engine::Unbuilt();
    return false;
}
bool Player_PlayerManualAI::IsAcceptAttack() const {
    engine::Unbuilt();
    return false;
}
bool Player_PlayerManualAI::IsAcceptAvoid() const {
    engine::Unbuilt();
    return false;
}
