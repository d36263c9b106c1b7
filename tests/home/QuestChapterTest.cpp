#include "home/quest/choice/QuestChapter.h"

#include <gtest/gtest.h>

#include "masterdata/QuestRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"
#include "webapi/SocialRecords.h"

namespace {

using Ostravins::TableDefines;
using Master = Ostravins::Master::QuestBattleList;

struct Quests : MasterTables {
    explicit Quests(std::string_view rows) { Set<Master>(TableDefines::QuestBattleListCrc32, rows); }
};

std::vector<std::pair<std::uint32_t, std::size_t>> Sizes(const std::vector<QuestChapter>& chapters) {
    std::vector<std::pair<std::uint32_t, std::size_t>> sizes;
    for (const QuestChapter& chapter : chapters) sizes.emplace_back(chapter.Id, chapter.Quests.size());
    return sizes;
}

TEST(QuestChapterTest, TheFirstOpenEmergencyStandsBeforeTheChapters) {
    const Quests tables(R"([{"Id": 1, "Chapter": 3}, {"Id": 2, "Chapter": 1}, {"Id": 9, "Chapter": 101},
        {"Id": 5, "Chapter": 2, "QuestType": 2}, {"Id": 6, "Chapter": 2, "QuestType": 2}])");
    const auto check = [&](std::uint32_t clears) {
        return QuestChapter::Sort(
            {{.qID = 1}, {.qID = 77}, {.qID = 2}, {.qID = 5, .clears = clears}, {.qID = 6}, {.qID = 9}}, tables);
    };
    using Expected = std::vector<std::pair<std::uint32_t, std::size_t>>;
    const Expected expected{{101, 1}, {99, 1}, {3, 1}, {2, 1}, {1, 1}};
    EXPECT_EQ(Sizes(check(0)), expected);
    EXPECT_EQ(check(0)[1].Quests[0]->ID, 5u);
    EXPECT_EQ(Sizes(check(1)), expected);
    EXPECT_EQ(check(1)[1].Quests[0]->ID, 6u);
}

TEST(QuestChapterTest, QuestsThatGoAwayNeedNotBeWonForTheMark) {
    const Quests tables(R"([{"Id": 1, "Chapter": 1}, {"Id": 2, "Chapter": 1},
                                   {"Id": 3, "Chapter": 1, "EraseClearQuests": [3]}])");
    const auto isCleared = [&](std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        return QuestChapter::Sort({{.qID = 1, .clears = a}, {.qID = 2, .clears = b}, {.qID = 3, .clears = c}}, tables)
            .front()
            .IsCleared;
    };
    EXPECT_FALSE(isCleared(1, 0, 0));
    EXPECT_TRUE(isCleared(1, 1, 0));
    EXPECT_TRUE(isCleared(1, 0, 1));
}

TEST(QuestDataTest, TheRewardsOfItsBoxesAndTheRankOfItsTime) {
    Quests tables(R"([{"Id": 1, "ClearReward": 10, "FirstClearReward": [11, 12, 13, 99],
                              "ClearTimeLevels": [300, 600]}])");
    tables.Set<Ostravins::Master::RewardData>(TableDefines::RewardDataNameCrc32, R"([
        {"Id": [10, 1], "RewardboxID": 10, "CategoryID": 51, "Quantity": 300},
        {"Id": [10, 2], "RewardboxID": 10, "CategoryID": 51, "Quantity": 7},
        {"Id": [11, 1], "RewardboxID": 11, "CategoryID": 51, "Quantity": 100},
        {"Id": [12, 1], "RewardboxID": 12, "CategoryID": 52, "Quantity": 50},
        {"Id": [13, 1], "RewardboxID": 13, "CategoryID": 1, "ValueID": 7, "Quantity": 2},
        {"Id": [13, 2], "RewardboxID": 13, "CategoryID": 51, "Quantity": 9}])");
    const auto quest = QuestData::CreateQuestData(1, tables);
    EXPECT_EQ(quest->Gold, 400u);
    EXPECT_EQ(quest->Crystal, 50u);
    EXPECT_EQ(quest->FirstRewardParam, (std::vector<std::uint32_t>{7}));
    EXPECT_EQ(quest->FirstRewardParamValue, (std::vector<std::uint32_t>{2}));
    EXPECT_EQ(QuestData::CreateQuestData(2, tables), nullptr);
    for (const auto& [time, rank] : {std::pair{300, 2}, {301, 1}, {600, 1}, {601, 0}}) {
        quest->BestTime = static_cast<std::uint32_t>(time);
        EXPECT_EQ(quest->GetClearRank(tables), rank) << time;
    }
}

}  // namespace
