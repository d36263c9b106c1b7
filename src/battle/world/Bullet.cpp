/*
 * Takes a reusable bullet through one life. Setup copies the table row and the shooter's values
 * and aims, then Shot starts the effect and, after an optional delay, one of three flight states.
 * Each step of a flight switches on the collision when due, checks the lifetime and moves.
 * Lifetime, ground or lost Hp leads to Dead, often with a next bullet from the same shooter. A
 * dead bullet waits in State::None until the destroy command has come, which may also arrive
 * before its end, or until a time limit passes; then ExecuteDestroy hands it to the manager.
 */
#include "battle/world/Bullet.h"

#include <cmath>

#include "battle/actors/ActorParamContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BulletManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEventManager.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSystemUtil.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Character/BulletRootPrefab.prefab", Bullet)

using Ostravins::ActorType;

namespace {

// The values are compared with MoveType of the table row, so their order must not change.
enum MoveType : std::uint8_t { Straight, Ranged, Homing, Stationary, PlacedAhead, Ballistic };
constexpr auto Node = HitNodeType::RightHand;

// The table holds whole numbers: 150 becomes 1.5.
constexpr float Hundredths(std::int32_t value) { return static_cast<float>(value) / 100; }

}  // namespace

Bullet::Bullet() = default;
Bullet::~Bullet() = default;

bool Bullet::IsDead() const { return !ParamContainer() || ActorParameter()->Hp == 0; }

void Bullet::Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) {
    ActorBase::Init(actorType, hub);
    bsm = &hub;
}

void Bullet::Setup(BattleSceneManager& hub, std::uint32_t actorId, std::uint32_t level, std::uint32_t newRiseId,
                   const Ostravins::Master::BulletMasterData& bulletParam, ActorBase& owenerActor, Vec3 initPosition,
                   ActorBase* targetActor, float offsetAngleX, float offsetAngleY, bool isIgnoreCollision) {
    if (!IsInit()) Init(ActorType::Bullet, hub);
    // StopEffect leaves the handle set, so one from the last life may still be here. Once Shot has
    // overwritten it, nothing here could stop that effect.
    if (effectHandler != 0 && bsm->EfxPlayerBattle()) bsm->EfxPlayerBattle()->StopHandleID(effectHandler);
    effectHandler = 0;
    isStopEffect = false;
    // A word of its last life must not end this one.
    SetCurState(State::Idle);
    SetIsReceiveDestroyCommand(false);

    SetIsIgnoreAddDamage(isIgnoreCollision);
    SetIsActive(true);
    Object()->SetActive(true);
    riseId = newRiseId;
    bulletData = bulletParam;
    stateMachine = Quon::BattleFSM();
    SetOwenerActorType(owenerActor.ActorType()), SetOwenerActorId(owenerActor.ActorId());
    SetActorId(actorId);
    if (auto* shooter = owenerActor.ParamContainer()) {
        ParamContainer()->SetBullet(*shooter, bsm->ClientRoomFrame());
        ParamContainer()->SetDamageCalcLevel(shooter->DamageCalcLevel());
    }
    SetIsIgnoreDamage(bulletData.IsIgnoreDamage == 1);
    SetPosition(initPosition);
    SetMoveSpeedBySec(static_cast<float>(bulletData.MoveSpeed) / 1000);
    offsetAngle = {-offsetAngleX, offsetAngleY, 0};
    // No delay leaves the default RoomFrame, which ToShotState and ActivateCollision read as due
    // at once.
    collisionActiveTime = bulletData.CollisionDelay ? bsm->ClientRoomFrame() + bulletData.CollisionDelay : RoomFrame{};
    isUseHitCollision = isActiveHitCollision = false;
    SetMySide(owenerActor.MySide());
    SetCollisionSideFlag(bulletData.HitSide);
    SetCollisionLayerFlag(bulletData.HitLayer);
    // Must follow SetPosition and the copy of the row, since Aim measures from Position() and
    // chooses by MoveType.
    Aim(owenerActor, targetActor);
    SetCurrentActionLevel(level);
}

