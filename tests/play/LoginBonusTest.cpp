#include "home/info/HomeSystemLoginBonus.h"
#include "home/notices/HomeLoginBonus.h"
#include "tests/support/TownTest.h"

namespace {

using engine::Driver;

TEST_F(TownTest, TheSystemMenuShowsTheLoginBonusAsItStands) {
    ASSERT_TRUE(ToTown());
    home->ToLoginBonus();
    ASSERT_TRUE(Settle<HomeSystemLoginBonusCtrl>());
    EXPECT_TRUE(Driver::Shows("Login bonus"));
    EXPECT_TRUE(Driver::Shows("Day 1"));
}

}  // namespace
