#include "battle/actors/StAilmentController.h"
#include "battle/actors/CollisionUtility.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAIBase.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/MapEvent.h"
#include "engine/Input.h"

namespace {

using engine::Vec3;
using Tavro::Collision::CollisionUtility;

constexpr std::uint32_t avoidSound = 15;
constexpr float stepsPerSecond = 60, reached = 0.01f, farOff = 1;  // squared metres

Vec3 OnFloor(Vec3 position) { return {position.x, 0, position.z}; }
float SquaredDistance(Vec3 a, Vec3 b) { return engine::Dot(a - b, a - b); }

}  // namespace

// --- what the player's own device asks for

void Player::CreateMoveData(float speedBySec, float speed, std::int32_t moveFrame) {
    SetMoveSpeedBySec(speedBySec);
    SetMoveSpeed(speed);
    SetMoveFrame(moveFrame);
}

void Player::CreateAvoidData() {
    SetAvoidTime(20);
    avoidSpeed = 1.5f * MoveSpeedBySec();
}

void Player::CreateMoveTargetPosition(float h, float v, std::int32_t, float speed) {
    const Vec3 direction = engine::Normalize(engine::Right * h + engine::Forward * v) * speed;
    inputDir = direction * stepsPerSecond;
    SetMoveTargetPosition(OnFloor(Object()->LocalPosition()) + direction);
}

void Player::MoveByInput(float h, float v) {
    CreateMoveTargetPosition(h, v, 0, MoveSpeedBySec());
    bsm->PlayerManager()->RegistMoveCommand(*this);
}

void Player::AvoidByInput(float h, float v) {
    isWaitCommand = true;
    CreateMoveTargetPosition(h, v, 0, avoidSpeed);
    bsm->PlayerManager()->RegistAvoidCommand(*this);
}

void Player::AttackByInput(Vec3 targetPos) {
    constexpr std::uint32_t bow = 5;
    if (WasPushed()) TellPlace();  // whoever strikes on and on never rests for long enough
    isWaitCommand = true;
    if (MotionType() == bow) {
        ForceMoveStop();
        animationController->MoveStop();
    }
    bsm->PlayerManager()->RegistAtkCommand(*this, targetPos);
}

// --- moving

void Player::CreateMoveDist(Vec3 targetPosition, std::int32_t actionTime) {
    actionFrame = std::max(actionTime, 1);  // peers may send 0
    SetMoveTargetPosition(targetPosition);
    moveDist = (targetPosition - OnFloor(Position())) / static_cast<float>(actionFrame) * stepsPerSecond;
}

void Player::Move(Vec3 moveDist) {
    SetMoveVector(moveDist);
    Object()->LookAt(OnFloor(Position() + moveDist));
    if (IsReadyBuilding()) animationController->MoveOnlyParam(1);
    else animationController->Move(1);
}

bool Player::MoveLogic(Signal signal) {
    if (signal == Signal::Enter) {
        if (IsControlPlayer()) moveDist = inputDir;
        else CreateMoveDist(curCommand.MoveCommand.TargetPosition, curCommand.MoveCommand.ActionTime);
        SetCurState(HaveReadyBuilding() ? State::BuildingMove : State::Move);
        isReachedTargetPosition = false;
        curLengthToMoveTargetPosition = 0;
    }
    if (signal != Signal::Execute) return true;
    if (!IsControlPlayer() && !isReachedTargetPosition) {
        curLengthToMoveTargetPosition = SquaredDistance(Position(), MoveTargetPosition());
        isReachedTargetPosition = curLengthToMoveTargetPosition <= reached;
    }
    if (IsControlPlayer() ? aiRoutine && aiRoutine->IsDrag() : actionFrame > 0) {
        if (!isReachedTargetPosition) Move(moveDist);
        --actionFrame;
        return true;
    }
    animationController->MoveStop();
    if (curLengthToMoveTargetPosition >= farOff) SetPosition(MoveTargetPosition());
    ForceMoveStop();
    ComeToRest();
    return true;
}

void Player::WalkTo(const MapEvent& find) {
    goal = find.Object()->Get<engine::Collider>();
    To(&Player::WalkLogic);
}

/// Until he touches it or can't get there. A finger that comes down finds him standing, so that it can ask anything of
/// him, and whatever else befalls him ends the state.
bool Player::WalkLogic(Signal signal) {
    constexpr std::int32_t patience = 360;  // steps
    if (signal == Signal::Enter) {
        SetCurState(State::Move);
        actionFrame = patience;
    }
    if (signal != Signal::Execute) return true;
    const bool isThere = goal && goal->IsEnabled();  // else it has been gathered or opened
    Vec3 middle{0, 0, 0}, reach{0, 0, 0};
    if (isThere) goal->Bounds(middle, reach);
    const Vec3 way = OnFloor(middle - Position());
    if (!isThere || engine::Length(way) <= reach.x || --actionFrame == 0 || engine::Input::MouseDown(0)) {
        To(&Player::IdleLogic);
        return true;
    }
    CreateMoveTargetPosition(way.x, way.z, 0, MoveSpeedBySec());
    Move(inputDir);
    bsm->PlayerManager()->TellPlace(*this);
    return true;
}

