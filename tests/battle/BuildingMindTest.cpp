/*
 * Tests how buildings that players put up act, take blows, draw hate and vanish, and which device
 * reports what they do. The fixture joins player 7 as owner and keeps one set of master and tuning
 * rows, which a test changes before it puts a building up. Time moves by StepBuildings, which runs
 * the buildings, the bullets and the bench's battle together. What a building did is mostly read
 * from the commands it sent, and reading them also clears them, so a count begins at the reading
 * before it.
 */
#include <gmock/gmock.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/TimeLineData.h"
#include "battle/enemies/HateController.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/BuildingAI.h"
#include "battle/world/BuildingBuffController.h"
#include "battle/world/BulletManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/SpawnPoint.h"
#include "battle/world/StatusEffectContainer.h"
#include "battle/world/SummonMonsterManager.h"
#include "framework/AssetFileInfo.h"
#include "masterdata/EnemyRows.h"
#include "tests/support/EnemyBench.h"

namespace {

using Ostravins::ActorType;
using State = BattleBuilding::State;
using testing::ElementsAre;
using testing::IsEmpty;

/// What a building decides for itself.
class BuildingMindTest : public EnemyBench {
protected:
    static constexpr std::uint32_t Watchtower = 6001, Spring = 6003, Kennel = 6004, Scarecrow = 6005;
    // Values for master.Type, chosen apart from the building's id, so a Watchtower may be put up
    // as Heals or TakesRevenge.
    enum Kind : std::uint8_t { Sends = 0, Shoots = 2, Shakes = 3, Heals = 4, TakesRevenge = 6 };

    BuildingMindTest() {
        ShowEffects();
        bsm.SetBulletManager(engine::MakeOwn<BulletManager>(bsm));
        bsm.BulletManager()->Init(Load(BulletManager::AssetFileInfos()), "bullets");
        LoadedAssetBundles loaded = Load(BattleBuildingManager::AssetFileInfos());
        loaded.merge(Load(BattleBuildingManager::GetResourceBundleInfos(bsm.GetStageAppearBuildingIds())));
        Buildings().Init(loaded, "buildings");
        // The bullet manager must exist by now, as it is handed on by reference.
        Buildings().InitBuildingBulletManager(*bsm.BulletManager());
        // Who joins first counts as the player on this device: his buildings decide for
        // themselves, while those of a player 8 who joins later wait to be told.
        owner = Join(7, {0, 0, -3});
        tuning.Id = 1, tuning.ActionTimeLineId = 2;
        master.Height = 100;
    }
    BattleBuildingManager& Buildings() { return *bsm.BattleBuildingManager(); }
    /// One like that of the sample world, but for what the test changes; it stands at once.
    BattleBuilding* PutUp(std::uint32_t like, Kind kind, std::uint32_t id = 5, engine::Vec3 place = {0, 0, 0}) {
        // These are the fixture's own rows, so id and type stay set for a test that calls
        // BuildingImmediate itself afterwards.
        master.BuildingId = master.TimeLineNameId = like;
        master.Type = kind;
        Ostravins::Master::BuildingBasisIds basis;
        basis.Id = 6901;
        Buildings().BuildingImmediate(master, tuning, basis, owner->ActorId(), id, place, bsm.ClientRoomFrame(), id);
        // Twelve steps cover the throw to its place, so the building returned has landed. A test
        // that looks at the flight has to call BuildingImmediate itself.
        StepBuildings(12);
        return Buildings().GetActor(id);
    }
    // Buildings and bullets are prepared before the battle steps, and the buildings think after
    // it. A blow or command given before the call is therefore answered within its first step.
    void StepBuildings(int steps) {
        for (; steps > 0; --steps) {
            Buildings().PreUpdateLogic();
            bsm.BulletManager()->PreUpdateLogic();
            StepBattle();
            bsm.SetGameTime(bsm.GameTime() + 5);
            Buildings().UpdateLogic(bsm.ClientRoomFrame());
            Buildings().LateUpdateLogic();
        }
    }
    /// How often it has acted since the last call.
    std::size_t Actions() { return Sent(ActionType::BuildingAction).size(); }
    // Needs a child "moveCollider" with a capsule on the building's object; neither lookup is
    // checked.
    static bool StandsInTheWay(const BattleBuilding& building) {
        return building.Object()->Find("moveCollider")->Get<engine::CapsuleCollider>()->IsEnabled();
    }
    // The damage is a fixed 10 and need not fit remainHp; it is remainHp that counts, and 0 kills.
    static void Hurt(BattleBuilding& building, std::int32_t remainHp) {
        DamageCommand hit{};
        hit.Damage = 10, hit.RemainHp = remainHp;
        building.ReceivedDamage(hit);
    }

