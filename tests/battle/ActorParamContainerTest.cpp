/*
 * Checks how an actor's values come together from job, equipment, runes, meals, passives and
 * buffs. The fixture fills small master tables and gives a player its base values; a test then
 * adds passives or gear, runs Calculation for the lasting values and, where a passive depends on
 * the moment, CalcDamageParam for the actual ones. Calculation has to follow each change before
 * the totals are read, which Str does by itself. The numbers are chosen so that a sum shows which
 * parts went into it.
 */
#include "battle/actors/ActorParamContainer.h"

#include <gtest/gtest.h>

#include "battle/actors/StAilmentController.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/EquipmentType.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/MasterEnumerations.h"
#include "tests/battle/PassiveBench.h"

using namespace Ostravins;
using Condition = Master::StatusEffectConditionType;
using Kind = Master::StatusEffectType;
using Hand = UseDamageEquipParamType;

namespace {

/// Job 1 with level 5; swords 11 and 12, the second with three passive skills, helmet 13, accessory 14; runes 21 and
/// 22, the first of which counts once.
struct Container : testing::Test {
    MasterTables tables;
    // The first argument tells a player from the rest: containers built with false get nothing
    // from passives that turn one value into another.
    ActorParamContainer actor{true, 150, 50, 1};

    Container() {
        // Id and JobNumber differ on purpose. Passives name jobs by the number, here 3, and not by
        // the id.
        tables.Set<Master::JobList>(TableDefines::JobListCrc32, R"([{"Id": 1, "JobNumber": 3}])");
        tables.Set<Master::JobLevelTable>(TableDefines::JobLevelTableCrc32, R"([{"Level": [1, 5]}])");
        tables.Set<Master::EquipList>(TableDefines::EquipmentListNameCrc32, R"([
            {"Id": 11, "EquipGroup": 1, "EquipType": 1, "SkillTypes": [2], "SkillGroupIds": [1]},
            {"Id": 12, "EquipGroup": 1, "EquipType": 1, "SkillTypes": [2, 2, 2], "SkillGroupIds": [1, 1, 1]},
            {"Id": 13, "EquipGroup": 2, "EquipType": 12},
            {"Id": 14, "EquipGroup": 3, "EquipType": 16}])");
        tables.Set<Master::EquipUpgradeMaterial>(TableDefines::EquipUpgradeMaterialCrc32, R"([
            {"Id": [11, 1], "SkillLevels": [1]}, {"Id": [12, 1], "SkillLevels": [1, 1, 1]}, {"Id": [13, 1]},
            {"Id": [14, 1]}])");
        tables.Set<Master::EquipSynthesisMaterial>(
            TableDefines::EquipSynthesisMaterialCrc32, R"([{"Id": [11, 1]}, {"Id": [12, 1]}, {"Id": [13, 1]}])");
        // The key is an id with its level. Each piece has a strength equal to its id, so 127 can
        // be read as 100 + 13 + 14.
        tables.Set<Master::MasterParameter>(TableDefines::MasterParameterDataCrc32, R"([
            {"Id": [1, 5], "HP": 1000, "Str": 100}, {"Id": [11, 1], "Str": 11}, {"Id": [12, 1], "Str": 12},
            {"Id": [13, 1], "Str": 13}, {"Id": [14, 1], "Str": 14}])");
        tables.Set<Master::SkillRuneList>(TableDefines::SkillRuneListNameCrc32, R"([
            {"Id": 21, "OverlapPropriety": 1, "UniqueSkill": 1, "SkillLevel": 1},
            {"Id": 22, "UniqueSkill": 1, "SkillLevel": 1}])");
        // A row holds a condition and its value, the kind, how it counts, and the amount; jobs and
        // weapon may follow. With 1 the amount is added, with 2 it is a percentage. Rows are
        // numbered from 1, and the skills of swords and runes here point to passive 1, worth 1000
        // strength.
        SetPassives(tables, {{0, 0, Kind::Str, 1, 1000}});
        // Comes after the tables, because it looks up the rows for job 1 at level 5 in them.
        actor.SetBaseParameter(ActorType::Player, 1, 5, tables);
    }
    void Equip(EquipParts part, std::uint32_t id) { actor.SetEquipment(part, id, 1, 1, 1, tables); }
    // Calculates anew on each call, so a test may change gear and ask straight away. Tests of
    // meals call Calculation(true) themselves.
    std::int32_t Str(Hand hand = Hand::Total) {
        actor.Calculation(false);
        return actor.ActorParameter(hand).Str;
    }
};

}  // namespace

