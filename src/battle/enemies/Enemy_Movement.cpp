#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/MapPointInfo.h"

namespace {

/// What TryUpdateMovePath tells.
constexpr std::int32_t Arrived = 1, OnTheWay = 0, LateOnALeg = -1, LateAtTheEnd = -2, TooSlow = -3, AroundObstacle = -4;

}  // namespace

std::int32_t Enemy::FinishMove(std::int32_t result) {
    SetMoveVector({0, 0, 0});
    moveDist = Forward();
    return result;
}

bool Enemy::StartLeg(Vec3 destination, Vec3 source, float moveSpeed) {
    constexpr float aFewSteps = 0.05f;  // seconds
    EnemyMisc::MoveCell leg;
    if (!EnemyMisc::TryGetMoveCellPointToPoint(
            leg, moveSpeed, destination, source, BattleSceneManager().GameRealTime()))
        return false;
    moveDist = leg.Timespan > 0 ? leg.Direction * moveSpeed : Forward();
    SetCurrentMoveCell(leg);
    SetMoveTargetPosition(destination);
    actionStartTime = leg.Starttime;
    // It may have come a little too far. To go back there it would turn its back on its prey, on one device only.
    if (leg.Timespan > aFewSteps) Face(destination);
    return true;
}

bool Enemy::TryStartMoveDirect(Vec3 dst, Vec3 src, float moveSpeed) {
    if (!StartLeg(dst, src, moveSpeed)) return false;
    actionTime = CurrentMoveCell().Timespan;
    return true;
}

bool Enemy::TryStartMovePath(std::vector<Vec3> path, std::int32_t startPathIndex, float moveSpeed, float timelimit) {
    const auto start = static_cast<std::size_t>(startPathIndex);
    if (start >= path.size() || !StartLeg(path[start], Position(), moveSpeed)) return false;
    actionTime = CurrentMoveCell().Timespan > 0 ? timelimit : 0;
    SetPathPositions(std::move(path));
    pathIndex = startPathIndex;
    moveStuckCount = 0;
    return true;
}

/// A boss that gets nowhere for two seconds goes by a way point near it.
bool Enemy::FindDetour(Vec3 endPoint) {
    constexpr float rounding = 0.999f;
    const float moved = engine::Distance(Position(), PreviousPosition());
    if (moved >= MoveSpeedBySec() * ModeRatio() * moveSpeedBuffRatio / 60 * rounding) moveStuckCount = 0;
    else if (++moveStuckCount > StuckDetectionThreshold) {
        moveStuckCount = 0;
        const auto* map = BattleSceneManager().MapManager().Get();
        const MapArea* area = map ? map->GetMapArea(AreaId()) : nullptr;
        const auto* wayPoints = area ? area->GetWayPoints() : nullptr;
        Vec3 node;
        if (!wayPoints || !wayPoints->TryGetNearyNodePosition(Position(), endPoint, node)) return false;
        SetPathPositions({Position(), node, endPoint});
        pathIndex = 1;
        return true;
    }
    return false;
}

std::int32_t Enemy::TryUpdateMovePath(Vec3 endPoint, float moveSpeed, float arrivalRadius) {
    const float now = BattleSceneManager().GameRealTime();
    const auto isLate = [&] { return actionTime > 0 && now - actionStartTime >= actionTime; };
    bool isDetour = false;
    if (!pathPositions.empty()) {
        const bool isNear = engine::Distance(endPoint, Position()) <= arrivalRadius;
        if (arrivalRadius > 0 && isNear) return FinishMove(Arrived);
        bool isNextLeg = now - CurrentMoveCell().Starttime >= CurrentMoveCell().Timespan;
        if (isNextLeg && ++pathIndex >= std::ssize(pathPositions)) {
            if (arrivalRadius <= 0 || isNear) return FinishMove(Arrived);
            if (isLate()) return FinishMove(LateAtTheEnd);
            SetPathPositions({Position(), endPoint});
            pathIndex = 1;
        }
        isDetour = IsBoss() && FindDetour(endPoint);
        if (isNextLeg || isDetour) {
            if (!StartLeg(pathPositions[static_cast<std::size_t>(pathIndex)], Position(), moveSpeed))
                return FinishMove(TooSlow);
            animationController->SetAnimatorState(
                EnemyAnimationController::AnimatorState::Run, MoveSpeedRatio() * CurrentAssaultMoveSpeedRatio());
        }
    }
    if (isLate()) return FinishMove(LateOnALeg);
    SetMoveVector(moveDist * moveSpeedBuffRatio * ModeRatio());
    return isDetour ? AroundObstacle : OnTheWay;
}

std::int32_t Enemy::TryUpdateFlyMovePath(Vec3 endPoint, float, float arrivalRadius) {
    const auto& leg = CurrentMoveCell();
    if ((arrivalRadius > 0 && engine::Distance(endPoint, Position()) <= arrivalRadius) ||
        BattleSceneManager().GameRealTime() - leg.Starttime >= leg.Timespan)
        return FinishMove(Arrived);
    SetMoveVector(moveDist);
    return OnTheWay;
}

bool Enemy::CheckRange(Vec3 targetPosition, float range) const {
    const Vec3 way = targetPosition - Position();
    return way.x * way.x + way.z * way.z <= range * range;
}

/// Whoever it pushes along is before it. Others may still see him within it, as if it had passed him.
void Enemy::SetDirectionToTarget(const ActorBase& target) {
    if (!CheckRange(target.Position(), MoveHitSize())) Face(target.Position());
}

bool Enemy::TurnToTarget(Vec3 targetPosition, float cornAngle, float turnAngle) {
    const Vec3 way = targetPosition - Position();
    if (way.x == 0 && way.z == 0) return false;
    // Above 0 when the target lies further to the right than the facing turned by that angle.
    const auto beyond = [&](float angle) {
        const Vec3 edge = engine::Rotate(engine::AngleAxis(angle, engine::Up), Vec3(Forward().x, 0, Forward().z));
        return edge.z * way.x - edge.x * way.z;
    };
    if (beyond(cornAngle) > 0) ChangeDir(turnAngle);
    else if (beyond(-cornAngle) < 0) ChangeDir(-turnAngle);
    else return false;
    return true;
}

void Enemy::HitAttack(DamageCommand& command) {
    if (coprocessor) coprocessor->OnHitAttack(command);
}

void Enemy::RiseBuff(std::span<BuffController_BuffData> buffs) {
    if (coprocessor) coprocessor->OnEventBuff(buffs);
}
