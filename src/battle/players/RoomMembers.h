#pragma once
// What a battle knows of the people in its room, apart from their actors.

#include "gameplay_common/Friendship.h"
#include "gameplay_common/PartyType.h"
#include "webapi/ProgressRecords.h"
#include "webapi/SocialRecords.h"

/// A member of a battle in the open world, or the local user.
struct PlayerManager_UserInfo {
    using UserDataRecord = Ostravins::WebApi::Container::UserData;
    using Jobs = engine::List<Ostravins::WebApi::Container::UserJob>;
    using MedalList = engine::List<Ostravins::WebApi::Container::Medal>;

    bool IsActive = false;  // the server has told all of it
    UserDataRecord UserData;
    Jobs UserJobs;
    MedalList Medals;
    std::uint32_t ActorId = 0;
    std::uint16_t PartyId = 0;  // 0: none
    std::uint8_t PartyMemberNum = 0;
    bool IsLeader = false;
    std::int32_t PartyPlayerIndex = 0;
    Ostravins::PartyPlayStyle PlayStyle = Ostravins::PartyPlayStyle::Default;

    void Set(const UserDataRecord& userData, const Jobs& userJobs, const MedalList& medals, std::uint32_t actorId) {
        UserData = userData, UserJobs = userJobs, Medals = medals, ActorId = actorId, IsActive = true;
    }
    void Set(const UserDataRecord& userData, const Jobs& userJobs, const MedalList& medals, std::uint32_t actorId,
             std::uint32_t level, Ostravins::PartyPlayStyle playStyle) {
        const std::uint32_t newest = isLevelUpdated ? UserData.jLV : level;
        Set(userData, userJobs, medals, actorId);
        UserData.jLV = newest, PlayStyle = playStyle;
    }
    void UpdateUserData(const UserDataRecord& userData) { UserData = userData; }
    void SetLevel(std::uint32_t level) { UserData.jLV = level, isLevelUpdated = isLevelUpdated || !IsActive; }
    void SetBattlePower(std::uint32_t battlePower) { UserData.score = battlePower; }
    void JoinParty(std::uint16_t partyId, std::uint8_t memberNum, bool isLeader, std::int32_t partyPlayerIndex) {
        PartyId = partyId, PartyMemberNum = memberNum, IsLeader = isLeader, PartyPlayerIndex = partyPlayerIndex;
    }
    void LeaveParty() { JoinParty(0, 0, false, 0); }
    std::int32_t PartySize() const { return PartyId == 0 ? 1 : PartyMemberNum; }
    std::uint32_t FriendState() const { return static_cast<std::uint32_t>(FriendStateOf(UserData.uID)); }
    void SetFriendState(std::uint32_t state) { KeepFriendState(UserData, state); }
    std::uint32_t FriendPoint() const { return UserData.fPoint; }
    void SetFriendPoint(std::uint32_t point) { UserData.fPoint = point; }

private:
    bool isLevelUpdated = false;  // a level-up came before the rest did
};

/// A place in a quest's party.
struct PlayerManager_QuestUserData {
    std::uint32_t ActorId = 0;  // 0: free
    std::int32_t Index = -1;    // 0 to 3, -1 until the room has told it
    Ostravins::WebApi::Container::UserData UserData;
    PlayerManager_UserInfo::MedalList Medals;

    void SetLevel(std::uint32_t level) { UserData.jLV = level; }
    void SetBattlePower(std::uint32_t battlePower) { UserData.score = battlePower; }
    std::uint32_t FriendState() const { return static_cast<std::uint32_t>(FriendStateOf(UserData.uID)); }
    void SetFriendState(std::uint32_t state) { KeepFriendState(UserData, state); }
    std::uint32_t FriendPoint() const { return UserData.fPoint; }
    void SetFriendPoint(std::uint32_t point) { UserData.fPoint = point; }
};