// Gives the bullet an actor to follow or a fixed point ahead of the shooter. Homing and Ballistic
// keep the target's id, so that its position can be read again in flight. Otherwise the point lies
// MoveRange ahead for Ranged, 10 for Ballistic, 100 for Homing and Straight, and 0 for the rest,
// which is the bullet's own place.
void Bullet::Aim(const ActorBase& owner, ActorBase* target) {
    constexpr float farAway = 100, nearBy = 10;
    const auto ahead = [&](float distance) { return Position() + owner.Forward() * distance; };
    const bool canFollow = bulletData.MoveType == Homing || bulletData.MoveType == Ballistic;
    if (canFollow && target) SetTarget(target->ActorType(), target->ActorId(), target->Position());
    else {
        // Moved before the target is set, so that a reach of 0 means the new place and not the
        // shooter's muzzle.
        if (bulletData.MoveType == PlacedAhead) SetPosition(ahead(bulletData.MoveRange));
        const float reach =
            bulletData.MoveType == Ranged      ? bulletData.MoveRange
            : bulletData.MoveType == Ballistic ? nearBy
            : canFollow || bulletData.MoveType == Straight
                ? farAway
                : 0;
        SetTarget(ActorType::None, 0, ahead(reach));
    }
    // What stays where it is looks where its shooter looks.
    Object()->SetRotation(owner.Object()->Rotation());
    Object()->LookAt(MoveTargetPosition());
}

void Bullet::SetTarget(::Ostravins::ActorType type, std::uint32_t actorId, Vec3 targetPos) {
    SetTargetActorType(type), SetTargetActorId(actorId);
    SetMoveTargetPosition(targetPos);
}

void Bullet::Shot() {
    Quon::FX::FxExpression trigger;
    trigger.SetTrigger(bulletData.EffectTrigger);
    const auto* expression = bulletData.EffectTrigger != 0 ? &trigger : nullptr;
    const Vec3 scale{
        Hundredths(bulletData.EffectScaleX), Hundredths(bulletData.EffectScaleY), Hundredths(bulletData.EffectScaleZ)};
    const auto roll = engine::AngleAxis(bulletData.EffectRotZ, engine::Forward);
    if (auto* effects = bsm->EfxPlayerBattle().Get()) {
        // A detached effect stays where it was started, so it needs the bullet's rotation as well
        // as the roll. Its handle isn't kept, and the end of the bullet doesn't stop it.
        if (bulletData.IsDetachEffect == 1)
            effects->Play(
                bulletData.EffectId, ActorId(), Position(), Object()->LocalRotation() * roll, scale, expression);
        else
            effectHandler = effects->Play(
                bulletData.EffectId, ActorId(), Object(), {0, 0, 0}, roll, scale, true, true, false, expression);
    }
    if (bulletData.MoveDelay != 0) stateMachine.Transition({this, &Bullet::WaitShot});
    else ToShotState();
}

// Holds the bullet still, without collision, until MoveDelay frames after the state was entered.
bool Bullet::WaitShot(Signal signal) {
    if (signal == Signal::Enter)
        moveDelayFinishTime = bsm->ClientRoomFrame() + static_cast<std::int32_t>(bulletData.MoveDelay);
    else if (signal == Signal::Execute && bsm->ClientRoomFrame() >= moveDelayFinishTime) ToShotState();
    return true;
}

void Bullet::ToShotState() {
    switch (bulletData.MoveType) {
        case Ballistic: stateMachine.Transition({this, &Bullet::MoveLogicParabolic}); break;
        case Homing: stateMachine.Transition({this, &Bullet::MoveLogicHoming}); break;
        // Stationary and PlacedAhead come here too. MoveLogic doesn't look at the type, so they
        // stand still through a MoveSpeed of 0.
        default: stateMachine.Transition({this, &Bullet::MoveLogic}); break;
    }
    // The lifetime counts from here, so MoveDelay takes nothing from it.
    flightStart = bsm->ClientRoomFrame();
    auto* hits = HitCollisionController();
    auto* events = bsm->HitEventManager();
    // Setup has cleared isUseHitCollision, so a bullet that leaves here still flies, and
    // ActivateCollision returns before it needs the controller.
    if (!hits || !events) return;
    hits->SetupAttackHitCollision(*this, *events, Hundredths(bulletData.CollisionOffsetZ));
    const float width = Hundredths(bulletData.CollisionRadius), height = Hundredths(bulletData.CollisionHeight);
    // Both sizes must be above zero: a radius of 50 with a height of 0 gives a bullet that hits
    // nothing.
    isUseHitCollision = width > 0 && height > 0;
    if (!isUseHitCollision) return;
    hits->SetAttackInfo(Node, bulletData.DamageParamId, CurrentActionLevel(), riseId, bulletData.HitNumByUnit,
                        bulletData.HitInterval, bulletData.IsAllHit == 1, false);
    hits->SetAttackCollisionSize(Node, width, height);
    if (collisionActiveTime == RoomFrame{}) ActivateCollision();
}

