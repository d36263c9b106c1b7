/*
 * Defines the value that carries one battle action, whatever its kind. A common head tells when
 * the action happens and in which order, ActionType tells its kind, and a union holds the payload
 * of that kind. A sender sets the head, calls Begin with the union member that fits, and fills the
 * returned payload; a reader looks at ActionType first and then reads only that member. Payloads
 * are plain structs without pointers to owned data, so that a command can be copied as bytes.
 */
#pragma once

#include <cstdint>
#include <new>
#include <type_traits>

#include "engine/Math.h"
#include "gameplay_common/ActorType.h"
#include "gameplay_common/BattleTime.h"
#include "gameplay_common/ChatTargetType.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/PartyType.h"
#include "realtime/DamageCommand.h"
#include "realtime/ShortVector2.h"
#include "realtime/SpecialStateCommand.h"

// Declared with its underlying type only. That is enough to store the enum in a payload and to
// know its size, without including the header that lists its values.
enum class StatusEffectContainer_ApplyType : int;
namespace Ostravins {
enum class BattleFriendActionType : int;
namespace AIShared {
enum class BehaviorActionType : int;
}
}  // namespace Ostravins

// The numbers come from the position: Move is 0, Attack 1, Avoid 2. Inserting a kind in the middle
// shifts all later ones, which matters wherever the number itself is stored or exchanged.
enum class ActionType : int {
    Move,
    Attack,
    Avoid,
    DamageAction,
    GiveDamage,
    HitEvent,
    GameResult,
    BossAIDecide,
    ReadySkill,
    UseSkill,
    SyncBuilding,
    RiseHate,
    SpawnActor,
    DestroyActor,
    SummonMonsterAIDecide,
    BuffRequest,
    BuffUpdate,
    UseItem,
    StAilmentRequest,
    StAilmentUpdate,
    AreaChange,
    SkillChange,
    HealAtHome,
    Levelup,
    BattleFinishByActor,
    GoSpecialState,
    Revive,
    Continue,
    Picking,
    TreasureBox,
    DiscardTreasure,
    BattleChat,
    BattleCampaign,
    WorldSyncActor,
    UpdatePartySetting,
    UpdatePartyCondition,
    WorldPartyOrder,
    WorldGetAllPlayerIds,
    WorldPlayerSearch,
    SpawnTutorialEnemy,
    EliminateActor,
    EnemySuicide,
    DestroyBuilding,
    ZakoTargetLock,
    FriendRankUp,
    DailyMissionClear,
    FriendAction,
    BuildingAction,
    ActorModeChange,
    KickPlayer,
    MappingDataUpdate,
    EnemyEscpaeOutRange,
    // The kind of a newly made command. It stays last, so new kinds go before it.
    None
};
// Stops the build when a kind is added or removed without thought for the numbers: one more entry
// before None makes it 53. Two kinds that change places are not noticed.
static_assert(static_cast<int>(ActionType::None) == 52);

