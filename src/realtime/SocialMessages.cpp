#include "realtime/SocialMessages.h"

#include "realtime/ElementBody.h"

namespace Ostravins {

ELEMENT_BODY(BattleChatSocketType, BattleChat, wire(ActorNr); wire.UserText(Message);
             wire(StampId, TargetType, Time, OwnMessageId))
ELEMENT_BODY(BattleCampaignSocketType, BattleCampaign, wire(ActorNr, State, CampaignId))
ELEMENT_BODY(UpdatePartySettingSocketType, UpdatePartySetting, wire(ActorNr, PlayStyle))
ELEMENT_BODY(UpdatePartyConditionSocketType, UpdatePartyCondition,
             wire(ActorNr, UpdateFactor, PartyId, LeaderActorId, PlayerNum);
             wire.Array(PlayerNum, PlayerIds))
ELEMENT_BODY(WorldPartyOrderSocketType, WorldPartyOrder, wire(ActorNr, OrderType, TargetActorId, PartyId))
ELEMENT_BODY(WorldGetAllPartyInfosSocketType, WorldGetAllPartyInfos, wire(ActorNr, PartyNum);
             wire.Array(PartyNum, PartyIds); wire.Array(PartyNum, PartyMemberNums);
             wire.Rows(PartyNum, PartyMemberNums, PartyMemberIds))
ELEMENT_BODY(WorldPlayerSearchSocketType, WorldPlayerSearch, wire(ActorNr, TargetActorId, CommandType))
ELEMENT_BODY(FriendRankUpSocketType, FriendRankUp, wire(ActorNr, TargetActorId, Point))
ELEMENT_BODY(DailyMissionClearSocketType, DailyMissionClear, wire(ActorNr, MissionId))
ELEMENT_BODY(FriendActionSocketType, FriendAction, wire(ActorNr, ActionType, OwnerActorId, TargetActorId))
ELEMENT_BODY(NoticeEventSocketType, NoticeEvent, wire(ActorNr, EventType, ParamNum); wire.Array(ParamNum, Params))

}  // namespace Ostravins
