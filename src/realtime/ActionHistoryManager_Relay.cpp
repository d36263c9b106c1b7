#include <algorithm>

#include "realtime/ActionHistoryManager.h"
#include "realtime/ActionMessages.h"
#include "realtime/BattleFlowMessages.h"
#include "realtime/HitMessages.h"
#include "realtime/SocialMessages.h"
#include "realtime/SpawnMessages.h"

using namespace Ostravins;
using Data = ActionCommandData;

namespace {

constexpr std::size_t PartyPlaces = 4;

/// An actor of a message, taken apart.
struct Actor {
    explicit Actor(std::uint32_t id) { OstravinsSharedUtil::ConvertActorIdToTypeAndId(id, Type, Id); }
    ActorType Type{};
    std::uint32_t Id = 0;
};

template <class Element>
BattleStep Delayed(BattleStep gameFrame, const Element& element) {
    return gameFrame + element.ClientRoomFrame + ActionHistoryManager::RelayDelayFrame;
}
template <class Element>
BattleStep Stamped(BattleStep gameFrame, const Element& element) {
    return gameFrame + element.ClientRoomFrame;
}

command::SpawnActorCommand SpawnOf(const SpawnActorBase& message, RoomFrame serverRoomFrame, engine::Vec3 position) {
    const Actor owner(message.SpawnOwenerId), spawned(message.SpawnActorId);
    command::SpawnActorCommand spawn{};
    spawn.OwenerType = owner.Type;
    spawn.OwenerId = owner.Id;
    spawn.SpawnActorMasterId = message.SpawnActorMasterId;
    spawn.SpawnActorLevel = message.SpawnActorLevel;
    spawn.SpawnActorId = spawned.Id;
    spawn.SpawnActorType = message.SpawnActorId == 0 ? ActorType::None : spawned.Type;
    spawn.SpawnPosition = position;
    spawn.SpawnFrame = serverRoomFrame;
    spawn.SpawnHp = message.SpawnHp;
    spawn.AreaId = message.AreaId;
    spawn.RiseId = message.RiseId;
    return spawn;
}

}  // namespace

/// Records a command of the message's sender.
#define RECORD_REMOTE(Type, Frame, Element) SetCommonCommandData(Element.ActorNr, ::ActionType::Type, Frame, false)

void ActionHistoryManager::RegistMoveCommandFromRelay(BattleStep gameFrame,
                                                      const ActorCoordinateForMySelfElementSocketType& moveData,
                                                      ActorType) {
    if (moveData.ArrivalFrame == 0) return;  // it only tells where its sender is
    RECORD_REMOTE(Move, Delayed(gameFrame, moveData), moveData).Begin(&Data::MoveCommand) = {moveData.ArrivalFrame,
                                                                                             moveData.TargetPosition};
}

void ActionHistoryManager::RegistAttackCommandFromRelay(BattleStep gameFrame,
                                                        const ActorStartAttackElementSocketType& element, ActorType) {
    RECORD_REMOTE(Attack, Delayed(gameFrame, element), element).Begin(&Data::AttackCommand) = {
        element.AttackPatternId, false, element.TargetPosition, element.SpawnBulletId, element.SpawnBulletMasterId};
}

void ActionHistoryManager::RegistAvoidCommandFromRelay(BattleStep gameFrame,
                                                       const ActorStartAvoidElementSocketType& element, ActorType) {
    RECORD_REMOTE(Avoid, Delayed(gameFrame, element), element).Begin(&Data::AvoidCommand) = {element.ArrivalFrame,
                                                                                             element.TargetPosition};
}

void ActionHistoryManager::RegistDamageCommandFromRelay(BattleStep gameFrame,
                                                        const ActorGiveDamageElementSocketType& element,
                                                        engine::Vec3 targetPosition) {
    const Actor owner(element.OffenseOwnerActorID), offense(element.OffenseActorID), defense(element.DefenseActorID);
    DamageCommand& damage = RECORD_REMOTE(GiveDamage, Delayed(gameFrame, element), element).Begin(&Data::DamageCommand);
    damage.ActionId = element.ActionId;
    damage.Level = 1;
    damage.Damage = element.Damage;
    damage.RemainHp = element.RemainHp;
    damage.DrainHpPercent = element.DrainHpPercent;
    damage.KillDrainHpPercent = element.KillDrainHpPercent;
    damage.HitPosition = targetPosition;
    damage.OffenseOwnerActorType = owner.Type;
    damage.OffenseOwnerActorId = owner.Id;
    damage.OffenseActorType = offense.Type;
    damage.OffenseActorId = offense.Id;
    damage.DefenseActorType = defense.Type;
    damage.DefenseActorId = defense.Id;
    damage.SetAttribute(element.Attribute);
    damage.AttributeValue = element.AttributeValue;
    damage.SetHealAttribute(element.HealAttribute);
    damage.RiseId = element.RiseId;
    damage.UseDamageEquipParamType = element.UseDamageEquipParamType;
    damage.attackAttribute = element.attackAttribute;
}

