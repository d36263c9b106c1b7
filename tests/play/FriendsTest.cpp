#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Device.h"
#include "engine/Strings.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/friend/HomeFriendSearch.h"
#include "home/friend/HomeFriendTop.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/friend/HomeFriendListCtrl.h"
#include "localworld/game/GameServer.h"
#include "social/friend/HomeFriendSortFilter.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

class FriendsTest : public TownTest {
protected:
    static constexpr std::uint32_t bors = 1002, tilde = 1003, ned = 1004, quill = 1005, grim = 1006;
    enum State : std::uint32_t { Asking = 2, Friend = 3 };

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
    static std::int64_t Me() { return AppDelegator::Instance()->ConfigInstance()->ViewerID(); }
    void ChangeBonds(const std::vector<localworld::Bond>& bonds) {
        local.Game().Change([&](localworld::Accounts& accounts, auto&) { accounts.ById(Me())->bonds = bonds; });
    }
    /// As the game server has them.
    std::string Bonds() {
        std::string all;
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            for (const auto& bond : accounts.ById(Me())->bonds)
                all += std::to_string(bond.uID) + ":" + std::to_string(bond.fState) + " ";
        });
        return all;
    }
    static std::string Names() { return Rows("friendList", "nameText"); }
    /// In the profile of whom the button opens.
    testing::AssertionResult Answer(const char* button, const char* answer, const char* notice) {
        if (auto pressed = Press(button); !pressed) return pressed;
        StepSeconds(0.5);
        if (auto pressed = Press(answer); !pressed) return pressed;
        if (auto read = ReadNotice(notice); !read) return read;
        auto closed = IsClosed();
        StepSeconds(1);  // the list comes back
        return closed;
    }
    testing::AssertionResult Accept(const char* notice) {
        if (auto pressed = Press("0/requestRoot/okButton"); !pressed) return pressed;
        auto read = ReadNotice(notice);
        StepSeconds(1);  // the list comes back
        return read;
    }
    static int NewFriends() {
        engine::List<Ostravins::WebApi::Container::UserData> friends{};
        Ostravins::Database::ClientDatabase::MyFriend()->GetUserDatas(friends);
        return static_cast<int>(std::ranges::count(friends, 1u, &Ostravins::WebApi::Container::UserData::nu));
    }
    testing::AssertionResult IsClosed() {
        return Until([] { return !CommonUI::Instance()->CommonProfileUI()->IsOpen(); });
    }
};

