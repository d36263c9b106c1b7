/*
 * Checks the life of an enemy from spawn to removal, and the rules that its states, body,
 * parameters and place in the manager follow on the way. Most tests spawn one enemy, feed it what
 * the room or an attacker would send, step the battle and read the main state. Dying and leaving
 * are separate: a mob without Hp ends in DeadWait and keeps its place until a destroy command
 * arrives. Tests that loop over several kinds reuse actor id 1, so each pass has to remove its
 * enemy and step before the next one spawns.
 */
#include <gmock/gmock.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/ActorParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/HateController.h"
#include "battle/players/ShadowController.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/world/HitEvent.h"
#include "battle/world/MapManager.h"
#include "engine/Animation.h"
#include "engine/Camera.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableDefines.h"
#include "tests/support/EnemyBench.h"

using Ostravins::ActorType;
using State = Enemy::State;
using testing::ElementsAre;

namespace {

// Damage and remaining Hp are independent fields, so the caller keeps them consistent, as in 20
// off 50 leaving 30. An attacker id of 0 stands for a hit that names nobody.
DamageCommand Hit(std::int32_t damage, std::int32_t remainHp, std::uint32_t attackerId = 0) {
    DamageCommand hit;
    hit.Damage = damage;
    hit.RemainHp = remainHp;
    hit.OffenseActorId = attackerId;
    return hit;
}

class EnemyTest : public EnemyBench {
protected:
    /// A mob that decides nothing for itself.
    Enemy* SpawnCalm() {
        Enemy* mob = Spawn(1);
        // Switched off before the first step, so that no decision can slip in while the mob
        // settles.
        mob->SetIsEnableAI(false);
        StepBattle(2);
        return mob;
    }
};

TEST_F(EnemyTest, AMobDiesOfItsWoundsAndGoesWhenTheRoomSaysSo) {
    Enemy* mob = Spawn(1, Slime, {5, 0, 0}, 50);
    EXPECT_EQ(mob->DevelopName(), "Slime");
    EXPECT_EQ(mob->ActorParameter()->Hp, 50);
    EXPECT_FLOAT_EQ(mob->InfoRoot()->LocalPosition().y, 1.2f);
    StepBattle(2);
    EXPECT_EQ(Enemies().GetActor(1), mob);
    EXPECT_EQ(mob->CurrentMainState(), State::Idle);

    mob->ReceivedDamage(Hit(20, 30));
    EXPECT_EQ(mob->ActorParameter()->Hp, 30);
    EXPECT_FALSE(mob->IsDead());
    mob->ReceivedDamage(Hit(30, 0));
    EXPECT_TRUE(mob->IsDead());
    // Hp 0 makes the mob dead at once, but the DeadWait state is reached only after some steps.
    EXPECT_TRUE(StepUntil([&] { return mob->CurrentMainState() == State::DeadWait; }));
    StepBattle(100);
    EXPECT_EQ(Enemies().GetActor(1), mob) << "it lies there until the room has counted it";

    mob->ReceiveDestroyCommand(0);
    // The command is given twice on purpose: a repeated one must not take the mob off the count a
    // second time.
    mob->ReceiveDestroyCommand(0);
    StepBattle(2);
    EXPECT_EQ(Enemies().GetActor(1), nullptr);
    EXPECT_EQ(Enemies().CurrentEnemyCount(), 0u);
    // The pointer still serves after the removal, because the object is switched off and kept for
    // a later spawn.
    EXPECT_FALSE(mob->Object()->IsActive());
}

TEST_F(EnemyTest, ItsBodyIsThatOfItsKind) {
    // Sizes in the row are hundredths and the move speed is in thousandths: ShadowSize 90 becomes
    // 0.9, Height 200 becomes 2 and MoveSpeed 2500 becomes 2.5.
    SetSheet<Ostravins::Master::EnemyList>(Ostravins::TableDefines::EnemyListDataNameCrc32, R"([
        {"ID": 100010001, "Origin": 7, "SizeRank": 3, "ModelSizeXRate": 150, "ModelSizeYRate": 120, "ModelSizeZRate": 80,
         "ModelName": "enemy_100010001", "ShadowSize": 90, "ShadowZOffset": -20, "Radius": 60, "DefenseHitSize": 70,
         "Height": 200, "Weight": 50, "BlowWeight": 40, "Species": 5, "TimeLineGroupId": 100010001, "MoveSpeed": 2500,
         "MoveMotionSpeedRatio": 130, "HateAttributeId": 1}])");
    for (const bool isBoss : {false, true}) {
        SCOPED_TRACE(isBoss);
        Enemy& it = *Enemies().SpawnEnemy(bsm, 1, Slime, 2, {3, 0, 4}, 0, 1, isBoss, true, 1, nullptr, 0, 0, false);
        StepBattle();
        const auto& body = *it.GetMoveCollider();
        // A mob's is high and slim.
        EXPECT_FLOAT_EQ(body.height, isBoss ? 2 : 5);
        // The row's Height 200 and Radius 60 shape the collider of a boss only, as 2 and 0.6; a
        // mob gets 5 and 0.3 from the same row.
        EXPECT_FLOAT_EQ(body.radius, isBoss ? 0.6f : 0.3f);
        // Half the height as centre puts the foot of the collider on the ground, whichever height
        // was chosen.
        EXPECT_EQ(body.center, engine::Vec3(0, body.height / 2, 0));
        EXPECT_FLOAT_EQ(it.MoveHitSize(), body.radius);
        EXPECT_FLOAT_EQ(it.DefenseHitSize(), 0.7f);
        EXPECT_EQ(it.Object()->Get<engine::Body>()->mass, 50);
        EXPECT_EQ(it.BlowWeight(), 40);
        EXPECT_EQ(it.Object()->Layer(), isBoss ? 23 : 11);
        EXPECT_EQ(it.IsIgnorePull(), isBoss);
        EXPECT_EQ(std::pair(it.OriginId(), int{it.SizeRank()}), std::pair(7u, 3));
        EXPECT_FLOAT_EQ(it.MoveSpeedBySec(), 2.5f);
        EXPECT_FLOAT_EQ(it.MoveSpeedRatio(), 1.3f);
        // Equal for mob and boss, so this follows the row's Height and not the collider, which is
        // 5 high for a mob. The body centre below sits at half of it.
        EXPECT_FLOAT_EQ(it.InfoRoot()->LocalPosition().y, 2);
        EXPECT_FLOAT_EQ(it.BodyCenter()->LocalPosition().y, 1);
        const auto* model = it.GetAnimationController()->GetAnimator()->Object();
        EXPECT_EQ(model->WorldScale(), engine::Vec3(1.5f, 1.2f, 0.8f));
        const auto* shadow = it.ShadowController()->Object()->Find("shadowSprite");
        EXPECT_FLOAT_EQ(shadow->LocalScale().x, 0.9f);
        EXPECT_FLOAT_EQ(shadow->LocalPosition().z, -0.2f);
        EXPECT_LT(engine::Distance(it.Position(), {3, 0, 4}), 0.01f);
        EXPECT_LT(engine::Distance(it.Forward(), {0, 0, -1}), 0.01f) << "it looks at who comes";
        EXPECT_EQ(it.ActorParameter()->SpeciesType, Ostravins::SpeciesType{5});
        EXPECT_EQ(it.ParamContainer()->DamageCalcLevel(), 2);
        using Hits = Ostravins::ActorParamContainer;
        // The same critical option makes a mob wince and leaves a boss standing, purely through
        // the defense option each was given at spawn.
        EXPECT_EQ(
            Hits::IsCriticalWince(Hits::DamageOption::CriticalWince, it.ParamContainer()->DefenseOption()), !isBoss);
        // Frees id 1 for the boss of the second pass.
        it.ForceExecuteDestroy();
        StepBattle();
    }
}