void ActionHistoryManager::RegistGameResultCommand(BattleStep gameFrame,
                                                   const GameResultElementSocketType& resultData) {
    RECORD_REMOTE(GameResult, Delayed(gameFrame, resultData), resultData).Begin(&Data::GameResultCommand) = {
        static_cast<std::int32_t>(resultData.Result), resultData.FinalTargetId, resultData.FinalAttackerId};
}

void ActionHistoryManager::RegistBossAIDecideCommandFromRelay(BattleStep gameFrame,
                                                              const BossActionDecideElementSocketType& aiData,
                                                              std::int32_t pathId) {
    const Actor target(aiData.TargetActorId);
    RECORD_REMOTE(BossAIDecide, Delayed(gameFrame, aiData), aiData).Begin(&Data::BossAICommand) = {
        Actor(aiData.BossActorId).Id,
        aiData.ActionType,
        aiData.ActionId,
        target.Type,
        target.Id,
        pathId,
        aiData.ActionNumber,
        aiData.Arg1,
        aiData.IsDestroyBuildingMove};
}

void ActionHistoryManager::RegistReadySkillCommandFromRelay(BattleStep gameFrame,
                                                            const ActorReadySkillElementSocketType& skillData) {
    const Actor owner(skillData.SkillOwenerActorId);
    RECORD_REMOTE(ReadySkill, Delayed(gameFrame, skillData), skillData).Begin(&Data::ReadySkillCommand) = {
        owner.Type, owner.Id, skillData.SkillId, skillData.SkillLevel, skillData.SpawnStartId, skillData.OptionId};
}

void ActionHistoryManager::RegistUseSkillCommandFromRelay(BattleStep gameFrame,
                                                          const ActorUseSkillElementSocketType& skillData) {
    const Actor owner(skillData.SkillOwenerActorId), target(skillData.TargetActorId);
    RECORD_REMOTE(UseSkill, Delayed(gameFrame, skillData), skillData).Begin(&Data::UseSkillCommand) = {
        owner.Type,
        owner.Id,
        skillData.SkillId,
        skillData.SkillLevel,
        target.Type,
        target.Id,
        skillData.TargetPosition,
        skillData.SpawnStartId,
        skillData.ActionRiseFrame,
        skillData.OptionId};
}

void ActionHistoryManager::RegistSyncBuildingCommandFromRelay(BattleStep gameFrame,
                                                              const SyncBuildingElementSocketType& command) {
    RECORD_REMOTE(SyncBuilding, Delayed(gameFrame, command), command).Begin(&Data::SyncBuildingCommand) = {
        command.OwnerActorId, command.SpawnFrame,   command.SkillId,       command.SkillLevel,
        command.OptionId,     command.SpawnStartId, command.TargetPosition};
}

void ActionHistoryManager::RegistSpawnActorCommandFromRelay(BattleStep gameFrame, RoomFrame serverRoomFrame,
                                                            const SpawnActorElementSocketType& spawnData,
                                                            engine::Vec3 position, std::int32_t rotationY) {
    auto& spawn = RECORD_REMOTE(SpawnActor, Delayed(gameFrame, spawnData), spawnData).Begin(&Data::SpawnActorCommand);
    spawn = SpawnOf(spawnData, serverRoomFrame, position);
    spawn.SpawnRotationY = rotationY;
}

void ActionHistoryManager::RegistSpawnEnemyCommandFromRelay(BattleStep gameFrame, RoomFrame serverRoomFrame,
                                                            const SpawnEnemyElementSocketType& spawnData,
                                                            engine::Vec3 position) {
    auto& spawn = RECORD_REMOTE(SpawnActor, Delayed(gameFrame, spawnData), spawnData).Begin(&Data::SpawnActorCommand);
    spawn = SpawnOf(spawnData, serverRoomFrame, position);
    spawn.IsBoss = spawnData.IsBoss;
    spawn.TriggerId = spawnData.TriggerId;
    if (spawnData.IsBoss && spawnData.ActorNr != 0) spawn.SpawnHp = 10;
}

