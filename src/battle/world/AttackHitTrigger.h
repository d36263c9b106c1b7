#pragma once

#include "battle/world/HitTriggerBase.h"

/// Reports a hit when it touches another actor's defence, and carries what hits.
class AttackHitTrigger : public HitTriggerBase {
public:
    PROPERTY(std::uint32_t, AttackId, 0)  // 0: it only has an area effect
    PROPERTY(std::uint32_t, Level, 0)
    PROPERTY(std::uint32_t, RiseActionId, 0)
    PROPERTY(std::int32_t, HitNumByUnit, 0)  // hits a target
    PROPERTY(std::int32_t, HitInterval, 0)   // room frames between them
    PROPERTY(bool, IsAllHit, false)          // all of them follow from the first contact
    PROPERTY(bool, IsPenetratable, false)    // through walls
    void SetAttack(std::uint32_t id, std::uint32_t level, std::uint32_t riseId, std::int32_t hitNumByUnit,
                   std::int32_t hitInterval, bool isAllHit, bool isPenetratable);

    void OnTriggerEnter(engine::Collider& other);
    void OnTriggerExit(engine::Collider& other);

protected:
    std::string_view LayerFor(Ostravins::ActorType type) const override;
};

/// Where an actor can be hit. A wall's holds back what can't go through it.
class DefenseHitTrigger : public HitTriggerBase {
public:
    void OnTriggerEnter(engine::Collider& other);
    void OnTriggerExit(engine::Collider& other);

protected:
    std::string_view LayerFor(Ostravins::ActorType type) const override;
};
