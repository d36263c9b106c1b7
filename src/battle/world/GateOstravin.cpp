/*
 * Runs a guard that stands at its post, chases enemies inside a zone and comes back. IdleLogic and
 * ReturnLogic search through LookOut, which switches to ChaseLogic. That goes to AttackLogic on
 * contact, or to ReturnLogic when the enemy is gone or has left the zone. AttackLogic leads back
 * to ChaseLogic, which decides whether anything is left to chase. They share targetActorId, where
 * 0 means no target. While idle, it also shows a message to the player who comes near.
 */
#include "battle/world/GateOstravin.h"

#include <array>
#include <limits>

#include "battle/actors/CollisionUtility.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/AvatarPartsContainer.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/GateOstravinBase.h"
#include "battle/world/MapManager.h"
#include "realtime/ActionHistoryManager.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Character/GateOstravinRootPrefab.prefab", GateOstravin)

using Tavro::Collision::CollisionUtility;

namespace {

constexpr float bodySize = 1, lookOutTime = 1, atPost = 0.5f;
constexpr std::int32_t attackTime = 600;  // room frames
constexpr engine::LayerMask enemyBodies = 1u << 11 | 1u << 23;

}  // namespace

GateOstravin::GateOstravin() = default;
GateOstravin::~GateOstravin() = default;

void GateOstravin::Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) {
    bsm = &hub;
    ActorBase::Init(actorType, hub);
    curState = State::Idle;
    targetActorId = 0;
    checkInterval = 0;
    SetMoveSpeedBySec(0.12f);
    SetMoveSpeed(4.48f);
    SetMoveFrame(6);
}

void GateOstravin::SetUp(BattleSceneManager& hub) {
    if (!IsInit()) Init(::Ostravins::ActorType::NPC, hub);
    To(&GateOstravin::IdleLogic);  // a machine that is made with a state doesn't step it
}

void GateOstravin::SetupInitPos(Vec3 initPos, std::uint8_t areaId) {
    SetPosition(initPos);
    SetAreaId(areaId);
}

void GateOstravin::SetAvatarParts(engine::SceneObject* model, const AvatarPartsContainer& avatarParts) {
    animationController->SetBody(avatarParts.Body, avatarParts.MotionType);
    SetupModel(model);
}

void GateOstravin::UpdateLogic(RoomFrame battleFrame) {
    ActorBase::UpdateLogic(battleFrame);
    stateMachine.UpdateLogic();
    animationController->UpdateLogic(battleFrame);
}

void GateOstravin::Chase() { To(&GateOstravin::ChaseLogic); }

// Without a spawn point the post is wherever it stands, so ReturnLogic arrives at once.
GateOstravin::Vec3 GateOstravin::Post() const {
    const engine::SceneObject* point = bsm->MapManager()->GetGateOstravinSpawnPoint();
    return point ? point->Position() : Position();
}

bool GateOstravin::CheckTarget() {
    // Cleared first, so a search that finds nothing leaves no old target.
    targetActorId = 0;
    const ::GateOstravinBase* zone = bsm->MapManager()->GateOstravinBase();
    if (!zone) return false;
    std::array<engine::Collider*, 64> bodies;
    // The search is around the zone, but the nearest is measured from the guard itself. An enemy
    // at the far edge of the zone counts, one beside the guard but outside the zone doesn't.
    const std::size_t count =
        engine::Physics::OverlapSphere(zone->Object()->Position(), zone->Radius(), enemyBodies, bodies);
    float nearest = std::numeric_limits<float>::max();
    for (std::size_t i = 0; i < count; ++i) {
        // The collider may sit on a child object, so the actor is looked for among its parents.
        const auto* enemy = bodies[i]->Object()->GetInParents<ActorBase>();
        if (!enemy || enemy->ActorType() != ::Ostravins::ActorType::Enemy) continue;
        const float distance = engine::Distance(enemy->Position(), Position());
        if (distance < nearest) nearest = distance, targetActorId = enemy->ActorId();
    }
    return targetActorId != 0;
}

/// Once a second.
bool GateOstravin::LookOut() {
    // IdleLogic and ReturnLogic share this clock, and it stands still during chase and attack.
    checkInterval += bsm->GameDeltaTime();
    if (checkInterval < lookOutTime) return false;
    checkInterval = 0;
    if (!CheckTarget()) return false;
    Chase();
    return true;
}

void GateOstravin::RunTo(Vec3 place) {
    // Height is left out, so it runs level and doesn't tilt towards a higher or lower place.
    const Vec3 way(place.x - Position().x, 0, place.z - Position().z);
    SetMoveVector(engine::Normalize(way) * MoveSpeed());
    // A way of zero length gives no direction to look in.
    if (way != Vec3(0, 0, 0)) Object()->LookAt(Position() + way);
}