TEST_F(Container, ComposesJobAndEquipment) {
    EXPECT_EQ(Str(), 100);
    EXPECT_EQ(actor.GetTotalParameter().Hp, 1000);
    EXPECT_EQ(actor.StatusEffectContainer().PassiveController().CurBaseId(), 3u);
    Equip(EquipParts::Head, 13);
    Equip(EquipParts::Acc1, 14);
    EXPECT_EQ(Str(), 127);
    // The hand is empty, so helmet and accessory don't enter its value; they count in the total
    // alone.
    EXPECT_EQ(Str(Hand::RightHand), 100);
    actor.RemoveEquipment(EquipParts::Head);
    EXPECT_EQ(Str(), 114);
}

TEST_F(Container, CountsOtherPartsLessWithTwoSwords) {
    // Empties the passives, or the skills of the two swords would add 4000 and hide the small
    // numbers.
    SetPassives(tables, {});
    Equip(EquipParts::RightHand, 11);
    Equip(EquipParts::LeftHand, 12);
    Equip(EquipParts::Head, 13);
    EXPECT_EQ(Str(), 100 + 11 + 12 + 13);
    // Each hand counts its own sword but not the other one, and half of the helmet: 13 / 2 is 6 in
    // whole numbers, which gives 117 here and 118 on the left.
    EXPECT_EQ(Str(Hand::RightHand), 100 + 11 + 13 / 2);
    EXPECT_EQ(Str(Hand::LeftHand), 100 + 12 + 13 / 2);
    EXPECT_TRUE(actor.IsTwoWeapon());
    // A value outside the enumeration is answered with the total, 136, instead of being used as an
    // index.
    EXPECT_EQ(Str(static_cast<Hand>(200)), Str());  // as a message from elsewhere may say
}

TEST_F(Container, AddsEachValueOfWhatIsCarriedToItsOwn) {
    // The names differ on the two sides: Atk goes to Str, Magic to Int, Mind to Mnd and Technique
    // to Tec. The job row has only HP and Str, so 1000 + 1 and 100 + 2 are real sums and the
    // others stand alone.
    actor.SubWeapon().sum = {.Hp = 1, .Atk = 2, .Magic = 3, .Def = 4, .Mind = 5, .Technique = 6, .Cri = 7};
    actor.Calculation(false);
    for (const Hand hand : {Hand::Total, Hand::RightHand, Hand::LeftHand}) {
        const auto& his = actor.ActorParameter(hand);
        EXPECT_EQ(std::tuple(his.MaxHp, his.Str, his.Int, his.Def, his.Mnd, his.Tec, his.Cri),
                  std::tuple(1001, 102, 3, 4, 5, 6, 7));
    }
}

