#pragma once

#include <cstdint>
#include <string>

class BattleSceneManager;
class Player;

/// What runs in the battle, for fixtures that come to one.
struct InBattle {
    /// None where no battle is.
    static BattleSceneManager* Battle();
    /// The player of this device; none until he is there.
    static ::Player* Own();
    /// How many weapons can be seen in his hands.
    static int Weapons(const ::Player& player);
    /// All that he is drawn of, with its colours.
    static std::string Figure(const ::Player& player);
    /// One stroke at that enemy from nearby, if the player is free for it; false once the enemy is dead or gone.
    static bool Strike(std::uint32_t actorId);
    /// The last to be placed is the boss.
    static std::uint32_t Boss();
    /// A stroke at the boss, or a tap at what lies over the fight.
    static void FightBoss();
};
