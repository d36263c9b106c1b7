#include "realtime/ActionHistoryManager.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "battle/actors/ActorBase.h"
#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/world/HitEvent.h"
#include "engine/Log.h"
#include "realtime/SocialMessages.h"

using Data = ActionCommandData;

void ActionHistoryManager::Init() {
    orderId = 0;
    packetEnds.clear();
    if (actionHistory.empty()) {
        actionHistory.resize(ActionHisotryMaxNum);
        sortedIndexs.reserve(ActionHisotryMaxNum);
        relaySendData.reserve(RelaySendDataMax);
    }
    for (Data& slot : actionHistory) slot.CheckFlag = true;
    isWaiting.assign(actionHistory.size(), false);
    sortedIndexs.clear();
}

std::size_t ActionHistoryManager::TakeSlot() {
    const std::size_t size = actionHistory.size();
    for (std::size_t step = 1; step <= size; ++step)
        if (const std::size_t at = (curHistoryIndex + step) % size; !isWaiting[at]) return at;
    actionHistory.resize(size * 2);
    isWaiting.resize(size * 2);
    return size;
}

Data& ActionHistoryManager::SetCommonCommandData(std::int32_t commandOwenerId, ActionType actionType,
                                                 BattleStep gameFrame, bool isTemp) {
    if (!isTemp) {
        curHistoryIndex = TakeSlot();
        isWaiting[curHistoryIndex] = true;
        sortedIndexs.push_back({curHistoryIndex, gameFrame, orderId});
        isAdded = true;
    }
    Data& data = isTemp ? temporaryCommand : actionHistory[curHistoryIndex];
    data.CommandOwenerId = commandOwenerId;
    data.OrderId = isTemp ? orderId : orderId++;
    data.ActionType = actionType;
    data.CheckFlag = false;
    data.RiseFrame = gameFrame;
    return data;
}

void ActionHistoryManager::AddRelaySendData(const Data& data) {
    if (relaySendData.size() < RelaySendDataMax) return relaySendData.push_back(data);
    if (!std::exchange(isFull, true)) engine::LogWarning("battle commands are not sent: too many in one packet");
}

void ActionHistoryManager::Sort() {
    if (!isAdded) return;
    isAdded = false;
    std::ranges::sort(sortedIndexs, [](const HistorySortInfo& a, const HistorySortInfo& b) {
        return std::pair(a.Frame, a.OrderId) < std::pair(b.Frame, b.OrderId);
    });
}

BattleStep ActionHistoryManager::AfterWhatWasTold(BattleStep gameFrame, std::optional<std::int32_t> ownerId) const {
    BattleStep last = gameFrame;
    for (const HistorySortInfo& one : sortedIndexs)
        if (one.Frame <= gameFrame + LongestClaim && (!ownerId || actionHistory[one.Index].CommandOwenerId == *ownerId))
            last = std::max(last, one.Frame);
    return last;
}

bool ActionHistoryManager::IsSpawnOf(const HistorySortInfo& waiting, ActorType type, std::uint32_t actorId) const {
    const Data& data = actionHistory[waiting.Index];
    if (data.ActionType == ActionType::SyncBuilding)
        return type == ActorType::Building && data.SyncBuildingCommand.SpawnStartId == actorId;
    return data.ActionType == ActionType::SpawnActor && data.SpawnActorCommand.SpawnActorType == type &&
           data.SpawnActorCommand.SpawnActorId == actorId;
}

BattleStep ActionHistoryManager::OnceHeStands(ActorType type, std::uint32_t actorId, BattleStep frame) const {
    for (const HistorySortInfo& one : sortedIndexs)
        if (IsSpawnOf(one, type, actorId)) frame = std::max(frame, one.Frame + 1);
    return frame;
}

void ActionHistoryManager::ForgetSpawn(ActorType type, std::uint32_t actorId) {
    std::erase_if(sortedIndexs, [&](const HistorySortInfo& one) {
        const bool isGone = IsSpawnOf(one, type, actorId);
        if (isGone) isWaiting[one.Index] = false;
        return isGone;
    });
}

bool ActionHistoryManager::IsRevivalWaiting(BattleStep gameFrame, std::uint32_t playerId) const {
    return std::ranges::any_of(sortedIndexs, [&](const HistorySortInfo& one) {
        const Data& data = actionHistory[one.Index];
        return one.Frame <= gameFrame + LongestClaim && data.CommandOwenerId == static_cast<std::int32_t>(playerId) &&
               (data.ActionType == ActionType::Revive || data.ActionType == ActionType::AreaChange);
    });
}

