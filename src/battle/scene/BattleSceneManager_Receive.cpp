#include <algorithm>

#include "app/AppDelegator.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/enemies/ZakoAI.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleChatManager.h"
#include "battle/scene/BattleCompany.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/SummonMonsterManager.h"
#include "masterdata/JobRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/TableContainer.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/SyncBlob.h"

using namespace Ostravins;
using Ids = OstravinsSharedUtil;

namespace {

constexpr std::uint8_t escapedOutOfRange = 255;

}  // namespace

/// Knows what becomes of each message. Those that every client must apply at the same step go into the log.
struct BattleSceneManager::Receiver {
    BattleSceneManager& bsm;
    const RoomFrame serverRoomFrame;
    ::ActionHistoryManager& log = *bsm.ActionHistoryManager();
    ::PlayerManager& players = *bsm.PlayerManager();
    const BattleStep now = bsm.GameFrame();

    /// This client's own, or addressed to it by the room.
    bool IsMine(const ElementSocketType& message) const { return bsm.IsMe(message.ActorNr); }

    // --- players
    void operator()(const PlayerJoinBattleElementSocketType& message) {
        if (!IsMine(message)) bsm.BattleCompany()->OnResponsePlayerJoin(message);
    }
    void operator()(const ActorCoordinateForMySelfElementSocketType& message) {
        if (!IsMine(message)) log.RegistMoveCommandFromRelay(now, message, ActorType::Player);
    }
    void operator()(const ActorStartAttackElementSocketType& message) {
        if (!IsMine(message)) log.RegistAttackCommandFromRelay(now, message, ActorType::Player);
    }
    void operator()(const ActorStartAvoidElementSocketType& message) {
        if (!IsMine(message)) log.RegistAvoidCommandFromRelay(now, message, ActorType::Player);
    }
    void operator()(const ActorReadySkillElementSocketType& message) {
        if (!IsMine(message)) log.RegistReadySkillCommandFromRelay(now, message);
    }
    void operator()(const ActorUseSkillElementSocketType& message) {
        Master::SkillMasterData skill;
        if (!bsm.TableContainer()->GetSkill(message.SkillId, skill)) return;
        const bool isBuilding = skill.SkillType == Master::SkillTypeEnumerate::Building;
        if (isBuilding && message.OptionId == 0) bsm.SetLastBuildingId(message.SkillId);
        // In the open world only its owner's client puts it up; the room tells who is near.
        if (!IsMine(message) && !(isBuilding && IsWorldMode())) log.RegistUseSkillCommandFromRelay(now, message);
    }
    void operator()(const ActorUseItemElementSocketType& message) {
        if (!IsMine(message)) log.RegistUseItemCommandFromRelay(now, serverRoomFrame, message);
    }
    void operator()(const ActorAreaChangeElementSocketType& message) {
        if (!IsMine(message)) log.RegistAreaChangeCommandFromRelay(now, message);
    }
    void operator()(const ActorHealAtHomeElementSocketType& message) {
        if (!IsMine(message)) log.RegistHealAtHomeCommandFromRelay(now, message);
    }
    void operator()(const ActorLevelUpSocketType& message) { log.RegistLevelUpCommandFromRelay(now, message); }
    void operator()(const ActorBattleFinishSocketType& message) {
        log.BattleFinishByActorCommandFromRelay(now, message);
    }
    void operator()(const ActorGoSpecialStateSocketType& message) {
        log.RegistGoSpecialStateCommandFromRelay(now, message);
    }
    void operator()(const ActorReviveSocketType& message) { log.RegistReviveCommandFromRelay(now, message); }
    void operator()(const ActorContinueSocketType& message) { log.RegistContinueCommandFromRelay(now, message); }

