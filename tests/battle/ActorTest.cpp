/*
 * Runs actors, their managers, hit triggers and animations on the BattleBench fixture and checks
 * the rules between them. A manager lists newcomers in PreUpdateLogic, steps them in UpdateLogic,
 * and lets them go in LateUpdateLogic. Contacts pass from a collider to a trigger and on to bound
 * callbacks or to a building, while damage reaches Hp through a DamageCommand. Lookups by actor
 * type go through bsm, which needs a manager set as the source for that type. Test classes note
 * calls in lists, so that their order and number can be compared.
 */
#include <gmock/gmock.h>

#include "battle/actors/AnimationControllerBase.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/HateController.h"
#include "battle/world/BattleBuilding.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEvent.h"
#include "battle/world/HitTimeController.h"
#include "battle/world/MapManager.h"
#include "engine/Camera.h"
#include "tests/support/Allocations.h"
#include "tests/support/BattleBench.h"

using Ostravins::ActorType;

struct TestBuilding : BattleBuilding {
    std::vector<std::string> calls;
    void StartAreaEffect(BuildingAreaEffect, ActorBase& actor) override {
        calls.push_back("start " + std::to_string(actor.ActorId()));
    }
    void EndAreaEffect(BuildingAreaEffect, ActorBase& actor) override {
        calls.push_back("end " + std::to_string(actor.ActorId()));
    }
    void DestroyFromBuildingDestroyer() override { calls.push_back("destroyed"); }
};
REGISTER_COMPONENT(TestBuilding)

