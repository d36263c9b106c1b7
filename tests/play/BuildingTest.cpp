/*
 * Plays battles in which the player lifts a building with one press and throws it down with
 * another, and follows what it then does. PlayToBattleWith teaches the skills and waits for a
 * slime, PutUp does both presses, and Find tells when a building stands. Other tests stop between
 * the presses, to see what a blow, a lack of room or a departure does to a building still in hand.
 * What others in the room do is fed in as relay messages. Timing is left to PlayUntil wherever the
 * game decides when something happens.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <optional>
#include <utility>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/TimeLineData.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/messages/BattleMarker.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/BuildingBuffController.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/StatusEffectContainer.h"
#include "battle/world/SummonMonsterManager.h"
#include "engine/Input.h"
#include "engine/Media.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/TableContainer.h"
#include "masterdata/JobRows.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/ActionMessages.h"
#include "realtime/SocketRoom.h"
#include "realtime/SpawnMessages.h"
#include "realtime/WorldSyncMessages.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Drawing.h"
#include "tests/support/FightDiary.h"
#include "tests/support/RoomTalk.h"
#include "tests/support/RoomWords.h"
#include "tests/support/Transcript.h"
#include "tests/support/Pictures.h"
#include "tests/support/Witness.h"

namespace {

using engine::Driver;

/// What a player puts up with his skills.
class BuildingTest : public BattleTest {
protected:
    // A building's number is both the skill that is taught and the MasterId of what is put up, so
    // PutUp and Find can take the same constant. Slime is an enemy's MasterId, Hunter and Mage are
    // jobs.
    static constexpr std::uint32_t Watchtower = 6001, Wall = 6002, Kennel = 6004, Scarecrow = 6005, Slime = 100010001,
                                   Spring = 6003, Hunter = 210100, Mage = 310100;

    /// In that job, with these in the first places of his palette.
    testing::AssertionResult PlayToBattleWith(std::uint32_t job, const std::vector<std::uint32_t>& skills) {
        // Two runs are needed. The first reaches Home, after which the viewer's id is read and his
        // skills are taught; the second starts over and enters the battle with them.
        Start();
        if (auto arrived = PlayTo("Home"); !arrived) return arrived;
        Teach(AppDelegator::Instance()->ConfigInstance()->ViewerID(), job, skills);
        Start();
        if (auto begun = PlayToBattle(); !begun) return begun;
        // The tests use FindSlime without asking for null, so the battle counts as begun only when
        // a slime lives.
        return PlayUntil([] { return FindSlime() != nullptr; }, 20);
    }
    // Finds a building that already stands. One still carried is among the active actors too, but
    // its AI is off, so it is passed over and the answer is null.
    static BattleBuilding* Find(std::uint32_t kind) {
        for (const auto& building : Battle()->BattleBuildingManager()->GetActiveActors())
            if (building->MasterId() == kind && building->IsEnableAI()) return building;
        return nullptr;
    }
    // Dead slimes can still be among the active actors and are skipped.
    static Enemy* FindSlime() {
        for (const auto& enemy : Battle()->EnemyManager()->GetActiveActors())
            if (enemy->MasterId() == Slime && !enemy->IsDead()) return enemy;
        return nullptr;
    }
    // One enabled defence trigger is enough to be hit.
    static bool CanBeHit(const BattleBuilding& building) {
        return std::ranges::any_of(building.HitCollisionController()->DefenseHitTriggers(), [](const auto& trigger) {
            return trigger->IsEnabled();
        });
    }
    /// Lifted with one press and thrown down with another.
    testing::AssertionResult PutUp(int slot, std::uint32_t kind) {
        // The slot is pressed until a press is taken, for it may still be recovering. Then
        // tapAction is pressed at each step where the building can be put, until Find sees it
        // stand. Each half has its own limit of 20.
        const std::string button = "skillSlots" + std::to_string(slot);
        if (auto lifted = PlayUntil([&] { return Driver::Press(button); }, 20); !lifted) return lifted;
        return PlayUntil(
            [&] {
                if (Own()->CanPutOnBuilding()) Driver::Press("tapAction");
                return Find(kind) != nullptr;
            },
            20);
    }
};

TEST_F(BuildingTest, AMobStrikesADecoyInsteadOfItsOwner) {
    ASSERT_TRUE(PlayToBattleWith(Hunter, {Scarecrow}));
    // A blow would take the building out of his hands, so he is invincible while he puts it up.
    // That ends below, and the mob must prefer the decoy to an owner who can be hurt.
    Own()->IncrInvincibleCount();
    const engine::Vec3 place = Own()->Position();
    Witness witness(*Own());
    ASSERT_TRUE(PutUp(0, Scarecrow));
    EXPECT_EQ(witness.Tell(), "BuildingUp, Building; sounds 49; shakes");
    EXPECT_LT(engine::Distance(Own()->Position(), place), 0.3f) << "there was room before him";
    Own()->DecrInvincibleCount();
    const BattleBuilding& decoy = *Find(Scarecrow);
    Enemy& mob = *FindSlime();
    mob.SetPosition(decoy.Position() + engine::Vec3(0, 0, 3));
    const std::int64_t worn = 10;  // by time alone it loses less at once
    std::int64_t before = decoy.ActorParameter()->Hp;
    EXPECT_TRUE(PlayUntil(
        [&] {
            // Compared with the last step, not with the start, so slow wear doesn't add up to a
            // strike. From 500 to 498 is wear; from 498 to 488 is a blow, as 488 <= 498 - 10. The
            // mob must have a building as its target at the same moment.
            const bool isStruck = decoy.ActorParameter()->Hp <= before - worn;
            before = decoy.ActorParameter()->Hp;
            return isStruck && mob.TargetActorType() == Ostravins::ActorType::Building;
        },
        30));
}

TEST_F(BuildingTest, ABlowTakesAwayWhatIsCarriedButNotWhatIsThrown) {
    ASSERT_TRUE(PlayToBattleWith(Hunter, {Watchtower}));
    // Presses the slot until he holds a building, then only waits until it could be put down. It
    // stops there and leaves the throwing to the caller.
    const auto lift = [this] {
        return PlayUntil(
            [] {
                if (Own()->HaveReadyBuilding()) return Own()->CanPutOnBuilding();
                Driver::Press("skillSlots0");
                return false;
            },
            20);
    };
    const auto* place = world.Find<BattleMarker>(true);
    // A hidden marker still has a sprite, so its name counts only while the marker is active.
    const auto shown = [place] {
        return place->Object()->IsActive() ? place->Object()->Get<engine::SpriteRenderer>()->sprite->Name() : "";
    };
    EXPECT_EQ(shown(), "");
    EXPECT_EQ(Weapons(*Own()), 1);
    ASSERT_TRUE(lift());
    EXPECT_EQ(Weapons(*Own()), 0);
    // Taken from the active actors, since Find doesn't see a building in hand.
    EXPECT_FALSE(CanBeHit(*Battle()->BattleBuildingManager()->GetActiveActors().front()));
    EXPECT_EQ(Battle()->BattleBuildingManager()->GetActiveActors().front()->Object()->LocalScale().x, 0.5f);
    EXPECT_EQ(shown(), "Tap to build");
    // He is shifted by 1 through the scene object, as by a push and not by his own walking. His
    // move target has to follow to within 0.1, or he would be bound for the old place.
    Own()->Object()->SetPosition(Own()->Position() + engine::Vec3(0, 0, 1));  // an enemy comes by
    StepSeconds(1);
    EXPECT_LT(engine::Distance(Own()->MoveTargetPosition(), Own()->Position()), 0.1f) << "others were told";
    // Begins to listen just before the blow, so the talk holds what the blow caused.
    RoomTalk talk(local.Relay());
    Own()->Wince(false);
    StepSeconds(2);
    EXPECT_THAT(talk.Tell(), testing::Contains(testing::HasSubstr("ActorReadySkill")))
        << "others heard of the blow first";
    EXPECT_EQ(shown(), "");
    EXPECT_TRUE(Battle()->BattleBuildingManager()->GetActiveActors().empty());
    EXPECT_EQ(Weapons(*Own()), 1);
    ASSERT_TRUE(lift());
    const BattleBuilding& thrown = *Battle()->BattleBuildingManager()->GetActiveActors().front();
    Own()->BuildingByInput();
    // From here the player is already building while the tower is not yet down. A blow in this gap
    // must not take it away, unlike the blow above, which came while he merely carried it.
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Building; }, 1));
    EXPECT_EQ(thrown.CurState(), BattleBuilding::State::ReadyBuilding) << "he still swings it";
    Own()->Wince(false);
    EXPECT_TRUE(PlayUntil([] { return Find(Watchtower) != nullptr; }, 5));
    EXPECT_TRUE(CanBeHit(*Find(Watchtower)));
    EXPECT_EQ(shown(), "");
    EXPECT_GT(Driver::Find("skillSlots0/timerImage")->Get<engine::Image>()->fillAmount, 0) << "the next takes its time";
    EXPECT_EQ(PicturesOf(*Driver::Find("mapTypeRoots1", false)), "4") << "in his colour on the map";
}

TEST_F(BuildingTest, NothingIsPutWhereThereIsNoRoom) {
    ASSERT_TRUE(PlayToBattleWith(Hunter, {Watchtower}));
    Own()->IncrInvincibleCount();
    const engine::Vec3 place(40, 0, 0);
    Enemy *slime = FindSlime(), *goblin = nullptr;
    for (const auto& enemy : Battle()->EnemyManager()->GetActiveActors())
        if (enemy->DevelopName() == "Goblin archer") goblin = enemy;
    ASSERT_TRUE(slime && goblin);
    // Both stay where they are put, so the room around him is known exactly.
    for (Enemy* mob : {slime, goblin}) mob->SetIsEnableAI(false);
    const auto* mark = world.Find<BattleMarker>(true);
    // Puts him back on the spot first, because making room may have moved him. The marker gets 0.2
    // seconds to change before it is read.
    const auto stand = [&] {
        Own()->SetPosition(place);
        Own()->Object()->LookAt(place + engine::Forward);
        StepSeconds(0.2);
        return mark->Object()->Get<engine::SpriteRenderer>()->sprite->Name();
    };
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("skillSlots0"); }, 20));
    ASSERT_TRUE(PlayUntil([] { return Own()->CanPutOnBuilding(); }, 5));
    EXPECT_EQ(stand(), "Tap to build");
    slime->SetPosition(place + engine::Forward * 1.8f);
    EXPECT_EQ(stand(), "Tap to build") << "he steps back";
    // With the slime 1.8 before him and the goblin 1.5 behind, he can't step back any more.
    goblin->SetPosition(place - engine::Forward * 1.5f);
    EXPECT_EQ(stand(), "No room");
    // The press itself is taken, but two seconds later no tower may stand.
    ASSERT_TRUE(Driver::Press("tapAction"));
    StepSeconds(2);
    EXPECT_FALSE(Find(Watchtower));
    // The slime stays in front. Room behind him alone must be enough.
    goblin->SetPosition(place - engine::Forward * 9.0f);
    // Called for its effect: he stands on the spot again and has time to notice the room.
    stand();
    ASSERT_TRUE(Driver::Press("tapAction"));
    EXPECT_TRUE(PlayUntil([] { return Find(Watchtower) != nullptr; }, 5));

    // His party has put up as many as a battle holds.
    Ostravins::SyncBuildingElementSocketType wall;
    wall.SkillId = Wall, wall.SkillLevel = 1, wall.OwnerActorId = Own()->ActorId();
    wall.SpawnFrame = Battle()->ClientRoomFrame();
    // Twenty walls with the ids 100 to 119, registered as if the relay had told of them. Each
    // needs its own id to count as a building of its own.
    for (wall.SpawnStartId = 100; wall.SpawnStartId < 120; ++wall.SpawnStartId)
        Battle()->ActionHistoryManager()->RegistSyncBuildingCommandFromRelay(Battle()->GameFrame(), wall);
    // Presses the slot at each step and then looks at his state. The limit is long, as the slot is
    // still recovering from the tower just built.
    ASSERT_TRUE(PlayUntil(
        [] { return Driver::Press("skillSlots0"), Own()->CurState() == ::Player::State::ReadyBuilding; }, 60));
    StepSeconds(3);
    // He began to lift, but it came to nothing: he is idle again with his weapon in hand.
    EXPECT_EQ(Own()->CurState(), ::Player::State::Idle);
    EXPECT_EQ(Weapons(*Own()), 1);
}

TEST_F(BuildingTest, WhatAnotherHasLiftedGoesWithHim) {
    using namespace Ostravins;
    constexpr int other = 21;
    ASSERT_TRUE(PlayToBattleWith(Hunter, {Watchtower}));
    Own()->IncrInvincibleCount();
    StepSeconds(3);
    WorldSyncPlayerSocketType shown;
    shown.ActorId = other, shown.CurrentHp = 500, shown.JobLevel = 3, shown.AreaId = 1;
    shown.JobId = Own()->ParamContainer()->BaseId();
    auto& players = *Battle()->PlayerManager();
    // The quest has to know the user before his actor is made.
    players.AddQuestUserData(other, 1);
    players.CreateSyncActorPlayer(shown);
    // His figure loads over several steps, and the messages below need it to be there.
    ASSERT_TRUE(PlayUntil([&] { return players.GetActor(other) && players.GetActor(other)->IsAvatarLoaded(); }, 5));
    const ::Player& he = *players.GetActor(other);
    ActorReadySkillElementSocketType lift;
    lift.ActorNr = other, lift.SkillOwenerActorId = other, lift.SkillId = Watchtower, lift.SkillLevel = 1;
    // The id is made from a running number and the actor. The message that puts the tower down
    // repeats it, which ties both to the same building.
    lift.SpawnStartId = OstravinsSharedUtil::ConvertActorIdToWithUserActorId(1, other);
    ActorCoordinateForMySelfElementSocketType walk;
    walk.ActorNr = other, walk.ArrivalFrame = 60, walk.CurrentPosition = he.Position();
    walk.TargetPosition = he.Position() + engine::Vec3(3, 0, 0);
    RoomSays(*Battle(), lift, walk);  // over a slow line both come at once
    // Lifting must not swallow the walk that came with it: he has to get within 0.3 of a goal 3
    // away.
    EXPECT_TRUE(PlayUntil([&] { return engine::Distance(he.Position(), walk.TargetPosition) < 0.3f; }, 5));
    StepSeconds(0.5);
    // A reference to the living list, so the later sizes are read from it as they change.
    const auto& buildings = Battle()->BattleBuildingManager()->GetActiveActors();
    ASSERT_EQ(buildings.size(), 1u);
    // The tower was lifted at his old place and has to come along.
    EXPECT_LT(engine::Distance(buildings.front()->Position(), he.Position()), 3);
    // Stops as soon as the tower can be put; until then it presses the slot, and the comma makes
    // that branch false.
    ASSERT_TRUE(PlayUntil([] { return Own()->CanPutOnBuilding() || (Driver::Press("skillSlots0"), false); }, 20));
    ASSERT_EQ(buildings.size(), 2u);
    EXPECT_NE(buildings[0]->GetBulletId(), buildings[1]->GetBulletId()) << "or one tower's shots hit for the other";
    Own()->CancelReadyBuilding(true);
    StepSeconds(0.5);
    ASSERT_EQ(buildings.size(), 1u) << "each puts away his own";
    EXPECT_EQ(buildings.front()->OwenerActorId(), he.ActorId());
    ActorUseSkillElementSocketType put;
    put.ActorNr = other, put.SkillOwenerActorId = other, put.SkillId = Watchtower, put.SkillLevel = 1;
    put.SpawnStartId = lift.SpawnStartId, put.TargetPosition = he.Position() + engine::Vec3(0, 0, 2);
    // Now he is sent the other way, again in the same breath as the building.
    walk.TargetPosition = he.Position() - engine::Vec3(3, 0, 0);
    RoomSays(*Battle(), put, walk);
    EXPECT_TRUE(PlayUntil([&] { return engine::Distance(he.Position(), walk.TargetPosition) < 0.3f; }, 5));
    // Five away from him, so that the two marks on the small map don't cover each other.
    Own()->SetPosition(he.Position() - engine::Vec3(0, 0, 5));
    Step(2);
    Drawing screen;
    screen.Draw();
    const auto colour = [&](const ActorBase& actor) {  // on the small map
        // Four pixels on the small map for each unit of the world, counted from its middle, where
        // the own player is. Someone 5 ahead is looked for at an offset of (0, 20).
        constexpr float scale = 4;
        const engine::Vec3 way = (actor.Position() - Own()->Position()) * scale;
        return screen.At(engine::Vec2(Driver::Find("smallView")->Position()) + engine::Vec2(way.x, way.z));
    };
    EXPECT_NE(colour(he), colour(*Own()));
    EXPECT_EQ(colour(*buildings.front()), colour(he)) << "whose it is";
    EXPECT_TRUE(CanBeHit(*buildings.front())) << "it holds arrows back from everybody";
    // The running number 2 makes this a second building, still in his hands when he leaves. The
    // first one stands and has to remain.
    lift.SpawnStartId = OstravinsSharedUtil::ConvertActorIdToWithUserActorId(2, other);
    RoomSays(*Battle(), lift);
    ASSERT_TRUE(PlayUntil([&] { return buildings.size() == 2; }, 3));
    Relay::SocketPlayer gone("Ada", other, false, {});
    Battle()->OnEventLeaveFromRelay(gone);
    StepSeconds(1);
    ASSERT_EQ(buildings.size(), 1u) << "he takes along what he carries";
    EXPECT_EQ(buildings.front()->ActorId(), put.SpawnStartId);
}

TEST_F(BuildingTest, ATowerAndAHoundFightForThePlayer) {
    ASSERT_TRUE(PlayToBattleWith(Hunter, {Watchtower, Kennel}));
    Transcript fight("buildings", "fights");
    FightDiary diary(*Battle());
    // Each row names the slot, the building and what the struck mob must show and sound like.
    for (const auto& [slot, kind, told] : {std::tuple(0, Watchtower, "shines 1, 401; sounds 1601050, 1601130"),
                                           std::tuple(1, Kennel, "sounds 1601420, 1601480")}) {
        ASSERT_TRUE(PutUp(slot, kind)) << kind;
        const engine::Vec3 place = Find(kind)->Position();
        Enemy& mob = *FindSlime();
        Witness witness(*Find(kind)), victim(mob);
        // Empty until the kennel has sent a hound, as there is nobody to watch before.
        std::optional<Witness> hound;
        const std::int64_t before = mob.ActorParameter()->Hp;
        EXPECT_TRUE(PlayUntil(
            [&] {
                const auto& hounds = Battle()->SummonMonsterManager()->GetActiveActors();
                if (kind == Kennel && hounds.empty()) return false;
                if (kind == Kennel && !hound) hound.emplace(*hounds.front());
                // The mob is put back 4 away at each step, so it can't wander out of reach before
                // it is hurt.
                mob.SetPosition(place + engine::Vec3(0, 0, 4));
                return mob.ActorParameter()->Hp < before;
            },
            30))
            << kind;
        EXPECT_THAT(victim.Tell(), testing::HasSubstr(told));
        if (hound) EXPECT_THAT(hound->Tell(), testing::HasSubstr("Attack1"));
        EXPECT_THAT(witness.Tell(), testing::StartsWith(kind == Watchtower ? "Action1; " : "sounds"));
        const std::string name = kind == Watchtower ? "watchtower" : "kennel";
        fight.Write("A " + name, diary.Tell());
        // A blow without a weapon, with the mob as its source, wide enough to take in the building
        // beside it.
        timeline::AttackNoWeaponEvent quake{};
        quake.DamageParamId = 10012, quake.CollisionType = timeline::CollisionKind::Sphere, quake.CollisionWidth = 900;
        Battle()->BattleLogic()->AttackNoWeaponCollision(quake, mob, nullptr);
        StepSeconds(0.5);
        fight.Write("The ground quakes beside the " + name, diary.Tell());
        (void)witness.Tell();
        BattleBuilding* building = Find(kind);
        // The quake may have brought it down already, and then there is nothing left to destroy.
        if (building) building->DestroyFromBuildingDestroyer();
        StepSeconds(0.5);
        EXPECT_THAT(witness.Tell(), testing::HasSubstr("shines 2")) << "it crumbles";
        fight.Write("The " + name + " crumbles", diary.Tell());
        StepSeconds(2);
    }
    // Left with 5 HP, so that their end by age needn't be waited for through a whole life.
    for (const auto& hound : Battle()->SummonMonsterManager()->GetActiveActors()) hound->ActorParameter()->Hp = 5;
    diary.Tell();
    StepSeconds(6);
    fight.Write("A hound grows old", diary.Tell());
    // The enemies are set to another area, so that none strikes the tower from his hands.
    for (Enemy* enemy : Battle()->EnemyManager()->GetActiveActors()) enemy->SetAreaId(2);
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("skillSlots0"), Own()->HaveReadyBuilding(); }, 30));
    StepSeconds(1);
    diary.Tell();
    // Dragged rather than tapped: he moves with the tower and keeps it.
    Driver::DragOn("tapAction", {200, 0}, 1);
    StepSeconds(1);
    fight.Write("He carries a tower", diary.Tell());
    // The quest ends while the tower is still in hand, and the diary takes down what becomes of
    // it.
    Battle()->SetBattleResult(Ostravins::BattleResultType::Win, Boss());
    StepSeconds(2);
    fight.Write("The quest is won meanwhile", diary.Tell());
    EXPECT_EQ(fight.Changes(), "");
}

TEST_F(BuildingTest, ForEachHoundThatFallsItsKennelSendsAnotherOne) {
    ASSERT_TRUE(PlayToBattleWith(Hunter, {Kennel}));
    Own()->IncrInvincibleCount();
    ASSERT_TRUE(PutUp(0, Kennel));
    const auto& hounds = Battle()->SummonMonsterManager()->GetActiveActors();
    // Time for the kennel to send out its hounds; the number reached is the one it must come back
    // to.
    StepSeconds(8);
    const std::size_t all = hounds.size();
    ASSERT_GT(all, 0u);
    Ostravins::DestroyActorElementSocketType fall;
    // The message wants the actor's type packed into the id, so the bare id of the hound won't do.
    fall.DestroyActorID =
        OstravinsSharedUtil::ConvertActorIdToWithType(hounds.front()->ActorId(), Ostravins::ActorType::SummonMonster);
    RoomSays(*Battle(), fall);
    // The loss has to be seen first. Until the message has worked the count still equals all, and
    // the next check would pass at once.
    ASSERT_TRUE(PlayUntil([&] { return hounds.size() < all; }, 5));
    EXPECT_TRUE(PlayUntil([&] { return hounds.size() == all; }, 15));
}

TEST_F(BuildingTest, AskedForOnLandingItIsLifted) {
    ASSERT_TRUE(PlayToBattleWith(Hunter, {Watchtower}));
    Own()->IncrInvincibleCount();  // a hit would free the palette
    StepSeconds(3);                // until the palette has unfolded
    engine::Vec3 corners[4];
    Driver::Find("skillSlots0")->WorldCorners(corners);
    const engine::Vec2 slot = engine::Vec2(corners[0] + corners[2]) * 0.5f;
    Own()->KnockBack(Own()->Position() + engine::Forward, 10, 10, false, false);
    StepSeconds(0.3);
    // The finger goes down while he is still knocked back and lifts only once he is idle, so the
    // press spans the landing.
    engine::Input::FeedTouch(0, slot, engine::TouchPhase::Began);
    ASSERT_TRUE(world.StepUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 60));
    engine::Input::FeedTouch(0, slot, engine::TouchPhase::Ended);
    StepSeconds(3);
    EXPECT_TRUE(Own()->HaveReadyBuilding()) << "the palette waits for ever";
}

TEST_F(BuildingTest, ASpringHealsAndStrengthensWhoeverStandsBesideIt) {
    constexpr std::uint32_t fireBall = 3001, swordWave = 7001;
    ASSERT_TRUE(PlayToBattleWith(Mage, {Spring, fireBall, swordWave}));
    const engine::Vec3 place(0, 0, -8);  // at the base he heals by himself
    Own()->SetPosition(place);
    ASSERT_TRUE(PutUp(0, Spring));
    // Lowered by each hit as well as raised by each healing, so any rise between two steps counts.
    // With 100, 95, 135 the last step ends the wait, though the slime hurt him in between.
    std::int64_t before = Own()->ActorParameter()->Hp;
    Witness witness(*Own());
    EXPECT_TRUE(PlayUntil(
        [&] {
            Own()->SetPosition(place);  // the slime hurts him, and pushes
            FindSlime()->SetPosition(place + engine::Vec3(0, 0, 1));
            const std::int64_t hp = Own()->ActorParameter()->Hp;
            return std::exchange(before, hp) < hp;
        },
        30));
    EXPECT_THAT(witness.Tell(), testing::HasSubstr("heal 40"));
    const auto& buffs = Own()->ParamContainer()->StatusEffectContainer().BuildingBuffController();
    EXPECT_TRUE(std::ranges::any_of(buffs.GetBuffDatas(), &BuildingBuffData::IsEnabled));
    EXPECT_EQ(PicturesOf(*Driver::Find("mapTypeRoots1", false)), "15, 4") << "a ring tells how far it reaches";
    constexpr const char* sign = "BattlePlayerOwnerUI/ailmentBuffIcons/icon0";
    EXPECT_TRUE(Driver::Shows(sign));
    auto& numbers = *Own()->ParamContainer();
    // The actual numbers are worked out on demand, so this must come before they are read.
    numbers.CalcDamageParam(Battle()->ClientRoomFrame(), Ostravins::UseDamageEquipParamType::Total);
    // The spring adds a fifth to his defence: 50 becomes 60.
    EXPECT_EQ(numbers.ActualParameter().Def, numbers.GetTotalParameter().Def * 120 / 100);
    Own()->Blow(place, 2, 10, 10, false);  // nothing touches him as he flies out of it
    StepSeconds(0.1);
    // Sixteen away from the spring, which is out of its reach. Walking out may take up to 4
    // seconds to end the effect.
    Own()->SetPosition({0, 0, 8});
    EXPECT_TRUE(PlayUntil([] { return !Driver::Shows(sign); }, 4));
    Own()->SetPosition(place);
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows(sign); }, 5));
    Battle()->ActionHistoryManager()->RegistAreaChangeCommand(
        Ostravins::ActorType::Player, Own()->ActorId(), Battle()->GameFrame(), 2, 1, false);
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::AreaChange; }, 3));
    // A change of area gets 0.2 seconds, so the effect has to end with the change and not run out
    // by itself.
    EXPECT_TRUE(PlayUntil([] { return !Driver::Shows(sign); }, 0.2)) << "he goes elsewhere";

    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
    // The pace each skill should recover at. The passives are percentages: 200 makes the building
    // twice as fast, 300 the magic three times, and the sword wave has neither and keeps to 1.
    const std::pair<std::uint32_t, float> recoveries[] = {{Spring, 2.0f}, {fireBall, 3.0f}, {swordWave, 1.0f}};
    Own()->SetBuildingCtPassive(200), Own()->SetMagicCtPassive(300);
    float former[3], now[3];
    // Takes the shade of all three slots at one moment; the shade shrinks as the skill recovers.
    const auto read = [&](float* shades) {
        for (int i = 0; i < 3; ++i)
            shades[i] =
                Driver::Find("skillSlots" + std::to_string(i) + "/timerImage")->Get<engine::Image>()->fillAmount;
    };
    // Each skill is followed through to idle before the next press. Afterwards all three slots are
    // recovering and can be measured together.
    for (const char* button : {"skillSlots1", "skillSlots2"}) {
        ASSERT_TRUE(PlayUntil([&] { return Driver::Press(button); }, 5));
        ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::UseSkill; }, 2));
        ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
    }
    read(former);
    StepSeconds(0.5);
    read(now);
    for (int i = 0; const auto& [skill, pace] : recoveries) {
        Ostravins::Master::SkillUpgradeData row;
        ASSERT_TRUE(Battle()->TableContainer()->GetSkillUpgradeData(skill, 1, row));
        // The shade is a share of the cool time in milliseconds, and 500 of them pass between the
        // readings. With a cool time of 10000, a shade that falls by 0.1 has recovered 1000 in
        // 500, a pace of 2.
        EXPECT_NEAR((former[i] - now[i]) * static_cast<float>(row.CoolTime) / 500, pace, 0.1f) << skill;
        ++i;
    }
}

}  // namespace
