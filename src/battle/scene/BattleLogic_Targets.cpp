#include "battle/enemies/EnemyManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/GimmickManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/SummonMonsterManager.h"
#include "engine/Math.h"

using engine::Vec3;
using Ostravins::ActorType;
using Collision = Tavro::Collision::CollisionUtility;

namespace {

constexpr float metres = 100;  // sizes come in centimetres

/// Where an attack or a range reaches.
struct Shape {
    Collision::CollisionType type;
    Vec3 start, end;
    float radius;

    Shape(Collision::CollisionType type, Vec3 center, Vec3 facing, float yAngle, std::int32_t offset, float width,
          float height)
        : type(type),
          start(center + facing * (static_cast<float>(offset) / metres)),
          end(start),
          radius(width / metres) {
        if (type != Collision::CollisionType::Capsule) return;
        // It lies on the ground, whatever the height from which it comes.
        start.y = radius;
        end = start + engine::AngleAxis(yAngle, engine::Up) * facing * (height / metres);
    }

    template <class Body>
    bool Meets(const Body& body) const {
        if constexpr (std::same_as<Body, Collision::Capsule>)
            return type == Collision::CollisionType::Capsule
                       ? Collision::IsHitCapsuleToCapsule({start, end, radius}, body)
                       : Collision::IsHitSphereToCapsule({start, radius}, body);
        else
            return type == Collision::CollisionType::Capsule
                       ? Collision::IsHitCapsuleToSphere({start, end, radius}, body)
                       : Collision::IsHitSphereToSphere({start, radius}, body);
    }

    /// Any place where the actor can be hit.
    bool IsHitTargetActor(const ActorBase& actor, bool isIncludeHidden) const {
        const HitCollisionController* body = actor.HitCollisionController();
        if (!body) return false;
        for (const auto& trigger : body->DefenseHitTriggers()) {
            if (!trigger || (!isIncludeHidden && !trigger->Object()->IsActive())) continue;
            if (const auto* capsule = trigger->CapsuleCollider(); capsule && Meets(Collision::Capsule(*capsule)))
                return true;
            if (const auto* sphere = trigger->SphereCollider(); sphere && Meets(Collision::Sphere(*sphere)))
                return true;
        }
        return false;
    }
};

bool AreNear(const ActorBase& a, const ActorBase& b) { return a.AffectAreaId() & b.AffectAreaId(); }

template <class Manager>
void AddInsideTargetRangeActors(std::vector<ActorBase*>& reached, const ActorBase& actor, const Manager& manager,
                                const ActorBase* ignored, const Shape& shape) {
    for (const auto& target : manager.GetActiveActors())
        if (target && !target->IsDead() && target != ignored && AreNear(actor, *target) &&
            shape.IsHitTargetActor(*target, true))
            reached.push_back(target);
}

/// An attack without a weapon, which strikes all that it touches.
class Strike {
public:
    Strike(BattleSceneManager& bsm, const timeline::AttackNoWeaponEvent& event, ActorBase& actor, Vec3 center,
           Vec3 facing)
        : bsm(bsm),
          event(event),
          actor(actor),
          shape(event.CollisionType, center, facing, static_cast<float>(event.AdjustYAngle), event.zOffset,
                static_cast<float>(event.CollisionWidth), static_cast<float>(event.CollisionHeight)) {}

    template <class Manager>
    void CheckAndAttack(const Manager* targets) const {
        for (const auto& target : targets->GetActiveActors())
            if (target && AreNear(actor, *target) && shape.IsHitTargetActor(*target, false)) Hit(*target, shape.start);
    }

    void Hit(ActorBase& target, Vec3 from) const {
        const float delay = static_cast<float>(event.DamageRiseMilliSeconds) / 1000;
        bsm.HitEventManager()->OnRiseHitEventWithoutCollision(
            event.DamageParamId, actor.CurrentActionLevel(), false, actor, target, from, target.Position(),
            event.EquipParamType, engine::ToInt(delay * OstravinsSharedUtil::FramePerSecond));
    }

private:
    BattleSceneManager& bsm;
    const timeline::AttackNoWeaponEvent& event;
    ActorBase& actor;
    const Shape shape;
};

}  // namespace

