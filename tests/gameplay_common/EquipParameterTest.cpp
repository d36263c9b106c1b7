#include "gameplay_common/EquipParameter.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "battle/actors/ActorParameter.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"

using namespace Ostravins;

namespace {

/// Sword 5 and accessory 6 of rarity 3, whose composite levels end at 10, 20 and 20.
struct Equipment : testing::Test {
    MasterTables tables;
    EquipParameter parameter;

    Equipment() {
        tables.Set<Master::EquipList>(
            TableDefines::EquipmentListNameCrc32,
            R"([{"Id": 5, "EquipGroup": 1, "Rarity": 3}, {"Id": 6, "EquipGroup": 3, "Rarity": 3}])");
        tables.Set<Master::EquipUpgradeMaterial>(TableDefines::EquipUpgradeMaterialCrc32,
                                                 R"([{"Id": [5, 1]}, {"Id": [5, 2]}, {"Id": [6, 1]}, {"Id": [6, 2]}])");
        tables.Set<Master::MasterParameter>(TableDefines::MasterParameterDataCrc32, R"([
            {"Id": [5, 1], "Str": 5001, "KnockBackDef": -3}, {"Id": [5, 2], "Str": 5002},
            {"Id": [6, 1], "Str": 6001}, {"Id": [6, 2], "Str": 6002}])");
        tables.Set<Master::EquipSynthesisMaterial>(
            TableDefines::EquipSynthesisMaterialCrc32, R"([{"Id": [5, 1], "Str": 10}, {"Id": [5, 2], "Str": 10}])");
        tables.Set<Master::EquipCompositeMaterial>(TableDefines::EquipCompositeMaterialCrc32,
                                                   R"([{"Id": [5, 1], "MaxStr": 90}, {"Id": [5, 2], "MaxStr": 150}])");
        tables.Set<Master::EquipRarityDefine>(TableDefines::EquipRarityDefineCrc32,
                                              R"([{"Id": 3, "SynthesisLvMax": 3, "CompositeLvMax": [10, 20, 20]}])");
    }
    std::int32_t Str(std::uint32_t id, std::uint32_t eLV, std::uint32_t syLV, std::uint32_t coLV, bool whole = true) {
        EXPECT_EQ(OstravinsSharedUtil::GetEquipParameter(tables, id, eLV, syLV, coLV, parameter), whole);
        return parameter.BaseParameter.Str;
    }
};

}  // namespace

TEST_F(Equipment, IsPolishedWithWhatIsMeantForIt) {
    tables.Set<Master::EquipList>(
        TableDefines::EquipmentListNameCrc32, R"([{"Id": 5, "EquipGroup": 1, "EquipType": 2}])");
    tables.Set<Master::EquipCompositeAbrasives>(TableDefines::EquipCompositeAbrasivesCrc32, R"([
        {"Id": 1}, {"Id": 2, "SupportGroup": [2]}, {"Id": 3, "SupportGroup": [1], "SupportType": [3]},
        {"Id": 4, "SupportType": [1, 2]}, {"Id": 5, "SupportItemIds": [6]}, {"Id": 6, "SupportItemIds": [5]}])");
    EXPECT_EQ(OstravinsSystemUtil::GetUseAbrasiveIDs(tables, 5), (std::vector<std::uint32_t>{1, 4, 6}));
}

TEST_F(Equipment, GrowsWithItsLevels) {
    EXPECT_EQ(Str(5, 2, 1, 1), 5002 + 10);
    EXPECT_EQ(Str(5, 1, 1, 5), 5001 + 10 + 40);
    EXPECT_EQ(Str(5, 1, 2, 15), 5001 + 10 + 120);
    EXPECT_EQ(parameter.BaseParameter.KnockbackDef, -3);
    EXPECT_EQ(Str(5, 1, 1, 15), 5001 + 10);    // beyond the cap of its awakening
    EXPECT_EQ(Str(5, 1, 9, 15, false), 5001);  // no such awakening
    EXPECT_EQ(Str(6, 1, 2, 15), 6002);         // accessories grow by awakening alone
    EXPECT_EQ(Str(7, 1, 1, 1, false), 0);
}

