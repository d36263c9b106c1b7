#include <fmt/format.h>
#include <gmock/gmock.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/actors/TimeLineData.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyTimeLinePlayer.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/world/BulletManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/MapManager.h"
#include "engine/Animation.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableDefines.h"
#include "tests/support/EnemyBench.h"
#include "tests/support/FightDiary.h"
#include "tests/support/Transcript.h"

using Ostravins::ActorType;
using Ostravins::AIShared::BehaviorActionType;
using State = Enemy::State;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// What an enemy does and suffers.
class EnemyActionTest : public EnemyBench {
protected:
    EnemyActionTest() { ShowEffects(); }
    Enemy* SpawnCalm(std::uint32_t kind = Slime) {
        Enemy* enemy = Spawn(1, kind);
        enemy->SetIsEnableAI(false);
        StepBattle(2);
        bsm.EfxPlayerBattle()->Stop();
        StepBattle();
        return enemy;
    }
    std::size_t Shown(const std::string& effect) {
        return static_cast<std::size_t>(std::ranges::count(Effects(), effect));
    }
};

TEST_F(EnemyActionTest, AnAilmentHoldsItUntilItIsOver) {
    using Ailment = Ostravins::Master::StAilmentType;
    Enemy* mob = SpawnCalm();
    struct Case {
        std::uint32_t ailment;
        State state;
        const char* effect;
    };
    for (const Case& c : {Case{Ailment::Paralysis, State::Paralysis, "131 9"}, {Ailment::Faint, State::Faint, "118"}}) {
        auto* ailment = mob->StAilmentController()->GetStAilmentData(c.ailment);
        ailment->IsActive = true;
        command::StAilmentCommand told{};
        told.StAilmentId = c.ailment;
        mob->RiseStAilment(told);
        StepBattle(3);
        EXPECT_EQ(Shown(c.effect), 1u) << testing::PrintToString(Effects());
        // A blow on top of it is felt, and then it stands there as before.
        mob->Wince(false);
        StepBattle(2);
        StepBattle(120);
        EXPECT_EQ(Shown(c.effect), 1u) << testing::PrintToString(Effects());
        mob->SetNextAIStateReserv(State::Move);
        StepBattle(3);
        EXPECT_NE(mob->CurrentMainState(), State::Move) << c.effect;
        mob->SetNextAIStateReserv({});
        ailment->IsActive = false;
        ASSERT_TRUE(StepUntil([&] { return mob->CurrentMainState() == State::Idle; }, 60)) << c.effect;
        StepBattle(3);
        EXPECT_EQ(Shown(c.effect), 0u) << testing::PrintToString(Effects());
    }
}

TEST_F(EnemyActionTest, BlowsOfAllKindsEndAndLeaveNothingBehind) {
    Enemy* mob = SpawnCalm();
    struct Case {
        const char* what;
        void (*strike)(Enemy&);
        State felt;
        bool isSandy;
    };
    for (const Case& c :
         {Case{"wince", [](Enemy& enemy) { enemy.Wince(false); }, State::Damaged, false},
          {"blow",
           [](Enemy& enemy) {
               enemy.Blow({-1, 0, 0}, 300, 3, 0, false);
           },
           State::Blow, true},
          {"knock back",
           [](Enemy& enemy) {
               enemy.KnockBack({-1, 0, 0}, 1, 3, false, false);
           },
           State::Blow, true}}) {
        SCOPED_TRACE(c.what);
        mob->SetPosition({0, 0, 0});
        c.strike(*mob);
        EXPECT_EQ(mob->GetNextState(), c.felt);
        StepBattle(3);
        EXPECT_EQ(Shown("405"), c.isSandy ? 1u : 0u);
        if (c.isSandy) {
            StepBattle(20);
            EXPECT_NE(mob->MoveVector(), engine::Vec3(0, 0, 0));
            StepBattle(12);
            EXPECT_EQ(mob->MoveVector(), engine::Vec3(0, 0, 0)) << "half a second is over";
        }
        StepBattle(240);
        EXPECT_EQ(mob->CurrentMainState(), State::Idle);
        EXPECT_EQ(mob->Position().x > 0.1f, c.isSandy);
        EXPECT_EQ(mob->MoveVector(), engine::Vec3(0, 0, 0));
        EXPECT_THAT(Effects(), IsEmpty());
    }
}