TEST_F(EnemyTest, ItHasThePassivesOfItsLevel) {
    namespace Master = Ostravins::Master;
    using Ostravins::TableDefines;
    // Each call spawns a new enemy, so the second reading takes in the sheets that are set in
    // between.
    const auto strength = [&] { return Spawn(1)->ActorParameter()->Str; };
    const std::int32_t usual = strength();
    // The 0 in the list has no passive row and adds nothing. Passives 2 and 1 both lead through
    // their upgrade rows to status effect 1, which gives 7 strength, so the total gain is 14.
    SetSheet<Master::EnemyTuningData>(TableDefines::EnemyTuningDataNameCrc32,
                                      R"([{"ID": [100010001, 1], "ZakoAIId": 1, "HavePassives": [0, 2, 1]}])");
    SetSheet<Master::PassiveMasterData>(TableDefines::PassiveDataNameCrc32, R"([{"Id": 1}, {"Id": 2}])");
    SetSheet<Master::PassiveUpgradeData>(
        TableDefines::PassiveUpgradeDataNameCrc32,
        R"([{"Id": [1, 1], "StatusEffectIds": [1]}, {"Id": [2, 1], "StatusEffectIds": [1]}])");
    SetSheet<Master::StatusEffectMaster>(
        TableDefines::StatusEffectDataNameCrc32,
        R"([{"Id": 1, "Types": [)" + std::to_string(int{Master::StatusEffectType::Str}) +
            R"(], "ValueTypes": [1], "Values": [7]}])");
    EXPECT_EQ(strength(), usual + 14);
}