/// Its own values count ones and tens, those of its awakening hundreds and thousands, those of its composite level
/// more.
TEST_F(Equipment, TakesEachValueFromItsOwnColumn) {
    tables.Set<Master::MasterParameter>(TableDefines::MasterParameterDataCrc32, R"([
        {"Id": [5, 1], "HP": 1, "Str": 2, "Def": 3, "Int": 4, "Mnd": 5, "Tec": 6, "Cri": 7, "Grd": 8, "FireAttack": 9,
         "WaterAttack": 10, "WindAttack": 11, "EarthAttack": 16, "LightAttack": 13, "DarkAttack": 14, "FireResist": 15,
         "WaterResist": 12, "WindResist": 17, "EarthResist": 18, "LightResist": 19, "DarkResist": 20,
         "KnockBackResist": 21, "KnockBackDef": 22, "FaintResist": 23, "Killer": 24}])");
    tables.Set<Master::EquipSynthesisMaterial>(TableDefines::EquipSynthesisMaterialCrc32, R"([
        {"Id": [5, 1], "HP": 100, "Str": 200, "Def": 300, "Int": 400, "Mnd": 500, "Tec": 600, "Cri": 700,
         "GuardRatio": 800}])");
    tables.Set<Master::EquipCompositeMaterial>(TableDefines::EquipCompositeMaterialCrc32, R"([
        {"Id": [5, 1], "MaxHP": 10000, "MaxStr": 20000, "MaxDef": 30000, "MaxInt": 40000, "MaxMnd": 50000,
         "MaxTec": 60000}])");
    const auto tell = [](const BaseParameter& of, int times = 1) {
        return fmt::format(
            "HP {}, Str {}, Def {}, Int {}, Mnd {}, Tec {}, Cri {}, Grd {}, attacks {} {} {} {} {} {}: {} {}, "
            "resists {} {} {} {} {} {}, thrown {} {}, faint {}",
            of.Hp / times, of.Str / times, of.Def / times, of.Int / times, of.Mnd / times, of.Tec / times,
            of.Cri / times, of.Grd / times, of.FireAttack / times, of.WaterAttack / times, of.WindAttack / times,
            of.EarthAttack / times, of.LightAttack / times, of.DarkAttack / times, static_cast<int>(of.baseAttribute),
            of.ElementAttackValue / times, of.FireResist / times, of.WaterResist / times, of.WindResist / times,
            of.EarthResist / times, of.LightResist / times, of.DarkResist / times, of.KnockbackResist / times,
            of.KnockbackDef / times, of.FaintDef / times);
    };
    constexpr const char* all =
        "HP 10101, Str 20202, Def 30303, Int 40404, Mnd 50505, Tec 60606, Cri 707, Grd 808, attacks 9 10 11 16 13 14: "
        "4 16, resists 15 12 17 18 19 20, thrown 21 22, faint 23";
    Str(5, 1, 1, 10);
    const BaseParameter& piece = parameter.BaseParameter;
    EXPECT_EQ(tell(piece), all);
    EXPECT_EQ(piece.KillerTarget, 24);
    BaseParameter three;
    for (int i = 0; i < 3; ++i) three.Add(piece);
    EXPECT_EQ(tell(three, 3), all) << "several pieces together";
    BaseParameter second;
    second.Add(SubWeaponParameter{.Hp = 1, .Atk = 2, .Magic = 3, .Def = 4, .Mind = 5, .Technique = 6, .Cri = 7});
    EXPECT_TRUE(tell(second).starts_with("HP 1, Str 2, Def 4, Int 3, Mnd 5, Tec 6, Cri 7, Grd 0,")) << tell(second);
    ActorParameter actor;
    actor.MaxHp = piece.Hp;
    EachCombatValue(actor, piece, [](auto& to, auto from) { to = from; });
    actor.KnockbackResist = piece.KnockbackResist, actor.KnockbackDef = piece.KnockbackDef;
    actor.FaintDef = piece.FaintDef;
    BaseParameter now;
    now.CopyFromNowParameters(actor);
    EXPECT_EQ(tell(now), all);
}

TEST_F(Equipment, StopsWhereTheListEnds) {
    EquipRarityDefineMng rarity;
    ASSERT_TRUE(rarity.Init(tables, 3));
    const std::array<Master::EquipCompositeMaterial, 1> one{};
    parameter.SetFromCompositeParam(200, 15, rarity, one);  // the server's awakening level
    EXPECT_EQ(parameter.BaseParameter.Str, 0);
}

