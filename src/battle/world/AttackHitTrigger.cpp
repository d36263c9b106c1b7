#include "battle/world/AttackHitTrigger.h"

#include "battle/world/BattleBuilding.h"

REGISTER_COMPONENT(AttackHitTrigger)
REGISTER_COMPONENT(DefenseHitTrigger)

using AreaEffect = BattleBuilding::BuildingAreaEffect;

namespace {

constexpr int BuildingDestroyerLayer = 27;

BattleBuilding* BuildingOf(const HitTriggerBase& trigger) {
    ActorBase* actor = trigger.Actor();
    return actor && actor->ActorType() == Ostravins::ActorType::Building
               ? dynamic_cast<BattleBuilding*>(actor)
               : nullptr;
}

/// The trigger of an attack that this wall holds back.
AttackHitTrigger* HeldBackBy(const BattleBuilding& building, HitTriggerBase* trigger) {
    auto* attack = dynamic_cast<AttackHitTrigger*>(trigger);
    return attack && !attack->IsPenetratable() && building.IsWall() && !building.IsDecoy() ? attack : nullptr;
}

}  // namespace

std::string_view AttackHitTrigger::LayerFor(Ostravins::ActorType type) const {
    switch (type) {
        case Ostravins::ActorType::Player: return "PlayerAttack";
        case Ostravins::ActorType::Enemy: return "EnemyAttack";
        default: return "BuildingAttack";
    }
}

std::string_view DefenseHitTrigger::LayerFor(Ostravins::ActorType type) const {
    switch (type) {
        case Ostravins::ActorType::Enemy: return "EnemyDefense";
        case Ostravins::ActorType::Building: return "BuildingDefense";
        case Ostravins::ActorType::Gimmick: return "GimmickDefense";
        default: return "PlayerDefense";
    }
}

void AttackHitTrigger::SetAttack(std::uint32_t id, std::uint32_t level, std::uint32_t riseId, std::int32_t hitNumByUnit,
                                 std::int32_t hitInterval, bool isAllHit, bool isPenetratable) {
    SetAttackId(id);
    SetLevel(level);
    SetRiseActionId(riseId);
    SetHitNumByUnit(hitNumByUnit);
    SetHitInterval(hitInterval);
    SetIsAllHit(isAllHit);
    SetIsPenetratable(isPenetratable);
}

void AttackHitTrigger::OnTriggerEnter(engine::Collider& other) {
    if (BattleBuilding* building = BuildingOf(*this); building && building->AreaEffectType() != AreaEffect::None) {
        const HitTriggerBase* trigger = TriggerOf(&other);
        if (ActorBase* actor = trigger ? trigger->Actor().Get() : nullptr)
            building->StartAreaEffect(building->AreaEffectType(), *actor);
        if (AttackId() == 0) return;
    }
    if (!onHitCallback) return;
    const engine::Vec3 hitPosition = other.Object()->Position();
    const auto* defense = other.Object()->Get<DefenseHitTrigger>();
    if (ActorBase* defender = defense ? defense->Actor().Get() : nullptr) onHitCallback(*this, *defender, hitPosition);
}

void AttackHitTrigger::OnTriggerExit(engine::Collider& other) {
    BattleBuilding* building = BuildingOf(*this);
    if (!building || building->AreaEffectType() == AreaEffect::None) return;
    const auto* defense = other.Object()->Get<DefenseHitTrigger>();
    if (ActorBase* actor = defense ? defense->Actor().Get() : nullptr)
        building->EndAreaEffect(building->AreaEffectType(), *actor);
}

void DefenseHitTrigger::OnTriggerEnter(engine::Collider& other) {
    BattleBuilding* building = BuildingOf(*this);
    if (!building) return;
    if (AttackHitTrigger* attack = HeldBackBy(*building, TriggerOf(&other))) {
        const float distance = glm::distance(Position(), other.Object()->Position());
        attack->SetDefaultSize(&other);
        attack->CompressCollider(&other, engine::Vec3(distance));
        attack->SetDefaultSizeAlready();
    }
    if (other.Object()->Layer() == BuildingDestroyerLayer) building->DestroyFromBuildingDestroyer();
}

void DefenseHitTrigger::OnTriggerExit(engine::Collider& other) {
    BattleBuilding* building = BuildingOf(*this);
    AttackHitTrigger* attack = building ? HeldBackBy(*building, TriggerOf(&other)) : nullptr;
    // A sphere stays small until its attack ends.
    if (attack && !dynamic_cast<engine::SphereCollider*>(&other)) attack->RestretchCollider(&other);
}
