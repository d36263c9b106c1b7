#include <gtest/gtest.h>

#include <tuple>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "realtime/DamageCommand.h"
#include "tests/support/MasterTables.h"

using namespace Ostravins;
using Bits = OstravinsDamageParameter;
using Kind = Master::StatusEffectType;
using Ailment = Master::StAilmentType;
using Category = StatusEffectContainer::BuffCategory;

namespace {

/// A number that a generator is to draw: RandRange(min, max) gives it.
struct Draw {
    int min, max, value;
};
constexpr Draw Percent(int value) { return {0, 100, value}; }
constexpr Draw Spread(int value) { return {95, 106, value}; }

std::uint32_t SeedFor(const std::vector<Draw>& draws) {
    for (std::uint32_t seed = 0;; ++seed) {
        OstravinsXorShift random(seed);
        if (std::ranges::all_of(
                draws, [&](const Draw& draw) { return random.RandRange(draw.min, draw.max) == draw.value; }))
            return seed;
    }
}

struct Damage : testing::Test {
    ActorParamContainer offense{false, 150, 50, 1}, defense{false, 150, 50, 1};
    ActorParameter &a = offense.GetTotalParameter(), &b = defense.GetTotalParameter();
    AttackParameter attack;
    OstravinsBattleDefine define;
    Bits::DamageResult result;
    int draws = 0;

    Damage() {
        define.LevelRate = define.CalcLevelMax = define.DefRate = 100;
        define.CriDefRate = 50;
        define.CriConvert = 10;
        define.CriticalDefault = define.KillerRate = 150;
        define.RandomMin = 95;
        define.RandomMax = 105;
        a.Str = 200;
        a.Tec = 50;
        a.Cri = 10;
        a.CriticalAttack = 150;
        b.Def = 100;
        b.Grd = 20;
        b.GuardDamageCut = 50;
        b.Hp = b.MaxHp = 1000;
        attack.Reset();
        attack.MndPer = 100;
    }
    void Hit(const std::vector<Draw>& drawn) { Hit(SeedFor(drawn)); }
    void Hit(std::uint32_t seed) {
        OstravinsXorShift random(seed);
        result = {};
        result.CalcNormalAttack(LocalTime{5000}, random, offense, defense, attack, false, define, RoomFrame{0},
                                UseDamageEquipParamType::Total);
        draws = random.GetRecordCount();
    }
    void PlainHit() {
        static const std::uint32_t seed = SeedFor({Percent(50), Percent(50), Spread(100)});
        Hit(seed);
    }
    /// Hits as a bullet does, which brings its element along.
    void SetElement(std::int32_t value, std::int32_t killer = 0) {
        offense.SetBaseParameter(ActorType::Bullet, 0, 0, TableContainer());
        a.SetBulletOption(AttackAttribute::ElementalFire, value, killer);
    }
    static void Buff(ActorParamContainer& actor, int kind, std::int32_t value, std::int32_t percent = 0) {
        BuffController::BuffData buff;
        buff.TargetType = static_cast<std::uint16_t>(kind);
        buff.Value = value;
        buff.Percent = percent;
        buff.EndFrame = 0xFFFFFFFF;
        actor.StatusEffectContainer().GetBuffController(Category::Skill).Apply(buff);
    }
    static void Inflict(ActorParamContainer& actor, std::uint8_t type, std::int32_t value = 0) {
        Master::StAilmentMasterData row;
        row.Type = type;
        row.Value = value;
        actor.StAilmentController().Apply(row, actor.GetTotalParameter(), RoomFrame{0}, 100, 0, 0);
    }
};

}  // namespace

TEST_F(Damage, OfAPlainHit) {
    PlainHit();
    EXPECT_EQ(result.Damage, 134);
    EXPECT_EQ(result.RemainHp, 866);
    EXPECT_EQ(result.Attribute(), 0);
    EXPECT_EQ(draws, 3);
    EXPECT_EQ(b.Hp, 1000);  // the damage command changes it later
    EXPECT_EQ(b.PrevCalcTime, LocalTime{5000});
}