// What each kind carries. An actor is told by its type and its id without the type.
namespace command {

using engine::Vec3;
using Ostravins::ActorType;
using Ostravins::AIShared::BehaviorActionType;

// AvoidCommand is the same type under another name, so a field added here is added to both.
struct MoveCommand { std::int32_t ActionTime; Vec3 TargetPosition; };
using AvoidCommand = MoveCommand;
struct AttackCommand {
    std::int32_t AttackId;
    bool IsSpotAttack;
    Vec3 TargetPosition;
    std::uint32_t SpawnId, SpawnMasterId;  // of the attack's bullet, 0 when it is local
};
struct HitCommand {
    std::uint32_t AttackId, Level;
    bool IsHeal, IsBackAttack;
    ActorType OffenseActorType;
    std::uint32_t OffenseActorId;
    ActorType DefenseActorType;
    std::uint32_t DefenseActorId, RiseId;
    Ostravins::UseDamageEquipParamType UseDamageEquipParamType;
    std::uint8_t BossActionCount, RandCount;
    Vec3 HitPosition;
};
struct BossAICommand {
    std::uint32_t ActorId;
    BehaviorActionType ActionType;
    std::int32_t ActionId;
    ActorType TargetActorType;
    std::uint32_t TargetActorId;
    std::int32_t PathId, ActionNumber, Arg1;
    bool IsDestroyBuildingMove;
};
// The two ids have no actor type beside them; the reader has to know the type from elsewhere.
struct GameResultCommand { std::int32_t Result; std::uint32_t FinalTargetId, FinalAttackerId; };
struct ReadySkillCommand {
    Ostravins::ActorType ActorType;
    std::uint32_t ActorId, SkillId, SkillLevel, SpawnStartId, OptionId;
};
struct UseSkillCommand {
    Ostravins::ActorType ActorType;
    std::uint32_t ActorId, SkillId, SkillLevel;
    // Written with its namespace because this struct already has a field named ActorType, which
    // hides the type of that name from here on.
    Ostravins::ActorType TargetActorType;
    std::uint32_t TargetActorId;
    Vec3 TargetPosition;
    std::uint32_t SpawnStartId;
    // Declared as a RoomFrame, while RiseFrame in the head of the command is a BattleStep. Don't
    // assign one to the other as a bare number.
    RoomFrame ActionRiseFrame;
    std::uint32_t OptionId;
};
struct SyncBuildingCommand {
    std::uint32_t OwnerActorId;
    RoomFrame SpawnFrame;
    std::uint32_t SkillId, SkillLevel, OptionId, SpawnStartId;
    Vec3 TargetPosition;
};
struct SpawnActorCommand {
    ActorType OwenerType;
    std::uint32_t OwenerId, SpawnActorMasterId, SpawnActorLevel, SpawnActorId;
    ActorType SpawnActorType;
    Vec3 SpawnPosition;
    std::int32_t SpawnRotationY;
    RoomFrame SpawnFrame;
    std::int32_t SpawnHp;
    std::uint8_t AreaId;
    bool IsBoss;
    std::uint32_t RiseId, TargetId, TriggerId;
};
// Has the same first five field types as BossAICommand, in the same order, but without the path
// and the further arguments.
struct SummonMonsterAICommand {
    std::uint32_t SummonMonsterId;
    BehaviorActionType ActionType;
    std::int32_t ActionId;
    ActorType TargetActorType;
    std::uint32_t TargetActorId;
};
// The union has one buff payload, though ActionType tells BuffRequest and BuffUpdate apart. Owner
// and target each need their type and id together.
struct BuffCommand {
    std::uint32_t BuffMasterId;
    std::int32_t Level;
    ActorType OwnerActorType;
    std::uint32_t OwnerActorId;
    ActorType TargetActorType;
    std::uint32_t TargetActorId;
    StatusEffectContainer_ApplyType ApplyType;
    std::int32_t EnemySignature;
    // Eight bits, so there is room for eight flags at most.
    std::uint8_t RiseFlags;
    OstravinsSharedUtil::StatusUpdateType UpdateType;
    bool BuildingOff;
};
struct UseItemCommand { std::uint32_t ItemId, ItemLevel; };
struct StAilmentCommand {
    std::uint32_t StAilmentId;
    ActorType OwnerActorType;
    std::uint32_t OwnerActorId;
    ActorType TargetActorType;
    std::uint32_t TargetActorId;
    OstravinsSharedUtil::StatusUpdateType UpdateType;
    // Holds -32768 to 32767; a larger amount has to be limited before it is stored here.
    std::int16_t Value;
};
struct AreaChangeCommand {
    Ostravins::ActorType ActorType;
    std::uint32_t ActorId;
    std::uint8_t AreaId, PointId;
    bool IsRespawnPoint;
};
struct SkillChangeCommand { std::uint32_t SkillId; };
struct HateCommand { std::uint32_t HateId, TargetActorId; ActorType TargetActorType; };
// DeltaLevel is a difference and unsigned: one command can raise the level by up to 255 and cannot
// lower it.
struct LevelUpCommand { std::uint8_t DeltaLevel; std::uint32_t BattlePower; };
struct BattleFinishByActorCommand { std::uint8_t Type; };
struct PickingCommand { std::uint8_t AreaId, PointId; };
// Items stand in four fixed pairs of id and number, since a growing list would own memory and
// could not be copied as bytes. Pairs that are not filled stay zero after Begin.
struct ActivatePickingPointCommand {
    std::uint32_t TargetActorId;
    std::uint8_t AreaId, PointId;
    std::uint32_t ItemId1, ItemNum1, ItemId2, ItemNum2, ItemId3, ItemNum3, ItemId4, ItemNum4;
};
// Five groups of category, id and number, then six parameters: 21 values of 4 bytes, 84 bytes in
// all. A sixth group would enlarge this payload, and the union grows with its largest member.
struct GetRewardCommand {
    std::uint32_t ItemCategory1, ItemId1, ItemNum1, ItemCategory2, ItemId2, ItemNum2, ItemCategory3, ItemId3, ItemNum3,
        ItemCategory4, ItemId4, ItemNum4, ItemCategory5, ItemId5, ItemNum5, Param1, Param2, Param3, Param4, Param5,
        Param6;
};
using TreasureBoxCommand = PickingCommand;
// Num is a single byte, so one command discards at most 255 of an item.
struct DiscardTreasureCommand { std::uint32_t ItemId; std::uint8_t CategoryId, Num; std::uint32_t WorldTreasureId; };
struct BattleChatCommand {
    // A number in place of the string, which would make the payload not trivially copyable.
    // Copying the command copies the handle, not the text, so the text must still be kept when the
    // command is read.
    std::int32_t MessageHandle;  // where the text is kept
    std::uint32_t StampId;
    Ostravins::ChatTargetType TargetType;
    std::int64_t Time;
    std::uint32_t OwnMessageId;
};
struct BattleCampaignCommand { std::uint8_t State; std::uint32_t CampaignId; };
struct WorldSyncActor {
    Ostravins::ActorType ActorType;
    std::uint32_t ActorId;
    std::int32_t CurrentHp;
    Vec3 Position;
    std::uint32_t ViewerId;
    // Signed here but unsigned in UpdatePartyConditionCommand. Up to 32767 both read the same;
    // 40000 there would be -25536 here.
    std::int16_t PartyId;
    std::uint32_t LeftHandId, RightHandId, HeadId, BodyId;
    Ostravins::GenderType Gender;
    std::uint32_t JobId;
    bool IsActive;
};
// ViewerId has 64 bits here and 32 in WorldSyncActor and KickPlayerCommand, so compare them in the
// wider type.
struct UpdatePartySettingCommand { std::uint32_t ActorId; std::int64_t ViewerId; Ostravins::PartyPlayStyle PlayStyle; };
struct UpdatePartyConditionCommand {
    std::uint16_t PartyId;
    std::int32_t MemberNum;
    // Four fields for members, and the leader's id apart from them. A MemberNum above 4 would have
    // no ids to go with it.
    std::uint32_t MemberActorId1, MemberActorId2, MemberActorId3, MemberActorId4, LeaderActorId;
    Ostravins::PartyUpdateFactor UpdateFactor;
};
struct WorldPartyOrderCommand {
    std::uint8_t OrderType;
    std::uint32_t OwnerActorId, TargetActorId;
    std::uint16_t PartyId;
};
struct WorldPlayerSearchCommand { std::uint32_t TargetActorId; Ostravins::PlayerSearchCommandType CommandType; };
struct SpawnTutorialEnemyCommand { std::uint8_t PointId; std::uint32_t TargetActorId; };
struct EliminateActorCommand { std::uint32_t TargetActorId; };
struct EnemySuicideCommand { std::uint32_t ActorId; };
using EnemyBuildingDestroyCommand = EnemySuicideCommand;
struct ZakoTargetLock {
    std::uint32_t ActorId, TargetActorId;
    ActorType TargetActorType;
    std::uint32_t CtrlID;
    ShortVector2 position;
};
struct FriendRankUpCommand { std::uint32_t TargetActorId; std::uint16_t Point; };
struct DailyMissionClearCommand { std::uint32_t MissionId; };
// False after Begin, so a sender who means yes has to say so. The same holds for ContinueCommand.
struct ReviveCommand { bool IsUseCrystal; };
struct FriendActionCommand { Ostravins::BattleFriendActionType ActionType; std::uint32_t OwnerActorId, TargetActorId; };
struct ContinueCommand { bool IsContinue; };
// BulidingId is spelled this way wherever the field is used.
struct BuildingActionCommand { std::uint32_t BulidingId; ActorType TargetActorType; std::uint32_t TargetActorId; };
struct ActorModeChangeCommand {
    ActorType TargetActorType;
    std::uint32_t TargetActorId;
    std::uint8_t ModeId, ActionNumber;
};
struct KickPlayerCommand { std::uint32_t TargetViewerId; };
struct EnemyEscapeOutRangeCommand { std::uint32_t TargetActorId; };

}  // namespace command

