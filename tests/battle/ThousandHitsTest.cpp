#include <gtest/gtest.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"
#include "tests/support/Allocations.h"

using namespace Ostravins;
using Kind = Master::StatusEffectType;

namespace {

struct Outcome {
    std::int32_t damage;
    std::int64_t remainHp;
    std::int32_t attribute;
    int draws;
    bool operator==(const Outcome&) const = default;
};
std::ostream& operator<<(std::ostream& out, const Outcome& outcome) {
    return out << '{' << outcome.damage << ", " << outcome.remainHp << ", " << outcome.attribute << ", "
               << outcome.draws << '}';
}

const Outcome recorded[] = {
#include "tests/battle/ThousandHits.inc"
};

/// Two actors whose values and buffs change with every hit.
class Duel {
public:
    Duel() { define.KillerRate = 150; }
    Outcome Next() {
        Roll(offense);
        Roll(defense);
        AttackParameter attack = RollAttack();
        ActorParameter& target = defense.GetTotalParameter();
        if (target.Hp <= 0) target.Hp = target.MaxHp;
        damageRandom.RecordCount();
        OstravinsDamageParameter::DamageResult result;
        if (++hits % 10 == 0) {
            HealParameter heal;
            heal.MndPer = static_cast<std::int16_t>(Dice(50, 200));
            heal.DamageValue = static_cast<std::int16_t>(Dice(0, 300));
            heal.HealTarget = Dice(0, 8192);
            heal.DamageSource = static_cast<std::uint8_t>(Dice(0, 5));
            result.CalcHeal(damageRandom, offense, defense, heal, RoomFrame{hits * 40});
        } else {
            result.CalcNormalAttack(LocalTime{hits * 50}, damageRandom, offense, defense, attack, false, define,
                                    RoomFrame{hits * 40}, static_cast<UseDamageEquipParamType>(Dice(0, 3)));
        }
        target.Hp = result.RemainHp;
        return {result.Damage, result.RemainHp, result.Attribute(), damageRandom.GetRecordCount()};
    }

private:
    std::int32_t Dice(std::int32_t min, std::int32_t max) { return dice.RandRange(min, max); }

    void Roll(ActorParamContainer& actor) {
        const std::int64_t hp = actor.GetTotalParameter().Hp;
        for (int set = 2; set >= 0; --set) {
            ActorParameter& values = actor.ActorParameter(static_cast<UseDamageEquipParamType>(set));
            values.MaxHp = 20000;
            for (std::int32_t* value : {&values.Str, &values.Int, &values.Tec, &values.Mnd, &values.Def})
                *value = Dice(0, 3000);
            for (std::int32_t* value : {&values.Cri, &values.Grd}) *value = Dice(0, 80);
            for (std::int32_t* value : {&values.FireResist, &values.WaterResist, &values.WindResist,
                                        &values.EarthResist, &values.LightResist, &values.DarkResist})
                *value = Dice(-60, 90);
            for (std::int32_t* value :
                 {&values.FireDamage, &values.DarkDamage, &values.PhysicResist, &values.MagicResist,
                  &values.PhysicAttack, &values.MagicAttack, &values.ArtsAttack, &values.InStAilmentAttack,
                  &values.CriticalAttack, &values.KillerAttack, &values.HealSkill, &values.HealReceive,
                  &values.GuardDamageCut, &values.DrainHp, &values.AttackAtk})
                *value = Dice(50, 200);
            values.KnockbackResist = Dice(0, 10);
            values.SpeciesType = static_cast<SpeciesType>(Dice(0, 13));
        }
        actor.GetTotalParameter().Hp = hp;
        actor.SetDamageCalcLevel(Dice(1, 51));

        BuffController& buffs =
            actor.StatusEffectContainer().GetBuffController(StatusEffectContainer::BuffCategory::Skill);
        buffs.Clear();
        for (const int kind :
             {Kind::Str, Kind::Def, Kind::AttackAtk, Kind::DamageCut, Kind::BeastRegist, Kind::DragonRegist}) {
            BuffController::BuffData buff;
            buff.TargetType = static_cast<std::uint16_t>(kind);
            buff.Value = Dice(-20, 100);
            buff.Percent = Dice(-50, 80);
            if (Dice(0, 3) == 0) buffs.Apply(buff);
        }
        actor.StAilmentController().Clear();
        Master::StAilmentMasterData ailment;
        ailment.Type = static_cast<std::uint8_t>(Dice(0, 20));
        ailment.Value = 50;
        actor.StAilmentController().Apply(ailment, actor.GetTotalParameter(), RoomFrame{0}, 100, 0, 0);
    }

    AttackParameter RollAttack() {
        AttackParameter attack;
        for (std::int16_t* value :
             {&attack.StrPer, &attack.DefPer, &attack.IntPer, &attack.MndPer, &attack.TecPer, &attack.GrdPer})
            *value = static_cast<std::int16_t>(Dice(50, 200));
        for (std::int16_t* value : {&attack.FireAtkValue, &attack.DarkAtkValue})
            *value = static_cast<std::int16_t>(Dice(-50, 100));
        attack.CriValue = static_cast<std::int16_t>(Dice(0, 30));
        attack.KillerTarget = static_cast<std::uint16_t>(Dice(0, 65536));
        attack.KnockbackValue = static_cast<std::uint8_t>(Dice(0, 20));
        attack.KnockbackPower = static_cast<std::uint8_t>(Dice(0, 12));
        attack.DamageSource = static_cast<std::uint8_t>(Dice(0, 5));
        attack.DamageAttribute = static_cast<std::uint8_t>(Dice(0, 3));
        attack.CantKill = Dice(0, 4) == 0;
        attack.IsSkipDamageLogic = Dice(0, 50) == 0;
        return attack;
    }

    ActorParamContainer offense{false, 150, 50, 1}, defense{false, 150, 50, 1};
    OstravinsBattleDefine define;
    OstravinsXorShift dice{20240501}, damageRandom{7};
    std::int32_t hits = 0;
};

}  // namespace

TEST(ThousandHits, ComeOutAsRecorded) {
    Duel duel;
    int hit = 0;
    for (const Outcome& expected : recorded) {
        ++hit;
        ASSERT_EQ(duel.Next(), expected) << "hit " << hit;
    }
    EXPECT_EQ(hit, 1000);
}

TEST(ThousandHits, TakeNoMemory) {
    if (!CanCountAllocations()) GTEST_SKIP();
    Duel duel;
    duel.Next();
    EXPECT_EQ(CountAllocations([&] {
                  for (int i = 0; i < 100; ++i) duel.Next();
              }),
              0u);
    EXPECT_GT(CountAllocations([] { std::vector<int>(5).resize(50); }), 0u);
}
