#include <gmock/gmock.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyDetector.h"
#include "battle/enemies/EnemyRecords.h"
#include "battle/enemies/HateController.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/enemies/ZakoAI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "engine/Physics.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/MasterEnumerations.h"
#include "realtime/SyncBlob.h"
#include "realtime/WorldSyncMessages.h"
#include "tests/support/EnemyBench.h"

using Ostravins::ActorType;
using Ostravins::AIShared::BehaviorActionType;
using State = Enemy::State;
using testing::ElementsAre;

namespace {

class EnemyMindTest : public EnemyBench {
protected:
    float Distance(const ActorBase& a, const ActorBase& b) { return engine::Distance(a.Position(), b.Position()); }
    ActionCommandData Decision(BehaviorActionType kind, std::int32_t number) {
        ActionCommandData action;
        auto& decision = action.Begin(&ActionCommandData::BossAICommand);
        decision.ActionType = kind;
        decision.ActionNumber = number;
        decision.PathId = -1;
        return action;
    }
    /// The first mob, as another device tells.
    void HearOfHunt(ActorType type, std::uint32_t prey, std::uint32_t leader) {
        Ostravins::ZakoTargetLockSocketType lock;
        lock.ActorNr = 8, lock.ActorId = 1, lock.CtrlID = leader;
        lock.TargetActorId = OstravinsSharedUtil::ConvertActorIdToWithType(prey, type);
        engine::ByteWriter blob;
        Ostravins::SyncBlob::Add(blob, lock);
        bsm.OnResponseBattleSync(blob.bytes, {});
    }
};

TEST_F(EnemyMindTest, AMobFindsThePlayerComesAndStrikes) {
    BenchPlayer* player = Join(7, {10, 0, 0});
    Enemy* mob = Spawn(1);
    EXPECT_TRUE(StepUntil([&] { return mob->TargetActorId() == 7; }, 1000));
    const auto hate = [&] {
        HateParameter found;
        mob->HateController().TryGetParameter(found, ActorType::Player, 7);
        return found.Value;
    };
    EXPECT_TRUE(StepUntil([&] { return Distance(*mob, *player) < 4; }, 2000));
    const std::int32_t before = hate();
    StepBattle(120);
    EXPECT_GT(hate(), before) << "whoever stays near draws its attention";
    EXPECT_TRUE(StepUntil([&] { return mob->CurrentMainState() == State::Attack; }, 2000));
    player->isFallen = true;
    EXPECT_TRUE(StepUntil([&] { return mob->TargetActorId() == 0 && mob->CurrentMainState() != State::Attack; }, 1000));
}

TEST_F(EnemyMindTest, EveryClientSeesTheSameWalk) {
    std::vector<engine::Vec3> first;
    for (int client = 0; client < 2; ++client) {
        Enemy* mob = Spawn(5);
        std::vector<engine::Vec3> walk;
        for (int i = 0; i < 40; ++i) {
            StepBattle(60);
            walk.push_back(mob->Position());
        }
        if (client == 0) first = walk;
        else
            for (std::size_t i = 0; i < walk.size(); ++i) EXPECT_LT(engine::Distance(walk[i], first[i]), 0.3f) << i;
        EXPECT_GT(engine::Distance(walk.front(), walk.back()), 0.5f);
        mob->ReceiveDestroyCommand(0);
        ASSERT_TRUE(StepUntil([&] { return Enemies().GetActiveActors().empty(); }));
    }
}

TEST_F(EnemyMindTest, OnlyOneClientTurnsAMobAndNobodyIsForgotten) {
    BenchPlayer *own = Join(7, {3, 0, 0}), *other = Join(8, {4, 0, 0});
    Enemy* mob = Spawn(1);
    StepBattle();
    mob->SetTargetActor(8, ActorType::Player, false);
    EXPECT_EQ(mob->TargetActorId(), 8u);
    EXPECT_EQ(Sent(ActionType::ZakoTargetLock).size(), 1u);
    mob->SetTargetActor(7, ActorType::Player, false);
    EXPECT_EQ(mob->TargetActorId(), 8u) << "that is for the other client to say";
    mob->SetTargetActor(7, ActorType::Player, true);
    EXPECT_EQ(mob->TargetActorId(), 7u);
    mob->SetTargetActorUwagaki(99, ActorType::Player, 99);
    mob->SetTargetActor(7, ActorType::Player, false);
    EXPECT_EQ(mob->TargetActorId(), 7u) << "nobody holds it any more";
    EXPECT_FALSE(own->IsDead() || other->IsDead());
}

TEST_F(EnemyMindTest, AMobThatAnotherClientHandsOverTurnsHereToo) {
    Join(7, {3, 0, 0}), Join(8, {4, 0, 0});
    Enemy* mob = Spawn(1);
    StepBattle();
    mob->SetTargetActorUwagaki(8, ActorType::Player, 8);
    HearOfHunt(ActorType::Player, 7, 7);
    EXPECT_EQ(mob->TargetActorId(), 7u);
    mob->SetTargetActor(8, ActorType::Player, false);
    EXPECT_EQ(mob->TargetActorId(), 8u) << "it is this client's now";

    // Who leads it may turn it again and again.
    Join(9, {5, 0, 0});
    for (const std::uint32_t id : {9u, 8u, 7u}) {
        mob->ZakoAI().ZakoAIFollowLock(*bsm.GetActor(ActorType::Player, id), 9);
        EXPECT_EQ(mob->TargetActorId(), id);
    }
}

TEST_F(EnemyMindTest, AMobThatLetsGoOfWhomItWasGivenDoesSoOnAllDevices) {
    Join(8, {50, 0, 0});
    bsm.PlayerManager()->SetControlPlayer(Join(7, {60, 0, 0}));  // both are too far away to be hunted
    Enemy* mob = Spawn(1);
    StepBattle();
    HearOfHunt(ActorType::Player, 7, 7);
    EXPECT_EQ(mob->TargetActorId(), 7u);
    ASSERT_TRUE(StepUntil([&] { return mob->TargetActorId() == 0; }, 1000));
    const auto told = Sent(ActionType::ZakoTargetLock);
    ASSERT_FALSE(told.empty());
    EXPECT_EQ(told.back().ZakoTargetLock.TargetActorId, 0u);
}

TEST_F(EnemyMindTest, WhoeverGotAwayFromAMobHereIsHuntedAsOnHisOwnDevice) {
    bsm.PlayerManager()->SetControlPlayer(Join(7, {60, 0, 0}));
    BenchPlayer* prey = Join(8, {20, 0, 0});  // further than it looks
    Enemy* mob = Spawn(1);
    StepBattle();
    HearOfHunt(ActorType::Player, 8, 8);
    EXPECT_TRUE(StepUntil([&] { return Distance(*mob, *prey) < 4; }, 1500)) << Distance(*mob, *prey);
}

TEST_F(EnemyMindTest, AMobThatLeavesItsLeaderAloneHuntsAnother) {
    bsm.SetMapManager(engine::SceneObject::Make("map")->Add<MapManager>());
    bsm.MapManager()->ChangeAreaOwener(1, 7);
    BenchPlayer *leader = Join(7), *other = Join(8);
    for (const bool isFallen : {true, false}) {
        leader->isFallen = isFallen;
        leader->SetPosition({9, 0, 0}), other->SetPosition({-6, 0, 0});
        Enemy* mob = Spawn(1, Wolf);
        if (!isFallen) mob->UpdateStrength(20);
        EXPECT_TRUE(StepUntil([&] { return mob->TargetActorId() == 8; }, 300)) << isFallen;
        StepBattle(300);
        EXPECT_LT(Sent(ActionType::ZakoTargetLock).size(), 9u) << "from then on the other's device tells of it";
        mob->ForceExecuteDestroy();
        StepBattle(2);
    }
}

TEST_F(EnemyMindTest, AMobThatTurnsToABuildingDoesSoOnAllDevices) {
    Join(7, {3, 0, 0}), Join(8, {4, 0, 0});
    auto* building = Make<BattleBuilding>(5, ActorType::Building);
    building->SetAreaId(1);
    bsm.BattleBuildingManager()->TimeLineAddActor(building);
    Enemy* mob = Spawn(1);
    mob->SetIsEnableAI(false);
    StepBattle();
    mob->SetTargetActor(5, ActorType::Building, true);
    const auto told = Sent(ActionType::ZakoTargetLock);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].ZakoTargetLock.CtrlID, 7u) << "this device leads it";
    mob->SetTargetActorUwagaki(8, ActorType::Player, 8);
    HearOfHunt(ActorType::Building, 5, 8);
    EXPECT_EQ(std::pair(mob->TargetActorType(), mob->TargetActorId()), std::pair(ActorType::Building, 5u));
    ActionCommandData blow = Decision(BehaviorActionType::Attack, -1);
    blow.BossAICommand.TargetActorType = ActorType::Building, blow.BossAICommand.TargetActorId = 5;
    mob->ReceiveAIRoutine(blow);
    EXPECT_TRUE(mob->IsDrivenElsewhere() && Sent(ActionType::ZakoTargetLock).empty()) << "one device leads it";
}

