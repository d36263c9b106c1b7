#include <gtest/gtest.h>

#include "home/missions/HomeAchievementItems.h"
#include "home/missions/PresentListData.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"
#include "webapi/ProgressRecords.h"
#include "webapi/ResultRecords.h"

namespace {

using Ostravins::TableDefines;

TEST(PresentDataTest, WhatCanBeCountedStandsOnce) {
    const auto blended = PresentListData::AllReceiveResultBlend(
        {{.cID = 4, .iID = 10, .num = 2},
         {.cID = 4, .iID = 10, .num = 3},
         {.cID = 1, .iID = 7, .num = 1},
         {.cID = 1, .iID = 7, .num = 1},
         {.cID = 51, .num = 100},
         {.cID = 5, .iID = 3, .num = 0},
         {.cID = 51, .num = 50}});
    std::vector<std::pair<std::uint32_t, std::uint32_t>> shown;
    for (const auto& result : blended) shown.emplace_back(result.cID, result.num);
    EXPECT_EQ(shown, (std::vector<std::pair<std::uint32_t, std::uint32_t>>{{4, 5}, {1, 1}, {1, 1}, {51, 150}}));
}

TEST(PresentDataTest, WhatTheServerLeavesOutIsEmpty) {
    const MasterTables tables;
    const PresentListData bare({.pAid = 1}, tables), half({.pAid = 2, .msgP = {"Title"}, .detail = {3}}, tables);
    EXPECT_EQ(bare.Title + bare.Description, "");
    EXPECT_EQ(half.Title, "Title");
    EXPECT_EQ(half.Description, "");
    EXPECT_EQ(half.eLV, 3u);
    EXPECT_EQ(half.coLV, 1u);
    const PresentListData whole({.pAid = 3, .detail = {3, 4, 5}}, tables);
    EXPECT_EQ(std::tuple(whole.eLV, whole.coLV, whole.syLV), std::tuple(3u, 4u, 5u));
}

TEST(AchievementTest, TrophiesAreEarnedInTheirOrder) {
    MasterTables tables;
    tables.Set<Ostravins::Master::AchievementList>(TableDefines::AchievementListCrc32, R"([
        {"ID": 1, "SortNo": 9, "TrophyValues": [10, 50, 100]}, {"ID": 2, "SortNo": 1, "TrophyValues": [50, 10]},
        {"ID": 3, "SortNo": 2, "Category": 1, "DefaultHide": 1, "TrophyValues": [1]}, {"ID": 4, "SortNo": 3}])");
    for (const auto& [count, trophies] : {std::pair{9u, 0}, {10u, 1}, {50u, 2}, {100u, 3}}) {
        const auto kinds =
            CategoryData::MakeAchievementDataList({{.acID = 1, .num = count}, {.acID = 2, .num = 20}}, tables);
        ASSERT_EQ(kinds.size(), 1u) << "a hidden one shows once it has begun";
        const auto& feats = kinds[0].Subcategories[0].Achievements;
        ASSERT_EQ(feats.size(), 3u);
        EXPECT_EQ(feats[0].TrophyCount, 0);
        EXPECT_EQ(feats[1].TrophyCount, 0);
        EXPECT_EQ(feats[2].TrophyCount, trophies) << count;
    }
}

}  // namespace