void ActionHistoryManager::Forget(std::size_t raised) {
    for (std::size_t i = 0; i < raised; ++i) isWaiting[sortedIndexs[i].Index] = false;
    sortedIndexs.erase(sortedIndexs.begin(), sortedIndexs.begin() + static_cast<std::ptrdiff_t>(raised));
}

void ActionHistoryManager::RegistMoveCommand(BattleStep gameFrame, std::int32_t actionTime, ActorType, std::uint32_t,
                                             engine::Vec3 targetPosition, bool isOnlyRelay) {
    Data& data = SetCommonCommandData(MyActorNr(), ActionType::Move, gameFrame, isOnlyRelay);
    data.Begin(&Data::MoveCommand) = {actionTime, targetPosition};
    AddRelaySendData(data);
}

void ActionHistoryManager::RegistAttackCommand(BattleStep gameFrame, ActorType, std::uint32_t, std::int32_t attackId,
                                               engine::Vec3 targetPosition, std::uint32_t spawnId) {
    Data& data = Local(ActionType::Attack, gameFrame);
    auto& attack = data.Begin(&Data::AttackCommand);
    attack.AttackId = attackId;
    attack.TargetPosition = targetPosition;
    attack.SpawnId = spawnId;
    AddRelaySendData(data);
}

void ActionHistoryManager::RegistAvoidCommand(BattleStep gameFrame, std::int32_t actionTime, ActorType, std::uint32_t,
                                              engine::Vec3 targetPosition) {
    Data& data = Local(ActionType::Avoid, gameFrame);
    data.Begin(&Data::AvoidCommand) = {actionTime, targetPosition};
    AddRelaySendData(data);
}

void ActionHistoryManager::RegistReadySkillCommand(
    BattleStep gameFrame, LocalTime, std::uint32_t skillId, std::uint32_t skillLevel, std::uint32_t spawnStartId,
    std::uint32_t optionId, const ActorBase& owenerPlayer, bool isOnlyRelay) {
    Data& data = SetCommonCommandData(MyActorNr(), ActionType::ReadySkill, gameFrame, isOnlyRelay);
    data.Begin(&Data::ReadySkillCommand) = {
        owenerPlayer.ActorType(), owenerPlayer.ActorId(), skillId, skillLevel, spawnStartId, optionId};
    AddRelaySendData(data);
}

void ActionHistoryManager::RegistUseSkillCommand(BattleStep gameFrame, const command::UseSkillCommand& useSkillData,
                                                 bool isOnlyRelay) {
    Data& data = SetCommonCommandData(MyActorNr(), ActionType::UseSkill, gameFrame, isOnlyRelay);
    data.Begin(&Data::UseSkillCommand) = useSkillData;
    AddRelaySendData(data);
}

void ActionHistoryManager::RegistSpawnActorCommand(
    BattleStep gameFrame, RoomFrame clientRoomFrame, std::uint32_t spawnActorMasterId, std::uint32_t spawnActorLevel,
    ActorType spawnActorType, std::uint32_t spawnActorId, ActorType spawnOwenerType, std::uint32_t spawnOwenerId,
    engine::Vec3 targetPosition, std::uint8_t areaId, std::uint32_t riseId, std::int32_t hp,
    std::int32_t spawnRotationY) {
    Data& data = Local(ActionType::SpawnActor, gameFrame);
    auto& spawn = data.Begin(&Data::SpawnActorCommand);
    spawn.OwenerType = spawnOwenerType;
    spawn.OwenerId = spawnOwenerId;
    spawn.SpawnActorMasterId = spawnActorMasterId;
    spawn.SpawnActorLevel = spawnActorLevel;
    spawn.SpawnActorId = spawnActorId;
    spawn.SpawnActorType = spawnActorType;
    spawn.SpawnPosition = targetPosition;
    spawn.SpawnRotationY = spawnRotationY;
    spawn.SpawnFrame = clientRoomFrame;
    spawn.SpawnHp = hp;
    spawn.AreaId = areaId;
    spawn.RiseId = riseId;
    AddRelaySendData(data);
}

void ActionHistoryManager::RegistSummonMonsterAIDecideCommand(
    BattleStep gameFrame, std::uint32_t actorId, ActorType targetActorType, std::uint32_t targetActorId,
    BehaviorActionType actionType, std::int32_t actionId) {
    Data& data = Local(ActionType::SummonMonsterAIDecide, gameFrame);
    data.Begin(&Data::SummonMonsterAICommand) = {actorId, actionType, actionId, targetActorType, targetActorId};
    AddRelaySendData(data);
}

