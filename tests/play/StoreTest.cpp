#include <algorithm>

#include "home/shop/HomeShopTop.h"
#include "home/shop/store/HomeShopCrystal.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "localworld/game/GameServer.h"
#include "localworld/sdk/LocalSdk.h"
#include "localworld/sdk/LocalServices.h"
#include "platform_sdk/MorvathUtil.h"
#include "tests/support/PublisherGate.h"
#include "masterdata/TableContainer.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;
using localworld::Order;

class StoreTest : public TownTest {
protected:
    static localworld::SdkThread& Store() { return localworld::LocalSdk::Get().thread; }
    testing::AssertionResult ToStore() {
        if (auto result = ToTown(); !result) return result;
        if (auto result = CloseNotices(); !result) return result;
        home->ToShopCrystal();
        return Settle<HomeCrystalShopCtrl>();
    }
    /// When he has closed what greets him.
    testing::AssertionResult IsToldOfIt() {
        const auto isTold = [this] {
            StepSeconds(0.5);
            if (Driver::Shows("A purchase was not finished.")) return true;
            Driver::Back();
            return false;
        };
        return Until(isTold, 60);
    }
    /// And goes on with the purchase that the hall tells of.
    testing::AssertionResult StartAgain() {
        if (auto result = ToTown(); !result) return result;
        if (auto result = IsToldOfIt(); !result) return result;
        if (auto result = Press("Yes"); !result) return result;
        return ReadNotice("A purchase is not finished yet.");
    }
    /// As the server has it.
    localworld::Account Player() {
        localworld::Account player;
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            player = *accounts.Find([](const localworld::Account& account) { return !account.IsResident(); });
        });
        return player;
    }
    std::uint32_t Crystals() { return Player().gems.Total(); }
    /// The game stands still meanwhile.
    bool IsPaid() {
        engine::Neighbour::StepAll();
        return std::ranges::any_of(Player().orders, [](const Order& order) { return order.state == Order::Paid; });
    }
    testing::AssertionResult GiveUp() {
        for (int question = 0; question < 2; ++question) {
            if (auto result = Until([] { return Driver::Shows("Yes") && Driver::Shows("No"); }, 30); !result)
                return result;
            if (auto result = Press("Yes"); !result) return result;
            StepSeconds(1);
        }
        return ReadNotice("The purchase has been stopped.");
    }
    /// While the store doesn't answer.
    testing::AssertionResult GiveUpTen() {
        if (auto result = Press("x10"); !result) return result;
        if (auto result = Until([] { return std::ranges::count(Store().TakeCalls(), "getProductInfo") != 0; }); !result)
            return result;
        PublisherGate gate(Store());
        return GiveUp();
    }
    static std::uint32_t Shown() {
        Ostravins::WebApi::Container::Gem gems;
        Ostravins::Database::ClientDatabase::MyAccount()->GetGem(gems);
        return gems.Total();
    }
};

