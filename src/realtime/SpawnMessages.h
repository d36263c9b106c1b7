#pragma once
// Actors come, go, and are told what to do by the client that drives them.

#include "engine/List.h"
#include "engine/Math.h"
#include "gameplay_common/BattleTime.h"
#include "realtime/ElementSocketType.h"
#include "realtime/ShortVector2.h"

namespace Ostravins {

namespace AIShared {
enum class BehaviorActionType : int;
}

/// What all spawned actors have. Ids are with type.
class SpawnActorBase : public ElementSocketType {
public:
    explicit SpawnActorBase(SocketConstants::Kind kind = SocketConstants::Kind::SpawnActor) : ElementSocketType(kind) {}
    void Read(engine::ByteReader& reader);
    void Serialize(engine::ByteWriter& writer) const override;
    std::vector<Field> Fields() const override;

    std::uint32_t SpawnActorId = 0;
    std::uint16_t SpawnActorLevel = 0;
    std::uint32_t SpawnActorMasterId = 0;
    std::uint32_t SpawnOwenerId = 0;
    RoomFrame SpawnFrame{};
    std::int32_t SpawnHp = 0;
    std::uint8_t AreaId = 0;
    std::uint32_t RiseId = 0;
    std::uint32_t OptionId = 0;
};

/// A bullet, summoned monster or building of a player.
struct SpawnActorElementSocketType final : SpawnActorBase {
    ELEMENT(SpawnActorElementSocketType)
    std::int32_t SpawnRotationY = 0;
    engine::Vec3 Position{};
};

struct SpawnEnemyElementSocketType final : SpawnActorBase {
    ELEMENT(SpawnEnemyElementSocketType)
    std::uint8_t PointId = 0;
    bool IsBoss = false;
    std::uint32_t TriggerId = 0;
    std::uint32_t TargetId = 0;
    ShortVector2 SpawnPosition;
};

struct DestroyActorElementSocketType final : ElementSocketType {
    ELEMENT(DestroyActorElementSocketType)
    std::uint32_t DestroyActorID = 0;
    std::uint8_t Attribute = 0;  // how it goes
    std::string ToString() const override;
};

struct ElininateActorElementSocketType final : ElementSocketType {
    ELEMENT(ElininateActorElementSocketType)
    std::uint32_t TargetActorID = 0;
};

struct SyncBuildingElementSocketType final : ElementSocketType {
    ELEMENT(SyncBuildingElementSocketType)
    std::uint32_t OwnerActorId = 0;
    RoomFrame SpawnFrame{};
    std::uint32_t SkillId = 0;
    std::uint32_t SkillLevel = 0;
    std::uint32_t OptionId = 0;
    std::uint32_t SpawnStartId = 0;
    engine::Vec3 TargetPosition{};
};

struct BossActionDecideElementSocketType final : ElementSocketType {
    ELEMENT(BossActionDecideElementSocketType)
    std::uint32_t BossActorId = 0;
    std::uint8_t ActionId = 0;
    AIShared::BehaviorActionType ActionType{};
    std::uint32_t TargetActorId = 0;
    std::uint8_t ActionNumber = 0;
    std::int32_t Arg1 = 0;
    bool IsDestroyBuildingMove = false;
    std::uint8_t PathNum = 0;
    engine::List<engine::Vec3> Paths{engine::Absent};
};

struct SummonMonsterActionDecideElementSocketType final : ElementSocketType {
    ELEMENT(SummonMonsterActionDecideElementSocketType)
    std::uint32_t SummonMonsterId = 0;
    AIShared::BehaviorActionType ActionType{};
    std::uint8_t ActionId = 0;
    std::uint32_t TargetActorId = 0;
};

/// The tutorial asks for its enemies. The answer has the same kind and another body.
struct SpawnTutorialEnemySocketType final : ElementSocketType {
    ELEMENT(SpawnTutorialEnemySocketType)
    std::uint8_t PointId = 0;
    std::uint32_t TargetId = 0;
};

struct ResSpawnTutorialEnemySocketType final : ElementSocketType {
    ELEMENT(ResSpawnTutorialEnemySocketType)
    std::uint8_t EnemyNum = 0;
    engine::List<std::uint32_t> EnemyIds{engine::Absent};
    engine::List<std::uint32_t> EnemyMasterIds{engine::Absent};
    engine::List<std::uint32_t> EnemyHps{engine::Absent};
    engine::List<std::uint16_t> EnemyLevels{engine::Absent};
    engine::List<ShortVector2> EnemyPositions{engine::Absent};
};

struct EnemySpecialActionSocketType final : ElementSocketType {
    ELEMENT(EnemySpecialActionSocketType)
    std::uint32_t TargetActorId = 0;
    std::uint8_t PlayTimeLineId = 0;
};

struct EnemyDestroyBuildingSocketType final : ElementSocketType {
    ELEMENT(EnemyDestroyBuildingSocketType)
    std::uint32_t ActorId = 0;
};

struct ZakoTargetLockSocketType final : ElementSocketType {
    ELEMENT(ZakoTargetLockSocketType)
    std::uint32_t ActorId = 0;
    std::uint32_t TargetActorId = 0;
    std::uint32_t CtrlID = 0;  // the player whose client drives the lock, 0: none
    ShortVector2 position;
};

struct BuildingActionElementSocketType final : ElementSocketType {
    ELEMENT(BuildingActionElementSocketType)
    std::uint32_t BuildingId = 0;
    std::uint32_t TargetActorId = 0;
};

}  // namespace Ostravins
