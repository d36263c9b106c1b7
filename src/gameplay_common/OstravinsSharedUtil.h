#pragma once
// Rules that battle, realtime session and town share: ids, room names, areas of the open world.

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "gameplay_common/ActorType.h"
#include "gameplay_common/OstravinsXorShift.h"

class TableContainer;
namespace Quon::BinarySheet {
template <class T>
class Accessor;
}

namespace Ostravins {
enum class BattleType : int;
class EquipParameter;
namespace Master {
struct FriendRank;
struct JobList;
}  // namespace Master

enum class JobRoleType : int { Tank, Attacker, Healer };
}  // namespace Ostravins

class OstravinsSharedUtil {
public:
    static constexpr std::int32_t PlayerPartyMax = 4;
    static constexpr std::int32_t FramePerSecond = 300;
    static constexpr std::int32_t TimeLineFramePerSecond = 60;
    static constexpr std::int32_t TimeLineFpsPerOstravinsFsp = 5;
    static constexpr std::int32_t TempDisconnectedActorDataCacheTime = 10;
    static constexpr std::int32_t PlatformEditor = 0;
    static constexpr std::int32_t PlatformIOS = 1;
    static constexpr std::int32_t PlatfomrAndroid = 2;
    static constexpr std::int32_t EquipSkillMaxNum = 3;
    static constexpr std::int32_t WorldStartSyncPlayerNum = 5;
    static constexpr std::int32_t WorldStartSyncPlayerInterval = 1;
    static constexpr float ItemDetailPanelOpenPressTime = 0.5f;
    static constexpr std::int32_t BuildingBuffMaxNum = 8;
    static constexpr std::int32_t StatusEffectTypeMaxNum = 10;
    static constexpr std::int32_t FoodEffectMaxNum = 8;
    static constexpr float ChatNeighborDistance = 30;
    static constexpr float EnemyCameraShakeLimitDistance = 30;
    static constexpr std::uint32_t WorldDeadWaitTime = 3;
    static constexpr float ChatStreemDurationSlow = 8;
    static constexpr float ChatStreemDurationNormal = 4;
    static constexpr float ChatStreemDurationFast = 2;
    static constexpr float ChatCharSizeSmall = 0.5f;
    static constexpr float ChatCharSizeNormal = 1;
    static constexpr float ChatCharSizeBig = 2;
    static constexpr std::uint32_t OpenLockedTreasureBoxKeyNum = 1;
    static constexpr std::uint32_t QuestTreasureBoxLimitInArea = 2;
    static constexpr float EnemyDropTreasureBoxDelaySec = 0.5f;
    static constexpr std::int32_t WorldDailyMissionNum = 3;
    static constexpr std::int32_t EmptyRoomLiveTime = 30;
    static constexpr std::int32_t WorldKickTime = 180;
    static constexpr std::int32_t KickRetryTime = 3;
    static constexpr std::uint32_t ItemOneFrameMaxNum = 99;
    static constexpr std::uint32_t ItemFlameMax = 250;
    static constexpr std::uint32_t FriendRankMax = 4;
    static constexpr std::int64_t ItemDropBonusTimeLimit = 12000;
    static constexpr float ItemDropBonusValueLimit = 120;
    static constexpr float BattleSkillSelectWindowOpenPressTime = 0.5f;
    static constexpr std::int32_t WorldAreaHarfSize = 125;
    static constexpr std::int32_t WorldAffectAreaHarfNum = 1;
    static constexpr std::int32_t ActorBulletMaxNum = 32;
    static constexpr std::int32_t ActorIdMaxNum = 2048;

    static constexpr const char* roomModeTable[] = {"q", "w", "r"};  // by BattleType
    static constexpr std::uint8_t BuffClearFlag = 1;
    static constexpr std::uint8_t DebuffClearFlag = 2;
    static constexpr std::uint8_t WorldPlayerLimit = 50;
    static constexpr std::int32_t LobbyDisconnectTime = 10;

    /// What became of a buff or an ailment.
    enum class StatusUpdateType : std::uint8_t { Rise, Finish, Miss, Resist };
    enum class FxTrigger : std::uint32_t {
        None, Fire, Water, Earth, Wind, Light, Dark, Stop, Trg08, Trg09, Trg10, Trg11, Trg12, Trg13, Trg14
    };

    // An actor id: its type in the upper five bits, below them its number, in which a player's creations carry their
    // owner from bit 16.
    static constexpr Ostravins::ActorType GetTypeFromActorId(std::uint32_t actorId) {
        return static_cast<Ostravins::ActorType>(actorId >> 27);
    }
    static constexpr std::uint32_t ConvertActorIdToWithoutType(std::uint32_t actorId) { return actorId & 0x07FFFFFF; }
    static constexpr void ConvertActorIdToTypeAndId(std::uint32_t orgId, Ostravins::ActorType& actorType,
                                                    std::uint32_t& actorId) {
        actorType = GetTypeFromActorId(orgId);
        actorId = ConvertActorIdToWithoutType(orgId);
    }
    static constexpr std::uint32_t ConvertActorIdToWithType(std::uint32_t actorId, Ostravins::ActorType type) {
        return actorId | static_cast<std::uint32_t>(type) << 27;
    }
    static constexpr std::uint32_t ConvertActorIdToWithUserActorId(std::uint32_t actorId, std::uint32_t userActorId) {
        return actorId | userActorId << 16;
    }
    static constexpr std::uint32_t ConvertActorIdToWithTypeAndUserActorId(
        std::uint32_t actorId, Ostravins::ActorType actorType, std::uint32_t useActorId) {
        return ConvertActorIdToWithType(ConvertActorIdToWithUserActorId(actorId, useActorId), actorType);
    }
    static constexpr std::uint32_t CreateBulletId(Ostravins::ActorType ownerType, std::int32_t ownerId,
                                                  std::int32_t optionId, std::int32_t bulletNum) {
        return static_cast<std::uint32_t>(ownerId) << 16 | static_cast<std::uint32_t>(ownerType) << 22 |
               static_cast<std::uint32_t>(optionId) << 7 | static_cast<std::uint32_t>(bulletNum);
    }