TEST_F(EnemyTest, WhoWasToBeFelledDiesOnceTheBattleIsWon) {
    Join(7, {2, 0, 0});
    for (const std::uint32_t kind : {Slime, KingSlime}) {
        Enemy* it = Spawn(1, kind);
        StepBattle(20);
        // The death is played inside the ClearEvent state, which stays the main state afterwards.
        // It does not pass through the usual removal, so the test takes the enemy away itself.
        it->DeadEvent();
        EXPECT_FALSE(it->IsFinishedClearEvent());
        StepBattle(3);
        EXPECT_TRUE(it->GetAnimationController()->GetAnimator()->IsState("Death"));
        EXPECT_TRUE(StepUntil([&] { return it->IsFinishedClearEvent(); }, 90));
        StepBattle(60);
        EXPECT_EQ(it->CurrentMainState(), State::ClearEvent) << "and does nothing more";
        it->ForceExecuteDestroy();
        StepBattle(2);
    }
}

TEST_F(EnemyTest, AMobThatFallsOffTheMapIsBroughtBack) {
    bsm.SetMapManager(engine::SceneObject::Make("map")->Add<MapManager>());  // all of its points are the origin
    for (const std::uint32_t kind : {Slime, KingSlime}) {
        Enemy* it = Spawn(1, kind, {9, 0, 9});
        it->SetIsEnableAI(false);
        StepBattle(2);
        // Below the ground and about 12.9 from the origin, so a mob found within 2 of it has been
        // carried to a map point.
        it->SetPosition({9, -2, 9});
        StepBattle(2);
        EXPECT_EQ(engine::Length(it->Position()) < 2, kind == Slime) << "a boss may come from below";
        // Only the turn of 90 about the vertical axis may survive, which makes the enemy face
        // along x; the tilts of 30 and 10 have to go.
        it->SetRotationEuler({30, 90, 10});
        StepBattle();
        EXPECT_LT(engine::Distance(it->Forward(), {1, 0, 0}), 0.01f) << "it stands upright";
        it->ForceExecuteDestroy();
        StepBattle(2);
    }
}

