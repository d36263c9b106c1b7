#include "battle/players/PlayerAIBase.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/BattleScreenTapAction.h"
#include "battle/hud/messages/EnemySkillMessageDraw.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/FollowCamera.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/MapArea.h"
#include "battle/world/MapManager.h"
#include "battle/world/PickingPoint.h"
#include "battle/world/TreasureBox.h"
#include "engine/Camera.h"
#include "gameplay_common/MessageText.h"
#include "looks/Standing.h"

using State = Player::State;

PlayerAIBase::PlayerAIBase(::Player& player) : player(&player) {}

void Player_PlayerManualAI::UpdateLogic() {
    UpdateTouch();
    if (IsDrag() && IsAcceptMove()) {
        const engine::Vec2 moveDir = player->Hub()->BattleUI()->TapAction()->Place() - firstPoint;
        if (moveDir.x * moveDir.x + moveDir.y * moveDir.y >= MoveThreshold) player->MoveByInput(moveDir.x, moveDir.y);
    }
    player->SetLockOnTarget();
    player->SetAutoTarget();
}

void Player_PlayerManualAI::UpdateTouch() {
    const BattleSceneManager& bsm = *player->Hub();
    const BattleScreenTapAction& field = *bsm.BattleUI()->TapAction();
    const bool isDown = field.IsPressed();
    const float now = bsm.GameRealTime();
    if (!isPress) {
        if (!isDown) return;
        firstPoint = field.Place();
        prevTime = now;
        isPress = true;
    }
    if (isDown) {
        if (now - prevTime >= DragThreshold) SetIsDrag(true);
        return;
    }
    const bool isMoving = player->CurState() == State::Move || player->CurState() == State::BuildingMove;
    if (!isMoving && now - prevTime <= TapThreshold) Tap();
    SetIsDrag(false);
    isPress = false;
}

void Player_PlayerManualAI::Tap() {
    if (player->IsReadyBuilding()) {
        if (player->CanPutOnBuilding() && !player->IsWaitCommand()) player->BuildingByInput();
    } else if (IsAcceptAttack()) {
        Enemy* pointed = PointedAt();
        if (MapEvent* find = pointed ? nullptr : PointedFind(); find && !IsEnemyNearer(find->Object()->Position()))
            return player->WalkTo(*find);
        if (pointed) player->LockOnTarget(pointed);
        if (player->LockOnTargetId() != 0 && !player->IsReachAttackToLockOnTarget())
            EnemySkillMessageDraw::Hint(*player->Hub(), MessageText("MsgTooFarAway"));
        constexpr float farAhead = 1000;
        engine::Vec3 target = player->Position() + player->Forward() * farAhead;
        player->SetAttackTargetPosition(target);
        player->AttackByInput(target);
    }
}

bool Player_PlayerManualAI::IsAcceptMove() const {
    const State state = player->CurState();
    if (player->IsDead()) return false;
    if (state == State::Attack && player->IsUnlockAttack()) return true;
    return !player->IsWaitCommand() && (state == State::Idle || state == State::Move || state == State::BuildingMove ||
                                        state == State::ReadyBuildingIdle);
}

bool Player_PlayerManualAI::IsAcceptAttack() const {
    if (player->IsDead() || !player->IsExistRemainAttack()) return false;
    return player->CurState() == State::Idle ||
           (player->CurState() == State::Guard && player->IsFinishedCoolTime() && player->IsUnlockAttack());
}

bool Player_PlayerManualAI::IsAcceptAvoid() const {
    const State state = player->CurState();
    if (player->IsDead() || player->HaveReadyBuilding()) return false;
    return state == State::Idle || state == State::Move ||
           (state == State::Attack && !player->IsLockedInputByAttack()) ||
           (state == State::Guard && player->IsUnlockAttack());
}

bool Player_PlayerManualAI::CanLockOn(const Enemy* enemy, const FollowCamera& camera) const {
    return Player::CanAimAt(enemy) && !enemy->IsHidden() && (enemy->AffectAreaId() & player->AffectAreaId()) != 0 &&
           engine::Distance(enemy->Position(), player->Position()) <= camera.LockEnableDistance() &&
           OstravinsBattleUtil::CheckInCamera(*camera.GetCamera(), enemy->Position());
}

