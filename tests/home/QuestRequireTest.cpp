#include "engine/Assets.h"
#include "engine/Driver.h"
#include "home/quest/choice/HomeQuestRequireWindow.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"
#include "tests/support/WorldTest.h"

namespace {

using QuestRequireTest = WorldTest;

TEST_F(QuestRequireTest, ConditionsStandInRowsUntilTheNextQuest) {
    auto* window = engine::Build<HomeQuestRequireWindow>();
    for (int quest = 0; quest < 2; ++quest) {
        window->SetConditionList({{"Level 10", true}, {"A bow", false}});
        StepSeconds(0.1);
        EXPECT_TRUE(engine::Driver::Shows("Level 10")) << engine::Driver::Describe();
        EXPECT_TRUE(engine::Driver::Shows("A bow"));
        window->Reset();
        StepSeconds(0.1);
        EXPECT_FALSE(engine::Driver::Shows("A bow"));
    }
    const auto end = [](const std::vector<HomeQuestRequireWindow::Condition>& conditions) {
        auto* window = engine::Build<HomeQuestRequireWindow>();
        window->SetConditionList(conditions);
        return window->Object()->Find("bottomTrans")->Position().y;
    };
    EXPECT_GT(end({{"Level 10", true}}), end({{"Level 10", true}, {"A bow", false}})) << "it stays below the rows";
}

TEST_F(QuestRequireTest, OnlyWhatIsKnownIsHeldAgainstItsRarity) {
    MasterTables tables;
    tables.Set<Ostravins::Master::EquipList>(
        Ostravins::TableDefines::EquipmentListNameCrc32, R"([{"Id": 1, "Rarity": 2}, {"Id": 2, "Rarity": 5}])");
    const auto allowed = [&](std::uint32_t iID, std::uint32_t least, std::uint32_t most) {
        return HomeQuestRequireWindow::GetWeaponEquipmentCondition(
            least, most, *tables->EquipmentAccessor(), {{.iID = 1}, {.iID = iID}});
    };
    EXPECT_TRUE(allowed(2, 2, 5));
    EXPECT_FALSE(allowed(2, 2, 4));
    EXPECT_FALSE(allowed(2, 3, 5));
    EXPECT_TRUE(allowed(99, 1, 2));
}

}  // namespace