TEST_F(Container, TurnsOneValueIntoAnotherForWhoCarriesWeapons) {
    // Half of 100 Tec makes 50 more Str, and a fifth of 50 Mnd makes 10 more Int. The source keeps
    // its value, so the player ends with 150, 100, 60 and 50, while the monster stays as it was.
    SetPassives(tables, {{0, 0, Kind::TecToStr, 2, 50}, {0, 0, Kind::MndToInt, 2, 20}});
    ActorParamContainer monster(false, 150, 50, 1);
    for (ActorParamContainer* one : {&actor, &monster}) {
        one->JobParameter().BaseParameter.Str = one->JobParameter().BaseParameter.Tec = 100;
        one->JobParameter().BaseParameter.Int = one->JobParameter().BaseParameter.Mnd = 50;
        for (const std::uint32_t passive : {1u, 2u})
            one->AddPassive(PassiveSourceType::JobSkill, 1, 0, passive, 1, tables);
        one->Calculation(false);
        const auto& total = one->GetTotalParameter();
        EXPECT_EQ(std::tuple(total.Str, total.Tec, total.Int, total.Mnd),
                  one == &actor ? std::tuple(150, 100, 60, 50) : std::tuple(100, 100, 50, 50));
    }
}

TEST_F(Container, ForgetsTheSkillsOfTheEquipmentBefore) {
    Equip(EquipParts::RightHand, 12);
    // The second sword brings its own 12 and three skills of 1000 each.
    EXPECT_EQ(Str(), 112 + 3000);
    actor.RemoveEquipment(EquipParts::RightHand);
    Equip(EquipParts::RightHand, 11);
    EXPECT_EQ(Str(), 111 + 1000);
    // The sword with one skill must also clear the places of the second and third, or 2000
    // strength would linger.
    EXPECT_EQ(actor.WeaponParameters()[0].SkillDatas[1].SkillType, 0);
}

TEST_F(Container, PlacesRunes) {
    SetPassives(tables, {{0, 0, Kind::Str, 1, 1000}});
    actor.SetRune(EquipParts::Head, 0, 21, tables);
    // Rune 21 may not overlap, not even across parts, so the strength is 1100 and not 2100. No
    // piece has been put on in this test; a part takes runes without one.
    actor.SetRune(EquipParts::Body, 1, 21, tables);  // counts once
    EXPECT_EQ(Str(), 1100);
    actor.SetRune(EquipParts::Body, 0, 22, tables);
    actor.SetRune(EquipParts::Body, 2, 22, tables);
    // The slots are 0 to 2. A rune for slot 3 is dropped without disturbing the others, so the two
    // runes 22 add 2000 and no more.
    actor.SetRune(EquipParts::Body, 3, 22, tables);  // there is no such slot
    EXPECT_EQ(Str(), 3100);
    // Takes away the rune 21 that didn't count. The one in the helmet goes on counting, and
    // nothing changes.
    actor.RemoveRune(EquipParts::Body, 1);
    EXPECT_EQ(Str(), 3100);
    actor.RemoveRune(EquipParts::Body, 2);
    EXPECT_EQ(Str(), 2100);
    actor.SetRune(EquipParts::Body, 2, 21, tables);
    EXPECT_EQ(Str(), 2100) << "the helmet has it";
    const auto& runes = actor.WeaponParameters()[static_cast<std::size_t>(EquipParts::Body)].SkillRuneIds;
    // The second rune 21 is kept in its slot although it adds nothing. An empty slot reads 0.
    EXPECT_EQ(std::vector(runes.begin(), runes.end()), (std::vector<std::uint32_t>{22, 0, 21}));
    // The runes go with the part: the 1000 of rune 22 is lost, and only the helmet's rune is left.
    actor.RemoveEquipment(EquipParts::Body);
    EXPECT_EQ(Str(), 1100);
}

TEST_F(Container, ServesAMealOnce) {
    tables.Set<Master::FoodData>(
        TableDefines::FoodDataNameCrc32, R"([{"ID": 4, "PassiveIDs": [1]}, {"ID": 5, "PassiveIDs": [1]}])");
    actor.SetFood(4, tables);
    // The same meal again must not stack: 1100, not 2100.
    actor.SetFood(4, tables);
    actor.Calculation(true);
    EXPECT_EQ(actor.GetTotalParameter().Str, 1100);
    // Both meals lead to the same passive, so one that wasn't taken back would show as 2100.
    for (const std::uint32_t meal : {5, 4}) actor.SetFood(meal, tables);
    actor.Calculation(true);
    EXPECT_EQ(actor.GetTotalParameter().Str, 1100) << "the last one counts";
    actor.ResetFood();  // after a fall
    actor.Calculation(true);
    EXPECT_EQ(actor.GetTotalParameter().Str, 100);
    // Id 0 stands for no meal at all.
    actor.SetFood(0, tables);
    EXPECT_FALSE(actor.IsEnableFood());
    EXPECT_EQ(Str(), 100);
}

