#pragma once

#include <map>
#include <optional>
#include <span>
#include <vector>

#include "engine/List.h"
#include "engine/Log.h"
#include "engine/Ref.h"
#include "engine/Trail.h"
#include "realtime/ActionCommandData.h"

class ActorBase;
enum class ActorSpecialState : int;
struct HitEventManager_HitEvent;

namespace Ostravins {

struct OstravinsDamageParameter_DamageResult;
namespace AIShared {
class EnemyAIData;
}

struct ActorAreaChangeElementSocketType;
struct ActorBattleFinishSocketType;
struct ActorBuffUpdateElementSocketType;
struct ActorContinueSocketType;
struct ActorCoordinateForMySelfElementSocketType;
struct ActorGiveDamageElementSocketType;
struct ActorGoSpecialStateSocketType;
struct ActorHealAtHomeElementSocketType;
struct ActorLevelUpSocketType;
struct ActorReadySkillElementSocketType;
struct ActorReviveSocketType;
struct ActorRiseHateElementSocketType;
struct ActorStAilmentUpdateElementSocketType;
struct ActorStartAttackElementSocketType;
struct ActorStartAvoidElementSocketType;
struct ActorUseItemElementSocketType;
struct ActorUseSkillElementSocketType;
struct BattleCampaignSocketType;
struct BattleChatSocketType;
struct BossActionDecideElementSocketType;
struct BuildingActionElementSocketType;
struct DailyMissionClearSocketType;
struct FriendActionSocketType;
struct FriendRankUpSocketType;
struct GameResultElementSocketType;
struct SpawnActorElementSocketType;
struct SpawnEnemyElementSocketType;
struct SummonMonsterActionDecideElementSocketType;
struct SyncBuildingElementSocketType;
struct UpdatePartyConditionSocketType;
struct UpdatePartySettingSocketType;
struct WorldPartyOrderSocketType;

}  // namespace Ostravins

/// Everything that must happen at the same step on every client waits here for its step; what this client does goes to
/// the others as well. The battle steps it once for each of its own steps.
class ActionHistoryManager {
public:
    static constexpr std::size_t ActionHisotryMaxNum = 768, RelaySendDataMax = 64;
    static constexpr std::int32_t RelayDelayFrame = 2;
    /// Whoever claims to act later than that holds nobody up.
    static constexpr std::int32_t LongestClaim = 60;

    void Init();
    /// Raises what is due, in order. An action that returns true ends it for this step; one that fails ends only
    /// itself.
    template <class Rise>
    void UpdateLogic(BattleStep gameFrame, Rise&& riseAction) {
        Sort();
        std::size_t raised = 0;
        // What is recorded meanwhile rises at the next step.
        for (const std::size_t count = sortedIndexs.size(); raised < count;) {
            ActionCommandData command = actionHistory[sortedIndexs[raised].Index];
            if (command.RiseFrame > gameFrame) break;
            ++raised;
            engine::Trace("command", "", static_cast<std::int64_t>(command.ActionType));
            bool isLast = false;
            engine::Guard("battle command", [&] { isLast = riseAction(command); });
            if (isLast) break;
        }
        Forget(raised);
    }

    PROPERTY(std::int32_t, MyActorNr, 0)
    std::span<const ActionCommandData> GetRelaySendData() const { return relaySendData; }
    std::size_t CurrentRelaySendCommandNum() const { return relaySendData.size(); }
    void ClearRelaySendData() { relaySendData.clear(), isFull = false; }
    void AddRelaySendData(const ActionCommandData& data);
    ActionCommandData& SetCommonCommandData(std::int32_t commandOwenerId, ActionType actionType, BattleStep gameFrame,
                                            bool isTemp);

    using ActorType = Ostravins::ActorType;
    using BehaviorActionType = Ostravins::AIShared::BehaviorActionType;
    using HitEvent = HitEventManager_HitEvent;

