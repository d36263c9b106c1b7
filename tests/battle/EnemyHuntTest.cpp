#include <fmt/format.h>
#include <gmock/gmock.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyManager_WorldEnemyInfo.h"
#include "battle/enemies/HateController.h"
#include "battle/enemies/ZakoAI.h"
#include "battle/players/PlayerManager.h"
#include "battle/world/HitCollisionController.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/EnemyBench.h"

using Ostravins::ActorType;
using Ostravins::TableDefines;
using State = Enemy::State;
using testing::ElementsAre;

namespace {

/// How mobs hunt, each kind in its own way.
class EnemyHuntTest : public EnemyBench {
protected:
    /// All mobs of the tests hunt like this one.
    void SetHunt(const std::string& columns) {
        std::string rows;
        for (const int id : {1, 2, 3, 4})
            rows += (rows.empty() ? "[" : ",") + ("{\"ID\": " + std::to_string(id)) +
                    R"(, "SearchPattern": 1, "AssaultMoveRatio": 150, "SearchActionSpanMin": 100,
                       "SearchActionSpanMax": 200, "AssaultActionSpanMin": 100, "AssaultActionSpanMax": 200,
                       "SearchRange": 12000, "LinkRange": 6000, "BattleFieldInRange": 25000,
                       "BattleFieldOutRange": 40000, "SearchRangeMin": 1000, "SearchRangeMax": 6000, "ShortRange": 2000,
                       "MiddleRange": 5000, "ShortActionIDs": [1, 2], "MiddleActionIDs": [1], )" +
                    columns + "}";
        SetSheet<Ostravins::Master::EnemyZakoAIParam>(TableDefines::EnemyZakoAIParamNameCrc32, rows + "]");
    }
    Enemy* SpawnFarFromHome(std::uint32_t id, float distance) {
        home.Set(id, Slime, 1, 1, {0, 0, 0}, false, 0);
        Enemy* mob =
            Enemies().SpawnEnemy(bsm, id, Slime, 1, {distance, 0, 0}, 0, 1, false, true, 1, &home, 0, 0, false);
        StepBattle(2);
        return mob;
    }
    EnemyManager_WorldEnemyInfo home;
};

TEST_F(EnemyHuntTest, WolvesPassOverTheFallen) {
    SetHunt(R"("TargetSelect": 2, "ShortAttack1Rate": 100, "SearchRangeMax": 0)");  // it would wait where it is
    Join(7, {2, 0, 0})->isFallen = true;
    bsm.PlayerManager()->SetControlPlayer(Join(8, {6, 0, 0}));
    Enemy* wolf = Spawn(1, Wolf);
    EXPECT_TRUE(StepUntil([&] { return wolf->CurrentMainState() == State::Attack; }));
    EXPECT_EQ(wolf->TargetActorId(), 8u);
    const engine::Vec3 here = wolf->Position();
    bsm.ControlPlayer()->SetPosition(here + engine::Vec3(6, 0, 0));
    for (const std::uint32_t id : {9u, 10u}) Join(id, here + engine::Vec3(static_cast<float>(id) - 7, 0, 0));
    EXPECT_EQ(wolf->ZakoAI().ZakoAISearchPlayer()->ActorId(), 9u)
        << "the nearest of all, not the last who is nearer than one";
}

TEST_F(EnemyHuntTest, NobodyIsHuntedFromAnotherArea) {
    SetHunt(R"("TargetSelect": 2)");
    Join(7)->SetAreaId(2);
    BenchPlayer* own = Join(8, {20, 0, 0});
    bsm.PlayerManager()->SetControlPlayer(own);
    Enemy* wolf = Spawn(1, Wolf);
    StepBattle(300);
    for (const auto& told : Sent(ActionType::ZakoTargetLock))
        ASSERT_EQ(told.ZakoTargetLock.TargetActorId, 0u) << "his device would let it go, and this one take it again";
    own->SetPosition(wolf->Position() + engine::Vec3(5, 0, 0));
    EXPECT_TRUE(StepUntil([&] { return wolf->TargetActorId() == 8; }));
}

