#include "battle/actors/ActorUtility.h"

#include <gtest/gtest.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/PassiveController.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/ItemRows.h"
#include "masterdata/MasterEnumerations.h"
#include "tests/battle/PassiveBench.h"
#include "webapi/PlayerRecords.h"
#include "webapi/SocialRecords.h"

using namespace Ostravins;
using namespace Ostravins::WebApi;
using Kind = Master::StatusEffectType;

namespace {

/// Swords 11 to 13, armour 14 and accessory 15 with Str 95; rune 21 counts once, 22 each time.
struct PlayerData : testing::Test {
    MasterTables tables;

    PlayerData() {
        tables.Set<Master::SystemDefinesMaster>(
            TableDefines::SystemDefinesMasterNameCrc32, R"([{"Id": 1, "PassivePerMax": 150}])");
        tables.Set<Master::BattleDefinesMaster>(
            TableDefines::BattleDefinesMasterNameCrc32, R"([{"Id": 1, "TwoWeaponReducePercent": 50}])");
        std::string equipments, levels, parameters;
        for (int id = 11; id <= 15; ++id) {
            const char* comma = id == 11 ? "" : ",";
            equipments += engine::FormatText(
                R"({0}{{"Id": {1}, "EquipGroup": {2}, "EquipType": 1}})", comma, id,
                id == 15   ? 3
                : id == 14 ? 2
                           : 1);
            levels += engine::FormatText(R"({0}{{"Id": [{1}, 1]}})", comma, id);
            parameters += engine::FormatText(R"({0}{{"Id": [{1}, 1], "Str": 95}})", comma, id);
        }
        tables.Set<Master::EquipList>(TableDefines::EquipmentListNameCrc32, "[" + equipments + "]");
        tables.Set<Master::EquipUpgradeMaterial>(TableDefines::EquipUpgradeMaterialCrc32, "[" + levels + "]");
        tables.Set<Master::EquipSynthesisMaterial>(TableDefines::EquipSynthesisMaterialCrc32, "[" + levels + "]");
        tables.Set<Master::MasterParameter>(TableDefines::MasterParameterDataCrc32, "[" + parameters + "]");
        tables.Set<Master::SkillRuneList>(TableDefines::SkillRuneListNameCrc32,
                                          R"([{"Id": 21, "OverlapPropriety": 1, "UniqueSkill": 1, "SkillLevel": 1},
                                              {"Id": 22, "UniqueSkill": 2, "SkillLevel": 1}])");
        SetPassives(tables, {{0, 0, Kind::Str, 1, 1000}, {0, 0, Kind::Str, 1, 300}});
    }
    static Container::Equipment Piece(std::uint32_t id) {
        Container::Equipment piece;
        piece.iID = id;
        piece.eLV = piece.syLV = piece.coLV = 1;
        return piece;
    }
};

}  // namespace

TEST_F(PlayerData, OfOthersMayLackAnything) {
    Container::UserData user;
    user.jID = 1;
    user.slot1 = {11, 1, 1, 1};
    user.slot3 = {12, 1, 1, 1};
    user.slot4 = {13, 1};  // broken off
    user.srunes1 = {21, 21, 0, 21, 21};
    user.pskills = {1 << 16 | 1};
    const auto container = ActorUtility::CreateActorParameterFromAPIResponse(user, {Piece(11), Piece(12)}, tables);
    std::vector<std::uint32_t> worn;
    for (const PlayerWeaponInfo& weapon : container->WeaponParameters()) worn.push_back(weapon.Id);
    EXPECT_EQ(worn, (std::vector<std::uint32_t>{11, 0, 12, 0, 0, 0, 0}));
    container->Calculation(false);
    EXPECT_EQ(container->GetTotalParameter().Str, 2 * 95 + 19 + 1000 + 1000);

    user.slot2 = {13, 1, 1, 1}, user.slot4 = {14, 1, 1, 1};
    user.ac1 = user.ac2 = user.ac3 = {15, 1, 1, 1};
    const auto dressed = ActorUtility::CreateActorParameterFromAPIResponse(user, engine::Absent, tables);
    worn.clear();
    for (const PlayerWeaponInfo& piece : dressed->WeaponParameters()) worn.push_back(piece.Id);
    EXPECT_EQ(worn, (std::vector<std::uint32_t>{11, 13, 12, 14, 15, 15, 15})) << "or have all";
}