TEST_F(FriendsTest, RequestsAreAnsweredOneByOne) {
    KeepLedger("friend_answers");
    ChangeBonds({{.uID = ned, .fState = Asking, .tRcv = 100},
                 {.uID = quill, .fState = Asking, .tRcv = 200},
                 {.uID = grim, .fState = Asking, .tRcv = 300}});
    ASSERT_TRUE(Open("request"));
    TownWitness witness(*home, local.Game());
    Transcript transcript("friend_requests");
    EXPECT_EQ(Names(), "Grim, Quill, Old Ned") << "the latest first";
    EXPECT_FALSE(Driver::Shows("Sort: Last login") || Driver::Shows("Filter: Off")) << "requests have their order";
    local.Game().RefuseOnce("friend/send", 34001);
    ASSERT_TRUE(Press("0/requestRoot/ngButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Refuse"));
    ASSERT_TRUE(ReadNotice("Code: 34001")) << "a full list would be no reason";
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(IsClosed());
    StepSeconds(0.5);
    witness.Tell();
    ASSERT_TRUE(Answer("0/requestRoot/ngButton", "Refuse", "The request has been refused."));
    EXPECT_EQ(
        witness.Tell(), "shows friendList/0; hides friendList/1 2; slides friendList/0; asks friend/send, friend/list");
    transcript.Note("One refused");
    EXPECT_EQ(Names(), "Quill, Old Ned");
    for (const auto& [code, notice] :
         {std::pair(34001, "Your friend list is full."), std::pair(34002, "The other player's friend list is full.")}) {
        local.Game().RefuseOnce("friend/send", code);
        ASSERT_TRUE(Accept(notice));
        EXPECT_EQ(witness.Tell(), "asks friend/send");
        EXPECT_EQ(Names(), "Quill, Old Ned") << "he may still be accepted";
    }
    ChangeBonds({{.uID = ned, .fState = Asking, .tRcv = 100}});
    ASSERT_TRUE(Accept("This request does not exist any more."));
    EXPECT_EQ(Names(), "Old Ned");
    ASSERT_TRUE(Accept("You are friends now."));
    EXPECT_TRUE(Driver::Shows("No friend requests."));
    EXPECT_EQ(Bonds(), "1004:3 ");
    ASSERT_TRUE(Back());
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeFriendTop; hides header/gradation, uiRoot/HomeFriendList; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0; asks friend/send, friend/list, friend/send, friend/list");
    transcript.Note("Friends");
    ASSERT_TRUE(Open("friends"));
    EXPECT_EQ(witness.Tell(),
              "shows header/gradation, rightSideObjs0/sortButton, title/sortInfo, uiRoot/HomeFriendList; hides "
              "uiRoot/HomeFriendTop; slides commonHeader/leftSideObjs0 rightSideObjs0, friendList/0; asks friend/list");
    EXPECT_EQ(Names(), "Old Ned");
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(FriendsTest, FriendsAreSortedSiftedAndRemoved) {
    KeepLedger("friend_removed");
    std::vector<localworld::Bond> bonds{{.uID = tilde, .fState = Friend}, {.uID = bors, .fState = Friend, .nu = 1}};
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        accounts.ById(tilde)->user.score = 1000;
        for (const char* name : {"Ada", "Eve"}) {
            localworld::Account& friendly = accounts.Create(static_cast<std::int64_t>(bonds.size()));
            friendly.user.uName = name, friendly.user.score = 1;
            friendly.login.lastlogin = static_cast<std::uint32_t>(bonds.size());
            bonds.push_back({.uID = friendly.Id(), .fState = Friend, .fPoint = name[0] == 'A' ? 299u : 600u});
        }
    });
    ChangeBonds({});
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(Open("friends"));
    EXPECT_TRUE(Driver::Shows("You have no friends yet."));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows header/gradation, rightSideObjs0/sortButton, title/sortInfo, uiRoot/HomeFriendList; hides "
              "uiRoot/HomeFriendTop; slides commonHeader/leftSideObjs0 rightSideObjs0; asks friend/list");
    EXPECT_FALSE(Driver::Press("sortButton")) << "there is nothing to sort";
    ASSERT_TRUE(Back());
    ChangeBonds(bonds);
    ASSERT_TRUE(Open("friends"));
    EXPECT_TRUE(Driver::Shows("Filter: Off"));
    EXPECT_TRUE(Driver::Shows("friendList/0/newAnime"));
    EXPECT_FALSE(Driver::Shows("friendList/1/newAnime"));
    EXPECT_EQ(Names(), "Bors, Tilde, Eve, Ada") << "who was here last";
    Transcript transcript("friends");
    transcript.Note("All");
    EXPECT_TRUE(Driver::Shows("4/50"));
    struct {
        std::vector<const char*> buttons;
        const char *shown, *header;
    } const orders[] = {
        {{"sort1"}, "Tilde, Bors, Ada, Eve", "Sort: Power"},
        {{"sort2"}, "Bors, Tilde, Ada, Eve", "Sort: Level"},
        {{"sortTgl1", "refine1"}, "Tilde", "Filter: On"},
        {{"sortTgl1", "resetButton"}, "Bors, Tilde, Ada, Eve", "Filter: Off"},
        {{"sortTgl1", "refine0"}, "Bors, Ada, Eve", "Filter: On"},
        {{"sortTgl1", "refine1"}, "Bors, Tilde, Ada, Eve", "Filter: On"},
        {{"sortTgl1", "refine1"}, "Bors, Ada, Eve", "Filter: On"}};
    for (auto order : orders) {
        order.buttons.insert(order.buttons.begin(), "sortButton");
        order.buttons.push_back("okButton");
        for (const char* button : order.buttons) {
            ASSERT_TRUE(Press(button)) << order.shown;
            StepSeconds(0.4);
        }
        EXPECT_EQ(Names(), order.shown);
        EXPECT_TRUE(Driver::Shows(order.header)) << order.header;
    }
    ASSERT_TRUE(PressAndWait("sortButton"));
    EXPECT_EQ(StateOf("sortFilter"),
              "Sort | [Filter] | Shown: 3/4 | Filter | [Friends] | Messenger friends | Reset | Cancel | OK");
    transcript.Note("Filter");
    ASSERT_TRUE(PressAndWait("sortTgl0"));
    transcript.Note("Sort");
    const std::string chosen = StateOf("sortFilter");
    ASSERT_TRUE(PressAndWait("sort1"));
    EXPECT_NE(StateOf("sortFilter"), chosen);
    ASSERT_TRUE(PressAndWait("cancelBtn"));
    ASSERT_TRUE(PressAndWait("sortButton"));
    EXPECT_EQ(StateOf("sortFilter"), chosen) << "what was cancelled isn't chosen";
    ASSERT_TRUE(PressAndWait("cancelBtn"));

    EXPECT_EQ(TextsOf("friendList/0"),
              "Bors | Lv.15 | Rank 3 | Power | 789 | Last login: 1 min ago | Friend points | 0 | 100pt to go");
    EXPECT_EQ(Rows("friendList", "pointRoot/point") + " " + Rows("friendList", "pointRoot/nextPoint"),
              "0, 299, 600 100pt to go, 1pt to go, MAX");
    const std::string before = Bonds();
    EXPECT_EQ(NewFriends(), 1);
    for (const char* answer : {"doubleLeftButton", "doubleRightButton"}) {
        EXPECT_EQ(Bonds(), before);
        ASSERT_TRUE(Press("friendList/0"));
        StepSeconds(0.5);
        StepSeconds(0.5);
        EXPECT_EQ(
            TextsOf("ProfileUI"),
            "Bors | Knight Lv.15 | Rank 3 | Guild points | 600pt | Friend points | 0pt | Right hand | Long spear | "
            "Left hand | Both hands are taken | Head | Steel helm | Body | Steel armour | Accessory 1 | Nothing "
            "equipped | Accessory 2 | Nothing equipped | Accessory 3 | Nothing equipped | Power | 789 | Behind me. | "
            "Medals | First victory | King slayer | Smith's friend | ??? | ??? | Jobs | Knight | Lv.15 | Warrior | "
            "Lv.5 | Skills | Job skills | Total | 3 | 3 | Whirl | 2 | Heavy slash | First aid | Passive skills | "
            "Equipment skills | Total | 2 | Thick skin | Thick skin | ▶ | Close | Remove friend");
        transcript.Note("One of them");
        ASSERT_TRUE(Press("Remove friend"));
        ASSERT_TRUE(ReadNotice("Remove Bors from your friends?", answer));
        StepSeconds(0.5);
        if (Driver::Press("closeButton")) ASSERT_TRUE(IsClosed());
        EXPECT_EQ(NewFriends(), 0) << "he was looked at";
    }
    ASSERT_TRUE(ReadNotice("The friend has been removed."));
    ASSERT_TRUE(IsClosed());
    EXPECT_TRUE(Until([] { return Names() == "Ada, Eve"; })) << Names();
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows friendList/0 1; hides HomeFriendList/noneText; slides commonHeader/leftSideObjs0 rightSideObjs0, "
              "friendList/0 1; asks friend/list, friend/send, friend/list");
    EXPECT_EQ(Bonds().find(std::to_string(bors)), std::string::npos) << Bonds();
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(FriendsTest, TheNewestRequestStandsFirstThoughFriendsAreSifted) {
    ChangeBonds({{.uID = quill, .fState = Friend},
                 {.uID = bors, .fState = Asking, .tRcv = 100},
                 {.uID = tilde, .fState = Asking, .tRcv = 200}});
    ASSERT_TRUE(Open("friends"));
    for (const char* button : {"sortButton", "sortTgl1", "refine0", "okButton"}) ASSERT_TRUE(PressAndWait(button));
    ASSERT_TRUE(Back());
    ASSERT_TRUE(Open("request"));
    EXPECT_EQ(Names(), "Tilde, Bors");
}

