/*
 * Hands the battle messages such as the room sends and checks what they do to the player and to
 * the enemy he faces: states, movement, gauges, icons, sounds, hate and the camera. The fixture
 * builds blows and ailments aimed at the player, RoomSays() delivers them, time is stepped, and
 * then the state or the account of a Witness is read. Each test begins with PlayToQuiet(), because
 * Attacker() needs an active enemy. Messages take the hit points at the moment they are built, so
 * the order of building, sending and stepping matters.
 */
#include <gmock/gmock.h>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/ActorParameter.h"
#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/HateController.h"
#include "battle/hud/palette/BattleActionButtonData.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/FollowCamera.h"
#include "battle/world/BulletManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Input.h"
#include "gameplay_common/CameraShaker.h"
#include "masterdata/MasterEnumerations.h"
#include "realtime/WorldSyncMessages.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Pictures.h"
#include "tests/support/RoomWords.h"
#include "tests/support/Witness.h"

namespace {

using namespace Ostravins;
using engine::Driver;
using Bits = OstravinsDamageParameter;
using State = ::Player::State;

/// What the room decides of blows, heals and ailments, as the player sees it.
class BlowsTest : public BattleTest {
protected:
    // This is a reference into the live parameters, so a test can set the hit points as well as
    // read them.
    static std::int64_t& Hp() { return Own()->ActorParameter()->Hp; }
    // The first active enemy is looked up afresh on each call, and front() needs a list that is
    // not empty.
    static Enemy& Attacker() { return *Battle()->EnemyManager()->GetActiveActors().front(); }
    // Ids in the room's messages carry the type of the actor, so a bare ActorId() has to be
    // converted before it is compared or sent.
    static std::uint32_t Me() {
        return OstravinsSharedUtil::ConvertActorIdToWithType(Own()->ActorId(), ActorType::Player);
    }
    static std::string Gauge() {
        return Driver::Find("BattlePlayerOwnerUI/hpBar/hpText")->Get<engine::Text>()->PlainText();
    }
    // RemainHp is worked out when the message is built: at 1000 hit points a damage of 30 gives
    // 970. Callers who aim at someone else, or who heal, must overwrite it.
    static ActorGiveDamageElementSocketType Blow(std::int32_t attribute, std::int32_t damage) {
        ActorGiveDamageElementSocketType blow;
        blow.ActionId = 10001, blow.ActionLevel = 1;
        blow.OffenseActorID = OstravinsSharedUtil::ConvertActorIdToWithType(Attacker().ActorId(), ActorType::Enemy);
        blow.DefenseActorID = Me();
        blow.Damage = damage, blow.RemainHp = static_cast<std::int32_t>(Hp()) - damage;
        blow.Attribute = attribute, blow.AttributeValue = 5;
        return blow;
    }
    // The value 20 is what the poison is later read to take. OwnerActorId is left alone, so a test
    // that cares who caused the ailment sets it itself.
    static ActorStAilmentUpdateElementSocketType Ailment(std::uint32_t id, OstravinsSharedUtil::StatusUpdateType type) {
        ActorStAilmentUpdateElementSocketType ailment;
        ailment.StAilmentMasterId = id, ailment.UpdateType = type, ailment.TargetActorId = Me(), ailment.Value = 20;
        return ailment;
    }
    // One enabled trigger is enough, and empty entries are skipped.
    static bool CanBeHit() {
        return std::ranges::any_of(Own()->HitCollisionController()->DefenseHitTriggers(), [](const auto& trigger) {
            return trigger && trigger->IsEnabled();
        });
    }
    /// Nobody else interferes.
    testing::AssertionResult PlayToQuiet() {
        // A battle that fails to begin is reported as it is. Otherwise he is moved to x 40 and up
        // to 20 seconds are allowed for an enemy to become active.
        if (auto begun = PlayToBattle(); !begun) return begun;
        StepSeconds(3);
        Own()->SetPosition({40, 0, 0});
        return PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20);
    }
};

