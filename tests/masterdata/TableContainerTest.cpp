#include "masterdata/TableContainer.h"

#include <gtest/gtest.h>

#include "engine/Canvas.h"
#include "gameplay_common/GenderType.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/MasterSet.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/SoundRows.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"
#include "ui/SpriteScriptableObject.h"

using namespace Ostravins::Master;
using Ostravins::TableDefines;
using Quon::BinarySheet::AccessorManager;

namespace {

TEST(TableDefines, IdsAreThoseOfTheNamesButForFour) {
    ASSERT_EQ(TableDefines::allMasterInfos.size(), 196u);
    std::set<std::uint32_t> ids;
    int others = 0;
    for (const auto& info : TableDefines::allMasterInfos) {
        ids.insert(info.ID);
        others += info.ID != Tavro::NameId(info.Name);
    }
    EXPECT_EQ(ids.size(), 196u);
    EXPECT_EQ(others, 4);
    EXPECT_EQ(TableDefines::GameMessageCrc32, 0x790009E3u);
    EXPECT_EQ(TableDefines::EnemyActionListNameCrc32, 0x711BCF5Fu);
    EXPECT_EQ(TableDefines::StorageSettingCrc32, 0x5F9DEA5Eu);
}

TEST(Keywords, AreNamedByTheirWords) {
    EXPECT_EQ(SoundCommandEnumerate::Type::PLAY, 0x681C330Eu);
    EXPECT_EQ(AdvScenarioCommandEnumerate::Command::Bg, 0x5040CB83u);
    EXPECT_EQ(PassiveTargetTypeEnumerate::Type::None, Tavro::NameId("None"));  // the last of the longest list
}

TEST(TableContainer, LooksUpByTheWidthOfEachSheetsKey) {
    using Quon::BinarySheet::DataType;
#define LOOK_UP(bits, Name, accessor, Row) EXPECT_EQ(Row::Table().columns[0].type, DataType::UInt##bits) << #Name;
    TABLE_LOOK_UPS(LOOK_UP)
#undef LOOK_UP
#define LOOK_UP(Name, accessor, Row) EXPECT_EQ(Row::Table().columns[0].type, DataType::UInt64) << #Name;
    TABLE_PAIR_LOOK_UPS(LOOK_UP)
#undef LOOK_UP
}

TEST(TableContainer, FindsNothingWithoutSheets) {
    TableContainer container;
    EquipList equipment;
    equipment.Id = 5;
    EXPECT_FALSE(container.GetEquipment(1, equipment));
    EXPECT_EQ(equipment.Id, 0u);
    container.Reload(AccessorManager());
    std::vector<RewardData> rewards(1);
    EXPECT_FALSE(container.GetRewardBoxData(1, rewards));
    EXPECT_TRUE(rewards.empty());
    WorldCampaignData campaign;
    EXPECT_FALSE(container.GetWorldCampaignData(1, 1, campaign));
    SystemDefinesMaster defines;
    EXPECT_FALSE(container.GetSystemDefines(defines));
    EXPECT_EQ(container.GetEnemyActionList(1), nullptr);
}

TEST(TableContainer, TakesABoxOfRewardsFromItsFirst) {
    MasterTables tables;
    tables.Set<RewardData>(TableDefines::RewardDataNameCrc32, R"([
        {"Id": [3, 1], "RewardboxID": 3, "RewardID": 1}, {"Id": [3, 2], "RewardboxID": 3, "RewardID": 2},
        {"Id": [3, 4], "RewardboxID": 3, "RewardID": 4}, {"Id": [4, 2], "RewardboxID": 4, "RewardID": 2},
        {"Id": [4, 3], "RewardboxID": 4, "RewardID": 3}, {"Id": [9, 0], "RewardboxID": 9},
        {"Id": [9, 1], "RewardboxID": 9, "RewardID": 1}])");
    const struct {
        std::uint32_t box;
        std::vector<int> rewards;
    } cases[] = {{3, {1, 2, 4}}, {4, {}}, {9, {1}}, {5, {}}};
    for (const auto& [box, expected] : cases) {
        std::vector<RewardData> rows;
        EXPECT_EQ(tables->GetRewardBoxData(box, rows), !expected.empty()) << box;
        std::vector<int> rewards;
        for (const RewardData& row : rows) rewards.push_back(row.RewardID);
        EXPECT_EQ(rewards, expected) << box;
    }
}

