/*
 * Plays the game from its title screen against a local publisher and game server, and checks how
 * MorvathUtil and AttributionManager carry it through sign-in, notices, web pages and purchases.
 * The tests press buttons and step the world until something shows. They steer the publisher by
 * making a named call fail once or by holding its answers behind a PublisherGate, which is how
 * late or crossing answers are produced. The publisher's list of calls is emptied whenever it is
 * taken, so each look at it covers what happened since the last one.
 */
#include <gmock/gmock.h>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Device.h"
#include "localworld/data/SheetWriter.h"
#include "localworld/game/GameServer.h"
#include "localworld/sdk/LocalSdk.h"
#include "masterdata/Accessor.h"
#include "masterdata/ShopRows.h"
#include "platform_sdk/AttributionManager.h"
#include "platform_sdk/MorvathUtil.h"
#include "tests/support/PlayTest.h"
#include "tests/support/PublisherGate.h"
#include "webapi/PlayerRecords.h"
#include "webapi/WebApiError.h"

namespace {

using engine::Driver;
using testing::ElementsAre;

// Revenue is added as a whole number and left out when it is zero, so "purchase 120" and
// "purchase" tell whether a price was understood.
std::vector<std::string> NamesOf(const localworld::LocalAttribution& reported) {
    std::vector<std::string> names;
    for (const auto& event : reported.events)
        names.push_back(event.name + (event.revenue != 0 ? " " + std::to_string(static_cast<int>(event.revenue)) : ""));
    return names;
}

/// The game on its title screen, beside the publisher's side of the local world.
class MorvathTest : public PlayTest {
protected:
    // Each test begins with the SDK already started and the menu button on show. A test that needs
    // to meddle with the start calls Start again.
    MorvathTest() {
        Start();
        EXPECT_TRUE(world.StepUntil([] { return Driver::Shows("Menu"); }, 2000));
    }
    static localworld::LocalSdk& Sdk() { return localworld::LocalSdk::Get(); }
};

TEST_F(MorvathTest, AGuestSignsInStepByStep) {
    EXPECT_THAT(Sdk().thread.TakeCalls(), ElementsAre("initialize"));
    ASSERT_TRUE(PlayTo("Downloading"));
    // The list was emptied above, so "initialize" would appear here again if the SDK were started
    // twice.
    EXPECT_THAT(Sdk().thread.TakeCalls(), ElementsAre("signIn", "startBilling", "getGameFriendUserKeys",
                                                      "getNonGameFriends", "registerDeviceToken", "getNotice"));
    const auto calls = local.Game().TakeCalls();
    // Guards the three indices below; later calls to the server may follow and aren't checked.
    ASSERT_GE(calls.size(), 3u);
    EXPECT_EQ(calls[0], "player/loginorcreate");
    EXPECT_EQ(calls[1], "version/getcurrent");
    EXPECT_EQ(calls[2], "version/getcurrentall");
}

TEST_F(MorvathTest, AFailedSignInIsToldAndCanBeTriedAgain) {
    // The failure is used up by the first sign-in, so playing on from the title afterwards
    // succeeds.
    Sdk().thread.FailOnce("signIn", -1);
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("singleRect/singleButton"); }));
    EXPECT_TRUE(IsAt("Title"));
    EXPECT_TRUE(PlayTo("Home"));
}

TEST_F(MorvathTest, AGuestWhomThePublisherGaveUpBeginsAnew) {
    MorvathUtil* sdk = MorvathUtil::Instance();
    // Signs in the way the game does: start it, ask AuthSignInProcess on each step until it is
    // done, and read the result only then.
    const auto signIn = [&] {
        sdk->AuthSignIn(Morvath::AuthProvider::AuthProviderGuest);
        EXPECT_TRUE(world.StepUntil([&] { return sdk->AuthSignInProcess(); }, 300));
        EXPECT_EQ(sdk->AuthResult(), MorvathUtil::AuthResultType::Success);
        return Sdk().accounts.getUserKey();
    };
    const std::string first = signIn();
    EXPECT_EQ(signIn(), first);
    // Prepares the publisher's refusal for the linkage sign-in below. The guest is then forgotten,
    // and the plain sign-in must still succeed with a new key and no dialog.
    Sdk().thread.FailOnce("signIn", -515);
    sdk->ToLinkageAuthSignIn(nullptr, nullptr);  // which would ask
    Sdk().accounts.ForgetGuest();
    EXPECT_NE(signIn(), first) << "nobody need be asked";
    sdk->displayAuthDialog();
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("Start anew as a guest?")) << Driver::Describe();
}