TEST_F(Container, ServesMealsForAPlaceALevelOrTheFirstMinute) {
    // The gains 10, 20 and 40 add up differently for each mix, so a sum tells which conditions
    // held: 70 is all three, 60 lacks the map, 50 the level and 30 the first minute.
    SetPassives(tables, {{Condition::Map, 3, Kind::Str, 1, 10},
                         {Condition::LevelLess, 5, Kind::Str, 1, 20},
                         {Condition::AfterQuestStart, 60, Kind::Str, 1, 40}});
    tables.Set<Master::FoodData>(TableDefines::FoodDataNameCrc32, R"([{"ID": 4, "PassiveIDs": [1, 2, 3]}])");
    tables.Set<Master::JobLevelTable>(TableDefines::JobLevelTableCrc32, R"([{"Level": [1, 5]}, {"Level": [1, 6]}])");
    struct Case {
        std::uint32_t map, level;
        int seconds;
        std::int32_t gain;
    };
    // Level 5 still passes a limit of 5, but level 6 doesn't. The minute is the other way round:
    // at 60 seconds it is over.
    for (const Case& test : {Case{3, 5, 0, 70}, Case{2, 5, 0, 60}, Case{3, 6, 0, 50}, Case{3, 5, 60, 30}}) {
        // A new actor for each case, so no meal or map is left from the one before.
        ActorParamContainer eater(true, 150, 50, 1);
        eater.SetBaseParameter(ActorType::Player, 1, test.level, tables);
        eater.SetFood(4, tables);
        eater.SetCurrentMapId(test.map);
        eater.Calculation(true);
        // The conditions are weighed here, not in Calculation. A second has 300 frames, so 60
        // seconds are frame 18000.
        eater.CalcDamageParam(RoomFrame{test.seconds * 300}, Hand::Total);
        // Measured against the actor's own base, because the parameter table has no row for level
        // 6.
        EXPECT_EQ(eater.ActualParameter().Str - eater.JobParameter().BaseParameter.Str, test.gain)
            << test.map << ' ' << test.level << ' ' << test.seconds;
    }
}

TEST_F(Container, WorksTheMomentIn) {
    SetPassives(
        tables, {{Condition::HpLess, 50, Kind::Str, 2, 100}, {Condition::AfterQuestStart, 60, Kind::Def, 1, 7}});
    actor.AddPassive(PassiveSourceType::JobSkill, 1, 0, 1, 1, tables);
    // This form takes id and level packed into one number: 2 << 16 | 1 is passive 2 at level 1,
    // just as the line above names passive 1 at level 1.
    actor.AddPassive(PassiveSourceType::JobSkill, 1, 0, static_cast<std::int64_t>(2 << 16 | 1), tables);
    actor.Calculation(false);
    // Time is counted from this frame: 59 seconds are frame 18700 and 60 seconds frame 19000.
    actor.SetQuestStartTime(RoomFrame{1000});
    struct Case {
        std::int64_t hp;
        int seconds;
        std::int32_t str, def;
    };
    // 500 of 1000 HP is exactly half and not yet less, so strength doubles only from 499 down. The
    // defence of 7 ends once 60 seconds are reached.
    for (const Case& test : {Case{500, 0, 100, 7}, Case{499, 59, 200, 7}, Case{499, 60, 200, 0}}) {
        actor.GetTotalParameter().Hp = test.hp;
        actor.CalcDamageParam(RoomFrame{1000 + test.seconds * 300}, Hand::Total);
        EXPECT_EQ(actor.ActualParameter().Str, test.str);
        EXPECT_EQ(actor.ActualParameter().Def, test.def);
        // The calculation for a blow must not touch the HP that the actor has left.
        EXPECT_EQ(actor.GetTotalParameter().Hp, test.hp);
    }
    // An actor for which nothing was set has to come through with zeros.
    ActorParamContainer empty(false, 150, 50, 1);
    empty.CalcDamageParam(RoomFrame{0}, Hand::Total);
    EXPECT_EQ(empty.ActualParameter().MaxHp, 0);
}