    // --- hits and what they leave
    void operator()(const ActorGiveDamageElementSocketType& message) {
        const ActorBase* defense = bsm.GetActor(message.DefenseActorID);
        log.RegistDamageCommandFromRelay(now, message, defense ? defense->Object()->Position() : Vec3(0, 0, 0));
    }
    void operator()(const ActorBuffUpdateElementSocketType& message) {
        log.RegistBuffCommandFromRelay(now, serverRoomFrame, message);
    }
    void operator()(const ActorStAilmentUpdateElementSocketType& message) {
        log.RegistStAilmentCommandFromRelay(now, serverRoomFrame, message);
    }
    void operator()(const DestroyActorElementSocketType& message) { bsm.OnResponseDestroyActor(message); }
    void operator()(const GameResultElementSocketType& message) { log.RegistGameResultCommand(now, message); }

    // --- enemies, monsters and buildings
    void operator()(const SpawnActorElementSocketType& message) { OnResponseSpawnActor(message); }
    void operator()(const SpawnEnemyElementSocketType& message) { OnResponseSpawnEnemy(message); }
    void operator()(const ResSpawnTutorialEnemySocketType& message) {
        if (IsMine(message)) OnReponseSpawnTutorialEnemy(message);
    }
    void operator()(const BossActionDecideElementSocketType& message) {
        const std::int32_t way =
            message.PathNum == 0 ? -1 : bsm.PathFinderManager()->AddPath({message.Paths.begin(), message.Paths.end()});
        log.RegistBossAIDecideCommandFromRelay(now, message, way);
    }
    void operator()(const SummonMonsterActionDecideElementSocketType& message) {
        if (!IsMine(message)) log.RegistSummonMonsterAIDecideCommandFromRelay(now, serverRoomFrame, message);
    }
    void operator()(const EnemySpecialActionSocketType& message) {
        Enemy* enemy = bsm.EnemyManager()->GetActor(message.TargetActorId);
        if (!enemy || !enemy->GetCoprocessor()) return;
        if (message.PlayTimeLineId == escapedOutOfRange) enemy->GetCoprocessor()->OnReceivedEscapeOutRange();
        else enemy->GetCoprocessor()->PlayTimeLineState(message.PlayTimeLineId, false);
    }
    void operator()(const ZakoTargetLockSocketType& message) {
        Enemy* enemy = bsm.EnemyManager()->GetActor(message.ActorId);
        if (!enemy || IsMine(message)) return;
        const ActorType type = Ids::GetTypeFromActorId(message.TargetActorId);
        const std::uint32_t id = Ids::ConvertActorIdToWithoutType(message.TargetActorId);
        // What the room itself says of one that flees names no place.
        if (message.ActorNr == 0) return enemy->SetTargetActorUwagaki(id, type, 0);
        ZakoAI& mind = enemy->ZakoAI();
        if (mind.IsAheadOf(message.CtrlID)) return;
        if (message.CtrlID == 0) enemy->SetTargetActorUwagaki(id, type, 0);
        else if (ActorBase* target = bsm.GetActor(type, id)) mind.ZakoAIFollowLock(*target, message.CtrlID);
        mind.FollowPlan(message.position.ToPosition(), serverRoomFrame);
    }
    void operator()(const SyncBuildingElementSocketType& message) {
        log.RegistSyncBuildingCommandFromRelay(now, message);
    }
    void operator()(const BuildingActionElementSocketType& message) {
        if (!IsMine(message)) log.RegistBuildingActionCommandFromRelay(now, message);
    }

    // --- the map and what lies on it
    void operator()(const AreaOwenerChangeElementSocketType& message) {
        bsm.MapManager()->ChangeAreaOwener(message.AreaId, message.NextOwenerId);
        if (message.NextOwenerId == players.ControlPlayerActorNr())
            bsm.SummonMonsterManager()->SetUseAI(message.AreaId, true);
    }
    void operator()(const MapActivatePickingPointSocketType& message) {
        if (bsm.IsMe(message.TargetActorId)) bsm.MapManager()->ActivatePickingPoint(message);
    }
    void operator()(const MapActivateQuestTreasureBoxSocketType& message) {
        if (bsm.IsMe(message.TargetActorId)) bsm.MapManager()->ActivateQuestTreasureBox(message);
    }
    void operator()(const ActorGetRewardSocketType& message) {
        if (!IsMine(message)) return;
        if (message.IsBackGround) bsm.GetRewardBackGround(message);
        else bsm.GetRewardEnemyDrop(message);
    }