TEST_F(Damage, OfACriticalHitAndOfAGuardedOne) {
    Hit({Percent(5), Spread(100)});
    EXPECT_EQ(result.Damage, 480);
    EXPECT_EQ(result.Attribute(), Bits::CriticalAttribute);
    EXPECT_EQ(draws, 2);
    Hit({Percent(50), Percent(10), Spread(100)});
    EXPECT_EQ(result.Damage, 26);
    EXPECT_EQ(result.Attribute(), Bits::GuardAttribute);
    Inflict(defense, Ailment::Faint);
    Hit({Percent(50), Spread(100)});  // who is faint does not guard
    EXPECT_EQ(draws, 2);
    a.Cri = 1000;  // counts as 60
    Hit({Percent(60), Spread(100)});
    EXPECT_EQ(result.IsCritical, 0);
}

TEST_F(Damage, OfElements) {
    struct Case {
        std::int32_t resist, value, damage, attribute;
    };
    const Case cases[] = {
        {-50, 0, 201, Bits::WeakAttribute},
        {30, 20, 112, Bits::ResistAttribute},
        {-1, 0, 135, Bits::WeakAttribute},
        {0, 0, 134, 0},
        {200, 0, 1, Bits::ResistAttribute}};
    for (const Case& test : cases) {
        SetElement(test.value);
        b.FireResist = test.resist;
        PlainHit();
        EXPECT_EQ(result.Damage, test.damage) << test.resist;
        EXPECT_EQ(result.Attribute(), test.attribute) << test.resist;
    }
    attack.DamageSource = 1;
    attack.WaterAtkValue = attack.LightAtkValue = 40;
    PlainHit();
    EXPECT_EQ(result.attackAttribute, AttackAttribute::ElementalWater);
}

TEST_F(Damage, OfEachElementAsksForItsOwnStrengthAndResistance) {
    using Value = std::int32_t ActorParameter::*;
    const std::tuple<std::int16_t AttackParameter::*, Value, Value, AttackAttribute> elements[] = {
        {&AttackParameter::FireAtkValue, &ActorParameter::FireDamage, &ActorParameter::FireResist,
         AttackAttribute::ElementalFire},
        {&AttackParameter::WaterAtkValue, &ActorParameter::WaterDamage, &ActorParameter::WaterResist,
         AttackAttribute::ElementalWater},
        {&AttackParameter::WindAtkValue, &ActorParameter::WindDamage, &ActorParameter::WindResist,
         AttackAttribute::ElementalWind},
        {&AttackParameter::EarthAtkValue, &ActorParameter::EarthDamage, &ActorParameter::EarthResist,
         AttackAttribute::ElementalEarth},
        {&AttackParameter::LightAtkValue, &ActorParameter::LightDamage, &ActorParameter::LightResist,
         AttackAttribute::ElementalLight},
        {&AttackParameter::DarkAtkValue, &ActorParameter::DarkDamage, &ActorParameter::DarkResist,
         AttackAttribute::ElementalDark}};
    attack.DamageSource = 1;
    for (const auto& [power, strength, resist, element] : elements) {
        attack.*power = 20;
        PlainHit();
        EXPECT_EQ(result.attackAttribute, element);
        const std::int32_t plain = result.Damage;
        for (const auto& [ignored, other, otherResist, otherElement] : elements) {
            a.*other = 200;
            PlainHit();
            EXPECT_EQ(result.Damage, element == otherElement ? plain * 2 : plain);
            a.*other = 100;
            b.*otherResist = 50;
            PlainHit();
            EXPECT_EQ(result.Damage, element == otherElement ? plain / 2 : plain);
            b.*otherResist = 0;
        }
        attack.*power = 0;
    }
}

TEST_F(Damage, OnlyOfSpeciesThatAreMeant) {
    SetElement(0, 1 << 10);
    b.SpeciesType = SpeciesType::Dragon;
    PlainHit();
    EXPECT_EQ(result.Damage, 201);
    EXPECT_EQ(result.Attribute(), Bits::KillerAttribute);
    b.SpeciesType = static_cast<SpeciesType>(224);  // a row may say anything
    PlainHit();
    a.SpeciesType = static_cast<SpeciesType>(224);
    Buff(defense, Kind::BeastRegist, 70);
    PlainHit();
    EXPECT_EQ(result.Damage, 134);
    a.SpeciesType = SpeciesType::Beast;
    PlainHit();
    EXPECT_EQ(result.Damage, 93);
}