TEST_F(Container, GivesSpawnedActorsTheirOwnersPassives) {
    // The first passive is for actors that are spawned, and only for those with id 7; the second
    // is an ordinary one for the monster itself.
    SetPassives(tables, {{Condition::SpawnApplyPassive, 7, Kind::Str, 2, 100}, {0, 0, Kind::Str, 2, 50}});
    actor.AddPassive(PassiveSourceType::JobSkill, 1, 0, 1, 1, tables);
    ActorParamContainer monster(false, 200, 50, 1);
    monster.JobParameter().BaseParameter.Str = 100;
    monster.AddPassive(PassiveSourceType::JobSkill, 1, 0, 2, 1, tables);
    monster.Calculation(false);
    monster.ApplyOwnerPassive(actor, 8);  // none for this one, and its own must not count twice
    EXPECT_EQ(monster.GetTotalParameter().Str, 150);
    monster.ApplyOwnerPassive(actor, 7);
    // The owner's 100 percent works on the finished 150 and doubles it. Added to the monster's own
    // 50 percent it would have given 250.
    EXPECT_EQ(monster.GetTotalParameter().Str, 300);
}

TEST_F(Container, WearsOffAsItsKindDoes) {
    // Both tables have a row with the key 7 and 2, so the different damage shows that the type
    // picks the table. A player takes none from either.
    tables.Set<Master::BuildingTuningData>(
        TableDefines::BuildingTuningDataNameCrc32, R"([{"Id": [7, 2], "SlipDamage": 4}])");
    tables.Set<Master::SummonMonsterTuningData>(
        TableDefines::SummonMonsterTuningDataNameCrc32, R"([{"Id": [7, 2], "SlipDamage": 6}])");
    for (const auto& [type, damage] :
         {std::pair(ActorType::Building, 4), {ActorType::SummonMonster, 6}, {ActorType::Player, 0}}) {
        ActorParamContainer spawned(false, 200, 50, 1);
        spawned.SetBaseParameter(type, 7, 2, tables);
        EXPECT_EQ(spawned.GetTotalParameter().SlipDamage, damage);
    }
}

TEST_F(Container, MeetsABossOnce) {
    SetPassives(tables, {{Condition::ActivateBossEncount, 77, Kind::Str, 2, 100}});
    actor.AddPassive(PassiveSourceType::JobSkill, 1, 0, 1, 1, tables);
    std::vector<std::uint32_t> buffs;
    // Asks twice. The id 77 is handed over the first time only, so the buff can't be applied
    // again.
    for (int i = 0; i < 2; ++i) actor.ApplyActivateBossEncount([&](std::uint32_t id) { buffs.push_back(id); });
    EXPECT_EQ(buffs, (std::vector<std::uint32_t>{77}));
}

