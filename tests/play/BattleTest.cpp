#include <gmock/gmock.h>

#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/GameMain.h"
#include "tests/support/BattleTest.h"

namespace {

TEST_F(BattleTest, APlayerStandsOnTheGroundOfTheQuest) {
    ASSERT_TRUE(PlayToBattle());
    ASSERT_NE(Own(), nullptr);
    StepSeconds(1);
    EXPECT_TRUE(Own()->IsAvatarLoaded());
    EXPECT_NEAR(Own()->Object()->Position().y, 0, 0.01f);
    EXPECT_EQ(Own()->CurState(), ::Player::State::Idle);
}

TEST_F(BattleTest, ASkillIsUsedFromThePalette) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    ASSERT_TRUE(engine::Driver::Press("skillSlots0")) << engine::Driver::Describe();
    EXPECT_TRUE(world.StepUntil([] { return Own()->CurState() == ::Player::State::UseSkill; }, 120));
}

}  // namespace