    // Whoever PutUp names as the owner. Tests point it at a second player to get a building of
    // his.
    BenchPlayer* owner;
    // The rows keep their changes within a test, so a flag set for one building also counts for
    // the next.
    Ostravins::Master::BuildingMasterData master;
    Ostravins::Master::BuildingTuningData tuning;
};

TEST_F(BuildingMindTest, OneStrikesBackWhenItIsHurtAndThenRests) {
    tuning.Interval = 2000;  // milliseconds
    BattleBuilding& building = *PutUp(Watchtower, TakesRevenge);
    ASSERT_TRUE(building.IsEnableAI());
    // This blow falls before the building has been at rest. It is not answered later either, when
    // ToIdle has been called.
    Hurt(building, 90);
    StepBuildings(3);
    EXPECT_EQ(Actions(), 0u) << "it has not been at rest yet";
    building.ToIdle();
    StepBuildings(3);
    EXPECT_EQ(Actions(), 0u) << "an old blow is forgotten";
    Hurt(building, 80);
    StepBuildings(1);
    EXPECT_EQ(Actions(), 1u);
    EXPECT_EQ(building.CurState(), State::Action);
    // 45 steps see the action through. With the 30 below, 76 have gone since it struck, and the
    // pause of 2000 takes 120 at sixty steps a second.
    StepBuildings(45);
    ASSERT_EQ(building.CurState(), State::Idle);
    Hurt(building, 70);
    StepBuildings(30);
    EXPECT_EQ(Actions(), 0u) << "it gathers strength";
    // These bring the count to 136, past the pause.
    StepBuildings(60);
    Hurt(building, 60);
    StepBuildings(1);
    EXPECT_EQ(Actions(), 1u);
}

TEST_F(BuildingMindTest, ATowerShootsAtWhoeverEntersItsRing) {
    owner->ActorParameter()->BuildingDamage = 130;
    // Ranges are in centimetres, so the ring runs from 2 m to 10 m around the tower at the origin.
    // near at 1.5 m is too close, far at 11 m too far, and hidden at 5 m is within but not to be
    // seen.
    tuning.Interval = 60, tuning.SearchRangeNear = 200, tuning.SearchRangeFar = 1000;
    Enemy *near = Spawn(1, Slime, {1.5f, 0, 0}), *far = Spawn(2, Slime, {0, 0, 11}),
          *hidden = Spawn(3, Slime, {0, 0, 5});
    // None of them may walk, or the distances would change.
    for (Enemy* mob : {near, far, hidden}) mob->SetIsEnableAI(false);
    StepBattle(2);
    hidden->SetHidden(true);
    BattleBuilding& tower = *PutUp(Watchtower, Shoots);
    EXPECT_EQ(tower.ActorParameter()->BuildingDamage, 130) << "as well as its owner taught it";
    StepBuildings(30);
    EXPECT_EQ(Actions(), 0u);
    // At 9 m far is the only visible one in the ring, so the command must name actor 2.
    far->SetPosition({0, 0, 9});
    StepBuildings(14);
    const auto told = Sent(ActionType::BuildingAction);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].BuildingActionCommand.BulidingId, 5u);
    EXPECT_EQ(told[0].BuildingActionCommand.TargetActorId, 2u);
    EXPECT_EQ(told[0].BuildingActionCommand.TargetActorType, ActorType::Enemy);
    EXPECT_TRUE(bsm.BulletManager()->GetActiveActors().empty()) << "it only lifts its bow";
    StepBuildings(14);
    ASSERT_EQ(bsm.BulletManager()->GetActiveActors().size(), 1u);
    EXPECT_LT(engine::Distance(bsm.BulletManager()->GetActiveActors().front()->Position(), far->Position()), 1);

    hidden->SetHidden(false);
    // A second mind on the same tower can be asked directly, without steps. hidden at 5 m wins
    // over far at 9 m, while near is closer still but within the inner border.
    BattleBuildingAttackAI mind(tower);
    mind.Setup(tuning);
    EXPECT_EQ(mind.SearchEnemy(), hidden) << "the nearest of the two";
    hidden->SetPosition({0, 0, 10});
    EXPECT_EQ(mind.SearchEnemy(), far) << "the border is outside";
}