TEST_F(FriendsTest, WhoWasRemovedByAFriendRemovesHimAllTheSame) {
    ChangeBonds({{.uID = bors, .fState = Friend}});
    ASSERT_TRUE(Open("friends"));
    ASSERT_TRUE(PressAndWait("friendList/0"));
    ChangeBonds({});
    EXPECT_TRUE(Answer("Remove friend", "doubleRightButton", "The friend has been removed."));
}

TEST_F(FriendsTest, WhoWasBlockedIsForgivenInTheList) {
    KeepLedger("forgiven");
    local.Game().Change([](localworld::Accounts& accounts, auto&) { accounts.ById(Me())->blocked = {quill, grim}; });
    ASSERT_TRUE(Open("ng"));
    EXPECT_EQ(Names(), "Quill, Grim");
    EXPECT_TRUE(Driver::Shows("2/50"));
    Transcript transcript("blocked");
    StepSeconds(0.5);
    transcript.Note("Two");
    ASSERT_TRUE(PressAndWait("Quill"));
    transcript.Note("One of them");
    ASSERT_TRUE(PressAndWait("ngButton"));
    ASSERT_TRUE(ReadNotice("Quill is not blocked any more."));
    ASSERT_TRUE(IsClosed());
    StepSeconds(1);
    transcript.Note("Forgiven");
    EXPECT_EQ(Names(), "Grim");
    ASSERT_TRUE(Answer("Grim", "Unblock", "Grim is not blocked any more."));
    EXPECT_TRUE(Driver::Shows("Nobody is blocked."));
    transcript.Note("None");
    EXPECT_EQ(transcript.Changes(), "");
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        EXPECT_TRUE(accounts.ById(Me())->blocked.empty());
    });
}