namespace {

using testing::ElementsAre;

class ActorTest : public BattleBench {};

TEST_F(ActorTest, HpFollowTheCommand) {
    TestActor* actor = Make(1);
    auto& parameter = *actor->ActorParameter();
    parameter.MaxHp = 12345;
    parameter.Hp = 12000;
    DamageCommand hit;
    hit.Damage = 999;
    hit.RemainHp = 11001;
    actor->ReceivedDamage(hit);
    EXPECT_EQ(parameter.Hp, 11001);
    // Drain is a share of the damage: 10 percent of 999 is cut to 99. The share for a kill comes
    // from the actor's own maximum instead, 5 percent of 12345, cut to 617. Both return what they
    // added to Hp.
    hit.DrainHpPercent = 10;
    EXPECT_EQ(actor->ReceivedDrainHp(hit), 99);
    EXPECT_EQ(parameter.Hp, 11100);
    hit.KillDrainHpPercent = 5;
    EXPECT_EQ(actor->ReceivedKillerHp(hit), 617);
    actor->SetIsIgnoreDamage(true);
    hit.RemainHp = 1;
    actor->ReceivedDamage(hit);
    EXPECT_EQ(parameter.Hp, 11717);
    hit.SetHealAttribute(0);
    hit.IsHeal = true;
    hit.RemainHp = 99999;
    actor->ReceivedDamage(hit);
    EXPECT_EQ(parameter.Hp, 12345) << "heals count, up to the most";
}

TEST_F(ActorTest, ALastShotBringsNobodyBack) {
    TestActor* fallen = Make(1);
    fallen->ActorParameter()->MaxHp = 1000;
    fallen->ActorParameter()->Hp = 0;
    DamageCommand hit;
    // For a living actor these numbers would give 50 and 100. At 0 Hp both must give nothing, or a
    // hit landing after its owner's death would revive him.
    hit.Damage = 500;
    hit.DrainHpPercent = hit.KillDrainHpPercent = 10;
    EXPECT_EQ(fallen->ReceivedDrainHp(hit), 0);
    EXPECT_EQ(fallen->ReceivedKillerHp(hit), 0);
    EXPECT_EQ(fallen->ActorParameter()->Hp, 0);
}

TEST_F(ActorTest, SmallRules) {
    TestActor* actor = Make(1);
    EXPECT_FALSE(actor->IsTargetable());
    // The count wraps from 31 to 0.
    actor->SetBulletCount(31);
    actor->IncBulletCount();
    EXPECT_EQ(actor->BulletCount(), 0);
    // Passives multiply, 1.5 * 1.5 = 2.25, rather than adding up to 2.
    actor->ApplyMoveSpeedPassive(150);
    actor->ApplyMoveSpeedPassive(150);
    EXPECT_FLOAT_EQ(actor->MoveSpeedPassiveBuff(), 2.25f);
    actor->SetAreaId(40);
    EXPECT_TRUE(actor->IsAffectToTarget(40));
    // 8 is 40 - 32, so a 32-bit mask with a wrapped shift would take the two areas for one.
    EXPECT_FALSE(actor->IsAffectToTarget(8));
    EXPECT_FALSE(actor->IsAffectToTarget(170)) << "ids beyond the map come from the network";

    HitEventManager_HitEvent hit;
    actor->IncrInvincibleCount();
    EXPECT_FALSE(actor->CanHit(hit));
    hit.IsHeal = true;
    EXPECT_TRUE(actor->CanHit(hit));
    actor->DecrInvincibleCount();
    // The second decrease finds the count at 0 and must leave it there; from -1 the next increase
    // would reach just 0 and give no protection.
    actor->DecrInvincibleCount();
    actor->IncrInvincibleCount();
    EXPECT_TRUE(actor->IsInvincible());

    engine::SceneObject* model = engine::SceneObject::Make("model");
    actor->SetupModel(model, 150, 100, 50);
    EXPECT_EQ(model->LocalScale(), engine::Vec3(1.5f, 1, 0.5f));
    // This reference does not keep the model alive: it turns empty once Clear has given the model
    // up and a step has passed.
    const engine::Ref<engine::SceneObject> kept = model;
    actor->ActorParameter()->Faint = 50;
    actor->Clear();
    Step();
    EXPECT_FALSE(kept);
    actor->Init(ActorType::Enemy, bsm);
    EXPECT_EQ(actor->ActorParameter()->Faint, 0) << "this is another life";
}

TEST_F(ActorTest, FindsFreeGround) {
    TestActor* actor = Make(1);
    actor->Object()->SetPosition({3, 0.6f, 4});
    constexpr engine::LayerMask layers = 1u << GroundLayer | 1u << 6;
    EXPECT_EQ(actor->SeekAppearablePoint(layers), engine::Vec3(3, 0, 4));
    auto* rock = engine::SceneObject::Make("rock");
    rock->SetLayer(6);
    rock->SetPosition({3, 0.6f, 4});
    rock->Add<engine::SphereCollider>()->radius = 1;
    // The step lets the new collider take part in the search. The old point now lies inside the
    // rock of radius 1, so the answer must be farther away than that.
    Step();
    const engine::Vec3 place = actor->SeekAppearablePoint(layers);
    EXPECT_GT(glm::distance(place, engine::Vec3(3, 0, 4)), 1);
}

TEST_F(ActorTest, ActorsComeAndGoBetweenSteps) {
    TestManager manager;
    manager.Init({}, "Actors");
    engine::SceneObject* source = engine::SceneObject::Make("source");
    source->Add<TestActor>();
    manager.Pool().Setup(source, 2, manager.Parent());
    TestActor* actor = manager.Pool().GetFreeInstance();
    actor->Init(ActorType::Player, bsm);
    actor->SetActorId(7);
    bsm.SetActorSource(ActorType::Player, &manager);

    // A newcomer waits in a queue: ExistActor knows it at once, but GetActor does not find it
    // until PreUpdateLogic has listed it.
    manager.List().AddCreateedObj(actor);
    EXPECT_FALSE(manager.GetActor(7));
    EXPECT_TRUE(manager.ExistActor(7));
    manager.PreUpdateLogic();
    manager.UpdateLogic(RoomFrame{1});
    EXPECT_EQ(bsm.GetActor(ActorType::Player, 7), actor);
    // Removal waits too: the actor can be found until LateUpdateLogic, which still runs its late
    // step. The repeated request must not return it to the pool twice, or one instance would go to
    // two owners.
    manager.AddDestroyObject(7);
    manager.AddDestroyObject(7);
    EXPECT_TRUE(manager.IsContainsDestroyObject(7));
    EXPECT_EQ(manager.GetActor(7), actor);
    manager.LateUpdateLogic();
    EXPECT_THAT(actor->steps, ElementsAre("pre", "late")) << "an inactive one has no logic";
    EXPECT_FALSE(bsm.GetActor(ActorType::Player, 7));
    EXPECT_EQ(actor->ActorId(), 0u);
    EXPECT_NE(manager.Pool().GetFreeInstance(), manager.Pool().GetFreeInstance())
        << "handed out once, though returned twice";
}

struct FailingActor : TestActor {
    void UpdateLogic(RoomFrame) override { throw std::runtime_error("lost its way"); }
    void Clear() override { throw std::runtime_error("does not let go"); }
};

TEST_F(ActorTest, OneThatFailsStopsNoOther) {
    TestManager manager;
    manager.Init({}, "Actors");
    // TimeLineAddActor lists an actor without waiting for PreUpdateLogic. The failing one is added
    // first, so the other's step shows that the loop goes on after an error.
    manager.TimeLineAddActor(Make<FailingActor>(1));
    TestActor* other = Make(2);
    manager.TimeLineAddActor(other);
    manager.UpdateLogic(RoomFrame{5});
    EXPECT_THAT(other->steps, ElementsAre("logic"));
    // The failing actor must leave the list although its Clear throws. That error and the one from
    // UpdateLogic make the two expected.
    manager.AddDestroyObject(1);
    manager.AddDestroyObject(2);
    manager.LateUpdateLogic();
    EXPECT_THAT(manager.GetActiveActors(), testing::IsEmpty());
    ExpectCaughtErrors(2);
}

TEST_F(ActorTest, AWarmBattleTakesNoMemory) {
    if (!CanCountAllocations()) GTEST_SKIP();
    TestManager manager;
    manager.Init({}, "Actors");
    for (std::uint32_t id = 1; id <= 20; ++id) {
        TestActor* actor = Make(id);
        // Noting steps would grow a list and be counted as memory taken.
        actor->isNoting = false;
        manager.TimeLineAddActor(actor);
    }
    // The frame lives outside the lambda, so the second run goes on from 300 and time does not
    // jump back. The first run lets containers reach their size, and just the second is counted.
    int frame = 0;
    const auto battle = [&] {
        for (int i = 0; i < 60; ++i) {
            manager.PreUpdateLogic();
            manager.UpdateLogic(RoomFrame{frame += 5});
            manager.LateUpdateLogic();
            manager.FixedUpdateLogic();
        }
    };
    battle();
    EXPECT_EQ(CountAllocations(battle), 0u);
}

TEST(HitTimeControllerTest, LimitsEachAttack) {
    HitTimeController times;
    EXPECT_TRUE(times.CanHit(3, RoomFrame{100}));
    // With an interval of 30 the hit at 100 blocks the attack until 130. The second hit reaches
    // the limit of 2, and from then on waiting does not help; HitFinish has to drop the record.
    times.Hit(3, RoomFrame{100}, 30, 2);
    EXPECT_FALSE(times.CanHit(3, RoomFrame{129}));
    EXPECT_TRUE(times.CanHit(3, RoomFrame{130}));
    times.Hit(3, RoomFrame{130}, 30, 2);
    EXPECT_FALSE(times.CanHit(3, RoomFrame{999}));
    times.HitFinish(3);
    EXPECT_TRUE(times.CanHit(3, RoomFrame{130}));
    // There are six places: 10 to 15 fill them, and 16 goes unrecorded.
    for (int id = 10; id < 17; ++id) times.Hit(id, RoomFrame{0}, 1000, 1);
    EXPECT_FALSE(times.CanHit(15, RoomFrame{5}));
    EXPECT_TRUE(times.CanHit(16, RoomFrame{5})) << "a seventh has no limits";

    times.Clear();
    // An interval of 0 leaves the count as the one limit. Hit must look for an existing record
    // before it takes a free place, or attack 2 would move into the place of attack 1 and count
    // from 1 again.
    times.Hit(1, RoomFrame{0}, 0, 1);
    times.Hit(2, RoomFrame{0}, 0, 2);
    times.HitFinish(1);
    times.Hit(2, RoomFrame{5}, 0, 2);
    EXPECT_FALSE(times.CanHit(2, RoomFrame{10})) << "its count goes on, though a place before it is free";
    times.HitFinish(2);
    EXPECT_TRUE(times.CanHit(2, RoomFrame{10})) << "nothing of it is left for the next attack";
}

TEST_F(ActorTest, HateHasThirtyTwoPlaces) {
    HateController hate;
    hate.UpdateHate(ActorType::Player, 1, -50, 100);
    HateParameter found;
    ASSERT_TRUE(hate.TryGetParameter(found, ActorType::Player, 1));
    EXPECT_EQ(found.Value, 1);
    // A 32-bit float cannot hold 30,000,005 exactly, so the sum must not pass through one.
    hate.SetHate(ActorType::Player, 1, 30'000'000);
    hate.UpdateHate(ActorType::Player, 1, 5, 100);
    ASSERT_TRUE(hate.TryGetHighestParameter(found));
    EXPECT_EQ(found.Value, 30'000'005) << "the most hated one stays so in a long fight";
    // A negative value is fixed: the 500 are not added. It still counts as the highest while it is
    // the sole entry.
    hate.SetHate(ActorType::Player, 1, -1);
    hate.UpdateHate(ActorType::Player, 1, 500, 100);
    EXPECT_TRUE(hate.TryGetHighestParameter(found));
    EXPECT_EQ(found.Value, -1);
    // Player 1 keeps his place, so buildings 2 to 32 fill the other 31 and 33 finds none. At 200
    // percent the highest is 32 * 2 = 64.
    for (std::uint32_t id = 2; id < 40; ++id)
        hate.UpdateHate(ActorType::Building, id, static_cast<std::int32_t>(id), 200);
    EXPECT_EQ(hate.HateParameterCount(), 32u);
    EXPECT_EQ(hate.FindHateIndex(ActorType::Building, 33), -1);
    ASSERT_TRUE(hate.TryGetHighestParameter(found));
    EXPECT_EQ(found.Value, 64);

    TestManager manager;
    manager.Init({}, "Actors");
    manager.TimeLineAddActor(Make(5, ActorType::Building));
    bsm.SetActorSource(ActorType::Building, &manager);
    // Trimming drops those whom bsm cannot find and moves building 5, the one left, to the front.
    hate.TrimHateParameters(bsm);
    ASSERT_EQ(hate.HateParameterCount(), 1u);
    EXPECT_EQ(hate.GetHateArray()[0].ActorId, 5u);
}

/// An attack and a defence, each on an actor of its own.
class HitTriggerTest : public ActorTest {
protected:
    // Hangs a collider and a trigger without callbacks on a child node of the actor. The collider
    // stays in the member for later use by the test, until the next call replaces it.
    template <class Trigger, class Collider>
    Trigger* Arm(ActorBase* actor, engine::Vec3 position) {
        engine::SceneObject* node = engine::SceneObject::Make("node", actor->Object());
        collider = node->Add<Collider>();
        Trigger* trigger = node->Add<Trigger>();
        trigger->Setup(actor, nullptr, nullptr, nullptr, 0);
        node->SetPosition(position);
        return trigger;
    }
    engine::Collider* collider = nullptr;
};

TEST_F(HitTriggerTest, AContactReportsOneHit) {
    TestActor *attacker = Make(1), *defender = Make(2, ActorType::Enemy);
    std::vector<std::uint32_t> hits;
    auto* attack = Arm<AttackHitTrigger, engine::SphereCollider>(attacker, {0, 0, 0});
    // This replaces the empty callbacks from Arm. The first receives hits, noted here as 9 * 100 +
    // 2 = 902; the second supplies the hit id on activation, and the third gets that id back when
    // the attack ends.
    attack->Setup(
        attacker,
        engine::Bind(attacker, [&](const AttackHitTrigger& trigger, ActorBase& actor,
                                   engine::Vec3) { hits.push_back(trigger.AttackId() * 100 + actor.ActorId()); }),
        engine::Bind(attacker, [] { return 5; }),
        engine::Bind(attacker, [&](std::int32_t id) { hits.push_back(static_cast<std::uint32_t>(id)); }), 0);
    attack->SetAttack(9, 1, 0, 1, 0, false, false);
    Arm<DefenseHitTrigger, engine::SphereCollider>(defender, {0.4f, 0, 0});
    attack->Activate();
    EXPECT_EQ(attack->HitId(), 5);
    StepSeconds(0.2);
    attack->Deactivate();
    EXPECT_THAT(hits, ElementsAre(902, 5));
    EXPECT_EQ(attack->HitId(), -1);
}

TEST_F(HitTriggerTest, AWallHoldsAttacksBack) {
    TestBuilding* wall = Make<TestBuilding>(3, ActorType::Building);
    wall->SetIsWall(true);
    auto* defense = Arm<DefenseHitTrigger, engine::SphereCollider>(wall, {0, 0, 0});
    struct Case { bool isPenetratable, isDecoy; float distance, radius; };
    // A wall cuts a sphere's radius down to its distance, here from 1 to 0.6. At 1.2 it lies
    // beyond the radius and changes nothing, and neither do walls met by penetrating attacks or
    // walls that are decoys.
    for (const Case& c :
         {Case{false, false, 0.6f, 0.6f}, {false, false, 1.2f, 1}, {true, false, 0.6f, 1}, {false, true, 0.6f, 1}}) {
        wall->SetIsDecoy(c.isDecoy);
        auto* attack = Arm<AttackHitTrigger, engine::SphereCollider>(Make(1), {c.distance, 0, 0});
        auto* sphere = static_cast<engine::SphereCollider*>(collider);
        sphere->radius = 1;
        attack->SetIsPenetratable(c.isPenetratable);
        defense->OnTriggerEnter(*collider);
        EXPECT_FLOAT_EQ(sphere->radius, c.radius);
        defense->OnTriggerExit(*collider);
        EXPECT_FLOAT_EQ(sphere->radius, c.radius) << "a sphere stays small until its attack ends";
        attack->Deactivate();
        EXPECT_FLOAT_EQ(sphere->radius, 1);
    }
    // The last case left the wall a decoy, which would not shorten the capsule. Unlike a sphere, a
    // capsule gets its full height back as soon as it leaves the wall.
    wall->SetIsDecoy(false);
    Arm<AttackHitTrigger, engine::CapsuleCollider>(Make(1), {0.3f, 0, 0});
    auto* capsule = static_cast<engine::CapsuleCollider*>(collider);
    defense->OnTriggerEnter(*collider);
    EXPECT_FLOAT_EQ(capsule->height, 0.3f);
    defense->OnTriggerExit(*collider);
    EXPECT_FLOAT_EQ(capsule->height, 2);
    collider->Object()->SetLayer(27);
    defense->OnTriggerEnter(*collider);
    EXPECT_THAT(wall->calls, ElementsAre("destroyed"));
}

TEST_F(HitTriggerTest, ABuildingsAreaWorksOnWhoComesNear) {
    TestBuilding* building = Make<TestBuilding>(3, ActorType::Building);
    building->SetAreaEffectType(BattleBuilding::BuildingAreaEffect::DamageAndPull);
    auto* area = Arm<AttackHitTrigger, engine::SphereCollider>(building, {0, 0, 0});
    int hits = 0;
    area->Setup(building, engine::Bind(building, [&] { ++hits; }), nullptr, nullptr, 0);
    Arm<DefenseHitTrigger, engine::SphereCollider>(Make(8, ActorType::Enemy), {0, 0, 0});
    // The member holds the enemy's collider, as that was armed last. Before an attack id is set,
    // entering starts the area effect but reports no hit; with id 4 it does both.
    area->OnTriggerEnter(*collider);
    EXPECT_EQ(hits, 0);
    area->SetAttackId(4);
    area->OnTriggerEnter(*collider);
    area->OnTriggerExit(*collider);
    EXPECT_EQ(hits, 1);
    EXPECT_THAT(building->calls, ElementsAre("start 8", "start 8", "end 8"));
}

}  // namespace

