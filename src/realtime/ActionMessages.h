#pragma once
// What a player's actor does: moves, attacks, dodges, skills, items, states.

#include "engine/List.h"
#include "engine/Math.h"
#include "gameplay_common/BattleTime.h"
#include "realtime/ElementSocketType.h"

namespace Ostravins {

/// Where the sender's actor is and goes. Every blob ends with one.
struct ActorCoordinateForMySelfElementSocketType final : ElementSocketType {
    ELEMENT(ActorCoordinateForMySelfElementSocketType)
    std::int32_t ArrivalFrame = 0;  // how long the move takes; 0: it only tells the position
    engine::Vec3 TargetPosition{};
    engine::Vec3 CurrentPosition{};
    std::string ToString() const override;
};

struct ActorStartAttackElementSocketType final : ElementSocketType {
    ELEMENT(ActorStartAttackElementSocketType)
    std::uint32_t OffenseActorId = 0;
    std::uint16_t AttackPatternId = 0;
    std::uint32_t SpawnBulletMasterId = 0;
    std::uint32_t SpawnBulletId = 0;
    engine::Vec3 TargetPosition{};
};

struct ActorStartAvoidElementSocketType final : ElementSocketType {
    ELEMENT(ActorStartAvoidElementSocketType)
    std::int32_t ArrivalFrame = 0;
    engine::Vec3 TargetPosition{};
};

struct ActorReadySkillElementSocketType final : ElementSocketType {
    ELEMENT(ActorReadySkillElementSocketType)
    std::uint32_t SkillOwenerActorId = 0;
    std::uint32_t SkillId = 0;
    std::uint16_t SkillLevel = 0;
    std::uint32_t SpawnStartId = 0;
    std::uint32_t OptionId = 0;
};

struct ActorUseSkillElementSocketType final : ElementSocketType {
    ELEMENT(ActorUseSkillElementSocketType)
    std::uint32_t SkillOwenerActorId = 0;
    std::uint32_t SkillId = 0;
    std::uint16_t SkillLevel = 0;
    std::uint32_t TargetActorId = 0;
    engine::Vec3 TargetPosition{};
    std::uint32_t SpawnStartId = 0;
    RoomFrame ActionRiseFrame{};
    std::uint32_t OptionId = 0;
};

struct ActorUseItemElementSocketType final : ElementSocketType {
    ELEMENT(ActorUseItemElementSocketType)
    std::uint32_t ItemMasterId = 0;
};

struct ActorSkillPanelChangeElementSocketType final : ElementSocketType {
    ELEMENT(ActorSkillPanelChangeElementSocketType)
    std::uint32_t ChangeSkillId = 0;
};

/// A SpecialStateCommand on its way.
struct ActorGoSpecialStateSocketType final : ElementSocketType {
    ELEMENT(ActorGoSpecialStateSocketType)
    std::uint32_t TargetActorId = 0;
    std::uint8_t StateType = 0;
    std::uint8_t Vec3ParamNum = 0;
    engine::List<engine::Vec3> Vec3Params{engine::Absent};
    std::uint8_t IntParamNum = 0;
    engine::List<std::int32_t> IntParams{engine::Absent};
};

struct ModeChangeActionSocketType final : ElementSocketType {
    ELEMENT(ModeChangeActionSocketType)
    std::uint32_t TargetActorId = 0;
    std::uint8_t ModeId = 0;
    std::uint8_t ActionId = 0;
};

}  // namespace Ostravins