    // This client's, for itself and the others
    void RegistMoveCommand(BattleStep gameFrame, std::int32_t actionTime, ActorType actionOwnerType,
                           std::uint32_t actionOwnerId, engine::Vec3 targetPosition, bool isOnlyRelay = false);
    /// `spawnId`: the count of the attack's first bullet.
    void RegistAttackCommand(BattleStep gameFrame, ActorType actionOwnerType, std::uint32_t actionOwnerId,
                             std::int32_t attackId, engine::Vec3 targetPosition, std::uint32_t spawnId = 0);
    void RegistAvoidCommand(BattleStep gameFrame, std::int32_t actionTime, ActorType actionOwnerType,
                            std::uint32_t actionOwnerId, engine::Vec3 targetPosition);
    void RegistReadySkillCommand(BattleStep gameFrame, LocalTime gameTime, std::uint32_t skillId,
                                 std::uint32_t skillLevel, std::uint32_t spawnStartId, std::uint32_t optionId,
                                 const ActorBase& owenerPlayer, bool isOnlyRelay = false);
    void RegistUseSkillCommand(BattleStep gameFrame, const command::UseSkillCommand& useSkillData, bool isOnlyRelay);
    void RegistSpawnActorCommand(BattleStep gameFrame, RoomFrame clientRoomFrame, std::uint32_t spawnActorMasterId,
                                 std::uint32_t spawnActorLevel, ActorType spawnActorType, std::uint32_t spawnActorId,
                                 ActorType spawnOwenerType, std::uint32_t spawnOwenerId, engine::Vec3 targetPosition,
                                 std::uint8_t areaId, std::uint32_t riseId, std::int32_t hp,
                                 std::int32_t spawnRotationY);
    void RegistSummonMonsterAIDecideCommand(BattleStep gameFrame, std::uint32_t actorId, ActorType targetActorType,
                                            std::uint32_t targetActorId, BehaviorActionType actionType,
                                            std::int32_t actionId);
    void RegistHateCommand(BattleStep gameFrame, std::uint32_t actorId, ActorType targetActorType,
                           std::uint32_t targetActorId, std::uint32_t hateId, bool isSendRelay);
    void RegistUseItemCommand(BattleStep gameFrame, const command::UseItemCommand& useItemCommand,
                              const ActorBase& owenerPlayer);
    void RegistAreaChangeCommand(ActorType actorType, std::uint32_t actorId, BattleStep gameFrame,
                                 std::uint8_t toAreaId, std::uint8_t toPointId, bool isRespawnPoint);
    void RegistGoSpecialStateCommand(BattleStep gameFrame, LocalTime gameTime, RoomFrame roomFrame,
                                     ActorSpecialState stateType, const engine::List<engine::Vec3>& vec3Params,
                                     const engine::List<std::int32_t>& intParams);

    // For itself only
    void RegistDamageCommand(BattleStep gameFrame, const HitEvent& hitEvent,
                             const Ostravins::OstravinsDamageParameter_DamageResult& damageResult);
    void RegistFriendRankUp(BattleStep gameFrame, const Ostravins::FriendRankUpSocketType& message);
    void RegisterDailyMissionClear(BattleStep gameFrame, const Ostravins::DailyMissionClearSocketType& message);

    // For the others and the room only
    void RegistHitCommand(BattleStep gameFrame, LocalTime gameTime, const HitEvent& hitEvent,
                          std::uint8_t bossActionCount);
    void RegistBossAIDecideCommand(BattleStep gameFrame, LocalTime gameTime, std::uint32_t actorId,
                                   const Ostravins::AIShared::EnemyAIData& enemyData, std::int32_t pathFindId);
    void RegistBuffCommand(BattleStep gameFrame, ActorType actionOwenerType, std::uint32_t actionOwnerId,
                           std::uint32_t masterId, std::int32_t level, ActorType targetActorType,
                           std::uint32_t targetActorId, StatusEffectContainer_ApplyType applyType,
                           std::int32_t enemySignature, bool buildingOff);
    void RegistStAilmentCommand(BattleStep gameFrame, std::uint32_t masterId, ActorType ownerType,
                                std::uint32_t ownerId, ActorType targetType, std::uint32_t targetId);
    void RegistBattleFinishCommand(BattleStep gameFrame, LocalTime gameTime, std::uint8_t type);
    void RegistReviveCommand(BattleStep gameFrame, bool isUseCrystal);
    void RegistContinueCommand(BattleStep gameFrame, bool IsContinue);
    void RegistPickingCommand(BattleStep gameFrame, LocalTime gameTime, std::uint8_t areaId, std::uint8_t pointId);
    void RegistBattleChatCommand(BattleStep gameFrame, std::int32_t msgHandle, std::uint32_t stampId,
                                 Ostravins::ChatTargetType targetType, std::uint32_t ownMessageId);
    void RegistTreasureBoxCommand(BattleStep gameFrame, LocalTime gameTime, std::uint8_t areaId, std::uint8_t pointId);
    void RegistDiscardTreasureCommand(BattleStep gameFrame, LocalTime gameTime, std::uint32_t itemId,
                                      std::uint8_t categoryId, std::uint8_t num, std::uint32_t worldTreasureId);
    void RegistWorldRequestSyncActor(BattleStep gameFrame, LocalTime gameTime, std::uint32_t actorId,
                                     ActorType actorType);
    void RegistUpdatePartySettingCommand(BattleStep gameFrame, Ostravins::PartyPlayStyle playStyle);
    void RegistWorldPartyOrderCommand(BattleStep gameFrame, std::uint8_t orderType, std::uint32_t targetActorId,
                                      std::uint16_t partyId);
    void RegistPlayerSearchCommand(BattleStep gameFrame, Ostravins::PlayerSearchCommandType commandType,
                                   std::uint32_t actorId);
    void RegistEliminateActorCommand(BattleStep gameFrame, std::uint32_t actorId);
    void RegistEnemyBuildingDestroyCommand(BattleStep gameFrame, std::uint32_t actorId);
    void RegistZakoTargetLock(BattleStep gameFrame, LocalTime gameTime, std::uint32_t ID, std::uint32_t targetID,
                              ActorType targetType, std::uint32_t ctrlID, std::int16_t xx, std::int16_t zz);
    void RegistFriendActionCommand(BattleStep gameFrame, Ostravins::BattleFriendActionType type,
                                   std::uint32_t ownerActorId, std::uint32_t targetActorId);
    void RegistBuildingActionCommand(BattleStep gameFrame, std::uint32_t buildingId, std::uint32_t targetActorId,
                                     ActorType targetActorType);
    void RegistActorModeChangeCommand(BattleStep gameFrame, ActorType targetActorType, std::uint32_t targetActorId,
                                      std::uint8_t modeId, std::uint8_t actionId);
    void RegistKickPlayerCommand(BattleStep gameFrame, std::uint32_t viewerId);
    void RegistMappingDataUpdateCommand(BattleStep gameFrame);
    void RegistEnemyOutRange(BattleStep gameFrame, std::uint32_t actorId);