TEST_F(StoreTest, CrystalsArePaidOnceAndArriveOnce) {
    ASSERT_TRUE(ToStore());
    StepSeconds(0.5);
    TownWitness witness(*home, local.Game());
    const std::uint32_t before = Crystals();
    ASSERT_TRUE(Press("x10"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Your crystals have arrived."); }, 30));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows CommonUI/systemDialog; grows systemDialog/messageDialog; asks home/routine, purchase/start, "
              "purchase/check, purchase/fix");
    ASSERT_TRUE(PressAndWait("OK"));
    EXPECT_EQ(witness.Tell(), "hides CommonUI/systemDialog");
    EXPECT_EQ(Crystals(), before + 10);
    EXPECT_EQ(Shown(), before + 10);
    EXPECT_TRUE(KnowsWhatHeOwns());
    EXPECT_TRUE(Settle<HomeCrystalShopCtrl>()) << "the player can go on";
    const auto calls = Store().TakeCalls();
    EXPECT_EQ(std::ranges::count(calls, "doPurchase"), 1);
}

TEST_F(StoreTest, TheStoreAsksBeforeItPays) {
    ASSERT_TRUE(ToStore());
    KeepLedger("store");
    Transcript transcript("store");
    StepSeconds(0.5);
    transcript.Note("Crystals");
    localworld::LocalSdk::Get().store.SetAsksPlayer(true);
    const std::uint32_t before = Crystals();
    ASSERT_TRUE(Press("x55"));
    ASSERT_TRUE(Until([] { return Driver::Shows("55 crystals"); }));
    StepSeconds(0.5);
    transcript.Note("The store asks");
    EXPECT_TRUE(Driver::Shows("¥600\nThis is play money: nobody pays."));
    ASSERT_TRUE(Press("cancelButton"));
    StepSeconds(1);
    transcript.Note("No");
    ASSERT_TRUE(ReadNotice("The purchase has been stopped."));
    EXPECT_EQ(Crystals(), before);
    ASSERT_TRUE(Press("x55"));
    ASSERT_TRUE(Until([] { return Driver::Shows("buyButton"); }));
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(ReadNotice("The purchase has been stopped."));

    ASSERT_TRUE(Press("x55"));
    ASSERT_TRUE(Press("buyButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Your crystals have arrived."); }, 30));
    StepSeconds(1.5);
    transcript.Note("Yes");
    EXPECT_EQ(Crystals(), before + 55);
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(StoreTest, APackIsBoughtAndItsFirstDayWaitsInTheHall) {
    constexpr std::uint32_t travellers = 10, daily = 16;  // banners
    isToldAll = false;                                    // what was bought in shops, the next shop tells
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        localworld::Remove(player.lpbonuses, [](const auto&) { return true; });
    }));
    ASSERT_TRUE(CloseNotices());
    KeepLedger("packs");
    for (const std::uint32_t banner : {travellers, daily}) {
        Ostravins::Master::BannerData row;
        ASSERT_TRUE(home->TableContainer()->Find(banner, row));
        home->ToShop(row);
        ASSERT_TRUE(Settle<HomeShopTopCtrl>());
        if (banner == travellers) Record("packs");
        StepSeconds(0.6);
        ASSERT_TRUE(Press("buyBtn"));
        ASSERT_TRUE(Until([] { return Driver::Shows("OK"); }, 30));
        StepSeconds(1.5);  // the crystals are counted up
        ASSERT_TRUE(PressAndWait("OK"));
        if (banner == travellers) home->ToHomeMain(true);
        ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    }
    ASSERT_TRUE(Press("packButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("getTitle"); })) << "its first day";
}

TEST_F(StoreTest, TheLastChoiceIsBoughtWhileTheStoreStillTellsItsNews) {
    ASSERT_TRUE(ToStore());
    const std::uint32_t before = Crystals();
    PublisherGate gate(Store());
    const bool areBothPressed = Press("x10") && Press("x55");
    gate.Open();
    ASSERT_TRUE(areBothPressed);
    ASSERT_TRUE(Until([] { return Driver::Shows("Your crystals have arrived."); }, 30));
    EXPECT_EQ(Crystals(), before + 55);
}

TEST_F(StoreTest, WhoTurnsBackToZellHasNotBoughtCrystals) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) { player.gems = {}; }));
    ASSERT_TRUE(CloseNotices());
    home->ToShopGold();
    ASSERT_TRUE(Settle<HomeCrystalShopCtrl>());
    ASSERT_TRUE(PressAndWait("0/crystalMenu/button"));
    ASSERT_TRUE(PressAndWait("To the shop"));
    StepSeconds(1);
    {
        PublisherGate gate(Store());  // its news are late
        ASSERT_TRUE(Press("x10"));
        Driver::Back();
        StepSeconds(1);
    }
    StepSeconds(5);
    EXPECT_EQ(std::ranges::count(local.Game().TakeCalls(), "purchase/start"), 0);
}

TEST_F(StoreTest, ASlowServerIsAskedOneThingAtATime) {
    ASSERT_TRUE(ToStore());
    const std::uint32_t before = Crystals();
    ASSERT_TRUE(Press("x10"));
    local.Game().TakeCalls();
    local.Game().SetDay(localworld::GameServer::Day::Slow);
    ASSERT_TRUE(Until(
        [this] {
            local.Game().LetThrough(1);
            return Driver::Shows("Your crystals have arrived.");
        },
        120));
    local.Game().SetDay(localworld::GameServer::Day::Good);
    EXPECT_EQ(Crystals(), before + 10);
    const auto calls = local.Game().TakeCalls();
    EXPECT_EQ(std::ranges::count(calls, "purchase/fix"), 1);
}