TEST_F(EnemyTest, ADyingWolfFliesFromWhoeverHitItLast) {
    TestManager players;
    players.Init({}, "players");
    // The hit names its attacker only by id 7, so the player must be registered as an actor
    // beforehand for the direction of the blow to be found.
    bsm.SetActorSource(ActorType::Player, &players);
    TestActor* player = Make(7);
    player->SetPosition({4, 0, 0});
    players.TimeLineAddActor(player);
    Enemy* wolf = Spawn(1, Wolf, {5, 0, 0}, 50);
    StepBattle(2);
    wolf->ReceivedDamage(Hit(50, 0, 7));
    EXPECT_EQ(wolf->GetNextState(), State::DeathBlow);
    StepBattle(20);
    // The player stands at x 4 and the wolf at x 5, so away from him means a growing x.
    EXPECT_GT(wolf->Position().x, 5.5f);
    EXPECT_TRUE(StepUntil([&] { return wolf->CurrentMainState() == State::DeadWait; }));

    Enemy* unhurt = Spawn(2, Wolf, {5, 0, 0}, 50);
    StepBattle(2);
    // Here the attacker is handed over directly, and no damage has come before.
    unhurt->PlayDestroyBlow(player);  // by one blow
    StepBattle(20);
    EXPECT_GT(unhurt->Position().x, 5.5f);
}

TEST_F(EnemyTest, OfTwoRequestsInAStepTheWeightierHolds) {
    Enemy* mob = Spawn(1);
    StepBattle(2);
    struct Case {
        State first, second;
        bool isForced, isTaken;
    };
    // A heavier request replaces a lighter one, and Blow gives way to Idle only by force.
    // ClearEvent holds even against a forced Destroy, so a won battle is not undone by a late
    // removal.
    for (const Case& c :
         {Case{State::Damaged, State::Blow, false, true},
          {State::Blow, State::Idle, false, false},
          {State::Blow, State::Idle, true, true},
          {State::ClearEvent, State::Destroy, true, false},
          {State::Idle, State::Move, false, true}}) {
        // The forced Reset and the steps after it empty the request slot; a request left from the
        // previous case would otherwise compete with the first one of this case.
        mob->SetNextState(State::Reset, true);
        while (mob->GetNextState()) StepBattle();  // nothing is asked for
        ASSERT_TRUE(mob->SetNextState(c.first, false));
        EXPECT_EQ(mob->SetNextState(c.second, c.isForced), c.isTaken) << static_cast<int>(c.first);
        EXPECT_EQ(mob->GetNextState(), c.isTaken ? c.second : c.first);
    }
}

TEST_F(EnemyTest, LateDamageShowsThatItLives) {
    Enemy* mob = Spawn(1, Slime, {0, 0, 0}, 50);
    StepBattle(2);
    // The second round shows that a mob brought back once can die and be brought back again.
    for (int life = 0; life < 2; ++life) {
        mob->ReceivedDamage(Hit(50, 0));
        ASSERT_TRUE(StepUntil([&] { return mob->CurrentMainState() == State::DeadWait; }));
        StepBattle(60);
        EXPECT_EQ(mob->CurrentMainState(), State::DeadWait);
        // A hit that leaves 30 Hp contradicts the death, and the remaining Hp wins: the mob rises
        // and its AI runs again.
        mob->ReceivedDamage(Hit(20, 30));
        ASSERT_TRUE(StepUntil([&] { return mob->CurrentMainState() == State::Idle; }));
        EXPECT_FALSE(mob->IsDead());
        EXPECT_TRUE(mob->IsEnableAI());
    }
}