TEST_F(Equipment, HasCapsForEachAwakening) {
    EquipRarityDefineMng rarity;
    EXPECT_FALSE(rarity.Init(tables, 4));
    EXPECT_EQ(rarity.GetCompositeMaxLevel(1), 0u);
    EXPECT_TRUE(rarity.IsUpgradeMaxLevelLimited(1));
    ASSERT_TRUE(rarity.Init(tables, 3));
    EXPECT_EQ(rarity.GetCompositeMaxLevel(2), 20u);
    EXPECT_EQ(rarity.GetCompositeMaxLevel(0), 0u);
    EXPECT_EQ(rarity.GetCompositeMaxLevel(4), 0u);
    EXPECT_FALSE(rarity.IsCompositeMaxLevelLimited(1));
    EXPECT_TRUE(rarity.IsCompositeMaxLevelLimited(2));
    EXPECT_TRUE(rarity.IsCompositeMaxLevelLimited(3));
}

TEST(CompositeBonus, RisesEvenly) {
    EXPECT_EQ(EquipParameter::CalculationCompositeParam(1, 1, 10, 90, 0, 0), 0);
    EXPECT_EQ(EquipParameter::CalculationCompositeParam(1, 10, 10, 90, 0, 0), 90);
    EXPECT_EQ(EquipParameter::CalculationCompositeParam(1, 5, 10, 90, 0, 0), 40);
    EXPECT_EQ(EquipParameter::CalculationCompositeParam(2, 15, 20, 150, 10, 90), 120);
}

TEST(BattleDefine, LoadsItsRow) {
    MasterTables tables;
    const auto load = [&](OstravinsBattleDefine& define, const char* rows) {
        tables.Set<Master::BattleDefinesMaster>(TableDefines::BattleDefinesMasterNameCrc32, rows);
        define.LoadFromMaster(*tables->BattleDefinesAccessor());
    };
    OstravinsBattleDefine define;
    EXPECT_EQ(define.CriticalDefault, 125);
    EXPECT_TRUE(define.BuffIconOrderIds.IsAbsent());
    load(
        define,
        R"([{"Id": 1, "MinDamage": -5, "ReviveHpType": 2, "StAilmentResistStepPer": -7, "BuffIconOrderIds": [3, 4]}])");
    EXPECT_EQ(define.MinDamage, -5);
    EXPECT_EQ(define.StAilmentResistPer, -7);
    EXPECT_FALSE(define.IsRecoverHpPercent);
    EXPECT_EQ(define.PositionalRate, 30);
    EXPECT_EQ(define.BuffIconOrderIds[1], 4);

    load(define, "[]");  // the row is missing
    EXPECT_EQ(define.CalcLevelMax, 0);
    EXPECT_EQ(define.PositionalRate, 30);
    EXPECT_FALSE(define.BuffIconOrderIds.IsAbsent());
}

TEST(Friends, RankByTheirPoints) {
    MasterTables tables;
    tables.Set<Master::FriendRank>(TableDefines::FriendRankDataCrc32, R"([
        {"ID": 1, "Rank": 1, "ExpBonus": 5, "RequestPt": 100}, {"ID": 2, "Rank": 2, "ExpBonus": 10, "RequestPt": 300},
        {"ID": 3, "Rank": 3, "ExpBonus": 15, "RequestPt": 600}, {"ID": 4, "Rank": 4, "ExpBonus": 20}])");
    const std::pair<std::uint32_t, std::uint32_t> cases[] = {{0, 1}, {100, 2}, {599, 3}, {600, 4}, {9999, 4}};
    for (const auto& [points, rank] : cases) EXPECT_EQ(OstravinsSharedUtil::GetFriendRank(tables, points), rank);
    EXPECT_EQ(OstravinsSharedUtil::GetFriendRankBonus(tables, 2), 10);
    EXPECT_EQ(OstravinsSharedUtil::GetFriendRankBonus(tables, 9), 0);
    EXPECT_EQ(OstravinsSharedUtil::GetFriendRank(MasterTables(), 10), 0u);
}
