#include "app/AppDelegator.h"
#include "engine/Clock.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/shop/HomeShopItem.h"
#include "home/top/HomeBanner.h"
#include "home/town/ScreenModes.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "ui/LimitedScrollList.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

/// The shop for zell; its fourth row is a sword for 1,500, of which there is one.
class ShopTest : public TownTest {
protected:
    static constexpr std::uint32_t price = 1500;
    static constexpr const char *sword = "list/3", *buy = "buttons/ok";

    testing::AssertionResult ToShop(Ostravins::ShopType type = Ostravins::ShopType::Zell) {
        if (auto came = ToTown(); !came) return came;
        if (auto closed = CloseNotices(); !closed) return closed;
        home->ToShopItem(type);
        return Settle<HomeShopItemCtrl>();
    }
    static std::uint32_t Gold() {
        Ostravins::WebApi::Container::Gold gold;
        Ostravins::Database::ClientDatabase::MyAccount()->GetGold(gold);
        return gold.Total();
    }
    int Purchases() { return static_cast<int>(std::ranges::count(local.Game().TakeCalls(), "shop/buymenu")); }
};

TEST_F(ShopTest, TheLastOneIsSoldOnceHoweverOftenItIsPressed) {
    ASSERT_TRUE(ToTown());
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        accounts.All()[0]->golds = {.goldF = price};  // just enough
    });
    ASSERT_TRUE(ToShop());
    const std::uint32_t gold = Gold();
    local.Game().TakeCalls();
    ASSERT_TRUE(Press(sword));
    StepSeconds(0.5);
    local.Game().SetDay(localworld::GameServer::Day::Slow);
    for (int frame = 0; frame < 90; ++frame) {
        if (frame == 30) local.Game().SetDay(localworld::GameServer::Day::Good);
        Driver::Press(buy);
        Step();
    }
    EXPECT_EQ(Purchases(), 1);
    EXPECT_EQ(Gold(), gold - price);
    EXPECT_TRUE(KnowsWhatHeOwns());
    ASSERT_TRUE(Press("possessionButton"));
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("list/3/soldOut"));
    EXPECT_FALSE(Driver::Press(sword));
}

TEST_F(ShopTest, TheListStaysWhereThePlayerBought) {
    ASSERT_TRUE(ToShop());
    auto* list = Driver::Find("HomeShopItem")->GetInChildren<LimitedScrollList>(true);
    list->SetScrollPos(0);
    StepSeconds(0.3);
    const float position = list->AnchoredPosition();
    ASSERT_NE(position, 0);
    ASSERT_TRUE(Press("list/5"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press(buy));
    ASSERT_TRUE(Press("possessionButton"));
    StepSeconds(0.5);
    EXPECT_TRUE(KnowsWhatHeOwns());
    EXPECT_EQ(list->AnchoredPosition(), position);
}

TEST_F(ShopTest, WhatWasSoldMeanwhileIsNotPaid) {
    ASSERT_TRUE(ToShop());
    const std::uint32_t gold = Gold();
    ASSERT_TRUE(Press(sword));
    StepSeconds(0.5);
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        localworld::Append(accounts.All()[0]->purchases, {.shID = 1003, .purcnt = 1, .lastpur = ~0u / 2});
    });
    ASSERT_TRUE(Press(buy));
    ASSERT_TRUE(Until([] { return Driver::Shows("list/3/soldOut") || (Driver::Press("singleButton"), false); }, 20));
    EXPECT_EQ(Gold(), gold);
    EXPECT_TRUE(Settle<HomeShopItemCtrl>());
}

TEST_F(ShopTest, WhoLacksCrystalsIsToldSo) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    Ostravins::Database::ClientDatabase::MyAccount()->SetGem({});
    home->ToShopItem(Ostravins::ShopType::Gem);
    ASSERT_TRUE(Settle<HomeShopItemCtrl>());
    ASSERT_TRUE(Press("list/0"));
    EXPECT_TRUE(Until([] { return Driver::Shows("You don't have enough crystals.\nGo to the shop?"); }));
}

TEST_F(ShopTest, APackIsAdvertisedUntilItIsSoldOut) {
    constexpr std::uint32_t gacha = 9, packBanner = 10, pack = 4001;
    ASSERT_TRUE(ToTown());
    auto* banner = engine::Resources::Load<engine::Template>("UI/Home/HomeBanner")->Make<HomeBanner>();
    const auto advertised = [&] {
        banner->SetBanners(home,
                           {{.anAid = 1, .baID = packBanner, .sort = 5},
                            {.anAid = 2, .baID = 999, .sort = 6},
                            {.anAid = 3, .baID = gacha, .sort = 7}},
                           Ostravins::BannerAttribute::Shop);
        std::vector<std::uint32_t> ids;
        for (const auto& announce : banner->Banners()) ids.push_back(announce.baID);
        return ids;
    };
    EXPECT_EQ(advertised(), (std::vector{gacha, packBanner})) << "what matters more leads";
    Ostravins::Database::ClientDatabase::MyAccount()->SetShopMenuPurchases({{.shID = pack, .purcnt = 1}});
    EXPECT_EQ(advertised(), std::vector{gacha});
}

TEST_F(ShopTest, TheFirstSaleThatEndsChangesTheOffers) {
    ASSERT_TRUE(ToShop(Ostravins::ShopType::Orb));
    EXPECT_TRUE(Driver::Shows("list/2"));
    engine::Clock::Get().SetWall(engine::ToTicks({.year = 2027, .month = 1, .day = 1}));  // other sales go on for years
    AppDelegator::Instance()->UpdateAPITime(static_cast<std::uint32_t>(engine::Clock::Get().UnixSeconds()));
    ASSERT_TRUE(ReadNotice("The offers have changed."));
    EXPECT_TRUE(Until([] { return Driver::Shows("list/1") && !Driver::Shows("list/2"); }));
}

}  // namespace
