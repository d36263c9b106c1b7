#include "realtime/SpawnMessages.h"

#include "engine/Strings.h"
#include "realtime/ElementBody.h"

namespace Ostravins {

ELEMENT_HEAD(SpawnActorBase, wire(ActorNr, ClientRoomFrame, SpawnFrame, SpawnActorId, SpawnActorLevel,
                                  SpawnActorMasterId, SpawnOwenerId, SpawnHp, AreaId, RiseId, OptionId))

SpawnActorElementSocketType::SpawnActorElementSocketType() : SpawnActorBase(SocketConstants::Kind::SpawnActor) {}
ELEMENT_FIELDS(SpawnActorElementSocketType, wire.Base<SpawnActorBase>(*this); wire(SpawnRotationY, Position))

SpawnEnemyElementSocketType::SpawnEnemyElementSocketType() : SpawnActorBase(SocketConstants::Kind::SpawnEnemy) {}
ELEMENT_FIELDS(SpawnEnemyElementSocketType, wire.Base<SpawnActorBase>(*this);
               wire(PointId, IsBoss, TargetId, TriggerId, SpawnPosition); wire.Target(*this, SpawnActorId))

ELEMENT_BODY(DestroyActorElementSocketType, DestroyActor, wire(ClientRoomFrame, DestroyActorID, Attribute);
             wire.Target(*this, DestroyActorID))

std::string DestroyActorElementSocketType::ToString() const {
    return engine::FormatText("ClientRoomFrame:{0}, DestroyActorID:{1}", ClientRoomFrame, DestroyActorID);
}

ELEMENT_BODY(ElininateActorElementSocketType, EliminateActor, wire(ActorNr, ClientRoomFrame, TargetActorID);
             wire.Target(*this, TargetActorID))
ELEMENT_BODY(SyncBuildingElementSocketType, SyncBuilding,
             wire(ActorNr, ClientRoomFrame, OwnerActorId, SpawnFrame, SkillId, SkillLevel, OptionId, SpawnStartId,
                  TargetPosition))
ELEMENT_BODY(BossActionDecideElementSocketType, BossActionDecide,
             wire(ActorNr, ClientRoomFrame, BossActorId, ActionType, ActionId, TargetActorId, ActionNumber, Arg1,
                  IsDestroyBuildingMove, PathNum);
             wire.Array(PathNum, Paths))
ELEMENT_BODY(SummonMonsterActionDecideElementSocketType, SummonMonsterActionDecide,
             wire(ActorNr, ClientRoomFrame, SummonMonsterId, ActionType, ActionId, TargetActorId))
ELEMENT_BODY(SpawnTutorialEnemySocketType, SpawnTutorialEnemy, wire(ActorNr, ClientRoomFrame, PointId, TargetId))
ELEMENT_BODY(ResSpawnTutorialEnemySocketType, SpawnTutorialEnemy, wire(ActorNr, EnemyNum);
             wire.Array(EnemyNum, EnemyIds); wire.Array(EnemyNum, EnemyMasterIds); wire.Array(EnemyNum, EnemyHps);
             wire.Array(EnemyNum, EnemyLevels); wire.Array(EnemyNum, EnemyPositions))
ELEMENT_BODY(EnemySpecialActionSocketType, EnemySpecialAction, wire(ActorNr, TargetActorId, PlayTimeLineId))
ELEMENT_BODY(EnemyDestroyBuildingSocketType, EnemyDestroyBuilding, wire(ActorId))
ELEMENT_BODY(ZakoTargetLockSocketType, ZakoTargetLockSocketType,
             wire(ActorNr, ActorId, TargetActorId, CtrlID, position))
ELEMENT_BODY(BuildingActionElementSocketType, BuildingAction, wire(ActorNr, BuildingId, TargetActorId))

}  // namespace Ostravins
