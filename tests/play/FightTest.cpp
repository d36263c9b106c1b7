#include <gtest/gtest.h>

#include <algorithm>

#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "tests/support/BattleTest.h"

namespace {

using FightTest = BattleTest;

TEST_F(FightTest, ThePlayerFellsAnEnemyOfTheRoom) {
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    const std::uint32_t victim = Battle()->EnemyManager()->GetActiveActors().front()->ActorId();
    EXPECT_TRUE(PlayUntil([&] { return !Strike(victim); }, 40));
}

TEST_F(FightTest, AQuestIsWonOnceItsBossIsFelled) {
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    const std::uint32_t boss = Boss();
    ASSERT_TRUE(PlayUntil([&] { return !Strike(boss); }, 40));
    EXPECT_TRUE(PlayUntil([] { return Battle()->CurState() == BattleSceneManager::State::ClearWait; }, 20));
}

}  // namespace