/// Something that happens in a battle at the same step on every client. A plain value: it is copied whole and owns
/// nothing.
struct ActionCommandData {
    std::int64_t OrderId = 0;  // decides between commands of one step
    // The head fields are not touched by Begin. When a slot is used again, this one, OrderId,
    // ClientTime, CheckFlag, the owner and ActionType keep their old values until the caller sets
    // them.
    BattleStep RiseFrame{};
    LocalTime ClientTime{};  // the sender's, for hits and bosses only
    // A new command starts with true; whoever records into it has to clear the flag.
    bool CheckFlag = true;   // nothing was recorded here yet
    std::int32_t CommandOwenerId = 0;
    ::ActionType ActionType = ::ActionType::None;

    /// Only the one that belongs to ActionType means anything.
    union {
        ::DamageCommand DamageCommand;  // the largest
        command::MoveCommand MoveCommand;
        command::AttackCommand AttackCommand;
        // Same type as MoveCommand but a member of its own, so that code can name the payload by
        // its kind.
        command::AvoidCommand AvoidCommand;
        command::HitCommand HitCommand;
        command::BossAICommand BossAICommand;
        command::GameResultCommand GameResultCommand;
        command::ReadySkillCommand ReadySkillCommand;
        command::UseSkillCommand UseSkillCommand;
        command::SyncBuildingCommand SyncBuildingCommand;
        command::SpawnActorCommand SpawnActorCommand;
        command::SummonMonsterAICommand SummonMonsterAICommand;
        command::BuffCommand BuffCommand;
        command::UseItemCommand UseItemCommand;
        command::StAilmentCommand StAilmentCommand;
        command::AreaChangeCommand AreaChangeCommand;
        command::SkillChangeCommand SkillChangeCommand;
        command::HateCommand HateCommand;
        command::LevelUpCommand LevelUpCommand;
        ::SpecialStateCommand SpecialStateCommand;
        command::BattleFinishByActorCommand BattleFinishByActorCommand;
        command::PickingCommand PickingCommand;
        command::ActivatePickingPointCommand ActivatePickingPointCommand;
        command::GetRewardCommand GetRewardCommand;
        command::TreasureBoxCommand TreasureBoxCommand;
        command::DiscardTreasureCommand DiscardTreasureCommand;
        command::BattleChatCommand BattleChatCommand;
        command::BattleCampaignCommand BattleCampaignCommand;
        command::WorldSyncActor WorldSyncActorCommand;
        command::UpdatePartySettingCommand UpdatePartySettingCommand;
        command::UpdatePartyConditionCommand UpdatePartyConditionCommand;
        command::WorldPartyOrderCommand WorldPartyOrderCommand;
        command::WorldPlayerSearchCommand WorldPlayerSearchCommand;
        command::SpawnTutorialEnemyCommand SpawnTutorialEnemyCommand;
        command::EliminateActorCommand EliminateActorCommand;
        command::EnemySuicideCommand EnemySuiciedCommand;
        command::EnemyBuildingDestroyCommand EnemyBuildingDestroyCommand;
        command::ZakoTargetLock ZakoTargetLock;
        command::FriendRankUpCommand FriendRankUpCommand;
        command::DailyMissionClearCommand DailyMissionClearCommand;
        command::ReviveCommand ReviveCommand;
        command::FriendActionCommand FriendActionCommand;
        command::ContinueCommand ContinueCommand;
        command::BuildingActionCommand BuildingActionCommand;
        command::ActorModeChangeCommand ActorModeChangeCommand;
        command::KickPlayerCommand KickPlayerCommand;
        command::EnemyEscapeOutRangeCommand EnemyEscapeOutRangeCommand;
    };

    // Makes DamageCommand the live member and initialises it; without this the union would start
    // with whatever bytes were in memory. ActionType is None at this point, so no payload is meant
    // to be read yet.
    ActionCommandData() : DamageCommand() {}

    /// Makes this the payload, all zero: a slot is used again, and nothing of its older command may show.
    template <class T>
    T& Begin(T ActionCommandData::*payload) {
        // Trivially copyable implies a trivial destructor, which is why the older payload can
        // simply be written over without being destroyed first.
        static_assert(std::is_trivially_copyable_v<T>);
        // Placement new starts the life of the chosen member, so writing to it through the
        // returned reference is valid. A pointer to a member is passed because the type alone
        // would not do: Move and Avoid share one.
        // Begin(&ActionCommandData::AvoidCommand).ActionTime = 30 leaves TargetPosition as T{}
        // made it. ActionType is not set here; the caller must choose the kind that fits.
        return *::new (static_cast<void*>(&(this->*payload))) T{};
    }
};
// Guards the whole struct, head fields included: a std::string or another owning member put in
// anywhere stops the build here, before a copy by bytes could go wrong. The constructor above does
// not matter for this property.
static_assert(std::is_trivially_copyable_v<ActionCommandData>);