std::vector<ActorBase*> BattleLogic::GetInsideTargetRangeActors(
    ActorBase& actor, RangeAttackType rangeType, RangeTargetActorType targetType, std::int32_t rangeValue,
    std::int32_t rangeHeight, std::int32_t rangeOffset) {
    const bool isCapsule = rangeType == RangeAttackType::Capsule;
    if (!isCapsule && rangeType != RangeAttackType::Circle) {
        ActorBase* target = GetSingleTargetActor(actor, rangeType);
        return target ? std::vector{target} : std::vector<ActorBase*>();
    }
    const Vec3 facing = engine::AngleAxis(actor.RotationEuler().y, engine::Up) * engine::Forward;
    const Shape shape(
        isCapsule ? Collision::CollisionType::Capsule : Collision::CollisionType::Sphere, actor.Position(), facing, 0,
        rangeOffset, static_cast<float>(rangeValue), static_cast<float>(rangeHeight));
    const auto has = [&](RangeTargetActorType bit) {
        return (static_cast<int>(targetType) & static_cast<int>(bit)) != 0;
    };
    std::vector<ActorBase*> reached;
    const ActorBase* ignored = has(RangeTargetActorType::Self) ? nullptr : &actor;
    if (has(RangeTargetActorType::Player))
        AddInsideTargetRangeActors(reached, actor, *bsm->PlayerManager(), ignored, shape);
    if (has(RangeTargetActorType::Enemy))
        AddInsideTargetRangeActors(reached, actor, *bsm->EnemyManager(), ignored, shape);
    return reached;
}

ActorBase* BattleLogic::GetSingleTargetActor(ActorBase& actor, RangeAttackType rangeType) const {
    if (actor.ActorType() == ActorType::Enemy) return rangeType == RangeAttackType::Self ? &actor : nullptr;
    const auto* player = dynamic_cast<const ::Player*>(&actor);
    if (!player) return nullptr;
    switch (rangeType) {
        case RangeAttackType::Self: return &actor == bsm->ControlPlayer() ? &actor : nullptr;
        case RangeAttackType::AutoTarget:
            return bsm->GetActor(player->AutoTargetActorType(), player->AutoTargetActorId());
        case RangeAttackType::LockonTarget: return bsm->GetActor(player->LockOnTargetType(), player->LockOnTargetId());
        case RangeAttackType::SupportPlayer: return bsm->PlayerManager()->GetActor(player->SupportPlayerTargetId());
        default: return nullptr;
    }
}

void BattleLogic::AttackNoWeaponCollision(const timeline::AttackNoWeaponEvent& evt, ActorBase& actor,
                                          const engine::SceneObject* rootNode) {
    Vec3 center = actor.Position(), facing = actor.Forward();
    if (const auto* player = dynamic_cast<const ::Player*>(&actor)) {
        ActorBase* target = player->LockOnTargetId() == 0 && player->AutoTargetActorId() != 0
                                ? bsm->EnemyManager()->GetActor(player->AutoTargetActorId())
                                : nullptr;
        if (evt.IsNormalAttack && target) return Strike(*bsm, evt, actor, center, facing).Hit(*target, center);
        if (Vec3 aim = center; evt.zOffset != 0 && player->SetAttackTargetPosition(aim) && aim != center)
            facing = engine::Normalize(aim - center);
        const Strike strike(*bsm, evt, actor, center, facing);
        strike.CheckAndAttack(bsm->EnemyManager());
        strike.CheckAndAttack(bsm->GimmickManager());
        return;
    }
    if (rootNode && actor.ActorType() != ActorType::Building) {
        center = rootNode->Position();
        center.y = 0;
        if (center != actor.Position()) facing = engine::Normalize(center - actor.Position());
    }
    const Strike strike(*bsm, evt, actor, center, facing);
    if (actor.ActorType() == ActorType::Enemy) {
        strike.CheckAndAttack(bsm->SummonMonsterManager());
        strike.CheckAndAttack(bsm->BattleBuildingManager());
        strike.CheckAndAttack(bsm->PlayerManager());
    } else if (actor.ActorType() == ActorType::Building || actor.ActorType() == ActorType::SummonMonster) {
        strike.CheckAndAttack(bsm->EnemyManager());
    }
}
