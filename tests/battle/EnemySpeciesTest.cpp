#include <gtest/gtest.h>

#include "battle/enemies/species/Enemy104003000.h"
#include "battle/enemies/species/Enemy211002000.h"
#include "masterdata/BattleRows.h"
#include "tests/support/EnemyBench.h"

using Ostravins::ActorType;
using State = Enemy::State;

namespace {

class EnemySpeciesTest : public EnemyBench {
protected:
    template <class Species>
    static Species& MindOf(const Enemy& enemy) {
        return dynamic_cast<Species&>(*enemy.GetCoprocessor());
    }
};

TEST_F(EnemySpeciesTest, TheVineHidesUntilSomebodyComesNear) {
    Enemy* vine = Spawn(1, LurkingVine);
    Join(7, {2, 0, 0});
    StepBattle(300);
    EXPECT_TRUE(vine->IsHidden()) << "it plans nothing there";
    for (int i = 0; i < 2; ++i) MindOf<Enemy104003000>(*vine).RaiseAppear();
    StepBattle(2);
    EXPECT_FALSE(vine->IsHidden());
    EXPECT_EQ(vine->CurrentMainState(), State::Attack);
    EXPECT_TRUE(StepUntil([&] { return vine->CurrentMainState() != State::Attack; }));
}

TEST_F(EnemySpeciesTest, TheWyvernGathersStrengthThatItsFoesCanLower) {
    Enemy* wyvern = Spawn(1, StormWyvern);
    auto& mind = MindOf<Enemy211002000>(*wyvern);
    constexpr RoomFrame start{1000};
    mind.StartSpAtkCherging(start);
    for (const auto& [passed, level] : {std::pair{600, 1}, {1140, 2}}) {
        mind.UpdateCharge(start + passed);
        EXPECT_EQ(mind.GetSpAtkLevel(), level) << passed;
    }
    for (int i = 0; i < 2; ++i) mind.OnEventStAilment(Ostravins::Master::StAilmentMasterData{});
    EXPECT_EQ(mind.GetSpAtkLevel(), 1);
    mind.UpdateCharge(start + 1800);
    EXPECT_EQ(mind.GetAiConditionValue(2), 1) << "it is ready";
    const int level = mind.GetSpAtkLevel();
    mind.OnEventDamage(100000, 1, false);
    EXPECT_EQ(mind.GetSpAtkLevel(), level);
}

TEST_F(EnemySpeciesTest, HoweverTheWyvernsFlightEndsItComesDown) {
    constexpr std::int32_t strikeFromAbove = 13;
    constexpr std::uint32_t takesOff = 101;
    BenchPlayer* player = Join(7, {3, 0, 0});
    Enemy* wyvern = Spawn(1, StormWyvern);
    StepBattle(2);
    const auto canBeHit = [&] { return wyvern->IsCanTargetLockOn() && wyvern->GetMoveCollider()->IsEnabled(); };
    for (const State state : {State::Attack, State::PlayTimeLine, State::Attack}) {
        static int flight = 0;
        player->LockOnTarget(wyvern);
        wyvern->SetActionId(strikeFromAbove);
        wyvern->SetNextState(state, true);
        StepBattle(2);
        if (state == State::PlayTimeLine) MindOf<Enemy211002000>(*wyvern).OnTimeLineEvent(takesOff);
        StepBattle(2);
        EXPECT_FALSE(canBeHit());
        EXPECT_EQ(player->LockOnTargetId(), 0u);
        if (++flight < 3) wyvern->SetNextState(State::Idle, true);  // broken off
        EXPECT_TRUE(StepUntil(canBeHit));
        EXPECT_EQ(player->LockOnTargetId(), 1u) << "he has it in his sights again";
    }
}

}  // namespace
