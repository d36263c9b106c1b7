#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/WorldSyncMessages.h"

namespace {

constexpr float PatienceSeconds = 10;
constexpr float Square(std::int32_t value) { return static_cast<float>(value) * static_cast<float>(value); }
float SquareDistance(engine::Vec3 a, engine::Vec3 b) { return engine::Dot(a - b, a - b); }

}  // namespace

void EnemyManager::SetWorldSyncInfo() {
    const auto& settings = BattleDataContainer::BattleSyncSettings;
    syncSlots.assign(static_cast<std::size_t>(std::max(0, settings.EnemySyncNum)), {});
    worldEnemySyncNearDistance = Square(settings.WorldEnemySyncDistanceIn);
    worldEnemySyncFarDistance = Square(settings.WorldEnemySyncDistanceOut);
    worldEnemyDesyncDistance = Square(settings.WorldEnemyDesyncDistance);
}

// --- all that the room has told of

void EnemyManager::AddEnemyData(std::uint32_t actorId, std::uint32_t masterId, std::uint32_t level, std::uint8_t areaId,
                                Vec3 pos, bool isBoss, std::int32_t lastActId) {
    if (FindEnemyData(actorId) != -1) return;
    const auto free = std::ranges::find(worldEnemyInfos, 0u, &WorldEnemyInfo::ActorId);
    if (free == worldEnemyInfos.end()) return;
    free->Set(actorId, masterId, level, areaId, pos, isBoss, lastActId);
    ++enemyDataNum;
}

std::int32_t EnemyManager::FindEnemyData(std::uint32_t actorId) const {
    const auto known = std::ranges::find(worldEnemyInfos, actorId, &WorldEnemyInfo::ActorId);
    return known == worldEnemyInfos.end() ? -1 : static_cast<std::int32_t>(known - worldEnemyInfos.begin());
}

void EnemyManager::RemoveEnemyData(std::uint32_t actorId) {
    const std::int32_t index = actorId != 0 ? FindEnemyData(actorId) : -1;
    if (index == -1) return;
    worldEnemyInfos[static_cast<std::size_t>(index)].Reset();
    --enemyDataNum;
}

// --- those near the player

void EnemyManager::Ask(SyncSlot& slot, WorldEnemyInfo& info) {
    slot = {info.ActorId(), bsm->GameRealTime()};
    info.SetSyncStatus(WorldSyncStatus::Waiting);
    bsm->ActionHistoryManager()->RegistWorldRequestSyncActor(
        bsm->GameFrame(), bsm->GameTime(), info.ActorId(), Ostravins::ActorType::Enemy);
}

void EnemyManager::ReleaseFar(Vec3 playerPos) {
    for (SyncSlot& slot : syncSlots) {
        if (slot.actorId == 0) continue;
        const std::int32_t index = FindEnemyData(slot.actorId);
        if (index == -1) {  // it has died
            slot = {};
            continue;
        }
        auto& info = worldEnemyInfos[static_cast<std::size_t>(index)];
        if (info.SyncStatus() == WorldSyncStatus::Waiting) {
            // The answer may be lost with a connection: the world would stay empty.
            if (bsm->GameRealTime() - slot.askedAt >= PatienceSeconds) Ask(slot, info);
            continue;
        }
        Enemy* enemy = GetActor(slot.actorId);
        if (info.SyncStatus() == WorldSyncStatus::Sync) {
            if (ExistActor(slot.actorId)) {
                info.SetDistanceToPlayer(SquareDistance(info.Position, playerPos));
                const bool isLeaving = enemy && (enemy->IsDead() || enemy->IsReceiveDestroyCommand());
                if (!enemy || isLeaving || info.DistanceToPlayer() < worldEnemyDesyncDistance) continue;
            }
            if (enemy) enemy->ForceExecuteDestroy();
            RemoveEnemyData(slot.actorId);
        }
        slot = {};  // one that found no place in the battle may be asked for again
    }
}