TEST_F(PlayerData, OfThisDeviceMakesTheSameActor) {
    Container::SkillRune rune, other;
    rune.iID = 21, other.iID = 22;
    Container::Skill skill;
    skill.sID = skill.sLV = 1;
    const auto container = ActorUtility::CreateActorParameterFromUserData(
        1, 1, 0, {Piece(11), Container::Equipment(), Piece(12)}, {Piece(11), Piece(12)},
        {engine::List<Container::SkillRune>{rune, rune, other, other}, engine::Absent}, {skill}, tables);
    container->Calculation(false);
    EXPECT_EQ(container->GetTotalParameter().Str, 2 * 95 + 19 + 1000 + 1000 + 300) << "three runes have a place";
}

TEST_F(PlayerData, CountsATenthOfWeaponsAndArmour) {
    ActorParamContainer::Subweapon subweapon;
    ActorUtility::CalculationSubEquipParam(tables, {Piece(11), Piece(15), Piece(99), Piece(12), Piece(14)}, subweapon);
    EXPECT_EQ(subweapon.sum.Atk, 28);
    EXPECT_EQ(subweapon.GetCount(ActorParamContainer::Subweapon::Count::Sword), 3);
    ActorUtility::CalculationSubEquipParam(tables, engine::Absent, subweapon);
    EXPECT_EQ(subweapon.sum.Atk, 0);
    EXPECT_EQ(ActorUtility::CalcParam(0, 150), 0);
    EXPECT_EQ(ActorUtility::CalcParam(7, 150), 10);
}

/// Else he would have more HP on his own device than on the others'.
TEST_F(PlayerData, CountsWhatOthersCarryAsTheyDo) {
    ActorParamContainer::Subweapon subweapon;
    const auto carried = OstravinsSystemUtil::FindUserIdSubEquipDatas(
        7, {{.uID = 7, .iID = 11, .eLV = 1, .syLV = 1, .coLV = 1},
            {.uID = 8, .iID = 12},
            {.uID = 7, .iID = 13, .eLV = 1}});
    ActorUtility::CalculationSubEquipParam(tables, carried, subweapon);
    EXPECT_EQ(subweapon.sum.Atk, 19);
}

TEST_F(PlayerData, ShowsWhatARuneOrAPassiveAdds) {
    SetPassives(tables, {{0, 0, Kind::Str, 2, 50}});
    BaseParameter job, gain;
    job.Str = 100;
    job.Def = 30;
    ActorParameter work;
    PassiveController passives(150);
    std::array<StatusEffectValue, 126> values;
    Master::SkillRuneList rune;
    tables->GetSkillRune(21, rune);
    ActorUtility::CalculationSkillRunePassiveParam(tables, rune, job, work, passives, values, gain);
    EXPECT_EQ(gain.Str, 50);
    EXPECT_EQ(gain.Def, 0);

    ActorParamContainer container(true, 150, 50, 0);
    container.JobParameter().BaseParameter = job;
    container.AddPassive(PassiveSourceType::Equipment, 1, 0, 1, 1, tables);
    Master::BattlePowerCalcParam factors;
    factors.CorrectionFactorPower = 200;
    EXPECT_EQ(
        ActorUtility::CalculationPassiveParam(container, PassiveSourceType::Equipment, factors, work, values), 100);
    EXPECT_EQ(ActorUtility::CalculationPassiveParam(container, PassiveSourceType::JobSkill, factors, work, values), 0);
    SetPassives(tables, {{0, 0, Kind::Hp, 1, 70}});
    container.AddPassive(PassiveSourceType::Equipment, 1, 0, 1, 1, tables);
    factors.CorrectionFactorHp = 100;
    EXPECT_EQ(
        ActorUtility::CalculationPassiveParam(container, PassiveSourceType::Equipment, factors, work, values), 170);
}