TEST_F(Container, LendsABulletItsNumbers) {
    Equip(EquipParts::RightHand, 11);
    actor.Calculation(false);
    BuffController::BuffData wind;
    wind.TargetType = Kind::WindAtkAdd;
    wind.Value = 40;
    // The highest frame number there is, so the buff doesn't run out during the test.
    wind.EndFrame = 0xFFFFFFFF;
    BuffController& skill = actor.StatusEffectContainer().GetBuffController(StatusEffectContainer::BuffCategory::Skill);
    skill.Apply(wind);
    // The buff and the bullet use the same frame, 1, so the wind is in force when the bullet is
    // made.
    skill.UpdateLogic(RoomFrame{1}, actor.GetTotalParameter());

    ActorParamContainer bullet(false, 150, 50, 1);
    // The bullet takes over the strength, 100 + 11 + 1000, but not the HP: it has 1 of its own.
    bullet.SetBullet(actor, RoomFrame{1});
    EXPECT_EQ(bullet.ActorType(), ActorType::Bullet);
    EXPECT_EQ(bullet.GetTotalParameter().Hp, 1);
    EXPECT_EQ(bullet.GetTotalParameter().Str, 111 + 1000);
    AttackAttribute attribute;
    std::int32_t value, killer;
    // The flag decides whether the added wind counts. With true the blow is wind with 40; with
    // false it is basic, since sword 11 has no element.
    bullet.GetAttackAttribute(Hand::Total, true, attribute, value, killer);
    EXPECT_EQ(attribute, AttackAttribute::ElementalWind);
    EXPECT_EQ(value, 40);
    bullet.GetAttackAttribute(Hand::Total, false, attribute, value, killer);
    EXPECT_EQ(attribute, AttackAttribute::Basic);
}

TEST_F(Container, StrikesWithTheElementOfItsHand) {
    // Replaces the rows of job 1 as well, which does no harm, as the actor took its base values in
    // the constructor.
    tables.Set<Master::MasterParameter>(TableDefines::MasterParameterDataCrc32, R"([
        {"Id": [11, 1], "FireAttack": 10, "Killer": 4}, {"Id": [12, 1], "WaterAttack": 20, "Killer": 8}])");
    Equip(EquipParts::RightHand, 11);
    Equip(EquipParts::LeftHand, 12);
    actor.Calculation(false);
    const auto blow = [&](Hand hand) {
        AttackAttribute attribute;
        std::int32_t value = 0, killer = 0;
        actor.GetAttackAttribute(hand, false, attribute, value, killer);
        return std::tuple(attribute, value, killer);
    };
    EXPECT_EQ(blow(Hand::RightHand), std::tuple(AttackAttribute::ElementalFire, 10, 4));
    EXPECT_EQ(blow(Hand::LeftHand), std::tuple(AttackAttribute::ElementalWater, 20, 8));
    // Asked for both hands together, the right one answers.
    EXPECT_EQ(blow(Hand::Total), blow(Hand::RightHand));
    auto& skill = actor.StatusEffectContainer().GetBuffController(StatusEffectContainer::BuffCategory::Skill);
    // An element set this way counts although the flag is false, unlike the added wind in the test
    // above. It replaces element and value, 30 for 20, while the killer value 8 still comes from
    // the sword.
    skill.SetBaseAttribute(AttackAttribute::ElementalDark);
    skill.SetElementValue(30);
    EXPECT_EQ(blow(Hand::LeftHand), std::tuple(AttackAttribute::ElementalDark, 30, 8)) << "a spell on it goes first";
}

TEST_F(Container, KeepsPassivesAndMealsToTheirJobsAndWeapons) {
    constexpr std::uint32_t sword = 1;
    // The jobs are bits by number, and 0 lets every job in. The row with 500 would fit if the id 1
    // were used by mistake. The last two need a sword, the fourth the right job too.
    SetPassives(tables, {{0, 0, Kind::Str, 1, 30, 1 << 3},
                         {0, 0, Kind::Str, 1, 500, 1 << 1},
                         {0, 0, Kind::Str, 1, 7, 0, sword},
                         {0, 0, Kind::Str, 1, 2, 1 << 3, sword}});
    tables.Set<Master::FoodData>(TableDefines::FoodDataNameCrc32, R"([{"ID": 4, "PassiveIDs": [4]}])");
    actor.SetBaseParameter(ActorType::Player, 1, 5, tables);
    for (const std::uint32_t passive : {1u, 2u, 3u})
        actor.AddPassive(PassiveSourceType::JobSkill, 1, 0, passive, 1, tables);
    EXPECT_EQ(Str(), 130) << "job 1 is of the third kind";
    actor.SetFood(4, tables);
    // Passes true, as the meal is part of what is measured.
    const auto strength = [this] { return actor.Calculation(true), actor.GetTotalParameter().Str; };
    // The meal leads to passive 4, which waits for a sword, so it adds nothing yet.
    EXPECT_EQ(strength(), 130);
    Equip(EquipParts::RightHand, 11);
    // Adds 11 for the sword, 30 because its skill is passive 1 again, 7 for the job skill that
    // waited for a sword and 2 for the meal: 180 in all.
    EXPECT_EQ(strength(), 130 + 11 + 30 + 7 + 2) << "the sword has a passive of its own";
}

