#include "battle/players/Player.h"

#include "engine/Unbuilt.h"

void Player::ReadyBuilding(std::uint32_t, std::uint32_t, std::uint32_t, std::uint32_t) { engine::Unbuilt(); }
void Player::CheckPutonBuilding() { engine::Unbuilt(); }
void Player::BuildingByInput() { engine::Unbuilt(); }
void Player::Building() { engine::Unbuilt(); }
void Player::CancelReadyBuilding(bool) { engine::Unbuilt(); }
void Player::ReceivedDamage(DamageCommand) { engine::Unbuilt(); }
void Player::Wince(bool) { engine::Unbuilt(); }
void Player::KnockBack(Vec3, float, float, bool, bool) { engine::Unbuilt(); }
void Player::Blow(Vec3, float, float, int, bool) { engine::Unbuilt(); }
void Player::MonsterSpecialAttackBlow(Vec3, float, float, bool) { engine::Unbuilt(); }
void Player::Faint() { engine::Unbuilt(); }
void Player::FaintByRetire() { engine::Unbuilt(); }
void Player::Paralysis() { engine::Unbuilt(); }
void Player::Held() { engine::Unbuilt(); }
void Player::RiseStAilment(command::StAilmentCommand&) { engine::Unbuilt(); }
void Player::ReceiveDestroyCommand(std::uint8_t) { engine::Unbuilt(); }
void Player::ResetCurrentAction() { engine::Unbuilt(); }
void Player::ChangeAfterDamageState() { engine::Unbuilt(); }
void Player::Dead() { engine::Unbuilt(); }
void Player::GoHome() { engine::Unbuilt(); }
void Player::ToRevive(bool) { engine::Unbuilt(); }
void Player::ExecuteRevive(bool) { engine::Unbuilt(); }
void Player::ReviveAtHome() { engine::Unbuilt(); }
void Player::QuestContinue(LocalTime) { engine::Unbuilt(); }
void Player::OnRevive() { engine::Unbuilt(); }
void Player::ReviveUpdateParameter(bool, LocalTime, bool) { engine::Unbuilt(); }
void Player::StartInvincibleEffect() { engine::Unbuilt(); }
void Player::EndInvincibleEffect() { engine::Unbuilt(); }
void Player::StartContinueWait() { engine::Unbuilt(); }
void Player::FinishContinueWait() { engine::Unbuilt(); }
bool Player::ReadyBuildingLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::BuildingLogic(Signal) {
    engine::Unbuilt();
    return false;
}