TEST_F(FriendsTest, FindsPeopleByTheirNumberAndInvitesOthers) {
    Record("found_friend");
    ASSERT_TRUE(Press("invitation"));
    ASSERT_TRUE(Settle<HomeFriendCallCtrl>());
    ASSERT_TRUE(PressAndWait("Copy an invitation"));
    EXPECT_EQ(engine::Device::Get().clipboard, "Come and play Ostravins with me! My ID there is 010000001.");
    ASSERT_TRUE(PressAndWait("OK"));
    ASSERT_TRUE(Back());
    ASSERT_TRUE(Press("search"));
    ASSERT_TRUE(Settle<HomeFriendSearchCtrl>());
    EXPECT_EQ(StateOf("HomeFriendSearch"),
              "Your ID | 010000001 | Copy | Tell your friends this ID. | ID of your friend | Nine digits | Search");
    for (const char* text : {"", "99999999999", "1005"}) {
        ASSERT_TRUE(Driver::Type("input", text));
        if (text[0] == '1') local.Game().RefuseOnce("user/search", 12001);
        ASSERT_TRUE(PressAndWait("searchButton"));
        ASSERT_TRUE(PressAndWait("OK"));
    }
    ASSERT_TRUE(Driver::Type("input", std::to_string(Me())));
    ASSERT_TRUE(Press("searchButton"));
    ASSERT_TRUE(ReadNotice("You cannot be friends with this player."));
    StepSeconds(0.5);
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
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(IsClosed());
    StepSeconds(0.5);
}

TEST_F(FriendsTest, RequestsCountAsSeenHoweverTheirListIsLeft) {
    KeepLedger("seen_requests");
    using Util = Ostravins::OstravinsSystemUtil;
    const auto unseen = [] { return Util::GetNewBatch(Util::NewsCategory::RequestFriend); };
    ASSERT_NE(unseen(), 0u);
    ASSERT_TRUE(Driver::Shows("requestBadge"));
    ASSERT_TRUE(Press("request"));
    EXPECT_FALSE(Driver::Shows("requestBadge"));
    ASSERT_TRUE(Settle<HomeFriendListCtrl>());
    ASSERT_TRUE(Press("toMyRoom"));
    EXPECT_TRUE(Until([&] { return unseen() == 0; }));
}

}  // namespace
