#include "home/quest/HomeQuestDetailCtrl.h"
#include "masterdata/TableContainer.h"
#include "tests/support/TownTest.h"
#include "webapi/SocialRecords.h"

namespace {

using engine::Driver;

TEST_F(TownTest, AQuestsScreenTellsWhatAwaitsThePlayer) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToQuestDetail(QuestData::CreateQuestData({.qID = 20100}, *home->TableContainer()), false);
    ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
    for (const char* text : {"Lights in the mine", "King slime Lv.6", "15 min"}) EXPECT_TRUE(Driver::Shows(text)) << text;
    EXPECT_FALSE(Driver::Shows("bestTime"));
    ASSERT_TRUE(Press("returnButtonBottom"));
    EXPECT_TRUE(Until([this] { return !home->GetUIManager()->IsCurCtrlType<HomeQuestDetailCtrl>(); }));
}

}  // namespace
