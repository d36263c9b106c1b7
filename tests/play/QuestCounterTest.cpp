#include "engine/Device.h"
#include "home/quest/HomeQuestDetailCtrl.h"
#include "home/quest/choice/HomeQuestChapter.h"
#include "home/quest/choice/HomeQuestMultiSelect.h"
#include "home/top/HomeGuildTopCtrl.h"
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
    for (const char* text : {"Lights in the mine", "King slime Lv.6", "15 min", "Long spear"})
        EXPECT_TRUE(Driver::Shows(text)) << text;
    EXPECT_FALSE(Driver::Shows("bestTime"));
    ASSERT_TRUE(Press("returnButtonBottom"));
    EXPECT_TRUE(Until([this] { return !home->GetUIManager()->IsCurCtrlType<HomeQuestDetailCtrl>(); }));
}

TEST_F(TownTest, TheQuestCounterLeadsThroughChaptersToAQuestAndBack) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("questButton"));
    ASSERT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
    ASSERT_TRUE(Press("evQuestButton"));
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    ASSERT_TRUE(Press("HomeQuestChapterSelect/tabs/grToggle"));
    ASSERT_TRUE(Press("Chapter"));
    ASSERT_TRUE(Press("Trouble on the plain"));
    ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    EXPECT_TRUE(Driver::Shows("Trouble on the plain")) << "the chapter stays open";
    Driver::Back();
    EXPECT_TRUE(Until([] { return !Driver::Shows("Trouble on the plain"); })) << "it closes first";
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
}

TEST_F(TownTest, WhoLeavesAnOpenChapterByTheFooterFindsAllChaptersAgain) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    const auto toChapters = [this] {
        for (const auto& step : {Press("questButton"), Settle<HomeQuestMultiSelectCtrl>(),
                                 Press("HomeQuestMultiSelect/questButton"), Settle<HomeQuestChapterCtrl>()})
            if (!step) return step;
        StepSeconds(0.3);  // buttons take no second tap at once
        return Press("Chapter");
    };
    ASSERT_TRUE(toChapters());
    ASSERT_TRUE(Press("Trouble on the plain"));
    ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
    ASSERT_TRUE(Press("footer/toAdventure"));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    ASSERT_TRUE(toChapters());
    EXPECT_TRUE(Until([] { return Driver::Shows("Trouble on the plain"); }, 2));
}

TEST_F(TownTest, ABannerOpensItsChapterWhichLeadsToItsNews) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToQuestSelectFromBanner(Ostravins::QuestType::Event, 101, false, true);
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    EXPECT_TRUE(Until([] { return Driver::Shows("Harvest feast"); }));
    ASSERT_TRUE(Settle<HomeQuestChapterCtrl>());
    ASSERT_TRUE(Press("eventDetailButton"));
    StepSeconds(1);
    ASSERT_EQ(engine::WebView::All().size(), 1u);
    EXPECT_NE(engine::WebView::All()[0]->url.find("/pages/news/harvest.html"), std::string::npos);
    Driver::Back();
    EXPECT_TRUE(Until([] { return engine::WebView::All().empty() && !Driver::Shows("HomeGachaWebView"); }));
    StepSeconds(0.3);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
}

}  // namespace