TEST_F(BuildingMindTest, OthersFollowWhatItsOwnersDeviceDecided) {
    // The tower will belong to player 8, so this device must not decide for it, though a slime
    // stands well within range at 6 m.
    owner = Join(8, {0, 0, -3});
    Enemy* mob = Spawn(1, Slime, {0, 0, 6});
    mob->SetIsEnableAI(false);
    tuning.Interval = 60, tuning.SearchRangeFar = 1000;
    BattleBuilding& tower = *PutUp(Watchtower, Shoots);
    StepBuildings(60);
    EXPECT_EQ(Actions(), 0u) << "it is another player's";
    ActionCommandData told{};
    told.Begin(&ActionCommandData::BuildingActionCommand) = {5, ActorType::Enemy, 1};
    Buildings().OnActionFromRelayCommand(told);
    // Once told, it acts within one step and shoots like any other, but sends no command of its
    // own, which would only echo what was heard.
    StepBuildings(1);
    EXPECT_EQ(tower.CurState(), State::Action);
    StepBuildings(14);
    EXPECT_EQ(Actions(), 0u);
    ASSERT_EQ(bsm.BulletManager()->GetActiveActors().size(), 1u);
    EXPECT_TRUE(bsm.BulletManager()->GetActiveActors().front()->IsIgnoreAddDamage()) << "and his to report";

    // Heard while it still flies to its place.
    Ostravins::Master::BuildingBasisIds basis;
    basis.Id = 6901;
    // PutUp would wait until it has landed. Here the command finds it in the air after 2 steps, is
    // kept, and is carried out once the building stands.
    Buildings().BuildingImmediate(master, tuning, basis, owner->ActorId(), 6, {3, 0, 0}, bsm.ClientRoomFrame(), 6);
    StepBuildings(2);
    told.BuildingActionCommand.BulidingId = 6;
    Buildings().OnActionFromRelayCommand(told);
    EXPECT_EQ(Buildings().GetActor(6)->CurState(), State::Building);
    StepBuildings(12);
    EXPECT_EQ(Buildings().GetActor(6)->CurState(), State::Action);

    tuning.PutonTimeLineId = 1;
    // The spring is player 8's too. The action command it gets must not cost it the area.
    BattleBuilding& spring = *PutUp(Spring, Heals, 7, {-3, 0, 0});
    told.BuildingActionCommand.BulidingId = 7;
    Buildings().OnActionFromRelayCommand(told);
    StepBuildings(60);
    EXPECT_EQ(spring.AreaEffectType(), BattleBuilding::BuildingAreaEffect::Regenerate)
        << "it has its area all the same";
}