/// A mob, as the first player's device leads it, and then as another sees it, which every word takes a while to reach.
class SharedMobTest : public EnemyMindTest {
protected:
    ~SharedMobTest() override { BattleDataContainer::battleType = Ostravins::BattleType::Quest; }
    void Lead(engine::Vec3 firstPlace) {
        Begin(first, firstPlace, {});
        for (int step = 0; step < length; ++step) {
            StepBattle();
            ways.push_back(mob->Position());
            for (const auto& command : Sent(ActionType::ZakoTargetLock)) {
                const auto& lock = command.ZakoTargetLock;
                Word& word = words.emplace_back(step, bsm.ClientRoomFrame());
                word.lock.ActorNr = 7, word.lock.ActorId = lock.ActorId, word.lock.CtrlID = lock.CtrlID;
                word.lock.TargetActorId =
                    OstravinsSharedUtil::ConvertActorIdToWithType(lock.TargetActorId, lock.TargetActorType);
                word.lock.position = lock.position;
            }
        }
        mob->ForceExecuteDestroy();
        StepBattle(2);
    }
    /// Returns how far from there he sees it, on average.
    float Follow(engine::Vec3 firstPlace, engine::Vec3 birth, int stepsBefore) {
        constexpr int delay = 9, settling = 120;
        Begin(other, firstPlace, birth);
        mob->UpdateStrength(othersLevel);
        StepBattle(stepsBefore);
        float apart = 0;
        for (int step = 0; step < length; ++step) {
            StepBattle();
            for (const Word& word : words) {
                if (word.step != step - delay) continue;
                engine::ByteWriter blob;
                Ostravins::SyncBlob::Add(blob, word.lock);
                bsm.OnResponseBattleSync(blob.bytes, word.told);
            }
            if (step >= settling)
                apart += engine::Distance(mob->Position(), ways[static_cast<std::size_t>(step - delay)]);
        }
        return apart / (length - settling);
    }