/// The foremost enemy under the player's finger.
Enemy* Player_PlayerManualAI::PointedAt() const {
    const BattleSceneManager& bsm = *player->Hub();
    const FollowCamera* camera = bsm.BattleCameraManager()->GetFollowCamera();
    Enemy* foremost = nullptr;
    float least = 0;
    for (const auto& entry : bsm.EnemyManager()->GetActiveActors()) {
        Enemy* enemy = entry;
        if (!camera || !CanLockOn(enemy, *camera)) continue;
        const float height = std::max(enemy->GetBaseHeight(), 0.1f);
        const engine::Vec3 place = enemy->Position() + looks::StagingOf(*enemy->Object()).aside,
                           feet = camera->GetCamera()->WorldToScreen(place),
                           head = camera->GetCamera()->WorldToScreen(place + engine::Vec3{0, height, 0});
        const float tall = std::abs(head.y - feet.y), wide = tall * enemy->GetBaseRadius() / height;
        if (std::abs(firstPoint.x - feet.x) > wide || std::abs(firstPoint.y - (head.y + feet.y) / 2) > tall / 2 ||
            (foremost && feet.z >= least))
            continue;
        foremost = enemy;
        least = feet.z;
    }
    return foremost;
}

/// Nearer than that place, and in reach.
bool Player_PlayerManualAI::IsEnemyNearer(engine::Vec3 place) const {
    engine::Vec3 enemy;
    return (player->AutoTargetActorId() != 0 || player->IsReachAttackToLockOnTarget()) &&
           player->SetAttackTargetPosition(enemy) &&
           engine::Distance(enemy, player->Position()) < engine::Distance(place, player->Position());
}

/// What can be gathered or opened under the player's finger.
MapEvent* Player_PlayerManualAI::PointedFind() const {
    constexpr float half = 0.6f;  // metres
    const BattleSceneManager& bsm = *player->Hub();
    const FollowCamera* camera = bsm.BattleCameraManager()->GetFollowCamera();
    const MapArea* area = bsm.MapManager()->GetMapArea(bsm.MapManager()->ActiveAreaId());
    if (!camera || !area) return nullptr;
    const auto isPointedAt = [&](const MapEvent* find) {
        // What has been gathered or opened can't be touched any more.
        if (!find || !find->Object()->Get<engine::Collider>()->IsEnabled()) return false;
        const engine::Vec3 middle = find->Object()->Position() + engine::Vec3(0, half, 0),
                           seen = camera->GetCamera()->WorldToScreen(middle),
                           edge = camera->GetCamera()->WorldToScreen(middle + engine::Vec3(0, half, 0));
        return seen.z > 0 && engine::Length(firstPoint - engine::Vec2(seen)) <= std::abs(edge.y - seen.y);
    };
    for (const auto& place : area->GetAllPickingSpawnPoints())
        if (place && isPointedAt(place->PickingPoint())) return place->PickingPoint();
    for (const auto& place : area->GetAllTreasureBoxSpawnPoints())
        if (place && isPointedAt(place->TreasureBox())) return place->TreasureBox();
    return nullptr;
}

/// The nearest one in view that is farther than the present one.
void Player_PlayerManualAI::ChangeLockonTarget() {
    const BattleSceneManager& bsm = *player->Hub();
    const FollowCamera* camera = bsm.BattleCameraManager()->GetFollowCamera();
    if (!camera) return;
    const auto squaredDistance = [this](const Enemy& enemy) {
        const engine::Vec3 way = enemy.Position() - player->Position();
        return engine::Dot(way, way);
    };
    const Enemy* present = bsm.EnemyManager()->GetActor(player->LockOnTargetId());
    const float least = present ? squaredDistance(*present) : 0;
    float nearest = std::numeric_limits<float>::max();
    Enemy* best = nullptr;
    for (const auto& entry : bsm.EnemyManager()->GetActiveActors()) {
        Enemy* enemy = entry;
        if (enemy == present || !CanLockOn(enemy, *camera)) continue;
        const float distance = squaredDistance(*enemy);
        if (distance < least || distance > nearest) continue;
        best = enemy;
        nearest = distance;
    }
    player->LockOnTarget(best);
}