TEST_F(Damage, FallsWithTheLevelOfTheDefender) {
    defense.SetDamageCalcLevel(10);
    EXPECT_EQ(Bits::DamageResult::GetBaseDamage(200, 100, 0, 100, 100, 10, 100, 100, 100, 100), 132);
    // Constants that are missing, and defence that debuffs turned around, do not stop a hit.
    EXPECT_EQ(Bits::DamageResult::GetBaseDamage(200, 100, 0, 100, 100, 10, 100, 100, 100, 0), 134);
    EXPECT_EQ(Bits::DamageResult::GetBaseDamage(200, 100, 0, -200, 100, 0, 100, 100, 100, 100), 200);
    define = {};
    define.RandomMin = define.RandomMax = define.CalcLevelMax = define.MinDamage = 0;
    Hit({Percent(50), Percent(50)});
    EXPECT_EQ(draws, 2);
    EXPECT_EQ(result.Damage, 0);
}

TEST_F(Damage, IsChangedByBuffs) {
    Buff(defense, Kind::DamageCut, 0, -40);
    PlainHit();
    EXPECT_EQ(result.Damage, 80);
    Buff(offense, Kind::AttackAtk, 0, 50);
    PlainHit();
    PlainHit();  // the attacker's sum was made by the hit before
    EXPECT_EQ(result.Damage, 120);
    attack.DamageSource = 3;
    a.BuildingDamage = 200;
    PlainHit();
    EXPECT_EQ(result.Damage, 160);
}

TEST_F(Damage, IsTakenByABarrierUntilItBreaks) {
    const auto hitABarrierOf = [&](std::int32_t strength) {
        MasterTables tables;
        tables.Set<Master::StatusEffectMaster>(
            TableDefines::StatusEffectDataNameCrc32,
            R"([{"Id": 1, "Types": [)" + std::to_string(int{Kind::DamageBarrier}) +
                R"(], "ValueTypes": [1], "Values": [)" + std::to_string(strength) + "]}]");
        tables.Set<Master::BuffMasterData>(
            TableDefines::BuffDataNameCrc32, R"([{"BuffId": [1, 1], "StatusEffectIds": [1]}])");
        Master::BuffMasterData row;
        tables->GetBuff(1, 1, row);
        defense.StatusEffectContainer().Clear();
        defense.StatusEffectContainer().Apply(tables, StatusEffectContainer::ApplyType::MainBuff, row, 0xFF, define);
        PlainHit();
        return std::pair(result.Damage, result.Attribute());
    };
    EXPECT_EQ(hitABarrierOf(500), std::pair(0, Bits::BarrierAttribute));
    EXPECT_EQ(hitABarrierOf(100), std::pair(34, Bits::BarrierBreakAttribute));
}

TEST_F(Damage, MayNotKill) {
    b.Hp = 100;
    a.KillDrainHp = 130;
    a.DrainHp = 110;
    attack.CantKill = true;
    PlainHit();
    EXPECT_EQ(result.RemainHp, 1);
    EXPECT_EQ(result.MinHp, 1);
    EXPECT_EQ(result.KillDrainHpPercent, 0);
    attack.CantKill = false;
    b.Grd = 100;
    b.GuardDamageCut = 100;
    attack.GrdPer = 250;
    PlainHit();
    EXPECT_EQ(result.RemainHp, 0);
    EXPECT_EQ(result.IsGuard, 0);
    EXPECT_EQ(result.KillDrainHpPercent, 30);
    EXPECT_EQ(result.DrainHp, 13);
    EXPECT_EQ(result.IsDrain, Bits::DrainAttribute);
}

TEST_F(Damage, IsMissedByTheBlind) {
    Inflict(offense, Ailment::Drakness, 100);
    attack.KnockbackValue = 1;
    Hit({});
    EXPECT_EQ(result.Attribute(), Bits::MissAttribute);
    EXPECT_EQ(result.RemainHp, 1000);
    EXPECT_EQ(draws, 1);
    EXPECT_EQ(b.PrevCalcTime, LocalTime{});
    attack.DamageAttribute = 1;
    a.Int = 200;
    b.Mnd = 100;
    PlainHit();
    EXPECT_EQ(result.Damage, 134);
    attack.IsSkipDamageLogic = true;
    Hit({});
    EXPECT_EQ(draws, 0);
    EXPECT_EQ(result.RemainHp, 1000);
    EXPECT_EQ(result.IsMinimumKnockBack, Bits::MinimumKnockBackAttribute);
}