TEST_F(MorvathTest, AnSdkThatDoesNotStartIsTriedAgain) {
    // The constructor's run has already initialized the SDK, so a new one is begun before the
    // failure is set.
    Start();
    Sdk().thread.FailOnce("initialize", -161);
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Error [ -161 ]"); }));
    // Set while the first error is on screen: pressing its button tries again and meets this
    // second code. The presses after that meet no failure and lead home.
    Sdk().thread.FailOnce("initialize", -163);
    ASSERT_TRUE(PlayUntil([] {
        Driver::Press("singleRect/singleButton");
        return Driver::Shows("Error [ -163 ]");
    }));
    EXPECT_TRUE(PlayUntil([&] {
        Driver::Press("singleRect/singleButton");
        return IsAt("Home");
    }));
}

TEST_F(MorvathTest, ATitleThatComesBackAwaitsTheStartOfTheOther) {
    Start();
    // Holds back the answer to "initialize", so the title can be loaded anew while the first start
    // is still under way.
    PublisherGate gate(Sdk().thread);
    // Waits until the start has really been asked for. Loading the title earlier would test
    // nothing.
    ASSERT_TRUE(PlayUntil([] { return std::ranges::count(Sdk().thread.TakeCalls(), "initialize") != 0; }));
    Ostravins::WebApi::WebApiError::LoadTitle();
    StepSeconds(1);
    // One answer now has to serve the second title, which goes on to the download.
    gate.Open();
    EXPECT_TRUE(PlayTo("Downloading"));
}

TEST_F(MorvathTest, ASignInOfALeftMenuDoesNotAnswerForTheTitle) {
    ASSERT_TRUE(world.StepUntil([] { return Driver::Press("Menu"); }, 300));
    ASSERT_TRUE(world.StepUntil([] { return Driver::Press("Data transfer"); }, 300));
    StepSeconds(1);
    // Two gates split the sign-in begun from the menu: the guest's part is let through while the
    // messenger's is held. A third gate then holds what the title asks, so the old answer can
    // arrive first.
    PublisherGate guest(Sdk().thread);
    ASSERT_TRUE(Driver::Press("collaboButton"));
    StepSeconds(0.5);
    PublisherGate messenger(Sdk().thread);
    guest.Open();
    StepSeconds(1);
    Sdk().thread.FailOnce("signIn", -515);
    PublisherGate title(Sdk().thread);
    // Leaves the data transfer and the menu, with a second for each to close, so the title's
    // button can be reached.
    for (int i = 0; i < 2; ++i) Driver::Back(), StepSeconds(1);
    ASSERT_TRUE(Driver::Press("uiTitle/screenButton"));
    StepSeconds(2);
    // The answer for the menu that was left arrives while the title still waits for its own. The
    // title must not take it as a failure.
    messenger.Open();
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("Signing in failed.\nPlease try again."));
    title.Open();
    EXPECT_TRUE(PlayTo("Downloading"));
}

TEST_F(MorvathTest, ABuildWithoutTheSdkStaysAtItsTitle) {
    Start();
    // Takes the library away before the new run has asked for it; the title then shows the error's
    // code.
    Morvath::SdkLibrary::Set(nullptr);
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Error [ -176 ]"); }));
    // Gives the game time to move on wrongly before its place is checked again.
    StepSeconds(3);
    EXPECT_TRUE(IsAt("Title"));
}

TEST_F(MorvathTest, AnInvitedPlayerSeesTheTitleWhenTheSignInFails) {
    Start();
    // Set before the game reads it, so this run starts from an invitation instead of a plain
    // launch.
    engine::Device::Get().launchAddress = "https://invite.example/party?qid=17";
    Sdk().thread.FailOnce("signIn", -1);
    // The failed sign-in must show its dialog, and the title must then still lead to the download.
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("singleRect/singleButton"); }));
    EXPECT_TRUE(PlayTo("Downloading"));
}

