#include "story/AdvDataContainer.h"

#include <gtest/gtest.h>

#include "localworld/data/SheetWriter.h"
#include "masterdata/Accessor.h"
#include "masterdata/Keywords.h"

namespace {

using Ostravins::Master::AdvData;
using Story = Ostravins::WebApi::Container::Story;

// Event 200 is 13107200 and more, event 201 is 13172736 and more: event << 16 | step.
TEST(AdvDataContainerTest, HandsOutEachUnreadStoryOnce) {
    const Quon::BinarySheet::Accessor<AdvData> sheet(localworld::MakeSheet(AdvData::Table(), "AdvData", R"([
        {"ID": 1, "EventStoryID": 13107200, "ScenarioID": 31, "TriggerType": "Quest", "TriggerArg1": 10100},
        {"ID": 2, "EventStoryID": 13107201, "ScenarioID": 32, "TriggerType": "Quest", "TriggerArg1": 10200},
        {"ID": 3, "EventStoryID": 13107202, "ScenarioID": 33, "TriggerType": "Quest"},
        {"ID": 4, "EventStoryID": 13172736, "ScenarioID": 34, "TriggerType": "World", "TriggerArg1": 2},
        {"ID": 5, "EventStoryID": 13172737, "ScenarioID": 35, "TriggerType": "JobLv", "TriggerArg1": 110100,
         "TriggerArg2": 5}])"));
    AdvDataContainer stories;
    stories.Make(std::vector<Story>{{.evID = 200, .steps = 1}}, sheet);

    AdvData found;
    EXPECT_TRUE(stories.TryGetUnreadQuest(10100, found));
    EXPECT_EQ(found.ScenarioID, 33u) << "its own was read, and one is for every quest";
    EXPECT_FALSE(stories.TryGetUnreadQuest(10100, found));
    EXPECT_EQ(found.ScenarioID, 0u);
    EXPECT_TRUE(stories.TryGetUnreadQuest(10200, found));
    EXPECT_FALSE(stories.TryGetUnreadWorld(1, found));
    EXPECT_TRUE(stories.TryGetUnreadWorld(2, found)) << "of an event that the player never heard of";
    EXPECT_FALSE(stories.TryGetUnreadJobLv(110100, 4, found));
    EXPECT_TRUE(stories.TryGetUnreadJobLv(110100, 5, found));

    stories.Make(engine::Absent, sheet);
    ASSERT_TRUE(stories.GetAdvDataList(Ostravins::Master::AdvTriggerEnumerate::Quest));
    EXPECT_EQ(stories.GetAdvDataList(Ostravins::Master::AdvTriggerEnumerate::Quest)->size(), 3u);
    EXPECT_FALSE(stories.GetAdvDataList(0));
}

}  // namespace