void GateOstravin::ShowMessage(bool isShown) {
    if (auto* ui = bsm ? bsm->BattleUI().Get() : nullptr) ui->SetGateOstravinMessageActive(isShown);
}

/// Whoever walks up to it; again only after he has gone away.
void GateOstravin::Greet() {
    // While the message is open, isHitPlayerLast isn't updated and stays true. A player who still
    // stands there when it closes isn't greeted again, nor is one who left and came back in the
    // meantime.
    if (!isMessageOpened) {
        const ::Player* player = bsm->PlayerManager()->GetControlPlayer();
        const bool isHit =
            player && CollisionUtility::IsHitCircleToCircle(Position(), bodySize, player->Position(), bodySize);
        if (isHit && !isHitPlayerLast) {
            ShowMessage(true);
            isMessageOpened = true;
            messageElapsedTime = 0;
        }
        isHitPlayerLast = isHit;
    }
    if (!isMessageOpened) return;
    messageElapsedTime += bsm->GameDeltaTime();
    if (messageElapsedTime < messageViewTime) return;
    isMessageOpened = false;
    ShowMessage(false);
}

bool GateOstravin::IdleLogic(Signal signal) {
    if (signal == Signal::Enter) {
        curState = State::Idle;
        SetMoveVector({0, 0, 0});
        animationController->MoveStop();
        animationController->ToIdle();
        animationController->ResetIdle();
        if (const engine::SceneObject* point = bsm->MapManager()->GetGateOstravinSpawnPoint())
            Object()->SetRotation(point->Rotation());
        messageElapsedTime = 0;
        // Forgets who stood there, so a player already near is greeted when the guard comes back.
        isHitPlayerLast = isMessageOpened = false;
    } else if (signal == Signal::Execute) {
        // Once LookOut has sent it off, no message may be opened, since it is Greet in later idle
        // steps that would close it.
        if (!LookOut()) Greet();
    } else {
        // On leaving the state, a message still open is taken down, because Greet no longer counts
        // its time.
        ShowMessage(false);
    }
    return true;
}

bool GateOstravin::ChaseLogic(Signal signal) {
    if (signal == Signal::Enter) {
        curState = State::Chase;
        animationController->Move(1);
    }
    if (signal != Signal::Execute) return true;
    const Enemy* enemy = bsm->EnemyManager()->GetActor(targetActorId);
    // The enemy may have been removed since the last step, by this guard's own stroke or
    // otherwise.
    if (!enemy) {
        targetActorId = 0;
        To(&GateOstravin::ReturnLogic);
        return true;
    }
    RunTo(enemy->Position());
    const ::GateOstravinBase* zone = bsm->MapManager()->GateOstravinBase();
    // Without a zone any enemy counts as having left.
    const bool hasLeft = !zone || engine::Distance(enemy->Position(), zone->Object()->Position()) > zone->Radius();
    if (hasLeft) targetActorId = 0;  // a last stroke at it is only for show
    // Contact is tested before hasLeft, so an enemy just over the border but within reach still
    // gets the stroke. With the id at 0 by then, AttackLogic is meant to find nobody to report.
    if (CollisionUtility::IsHitCircleToCircle(Position(), bodySize, enemy->Position(), enemy->GetBaseRadius()))
        To(&GateOstravin::AttackLogic);
    else if (hasLeft) To(&GateOstravin::ReturnLogic);
    return true;
}

bool GateOstravin::AttackLogic(Signal signal) {
    if (signal == Signal::Enter) {
        curState = State::Attack;
        SetMoveVector({0, 0, 0});
        animationController->MoveStop();
        animationController->PlayActionMotion(AttackMotionId, 0);
        attackEnd = bsm->ClientRoomFrame() + attackTime;
        // Reported as the stroke begins, not when the motion ends.
        if (bsm->EnemyManager()->GetActor(targetActorId))
            bsm->ActionHistoryManager()->RegistEliminateActorCommand(bsm->GameFrame(), targetActorId);
    } else if (signal == Signal::Execute && bsm->ClientRoomFrame() > attackEnd) {
        animationController->FinishAttack();
        // Entered at frame 5000, the state ends at 5601. ChaseLogic then either goes on after the
        // target or, if it is gone, turns back.
        Chase();
    }
    return true;
}

bool GateOstravin::ReturnLogic(Signal signal) {
    if (signal == Signal::Enter) {
        curState = State::Return;
        animationController->Move(1);
    }
    // When LookOut finds an enemy it has already switched to ChaseLogic, so this step must not
    // steer to the post or switch again.
    if (signal != Signal::Execute || LookOut()) return true;
    RunTo(Post());
    // Half a unit is near enough, as a step may carry it past the exact point.
    if (engine::Distance(Position(), Post()) < atPost) To(&GateOstravin::IdleLogic);
    return true;
}