TEST_F(MorvathTest, NoticesHoldThePlayerBackOnlyWhereTheyMust) {
    using Type = Morvath::NotificationInfo::Type;
    const auto notice = [](Type type) { return Morvath::native::NotificationInfo{.Type = type}; };
    Morvath::native::NotificationPayload payload{
        .NotificationInfoList = {notice(Type::TypeMaintenance), notice(Type::TypeForceupdate)},
        .AppInfo = {.MarketAppLink = "market://game"}};
    Sdk().notices.SetNotices(payload);
    MorvathUtil* sdk = MorvathUtil::Instance();
    // Clears the flag, asks for the notices and waits for their answer. The result is true when
    // the player is held back; the extra second lets a dialog open.
    const auto check = [&] {
        sdk->IsCheckByVEMOEventCallback = false;
        sdk->CheckAndShowDialogByVEMOEvent();
        EXPECT_TRUE(world.StepUntil([&] { return sdk->IsCheckByVEMOEventCallback; }, 300));
        StepSeconds(1);
        return sdk->CheckByVEMOEvent;
    };
    // With maintenance and a forced update both announced, the dialog's button leads to the store
    // page, so the update is what the player is told of.
    EXPECT_TRUE(check());
    EXPECT_TRUE(Driver::Press("singleRect/singleButton"));
    StepSeconds(1);
    EXPECT_THAT(engine::Device::Get().openedPages, ElementsAre("market://game"));

    payload.NotificationInfoList = {notice(Type::TypeMaintenance)};
    Sdk().notices.SetNotices(payload);
    EXPECT_TRUE(check());
    EXPECT_TRUE(Driver::Press("singleRect/singleButton"));
    Sdk().notices.SetWhiteListUser(true);
    EXPECT_FALSE(check()) << "a tester plays on";
    Sdk().notices.SetWhiteListUser(false);
    // A banner is mere news and must not stop anybody.
    payload.NotificationInfoList = {notice(Type::TypeBanner)};
    Sdk().notices.SetNotices(payload);
    EXPECT_FALSE(check());
    // Emptied first, so the count below covers the pauses alone. Going away once and reporting the
    // return twice must ask for the notices a single time.
    Sdk().thread.TakeCalls();
    for (const bool isAway : {true, false, false}) AppDelegator::Instance()->OnPause(isAway);
    StepSeconds(0.5);
    EXPECT_EQ(std::ranges::count(Sdk().thread.TakeCalls(), "getNotice"), 1) << "who comes back is told the news";
}

TEST_F(MorvathTest, ThePublishersPagesOpenOverTheGame) {
    ASSERT_TRUE(world.StepUntil([] { return Driver::Press("Menu"); }, 300));
    StepSeconds(1);
    ASSERT_TRUE(Driver::Press("Help"));
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("If you are stuck"));
    // A press on a covered button must fail, which shows that the page takes the input.
    EXPECT_FALSE(Driver::Press("Help")) << "it lies below the page";
    ASSERT_TRUE(Driver::Press("page/closeButton"));
    StepSeconds(0.3);
    EXPECT_FALSE(Driver::Shows("page/closeButton"));
    MorvathUtil::Instance()->ToToS();
    StepSeconds(0.3);
    EXPECT_TRUE(Driver::Shows("This world runs on your own machine. Be kind to those who live in it."))
        << Driver::Describe();
}

TEST_F(MorvathTest, APurchaseTellsTheServerWhatItIsFor) {
    // Twelve digits don't fit in 32 bits, and the server expects them as text.
    AppDelegator::Instance()->ConfigInstance()->SetViewerID(123456789012);
    using Ostravins::Master::PaymentItem;
    const Quon::BinarySheet::Accessor<PaymentItem> sheet(localworld::MakeSheet(
        PaymentItem::Table(), "PaymentItem", R"([{"ID": 12, "ItemID": "c300", "Charged": 300, "Platform": 2}])"));
    PaymentItem item{};
    ASSERT_TRUE(sheet.FindUInt32(12, item));
    Ostravins::WebApi::Container::UserInfo user;
    user.platform = 2;
    // Numbers are sent as strings and the missing coin type as null. The row's 300 charged
    // crystals appear as both amount and paid crystals, with none free.
    EXPECT_EQ(MorvathUtil::GetPurchaseReturnParam(user, "o-7", item, sheet),
              R"({"viewerID":"123456789012","platform":"2","shop_order_id":"o-7","payment_item_id":"12",)"
              R"("item_id":"c300","coin_type":null,"amount":"300","crystal_pay":"300","crystal_free":"0"})");

    // The byte FF is never valid in UTF-8. It must become the replacement character, because a
    // strict JSON writer would throw on it.
    EXPECT_THAT(MorvathUtil::GetPurchaseReturnParam(user, "o-\xFF", item, sheet), testing::HasSubstr("\"o-\uFFFD\""))
        << "no server's text may end the game";

    // The server must know the order before the store reports it paid.
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town&) {
        accounts.Create(4711).orders = {{.orderID = "o-7", .piID = 12}};
    });
    // It is reported even if the store never told of the product.
    const auto reported = std::make_shared<localworld::LocalAttribution>();
    AttributionManager::SetService(reported);
    MorvathUtil::Instance()->DoPurchase("o-7", user, item, sheet);
    EXPECT_TRUE(world.StepUntil([] { return MorvathUtil::Instance()->doPurchaseCallback; }, 300));
    // The product's price was never fetched, so the purchase is reported without revenue.
    EXPECT_THAT(NamesOf(*reported), ElementsAre("purchase", "pay_user"));
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town&) {
        EXPECT_NE(localworld::PaidOrder(*accounts.All()[0]), nullptr) << "by the store's word";
    });
}