void ActionHistoryManager::RegistHateCommand(BattleStep gameFrame, std::uint32_t, ActorType targetActorType,
                                             std::uint32_t targetActorId, std::uint32_t hateId, bool isSendRelay) {
    Data& data = Local(ActionType::RiseHate, gameFrame);
    data.Begin(&Data::HateCommand) = {hateId, targetActorId, targetActorType};
    if (isSendRelay) AddRelaySendData(data);
}

void ActionHistoryManager::RegistUseItemCommand(BattleStep gameFrame, const command::UseItemCommand& useItemCommand,
                                                const ActorBase&) {
    Data& data = Local(ActionType::UseItem, gameFrame);
    data.Begin(&Data::UseItemCommand) = useItemCommand;
    AddRelaySendData(data);
}

void ActionHistoryManager::RegistAreaChangeCommand(ActorType actorType, std::uint32_t actorId, BattleStep gameFrame,
                                                   std::uint8_t toAreaId, std::uint8_t toPointId, bool isRespawnPoint) {
    Data& data = Local(ActionType::AreaChange, gameFrame);
    data.Begin(&Data::AreaChangeCommand) = {actorType, actorId, toAreaId, toPointId, isRespawnPoint};
    AddRelaySendData(data);
}

void ActionHistoryManager::RegistGoSpecialStateCommand(
    BattleStep gameFrame, LocalTime, RoomFrame roomFrame, ActorSpecialState stateType,
    const engine::List<engine::Vec3>& vec3Params, const engine::List<std::int32_t>& intParams) {
    Data& data = Local(ActionType::GoSpecialState, gameFrame);
    auto& state = data.Begin(&Data::SpecialStateCommand);
    state.TargetActorId = static_cast<std::uint32_t>(MyActorNr());
    state.StateType = static_cast<std::uint8_t>(stateType);
    state.RoomFrame = roomFrame;
    state.SetParams(vec3Params, intParams);
    AddRelaySendData(data);
}

void ActionHistoryManager::RegistDamageCommand(BattleStep gameFrame, const HitEvent& hitEvent,
                                               const Ostravins::OstravinsDamageParameter_DamageResult& damageResult) {
    DamageCommand& damage = Local(ActionType::DamageAction, gameFrame).Begin(&Data::DamageCommand);
    damage.ActionId = hitEvent.AttackId;
    damage.Level = hitEvent.Level;
    damage.Damage = damageResult.Damage;
    damage.RemainHp = static_cast<std::int32_t>(damageResult.RemainHp);
    damage.DrainHpPercent = damageResult.DrainHpPercent;
    damage.KillDrainHpPercent = damageResult.KillDrainHpPercent;
    damage.OffenseOwnerActorType = hitEvent.OffenseOwnerActorType;
    damage.OffenseOwnerActorId = hitEvent.OffenseOwnerActorId;
    damage.OffenseActorType = hitEvent.OffenseActorType;
    damage.OffenseActorId = hitEvent.OffenseActorId;
    damage.DefenseActorType = hitEvent.DefenseActorType;
    damage.DefenseActorId = hitEvent.DefenseActorId;
    damage.HitPosition = hitEvent.HitPosition;
    damage.SetAttribute(damageResult.Attribute());
    damage.AttributeValue = damageResult.AttributeValue;
    damage.SetHealAttribute(damageResult.HealAttribute());
    damage.RiseId = hitEvent.RiseId;
    damage.UseDamageEquipParamType = hitEvent.UseDamageEquipParamType;
    damage.attackAttribute = damageResult.attackAttribute;
    damage.MinHp = damageResult.MinHp;
}

void ActionHistoryManager::RegistFriendRankUp(BattleStep gameFrame, const Ostravins::FriendRankUpSocketType& message) {
    Local(ActionType::FriendRankUp, gameFrame).Begin(&Data::FriendRankUpCommand) = {
        message.TargetActorId, message.Point};
}

void ActionHistoryManager::RegisterDailyMissionClear(BattleStep gameFrame,
                                                     const Ostravins::DailyMissionClearSocketType& message) {
    Local(ActionType::DailyMissionClear, gameFrame).Begin(&Data::DailyMissionClearCommand) = {message.MissionId};
}