    std::uint32_t kind = Wolf;
    std::uint32_t hated = 0;  // by a mob that looks at that, as the device thinks that is looked at
    std::uint32_t othersLevel = 1;

private:
    static constexpr int length = 900;
    struct Word {
        int step;
        RoomFrame told;
        Ostravins::ZakoTargetLockSocketType lock{};
    };
    void Begin(BenchPlayer* viewer, engine::Vec3 firstPlace, engine::Vec3 birth) {
        bsm.PlayerManager()->SetControlPlayer(viewer);
        first->SetPosition(firstPlace), other->SetPosition({40, 0, 0});
        mob = Spawn(5, kind, birth);
        if (hated != 0) mob->HateController().SetHate(ActorType::Player, hated, 100000);
        (void)Sent(ActionType::None);
    }

    BenchPlayer *first = Join(7), *other = Join(8);
    Enemy* mob = nullptr;
    std::vector<Word> words;
    std::vector<engine::Vec3> ways;
};

TEST_F(SharedMobTest, HuntsAlikeForWhoHasOnlyJustCome) {
    constexpr engine::Vec3 prey{12, 0, 0};
    Lead(prey);
    EXPECT_LT(Follow(prey, {30, 0, 0}, 0), 1);
}

TEST_F(SharedMobTest, StrikesWhomTheDeviceSaysThatLeadsIt) {
    constexpr engine::Vec3 prey{6, 0, 0};
    Join(9, {-6, 0, 0});
    kind = Slime;
    hated = 7;
    Lead(prey);
    hated = 9;
    EXPECT_LT(Follow(prey, {}, 0), 1);
}

