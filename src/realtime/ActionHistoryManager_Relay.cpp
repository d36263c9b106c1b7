#include <algorithm>

#include "realtime/ActionHistoryManager.h"
#include "realtime/CommandFields.h"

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

/// No packet is that long: who claims so acts at once, instead of keeping a slot for as long as he likes.
BattleStep Stamped(BattleStep gameFrame, const ElementSocketType& element) {
    constexpr std::int32_t longestPacket = 600;
    return gameFrame + (element.ClientRoomFrame > longestPacket ? 0 : element.ClientRoomFrame);
}
BattleStep Delayed(BattleStep gameFrame, const ElementSocketType& element) {
    return Stamped(gameFrame, element) + ActionHistoryManager::RelayDelayFrame;
}

command::SpawnActorCommand SpawnOf(const SpawnActorBase& message, RoomFrame serverRoomFrame, engine::Vec3 position) {
    command::SpawnActorCommand spawn{};
    Exchange(ToCommand{}, spawn, message);
    if (message.SpawnActorId == 0) spawn.SpawnActorType = ActorType::None;
    spawn.SpawnPosition = position;
    spawn.SpawnFrame = serverRoomFrame;
    return spawn;
}

/// Makes this the command's payload, with what the message says of it.
template <class Told, class Element>
Told& Hear(Data& data, Told Data::*payload, const Element& element) {
    Told& told = data.Begin(payload);
    Exchange(ToCommand{}, told, element);
    return told;
}

}  // namespace

/// Records a command of the message's sender.
#define RECORD_REMOTE(Type, Frame, Element) SetCommonCommandData(Element.ActorNr, ::ActionType::Type, Frame, false)
/// The same for what he does. It waits for all of his former packet, also when both arrive at once.
#define RECORD_ACT(Type, Frame, Element) \
    RECORD_REMOTE(Type, std::max(Frame, packetEnds[Element.ActorNr]), Element)

void ActionHistoryManager::RegistMoveCommandFromRelay(
    BattleStep gameFrame, const ActorCoordinateForMySelfElementSocketType& moveData, ActorType) {
    if (moveData.ArrivalFrame == 0) {  // it only tells where its sender is, as each packet does at its end
        packetEnds[moveData.ActorNr] = AfterWhatWasTold(gameFrame, moveData.ActorNr);
        return;
    }
    RECORD_ACT(Move, Delayed(gameFrame, moveData), moveData).Begin(&Data::MoveCommand) = {
        moveData.ArrivalFrame, moveData.TargetPosition};
}

void ActionHistoryManager::RegistAttackCommandFromRelay(BattleStep gameFrame,
                                                        const ActorStartAttackElementSocketType& element, ActorType) {
    Hear(RECORD_ACT(Attack, Delayed(gameFrame, element), element), &Data::AttackCommand, element);
}

void ActionHistoryManager::RegistAvoidCommandFromRelay(BattleStep gameFrame,
                                                       const ActorStartAvoidElementSocketType& element, ActorType) {
    Hear(RECORD_ACT(Avoid, Delayed(gameFrame, element), element), &Data::AvoidCommand, element);
}

