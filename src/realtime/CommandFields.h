#pragma once
// What a battle command and the message that carries it say alike: one list for both ways. A command tells an actor by
// its type and its id, a message by one number.

#include <concepts>

#include "realtime/ActionCommandData.h"
#include "realtime/ActionMessages.h"
#include "realtime/BattleFlowMessages.h"
#include "realtime/HitMessages.h"
#include "realtime/SocialMessages.h"
#include "realtime/SpawnMessages.h"
#include "realtime/TreasureMessages.h"
#include "realtime/WorldSyncMessages.h"

namespace Ostravins {

struct ToMessage {
    template <class Told, class Wire>
    void operator()(const Told& told, Wire& wire) const {
        wire = static_cast<Wire>(told);
    }
    void operator()(ActorType type, std::uint32_t id, std::uint32_t& wire) const {
        wire = OstravinsSharedUtil::ConvertActorIdToWithType(id, type);
    }
};

struct ToCommand {
    template <class Told, class Wire>
    void operator()(Told& told, const Wire& wire) const {
        told = static_cast<Told>(wire);
    }
    void operator()(ActorType& type, std::uint32_t& id, std::uint32_t wire) const {
        OstravinsSharedUtil::ConvertActorIdToTypeAndId(wire, type, id);
    }
};

template <class T, class Wanted>
concept Some = std::same_as<std::remove_const_t<T>, Wanted>;

#define COMMAND_FIELDS(Payload, Message) \
    template <class Way, Some<command::Payload> Told, Some<Message> Wire> \
    void Exchange(Way way, Told& told, Wire& wire)

// --- what a player does

COMMAND_FIELDS(AttackCommand, ActorStartAttackElementSocketType) {
    way(told.AttackId, wire.AttackPatternId);
    way(told.TargetPosition, wire.TargetPosition);
    way(told.SpawnId, wire.SpawnBulletId);
    way(told.SpawnMasterId, wire.SpawnBulletMasterId);
}
COMMAND_FIELDS(AvoidCommand, ActorStartAvoidElementSocketType) {
    way(told.ActionTime, wire.ArrivalFrame);
    way(told.TargetPosition, wire.TargetPosition);
}
COMMAND_FIELDS(ReadySkillCommand, ActorReadySkillElementSocketType) {
    way(told.ActorType, told.ActorId, wire.SkillOwenerActorId);
    way(told.SkillId, wire.SkillId);
    way(told.SkillLevel, wire.SkillLevel);
    way(told.SpawnStartId, wire.SpawnStartId);
    way(told.OptionId, wire.OptionId);
}
COMMAND_FIELDS(UseSkillCommand, ActorUseSkillElementSocketType) {
    way(told.ActorType, told.ActorId, wire.SkillOwenerActorId);
    way(told.SkillId, wire.SkillId);
    way(told.SkillLevel, wire.SkillLevel);
    way(told.TargetActorType, told.TargetActorId, wire.TargetActorId);
    way(told.TargetPosition, wire.TargetPosition);
    way(told.SpawnStartId, wire.SpawnStartId);
    way(told.ActionRiseFrame, wire.ActionRiseFrame);
    way(told.OptionId, wire.OptionId);
}
COMMAND_FIELDS(UseItemCommand, ActorUseItemElementSocketType) { way(told.ItemId, wire.ItemMasterId); }
COMMAND_FIELDS(SkillChangeCommand, ActorSkillPanelChangeElementSocketType) { way(told.SkillId, wire.ChangeSkillId); }
COMMAND_FIELDS(ActorModeChangeCommand, ModeChangeActionSocketType) {
    way(told.TargetActorType, told.TargetActorId, wire.TargetActorId);
    way(told.ModeId, wire.ModeId);
    way(told.ActionNumber, wire.ActionId);
}
COMMAND_FIELDS(AreaChangeCommand, ActorAreaChangeElementSocketType) {
    way(told.ActorType, told.ActorId, wire.ChangeActorId);
    way(told.AreaId, wire.AreaId);
    way(told.PointId, wire.PointId);
    way(told.IsRespawnPoint, wire.IsRespawnPoint);
}
COMMAND_FIELDS(BattleFinishByActorCommand, ActorBattleFinishSocketType) { way(told.Type, wire.Type); }
COMMAND_FIELDS(ReviveCommand, ActorReviveSocketType) { way(told.IsUseCrystal, wire.IsUseCrystal); }
COMMAND_FIELDS(ContinueCommand, ActorContinueSocketType) { way(told.IsContinue, wire.IsContinue); }
COMMAND_FIELDS(KickPlayerCommand, KickPlayerSocketType) { way(told.TargetViewerId, wire.TargetViewerId); }

// --- hits, and what they bring

COMMAND_FIELDS(HitCommand, ActorHitAttackElementSocketType) {
    way(told.OffenseActorType, told.OffenseActorId, wire.OffenseActorNr);
    way(told.DefenseActorType, told.DefenseActorId, wire.DefenseActorNr);
    way(told.AttackId, wire.ActionId);
    way(told.Level, wire.ActionLevel);
    way(told.IsBackAttack, wire.IsBackAttack);
    way(told.IsHeal, wire.IsHeal);
    way(told.RiseId, wire.RiseId);
    way(told.UseDamageEquipParamType, wire.UseDamageEquipParamType);
    way(told.BossActionCount, wire.BossActionCount);
    way(told.RandCount, wire.RandCount);
}
COMMAND_FIELDS(HateCommand, ActorRiseHateElementSocketType) {
    way(told.HateId, wire.HateId);
    way(told.TargetActorType, told.TargetActorId, wire.TargetActorId);
}
/// Asked for and granted alike.
template <class Way, Some<command::BuffCommand> Told, class Wire>
void Exchange(Way way, Told& told, Wire& wire) {
    way(told.BuffMasterId, wire.BuffMasterId);
    way(told.Level, wire.BuffLevel);
    way(told.OwnerActorType, told.OwnerActorId, wire.OwnerActorId);
    way(told.TargetActorType, told.TargetActorId, wire.TargetActorId);
    way(told.ApplyType, wire.ApplyType);
}
template <class Way, Some<command::StAilmentCommand> Told, class Wire>
void Exchange(Way way, Told& told, Wire& wire) {
    way(told.StAilmentId, wire.StAilmentMasterId);
    way(told.OwnerActorType, told.OwnerActorId, wire.OwnerActorId);
    way(told.TargetActorType, told.TargetActorId, wire.TargetActorId);
}

// --- enemies, monsters and buildings

/// Of whatever is spawned. Only what a player puts up has a direction of its own.
template <class Way, Some<command::SpawnActorCommand> Told, class Wire>
void Exchange(Way way, Told& told, Wire& wire) {
    way(told.SpawnActorMasterId, wire.SpawnActorMasterId);
    way(told.SpawnActorLevel, wire.SpawnActorLevel);
    way(told.OwenerType, told.OwenerId, wire.SpawnOwenerId);
    way(told.SpawnActorType, told.SpawnActorId, wire.SpawnActorId);
    way(told.SpawnHp, wire.SpawnHp);
    way(told.AreaId, wire.AreaId);
    way(told.RiseId, wire.RiseId);
}
COMMAND_FIELDS(SyncBuildingCommand, SyncBuildingElementSocketType) {
    way(told.OwnerActorId, wire.OwnerActorId);
    way(told.SpawnFrame, wire.SpawnFrame);
    way(told.SkillId, wire.SkillId);
    way(told.SkillLevel, wire.SkillLevel);
    way(told.OptionId, wire.OptionId);
    way(told.SpawnStartId, wire.SpawnStartId);
    way(told.TargetPosition, wire.TargetPosition);
}
COMMAND_FIELDS(BossAICommand, BossActionDecideElementSocketType) {
    way(told.ActionType, wire.ActionType);
    way(told.ActionId, wire.ActionId);
    way(told.ActionNumber, wire.ActionNumber);
    way(told.TargetActorType, told.TargetActorId, wire.TargetActorId);
}
COMMAND_FIELDS(SummonMonsterAICommand, SummonMonsterActionDecideElementSocketType) {
    way(told.SummonMonsterId, wire.SummonMonsterId);
    way(told.ActionType, wire.ActionType);
    way(told.ActionId, wire.ActionId);
    way(told.TargetActorType, told.TargetActorId, wire.TargetActorId);
}
COMMAND_FIELDS(BuildingActionCommand, BuildingActionElementSocketType) {
    way(told.BulidingId, wire.BuildingId);
    way(told.TargetActorType, told.TargetActorId, wire.TargetActorId);
}
COMMAND_FIELDS(ZakoTargetLock, ZakoTargetLockSocketType) {
    way(told.ActorId, wire.ActorId);
    way(told.TargetActorType, told.TargetActorId, wire.TargetActorId);
    way(told.CtrlID, wire.CtrlID);
    way(told.position, wire.position);
}
COMMAND_FIELDS(SpawnTutorialEnemyCommand, SpawnTutorialEnemySocketType) {
    way(told.PointId, wire.PointId);
    way(told.TargetActorId, wire.TargetId);
}
COMMAND_FIELDS(EliminateActorCommand, ElininateActorElementSocketType) { way(told.TargetActorId, wire.TargetActorID); }
COMMAND_FIELDS(EnemyBuildingDestroyCommand, EnemyDestroyBuildingSocketType) { way(told.ActorId, wire.ActorId); }
COMMAND_FIELDS(EnemyEscapeOutRangeCommand, EnemySpecialActionSocketType) {
    way(told.TargetActorId, wire.TargetActorId);
}

// --- treasures, parties and talk

COMMAND_FIELDS(PickingCommand, ActorPickingSocketType) {
    way(told.AreaId, wire.AreaId);
    way(told.PointId, wire.PointId);
}
COMMAND_FIELDS(TreasureBoxCommand, ActorTreasureBoxSocketType) {
    way(told.AreaId, wire.AreaId);
    way(told.PointId, wire.PointId);
}
COMMAND_FIELDS(DiscardTreasureCommand, ActorDiscardTreasureSocketType) {
    way(told.ItemId, wire.ItemId);
    way(told.CategoryId, wire.CategoryId);
    way(told.Num, wire.Num);
    way(told.WorldTreasureId, wire.WorldTreasureId);
}
COMMAND_FIELDS(BattleChatCommand, BattleChatSocketType) {
    way(told.StampId, wire.StampId);
    way(told.TargetType, wire.TargetType);
    way(told.Time, wire.Time);
    way(told.OwnMessageId, wire.OwnMessageId);
}
COMMAND_FIELDS(WorldSyncActor, WorldRequestSyncActorSocketType) { way(told.ActorType, told.ActorId, wire.ActorId); }
COMMAND_FIELDS(UpdatePartySettingCommand, UpdatePartySettingSocketType) { way(told.PlayStyle, wire.PlayStyle); }
COMMAND_FIELDS(WorldPartyOrderCommand, WorldPartyOrderSocketType) {
    way(told.OrderType, wire.OrderType);
    way(told.TargetActorId, wire.TargetActorId);
    way(told.PartyId, wire.PartyId);
}
COMMAND_FIELDS(WorldPlayerSearchCommand, WorldPlayerSearchSocketType) {
    way(told.TargetActorId, wire.TargetActorId);
    way(told.CommandType, wire.CommandType);
}
COMMAND_FIELDS(FriendActionCommand, FriendActionSocketType) {
    way(told.ActionType, wire.ActionType);
    way(told.OwnerActorId, wire.OwnerActorId);
    way(told.TargetActorId, wire.TargetActorId);
}

#undef COMMAND_FIELDS

}  // namespace Ostravins