TEST_F(SharedMobTest, StrikesABeginnerBeforeTheEyesOfOneWhomItFears) {
    constexpr engine::Vec3 prey{12, 0, 0};
    Lead(prey);
    othersLevel = 20;
    EXPECT_LT(Follow(prey, {}, 0), 1);
}

TEST_F(SharedMobTest, WandersAlikeThroughTheOpenWorld) {
    BattleDataContainer::battleType = Ostravins::BattleType::World;
    constexpr engine::Vec3 far{35, 0, 0};
    Lead(far);
    EXPECT_LT(Follow(far, {}, 200), 1);
}

TEST_F(EnemyMindTest, DamageAndItsKindRaiseHate) {
    BenchPlayer* player = Join(7);
    Enemy* boss = Spawn(1, KingSlime);
    auto& hate = boss->HateController();
    const std::int32_t amount =
        boss->HateStatus().hateAttribute.GetFluction(Ostravins::HateFluctuation::IncreaseByAttackedDamagePoints);
    ASSERT_GT(amount, 0);
    DamageCommand hit{};
    hit.Damage = 250;
    for (const std::int32_t former : {100, 0}) {
        hate.Clear();
        if (former) hate.SetHate(ActorType::Player, 7, former);
        boss->CalcHateByAttackFromTarget(*player, ActorType::Player, 7, hit, 0);
        HateParameter found;
        ASSERT_TRUE(hate.TryGetParameter(found, ActorType::Player, 7));
        EXPECT_EQ(found.Value, former + 25 * amount);
    }
    HateParameter before, after;
    hate.TryGetParameter(before, ActorType::Player, 7);
    boss->CalcHateByDebuffFromTarget(player, ActorType::Player, 7, {});
    hate.TryGetParameter(after, ActorType::Player, 7);
    EXPECT_GT(after.Value, before.Value);
    boss->CalcHateByStAilmentFromTarget(player, ActorType::Player, 7, {});
    hate.TryGetParameter(before, ActorType::Player, 7);
    EXPECT_GT(before.Value, after.Value);
    boss->CalcHateByInitialHate(*player, ActorType::Building, 3, 50);
    EXPECT_EQ(EnemyMisc::GetHatePlayer(bsm, *boss, true), player);
    player->isFallen = true;
    boss->CalcHateByAttackToTarget(*player, ActorType::Player, 7, hit);
    HateParameter found;
    hate.TryGetParameter(found, ActorType::Player, 7);
    EXPECT_EQ(found.Value, 0);
}

TEST_F(EnemyMindTest, TheFallenAreNobodysTarget) {
    BenchPlayer *first = Join(7), *standing = Join(8), *last = Join(9);
    Enemy* boss = Spawn(1, KingSlime);
    StepBattle(2);
    for (const auto& [player, hate] : {std::pair(7, 900), std::pair(8, 100), std::pair(9, 500)})
        boss->HateController().SetHate(ActorType::Player, static_cast<std::uint32_t>(player), hate);
    EXPECT_EQ(EnemyMisc::GetStandardHateActor(bsm, *boss, boss->AreaId(), 0, 100), first) << "the most hated one";
    first->isFallen = last->isFallen = true;
    EXPECT_EQ(EnemyMisc::GetStandardHateActor(bsm, *boss, boss->AreaId(), 0, 100), standing);
    for (int draw = 0; draw < 20; ++draw) EXPECT_EQ(EnemyMisc::GetRandomPlayer(bsm, true), standing);
}