TEST_F(BlowsTest, EachKindOfBlowMovesThePlayerInItsWay) {
    ASSERT_TRUE(PlayToQuiet());
    // The way is how far the blow drives him from his attacker, and told is the whole course back
    // to Idle. A plain guard expects Idle from the start, as it doesn't move him; with the knock
    // back bit added he is pushed 2.4.
    const struct {
        const char* kind;
        std::int32_t attribute;
        State state;
        float way;
        const char* told;
    } blows[] = {
        {"wince", Bits::WinceAttribute, State::Wince, 0, "Wince, Idle; reads hit 30; shines 1; sounds 1601160; shakes"},
        {"knock back", Bits::KnockBackAttribute, State::KnockBack, 2.5f,
         "KnockBack, Idle; reads hit 30; shines 1; sounds 1601160; shakes"},
        {"a little", Bits::MinimumKnockBackAttribute, State::KnockBack, 2.5f,
         "KnockBack, Idle; reads hit 30; shines 1; sounds 1601160; shakes"},
        {"blow", Bits::BlowAttribute, State::Blow, 4.2f,
         "Blow, WakeUp, Idle; reads hit 30; shines 1; sounds 1601160; shakes"},
        {"guarded", Bits::GuardAttribute, State::Idle, 0, "reads hit 30 Guard; shines 744; sounds 43"},
        {"pushed behind his shield", Bits::GuardAttribute | Bits::KnockBackAttribute, State::KnockBack, 2.4f,
         "Guard, GuardFinish, Idle; reads hit 30 Guard; shines 744; sounds 43; shakes"}};
    Witness witness(*Own());
    for (const auto& [kind, attribute, state, way, told] : blows) {
        SCOPED_TRACE(kind);
        const std::int64_t before = Hp();
        // Both are taken before the blow. Since from points from the attacker to him with length
        // 1, the dot product below gives the distance he was pushed away, whatever the direction.
        const engine::Vec3 place = Own()->Position(), from = engine::Normalize(place - Attacker().Position());
        RoomSays(*Battle(), Blow(attribute, 30));
        EXPECT_TRUE(PlayUntil([&] { return Hp() == before - 30 && Own()->CurState() == state; }, 1))
            << static_cast<int>(Own()->CurState());
        EXPECT_EQ(Gauge(), std::to_string(before - 30));
        EXPECT_EQ(CanBeHit(), state != State::Blow) << "who flies is left alone";
        ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == State::Idle; }, 10));
        StepSeconds(0.5);
        EXPECT_TRUE(CanBeHit());
        // Telling also empties the witness, so each row is compared with its own blow alone.
        EXPECT_EQ(witness.Tell(), told);
        EXPECT_NEAR(engine::Dot(Own()->Position() - place, from), way, 0.3f);
        // A dot product below -0.9 means that he faces against the push, at most about 26 degrees
        // off.
        if (way > 0) EXPECT_LT(engine::Dot(Own()->Forward(), from), -0.9f) << "he looks at who has struck him";
    }
}

TEST_F(BlowsTest, ARunnerWhomSomethingHoldsUpRunsOn) {
    ASSERT_TRUE(PlayToQuiet());
    Witness witness(*Own());
    const engine::Vec2 thumb(160, 300), aside(50, 0);
    // Lets time pass and returns how far he came along x meanwhile. Each call moves the battle on,
    // so the checks can't be reordered.
    const auto way = [this](double seconds) {
        const float before = Own()->Position().x;
        StepSeconds(seconds);
        return Own()->Position().x - before;
    };
    engine::Input::FeedTouch(0, thumb, engine::TouchPhase::Began);
    StepSeconds(0.1);
    // The finger stays down from here until the end of the test. No new touch is fed in between,
    // so whenever he runs again it is the held finger that drives him.
    engine::Input::FeedTouch(0, thumb + aside, engine::TouchPhase::Moved);
    EXPECT_NEAR(way(1), 5.2f, 0.3f);
    RoomSays(*Battle(), Blow(Bits::WinceAttribute, 30));
    StepSeconds(0.1);
    EXPECT_NEAR(way(0.3), 0, 0.01f);
    // More than 3 of the usual 5.2 will do, because part of this second may still go to the wince.
    EXPECT_GT(way(1), 3);
    // Each stroke holds him in place for the measured 0.2 seconds, and then he has to run on by
    // himself. The second one shows that this works again after the first.
    for (int stroke = 0; stroke < 2; ++stroke) {
        Own()->AttackByInput(Own()->Position() + engine::Vec3(5, 0, 0));
        StepSeconds(0.05);
        EXPECT_NEAR(way(0.2), 0, 0.01f) << stroke;
        EXPECT_GT(way(1), 3) << stroke;
    }
    BuffController_BuffData swiftness;
    // Half as much again turns about 5.2 in a second into about 7.8, which lies within the range
    // allowed below.
    swiftness.TargetType = Master::StatusEffectType::MoveSpeed, swiftness.Percent = 50;
    ASSERT_TRUE(Own()
                    ->ParamContainer()
                    ->StatusEffectContainer()
                    .GetBuffController(StatusEffectContainer::BuffCategory::Skill)
                    .Apply(swiftness));
    EXPECT_NEAR(way(1), 7.6f, 0.5f);
    engine::Input::FeedTouch(0, thumb + aside, engine::TouchPhase::Ended);
    StepSeconds(0.5);
    // Only the order of states is fixed here. After the wince he passes through Idle, but after
    // each stroke he goes straight back to Run.
    EXPECT_THAT(witness.Tell(), testing::StartsWith("Run, Wince, Idle, Run, Action1, Run, Action1, Run, Idle; "));
}