void ActionHistoryManager::RegistSummonMonsterAIDecideCommandFromRelay(
    BattleStep gameFrame, RoomFrame, const SummonMonsterActionDecideElementSocketType& aiData) {
    const Actor target(aiData.TargetActorId);
    RECORD_REMOTE(SummonMonsterAIDecide, Delayed(gameFrame, aiData), aiData).Begin(&Data::SummonMonsterAICommand) = {
        aiData.SummonMonsterId, aiData.ActionType, aiData.ActionId, target.Type, target.Id};
}

void ActionHistoryManager::RegistAreaChangeCommandFromRelay(BattleStep gameFrame,
                                                            const ActorAreaChangeElementSocketType& areaChangeData) {
    const Actor actor(areaChangeData.ChangeActorId);
    RECORD_REMOTE(AreaChange, Delayed(gameFrame, areaChangeData), areaChangeData).Begin(&Data::AreaChangeCommand) = {
        actor.Type, actor.Id, areaChangeData.AreaId, areaChangeData.PointId, areaChangeData.IsRespawnPoint};
}

void ActionHistoryManager::RegistBuffCommandFromRelay(BattleStep gameFrame, RoomFrame,
                                                      const ActorBuffUpdateElementSocketType& buffData) {
    const Actor owner(buffData.OwnerActorId), target(buffData.TargetActorId);
    auto& buff = RECORD_REMOTE(BuffUpdate, Stamped(gameFrame, buffData), buffData).Begin(&Data::BuffCommand);
    buff.BuffMasterId = buffData.BuffMasterId;
    buff.Level = buffData.BuffLevel;
    buff.OwnerActorType = owner.Type;
    buff.OwnerActorId = owner.Id;
    buff.TargetActorType = target.Type;
    buff.TargetActorId = target.Id;
    buff.ApplyType = buffData.ApplyType;
    buff.UpdateType = buffData.UpdateType;
    buff.RiseFlags = buffData.RiseFlags;
}

void ActionHistoryManager::RegistHateCommandFromRelay(BattleStep gameFrame, RoomFrame,
                                                      const ActorRiseHateElementSocketType& hateData) {
    const Actor target(hateData.TargetActorId);
    RECORD_REMOTE(RiseHate, Stamped(gameFrame, hateData), hateData).Begin(&Data::HateCommand) = {
        hateData.HateId, target.Id, target.Type};
}

void ActionHistoryManager::RegistUseItemCommandFromRelay(BattleStep gameFrame, RoomFrame,
                                                         const ActorUseItemElementSocketType& itemData) {
    RECORD_REMOTE(UseItem, Stamped(gameFrame, itemData), itemData).Begin(&Data::UseItemCommand) = {
        itemData.ItemMasterId, 1};
}

void ActionHistoryManager::RegistStAilmentCommandFromRelay(BattleStep gameFrame, RoomFrame,
                                                           const ActorStAilmentUpdateElementSocketType& ailmentData) {
    const Actor owner(ailmentData.OwnerActorId), target(ailmentData.TargetActorId);
    RECORD_REMOTE(StAilmentUpdate, Stamped(gameFrame, ailmentData), ailmentData).Begin(&Data::StAilmentCommand) = {
        ailmentData.StAilmentMasterId, owner.Type,       owner.Id, target.Type, target.Id,
        ailmentData.UpdateType,        ailmentData.Value};
}

void ActionHistoryManager::RegistHealAtHomeCommandFromRelay(BattleStep gameFrame,
                                                            const ActorHealAtHomeElementSocketType& healAtHomeData) {
    RECORD_REMOTE(HealAtHome, gameFrame, healAtHomeData);
}

void ActionHistoryManager::BattleFinishByActorCommandFromRelay(BattleStep gameFrame,
                                                               const ActorBattleFinishSocketType& battleFinishCommand) {
    RECORD_REMOTE(BattleFinishByActor, gameFrame, battleFinishCommand).Begin(&Data::BattleFinishByActorCommand) = {
        battleFinishCommand.Type};
}

void ActionHistoryManager::RegistGoSpecialStateCommandFromRelay(BattleStep gameFrame,
                                                                const ActorGoSpecialStateSocketType& spStateData) {
    auto& state = RECORD_REMOTE(GoSpecialState, gameFrame, spStateData).Begin(&Data::SpecialStateCommand);
    state.TargetActorId = spStateData.TargetActorId;
    state.StateType = spStateData.StateType;
    state.RoomFrame = RoomFrame{spStateData.ClientRoomFrame};
    state.SetParams(spStateData.Vec3Params, spStateData.IntParams);
}