    // --- the open world
    void operator()(const WorldSyncPlayerSocketType& message) {
        if (!IsMine(message)) return;
        // A meal is part of these HP, until its effect is lost.
        if (::Player* known = players.GetActor(message.ActorId); known && known != players.GetControlPlayer())
            known->ParamContainer()->SubWeapon().sum.Hp = message.subwaponHp;
        if (IsWorldMode()) players.SyncActor(message);
        else players.CreateQuestIntermediatePlayer(message);
    }
    void operator()(const WorldSyncEnemySocketType& message) {
        if (IsMine(message)) bsm.EnemyManager()->OnWorldSync(message);
    }
    void operator()(const WorldDesyncActorSocketType& message) {
        if (!IsMine(message)) return;
        for (const std::uint32_t id : message.ActorIds)
            if (Ids::GetTypeFromActorId(id) == ActorType::Player)
                players.DesyncActor(Ids::ConvertActorIdToWithoutType(id));
    }
    void operator()(const WorldGetAllEnemiesInAreaSocketType& message) {
        if (!IsMine(message)) return;
        for (std::size_t i = 0; i < message.EnemyIds.size(); ++i) {
            const ShortVector2 place = message.EnemyPositions[i];
            const std::uint8_t area =
                IsWorldMode() ? static_cast<std::uint8_t>(Ids::GetWorldAreaId(place.x, place.z)) : message.AreaId;
            bsm.EnemyManager()->AddEnemyData(
                message.EnemyIds[i], message.EnemyMasterIds[i], message.EnemyLevels[i], area, place.ToPosition(),
                message.EnemyIsBoss[i] == 1, message.EnemyLastActId[i]);
        }
    }
    void operator()(const WorldGetAllPlayerIdsSocketType& message) { players.CreateUserInfo(message); }

    // --- parties, friends and talk
    void operator()(const UpdatePartySettingSocketType& message) {
        if (IsWorldMode()) log.RegistUpdatePartySettingCommandFromRelay(now, message);
    }
    void operator()(const UpdatePartyConditionSocketType& message) {
        log.RegistUpdatePartyConditionFromRelay(now, message);
    }
    void operator()(const WorldPartyOrderSocketType& message) {
        if (!IsWorldMode() || bsm.IsMe(message.TargetActorId)) log.RegistWorldPartyOrderCommandFromRelay(now, message);
    }
    void operator()(const WorldGetAllPartyInfosSocketType& message) {
        for (std::size_t i = 0; i < message.PartyIds.size(); ++i)
            BattleDataContainer::SetParty(
                message.PartyIds[i], {message.PartyMemberIds[i].begin(), message.PartyMemberIds[i].end()});
    }
    void operator()(const BattleChatSocketType& message) {
        log.RegistBattleChatCommandFromRelay(now, message, bsm.BattleChatManager()->RegisterMessage(message.Message));
    }
    void operator()(const BattleCampaignSocketType& message) { log.RegistBattleChatCommandFromRelay(now, message); }
    void operator()(const FriendRankUpSocketType& message) { log.RegistFriendRankUp(now, message); }
    void operator()(const DailyMissionClearSocketType& message) { log.RegisterDailyMissionClear(now, message); }
    void operator()(const FriendActionSocketType& message) {
        if (bsm.IsMe(message.TargetActorId)) log.RegistFriendActionCommandFromRelay(now, message);
    }
    void operator()(const RecoverPlayerSocketType& message) {
        auto& way = BattleDataContainer::WorldMapWayData;
        if (IsMine(message))
            std::copy_n(message.MappingData.begin(), std::min(message.MappingData.size(), way.size()), way.begin());
        bsm.RecoverPlayer(message);
    }
    void operator()(const KickPlayerSocketType& message) {
        if (!IsMine(message)) bsm.BattleCompany()->OnKickPlayer(message);
    }
    void operator()(const NoticeEventSocketType& message) { bsm.OnNoticeEvent(message); }

private:
    void OnResponseSpawnActor(const SpawnActorElementSocketType& spawnData);
    void OnResponseSpawnEnemy(const SpawnEnemyElementSocketType& spawnData);
    void OnReponseSpawnTutorialEnemy(const ResSpawnTutorialEnemySocketType& spawnData);
};