TEST_F(BuildingMindTest, AKennelSendsAsManyAsItMayAndReplacesTheFallen) {
    tuning.InitInterval = 1000, tuning.Interval = 2000, tuning.SummonLimit = 2, tuning.SummonMonsterId = 9001;
    BattleBuilding& kennel = *PutUp(Kennel, Sends);
    // Counts the spawn commands for 9001 that name building 5 as owner during the given steps.
    const auto sent = [&](int steps) {
        StepBuildings(steps);
        std::size_t hounds = 0;
        for (const auto& spawn : Sent(ActionType::SpawnActor))
            hounds += spawn.SpawnActorCommand.SpawnActorMasterId == 9001 && spawn.SpawnActorCommand.OwenerId == 5;
        return hounds;
    };
    EXPECT_EQ(sent(25), 1u) << "at once";
    EXPECT_EQ(sent(35), 0u);
    EXPECT_EQ(sent(60), 1u);
    // Two are out, so 300 steps bring no third. The pause runs out meanwhile, which is why the
    // replacement comes within 30 steps of a death.
    EXPECT_EQ(sent(300), 0u);
    // No hound is taken from the world; this only tells the kennel that one has fallen.
    kennel.DeadSummonMonaster();
    EXPECT_EQ(sent(30), 1u) << "the pause is over long since";
    kennel.DeadSummonMonaster();
    // The replacement began the pause anew. 2000 milliseconds are 120 steps, so 90 are too few,
    // and 60 more are enough.
    EXPECT_EQ(sent(90), 0u) << "now it takes longer";
    EXPECT_EQ(sent(60), 1u);
}

TEST_F(BuildingMindTest, ItsBarrelTurnsToAndFroAndTowardItsTarget) {
    // The barrel hangs on a model of the test's own, so only this mind turns it; the tower lends
    // the direction it faces.
    auto* model = engine::SceneObject::Make("model");
    auto* barrel = engine::SceneObject::Make("barrel", model);
    BattleBuilding& tower = *PutUp(Watchtower, Shoots);
    BattleBuildingBarrelAnimationAI mind(tower);
    Ostravins::Master::BuildingAnimation row;
    // Both are counted in steps: 10 for a whole swing of 60 degrees and 4 of rest at an end.
    row.RotateTime = 10, row.RotateWait = 4;
    mind.Setup(row, "barrel", {0, 60, 0}, *model);
    // remainder brings the angle to between -180 and 180, so 330 reads as -30.
    const auto angle = [&] { return std::remainder(barrel->LocalEuler().y, 360); };
    const auto turn = [&](int steps) {
        for (; steps > 0; --steps) mind.UpdateLogic();
        return std::lround(angle());
    };
    EXPECT_EQ(turn(5), 0) << "not before it stands";
    mind.StartAnimation();
    EXPECT_EQ(turn(2), 0);
    // From the middle only half the swing is left, 30 degrees in 5 steps. After the rest, 10 steps
    // take it through 60 degrees to -30.
    EXPECT_EQ(turn(5), 30);
    EXPECT_EQ(turn(4), 30) << "it waits at each end";
    EXPECT_EQ(turn(10), -30);
    const auto ahead = tower.Object()->Forward(), right = tower.Object()->Rotation() * engine::Right;
    std::vector<long> aimed;
    // The tower stands at the origin, so a direction times 6 is a place. Aiming goes 60 degrees to
    // a side, twice as far as the idle swing. Which side is left open; a target behind only has to
    // give the other one.
    for (const engine::Vec3& target : {ahead * 6.0f, -ahead * 6.0f, right * 6.0f}) {
        mind.Aim(target);
        aimed.push_back(turn(3));
    }
    EXPECT_EQ(std::abs(aimed[0]), 60);
    EXPECT_EQ(aimed[1], -aimed[0]);
    EXPECT_EQ(aimed[2], 0) << "on the line between both sides";
    // ResetAttackAngle does not snap the barrel back: it holds its aim for 4 steps and then turns
    // away. The second round aims again in the middle of that return.
    for (int time = 0; time < 2; ++time) {
        mind.Aim(ahead * 6.0f);
        mind.ResetAttackAngle();
        EXPECT_EQ(turn(4), aimed[0]);
        EXPECT_LT(std::abs(turn(5)), 60) << "back from where it aimed";
    }
}

