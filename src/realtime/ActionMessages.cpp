#include "realtime/ActionMessages.h"

#include "engine/Strings.h"
#include "realtime/ElementBody.h"

namespace Ostravins {

ELEMENT_BODY(ActorCoordinateForMySelfElementSocketType, ActorCoordinateForMySelf,
             wire(ActorNr, ClientRoomFrame, ArrivalFrame, TargetPosition, CurrentPosition))

std::string ActorCoordinateForMySelfElementSocketType::ToString() const {
    return engine::FormatText("ClientRoomFrame:{0}, ArrivalFrame:{1}, TargetPosition:({2}, {3}, {4})", ClientRoomFrame,
                              ArrivalFrame, TargetPosition.x, TargetPosition.y, TargetPosition.z);
}

ELEMENT_BODY(ActorStartAttackElementSocketType, ActorStartAttack,
             wire(ActorNr, ClientRoomFrame, OffenseActorId, AttackPatternId, SpawnBulletMasterId, SpawnBulletId,
                  TargetPosition))
ELEMENT_BODY(ActorStartAvoidElementSocketType, ActorStartAvoid,
             wire(ActorNr, ClientRoomFrame, ArrivalFrame, TargetPosition))
ELEMENT_BODY(ActorReadySkillElementSocketType, ActorReadySkill,
             wire(ActorNr, ClientRoomFrame, SkillOwenerActorId, SkillId, SkillLevel, SpawnStartId, OptionId))
ELEMENT_BODY(ActorUseSkillElementSocketType, ActorUseSkill,
             wire(ActorNr, ClientRoomFrame, SkillOwenerActorId, SkillId, SkillLevel, TargetActorId, SpawnStartId,
                  ActionRiseFrame, OptionId, TargetPosition))
ELEMENT_BODY(ActorUseItemElementSocketType, ActorUseItem, wire(ActorNr, ClientRoomFrame, ItemMasterId))
ELEMENT_BODY(ActorSkillPanelChangeElementSocketType, SkillPanelChange, wire(ActorNr, ChangeSkillId))
ELEMENT_BODY(ActorGoSpecialStateSocketType, ActorGoSpecialState,
             wire(ActorNr, ClientRoomFrame, TargetActorId, StateType, Vec3ParamNum);
             wire.Array(Vec3ParamNum, Vec3Params); wire(IntParamNum); wire.Array(IntParamNum, IntParams))
ELEMENT_BODY(ModeChangeActionSocketType, ActorModeChange, wire(ActorNr, TargetActorId, ModeId, ActionId))

}  // namespace Ostravins
