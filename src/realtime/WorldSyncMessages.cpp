#include "realtime/WorldSyncMessages.h"

#include "realtime/ElementBody.h"

namespace Ostravins {

WorldSyncActorSocketTypeBase::WorldSyncActorSocketTypeBase(SocketConstants::Kind kind)
    : ElementSocketType(kind), StAilmentIds(StAilmentTargetMax), StAilmentStartTimes(StAilmentTargetMax) {}

ELEMENT_HEAD(WorldSyncActorSocketTypeBase,
             wire(ActorNr, ClientRoomFrame, ActorId, CurrentHp, Position, BuffTypeCheckNum);
             wire.Array(BuffTypeCheckNum, BuffChecks); wire.Array(BuffTypeCheckNum, BuffStatus);
             wire.Array(StAilmentTargetMax, StAilmentIds); wire.Array(StAilmentTargetMax, StAilmentStartTimes);
             wire(PoisonValue))

WorldSyncPlayerSocketType::WorldSyncPlayerSocketType()
    : WorldSyncActorSocketTypeBase(SocketConstants::Kind::WorldSyncPlayer) {}
ELEMENT_FIELDS(
    WorldSyncPlayerSocketType, wire.Base<WorldSyncActorSocketTypeBase>(*this); wire(ViewerId, IsSetAvatar);
    if (IsSetAvatar) {
        wire.UserText(UserName);
        wire(JobId, JobLevel, GenderId, LeftHand, RightHand, WeaponAwakeLevel, Head, Body, IsIntermediate, AreaId,
             subwaponHp);
        wire.Array(3, subwaponCount);
        wire(AutoHealNextFrame, AutoHealCurAmount, AutoHealInBase, IsHacsEnable, PartyMemberId);
    })

WorldSyncEnemySocketType::WorldSyncEnemySocketType()
    : WorldSyncActorSocketTypeBase(SocketConstants::Kind::WorldSyncEnemy) {}
ELEMENT_FIELDS(WorldSyncEnemySocketType, wire.Base<WorldSyncActorSocketTypeBase>(*this); wire(IsActive))

ELEMENT_BODY(WorldCheckSyncPlayersSocketType, WorldCheckSyncPlayers, wire(SyncPlayerNum);
             wire.Array(SyncPlayerNum, SyncPlayerIds))
ELEMENT_BODY(WorldRequestSyncActorSocketType, WorldRequestSyncActor, wire(ActorNr, ClientRoomFrame, ActorId))
ELEMENT_BODY(WorldDesyncActorSocketType, WorldDesyncActor, wire(ActorNr, ActorNum); wire.Array(ActorNum, ActorIds))
ELEMENT_BODY(WorldGetAllEnemiesInAreaSocketType, WorldGetAllEnemiesInArea, wire(ActorNr, AreaId, EnemyNum);
             wire.Array(EnemyNum, EnemyIds); wire.Array(EnemyNum, EnemyMasterIds); wire.Array(EnemyNum, EnemyLevels);
             wire.Array(EnemyNum, EnemyPositions); wire.Array(EnemyNum, EnemyIsBoss);
             wire.Array(EnemyNum, EnemyLastActId))
ELEMENT_BODY(WorldGetAllPlayerIdsSocketType, WorldGetAllPlayerIds, wire(PlayerNum); wire.Array(PlayerNum, PlayerIds);
             wire.Array(PlayerNum, ViewerIds); wire.Array(PlayerNum, Levels); wire.Array(PlayerNum, PlayStlyles))

}  // namespace Ostravins
