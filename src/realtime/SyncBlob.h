#pragma once
// Battle messages travel packed: the kind of each, then its body, without counts or separators. So a body that cannot
// be read hides all that follows it, and only that.

#include <span>

#include "engine/ByteReader.h"
#include "engine/Log.h"
#include "realtime/ActionMessages.h"
#include "realtime/BattleFlowMessages.h"
#include "realtime/HitMessages.h"
#include "realtime/SocialMessages.h"
#include "realtime/SpawnMessages.h"
#include "realtime/TreasureMessages.h"
#include "realtime/WorldSyncMessages.h"

/// The kinds that clients read.
#define SYNC_KINDS_TO_CLIENTS(KIND) \
    KIND(PlayerJoinBattle, PlayerJoinBattleElementSocketType) \
    KIND(SpawnActor, SpawnActorElementSocketType) \
    KIND(SpawnEnemy, SpawnEnemyElementSocketType) \
    KIND(DestroyActor, DestroyActorElementSocketType) \
    KIND(ActorCoordinateForMySelf, ActorCoordinateForMySelfElementSocketType) \
    KIND(ActorGiveDamage, ActorGiveDamageElementSocketType) \
    KIND(ActorStartAttack, ActorStartAttackElementSocketType) \
    KIND(ActorStartAvoid, ActorStartAvoidElementSocketType) \
    KIND(GameResult, GameResultElementSocketType) \
    KIND(ActorReadySkill, ActorReadySkillElementSocketType) \
    KIND(ActorUseSkill, ActorUseSkillElementSocketType) \
    KIND(SyncBuilding, SyncBuildingElementSocketType) \
    KIND(BossActionDecide, BossActionDecideElementSocketType) \
    KIND(SummonMonsterActionDecide, SummonMonsterActionDecideElementSocketType) \
    KIND(ActorBuffUpdate, ActorBuffUpdateElementSocketType) \
    KIND(ActorUseItem, ActorUseItemElementSocketType) \
    KIND(ActorStAilmentUpdate, ActorStAilmentUpdateElementSocketType) \
    KIND(ActorAreaChange, ActorAreaChangeElementSocketType) \
    KIND(AreaOwenerChange, AreaOwenerChangeElementSocketType) \
    KIND(ActorHealAtHome, ActorHealAtHomeElementSocketType) \
    KIND(ActorLevelUp, ActorLevelUpSocketType) \
    KIND(ActorBattleFinish, ActorBattleFinishSocketType) \
    KIND(ActorGoSpecialState, ActorGoSpecialStateSocketType) \
    KIND(ActorRevive, ActorReviveSocketType) \
    KIND(ActorContinue, ActorContinueSocketType) \
    KIND(MapActivatePickingPoint, MapActivatePickingPointSocketType) \
    KIND(MapActivateQuestTreasureBox, MapActivateQuestTreasureBoxSocketType) \
    KIND(ActorGetReward, ActorGetRewardSocketType) \
    KIND(BattleChat, BattleChatSocketType) \
    KIND(BattleCampaign, BattleCampaignSocketType) \
    KIND(WorldSyncPlayer, WorldSyncPlayerSocketType) \
    KIND(WorldSyncEnemy, WorldSyncEnemySocketType) \
    KIND(WorldDesyncActor, WorldDesyncActorSocketType) \
    KIND(WorldGetAllEnemiesInArea, WorldGetAllEnemiesInAreaSocketType) \
    KIND(WorldGetAllPlayerIds, WorldGetAllPlayerIdsSocketType) \
    KIND(UpdatePartySetting, UpdatePartySettingSocketType) \
    KIND(UpdatePartyCondition, UpdatePartyConditionSocketType) \
    KIND(WorldPartyOrder, WorldPartyOrderSocketType) \
    KIND(WorldGetAllPartyInfos, WorldGetAllPartyInfosSocketType) \
    KIND(SpawnTutorialEnemy, ResSpawnTutorialEnemySocketType) \
    KIND(EnemySpecialAction, EnemySpecialActionSocketType) \
    KIND(ZakoTargetLockSocketType, ZakoTargetLockSocketType) \
    KIND(FriendRankUp, FriendRankUpSocketType) \
    KIND(DailyMissionClear, DailyMissionClearSocketType) \
    KIND(FriendAction, FriendActionSocketType) \
    KIND(BuildingAction, BuildingActionElementSocketType) \
    KIND(RecoverPlayer, RecoverPlayerSocketType) \
    KIND(KickPlayer, KickPlayerSocketType) \
    KIND(NoticeEvent, NoticeEventSocketType)