TEST_F(StoreTest, WhoHasLeftTheShopHasHisCrystalsAllTheSame) {
    ASSERT_TRUE(ToStore());
    const std::uint32_t before = Crystals();
    ASSERT_TRUE(Press("x10"));
    local.Game().SetDay(localworld::GameServer::Day::Slow);
    ASSERT_TRUE(Until(
        [this] {
            const auto calls = local.Game().TakeCalls();
            if (std::ranges::count(calls, "purchase/fix") != 0) return true;
            local.Game().LetThrough(1);
            return false;
        },
        120));
    home->ToHomeMain(true);
    StepSeconds(2);
    local.Game().SetDay(localworld::GameServer::Day::Good);
    EXPECT_TRUE(Until([&] { return Shown() == before + 10; }, 30));
}

TEST_F(StoreTest, WhatWasPaidWhenTheGameEndedArrivesAtTheNextStart) {
    ASSERT_TRUE(ToStore());
    const std::uint32_t before = Crystals();
    ASSERT_TRUE(Press("x10"));
    ASSERT_TRUE(Until([] { return std::ranges::count(Store().TakeCalls(), "doPurchase") != 0; }));
    ASSERT_TRUE(IsPaid());

    ASSERT_TRUE(StartAgain());
    ASSERT_TRUE(Until([] { return Driver::Shows("Your crystals have arrived."); }, 30));
    ASSERT_TRUE(Press("OK"));
    EXPECT_EQ(Crystals(), before + 10);
    EXPECT_EQ(Shown(), before + 10);
}

TEST_F(StoreTest, AnUnfinishedPurchaseWaitsUntilThePlayerWasGreeted) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(Until([] { return Driver::Shows("HomeCampeignBonus"); }));
    MorvathUtil::Instance()->doPurchaseCallback = true;
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("A purchase was not finished.")) << "the gift would lie over the shop";
    EXPECT_TRUE(IsToldOfIt());
}

TEST_F(StoreTest, WhatIsPaidButNotHandedOverIsNeverCalledStopped) {
    ASSERT_TRUE(ToStore());
    const std::uint32_t before = Crystals();
    local.Game().RefuseOnce("purchase/fix", 33102);
    ASSERT_TRUE(Press("x10"));
    ASSERT_TRUE(Until([] { return Driver::Shows("singleButton"); }, 30));
    ASSERT_TRUE(ReadNotice("A purchase is not finished yet."));
    ASSERT_TRUE(Until([] { return Driver::Shows("Your crystals have arrived."); }, 30));
    EXPECT_EQ(Crystals(), before + 10);
}

TEST_F(StoreTest, WhoeverIsNotGivenWhatHePaidForPlaysOnAndGetsItAtTheNextStart) {
    ASSERT_TRUE(ToStore());
    const std::uint32_t before = Crystals();
    ASSERT_TRUE(Press("x10"));
    Transcript transcript("unfinished_purchase");
    for (const char* notice : {"A purchase is not finished yet.", "What you paid for could not be handed over yet."}) {
        local.Game().RefuseOnce("purchase/fix", 33102);
        ASSERT_TRUE(Until([notice] { return Driver::Shows(notice); }, 30));
        StepSeconds(0.5);
        transcript.Note(notice);
        ASSERT_TRUE(ReadNotice(notice));
    }
    ASSERT_TRUE(Press("returnButton"));
    ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsCurCtrlType<HomeGuildTopCtrl>(); }));
    StepSeconds(130);  // the server tells of the order each minute
    EXPECT_FALSE(Driver::Shows("A purchase was not finished.")) << "the player can stay";
    EXPECT_EQ(transcript.Changes(), "");

    ASSERT_TRUE(StartAgain());
    ASSERT_TRUE(Until([] { return Driver::Shows("Your crystals have arrived."); }, 30));
    EXPECT_EQ(Crystals(), before + 10);
}

