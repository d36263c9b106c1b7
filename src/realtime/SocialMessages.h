#pragma once
// What players say and arrange in a battle, and what the room announces.

#include <string>

#include "engine/List.h"
#include "gameplay_common/ChatTargetType.h"
#include "gameplay_common/PartyType.h"
#include "realtime/ElementSocketType.h"

enum class CampaignState : int { Start, End };
enum class NoticeEventType : int { AppearSpcialEnemy };

namespace Ostravins {

enum class BattleFriendActionType : int { Request, Accept, Refuse, None };

struct BattleChatSocketType final : ElementSocketType {
    ELEMENT(BattleChatSocketType)
    std::string Message;
    std::uint32_t StampId = 0;
    ChatTargetType TargetType{};
    std::int64_t Time = 0;  // a date in ticks
    std::uint32_t OwnMessageId = 0;
};

struct BattleCampaignSocketType final : ElementSocketType {
    ELEMENT(BattleCampaignSocketType)
    CampaignState State{};
    std::uint32_t CampaignId = 0;
};

struct UpdatePartySettingSocketType final : ElementSocketType {
    ELEMENT(UpdatePartySettingSocketType)
    PartyPlayStyle PlayStyle{};
};

struct UpdatePartyConditionSocketType final : ElementSocketType {
    ELEMENT(UpdatePartyConditionSocketType)
    PartyUpdateFactor UpdateFactor{};
    std::uint16_t PartyId = 0;
    std::uint32_t LeaderActorId = 0;
    std::uint8_t PlayerNum = 0;
    engine::List<std::uint32_t> PlayerIds{engine::Absent};
};

struct WorldPartyOrderSocketType final : ElementSocketType {
    ELEMENT(WorldPartyOrderSocketType)
    PartyOrderType OrderType{};
    std::uint32_t TargetActorId = 0;
    std::uint16_t PartyId = 0;
};

struct WorldGetAllPartyInfosSocketType final : ElementSocketType {
    ELEMENT(WorldGetAllPartyInfosSocketType)
    std::uint8_t PartyNum = 0;
    engine::List<std::uint16_t> PartyIds{engine::Absent};
    engine::List<std::uint8_t> PartyMemberNums{engine::Absent};
    engine::List<engine::List<std::uint32_t>> PartyMemberIds{engine::Absent};
};

struct WorldPlayerSearchSocketType final : ElementSocketType {
    ELEMENT(WorldPlayerSearchSocketType)
    std::uint32_t TargetActorId = 0;
    PlayerSearchCommandType CommandType{};
};

struct FriendRankUpSocketType final : ElementSocketType {
    ELEMENT(FriendRankUpSocketType)
    std::uint32_t TargetActorId = 0;
    std::uint16_t Point = 0;
};

struct DailyMissionClearSocketType final : ElementSocketType {
    ELEMENT(DailyMissionClearSocketType)
    std::uint32_t MissionId = 0;
};

struct FriendActionSocketType final : ElementSocketType {
    ELEMENT(FriendActionSocketType)
    BattleFriendActionType ActionType{};
    std::uint32_t OwnerActorId = 0;
    std::uint32_t TargetActorId = 0;
};

struct NoticeEventSocketType final : ElementSocketType {
    ELEMENT(NoticeEventSocketType)
    NoticeEventType EventType{};
    std::uint8_t ParamNum = 0;
    engine::List<std::int32_t> Params{engine::Absent};
};

}  // namespace Ostravins