bool Player::AvoidLogic(Signal signal) {
    if (signal == Signal::Enter) {
        SetMoveVector({0, 0, 0});
        animationController->MoveStop();
        CreateMoveDist(curCommand.AvoidCommand.TargetPosition, curCommand.AvoidCommand.ActionTime);
        SetCurState(State::Avoid);
        animationController->Avoid(true);
        bsm->PlaySe(Ostravins::GameSound::PlayerType::Battle, avoidSound, AreaId(), Object(), 0);
    } else if (signal == Signal::Execute) {
        isWaitCommand = false;
        if (actionFrame < 1) {
            To(&Player::IdleLogic);
            return true;
        }
        if (const Vec3 direction = OnFloor(moveDist); direction != Vec3(0, 0, 0))
            Object()->SetRotation(engine::LookRotation(direction));
        --actionFrame;
    } else {
        animationController->Avoid(false);
    }
    return true;
}

// --- turning

void Player::ChangeDir(float yAngle) {
    Object()->SetRotation(engine::AngleAxis(yAngle, engine::Up) * Object()->Rotation());
}

void Player::ChangeDirFromTargetActor(::Ostravins::ActorType actorType, float yAngle) {
    Vec3 target;
    if (actorType != ::Ostravins::ActorType::Enemy || !SetAttackTargetPosition(target)) return;
    Object()->LookAt(target);
    ChangeDir(yAngle);
}

void Player::SimpleMove(float speed) {
    moveDist = Forward() * MoveSpeed() * speed;
    SetMoveVector(moveDist);
}

void Player::LookZOnly() { SetLocalRotationEuler({0, LocalRotationEuler().y, 0}); }

// --- targets

void Player::SetAutoTarget() {
    SetAutoTargetActorType(::Ostravins::ActorType::None);
    SetAutoTargetActorId(0);
    if (LockOnTargetId() != 0) return;
    const Vec3 own = OnFloor(Position());
    float nearest = 99999;
    for (const auto& entry : bsm->EnemyManager()->GetActiveActors()) {
        const Enemy* enemy = entry;
        if (!CanAimAt(enemy) || enemy->IsHidden() || (enemy->AffectAreaId() & AffectAreaId()) == 0) continue;
        for (const auto& trigger : enemy->HitCollisionController()->DefenseHitTriggers()) {
            if (!trigger) continue;
            const Vec3 point = OnFloor(trigger->Position());
            const float distance = SquaredDistance(own, point);
            if (distance >= nearest ||
                !CollisionUtility::IsHitCircleToCircle(own, autoTargetRange, point, trigger->Width()))
                continue;
            nearest = distance;
            SetAutoTargetActorType(enemy->ActorType());
            SetAutoTargetActorId(enemy->ActorId());
        }
    }
}

bool Player::CanAimAt(const Enemy* enemy) {
    return enemy && enemy->IsActive() && !enemy->IsDead() && enemy->IsCanTargetLockOn();
}

/// Lets go of one that can't be aimed at any more.
bool Player::SetLockOnTarget() {
    if (LockOnTargetId() == 0) return false;
    const bool isHeld = CanAimAt(LockedEnemy());
    if (!isHeld) LockOnTarget(nullptr);
    return isHeld;
}

const Enemy* Player::LockedEnemy() const {
    return LockOnTargetId() == 0 ? nullptr : bsm->EnemyManager()->GetActor(LockOnTargetId());
}

void Player::LockOnTarget(Enemy* enemy) {
    SetLockOnTargetType(enemy ? ::Ostravins::ActorType::Enemy : ::Ostravins::ActorType::None);
    SetLockOnTargetId(enemy ? enemy->ActorId() : 0);
    if (enemy && IsCanActState()) Object()->LookAt(OnFloor(enemy->Position()));
}

void Player::ChangeLockonTarget() {
    if (aiRoutine) aiRoutine->ChangeLockonTarget();
}

bool Player::ExistAttackTargetActor() const { return LockOnTargetId() != 0 || AutoTargetActorId() != 0; }

bool Player::SetAttackTargetPosition(Vec3& targetPos) const {
    if (!ExistAttackTargetActor()) return false;  // some scenes have no enemies at all
    const Enemy* target = LockOnTargetId() != 0 ? LockedEnemy() : bsm->EnemyManager()->GetActor(AutoTargetActorId());
    if (target) targetPos = target->Position();
    return target != nullptr;
}

bool Player::IsReachAttackToLockOnTarget() const {
    const Enemy* target = LockedEnemy();
    return target && CollisionUtility::IsHitCircleToCircle(
                         OnFloor(Position()), autoTargetRange, OnFloor(target->Position()), target->DefenseHitSize());
}

bool Player::IsSameAreaToLockOnTarget() const {
    const Enemy* target = LockedEnemy();
    return target && target->AreaId() == AreaId();
}