TEST_F(EnemyActionTest, WhatItHasDecidedWaitsUntilABlowIsOver) {
    Enemy* mob = SpawnCalm();
    mob->Blow({-1, 0, 0}, 2, 3, 0, false);
    StepBattle(5);
    const std::vector<engine::Vec3> way{mob->Position(), {0, 0, 9}};
    Ostravins::AIShared::EnemyAIData plan;
    plan.ActionType = Ostravins::AIShared::BehaviorActionType::Move;
    mob->RegisterAICommand(plan, bsm.PathFinderManager()->AddPath(way), false);
    StepBattle(20);
    EXPECT_GT(mob->MoveVector().x, 0) << "it is still in the air";
    EXPECT_TRUE(StepUntil([&] { return mob->MoveVector().z > 0; }, 60));
}

TEST_F(EnemyActionTest, ItsComingIsSeen) {
    struct Case {
        std::uint32_t kind;
        bool isBoss;
        std::uint32_t effect, trigger;
        std::vector<std::string> shown;
    };
    for (const Case& c :
         {Case{Slime, false, 0, 0, {"315"}}, Case{Slime, false, 118, 0, {"118"}}, Case{Slime, false, 118, 7, {"118 7"}},
          Case{KingSlime, true, 118, 0, {}}, Case{LurkingVine, false, 0, 0, {}}}) {
        Enemy* it = Enemies().SpawnEnemy(
            bsm, 1, c.kind, 1, {3, 0, 0}, 0, 1, c.isBoss, true, 1, nullptr, c.effect, c.trigger, false);
        StepBattle();
        EXPECT_EQ(Effects(), c.shown) << c.kind;
        it->ForceExecuteDestroy();
        bsm.EfxPlayerBattle()->Stop();
        StepBattle(2);
    }
}

/// Each motion with the step in which it began; "*" while nothing hits it, "~" while sand flies.
TEST_F(EnemyActionTest, EachBlowIsSeenAsLongAsItLasts) {
    BenchPlayer* player = Join(7, {-1, 0, 0});
    const auto watch = [&](std::uint32_t kind, const std::function<void(Enemy&)>& strike) {
        Enemy* mob = SpawnCalm(kind);
        mob->SetPosition({0, 0, 0});
        strike(*mob);
        std::string story, former;
        for (int step = 0; step < 67; ++step) {
            StepBattle();
            std::string now = "?";
            for (const char* motion : {"Idle", "Run", "Wince", "KnockBack", "Blow", "Faint", "Death"})
                if (mob->GetAnimationController()->GetAnimator()->IsState(motion)) now = motion;
            if (!mob->GetHitCollisionController()->DefenseHitTriggers().front()->IsEnabled()) now += '*';
            if (Shown("405") > 0) now += '~';
            if (now != former) story += fmt::format("{} {}, ", step, now);
            former = now;
        }
        story += fmt::format("{:.1f} m", mob->Position().x);
        mob->ForceExecuteDestroy();
        StepBattle(2);
        return story;
    };
    EXPECT_EQ(watch(Slime, [](Enemy& mob) { mob.Wince(false); }), "0 Wince, 25 Idle, 0.0 m");
    EXPECT_EQ(watch(Slime,
                    [](Enemy& mob) {
                        mob.Blow({-1, 0, 0}, 300, 3, 0, false);
                    }),
              "0 Blow*~, 30 Idle*~, 31 Idle, 4.3 m");
    EXPECT_EQ(watch(Slime,
                    [](Enemy& mob) {
                        mob.KnockBack({-1, 0, 0}, 1, 3, false, false);
                    }),
              "0 Blow*~, 30 Idle*~, 31 Idle, 1.2 m");
    EXPECT_EQ(watch(Slime, [&](Enemy& mob) { mob.PlayDestroyBlow(player); }), "0 Death*~, 56 Death*, 0.0 m");
    EXPECT_EQ(watch(Wolf, [&](Enemy& mob) { mob.PlayDestroyBlow(player); }), "0 Blow*~, 34 Blow*, 12.3 m");
}