TEST_F(BuildingMindTest, ASpringWorksOnWhoeverStandsInItAndLetsGoOfAll) {
    tuning.Interval = 300, tuning.PutonTimeLineId = 1, tuning.AreaAttackStatusEffectId = 130;
    BattleBuilding& spring = *PutUp(Spring, Heals);
    StepBuildings(40);
    ASSERT_EQ(spring.AreaEffectType(), BattleBuilding::BuildingAreaEffect::Regenerate);
    EXPECT_THAT(Effects(), testing::IsSupersetOf({"418", "406"}));
    const auto buffed = [&] {
        const auto& buffs = owner->ParamContainer()->StatusEffectContainer().BuildingBuffController().GetBuffDatas();
        return std::ranges::count_if(buffs, &BuildingBuffData::IsEnabled);
    };
    (void)Sent(ActionType::None);
    Enemy* mob = Spawn(1);
    // The test calls StartAreaEffect and EndAreaEffect itself, in place of an actor who walks in
    // and out.
    spring.StartAreaEffect(spring.AreaEffectType(), *mob);
    EXPECT_TRUE(Sent(ActionType::BuffRequest).empty()) << "it is for players";
    spring.StartAreaEffect(spring.AreaEffectType(), *owner);
    EXPECT_EQ(buffed(), 1);
    auto told = Sent(ActionType::BuffRequest);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_FALSE(told[0].BuffCommand.BuildingOff);
    EXPECT_EQ(told[0].BuffCommand.TargetActorId, 7u);
    owner->SetPosition({1, 0, 0});
    std::size_t heals = 0;
    // Two heals in 120 steps: one for every sixty, which is a second here.
    for (int i = 0; i < 120; ++i) {
        StepBuildings(1);
        for (const auto& hit : Sent(ActionType::HitEvent)) heals += hit.HitCommand.IsHeal;
    }
    EXPECT_EQ(heals, 2u) << "each second";
    owner->SetPosition({30, 0, 0});
    spring.EndAreaEffect(spring.AreaEffectType(), *owner);
    StepBuildings(5);
    (void)Sent(ActionType::None);
    EXPECT_EQ(buffed(), 0);
    // Ten steps longer than the pause between two heals, so one still due would show.
    StepBuildings(70);
    EXPECT_TRUE(Sent(ActionType::HitEvent).empty()) << "he has left";
    owner->SetPosition({1, 0, 0});
    spring.StartAreaEffect(spring.AreaEffectType(), *owner);
    EXPECT_EQ(buffed(), 1);
    (void)Sent(ActionType::None);
    // Death must free whoever is inside though nobody calls EndAreaEffect, or he would keep the
    // buff of a spring that is gone. The room hears it by the same command as at the start, now
    // with BuildingOff set.
    Hurt(spring, 0);
    EXPECT_EQ(buffed(), 0);
    told = Sent(ActionType::BuffRequest);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_TRUE(told[0].BuffCommand.BuildingOff);
    StepBuildings(2);
    EXPECT_THAT(Effects(), testing::Each(testing::Not(testing::AnyOf("418", "406"))));
}

