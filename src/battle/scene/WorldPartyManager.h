#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/Ref.h"

class BattleSceneManager;
class BattleUI;
class PlayerManager;
struct ActionCommandData;
struct PlayerManager_UserInfo;
namespace Ostravins {
enum class PartyUpdateFactor : int;
}

/// Parties that players form in the open world. Invitations are answered one at a time; what becomes of a party the
/// room tells.
class WorldPartyManager : public engine::Referable {
public:
    using UserInfo = PlayerManager_UserInfo;

    explicit WorldPartyManager(BattleSceneManager& bsm) : bsm(&bsm) {}
    void ReceivePartyOrder(const ActionCommandData& action);
    void UpdatePartySetting(const ActionCommandData& action);
    void UpdatePartyCondition(const ActionCommandData& action);

    void InvitePlayerToParty(const UserInfo& userInfo, std::uint16_t partyId);
    /// Not while he thinks about it.
    bool CheckPartyInvitable(std::uint32_t actorId) const;
    void LeaveParty(bool isByMyself);
    void OnLeavePlayer(std::uint32_t actorId);
    /// As many places as a party has; empty ones are none. The player of this device comes first.
    std::vector<const UserInfo*> GetPartyMemberInfo(const UserInfo& userInfo) const;

private:
    struct PartyInviteData {
        std::uint32_t actorId = 0;
        std::uint16_t partyId = 0;
    };
    void ReceivePartyInvite(const PartyInviteData& invite);
    /// In the player's own party.
    bool IsCompanion(std::uint32_t actorId) const;
    void OpenPartyInviteMessage(const PartyInviteData& invite);
    void OpenPartyInstaceWindow(const PartyInviteData& invite);
    void JoinParty(const PartyInviteData& invite);
    /// A party of that size, for this player and whom he brings along.
    bool HasNoPlace(std::int32_t partySize) const;
    void RefusePartyInvite(const PartyInviteData& invite);
    void RefuseAllPartyInviteDatas();
    void CheckInviteQueue();
    void OpenInvitePlayerNotExistMessage();
    /// A text that the player confirms before the next invitation.
    void Tell(const std::string& text);
    /// What has come of something while the player does something else.
    void Report(const std::string& text);
    void ReceivePartyRefuse(std::uint32_t actorId);

    void OnOwnParty(Ostravins::PartyUpdateFactor factor);
    /// `isMine`: out of the player's own party.
    void Leave(const UserInfo& info, bool isMine);
    void ShowPlate(const UserInfo& info);
    void Announce(const char* text, const std::string& name);
    ::PlayerManager& Players() const;
    ::BattleUI& UI() const;

    engine::Ref<BattleSceneManager> bsm;
    bool isPartyInviteResponseFlow = false;
    std::deque<PartyInviteData> partyInviteDatas;
    std::string inviterName;
    std::uint32_t acceptedActorId = 0;               // whom the player joins, until the room tells of it
    std::vector<std::uint32_t> SendPartyInviteList;  // who have not answered
};
