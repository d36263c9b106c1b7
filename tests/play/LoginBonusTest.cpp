#include "engine/Clock.h"
#include "home/info/HomeSystemLoginBonus.h"
#include "home/notices/HomeLoginBonus.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"

namespace {

using engine::Driver;

class LoginBonusTest : public TownTest {
protected:
    /// Who was here yesterday, for the so manieth time, comes again.
    testing::AssertionResult ComeAgain(std::uint32_t visits) {
        constexpr std::uint32_t day = 24 * 60 * 60;
        if (auto came = ToTown(); !came) return came;
        local.Game().Change([visits](localworld::Accounts& accounts, auto&) {
            const auto now = static_cast<std::uint32_t>(engine::Clock::Get().UnixSeconds());
            accounts.All()[0]->login = {.lastlogin = now - day, .logins = visits};
        });
        return ToTown();
    }
};

TEST_F(LoginBonusTest, TheSystemMenuShowsItAsItStands) {
    ASSERT_TRUE(ComeAgain(9));
    home->ToLoginBonus();
    ASSERT_TRUE(Settle<HomeSystemLoginBonusCtrl>());
    EXPECT_TRUE(Driver::Shows("Login bonus"));
    EXPECT_TRUE(Driver::Shows("Day 1"));
    EXPECT_TRUE(Driver::Shows("10 logins"));
    EXPECT_TRUE(Driver::Shows("Reward at 30 logins")) << "the tenth has been rewarded";
}

TEST_F(LoginBonusTest, TheLastDayShowsTheNextWeek) {
    ASSERT_TRUE(ComeAgain(6));
    ASSERT_TRUE(Press("HomeCampeignBonus/rect/btn"));
    ASSERT_TRUE(Until([] { return Driver::Press("nowWeekButton"); }));
    EXPECT_TRUE(Until([] { return Driver::Shows("Next week"); }));
    EXPECT_TRUE(Until([] { return Driver::Press("nextWeekButton"), !Driver::Shows("HomeLoginBonus"); }));
}

}  // namespace