void ActionHistoryManager::RegistDamageCommandFromRelay(
    BattleStep gameFrame, const ActorGiveDamageElementSocketType& element, engine::Vec3 targetPosition) {
    const Actor owner(element.OffenseOwnerActorID), offense(element.OffenseActorID), defense(element.DefenseActorID);
    const BattleStep frame = OnceHeStands(defense.Type, defense.Id, Delayed(gameFrame, element));
    DamageCommand& damage = RECORD_REMOTE(GiveDamage, frame, element).Begin(&Data::DamageCommand);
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

void ActionHistoryManager::RegistBossAIDecideCommandFromRelay(
    BattleStep gameFrame, const BossActionDecideElementSocketType& aiData, std::int32_t pathId) {
    auto& decision =
        Hear(RECORD_REMOTE(BossAIDecide, Delayed(gameFrame, aiData), aiData), &Data::BossAICommand, aiData);
    decision.ActorId = Actor(aiData.BossActorId).Id;
    decision.PathId = pathId;
    decision.Arg1 = aiData.Arg1;
    decision.IsDestroyBuildingMove = aiData.IsDestroyBuildingMove;
}

void ActionHistoryManager::RegistReadySkillCommandFromRelay(BattleStep gameFrame,
                                                            const ActorReadySkillElementSocketType& skillData) {
    Hear(RECORD_ACT(ReadySkill, Delayed(gameFrame, skillData), skillData), &Data::ReadySkillCommand, skillData);
}

void ActionHistoryManager::RegistUseSkillCommandFromRelay(BattleStep gameFrame,
                                                          const ActorUseSkillElementSocketType& skillData) {
    Hear(RECORD_ACT(UseSkill, Delayed(gameFrame, skillData), skillData), &Data::UseSkillCommand, skillData);
}

void ActionHistoryManager::RegistSyncBuildingCommandFromRelay(BattleStep gameFrame,
                                                              const SyncBuildingElementSocketType& command) {
    Hear(RECORD_REMOTE(SyncBuilding, Delayed(gameFrame, command), command), &Data::SyncBuildingCommand, command);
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
    Hear(RECORD_REMOTE(SummonMonsterAIDecide, Delayed(gameFrame, aiData), aiData), &Data::SummonMonsterAICommand,
         aiData);
}

void ActionHistoryManager::RegistAreaChangeCommandFromRelay(BattleStep gameFrame,
                                                            const ActorAreaChangeElementSocketType& areaChangeData) {
    Hear(RECORD_ACT(AreaChange, Delayed(gameFrame, areaChangeData), areaChangeData), &Data::AreaChangeCommand,
         areaChangeData);
}

void ActionHistoryManager::RegistBuffCommandFromRelay(BattleStep gameFrame, RoomFrame,
                                                      const ActorBuffUpdateElementSocketType& buffData) {
    const Actor target(buffData.TargetActorId);
    const BattleStep frame = OnceHeStands(target.Type, target.Id, Stamped(gameFrame, buffData));
    auto& buff = Hear(RECORD_REMOTE(BuffUpdate, frame, buffData), &Data::BuffCommand, buffData);
    buff.UpdateType = buffData.UpdateType;
    buff.RiseFlags = buffData.RiseFlags;
}

void ActionHistoryManager::RegistHateCommandFromRelay(BattleStep gameFrame, RoomFrame,
                                                      const ActorRiseHateElementSocketType& hateData) {
    Hear(RECORD_REMOTE(RiseHate, Stamped(gameFrame, hateData), hateData), &Data::HateCommand, hateData);
}

void ActionHistoryManager::RegistUseItemCommandFromRelay(BattleStep gameFrame, RoomFrame,
                                                         const ActorUseItemElementSocketType& itemData) {
    Hear(RECORD_ACT(UseItem, Stamped(gameFrame, itemData), itemData), &Data::UseItemCommand, itemData).ItemLevel = 1;
}

void ActionHistoryManager::RegistStAilmentCommandFromRelay(BattleStep gameFrame, RoomFrame,
                                                           const ActorStAilmentUpdateElementSocketType& ailmentData) {
    const Actor target(ailmentData.TargetActorId);
    const BattleStep frame = OnceHeStands(target.Type, target.Id, Stamped(gameFrame, ailmentData));
    auto& ailment = Hear(RECORD_REMOTE(StAilmentUpdate, frame, ailmentData), &Data::StAilmentCommand, ailmentData);
    ailment.UpdateType = ailmentData.UpdateType;
    ailment.Value = ailmentData.Value;
}

void ActionHistoryManager::RegistHealAtHomeCommandFromRelay(BattleStep gameFrame,
                                                            const ActorHealAtHomeElementSocketType& healAtHomeData) {
    RECORD_REMOTE(HealAtHome, AfterWhatWasTold(gameFrame), healAtHomeData);
}

void ActionHistoryManager::BattleFinishByActorCommandFromRelay(BattleStep gameFrame,
                                                               const ActorBattleFinishSocketType& battleFinishCommand) {
    Hear(RECORD_REMOTE(BattleFinishByActor, gameFrame, battleFinishCommand), &Data::BattleFinishByActorCommand,
         battleFinishCommand);
}

void ActionHistoryManager::RegistGoSpecialStateCommandFromRelay(BattleStep gameFrame,
                                                                const ActorGoSpecialStateSocketType& spStateData) {
    auto& state =
        RECORD_REMOTE(GoSpecialState, AfterWhatWasTold(gameFrame), spStateData).Begin(&Data::SpecialStateCommand);
    state.TargetActorId = spStateData.TargetActorId;
    state.StateType = spStateData.StateType;
    state.RoomFrame = RoomFrame{spStateData.ClientRoomFrame};
    state.SetParams(spStateData.Vec3Params, spStateData.IntParams);
}

void ActionHistoryManager::RegistReviveCommandFromRelay(BattleStep gameFrame, const ActorReviveSocketType& reviveData) {
    Hear(RECORD_REMOTE(Revive, AfterWhatWasTold(gameFrame), reviveData), &Data::ReviveCommand, reviveData);
}

void ActionHistoryManager::RegistContinueCommandFromRelay(BattleStep gameFrame,
                                                          const ActorContinueSocketType& continueData) {
    Hear(RECORD_REMOTE(Continue, AfterWhatWasTold(gameFrame), continueData), &Data::ContinueCommand, continueData);
}

void ActionHistoryManager::RegistLevelUpCommandFromRelay(BattleStep gameFrame,
                                                         const ActorLevelUpSocketType& levelUpData) {
    RECORD_REMOTE(Levelup, AfterWhatWasTold(gameFrame), levelUpData).Begin(&Data::LevelUpCommand) = {
        levelUpData.DeltaLevel, levelUpData.BattlePower};
}

void ActionHistoryManager::RegistBattleChatCommandFromRelay(
    BattleStep gameFrame, const BattleChatSocketType& battleChatData, std::int32_t messageHandle) {
    Hear(RECORD_REMOTE(BattleChat, gameFrame, battleChatData), &Data::BattleChatCommand, battleChatData).MessageHandle =
        messageHandle;
}

void ActionHistoryManager::RegistBattleChatCommandFromRelay(BattleStep gameFrame,
                                                            const BattleCampaignSocketType& campaignData) {
    RECORD_REMOTE(BattleCampaign, gameFrame, campaignData).Begin(&Data::BattleCampaignCommand) = {
        static_cast<std::uint8_t>(campaignData.State), campaignData.CampaignId};
}

void ActionHistoryManager::RegistUpdatePartySettingCommandFromRelay(
    BattleStep gameFrame, const UpdatePartySettingSocketType& partySettingData) {
    Hear(RECORD_REMOTE(UpdatePartySetting, gameFrame, partySettingData), &Data::UpdatePartySettingCommand,
         partySettingData)
        .ActorId = static_cast<std::uint32_t>(partySettingData.ActorNr);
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
    Hear(RECORD_REMOTE(WorldPartyOrder, gameFrame, partyOrderData), &Data::WorldPartyOrderCommand, partyOrderData)
        .OwnerActorId = static_cast<std::uint32_t>(partyOrderData.ActorNr);
}

void ActionHistoryManager::RegistFriendActionCommandFromRelay(BattleStep gameFrame,
                                                              const FriendActionSocketType& friendActionCommand) {
    Hear(Local(::ActionType::FriendAction, gameFrame), &Data::FriendActionCommand, friendActionCommand);
}

void ActionHistoryManager::RegistBuildingActionCommandFromRelay(
    BattleStep gameFrame, const BuildingActionElementSocketType& buildingActionCommand) {
    Hear(RECORD_REMOTE(BuildingAction, gameFrame, buildingActionCommand), &Data::BuildingActionCommand,
         buildingActionCommand);
}