TEST_F(EnemyMindTest, AChallengeAngersOneEnemyOrAll) {
    Join(7, {90, 0, 0});
    Enemy *one = Spawn(1), *other = Spawn(2);
    StepBattle(2);
    const auto challenge = [&](ActorType type, std::uint32_t id) {
        for (Enemy* enemy : {one, other}) enemy->HateController().Clear();
        ActionCommandData action;
        action.ActionType = ActionType::RiseHate;
        action.CommandOwenerId = 7;
        action.Begin(&ActionCommandData::HateCommand) = {1, id, type};
        bsm.BattleLogic()->OnRiseAction(action);
        return std::pair(one->HateController().HateParameterCount(), other->HateController().HateParameterCount());
    };
    EXPECT_THAT(challenge(ActorType::Enemy, 2), testing::Pair(0, 1));
    EXPECT_THAT(challenge(ActorType::Player, 7), testing::Pair(1, 1));
}

TEST_F(EnemyMindTest, WhereSomethingStandsItTakesThePlaceBeside) {
    auto* rock = engine::SceneObject::Make("rock");
    rock->SetLayer(OstravinsBattleUtil::LayerMapObstacle);
    rock->Add<engine::SphereCollider>()->radius = 1;
    rock->SetPosition({5, 0.5f, 5});
    StepBattle();
    const Enemy* mob = Spawn(1, Slime, {5, 0, 5});
    EXPECT_GT(engine::Distance(mob->Position(), {5, 0, 5}), 1);
    EXPECT_LT(engine::Distance(mob->Position(), {5, 0, 5}), 6);
    EXPECT_EQ(mob->RespawnPosition(), mob->Position());
}

TEST_F(EnemyMindTest, InItsRageItWalksFaster) {
    Enemy* boss = Spawn(1, KingSlime);
    StepBattle(2);
    const engine::Vec3 goal{0, 0, 30};
    const auto speed = [&](float ratio) {
        boss->SetModeRatio(ratio);
        EXPECT_TRUE(boss->TryStartMovePath({boss->Position(), goal}, 1, boss->MoveSpeedBySec(), 60));
        boss->TryUpdateMovePath(goal, boss->MoveSpeedBySec(), 1);
        return engine::Length(boss->MoveVector());
    };
    EXPECT_NEAR(speed(1.5f), speed(1) * 1.5f, 0.01f);
    const float usual = speed(1);
    BuffController_BuffData mud;
    mud.TargetType = Ostravins::Master::StatusEffectType::MoveSpeed;
    mud.Percent = -50;
    mud.EndFrame = 0xFFFFFFFF;
    auto& buffs = boss->ParamContainer()->StatusEffectContainer();
    buffs.GetBuffController(StatusEffectContainer::BuffCategory::Skill).Apply(mud);
    StepBattle();
    EXPECT_NEAR(speed(1), usual / 2, 0.01f) << "and slower in mud";
    buffs.GetBuffController(StatusEffectContainer::BuffCategory::Skill).Clear(mud.TargetType);
    StepBattle();
    EXPECT_NEAR(speed(1), usual, 0.01f) << "until it is out of it";
}

TEST_F(EnemyMindTest, ItTellsWhomItHuntsAndWhere) {
    Join(7, {3, 0, 5});
    Enemy* mob = Spawn(1, Slime, {3, 0, 9});
    mob->SetIsEnableAI(false);
    StepBattle(2);
    (void)Sent(ActionType::None);
    for (int i = 0; i < 2; ++i) mob->SetTargetActor(7, ActorType::Player, false);
    const auto told = Sent(ActionType::ZakoTargetLock);
    ASSERT_EQ(told.size(), 1u) << "once";
    EXPECT_EQ(told[0].ZakoTargetLock.ActorId, 1u);
    EXPECT_EQ(told[0].ZakoTargetLock.TargetActorId, 7u);
    EXPECT_EQ(told[0].ZakoTargetLock.TargetActorType, ActorType::Player);
    EXPECT_EQ(
        std::pair(int{told[0].ZakoTargetLock.position.x}, int{told[0].ZakoTargetLock.position.z}), std::pair(3, 9));
}