TEST_F(Damage, KnocksBackByItsPower) {
    b.KnockbackResist = 5;
    b.KnockbackDef = 2;
    struct Case {
        std::uint8_t value, power;
        std::int32_t attribute;
    };
    for (const Case& test : {Case{5, 50, 0}, Case{6, 2, Bits::MinimumKnockBackAttribute},
                             Case{6, 3, Bits::KnockBackAttribute}, Case{6, 5, Bits::BlowAttribute}}) {
        attack.KnockbackValue = test.value;
        attack.KnockbackPower = test.power;
        PlainHit();
        EXPECT_EQ(result.Attribute(), test.attribute) << int{test.power};
    }
    Buff(defense, Kind::KnockbackInvalid, 1);
    PlainHit();
    EXPECT_EQ(result.Attribute(), 0);
}

TEST_F(Damage, HealsByTheHealersMind) {
    HealParameter heal;
    heal.MndPer = 100;
    heal.DamageValue = 50;
    heal.HealTarget = Bits::PoisonAttribute | Bits::SpDebuffHealAttribute;
    a.Mnd = 200;
    b.Hp = 100;
    const auto cure = [&] {
        OstravinsXorShift random(SeedFor({{90, 100, 95}}));
        result.CalcHeal(random, offense, defense, heal, RoomFrame{0});
        return int{random.GetRecordCount()};
    };
    EXPECT_EQ(cure(), 1);
    EXPECT_EQ(result.Damage, 240);
    EXPECT_EQ(result.RemainHp, 340);
    EXPECT_EQ(result.Attribute(), Bits::HealAttribute | Bits::StHealAttribute);
    EXPECT_EQ(result.HealAttribute(), heal.HealTarget);
    heal.DamageSource = 4;
    a.HealItem = 50;
    b.HealReceive = 200;
    cure();
    EXPECT_EQ(result.Damage, 240);
    Inflict(defense, Ailment::Curse);
    EXPECT_EQ(cure(), 0);
    EXPECT_EQ(result.Damage, 0);
    EXPECT_EQ(result.RemainHp, 100);
    heal.IsOnlySt = true;
    for (int ailment = 0; ailment < 13; ++ailment) {
        heal.HealTarget = static_cast<decltype(heal.HealTarget)>(1 << ailment);
        cure();
        EXPECT_EQ(result.HealAttribute(), 1 << ailment);
    }
    heal.HealTarget = 0;
    EXPECT_EQ(cure(), 0);
    EXPECT_EQ(result.Attribute(), 0);
}

TEST_F(Damage, BringsAilmentsByChance) {
    Master::StAilmentMasterData row;
    row.Type = Ailment::Paralysis, row.Possibility = 8;
    offense.ActualParameter().ParalysisAttack = 102;  // two per cent more than usual
    define.StAilmentResistPer = 10;
    const auto inflict = [&](const std::vector<Draw>& drawn) {
        OstravinsXorShift random(SeedFor(drawn));
        return result.CalcStAilment(row, random, offense, defense, define);
    };
    EXPECT_TRUE(inflict({Percent(9)}));
    EXPECT_FALSE(inflict({Percent(10)}));
    defense.ActualParameter().ParalysisResist = 5;
    EXPECT_TRUE(inflict({Percent(9), Percent(49)}));
    EXPECT_EQ(result.IsResist, Bits::ResistAttribute);
    result = {};
    EXPECT_TRUE(inflict({Percent(9), Percent(50)}));
    EXPECT_EQ(result.IsResist, 0);
    Inflict(defense, Ailment::Paralysis);
    EXPECT_FALSE(inflict({Percent(0)}));
}

