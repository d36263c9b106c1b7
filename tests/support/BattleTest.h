#pragma once

#include "tests/support/PlayTest.h"

class BattleSceneManager;
class Player;

/// A whole battle on the local world, entered from the town without the screens between.
class BattleTest : public PlayTest {
protected:
    static constexpr std::uint32_t firstQuest = 10100;

    /// Until the player can act.
    testing::AssertionResult PlayToBattle(std::uint32_t questId = firstQuest);
    /// None where no battle is.
    static BattleSceneManager* Battle();
    /// The player of this device; none until he is there.
    static ::Player* Own();
};