TEST_F(EnemyActionTest, WhateverBefallsItIsSeenAndEnds) {
    using Ailment = Ostravins::Master::StAilmentType;
    BenchPlayer* player = Join(7, {-2, 0, 0});
    Transcript course("reactions", "fights");
    std::optional<FightDiary> diary;
    const auto suffer = [&](const char* title, std::uint32_t kind, const std::function<void(Enemy&)>& begin,
                            const std::function<void(Enemy&)>& end = nullptr) {
        Enemy* it = SpawnCalm(kind);
        it->Object()->LookAt({0, 0, 9});
        diary.emplace(bsm);
        begin(*it);
        StepBattle(end ? 120 : 60);
        if (end) end(*it), StepBattle(60);
        course.Write(title, diary->Tell());
        it->ForceExecuteDestroy();
        StepBattle(2);
    };
    const auto ail = [](std::uint32_t ailment, bool isOn) {
        return [=](Enemy& enemy) {
            enemy.StAilmentController()->GetStAilmentData(ailment)->IsActive = isOn;
            command::StAilmentCommand told{};
            told.StAilmentId = ailment;
            if (isOn) enemy.RiseStAilment(told);
        };
    };
    suffer("A wince", Slime, [](Enemy& mob) { mob.Wince(false); });
    suffer("A wince that stuns", Slime, [](Enemy& mob) { mob.Wince(true); });
    suffer("A blow", Slime, [](Enemy& mob) { mob.Blow({-1, 0, 0}, 300, 3, 0, false); });
    suffer("A knock back", Wolf, [](Enemy& mob) { mob.KnockBack({-1, 0, 0}, 1, 3, false, false); });
    suffer("Stars before its eyes", Slime, ail(Ailment::Faint, true), ail(Ailment::Faint, false));
    suffer("Paralysis", Wolf, ail(Ailment::Paralysis, true), ail(Ailment::Paralysis, false));
    suffer(
        "A death that the room takes back", Slime, [&](Enemy& mob) { mob.PlayDestroyBlow(player); },
        [](Enemy& mob) { mob.OnSyncFromRelay(30); });
    suffer(
        "A death", Wolf, [&](Enemy& mob) { mob.PlayDestroyBlow(player); },
        [](Enemy& mob) { mob.ReceiveDestroyCommand(0); });
    suffer(
        "Hiding", Slime, [](Enemy& mob) { mob.SetNextState(State::Hidden, true); }, [](Enemy& mob) { mob.ToIdle(); });
    suffer(
        "A pull", Slime,
        [](Enemy& mob) {
            mob.SetPull({3, 0, 0}, 2);
        },
        [](Enemy& mob) { mob.FinishPull(); });
    suffer("The end of the quest", KingSlime, [](Enemy& boss) { boss.DeadEvent(); });
    EXPECT_EQ(course.Changes(), "");
}

TEST_F(EnemyActionTest, AHitHoldsItsModelForAMoment) {
    Enemy* mob = SpawnCalm();
    const engine::Animator& animation = *mob->GetAnimationController()->GetAnimator();
    const int now = static_cast<int>(Count(bsm.ClientRoomFrame()));
    mob->HitStop(now + 50, now + 15);
    std::string moves;
    for (int i = 0; i < 14; ++i) {
        StepBattle();
        moves += animation.IsEnabled() ? '1' : '0';
    }
    EXPECT_EQ(moves, "11000000011111");
}