void ActionHistoryManager::RegistHitCommand(BattleStep gameFrame, LocalTime gameTime, const HitEvent& hitEvent,
                                            std::uint8_t bossActionCount) {
    Data& data = SentOnly(ActionType::HitEvent, gameFrame);
    data.ClientTime = gameTime;
    data.Begin(&Data::HitCommand) = {
        hitEvent.AttackId,         hitEvent.Level,
        hitEvent.IsHeal,           hitEvent.IsBackAttack,
        hitEvent.OffenseActorType, hitEvent.OffenseActorId,
        hitEvent.DefenseActorType, hitEvent.DefenseActorId,
        hitEvent.RiseId,           hitEvent.UseDamageEquipParamType,
        bossActionCount,           hitEvent.RandCount,
        hitEvent.HitPosition};
    AddRelaySendData(data);
}

void ActionHistoryManager::RegistBossAIDecideCommand(BattleStep gameFrame, LocalTime gameTime, std::uint32_t actorId,
                                                     const Ostravins::AIShared::EnemyAIData& enemyData,
                                                     std::int32_t pathFindId) {
    Data& data = SentOnly(ActionType::BossAIDecide, gameFrame);
    data.ClientTime = gameTime;
    auto& decision = data.Begin(&Data::BossAICommand);
    decision.ActorId = actorId;
    decision.ActionType = enemyData.ActionType;
    decision.ActionId = enemyData.ActionId;
    decision.TargetActorType = enemyData.TargetActorType;
    decision.TargetActorId = enemyData.TargetActorId;
    decision.PathId = pathFindId;
    decision.ActionNumber = enemyData.ActionNumber;
    AddRelaySendData(data);
}

void ActionHistoryManager::RegistBuffCommand(
    BattleStep gameFrame, ActorType actionOwenerType, std::uint32_t actionOwnerId, std::uint32_t masterId,
    std::int32_t level, ActorType targetActorType, std::uint32_t targetActorId,
    StatusEffectContainer_ApplyType applyType, std::int32_t enemySignature, bool buildingOff) {
    Data& data = SentOnly(ActionType::BuffRequest, gameFrame);
    auto& buff = data.Begin(&Data::BuffCommand);
    buff.BuffMasterId = masterId;
    buff.Level = level;
    buff.OwnerActorType = actionOwenerType;
    buff.OwnerActorId = actionOwnerId;
    buff.TargetActorType = targetActorType;
    buff.TargetActorId = targetActorId;
    buff.ApplyType = applyType;
    buff.EnemySignature = enemySignature;
    buff.BuildingOff = buildingOff;
    AddRelaySendData(data);
}

void ActionHistoryManager::RegistStAilmentCommand(BattleStep gameFrame, std::uint32_t masterId, ActorType ownerType,
                                                  std::uint32_t ownerId, ActorType targetType, std::uint32_t targetId) {
    Data& data = SentOnly(ActionType::StAilmentRequest, gameFrame);
    data.Begin(&Data::StAilmentCommand) = {masterId, ownerType, ownerId, targetType, targetId, {}, 0};
    AddRelaySendData(data);
}

/// Most of what is only sent has but a few plain values.
#define SENT_ONLY(Type, Payload, ...)                         \
    Data& data = SentOnly(ActionType::Type, gameFrame);       \
    data.Begin(&Data::Payload) = {__VA_ARGS__};               \
    AddRelaySendData(data);

