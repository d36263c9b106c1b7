#pragma once

#include <optional>

#include "battle/actors/CollisionUtility.h"
#include "engine/Callback.h"
#include "engine/Physics.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/ActorType.h"

class ActorBase;
class AttackHitTrigger;

// How contacts reach the battle's queue of hits.
using HitEventManager_OnHit =
    engine::Callback<void(const AttackHitTrigger& trigger, ActorBase& defender, engine::Vec3 hitPosition)>;
using HitEventManager_OnHitStart = engine::Callback<std::int32_t()>;  // gives a hit id
using HitEventManager_OnHitFinish = engine::Callback<void(std::int32_t hitId)>;

/// A trigger collider of an actor. While it is switched on, it has a hit id of the battle's queue.
class HitTriggerBase : public Tavro::CustomBehaviour {
public:
    using Vec3 = engine::Vec3;
    using CollisionType = Tavro::Collision::CollisionUtility::CollisionType;

    PROPERTY(bool, IsEnabled, false)
    PROPERTY(std::int32_t, HitId, -1)
    PROPERTY(engine::Ref<ActorBase>, Actor)
    PROPERTY(Vec3, StartPosition, 0, 0, 0)
    PROPERTY(float, Width, 0)
    PROPERTY(float, Height, 0)
    Vec3 Position() const { return Object()->Position(); }
    engine::CapsuleCollider* CapsuleCollider() const {
        return dynamic_cast<engine::CapsuleCollider*>(hitCollider.Get());
    }
    engine::SphereCollider* SphereCollider() const { return dynamic_cast<engine::SphereCollider*>(hitCollider.Get()); }

    /// Without callbacks for triggers that only take hits.
    virtual void Setup(ActorBase* actor, HitEventManager_OnHit onHit, HitEventManager_OnHitStart onStart,
                       HitEventManager_OnHitFinish onFinish, float offsetZ);
    virtual void SetCollisionSize(float radius, float height);
    /// A wall holds it back; only ever smaller than it was.
    virtual void CompressCollider(engine::Collider* collider, Vec3 recastSize);
    virtual void RestretchCollider(engine::Collider* collider);
    virtual float GetDefaultRadius() const;

    void Activate();
    void Deactivate();
    void OnDestroy() { FinishHit(); }
    void SetDefaultSize(const engine::Collider* collider);
    void SetDefaultSizeAlready() { isNeedDefaultSize = true; }
    Vec3 GetColliderCenter() const { return hitCollider ? hitCollider->center : Vec3(0, 0, 0); }
    void SetColliderCenter(Vec3 value);
    engine::Quat GetColliderRotation() const;
    bool IsCapsuleCollider() const { return CapsuleCollider(); }

protected:
    /// Who can be hit by whom follows from the layers of their triggers.
    virtual std::string_view LayerFor(Ostravins::ActorType type) const = 0;
    /// The first trigger of either kind on a collider's object.
    static HitTriggerBase* TriggerOf(const engine::Collider* other) { return other->Object()->Get<HitTriggerBase>(); }
    HitEventManager_OnHit onHitCallback;

private:
    /// There are few hit ids: one that nobody gives back is lost to the battle.
    void FinishHit();
    PART(engine::Collider, hitCollider, ".");
    HitEventManager_OnHitStart onHitStart;
    HitEventManager_OnHitFinish onHitFinish;
    std::optional<Vec3> place;  // on its model, as the template has it
    Vec3 center{0, 0, 0}, defaultSize{0, 0, 0};
    bool isNeedDefaultSize = false;
};
