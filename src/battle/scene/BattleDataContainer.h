#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "gameplay_common/BattleType.h"
#include "webapi/ResultRecords.h"
#include "webapi/SocialRecords.h"

/// Limits that the room sends when a battle starts: how much of it is synchronised. World distances are used squared.
struct BattleSyncSettings {
    std::int32_t PlayerSyncNum = 0, EnemySyncNum = 0, BossSyncNum = 0, BuildingSyncNum = 0, SMonsterSyncNum = 0,
                 GateOstravinSyncNum = 0;
    std::int32_t WorldEnemySyncDistanceIn = 0, WorldEnemySyncDistanceOut = 0, WorldEnemyDesyncDistance = 0;
};

/// Where the scenes around a battle and the battle itself leave information for each other.
class BattleDataContainer {
public:
    using BattleType = Ostravins::BattleType;
    using User = Ostravins::WebApi::Container::UserData;
    struct PartyMemberData {
        std::uint32_t ViewerId = 0;
        std::int32_t StartTime = 0;  // what was left of the quest when the member was recorded, in seconds
        const User& UserData() const { return UserOf(ViewerId); }
    };
    /// Players who go together in the open world.
    struct Party {
        std::uint16_t Id = 0;
        std::vector<std::uint32_t> Members;  // by actor; the first one leads
    };
    static constexpr std::size_t DataArrayLength = 4;

    static inline std::uint32_t QuestId = 101, QuestRoomNumber = 101, WorldRoomNumber = 0;
    static inline std::int64_t ClearTime = 1000;
    static inline bool IsClear = false, IsRetire = false, IsBackHome = false;
    static inline BattleType battleType = BattleType::Quest;
    static inline bool IsIntermediatePlayer = false, IsWorldRecovery = false, IsEndByRelayError = false;
    static inline std::vector<std::int64_t> WorldMapWayData = std::vector<std::int64_t>(DataArrayLength);
    static inline std::uint32_t MyStartTime = 0, MySlotId = 0;
    static inline bool IsCheckUnfinishBattle = true;
    static inline BattleType UnfinishBattleType = BattleType::Quest;
    static inline Ostravins::WebApi::Container::QuestBody UnfinishQuest;
    static inline Ostravins::WebApi::Container::WorldBody UnfinishWorld;
    static inline ::BattleSyncSettings BattleSyncSettings;
    // What a raid has brought: no answer of the game server tells it.
    static inline std::vector<Ostravins::WebApi::Container::ResultRewardItem> RaidRewards;
    static inline std::uint32_t RaidGold = 0;

    static bool IsWorldMode() { return battleType == BattleType::World; }
    /// The party and the sync settings stay.
    static void Reset();

    /// All that is known of somebody in this battle, for the pages after it, too. Who tells of him keeps his number.
    static User& UserOf(std::uint32_t viewerId) { return users[viewerId]; }
    static void SetUser(const User& user) { users[user.uID] = user; }

    /// An empty one for who goes alone.
    static const Party& PartyOf(std::uint32_t actorId);
    /// Whoever was in another one leaves it; with 0 they go alone. Answers who was in it before.
    static std::vector<std::uint32_t> SetParty(std::uint16_t id, const std::vector<std::uint32_t>& members);

    static void ResetPartyMemberDatas() { partyMemberDatas.clear(), users.clear(), parties.clear(); }
    static void SetPartyMember(std::int32_t joinTime, const User& userData);
    static void UpdatePartyMemberLevel(std::uint32_t uID, std::uint32_t level, std::uint32_t battlePower);
    static const std::vector<PartyMemberData>& GetPartyMembers() { return partyMemberDatas; }

private:
    static inline std::map<std::uint32_t, User> users;
    static inline std::vector<PartyMemberData> partyMemberDatas;
    static inline std::vector<Party> parties;
};