TEST_F(EnemyMindTest, ItTurnsToWhoeverStandsAside) {
    Enemy* boss = Spawn(1, KingSlime);
    StepBattle(2);
    const auto turned = [&](engine::Vec3 target) {
        boss->Object()->SetRotation(engine::NoRotation);
        const bool hasTurned = boss->TurnToTarget(target, 30, 45);
        const long angle = std::lround(std::remainder(boss->RotationEuler().y, 360));
        EXPECT_EQ(hasTurned, angle != 0);
        return angle;
    };
    EXPECT_EQ(turned({0, 0, 5}), 0);
    EXPECT_EQ(turned({2, 0, 5}), 0) << "it sees him";
    EXPECT_EQ(turned({5, 3, 5}), 45);
    EXPECT_EQ(turned({-5, 0, 5}), -45);
    EXPECT_EQ(turned(boss->Position()), 0);
}

TEST_F(EnemyMindTest, WhoDrawsAllBlowsKeepsThem) {
    const BenchPlayer* tank = Join(7);
    Join(8);
    Enemy* boss = Spawn(1, KingSlime);
    StepBattle(2);
    BuffController_BuffData draws;
    draws.TargetType = Ostravins::Master::StatusEffectType::FixedAttackTarget;
    draws.Value = 1;
    draws.EndFrame = 0xFFFFFFFF;
    const auto aimsAt = [&](std::uint32_t id) {
        boss->SetTargetActor(id, ActorType::Player, false);
        return boss->TargetActorId();
    };
    EXPECT_EQ(aimsAt(7), 7u);
    EXPECT_EQ(aimsAt(8), 8u);
    tank->ParamContainer()
        ->StatusEffectContainer()
        .GetBuffController(StatusEffectContainer::BuffCategory::Skill)
        .Apply(draws);
    EXPECT_EQ(aimsAt(7), 7u);
    EXPECT_EQ(aimsAt(8), 7u);
    EXPECT_EQ(aimsAt(0), 7u);
}

TEST_F(EnemyMindTest, ABossTurnsToWhomItStrikes) {
    constexpr std::int32_t gulp = 5;
    const BenchPlayer* player = Join(7, {2, 0, 0});
    Enemy* boss = Spawn(1, KingSlime);
    StepBattle(2);
    boss->SetTargetActorUwagaki(7, ActorType::Player, 0);
    boss->SetActionId(gulp);
    boss->SetCurrentMeleeRange(gulp);
    boss->SetNextState(State::Attack, true);
    EXPECT_TRUE(StepUntil(
        [&] {
            const engine::Vec3 way = engine::Normalize(player->Position() - boss->Position());
            return engine::Dot(boss->Object()->Forward(), way) > 0.9f;
        },
        60));
}

TEST_F(EnemyMindTest, ABossAsksForItsNextActionOnceItHadOne) {
    Enemy* boss = Spawn(1, KingSlime, {1, 0, 2});
    StepBattle(2);
    boss->OnFinishedAction();
    EXPECT_TRUE(Sent(ActionType::BossAIDecide).empty());
    const engine::Vec3 way[] = {{1, 0, 2}, {5, 0, 2}};
    ActionCommandData move = Decision(BehaviorActionType::Move, 7);
    const std::int32_t path = move.BossAICommand.PathId = bsm.PathFinderManager()->AddPath(way);
    boss->ReceiveAIRoutine(move);
    EXPECT_EQ(bsm.PathFinderManager()->GetPath(path), nullptr);
    EXPECT_TRUE(StepUntil([&] { return boss->CurrentMainState() == State::Move; }));
    EXPECT_TRUE(StepUntil([&] { return boss->Position().x > 4.5f; }, 2000));
    EXPECT_TRUE(StepUntil([&] { return boss->CurrentMainState() == State::Idle; }));
    auto asked = Sent(ActionType::BossAIDecide);
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_EQ(asked[0].BossAICommand.ActionNumber, 7);
    boss->ReceiveAIRoutine(Decision(BehaviorActionType::Cancel, 8));
    EXPECT_EQ(Sent(ActionType::BossAIDecide).size(), 1u);
}