void EnemyManager::SetSyncEnemies(std::uint64_t playerAffectAreaId, Vec3 playerPos) {
    ReleaseFar(playerPos);
    const auto freeSlots = static_cast<std::size_t>(std::ranges::count(syncSlots, 0u, &SyncSlot::actorId));
    if (freeSlots == 0) return;
    auto& nearest = addEnemyIdIndexs;
    nearest.clear();
    for (std::size_t i = 0; i < worldEnemyInfos.size(); ++i) {
        auto& info = worldEnemyInfos[i];
        const bool isInReach = info.AreaId() < 64 && (playerAffectAreaId >> info.AreaId() & 1);
        if (info.ActorId() == 0 || info.IsSync() || !isInReach) continue;
        const float distance = SquareDistance(info.Position, playerPos);
        info.SetDistanceToPlayer(distance);
        if (distance < worldEnemySyncNearDistance || distance >= worldEnemySyncFarDistance) continue;
        const auto place = std::ranges::find_if(nearest, [&](std::int32_t other) {
            return worldEnemyInfos[static_cast<std::size_t>(other)].DistanceToPlayer() >= distance;
        });
        nearest.insert(place, static_cast<std::int32_t>(i));
        if (nearest.size() > freeSlots) nearest.pop_back();
    }
    auto slot = syncSlots.begin();
    for (const std::int32_t index : nearest) {
        slot = std::find_if(slot, syncSlots.end(), [](const SyncSlot& one) { return one.actorId == 0; });
        Ask(*slot, worldEnemyInfos[static_cast<std::size_t>(index)]);
    }
}

// --- the room's answers

void EnemyManager::OnWorldSync(const Ostravins::WorldSyncEnemySocketType& action) {
    const std::uint32_t id = OstravinsSharedUtil::ConvertActorIdToWithoutType(action.ActorId);
    Enemy* enemy = GetActor(id);
    if (!action.IsActive || action.CurrentHp == 0) return OnSyncDeadEnemy(id, enemy);
    if (enemy) {
        enemy->OnSyncFromRelay(static_cast<std::int32_t>(action.CurrentHp));
        bsm->UpdateActorHp(Ostravins::ActorType::Enemy, id, action.CurrentHp, 0);
    } else {
        const std::int32_t index = FindEnemyData(id);
        // Told twice, it may still be on its way into the battle.
        if (index == -1 || ExistActor(id)) return;
        enemy = SpawnFromSync(action, worldEnemyInfos[static_cast<std::size_t>(index)]);
        if (!enemy || !enemy->IsActive())
            return worldEnemyInfos[static_cast<std::size_t>(index)].SetSyncStatus(WorldSyncStatus::Desync);
    }
    using Ailments = Ostravins::Master::StAilmentMasterData;
    enemy->ParamContainer()->StatusEffectContainer().ApplyFromServerSyncCommand(action);
    if (const auto sheet =
            bsm->TableAccessorManager()->GetAccessor<Ailments>(Ostravins::TableDefines::StAilmentDataNameCrc32))
        enemy->StAilmentController()->ApplyFromServerSyncCommand(
            *sheet, *enemy->ActorParameter(), action.StAilmentIds, bsm->ClientRoomFrame(), action.PoisonValue);
    OnCompleteSync(id);
}

Enemy* EnemyManager::SpawnFromSync(const Ostravins::WorldSyncEnemySocketType& action, WorldEnemyInfo& info) {
    constexpr float bossHeight = 0.1f;
    info.Position = Vec3(action.Position.x, 0, action.Position.z);
    Vec3 place = info.Position;
    const bool isWorld = bsm->IsWorldMode();  // a raid has areas of its own, as a quest
    if (!isWorld && info.IsBoss()) place.y = bossHeight;
    const ActorBase* player = bsm->ControlPlayer();
    const auto level = player ? static_cast<std::uint32_t>(player->ParamContainer()->DamageCalcLevel()) : 1;
    Enemy* enemy = SpawnEnemy(
        *bsm, info.ActorId(), info.MasterId(), info.Level(), place, static_cast<std::int32_t>(action.CurrentHp),
        isWorld ? std::uint8_t{1} : info.AreaId(), info.IsBoss(), false, level, &info, 0, 0, false);
    if (!enemy || !enemy->IsActive()) return enemy;
    if (isWorld)
        enemy->SetAffectAreaId(OstravinsSharedUtil::GetWorldAffectAreaId(action.Position.x, action.Position.z));
    enemy->ActorParameter()->Hp = action.CurrentHp;
    if (info.IsBoss()) bsm->OnBossAppears(*enemy);
    return enemy;
}

void EnemyManager::OnSyncDeadEnemy(std::uint32_t actorId, Enemy* enemy) {
    RemoveEnemyData(actorId);
    if (enemy) enemy->ForceExecuteDestroy();
}

void EnemyManager::OnCompleteSync(std::uint32_t actorId) {
    if (const std::int32_t index = FindEnemyData(actorId); index != -1)
        worldEnemyInfos[static_cast<std::size_t>(index)].SetSyncStatus(WorldSyncStatus::Sync);
}