TEST_F(Container, KeepsPassivesForBeginnersToTheirLevels) {
    // At level 5 a limit of 5 still holds and a limit of 4 doesn't, so 30 is added and 500 is not.
    SetPassives(tables, {{Condition::LevelLess, 5, Kind::Str, 1, 30}, {Condition::LevelLess, 4, Kind::Str, 1, 500}});
    for (const std::uint32_t passive : {1u, 2u})
        actor.AddPassive(PassiveSourceType::JobSkill, 1, 0, passive, 1, tables);
    EXPECT_EQ(Str(), 130);
}

TEST_F(Container, IsWorthItsValuesAndWhatPassivesAddToThem) {
    Master::BattlePowerCalcParam factors;
    factors.CorrectionFactorHp = 10;
    factors.CorrectionFactorPower = 200;
    SetPassives(tables, {{0, 0, Kind::Str, 2, 50}});
    actor.AddPassive(PassiveSourceType::JobSkill, 1, 0, 1, 1, tables);
    actor.Calculation(false);
    actor.CalcBattlePower(factors);
    // The factors are percentages: 10 of 1000 HP make 100, 200 of 100 strength make 200, and the
    // 50 strength from the passive make another 100.
    EXPECT_EQ(actor.GetBattlePower(), 100u + 200 + 100);
    // An element counts from equipment and its runes, not from the job.
    factors.CorrectionFactorFireAttack = 100;
    SetPassives(tables, {{0, 0, Kind::FireAtkAdd, 1, 40}});
    std::vector<std::uint32_t> powers;
    for (const auto source :
         {PassiveSourceType::JobSkill, PassiveSourceType::Equipment, PassiveSourceType::SkillRune}) {
        // Clears the passive of the round before, and at first the one for strength too, which is
        // why the sum starts from 300 and not from 400.
        actor.StatusEffectContainer().PassiveController().Reset();
        actor.AddPassive(source, 1, 0, 1, 1, tables);
        actor.CalcBattlePower(factors);
        powers.push_back(actor.GetBattlePower());
    }
    EXPECT_EQ(powers, (std::vector<std::uint32_t>{300, 340, 340}));
}