TEST_F(BlowsTest, WhatABlowTakesItCanGiveToItsAttacker) {
    ASSERT_TRUE(PlayToQuiet());
    // Starting from 10, half of the 80 damage adds 40 and makes 50.
    Attacker().ActorParameter()->Hp = 10;
    auto blow = Blow(Bits::DrainAttribute, 80);
    blow.DrainHpPercent = 50;
    RoomSays(*Battle(), blow);
    StepSeconds(0.2);
    EXPECT_EQ(Attacker().ActorParameter()->Hp, 50);
    // This share is counted from the attacker's MaxHp and not from the damage: with a MaxHp of
    // 1000 it would add 100 to the 50.
    blow.Attribute = 0, blow.DrainHpPercent = 0, blow.KillDrainHpPercent = 10;
    RoomSays(*Battle(), blow);
    StepSeconds(0.2);
    EXPECT_EQ(Attacker().ActorParameter()->Hp, 50 + Attacker().ActorParameter()->MaxHp / 10) << "of its own strength";
}

TEST_F(BlowsTest, AilmentsLastUntilTheyAreCured) {
    using enum OstravinsSharedUtil::StatusUpdateType;
    using namespace Master;
    constexpr std::uint32_t poison = 1, seal = 6;
    constexpr std::uint32_t paralysis = 2, faint = 7;
    ASSERT_TRUE(PlayToQuiet());
    Witness witness(*Own());
    // Both ailments meet the same blow, which makes him wince and carries the bit that ends a
    // faint. Paralysis takes hold again after the wince and lasts until its Finish, while the
    // faint is over with the blow and its Finish finds him idle already.
    for (const auto& [ailment, state, told] :
         {std::tuple(paralysis, State::Paralysis,
                     "Paralysis, Wince, Paralysis, Idle; reads hit 10; shines 1, 131 8, 131 8; "
                     "sounds 1601160; shakes"),
          std::tuple(faint, State::Faint, "Faint, Wince, Idle; reads hit 10; shines 1, 118; sounds 1601160; shakes")}) {
        RoomSays(*Battle(), Ailment(ailment, Rise));
        StepSeconds(3);
        EXPECT_EQ(Own()->CurState(), state);
        RoomSays(*Battle(), Blow(Bits::WinceAttribute | Bits::FaintForceFinishAttribute, 10));
        StepSeconds(2);
        EXPECT_EQ(Own()->CurState(), ailment == faint ? State::Idle : state) << "a blow wakes who is dizzy";
        RoomSays(*Battle(), Ailment(ailment, Finish));
        StepSeconds(0.5);
        EXPECT_EQ(Own()->CurState(), State::Idle);
        EXPECT_EQ(witness.Tell(), told);
    }
    RoomSays(*Battle(), Blow(Bits::BlowAttribute, 30));
    StepSeconds(0.2);
    RoomSays(*Battle(), Ailment(paralysis, Rise));
    StepSeconds(0.2);
    EXPECT_EQ(Own()->CurState(), State::Blow) << "it waits until he has landed";
    EXPECT_TRUE(PlayUntil([] { return Own()->CurState() == State::Paralysis; }, 5));
    RoomSays(*Battle(), Ailment(paralysis, Finish));
    StepSeconds(0.5);
    (void)witness.Tell();
    // The witness has just been emptied, so what it tells below belongs to the poison and the seal
    // alone.
    const std::int64_t before = Hp();
    RoomSays(*Battle(), Ailment(poison, Rise), Ailment(seal, Rise));
    StepSeconds(0.2);
    EXPECT_TRUE(Driver::Shows("skillSlots0/chainImageObj")) << "no skill can be used";
    // No blow is sent here: the poison takes the hit points by itself as time passes.
    EXPECT_TRUE(PlayUntil([&] { return Hp() < before; }, 5));
    StepSeconds(0.1);
    EXPECT_EQ(Gauge(), std::to_string(Hp()));
    EXPECT_EQ(witness.Tell(), "reads poison 20; shines 98");
    // A cure is a blow without damage whose HealAttribute names the ailment it ends. Here that is
    // the seal, so the poison has to stay.
    auto cure = Blow(Bits::StHealAttribute, 0);
    cure.ActionId = 1, cure.HealAttribute = Bits::SealAttribute;
    RoomSays(*Battle(), cure);
    StepSeconds(0.2);
    EXPECT_FALSE(Driver::Shows("skillSlots0/chainImageObj"));
    EXPECT_TRUE(Own()->StAilmentController()->Poison().IsActive) << "that was for the other one";
    // Each pair ties an attribute to the id of the ailment it cures. After a cure with
    // PoisonAttribute, for example, id 1 must be gone while 2 to 6 are still active.
    for (const auto& [attribute, cured] :
         {std::pair(Bits::PoisonAttribute, 1u), std::pair(Bits::ParalysisAttribute, 2u),
          std::pair(Bits::DarknessAttribute, 3u), std::pair(Bits::CurseAttribute, 4u),
          std::pair(Bits::SilenceAttribute, 5u), std::pair(Bits::SealAttribute, 6u)}) {
        // All six are raised in each round, which brings back the one cured in the round before.
        for (std::uint32_t each = poison; each <= seal; ++each) RoomSays(*Battle(), Ailment(each, Rise));
        StepSeconds(0.1);
        cure.HealAttribute = attribute;
        RoomSays(*Battle(), cure);
        StepSeconds(0.1);
        for (std::uint32_t each = poison; each <= seal; ++each)
            EXPECT_EQ(Own()->StAilmentController()->IsActive(each), each != cured) << each << ", cured of " << cured;
    }
    for (std::uint32_t each = paralysis; each <= seal; ++each) RoomSays(*Battle(), Ailment(each, Finish));
    RoomSays(*Battle(), Ailment(poison, Finish));
    StepSeconds(0.2);
    EXPECT_FALSE(Own()->StAilmentController()->Poison().IsActive);
    (void)witness.Tell();
    // These outcomes are only read as a word. Nothing may become active, as the check after the
    // loop confirms.
    for (const auto& [outcome, told] : {std::pair(Miss, "reads Miss"), std::pair(Resist, "reads Resist")}) {
        RoomSays(*Battle(), Ailment(poison, outcome));
        StepSeconds(1);
        EXPECT_EQ(witness.Tell(), told);
    }
    EXPECT_FALSE(Own()->StAilmentController()->IsActive());
}