    // What the others and the room did
    void RegistMoveCommandFromRelay(BattleStep gameFrame,
                                    const Ostravins::ActorCoordinateForMySelfElementSocketType& moveData,
                                    ActorType actionOwnerType);
    void RegistAttackCommandFromRelay(BattleStep gameFrame, const Ostravins::ActorStartAttackElementSocketType& element,
                                      ActorType owenerType);
    void RegistAvoidCommandFromRelay(BattleStep gameFrame, const Ostravins::ActorStartAvoidElementSocketType& element,
                                     ActorType ownerType);
    void RegistDamageCommandFromRelay(BattleStep gameFrame, const Ostravins::ActorGiveDamageElementSocketType& element,
                                      engine::Vec3 targetPosition);
    void RegistGameResultCommand(BattleStep gameFrame, const Ostravins::GameResultElementSocketType& resultData);
    void RegistBossAIDecideCommandFromRelay(
        BattleStep gameFrame, const Ostravins::BossActionDecideElementSocketType& aiData, std::int32_t pathId);
    void RegistReadySkillCommandFromRelay(BattleStep gameFrame,
                                          const Ostravins::ActorReadySkillElementSocketType& skillData);
    void RegistUseSkillCommandFromRelay(BattleStep gameFrame,
                                        const Ostravins::ActorUseSkillElementSocketType& skillData);
    void RegistSyncBuildingCommandFromRelay(BattleStep gameFrame,
                                            const Ostravins::SyncBuildingElementSocketType& command);
    void RegistSpawnActorCommandFromRelay(BattleStep gameFrame, RoomFrame serverRoomFrame,
                                          const Ostravins::SpawnActorElementSocketType& spawnData,
                                          engine::Vec3 position, std::int32_t rotationY);
    void RegistSpawnEnemyCommandFromRelay(BattleStep gameFrame, RoomFrame serverRoomFrame,
                                          const Ostravins::SpawnEnemyElementSocketType& spawnData,
                                          engine::Vec3 position);
    void RegistSummonMonsterAIDecideCommandFromRelay(
        BattleStep gameFrame, RoomFrame serverRoomFrame,
        const Ostravins::SummonMonsterActionDecideElementSocketType& aiData);
    void RegistAreaChangeCommandFromRelay(BattleStep gameFrame,
                                          const Ostravins::ActorAreaChangeElementSocketType& areaChangeData);
    void RegistBuffCommandFromRelay(BattleStep gameFrame, RoomFrame serverRoomFrame,
                                    const Ostravins::ActorBuffUpdateElementSocketType& buffData);
    void RegistHateCommandFromRelay(BattleStep gameFrame, RoomFrame serverRoomFrame,
                                    const Ostravins::ActorRiseHateElementSocketType& hateData);
    void RegistUseItemCommandFromRelay(BattleStep gameFrame, RoomFrame serverRoomFrame,
                                       const Ostravins::ActorUseItemElementSocketType& itemData);
    void RegistStAilmentCommandFromRelay(BattleStep gameFrame, RoomFrame serverRoomFrame,
                                         const Ostravins::ActorStAilmentUpdateElementSocketType& ailmentData);
    void RegistHealAtHomeCommandFromRelay(BattleStep gameFrame,
                                          const Ostravins::ActorHealAtHomeElementSocketType& healAtHomeData);
    void BattleFinishByActorCommandFromRelay(BattleStep gameFrame,
                                             const Ostravins::ActorBattleFinishSocketType& battleFinishCommand);
    void RegistGoSpecialStateCommandFromRelay(BattleStep gameFrame,
                                              const Ostravins::ActorGoSpecialStateSocketType& spStateData);
    void RegistReviveCommandFromRelay(BattleStep gameFrame, const Ostravins::ActorReviveSocketType& reviveData);
    void RegistContinueCommandFromRelay(BattleStep gameFrame, const Ostravins::ActorContinueSocketType& continueData);
    void RegistLevelUpCommandFromRelay(BattleStep gameFrame, const Ostravins::ActorLevelUpSocketType& levelUpData);
    void RegistBattleChatCommandFromRelay(BattleStep gameFrame, const Ostravins::BattleChatSocketType& battleChatData,
                                          std::int32_t messageHandle);
    void RegistBattleChatCommandFromRelay(BattleStep gameFrame,
                                          const Ostravins::BattleCampaignSocketType& campaignData);
    void RegistUpdatePartySettingCommandFromRelay(BattleStep gameFrame,
                                                  const Ostravins::UpdatePartySettingSocketType& partySettingData);
    void RegistUpdatePartyConditionFromRelay(BattleStep gameFrame,
                                             const Ostravins::UpdatePartyConditionSocketType& partyUpdateData);
    void RegistWorldPartyOrderCommandFromRelay(BattleStep gameFrame,
                                               const Ostravins::WorldPartyOrderSocketType& partyOrderData);
    void RegistFriendActionCommandFromRelay(BattleStep gameFrame,
                                            const Ostravins::FriendActionSocketType& friendActionCommand);
    void RegistBuildingActionCommandFromRelay(BattleStep gameFrame,
                                              const Ostravins::BuildingActionElementSocketType& buildingActionCommand);

