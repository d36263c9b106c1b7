#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/friend/HomeFriendSearch.h"
#include "home/friend/HomeFriendTop.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/friend/HomeFriendListCtrl.h"
#include "social/friend/HomeFriendSortFilter.h"
#include "tests/support/TownTest.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"

namespace {

using engine::Driver;

class FriendsTest : public TownTest {
protected:
    void SetUp() override {
        TownTest::SetUp();
        ASSERT_TRUE(ToTown());
        ASSERT_TRUE(CloseNotices());
        ASSERT_TRUE(Press("friendButton"));
        ASSERT_TRUE(Settle<HomeFriendTopCtrl>());
    }
    testing::AssertionResult Open(const char* button) {
        if (auto pressed = Press(button); !pressed) return pressed;
        return Settle<HomeFriendListCtrl>();
    }
    testing::AssertionResult Back() {
        StepSeconds(0.5);
        Driver::Back();
        return Settle<HomeFriendTopCtrl>();
    }
    testing::AssertionResult IsClosed() {
        return Until([] { return !CommonUI::Instance()->CommonProfileUI()->IsOpen(); });
    }
};

TEST_F(FriendsTest, AcceptsWhoeverAsks) {
    ASSERT_TRUE(Open("request"));
    ASSERT_TRUE(Press("okButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("rightButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("You are friends now."); }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("OK"));
    ASSERT_TRUE(IsClosed());
    EXPECT_TRUE(Until([] { return Driver::Shows("No friend requests."); }));
    ASSERT_TRUE(Back());
    ASSERT_TRUE(Open("friends"));
    EXPECT_FALSE(Driver::Shows("You have no friends yet."));
    auto* order = home->MainUiRoot()->GetInChildren<HomeFriendSortFilter>(true);
    ASSERT_TRUE(order);
    HomeFriendSortFilter::Users friends(3);
    for (const std::uint32_t i : {0, 1, 2}) friends[i].uID = i, friends[i].tOL = i == 1 ? 900 : 100;
    order->SetFriends(friends);
    EXPECT_EQ(order->SortFriends().front().uID, 1u) << "who was here last";
    for (const char* button : {"sortButton", "sortTgl1", "refine1", "okButton"}) {
        ASSERT_TRUE(Press(button));
        StepSeconds(0.5);
    }
    EXPECT_TRUE(order->SortFriends().empty()) << "none of them is a friend in the messenger";
}

TEST_F(FriendsTest, FindsPeopleByTheirNumber) {
    ASSERT_TRUE(Press("search"));
    ASSERT_TRUE(Settle<HomeFriendSearchCtrl>());
    ASSERT_TRUE(Driver::Type("input", "999999999"));
    ASSERT_TRUE(Press("searchButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Nobody has this ID."); }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("OK"));
    StepSeconds(0.5);
    ASSERT_TRUE(Driver::Type("input", "1001"));
    ASSERT_TRUE(Press("searchButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Mira"); }));
    EXPECT_TRUE(Driver::Shows("friendBreakButton")) << "she is a friend";
}

TEST_F(FriendsTest, RequestsCountAsSeenHoweverTheirListIsLeft) {
    using Util = Ostravins::OstravinsSystemUtil;
    const auto unseen = [] { return Util::GetNewBatch(Util::NewsCategory::RequestFriend); };
    ASSERT_NE(unseen(), 0u);
    ASSERT_TRUE(Open("request"));
    ASSERT_TRUE(Press("toMyRoom"));
    EXPECT_TRUE(Until([&] { return unseen() == 0; }));
}

}  // namespace