/// Single events of a timeline, as an action plays them.
class EnemyEventTest : public EnemyActionTest {
protected:
    EnemyEventTest() {
        bsm.SetBulletManager(engine::MakeOwn<BulletManager>(bsm));
        bsm.BulletManager()->Init(Load(BulletManager::AssetFileInfos()), "bullets");
        player = Join(7, {0, 0, 4});
        enemy = SpawnCalm(StormWyvern);
        enemy->SetTargetActor(7, ActorType::Player, true);
        line.emplace(bsm, *enemy);
    }
    /// They all come at once.
    void Play(const std::string& events) {
        line->Start(
            TimeLineGroup("test", R"({"TimeLines": [{"TimeLineId": 1, "Events": [)" + events + "]}]}").GetTimeLine(1));
        line->UpdateLogic(bsm.ClientRoomFrame());
    }
    /// With that name and values.
    void Event(const std::string& type, const std::string& values = "") {
        Play(R"({"RaiseFrame": 0, "EventType": ")" + type + "\"" + (values.empty() ? "" : ", ") + values + "}");
    }
    engine::Animator& Animation() { return *enemy->GetAnimationController()->GetAnimator(); }

    BenchPlayer* player;
    Enemy* enemy;
    std::optional<EnemyTimeLinePlayer> line;
};

TEST_F(EnemyEventTest, ItMovesAsItsActionSays) {
    enemy->Object()->LookAt({0, 0, -9});
    Event("DirChange", R"("DirChangeType": "ToEnemy", "Angle": 0)");
    EXPECT_GT(enemy->Forward().z, 0.99f);
    Event("DirChange", R"("DirChangeType": "Self", "Angle": 90)");
    EXPECT_GT(enemy->Forward().x, 0.99f);
    Event("DirChange", R"("DirChangeType": "ToEnemy", "Angle": 180)");
    EXPECT_LT(enemy->Forward().z, -0.99f);

    const float full = engine::Length([&] {
        Event("MoveStart", R"("Ratio": 100)");
        return enemy->MoveVector();
    }());
    EXPECT_GT(full, 1);
    Event("MoveStart", R"("Ratio": 50)");
    EXPECT_NEAR(enemy->MoveVector().z, -full / 2, 0.01f);
    Event("MoveFinish");
    EXPECT_EQ(enemy->MoveVector(), engine::Vec3(0, 0, 0));
    Event("CurveMoveStart", R"("ActiveCount": 2, "Key1": {"time": 0, "value": 2}, "Key2": {"time": 60, "value": 2})");
    EXPECT_NEAR(enemy->MoveVector().z, -full * 2, 0.01f);
    Event("CurveMoveFinish");
    EXPECT_EQ(enemy->MoveVector(), engine::Vec3(0, 0, 0));
}

TEST_F(EnemyEventTest, ItsModelShowsWhatHappens) {
    Event("MotionPlay", R"("MotionId": 3)");
    StepBattle(3);
    EXPECT_EQ(Animation().StateHash(), engine::Animator::Hash("Base Layer.Act.Act03"));
    Event("MotionStop", R"("Frame": 4)");
    StepBattle(2);
    EXPECT_FALSE(Animation().IsEnabled());
    StepBattle(3);
    EXPECT_TRUE(Animation().IsEnabled());
    Event("GenericMotionPlay", R"("MotionId": 2)");
    StepBattle(3);
    EXPECT_EQ(Animation().StateHash(), engine::Animator::Hash("Base Layer.Run"));

    Event("EnemyModeChange", R"("ModeId": 1)");
    EXPECT_FLOAT_EQ(enemy->ModeRatio(), 1.3f);
    const auto told = Sent(ActionType::ActorModeChange);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].ActorModeChangeCommand.ModeId, 1);
    EXPECT_EQ(told[0].ActorModeChangeCommand.TargetActorId, 1u);
    Event("GenericMotionPlay", R"("MotionId": 2)");
    StepBattle(3);
    EXPECT_EQ(Animation().StateHash(), engine::Animator::Hash("Base Layer.SpRun")) << "in its rage it runs otherwise";
    Event("EnemyModeChange", R"("ModeId": 0)");
    EXPECT_EQ(enemy->ModeRatio(), 1);

    const auto runs = [&](float slowness) {
        enemy->SetSlowMode(slowness);
        Event("GenericMotionPlay", R"("MotionId": 2)");
        StepBattle(3);
        return Animation().Speed();
    };
    EXPECT_FLOAT_EQ(runs(1) / 2, runs(0.5f));
}

