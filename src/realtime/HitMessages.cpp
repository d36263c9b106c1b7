#include "realtime/HitMessages.h"

#include <algorithm>

#include "battle/actors/OstravinsDamageParameter.h"
#include "engine/Strings.h"
#include "realtime/ElementBody.h"

namespace Ostravins {

ELEMENT_BODY(ActorHitAttackElementSocketType, ActorHitAttack,
             wire(ActorNr, ClientRoomFrame, OffenseActorNr, DefenseActorNr, ActionId, ActionLevel, RiseId, CalcTime,
                  IsBackAttack, IsHeal, UseDamageEquipParamType, BossActionCount, RandCount, HitPosition))

ELEMENT_BODY(ActorGiveDamageElementSocketType, ActorGiveDamage,
             wire(ActorNr, ClientRoomFrame, ActionId, ActionLevel, RiseId, OffenseActorID, OffenseOwnerActorID,
                  DefenseActorID, Damage, RemainHp, DrainHpPercent, KillDrainHpPercent, AttributeValue, Attribute,
                  HealAttribute, UseDamageEquipParamType, attackAttribute);
             wire.Target(*this, DefenseActorID))

ActorGiveDamageElementSocketType::ActorGiveDamageElementSocketType(const ActorHitAttackElementSocketType& hit,
                                                                   const OstravinsDamageParameter_DamageResult& result)
    : ActorGiveDamageElementSocketType() {
    ActorNr = hit.ActorNr;
    ActionId = hit.ActionId;
    ActionLevel = hit.ActionLevel;
    RiseId = hit.RiseId;
    OffenseActorID = hit.OffenseActorNr;
    DefenseActorID = hit.DefenseActorNr;
    Damage = result.Damage;
    RemainHp = static_cast<std::int32_t>(result.RemainHp);
    DrainHpPercent = static_cast<std::uint8_t>(std::clamp(result.DrainHpPercent, 0, 255));
    KillDrainHpPercent = static_cast<std::uint8_t>(std::clamp(result.KillDrainHpPercent, 0, 255));
    AttributeValue = result.AttributeValue;
    Attribute = result.Attribute();
    HealAttribute = result.HealAttribute();
    UseDamageEquipParamType = hit.UseDamageEquipParamType;
    attackAttribute = result.attackAttribute;
    SetTimeLineTargetActor(DefenseActorID);
}

std::string ActorGiveDamageElementSocketType::ToString() const {
    return engine::FormatText("ClientRoomFrame:{0}, OffenseActorID:{1}, DefenseActorID:{2}, OffenseImpact:{3}",
                              ClientRoomFrame, OffenseActorID, DefenseActorID, Damage);
}

ELEMENT_BODY(ActorBuffRequestElementSocketType, ActorBuffRequest,
             wire(ActorNr, ClientRoomFrame, BuffMasterId, BuffLevel, TargetActorId, OwnerActorId, ApplyType,
                  EnemySignature, BuildingOff);
             wire.Target(*this, TargetActorId))

ELEMENT_BODY(ActorBuffUpdateElementSocketType, ActorBuffUpdate,
             wire(ActorNr, UpdateType, BuffMasterId, BuffLevel, OwnerActorId, TargetActorId, ApplyType, RiseFlags);
             wire.Target(*this, TargetActorId))

ActorBuffUpdateElementSocketType::ActorBuffUpdateElementSocketType(const ActorBuffRequestElementSocketType& request)
    : ActorBuffUpdateElementSocketType() {
    ActorNr = request.ActorNr;
    BuffMasterId = request.BuffMasterId;
    BuffLevel = request.BuffLevel;
    OwnerActorId = request.OwnerActorId;
    TargetActorId = request.TargetActorId;
    ApplyType = request.ApplyType;
    SetTimeLineTargetActor(TargetActorId);
}

ELEMENT_BODY(ActorStAilmentRequestElementSocketType, ActorStAilmentRequest,
             wire(ActorNr, ClientRoomFrame, StAilmentMasterId, TargetActorId, OwnerActorId);
             wire.Target(*this, TargetActorId))

ELEMENT_BODY(ActorStAilmentUpdateElementSocketType, ActorStAilmentUpdate,
             wire(ActorNr, UpdateType, StAilmentMasterId, TargetActorId, OwnerActorId, Value);
             wire.Target(*this, TargetActorId))

ActorStAilmentUpdateElementSocketType::ActorStAilmentUpdateElementSocketType(
    const ActorStAilmentRequestElementSocketType& request)
    : ActorStAilmentUpdateElementSocketType() {
    ActorNr = request.ActorNr;
    StAilmentMasterId = request.StAilmentMasterId;
    TargetActorId = request.TargetActorId;
    OwnerActorId = request.OwnerActorId;
    SetTimeLineTargetActor(TargetActorId);
}

ELEMENT_BODY(ActorRiseHateElementSocketType, RiseHate, wire(ActorNr, ClientRoomFrame, HateId, TargetActorId))

}  // namespace Ostravins
