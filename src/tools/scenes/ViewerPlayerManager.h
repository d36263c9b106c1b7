#pragma once

#include <cstdint>

#include "engine/Math.h"
#include "engine/Ref.h"

class BattleSceneManager;
class Player;

/// Steps the players of a hub, and turns a developer's wishes into the commands of a battle.
class ViewerPlayerManager {
public:
    explicit ViewerPlayerManager(BattleSceneManager& hub) : hub(hub) {}

    void ViewerUpdateLogic();
    void StartMoveCommand(::Player& player);
    void StopMoveCommand(const ::Player& player);
    bool IsMoveControlPlayer() const { return static_cast<bool>(movePlayer); }
    void RegistAtkCommand(::Player& player);
    void RegistAvoidCommand(::Player& player);
    void RotateLeft() { Turn(-1); }
    void RotateRight() { Turn(1); }
    /// Turns the player on show to where the viewer heads.
    void LateRotateUpdate();
    /// What a player who is gone leaves behind.
    void Forget(std::uint32_t actorId);

private:
    void RegistMoveCommand(const ::Player& player);
    void Turn(float degrees);
    /// So far ahead, where the viewer heads.
    engine::Vec3 Ahead(const ::Player& player, float distance) const;

    BattleSceneManager& hub;           // owned together with this
    engine::Ref<::Player> movePlayer;  // walks until it is stopped
    engine::Quat viewerRotate = engine::NoRotation;
};
