#include "tests/support/TownTest.h"

namespace {

using engine::Driver;

TEST_F(TownTest, ABoughtPackGivesItsDailyRewardOnce) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("packButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("getTitle"); }));
    StepSeconds(1);
    EXPECT_FALSE(Driver::Press("toTemple")) << "it would stay behind over the other place";
    EXPECT_EQ(StateOf("dialogRoot"), "");
    ASSERT_TRUE(Press("getCloseBtn"));
    ASSERT_TRUE(Until([] { return !Driver::Shows("getTitle"); }));
    ASSERT_TRUE(Press("closeBtn"));
    ASSERT_TRUE(Until([] { return !Driver::Shows("closeBtn"); }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("packButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("closeBtn"); }));
    StepSeconds(2);
    EXPECT_FALSE(Driver::Shows("getTitle")) << "only to be looked at until tomorrow";
    EXPECT_EQ(StateOf("dialogRoot"), "");
    Driver::Back();
    EXPECT_TRUE(Until([] { return !Driver::Shows("closeBtn"); })) << "the back key closes it";
}

}  // namespace
