/*
 * Plays into a battle and checks the basics of the player's own figure: where he stands, how a
 * touch on the ground becomes a run, a strike or nothing, and that a palette slot starts a skill.
 * Each test lets a second or more pass after the battle begins before it judges.
 */
#include <gmock/gmock.h>

#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/GameMain.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Witness.h"

namespace {

TEST_F(BattleTest, APlayerStandsOnTheGroundOfTheQuest) {
    ASSERT_TRUE(PlayToBattle());
    ASSERT_NE(Own(), nullptr);
    StepSeconds(1);
    EXPECT_TRUE(Own()->IsAvatarLoaded());
    EXPECT_NEAR(Own()->Object()->Position().y, 0, 0.01f);
    EXPECT_EQ(Own()->CurState(), ::Player::State::Idle);
}

TEST_F(BattleTest, ADragRunsATapStrikesAndAPressDoesNeither) {
    constexpr const char* ground = "tapAction";
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->SetPosition({40, 0, 0});
    StepSeconds(0.3);
    Witness witness(*Own());
    const engine::Vec3 start = Own()->Position();
    ASSERT_TRUE(engine::Driver::DragOn(ground, {150, 0}, 1));
    StepSeconds(1.5);
    // Dragging by 150 along the screen's x carries him about 5 along the world's x, and he ends up
    // looking that way.
    const engine::Vec3 way = Own()->Position() - start;
    EXPECT_NEAR(way.x, 5, 0.3f);
    EXPECT_NEAR(way.z, 0, 0.1f);
    EXPECT_GT(Own()->Forward().x, 0.99f);
    EXPECT_EQ(witness.Tell(), "Run, Idle; sounds 4");
    ASSERT_TRUE(engine::Driver::Press(ground));
    StepSeconds(1.5);
    EXPECT_EQ(witness.Tell(), "Action1, Idle; shines 201; sounds 1601010, 2000101");
    ASSERT_TRUE(engine::Driver::Hold(ground, 0.8));
    StepSeconds(1.5);
    // Tell() starts afresh each time, so an empty answer means that the hold itself set nothing
    // off.
    EXPECT_EQ(witness.Tell(), "");
    EXPECT_EQ(Own()->CurState(), ::Player::State::Idle);
}

TEST_F(BattleTest, ASkillIsUsedFromThePalette) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    ASSERT_TRUE(engine::Driver::Press("skillSlots0")) << engine::Driver::Describe();
    EXPECT_TRUE(world.StepUntil([] { return Own()->CurState() == ::Player::State::UseSkill; }, 120));
}

}  // namespace