TEST_F(Damage, EachAilmentHasItsOwnChanceAndResistance) {
    using Value = std::int32_t ActorParameter::*;
    const std::tuple<std::uint8_t, Value, Value> ailments[] = {
        {Ailment::Poison, &ActorParameter::PoisonAttack, &ActorParameter::PoisonResist},
        {Ailment::Paralysis, &ActorParameter::ParalysisAttack, &ActorParameter::ParalysisResist},
        {Ailment::Drakness, &ActorParameter::DarknessAttack, &ActorParameter::DarknessResist},
        {Ailment::Curse, &ActorParameter::CurseAttack, &ActorParameter::CurseResist},
        {Ailment::Silence, &ActorParameter::SilenceAttack, &ActorParameter::SilenceResist},
        {Ailment::Seal, &ActorParameter::SealAttack, &ActorParameter::SealResist}};
    std::int32_t chance = 1;
    for (const auto& [type, power, resist] : ailments)
        offense.ActualParameter().*power = chance, defense.ActualParameter().*resist = chance++ + 10;
    chance = 1;
    std::int32_t raise = 0, resisted = 0;
    for (const auto& [type, power, resist] : ailments) {
        Bits::DamageResult::SetStAilmentBuff(offense, defense, type, 10, raise, resisted);
        EXPECT_EQ(std::pair(raise, resisted), std::pair(chance, (chance + 10) * 10)) << int{type};
        ++chance;
    }
    Bits::DamageResult::SetStAilmentBuff(offense, defense, Ailment::Faint, 10, raise, resisted);
    EXPECT_EQ(std::pair(raise, resisted), std::pair(100, 0)) << "nobody resists that";
}

TEST(AttackParameterTest, EachElementOfAnAttackIsItsOwn) {
    using Row = Master::DamageParamMasterData;
    Row row;
    row.FireAttack = 1, row.WaterAttack = 2, row.EarthAttack = 3, row.WindAttack = 4, row.LightAttack = 5,
    row.DarkAttack = 6;
    AttackParameter attack;
    attack.SetFromMaster(row);
    EXPECT_EQ((std::array<int, 6>{attack.FireAtkValue, attack.WaterAtkValue, attack.EarthAtkValue, attack.WindAtkValue,
                                  attack.LightAtkValue, attack.DarkAtkValue}),
              (std::array{1, 2, 3, 4, 5, 6}));
}

TEST(DamageCommandTest, EachBitTellsOneThingThatAHitDid) {
    using Command = DamageCommand;
    const std::pair<std::int32_t, bool Command::*> bits[] = {
        {0, &Command::IsMiss},
        {1, &Command::IsCritical},
        {4, &Command::IsHpHeal},
        {5, &Command::IsWince},
        {6, &Command::IsKnockBack},
        {7, &Command::IsBlow},
        {9, &Command::IsGuard},
        {10, &Command::IsFaint},
        {11, &Command::IsStHeal},
        {12, &Command::IsFaintForceFinish},
        {13, &Command::IsResist},
        {14, &Command::IsBarrier},
        {16, &Command::IsMinimumKnockBack},
        {17, &Command::IsHealDispOff},
        {18, &Command::IsBarrierBreak}};
    for (const auto& [bit, told] : bits) {
        Command command;
        command.SetAttribute(1 << bit);
        for (const auto& [other, flag] : bits) EXPECT_EQ(command.*flag, flag == told) << bit << " " << other;
        EXPECT_EQ(command.IsHeal, command.IsHpHeal || command.IsStHeal);
    }
}

TEST(DamageCommandTest, ACureHealsItsOwnAilmentAlone) {
    using Command = DamageCommand;
    const std::pair<std::int32_t, bool Command::*> cures[] = {
        {Bits::PoisonAttribute, &Command::IsHealPoison},     {Bits::ParalysisAttribute, &Command::IsHealParalysis},
        {Bits::DarknessAttribute, &Command::IsHealDarkness}, {Bits::CurseAttribute, &Command::IsHealCurse},
        {Bits::SilenceAttribute, &Command::IsHealSilence},   {Bits::SealAttribute, &Command::IsHealSeal}};
    for (const auto& [cure, healed] : cures) {
        Command command;
        command.SetHealAttribute(cure);
        for (const auto& [other, flag] : cures) EXPECT_EQ(command.*flag, flag == healed) << cure << " " << other;
    }
}