TEST_F(EnemyHuntTest, WhoFindsAPlayerCallsItsKindNearby) {
    Join(7, {10, 0, 0});
    const auto hunts = [](const Enemy* mob) { return mob->CurrentAssaultMoveSpeedRatio() > 1; };
    for (const int chance : {0, 100}) {
        SetHunt("\"TargetSelect\": 2, \"LinkAttack\": " + std::to_string(chance));
        Enemy *finder = Spawn(1, Wolf), *near = Spawn(2, Wolf, {-4, 0, 0}), *far = Spawn(3, Wolf, {-9, 0, 0}),
              *other = Spawn(4, Goblin, {-4, 0, 2});
        ASSERT_TRUE(StepUntil([&] { return hunts(finder); }, 10));
        EXPECT_EQ(hunts(near), chance == 100);
        EXPECT_FALSE(hunts(far) || hunts(other));
        for (Enemy* mob : {finder, near, far, other}) mob->ForceExecuteDestroy();
        StepBattle(2);
    }
}

TEST_F(EnemyHuntTest, ItsBlowDependsOnTheDistance) {
    struct Case {
        float distance;
        const char* columns;
        std::int32_t action;  // 0: it only comes nearer
    };
    BenchPlayer* player = Join(7);
    for (const Case& c :
         {Case{1.5f, R"("ShortAttack2Rate": 100, "MiddleAttack1Rate": 100)", 2},
          {4, R"("ShortAttack2Rate": 100, "MiddleAttack1Rate": 100)", 1},
          {4, R"("ShortAttack2Rate": 100, "MiddleMoveRate": 100)", 0},
          {8, R"("ShortAttack2Rate": 100, "MiddleAttack1Rate": 100)", 0},
          {8, R"("ShortAttack2Rate": 100, "MiddleAttack1Rate": 100, "FixTarget": 1)", 2}}) {
        SetHunt(c.columns + std::string(R"(, "TargetSelect": 2)"));
        player->SetPosition({c.distance, 0, 0});
        Enemy* mob = Spawn(1);
        std::int32_t action = 0;
        for (int i = 0; i < 60 && action == 0; ++i) {
            StepBattle();
            player->SetPosition(mob->Position() + engine::Vec3(c.distance, 0, 0));
            if (mob->CurrentMainState() == State::Attack) action = mob->GetActionId();
        }
        EXPECT_EQ(action, c.action) << c.distance << c.columns;
        EXPECT_EQ(mob->TargetActorId(), 7u);
        mob->ForceExecuteDestroy();
        StepBattle(2);
    }
}

TEST_F(EnemyHuntTest, WhoIsWeakOrPeacefulOnlyStrikesBack) {
    Join(7, {1, 0, 0});
    for (const bool isWeak : {true, false}) {
        SetHunt(isWeak ? R"("ShortAttack1Rate": 100)" : R"("ShortAttack1Rate": 100, "SearchPattern": 0)");
        const std::uint32_t level = isWeak ? 6 : 1;
        Enemy* mob = Enemies().SpawnEnemy(bsm, 1, Slime, 1, {0, 0, 0}, 0, 1, false, true, level, nullptr, 0, 0, false);
        Enemy* angry = Enemies().SpawnEnemy(bsm, 2, Slime, 1, {2, 0, 0}, 0, 1, false, true, level, nullptr, 0, 0, true);
        EXPECT_TRUE(StepUntil([&] { return angry->CurrentMainState() == State::Attack; })) << "it came to fight";
        StepBattle(300);
        EXPECT_FALSE(StepUntil([&] { return mob->CurrentMainState() == State::Attack; }, 300)) << isWeak;
        DamageCommand hit{};
        hit.Damage = 1, hit.RemainHp = 100;
        mob->SetPosition({0, 0, 0});
        mob->ReceivedDamage(hit);
        EXPECT_TRUE(StepUntil([&] { return mob->CurrentMainState() == State::Attack; })) << isWeak;
        for (Enemy* one : {mob, angry}) one->ForceExecuteDestroy();
        StepBattle(2);
    }
}

