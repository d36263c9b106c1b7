/*
 * Checks the arithmetic of battle values: raw parameters are summed, carried by percentage into an
 * ActorParameter, changed by status effects, and attacks and heals are filled from master rows.
 * Effects come as an array indexed by Kind, and NoEffects gives the neutral start in which a test
 * sets just the entries it is about. Many expected numbers depend on integer division that cuts
 * towards zero, so the order of adding, multiplying and dividing shows in the results.
 */
#include "battle/actors/ActorParameter.h"

#include <gtest/gtest.h>

#include "gameplay_common/EquipmentType.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"

using namespace Ostravins;
using Kind = Master::StatusEffectType;

namespace {

// After Reset(true) an entry acts as 100 percent plus 0, and tests that set just one of Percent
// and Value rely on this. The array is indexed by Kind, so 126 must stay above the highest kind in
// use.
std::array<StatusEffectValue, 126> NoEffects() {
    std::array<StatusEffectValue, 126> effects;
    for (StatusEffectValue& effect : effects) effect.Reset(true);
    return effects;
}

}  // namespace

TEST(BaseParameter, FindsItsStrongestElement) {
    BaseParameter param;
    // In a tie fire wins over water, so the order of comparison is part of the rule.
    param.FireAttack = param.WaterAttack = 30;
    param.SetElementAttackValue();
    EXPECT_EQ(param.baseAttribute, AttackAttribute::ElementalFire);
    EXPECT_EQ(param.ElementAttackValue, 30);
    // Negative attacks make no element: the result falls back to Basic and 0 and does not keep the
    // 30 found before.
    param.FireAttack = param.WaterAttack = -1;
    param.SetElementAttackValue();
    EXPECT_EQ(param.baseAttribute, AttackAttribute::Basic);
    EXPECT_EQ(param.ElementAttackValue, 0);
}

TEST(BaseParameter, AddsAndKeepsItsKiller) {
    BaseParameter a, b;
    a.KillerTarget = 1;
    b.KillerTarget = 2;
    b.Hp = 5;
    b.DarkAttack = 7;
    b.FaintDef = 3;
    b.KnockbackDef = 4;
    b.KnockbackResist = 6;
    // Add sums the values but leaves the receiver's KillerTarget at 1. It also finds the strongest
    // element anew, so dark shows up without a call of SetElementAttackValue.
    a.Add(b);
    EXPECT_EQ(a.KnockbackDef, 4);
    EXPECT_EQ(a.KnockbackResist, 6);
    EXPECT_EQ(a.KillerTarget, 1);
    EXPECT_EQ(a.Hp, 5);
    EXPECT_EQ(a.baseAttribute, AttackAttribute::ElementalDark);
    // Reset is partial: Hp returns to 0, while Cri and FaintDef carry over into the next use.
    a.Cri = 15;
    a.Reset();
    EXPECT_EQ(a.Cri, 15);
    EXPECT_EQ(a.FaintDef, 3);
    EXPECT_EQ(a.Hp, 0);
}

TEST(BaseParameter, TurnsIntoWhatEffectsChange) {
    BaseParameter param;
    param.Hp = 1000;
    param.Str = 55;
    param.Tec = 40;
    param.WindResist = 10;
    auto effects = NoEffects();
    // SetCorrectionParam overwrites the parameter with the difference the effects make, not with
    // the changed value, so neutral effects turn 1000 Hp into 0.
    BaseParameter changed = param;
    changed.SetCorrectionParam(effects);
    EXPECT_EQ(changed.Hp, 0);
    EXPECT_EQ(changed.Str, 0);
    EXPECT_EQ(changed.WindResist, 0);

    // Str gains 55 * 110 / 100 - 55 = 5, and TecToStr adds 40 * 150 / 100 - 40 = 20. With Tec
    // already raised to 49 that second part would be 24.
    effects[Kind::Str].Percent = 110;
    effects[Kind::TecToStr].Percent = 150;
    effects[Kind::Tec].Value = 9;
    effects[Kind::ElemDefAll].Percent = 120;
    effects[Kind::WindDef].Percent = 130;
    changed = param;
    changed.SetCorrectionParam(effects);
    EXPECT_EQ(changed.Str, 55 * 110 / 100 - 55 + 20);  // with Tec as it was before
    EXPECT_EQ(changed.Tec, 9);
    EXPECT_EQ(changed.WindResist, 5);
    EXPECT_EQ(changed.FireResist, 0);
}

