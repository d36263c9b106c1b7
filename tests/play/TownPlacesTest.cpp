#include "engine/Clock.h"
#include "home/blacksmith/forge/HomeBlacksmithUI.h"
#include "home/myroom/HomeMyRoomTop.h"
#include "home/shop/HomeShopTop.h"
#include "home/temple/job/HomeTempleUI.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "tests/support/TownTest.h"

namespace {

using engine::Driver;
using Place = HomeUIManager::GroupType;

TEST_F(TownTest, TheFooterLeadsThroughThePlacesAndBack) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    EXPECT_TRUE(home->GetUIManager()->IsCurGroupType(Place::MyRoom));
    ASSERT_TRUE(Press("toBlacksmith"));
    ASSERT_TRUE(Settle<HomeBlackSmithTopCtrl>());
    ASSERT_TRUE(Press("toTemple"));
    ASSERT_TRUE(Settle<HomeTempleTopCtrl>());
    ASSERT_TRUE(Press("toFriend"));
    ASSERT_TRUE(Settle<HomeShopTopCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_TRUE(home->GetUIManager()->IsCurGroupType(Place::Guild));
    EXPECT_EQ(world.LoadedScenes().size(), 3u) << "the town, the surroundings and what is set up in them";
}

TEST_F(TownTest, WhoeverIsWantedElsewhereOnTheWayGoesThere) {
    ASSERT_TRUE(ToTown());
    home->ToMyRoom();
    StepSeconds(0.1);
    home->ToBlacksmith();
    StepSeconds(0.4);
    home->ToShop();
    ASSERT_TRUE(Settle<HomeShopTopCtrl>());
    EXPECT_TRUE(home->GetUIManager()->IsCurGroupType(Place::Shop));
    EXPECT_EQ(world.LoadedScenes().size(), 3u);
}

}  // namespace
