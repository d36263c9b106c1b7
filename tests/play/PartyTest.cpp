/*
 * Plays a quest up to a battle and takes its party menu through several states: alone, open to
 * others, joined by three members, and empty again with little time left. Each state is noted in a
 * transcript, whose changes must come out empty, and at the end the game server is asked for its
 * own view of the room. The steps build on one another, so their order matters.
 */
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Clock.h"
#include "localworld/game/GameServer.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Transcript.h"

namespace {

using engine::Driver;

class PartyTest : public BattleTest {
protected:
    // Repeats the press until it lands or PlayUntil reaches its limit of 5, as a button may still
    // be on its way in.
    testing::AssertionResult Press(std::string_view name) {
        return PlayUntil([name] { return Driver::Press(name); }, 5) << "\nnobody could press " << name;
    }
};

TEST_F(PartyTest, TheHostOpensARunningQuestToOthers) {
    ASSERT_TRUE(PlayToBattle());
    // Its buttons slide in, and may leave the finger.
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("recruitBtn") || (Driver::Press("partyButton"), false); }, 5));
    StepSeconds(0.5);
    Transcript transcript("party_in_battle");
    transcript.Note("Alone");
    ASSERT_TRUE(Press("recruitBtn"));
    StepSeconds(0.5);
    for (const char* choice : {"Friends", "Similar level", "menuBg/recruitButton"}) ASSERT_TRUE(Press(choice));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Your party is open for others now."); }, 5));
    StepSeconds(0.5);
    transcript.Note("Open to others");
    ASSERT_TRUE(Press("OK"));
    StepSeconds(0.5);
    transcript.Note("Nobody has come yet");
    ASSERT_TRUE(Press("recruitBtn"));
    StepSeconds(1);
    transcript.Note("Whom he looks for");
    for (const int member : {2, 3, 4}) Battle()->PlayerManager()->AddQuestUserData(member, -1);
    ASSERT_TRUE(Press("menuBg/recruitButton"));
    StepSeconds(1);
    transcript.Note("All are there");
    ASSERT_TRUE(Press("OK"));
    for (const int member : {2, 3, 4}) Battle()->PlayerManager()->RemoveQuestUserData(member);
    // With 170 seconds left the clock moves on by 120, which leaves the quest 50.
    engine::Clock::Get().Advance(engine::Time::Seconds(Battle()->QuestRemainTime() - 50));
    ASSERT_TRUE(Press("closeBtn"));
    StepSeconds(1);
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("recruitRoot") || (Driver::Press("partyButton"), false); }, 5));
    StepSeconds(0.5);
    transcript.Note("Too late for others");
    EXPECT_EQ(transcript.Changes(), "");
    bool isListed = false;
    // 18 is 16 | 2, the bits that Gather in PressTest.cpp names fromBattle and forFriends.
    local.Game().Change([&](auto&, localworld::Town& town) {
        for (const auto& [rNum, room] : town.rooms) isListed = room.isListed && room.shown.rState == 18;
    });
    EXPECT_TRUE(isListed);
}

}  // namespace
