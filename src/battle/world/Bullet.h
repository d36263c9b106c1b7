/*
 * Describes a shot as an actor that a state machine moves and that can be used again after its
 * end. Each life needs Setup before Shot or ShotPreview, because the flight methods work from the
 * row, owner and target stored there.
 */
#pragma once

#include "battle/actors/ActorBase.h"
#include "masterdata/EnemyRows.h"

/// What was shot, or put somewhere to hit who comes near. When it has ended, it waits for the room to say so.
class Bullet : public ActorBase {
public:
    // The bullet itself sets Idle in Setup and None in Dead. Idle therefore covers the delay and
    // the whole flight, and None means that it has ended and waits to be destroyed.
    enum class State : int { Idle, Move, Dead, None };

    Bullet();
    ~Bullet() override;
    bool IsDead() const override;
    void Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) override;
    void PreUpdateLogic() override;
    void UpdateLogic(RoomFrame battleFrame) override;
    void LateUpdateLogic() override;
    void ReceivedDamage(DamageCommand cmd) override;
    void ReceiveDestroyCommand(std::uint8_t attribute) override;

    void Setup(BattleSceneManager& hub, std::uint32_t actorId, std::uint32_t level, std::uint32_t riseId,
               const Ostravins::Master::BulletMasterData& bulletParam, ActorBase& owenerActor, Vec3 initPosition,
               ActorBase* targetActor, float offsetAngleX, float offsetAngleY, bool isIgnoreCollision);
    void Shot();
    void SetTarget(::Ostravins::ActorType type, std::uint32_t actorId, Vec3 targetPos);
    void ShotPreview();
    void ExecuteDestroy();
    PROPERTY(State, CurState, State::Idle)

private:
    using Signal = Quon::BattleFSM::Signal;
    bool WaitShot(Signal signal);
    bool MoveLogic(Signal signal);
    bool MoveLogicHoming(Signal signal);
    bool MoveLogicParabolic(Signal signal);
    void Aim(const ActorBase& owner, ActorBase* target);
    void ToShotState();
    void StartStraight();
    void Steer();
    void StartFall();
    bool HitsGround() const;
    void ActivateCollision();
    bool CheckLifeTime();
    /// What follows it comes from its shooter, who may be gone.
    void ShootNext(std::uint32_t bulletId, Vec3 position);
    void Dead();
    void StopEffect();
    void ExecuteStopEffect();

    Ostravins::Master::BulletMasterData bulletData;
    engine::Ref<BattleSceneManager> bsm;
    // An effectHandler of 0 means that there is no effect to stop.
    std::uint32_t riseId = 0, effectHandler = 0;
    RoomFrame collisionActiveTime{}, moveDelayFinishTime{}, flightStart{}, forgetTime{};
    bool isUseHitCollision = false, isActiveHitCollision = false, isStopEffect = false;
    Vec3 offsetAngle{0, 0, 0};  // degrees
    // In GameRealTime, not in room frames like the times above; it serves the straight start of a
    // homing flight.
    float moveStartTime = 0;
    bool isTargetAhead = false;  // it was, at least once
    // Time along the arc, already multiplied by timeScale.
    float elapsedTime = 0, timeScale = 1;
    Vec3 worldVelocity{0, 0, 0}, lastPosition{0, 0, 0};
};