// Flies straight whatever the MoveType. ToShotState is passed over, so after Setup
// isUseHitCollision stays false, and neither collision nor spawn sound starts. The lifetime still
// ends it.
void Bullet::ShotPreview() {
    if (auto* hits = HitCollisionController()) hits->DeactivateAllAttackHitCollision();
    stateMachine.Transition({this, &Bullet::MoveLogic});
    flightStart = bsm->ClientRoomFrame();
}

// --- its flight

void Bullet::ActivateCollision() {
    // The flight states call this on each step, and the flag lets it through once. With a delay of
    // 30 set at frame 1000, the first frame that passes is 1031. The spawn sound belongs to this
    // moment, so a bullet without collision makes none.
    const bool isDue = collisionActiveTime == RoomFrame{} || bsm->ClientRoomFrame() > collisionActiveTime;
    if (!isUseHitCollision || isActiveHitCollision || !isDue) return;
    if (bulletData.SpawnSoundId != 0 && bsm->SoundPlayerBattle())
        bsm->SoundPlayerBattle()->Request(bulletData.SpawnSoundId, OwenerActorId(), Object(), nullptr, nullptr);
    HitCollisionController()->ActivateAttackHitCollision(Node);
    isActiveHitCollision = true;
}

// False means that Dead has run and the caller must not move the bullet any more. With a LifeTime
// of 120 and a start at 1000, it lives through frame 1120 and ends at 1121.
bool Bullet::CheckLifeTime() {
    if (bsm->ClientRoomFrame() - flightStart <= std::int64_t{bulletData.LifeTime}) return true;
    // The next one starts at the target point, not where this one has got to.
    ShootNext(bulletData.OnDeadBulletId, MoveTargetPosition());
    Dead();
    return false;
}

void Bullet::StartStraight() {
    const Vec3 target = MoveTargetPosition();
    // The target is taken at the bullet's own height, so the flight is level unless offsetAngle
    // tilts it. The offset turns about the bullet's own axes, after the look.
    Object()->LookAt({target.x, Position().y, target.z});
    Object()->SetRotation(Object()->Rotation() * engine::FromEuler(offsetAngle));
    // A MoveSpeed of 200 in the table is 0.2 here, and gives 12 units for each unit of
    // GameDeltaTime.
    moveDist = Forward() * MoveSpeedBySec() * 60.0f;
}

bool Bullet::MoveLogic(Signal signal) {
    if (signal == Signal::Enter) StartStraight();
    if (signal != Signal::Execute) return true;
    ActivateCollision();
    if (!CheckLifeTime()) return false;
    SetPosition(Position() + moveDist * bsm->GameDeltaTime());
    return true;
}

bool Bullet::MoveLogicHoming(Signal signal) {
    constexpr float straightTime = 0.5f;
    if (signal == Signal::Enter) {
        isTargetAhead = false;
        StartStraight();
        moveStartTime = bsm->GameRealTime();
    }
    if (signal != Signal::Execute) return true;
    // For the first half second it flies as StartStraight sent it, so that a spread from
    // offsetAngle can show before it turns.
    if (bsm->GameRealTime() - moveStartTime >= straightTime) Steer();
    ActivateCollision();
    if (!CheckLifeTime()) return false;
    SetPosition(Position() + moveDist * bsm->GameDeltaTime());
    return true;
}

