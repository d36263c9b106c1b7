// The player links his game to his account at the messenger, from the town's menu.

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "home/options/HomeSystemOption.h"
#include "home/system/AccountLink.h"
#include "home/system/HomeSystemMenu.h"
#include "localworld/game/GameServer.h"
#include "localworld/sdk/LocalSdk.h"
#include "platform_sdk/MorvathUtil.h"
#include "tests/support/BattleTest.h"
#include "tests/support/PublisherGate.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"

namespace {

using engine::Driver;
using localworld::GameServer;

constexpr const char* isLinked = "Your data are linked now.\nThe game starts again from the title.";

class AccountLinkTest : public TownTest {
protected:
    static localworld::LocalSdk& Sdk() { return localworld::LocalSdk::Get(); }
    static std::int64_t Viewer() { return AppDelegator::Instance()->ConfigInstance()->ViewerID(); }

    /// From the town, up to the publisher's sign-in.
    testing::AssertionResult Link() {
        if (auto closed = CloseNotices(); !closed) return closed;
        if (auto pressed = Press("menuButton"); !pressed) return pressed;
        if (auto settled = Settle<HomeSystemMenuCtrl>(); !settled) return settled;
        if (auto pressed = Press("Link account"); !pressed) return pressed;
        StepSeconds(0.5);
        return Press("doubleRect/doubleRightButton");
    }
    /// Somebody has played with that account before; the player is asked whose data are to stay.
    testing::AssertionResult ToTownBesideOther() {
        if (auto came = ToTown(); !came) return came;
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            localworld::Account& account = accounts.Create(4711);
            account.pcode = "OLDPHONE";
            account.publisherID = "friend";
            accounts.Save(account);
            other = account.viewerID;
        });
        Sdk().accounts.SetPlayedElsewhere(Morvath::AuthProvider::AuthProviderVemo, "friend");
        return testing::AssertionSuccess();
    }
    testing::AssertionResult LinkToOtherPlayer() {
        if (auto came = ToTownBesideOther(); !came) return came;
        if (auto linked = Link(); !linked) return linked;
        return IsAsked();
    }
    testing::AssertionResult IsAsked() {
        const auto asked = Until([] { return Driver::Shows("The account's data"); });
        StepSeconds(0.5);
        return asked;
    }
    std::int64_t other = 0;
};

TEST_F(AccountLinkTest, IsMadeThoughTheMenuWasLeftAndLeadsToTheTitle) {
    ASSERT_TRUE(ToTown());
    const std::int64_t player = Viewer();
    PublisherGate gate(Sdk().thread);
    ASSERT_TRUE(Link());
    StepSeconds(0.5);
    Driver::Back();
    StepSeconds(2);
    gate.Open();
    ASSERT_TRUE(ReadNotice(isLinked));
    ASSERT_TRUE(Until([this] { return IsAt("Title"); }));
    EXPECT_EQ(AppDelegator::Instance()->ConfigInstance()->VemoUserKey(), Sdk().accounts.getUserKey());
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        EXPECT_EQ(accounts.ById(player)->publisherID, Sdk().accounts.getUserKey());
    });
    ASSERT_TRUE(ToTown());
    EXPECT_EQ(Viewer(), player);
}

/// Nothing shows while the messenger's page is on its way.
TEST_F(AccountLinkTest, WhoPressesAgainMeanwhileIsNotToldThatItFailed) {
    ASSERT_TRUE(ToTownBesideOther());
    {
        PublisherGate gate(Sdk().thread);
        ASSERT_TRUE(Link());
        for (const char* key : {"Link account", "doubleRect/doubleRightButton"}) ASSERT_TRUE(PressAndWait(key));
    }
    ASSERT_TRUE(IsAsked());
    EXPECT_FALSE(Driver::Shows("Linking failed."));
    ASSERT_TRUE(Press("The account's data"));
    ASSERT_TRUE(ReadNotice(isLinked));
    ASSERT_TRUE(Until([this] { return IsAt("Title"); }));
}

TEST_F(AccountLinkTest, LeadsToTheTitleFromAScreenAboveTheMenu) {
    ASSERT_TRUE(ToTown());
    PublisherGate gate(Sdk().thread);
    ASSERT_TRUE(Link());
    ASSERT_TRUE(Press("Options"));
    ASSERT_TRUE(Settle<HomeSystemOptionCtrl>());
    gate.Open();
    ASSERT_TRUE(ReadNotice(isLinked));
    ASSERT_TRUE(Until([this] { return IsAt("Title"); }));
}

TEST_F(AccountLinkTest, IsMadeUpForWhenTheGameEndedBeforeItsServerKnew) {
    ASSERT_TRUE(ToTown());
    const std::int64_t player = Viewer();
    ASSERT_TRUE(Link());
    local.Game().SetDay(GameServer::Day::Busy);
    StepSeconds(2);
    local.Game().SetDay(GameServer::Day::Good);
    ASSERT_TRUE(ToTown());
    EXPECT_EQ(Viewer(), player);
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        EXPECT_EQ(accounts.ById(player)->publisherID, Sdk().accounts.getUserKey()) << "other devices can't load it";
    });
}