TEST_F(EnemyTest, NothingEndsADeath) {
    BenchPlayer* player = Join(7, {3, 0, 0});
    // Lambdas without captures convert to plain function pointers, so the table needs no wrapper
    // type.
    const std::pair<const char*, void (*)(Enemy&)> calls[] = {
        {"a faint of an earlier hit", [](Enemy& enemy) { enemy.Faint(); }},
        {"a decision of the step before", [](Enemy& enemy) { enemy.SetNextAIStateReserv(State::Attack); }},
        {"another area", [](Enemy& enemy) { enemy.ReceiveAreaChange(2, 1); }}};
    for (const auto& [what, call] : calls) {
        Enemy* mob = Spawn(1, Slime, {0, 0, 0}, 50);
        StepBattle(30);
        mob->PlayDestroyBlow(player);
        // Each late call comes at three moments: before the death is taken up by a step, five
        // steps into it, and once the mob lies in DeadWait.
        call(*mob);
        StepBattle(5);
        call(*mob);
        ASSERT_TRUE(StepUntil([&] { return mob->CurrentMainState() == State::DeadWait; })) << what;
        call(*mob);
        StepBattle(10);
        EXPECT_EQ(mob->CurrentMainState(), State::DeadWait) << what;
        // Whatever came in between, the destroy command must still work; it also frees id 1 for
        // the next entry.
        mob->ReceiveDestroyCommand(0);
        EXPECT_TRUE(StepUntil([&] { return !Enemies().GetActor(1); })) << what;
    }
}

TEST_F(EnemyTest, WhatHidesStandsInNoRing) {
    Enemy* mob = SpawnCalm();
    engine::SceneObject::Make("ground")->Add<MapArea>();
    auto* camera = engine::SceneObject::Make("camera")->Add<engine::Camera>();
    camera->Object()->SetPosition({0, 20, -10});
    camera->Object()->LookAt({0, 0, 0});
    // A point to the right of the mob at 1.25 times its hit size, where the ring on the ground is
    // looked for.
    const engine::Vec3 ring = mob->Position() + engine::Right * mob->MoveHitSize() * 1.25f;
    const engine::Vec2 there = (engine::Vec2(camera->WorldToScreen(ring)) - engine::Vec2{180, 320}) * 2.0f;
    for (const bool isHidden : {false, true}) {
        mob->SetHidden(isHidden);
        Draw();
        // While the mob is shown, the ring keeps the darkest value at that spot at 185 or less;
        // once it is hidden, only lighter ground is left.
        EXPECT_EQ(Darkest(there) > 185, isHidden);
    }
}

TEST_F(EnemyTest, TheRoomCanBringAFallenMobBackAndIsAskedUntilItAnswers) {
    BenchPlayer* player = Join(7, {3, 0, 0});
    Enemy* mob = Spawn(1, Slime, {0, 0, 0}, 50);
    StepBattle(2);
    mob->PlayDestroyBlow(player);
    StepBattle(60);
    mob->OnSyncFromRelay(30);
    EXPECT_FALSE(mob->IsDead());
    // Being alive is not enough: the mob has to find its way back to attacking, which needs a
    // running AI.
    EXPECT_TRUE(StepUntil([&] { return mob->CurrentMainState() == State::Attack; }, 1800));

    BattleDataContainer::battleType = Ostravins::BattleType::World;
    mob->PlayDestroyBlow(player);
    // The checks after the switch to World do not abort the test, so the shared battle type is put
    // back to Quest even if one of them fails.
    for (const int steps : {130, 610}) {
        StepBattle(steps);
        EXPECT_EQ(Sent(ActionType::WorldSyncActor).size(), 1u) << steps;
    }
    BattleDataContainer::battleType = Ostravins::BattleType::Quest;
}

TEST_F(EnemyTest, ABossDiesOnlyWhenTheRoomSaysSo) {
    Enemy* boss = Spawn(1, KingSlime, {0, 0, 0}, 5);
    // The 5 Hp given at spawn count for nothing with a boss, which starts at its maximum.
    EXPECT_EQ(boss->ActorParameter()->Hp, boss->ActorParameter()->MaxHp) << "it comes unhurt";
    EXPECT_EQ(boss->Object()->Layer(), 23);
    ASSERT_NE(boss->GetAIData(), nullptr);
    StepBattle(2);
    // A hit that leaves 0 Hp would kill a mob; a boss lives on until the destroy command comes.
    boss->ReceivedDamage(Hit(1000, 0));
    StepBattle(10);
    EXPECT_FALSE(boss->IsDead());
    boss->ReceiveDestroyCommand(0);
    EXPECT_TRUE(boss->IsDead());
    EXPECT_TRUE(StepUntil([&] { return !Enemies().GetActor(1); }));
}