TEST_F(BlowsTest, ASkillThatIsBrokenOffIsSpentOnceItHasBegun) {
    using enum OstravinsSharedUtil::StatusUpdateType;
    constexpr std::uint32_t paralysis = 2;
    ASSERT_TRUE(PlayToQuiet());
    // The rounds differ in the time between the start of the skill and the paralysis. Cut off at
    // once, the slot shows no waiting time; after 0.2 seconds it does. The unspent round comes
    // first, so that the second one doesn't find the skill still cooling down.
    for (const auto& [delay, isSpent] : {std::pair(0.0, false), std::pair(0.2, true)}) {
        Own()->AttackByInput(Own()->Position() + engine::Forward);
        ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == State::Attack; }, 1)) << "he breaks a stroke off for it";
        ASSERT_TRUE(PlayUntil([] { return Driver::Press("Heavy slash"); }, 5)) << delay;
        ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == State::UseSkill; }, 1)) << delay;
        RoomSays(*Battle(), Blow(Bits::WinceAttribute, 10));
        StepSeconds(delay);
        EXPECT_EQ(Own()->CurState(), State::UseSkill) << "no blow breaks it off";
        RoomSays(*Battle(), Ailment(paralysis, Rise));
        StepSeconds(0.5);
        EXPECT_EQ(Own()->CurState(), State::Paralysis);
        EXPECT_EQ(Driver::Find("skillSlots0/timerImage")->Get<engine::Image>()->fillAmount > 0, isSpent) << delay;
        // The paralysis is lifted and given time to end, because the next round begins with a
        // stroke.
        RoomSays(*Battle(), Ailment(paralysis, Finish));
        StepSeconds(0.5);
    }
}

TEST_F(BlowsTest, AnItemThatIsBrokenOffIsKept) {
    constexpr std::uint32_t feather = 10010004;
    ASSERT_TRUE(PlayToQuiet());
    Own()->IncrInvincibleCount();
    BattleActionButtonData flight;
    flight.Id = feather;
    Battle()->DeclareUseItem(flight);  // it ends elsewhere, and leaves nothing behind for the next one
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == State::AreaChange; }, 2));
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == State::Idle; }, 10));
    // The feather has carried him through an area change, so he is put back where the test wants
    // him.
    Own()->SetPosition({40, 0, 0});
    ASSERT_TRUE(PlayUntil(
        [] {
            // Setting the hit points on each try leaves something to heal, even if he recovers a
            // little between tries. The press is repeated until his state shows that the item is
            // in use.
            Hp() = 50;
            Driver::Press("itemUI/mainSlot");
            return Own()->CurState() == State::UseItem;
        },
        40));
    // The slot is read while the use is under way, so the same text afterwards shows that breaking
    // it off has cost no item.
    const std::string left = TextsOf("itemUI/mainSlot");
    Own()->Faint();
    StepSeconds(1);
    EXPECT_EQ(TextsOf("itemUI/mainSlot"), left) << "it has healed nothing";
}

