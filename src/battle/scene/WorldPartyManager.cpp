#include "battle/scene/WorldPartyManager.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"

WorldPartyManager::WorldPartyManager(BattleSceneManager& bsm) : bsm(&bsm) {}
void WorldPartyManager::ReceivePartyOrder(const ActionCommandData&) { engine::Unbuilt(); }
void WorldPartyManager::ReceivePartyInvite(std::uint32_t, std::uint16_t) { engine::Unbuilt(); }
void WorldPartyManager::ReceivePartyRefuse(std::uint32_t) { engine::Unbuilt(); }
void WorldPartyManager::OpenPartyInviteMessage(std::uint32_t, std::uint16_t) { engine::Unbuilt(); }
void WorldPartyManager::OpenPartyInstaceWindow(std::uint32_t, std::uint16_t) { engine::Unbuilt(); }
void WorldPartyManager::OpenInvitePlayerNotExistMessage() { engine::Unbuilt(); }
void WorldPartyManager::JoinParty(std::uint32_t, std::uint16_t) { engine::Unbuilt(); }
void WorldPartyManager::SendJoinPartyCommand(std::uint32_t, std::uint16_t) { engine::Unbuilt(); }
void WorldPartyManager::RefusePartyInvite(std::uint32_t, std::uint16_t) { engine::Unbuilt(); }
void WorldPartyManager::RefuseAllPartyInviteDatas() { engine::Unbuilt(); }
void WorldPartyManager::CheckInviteQueue() { engine::Unbuilt(); }
void WorldPartyManager::UpdatePartySetting(const ActionCommandData&) { engine::Unbuilt(); }
void WorldPartyManager::UpdatePartyCondition(const ActionCommandData&) { engine::Unbuilt(); }
void WorldPartyManager::LeaveParty(bool) { engine::Unbuilt(); }
void WorldPartyManager::InvitePlayerToParty(const UserInfo&, std::uint16_t) { engine::Unbuilt(); }
bool WorldPartyManager::CheckPartyInvitable(std::uint32_t) const {
    engine::Unbuilt();
    return false;
}
void WorldPartyManager::OnLeavePlayer(std::uint32_t) { engine::Unbuilt(); }
std::vector<const WorldPartyManager::UserInfo*> WorldPartyManager::GetPartyMemberInfo(const UserInfo&) const {
    engine::Unbuilt();
    return {};
}