TEST_F(EnemyEventTest, WhatItPlaysIsSeenByWhoIsThere) {
    constexpr std::uint32_t stars = 118;
    for (const std::uint8_t area : {2, 1}) {
        player->SetAreaId(area);
        const bool isThere = area == enemy->AreaId();
        EXPECT_EQ(enemy->GetCoprocessor()->OnEventPlayEffect(stars) != 0, isThere);
        StepBattle(2);
        EXPECT_EQ(Shown("118"), isThere ? 1u : 0u);
    }
}

TEST_F(EnemyEventTest, ItStrikesShootsStrengthensAndHeals) {
    Enemy *friendly = Spawn(2, Slime, {2, 0, 0}, 50), *far = Spawn(3, Slime, {20, 0, 0}, 50);
    for (Enemy* mob : {friendly, far}) mob->SetIsEnableAI(false);
    StepBattle(2);
    (void)Sent(ActionType::None);
    const auto struck = [&] {
        StepBattle(3);
        std::vector<std::uint32_t> whom;
        for (const auto& hit : Sent(ActionType::HitEvent)) whom.push_back(hit.HitCommand.DefenseActorId);
        return whom;
    };
    player->SetPosition({0, 0, 3});
    Event("AttackNoWeapon", R"("DamageParamId": 10012, "CollisionType": "Sphere", "CollisionWidth": 450)");
    EXPECT_THAT(struck(), ElementsAre(7));
    player->SetPosition({0, 0, 9});
    Event("AttackNoWeapon", R"("DamageParamId": 10012, "CollisionType": "Sphere", "CollisionWidth": 450)");
    EXPECT_THAT(struck(), IsEmpty());

    player->SetPosition({0, 0, 30});
    Event(
        "AttackStart", R"("DamageParamId": 10012, "NodeType": "Head", "CollisionWidth": 150, "CollisionHeight": 150)");
    const auto* jaw = enemy->GetHitCollisionController()->AttackHitTriggers()[2].Get();
    ASSERT_TRUE(jaw);
    EXPECT_TRUE(jaw->IsEnabled());
    EXPECT_FLOAT_EQ(jaw->GetDefaultRadius(), 1.5f);
    const std::string bite = R"("DamageParamId": 10012, "NodeType": "Head", "CollisionWidth": 9, "CollisionHeight": 9)";
    Event("AttackFinish", R"("NodeType": "Head")");
    EXPECT_FALSE(jaw->IsEnabled());
    Event("AttackStart", bite);
    enemy->TransitionState(State::WaitAIProcess);
    EXPECT_FALSE(jaw->IsEnabled()) << "it ends with its action";
    Event("AttackStart", bite);
    player->SetPosition(jaw->Position());
    enemy->TransitionState(State::Damaged);
    EXPECT_FALSE(jaw->IsEnabled()) << "a blow that is broken off hurts nobody";
    enemy->SetNextState(State::Idle, true);
    player->SetPosition({0, 0, 9});
    StepBattle(2);
    (void)Sent(ActionType::None);

    const std::string around =
        R"("TargetType": 5, "RangeType": "Circle", "RangeValue": 500, "RangeHeight": 500)";  // enemies, and itself
    Event("BuffRise", R"("BuffId": 2, "ApplyType": 0, )" + around);
    std::set<std::uint32_t> strengthened;
    for (const auto& buff : Sent(ActionType::BuffRequest)) {
        EXPECT_EQ(buff.BuffCommand.BuffMasterId, 2u);
        strengthened.insert(buff.BuffCommand.TargetActorId);
    }
    EXPECT_THAT(strengthened, ElementsAre(1, 2));
    Event("Heal", R"("HealParamId": 1, )" + around);
    auto healed = struck();
    std::ranges::sort(healed);
    EXPECT_THAT(healed, ElementsAre(1, 2));

    Event("BulletFire", R"("BulletId": 501, "MuzzleType": "BodyCenter", "OffsetAngleY": 90)");
    bsm.BulletManager()->PreUpdateLogic();
    ASSERT_EQ(bsm.BulletManager()->GetActiveActors().size(), 1u);
    const Bullet& bullet = *bsm.BulletManager()->GetActiveActors().front();
    EXPECT_EQ(bullet.Position(), enemy->BodyCenter()->Position());
    EXPECT_LT(std::abs(engine::Dot(bullet.Forward(), enemy->Forward())), 0.01f) << "aside";
}

