#include "engine/Clock.h"
#include "home/info/HomeSystemLoginBonus.h"
#include "home/notices/HomeLoginBonus.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"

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
    /// The days with a frame: "3".
    static std::string Framed() {
        std::string framed;
        for (int day = 0; day < 7; ++day)
            if (Driver::Find("NowWeek/Items" + std::to_string(day) + "/select", false)->IsActive())
                framed += std::to_string(day + 1);
        return framed;
    }
};

TEST_F(LoginBonusTest, TheTenthVisitIsRewardedBesidesAndTheSystemMenuShowsItAsItStands) {
    constexpr std::uint32_t stamp = 1100750;
    ASSERT_TRUE(ComeAgain(9));
    KeepLedger("login_bonus");
    StepSeconds(0.5);  // it still grows
    TownWitness witness(*home, local.Game());
    Transcript transcript("login_bonus");
    transcript.Note("Campaign");
    ASSERT_TRUE(Press("HomeCampeignBonus/rect/btn"));
    EXPECT_TRUE(Until([] { return IsHeard(stamp); }));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows systemUiRoot/HomeLoginBonus; hides systemUiRoot/HomeCampeignBonus; grows "
              "HomeLoginBonus/bonusPanel, Items2/maskImage, getRect/getItem; sounds 1100750, 1100760");
    std::string pages;
    for (const char* button : {"nowWeekButton", "nowWeekButton", "nextTotalButton"}) {
        ASSERT_TRUE(Until([button] { return Driver::Shows(button); }));
        StepSeconds(1);
        EXPECT_EQ(Framed(), "4") << "what he gets tomorrow";
        pages += TextsOf("getRect") + "; " + TextsOf("nextTotalPage") + "; ";
        transcript.Note(button);
        ASSERT_TRUE(Press(button));
    }
    EXPECT_EQ(pages,
              "Today | Potion x5; it doesn't show; Today | Potion x5; it doesn't show; it doesn't show; Next reward | "
              "30 logins: Iron ore x10 | OK; ");
    ASSERT_TRUE(Until([] { return !Driver::Shows("HomeLoginBonus"); }));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows dialogRoot/HomeAnnounce; hides header/playerRoot, ltdRoot/ltdEffView, "
              "systemUiRoot/HomeLoginBonus; grows HomeAnnounce/bg; sounds 1100760");
    ASSERT_TRUE(CloseNotices());
    home->ToLoginBonus();
    ASSERT_TRUE(Settle<HomeSystemLoginBonusCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows header/gradation, leftSideObjs0/returnButton title, uiRoot/HomeSystemLoginBonus; hides "
              "mainUiRoot/floatingRoot, uiRoot/HomeMainUI; slides commonHeader/leftSideObjs0 rightSideObjs0, "
              "header/ltdRoot; asks home/clearannouncenews");
    transcript.Note("As it stands");
    EXPECT_EQ(transcript.Changes(), "");
    EXPECT_EQ(Framed(), "4");
    EXPECT_TRUE(Driver::Shows("Login bonus"));
    EXPECT_EQ(
        StateOf("HomeLoginBonus"),
        "Day 1 | Potion | x5 | Day 2 | Iron ore | x10 | Day 3 | Potion | x5 | Day 4 | Feather, potions | x1 | Day "
        "5 | Potion | x5 | Day 6 | Iron ore | x10 | Day 7 | Draw ticket | x1 | 6/13 to 6/19 | Total logins | 10 "
        "| Reward at 30 logins | Reward | Iron ore x10");
    EXPECT_TRUE(Driver::Shows("Day 1"));
    EXPECT_TRUE(Driver::Shows("Reward at 30 logins")) << "the tenth has been rewarded";
}

TEST_F(LoginBonusTest, TheLastDayShowsTheNextWeek) {
    ASSERT_TRUE(ComeAgain(6));
    StepSeconds(1);
    EXPECT_EQ(StateOf("HomeCampeignBonus"), "A gift for you | Feather, potions x1 | OK");
    ASSERT_TRUE(Press("HomeCampeignBonus/rect/btn"));
    ASSERT_TRUE(Until([] { return Driver::Press("nowWeekButton"); }));
    EXPECT_EQ(Framed(), "") << "tomorrow belongs to the next week";
    EXPECT_TRUE(Until([] { return Driver::Shows("Next week"); }));
    StepSeconds(1);
    EXPECT_EQ(
        StateOf("HomeLoginBonus"),
        "Login bonus | Day 1 | Potion | x5 | Day 2 | Iron ore | x10 | Day 3 | Potion | x5 | Day 4 | Feather, "
        "potions | x1 | Day 5 | Potion | x5 | Day 6 | Iron ore | x10 | Day 7 | Draw ticket | x1 | 6/9 to 6/15 | "
        "Total logins | 7 | Reward at 10 logins | Reward | Potion x5 | OK | Next week | Day 1 | Potion | x5 | "
        "Day 2 | Iron ore | x10 | Day 3 | Potion | x5 | Day 4 | Feather, potions | x1 | Day 5 | Potion | x5 | Day "
        "6 | Iron ore | x10 | Day 7 | Draw ticket | x1 | 6/16 to 6/22 | OK");
    Transcript transcript("next_week");
    transcript.Note("Both weeks");
    EXPECT_EQ(transcript.Changes(), "");
    EXPECT_TRUE(Until([] { return Driver::Press("nextWeekButton"), !Driver::Shows("HomeLoginBonus"); }));
}

TEST_F(LoginBonusTest, ANewDayAndANewWeekBeginWhatTheyShould) {
    isToldAll = false;  // what he has bought the shop tells
    constexpr std::uint16_t potions = 1001, sword = 1003, skillPoints = 2002;
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        const std::uint32_t now = localworld::Now();
        player.lastParty = now;
        player.resultMP.mPointD = 30, player.resultMP.mPointW = 130;
        for (const std::uint16_t offer : {potions, sword, skillPoints})
            localworld::Append(player.purchases, {.shID = offer, .purcnt = 1, .purcntt = 1, .lastpur = now});
        player.dmissions[0].num = 1;
        player.Did(localworld::Deed::EnemyBeaten, 0, 12);
    }));
    KeepLedger("new_days", Ledger::SignIn::Told);
    for (const int days : {1, 1, 7}) {
        engine::Clock::Get().SetWall(engine::Clock::Get().UtcTicks() + days * 24LL * 3600 * engine::TicksPerSecond);
        ASSERT_TRUE(ToTown());
        ASSERT_TRUE(CloseNotices());
    }
}

TEST_F(LoginBonusTest, WithoutOneNothingKeepsThePlayer) {
    ASSERT_TRUE(ToTown());
    auto* window = engine::Resources::Load<engine::Template>("UI/Home/HomeLoginBonus")->Make<HomeLoginBonus>();
    bool goesOn = false;
    window->Setup({.lbID = 1}, {}, HomeLoginBonus::Weeks(), engine::Bind(home, [&] { goesOn = true; }));
    EXPECT_TRUE(goesOn);
    EXPECT_FALSE(window->Object()->IsActive());
}

}  // namespace
