#pragma once
// What a battle knows of the people in its room, apart from their actors.

#include "battle/scene/BattleDataContainer.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/PartyType.h"
#include "webapi/ProgressRecords.h"

/// A member of a battle in the open world, or the local user.
struct PlayerManager_UserInfo {
    using UserDataRecord = BattleDataContainer::User;
    using Jobs = engine::List<Ostravins::WebApi::Container::UserJob>;
    using MedalList = engine::List<Ostravins::WebApi::Container::Medal>;

    std::uint32_t ViewerId = 0;  // 0 until the server has told of him
    Jobs UserJobs;
    MedalList Medals;
    std::uint32_t ActorId = 0;
    std::uint16_t PartyId = 0;  // 0: none
    std::uint8_t PartyMemberNum = 0;
    bool IsLeader = false;
    std::int32_t PartyPlayerIndex = 0;
    Ostravins::PartyPlayStyle PlayStyle = Ostravins::PartyPlayStyle::Default;

    const UserDataRecord& UserData() const { return BattleDataContainer::UserOf(ViewerId); }
    void Set(const UserDataRecord& userData, const Jobs& userJobs, const MedalList& medals, std::uint32_t actorId) {
        BattleDataContainer::SetUser(userData);
        ViewerId = userData.uID, UserJobs = userJobs, Medals = medals, ActorId = actorId;
    }
    void JoinParty(std::uint16_t partyId, std::uint8_t memberNum, bool isLeader, std::int32_t partyPlayerIndex) {
        PartyId = partyId, PartyMemberNum = memberNum, IsLeader = isLeader, PartyPlayerIndex = partyPlayerIndex;
    }
    void LeaveParty() { JoinParty(0, 0, false, 0); }
    std::int32_t PartySize() const { return PartyId == 0 ? 1 : PartyMemberNum; }
    std::uint32_t FriendState() const { return static_cast<std::uint32_t>(FriendStateOf(ViewerId)); }
    void SetFriendState(std::uint32_t state) { KeepFriendState(UserData(), state); }
};

/// A place in a quest's party.
struct PlayerManager_QuestUserData {
    std::uint32_t ActorId = 0;  // 0: free
    std::int32_t Index = -1;    // 0 to 3, -1 until the room has told it
    std::uint32_t ViewerId = 0;
    PlayerManager_UserInfo::MedalList Medals;

    const BattleDataContainer::User& UserData() const { return BattleDataContainer::UserOf(ViewerId); }
    std::uint32_t FriendState() const { return static_cast<std::uint32_t>(FriendStateOf(ViewerId)); }
    void SetFriendState(std::uint32_t state) { KeepFriendState(UserData(), state); }
};