TEST_F(EnemyEventTest, WhatAnActionTakesItGivesBack) {
    const auto state = [&] {
        return std::vector{enemy->IsInvincible(), enemy->IsHidden(), !enemy->IsCanTargetLockOn(),
                           !enemy->GetMoveCollider()->IsEnabled()};
    };
    struct Case {
        const char *takes, *gives;
        std::vector<bool> during;
    };
    bsm.SetMapManager(engine::SceneObject::Make("map")->Add<MapManager>());
    for (const Case& c : {Case{"InvincibleStart", "InvincibleFinish", {true, false, false, false}},
                          {"EnemyToOutSide", "EnemyBackFromOutSide", {false, true, true, true}},
                          {"TeleportReady", "Teleport", {false, false, false, true}}})
        for (const bool isBrokenOff : {false, true}) {
            Event(c.takes);
            EXPECT_EQ(state(), c.during) << c.takes;
            if (isBrokenOff) enemy->TransitionState(State::Damaged);
            else Event(c.gives);
            EXPECT_THAT(state(), testing::Each(false)) << c.takes << isBrokenOff;
            enemy->SetNextState(State::Idle, true);
            StepBattle(2);
        }
}

TEST_F(EnemyEventTest, ItEndsAnActionByItself) {
    Event("ToWaitAIProcess");
    StepBattle();
    EXPECT_EQ(enemy->CurrentMainState(), State::WaitAIProcess);
    EXPECT_TRUE(enemy->GetAIData()->RequestFromAttack);
    Event("NextTimeLine", R"("NextTimeLineId": 1)");
    StepBattle();
    EXPECT_EQ(enemy->CurrentMainState(), State::WaitRelayAIDecide);
    Event("ToIdle");
    StepBattle();
    EXPECT_EQ(enemy->CurrentMainState(), State::Idle);
    Event("AreaChange", R"("NextAreaId": 2, "NextPointId": 3, "isRespawnPosition": true)");
    const auto change = Sent(ActionType::AreaChange);
    ASSERT_EQ(change.size(), 1u);
    EXPECT_EQ(change[0].AreaChangeCommand.ActorId, 1u);
    EXPECT_EQ(change[0].AreaChangeCommand.AreaId, 2);
    EXPECT_EQ(change[0].AreaChangeCommand.PointId, 3);
    EXPECT_TRUE(change[0].AreaChangeCommand.IsRespawnPoint);
    Event("EnemySuicide");
    EXPECT_TRUE(enemy->IsDead());
    EXPECT_EQ(enemy->ActorParameter()->Hp, 0);
}

