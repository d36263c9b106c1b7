#include "battle/actors/PassiveController.h"

#include <gtest/gtest.h>

#include "battle/actors/ActorParameter.h"
#include "masterdata/MasterEnumerations.h"
#include "tests/battle/PassiveBench.h"

using namespace Ostravins;
using Condition = Master::StatusEffectConditionType;
using Kind = Master::StatusEffectType;
using Source = PassiveSourceType;

namespace {

struct Passives : testing::Test {
    MasterTables tables;
    PassiveController passives{150};
    std::array<StatusEffectValue, 126> values{};

    void SetAll(const std::vector<TestPassive>& list, Source source = Source::JobSkill) {
        SetPassives(tables, list);
        for (std::uint32_t id = 1; id <= list.size(); ++id)
            passives.Set(source, 9, static_cast<int>(id), id, 1, tables);
    }
};

}  // namespace

TEST_F(Passives, SumUpToTheirLimit) {
    SetAll({{0, 0, Kind::Str, 2, 40},
            {0, 0, Kind::Str, 2, 30},
            {0, 0, Kind::Cri, 2, 40},
            {0, 0, Kind::Cri, 2, 30},
            {0, 0, Kind::Str, 1, 7}});
    passives.Set(Source::JobSkill, 9, 1, 1, 0, tables);  // level 0 is none
    passives.Set(Source::JobSkill, 9, 1, 99, 1, tables);
    passives.SetTotalEquipPassiveValues(nullptr);
    EXPECT_EQ(passives.GetPercent(Kind::Str), 150);
    EXPECT_EQ(passives.GetValue(Kind::Str), 7);
    EXPECT_EQ(passives.GetPercent(Kind::Cri), 170);
    passives.Remove(Source::JobSkill, 9, 1);
    passives.SetTotalEquipPassiveValues(nullptr);
    EXPECT_EQ(passives.GetPercent(Kind::Str), 130);
    passives.GetStatusEffectValues(Source::Equipment, values);
    EXPECT_EQ(values[Kind::Str].Percent, 100);
}

TEST_F(Passives, RaiseOnlyBasicValuesToTheLimit) {
    for (const int kind : {Kind::Hp, Kind::Str, Kind::Int, Kind::Tec, Kind::Def, Kind::Mnd, Kind::Cri, Kind::FireDef}) {
        passives.Reset();
        SetAll({{0, 0, kind, 2, 70}});
        passives.SetTotalEquipPassiveValues(nullptr);
        const bool isBasic = kind != Kind::Cri && kind != Kind::FireDef;
        EXPECT_EQ(passives.GetPercent(static_cast<std::uint32_t>(kind)), isBasic ? 150 : 170) << kind;
    }
}

TEST_F(Passives, AskForJobWeaponAndPlace) {
    ActorParamContainer_Subweapon swords, sword, spear, wand;
    spear.SetCount(ActorParamContainer_Subweapon::Count::Spear, 1);
    wand.SetCount(ActorParamContainer_Subweapon::Count::Wand, 1);
    swords.SetCount(ActorParamContainer_Subweapon::Count::Sword, 2);
    sword.SetCount(ActorParamContainer_Subweapon::Count::Sword, 1);
    struct Case {
        const char* name;
        TestPassive passive;
        const ActorParamContainer_Subweapon* subWeapon;
        bool applies;
    };
    const Case cases[] = {
        {"job 35 shares the bit of 3", {0, 0, Kind::Str, 2, 1, 1 << 3}, nullptr, true},
        {"another job", {0, 0, Kind::Str, 2, 1, 1 << 4}, nullptr, false},
        {"a weapon it has", {0, 0, Kind::Str, 2, 1, 0, 0b110}, nullptr, true},
        {"a weapon it lacks", {0, 0, Kind::Str, 2, 1, 0, 0b1000}, nullptr, false},
        {"two swords", {Condition::SubSwd, 2, Kind::Str, 2, 1}, &swords, true},
        {"one sword", {Condition::SubSwd, 2, Kind::Str, 2, 1}, &sword, false},
        {"a spear", {Condition::SubSpr, 1, Kind::Str, 2, 1}, &spear, true},
        {"a wand is no spear", {Condition::SubSpr, 1, Kind::Str, 2, 1}, &wand, false},
        {"a wand", {Condition::SubWnd, 1, Kind::Str, 2, 1}, &wand, true},
        {"bows are not counted", {Condition::SubBow, 1, Kind::Str, 2, 1}, nullptr, true},
        {"no sub-equipment", {Condition::SubSwd, 0, Kind::Str, 2, 1}, nullptr, false},
        {"the map", {Condition::Map, 12, Kind::Str, 2, 1}, nullptr, true},
        {"another map", {Condition::Map, 13, Kind::Str, 2, 1}, nullptr, false},
        {"a low level", {Condition::LevelLess, 20, Kind::Str, 2, 1}, nullptr, true},
        {"a high level", {Condition::LevelLess, 19, Kind::Str, 2, 1}, nullptr, false},
        {"armour of the sub-equipment", {Condition::SubArmor, 0, Kind::Str, 2, 1}, &swords, false},
        {"low HP, which is asked for later", {Condition::HpLess, 50, Kind::Str, 2, 1}, nullptr, false},
    };
    for (const Case& test : cases) {
        passives.Reset();
        passives.SetCurBaseId(35);
        passives.SetCurEquipBitSet(0b10);
        passives.SetMapId(12);
        passives.SetLevel(20);
        SetAll({test.passive});
        passives.SetTotalEquipPassiveValues(test.subWeapon);
        EXPECT_EQ(passives.GetPercent(Kind::Str), test.applies ? 101 : 100) << test.name;
    }
}

