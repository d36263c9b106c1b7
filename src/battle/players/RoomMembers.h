#pragma once
// What a battle knows of the people in its room, apart from their actors.

#include <algorithm>

#include "battle/scene/BattleDataContainer.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/PartyType.h"
#include "webapi/ProgressRecords.h"

struct PlayerManager_Member {
    using User = BattleDataContainer::User;
    using MedalList = engine::List<Ostravins::WebApi::Container::Medal>;

    std::uint32_t ActorId = 0;
    std::uint32_t ViewerId = 0;  // 0 until the server has told of him
    MedalList Medals;

    const User& UserData() const { return BattleDataContainer::UserOf(ViewerId); }
    std::uint32_t FriendState() const { return static_cast<std::uint32_t>(FriendStateOf(ViewerId)); }
    void SetFriendState(std::uint32_t state) { KeepFriendState(UserData(), state); }

    const BattleDataContainer::Party& Party() const { return BattleDataContainer::PartyOf(ActorId); }
    std::uint16_t PartyId() const { return Party().Id; }  // 0: none
    std::int32_t PartyMemberNum() const { return static_cast<std::int32_t>(Party().Members.size()); }
    bool IsLeader() const { return PartyPlayerIndex() == 1; }
    std::int32_t PartyPlayerIndex() const {  // from 1; 0 for who goes alone
        const auto& members = Party().Members;
        const auto at = std::ranges::find(members, ActorId);
        return at == members.end() ? 0 : static_cast<std::int32_t>(at - members.begin()) + 1;
    }
    bool IsWith(const PlayerManager_Member& other) const { return PartyId() != 0 && PartyId() == other.PartyId(); }
    /// Whom he brings along, with himself.
    std::int32_t PartySize() const { return std::max(PartyMemberNum(), 1); }
};

/// A member of a battle in the open world, or the local user.
struct PlayerManager_UserInfo : PlayerManager_Member {
    using Jobs = engine::List<Ostravins::WebApi::Container::UserJob>;

    Jobs UserJobs;
    Ostravins::PartyPlayStyle PlayStyle = Ostravins::PartyPlayStyle::Default;

    void Set(const User& userData, const Jobs& userJobs, const MedalList& medals, std::uint32_t actorId) {
        BattleDataContainer::SetUser(userData);
        ViewerId = userData.uID, UserJobs = userJobs, Medals = medals, ActorId = actorId;
    }
};

/// A place in a quest's party; free while it has no actor.
struct PlayerManager_QuestUserData : PlayerManager_Member {
    std::int32_t Index = -1;  // 0 to 3, -1 until the room has told it
};
