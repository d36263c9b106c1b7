#pragma once

#include <array>
#include <deque>
#include <vector>

#include "engine/Ref.h"

class BattleSceneManager;
struct ActionCommandData;
struct PlayerManager_UserInfo;

/// Parties that players form in the open world. Invitations are answered one at a time.
class WorldPartyManager : public engine::Referable {
public:
    using UserInfo = PlayerManager_UserInfo;
    struct PartyInviteData {
        std::uint32_t actorId = 0;
        std::uint16_t partyId = 0;
    };

    explicit WorldPartyManager(BattleSceneManager& bsm);

    void ReceivePartyOrder(const ActionCommandData& action);
    void ReceivePartyInvite(std::uint32_t actorId, std::uint16_t partyId);
    void ReceivePartyRefuse(std::uint32_t actorId);
    void OpenPartyInviteMessage(std::uint32_t actorId, std::uint16_t partyId);
    void OpenPartyInstaceWindow(std::uint32_t actorId, std::uint16_t partyId);
    void OpenInvitePlayerNotExistMessage();
    void JoinParty(std::uint32_t actorId, std::uint16_t partyId);
    void SendJoinPartyCommand(std::uint32_t actorId, std::uint16_t partyId);
    void RefusePartyInvite(std::uint32_t actorId, std::uint16_t partyId);
    void RefuseAllPartyInviteDatas();
    void CheckInviteQueue();
    void UpdatePartySetting(const ActionCommandData& action);
    void UpdatePartyCondition(const ActionCommandData& action);
    void LeaveParty(bool isByMyself);
    void InvitePlayerToParty(const UserInfo& userInfo, std::uint16_t partyId);
    bool CheckPartyInvitable(std::uint32_t actorId) const;
    void OnLeavePlayer(std::uint32_t actorId);
    /// As many places as a party has; empty ones are none. The player of this device comes first.
    std::vector<const UserInfo*> GetPartyMemberInfo(const UserInfo& userInfo) const;
    std::vector<std::uint32_t>& SendPartyInviteList() { return sendPartyInviteList; }

private:
    engine::Ref<BattleSceneManager> bsm;
    bool isPartyInviteResponseFlow = false;
    std::array<std::uint32_t, 4> partyMemberActorIds{};
    std::deque<PartyInviteData> partyInviteDatas;
    std::vector<std::uint32_t> sendPartyInviteList;  // invited, and have not answered
};