TEST_F(StoreTest, WhatHasArrivedIsNotCalledUnfinishedWhenTheStoreAnswersLate) {
    ASSERT_TRUE(ToStore());
    ASSERT_TRUE(Press("x10"));
    ASSERT_TRUE(Until([] { return std::ranges::count(Store().TakeCalls(), "getProductInfo") != 0; }));
    PublisherGate gate(Store());
    const auto isAsked = Until([] { return std::ranges::count(Store().TakeCalls(), "doPurchase") != 0; });
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        for (Order& order : accounts.All()[0]->orders) order.state = Order::Paid;
    });
    const auto isRead = ReadNotice("Your crystals have arrived.");
    gate.Open();
    ASSERT_TRUE(isAsked);
    ASSERT_TRUE(isRead);
    ASSERT_TRUE(Press("returnButton"));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>(20));
    StepSeconds(3);
    EXPECT_FALSE(Driver::Shows("A purchase was not finished."));
}

TEST_F(StoreTest, WhatWasGivenUpAndPaidAllTheSameArrivesOnce) {
    ASSERT_TRUE(ToStore());
    const std::uint32_t before = Crystals();
    ASSERT_TRUE(GiveUpTen());
    ASSERT_TRUE(IsPaid());
    ASSERT_TRUE(Press("returnButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("A purchase was not finished."); }, 90));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Yes"));
    ASSERT_TRUE(ReadNotice("A purchase is not finished yet."));
    ASSERT_TRUE(Until([] { return Driver::Shows("Your crystals have arrived."); }, 30));
    EXPECT_EQ(Crystals(), before + 10);
}

TEST_F(StoreTest, WhatWasGivenUpAndNeverPaidIsOver) {
    ASSERT_TRUE(ToStore());
    const std::uint32_t before = Crystals();
    Store().FailOnce("doPurchase", -1);
    ASSERT_TRUE(GiveUpTen());
    ASSERT_TRUE(Press("returnButton"));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>(20));
    StepSeconds(3);
    EXPECT_FALSE(Driver::Shows("A purchase was not finished.")) << "the store failed late";
    EXPECT_EQ(Crystals(), before);
}

TEST_F(StoreTest, ARefusedExchangeIsTold) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    Ostravins::Database::ClientDatabase::MyAccount()->SetGem({.gemF = 100});
    home->ToShopGold();
    ASSERT_TRUE(Settle<HomeCrystalShopCtrl>());
    for (const auto& [code, notice] : {std::pair(33102, "This could not be bought."), {99999, "Code: 99999"}}) {
        local.Game().RefuseOnce("shop/exgold", code);
        ASSERT_TRUE(Press("1,000 zell"));
        StepSeconds(0.5);
        ASSERT_TRUE(Press("OK"));
        ASSERT_TRUE(ReadNotice(notice)) << "and nothing else";
        StepSeconds(0.5);
    }
    EXPECT_TRUE(Until([this] { return IsAt("Title"); }));
}

TEST_F(StoreTest, AfterARefusalAndAFailureOfTheStoreThePlayerBuysAllTheSame) {
    ASSERT_TRUE(ToStore());
    const std::uint32_t before = Crystals();
    const auto reported = std::make_shared<localworld::LocalAttribution>();
    AttributionManager::SetService(reported);
    local.Game().RefuseOnce("purchase/start", 33102);
    for (const char* trouble : {"refused", "doPurchase"}) {
        Store().FailOnce(trouble, -1);
        ASSERT_TRUE(Press("x10"));
        ASSERT_TRUE(Until([] { return Driver::Shows("The purchase has been stopped."); }, 30)) << trouble;
        ASSERT_TRUE(Press("OK"));
        EXPECT_EQ(Crystals(), before);
    }
    EXPECT_TRUE(reported->events.empty()) << "he has paid for nothing";
    ASSERT_TRUE(Press("x10"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Your crystals have arrived."); }, 30));
    EXPECT_EQ(Crystals(), before + 10);
    ASSERT_TRUE(ReadNotice("Your crystals have arrived."));
    StepSeconds(1);
    local.Game().RefuseOnce("home/routine", 99999);
    ASSERT_TRUE(Press("x10"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Code: 99999"); }, 30));
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("The purchase has been stopped.")) << "the notice that says why is enough";
}

}  // namespace
