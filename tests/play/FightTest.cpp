/*
 * Plays fights in a running battle and checks what the rules, the screen and the sounds make of
 * them. Each test first enters a battle with PlayToBattle, since Battle() and Own() are used right
 * after it, then drives the player by direct calls and lets PlayUntil run the game until a
 * condition holds or a limit is reached. Tests that need a special account alter it through
 * local.Game() and start the game again. Several tests write what a FightDiary tells into a
 * Transcript, whose Changes() must be empty at the end. Actors come and go while time runs, so
 * they are often looked up again by id.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/players/ShadowController.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/GimmickManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/MapManager.h"
#include "battle/world/TreasureBoxObject.h"
#include "battle/world/StatusEffectContainer.h"
#include "engine/Camera.h"
#include "engine/World.h"
#include "framework/Fx.h"
#include "localworld/game/Account.h"
#include "localworld/game/GameServer.h"
#include "localworld/relay/RelayServer.h"
#include "looks/Standing.h"
#include "masterdata/JobRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/TableContainer.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/SyncBlob.h"
#include "tests/support/BattleTest.h"
#include "tests/support/FightDiary.h"
#include "tests/support/RoomWords.h"
#include "tests/support/Surroundings.h"
#include "tests/support/Transcript.h"
#include "tests/support/Witness.h"

namespace {

using FightTest = BattleTest;

// Goes from empty blows to a felled enemy and watches the experience gauge, which has to be 0
// before the kill and strictly between 0 and 1 after it.
TEST_F(FightTest, ThePlayerFellsAnEnemyOfTheRoom) {
    ASSERT_TRUE(PlayToBattle());
    // The wait has to come first: front() on an empty list is undefined, and enemies may appear
    // some time after the battle has begun.
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    const std::uint32_t victim = Battle()->EnemyManager()->GetActiveActors().front()->ActorId();
    const auto* gauge = engine::Driver::Find("BattlePlayerOwnerUI/expSlider", false)->Get<engine::Slider>();
    EXPECT_EQ(gauge->Value(), 0);
    Transcript fight("slime", "fights");
    FightDiary diary(*Battle());
    Own()->SetPosition({5, 0, -14.2f});
    // The comma makes both calls the body of the loop, so the attack is entered again on each of
    // the 150 frames, whatever the player is doing. The aim lies 1.2 in front of him, from -14.2
    // to -13.
    for (int frame = 0; frame < 150; ++frame) Own()->AttackByInput({5, 0, -13}), Step();
    fight.Write("He breaks a barrel as fast as he can", diary.Tell());
    // Strike is called on each check until it returns false, which the test takes for the enemy's
    // fall.
    EXPECT_TRUE(PlayUntil([&] { return !Strike(victim); }, 40));
    EXPECT_TRUE(PlayUntil([&] { return gauge->Value() > 0; }, 3)) << "on the way to the next level";
    EXPECT_LT(gauge->Value(), 1);
    fight.Write("He fells one", diary.Tell());
    EXPECT_EQ(fight.Changes(), "");
}

/// How far it is on the screen's ground to where that enemy is shown.
float ShownDistance(const ::Player& player, const Enemy& enemy) {
    // The offset of the staging is added to the enemy's position alone; the player counts where
    // the rules have him. An enemy 0.2 ahead with an offset of 0.6 the same way gives 0.8.
    return engine::Distance(enemy.Position() + looks::StagingOf(*enemy.Object()).aside, player.Position());
}

// An enemy inside the player is moved aside in its looks alone. The test therefore compares two
// distances: the shown one has to grow while the one in the rules stays small.
TEST_F(FightTest, WhoStandsInThePlayerIsSeenBesideHim) {
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    Enemy& mob = *Battle()->EnemyManager()->GetActiveActors().front();
    const auto rim = [](const ActorBase& actor) { return looks::StagingOf(*actor.Object()).rim.a; };
    EXPECT_EQ(rim(*Own()), 0) << "nobody is near";
    const engine::Vec3 place = Own()->Position();
    for (int frame = 0; frame < 30; ++frame) {
        // The enemy is put back before each step, as its own movement could otherwise carry it out
        // of the player before the looks have reacted.
        mob.SetPosition(place + engine::Vec3{0, 0, 0.2f});
        Step();
    }
    EXPECT_GT(ShownDistance(*Own(), mob), 0.7f);
    // The last Step still lets the enemy move after it was placed 0.2 away, so the bound leaves
    // some room.
    EXPECT_LT(engine::Distance(mob.Position(), place), 0.5f) << "the rules know nothing of it";
    EXPECT_GT(rim(*Own()), 0);
    mob.SetPosition(place + engine::Vec3{0, 0, 9});
    StepSeconds(1);
    // The enemy walks freely during that second, so both distances are measured now instead of
    // expecting 9. That they agree shows that the offset has gone back to almost nothing.
    EXPECT_NEAR(ShownDistance(*Own(), mob), engine::Distance(mob.Position(), Own()->Position()), 0.05f);
}

// Shoots at an enemy from two distances and then at a barrel. The account is prepared first, so
// that the battle begins in the hunter's job with experience in the others.
TEST_F(FightTest, ArrowsHitNearAndFar) {
    constexpr std::uint32_t hunter = 210100;
    // The account has to be there before it is altered, because the result of ById is used without
    // a check. Hence this first run as far as Home.
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    const std::int64_t viewerId = AppDelegator::Instance()->ConfigInstance()->ViewerID();
    Teach(viewerId, hunter, {});
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        // The job under test is left out. If the gauge took its value from any other job, these 20
        // points would show as something other than 0.
        for (auto& job : accounts.ById(viewerId)->jobs)
            if (job.jID != hunter) job.jExp = 20;
    });
    // The change was made in the server's accounts, so the game starts afresh and enters the
    // battle with the altered data.
    Start();
    ASSERT_TRUE(PlayToBattle());
    EXPECT_EQ(engine::Driver::Find("BattlePlayerOwnerUI/expSlider", false)->Get<engine::Slider>()->Value(), 0)
        << "what he has learnt in other jobs doesn't count here";
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    const Enemy& mob = *Battle()->EnemyManager()->GetActiveActors().front();
    Transcript fight("arrows", "fights");
    FightDiary diary(*Battle());
    for (const float distance : {1.5f, 6.0f}) {
        // Taken anew for each distance, so that the hit from 1.5 can't count for the shot from 6.
        const std::int64_t before = mob.ActorParameter()->Hp;
        EXPECT_TRUE(PlayUntil(
            [&] {
                // A new shot begins only when the last one is over. Each one is placed and aimed
                // by where the enemy is now, so an arrow that misses a moving target is followed
                // by a better aimed one until the limit.
                if (Own()->CurState() == ::Player::State::Idle) {
                    Own()->SetPosition(mob.Position() + engine::Vec3{-distance, 0, 0});
                    Own()->AttackByInput(mob.Position());
                }
                return mob.ActorParameter()->Hp < before;
            },
            10))
            << distance;
        // lround rounds halves away from zero, so 1.5 is headed "From 2 metres" and 6.0 "From 6
        // metres". These headings are part of the compared text.
        fight.Write("From " + std::to_string(std::lround(distance)) + " metres", diary.Tell());
    }
    const Gimmick& barrel = *Battle()->GimmickManager()->GetActor(1);
    const std::int64_t whole = barrel.ActorParameter()->Hp;
    EXPECT_TRUE(PlayUntil(
        [&] {
            if (Own()->CurState() == ::Player::State::Idle) {
                Own()->SetPosition(barrel.Position() + engine::Vec3{-4, 0, 0});
                Own()->AttackByInput(barrel.Position());
            }
            return barrel.ActorParameter()->Hp < whole;
        },
        10))
        << "a barrel can be hit as well";
    EXPECT_EQ(fight.Changes(), "");
}

// Wears two different swords, first proves that blows still hurt, then looks at one single swing
// by itself.
TEST_F(FightTest, TwoSwordsHitLikeOne) {
    constexpr std::uint32_t sword = 11010001, flameSword = 11010002;
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        localworld::Account& player = *accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID());
        const auto category = static_cast<std::uint32_t>(Ostravins::RewardCategory::Weapon);
        // Finds the deck of the job the player has now by comparing its jID. The iterator is
        // dereferenced at once, so a deck for that job has to exist.
        auto& worn = *std::ranges::find(player.decks, player.user.jID, &Ostravins::WebApi::Container::Deck::jID);
        // The order matters: the flame sword goes into slot1 and the plain one into slot2, and the
        // effects expected below belong to this arrangement.
        worn.slot1 = player.Give(category, flameSword, 1), worn.slot2 = player.Give(category, sword, 1);
    });
    Start();
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    const Enemy& boss = *Battle()->EnemyManager()->GetActor(Boss());
    const std::int64_t before = boss.ActorParameter()->Hp;
    EXPECT_TRUE(PlayUntil(
        [&] {
            if (Own()->CurState() == ::Player::State::Idle) {
                Own()->SetPosition(boss.Position() + engine::Vec3{-2, 0, 0});
                Own()->AttackByInput(boss.Position());
            }
            return boss.ActorParameter()->Hp < before;
        },
        10));
    Own()->SetPosition({0, 0, 0});
    // The witness may start only after the last blow at the boss has ended, or the rest of that
    // blow would get into the account of the single swing.
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 3));
    Witness witness(*Own());
    Own()->AttackByInput({0, 0, 1});
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(), "Action1, Idle; shines 201 1; sounds 1601010, 2000101") << "flames trail after it";
}

// Hurts a goblin just far enough that it wants to flee, then leaves it alone and checks that it
// gains distance and disappears.
TEST_F(FightTest, ANearlyBeatenGoblinRunsFromThePlayer) {
    constexpr std::uint32_t kind = 100030001;
    ASSERT_TRUE(PlayToBattle());
    const Enemy* goblin = nullptr;
    ASSERT_TRUE(PlayUntil(
        [&] {
            // The loop doesn't stop at the first match, so the last goblin in the list is kept. As
            // long as there is none the pointer stays null, which PlayUntil reads as not yet.
            for (const Enemy* enemy : Battle()->EnemyManager()->GetActiveActors())
                if (enemy->MasterId() == kind) goblin = enemy;
            return goblin;
        },
        20));
    // The id is kept because the goblin will be removed. Asking the manager by id tells whether it
    // is gone without touching the old pointer.
    const std::uint32_t id = goblin->ActorId();
    Transcript fight("goblin", "fights");
    FightDiary diary(*Battle());
    // Less than three fifths of the full Hp, written without a division that would round. With a
    // MaxHp of 100, 60 gives 300 < 300 and isn't enough, while 59 gives 295 < 300 and is.
    const auto isHurt = [&] { return goblin->ActorParameter()->Hp * 5 < goblin->ActorParameter()->MaxHp * 3; };
    // isHurt is asked first, so no further blow falls once the threshold is passed; one more could
    // kill the goblin before it runs.
    ASSERT_TRUE(PlayUntil([&] { return isHurt() || !Strike(id); }, 40));
    ASSERT_TRUE(PlayUntil([&] { return goblin->IsEscape(); }, 3));
    const engine::Vec3 start = goblin->Position();
    StepSeconds(0.5);
    // Both lengths are taken to where the player is now, so the extra 1 has to come from the
    // goblin's own way in that half second.
    EXPECT_GT(engine::Length(goblin->Position() - Own()->Position()), engine::Length(start - Own()->Position()) + 1);
    EXPECT_TRUE(PlayUntil([&] { return !Battle()->EnemyManager()->GetActor(id); }, 5));
    fight.Write("A goblin is struck and runs", diary.Tell());
    EXPECT_EQ(fight.Changes(), "");
}

// Uses the attacking skills of the master data one after another, each until it has hurt or
// removed an enemy it was aimed at.
TEST_F(FightTest, EverySkillThatAttacksHits) {
    ASSERT_TRUE(PlayToBattle());
    const auto& enemies = Battle()->EnemyManager()->GetActiveActors();
    Transcript fight("skills", "fights");
    FightDiary diary(*Battle());
    for (const auto& skill : Battle()->TableContainer()->All<Ostravins::Master::SkillMasterData>()) {
        if (skill.SkillType != Ostravins::Master::SkillTypeEnumerate::Attack) continue;
        // 0 stands for nobody aimed at yet. It is set back for each skill, so an earlier skill's
        // victim can't count for the next one.
        std::uint32_t victim = 0;
        std::int64_t before = 0;
        EXPECT_TRUE(PlayUntil(
            [&] {
                const Enemy* struck = Battle()->EnemyManager()->GetActor(victim);
                // A victim that is gone counts as hit, too. Without the test for 0, the missing
                // actor before the first use would pass for a success. This comes before the check
                // for Idle, so a hit counts while the skill is still running.
                if (victim != 0 && (!struck || struck->ActorParameter()->Hp < before)) return true;
                if (Own()->CurState() != ::Player::State::Idle) return false;
                // Bosses, the dead and enemies of other areas are left out. When a skill ends
                // without a hit, the player is idle again and a target is chosen anew.
                const auto mob = std::ranges::find_if(enemies, [](const Enemy* enemy) {
                    return !enemy->IsBoss() && !enemy->IsDead() && enemy->AreaId() == Own()->AreaId();
                });
                if (mob == enemies.end()) return false;  // the next one is on its way
                victim = (*mob)->ActorId();
                before = (*mob)->ActorParameter()->Hp;
                Own()->SetPosition((*mob)->Position() + engine::Vec3{-2.5f, 0, 0});
                Own()->UseSkill(skill, skill.Id, 1, Ostravins::ActorType::None, 0);
                return false;
            },
            60))
            << skill.Id;
        fight.Write("Skill " + std::to_string(skill.Id), diary.Tell());
    }
    EXPECT_EQ(fight.Changes(), "");
}

// Uses each buff skill without a target and counts the active buffs on the player himself, before
// and after.
TEST_F(FightTest, WhatStrengthensEverybodyNearServesItsUserToo) {
    ASSERT_TRUE(PlayToBattle());
    Transcript fight("buffs", "fights");
    FightDiary diary(*Battle());
    for (const auto& skill : Battle()->TableContainer()->All<Ostravins::Master::SkillMasterData>()) {
        if (skill.SkillType != Ostravins::Master::SkillTypeEnumerate::Buff) continue;
        const auto count = [] {
            return std::ranges::count_if(
                Own()
                    ->ParamContainer()
                    ->StatusEffectContainer()
                    .GetBuffController(StatusEffectContainer::BuffCategory::Skill)
                    .GetBuffDatas(),
                &BuffController::BuffData::IsActive);
        };
        // Buffs of earlier skills may still be active, so the number is compared with the one
        // before this skill and not with 0: after two, a third is needed.
        const auto before = count();
        ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 10));
        Own()->UseSkill(skill, skill.Id, 1, Ostravins::ActorType::None, 0);
        EXPECT_TRUE(PlayUntil([&] { return count() > before; }, 3)) << skill.Id;
        fight.Write("Skill " + std::to_string(skill.Id), diary.Tell());
    }
    EXPECT_EQ(fight.Changes(), "");
}

// Makes the boss wince in the middle of its walk and checks that it doesn't remain idle
// afterwards.
TEST_F(FightTest, ABossStruckOnItsWayGoesOn) {
    constexpr std::uint32_t bossQuest = 10100;
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    ASSERT_TRUE(PlayToBattle(bossQuest));
    // He has to outlive the boss's attention, because the test needs time to see it walk, stop and
    // walk again.
    Own()->IncrInvincibleCount();
    // The change of area is registered as a command for the current game frame, and the steps that
    // follow carry it out. The boss is looked up after them.
    Battle()->ActionHistoryManager()->RegistAreaChangeCommand(
        Ostravins::ActorType::Player, Own()->ActorId(), Battle()->GameFrame(), 2, 1, false);
    StepSeconds(3);
    Enemy* boss = Battle()->EnemyManager()->GetActor(Boss());
    ASSERT_TRUE(boss);
    ASSERT_TRUE(PlayUntil([&] { return boss->CurrentMainState() == Enemy::State::Move; }, 30));
    // Called directly, so the interruption falls surely into the Move state just waited for. The
    // next two waits see it come to rest and then leave Idle by itself.
    boss->Wince(false);
    ASSERT_TRUE(PlayUntil([&] { return boss->CurrentMainState() == Enemy::State::Idle; }, 5));
    EXPECT_TRUE(PlayUntil([&] { return boss->CurrentMainState() != Enemy::State::Idle; }, 5));
}

// Hurts the boss in its area, flees to area 1 and follows its pursuit in three ways: on the
// screen, in the fight's diary and in what the relay hears.
TEST_F(FightTest, ABossFollowsWhoeverFleesFromIt) {
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    const Enemy& boss = *Battle()->EnemyManager()->GetActor(Boss());
    const auto go = [this](std::uint8_t area) {
        Battle()->ActionHistoryManager()->RegistAreaChangeCommand(
            Ostravins::ActorType::Player, Own()->ActorId(), Battle()->GameFrame(), area, 1, false);
        StepSeconds(5);
    };
    Own()->IncrInvincibleCount();
    go(2);
    const std::int64_t unhurt = boss.ActorParameter()->Hp;
    // The comma drops what Strike returns. The wait ends with the first lost Hp, not with the
    // boss's fall, since it has to live to give chase.
    ASSERT_TRUE(PlayUntil([&] { return Strike(boss.ActorId()), boss.ActorParameter()->Hp < unhurt; }, 20));
    Surroundings surroundings;
    // This first account is thrown away; the one written after the flight is the one that goes
    // into the transcript.
    surroundings.Tell();
    go(1);
    Transcript fight("followed", "fights");
    fight.Write("He flees", surroundings.Tell());
    ASSERT_TRUE(PlayUntil([&] { return boss.CurrentMainState() == Enemy::State::AreaExit; }, 30));
    StepSeconds(0.2);
    fight.Write("The king slime leaves its area", surroundings.Tell());
    FightDiary diary(*Battle());
    EXPECT_TRUE(PlayUntil([&] { return boss.AreaId() == 1; }, 30));
    diary.Tell();
    StepSeconds(4);
    fight.Write("The king slime has followed him", diary.Tell());
    fight.Write("It has gone over", surroundings.Tell());
    EXPECT_EQ(fight.Changes(), "");
    // The place after the arrival is the mark for the hunt: the boss has to get more than 2 away
    // from it, and told starts with the same value.
    const engine::Vec3 gate = boss.Position();
    // The room hears how far it has come.
    engine::Vec3 told = gate;
    // Listens to what passes through the relay and keeps the first point of the latest boss path
    // sent by the player's side. Data without a sync blob, other messages and decisions without a
    // path leave told as it is.
    local.Relay().SetEar([&](std::int32_t, bool isHis, std::uint8_t, const Ostravins::Relay::Parameters& data) {
        const auto* blob =
            Ostravins::Relay::Find<std::vector<std::uint8_t>>(data, Ostravins::SocketConstants::EvSyncBlob);
        if (!blob || !isHis) return;
        Ostravins::SyncBlob::ReadAsRoom(*blob, [&]<class Message>(const Message& message) {
            if constexpr (std::same_as<Message, Ostravins::BossActionDecideElementSocketType>)
                if (message.PathNum > 0) told = message.Paths[0];
        });
    });
    EXPECT_TRUE(PlayUntil([&] { return engine::Distance(boss.Position(), gate) > 2; }, 20)) << "it hunts on";
    EXPECT_TRUE(PlayUntil([&] { return told != gate; }, 20));
    // The boss walks on between its message and this check, so the two places may differ by a
    // little, but by less than 3.
    EXPECT_LT(engine::Distance(boss.Position(), told), 3);
    // The callback writes to told, a local variable, and has to be gone before the function ends.
    // The checks since SetEar are all EXPECTs, so a failed one doesn't skip this line.
    local.Relay().SetEar(nullptr);
}

// Fights the boss alone to its end and watches the victory: slowed time, the player's gestures,
// and the camera on him.
TEST_F(FightTest, AQuestIsWonOnceItsBossIsFelled) {
    ASSERT_TRUE(PlayToBattle());
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));
    const std::uint32_t boss = Boss();
    const std::uint8_t area = Battle()->EnemyManager()->GetActor(boss)->AreaId();
    // He can't be hurt while he changes areas and the others are still awake. DecrInvincibleCount
    // below takes this back, so that the boss's attacks count in the recorded fight.
    Own()->IncrInvincibleCount();
    Battle()->ActionHistoryManager()->RegistAreaChangeCommand(
        Ostravins::ActorType::Player, Own()->ActorId(), Battle()->GameFrame(), area, 1, false);
    ASSERT_TRUE(PlayUntil([&] { return Own()->AreaId() == area && Own()->CurState() == ::Player::State::Idle; }, 5));
    // Switches off the AI of the enemies that are active at the moment of the call, except the
    // boss. Those that appear later are still awake, which is why it is called again after the
    // twelve seconds.
    const auto calmOthers = [boss] {
        for (Enemy* enemy : Battle()->EnemyManager()->GetActiveActors())
            if (enemy->ActorId() != boss) enemy->SetIsEnableAI(false);
    };
    calmOthers();
    Own()->DecrInvincibleCount();
    Own()->SetPosition(Battle()->EnemyManager()->GetActor(boss)->Position() - engine::Vec3(6, 0, 0));
    Transcript fight("king_slime", "fights");
    FightDiary diary(*Battle());
    StepSeconds(12);
    fight.Write("The king slime fights", diary.Tell());
    calmOthers();
    ASSERT_TRUE(PlayUntil([&] { return !Strike(boss); }, 40));
    fight.Write("The king slime is felled", diary.Tell());
    // Has to be made before the victory begins, so that the Win gesture is still seen.
    Witness witness(*Own());
    double slowest = 1;
    EXPECT_TRUE(PlayUntil(
        [&] {
            // The slow motion is over again by the time of ClearWait, so the smallest scale is
            // gathered on the way. The two checks afterwards need both: once below 1, and 1 at the
            // end.
            slowest = std::min(slowest, engine::Clock::Get().Scale());
            return Battle()->CurState() == BattleSceneManager::State::ClearWait;
        },
        20));
    EXPECT_LT(slowest, 1) << "so that everybody sees it fall";
    EXPECT_EQ(engine::Clock::Get().Scale(), 1);
    EXPECT_EQ(witness.Tell(), "Win, WinLoop");
    EXPECT_TRUE(OstravinsBattleUtil::CheckInCamera(*engine::Camera::Main(), Own()->Position())) << "he celebrates";
    fight.Write("The quest is won", diary.Tell());
    EXPECT_EQ(fight.Changes(), "");
}

// A broken barrel remains an actor in its place until the room orders its removal. The test breaks
// it, looks at what is left, and then sends that order.
TEST_F(FightTest, ABarrelBreaksAndStays) {
    ASSERT_TRUE(PlayToBattle());
    // Looked up anew at each use, since the barrel is missing at first and is removed at the end;
    // a kept pointer would outlive it.
    const auto barrel = [] { return Battle()->GimmickManager()->GetActor(1); };
    ASSERT_TRUE(PlayUntil([&] { return barrel() && barrel()->IsActive(); }, 20));
    const engine::Vec3 place = barrel()->Position();
    EXPECT_TRUE(barrel()->Object()->GetInChildren<ShadowController>()->Object()->Find("shadowSprite")->IsActive());
    Ostravins::Master::SkillMasterData whirl;
    ASSERT_TRUE(Battle()->TableContainer()->GetSkill(1002, whirl));
    const std::int64_t whole = barrel()->ActorParameter()->Hp;
    Own()->SetPosition(place + engine::Vec3{-1, 0, 0});
    Own()->UseSkill(whirl, whirl.Id, 1, Ostravins::ActorType::None, 0);
    EXPECT_TRUE(PlayUntil([&] { return barrel()->ActorParameter()->Hp < whole; }, 2)) << "a whirl reaches it, too";
    EXPECT_TRUE(PlayUntil(
        [&] {
            // Asked before the next blow, so that nothing more is done to a barrel that is already
            // broken.
            if (barrel()->IsDead()) return true;
            if (Own()->CurState() == ::Player::State::Idle) {
                Own()->SetPosition(place + engine::Vec3{-1, 0, 0});
                Own()->AttackByInput(place);
            }
            return false;
        },
        40));
    StepSeconds(1);
    ASSERT_TRUE(barrel());
    EXPECT_EQ(barrel()->Position(), place);
    for (const auto& trigger : barrel()->HitCollisionController()->DefenseHitTriggers())
        EXPECT_FALSE(trigger->IsEnabled()) << "blows don't hurt it any more";
    const auto* plates = engine::Driver::Find("activeFloatingObjectRoot");
    // Counted while the broken barrel still exists. Its removal has to take away exactly one
    // child, so five would become four.
    const std::size_t before = plates->ChildCount();
    Ostravins::DestroyActorElementSocketType cleared;
    // In the room's messages an id also carries the type of the actor, so the plain 1 used for
    // GetActor has to be converted first.
    cleared.DestroyActorID = OstravinsSharedUtil::ConvertActorIdToWithType(1, Ostravins::ActorType::Gimmick);
    RoomSays(*Battle(), cleared);
    StepSeconds(0.2);
    EXPECT_FALSE(barrel());
    EXPECT_EQ(plates->ChildCount(), before - 1) << "its name goes with it";
}

// Adds up what a chest and a picking point hold, walks to both twice, and compares this with what
// the player was given.
TEST_F(FightTest, WhatLiesInAQuestIsFoundOnce) {
    ASSERT_TRUE(PlayToBattle());
    std::vector<std::string> shown;
    // The names are compared as a list, so the order of the roots counts as well as which of them
    // are active.
    for (const engine::SceneObject* root : engine::World::Get().AllRoots())
        if (root->IsActive() && root->Name().starts_with("Env_ouf")) shown.push_back(root->Name());
    EXPECT_EQ(shown, (std::vector<std::string>{"Env_ouf_5000101", "Env_ouf_5000100"})) << "the places, and where he is";
    const MapArea& area = *Battle()->MapManager()->GetMapArea(Own()->AreaId());
    const TreasureBox& chest = *area.GetTreasureBoxSpawnPoint(1)->TreasureBox();
    PickingPoint& herbs = *area.GetPickingSpawnPoint(1)->PickingPoint();
    ASSERT_TRUE(PlayUntil([&] { return !chest.ItemList().empty(); }, 5));
    std::vector<engine::Vec3> seen;
    for (const engine::SceneObject* root : engine::World::Get().AllRoots())
        for (const TreasureBoxObject* look : root->AllInChildren<TreasureBoxObject>())
            seen.push_back(look->Object()->Position());
    EXPECT_EQ(seen, std::vector{chest.Object()->Position()}) << "the one of this area";
    std::map<std::uint32_t, std::uint32_t> hidden, found;
    // Amounts are added up by item id because the same item may stand in several entries: two
    // entries of 1 make 2.
    for (const auto& item : chest.ItemList()) hidden[item.itemId] += item.itemNum;
    EXPECT_EQ(hidden[20010003], 2u);
    for (const auto& item : herbs.ItemList()) hidden[item.itemId] += item.itemNum;
    // The second round has to bring nothing, or found would exceed hidden. Stepping 6 away in
    // between makes each visit a new approach.
    for (int i = 0; i < 2; ++i)
        for (const MapEvent* place : {static_cast<const MapEvent*>(&chest), static_cast<const MapEvent*>(&herbs)}) {
            Own()->SetPosition(place->Object()->Position());
            StepSeconds(0.4);
            Own()->SetPosition(place->Object()->Position() + engine::Vec3(6, 0, 0));
            StepSeconds(0.2);
        }
    EXPECT_EQ(chest.CurState(), TreasureBox::State::Open);
    EXPECT_FALSE(herbs.IsActive());
    const auto& treasures = *Battle()->BattleTreasureManager();
    for (const auto& reward : treasures.RewardList()) found[reward->ItemId] += reward->Amount;
    // Zell isn't in the reward list and is entered under id 0, where the hidden items have it.
    // Maps are equal only if their keys are, too, so both need an entry for 0.
    found[0] = treasures.ZellAmount();
    EXPECT_EQ(found, hidden);
    Battle()->MapManager()->RecoverTreasureBox({{1}});
    EXPECT_GT(treasures.ZellAmount(), found[0]) << "who comes back finds again what he had";

    // Others shine for as long as he is in their area.
    herbs.Activate({}, false);
    // The effect is switched on and then off, with a moment after each for it to appear or vanish.
    for (const bool isThere : {true, false}) {
        Battle()->MapManager()->SwitchPickingPointEffect(area.AreaId(), isThere);
        StepSeconds(0.1);
        std::size_t shining = 0;
        // Goes through the whole world and counts just the effects that have a source and carry
        // the picking point's id; each such match adds 1.
        for (const engine::SceneObject* root : engine::World::Get().AllRoots())
            for (const Quon::FX::Fx* effect : root->AllInChildren<Quon::FX::Fx>())
                shining += effect->FxSource() && effect->ReqNo == PickingPoint::EffectId;
        EXPECT_EQ(shining, isThere ? 1u : 0u);
    }
}

// Checks how enemies choose areas and places, then the path to another area, and last the detour
// of a boss that is stuck.
TEST_F(FightTest, EnemiesFindTheirWayFromAreaToArea) {
    ASSERT_TRUE(PlayToBattle());
    const BattleSceneManager& battle = *Battle();
    ASSERT_TRUE(PlayUntil([&] { return battle.EnemyManager()->GetActor(Boss()); }, 20));
    Enemy& boss = *battle.EnemyManager()->GetActor(Boss());
    const std::uint8_t home = battle.MapManager()->GetHomeArea()->AreaId();
    constexpr std::uint8_t forest = 2;
    ASSERT_NE(home, forest);
    // Draws 40 times and keeps the different areas, with 0 for none. If two areas are equally
    // likely, one of them is missed with a chance of 2 in 2^40, so the full set can be expected.
    const auto drawn = [](auto&& draw) {
        std::set<int> areas;
        for (int i = 0; i < 40; ++i) {
            const MapArea* area = draw();
            areas.insert(area ? area->AreaId() : 0);
        }
        return areas;
    };
    EXPECT_EQ(drawn([&] { return EnemyMisc::GetRandomArea(battle); }), (std::set<int>{home, forest}));
    EXPECT_EQ(drawn([&] { return EnemyMisc::GetRandomAreaExcept(battle, {{home}}); }), std::set<int>{forest});
    EXPECT_EQ(drawn([&] { return EnemyMisc::GetRandomNextArea(battle, home, false); }), std::set<int>{forest});
    // With true the way from the forest leads back home; with false, as in the next line, home is
    // barred and nothing is left to draw.
    EXPECT_EQ(drawn([&] { return EnemyMisc::GetRandomNextArea(battle, forest, true); }), std::set<int>{home});
    EXPECT_EQ(drawn([&] { return EnemyMisc::GetRandomNextArea(battle, forest, false); }), std::set<int>{0});
    // The expected set depends on where the boss happens to be: from home it can go to the forest,
    // while in the forest no area remains and the result is 0.
    EXPECT_EQ(drawn([&] { return EnemyMisc::GetRandomAreaStandard(battle, boss); }),
              std::set<int>{boss.AreaId() == forest ? 0 : forest})
        << "neither where it is nor where the players come from";
    std::uint8_t point = 0;
    engine::Vec3 place;
    ASSERT_TRUE(EnemyMisc::TryGetRandomBossSpawnPointIdPosition(battle, forest, point, place));
    EXPECT_EQ(place, battle.MapManager()->GetMapArea(forest)->GetBossSpawnPosition(point));
    EXPECT_EQ(battle.MapManager()->GetSpawnPositionFromPoint(SpawnPointType::Boss, forest, point), place);
    // The same point number means another place for another type of spawn point, so the type has
    // to be passed on correctly.
    EXPECT_NE(battle.MapManager()->GetSpawnPositionFromPoint(SpawnPointType::Zako, forest, point), place);
    EXPECT_FALSE(EnemyMisc::TryGetRandomBossSpawnPointIdPosition(battle, 9, point, place));
    EXPECT_NE(battle.MapManager()->GetMapArea(home)->GlobalPosition(),
              battle.MapManager()->GetMapArea(forest)->GlobalPosition())
        << "on the map they lie apart";
    std::vector<engine::Vec3> way;
    const std::uint8_t other = boss.AreaId() == home ? forest : home;
    // The path is a single step of length 5 towards the other area, not the whole way. Its size is
    // checked before the points are read.
    ASSERT_TRUE(EnemyMisc::CalcTargetAreaPath(battle, boss, other, {}, 5, way));
    ASSERT_EQ(way.size(), 2u);
    EXPECT_EQ(way[0], boss.Position());
    // The direction comes from the places of the areas on the map. A difference of (0, 0, 20) is
    // normalized and becomes a step of (0, 0, 5).
    const engine::Vec3 there =
        battle.MapManager()->GetMapArea(other)->GlobalPosition() - boss.GetMapAreaGlobalPosition(battle);
    EXPECT_LT(engine::Distance(way[1] - way[0], engine::Normalize(there) * 5.0f), 0.01f);

    // A boss that gets nowhere for two seconds goes around.
    const engine::Vec3 goal = boss.Position() + engine::Forward * 30.0f;
    ASSERT_TRUE(boss.TryStartMovePath({boss.Position(), goal}, 1, boss.MoveSpeedBySec(), 60));
    int steps = 0;
    // The game isn't stepped here, so the boss stays where it is while its path is updated, and a
    // third point shows the detour. The limit of 300 ends the loop if none comes.
    while (steps < 300 && boss.GetPathPositions().size() == 2)
        boss.TryUpdateMovePath(goal, boss.MoveSpeedBySec(), 1), ++steps;
    // At 60 updates a second two seconds make 120, and the path changes with the next one.
    EXPECT_EQ(steps, 121);
    ASSERT_EQ(boss.GetPathPositions().size(), 3u);
    // The detour is put in between: the goal has moved from index 1 to 2 and is still the last
    // point.
    EXPECT_EQ(boss.GetPathPositions()[2], goal);
}

}  // namespace
