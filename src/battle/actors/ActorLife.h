#pragma once

#include <cstdint>
#include <vector>

#include "battle/actors/TakenByAction.h"
#include "engine/Math.h"
#include "engine/Ref.h"
#include "framework/FxParam.h"
#include "framework/StateMachine.h"
#include "gameplay_common/ActorType.h"
#include "gameplay_common/BattleTime.h"
#include "gameplay_common/OstravinsSharedUtil.h"

class NodeData;

/// All that an actor is and does between its start and its end. It is one value: the next one in its place begins with
/// a new one, and nothing of the old life can show in it.
class ActorLife {
public:
    using Vec3 = engine::Vec3;

    // --- who and where
    PROPERTY(std::uint32_t, ActorId, 0)
    PROPERTY(::Ostravins::ActorType, ActorType, ::Ostravins::ActorType::None)
    PROPERTY(std::uint64_t, AffectAreaId, 0)  // a bit for each area near it
    std::uint8_t AreaId() const { return areaId; }
    void SetAreaId(std::uint8_t id) { SetWorldAreaId(id, id < 64 ? std::uint64_t{1} << id : 0); }
    void SetWorldAreaId(std::uint8_t id, std::uint64_t affectAreaId) { areaId = id, SetAffectAreaId(affectAreaId); }
    bool IsAffectToTarget(std::uint8_t id) const { return id < 64 && (AffectAreaId() >> id & 1); }
    PROPERTY(std::uint8_t, MySide, 0)  // 2 for enemies, 1 for all others
    PROPERTY(bool, IsActive, false)
    PROPERTY(bool, IsInit, false)
    PROPERTY(::Ostravins::ActorType, TargetActorType, ::Ostravins::ActorType::None)
    PROPERTY(std::uint32_t, TargetActorId, 0)
    PROPERTY(::Ostravins::ActorType, OwenerActorType, ::Ostravins::ActorType::None)
    PROPERTY(std::uint32_t, OwenerActorId, 0)
    PROPERTY(std::uint8_t, SizeRank, 0)
    PROPERTY(engine::Ref<::NodeData>, NodeData)

    PROPERTY(float, HateBuffPerValue, 1)
    PROPERTY(bool, IsSyncHate, false)
    PROPERTY(std::uint32_t, CurrentActionLevel, 0)

    // --- movement
    PROPERTY(Vec3, MoveVector, 0, 0, 0)
    PROPERTY(float, MoveSpeedBuff, 1)
    PROPERTY(float, MoveSpeedPassiveBuff, 1)
    PROPERTY(float, MoveSpeed, 1)
    PROPERTY(float, MoveSpeedBySec, 0)
    PROPERTY(Vec3, MoveTargetPosition, 0, 0, 0)
    PROPERTY(std::int32_t, MoveFrame, 0)
    PROPERTY(float, MoveHitSize, 1)
    PROPERTY(float, DefenseHitSize, 0)
    /// In per cent; several multiply.
    void ApplyMoveSpeedPassive(int passiveValue) {
        SetMoveSpeedPassiveBuff(static_cast<float>(passiveValue) * MoveSpeedPassiveBuff() / 100);
    }
    Vec3 GetBuffedMoveVector() const { return MoveVector() * MoveSpeedBuff() * MoveSpeedPassiveBuff(); }
    bool HasPath() const { return pathIndex < std::ssize(pathPositions); }

    // --- bullets
    PROPERTY(std::int32_t, BulletCount, 0)
    PROPERTY(std::int32_t, BulletOptionId, 0)
    void IncBulletCount() { SetBulletCount((BulletCount() + 1) % OstravinsSharedUtil::ActorBulletMaxNum); }
    void ResetBulletCount(std::int32_t count) { SetBulletCount(count); }

    // --- hits
    bool IsInvincible() const { return invincibleCount > 0; }
    void IncrInvincibleCount() { ++invincibleCount; }
    void DecrInvincibleCount() { invincibleCount -= invincibleCount > 0; }
    /// One count, for as long as an action lasts.
    void SetInvincibleByAction(bool isInvincible) { isInvincible ? IncrInvincibleCount() : DecrInvincibleCount(); }
    /// Who has hit it last, by id with type.
    void SetOffenseId(std::uint32_t id) { offenseId = id; }
    PROPERTY(bool, IsSuperArmor, false)    // hits don't make it wince
    PROPERTY(bool, IsIgnoreDamage, false)  // heals still count
    PROPERTY(bool, IsIgnoreAddDamage, false)
    PROPERTY(bool, IsReceiveDestroyCommand, false)
    PROPERTY(bool, IsReviveFromLag, false)
    PROPERTY(bool, IsOutsideMode, false)
    PROPERTY(bool, IsFaint, false)
    PROPERTY(std::int16_t, CollisionSideFlag, 0)
    PROPERTY(std::int16_t, CollisionLayerFlag, 0)
    PROPERTY(std::int32_t, BlowWeight, 0)
    PROPERTY(std::int32_t, BlowMaxDist, 0)
    PROPERTY(std::int32_t, KnockbackMinSpeed, 0)
    PROPERTY(std::int32_t, KnockbackMaxDist, 0)
    TakenByAction& Taken() { return taken; }

protected:
    RoomFrame battleFrame{};
    Vec3 blowNormal{0, 0, 0}, knockbackNormal{0, 0, 0}, moveDist{0, 0, 0}, inputDir{0, 0, 0}, hitRisePosition{0, 0, 0};
    float blowSpeed = 0, knockbackSpeed = 0;
    std::int32_t blowWeightRatio = 0, knockbackWeightRatio = 0;
    std::uint32_t offenseId = 0;
    std::int32_t actionId = 0, actionFrame = 0;
    float actionTime = 0, actionStartTime = 0;  // seconds
    float transitonBlowFinishTime = 0;
    bool isTransitionBlowFinish = false;
    std::vector<Vec3> pathPositions;
    std::int32_t pathIndex = 0;
    Quon::BattleFSM stateMachine, subStateMachine;
    std::uint32_t residentEffectHandle = 0;
    Quon::FX::FxExpression paralysiseEffectExtension;
    TakenByAction taken;

private:
    std::uint8_t areaId = 0;
    std::int32_t invincibleCount = 0;
};
