#include "realtime/TreasureMessages.h"

#include "realtime/ElementBody.h"

namespace Ostravins {

ELEMENT_BODY(MapActivatePickingPointSocketType, MapActivatePickingPoint,
             wire(ActorNr, TargetActorId, AreaId, PointId, ItemListLength);
             wire.Array(ItemListLength, ItemIdList); wire.Array(ItemListLength, ItemNumList))
ELEMENT_BODY(MapActivateQuestTreasureBoxSocketType, MapActivateQuestTreasureBox,
             wire(ActorNr, TargetActorId, AreaId, PointId, IsNeedKey, ItemListLength);
             wire.Array(ItemListLength, ItemIdList); wire.Array(ItemListLength, ItemNumList);
             wire.Array(ItemListLength, ItemCategoryList))
ELEMENT_BODY(ActorPickingSocketType, ActorPicking, wire(ActorNr, AreaId, PointId))
ELEMENT_BODY(ActorGetRewardSocketType, ActorGetReward,
             wire(ActorNr, EnemyMasterId, EnemyActorId, Exp, BonusExp, Gold, FinalAttackerId, IsRare, IsBackGround,
                  ItemNum);
             wire.Block(ItemNum, ItemCategories); wire.Array(ItemNum, ItemIds); wire.Array(ItemNum, ItemNums))
ELEMENT_BODY(ActorTreasureBoxSocketType, ActorTreasureBox, wire(ActorNr, AreaId, PointId))
ELEMENT_BODY(ActorDiscardTreasureSocketType, ActorDiscardTreasure,
             wire(ActorNr, ItemId, CategoryId, Num, WorldTreasureId))

}  // namespace Ostravins
