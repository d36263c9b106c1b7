#pragma once
// Hits, buffs and ailments: a client reports or asks, the room's server answers all.

#include "gameplay_common/BattleTime.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "realtime/ElementSocketType.h"
#include "realtime/ShortVector2.h"

enum class StatusEffectContainer_ApplyType : int;

namespace Ostravins {

struct OstravinsDamageParameter_DamageResult;

/// A hit that the sender's actor landed.
struct ActorHitAttackElementSocketType final : ElementSocketType {
    ELEMENT(ActorHitAttackElementSocketType)
    std::uint32_t OffenseActorNr = 0;  // these two are ids with type
    std::uint32_t DefenseActorNr = 0;
    std::uint32_t ActionId = 0;
    std::uint16_t ActionLevel = 0;
    std::uint32_t RiseId = 0;
    LocalTime CalcTime{};
    bool IsBackAttack = false;
    bool IsHeal = false;
    ::Ostravins::UseDamageEquipParamType UseDamageEquipParamType{};
    std::uint8_t BossActionCount = 0;
    std::uint8_t RandCount = 0;
    ShortVector2 HitPosition;
};

/// What came of it.
struct ActorGiveDamageElementSocketType final : ElementSocketType {
    ELEMENT(ActorGiveDamageElementSocketType)
    ActorGiveDamageElementSocketType(const ActorHitAttackElementSocketType& hit,
                                     const OstravinsDamageParameter_DamageResult& result);
    std::uint32_t ActionId = 0;
    std::uint16_t ActionLevel = 0;
    std::uint32_t RiseId = 0;
    std::uint32_t OffenseActorID = 0;
    std::uint32_t OffenseOwnerActorID = 0;
    std::uint32_t DefenseActorID = 0;
    std::int32_t Damage = 0;
    std::int32_t RemainHp = 0;
    std::uint8_t DrainHpPercent = 0;
    std::uint8_t KillDrainHpPercent = 0;
    std::uint8_t AttributeValue = 0;
    std::int32_t Attribute = 0;
    std::int32_t HealAttribute = 0;
    ::Ostravins::UseDamageEquipParamType UseDamageEquipParamType{};
    AttackAttribute attackAttribute{};
    std::string ToString() const override;
};

struct ActorBuffRequestElementSocketType final : ElementSocketType {
    ELEMENT(ActorBuffRequestElementSocketType)
    std::uint32_t BuffMasterId = 0;
    std::uint8_t BuffLevel = 0;
    std::uint32_t TargetActorId = 0;
    std::uint32_t OwnerActorId = 0;
    StatusEffectContainer_ApplyType ApplyType{};
    std::uint8_t EnemySignature = 0;
    bool BuildingOff = false;
};

struct ActorBuffUpdateElementSocketType final : ElementSocketType {
    ELEMENT(ActorBuffUpdateElementSocketType)
    explicit ActorBuffUpdateElementSocketType(const ActorBuffRequestElementSocketType& request);
    OstravinsSharedUtil::StatusUpdateType UpdateType{};
    std::uint32_t BuffMasterId = 0;
    std::uint8_t BuffLevel = 0;
    std::uint32_t OwnerActorId = 0;
    std::uint32_t TargetActorId = 0;
    StatusEffectContainer_ApplyType ApplyType{};
    std::uint8_t RiseFlags = 0;
};

struct ActorStAilmentRequestElementSocketType final : ElementSocketType {
    ELEMENT(ActorStAilmentRequestElementSocketType)
    std::uint32_t StAilmentMasterId = 0;
    std::uint32_t TargetActorId = 0;
    std::uint32_t OwnerActorId = 0;
};

struct ActorStAilmentUpdateElementSocketType final : ElementSocketType {
    ELEMENT(ActorStAilmentUpdateElementSocketType)
    explicit ActorStAilmentUpdateElementSocketType(const ActorStAilmentRequestElementSocketType& request);
    OstravinsSharedUtil::StatusUpdateType UpdateType{};
    std::uint32_t StAilmentMasterId = 0;
    std::uint32_t TargetActorId = 0;
    std::uint32_t OwnerActorId = 0;
    std::int16_t Value = 0;
};

struct ActorRiseHateElementSocketType final : ElementSocketType {
    ELEMENT(ActorRiseHateElementSocketType)
    std::uint32_t HateId = 0;
    std::uint32_t TargetActorId = 0;
};

}  // namespace Ostravins
