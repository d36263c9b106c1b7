#pragma once
// The course of a battle for its players.

#include "engine/List.h"
#include "gameplay_common/BattleType.h"
#include "realtime/ElementSocketType.h"
#include "realtime/ShortVector2.h"

namespace Ostravins {

struct PlayerJoinBattleElementSocketType final : ElementSocketType {
    ELEMENT(PlayerJoinBattleElementSocketType)
    std::int64_t ViewerId = 0;
};

struct GameResultElementSocketType final : ElementSocketType {
    ELEMENT(GameResultElementSocketType)
    BattleResultType Result{};
    std::uint32_t FinalTargetId = 0;
    std::uint32_t FinalAttackerId = 0;
};

struct ActorAreaChangeElementSocketType final : ElementSocketType {
    ELEMENT(ActorAreaChangeElementSocketType)
    std::uint32_t ChangeActorId = 0;
    std::uint8_t AreaId = 0;
    std::uint8_t PointId = 0;
    bool IsRespawnPoint = false;
};

/// The owner of an area drives its summoned monsters.
struct AreaOwenerChangeElementSocketType final : ElementSocketType {
    ELEMENT(AreaOwenerChangeElementSocketType)
    std::uint8_t AreaId = 0;
    std::uint32_t PrevOwenerId = 0;
    std::uint32_t NextOwenerId = 0;
};

struct ActorHealAtHomeElementSocketType final : ElementSocketType {
    ELEMENT(ActorHealAtHomeElementSocketType)
};

struct ActorLevelUpSocketType final : ElementSocketType {
    ELEMENT(ActorLevelUpSocketType)
    std::uint8_t DeltaLevel = 0;
    std::uint32_t BattlePower = 0;
};

struct ActorBattleFinishSocketType final : ElementSocketType {
    ELEMENT(ActorBattleFinishSocketType)
    static constexpr std::uint8_t Retire = 0, BackHome = 1;
    std::uint8_t Type = 0;
};

struct ActorReviveSocketType final : ElementSocketType {
    ELEMENT(ActorReviveSocketType)
    bool IsUseCrystal = false;
};

struct ActorContinueSocketType final : ElementSocketType {
    ELEMENT(ActorContinueSocketType)
    bool IsContinue = false;
};

/// What the room kept of a player who comes back.
struct RecoverPlayerSocketType final : ElementSocketType {
    ELEMENT(RecoverPlayerSocketType)
    std::int64_t Hp = 0;
    std::uint32_t DeltaLevel = 0;
    std::uint32_t Exp = 0;
    std::uint32_t BattlePower = 0;
    std::uint16_t FoodId = 0;
    ShortVector2 Position;
    engine::List<std::int64_t> MappingData{engine::Absent};  // the explored parts of the map
    engine::List<std::uint32_t> DailyMissionIds{engine::Absent};
    engine::List<std::uint32_t> DailyMissionProgress{engine::Absent};
    std::uint8_t TreasureBoxPointNum = 0;
    engine::List<std::uint8_t> TreasureBoxPointIds{engine::Absent};
    std::uint8_t UsedPortableNum = 0;
    engine::List<std::uint32_t> UsedPortableIds{engine::Absent};
    engine::List<std::uint32_t> UsedPortableAmounts{engine::Absent};
    std::uint8_t UsedSpItemNum = 0;
    engine::List<std::uint32_t> UsedSpItemIds{engine::Absent};
    engine::List<std::uint32_t> UsedSpItemAmounts{engine::Absent};
};

struct KickPlayerSocketType final : ElementSocketType {
    ELEMENT(KickPlayerSocketType)
    std::uint32_t TargetViewerId = 0;
};

struct MappingDataUpdateSocketType final : ElementSocketType {
    ELEMENT(MappingDataUpdateSocketType)
    engine::List<std::int64_t> MappingData{engine::Absent};
};

}  // namespace Ostravins
