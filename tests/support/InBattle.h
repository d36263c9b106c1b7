#pragma once

class BattleSceneManager;
class Player;

/// What runs in the battle, for fixtures that come to one.
struct InBattle {
    /// None where no battle is.
    static BattleSceneManager* Battle();
    /// The player of this device; none until he is there.
    static ::Player* Own();
};