TEST_F(EnemyMindTest, OfAWorldTheNearestEnemiesAreAskedFor) {
    BattleDataContainer::BattleSyncSettings = {
        .EnemySyncNum = 2, .WorldEnemySyncDistanceIn = 0, .WorldEnemySyncDistanceOut = 30, .WorldEnemyDesyncDistance = 50};
    auto& enemies = Enemies();
    enemies.SetWorldSyncInfo();
    const engine::Vec3 places[] = {{10, 0, 0}, {0, 0, 10}, {5, 0, 0}, {30, 0, 0}};
    for (std::uint32_t id = 1; id <= 4; ++id) enemies.AddEnemyData(id, Slime, 1, 1, places[id - 1], false, 0);
    const auto asked = [&] {
        enemies.SetSyncEnemies(2, {0, 0, 0});
        std::vector<std::uint32_t> ids;
        for (const auto& request : Sent(ActionType::WorldSyncActor))
            ids.push_back(request.WorldSyncActorCommand.ActorId);
        return ids;
    };
    EXPECT_THAT(asked(), ElementsAre(3, 2));
    EXPECT_THAT(asked(), ElementsAre());
    bsm.SetGameRealTime(bsm.GameRealTime() + 11);
    EXPECT_THAT(asked(), ElementsAre(3, 2)) << "no answer has come";

    // One dies, and another takes its place in the table before anybody looks.
    enemies.OnSyncDeadEnemy(2, nullptr);
    enemies.AddEnemyData(99, Slime, 1, 1, {0, 0, 20}, false, 0);
    EXPECT_EQ(enemies.FindEnemyData(99), 1);
    EXPECT_THAT(asked(), ElementsAre(1));
    EXPECT_EQ(enemies.FindEnemyData(99), 1);
    EXPECT_EQ(enemies.GetWorldEnemyDataNum(), 4);

    // The answer finds the battle full.
    for (std::uint32_t id = 11; id <= 14; ++id) Spawn(id);
    Ostravins::WorldSyncEnemySocketType told;
    told.ActorId = OstravinsSharedUtil::ConvertActorIdToWithType(1, ActorType::Enemy);
    told.IsActive = true;
    told.CurrentHp = 40;
    enemies.OnWorldSync(told);
    EXPECT_THAT(asked(), ElementsAre(1));
}

TEST_F(EnemyMindTest, WhomThePlayerLeavesBehindGoes) {
    BattleDataContainer::BattleSyncSettings = {
        .EnemySyncNum = 2, .WorldEnemySyncDistanceIn = 0, .WorldEnemySyncDistanceOut = 30, .WorldEnemyDesyncDistance = 50};
    Join(7);
    Enemies().SetWorldSyncInfo();
    Enemies().AddEnemyData(1, Slime, 1, 1, {9, 0, 0}, false, 0);
    Enemies().SetSyncEnemies(2, {0, 0, 0});
    Ostravins::WorldSyncEnemySocketType told;
    told.ActorId = OstravinsSharedUtil::ConvertActorIdToWithType(1, ActorType::Enemy);
    told.IsActive = true;
    told.CurrentHp = 40;
    told.Position = {9, 0};
    Enemies().OnWorldSync(told);
    StepBattle(2);
    const auto isThereFrom = [&](float distance) {
        Enemies().SetSyncEnemies(2, {9 + distance, 0, 0});
        StepBattle(2);
        return std::pair(Enemies().GetActor(1) != nullptr, Enemies().FindEnemyData(1) != -1);
    };
    EXPECT_EQ(isThereFrom(45), std::pair(true, true)) << "out of reach, but still to be seen";
    EXPECT_EQ(isThereFrom(55), std::pair(false, false));
}

