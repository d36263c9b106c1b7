#pragma once

#include <array>
#include <vector>

#include "battle/world/HitEvent.h"
#include "battle/world/HitTriggerBase.h"

class BattleSceneManager;

/// Every hit of a battle goes through here: it is taken up, waits for its time, and becomes damage or healing.
class HitEventManager : public engine::Referable {
public:
    using HitEvent = HitEventManager_HitEvent;
    using OnHit = HitEventManager_OnHit;
    using OnHitStart = HitEventManager_OnHitStart;
    using OnHitFinish = HitEventManager_OnHitFinish;
    using Vec3 = engine::Vec3;
    static constexpr std::size_t HitEventMax = 64;

    explicit HitEventManager(BattleSceneManager& hub);
    void Init();

    /// A trigger has touched somebody.
    void OnRiseHitEvent(const AttackHitTrigger& hitInfo, ActorBase& defenseActor, Vec3 hitPosition);
    void OnRiseHitEventWithoutCollision(std::uint32_t attackId, std::uint32_t level, bool isHeal,
                                        ActorBase& offenseActor, ActorBase& defenseActor, Vec3 startPosition,
                                        Vec3 hitPosition, Ostravins::UseDamageEquipParamType paramType,
                                        std::int32_t delayFrame);
    /// An id for one attack, or -1 when all are taken.
    std::int32_t OnRiseHitStartEvent();
    void OnRiseHitFinishEvent(std::int32_t hitId);

    void PreUpdateLogic();
    void UpdateLogic();
    void LateUpdateLogic();

private:
    engine::Ref<BattleSceneManager> bsm;
};