void BattleSceneManager::Receiver::OnResponseSpawnActor(const SpawnActorElementSocketType& spawnData) {
    const ActorType type = Ids::GetTypeFromActorId(spawnData.SpawnActorId);
    if (type == ActorType::Enemy && bsm.IsMe(spawnData.ActorNr)) return;
    if (IsWorldMode() && (type == ActorType::Building || type == ActorType::SummonMonster)) return;
    if (type == ActorType::SummonMonster) {
        const BattleBuilding* summoner =
            bsm.BattleBuildingManager()->GetActor(Ids::ConvertActorIdToWithoutType(spawnData.SpawnOwenerId));
        if (summoner && bsm.IsMe(summoner->OwenerActorId())) return;  // it stands here already
    }
    log.RegistSpawnActorCommandFromRelay(now, serverRoomFrame, spawnData, spawnData.Position, spawnData.SpawnRotationY);
}

void BattleSceneManager::Receiver::OnResponseSpawnEnemy(const SpawnEnemyElementSocketType& spawnData) {
    if (spawnData.AreaId == 0 || spawnData.PointId == 0) return;
    const Vec3 position =
        !IsWorldMode() && spawnData.IsBoss
            ? bsm.MapManager()->GetSpawnPositionFromPoint(SpawnPointType::Boss, spawnData.AreaId, spawnData.PointId)
            : spawnData.SpawnPosition.ToPosition();
    log.RegistSpawnEnemyCommandFromRelay(now, serverRoomFrame, spawnData, position);
}

void BattleSceneManager::Receiver::OnReponseSpawnTutorialEnemy(const ResSpawnTutorialEnemySocketType& spawnData) {
    ::EnemyManager& enemies = *bsm.EnemyManager();
    const ::Player* me = players.GetControlPlayer();
    for (std::size_t i = 0; i < spawnData.EnemyIds.size(); ++i) {
        const std::uint32_t id = spawnData.EnemyIds[i], master = spawnData.EnemyMasterIds[i];
        const std::uint32_t level = spawnData.EnemyLevels[i];
        const ShortVector2 place = spawnData.EnemyPositions[i];
        enemies.AddEnemyData(id, master, level, static_cast<std::uint8_t>(Ids::GetWorldAreaId(place.x, place.z)),
                             place.ToPosition(), false, 0);
        if (enemies.GetActor(id)) continue;
        if (Enemy* enemy = enemies.SpawnEnemy(
                bsm, id, master, level, place.ToPosition(), static_cast<std::int32_t>(spawnData.EnemyHps[i]), 1, false,
                true, me ? me->ParamContainer()->Level() : 1, nullptr, 0, 0, false))
            enemy->SetAffectAreaId(Ids::GetWorldAffectAreaId(place.x, place.z));
    }
}

void BattleSceneManager::OnResponseRiseHate(RoomFrame serverRoomFrame, const ActorRiseHateElementSocketType& hateData) {
    ActionHistoryManager()->RegistHateCommandFromRelay(GameFrame(), serverRoomFrame, hateData);
}

void BattleSceneManager::OnResponseBattleSync(std::span<const std::uint8_t> syncBlob, RoomFrame serverRoomFrame) {
    SetTotalRecvBytes(TotalRecvBytes() + syncBlob.size());
    // A device that slept has missed time. The clock is never late by more than a message's way.
    constexpr std::int32_t longestWay = 30;
    const std::int32_t missed = isReadyBattle ? serverRoomFrame - CalclientRoomFrame() : 0;
    if (missed > longestWay)
        AppDelegator::Instance()->CatchUp(std::int64_t{missed} * engine::TicksPerSecond / Ids::FramePerSecond);
    if (!SyncBlob::ReadAsClient(syncBlob, Receiver{*this, serverRoomFrame}))
        engine::LogWarning("a blob of the battle's room broke off");
}