    // The key of rows that have a group and a level.
    static constexpr std::uint64_t GenerateIdFromGroupAndLevel(std::uint32_t groupId, std::uint32_t level) {
        return static_cast<std::uint64_t>(groupId) << 16 | level;
    }
    static constexpr void GetGroupIdAndLevel(std::uint64_t id, std::uint32_t& groupId, std::uint32_t& level) {
        groupId = static_cast<std::uint32_t>(id >> 16);
        level = id & 0xFF;
    }
    static constexpr std::uint32_t GetGroupIdFromCompositeKey(std::int64_t compositeKey) {
        return static_cast<std::uint32_t>(compositeKey >> 16);
    }
    static constexpr std::uint32_t GetLevelFromCompositeKey(std::int64_t compositeKey) { return compositeKey & 0xFF; }

    /// "S1_q_17" is room 17 of the quests on server S1.
    static std::string MakeRoomName(std::string_view serverName, Ostravins::BattleType battleType,
                                    std::uint32_t roomId);
    /// A part that the name lacks is empty.
    static void GetRoomMode(std::string_view gameID, std::string& serverName, Ostravins::BattleType& battleType,
                            std::string& roomName);
    /// 0 for a name without a number.
    static std::uint32_t GetRoomIdFromRoomName(std::string_view roomName);

    // The open world is cut into 8 by 8 areas, numbered so that near ones have near numbers.
    static std::int32_t BitOneSkip(std::int32_t n);
    static std::int32_t GetMortonNumber(std::int32_t x, std::int32_t y) { return BitOneSkip(x) | BitOneSkip(y) << 1; }
    static std::int32_t GetWorldAreaId(std::int32_t posX, std::int32_t posZ);
    /// A bit for the position's area and each one around it.
    static std::uint64_t GetWorldAffectAreaId(std::int32_t posX, std::int32_t posZ);

    // Awakening levels of both weapons in one byte.
    static constexpr std::uint8_t GenerateWeaonAwakeLevels(std::uint8_t left, std::uint8_t right) {
        return static_cast<std::uint8_t>(left << 4 | right);
    }
    static constexpr std::uint8_t GetLeftWeaponAwakeLevel(std::uint8_t awakeLevel) { return awakeLevel >> 4; }
    static constexpr std::uint8_t GetRightWeaponAwakeLevel(std::uint8_t awakeLevel) { return awakeLevel & 0x0F; }
    static constexpr void SetWeaponAwakeLevels(std::uint8_t awakeLevel, std::uint8_t& left, std::uint8_t& right) {
        left = GetLeftWeaponAwakeLevel(awakeLevel);
        right = GetRightWeaponAwakeLevel(awakeLevel);
    }

    static bool CheckJobRole(const Quon::BinarySheet::Accessor<Ostravins::Master::JobList>& jobAccessor,
                             std::uint32_t jobId, Ostravins::JobRoleType type);
    /// The parameters of a piece of equipment with its upgrade, awakening and composite levels. Filled as far as the
    /// master data go, also when that is not the whole way.
    static bool GetEquipParameter(const TableContainer& container, std::uint32_t id, std::uint32_t eLV,
                                  std::uint32_t syLV, std::uint32_t coLV, Ostravins::EquipParameter& equipParameter);
    static Ostravins::Master::FriendRank GetFriendRankData(const TableContainer& container, std::uint32_t fPoint);
    static std::uint32_t GetFriendRank(const TableContainer& container, std::uint32_t fPoint);
    static std::uint8_t GetFriendRankBonus(const TableContainer& container, std::uint8_t rank);

    // Who survives longer finds more. Seconds.
    static constexpr std::int64_t GetSurvivalTime(std::int64_t second) {
        return second < ItemDropBonusTimeLimit ? second : ItemDropBonusTimeLimit;
    }
    static constexpr bool IsMaxSurvivalTime(std::int64_t second) { return second >= ItemDropBonusTimeLimit; }
    static float GetItemDropBonusRate(std::int64_t second);
    static float GetItemDropBonusDispRate(std::int64_t second);
    static bool IsMaxItemDropBonusRate(float bonusRate) { return bonusRate >= 1.2f; }

    static std::uint32_t GetRandSeed();
    /// The index that a draw by weight hits, -1 without weights.
    static std::int32_t GetRandomIndex(std::span<const std::int32_t> weightList, Ostravins::OstravinsXorShift& random);
    template <class T>
    static std::vector<T> ShuffleList(std::vector<T> list) {
        Ostravins::OstravinsXorShift random(GetRandSeed());
        for (auto n = static_cast<std::int32_t>(list.size()); n > 1; --n)
            std::swap(list[static_cast<std::size_t>(random.RandRange(0, n))], list[static_cast<std::size_t>(n) - 1]);
        return list;
    }
};
