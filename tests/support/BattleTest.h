#pragma once

#include "tests/support/InBattle.h"
#include "tests/support/PlayTest.h"

/// A whole battle on the local world, entered from the town without the screens between.
class BattleTest : public PlayTest, protected InBattle {
protected:
    static constexpr std::uint32_t firstQuest = 10100;

    /// From his next start on he is in that job, with these in the first places of his palette.
    void Teach(std::int64_t viewerId, std::uint32_t job, const std::vector<std::uint32_t>& skills);
    /// Until the player can act.
    testing::AssertionResult PlayToBattle(std::uint32_t questId = firstQuest);
    testing::AssertionResult PlayToWorld(std::uint32_t worldId);
    /// So that there is a choice of whom to heal. Only his own row shows.
    static void GiveFriend();
    /// Who stands in the battle, with his HP, and its result, in one line that is the same for all who see the same.
    static std::string Standing();
    /// An enemy strikes him down whenever he stands.
    testing::AssertionResult FallUntil(const std::function<bool()>& holds);
};
