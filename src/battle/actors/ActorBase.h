#pragma once

#include <memory>
#include <vector>

#include "battle/actors/ActorLife.h"
#include "engine/Physics.h"
#include "framework/CustomBehaviour.h"
#include "realtime/ActionCommandData.h"

class BattleSceneManager;
class HateController;
class HitCollisionController;
class HitTimeController;
class ShadowController;
class StAilmentController;
enum class HitNodeType : int;
struct BuffController_BuffData;
struct HitEventManager_HitEvent;
namespace Ostravins {
class ActorParamContainer;
struct ActorParameter;
}  // namespace Ostravins

/// What all battle actors share: who and where they are, their parameters, and how they take hits. The kinds add their
/// reactions. One is initialised once and used again and again by its manager's pool.
class ActorBase : public Tavro::CustomBehaviour, public ActorLife {
public:
    using ActorLife::Vec3;
    static constexpr std::uint32_t FaintEffectId = 118, ParalysisEffectId = 131;

    /// What an actor can do, and how soon again.
    class ActorActionData {
    public:
        ActorActionData(const engine::List<HitNodeType>& hitNodes, const engine::List<std::uint32_t>& motions);
        void StartCoolTime() { CurrentCoolTime = CoolTime; }
        void RecoverCoolTime() { CurrentCoolTime = 0; }

        std::uint32_t AttackId = 0, SpecialAttackId = 0;
        std::int32_t HitNodeCount = 0;
        std::vector<HitNodeType> HitNodeIds;
        std::vector<std::uint32_t> MotionIds;
        std::uint16_t CollisionLength = 0;
        float CoolTime = 0, CurrentCoolTime = 0;
    };

    ActorBase();
    ~ActorBase();
    void OnGround(engine::PictureArea& area);

    // --- what the kinds change
    virtual std::uint32_t GetBulletId() const;
    virtual void SetOutsideMode(bool isOutsideMode) { SetIsOutsideMode(isOutsideMode); }
    virtual bool CanGiveDamageState() const { return true; }
    /// A kind that can live says when.
    virtual bool IsDead() const { return true; }
    virtual bool IsTargetable() const { return !IsDead(); }
    virtual void Init(::Ostravins::ActorType actorType, BattleSceneManager& bsm);
    virtual void SetupModel(engine::SceneObject* model) { SetupModel(model, 100, 100, 100); }
    /// Sizes in per cent.
    virtual void SetupModel(engine::SceneObject* model, int xSize, int ySize, int zSize);
    /// Makes it ready for its next use, which begins with Init.
    virtual void Clear();
    virtual void SetModelVisible(bool visible);
    virtual void PreUpdateLogic() {}
    virtual void UpdateLogic(RoomFrame battleFrame);
    virtual void LateUpdateLogic() {}
    virtual void FixedUpdateLogic();
    virtual void ForceMoveStop();
    virtual void MovePosition(Vec3 position);
    virtual void ReceivedDamage(DamageCommand cmd);
    /// These two heal the attacker, and tell by how much.
    virtual std::int32_t ReceivedDrainHp(DamageCommand cmd);
    virtual std::int32_t ReceivedKillerHp(DamageCommand cmd);
    virtual void Wince(bool isFaint) { (void)isFaint; }
    virtual void KnockBack(Vec3, float power, float speed, bool isGuard, bool isFaint) {
        (void)power, (void)speed, (void)isGuard, (void)isFaint;
    }
    virtual void Blow(Vec3, float power, float speed, int weight, bool isFaint) {
        (void)power, (void)speed, (void)weight, (void)isFaint;
    }
    virtual void Faint() {}
    virtual void HealFaint() {}
    virtual void Guard() {}
    virtual void HitStop(int hitStopFrame, int delayFrame) { (void)hitStopFrame, (void)delayFrame; }
    virtual void RiseStAilment(command::StAilmentCommand&) {}
    virtual void ReceiveDestroyCommand(std::uint8_t attribute) { (void)attribute; }
    /// Its own attack has hit.
    virtual void HitAttack(DamageCommand&) {}
    virtual void RiseBuff(std::span<BuffController_BuffData>) {}
    virtual bool IsGrounded() const { return true; }
    virtual bool CanHit(const HitEventManager_HitEvent& hitEvent) const;