TEST(ActorParameter, AddsPartsOfAParameter) {
    ActorParameter actor;
    BaseParameter param;
    param.Hp = 1000;
    param.Str = -19;
    param.KnockbackResist = 20, param.KnockbackDef = 30, param.FaintDef = 40;
    actor.Add(param, 100);
    EXPECT_EQ(actor.Hp, 1000);
    // MaxHp grows by half of 1000 to 1500, yet Hp becomes half of the new maximum, 750. Half of
    // -19 is cut towards zero to -9.
    actor.Add(param, 50);
    EXPECT_EQ(actor.MaxHp, 1500);
    EXPECT_EQ(actor.Hp, 750);
    EXPECT_EQ(actor.Str, -19 - 9);
    EXPECT_EQ(std::tuple(actor.KnockbackResist, actor.KnockbackDef, actor.FaintDef), std::tuple(30, 45, 60));
}

// Clone and Reset keep different fields. Clone carries MoveSpeedRatio over but starts Faint at 0
// and HatePercentAdd at 100; Reset puts MoveSpeedRatio back to 100 and leaves Wince. A new field
// needs a decision for both.
TEST(ActorParameter, CopiesWhatItIsAndNotWhatHappenedToIt) {
    ActorParameter actor;
    actor.SpeciesType = SpeciesType::Dragon;
    actor.SlipDamage = 4;
    actor.Faint = 9;
    actor.HatePercentAdd = 50;
    actor.MoveSpeedRatio = 70;
    const ActorParameter copy = actor.Clone();
    EXPECT_EQ(copy.SpeciesType, SpeciesType::Dragon);
    EXPECT_EQ(copy.SlipDamage, 4);
    EXPECT_EQ(copy.MoveSpeedRatio, 70);
    EXPECT_EQ(copy.Faint, 0);
    EXPECT_EQ(copy.HatePercentAdd, 100);
    actor.Wince = 3;
    actor.Reset();
    EXPECT_EQ(actor.SpeciesType, SpeciesType::Dragon);
    EXPECT_EQ(actor.Wince, 3);
    EXPECT_EQ(actor.Faint, 0);
    EXPECT_EQ(actor.MoveSpeedRatio, 100);
}

TEST(ActorParameter, KeepsHpInBounds) {
    ActorParameter actor;
    actor.MaxHp = 100;
    actor.ApplyDamage(0, 0, false, 1);
    EXPECT_EQ(actor.Hp, 1);
    actor.ApplyDamage(0, 500, true, 0);
    EXPECT_EQ(actor.Hp, 100);
}

TEST(ActorParameter, LosesReactionPointsWithTime) {
    struct Case {
        int faint;
        std::int64_t now;
        int left;
    };
    // One point goes for each full 300 of time: 899 holds two, so 3 falls to 1, and 299 holds
    // none. At 1000 three points would go from 2, but the result stops at 0.
    for (const Case& test : {Case{3, 899, 1}, Case{2, 1000, 0}, Case{0, 1000, 0}, Case{5, 299, 5}}) {
        ActorParameter actor;
        actor.Faint = test.faint;
        actor.CalcNowFaint(LocalTime{test.now}, -1);
        EXPECT_EQ(actor.Faint, test.left) << test.now;
    }
    ActorParameter actor;
    // Faint has to exceed FaintDef, so 5 against 5 is not enough.
    actor.FaintDef = actor.Faint = 5;
    EXPECT_FALSE(actor.IsFaint());
    actor.UpdateFaint(1);
    EXPECT_TRUE(actor.IsFaint());
}

TEST(ActorParameter, SlipsAwaySecondBySecond) {
    ActorParameter actor;
    actor.Hp = 100;
    actor.SlipDamage = 5;
    // Each full 300 frames cost 5 Hp, so 299 cost nothing and 700 cost 10. The 100 left over stay
    // in slipPrevModTime and make another 300 with the next 200; without them, time would be lost
    // between calls.
    actor.CalcSlipDamage(RoomFrame{299});
    EXPECT_EQ(actor.Hp, 100);
    actor.CalcSlipDamage(RoomFrame{700});
    EXPECT_EQ(actor.Hp, 90);
    EXPECT_EQ(actor.slipPrevModTime, 100);
    actor.CalcSlipDamage(RoomFrame{900});
    EXPECT_EQ(actor.Hp, 85);
    actor.CalcSlipDamage(RoomFrame{900000});
    EXPECT_EQ(actor.Hp, 0);
}