TEST_F(EnemyTest, ANewLifeKeepsNothingOfTheLastOne) {
    Enemy* first = Spawn(1, KingSlime);
    StepBattle(2);
    // These calls leave a mark in each kind of state that a reused enemy could carry over: hate,
    // counters, armor, pull and flight.
    first->HateController().SetHate(ActorType::Player, 9, 100);
    first->SetAbilityMosou(true);
    first->IncrInvincibleCount();
    first->SetSuperArmor(Enemy::SuperArmorType::Musou);
    first->SetPull({1, 0, 0}, 5);
    first->EnableFlying();
    first->ReceiveDestroyCommand(0);
    ASSERT_TRUE(StepUntil([&] { return !Enemies().GetActor(1); }));
    Enemy* second = Spawn(2);
    // Without the same object the checks below would prove nothing, so the test stops here if the
    // place is not reused.
    ASSERT_EQ(second, first) << "the place is used again";
    StepBattle(2);
    EXPECT_EQ(second->CurrentMainState(), State::Idle);
    EXPECT_EQ(second->HateController().HateParameterCount(), 0u);
    EXPECT_FALSE(second->IsDead() || second->IsAbilityMosou() || second->IsInvincible() || second->IsSuperArmor());
    EXPECT_TRUE(second->IsCanTargetLockOn() && second->GetMoveCollider()->IsEnabled());
    // The first life was a boss with AI data of its own; a mob must not inherit it.
    EXPECT_EQ(second->GetAIData(), nullptr);
    HitEventManager_HitEvent hit;
    EXPECT_TRUE(second->CanHit(hit));
}

TEST_F(EnemyTest, PlacesAreCountedAndFailuresGiveThemBack) {
    // An unknown kind yields an inactive enemy and one caught error, not null. Null is kept for a
    // full house, as with id 5 below.
    EXPECT_FALSE(Spawn(9, 123)->IsActive()) << "nobody knows this kind";
    ExpectCaughtErrors(1);
    Spawn(8)->ReceiveDestroyCommand(0);
    StepBattle();
    EXPECT_TRUE(Enemies().GetActiveActors().empty()) << "gone before its first step";
    // There are four places. If the unknown kind or the one destroyed before its first step still
    // held one, the fourth spawn would fail.
    for (std::uint32_t id = 1; id <= 4; ++id) EXPECT_TRUE(Spawn(id)->IsActive());
    EXPECT_EQ(Spawn(5), nullptr);
    StepBattle();
    EXPECT_EQ(Enemies().GetActiveActors().size(), 4u);
}

TEST_F(EnemyTest, AllClientsGiveTheSameSeeds) {
    const auto draws = [&](std::uint32_t first) {
        Enemies().SetRandomSeed(77);
        std::vector<std::uint32_t> all;
        for (std::uint32_t id : {first, first + 1})
            all.push_back(Spawn(id)->ParamContainer()->CalcDamageRandom().Rand());
        return all;
    };
    Ostravins::OstravinsXorShift own(1);
    const std::uint32_t next = own.Rand();
    // The first enemy draws from the shared seed 77 itself, the second from a seed that is the
    // first number of a generator started at 1.
    EXPECT_THAT(
        draws(1), ElementsAre(Ostravins::OstravinsXorShift(77).Rand(), Ostravins::OstravinsXorShift(next).Rand()));
}

TEST_F(EnemyTest, HidingKeepsItFromAllButMagic) {
    constexpr std::uint32_t scratch = 10001, fireball = 3001;
    Enemy* mob = SpawnCalm();
    mob->SetNextState(State::Hidden, true);
    StepBattle(2);
    EXPECT_TRUE(mob->IsHidden());
    EXPECT_FALSE(mob->IsModelVisible() || mob->GetMoveCollider()->IsEnabled());
    HitEventManager_HitEvent hit;
    hit.Level = 1;
    // While hidden the mob lets the scratch pass and is still reached by the fireball, so the
    // attack id decides and not the hidden state alone.
    for (const auto& [attack, reaches] : {std::pair(scratch, false), {fireball, true}}) {
        hit.AttackId = attack;
        EXPECT_EQ(mob->CanHit(hit), reaches) << attack;
    }
    mob->ToIdle();
    StepBattle(2);
    EXPECT_TRUE(mob->IsModelVisible() && mob->GetMoveCollider()->IsEnabled());
}