TEST_F(BuildingMindTest, AWhirlHurtsAndPullsEnemies) {
    BattleBuilding& whirl = *PutUp(Watchtower, Heals);
    // The area comes from an event handed over by the test, not from a timeline, so the
    // Watchtower's row will do.
    timeline::BuildingAreaEffectEvent event{};
    event.EffectType = 3, event.TargetActorType = 1, event.AreaSize = 500, event.AreaValue = 501,
    event.AreaValue2 = 200;
    event.EffectId = 406;
    Enemy* mob = Spawn(1, Slime, {4, 0, 0});
    mob->SetIsEnableAI(false);
    StepBattle(2);
    whirl.OnSetAreaEffect(nullptr, event);
    whirl.StartAreaEffect(whirl.AreaEffectType(), *mob);
    // The whirl stands at the origin and the mob's own mind is off, so x shrinks by the pull.
    StepBattle(60);
    EXPECT_LT(mob->Position().x, 3) << "two metres a second";
    // StartAreaEffect is not called again. The building remembers who is inside, so another effect
    // ends the pull and the old one brings it back.
    for (const std::uint8_t next : {std::uint8_t{255}, std::uint8_t{3}}) {  // one that doesn't pull, and this one again
        event.EffectType = next;
        whirl.OnSetAreaEffect(nullptr, event);
        const float before = mob->Position().x;
        StepBattle(20);
        EXPECT_EQ(mob->Position().x < before - 0.3f, next == 3);
    }
    whirl.EndAreaEffect(whirl.AreaEffectType(), *mob);
    // Runs 30 steps and asks whether x fell by more than 0.1, so each call also moves the battle
    // on.
    const auto isPulled = [&] {
        const float before = mob->Position().x;
        StepBattle(30);
        return mob->Position().x < before - 0.1f;
    };
    EXPECT_FALSE(isPulled());
    whirl.StartAreaEffect(whirl.AreaEffectType(), *mob);
    // No EndAreaEffect comes this time: in its 2 steps the building must find out by itself that
    // the mob is no longer inside.
    mob->SetPosition({9, 0, 0});
    StepBuildings(2);
    EXPECT_FALSE(isPulled()) << "it was thrown out in the air";
}

TEST_F(BuildingMindTest, ADecoyDrawsAllHateFromItsOwner) {
    Enemy* mob = Spawn(1, Slime, {0, 0, 9});
    mob->SetIsEnableAI(false);
    StepBattle(2);
    mob->HateController().SetHate(ActorType::Player, 7, 40);
    tuning.InitialHate = 30;
    const auto hate = [&](ActorType type, std::uint32_t id) {
        // Whether it was found is ignored. For an actor the mob does not hate, the default value
        // stays and must read as 0.
        HateParameter found;
        mob->HateController().TryGetParameter(found, type, id);
        return found.Value;
    };
    master.IsWall = 1;
    PutUp(Scarecrow, Shakes, 5);
    EXPECT_EQ(hate(ActorType::Building, 5), 0) << "walls leave them cold";
    // IsWall is still set, so building 6 is both, and being a decoy must win.
    master.IsDecoy = 1;
    BattleBuilding& decoy = *PutUp(Scarecrow, Shakes, 6);
    // The owner's 40 and its own InitialHate of 30.
    EXPECT_GE(hate(ActorType::Building, 6), 70);
    // Spawned when the decoy already stands, this one has no hate to hand over, so only the
    // InitialHate counts.
    Enemy* late = Spawn(2, Slime, {0, 0, 12});
    HateParameter found;
    EXPECT_TRUE(late->HateController().TryGetParameter(found, ActorType::Building, 6));
    EXPECT_EQ(found.Value, 30) << "who comes later hates what stands there";
    EXPECT_LE(hate(ActorType::Player, 7), 2);
    decoy.ToIdle();
    Hurt(decoy, 50);
    EXPECT_EQ(decoy.CurState(), State::Action) << "it shakes";
    // The second blow falls 8 steps into dying and must not begin the death again; 16 steps after
    // the first one it is over.
    for (int blow = 0; blow < 2; ++blow) {
        Hurt(decoy, 0);
        EXPECT_EQ(decoy.CurState(), State::Dead);
        StepBuildings(8);
    }
    EXPECT_EQ(decoy.CurState(), State::None) << "it falls once";
}

