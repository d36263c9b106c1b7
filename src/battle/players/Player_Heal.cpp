#include "battle/players/Player.h"

#include "engine/Unbuilt.h"

void Player::StartAutoHeal(RoomFrame, std::uint32_t, std::uint32_t, std::int32_t, bool) { engine::Unbuilt(); }
void Player::EndAutoHeal(bool) { engine::Unbuilt(); }
void Player::OnAutoHeal(std::int32_t) { engine::Unbuilt(); }
void Player::StartAutoHealFromCommand(const SpecialStateCommand&) { engine::Unbuilt(); }
void Player::SyncAutoHeal(const Ostravins::WorldSyncPlayerSocketType&) { engine::Unbuilt(); }
void Player::StopAutoHealEffect() { engine::Unbuilt(); }
void Player::WaitAutoHeal() { engine::Unbuilt(); }
