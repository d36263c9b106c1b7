#include "engine/Clock.h"
#include "gameplay_common/GameMessageUtil.h"
#include "home/quest/QuestShortcut.h"
#include "home/quest/orders/HomeFoodOrder.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/Routes.h"
#include "localworld/relay/RelayServer.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

/// A party's member before the battle, at the chef's.
class MealTest : public TownTest {
protected:
    testing::AssertionResult ToChef() {
        home->ToFoodOrder(true);
        auto result = Settle<HomeFoodOrderCtrl>();
        StepSeconds(0.5);
        return result;
    }
    template <class Menu>
    testing::AssertionResult Choose(const char* kind, const char* name) {
        for (const auto& step : {Press(kind), Settle<Menu>(), Press(name), Settle<HomeFoodOrderCtrl>()})
            if (!step) return step;
        StepSeconds(0.5);
        if (transcript) transcript->Note(name);
        return Press("okButton");
    }
    std::optional<Transcript> transcript;
};

TEST_F(MealTest, OneMealABattleAndDrinksAsLongAsTheyLast) {
    constexpr std::uint32_t ticket = 63000100;
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("meals");
    auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    account->SetGold({.goldF = 100});  // just enough, as far as he knows
    Ostravins::WebApi::Container::UserMain user;
    account->GetUserMain(user);
    user.gRank = 2;
    account->SetUserMain(user);
    ASSERT_TRUE(ToChef());
    TownWitness witness(*home, local.Game());
    transcript.emplace("meals");
    EXPECT_EQ(StateOf("HomeFoodOrder"),
              "Meal | Its effect lasts for the next quest. | Drink | Its effect lasts for a while. | Nobody fights "
              "well on an empty stomach.");
    ASSERT_TRUE(PressAndWait("infoButton"));
    StepSeconds(0.5);
    EXPECT_EQ(
        StateOf("tipsUI"), "Meals and drinks | A meal makes you stronger in the next quest, a drink for a while. | OK");
    Driver::Back();
    StepSeconds(0.5);
    witness.Tell();
    ASSERT_TRUE(Press("foodButton"));
    ASSERT_TRUE(Settle<HomeFoodMenuCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeFoodMenu; hides ltdRoot/ltdEffView, rightSideObjs0/infoButton, uiRoot/HomeFoodOrder; "
              "slides commonHeader/leftSideObjs0 rightSideObjs0, scrollList/0 1 2 3 4");
    transcript->Note("Meals");
    EXPECT_TRUE(Driver::Shows("Road dumplings")) << "from the second rank on";
    EXPECT_EQ(StateOf("scrollList"),
              "Road dumplings | 300 | You don't have enough zell. | DEF +10% on the sunken road | Hot breakfast | 300 "
              "| You don't have enough zell. | STR +20% in the first minute | Porridge | 50 | HP +100 up to level 10 | "
              "Meat stew | 100 | STR +10% | Guild feast | 8,000 | You don't have enough zell. | STR +10% | DEF +10%");
    EXPECT_FALSE(Driver::Shows("Fish pie")) << "from the third";
    ASSERT_TRUE(PressAndWait("Guild feast"));
    ASSERT_TRUE(Settle<HomeFoodMenuCtrl>()) << "who can't pay it gets none";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeFoodOrderCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows ltdRoot/ltdEffView, rightSideObjs0/infoButton, uiRoot/HomeFoodOrder; hides uiRoot/HomeFoodMenu; "
              "slides commonHeader/leftSideObjs0 rightSideObjs0; grows HomeFoodOrder/talkRoot; sounds 2000101");
    transcript->Note("The chef");
    for (const auto& step :
         {Press("foodButton"), Settle<HomeFoodMenuCtrl>(), Press("Meat stew"), Settle<HomeFoodOrderCtrl>(),
          (Driver::Back(), Settle<HomeFoodMenuCtrl>()), (Driver::Back(), Settle<HomeFoodOrderCtrl>()),
          Press("drinkButton"), Settle<HomeDrinkMenuCtrl>(), Press("Lucky juice"), Settle<HomeFoodOrderCtrl>(),
          (Driver::Back(), Settle<HomeDrinkMenuCtrl>()), (Driver::Back(), Settle<HomeFoodOrderCtrl>())})
        ASSERT_TRUE(step) << "who thinks better of it chooses again";
    StepSeconds(0.5);
    ASSERT_TRUE(Choose<HomeFoodMenuCtrl>("foodButton", "Meat stew"));
    EXPECT_TRUE(Until([] { return Driver::Shows("4,900"); })) << "it costs 100";
    StepSeconds(1);
    EXPECT_EQ(
        witness.Tell(),
        "shows floatingRoot/HomeFloating, uiRoot/HomeMainUI; hides header/gradation, leftSideObjs0/returnButton title, "
        "rightSideObjs0/infoButton, uiRoot/HomeFoodOrder; slides HomeMainUI/rightSideObj0, commonHeader/leftSideObjs0 "
        "rightSideObjs0, header/ltdRoot playerRoot; sounds 2000101, 2000101, 2000101, 2000101, 2000101; asks "
        "home/takefmenu");
    ASSERT_TRUE(ToChef());
    EXPECT_TRUE(Driver::Shows("You have eaten already"));
    EXPECT_EQ(
        StateOf("HomeFoodOrder"),
        "(You have eaten already) | Drink | Its effect lasts for a while. | Nobody fights well on an empty stomach.");
    EXPECT_FALSE(Driver::Press("foodButton"));
    ASSERT_TRUE(Choose<HomeDrinkMenuCtrl>("drinkButton", "Lucky juice"));
    EXPECT_TRUE(Until([this] { return home->DoDrink(); }));
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(),
              "shows ltdEffView/LimitedEffectStatus; slides HomeMainUI/rightSideObj0, commonHeader/leftSideObjs0 "
              "rightSideObjs0, header/ltdRoot playerRoot; sounds 2000101, 2000101; asks home/drink");
    ASSERT_TRUE(ToChef());
    ASSERT_TRUE(Press("drinkButton"));
    ASSERT_TRUE(Settle<HomeDrinkMenuCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows header/gradation, leftSideObjs0/returnButton title, uiRoot/HomeDrinkMenu; hides "
              "floatingRoot/HomeFloating, ltdRoot/ltdEffView, uiRoot/HomeMainUI; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, header/ltdRoot playerRoot, scrollList/0; sounds 2000101");
    transcript->Note("Drinks");
    EXPECT_EQ(StateOf("scrollList"), "Lucky juice | Enemies leave more behind. | x1 | In effect | Lasts 59min");
    for (const char* text : {"x1", "In effect", "Lasts 59min"}) EXPECT_TRUE(Driver::Shows(text)) << text;
    const auto rest = [](std::int64_t seconds) {
        return GameMessageUtil::GetReplaceRichTextString(
            GameMessageUtil::GetLimitedEffectRestTime(seconds * engine::TicksPerSecond), "");
    };
    EXPECT_EQ(rest(3600), "1h");
    EXPECT_EQ(rest(3599), "59min");
    EXPECT_EQ(rest(30), "31s") << "until it is over";
    Driver::Press("Lucky juice");
    StepSeconds(1);
    EXPECT_TRUE(Settle<HomeDrinkMenuCtrl>()) << "another one would be wasted";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeFoodOrderCtrl>());
    const engine::List effects{Ostravins::WebApi::Container::LimitedEffect{.leID = 1, .tEnd = localworld::Now() + 603}};
    account->SetLimitedEffects(effects);
    Change([&](localworld::Account& player) { player.leffects = effects; });
    ASSERT_TRUE(Press("drinkButton"));
    ASSERT_TRUE(Settle<HomeDrinkMenuCtrl>());
    StepSeconds(0.5);
    transcript->NoteNews("A little later");
    StepSeconds(4);
    transcript->NoteNews("Ten minutes before its end he may drink again");
    ASSERT_TRUE(Press("Lucky juice"));
    EXPECT_TRUE(Settle<HomeFoodOrderCtrl>());
    EXPECT_EQ(transcript->Changes(), "");

    Change([](localworld::Account& player) { player.TakeItem(ticket, 1); });
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(ToChef());
    ASSERT_TRUE(Press("drinkButton"));
    ASSERT_TRUE(Settle<HomeDrinkMenuCtrl>());
    EXPECT_EQ(StateOf("HomeDrinkMenu"), "Tickets | x0 | Lucky juice | Enemies leave more behind. | x1 | Lasts 9min");
    EXPECT_EQ(PicturesOf("HomeDrinkMenu"), "drink_1_gray, kx_common_icon_item_800170");
    Driver::Press("Lucky juice");
    StepSeconds(1);
    EXPECT_TRUE(Settle<HomeDrinkMenuCtrl>()) << "without a ticket there is none";
}

TEST_F(MealTest, WhoNeverReachesHisBattleKeepsIt) {
    constexpr std::uint32_t quest = 10100, sunnyHills = 1, stew = 1;
    for (const bool isWorld : {true, false}) {
        ASSERT_TRUE(ToTownWith([&](localworld::Account& player) { player.user.fmID = stew; }));
        isWorld ? QuestShortcut::TakeWorld(sunnyHills) : QuestShortcut::Take(quest);
        ASSERT_TRUE(PlayUntil([this] { return world.ActiveScene().Name() == "GameBattle"; }));
        local.Relay().SetAway(true);
        ASSERT_TRUE(PlayUntil(
            [this] { return Driver::Press("singleRect/singleButton"), Driver::Press("nextBtn"), IsAt("Home"); }, 120));
        local.Relay().Recover();
        Change([&](localworld::Account& player) { EXPECT_EQ(player.user.fmID, stew) << isWorld; });
    }
}

}  // namespace