TEST_F(BlowsTest, AShotOfHisOwnShakesHisPicture) {
    constexpr std::uint32_t heavy = 10054, bolt = 6001;
    ASSERT_TRUE(PlayToQuiet());
    const auto* camera = Battle()->BattleCameraManager()->GetFollowCamera()->Object()->Get<CameraShaker>();
    // The shot must be among the active ones, because it is passed on below as the one that hits.
    // Firing it shakes nothing, which is asserted before the hit.
    Battle()->BulletManager()->CreateAndShot(bolt, 1, bolt, Own(), nullptr, Own()->Position(), 0, 0, true);
    StepSeconds(0.1);
    ASSERT_FALSE(camera->IsShaking());
    const auto& shots = Battle()->BulletManager()->GetActiveActors();
    ASSERT_EQ(shots.size(), 1u);
    Enemy& boss = *Battle()->EnemyManager()->GetActor(Boss());
    // The hit is reported directly, without waiting for the shot to fly there, and the boss's own
    // position stands for both places.
    Battle()->HitEventManager()->OnRiseHitEventWithoutCollision(
        heavy, 1, false, *shots.front(), boss, boss.Position(), boss.Position(), UseDamageEquipParamType::Total, 0);
    EXPECT_TRUE(PlayUntil([&] { return camera->IsShaking(); }, 0.5));
}

