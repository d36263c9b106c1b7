#include <gmock/gmock.h>

#include "battle/actors/ActorParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/HateController.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/enemies/species/Enemy211002000.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/BuffController.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/MapManager.h"
#include "engine/Animation.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/EnemyBench.h"

using engine::Vec3;
using Ostravins::ActorType;
using namespace Ostravins::AIShared;
using State = Enemy::State;
using testing::ElementsAre;

namespace {

/// What bosses are told, and how they get about.
class BossTest : public EnemyBench {
protected:
    BossTest() {
        bsm.SetMapManager(engine::SceneObject::Make("map")->Add<MapManager>());
        player = Join(7, {9, 0, 0});
        boss = Spawn(1, KingSlime);
        StepBattle(2);
        (void)Sent(ActionType::None);
    }
    void Tell(BehaviorActionType kind, std::int32_t action = 0, std::vector<Vec3> way = {}) {
        ActionCommandData told;
        auto& decision = told.Begin(&ActionCommandData::BossAICommand);
        decision.ActorId = 1;
        decision.ActionType = kind;
        decision.ActionId = action;
        decision.ActionNumber = ++number;
        decision.TargetActorId = 7, decision.TargetActorType = ActorType::Player;
        decision.PathId = bsm.PathFinderManager()->AddPath(way);
        Enemies().DecideBossAI(told);
    }
    bool Becomes(State state, int steps = 600) {
        return StepUntil([&] { return boss->CurrentMainState() == state; }, steps);
    }