TEST_F(BuildingMindTest, TheRoomHearsWhatABossHasTrampled) {
    BattleBuilding& building = *PutUp(Watchtower, Heals);
    (void)Sent(ActionType::None);
    // The building is dead at once and sends the command itself. It waits for no answer and is
    // gone after 20 steps, unlike one that wears out, which stays until ReceiveDestroyCommand.
    building.DestroyFromBuildingDestroyer();
    EXPECT_TRUE(building.IsDead());
    EXPECT_EQ(Sent(ActionType::DestroyBuilding).size(), 1u);
    StepBuildings(20);
    EXPECT_EQ(Buildings().GetActor(5), nullptr);
}

TEST_F(BuildingMindTest, ItIsThrownToItsPlaceInABow) {
    master.BuildingId = master.TimeLineNameId = Watchtower;
    master.Type = Heals;
    master.ReadyScaleX = master.ReadyScaleY = master.ReadyScaleZ = 20;
    Ostravins::Master::BuildingBasisIds basis;
    basis.Id = 6901;
    // PutUp would step past the flight, so it is begun here and sampled after each of the twelve
    // steps. The place lies at height 0, so highest is the rise of the bow.
    Buildings().BuildingImmediate(master, tuning, basis, owner->ActorId(), 5, {4, 0, 0}, bsm.ClientRoomFrame(), 5);
    float highest = 0;
    std::vector<float> sizes;
    for (int i = 0; i < 12; ++i) {
        StepBuildings(1);
        highest = std::max(highest, Buildings().GetActor(5)->Position().y);
        sizes.push_back(Buildings().GetActor(5)->Object()->LocalScale().x);
    }
    EXPECT_NEAR(highest, 0.5f, 0.1f);
    EXPECT_LT(engine::Distance(Buildings().GetActor(5)->Position(), {4, 0, 0}), 0.01f);
    EXPECT_TRUE(std::ranges::is_sorted(sizes)) << "it grows";
    EXPECT_EQ(sizes.back(), 1);
}

TEST_F(BuildingMindTest, ItWearsOutAndGoesWhenTheRoomHasHeard) {
    tuning.SlipDamage = 20;
    constexpr std::size_t partsOfOne = 2;
    // Both orders: first it dies by itself and hears the command afterwards, then it is told while
    // still alive.
    for (const bool isToldFirst : {false, true}) {
        BattleBuilding* building = PutUp(Watchtower, Heals);
        // 7 is the owner's id, not the building's.
        Buildings().CancelBuilding(7);
        StepBuildings(2);
        EXPECT_EQ(Buildings().GetActor(5), building) << "only what he still carries is dropped";
        EXPECT_TRUE(StandsInTheWay(*building));
        // The second round puts up id 5 again, so parts left over from the first would raise the
        // number above 2.
        const std::size_t parts = building->Object()->AllInChildren<HitCollisionController>(true).size();
        EXPECT_EQ(parts, partsOfOne) << "nothing is left of the one before";
        // So little life is left that SlipDamage ends it within the 900 steps allowed.
        building->ActorParameter()->Hp = 30;
        if (isToldFirst) building->ReceiveDestroyCommand(0);
        else ASSERT_TRUE(StepUntil([&] { return StepBuildings(1), building->IsDead(); }, 900));
        StepBuildings(14);
        EXPECT_THAT(Effects(), testing::Contains("2")) << "it breaks";
        EXPECT_FALSE(StandsInTheWay(*building));
        for (const auto& trigger : building->HitCollisionController()->DefenseHitTriggers())
            EXPECT_FALSE(trigger->IsEnabled()) << "and cannot be hit again";
        EXPECT_EQ(Buildings().GetActor(5), building);
        // 18 steps after its end the one that was told is removed. The other rests in State::None
        // and stays listed until the command comes.
        StepBuildings(4);
        EXPECT_EQ(Buildings().GetActor(5), isToldFirst ? nullptr : building);
        if (!isToldFirst) {
            EXPECT_EQ(building->CurState(), State::None);
            building->ReceiveDestroyCommand(0);
            StepBuildings(2);
            EXPECT_EQ(Buildings().GetActor(5), nullptr);
        }
    }
}