void Bullet::Steer() {
    const bool canFollow = TargetActorType() == ActorType::Player || TargetActorType() == ActorType::Enemy;
    const ActorBase* target = canFollow ? bsm->GetActor(TargetActorType(), TargetActorId()) : nullptr;
    // Without a living target it keeps its last heading and speed.
    if (!target || target->IsDead()) return;
    SetMoveTargetPosition(target->Position());
    const Vec3 wanted = engine::Normalize(MoveTargetPosition() - Position());
    // A step of length 1 from the present heading towards the wanted one. It is added to moveDist,
    // which carries the speed, so a fast bullet bends less: at a length of 12, a sideways turn of
    // 0.5 bends it by about 2.4 degrees.
    const Vec3 turn = engine::Normalize(wanted - engine::Normalize(moveDist));
    const float angle = engine::Angle(wanted, moveDist);
    // Taken from the set speed on each step, so the factors below don't pile up. Between 45 and
    // 135 degrees both values stay as they are here.
    float speed = MoveSpeedBySec(), sharpness = 0.5f;
    if (angle < 45) {
        isTargetAhead = true;
        speed *= 1.2f;
        sharpness = 0.25f;
    } else if (angle >= 135) {  // it has missed and flies on, or it was shot the other way
        speed *= 0.8f;
        sharpness = isTargetAhead ? 0 : 1;
    }
    moveDist = engine::Normalize(moveDist + turn * sharpness) * speed * 60.0f;
}

// Finds the launch speed at which a throw at the given angle comes down at the target, and sets up
// the arc that MoveLogicParabolic then follows.
void Bullet::StartFall() {
    const bool canFollow = TargetActorType() == ActorType::Player || TargetActorType() == ActorType::Enemy;
    // The target may have moved during MoveDelay, so it is read again; after this the arc is
    // fixed.
    if (const ActorBase* target = canFollow ? bsm->GetActor(TargetActorType(), TargetActorId()) : nullptr)
        SetMoveTargetPosition(target->Position());
    const float degrees = offsetAngle.y + static_cast<float>(bulletData.ShotAngle);
    elapsedTime = 0;
    lastPosition = Position();
    float distance = engine::Distance(Position(), MoveTargetPosition()), height = Position().y - MoveTargetPosition().y;
    if (Ostravins::OstravinsMath::IsZeroFloat(height) && Ostravins::OstravinsMath::IsZeroFloat(degrees)) {
        SetMoveTargetPosition(Position() + (MoveTargetPosition() - Position()) * 0.5f);
        distance = engine::Distance(Position(), MoveTargetPosition());
        height = Position().y - MoveTargetPosition().y;
    }
    const float angle = glm::radians(degrees);
    // From the throw formula speed² = g * distance² / drop. At equal height, a distance of 10 and
    // 45 degrees, drop is 2 * 0.5 * 10 = 10, and with a gravity of 9.81 the speed is about 9.9.
    const float drop = 2 * std::cos(angle) * std::cos(angle) * (height + distance * std::tan(angle));
    // Where that angle can't reach the target, it falls before its shooter's feet.
    const float speed = drop > 0 ? std::sqrt(distance * distance * -engine::Physics::Gravity / drop) : 1;
    // Must come before the velocity, which is built from up and forward and turned by this
    // rotation.
    Object()->LookAt(MoveTargetPosition());
    worldVelocity = engine::Rotate(Object()->Rotation(), {0, speed * std::sin(angle), speed * std::cos(angle)});
    // MoveSpeed sets the pace here, not the arc: 800 runs through the same curve in half the time
    // of 400.
    timeScale = static_cast<float>(bulletData.MoveSpeed) / 400;
}

bool Bullet::MoveLogicParabolic(Signal signal) {
    if (signal == Signal::Enter) StartFall();
    if (signal != Signal::Execute) return true;
    ActivateCollision();
    if (!CheckLifeTime()) return false;
    const float time = bsm->GameDeltaTime() * timeScale;
    // Gravity acts by the time already flown, so elapsedTime is raised after the step.
    moveDist = (worldVelocity + Vec3(0, engine::Physics::Gravity, 0) * elapsedTime) * time;
    SetPosition(Position() + moveDist);
    Object()->LookAt(Position() + moveDist);
    elapsedTime += time;
    // HitsGround looks at the way from lastPosition to here, so lastPosition may move on only
    // afterwards.
    const bool isDown = HitsGround();
    lastPosition = Position();
    if (!isDown) return true;
    ShootNext(bulletData.HitGroundBulletId, MoveTargetPosition());
    Dead();
    return false;
}

