#include "realtime/BattleFlowMessages.h"

#include "gameplay_common/OstravinsSharedUtil.h"
#include "realtime/ElementBody.h"

namespace Ostravins {

namespace {
constexpr std::size_t MappingDataLength = 4;  // words of the explored map; both sides know it
}

ELEMENT_BODY(PlayerJoinBattleElementSocketType, PlayerJoinBattle, wire(ActorNr, ClientRoomFrame, ViewerId))
ELEMENT_BODY(GameResultElementSocketType, GameResult, wire(ClientRoomFrame, Result, FinalTargetId, FinalAttackerId))
ELEMENT_BODY(ActorAreaChangeElementSocketType, ActorAreaChange,
             wire(ActorNr, ClientRoomFrame, ChangeActorId, AreaId, PointId, IsRespawnPoint))
ELEMENT_BODY(AreaOwenerChangeElementSocketType, AreaOwenerChange, wire(AreaId, PrevOwenerId, NextOwenerId))
ELEMENT_BODY(ActorHealAtHomeElementSocketType, ActorHealAtHome, wire(ActorNr))
ELEMENT_BODY(ActorLevelUpSocketType, ActorLevelUp, wire(ActorNr, DeltaLevel, BattlePower))
ELEMENT_BODY(ActorBattleFinishSocketType, ActorBattleFinish, wire(ActorNr, Type))
ELEMENT_BODY(ActorReviveSocketType, ActorRevive, wire(ActorNr, IsUseCrystal))
ELEMENT_BODY(ActorContinueSocketType, ActorContinue, wire(ActorNr, IsContinue))
ELEMENT_BODY(RecoverPlayerSocketType, RecoverPlayer, wire(ActorNr, Hp, DeltaLevel, Exp, BattlePower, FoodId, Position);
             wire.Array(MappingDataLength, MappingData);
             wire.Array(OstravinsSharedUtil::WorldDailyMissionNum, DailyMissionIds);
             wire.Array(OstravinsSharedUtil::WorldDailyMissionNum, DailyMissionProgress); wire(TreasureBoxPointNum);
             wire.Array(TreasureBoxPointNum, TreasureBoxPointIds); wire(UsedPortableNum);
             wire.Array(UsedPortableNum, UsedPortableIds); wire.Array(UsedPortableNum, UsedPortableAmounts);
             wire(UsedSpItemNum); wire.Array(UsedSpItemNum, UsedSpItemIds);
             wire.Array(UsedSpItemNum, UsedSpItemAmounts))
ELEMENT_BODY(KickPlayerSocketType, KickPlayer, wire(ActorNr, TargetViewerId))
ELEMENT_BODY(MappingDataUpdateSocketType, MappingDataUpdate, wire(ActorNr); wire.Array(MappingDataLength, MappingData))

}  // namespace Ostravins
