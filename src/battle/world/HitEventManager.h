#pragma once

#include <array>
#include <optional>
#include <vector>

#include "battle/world/HitEvent.h"
#include "battle/world/HitTriggerBase.h"

class BattleSceneManager;
namespace Ostravins {
class OstravinsXorShift;
struct OstravinsDamageParameter_DamageResult;
}  // namespace Ostravins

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
    void OnRiseHitEventWithoutCollision(
        std::uint32_t attackId, std::uint32_t level, bool isHeal, ActorBase& offenseActor, ActorBase& defenseActor,
        Vec3 startPosition, Vec3 hitPosition, Ostravins::UseDamageEquipParamType paramType, std::int32_t delayFrame);
    /// An id for one attack, or -1 when all are taken.
    std::int32_t OnRiseHitStartEvent();
    void OnRiseHitFinishEvent(std::int32_t hitId);

    void PreUpdateLogic();
    void UpdateLogic();
    void LateUpdateLogic();
    const ActorBase* PlayerBehind(const ActorBase& actor) const;
    bool IsReportedHere(const ActorBase& offense, const ActorBase& defense) const;

private:
    static constexpr std::size_t hitLayerNum = 5;
    struct Defender {
        Ostravins::ActorType type;
        std::uint32_t id;
    };
    /// What one hit id has been used for.
    struct HitList {
        bool IsUsed = false;
        std::vector<Defender> booked;
    };
    static HitEvent MakeEvent(const ActorBase& offense, const ActorBase& defense, Vec3 startPosition, Vec3 hitPosition);
    /// The layer in which it waits for its time; none when it can't hit.
    std::optional<std::size_t> TakeUp(HitEvent& event);
    void Book(ActorBase& defender, const HitEvent& event);
    void Resolve(HitEvent& event);
    void CalcDamage(Ostravins::OstravinsDamageParameter_DamageResult& result, const HitEvent& event, ActorBase& offense,
                    ActorBase& defense, Ostravins::OstravinsXorShift& random) const;
    void CalcHeal(Ostravins::OstravinsDamageParameter_DamageResult& result, const HitEvent& event, ActorBase& offense,
                  ActorBase& defense) const;
    bool IsImmortal(const ActorBase& actor) const;

    engine::Ref<BattleSceneManager> bsm;
    std::array<std::vector<HitEvent>, hitLayerNum> hitEventList;  // waiting for their time, in the order of resolution
    std::array<HitList, HitEventMax> hitActiveList;               // by hit id
    std::vector<HitEvent> preHitList, takenUp;
    std::vector<std::int32_t> destroyHitEventIds;
};
