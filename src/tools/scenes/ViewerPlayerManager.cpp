/*
 * Steps the players once per logic frame and records the developer's moves, attacks and avoids in
 * the hub's action history. Nothing is carried out on the spot: a command reaches the player when
 * the history is next played back. The wish to walk is kept in movePlayer and renewed each step,
 * while viewerRotate holds the heading for moves and avoids.
 */
#include "tools/scenes/ViewerPlayerManager.h"

#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "realtime/ActionHistoryManager.h"

using engine::Vec3;
using Ostravins::ActorType;
using State = Player::State;

namespace {
constexpr float attackReach = 1000, avoidSpeed = 1.5f;
}

void ViewerPlayerManager::ViewerUpdateLogic() {
    PlayerManager& players = *hub.PlayerManager();
    players.PreUpdateLogic();
    for (const auto& player : players.GetActiveActors())
        if (player && player->IsActive()) player->UpdateLogic(hub.ClientRoomFrame());
    // One command covers only a limited stretch, so a new goal ahead is registered each step until
    // movePlayer is cleared.
    if (movePlayer) RegistMoveCommand(*movePlayer);
    players.LateUpdateLogic();
}

Vec3 ViewerPlayerManager::Ahead(const ::Player& player, float distance) const {
    return player.Position() + engine::Rotate(viewerRotate, engine::Forward) * distance;
}

void ViewerPlayerManager::RegistMoveCommand(const ::Player& player) {
    const float distance = player.MoveSpeedBySec() * static_cast<float>(player.MoveFrame());
    hub.ActionHistoryManager()->RegistMoveCommand(
        hub.GameFrame(), player.MoveFrame(), ActorType::Player, player.ActorId(), Ahead(player, distance));
}

void ViewerPlayerManager::StartMoveCommand(::Player& player) {
    // A wish to walk during an attack or avoid is dropped, not queued.
    if (player.CurState() == State::Attack || player.CurState() == State::Avoid) return;
    movePlayer = &player;
    RegistMoveCommand(player);
}

void ViewerPlayerManager::StopMoveCommand(const ::Player& player) {
    // In any other state the request has no effect, and the move commands go on.
    if (player.CurState() == State::Move) movePlayer = nullptr;
}

void ViewerPlayerManager::RegistAtkCommand(::Player& player) {
    if (!player.IsExistRemainAttack()) return;
    StopMoveCommand(player);
    // The count sent is that of the next strike: after 1 it is 2. The target lies where the player
    // faces, not along viewerRotate.
    hub.ActionHistoryManager()->RegistAttackCommand(
        hub.GameFrame(), ActorType::Player, player.ActorId(), player.AttackCount() + 1,
        player.Position() + player.Forward() * attackReach);
}

void ViewerPlayerManager::RegistAvoidCommand(::Player& player) {
    const State state = player.CurState();
    // An attack can be broken off by an avoid once it no longer locks the input.
    if (state == State::Avoid || (state == State::Attack && player.IsLockedInputByAttack())) return;
    StopMoveCommand(player);
    const float distance = player.MoveSpeedBySec() * avoidSpeed * static_cast<float>(player.AvoidTime());
    hub.ActionHistoryManager()->RegistAvoidCommand(
        hub.GameFrame(), player.AvoidTime(), ActorType::Player, player.ActorId(), Ahead(player, distance));
}

void ViewerPlayerManager::Turn(float degrees) {
    viewerRotate = engine::FromEuler(engine::ToEuler(viewerRotate) + Vec3(0, degrees, 0));
}

void ViewerPlayerManager::LateRotateUpdate() {
    if (::Player* player = hub.PlayerManager()->GetControlPlayer()) player->Object()->SetLocalRotation(viewerRotate);
}

void ViewerPlayerManager::Forget(std::uint32_t actorId) {
    // Cleared first, so that the next step registers no move for a player who is gone.
    movePlayer = nullptr;
    hub.PlayerManager()->AddDestroyObject(actorId);
    hub.PlayerManager()->LateUpdateLogic();  // his number is free again
}