    BenchPlayer* player;
    Enemy* boss;
    std::int32_t number = 0;
};

TEST_F(BossTest, ItGoesWhereItIsToldAndStrikesThere) {
    player->SetPosition({5, 0, 3});
    Tell(BehaviorActionType::AttackAfterMove, 1, {{0, 0, 0}, {0, 0, 3}, {3, 0, 3}});
    ASSERT_TRUE(Becomes(State::Move, 5));
    EXPECT_EQ(boss->TargetActorId(), 7u);
    EXPECT_TRUE(StepUntil([&] { return engine::Distance(boss->Position(), {0, 0, 3}) < 0.2f; })) << "by all points";
    ASSERT_TRUE(Becomes(State::Attack));
    EXPECT_LT(engine::Distance(boss->Position(), {3, 0, 3}), 0.3f);
    EXPECT_EQ(boss->GetActionId(), 1);
    ASSERT_TRUE(Becomes(State::WaitAIProcess));
    const auto asked = Sent(ActionType::BossAIDecide);
    ASSERT_FALSE(asked.empty()) << "it wants to know what comes next";
    EXPECT_EQ(asked[0].BossAICommand.ActionNumber, number);
    EXPECT_EQ(asked[0].BossAICommand.ActionType, BehaviorActionType::Success);
}

/// Other devices see a moment later where its prey is.
TEST_F(BossTest, ItStrikesTheWayItHasCome) {
    player->SetPosition({0, 0, 20});
    Tell(BehaviorActionType::AttackAfterMove, 1, {{0, 0, 0}, {3, 0, 0}});
    ASSERT_TRUE(Becomes(State::Attack));
    StepBattle(5);
    EXPECT_GT(boss->Forward().x, 0.9f) << "he has got away";
    player->SetPosition(boss->Position() - Vec3(0.5f, 0, 0));
    boss->SetDirectionToTarget(*player);
    EXPECT_GT(boss->Forward().x, 0.9f) << "it pushes him along";
}

TEST_F(BossTest, ItActsFromWhereItStandsForTheOthers) {
    for (const float distance : {15.0f, 1.0f}) {  // a step is too little to jump
        const Vec3 here = boss->Position(), there = here + Vec3(0, 0, distance);
        Tell(BehaviorActionType::Attack, 1, {there, player->Position()});
        ASSERT_TRUE(Becomes(State::Attack, 5));
        EXPECT_LT(engine::Distance(boss->Position(), distance > 2 ? there : here), 0.2f) << distance;
        ASSERT_TRUE(Becomes(State::WaitAIProcess));
    }
}

TEST_F(BossTest, WhatMovedItSinceItAskedIsNotUndone) {
    for (const float distance : {0.0f, 15.0f}) {  // from where its leader had it
        Tell(BehaviorActionType::Attack, 1, {boss->Position(), player->Position()});
        ASSERT_TRUE(Becomes(State::Attack, 5));
        ASSERT_TRUE(Becomes(State::WaitAIProcess));
        const auto asked = Sent(ActionType::BossAIDecide);
        ASSERT_FALSE(asked.empty());
        const Vec3 there = bsm.PathFinderManager()->GetPath(asked.back().BossAICommand.PathId)->Path[0];
        boss->Blow(boss->Position() - Vec3(2, 0, 0), 2, 3, 0, false);
        StepBattle(40);
        const Vec3 thrown = boss->Position(), told = there + Vec3(0, 0, distance);
        EXPECT_GT(engine::Distance(thrown, there), 3);
        Tell(BehaviorActionType::Attack, 1, {told, player->Position()});
        ASSERT_TRUE(Becomes(State::Attack, 5));
        EXPECT_LT(engine::Distance(boss->Position(), distance > 0 ? told : thrown), 0.5f) << distance;
        ASSERT_TRUE(Becomes(State::WaitAIProcess));
        (void)Sent(ActionType::None);
    }
}

TEST_F(BossTest, ThrownItSaysWhereItHasLanded) {
    Tell(BehaviorActionType::Attack, 1, {boss->Position(), player->Position()});
    ASSERT_TRUE(Becomes(State::Attack, 5));
    boss->Blow(boss->Position() - Vec3(2, 0, 0), 2, 3, 0, false);
    StepBattle(60);
    const auto asked = Sent(ActionType::BossAIDecide);
    ASSERT_EQ(asked.size(), 1u);
    const Vec3 told = bsm.PathFinderManager()->GetPath(asked[0].BossAICommand.PathId)->Path[0];
    EXPECT_LT(engine::Distance(told, boss->Position()), 0.2f);
}

TEST_F(BossTest, InItsFaintItLiesWhereTheOthersSeeIt) {
    Tell(BehaviorActionType::Attack, 1, {boss->Position(), player->Position()});
    ASSERT_TRUE(Becomes(State::Attack, 5));
    boss->StAilmentController()->GetStAilmentData(Ostravins::Master::StAilmentType::Faint)->IsActive = true;
    boss->Faint();
    StepBattle(2);
    const Vec3 there = boss->Position() + Vec3(0, 0, 5);
    Tell(BehaviorActionType::Attack, 1, {there, player->Position()});
    StepBattle(2);
    EXPECT_LT(engine::Distance(boss->Position(), there), 0.2f);
}

TEST_F(BossTest, ItRecoversFromAWinceInABlow) {
    boss->Wince(false);
    StepBattle(20);
    boss->KnockBack({5, 0, 0}, 1, 2, false, false);
    StepBattle(10);
    boss->Wince(false);
    StepBattle();
    EXPECT_TRUE(Becomes(State::Idle, 60));
}

TEST_F(BossTest, WhoeverMissedAnActionHasItWhereTheOthersHaveIt) {
    Tell(BehaviorActionType::Attack, 1, {boss->Position(), player->Position()});
    ASSERT_TRUE(Becomes(State::Attack, 5));
    ASSERT_TRUE(Becomes(State::WaitAIProcess));
    boss->SetPosition({0, 0, 20});  // it has flown there, as everywhere
    boss->SetNextState(State::Damaged, true);
    StepBattle();
    for (const Vec3 place : {Vec3(0, 0, 0), Vec3(0, 0, 20)})  // only the second one is taken up
        Tell(BehaviorActionType::Attack, 1, {place, player->Position()});
    ASSERT_TRUE(Becomes(State::Attack));
    EXPECT_LT(engine::Distance(boss->Position(), {0, 0, 20}), 0.5f);
}

TEST_F(BossTest, ADecisionThatEndsItsWalkLeavesItThere) {
    Tell(BehaviorActionType::Move, 0, {boss->Position(), boss->Position() + Vec3(0, 0, 9)});
    StepBattle(90);
    const Vec3 here = boss->Position();
    ASSERT_GT(here.z, 2.1f);
    Tell(BehaviorActionType::Attack, 1, {here + Vec3(0, 0, 1), player->Position()});
    ASSERT_TRUE(Becomes(State::Attack, 5));
    EXPECT_LT(engine::Distance(boss->Position(), here), 0.5f) << "it has arrived a moment earlier elsewhere";
}

TEST_F(BossTest, OnlyWhomItHasBittenCanBeSwallowed) {
    constexpr std::uint32_t bite = 10013;
    boss->SetTargetActor(7, ActorType::Player, true);
    for (const std::uint32_t bitten : {8u, 7u}) {
        DamageCommand hit{};
        hit.ActionId = bite, hit.DefenseActorType = ActorType::Player, hit.DefenseActorId = bitten;
        boss->GetCoprocessor()->OnHitAttack(hit);
        EXPECT_EQ(boss->GetCoprocessor()->IsHitAttack(bite), bitten == 7);
    }
}

TEST_F(BossTest, WhoHasYetToArriveIsItsTargetOnceHeIsHere) {
    player->SetAreaId(2);
    Tell(BehaviorActionType::Attack, 1, {{0, 0, 0}, {18, 0, 0}});
    StepBattle(2);
    EXPECT_EQ(boss->TargetActorId(), 0u);
    player->SetAreaId(1);
    StepBattle();
    EXPECT_EQ(boss->TargetActorId(), 7u) << "as on his own device";
}

TEST_F(BossTest, WhoeverRunsIsFollowedByANewRoute) {
    player->SetPosition({20, 0, 0});
    Tell(BehaviorActionType::Attack, 1, {{0, 0, 0}, {18, 0, 0}});
    ASSERT_TRUE(Becomes(State::Attack, 5));
    player->SetPosition({0, 0, 20});
    StepBattle(85);
    EXPECT_TRUE(Sent(ActionType::BossAIDecide).empty());
    StepBattle(10);
    const auto asked = Sent(ActionType::BossAIDecide);
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_EQ(asked[0].BossAICommand.ActionType, BehaviorActionType::Routing);
    EXPECT_EQ(asked[0].BossAICommand.ActionId, 1);
    const auto* way = bsm.PathFinderManager()->GetPath(asked[0].BossAICommand.PathId);
    ASSERT_TRUE(way);
    EXPECT_EQ(way->Path.back(), player->Position());

    Tell(BehaviorActionType::Routing, 1, {boss->Position(), {0, 0, 18}});
    StepBattle(2);
    EXPECT_EQ(boss->CurrentMainState(), State::Attack) << "the attack goes on";
    EXPECT_EQ(boss->GetPathPositions().back(), Vec3(0, 0, 18)) << "and this leg is its last one in the old direction";
    Tell(BehaviorActionType::Move, 0, {boss->Position(), {0, 0, 9}});
    EXPECT_TRUE(Becomes(State::Move, 5)) << "on another device it has reached him";

    Tell(BehaviorActionType::Attack, 1, {boss->Position(), {0, 0, 18}});
    ASSERT_TRUE(Becomes(State::Attack, 5));
    StepBattle(5);
    player->SetPosition(boss->Position() + Vec3(-2, 0, 0));
    StepBattle(2);
    const Vec3 toHim = engine::Normalize(player->Position() - boss->Position());
    EXPECT_GT(engine::Dot(boss->Forward(), toHim), 0.9f) << "whoever steps aside isn't missed";
}

TEST_F(BossTest, WhatStandsInItsWayIsStruck) {
    constexpr std::int32_t none = 9;  // an action that it doesn't have, and so no reach
    auto* building = Make<BattleBuilding>(3, ActorType::Building);
    building->SetAreaId(1);
    bsm.BattleBuildingManager()->TimeLineAddActor(building);
    struct Case {
        bool isWall, isDecoy;
        float distance;
        bool isStruck;
    };
    for (const Case& c : {Case{true, false, 2, true}, Case{false, true, 2, true}, Case{false, false, 2, false},
                          Case{true, false, 3, false}}) {
        building->SetIsWall(c.isWall), building->SetIsDecoy(c.isDecoy);
        building->SetPosition(boss->Position() + Vec3(c.distance, 0, 0));
        boss->SetTargetActorUwagaki(3, ActorType::Building, 0);
        boss->SetActionId(none);
        boss->SetCurrentMeleeRange(none);
        boss->SetPathPositions({boss->Position(), building->Position()});
        boss->SetNextState(State::Attack, true);
        StepBattle(2);
        const auto& model = *boss->GetAnimationController()->GetAnimator();
        EXPECT_EQ(model.IsState("Base Layer.Act.Act02"), c.isStruck) << c.isWall << c.isDecoy << c.distance;
        EXPECT_EQ(model.IsState("Base Layer.Run"), !c.isStruck);
        boss->SetNextState(State::Idle, true);
        StepBattle(2);
    }
}

TEST_F(BossTest, WhoGetsNoFurtherSaysWhere) {
    Tell(BehaviorActionType::Move, 0, {{0, 0, 0}, {2, 0, 0}, {9, 0, 0}});
    ASSERT_TRUE(Becomes(State::Move, 5));
    EXPECT_TRUE(boss->GetAnimationController()->IsPlaying(engine::Animator::Hash("Base Layer.Run")));
    boss->SetMoveSpeedBySec(0);
    ASSERT_TRUE(Becomes(State::Idle));
    const auto told = Sent(ActionType::BossAIDecide);
    ASSERT_FALSE(told.empty());
    EXPECT_EQ(told[0].BossAICommand.ActionType, BehaviorActionType::Alert);
    EXPECT_EQ(told[0].BossAICommand.ActionNumber, number);
    const auto* way = bsm.PathFinderManager()->GetPath(told[0].BossAICommand.PathId);
    ASSERT_TRUE(way);
    EXPECT_THAT(way->Path, ElementsAre(boss->Position()));
}

TEST_F(BossTest, ItLeavesAnAreaAndEntersAnother) {
    Tell(BehaviorActionType::AreaChange, 3);
    ASSERT_TRUE(Becomes(State::AreaExit, 5));
    EXPECT_EQ(boss->NextAreaPoint.AreaNo, 7);
    EXPECT_EQ(boss->NextAreaPoint.PointNo, 3);
    const auto canBeHit = [&] {
        return boss->GetMoveCollider()->IsEnabled() &&
               boss->GetHitCollisionController()->DefenseHitTriggers().front()->IsEnabled();
    };
    const auto* feet = boss->GetHitCollisionController()->Object()->Find("buildingDestroyerColliders0");
    const auto tramples = [&] { return feet->Get<engine::Collider>()->IsEnabled(); };
    EXPECT_FALSE(boss->IsCanTargetLockOn() || canBeHit() || tramples());
    EXPECT_TRUE(boss->IsAreaChanging());
    boss->SetPosition({5, 0, 5});
    boss->ReceiveAreaChange(2, 1);
    ASSERT_TRUE(Becomes(State::AreaEnter, 5));
    EXPECT_EQ(boss->AreaId(), 2);
    EXPECT_EQ(boss->Position(), Vec3(0, 0, 0)) << "at the point of the map";
    EXPECT_TRUE(tramples()) << "what stands there";
    ASSERT_TRUE(Becomes(State::Idle));
    EXPECT_TRUE(boss->IsCanTargetLockOn() && canBeHit() && !tramples());
}

/// After a gap in the line a device hears at once what the room has said in seconds.
TEST_F(BossTest, HoweverItsWayIsHeardItArrivesAndCanBeFought) {
    const auto canBeFought = [&] {
        return boss->IsCanTargetLockOn() && boss->GetMoveCollider()->IsEnabled() &&
               boss->GetHitCollisionController()->DefenseHitTriggers().front()->IsEnabled();
    };
    for (const bool isCalledBack : {false, true}) {
        const auto area = static_cast<std::uint8_t>(isCalledBack ? 3 : 2);
        Tell(BehaviorActionType::AreaChange, 3);
        boss->ReceiveAreaChange(area, 1);
        if (isCalledBack) Tell(BehaviorActionType::Cancel);
        EXPECT_THAT(Sent(ActionType::BossAIDecide), testing::IsEmpty()) << "where it comes from helps nobody";
        ASSERT_TRUE(Becomes(State::AreaEnter, 5)) << isCalledBack;
        ASSERT_TRUE(Becomes(State::Idle)) << isCalledBack;
        StepBattle(60);
        EXPECT_EQ(Sent(ActionType::BossAIDecide).size(), isCalledBack ? 1u : 0u) << "it asks from where it has arrived";
        EXPECT_EQ(boss->AreaId(), area);
        EXPECT_TRUE(canBeFought()) << isCalledBack;
    }
    Tell(BehaviorActionType::AreaChange, 3);
    ASSERT_TRUE(Becomes(State::AreaExit, 5));
    EXPECT_FALSE(canBeFought());
    Tell(BehaviorActionType::Cancel);
    ASSERT_TRUE(Becomes(State::Idle, 5));
    EXPECT_TRUE(canBeFought()) << "it stays";
}

TEST_F(BossTest, ACancelledActionIsOver) {
    Tell(BehaviorActionType::Attack, 2, {{0, 0, 0}, {9, 0, 0}});
    ASSERT_TRUE(Becomes(State::Attack, 5));
    Tell(BehaviorActionType::Cancel);
    ASSERT_TRUE(Becomes(State::Idle, 3));
    EXPECT_EQ(Sent(ActionType::BossAIDecide).size(), 1u);
}

TEST_F(BossTest, SomeAreasOfItsQuestAreClosedToIt) {
    BattleDataContainer::QuestId = 101;
    using Ostravins::TableDefines;
    namespace Master = Ostravins::Master;
    SetSheet<Master::QuestBattleList>(
        TableDefines::QuestBattleListCrc32, R"([{"Id": 101, "ClearTarget": [1, 2], "ForBossStageAccessIds": [5, 6]}])");
    SetSheet<Master::QuestClearTarget>(
        TableDefines::QuestClearTargerCrc32, R"([{"Id": 1, "AppearBossID": 7}, {"Id": 2, "AppearBossID": 100010002}])");
    SetSheet<Master::QuestStageAccessData>(
        TableDefines::QuestStageAccessDataMasterNameCrc32,
        R"([{"Id": 5, "NoEntryAreaList": [9]}, {"Id": 6, "NoEntryAreaList": [2, 3]}])");
    EXPECT_THAT(Spawn(1, KingSlime)->GetNoEntryAreaIDs(), ElementsAre(2, 3));
    EXPECT_THAT(Spawn(2, StormWyvern)->GetNoEntryAreaIDs(), testing::IsEmpty()) << "it is no target of the quest";
}

TEST_F(BossTest, ItsBlowsAreCounted) {
    std::vector<int> counts;
    for (int i = 0; i < 3; ++i) {
        (void)Sent(ActionType::None);
        bsm.HitEventManager()->OnRiseHitEventWithoutCollision(10001, 1, false, *boss, *player, {}, {}, {}, 0);
        StepBattle(2);
        for (const auto& hit : Sent(ActionType::HitEvent)) counts.push_back(hit.HitCommand.BossActionCount);
    }
    EXPECT_THAT(counts, ElementsAre(0, 1, 2));
    boss->BossActionCount = 3;  // its cures
    Tell(BehaviorActionType::Routing);
    EXPECT_EQ(boss->BossActionCount, 0) << "in each action anew";
}

TEST_F(BossTest, ItCallsItsHelpToItsSide) {
    Enemy* boss = Spawn(1, KingSlime, {10, 0, 10});
    StepBattle(2);
    float nearest = 99, farthest = 0;
    for (int i = 0; i < 40; ++i) {
        const float distance = engine::Distance(boss->GetSummonPosition(), boss->Position());
        nearest = std::min(nearest, distance), farthest = std::max(farthest, distance);
    }
    EXPECT_LT(nearest, 1.1f);
    EXPECT_GT(farthest, 1.9f);
    EXPECT_LE(farthest, 4.01f);
}

TEST_F(BossTest, ACallThatWasBrokenOffBringsItsHelpAllTheSame) {
    ActionCommandData told;
    auto& help = told.Begin(&ActionCommandData::SpawnActorCommand);
    help.SpawnActorType = ActorType::Enemy;
    help.SpawnActorId = 8, help.SpawnActorMasterId = Slime, help.SpawnActorLevel = 1, help.SpawnHp = 100;
    help.TriggerId = boss->ActorId();
    bsm.SpawnActor(told);
    StepBattle(2);
    EXPECT_FALSE(Enemies().ExistActor(8)) << "it waits for the call";
    boss->OnFinishedAction();
    StepBattle(2);
    EXPECT_TRUE(Enemies().ExistActor(8)) << "who saw the whole call has met it";
}

TEST_F(BossTest, ItsSummonedAreAnnouncedOnceTheyAreThere) {
    for (const std::uint32_t id : {8u, 9u}) {
        ActionCommandData told;
        auto& decision = told.Begin(&ActionCommandData::BossAICommand);
        decision.ActorId = 1, decision.ActionNumber = -1, decision.PathId = -1;
        decision.ActionType = BehaviorActionType::SpawnEnemy;
        decision.TargetActorId = id;
        Enemies().DecideBossAI(told);
    }
    StepBattle(3);
    Enemy *first = Spawn(8), *other = Spawn(10);
    StepBattle(3);
    EXPECT_FALSE(first->IsCanTargetLockOn());
    EXPECT_TRUE(other->IsCanTargetLockOn());
    Enemy* second = Spawn(9);
    StepBattle(3);
    EXPECT_FALSE(second->IsCanTargetLockOn());
}

TEST_F(BossTest, WhoComesLateSeesABossThatIsAwayOrRages) {
    constexpr std::int32_t intoTheClouds = 6, rage = 5, bite = 1;
    boss->ForceExecuteDestroy();
    for (const std::int32_t last : {intoTheClouds, rage, bite}) {
        EnemyManager_WorldEnemyInfo info;
        info.Set(2, StormWyvern, 1, 1, {0, 0, 0}, true, last);
        Enemy* wyvern =
            Enemies().SpawnEnemy(bsm, 2, StormWyvern, 1, {0, 0, 0}, 0, 1, true, true, 1, &info, 0, 0, false);
        StepBattle(5);
        EXPECT_EQ(wyvern->GetActionId(), last == intoTheClouds ? last : 0);
        EXPECT_EQ(wyvern->ModeRatio() > 1, last == rage);
        EXPECT_EQ(wyvern->IsHidden(), last == rage) << "it has flown off";
        EXPECT_EQ(info.LastActId(), 0) << "only once";
        wyvern->ForceExecuteDestroy();
        StepBattle(2);
    }
}

TEST_F(BossTest, AStormIsOverOnceItHasLanded) {
    constexpr std::int32_t rage = 5;
    boss->ForceExecuteDestroy();
    StepBattle(2);
    boss = Spawn(1, StormWyvern);
    StepBattle(2);
    Tell(BehaviorActionType::Attack, rage, {boss->Position(), player->Position()});
    ASSERT_TRUE(StepUntil([&] { return !boss->IsCanTargetLockOn(); }));
    EXPECT_TRUE(Sent(ActionType::BossAIDecide).empty()) << "it would be told what to do next from where it was";
    ASSERT_TRUE(Becomes(State::WaitAIProcess, 1000));
    EXPECT_EQ(Sent(ActionType::BossAIDecide).size(), 1u);
}

TEST_F(BossTest, TheWyvernsStrengthRisesAndFalls) {
    boss->ForceExecuteDestroy();
    Enemy* wyvern = Spawn(2, StormWyvern);
    StepBattle(2);
    auto& mind = dynamic_cast<Enemy211002000&>(*wyvern->GetCoprocessor());
    const auto level = [&] { return mind.GetAiConditionValue(3); };
    constexpr std::uint32_t charges = 2;
    const BuffController_BuffData curse = [] {
        BuffController_BuffData buff;
        buff.Add(-10, Ostravins::Master::StatusEffectValueType::Value);
        return buff;
    }();
    struct Case {
        const char* what;
        std::function<void()> weaken;
        int times;
    };
    // After 1000 of its frames it has 16 of its own, and 5 because so few are there: one more and it is on level 2.
    for (const Case& c :
         {Case{"nothing", [] {}, 0},
          {"damage", [&] { mind.OnEventDamage(50, 1, false); }, 2},
          {"a wince", [&] { wyvern->Wince(false); }, 1},
          {"a curse",
           [&] {
               wyvern->RiseBuff({const_cast<BuffController_BuffData*>(&curse), 1});
           },
           1}}) {
        SCOPED_TRACE(c.what);
        mind.OnTimeLineEvent(charges);
        EXPECT_EQ(mind.GetAiConditionValue(1), 1);
        EXPECT_EQ(mind.GetAiConditionValue(2), 0);
        StepBattle(200);
        EXPECT_EQ(level(), 2);
        for (int i = 0; i < c.times; ++i) c.weaken();
        EXPECT_EQ(level(), c.times == 0 ? 2 : 1);
        StepBattle(170);
        EXPECT_EQ(mind.GetAiConditionValue(2), 1) << "it is ready";
    }
    mind.OnTimeLineEvent(102);
    EXPECT_EQ(mind.GetAiConditionValue(1), 0);
    EXPECT_TRUE(StepUntil([&] { return !wyvern->IsCanTargetLockOn(); })) << "it flies";
}

TEST_F(BossTest, WaysEndWhenTheyShould) {
    struct Case {
        const char* what;
        std::vector<Vec3> way;
        float speed, limit, radius;
        std::int32_t result;
        Vec3 end;
    };
    for (const Case& c : {Case{"at its end", {{0, 0, 0}, {2, 0, 0}, {2, 0, 2}}, 2, 30, 0, 1, {2, 0, 2}},
                          {"near enough", {{0, 0, 0}, {6, 0, 0}}, 2, 30, 2, 1, {4, 0, 0}},
                          {"too late", {{0, 0, 0}, {6, 0, 0}}, 2, 1, 0, -1, {2, 0, 0}}}) {
        boss->SetPosition({0, 0, 0});
        ASSERT_TRUE(boss->TryStartMovePath(c.way, 1, c.speed, c.limit)) << c.what;
        std::int32_t result = 0;
        for (int i = 0; i < 600 && result == 0; ++i) {
            result = boss->TryUpdateMovePath(c.way.back(), c.speed, c.radius);
            bsm.SetGameRealTime(bsm.GameRealTime() + 1.0f / 60);
            if (result == 0) boss->SetPosition(boss->Position() + boss->MoveVector() / 60.0f);
        }
        EXPECT_EQ(result, c.result) << c.what;
        EXPECT_LT(engine::Distance(boss->Position(), c.end), 0.15f) << c.what << " " << boss->Position().x;
        EXPECT_EQ(boss->MoveVector(), Vec3(0, 0, 0)) << c.what;
    }
    // In the air it goes straight there.
    for (const auto& [radius, end] : {std::pair(0.0f, 4.0f), {1.5f, 2.5f}}) {
        boss->SetPosition({0, 0, 0});
        ASSERT_TRUE(boss->TryStartMovePath({{0, 0, 4}}, 0, 2, 0));
        for (int i = 0; i < 600 && boss->TryUpdateFlyMovePath({0, 0, 4}, 2, radius) == 0; ++i) {
            bsm.SetGameRealTime(bsm.GameRealTime() + 1.0f / 60);
            boss->SetPosition(boss->Position() + boss->MoveVector() / 60.0f);
        }
        EXPECT_NEAR(boss->Position().z, end, 0.1f);
        EXPECT_EQ(boss->MoveVector(), Vec3(0, 0, 0));
    }
    EXPECT_FALSE(boss->TryStartMovePath({{0, 0, 0}}, 1, 2, 30)) << "that is no way";
    EXPECT_FALSE(boss->TryStartMovePath({{0, 0, 0}, {1, 0, 0}}, 1, 0, 30)) << "nor does it get anywhere";

    boss->SetPosition({0, 0, 0});
    boss->SetRotationEuler({0, 0, 0});
    EXPECT_FALSE(boss->TurnToTarget({0.1f, 0, 5}, 10, 5)) << "it looks there already";
    EXPECT_TRUE(boss->TurnToTarget({5, 0, 5}, 10, 5));
    EXPECT_NEAR(boss->RotationEuler().y, 5, 0.01f);
    EXPECT_TRUE(boss->TurnToTarget({-5, 0, 5}, 10, 5));
    EXPECT_NEAR(boss->RotationEuler().y, 0, 0.01f);
}

TEST_F(BossTest, FourGuardiansShieldEachOtherWhileAllOfThemLive) {
    BossSolaris guardians;
    std::vector<Enemy*> all;
    for (std::uint32_t id = 11; id <= 14; ++id) {
        Enemy* one = engine::SceneObject::Make("guardian")->Add<Enemy>();
        one->Init(ActorType::Enemy, bsm);
        one->SetActorId(id);
        one->SetMasterId(BossSolaris::ID);
        all.push_back(one);
        guardians.Add(*one);
        guardians.Add(*one);
        guardians.Update();
        EXPECT_EQ(all.front()->GetNextState().has_value(), id == 14) << id;
    }
    guardians.Add(*boss);
    EXPECT_EQ(guardians.Count(), 4);
    for (Enemy* one : all) EXPECT_EQ(one->GetNextState(), State::SolarisPotShield);
    guardians.Del(*boss);
    EXPECT_EQ(guardians.Count(), 4);
    guardians.Del(*all[1]);
    guardians.Update();
    for (Enemy* one : all)
        EXPECT_EQ(one->GetNextState(), one == all[1] ? State::SolarisPotShield : State::SolarisPotShieldBreak);
}

}  // namespace
