#pragma once

#include <string>
#include <vector>

#include "battle/world/AttackHitTrigger.h"

class HitEventManager;

/// The nodes of an actor that can hit.
enum class HitNodeType : int { RightHand, LeftHand, Head, Body };

/// All the trigger colliders of an actor. A node without an attack trigger ignores what it is told.
class HitCollisionController : public Tavro::CustomBehaviour {
public:
    using Vec3 = engine::Vec3;
    static constexpr std::size_t AttackHitNodeNum = 4;
    /// One collider of a model, in words.
    struct EnemyPrefabHitInfo {
        std::string Name, ParentNodeName;
        Vec3 LocalPosition{0, 0, 0}, LocalRotaion{0, 0, 0}, LocalScale{1, 1, 1};  // the rotation in degrees
        HitTriggerBase::CollisionType ColliderType{};
        Vec3 Center{0, 0, 0};
        float Radius = 0, Height = 0;
        int Direction = 0;  // of a capsule: 0 x, 1 y, 2 z
        bool IsTrigger = false;
        static EnemyPrefabHitInfo Create(const engine::Collider& collider);
    };

    void SetupAttackHitCollision(ActorBase* actor, const HitEventManager_OnHit& onHit,
                                 const HitEventManager_OnHitStart& onStart, const HitEventManager_OnHitFinish& onFinish,
                                 float offsetZ);
    /// What they touch goes to the battle's queue of hits.
    void SetupAttackHitCollision(ActorBase& actor, HitEventManager& events, float offsetZ);
    void SetupDefenseHitCollision(ActorBase* actor);
    void SetAttackHitTrigger(HitNodeType node, AttackHitTrigger* trigger);
    void SetAttackInfo(HitNodeType node, std::uint32_t attackId, std::uint32_t level, std::uint32_t riseId,
                       std::int32_t hitNumByUnit, std::int32_t hitInterval, bool isAllHit, bool isPenetratable);
    void SetAttackCollisionSize(HitNodeType node, float radius, float height);
    void SetAttackCenterPos(HitNodeType node, Vec3 position);
    void ActivateAttackHitCollision(HitNodeType node);
    void DeactivateAttackHitCollision(HitNodeType node);
    void DeactivateAllAttackHitCollision();
    void ActivateDefenseHitCollision();
    void DeactivateDefenseHitCollision();
    /// As if all within the sphere had left that trigger.
    void DoAttackExitTrigger(HitNodeType node, Vec3 position, float radius, engine::LayerMask layerMask);
    bool GetCollisionTransform(HitNodeType node, engine::SceneObject*& transform) const;
    bool GetCollisionCenter(HitNodeType node, Vec3& center) const;
    bool GetCollisionRotation(HitNodeType node, engine::Quat& rotation) const;
    bool IsCapsuleCollision(HitNodeType node) const;
    void OnMade() { SetBuildingDestroyerCollisions(false); }
    void SetOptionMoveCollidersEnabled(bool enabled);
    void SetBuildingDestroyerCollisions(bool enabled);

    const std::vector<engine::Ref<AttackHitTrigger>>& AttackHitTriggers() const { return attackHitTriggers; }
    const std::vector<engine::Ref<DefenseHitTrigger>>& DefenseHitTriggers() const { return defenseHitTriggers; }
    const std::vector<engine::Ref<engine::Collider>>& OptionMoveColliders() const { return optionMoveColliders; }
    const std::vector<engine::Ref<engine::Collider>>& BuildingDestroyerColliders() const {
        return buildingDestroyerColliders;
    }
    float AttackCollisionSize() const { return attackCollisionSize; }
    float AttackCollisionPowSize() const { return attackCollisionSize * attackCollisionSize; }
    void SetAttackCollisionSize(float radius) { attackCollisionSize = radius; }

private:
    AttackHitTrigger* At(HitNodeType node) const;

    PARTS(AttackHitTrigger, attackHitTriggers);  // by HitNodeType
    PARTS(DefenseHitTrigger, defenseHitTriggers);
    PARTS(engine::Collider, optionMoveColliders);
    PARTS(engine::Collider, buildingDestroyerColliders);
    std::size_t defenseHitCollisionNum = 0;  // as long as they are not set up, none is switched on
    float attackCollisionSize = 0;
};