/// All devices must come to the same, also those of other versions: one number more or less drawn, and each player
/// fights a battle of his own.
TEST_F(EnemyHuntTest, AHuntGoesAsItAlwaysWent) {
    SetHunt(R"("TargetSelect": 2, "ShortMoveRate": 20, "ShortAttack1Rate": 40, "ShortAttack2Rate": 40,
               "MiddleMoveRate": 50, "MiddleAttack1Rate": 50)");
    BenchPlayer* player = Join(7, {20, 0, 0});
    Enemy* mob = Spawn(3);
    DamageCommand scratch{};
    scratch.Damage = 1, scratch.RemainHp = 100;
    std::string story, former;
    for (int step = 0; step < 630; ++step) {
        if (step == 60) player->SetPosition({7, 0, 0});
        if (step == 300) mob->ReceivedDamage(scratch);  // which changes none of its plans
        if (step == 420) player->SetPosition(mob->Position() + engine::Vec3(0, 0, 4));
        if (step == 580) player->SetPosition({40, 0, 0});
        StepBattle();
        const engine::Vec3 goal = mob->GetPathPositions().empty() ? mob->Position() : mob->GetPathPositions().back();
        const State state = mob->CurrentMainState();
        const std::string now = state == State::Move     ? fmt::format(" goes to {:.1f} {:.1f}", goal.x, goal.z)
                                : state == State::Attack ? fmt::format(" strikes with {}", mob->GetActionId())
                                                         : "";
        if (now != former && !now.empty()) story += std::to_string(step) + now + "; ";
        former = now;
    }
    EXPECT_EQ(
        story,
        "2 goes to -3.7 0.9; 15 goes to 1.3 -0.4; 25 goes to -4.3 -1.3; 39 goes to -0.6 -0.9; 53 goes to 1.6 0.1; "
        "63 goes to 7.0 0.0; 106 strikes with 1; 214 strikes with 2; 280 strikes with 1; 336 goes to 7.3 0.0; "
        "345 goes to 7.9 0.1; 346 strikes with 1; 402 strikes with 2; 469 strikes with 1; 566 strikes with 1; "
        "623 goes to -0.6 -0.9; ");
}

TEST_F(EnemyHuntTest, OnlyTheStubbornFollowWhoGetsAway) {
    BenchPlayer* player = Join(7);
    for (const int isStubborn : {0, 1}) {
        SetHunt(R"("TargetSelect": 2, "ShortAttack1Rate": 100, "FixTarget": )" + std::to_string(isStubborn));
        player->SetPosition({4, 0, 0});
        Enemy* mob = Spawn(1);
        ASSERT_TRUE(StepUntil([&] { return mob->CurrentMainState() == State::Attack; }));
        player->SetPosition({25, 0, 0});
        StepBattle(300);
        EXPECT_EQ(engine::Distance(mob->Position(), player->Position()) < 15, isStubborn == 1);
        mob->ForceExecuteDestroy();
        StepBattle(2);
    }
}

TEST_F(EnemyHuntTest, LuredTooFarItGivesUpAndFades) {
    Join(7, {41, 0, 0});
    Enemy* mob = SpawnFarFromHome(1, 39);
    StepBattle(30);
    EXPECT_TRUE(Sent(ActionType::EnemyEscpaeOutRange).empty());
    mob->SetPosition({40.5f, 0, 0});
    ASSERT_TRUE(StepUntil([&] { return mob->IsOutRangeEscaped(); }, 300));
    EXPECT_LT(mob->MoveVector().x, 0) << "toward its home";
    EXPECT_LT(mob->Forward().x, -0.9f) << "where it looks, too";
    EXPECT_FALSE(mob->IsCanTargetLockOn());
    const auto told = Sent(ActionType::EnemyEscpaeOutRange);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].EnemyEscapeOutRangeCommand.TargetActorId, 1u);
    StepBattle(100);
    EXPECT_EQ(Enemies().GetActor(1), mob);
    EXPECT_TRUE(StepUntil([&] { return !Enemies().GetActor(1); }, 60));
}