void ActionHistoryManager::RegistBattleFinishCommand(BattleStep gameFrame, LocalTime, std::uint8_t type) {
    SENT_ONLY(BattleFinishByActor, BattleFinishByActorCommand, type)
}
void ActionHistoryManager::RegistReviveCommand(BattleStep gameFrame, bool isUseCrystal) {
    SENT_ONLY(Revive, ReviveCommand, isUseCrystal)
}
void ActionHistoryManager::RegistContinueCommand(BattleStep gameFrame, bool IsContinue) {
    SENT_ONLY(Continue, ContinueCommand, IsContinue)
}
void ActionHistoryManager::RegistPickingCommand(BattleStep gameFrame, LocalTime, std::uint8_t areaId,
                                                std::uint8_t pointId) {
    SENT_ONLY(Picking, PickingCommand, areaId, pointId)
}
void ActionHistoryManager::RegistBattleChatCommand(BattleStep gameFrame, std::int32_t msgHandle, std::uint32_t stampId,
                                                   Ostravins::ChatTargetType targetType, std::uint32_t ownMessageId) {
    SENT_ONLY(BattleChat, BattleChatCommand, msgHandle, stampId, targetType, AppDelegator::Instance()->ServerTime(),
              ownMessageId)
}
void ActionHistoryManager::RegistTreasureBoxCommand(BattleStep gameFrame, LocalTime, std::uint8_t areaId,
                                                    std::uint8_t pointId) {
    SENT_ONLY(TreasureBox, TreasureBoxCommand, areaId, pointId)
}
void ActionHistoryManager::RegistDiscardTreasureCommand(BattleStep gameFrame, LocalTime, std::uint32_t itemId,
                                                        std::uint8_t categoryId, std::uint8_t num,
                                                        std::uint32_t worldTreasureId) {
    SENT_ONLY(DiscardTreasure, DiscardTreasureCommand, itemId, categoryId, num, worldTreasureId)
}
void ActionHistoryManager::RegistWorldRequestSyncActor(BattleStep gameFrame, LocalTime, std::uint32_t actorId,
                                                       ActorType actorType) {
    SENT_ONLY(WorldSyncActor, WorldSyncActorCommand, actorType, actorId)
}
void ActionHistoryManager::RegistUpdatePartySettingCommand(BattleStep gameFrame, Ostravins::PartyPlayStyle playStyle) {
    SENT_ONLY(UpdatePartySetting, UpdatePartySettingCommand, static_cast<std::uint32_t>(MyActorNr()), 0, playStyle)
}
void ActionHistoryManager::RegistWorldPartyOrderCommand(BattleStep gameFrame, std::uint8_t orderType,
                                                        std::uint32_t targetActorId, std::uint16_t partyId) {
    SENT_ONLY(WorldPartyOrder, WorldPartyOrderCommand, orderType, static_cast<std::uint32_t>(MyActorNr()),
              targetActorId, partyId)
}
void ActionHistoryManager::RegistPlayerSearchCommand(
    BattleStep gameFrame, Ostravins::PlayerSearchCommandType commandType, std::uint32_t actorId) {
    SENT_ONLY(WorldPlayerSearch, WorldPlayerSearchCommand, actorId, commandType)
}
void ActionHistoryManager::RegistEliminateActorCommand(BattleStep gameFrame, std::uint32_t actorId) {
    SENT_ONLY(EliminateActor, EliminateActorCommand, actorId)
}
void ActionHistoryManager::RegistEnemyBuildingDestroyCommand(BattleStep gameFrame, std::uint32_t actorId) {
    SENT_ONLY(DestroyBuilding, EnemyBuildingDestroyCommand, actorId)
}
void ActionHistoryManager::RegistZakoTargetLock(BattleStep gameFrame, LocalTime, std::uint32_t ID,
                                                std::uint32_t targetID, ActorType targetType, std::uint32_t ctrlID,
                                                std::int16_t xx, std::int16_t zz) {
    SENT_ONLY(ZakoTargetLock, ZakoTargetLock, ID, targetID, targetType, ctrlID, ShortVector2{xx, zz})
}
void ActionHistoryManager::RegistFriendActionCommand(BattleStep gameFrame, Ostravins::BattleFriendActionType type,
                                                     std::uint32_t ownerActorId, std::uint32_t targetActorId) {
    SENT_ONLY(FriendAction, FriendActionCommand, type, ownerActorId, targetActorId)
}
void ActionHistoryManager::RegistBuildingActionCommand(BattleStep gameFrame, std::uint32_t buildingId,
                                                       std::uint32_t targetActorId, ActorType targetActorType) {
    SENT_ONLY(BuildingAction, BuildingActionCommand, buildingId, targetActorType, targetActorId)
}
void ActionHistoryManager::RegistActorModeChangeCommand(BattleStep gameFrame, ActorType targetActorType,
                                                        std::uint32_t targetActorId, std::uint8_t modeId,
                                                        std::uint8_t actionId) {
    SENT_ONLY(ActorModeChange, ActorModeChangeCommand, targetActorType, targetActorId, modeId, actionId)
}
void ActionHistoryManager::RegistKickPlayerCommand(BattleStep gameFrame, std::uint32_t viewerId) {
    SENT_ONLY(KickPlayer, KickPlayerCommand, viewerId)
}
void ActionHistoryManager::RegistMappingDataUpdateCommand(BattleStep gameFrame) {
    AddRelaySendData(SentOnly(ActionType::MappingDataUpdate, gameFrame));
}
void ActionHistoryManager::RegistEnemyOutRange(BattleStep gameFrame, std::uint32_t actorId) {
    SENT_ONLY(EnemyEscpaeOutRange, EnemyEscapeOutRangeCommand, actorId)
}
