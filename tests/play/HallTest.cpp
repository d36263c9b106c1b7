#include "engine/Device.h"
#include "home/hall/HomeTopBackground.h"
#include "home/myroom/HomeMyRoomTop.h"
#include "home/myroom/storage/HomeMyRoomStorageTop.h"
#include "home/quest/choice/HomeQuestMultiSelect.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"

namespace {

using engine::Driver;

TEST_F(TownTest, OthersAreInTheHallWhileNobodyIsServed) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    for (const char* name : {"Mira", "Tilde", "Old Ned"}) EXPECT_TRUE(Driver::Shows(name)) << name;
    const auto* hall = home->GetUIManager()->GetBackground<HomeTopBackground>();
    const engine::Vec3 before = hall->ModelCamera()->Object()->Position();
    ASSERT_TRUE(Press("questButton"));
    ASSERT_TRUE(Settle<HomeQuestMultiSelectCtrl>());
    EXPECT_FALSE(Driver::Shows("Mira"));
    EXPECT_GT(glm::distance(before, hall->ModelCamera()->Object()->Position()), 1) << "the camera went to the master";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_TRUE(Until([&] { return glm::distance(before, hall->ModelCamera()->Object()->Position()) < 0.01f; }));
    EXPECT_TRUE(Driver::Shows("Mira"));
}

TEST_F(TownTest, AGuestTellsOfHimselfWhereverHeIsTapped) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("HomeFloatingButton/button"));
    ASSERT_TRUE(Until([] { return Driver::Shows("ProfileUI/userName"); }));
}

TEST_F(TownTest, ThePlaceAskedForLastIsWhereThePlayerGoes) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToMyRoom();
    StepSeconds(0.1);
    home->ToHomeMain(true);
    StepSeconds(3);
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_TRUE(Driver::Shows("worldButton"));
}

TEST_F(TownTest, QuestsWaitUntilTheBoxesHaveRoom) {
    ASSERT_TRUE(ToTown());
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town&) { accounts.All()[0]->info.maxC1 = 2; });
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    for (const char* button : {"questButton", "worldButton"}) {
        ASSERT_TRUE(Press(button));
        StepSeconds(0.5);
        EXPECT_TRUE(Driver::Shows("Weapon box is full")) << button;
        EXPECT_TRUE(home->GetUIManager()->IsCurCtrlType<HomeGuildTopCtrl>());
        ASSERT_TRUE(Press("Close"));
        StepSeconds(0.5);
    }
    ASSERT_TRUE(Press("questButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Sell"));
    EXPECT_TRUE(Settle<HomeMyRoomStorageTopCtrl>());
}

TEST_F(TownTest, NewsOpenTheirPageAndTheBackKeyLeadsBackToTheList) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("newsButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Welcome to the town"));
    StepSeconds(1);
    ASSERT_EQ(engine::WebView::All().size(), 1u);
    EXPECT_NE(engine::WebView::All()[0]->url.find("/pages/news/welcome.html"), std::string::npos);
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_TRUE(engine::WebView::All().empty());
    EXPECT_TRUE(Driver::Shows("Welcome to the town"));
    Driver::Back();
    EXPECT_TRUE(Until([] { return !Driver::Shows("Welcome to the town"); }));
}

TEST_F(TownTest, TheFreeViewEndsWithTheHall) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("charaTapModeTriggerButton"));
    ASSERT_TRUE(Until([] { return !Driver::Shows("questButton"); }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    EXPECT_FALSE(Driver::Shows("charaTapModeTriggerButton"));
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_TRUE(Driver::Shows("questButton"));
}

}  // namespace