TEST(ActorParameter, TakesStatusEffects) {
    ActorParameter actor;
    actor.MaxHp = 1000;
    actor.Str = 50;
    actor.FireAttack = 10;
    actor.DarkResist = 20;
    auto effects = NoEffects();
    // The flat amount goes in before the percentage: (1000 + 100) * 150 / 100 is 1650, where the
    // other order gives 1600. Hp is filled up to the new maximum.
    effects[Kind::Hp] = {150, 100};
    effects[Kind::Str] = {110, 5};
    // Percentages for one element and for all are summed, not multiplied: 20 and 30 above the
    // hundred make 150, so (10 + 10) * 150 / 100 is 30.
    effects[Kind::FireAtk].Percent = 120;
    effects[Kind::ElemAtkAll].Percent = 130;
    effects[Kind::FireAtkAdd].Value = 10;
    effects[Kind::DarkDefAdd].Value = 5;
    effects[Kind::ElmAllDefAdd].Value = 3;
    effects[Kind::PoisonAtk].Value = 4;
    effects[Kind::StAllAtk].Value = 6;
    effects[Kind::FaintTime].Percent = 150;
    effects[Kind::StAilmentTime].Percent = 120;
    effects[Kind::HateValue] = {150, 7};
    effects[Kind::WaterDamage].Percent = 150;
    effects[Kind::ElemAllDamage].Percent = 110;
    actor.ApplyStatusEffect(effects);
    EXPECT_EQ(actor.MaxHp, 1650);
    EXPECT_EQ(actor.Hp, 1650);
    EXPECT_EQ(actor.Str, 60);
    EXPECT_EQ(actor.FireAttack, 30);
    EXPECT_EQ(actor.DarkResist, 28);
    EXPECT_EQ(actor.PoisonAttack, 110);
    EXPECT_EQ(actor.SealAttack, 106);
    EXPECT_EQ(actor.FaintTimeCoefficient, 170);
    EXPECT_EQ(actor.PoisonTimeCoefficient, 120);
    EXPECT_EQ(actor.HatePercentAdd, 100);  // only whole hundreds count
    EXPECT_EQ(actor.HateValueAdd, 7);
    EXPECT_EQ(actor.WaterDamage, 160);
    EXPECT_EQ(actor.LightDamage, 110);
    effects = NoEffects();
    effects[Kind::HateValue].Percent = 250;
    actor.ApplyStatusEffect(effects);
    EXPECT_EQ(actor.HatePercentAdd, 200);
}

TEST(ActorParameter, EachKindOfEffectChangesItsOwnValue) {
    // Raising one kind after the other must change a value each time, and no value twice, except for those that others
    // read: a kind that works on the wrong field would show here.
    const std::set<int> alone{
        Kind::AtkCollision,
        Kind::CoolTime,
        Kind::DamageCut,
        Kind::Regene,
        Kind::NormalAttackCoolTime,
        Kind::MagicCoolTime,
        Kind::BuildingCoolTime,
        Kind::Absorp,
        Kind::HaalGive,
        Kind::MndToInt,
        Kind::TecToStr,
        Kind::ResistDebuff,
        Kind::ShowMiniMap,
        Kind::DamageBarrier,
        Kind::FixedAttackTarget,
        Kind::KnockbackInvalid,
        Kind::Exp,
        Kind::Heal,
        Kind::None,
        Kind::ParamAll};
    // Starting from 1000 makes a percentage visible, since doubling 0 would change nothing.
    BaseParameter thousand;
    thousand.Hp = 1000;
    EachCombatValue(thousand, thousand, [](std::int32_t& value, std::int32_t) { value = 1000; });
    thousand.KnockbackDef = thousand.FaintDef = 1000;
    ActorParameter plain;
    plain.Add(thousand, 100);
    plain.DebuffGiveRatio = 1000;
    for (int kind = 0; kind < Kind::Num; ++kind) {
        auto effects = NoEffects();
        effects[static_cast<std::size_t>(kind)] = {200, 50};
        // A fresh copy for each kind keeps one kind's changes out of the next count. Clone would
        // not do here, as it drops some fields.
        ActorParameter actor = plain;
        actor.ApplyStatusEffect(effects);
        // CombatValues is read as a row of 32-bit integers, so it must hold nothing but 4-byte
        // fields. The count starts at index 4 and leaves the first four out.
        const auto* before = reinterpret_cast<const std::int32_t*>(static_cast<const CombatValues*>(&plain));
        const auto* after = reinterpret_cast<const std::int32_t*>(static_cast<const CombatValues*>(&actor));
        int changed = 0;
        for (std::size_t i = 4; i < sizeof(CombatValues) / 4; ++i) changed += before[i] != after[i];
        // This relies on the Regist kinds standing together in the enumeration.
        const bool isRegist = kind >= Kind::BeastRegist && kind <= Kind::GodsRegist;
        const bool isHate = kind == Kind::HateValue;
        const bool isAll = kind == Kind::ElemAtkAll || kind == Kind::ElemDefAll || kind == Kind::StAllAtk ||
                           kind == Kind::StAllDef || kind == Kind::ElmAllDefAdd || kind == Kind::ElemAllDamage;
        // Hp and HateValue do have an effect, but on fields outside the compared range, so they
        // count 0. A new kind is expected to change exactly one field unless it is put into one of
        // these groups.
        const int expected =
            alone.contains(kind) || isRegist || isHate || kind == Kind::Hp ? 0
            : isAll                                                        ? 6
            : kind == Kind::StAilmentTime                                  ? 7
                                                                           : 1;
        EXPECT_EQ(changed, expected) << "kind " << kind;
    }
}

