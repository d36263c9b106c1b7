/*
 * Plays the menu of the title screen against a local game server and a local publisher SDK:
 * notices, sounds, the way back, and the two ways to bring over an account, by code or by sign-in.
 * Each test prepares the server through local.Game(), starts the game, then presses and looks
 * through the Driver while the world steps. A second Start within a test begins the game anew,
 * which shows what was really written to the device. The waits between presses matter, since
 * windows still move or grow after they appear.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Device.h"
#include "engine/Input.h"
#include "engine/Storage.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/Routes.h"
#include "localworld/sdk/LocalSdk.h"
#include "platform_sdk/MorvathUtil.h"
#include "tests/support/PlayTest.h"
#include "tests/support/ScreenFaults.h"
#include "tests/support/Senses.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

class TitleMenuTest : public PlayTest {
protected:
    /// Presses as soon as that can be pressed.
    testing::AssertionResult Press(std::string_view nameOrText) {
        // The condition itself presses, so the stepping ends with the first press that is accepted
        // and there is no second one.
        if (world.StepUntil([&] { return Driver::Press(nameOrText); }, 2000)) return testing::AssertionSuccess();
        return testing::AssertionFailure() << nameOrText << " can't be pressed:\n" << Driver::Describe();
    }
    testing::AssertionResult Sees(std::string_view text) {
        if (world.StepUntil([&] { return Driver::Shows(text); }, 300)) return testing::AssertionSuccess();
        return testing::AssertionFailure() << text << " doesn't show:\n" << Driver::Describe();
    }
    // Waits on both sides: a window that is still opening can settle before it is told to close,
    // and the next check finds it gone.
    void GoBack() {
        StepSeconds(0.5);
        Driver::Back();
        StepSeconds(0.5);
    }
    static std::int64_t ViewerId() { return AppDelegator::Instance()->ConfigInstance()->ViewerID(); }
};

TEST_F(TitleMenuTest, NoticesComeInOrderAndShowTheirPage) {
    local.Game().Change([](auto&, localworld::Town& town) {
        // Top has sort 7 and stands above the two with 5, of which New comes before Old. Banner
        // would lead with its 9, but type 6 is kept out of the list, while the odd type 77 still
        // gets in.
        town.announces = {
            {.anAid = 1, .anType = 1, .title = "Old", .url = "https://news.test/old.html", .sort = 5},
            {.anAid = 2, .anType = 3, .title = "New", .url = "https://news.test/new.html", .sort = 5, .nu = 1},
            {.anAid = 3, .anType = 6, .title = "Banner", .sort = 9},
            {.anAid = 4, .anType = 77, .title = "Top", .sort = 7}};
    });
    Start();
    ASSERT_TRUE(Press("Menu"));
    ASSERT_TRUE(Press("Notices"));
    ASSERT_TRUE(Sees("Top"));
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("Banner"));
    // A greater y is higher on the screen. Find has to succeed here, as its result is used at
    // once, so the rows must be showing already.
    const auto height = [](std::string_view text) { return Driver::Find(text)->Position().y; };
    EXPECT_GT(height("Top"), height("New"));
    EXPECT_GT(height("New"), height("Old"));
    // The mark stands beside New until its page has been opened; after the return below it has to
    // be gone.
    EXPECT_TRUE(Driver::Shows("newAnim"));
    EXPECT_FALSE(Driver::Press("uiTitle/screenButton")) << "the game must not start behind the window";

    ASSERT_TRUE(Press("New"));
    StepSeconds(1);
    ASSERT_EQ(engine::WebView::All().size(), 1u);
    EXPECT_THAT(engine::WebView::All()[0]->url, testing::HasSubstr("new.html"));
    EXPECT_TRUE(engine::WebView::All()[0]->isVisible);
    EXPECT_LT(engine::WebView::All()[0]->margins.y, engine::Screen::Height() / 2) << "it lies on the screen";
    EXPECT_FALSE(Driver::Shows("Old"));
    ASSERT_TRUE(Press("returnButton"));
    EXPECT_TRUE(Sees("Old"));
    EXPECT_FALSE(Driver::Shows("newAnim"));

    // One step back closes the list alone and leaves the menu under it, from which the list can be
    // opened again. The two steps at the end close first the list, then the menu.
    GoBack();
    EXPECT_FALSE(Driver::Shows("Old"));
    EXPECT_TRUE(Driver::Shows("Clear cache"));
    ASSERT_TRUE(Press("Notices"));
    EXPECT_TRUE(Sees("Old"));
    GoBack();
    GoBack();
    EXPECT_FALSE(Driver::Shows("Clear cache"));
}

TEST_F(TitleMenuTest, ATapOnTheWordsOfAnEntryOpensIt) {
    Start();
    ASSERT_TRUE(Press("Menu"));
    StepSeconds(1);
    EXPECT_EQ(ScreenFaults(), "");
    // The tap goes to the point where the words stand, so this tries the reach of the entry and
    // not its name.
    Driver::TapAt(engine::Vec2(Driver::Find("Clear cache")->Position()));
    EXPECT_TRUE(Sees("All downloaded data will be deleted."));
    GoBack();
    Ears ears;
    // Compares with a list of exactly one sound, so silence fails just as a second sound does. The
    // two steps give the sound time to start.
    const auto hears = [&](std::uint32_t sound) {
        Step(2);
        return ears.Listen() == std::vector{sound};
    };
    constexpr std::uint32_t forward = 1100120, back = 1100010;
    ASSERT_TRUE(Press("Help"));
    EXPECT_TRUE(hears(forward));
    ASSERT_TRUE(Press("page/closeButton"));
    ASSERT_TRUE(Press("Data transfer"));
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("issueButton"));
    ASSERT_TRUE(Press("dataTransferCloseButton"));
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("issueButton"));
    // Drops the sounds of the data transfer window, or they would be counted together with the one
    // for closing the menu.
    ears.Listen();
    ASSERT_TRUE(Press("closeButton"));
    EXPECT_TRUE(hears(back));
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("Clear cache"));
    // With the menu closed, going back asks whether to quit. Going back once more only takes the
    // question away.
    GoBack();
    EXPECT_TRUE(Driver::Shows("Quit the game?"));
    GoBack();
    EXPECT_FALSE(Driver::Shows("Quit the game?"));
    EXPECT_FALSE(world.IsQuitting());
    EXPECT_TRUE(PlayTo("Downloading"));
}

TEST_F(TitleMenuTest, ARefusedNoticeCallLeavesTheMenuUsable) {
    Start();
    // Only the next call is refused, so the later presses in this test meet nothing but the day
    // that is set for them.
    local.Game().RefuseOnce("title/announce", 21001);
    ASSERT_TRUE(Press("Menu"));
    ASSERT_TRUE(Press("Notices"));
    EXPECT_TRUE(ReadNotice("Code: 21001"));
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("HomeAnnounce"));
    // On a slow day the answer hangs until LetThrough is called. Meanwhile the entry can't be
    // pressed, so no second request goes out beside the first.
    local.Game().SetDay(localworld::GameServer::Day::Slow);
    ASSERT_TRUE(Press("Notices"));
    StepSeconds(1);
    EXPECT_FALSE(Driver::Press("Notices")) << "the first answer is still on its way";
    local.Game().LetThrough(1 << 20);
    EXPECT_TRUE(Sees("Welcome to the town"));
    GoBack();
    local.Game().SetDay(localworld::GameServer::Day::Busy);
    ASSERT_TRUE(Press("Notices"));
    ASSERT_TRUE(Sees("Try again?"));
    StepSeconds(0.5);  // it still grows
    // The day has to turn good before Retry is pressed, or the repeated call would meet the same
    // busy server.
    local.Game().SetDay(localworld::GameServer::Day::Good);
    ASSERT_TRUE(Press("Retry"));
    StepSeconds(5);  // it is left in peace for a while
    EXPECT_TRUE(Sees("Welcome to the town"));
    GoBack();
    GoBack();
    EXPECT_TRUE(PlayTo("Downloading")) << "the game can still begin";
}

TEST_F(TitleMenuTest, ACodeBringsAnAccountThatStays) {
    std::int64_t moved = 0;
    local.Game().Change([&](localworld::Accounts& accounts, localworld::Town& town) {
        localworld::Account& account = accounts.Create(4711);
        account.pcode = "OLDPHONE";
        accounts.Save(account);
        moved = account.viewerID;
        // The server keeps a hash of the password, and the last value says whose account the code
        // brings.
        town.transfers["CODE"] = {localworld::HashPass("secret"), UINT32_MAX, moved};
    });
    Start();
    ASSERT_TRUE(Press("Menu"));
    ASSERT_TRUE(Press("Data transfer"));
    ASSERT_TRUE(Press("issueButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("warningRightButton"));
    constexpr const char* firstQuest = "TutorialQuestClear";
    // Leaves two traces of the present player, the cleared quest and the agreement to the chat
    // terms. Both must vanish with the transfer.
    engine::Settings::Get().SetInt(firstQuest, 1);
    AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
    // The order counts: the three failures must leave the code usable, and the success comes last
    // because it closes the window and changes the account.
    const std::tuple<const char*, const char*, const char*> tries[] = {
        {"", "secret", "Please enter the code."},
        {"CODE", "", "Please enter the password."},
        {"CODE", "wrong", "The code or the password is wrong."},
        {"CODE", "secret", "Your data have been transferred."}};
    for (const auto& [code, pass, answer] : tries) {
        StepSeconds(0.5);
        ASSERT_TRUE(Driver::Type("codeInput", code));
        ASSERT_TRUE(Driver::Type("passwordInput", pass));
        ASSERT_TRUE(Press("codeInputRightButton"));
        ASSERT_TRUE(Sees(answer));
        // Each answer has to be dismissed before the fields can be filled for the next try.
        ASSERT_TRUE(Press("singleRect/singleButton"));
    }
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("Transfer code"));
    EXPECT_EQ(ViewerId(), moved);
    EXPECT_FALSE(engine::Settings::Get().Has(firstQuest)) << "it was the other player's";
    EXPECT_FALSE(AppDelegator::Instance()->ConfigInstance()->IsAgreedChatTerms()) << "nor has this one agreed";

    using Ostravins::Database::ClientDatabase;
    // Plants a mission of the old player, which must not turn up once the game has begun anew with
    // the account that was brought over.
    ClientDatabase::MyAccount()->SetDailyMissions({{.dmID = 1}});
    Start();  // the account must not depend on a later save
    ASSERT_TRUE(PlayTo("Downloading"));
    engine::List<Ostravins::WebApi::Container::DailyMission> missions{};
    EXPECT_FALSE(ClientDatabase::MyAccount()->GetDailyMissions(missions)) << "they were the other player's";
    ASSERT_TRUE(PlayTo("Home"));
    EXPECT_EQ(ViewerId(), moved);
}

/// On a full phone, say.
TEST_F(TitleMenuTest, ACodeIsNotSpentWhileNothingCanBeWritten) {
    std::int64_t moved = 0;
    // The account and its code are the same as in the test before, but here the device fails at
    // the moment of the transfer.
    local.Game().Change([&](localworld::Accounts& accounts, localworld::Town& town) {
        localworld::Account& account = accounts.Create(4711);
        account.pcode = "OLDPHONE";
        moved = account.viewerID;
        town.transfers["CODE"] = {localworld::HashPass("secret"), UINT32_MAX, moved};
    });
    Start();
    for (const char* button : {"Menu", "Data transfer", "issueButton", "warningRightButton"}) {
        ASSERT_TRUE(Press(button));
        StepSeconds(0.5);
    }
    ASSERT_TRUE(Driver::Type("codeInput", "CODE"));
    ASSERT_TRUE(Driver::Type("passwordInput", "secret"));
    // Moves the folder for saved data aside and puts a plain file in its place. Nothing can then
    // be written below that path, yet the data stay whole for later.
    const std::string files = engine::Folders::Persistent(), aside = folder + "/aside";
    std::filesystem::rename(files, aside);
    ASSERT_TRUE(engine::WriteFileWhole(files, "no folder"));
    ASSERT_TRUE(Press("codeInputRightButton"));
    ASSERT_TRUE(Sees("The game needs access to the storage of this device."));
    StepSeconds(1);
    // The code is still on the server, so the game found out about the storage before it spent the
    // code.
    local.Game().Change([](auto&, localworld::Town& town) { EXPECT_TRUE(town.transfers.contains("CODE")); });
    // The file has to go first, as a folder can't be renamed onto it.
    std::filesystem::remove(files);
    std::filesystem::rename(aside, files);
    // Retry goes on with the code and password typed before; nothing is entered again.
    ASSERT_TRUE(Press("Retry"));
    ASSERT_TRUE(Sees("Your data have been transferred."));
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    EXPECT_EQ(ViewerId(), moved);
}

TEST_F(TitleMenuTest, AnAccountWithoutAPlayerIsLinkedAndSaysSo) {
    // The first round signs in afresh. The second starts from a stored sign-in that has run out,
    // and also gives up one try halfway.
    for (const bool wasAwayForLong : {false, true}) {
        SCOPED_TRACE(wasAwayForLong);
        if (wasAwayForLong)
            ASSERT_TRUE(engine::WriteFileWhole(folder + "/player/publisher.json",
                                               R"({"signedIn": 1, "accessToken": "old", "expires": 1600000000,
                                                   "accounts": [{"provider": 1, "userKey": "guest"}]})"));
        Start();
        ASSERT_TRUE(Press("Menu"));
        ASSERT_TRUE(Press("Data transfer"));
        StepSeconds(0.5);
        constexpr const char* isLinked = "This account has no game data.";
        const auto answerAfter = [this](int seconds) {
            local.Game().SetDelay([seconds] { return engine::Time::Seconds(seconds); });
        };
        if (wasAwayForLong) {  // he begins anew while the server still thinks of his first try
            answerAfter(2);
            for (const char* button : {"collaboButton", "dataTransferCloseButton", "Data transfer"})
                ASSERT_TRUE(Press(button));
            answerAfter(4);
        }
        ASSERT_TRUE(Press("collaboButton"));
        if (wasAwayForLong) {
            // The first try is answered after 2 seconds and the second after 4. At 3 seconds only
            // the abandoned answer has arrived, and it must show nothing; 2 seconds later the
            // valid one is there as well.
            StepSeconds(3);
            EXPECT_FALSE(Driver::Shows(isLinked)) << "its answer counts no more";
            local.Game().SetDelay(nullptr);
            StepSeconds(2);
        }
        EXPECT_TRUE(Sees(isLinked));
    }
}

TEST_F(TitleMenuTest, ThePublishersAccountBringsItsPlayer) {
    std::int64_t moved = 0;
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        localworld::Account& account = accounts.Create(4711);
        account.pcode = "OLDPHONE";
        // Has to equal the id given to SetPlayedElsewhere below, since that is what joins the
        // publisher's account to this player.
        account.publisherID = "friend";
        moved = account.viewerID;
    });
    Start();
    localworld::LocalSdk::Get().accounts.SetPlayedElsewhere(Morvath::AuthProvider::AuthProviderVemo, "friend");
    ASSERT_TRUE(Press("Menu"));
    ASSERT_TRUE(Press("Data transfer"));
    using Result = MorvathUtil::AuthResultType;
    const auto failRefresh = [](Result result) {
        localworld::LocalSdk::Get().thread.FailOnce("refresh", static_cast<std::int32_t>(result));
    };
    failRefresh(Result::AccessTokenExpired);  // the second try signs in anew
    // The left button declines and the right one accepts. The check at the top of the second round
    // shows that declining left the viewer id at 0.
    for (const char* choice : {"doubleRect/doubleLeftButton", "doubleRect/doubleRightButton"}) {
        EXPECT_EQ(ViewerId(), 0) << "nothing was taken over yet";
        StepSeconds(1);
        ASSERT_TRUE(Press("collaboButton"));
        ASSERT_TRUE(Sees("Load them?"));
        StepSeconds(0.5);  // it still grows
        ASSERT_TRUE(Press(choice));
    }
    ASSERT_TRUE(Sees("Your data have been loaded."));
    EXPECT_EQ(ViewerId(), moved);
    ASSERT_TRUE(Press("singleRect/singleButton"));
    // Any other failure of the refresh ends in a plain message. It strikes once, so the next press
    // gets through and finds the account linked by now.
    failRefresh(Result(-1));
    for (const char* answer : {"Signing in failed.", "This account is linked already."}) {
        StepSeconds(1);
        ASSERT_TRUE(Press("collaboButton"));
        EXPECT_TRUE(Sees(answer));
        StepSeconds(0.5);  // it still grows
        ASSERT_TRUE(Press("singleRect/singleButton"));
    }
}

}  // namespace