    /// Gone before it appeared: a returning line tells both at once.
    void ForgetSpawn(ActorType type, std::uint32_t actorId);
    /// He has been told to get up, or to go home for that, and has not begun to.
    bool IsRevivalWaiting(BattleStep gameFrame, std::uint32_t playerId) const;

private:
    struct HistorySortInfo {
        std::size_t Index;
        BattleStep Frame;
        std::int64_t OrderId;
    };
    /// Takes a free place in the ring; a command that waits is never written over.
    std::size_t TakeSlot();
    void Sort();
    /// What counts at once still comes after all that was told before it: over a slow line both arrive together.
    /// `ownerId`: of him only.
    BattleStep AfterWhatWasTold(BattleStep gameFrame, std::optional<std::int32_t> ownerId = {}) const;
    bool IsSpawnOf(const HistorySortInfo& waiting, ActorType type, std::uint32_t actorId) const;
    /// Whatever happens to somebody who is yet to appear waits until he stands.
    BattleStep OnceHeStands(ActorType type, std::uint32_t actorId, BattleStep frame) const;
    void Forget(std::size_t raised);
    ActionCommandData& Local(ActionType type, BattleStep frame) {
        return SetCommonCommandData(MyActorNr(), type, frame, false);
    }
    ActionCommandData& SentOnly(ActionType type, BattleStep frame) {
        return SetCommonCommandData(MyActorNr(), type, frame, true);
    }

    std::vector<ActionCommandData> actionHistory;
    std::vector<char> isWaiting;  // by place in the ring
    std::size_t curHistoryIndex = 0;
    std::vector<HistorySortInfo> sortedIndexs;
    std::map<std::int32_t, BattleStep> packetEnds;  // by sender
    std::int64_t orderId = 0;
    ActionCommandData temporaryCommand;
    std::vector<ActionCommandData> relaySendData;
    bool isAdded = false;
    bool isFull = false;  // and it was told
};
