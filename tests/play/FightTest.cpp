#include <gtest/gtest.h>

#include <algorithm>

#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "tests/support/BattleTest.h"

namespace {

class FightTest : public BattleTest {
protected:
    /// One stroke at that enemy from nearby, if the player is free for it; false once the enemy is dead or gone.
    static bool Strike(std::uint32_t actorId) {
        const auto enemies = Battle()->EnemyManager()->GetActiveActors();
        const auto enemy = std::ranges::find(enemies, actorId, [](const Enemy* enemy) { return enemy->ActorId(); });
        if (enemy == enemies.end() || (*enemy)->ActorParameter()->Hp <= 0) return false;
        if (Own()->CurState() == ::Player::State::Idle) {
            Own()->SetPosition((*enemy)->Position() + engine::Vec3{-1.2f, 0, 0});
            Own()->AttackByInput((*enemy)->Position());
        }
        return true;
    }
};

TEST_F(FightTest, ThePlayerFellsAnEnemyOfTheRoom) {
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    const std::uint32_t victim = Battle()->EnemyManager()->GetActiveActors().front()->ActorId();
    EXPECT_TRUE(PlayUntil([&] { return !Strike(victim); }, 40));
}

TEST_F(FightTest, AQuestIsWonOnceItsBossIsFelled) {
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    std::uint32_t boss = 0;  // the last to be placed
    for (const Enemy* enemy : Battle()->EnemyManager()->GetActiveActors()) boss = std::max(boss, enemy->ActorId());
    ASSERT_TRUE(PlayUntil([&] { return !Strike(boss); }, 40));
    EXPECT_TRUE(PlayUntil([] { return Battle()->CurState() == BattleSceneManager::State::ClearWait; }, 20));
}

}  // namespace
