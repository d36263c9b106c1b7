#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "battle/actors/TimeLineData.h"
#include "engine/Ref.h"

class ActorBase;
class BattleSceneManager;
class BattleUI;
class TableContainer;
struct ActionCommandData;

/// What hits and hate do, and whom actions reach.
class BattleLogic : public engine::Referable {
public:
    using ActorType = Ostravins::ActorType;
    using ApplyType = StatusEffectContainer_ApplyType;
    using CollisionType = Tavro::Collision::CollisionUtility::CollisionType;
    using Vec3 = engine::Vec3;

    explicit BattleLogic(BattleSceneManager& bsm);

    // --- risen commands; BattleLogic.cpp
    void OnRiseAction(const ActionCommandData& action);
    void GiveDamage(const ActionCommandData& action);
    void HitEvent(const ActionCommandData& action);
    void HateEvent(const ActionCommandData& action);
    void DispDamage(const ActionCommandData& action);
    void DispDamage(BattleUI& ui, ActorType actorType, std::uint32_t actorId, std::int32_t damage,
                    std::int32_t attribute, ActorType offenseActorType, Vec3 position, bool isPoison);
    void UpdateHpGauge(BattleUI& ui, const ActionCommandData& action);
    void UpdateHpGauge(BattleUI& ui, ActorType actorType, std::uint32_t actorId, std::int64_t hp, std::int64_t maxHp);
    /// Damage and heals that come with time.
    void DispSlipDamage(ActorBase& actor, std::int32_t damage, std::int32_t attribute);
    // Each on every actor in range
    void RiseHate(std::uint32_t hateId, ActorBase& actor, RangeAttackType rangeType, RangeTargetActorType targetType,
                  std::int32_t rangeValue, std::int32_t rangeHeight, std::int32_t rangeOffset);
    void RaiseBuff(const TableContainer& table, std::uint32_t buffId, std::uint32_t level, ActorBase& actor,
                   RangeAttackType rangeType, RangeTargetActorType targetType, std::int32_t rangeValue,
                   std::int32_t rangeHeight, std::int32_t rangeOffset, ApplyType applyType,
                   std::int32_t enemySignature);
    void RaiseHeal(std::uint32_t healParamId, std::uint32_t level, ActorBase& actor, RangeAttackType rangeType,
                   RangeTargetActorType targetType, std::int32_t rangeValue, std::int32_t rangeHeight,
                   std::int32_t rangeOffset);
    void RaiseDamage(std::uint32_t damageParamId, std::uint32_t level, ActorBase& offenseActor,
                     ActorBase& defenseActor);

    // --- whom it reaches; BattleLogic_Targets.cpp. Sizes in centimetres, the radius in units of the world.
    std::vector<ActorBase*> GetInsideTargetRangeActors(ActorBase& actor, RangeAttackType rangeType,
                                                       RangeTargetActorType targetType, std::int32_t rangeValue,
                                                       std::int32_t rangeHeight, std::int32_t rangeOffset);
    ActorBase* GetSingleTargetActor(ActorBase& actor, RangeAttackType rangeType);
    ActorBase* GetSingleTargetActorFromEnemy(ActorBase& actor, RangeAttackType rangeType);
    static void MakeCollisionStartAndEndPosition(CollisionType collisionType, Vec3 center, Vec3& direction, Vec3 offset,
                                                 float yAngle, std::int32_t width, std::int32_t height, Vec3& start,
                                                 Vec3& end);
    static bool IsHitTargetActor(CollisionType collisionType, Vec3 start, Vec3 end, float radius,
                                 const ActorBase& targetActor, bool isIncludeHidden);
    static void SetAttackNoWeaponCenterAndDirection(const timeline::AttackNoWeaponEvent& evt, const ActorBase& actor,
                                                    const engine::SceneObject* rootNode, Vec3& center, Vec3& direction);
    void AttackNoWeaponCollision(const timeline::AttackNoWeaponEvent& evt, ActorBase& actor,
                                 const engine::SceneObject* rootNode);

private:
    engine::Ref<BattleSceneManager> bsm;
    static constexpr std::uint32_t barrierEffectId = 703, barrierBreakEffectId = 704, guardEffectid = 744;
};