TEST_F(BlowsTest, BuffsComeAndGoAsTheRoomSays) {
    using enum OstravinsSharedUtil::StatusUpdateType;
    using Shared = OstravinsSharedUtil;
    // A buff's id is not the kind of strength it changes: strengthen is buff 1 and raises kind 2,
    // weaken is buff 3 and lowers kind 6. The lambda has() asks by kind.
    constexpr std::uint32_t strengthen = 1, weaken = 3, strength = 2, defence = 6;
    ASSERT_TRUE(PlayToQuiet());
    const auto say = [&](std::uint32_t target, std::uint32_t buff, Shared::StatusUpdateType type,
                         std::uint8_t flags = 0xFF) {
        ActorBuffUpdateElementSocketType update;
        update.UpdateType = type, update.BuffMasterId = buff, update.BuffLevel = 1;
        update.OwnerActorId = Me(), update.TargetActorId = target, update.RiseFlags = flags;
        RoomSays(*Battle(), update);
        StepSeconds(0.2);
    };
    const auto has = [](const ActorBase& actor, std::int32_t kind) {
        return actor.ParamContainer()
            ->StatusEffectContainer()
            .GetBuffController(StatusEffectContainer::BuffCategory::Skill)
            .IsActiveCheck(kind);
    };
    Witness witness(*Own());
    say(Me(), strengthen, Rise);
    EXPECT_TRUE(has(*Own(), strength));
    EXPECT_TRUE(Driver::Shows("STR")) << "his panel tells";
    EXPECT_EQ(witness.Tell(), "shines 418; sounds 1601240");
    EXPECT_TRUE(Driver::Shows("BattlePlayerOwnerUI/ailmentBuffIcons/icon0"));
    say(Me(), weaken, Rise);
    EXPECT_EQ(witness.Tell(), "shines 419; sounds 1601250");
    // This wait runs its full 3 seconds when all is well, since it looks for something that must
    // not appear.
    EXPECT_FALSE(PlayUntil([] { return Driver::Shows("DEF"); }, 3)) << "nobody praises what harms him";
    RoomSays(*Battle(), Ailment(1, Rise));
    StepSeconds(0.2);
    // The ailment came last and yet stands between the two buffs, so the icons are not in order of
    // arrival.
    EXPECT_EQ(PicturesOf(*Driver::Find("BattlePlayerOwnerUI/ailmentBuffIcons")), "buff_2_up, ailment_1, buff_6_down")
        << "each kind in its place";
    RoomSays(*Battle(), Ailment(1, Finish));
    // With a clear flag and id 0, Finish removes a whole side: here what harms him goes and his
    // strength stays. The BuffClearFlag further down does the opposite.
    say(Me(), 0, Finish, Shared::DebuffClearFlag);
    EXPECT_TRUE(has(*Own(), strength));
    EXPECT_FALSE(has(*Own(), defence));
    // Without flags, Finish ends a single buff and is given the kind, 2, and not the id 1 with
    // which it was raised.
    say(Me(), strength, Finish, 0);
    EXPECT_FALSE(has(*Own(), strength));
    say(Me(), strengthen, Rise);
    say(Me(), 0, Finish, Shared::BuffClearFlag);
    EXPECT_FALSE(has(*Own(), strength));
    EXPECT_FALSE(Driver::Shows("BattlePlayerOwnerUI/ailmentBuffIcons/icon0"));
    say(Me(), strengthen, Miss);
    EXPECT_FALSE(has(*Own(), strength));
    EXPECT_TRUE(Driver::Shows("Miss"));

    const std::uint32_t enemy = Shared::ConvertActorIdToWithType(Attacker().ActorId(), ActorType::Enemy);
    // Gives 0 if the enemy has no entry for him yet, so the first reading works before he has done
    // anything to it.
    const auto hate = [&] {
        HateParameter found;
        return Attacker().HateController().TryGetParameter(found, ActorType::Player, Own()->ActorId())
                   ? found.Value
                   : 0;
    };
    const std::int32_t first = hate();
    say(enemy, strengthen, Rise);
    // Strengthening the enemy must not rouse it; only harm done to it counts against him.
    EXPECT_EQ(hate(), first);
    say(enemy, weaken, Rise);
    EXPECT_TRUE(has(Attacker(), defence));
    const std::int32_t before = hate();
    EXPECT_GT(before, first) << "it knows who has done it";
    auto poison = Ailment(1, Rise);
    // Ailment() aims at the player, so both ends are set here: the enemy suffers and he is named
    // as the cause.
    poison.TargetActorId = enemy, poison.OwnerActorId = Me();
    RoomSays(*Battle(), poison);
    StepSeconds(0.2);
    EXPECT_GT(hate(), before);
    constexpr std::uint32_t healer = 21;
    // A second player is brought into the battle, so that the one who heals and the one who is
    // healed can be told apart.
    Battle()->PlayerManager()->AddQuestUserData(healer, 1);
    WorldSyncPlayerSocketType shown;
    shown.ActorId = healer, shown.CurrentHp = 500, shown.JobLevel = 3, shown.AreaId = 1;
    shown.JobId = Own()->ParamContainer()->BaseId();
    Battle()->PlayerManager()->CreateSyncActorPlayer(shown);
    StepSeconds(0.5);
    auto heal = Blow(Bits::HealAttribute, 300);
    // Blow() has taken the 300 off, as it does for damage. A heal has to end higher, so the
    // remaining hit points are set to his full amount.
    heal.ActionId = 4001, heal.RemainHp = static_cast<std::int32_t>(Own()->ActorParameter()->MaxHp);
    heal.OffenseActorID = Shared::ConvertActorIdToWithType(healer, ActorType::Player);
    // A known start of 10 lets the check below see a rise that comes from the heal.
    Attacker().HateController().SetHate(ActorType::Player, healer, 10);
    const std::int32_t his = hate();
    RoomSays(*Battle(), heal);
    StepSeconds(0.2);
    HateParameter minded;
    Attacker().HateController().TryGetParameter(minded, ActorType::Player, healer);
    EXPECT_GT(minded.Value, 10) << "whoever heals";
    EXPECT_LE(hate(), his) << "not who is healed";

    say(Me(), strengthen, Rise);
    RoomSays(*Battle(), Ailment(1, Rise));
    StepSeconds(0.2);
    // Both icons must be there before he dies, or their absence afterwards would prove nothing.
    EXPECT_EQ(PicturesOf(*Driver::Find("BattlePlayerOwnerUI/ailmentBuffIcons")), "buff_2_up, ailment_1");
    ASSERT_TRUE(FallUntil([] { return Own()->CurState() == State::Dead; }));
    StepSeconds(0.2);
    EXPECT_FALSE(Driver::Shows("BattlePlayerOwnerUI/ailmentBuffIcons/icon0")) << "nothing outlives him";
}