TEST(TableContainer, KeepsTheListOfAnEnemyGroupThroughReloads) {
    MasterTables tables;
    tables.Set<EnemyActionList>(TableDefines::EnemyActionListNameCrc32, R"([
        {"ID": 1, "ActionId": 10, "TimeLineGroupId": 5, "TimeLineId": 1},
        {"ID": 2, "ActionId": 10, "TimeLineGroupId": 5, "TimeLineId": 2},
        {"ID": 3, "ActionId": 11, "TimeLineGroupId": 6}])");
    const auto* list = tables->GetEnemyActionList(5);
    ASSERT_NE(list, nullptr);
    EXPECT_EQ(list->size(), 2u);
    EnemyActionList action;
    ASSERT_TRUE(tables->GetEnemyActionData(5, 10, action));
    EXPECT_EQ(action.TimeLineId, 1u);

    tables.Set<EnemyActionList>(
        TableDefines::EnemyActionListNameCrc32, R"([{"ID": 1, "ActionId": 12, "TimeLineGroupId": 5}])");
    EXPECT_EQ(tables->GetEnemyActionList(5), list);
    EXPECT_EQ(list->size(), 1u);
    ASSERT_NE(tables->GetEnemyActionList(6), nullptr);
    EXPECT_TRUE(tables->GetEnemyActionList(6)->empty());
    EXPECT_FALSE(tables->GetEnemyActionData(6, 11, action));
    EXPECT_EQ(action.ActionId, 0u);
}

TEST(TableContainer, FindsTheFirstCampaignOfAWorld) {
    MasterTables tables;
    tables.Set<WorldCampaignData>(TableDefines::WorldCampaignDataCrc32, R"([
        {"Id": 1, "GroupID": 1, "WorldId": 7}, {"Id": 9, "GroupID": 2, "WorldId": 7},
        {"Id": 4, "GroupID": 2, "WorldId": 7}])");
    WorldCampaignData row;
    EXPECT_TRUE(tables->GetWorldCampaignData(2, 7, row));
    EXPECT_EQ(row.Id, 4u);
    EXPECT_FALSE(tables->GetWorldCampaignData(2, 8, row));
    EXPECT_EQ(row.Id, 0u);
}

TEST(OstravinsAccessorUtil, TellsTheExperienceWithinALevel) {
    MasterTables tables;
    tables.Set<JobLevelTable>(TableDefines::JobLevelTableCrc32, R"([
        {"Level": [5, 1], "RequestExp": 100}, {"Level": [5, 2], "RequestExp": 300},
        {"Level": [5, 3], "RequestExp": 600}])");
    const struct { std::uint8_t maxLevel; std::uint32_t exp, current, target; } cases[] = {
        {3, 0, 0, 100}, {3, 150, 50, 200}, {3, 599, 299, 300}, {3, 600, 600, 0}, {1, 100, 100, 0}, {0, 5, 5, 0}};
    for (const auto& test : cases) {
        JobList job;
        job.Id = 5;
        job.MaxLevel = test.maxLevel;
        std::uint32_t current = 0, target = 0;
        OstravinsAccessorUtil::GetJobExp(job, test.exp, tables, current, target);
        EXPECT_EQ(current, test.current) << test.exp;
        EXPECT_EQ(target, test.target) << test.exp;
    }
}

TEST(OstravinsAccessorUtil, AJobsPictureIsThatOfTheGender) {
    MasterTables tables;
    tables.Set<JobList>(TableDefines::JobListCrc32, R"([{"Id": 5, "MaleIconId": "he", "FemaleIconId": "she"}])");
    const SpriteScriptableObject icons("jobs", R"({"sprites": ["*"], "material": "Jobs"})");
    JobList job;
    ASSERT_TRUE(tables->GetJobList(5, job));
    using enum Ostravins::GenderType;
    for (const auto& [gender, isGrey, name] :
         {std::tuple(Male, false, "he"), {Female, false, "she"}, {Male, true, "he_mono"}}) {
        engine::Image image;
        OstravinsAccessorUtil::SetJobSpriteAndMaterial(job, gender, *tables->JobAccessor(), icons, image, isGrey);
        ASSERT_TRUE(image.GetSprite() && image.material) << name;
        EXPECT_EQ(image.GetSprite()->Name(), name);
    }
}

TEST(OstravinsAccessorUtil, FindsAllRowsOrNone) {
    using Util = OstravinsAccessorUtil;
    MasterTables tables;
    tables.Set<QuestClearTarget>(1, R"([{"Id": 1}, {"Id": 2}])");
    std::vector<QuestClearTarget> rows;
    std::shared_ptr<Quon::BinarySheet::Accessor<QuestClearTarget>> accessor;
    const std::uint32_t known[] = {2, 1}, unknown[] = {1, 3};
    EXPECT_TRUE(Util::TryGetAnyMasterDatasStrict<QuestClearTarget>(known, 1, tables.Sheets(), rows, accessor));
    EXPECT_EQ(rows.size(), 2u);
    EXPECT_NE(accessor, nullptr);
    EXPECT_FALSE(Util::TryGetAnyMasterDatasStrict<QuestClearTarget>(unknown, 1, tables.Sheets(), rows, accessor));
    EXPECT_TRUE(rows.empty());
    EXPECT_EQ(accessor, nullptr);
    QuestClearTarget row;
    EXPECT_FALSE(Util::TryGetAnyMasterData(1, 2, tables.Sheets(), row, accessor));
    EXPECT_TRUE(Util::TryGetAnyMasterData(2, 1, tables.Sheets(), row, accessor));
    EXPECT_EQ(row.Id, 2u);
}

}  // namespace
