#pragma once

#include <optional>
#include <set>

#include "tests/support/BattleTest.h"
#include "tests/support/Partner.h"
#include "tests/support/Witness.h"

/// A player whose machine draws as many frames a second as it can.
class PacedTest : public BattleTest {
protected:
    int pace = 60;
    void Pass(double seconds);
    /// What could be read on his screen since he was last asked, if only for a moment, and couldn't then.
    std::string News();

private:
    void Read();

    double due = 0, unread = 0;
    std::optional<std::set<std::string>> known;  // none before he was first asked
    std::set<std::string> read;
};

/// The second player, in his own process. A test program that needs him has this test:
///     TEST_F(DISABLED_PartnerTest, Plays) { Play(); }
class DISABLED_PartnerTest : public PacedTest {
protected:
    localworld::Connection GetConnection() const override { return *localworld::World::Join(Partner::World()); }
    void Play();

private:
    std::string Do(const std::string& command);

    std::optional<Witness> witness;
};

/// Two whole games on one world.
class TwoPlayersTest : public PacedTest {
protected:
    /// For both, each at his own pace.
    void PassTogether(int milliseconds);
    testing::AssertionResult Together(const std::function<bool()>& holds, double seconds);
    testing::AssertionResult PlayHomeTogether();
    /// From the town, if both are there already. The host opens the room and leads the party.
    testing::AssertionResult PlayToBattleTogether(bool isHost);
    static bool IsFighting();
    std::uint32_t RoomNumber();

    std::optional<Partner> partner;
};