/// The kinds that clients send.
#define SYNC_KINDS_FROM_CLIENTS(KIND) \
    KIND(SpawnActor, SpawnActorElementSocketType) \
    KIND(EliminateActor, ElininateActorElementSocketType) \
    KIND(ActorCoordinateForMySelf, ActorCoordinateForMySelfElementSocketType) \
    KIND(ActorStartAttack, ActorStartAttackElementSocketType) \
    KIND(ActorStartAvoid, ActorStartAvoidElementSocketType) \
    KIND(ActorHitAttack, ActorHitAttackElementSocketType) \
    KIND(ActorReadySkill, ActorReadySkillElementSocketType) \
    KIND(ActorUseSkill, ActorUseSkillElementSocketType) \
    KIND(BossActionDecide, BossActionDecideElementSocketType) \
    KIND(SummonMonsterActionDecide, SummonMonsterActionDecideElementSocketType) \
    KIND(ActorBuffRequest, ActorBuffRequestElementSocketType) \
    KIND(ActorUseItem, ActorUseItemElementSocketType) \
    KIND(ActorStAilmentRequest, ActorStAilmentRequestElementSocketType) \
    KIND(ActorAreaChange, ActorAreaChangeElementSocketType) \
    KIND(SkillPanelChange, ActorSkillPanelChangeElementSocketType) \
    KIND(RiseHate, ActorRiseHateElementSocketType) \
    KIND(ActorHealAtHome, ActorHealAtHomeElementSocketType) \
    KIND(ActorBattleFinish, ActorBattleFinishSocketType) \
    KIND(ActorGoSpecialState, ActorGoSpecialStateSocketType) \
    KIND(ActorRevive, ActorReviveSocketType) \
    KIND(ActorContinue, ActorContinueSocketType) \
    KIND(ActorPicking, ActorPickingSocketType) \
    KIND(ActorTreasureBox, ActorTreasureBoxSocketType) \
    KIND(ActorDiscardTreasure, ActorDiscardTreasureSocketType) \
    KIND(BattleChat, BattleChatSocketType) \
    KIND(WorldRequestSyncActor, WorldRequestSyncActorSocketType) \
    KIND(UpdatePartySetting, UpdatePartySettingSocketType) \
    KIND(WorldPartyOrder, WorldPartyOrderSocketType) \
    KIND(WorldPlayerSearch, WorldPlayerSearchSocketType) \
    KIND(SpawnTutorialEnemy, SpawnTutorialEnemySocketType) \
    KIND(EnemySpecialAction, EnemySpecialActionSocketType) \
    KIND(EnemyDestroyBuilding, EnemyDestroyBuildingSocketType) \
    KIND(ZakoTargetLockSocketType, ZakoTargetLockSocketType) \
    KIND(FriendAction, FriendActionSocketType) \
    KIND(BuildingAction, BuildingActionElementSocketType) \
    KIND(ActorModeChange, ModeChangeActionSocketType) \
    KIND(KickPlayer, KickPlayerSocketType) \
    KIND(MappingDataUpdate, MappingDataUpdateSocketType)

namespace Ostravins::SyncBlob {

inline void Add(engine::ByteWriter& blob, const ElementSocketType& element) {
    blob.Write(static_cast<std::uint8_t>(element.Kind));
    element.Serialize(blob);
}

namespace detail {
template <class Element, class Handle>
void Take(engine::ByteReader& reader, Handle& handle) {
    Element element(reader);
    if (!reader.Failed()) engine::Guard("battle message", [&] { handle(element); });
}
}  // namespace detail

#define SYNC_KIND_CASE_(KindName, Element) \
    case SocketConstants::Kind::KindName: detail::Take<Element>(reader, handle); break;

/// Gives each message to `handle`, which takes every type of the list above, as soon as it is read; one that fails to
/// be handled does not stop the next. False when the blob broke off. Unknown kinds are skipped as one byte.
template <class Handle>
bool ReadAsClient(std::span<const std::uint8_t> blob, Handle&& handle) {
    engine::ByteReader reader(blob);
    while (reader.Left() > 0) {
        switch (static_cast<SocketConstants::Kind>(reader.Read<std::uint8_t>())) {
            SYNC_KINDS_TO_CLIENTS(SYNC_KIND_CASE_)
            case SocketConstants::Kind::ServerRoomFrame: reader.Read<std::int32_t>(); break;
            default: break;
        }
    }
    return !reader.Failed();
}

/// The same for the room's side.
template <class Handle>
bool ReadAsRoom(std::span<const std::uint8_t> blob, Handle&& handle) {
    engine::ByteReader reader(blob);
    while (reader.Left() > 0) {
        switch (static_cast<SocketConstants::Kind>(reader.Read<std::uint8_t>())) {
            SYNC_KINDS_FROM_CLIENTS(SYNC_KIND_CASE_)
            default: break;
        }
    }
    return !reader.Failed();
}

#undef SYNC_KIND_CASE_

}  // namespace Ostravins::SyncBlob
