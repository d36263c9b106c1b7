#pragma once

#include <cstdint>

#include "engine/Ref.h"

class BattleSceneManager;
class Enemy;
class Player;

/// What is seen of a victory: how the last enemy falls, then how the player rejoices.
class VictoryShow : public engine::Referable {
public:
    explicit VictoryShow(BattleSceneManager& bsm) : bsm(&bsm) {}
    /// The camera goes to the enemy whose fall has won the battle.
    void SetLastEnemy(Enemy& enemy);
    bool HasLastEnemy() const { return lastEnemyId != 0; }
    /// Who stands elsewhere, or is on his way, sees nothing of it.
    void StartFall(bool isChangingArea);
    bool IsFallOver();
    void StartJoy();
    /// True once.
    bool IsJoyOver();

private:
    enum class Stage : int { None, Fall, FallOver, Joy, JoyOver };
    Enemy* LastEnemy() const;

    engine::Ref<BattleSceneManager> bsm;
    Stage stage = Stage::None;
    std::uint32_t lastEnemyId = 0;  // its object may be another's by now
    bool isElsewhere = false;
    engine::Ref<::Player> winAnimPlayer;
};