TEST(SubWeaponParameter, CountsATenth) {
    SubWeaponParameter sum;
    std::array<BaseParameter, 2> swords;
    // The tenth is taken from the sum: 190 gives 19, where a tenth of each 95 would give 9 + 9 =
    // 18.
    swords[0].Str = swords[1].Str = 95;
    swords[0].Def = -19;
    swords[0].Hp = 1000, swords[0].Int = 20, swords[0].Mnd = 30, swords[0].Tec = 40, swords[0].Cri = 50;
    sum.Set(swords);
    EXPECT_EQ(std::tuple(sum.Hp, sum.Atk, sum.Magic, sum.Def, sum.Mind, sum.Technique, sum.Cri),
              std::tuple(100, 19, 2, -1, 3, 4, 5));

    ActorParamContainer_Subweapon subweapon;
    // A lance counts in the second of three places, while a robe has none and leaves the counts as
    // they are.
    subweapon.AddCount(EquipmentType::Lance, 2);
    subweapon.AddCount(EquipmentType::Robe, 2);
    EXPECT_EQ(subweapon.count, (std::array<std::int32_t, 3>{0, 2, 0}));
}

TEST(HealParameter, ReadsItsRow) {
    Master::HealParamMasterData row;
    row.MndPer = 30, row.DamageValue = 40, row.HealTarget = 5, row.DamageSource = 2;
    for (const bool isOnlyCure : {false, true}) {
        row.IsOnlySt = isOnlyCure;
        HealParameter heal;
        heal.SetFromMaster(row);
        EXPECT_EQ(std::tuple(heal.MndPer, heal.DamageValue, heal.HealTarget, heal.DamageSource, heal.IsOnlySt),
                  std::tuple(30, 40, 5, 2, isOnlyCure));
        heal.Reset();
        EXPECT_EQ(std::tuple(heal.MndPer, heal.DamageValue, heal.DamageSource), std::tuple(100, 0, 0));
    }
}

TEST(AttackParameter, ReadsItsRow) {
    Master::DamageParamMasterData row;
    row.DamageOption = 3;
    row.DamageValue = -5;
    row.WindAttack = 7;
    row.StrPer = 11, row.DefPer = 12, row.IntPer = 13, row.MndPer = 14, row.TecPer = 15, row.CriValue = 16;
    row.GrdPer = 17, row.Killer = 18, row.WinceValue = 19, row.KnockbackValue = 20, row.FaintValue = 21;
    row.KnockbackPower = 22, row.StAilmentId = 23, row.DamageSource = 1, row.DamageAttribute = 2, row.IsSkipDamage = 1;
    AttackParameter attack;
    attack.SetFromMaster(row);
    EXPECT_TRUE(attack.CantKill);
    EXPECT_EQ(attack.DamageOption, 3u);
    EXPECT_EQ(attack.DamageValue, -5);
    EXPECT_EQ(attack.WindAtkValue, 7);
    EXPECT_EQ(std::tuple(attack.StrPer, attack.DefPer, attack.IntPer, attack.MndPer, attack.TecPer, attack.CriValue),
              std::tuple(11, 12, 13, 14, 15, 16));
    EXPECT_EQ(std::tuple(attack.GrdPer, attack.KillerTarget, attack.WinceValue, attack.KnockbackValue,
                         attack.FaintValue, attack.KnockbackPower, attack.StAilmentId),
              std::tuple(17, 18, 19, 20, 21, 22, 23u));
    EXPECT_EQ(
        std::tuple(attack.DamageSource, attack.DamageAttribute, attack.IsSkipDamageLogic), std::tuple(1, 2, true));
    // The same object is filled again, so flags left true by the first row must be switched off.
    // Option 2 does not set CantKill as 3 did.
    row.DamageOption = 2, row.IsSkipDamage = 0;
    attack.SetFromMaster(row);
    EXPECT_FALSE(attack.CantKill || attack.IsSkipDamageLogic);
    // Reset leaves MndPer at 80 but returns StrPer and DamageValue to 100, unlike HealParameter,
    // whose DamageValue goes to 0.
    attack.MndPer = 80;
    attack.Reset();
    EXPECT_EQ(std::tuple(attack.KillerTarget, attack.WinceValue, attack.KnockbackValue, attack.KnockbackPower,
                         attack.StAilmentId, attack.CriValue, attack.WindAtkValue, attack.DamageValue),
              std::tuple(0, 0, 0, 0, 0u, 0, 0, 100));
    EXPECT_EQ(attack.MndPer, 80);
    EXPECT_EQ(attack.StrPer, 100);
}