TEST_F(EnemyMindTest, AnEnemyOfAWorldIsAsTheRoomKnowsIt) {
    constexpr std::uint32_t poison = 1;
    Join(7);
    Enemies().AddEnemyData(1, Slime, 1, 1, {9, 0, 0}, false, 0);
    Ostravins::WorldSyncEnemySocketType told;
    told.ActorId = OstravinsSharedUtil::ConvertActorIdToWithType(1, ActorType::Enemy);
    told.IsActive = true;
    told.CurrentHp = 40;
    told.Position = {3, 4};
    told.StAilmentIds = {poison};
    told.PoisonValue = 6;
    told.BuffChecks = {0, 1}, told.BuffStatus = {0, 1};  // the ninth kind
    Enemies().OnWorldSync(told);
    StepBattle();
    const Enemy* mob = Enemies().GetActor(1);
    ASSERT_TRUE(mob);
    EXPECT_EQ(mob->ActorParameter()->Hp, 40);
    EXPECT_LT(engine::Distance(mob->Position(), {3, 0, 4}), 1.5f);
    EXPECT_TRUE(mob->StAilmentController()->Poison().IsActive);
    EXPECT_EQ(mob->StAilmentController()->Poison().Value, 6);
    EXPECT_TRUE(mob->ParamContainer()
                    ->StatusEffectContainer()
                    .GetBuffController(StatusEffectContainer::BuffCategory::Skill)
                    .IsActiveCheck(8));
    told.CurrentHp = 25, told.StAilmentIds = {0};
    Enemies().OnWorldSync(told);
    EXPECT_EQ(mob->ActorParameter()->Hp, 25);
    EXPECT_FALSE(mob->StAilmentController()->Poison().IsActive);
    told.IsActive = false;
    Enemies().OnWorldSync(told);
    StepBattle();
    EXPECT_EQ(Enemies().GetActor(1), nullptr);
    EXPECT_EQ(Enemies().FindEnemyData(1), -1);

    // Bosses come whole, but not to who comes late.
    Enemies().AddEnemyData(2, KingSlime, 1, 3, {9, 0, 0}, true, 0);
    told.ActorId = OstravinsSharedUtil::ConvertActorIdToWithType(2, ActorType::Enemy);
    told.IsActive = true;
    told.CurrentHp = 77;
    Enemies().OnWorldSync(told);
    StepBattle();
    const Enemy* boss = Enemies().GetActor(2);
    ASSERT_TRUE(boss);
    EXPECT_TRUE(boss->IsBoss());
    EXPECT_EQ(boss->AreaId(), 3);
    EXPECT_EQ(boss->ActorParameter()->Hp, 77);
    EXPECT_NEAR(boss->Position().y, 0.1f, 0.05f);
}

TEST_F(EnemyMindTest, ItNoticesSlowlyAndForgetsSlowly) {
    EnemyDetector detector(*Spawn(1));
    EnemyDetector::DetectCaps caps;
    caps.Ranges = {2, 5, 10};
    caps.Increases = {500, 200, 100};
    caps.IncreaseOutRange = -500;
    detector.SetCaps(caps, 0);
    const auto looks = [&](float distance, int times) {
        int steps = 0;
        for (const bool former = detector.UpdateTargetDetection(ActorType::Player, 7, {0, 0, distance}); steps < times;
             ++steps)
            if (detector.UpdateTargetDetection(ActorType::Player, 7, {0, 0, distance}) != former) break;
        return steps;
    };
    EXPECT_EQ(looks(2, 9), 1) << "at 1000 not yet";
    EXPECT_EQ(looks(20, 9), 1) << "at 500 still";
    EXPECT_FALSE(detector.UpdateTargetDetection(ActorType::Bullet, 7, {0, 0, 0}));
}

}  // namespace