TEST_F(Container, CountsEachValueByItsOwnFactor) {
    using Factors = Master::BattlePowerCalcParam;
    // Pairs each value with its factor. The names don't always match: Str goes with Power, and the
    // resistances with the factors that end in Def.
    const std::pair<std::int32_t BaseParameter::*, std::int32_t Factors::*> values[] = {
        {&BaseParameter::Str, &Factors::CorrectionFactorPower},
        {&BaseParameter::Int, &Factors::CorrectionFactorMagic},
        {&BaseParameter::Def, &Factors::CorrectionFactorDefense},
        {&BaseParameter::Mnd, &Factors::CorrectionFactorMind},
        {&BaseParameter::Tec, &Factors::CorrectionFactorTechnique},
        {&BaseParameter::Cri, &Factors::CorrectionFactorCritical},
        {&BaseParameter::Grd, &Factors::CorrectionFactorGuard},
        {&BaseParameter::FireAttack, &Factors::CorrectionFactorFireAttack},
        {&BaseParameter::WaterAttack, &Factors::CorrectionFactorWaterAttack},
        {&BaseParameter::WindAttack, &Factors::CorrectionFactorWindAttack},
        {&BaseParameter::EarthAttack, &Factors::CorrectionFactorEarthAttack},
        {&BaseParameter::LightAttack, &Factors::CorrectionFactorLightAttack},
        {&BaseParameter::DarkAttack, &Factors::CorrectionFactorDarkAttack},
        {&BaseParameter::FireResist, &Factors::CorrectionFactorFireDef},
        {&BaseParameter::WaterResist, &Factors::CorrectionFactorWaterDef},
        {&BaseParameter::WindResist, &Factors::CorrectionFactorWindDef},
        {&BaseParameter::EarthResist, &Factors::CorrectionFactorEarthDef},
        {&BaseParameter::LightResist, &Factors::CorrectionFactorLightDef},
        {&BaseParameter::DarkResist, &Factors::CorrectionFactorDarkDef}};
    BaseParameter his;
    std::int32_t next = 10;
    // Gives the 19 values the numbers 10 to 28, all different, so a factor applied to the wrong
    // value can't give the right result.
    for (const auto& [value, factor] : values) his.*value = next++;
    next = 10;
    for (const auto& [value, factor] : values) {
        Factors factors;
        // One factor at a time is set, to 200 percent, so the result is twice the one value: 20
        // for Str, 56 for DarkResist.
        factors.*factor = 200;
        EXPECT_EQ(ActorParamContainer::GetCorrectionParam(his, nullptr, false, factors), 2 * next++);
    }
    Factors factors;
    factors.CorrectionFactorFireDef = 100;
    // At 100 percent this would take 10 away; a negative resistance is counted as 0 instead.
    his.FireResist = -10;
    EXPECT_EQ(ActorParamContainer::GetCorrectionParam(his, nullptr, false, factors), 0) << "a weakness costs nothing";
}

TEST_F(Container, KeepsHpWhenAnEnemyChangesMode) {
    actor.Calculation(false);
    // The actor is wounded, so keeping its HP differs from filling it up to the new maximum.
    actor.GetTotalParameter().Hp = 30;
    Master::MasterParameter mode;
    mode.HP = 5000;
    mode.Str = 7;
    // The new row takes the place of the job's values and isn't added to them: Str is 7 and not
    // 107.
    actor.Recalculation(mode, false, false);
    EXPECT_EQ(actor.GetTotalParameter().Hp, 30);
    EXPECT_EQ(actor.GetTotalParameter().MaxHp, 5000);
    EXPECT_EQ(actor.GetTotalParameter().Str, 7);
}

TEST(ArmorBuffs, ReachAsFarAsDragons) {
    // Has one entry for each kind of effect and is indexed by the kind itself.
    std::array<BuffController::BuffData, 126> buffs;
    buffs[Kind::DragonRegist].IsActive = buffs[Kind::GodsRegist].IsActive = true;
    ActorParameter actor;
    actor.ApplyRegist(buffs);
    // Two buffs are active but a single bit is set, 1024; the one against gods leaves no mark.
    EXPECT_EQ(actor.ArmorTarget, 1 << 10);
}

TEST(Equipment, HasABitForEachType) {
    EXPECT_EQ(PlayerWeaponInfo::CreateEquipBit(EquipmentType::Sword), 1);
    EXPECT_EQ(PlayerWeaponInfo::CreateEquipBit(EquipmentType::Other), 1 << 20);
    std::array<PlayerWeaponInfo, 4> worn;
    worn[0].equipType = EquipmentType::Sword;
    worn[1].equipType = EquipmentType::Shield;
    worn[2].equipType = EquipmentType::Accessory;
    // The sword gives 1 and the shield 64. The accessory and the empty fourth place add no bit.
    EXPECT_EQ(PlayerWeaponInfo::GetEquipBitSet(worn), 65);
}