TEST_F(BlowsTest, WhatBecameOfABlowIsRead) {
    ASSERT_TRUE(PlayToQuiet());
    const struct {
        std::int32_t attribute;
        const char *word, *told;
    } words[] = {{Bits::MissAttribute, "Miss", "reads Miss"},
                 {Bits::ResistAttribute, "Resist", "reads hit 20 Resist; shines 1; sounds 1601160"},
                 {Bits::BarrierAttribute, "Barrier", "reads Barrier; shines 1, 703; sounds 1601160"},
                 {Bits::BarrierBreakAttribute, "", "reads hit 20; shines 1, 704; sounds 1601160"},
                 {Bits::CriticalAttribute, "Critical!", "reads hit 20 Critical!; shines 1; sounds 1601160; shakes"}};
    Witness witness(*Own());
    for (const auto& [attribute, word, told] : words) {
        // A miss and a barrier do no damage, so their messages leave the hit points as they are. A
        // barrier that breaks lets the 20 through and has no word of its own, so the wait for one
        // is skipped.
        const bool hurts = attribute != Bits::MissAttribute && attribute != Bits::BarrierAttribute;
        RoomSays(*Battle(), Blow(attribute, hurts ? 20 : 0));
        EXPECT_TRUE(*word == 0 || PlayUntil([word] { return Driver::Shows(word); }, 0.5)) << word;
        StepSeconds(1);
        EXPECT_EQ(witness.Tell(), told) << word;
    }
    auto shot = Blow(Bits::CriticalAttribute, 0);  // what others do to each other shakes nobody
    shot.DefenseActorID = OstravinsSharedUtil::ConvertActorIdToWithType(Attacker().ActorId(), ActorType::Enemy);
    // The damage is 0 and the enemy keeps the hit points it has now, so this message leaves its
    // life alone.
    shot.RemainHp = static_cast<std::int32_t>(Attacker().ActorParameter()->Hp);
    for (const bool isHis : {true, false}) {
        constexpr std::uint32_t arrow = 2001;
        auto& bullets = *Battle()->BulletManager();
        bullets.CreateAndShot(arrow, 1, 1, Own(), nullptr, Own()->Position(), 0, 0, true);
        Step(2);
        ASSERT_FALSE(bullets.GetActiveActors().empty());
        shot.OffenseActorID = OstravinsSharedUtil::ConvertActorIdToWithType(
            bullets.GetActiveActors().back()->ActorId(), ActorType::Bullet);
        // Both shots are fired from his place and only the owner in the message differs. With him
        // as owner the picture shakes, with the enemy as owner it stays still.
        shot.OffenseOwnerActorID = isHis ? Me() : shot.DefenseActorID;
        RoomSays(*Battle(), shot);
        StepSeconds(0.5);
        EXPECT_EQ(witness.Tell().ends_with("shakes"), isHis);
    }
    auto heavy = Blow(0, 20);
    heavy.ActionId = 10051;
    RoomSays(*Battle(), heavy);
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(), "reads hit 20; shines 1; sounds 1601160; shakes") << "it moves nobody, but the ground";
}

TEST_F(BlowsTest, RestHealsWhoIsWell) {
    using enum OstravinsSharedUtil::StatusUpdateType;
    constexpr std::uint32_t poison = 1, darkness = 3, curse = 4;
    ASSERT_TRUE(PlayToQuiet());
    for (const std::int32_t damage : {300, 100}) {  // each of them keeps him from it
        StepSeconds(2);
        RoomSays(*Battle(), Blow(Bits::GuardAttribute, damage));
    }
    StepSeconds(0.1);
    std::int64_t hurt = Hp();
    // Together with the 0.1 above this is 4.9 seconds after the last blow, just too soon for rest
    // to begin. The first portion has to come within the next second.
    StepSeconds(4.8);
    EXPECT_EQ(Hp(), hurt);
    ASSERT_TRUE(PlayUntil([&] { return Hp() > hurt; }, 1));
    // The first portion of 10 has been given already, and these 2.1 seconds bring two more, 15 and
    // 20, which makes 45.
    StepSeconds(2.1);
    EXPECT_EQ(Hp(), hurt + 10 + 15 + 20) << "the longer the better";
    hurt = Hp();
    auto heal = Blow(Bits::HealAttribute, 0);
    // With a damage of 0 the message holds his present hit points, so adding 50 gives the healed
    // amount. The 25 expected below is the next portion after 10, 15 and 20, so being healed
    // doesn't set the row back.
    heal.ActionId = 1, heal.OffenseActorID = Me(), heal.Damage = 50, heal.RemainHp += 50;
    RoomSays(*Battle(), heal);
    StepSeconds(1);
    EXPECT_EQ(Hp(), hurt + 50 + 25) << "it goes on meanwhile";
    hurt = Hp();
    RoomSays(*Battle(), Ailment(curse, Rise));
    // Seven seconds is longer than rest needs to begin, so unchanged hit points show that the
    // curse holds it back.
    StepSeconds(7);
    EXPECT_EQ(Hp(), hurt);
    EXPECT_TRUE(Driver::Shows("BattlePlayerOwnerUI/hpBar/curseBarImage")) << "his gauge tells why";
    RoomSays(*Battle(), Ailment(curse, Finish));
    Own()->SetIsBasePoint(true);
    StepSeconds(1.5);
    EXPECT_FALSE(Driver::Shows("BattlePlayerOwnerUI/hpBar/curseBarImage"));
    // He gains 30 within 1.5 seconds, where elsewhere he waits about 5 for the first 10.
    EXPECT_EQ(Hp(), hurt + 30) << "at home it's sooner and better";
    Witness witness(*Own());
    // Darkness leaves the rest alone, which gives three portions in three seconds, each 10 larger.
    // Poison has to put an end to them.
    for (const auto& [ailment, told] :
         {std::pair(darkness, "reads heal 40, heal 50, heal 60"), {poison, "reads poison 20; shines 98"}}) {
        RoomSays(*Battle(), Ailment(ailment, Rise));
        StepSeconds(0.5);
        (void)witness.Tell();
        StepSeconds(3);
        EXPECT_EQ(witness.Tell(), told) << "who is poisoned doesn't rest";
        RoomSays(*Battle(), Ailment(ailment, Finish));
    }
}

