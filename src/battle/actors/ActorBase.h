#pragma once

#include <memory>
#include <vector>

#include "engine/Physics.h"
#include "framework/CustomBehaviour.h"
#include "framework/FxParam.h"
#include "framework/StateMachine.h"
#include "gameplay_common/ActorType.h"
#include "gameplay_common/BattleTime.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "realtime/ActionCommandData.h"

class BattleSceneManager;
class HateController;
class HitCollisionController;
class HitTimeController;
class NodeData;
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
class ActorBase : public Tavro::CustomBehaviour {
public:
    using Vec3 = engine::Vec3;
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

    // --- who and where
    PROPERTY(std::uint32_t, ActorId, 0)
    PROPERTY(::Ostravins::ActorType, ActorType, {})
    PROPERTY(std::uint64_t, AffectAreaId, 0)  // a bit for each area near it
    std::uint8_t AreaId() const { return areaId; }
    void SetAreaId(std::uint8_t id);
    void SetWorldAreaId(std::uint8_t id, std::uint64_t affectAreaId);
    bool IsAffectToTarget(std::uint8_t id) const { return id < 64 && (AffectAreaId() >> id & 1); }
    PROPERTY(std::uint8_t, MySide, 0)  // 2 for enemies, 1 for all others
    PROPERTY(bool, IsActive, false)
    PROPERTY(bool, IsInit, false)
    PROPERTY(::Ostravins::ActorType, TargetActorType, {})
    PROPERTY(std::uint32_t, TargetActorId, 0)
    PROPERTY(::Ostravins::ActorType, OwenerActorType, {})
    PROPERTY(std::uint32_t, OwenerActorId, 0)
    PROPERTY(std::uint8_t, SizeRank, 0)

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
    PROPERTY(float, HateBuffPerValue, 1)
    PROPERTY(bool, IsSyncHate, false)
    PROPERTY(std::uint32_t, CurrentActionLevel, 0)

    // --- movement
    PROPERTY(Vec3, MoveVector, 0, 0, 0)
    PROPERTY(float, MoveSpeedBuff, 1)
    PROPERTY(float, MoveSpeedPassiveBuff, 1)
    PROPERTY(float, MoveSpeed, 1)
    PROPERTY(float, MoveSpeedBySec, 0)
    PROPERTY(Vec3, MoveTargetPosition, 0, 0, 0)
    PROPERTY(std::int32_t, MoveFrame, 0)
    PROPERTY(float, MoveHitSize, 1)
    PROPERTY(float, DefenseHitSize, 0)
    /// In per cent; several multiply.
    void ApplyMoveSpeedPassive(int passiveValue) {
        SetMoveSpeedPassiveBuff(static_cast<float>(passiveValue) * MoveSpeedPassiveBuff() / 100);
    }
    Vec3 GetBuffedMoveVector() const { return MoveVector() * MoveSpeedBuff() * MoveSpeedPassiveBuff(); }
    bool HasPath() const { return pathIndex < pathNum; }
    /// The layer on which others meet its body. What hangs on it keeps its own, or its hit triggers lose theirs.
    void SetBodyLayer(int layer);
    /// Finds free ground near it, in circles that grow.
    Vec3 SeekAppearablePoint(engine::LayerMask collisionLayer) const;
    bool CheckAppearable(Vec3 pos, engine::LayerMask collisionLayer) const;

    // --- bullets
    PROPERTY(std::int32_t, BulletCount, 0)
    PROPERTY(std::int32_t, BulletOptionId, 0)
    void IncBulletCount() { SetBulletCount((BulletCount() + 1) % OstravinsSharedUtil::ActorBulletMaxNum); }
    void ResetBulletCount(std::int32_t count) { SetBulletCount(count); }

    // --- hits
    bool IsInvincible() const { return invincibleCount > 0; }
    void IncrInvincibleCount() { ++invincibleCount; }
    void DecrInvincibleCount() { invincibleCount -= invincibleCount > 0; }
    /// Who has hit it last, by id with type.
    void SetOffenseId(std::uint32_t id) { offenseId = id; }
    PROPERTY(bool, IsSuperArmor, false)    // hits don't make it wince
    PROPERTY(bool, IsIgnoreDamage, false)  // heals still count
    PROPERTY(bool, IsIgnoreAddDamage, false)
    PROPERTY(bool, IsReceiveDestroyCommand, false)
    PROPERTY(bool, IsReviveFromLag, false)
    PROPERTY(bool, IsOutsideMode, false)
    PROPERTY(bool, IsFaint, false)
    PROPERTY(std::int16_t, CollisionSideFlag, 0)
    PROPERTY(std::int16_t, CollisionLayerFlag, 0)
    PROPERTY(std::int32_t, BlowWeight, 0)
    PROPERTY(std::int32_t, BlowMaxDist, 0)
    PROPERTY(std::int32_t, KnockbackMinSpeed, 0)
    PROPERTY(std::int32_t, KnockbackMaxDist, 0)

    engine::SceneObject* InfoRoot() const { return infoRoot; }
    engine::SceneObject* BodyCenter() const { return bodyCenter; }
    ::ShadowController* ShadowController() const { return shadow; }
    ::HitCollisionController* HitCollisionController() const { return hitCollisionController; }
    PROPERTY(engine::Ref<::NodeData>, NodeData)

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

    RoomFrame battleFrame{};
    Vec3 blowNormal{0, 0, 0}, knockbackNormal{0, 0, 0}, moveDist{0, 0, 0}, inputDir{0, 0, 0}, hitRisePosition{0, 0, 0};
    float blowSpeed = 0, knockbackSpeed = 0;
    std::int32_t blowWeightRatio = 0, knockbackWeightRatio = 0;
    std::uint32_t offenseId = 0;
    std::int32_t actionId = 0, actionFrame = 0;
    float actionTime = 0, actionStartTime = 0;  // seconds
    float transitonBlowFinishTime = 0;
    bool isTransitionBlowFinish = false;
    std::vector<Vec3> pathPositions;
    std::int32_t pathNum = 0, pathIndex = 0;
    Quon::BattleFSM stateMachine, subStateMachine;
    std::uint32_t residentEffectHandle = 0;
    Quon::FX::FxExpression paralysiseEffectExtension;
    engine::Ref<engine::SceneObject> modelRoot, poolParent;

private:
    std::uint8_t areaId = 0;
    std::int32_t invincibleCount = 0;
    engine::Own<Ostravins::ActorParamContainer> paramContainer;
    engine::Own<::HitTimeController> hitTimeController;
    engine::Own<::HateController> hateController;
};