TEST_F(BuildingMindTest, EachHitIsToldByOneDevice) {
    // Kept because PutUp takes the owner from the member, which is about to name player 8.
    BenchPlayer* mine = owner;
    BattleBuilding& myTower = *PutUp(Watchtower, Heals, 5, {2, 0, 0});
    owner = Join(8, {0, 0, -3});
    BattleBuilding& hisTower = *PutUp(Watchtower, Heals, 6, {4, 0, 0});
    Enemy *mob = Spawn(1), *other = Spawn(2, Slime, {3, 0, 3});
    for (Enemy* enemy : {mob, other}) enemy->SetIsEnableAI(false);
    StepBattle(2);
    bsm.SetMapManager(engine::SceneObject::Make("map")->Add<MapManager>());
    // Raises one hit and counts how often this device sends it; older commands are dropped first.
    const auto told = [&](ActorBase& offense, ActorBase& defense) {
        (void)Sent(ActionType::None);
        bsm.HitEventManager()->OnRiseHitEventWithoutCollision(10001, 1, false, offense, defense, {}, {}, {}, 0);
        StepBattle(2);
        return Sent(ActionType::HitEvent).size();
    };
    // A player's device tells the hits he or his building gives and takes. The pairs below
    // therefore yield 1 for player 7 and 0 for player 8, whose own device would tell them.
    EXPECT_EQ(told(*mine, *mob), 1u);
    EXPECT_EQ(told(*owner, *mob), 0u);
    EXPECT_EQ(told(myTower, *mob), 1u);
    EXPECT_EQ(told(hisTower, *mob), 0u);
    EXPECT_EQ(told(*mob, *mine), 1u);
    EXPECT_EQ(told(*mob, *owner), 0u);
    EXPECT_EQ(told(*mob, myTower), 1u);
    EXPECT_EQ(told(*mob, hisTower), 0u);
    // Among themselves whoever keeps the area tells.
    EXPECT_EQ(told(*mob, *other), 1u) << "nobody does";
    bsm.MapManager()->ChangeAreaOwener(1, 8);
    EXPECT_EQ(told(*mob, *other), 0u);
    bsm.MapManager()->ChangeAreaOwener(1, 7);
    EXPECT_EQ(told(*mob, *other), 1u);
}

TEST_F(BuildingMindTest, HitsOfOneMomentStrikeEnemiesFirst) {
    Enemy *mob = Spawn(1), *other = Spawn(2, Slime, {3, 0, 3});
    for (Enemy* enemy : {mob, other}) enemy->SetIsEnableAI(false);
    StepBattle(2);
    (void)Sent(ActionType::None);
    // Raised in just the reverse of the wanted order, so a queue that kept the order of raising
    // would fail.
    const std::pair<ActorBase*, ActorBase*> blows[] = {{mob, other}, {mob, owner}, {owner, owner}, {owner, mob}};
    for (const auto& [offense, defense] : blows)
        bsm.HitEventManager()->OnRiseHitEventWithoutCollision(10001, 1, false, *offense, *defense, {}, {}, {}, 0);
    StepBattle(2);
    std::vector<std::pair<std::uint32_t, std::uint32_t>> order;
    for (const auto& hit : Sent(ActionType::HitEvent))
        order.emplace_back(hit.HitCommand.OffenseActorId, hit.HitCommand.DefenseActorId);
    // Striker first, then the struck, with 7 the player and 1 and 2 the slimes: player on enemy,
    // player on player, enemy on player, enemy on enemy.
    EXPECT_THAT(order, ElementsAre(std::pair(7, 1), std::pair(7, 7), std::pair(1, 7), std::pair(1, 2)));
}

}  // namespace
