#include <gtest/gtest.h>

#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableDefines.h"
#include "social/profile/ProfileSkillList.h"
#include "tests/support/MasterTables.h"

namespace {

using Ostravins::SkillKind;
using Ostravins::TableDefines;
namespace Master = Ostravins::Master;

class ProfileSkillsTest : public testing::Test {
protected:
    ProfileSkillsTest() {
        tables.Set<Master::JobList>(
            TableDefines::JobListCrc32, R"([{"Id": 1, "JobNumber": 2}, {"Id": 2, "JobNumber": 3}])");
        tables.Set<Master::SkillMasterData>(TableDefines::SkillDataNameCrc32, R"([
            {"Id": 10}, {"Id": 11, "TargetJobs": 4}, {"Id": 12, "TargetJobs": 8}, {"Id": 13}])");
        tables.Set<Master::PassiveMasterData>(TableDefines::PassiveDataNameCrc32, R"([
            {"Id": 20}, {"Id": 21, "TargetJobs": 4}, {"Id": 22}])");
        tables.Set<Master::EquipList>(TableDefines::EquipmentListNameCrc32, R"([
            {"Id": 100, "SkillTypes": [1, 2], "SkillGroupIds": [13, 22]},
            {"Id": 101, "SkillTypes": [1, 2], "SkillGroupIds": [13, 22]}])");
        tables.Set<Master::EquipUpgradeMaterial>(TableDefines::EquipUpgradeMaterialCrc32, R"([
            {"Id": [100, 5], "SkillLevels": [4, 4]}, {"Id": [101, 2], "SkillLevels": [2, 2]}])");
        tables.Set<Master::SkillRuneList>(TableDefines::SkillRuneListNameCrc32, R"([
            {"Id": 200, "UniqueSkill": 20, "SkillLevel": 1, "SkillType": 2}, {"Id": 201, "SkillType": 2}])");
    }
    /// As "id.level", place after place.
    std::string Show(SkillKind kind) const {
        // The accessory counts by its awakening, the last number of a slot may be missing.
        const Ostravins::WebApi::Container::UserData user{
            .jID = 1, .slot1 = {100, 5}, .ac1 = {101, 9, 2}, .srunes1 = {0, 200, 201, 200}};
        std::string shown;
        for (const auto& place : ProfileSkillList::Gather(tables, kind, user, learned)) {
            for (const auto& skill : place) shown += std::to_string(skill.sID) + "." + std::to_string(skill.sLV) + " ";
            shown += "| ";
        }
        return shown;
    }

    MasterTables tables;
    ProfileSkillList::UserSkills learned{
        {.jID = 1, .sID = 10, .sLV = 3}, {.jID = 1, .sID = 13, .sLV = 0}, {.jID = 2, .sID = 11, .sLV = 1},
        {.jID = 2, .sID = 12, .sLV = 1}, {.jID = 2, .sID = 20, .sLV = 2}, {.jID = 2, .sID = 21, .sLV = 2},
        {.jID = 1, .sID = 22, .sLV = 1}};
};

TEST_F(ProfileSkillsTest, StandWhereTheyComeFrom) {
    EXPECT_EQ(Show(SkillKind::Active), "10.3 | 11.1 | | 13.4 | | ");
    EXPECT_EQ(Show(SkillKind::Passive), "22.1 | | 20.2 | 22.4 22.2 | 20.1 20.1 | ");
}

}  // namespace