    // --- where
    void SetPosition(engine::SceneObject* parent, Vec3 position);
    Vec3 Position() const { return Object()->Position(); }
    void SetPosition(Vec3 world) { Object()->SetPosition(world); }
    Vec3 RotationEuler() const { return engine::ToEuler(Object()->Rotation()); }
    void SetRotationEuler(Vec3 degrees) { Object()->SetRotation(engine::FromEuler(degrees)); }
    Vec3 LocalRotationEuler() const { return Object()->LocalEuler(); }
    void SetLocalRotationEuler(Vec3 degrees) { Object()->SetLocalEuler(degrees); }
    Vec3 Forward() const { return Object()->Forward(); }
    /// Within its map area, and in the map as a whole. The open world has but one area.
    Vec3 GetMapAreaLocalPosition(const BattleSceneManager& bsm) const;
    Vec3 GetMapAreaGlobalPosition(const BattleSceneManager& bsm) const;

    // --- parameters
    Ostravins::ActorParamContainer* ParamContainer() const { return paramContainer.Get(); }
    void SetParamContainer(std::unique_ptr<Ostravins::ActorParamContainer> parameters);
    /// The total set; none before Init.
    Ostravins::ActorParameter* ActorParameter() const;
    void SetActorParameter(const Ostravins::ActorParameter& total);
    ::StAilmentController* StAilmentController() const;
    ::HitTimeController& HitTimeController() const { return *hitTimeController; }
    ::HateController& HateController() const { return *hateController; }
    void SetRand(std::uint32_t seed);

    // --- its body
    /// The layer on which others meet its body. What hangs on it keeps its own, or its hit triggers lose theirs.
    void SetBodyLayer(int layer);
    /// Finds free ground near it, in circles that grow.
    Vec3 SeekAppearablePoint(engine::LayerMask collisionLayer) const;
    bool CheckAppearable(Vec3 pos, engine::LayerMask collisionLayer) const;

    engine::SceneObject* InfoRoot() const { return infoRoot; }
    engine::SceneObject* BodyCenter() const { return bodyCenter; }
    ::ShadowController* ShadowController() const { return shadow; }
    ::HitCollisionController* HitCollisionController() const { return hitCollisionController; }

    /// A model that the actor's manager has loaded.
    template <class Manager>
    void SetupAssetBundleModel(const Manager& manager, const std::string& modelName) {
        SetupModel(manager.InstantiateAssetBundleModel(modelName));
    }

protected:
    void CalcKnockBackVector(Vec3 hitPosition, float power, float speed, float startTime, bool isFaint);
    void CalcBlowVector(Vec3 hitPosition, float power, float speed, int weight, float startTime, bool isFaint,
                        bool isKnockback);
    /// The start of both its bodies: set by the kinds that have more than one.
    PART(engine::Body, myRigidBody, ".");
    PART(engine::CapsuleCollider, moveCollider, "moveCollider");
    PART(engine::SceneObject, infoRoot);
    PART(engine::SceneObject, bodyCenter);
    PART(::ShadowController, shadow, engine::Optional);
    PART(::HitCollisionController, hitCollisionController, engine::Optional);
    FIELD(float, SeekAppearablePointPosYScale, 1.1f);
    FIELD(float, SeekAppearablePointRadiusScale, 2.1f);
    FIELD(float, SeekAppearablePointIntervalAngle, 45);
    FIELD(std::int32_t, SeekAppearablePointCheckCountMax, 100);

    engine::Ref<engine::SceneObject> modelRoot, poolParent;

private:
    engine::Own<Ostravins::ActorParamContainer> paramContainer;
    engine::Own<::HitTimeController> hitTimeController;
    engine::Own<::HateController> hateController;
};