struct TestAnimation : AnimationControllerBase {
    std::vector<std::string> calls;
    void StartStopFrame() override { calls.push_back("still"); }
    void FinishStopFrame() override {
        calls.push_back("moves");
        AnimationControllerBase::FinishStopFrame();
    }
    // Supplies the animators and marks the model as created. Calls made earlier, such as ToIdle,
    // have to cope without an animator.
    void Create() {
        animator = Object()->Add<engine::Animator>();
        animators = {animator};
        SetIsCreated(true);
    }
    engine::Animator& Main() { return *animator; }
};
REGISTER_COMPONENT(TestAnimation)

namespace {

TEST_F(ActorTest, AModelStandsStillForAHit) {
    auto* animation = engine::SceneObject::Make("model")->Add<TestAnimation>();
    animation->ToIdle();
    EXPECT_TRUE(animation->IsFinish());
    animation->Create();
    // The first number is the frame at which the stop ends, not its length: the second stop, begun
    // at 1100, also ends at 1200. The update at 1301 must not report the end again.
    animation->SetStopFrame(RoomFrame{1200}, RoomFrame{0});
    animation->UpdateStopFrame(RoomFrame{1199});
    EXPECT_THAT(animation->calls, ElementsAre("still"));
    animation->UpdateStopFrame(RoomFrame{1200});
    animation->SetStopFrame(RoomFrame{1200}, RoomFrame{1100});
    animation->UpdateStopFrame(RoomFrame{1300});
    animation->UpdateStopFrame(RoomFrame{1301});
    EXPECT_THAT(animation->calls, ElementsAre("still", "moves", "still", "moves"));

    animation->PlayActionMotion(12, 0);
    const auto hash = engine::Animator::Hash("Action12");
    EXPECT_TRUE(animation->IsPlaying(hash));
    EXPECT_FALSE(animation->IsFinish(hash));
    StepSeconds(0.6);
    EXPECT_TRUE(animation->IsFinish(hash));
    animation->SetFloat("height", 0.5f);
    EXPECT_EQ(animation->Main().GetFloat(engine::Animator::Hash("height")), 0.5f);
    // Stopping is written as a moveSpeed of -1, not 0.
    animation->MoveStop();
    EXPECT_EQ(animation->Main().GetFloat(engine::Animator::Hash("moveSpeed")), -1);
}

/// Bodies are their models' affair.
TEST_F(ActorTest, EachStandsInARingThatTellsHisSide) {
    TestActor* player = Make(1);
    TestActor* enemy = Make(2, ActorType::Enemy);
    enemy->SetPosition({5, 0, 10});
    for (TestActor* actor : {player, enemy}) actor->ActorParameter()->MaxHp = actor->ActorParameter()->Hp = 50;
    engine::SceneObject::Make("ground")->Add<MapArea>();
    auto* camera = engine::SceneObject::Make("camera")->Add<engine::Camera>();
    camera->Object()->SetPosition({0, 20, -10});
    camera->Object()->LookAt({0, 0, 4});
    // Turns a place in the world into an offset from the screen point (180, 320), at twice the
    // scale, for Darkest.
    const auto at = [camera](engine::Vec3 place) {
        return (engine::Vec2(camera->WorldToScreen(place)) - engine::Vec2{180, 320}) * 2.0f;
    };
    const engine::Vec3 ring{enemy->MoveHitSize() * 1.25f, 0, 0}, persons{0.375f, 0, 0};
    Draw();
    // A ring shows as a value below 185, while bare ground lies above 190. The points are shifted
    // sideways from the actors to meet the ring and not its middle.
    EXPECT_LT(Darkest(at(player->Position() + persons)), 185);
    EXPECT_LT(Darkest(at(enemy->Position() + ring)), 185);
    EXPECT_GT(Darkest(at({-2.5f, 0, 2.5f})), 190) << "bare ground";
    // An inactive actor loses its ring, which shows once the scene is drawn again.
    enemy->SetIsActive(false);
    Draw();
    EXPECT_GT(Darkest(at(enemy->Position() + ring)), 185);
}

}  // namespace
