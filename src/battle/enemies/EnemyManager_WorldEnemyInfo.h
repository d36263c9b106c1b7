#pragma once

#include <cstdint>

#include "engine/Math.h"
#include "engine/Ref.h"

/// An enemy that the room has told of. Only those near the player are there as actors.
class EnemyManager_WorldEnemyInfo : public engine::Referable {
public:
    enum class WorldSyncStatus : int { Desync, Waiting, Sync };

    void Set(std::uint32_t actorId, std::uint32_t masterId, std::uint32_t level, std::uint8_t areaId,
             engine::Vec3 position, bool isBoss, std::int32_t lastActId) {
        SetActorId(actorId), SetMasterId(masterId), SetLevel(level), SetAreaId(areaId), SetIsBoss(isBoss);
        SetLastActId(lastActId), SetSyncStatus(WorldSyncStatus::Desync);
        SpawnPosition = Position = position;
    }
    void Reset() { SetActorId(0), SetSyncStatus(WorldSyncStatus::Desync); }
    bool IsSync() const { return SyncStatus() != WorldSyncStatus::Desync; }

    engine::Vec3 SpawnPosition{0, 0, 0}, Position{0, 0, 0};
    PROPERTY(std::uint32_t, ActorId, 0)  // 0: the entry is free
    PROPERTY(std::uint32_t, MasterId, 0)
    PROPERTY(std::uint32_t, Level, 0)
    PROPERTY(std::uint8_t, AreaId, 0)
    PROPERTY(WorldSyncStatus, SyncStatus, {})
    PROPERTY(float, DistanceToPlayer, 0)  // squared
    PROPERTY(bool, IsBoss, false)
    PROPERTY(std::int32_t, LastActId, 0)  // a boss's last action, 0 for none
};