TEST_F(EnemyHuntTest, WhosePreyHasFallenFarAwayGoesHome) {
    Join(7, {90, 0, 0});
    Join(8, {32, 0, 0})->isFallen = true;
    for (const float distance : {38.0f, 28.0f}) {
        Enemy* mob = SpawnFarFromHome(1, distance);
        mob->ZakoAI().ZakoAIChangeAssault();
        mob->SetTargetActorUwagaki(8, ActorType::Player, 8);  // his own device will say so, too
        const bool goesHome = StepUntil(
            [&] { return !mob->GetPathPositions().empty() && mob->GetPathPositions().back() == home.SpawnPosition; },
            300);
        EXPECT_EQ(goesHome, distance > 30);
        mob->ForceExecuteDestroy();
        StepBattle(2);
    }
}

TEST_F(EnemyHuntTest, ABossSetsItsSupportersOnSomebodyForAWhile) {
    SetHunt(R"("TargetSelect": 2, "ShortAttack1Rate": 100, "MiddleAttack1Rate": 100)");
    Join(7, {25, 0, 0});  // none of them would see him
    Enemy *king = Spawn(1, KingSlime), *slime = Spawn(2, Slime, {0, 0, 5}), *wolf = Spawn(3, Wolf, {0, 0, -5}),
          *elsewhere = Spawn(4, Slime, {5, 0, 5});
    elsewhere->SetAreaId(2);
    StepBattle(2);
    king->GetCoprocessor()->OnSupportersTargetLockToPlayer(Slime, 2500);
    EXPECT_TRUE(slime->IsForceTarget());
    EXPECT_FALSE(wolf->IsForceTarget() || elsewhere->IsForceTarget());
    EXPECT_EQ(slime->TargetActorId(), 7u);
    const float before = slime->Position().x;
    StepBattle(110);
    EXPECT_TRUE(slime->IsForceTarget());
    EXPECT_GT(slime->Position().x, before + 2) << "it is on its way to him";
    ASSERT_TRUE(StepUntil([&] { return !slime->IsForceTarget(); }, 200));
    EXPECT_GE(bsm.ClientRoomFrame(), RoomFrame{600}) << "whole seconds count";
}

TEST_F(EnemyHuntTest, SomeActOfThemselvesNowAndThen) {
    for (const int interval : {1, 0}) {
        SetSheet<Ostravins::Master::EnemyZakoExtraAIParam>(
            TableDefines::EnemyZakoExtraAIParamNameCrc32,
            R"([{"ID": 5, "Possibility": 100, "TimeLineId": 2, "LogicInterval": )" + std::to_string(interval) + "}]");
        SetHunt(R"("SpecialActionId": 5)");
        Enemy* mob = Spawn(1);
        EXPECT_EQ(StepUntil([&] { return mob->CurrentMainState() == State::PlayTimeLine; }, 100), interval == 0);
        StepBattle(2);
        EXPECT_EQ(mob->GetAnimationController()->GetAnimator()->IsState("Base Layer.Act.Act02"), interval == 0);
        const auto strikes = [&] {
            return std::ranges::any_of(mob->GetHitCollisionController()->AttackHitTriggers(), [](const auto& trigger) {
                return trigger && trigger->IsEnabled();
            });
        };
        EXPECT_EQ(StepUntil(strikes, 120), interval == 0) << "it goes on with it";
        mob->ForceExecuteDestroy();
        StepBattle(2);
    }
}

}  // namespace