TEST_F(AccountLinkTest, WhoCancelsStaysAsHeIs) {
    ASSERT_TRUE(LinkToOtherPlayer());
    Transcript transcript("account_link");
    transcript.Note("Whose data stay?");
    const std::int64_t player = Viewer();
    ASSERT_TRUE(Press("tripleRect/tripleDownButton"));
    StepSeconds(2);
    transcript.Note("Cancelled");
    EXPECT_FALSE(Driver::Shows("Linking failed.")) << "he knows";
    EXPECT_EQ(Viewer(), player);
    EXPECT_TRUE(Press("Options")) << "the menu is free again";
    EXPECT_EQ(transcript.Changes(), "");
}

/// He may be at the title by the time the publisher answers.
TEST_F(AccountLinkTest, WhoseDataStayIsAskedWhereverHeIs) {
    ASSERT_TRUE(ToTownBesideOther());
    PublisherGate gate(Sdk().thread);
    ASSERT_TRUE(Link());
    ASSERT_TRUE(Press("To the title"));
    ASSERT_TRUE(Until([this] { return IsAt("Title"); }));
    StepSeconds(1);
    gate.Open();
    ASSERT_TRUE(IsAsked());
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        EXPECT_EQ(accounts.ById(other)->publisherID.Get(), "friend");
    });
    ASSERT_TRUE(Press("The account's data"));
    ASSERT_TRUE(ReadNotice(isLinked));
    ASSERT_TRUE(ToTown());
    EXPECT_EQ(Viewer(), other);
}

/// The publisher's page takes long, and he doesn't wait for it.
TEST_F(AccountLinkTest, WhoStartsTheGameWhileHisAccountIsLookedForPlaysAsWhoHeIs) {
    ASSERT_TRUE(ToTownBesideOther());
    const std::int64_t player = Viewer();
    Start();
    Sdk().accounts.SetPlayedElsewhere(Morvath::AuthProvider::AuthProviderVemo, "friend");
    ASSERT_TRUE(PlayTo("Title"));
    for (const char* key : {"Menu", "Data transfer"}) ASSERT_TRUE(PressAndWait(key));
    PublisherGate gate(Sdk().thread);
    for (const char* key : {"collaboButton", "dataTransferCloseButton", "closeButton", "screenButton"})
        ASSERT_TRUE(PressAndWait(key));
    gate.Open();
    ASSERT_TRUE(PlayTo("Home"));
    EXPECT_EQ(Viewer(), player);
}

class AccountLinkInBattleTest : public BattleTest {};

/// The town's first screen closes what comes up before it.
TEST_F(AccountLinkInBattleTest, WhoseDataStayIsAskedInTheTownUntilThePlayerAnswers) {
    ASSERT_TRUE(PlayToWorld(1));
    localworld::LocalSdk::Get().accounts.SetPlayedElsewhere(Morvath::AuthProvider::AuthProviderVemo, "friend");
    AccountLink::Start(nullptr);
    for (const char* button : {"menuButton", "worldBackBtn", "yesButton"})
        ASSERT_TRUE(PlayUntil([button] { return Driver::Press(button); }, 5)) << button;
    ASSERT_TRUE(PlayUntil([this] { return IsAt("Home") || (Driver::Press("nextBtn"), false); }));
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("The account's data"); }));
    StepSeconds(2);
    EXPECT_TRUE(Driver::Press("The account's data"));
}

TEST_F(AccountLinkTest, WhoseTokenIsUsedUpStaysWhoHeIs) {
    ASSERT_TRUE(ToTown());
    const std::int64_t player = Viewer();
    ASSERT_TRUE(Link());
    ASSERT_TRUE(ReadNotice(isLinked));
    Start();
    Sdk().thread.FailOnce("refresh", static_cast<int>(MorvathUtil::AuthResultType::AccessTokenExpired));
    ASSERT_TRUE(PlayTo("Home"));
    EXPECT_EQ(Viewer(), player);
}

TEST_F(AccountLinkTest, AnAccountThatComesLateStillLeadsToTheTitle) {
    ASSERT_TRUE(LinkToOtherPlayer());
    local.Game().SetDay(GameServer::Day::Silent);
    ASSERT_TRUE(Press("The account's data"));
    StepSeconds(0.5);
    Driver::Back();
    StepSeconds(4);
    local.Game().SetDay(GameServer::Day::Good);
    ASSERT_TRUE(Until([this] { return Viewer() == other; }, 60));
    ASSERT_TRUE(ReadNotice(isLinked));
    ASSERT_TRUE(Until([this] { return IsAt("Title"); }));
}

}  // namespace
