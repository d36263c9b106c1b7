#include "home/top/HomeGuildTopCtrl.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

class ProfileTest : public TownTest {
protected:
    void SetUp() override {
        TownTest::SetUp();
        ASSERT_TRUE(ToTown());
        ASSERT_TRUE(CloseNotices());
    }
    static bool IsOpen() { return CommonUI::Instance()->CommonProfileUI()->IsOpen(); }
    testing::AssertionResult Close() {
        StepSeconds(0.5);
        if (auto pressed = Press("Close"); !pressed) return pressed;
        return Until([] { return !IsOpen(); });
    }
    void LookAtAMedal() {
        ASSERT_TRUE(Press("???"));
        StepSeconds(0.5);
        EXPECT_FALSE(Driver::Press("rightSlideButton")) << "the pages stay while it is open";
        ASSERT_TRUE(Press("dialog/rect/closeButton"));
        StepSeconds(0.5);
    }
    /// People walk about and stand before each other.
    testing::AssertionResult Tap(const char* who) {
        StepSeconds(0.5);
        auto tapped = Until([who] { return Driver::Press(who); }, 60);
        StepSeconds(0.5);
        return tapped;
    }
    testing::AssertionResult AnswerOk() {
        StepSeconds(0.5);
        if (auto pressed = Press("OK"); !pressed) return pressed;
        return Until([] { return !Driver::Shows("OK"); });
    }
};

TEST_F(ProfileTest, ShowsThePlayerAndTakesANewName) {
    ASSERT_TRUE(Press("toMyProfile"));
    ASSERT_TRUE(Until([] { return IsOpen() && Driver::Shows("Iron sword"); }));
    for (const char* page : {"Medals", "Jobs", "Heavy slash", "Long life"}) {
        ASSERT_TRUE(Press("rightSlideButton"));
        EXPECT_TRUE(Until([page] { return Driver::Shows(page); })) << page;
        StepSeconds(0.5);
        if (std::string_view(page) == "Medals") LookAtAMedal();
    }
    ASSERT_TRUE(Press("renameButton"));
    ASSERT_TRUE(Until([] { return Driver::Type("inputField", "Ada"); }));
    ASSERT_TRUE(Press("yesButton"));
    EXPECT_TRUE(Until([] { return Driver::Shows("Ada"); }));
    ASSERT_TRUE(Close());
    EXPECT_TRUE(Driver::Shows("Ada")) << "in the header";
}

TEST_F(ProfileTest, TakesTheRewardOfAMedalOnce) {
    constexpr std::uint32_t isWaiting = 1;
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town&) {
        accounts.All()[0]->medals = {{.mdID = 1, .mdState = isWaiting}};
    });
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("toMyProfile"));
    ASSERT_TRUE(Until([] { return IsOpen(); }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("rightSlideButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("First victory"));
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("takedIcon"));
    local.Game().TakeCalls();
    ASSERT_TRUE(Press("takeButton"));
    EXPECT_FALSE(Driver::Press("takeButton"));
    EXPECT_TRUE(Until([] { return Driver::Shows("takedIcon"); }));
    EXPECT_FALSE(Driver::Shows("takeButton"));
    EXPECT_EQ(std::ranges::count(local.Game().TakeCalls(), "home/medalreward"), 1);
}

TEST_F(ProfileTest, AsksSomebodyInTheHallToBeAFriend) {
    using Friends = engine::List<Ostravins::WebApi::Container::UserData>;
    constexpr std::uint32_t isFriend = 3;
    auto* known = Ostravins::Database::ClientDatabase::MyFriend();
    Friends before, many(50);
    known->GetUserDatas(before);
    for (std::uint32_t i = 0; i < many.size(); ++i) many[i].uID = i + 1, many[i].fState = isFriend;
    known->SetUserDatas(many);
    ASSERT_TRUE(Tap("Quill"));
    ASSERT_TRUE(Press("Friend request"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Your friend list is full."); }));
    ASSERT_TRUE(AnswerOk());
    known->SetUserDatas(before);
    ASSERT_TRUE(Press("Friend request"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Your friend request has been sent."); }));
    ASSERT_TRUE(AnswerOk());
    ASSERT_TRUE(Until([] { return !IsOpen(); }));
    ASSERT_TRUE(Tap("Quill"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Friend request"); }));
    EXPECT_FALSE(Driver::Press("Friend request")) << "he was asked already";
    EXPECT_FALSE(Driver::Shows("Report"));
}

TEST_F(ProfileTest, AnswersItsOpenerHoweverItEnds) {
    Ostravins::WebApi::Container::UserData user;
    Ostravins::Database::ClientDatabase::MyAccount()->GetMyUserData(user);
    int answers = 0;
    const auto open = [&] {
        CommonUI::Instance()->CommonProfileUI()->OpenHomeProfile(
            home, user, engine::Absent, engine::Absent, engine::Absent, false, engine::Bind(home, [&] { ++answers; }));
    };
    open();
    StepSeconds(0.1);
    Driver::Back();
    ASSERT_TRUE(Until([] { return !IsOpen(); }));
    EXPECT_EQ(answers, 1);
    open();
    open();
    EXPECT_EQ(answers, 2) << "the first one was replaced";
    CommonUI::Instance()->OnError();
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(answers, 3);
}

TEST_F(ProfileTest, ReportsInWordsThatCanBeRead) {
    constexpr int hasBadWord = 12002;
    ASSERT_TRUE(Tap("Quill"));
    for (const char* answer : {"This text contains words that cannot be used.", "Your report has been sent."}) {
        if (answer[0] == 'T') local.Game().RefuseOnce("user/report", hasBadWord);
        ASSERT_TRUE(Press("Report"));
        StepSeconds(0.5);
        ASSERT_TRUE(Until([] { return Driver::Type("inputReport/bg/inputField", "He sings"); }));
        ASSERT_TRUE(Press("inputReport/bg/buttons/yesButton"));
        ASSERT_TRUE(ReadNotice(answer));
        StepSeconds(0.5);
    }
}

TEST_F(ProfileTest, BlocksAndUnblocks) {
    ASSERT_TRUE(Tap("Quill"));
    ASSERT_TRUE(Press("Block"));
    ASSERT_TRUE(Until([] { return Driver::Shows("This player is blocked now."); }));
    ASSERT_TRUE(AnswerOk());
    ASSERT_TRUE(Until([] { return !IsOpen(); }));
    ASSERT_TRUE(Tap("Quill"));
    ASSERT_TRUE(Press("Unblock"));
    ASSERT_TRUE(Until([] { return Driver::Shows("This player is not blocked any more."); }));
    ASSERT_TRUE(AnswerOk());
    ASSERT_TRUE(Until([] { return !IsOpen(); }));
    ASSERT_TRUE(Tap("Quill"));
    EXPECT_TRUE(Until([] { return Driver::Shows("Block"); }));
}

}  // namespace