TEST_F(EnemyEventTest, ItsRageHasAStrengthAndAnEffectOfItsOwn) {
    SetSheet<Ostravins::Master::EnemyModeData>(
        Ostravins::TableDefines::EnemyModeDataNameCrc32,
        R"([{"Id": [1, 1], "GroupId": 1, "ModeId": 1, "MotionSpeedRatio": 150, "ParameterGroupId": 9001}])");
    const auto& strength = enemy->ActorParameter()->Str;
    const std::int32_t calm = strength;
    const std::int64_t hp = enemy->ActorParameter()->Hp;
    const std::string effect =
        R"("ModeId": 1, "IsEffectPlay": true, "EffectEvent": {"EffectId": 118, "IsFollowPosition": true,
                                                              "PlaySpeed": 1, "Scale": [1, 2, 3]})";
    Event("EnemyModeChange", effect + R"(, "FinishedEffectTrigger": 7)");
    StepBattle();
    EXPECT_NE(strength, calm);
    EXPECT_EQ(enemy->ActorParameter()->Hp, hp);
    EXPECT_FLOAT_EQ(enemy->ModeRatio(), 1.5f);
    EXPECT_THAT(Effects(), ElementsAre("118"));
    const engine::Vec3 scale = EffectOf(118)->WorldScale();
    EXPECT_FLOAT_EQ(scale.y / scale.x, 2);
    EXPECT_FLOAT_EQ(scale.z / scale.x, 3);
    Event("EnemyModeChange", R"("ModeId": 0)");
    StepBattle();
    EXPECT_EQ(strength, calm);
    EXPECT_FLOAT_EQ(enemy->ModeRatio(), 1);
    EXPECT_THAT(Effects(), ElementsAre("118 7")) << "it fades";
    bsm.EfxPlayerBattle()->Stop();
    StepBattle();
    Event("EnemyModeChange", effect);
    StepBattle();
    EXPECT_THAT(Effects(), ElementsAre("118"));
    Event("EnemyModeChange", R"("ModeId": 0)");
    StepBattle(2);
    EXPECT_THAT(Effects(), IsEmpty()) << "or ends at once";
}

TEST_F(EnemyEventTest, ItSetsItsSupportersOnSomebody) {
    Enemy* slime = Spawn(2, Slime, {2, 0, 0});
    StepBattle(2);
    Event("SupportersLockTargetToPlayer", R"("OriginId": 100010001, "Time": 3000)");
    EXPECT_TRUE(slime->IsForceTarget());
    EXPECT_FALSE(enemy->IsForceTarget());
}

TEST_F(EnemyEventTest, WhomItMarksCanSeeIt) {
    const std::string mark = R"("LockFlag": true, "EffectId": 118, "EffectTrigger": 3)";
    Event("BossLockTargetToPlayer", mark);
    StepBattle();
    EXPECT_THAT(Effects(), ElementsAre("118 3"));
    Event("BossLockTargetToPlayer", mark);
    StepBattle();
    EXPECT_THAT(Effects(), ElementsAre("118 3")) << "once";
    Event("BossLockTargetToPlayer", R"("EffectTrigger": 7)");
    StepBattle();
    EXPECT_EQ(Shown("118 3"), 0u) << "it fades";
    bsm.EfxPlayerBattle()->Stop();
    Event("BossLockTargetToPlayer", mark);
    enemy->TransitionState(State::Damaged);
    StepBattle(2);
    EXPECT_EQ(Shown("118 3"), 0u) << "an action that is broken off marks nobody";
    player->isFallen = true;
    Event("BossLockTargetToPlayer", mark);
    StepBattle();
    EXPECT_EQ(Shown("118 3"), 0u);
}

TEST_F(EnemyActionTest, PoisonIsSeenWheneverItWorks) {
    Enemy* mob = SpawnCalm();
    bsm.SetBattleLogic(nullptr);  // which would write its numbers on a screen
    Ostravins::Master::StAilmentMasterData row;
    row.Type = Ostravins::Master::StAilmentType::Poison;
    row.Interval = 1, row.Time = 5;  // seconds
    mob->StAilmentController()->Apply(row, *mob->ActorParameter(), bsm.ClientRoomFrame(), 100, 7, 12);
    std::vector<int> steps;
    for (int i = 0; i < 130; ++i) {
        StepBattle();
        if (Shown("98") > 0) steps.push_back(i), bsm.EfxPlayerBattle()->Stop();
    }
    EXPECT_EQ(steps.size(), 2u) << testing::PrintToString(steps);
}

}  // namespace
