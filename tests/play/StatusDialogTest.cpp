#include "home/town/HomeUIMyRoomGroup.h"
#include "tests/support/TownTest.h"

namespace {

using engine::Driver;

TEST_F(TownTest, TheRoomTellsWhatThePlayerWearsAndCanDo) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Until([this] { return home->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>() != nullptr; }, 20));
    ASSERT_TRUE(Until([] { return Driver::Press("tapBtn"); }, 20));
    ASSERT_TRUE(Until([] { return Driver::Shows("Iron sword"); }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("activeBtn"));
    ASSERT_TRUE(Until([] { return Driver::Shows("A heavy blow of 120% power."); }));
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(Until([] { return Driver::Shows("Iron sword"); }));
    StepSeconds(0.5);
    Driver::Back();
    EXPECT_TRUE(Until([] { return !Driver::Shows("Iron sword"); }));
}

}  // namespace