bool Bullet::HitsGround() const {
    constexpr engine::LayerMask ground = 1;
    engine::RayHit hit;
    const Vec3 way = Position() - lastPosition;
    // The ray is cast only for a falling step that crosses height 0, such as from 0.3 to -0.1. A
    // step that starts at 0 or below never counts as landing.
    return way.y < 0 && lastPosition.y > 0 && Position().y < 0 &&
           engine::Physics::Raycast(lastPosition, way, engine::Length(way), ground, hit);
}

void Bullet::UpdateLogic(RoomFrame) { stateMachine.UpdateLogic(); }

// --- its end

void Bullet::ShootNext(std::uint32_t bulletId, Vec3 position) {
    ActorBase* owner = bulletId != 0 ? bsm->GetActor(OwenerActorType(), OwenerActorId()) : nullptr;
    // Only the client that reported the hits of this one reports those of the next.
    if (owner)
        bsm->BulletManager()->CreateAndShot(
            bulletId, CurrentActionLevel(), riseId, owner, nullptr, position, 0, 0, !IsIgnoreAddDamage());
}

void Bullet::ReceivedDamage(DamageCommand cmd) {
    // The base comes first, since the check below needs the Hp after this damage.
    ActorBase::ReceivedDamage(cmd);
    // It may have hit several in one step, and ends once.
    if (CurState() == State::None || ActorParameter()->Hp > 0) return;
    // Unlike the ends by lifetime or ground, the next one starts where this one was hit.
    ShootNext(bulletData.HitBulletId, Position());
    Dead();
}

// Ends the flight but keeps the bullet until the room's destroy command. If that came during the
// flight, it is carried out here.
void Bullet::Dead() {
    if (auto* hits = HitCollisionController()) hits->DeactivateAllAttackHitCollision();
    stateMachine.Transition(nullptr);
    SetCurState(State::None);
    isStopEffect = true;
    constexpr std::int32_t patience = 3000;
    // With a LifeTime of 120 and a MoveDelay of 30, the wait lasts 3150 room frames.
    forgetTime =
        bsm->ClientRoomFrame() + static_cast<std::int32_t>(bulletData.LifeTime + bulletData.MoveDelay) + patience;
    // Makes the next Setup run Init again.
    SetIsInit(false);
    if (IsReceiveDestroyCommand()) ExecuteDestroy();
}

void Bullet::ExecuteDestroy() {
    isStopEffect = true;
    bsm->BulletManager()->AddDestroyObject(ActorId());
    // Also keeps LateUpdateLogic from handing it over a second time.
    SetIsActive(false);
}

// The command may come before this client has seen the end. Then it is noted, and the bullet
// finishes its flight first.
void Bullet::ReceiveDestroyCommand(std::uint8_t) {
    if (CurState() == State::None) ExecuteDestroy();
    else SetIsReceiveDestroyCommand(true);
}

void Bullet::StopEffect() {
    if (effectHandler == 0 || !bsm->EfxPlayerBattle()) return;
    // With a trigger the effect plays its own ending instead of being cut off. The handle stays
    // set either way, and Setup stops what is left.
    if (bulletData.OnDeadEffectTrigger != 0)
        bsm->EfxPlayerBattle()->KickTriggerHandleID(effectHandler, bulletData.OnDeadEffectTrigger);
    else bsm->EfxPlayerBattle()->StopHandleID(effectHandler);
}

void Bullet::ExecuteStopEffect() {
    // The request is cleared as it is served, so whichever update comes first after the end does
    // it once.
    if (std::exchange(isStopEffect, false)) StopEffect();
}

void Bullet::PreUpdateLogic() { ExecuteStopEffect(); }
void Bullet::LateUpdateLogic() {
    ExecuteStopEffect();
    // There are few for all: one of which the room never heard must not lie there for ever.
    if (IsActive() && CurState() == State::None && bsm->ClientRoomFrame() > forgetTime) ExecuteDestroy();
}
