/*
 * Puts enemies of single species into a stepped battle and checks what is peculiar to them: the
 * lurking vine, the storm wyvern, the goblin and the mother slime. A test spawns its enemies,
 * drives them by a state request or by calling their coprocessor directly, and steps until the
 * outcome shows. For an attack the action id is set before the Attack state is requested, because
 * the state alone does not tell which attack is meant. A requested state is taken up in a later
 * step, so the tests step the battle before they look at its effects.
 */
#include <gtest/gtest.h>

#include "battle/enemies/species/Enemy104003000.h"
#include "battle/enemies/species/Enemy211002000.h"
#include "battle/players/ModelTextureChanger.h"
#include "battle/players/ShadowController.h"
#include "battle/world/AttackHitTrigger.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/MapManager.h"
#include "engine/Media.h"
#include "looks/Standing.h"
#include "masterdata/BattleRows.h"
#include "tests/support/EnemyBench.h"

using Ostravins::ActorType;
using State = Enemy::State;

namespace {

class EnemySpeciesTest : public EnemyBench {
protected:
    // Casts to a reference, so an enemy whose coprocessor is of another species throws
    // std::bad_cast here instead of handing the test a bad pointer.
    template <class Species>
    static Species& MindOf(const Enemy& enemy) {
        return dynamic_cast<Species&>(*enemy.GetCoprocessor());
    }
    // Looks at the first material only and gives Clear for a model without materials, so two such
    // models would compare as equal.
    static engine::Color ColorOf(const Enemy& enemy) {
        const auto& materials = enemy.Object()->GetInChildren<engine::Renderer>(true)->materials;
        return materials.empty() ? engine::Clear : materials[0]->GetColor(looks::MainTexture);
    }
};

TEST_F(EnemySpeciesTest, TheVineHidesUntilSomebodyComesNear) {
    BenchPlayer* player = Join(7, {6, 0, 0});
    auto* body = engine::SceneObject::Make("body", player->Object());
    body->Add<engine::SphereCollider>()->radius = 0.4f;
    auto* defense = body->Add<DefenseHitTrigger>();
    defense->Setup(player, nullptr, nullptr, nullptr, 0);
    defense->Activate();
    Enemy* vine = Spawn(1, LurkingVine);
    StepBattle(100);
    EXPECT_TRUE(vine->IsHidden() && vine->IsIgnorePull()) << "it plans nothing there";
    // Coming from x 6 to x 2 is what brings the vine out; nothing else changes between the two
    // checks.
    player->SetPosition({2, 0, 0});
    StepBattle(5);
    EXPECT_FALSE(vine->IsHidden() || vine->IsIgnorePull());
    MindOf<Enemy104003000>(*vine).RaiseAppear();  // he is still there
    // No step runs after the call, so Attack has to be the main state by the time it returns.
    EXPECT_EQ(vine->CurrentMainState(), State::Attack);
    EXPECT_TRUE(StepUntil([&] { return vine->CurrentMainState() != State::Attack; }));
    DamageCommand hit{};
    // RemainHp stays above zero, so this is a wound to answer and not a death.
    hit.Damage = 1, hit.RemainHp = 100;
    vine->ReceivedDamage(hit);
    EXPECT_TRUE(StepUntil([&] { return vine->CurrentMainState() == State::Attack; })) << "it strikes back";
}

TEST_F(EnemySpeciesTest, TheWyvernGathersStrengthThatItsFoesCanLower) {
    Enemy* wyvern = Spawn(1, StormWyvern);
    auto& mind = MindOf<Enemy211002000>(*wyvern);
    constexpr RoomFrame start{1000};
    mind.StartSpAtkCherging(start);
    // The frames are counted from the start at 1000: frame 1600 gives level 1 and frame 2140 gives
    // level 2.
    for (const auto& [passed, level] : {std::pair{600, 1}, {1140, 2}}) {
        mind.UpdateCharge(start + passed);
        EXPECT_EQ(mind.GetSpAtkLevel(), level) << passed;
    }
    // Two ailments together bring level 2 down to 1.
    for (int i = 0; i < 2; ++i) mind.OnEventStAilment(Ostravins::Master::StAilmentMasterData{});
    EXPECT_EQ(mind.GetSpAtkLevel(), 1);
    mind.UpdateCharge(start + 1800);
    EXPECT_EQ(mind.GetAiConditionValue(2), 1) << "it is ready";
    // The level is read only now, after the charge is complete, because the point is that even a
    // huge blow no longer changes it.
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
    // Both conditions must hold, so a wait on this ends only when the lock-on and the collider are
    // back together.
    const auto canBeHit = [&] { return wyvern->IsCanTargetLockOn() && wyvern->GetMoveCollider()->IsEnabled(); };
    for (const State state : {State::Attack, State::PlayTimeLine, State::Attack}) {
        static int flight = 0;
        player->LockOnTarget(wyvern);
        wyvern->SetActionId(strikeFromAbove);
        wyvern->SetNextState(state, true);
        StepBattle(2);
        // On this path the test raises the take-off event itself; in the Attack passes the strike
        // takes off by its action id alone.
        if (state == State::PlayTimeLine) MindOf<Enemy211002000>(*wyvern).OnTimeLineEvent(takesOff);
        StepBattle(2);
        EXPECT_FALSE(canBeHit());
        EXPECT_EQ(player->LockOnTargetId(), 0u);
        // Flights 1 and 2 are cut short by a forced Idle and only flight 3 runs to its end, which
        // is why a hit on the player is expected just there.
        if (++flight < 3) wyvern->SetNextState(State::Idle, true);  // broken off
        (void)Sent(ActionType::None);
        bool hasStruck = false;
        EXPECT_TRUE(StepUntil([&] {
            // The hits are gathered over all steps of the wait, since the blow may fall in an
            // earlier step than the one in which the wyvern can be hit again.
            for (const auto& hit : Sent(ActionType::HitEvent)) hasStruck |= hit.HitCommand.DefenseActorId == 7;
            return canBeHit();
        }));
        EXPECT_EQ(hasStruck, flight == 3);
        EXPECT_EQ(player->LockOnTargetId(), 1u) << "he has it in his sights again";
        EXPECT_EQ(wyvern->MoveSpeedBySec(), wyvern->GetBaseMoveSpeed());
        StepBattle(60);
        EXPECT_TRUE(canBeHit()) << "or he would lose it";
    }
    Enemy* slime = Spawn(2);
    wyvern->SetActionId(strikeFromAbove);
    wyvern->SetNextState(State::Attack, true);
    // The lock must be gone before the player picks the slime; otherwise the choice would not fall
    // into the flight, where landing could overwrite it.
    ASSERT_TRUE(StepUntil([&] { return player->LockOnTargetId() == 0; }));
    player->LockOnTarget(slime);
    ASSERT_TRUE(StepUntil(canBeHit));
    StepBattle(10);
    EXPECT_EQ(player->LockOnTargetId(), 2u) << "he has chosen another one meanwhile";
}

TEST_F(EnemySpeciesTest, NearlyBeatenAGoblinFleesAndAMotherSlimeBursts) {
    BenchPlayer* player = Join(7, {3, 0, 0});
    Enemy *goblin = Spawn(1, Goblin, {10, 0, 0}), *slime = Spawn(2, MotherSlime);
    // With the AI off, no decision of their own can mix with the timeline state started below.
    for (Enemy* enemy : {goblin, slime}) enemy->SetIsEnableAI(false);
    ASSERT_TRUE(StepUntil([&] { return slime->CurrentMainState() == State::Idle; })) << "it has woken";
    const engine::Vec3 start = goblin->Position();
    // The colour is taken after the slime has woken, so that it is the resting colour that the
    // swelling is compared with.
    const engine::Color usual = ColorOf(*slime);
    goblin->SetTargetActor(7, ActorType::Player, false);
    for (Enemy* enemy : {goblin, slime}) enemy->GetCoprocessor()->PlayTimeLineState(3, false);
    StepBattle(60);
    EXPECT_TRUE(goblin->IsEscape());
    // The goblin spawns at x 10 and the player stands at x 3, so a gap of 7 has to grow beyond 8.
    EXPECT_GT(engine::Length(goblin->Position() - player->Position()), engine::Length(start - player->Position()) + 1);
    EXPECT_EQ(slime->Object()->GetInChildren<ModelTextureChanger>()->CurrentTextureIndex(), 1) << "it swells";
    EXPECT_NE(ColorOf(*slime), usual);
    EXPECT_TRUE(StepUntil([&] { return !Enemies().GetActor(1) && !Enemies().GetActor(2); }, 120));
}

TEST_F(EnemySpeciesTest, TheWyvernLeapsElsewhereAndHidesInTheClouds) {
    bsm.SetMapManager(engine::SceneObject::Make("map")->Add<MapManager>());  // all of its points are the origin
    // About 12.7 from the origin, so ending up within 1 of it proves that the wyvern went to a
    // point of the map.
    Enemy* wyvern = Spawn(1, StormWyvern, {9, 0, 9});
    StepBattle(2);
    const auto play = [&](std::int32_t action) {
        wyvern->SetActionId(action);
        wyvern->SetNextState(State::Attack, true);
    };
    play(4);
    EXPECT_TRUE(StepUntil([&] { return engine::Length(wyvern->Position()) < 1; }, 120));
    // Put back far from the origin, or the check after the second action would hold without any
    // movement.
    wyvern->SetPosition({9, 0, 9});
    play(6);
    EXPECT_TRUE(StepUntil([&] { return wyvern->IsHidden(); }, 120));
    EXPECT_FALSE(wyvern->IsCanTargetLockOn());
    EXPECT_TRUE(StepUntil([&] { return !wyvern->IsHidden(); }, 120));
    EXPECT_LT(engine::Length(wyvern->Position()), 1);
    play(5);
    EXPECT_TRUE(StepUntil([&] { return !wyvern->IsCanTargetLockOn(); }, 120)) << "its rage takes it into the air";
}

TEST_F(EnemySpeciesTest, AWyvernBrokenOffInItsLeapCanBeHitAgain) {
    bsm.SetMapManager(engine::SceneObject::Make("map")->Add<MapManager>());
    Enemy* wyvern = Spawn(1, StormWyvern, {9, 0, 9});
    StepBattle(2);
    constexpr std::int32_t leap = 4, intoTheClouds = 6;
    for (const std::int32_t action : {leap, intoTheClouds}) {
        wyvern->SetActionId(action);
        wyvern->SetNextState(State::Attack, true);
        // Each action is broken off at its own untouchable moment: the leap once the collider is
        // off, the other once the wyvern is hidden.
        ASSERT_TRUE(StepUntil(
            [&] { return action == leap ? !wyvern->GetMoveCollider()->IsEnabled() : wyvern->IsHidden(); }, 120));
        wyvern->Wince(false);  // by a blow of just before
        StepBattle(2);
        ASSERT_TRUE(StepUntil([&] { return wyvern->CurrentMainState() == State::Idle; }));
        // Ten more steps after Idle let anything left over from the broken action show itself.
        StepBattle(10);
        EXPECT_TRUE(wyvern->GetMoveCollider()->IsEnabled()) << action;
        EXPECT_TRUE(wyvern->GetHitCollisionController()->DefenseHitTriggers().front()->IsEnabled()) << action;
        EXPECT_TRUE(!wyvern->IsHidden() && wyvern->IsCanTargetLockOn()) << action;
    }
}

TEST_F(EnemySpeciesTest, WhoLeavesItsHuntFadesAway) {
    Enemy* slime = Spawn(1, MotherSlime);
    StepBattle(2);
    const engine::Color color = ColorOf(*slime);
    const engine::SceneObject* shadow = slime->ShadowController()->Object()->Find("shadowSprite");
    EXPECT_TRUE(shadow->IsActive());
    slime->GetCoprocessor()->OnReceivedEscapeOutRange();
    StepBattle(5);
    EXPECT_FALSE(shadow->IsActive());
    // The fade leaves the colour alone and works through the transparency value only.
    EXPECT_EQ(ColorOf(*slime), color);
    const auto& materials = slime->Object()->GetInChildren<engine::Renderer>(true)->materials;
    ASSERT_EQ(materials.size(), 1u);
    const float first = materials[0]->Float(looks::Transparency);
    StepBattle(10);
    const float then = materials[0]->Float(looks::Transparency);
    // The value must lie strictly between 1 and 0 and fall between the two readings, which rules
    // out both a sudden vanishing and a fade that stands still.
    EXPECT_TRUE(1 > first && first > then && then > 0) << first << " " << then;
    EXPECT_TRUE(StepUntil([&] { return !Enemies().GetActor(1); }));
}

}  // namespace
