#pragma once

#include <cstdint>
#include <vector>

#include "battle/actors/TimeLineData.h"
#include "engine/Ref.h"

class ActorBase;
class BattleSceneManager;
class TableContainer;
struct ActionCommandData;

/// What hits and hate do, and whom actions reach.
class BattleLogic : public engine::Referable {
public:
    using ActorType = Ostravins::ActorType;
    using ApplyType = StatusEffectContainer_ApplyType;
    using Vec3 = engine::Vec3;

    explicit BattleLogic(BattleSceneManager& bsm);

    // --- risen commands; BattleLogic.cpp
    void OnRiseAction(const ActionCommandData& action);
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

    // --- whom it reaches; BattleLogic_Targets.cpp. Sizes in centimetres.
    std::vector<ActorBase*> GetInsideTargetRangeActors(ActorBase& actor, RangeAttackType rangeType,
                                                       RangeTargetActorType targetType, std::int32_t rangeValue,
                                                       std::int32_t rangeHeight, std::int32_t rangeOffset);
    /// None for ranges that mean several.
    ActorBase* GetSingleTargetActor(ActorBase& actor, RangeAttackType rangeType) const;
    void AttackNoWeaponCollision(const timeline::AttackNoWeaponEvent& evt, ActorBase& actor,
                                 const engine::SceneObject* rootNode);

private:
    engine::Ref<BattleSceneManager> bsm;
};