TEST_F(EnemyTest, AWinceEndsAndSoDoesTheNextOne) {
    Enemy* mob = SpawnCalm();
    for (int i = 0; i < 3; ++i) {
        mob->Wince(false);
        StepBattle(2);
        EXPECT_EQ(mob->CurrentMainState(), State::Damaged);
        // In the second round another wince arrives while the first still runs; it must not leave
        // the mob stuck in Damaged.
        if (i == 1) mob->Wince(false);
        EXPECT_TRUE(StepUntil([&] { return mob->CurrentMainState() == State::Idle; }));
    }
    // From here on both the wince and the knock-back have to be ignored, so the mob stays in Idle.
    mob->SetAbilityMosou(true);
    mob->Wince(false);
    mob->KnockBack({1, 0, 0}, 1, 1, false, false);
    StepBattle(2);
    EXPECT_EQ(mob->CurrentMainState(), State::Idle);
}

TEST_F(EnemyTest, AKnockBackPushesItAwayForHalfASecond) {
    Enemy* mob = SpawnCalm();
    mob->KnockBack({-1, 0, 0}, 1, 3, false, false);
    StepBattle(10);
    // The given direction points along negative x while the mob is pushed the other way, towards
    // positive x.
    EXPECT_GT(mob->MoveVector().x, 0);
    EXPECT_TRUE(StepUntil([&] { return mob->CurrentMainState() == State::Idle && mob->MoveVector().x == 0; }, 60));
    EXPECT_GT(mob->Position().x, 0.1f);
}

TEST_F(EnemyTest, AMobIsPulledWhereABossStands) {
    for (const std::uint32_t kind : {Slime, KingSlime}) {
        Enemy* it = Spawn(1, kind);
        it->SetIsEnableAI(false);
        StepBattle(2);
        it->SetPull({0, 0, 9}, 3);
        StepBattle(60);
        it->FinishPull();
        StepBattle();
        const float pulled = it->Position().z;
        // The mob ends near z 3, while the boss stays within 0.2 of where it stood.
        EXPECT_NEAR(pulled, kind == Slime ? 3 : 0, 0.2f);
        StepBattle(30);
        // Thirty steps after the pull is finished the place must be the same, so no leftover speed
        // carries it on.
        EXPECT_NEAR(it->Position().z, pulled, 0.01f);
        it->ForceExecuteDestroy();
        StepBattle(2);
    }
}

/// Whatever ends its faint, it goes on when the ailment is over.
TEST_F(EnemyTest, AFaintThatIsBrokenOffEndsAllTheSame) {
    Enemy* mob = Spawn(1);
    StepBattle(2);
    auto* faint = mob->StAilmentController()->GetStAilmentData(Ostravins::Master::StAilmentType::Faint);
    // The ailment is switched on and off by hand, so its end falls while the wince and not the
    // faint is the running state.
    faint->IsActive = true;
    mob->Faint();
    StepBattle(30);
    mob->Wince(false);
    StepBattle(2);
    ASSERT_EQ(mob->CurrentMainState(), State::Damaged);
    faint->IsActive = false;
    ASSERT_TRUE(StepUntil([&] { return mob->CurrentMainState() == State::Idle; }));
    mob->SetNextAIStateReserv(State::Move);
    // Reaching Move shows that the mob takes decisions again; a faint still counted as running
    // would keep it in place.
    EXPECT_TRUE(StepUntil([&] { return mob->CurrentMainState() == State::Move; }, 10));
}

}  // namespace
