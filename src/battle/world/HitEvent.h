#pragma once

#include <cstdint>

#include "engine/Math.h"
#include "gameplay_common/ActorType.h"
#include "gameplay_common/BattleTime.h"

/// One hit or heal on its way from the contact to its result.
struct HitEventManager_HitEvent {
    ::RoomFrame RiseFrame{};      // when it is due
    std::int32_t DelayFrame = 0;  // room frames after it was taken up
    std::int32_t HitId = 0;       // of the attack, as long as that is switched on
    Ostravins::ActorType OffenseActorType{};
    std::uint32_t OffenseActorId = 0;
    std::uint32_t OffenseActorHitSideFlag = 0;   // the sides that may be hit
    std::uint32_t OffenseActorHitLayerFlag = 0;  // a bit for each type of actor that may be hit
    Ostravins::ActorType OffenseOwnerActorType{};
    std::uint32_t OffenseOwnerActorId = 0;
    Ostravins::ActorType DefenseActorType{};
    std::uint32_t DefenseActorId = 0;
    std::uint32_t DefenseActorSide = 0;
    Ostravins::ActorType DefenseOwnerActorType{};
    std::uint32_t AttackId = 0;  // of the damage or heal parameters
    std::uint32_t Level = 0;
    std::uint32_t RiseId = 0;
    engine::Vec3 HitPosition{}, StartPosition{};
    bool IsBackAttack = false;
    std::int32_t Interval = 0;      // least room frames between two hits of the attack on one actor
    std::int32_t HitNumByUnit = 0;  // most hits of the attack on one actor
    bool IsHeal = false;
    bool Instant = false;  // without a collider: its hit id ends with it
    Ostravins::UseDamageEquipParamType UseDamageEquipParamType{};
    std::uint8_t RandCount = 0;
};
