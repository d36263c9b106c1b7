#include "home/missions/HomeAchievementList.h"
#include "home/missions/HomeMissionList.h"
#include "home/missions/HomePresentBox.h"
#include "home/quest/choice/HomeQuestMultiSelect.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/shop/store/HomeShopCrystal.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"

namespace {

using engine::Driver;

TEST_F(TownTest, AMissionsRewardIsReceivedOnce) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("missionButton"));
    ASSERT_TRUE(Settle<HomeMissionListCtrl>());
    ASSERT_TRUE(Press("Well dressed"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Receive"));
    ASSERT_TRUE(Until([] { return Driver::Shows("getIcon"); }));
    EXPECT_TRUE(KnowsWhatHeOwns());
    EXPECT_FALSE(Driver::Shows("Receive"));
    Driver::Back();
    ASSERT_TRUE(Until([] { return !Driver::Shows("HomeMissionList/detailPopup"); }));
    EXPECT_FALSE(Driver::Shows("Well dressed"));
    ASSERT_TRUE(Press("Cleared missions"));
    EXPECT_TRUE(Until([] { return Driver::Shows("Well dressed"); }));
    ASSERT_TRUE(Press("Open missions"));
    ASSERT_TRUE(Press("First blood"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Go there"));
    EXPECT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
}

TEST_F(TownTest, PresentsAreReceivedOneByOneAndAllAtOnce) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("presentboxButton"));
    ASSERT_TRUE(Settle<HomePresentBoxCtrl>());
    EXPECT_TRUE(Driver::Shows("newIcon"));
    for (const char* tab : {"receivedTgl", "notReceivedTgl"}) {
        ASSERT_TRUE(Press(tab));
        StepSeconds(1);
        EXPECT_FALSE(Driver::Shows("newIcon")) << tab;
    }
    local.Game().RefuseOnce("pbox/receive", 12002);
    ASSERT_TRUE(Press("500 zell"));
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("500 zell")) << "nothing was received";
    if (Driver::Shows("singleButton")) ASSERT_TRUE(Press("singleButton"));
    ASSERT_TRUE(Press("500 zell"));
    EXPECT_TRUE(Until([] { return Driver::Shows("You received:") && Driver::Shows("5,500"); }));
    Driver::Back();
    StepSeconds(0.5);
    ASSERT_TRUE(Press("toCrystalCharge"));
    ASSERT_TRUE(Settle<HomeCrystalShopCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomePresentBoxCtrl>());
    EXPECT_FALSE(Driver::Shows("500 zell")) << "it stays received";
    ASSERT_TRUE(Press("allReceiveButton"));
    EXPECT_TRUE(Until([] { return Driver::Shows("5,500") && Driver::Shows("110"); })) << "the zell came once";
    Driver::Back();
    EXPECT_TRUE(Until([] { return Driver::Shows("No presents."); }));
    EXPECT_TRUE(KnowsWhatHeOwns());
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
}

TEST_F(TownTest, FeatsAreShownByTheirKinds) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("recodeButton"));
    ASSERT_TRUE(Settle<HomeAchievementListCtrl>());
    EXPECT_TRUE(Driver::Shows("Quests won"));
    ASSERT_TRUE(Press("toggles2"));
    EXPECT_TRUE(Until([] { return !Driver::Shows("Quests won") && Driver::Shows("bronzeTrophyIcon"); }));
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
}

}  // namespace