void ActionHistoryManager::RegistReviveCommandFromRelay(BattleStep gameFrame, const ActorReviveSocketType& reviveData) {
    RECORD_REMOTE(Revive, gameFrame, reviveData).Begin(&Data::ReviveCommand) = {reviveData.IsUseCrystal};
}

void ActionHistoryManager::RegistContinueCommandFromRelay(BattleStep gameFrame,
                                                          const ActorContinueSocketType& continueData) {
    RECORD_REMOTE(Continue, gameFrame, continueData).Begin(&Data::ContinueCommand) = {continueData.IsContinue};
}

void ActionHistoryManager::RegistLevelUpCommandFromRelay(BattleStep gameFrame,
                                                         const ActorLevelUpSocketType& levelUpData) {
    RECORD_REMOTE(Levelup, gameFrame, levelUpData).Begin(&Data::LevelUpCommand) = {levelUpData.DeltaLevel,
                                                                                   levelUpData.BattlePower};
}

void ActionHistoryManager::RegistBattleChatCommandFromRelay(BattleStep gameFrame,
                                                            const BattleChatSocketType& battleChatData,
                                                            std::int32_t messageHandle) {
    RECORD_REMOTE(BattleChat, gameFrame, battleChatData).Begin(&Data::BattleChatCommand) = {
        messageHandle, battleChatData.StampId, battleChatData.TargetType, battleChatData.Time,
        battleChatData.OwnMessageId};
}

void ActionHistoryManager::RegistBattleChatCommandFromRelay(BattleStep gameFrame,
                                                            const BattleCampaignSocketType& campaignData) {
    RECORD_REMOTE(BattleCampaign, gameFrame, campaignData).Begin(&Data::BattleCampaignCommand) = {
        static_cast<std::uint8_t>(campaignData.State), campaignData.CampaignId};
}

void ActionHistoryManager::RegistUpdatePartySettingCommandFromRelay(
    BattleStep gameFrame, const UpdatePartySettingSocketType& partySettingData) {
    RECORD_REMOTE(UpdatePartySetting, gameFrame, partySettingData).Begin(&Data::UpdatePartySettingCommand) = {
        static_cast<std::uint32_t>(partySettingData.ActorNr), 0, partySettingData.PlayStyle};
}

void ActionHistoryManager::RegistUpdatePartyConditionFromRelay(BattleStep gameFrame,
                                                               const UpdatePartyConditionSocketType& partyUpdateData) {
    auto& party =
        RECORD_REMOTE(UpdatePartyCondition, gameFrame, partyUpdateData).Begin(&Data::UpdatePartyConditionCommand);
    std::uint32_t members[PartyPlaces] = {};
    // The count comes from the network, the command has four places.
    const std::size_t count =
        std::min<std::size_t>({partyUpdateData.PlayerNum, partyUpdateData.PlayerIds.size(), PartyPlaces});
    for (std::size_t i = 0; i < count; ++i) members[i] = partyUpdateData.PlayerIds[i];
    party = {
        partyUpdateData.PartyId,       static_cast<std::int32_t>(count), members[0], members[1], members[2], members[3],
        partyUpdateData.LeaderActorId, partyUpdateData.UpdateFactor};
}

void ActionHistoryManager::RegistWorldPartyOrderCommandFromRelay(BattleStep gameFrame,
                                                                 const WorldPartyOrderSocketType& partyOrderData) {
    RECORD_REMOTE(WorldPartyOrder, gameFrame, partyOrderData).Begin(&Data::WorldPartyOrderCommand) = {
        static_cast<std::uint8_t>(partyOrderData.OrderType), static_cast<std::uint32_t>(partyOrderData.ActorNr),
        partyOrderData.TargetActorId, partyOrderData.PartyId};
}

void ActionHistoryManager::RegistFriendActionCommandFromRelay(BattleStep gameFrame,
                                                              const FriendActionSocketType& friendActionCommand) {
    Local(::ActionType::FriendAction, gameFrame).Begin(&Data::FriendActionCommand) = {
        friendActionCommand.ActionType, friendActionCommand.OwnerActorId, friendActionCommand.TargetActorId};
}

void ActionHistoryManager::RegistBuildingActionCommandFromRelay(
    BattleStep gameFrame, const BuildingActionElementSocketType& buildingActionCommand) {
    const Actor target(buildingActionCommand.TargetActorId);
    RECORD_REMOTE(BuildingAction, gameFrame, buildingActionCommand).Begin(&Data::BuildingActionCommand) = {
        buildingActionCommand.BuildingId, target.Type, target.Id};
}
