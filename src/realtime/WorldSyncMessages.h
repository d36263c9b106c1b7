#pragma once
// The open world shows each client only the actors near it; these tell which, and how they are.

#include <string>

#include "engine/List.h"
#include "gameplay_common/BattleTime.h"
#include "gameplay_common/GenderType.h"
#include "realtime/ElementSocketType.h"
#include "realtime/ShortVector2.h"

namespace Ostravins {

class WorldSyncActorSocketTypeBase : public ElementSocketType {
public:
    static constexpr std::uint8_t StAilmentTargetMax = 6;
    static constexpr std::uint8_t BuffTargetMax = 64;

    WorldSyncActorSocketTypeBase() : ElementSocketType(SocketConstants::Kind::None) {}
    explicit WorldSyncActorSocketTypeBase(SocketConstants::Kind kind);
    explicit WorldSyncActorSocketTypeBase(engine::ByteReader& reader) : WorldSyncActorSocketTypeBase() { Read(reader); }
    void Read(engine::ByteReader& reader);
    void Serialize(engine::ByteWriter& writer) const override;
    std::vector<Field> Fields() const override;

    std::uint32_t ActorId = 0;
    std::uint32_t CurrentHp = 0;
    ShortVector2 Position;
    std::uint8_t BuffTypeCheckNum = 0;
    engine::List<std::uint8_t> BuffChecks{engine::Absent};  // a bit for each active kind of buff,
    engine::List<std::uint8_t> BuffStatus{engine::Absent};  // and whether it does good
    engine::List<std::uint32_t> StAilmentIds{engine::Absent};
    engine::List<std::uint32_t> StAilmentStartTimes{engine::Absent};
    std::int16_t PoisonValue = 0;
};

struct WorldSyncPlayerSocketType final : WorldSyncActorSocketTypeBase {
    ELEMENT(WorldSyncPlayerSocketType)
    std::uint32_t ViewerId = 0;
    bool IsSetAvatar = false;  // what follows travels only when it is set
    std::string UserName;
    std::uint32_t JobId = 0;
    std::uint32_t JobLevel = 0;
    GenderType GenderId{};
    std::uint32_t LeftHand = 0;
    std::uint32_t RightHand = 0;
    std::uint8_t WeaponAwakeLevel = 0;
    std::uint32_t Head = 0;
    std::uint32_t Body = 0;
    bool IsIntermediate = false;
    std::uint8_t AreaId = 0;
    std::int16_t subwaponHp = 0;
    engine::List<std::uint8_t> subwaponCount{engine::Absent};
    RoomFrame AutoHealNextFrame{};
    std::uint32_t AutoHealCurAmount = 0;
    bool AutoHealInBase = false;
    bool IsHacsEnable = false;
    std::uint8_t PartyMemberId = 0;
};

struct WorldSyncEnemySocketType final : WorldSyncActorSocketTypeBase {
    ELEMENT(WorldSyncEnemySocketType)
    bool IsActive = false;
};

struct WorldCheckSyncPlayersSocketType final : ElementSocketType {
    ELEMENT(WorldCheckSyncPlayersSocketType)
    std::uint8_t SyncPlayerNum = 0;
    engine::List<std::uint32_t> SyncPlayerIds{engine::Absent};
};

struct WorldRequestSyncActorSocketType final : ElementSocketType {
    ELEMENT(WorldRequestSyncActorSocketType)
    std::uint32_t ActorId = 0;
};

struct WorldDesyncActorSocketType final : ElementSocketType {
    ELEMENT(WorldDesyncActorSocketType)
    std::uint8_t ActorNum = 0;
    engine::List<std::uint32_t> ActorIds{engine::Absent};
};

struct WorldGetAllEnemiesInAreaSocketType final : ElementSocketType {
    ELEMENT(WorldGetAllEnemiesInAreaSocketType)
    std::uint8_t AreaId = 0;
    std::uint8_t EnemyNum = 0;
    engine::List<std::uint32_t> EnemyIds{engine::Absent};
    engine::List<std::uint32_t> EnemyMasterIds{engine::Absent};
    engine::List<std::uint16_t> EnemyLevels{engine::Absent};
    engine::List<ShortVector2> EnemyPositions{engine::Absent};
    engine::List<std::uint8_t> EnemyIsBoss{engine::Absent};
    engine::List<std::int32_t> EnemyLastActId{engine::Absent};
};

struct WorldGetAllPlayerIdsSocketType final : ElementSocketType {
    ELEMENT(WorldGetAllPlayerIdsSocketType)
    std::uint8_t PlayerNum = 0;
    engine::List<std::uint32_t> PlayerIds{engine::Absent};
    engine::List<std::uint32_t> ViewerIds{engine::Absent};
    engine::List<std::uint8_t> Levels{engine::Absent};
    engine::List<std::uint8_t> PlayStlyles{engine::Absent};
};

}  // namespace Ostravins