TEST_F(MorvathTest, EachOrderHearsOfItselfAlone) {
    using Ostravins::Master::PaymentItem;
    const Quon::BinarySheet::Accessor<PaymentItem> sheet(
        localworld::MakeSheet(PaymentItem::Table(), "PaymentItem", R"([{"ID": 12, "ItemID": "c300"}])"));
    PaymentItem item{};
    ASSERT_TRUE(sheet.FindUInt32(12, item));
    // "given up" is left out, since its purchase fails and nothing is to be delivered for it.
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town&) {
        accounts.Create(4711).orders = {{.orderID = "late", .piID = 12}, {.orderID = "delivered", .piID = 12}};
    });
    MorvathUtil* sdk = MorvathUtil::Instance();
    // The failure is meant for "given up", while the gate holds both answers until both purchases
    // have been ended. Neither may then raise a flag for whatever comes next.
    Sdk().thread.FailOnce("doPurchase", -62273);
    PublisherGate gate(Sdk().thread);
    sdk->DoPurchase("given up", {}, item, sheet);
    sdk->DoPurchaseEnd();
    sdk->DoPurchase("delivered", {}, item, sheet);
    sdk->DoPurchaseEnd(true);  // the server was faster than the store
    gate.Open();
    StepSeconds(0.5);
    EXPECT_FALSE(sdk->doPurchaseError);
    EXPECT_FALSE(sdk->doPurchaseCallback) << "there is nothing left to finish";

    PublisherGate store(Sdk().thread);
    sdk->DoPurchase("late", {}, item, sheet);
    // Ended without word of a delivery. The payment that arrives later must therefore still be
    // told, unlike that of "delivered" above.
    sdk->DoPurchaseEnd();
    store.Open();
    EXPECT_TRUE(world.StepUntil([&] { return sdk->doPurchaseCallback; }, 300)) << "it is paid, and must be delivered";
    EXPECT_FALSE(sdk->doPurchaseError);
    sdk->DoPurchaseEnd(true);
    EXPECT_FALSE(sdk->doPurchaseCallback) << "the next one isn't paid yet";

    sdk->SetProductInfo("former");
    // Closed between the two requests, so the former product's answer may arrive while the
    // latter's is held.
    PublisherGate shelf(Sdk().thread);
    sdk->SetProductInfo("latter");
    StepSeconds(0.5);
    // Read before the gate opens, because afterwards a value is right and would hide the mix-up.
    const bool isMixedUp = sdk->billingProductInfo.has_value();
    shelf.Open();
    EXPECT_TRUE(world.StepUntil([&] { return sdk->billingProductInfo.has_value(); }, 300));
    EXPECT_FALSE(isMixedUp) << "it would show another product's price";
}

TEST(AttributionManager, ReportsMilestones) {
    const auto reported = std::make_shared<localworld::LocalAttribution>();
    AttributionManager::SetService(reported);
    AttributionManager::Init();
    // The new level comes first, then the old one. Passing 5 opens the quest area and passing 10
    // is the second milestone: 4 from 1 reports nothing, 12 from 5 just the second, and 11 from 3
    // both.
    AttributionManager::MeasureLevelup(4, 1);
    AttributionManager::MeasureLevelup(5, 4);
    AttributionManager::MeasureLevelup(12, 5);
    AttributionManager::MeasureLevelup(11, 3);
    // A price counts when it reads as a number: "120" gives 120 and "1,200" gives 1200. A currency
    // sign or "nan" gives no revenue, yet the purchase itself is still reported.
    AttributionManager::MeasurePurchaseEvent("120", "JPY");
    AttributionManager::MeasurePurchaseEvent("¥120", "JPY");
    AttributionManager::MeasurePurchaseEvent("1,200", "JPY");
    AttributionManager::MeasurePurchaseEvent("nan", "JPY");
    // The service is shared by the whole program, so it is taken out again. The local pointer
    // keeps the report readable.
    AttributionManager::SetService(nullptr);
    EXPECT_EQ(reported->sessions, 1);
    EXPECT_EQ(reported->package, engine::Device::Get().packageName);
    EXPECT_THAT(NamesOf(*reported),
                ElementsAre("open_quest_area", "achieve_level10", "open_quest_area", "achieve_level10", "purchase 120",
                            "pay_user", "purchase", "pay_user", "purchase 1200", "pay_user", "purchase", "pay_user"));
}

}  // namespace