TEST_F(Passives, GoWithWhatBroughtThem) {
    SetAll({{0, 0, Kind::Str, 1, 1},
            {Condition::HpLess, 50, Kind::Str, 1, 10},
            {Condition::SpawnApplyPassive, 7, Kind::Str, 1, 100},
            {Condition::ActivateBossEncount, 77, Kind::Str, 1, 1000}});
    const auto left = [&] {
        passives.SetTotalEquipPassiveValues(nullptr);
        std::vector<std::int32_t> sums{passives.GetValue(Kind::Str)};
        passives.GetStatusPassiveLess(values, Condition::HpLess, 49);
        sums.push_back(values[Kind::Str].Value);
        passives.GetStatusPassiveSpawnApply(values, 7);
        sums.push_back(values[Kind::Str].Value);
        sums.push_back(static_cast<std::int32_t>(passives.GetActivateBossEncountDatas().size()));
        return sums;
    };
    for (int index = 1; index <= 4; ++index)
        passives.Remove(Source::Equipment, 9, index), passives.Remove(Source::JobSkill, 8, index);
    EXPECT_EQ(left(), (std::vector{1, 10, 100, 1}));
    for (int index = 1; index <= 4; ++index) passives.Remove(Source::JobSkill, 9, index);
    EXPECT_EQ(left(), (std::vector{0, 0, 0, 0}));
}

TEST_F(Passives, ForSpawnedActorsFallBackToThoseForAll) {
    SetAll({{Condition::SpawnApplyPassive, 0, Kind::Str, 2, 10}, {Condition::SpawnApplyPassive, 7, Kind::Str, 2, 20}});
    passives.GetStatusPassiveSpawnApply(values, 7);
    EXPECT_EQ(values[Kind::Str].Percent, 120);
    passives.GetStatusPassiveSpawnApply(values, 8);
    EXPECT_EQ(values[Kind::Str].Percent, 110);
    PassiveController none(150);
    none.GetStatusPassiveSpawnApply(values, 8);
    EXPECT_EQ(values[Kind::Str].Percent, 110);
}

TEST_F(Passives, HealOnceWhenHpAreLow) {
    SetAll({{Condition::HpLess, 30, Kind::Heal, 1, 500}});
    passives.Remove(Source::JobSkill, 9, 1);  // triggered heals stay
    ActorParameter actor;
    actor.MaxHp = 1000;
    int heals = 0;
    const auto at = [&](std::int64_t hp) {
        actor.Hp = hp;
        passives.RiseLimitedTriggerEffects(
            actor, Condition::HpLess, [&](const auto& heal) { heals += heal.EffectValue; });
        return heals;
    };
    EXPECT_EQ(at(301), 0);
    EXPECT_EQ(at(0), 0);
    EXPECT_EQ(at(300), 500);
    EXPECT_EQ(at(200), 500);
    passives.ResetLimitedTriggerEffects();
    EXPECT_EQ(at(200), 1000);
}