TEST_F(BlowsTest, TheCameraMindsWhomHeFights) {
    using Eye = ::FollowCamera::EyeMode;
    ASSERT_TRUE(PlayToQuiet());
    auto& options = *AppDelegator::Instance()->ConfigInstance();
    // Places the enemy at an offset from him and gives the camera 0.3 seconds to make up its mind.
    const auto eye = [this](engine::Vec3 away) {
        Attacker().SetPosition(Own()->Position() + away);
        StepSeconds(0.3);
        return Battle()->BattleCameraManager()->GetFollowCamera()->GetEyeMode();
    };
    // The order of the rows is part of the test, because the answer at 7 depends on what went
    // before. Coming from 4 the camera keeps its focus at 7 and loses it at 9; back at 7 it stays
    // Standard, and only at 4 does it focus again.
    const std::pair<float, Eye> ways[] = {
        {4, Eye::Focus}, {7, Eye::Focus}, {9, Eye::Standard}, {7, Eye::Standard}, {4, Eye::Focus}};
    for (const auto& [distance, expected] : ways)
        EXPECT_EQ(eye({0, 0, distance}), expected) << distance << ", coming from the one before";
    const std::uint8_t area = Attacker().AreaId();
    // The distance of 4 would give Focus, so the change to Standard is due to the area alone.
    Attacker().SetAreaId(area == 1 ? 2 : 1);
    EXPECT_EQ(eye({0, 0, 4}), Eye::Standard) << "it is somewhere else";
    Attacker().SetAreaId(area);
    // For this option 1 switches the focus off and 0 switches it on.
    options.SetOptionAutoCameraZoom(1);
    EXPECT_EQ(eye({0, 0, 4}), Eye::Standard);
    options.SetOptionAutoCameraZoom(0);
    EXPECT_EQ(eye({0, 0, 4}), Eye::Focus);
    // With a locked target the view widens in steps: Focus at 4, Standard at 10, ZoomOut at 17. At
    // 27 the lock itself is dropped and the target's id reads 0.
    Own()->LockOnTarget(&Attacker());
    EXPECT_EQ(eye({0, 0, 4}), Eye::Focus);
    EXPECT_EQ(eye({0, 0, 10}), Eye::Standard);
    EXPECT_EQ(eye({0, 0, 17}), Eye::ZoomOut);
    EXPECT_NE(Own()->LockOnTargetId(), 0u);
    eye({0, 0, 27});
    EXPECT_EQ(Own()->LockOnTargetId(), 0u) << "out of sight";

    // Returns how far the camera stands to the side of him, with the same sign as the side the
    // enemy is on while the lock holds.
    const auto lean = [this](float side) {
        Attacker().SetPosition(Own()->Position() + engine::Vec3(side, 0, 0));
        StepSeconds(1.5);
        return engine::Camera::Main()->Object()->Position().x - Own()->Position().x;
    };
    // The enemy has to keep its place for the 1.5 seconds each measurement takes.
    Attacker().SetIsEnableAI(false);
    // The lock was lost at 27, so it has to be set again.
    Own()->LockOnTarget(&Attacker());
    EXPECT_GT(lean(4), 0.2f);
    EXPECT_LT(lean(-4), -0.2f);
    Own()->LockOnTarget(nullptr);
    // The enemy is still at -4, where the locked camera leaned over. Without the lock the camera
    // returns to the middle, so the leaning comes from the lock and not from the nearness.
    EXPECT_NEAR(lean(-4), 0, 0.01f);
}

}  // namespace
