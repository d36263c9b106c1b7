#pragma once

#include <cstdint>

#include "engine/Math.h"
#include "gameplay_common/ActorType.h"

/// One resolved hit or heal as it travels through the command log to the actors.
struct DamageCommand {
    std::uint32_t ActionId = 0;
    std::uint32_t Level = 0;
    std::int32_t Damage = 0;  // given, if it is a heal
    std::int32_t RemainHp = 0;
    std::int32_t DrainHpPercent = 0;
    std::int32_t KillDrainHpPercent = 0;
    std::uint8_t AttributeValue = 0;
    Ostravins::UseDamageEquipParamType UseDamageEquipParamType{};
    Ostravins::AttackAttribute attackAttribute{};
    std::int32_t MinHp = 0;  // the lowest HP that this hit may leave
    Ostravins::ActorType OffenseOwnerActorType{};
    std::uint32_t OffenseOwnerActorId = 0;  // all ids here are without their type
    Ostravins::ActorType OffenseActorType{};
    std::uint32_t OffenseActorId = 0;
    Ostravins::ActorType DefenseActorType{};
    std::uint32_t DefenseActorId = 0;
    engine::Vec3 HitPosition{};
    std::uint32_t RiseId = 0;  // the use of a skill or action that this hit belongs to

    // Follow from the two attribute sets; never written directly.
    bool IsHeal = false, IsHpHeal = false, IsStHeal = false, IsFaint = false, IsGuard = false, IsWince = false;
    bool IsBlow = false, IsKnockBack = false, IsMinimumKnockBack = false, IsCritical = false, IsMiss = false;
    bool IsFaintForceFinish = false, IsResist = false, IsHealDispOff = false, IsBarrier = false, IsBarrierBreak = false;
    bool IsHealPoison = false, IsHealDarkness = false, IsHealCurse = false, IsHealParalysis = false;
    bool IsHealSilence = false, IsHealSeal = false;

    std::int32_t Attribute() const { return attribute; }
    void SetAttribute(std::int32_t value);
    std::int32_t HealAttribute() const { return healAttribute; }
    void SetHealAttribute(std::int32_t value);
    bool IsRiseDrain() const { return DrainHpPercent > 0; }
    bool IsKillerHeal() const { return KillDrainHpPercent > 0; }

private:
    std::int32_t attribute = 0;
    std::int32_t healAttribute = 0;
};
