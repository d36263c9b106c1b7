#include "app/AppDelegator.h"
#include "engine/Clock.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/shop/HomeShopItem.h"
#include "home/shop/HomeShopTop.h"
#include "home/shop/store/HomeShopCrystal.h"
#include "home/top/HomeBanner.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/town/ScreenModes.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/Routes.h"
#include "masterdata/TableContainer.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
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
    Record("shop_last_one");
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
    ASSERT_TRUE(PressAndWait("list/0"));
    EXPECT_EQ(StateOf("messageDialogRect"),
              "Not enough zell | You don't have enough zell. / Go to the shop? | Back | To the shop");
    ASSERT_TRUE(Press("To the shop"));
    EXPECT_TRUE(Settle<HomeCrystalShopCtrl>());
    EXPECT_TRUE(StateOf("crystalList").starts_with("1,000 zell | 10 crystals")) << "where he gets more";
}

TEST_F(ShopTest, PotionsGoIntoTheBagAsSoonAsTheyAreBought) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        constexpr std::uint32_t potion = 10010001;
        localworld::Remove(player.items, [](const auto& item) { return item.iID == potion; });
        player.portables[0].num = 0;
    }));
    ASSERT_TRUE(ToShop());
    for (const std::uint32_t packed : {5u, 10u, 10u}) {
        ASSERT_TRUE(PressAndWait("Potion x5"));
        ASSERT_TRUE(PressAndWait(buy));
        ASSERT_TRUE(PressAndWait("possessionButton"));
        Change([&](const localworld::Account& player) { EXPECT_EQ(player.portables[0].num, packed); });
        EXPECT_TRUE(KnowsWhatHeOwns());
    }
}

TEST_F(ShopTest, EachTellsWhatItOffers) {
    using Ostravins::ShopType;
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("shop");
    TownWitness witness(*home, local.Game());
    Transcript transcript("shop");
    home->ToShop();
    ASSERT_TRUE(Settle<HomeShopTopCtrl>());
    StepSeconds(0.5);
    transcript.Note("Shop");
    EXPECT_EQ(witness.Tell(),
              "shows header/gradation, leftSideObjs0/title, rightSideObjs0/infoButton, uiRoot/HomeShopTop; hides "
              "header/playerRoot, ltdRoot/ltdEffView, mainUiRoot/floatingRoot, uiRoot/HomeMainUI; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0, header/ltdRoot; sounds 1100970");
    EXPECT_EQ(StateOf("HomeShopTop"), "◀ | ▶ | Buy crystals | Use crystals | Use orbs | Use zell");
    EXPECT_EQ(PicturesOf("HomeShopTop"),
              "Goods for orbs, Goods for zell, Something for each day, page now, page, page, page, page, page, page");
    const auto leave = [this] {
        home->ReturnUILevel();
        return Settle<HomeShopTopCtrl>();
    };
    const auto offers = [&](ShopType type) {
        home->ToShopItem(type);
        const auto opened = Settle<HomeShopItemCtrl>();
        StepSeconds(0.5);
        transcript.Note(StateOf("commonHeader"));
        return opened ? StateOf("list") : opened.message();
    };
    EXPECT_EQ(
        offers(ShopType::Zell),
        "Recipe: high potion x1 | Somebody wrote it on a napkin. | Slime jelly x1 | Iron ore x1 | Recipe | "
        "2,000 zell | Buy | Whetstone x5 | Levels up equipment at the smith's. | Special item | 500 zell | Buy | "
        "Greatsword x1 | "
        "Needs both hands. | You can equip it | 45 | 5 | 2 | 2% | Weapon | 3,000 zell | Buy | Iron sword x1 | "
        "Plain steel for one hand. | You can equip it | 20 | 5 | 2% | Weapon | "
        "1,500 zell | Buy | Iron ore x10 | Ten, for the smith to power up with. | Material | 300 zell | Buy | "
        "Potion x5 | Five, and each brings back some HP. | Item | 200 zell | Buy | Wyvern horn x1 | Calls a boss: "
        "“Quests”, then “Raids”. | Special item | 1,000 zell | Buy");
    ASSERT_TRUE(PressAndWait("list/1"));
    transcript.Note("A whetstone");
    EXPECT_EQ(StateOf("shopDialog"), "Buy | Buy Whetstone x5 / for 500 zell? | Zell | 5,000 | 4,500 | → | Cancel | OK");
    EXPECT_EQ(PicturesOf("shopDialog"), "kx_common_icon_coin");
    Driver::Back();
    StepSeconds(0.6);
    ASSERT_TRUE(leave());
    EXPECT_EQ(
        offers(ShopType::Gem),
        "Drink ticket x3 | The first is on us. | Special item | 10 crystals | Buy | Magic key x1 | Opens a locked "
        "treasure "
        "chest. | Special item | 5 crystals | Buy | Skill points x5 | For the job you have now. | Skill points | 30 "
        "crystals | Buy | Left: 3 | Feather, potions x1 | A return feather and three potions. | Item | 10 crystals | "
        "Buy");
    const auto points = [this] {
        std::uint32_t all = 0;
        Change([&](localworld::Account& player) { all = player.PresentJob()->sPoint; });
        return all;
    };
    const std::uint32_t before = points();
    StepSeconds(0.5);
    witness.Tell();
    ASSERT_TRUE(PressAndWait("Skill points"));
    transcript.Note("Skill points");
    EXPECT_EQ(StateOf("HomeDialog"),
              "Crystal shop | Buy Skill points x5 / for 30 crystals? | Crystals | 100 | 70 | → | Cancel | OK");
    EXPECT_EQ(witness.Tell(), "shows dialogRoot/HomeDialog; grows HomeDialog/shopDialog");
    ASSERT_TRUE(Press("buttons/ok"));
    ASSERT_TRUE(Until([] { return Driver::Shows("possessionButton"); }));
    StepSeconds(0.6);
    StepSeconds(1);  // the crystals are counted down
    transcript.Note("Skill points are bought");
    EXPECT_EQ(witness.Tell(),
              "shows 2/remaining, HomeShopItem/possessionWindow, list/0, typeRoot/itemTypeIcon; hides 2/remaining, "
              "dialogRoot/HomeDialog, list/2; grows possessionWindow/possessionBg; sounds 1100110; asks shop/buymenu");
    EXPECT_EQ(StateOf("possessionWindow") + "; " + PicturesOf("possessionWindow"),
              "Thank you! | You received Skill points x5. | OK; cell thing, kx_common_icon_sp");
    EXPECT_GT(points(), before);
    EXPECT_EQ(StateOf("shopDialog"), "it doesn't show");
    EXPECT_TRUE(KnowsWhatHeOwns());
    Driver::Back();
    StepSeconds(0.6);
    ASSERT_TRUE(leave());
    EXPECT_EQ(
        offers(ShopType::Orb),
        "Rune of vigour x1 | It is warm to the touch. | Skill rune | 15 | Exchange | Left: 1 | Until 12/31 00:00 | "
        "Awaken stone x1 | Awakens equipment at the smith's. | Special item | 10 | Exchange | Left: 3 | Until 12/31 "
        "00:00 | Draw "
        "ticket x1 | Good for one draw. | Special item | 20 | Exchange | Left: 1 | Until 12/31 00:00");
    ASSERT_TRUE(leave());
    home->ToShopCrystal();
    ASSERT_TRUE(Settle<HomeCrystalShopCtrl>());
    StepSeconds(0.5);
    transcript.Note("Crystals");
    EXPECT_EQ(
        StateOf("crystalList"),
        "Crystals | x10 | +10 bonus points | ¥120 | Buy | Crystals | x55 | 5 of them free | +50 bonus points | ¥600 | "
        "Buy | Legal notice | Terms of service");
    EXPECT_EQ(PicturesOf("crystalList"), "payment_1, payment_2");
    ASSERT_TRUE(leave());
    home->ToShopGold();
    ASSERT_TRUE(Settle<HomeCrystalShopCtrl>());
    StepSeconds(0.5);
    transcript.Note("Zell");
    EXPECT_EQ(StateOf("crystalList"),
              "1,000 zell | 10 crystals | Buy | 5,500 zell | 500 of them free | 45 crystals | Buy | 24,000 zell | "
              "4,000 of them free | 160 crystals | Buy");
    const std::uint32_t gold = Gold();
    ASSERT_TRUE(PressAndWait("0/crystalMenu/button"));
    transcript.Note("1000 zell");
    EXPECT_EQ(
        StateOf("shopDialog"),
        "Buy zell | Buy 1,000 zell for 10 crystals? | Crystals | 70 | 60 | → | Zell | 5,000 | 6,000 | → | Cancel | OK");
    witness.Tell();
    ASSERT_TRUE(PressAndWait("OK"));
    StepSeconds(1);
    transcript.Note("1000 zell are bought");
    EXPECT_EQ(witness.Tell(),
              "shows HomeDialog/messageDialog, button/freeCrystalText, crystalList/0; hides HomeDialog/shopDialog, "
              "crystalList/1; grows HomeDialog/messageDialog; asks shop/exgold");
    EXPECT_EQ(StateOf("messageDialogRect"), "Thank you! | You received 1,000 zell. | OK");
    ASSERT_TRUE(PressAndWait("singleButton"));
    ASSERT_TRUE(PressAndWait("2/crystalMenu/button"));
    transcript.Note("Too few crystals for more");
    EXPECT_EQ(StateOf("messageDialogRect"),
              "Not enough crystals | You don't have enough crystals. / Go to the shop? | Back | To the shop");
    ASSERT_TRUE(PressAndWait("doubleRightButton"));
    StepSeconds(0.6);
    EXPECT_EQ(StateOf("commonHeader") + "; " + StateOf("crystalList"),
              "Crystals | Back; Crystals | x10 | +10 bonus points | ¥120 | Buy | Crystals | x55 | 5 of them free | +50 "
              "bonus points | ¥600 | Buy | Legal notice | Terms of service");
    Driver::Back();
    StepSeconds(1);
    EXPECT_EQ(StateOf("commonHeader") + "; " + StateOf("crystalList"),
              "Zell | Back; 1,000 zell | 10 crystals | Buy | 5,500 zell | 500 of them free | 45 crystals | Buy | "
              "24,000 zell | 4,000 of them free | 160 crystals | Buy");
    EXPECT_EQ(Gold(), gold + 1000);
    EXPECT_TRUE(KnowsWhatHeOwns());

    Ostravins::Master::BannerData pack;
    ASSERT_TRUE(home->TableContainer()->Find(10u, pack));
    for (const bool isLed : {true, false}) {  // by a banner of the hall
        home->ToHomeMain(true);
        ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
        isLed ? home->ToShop(pack) : home->ToShop();
        ASSERT_TRUE(Settle<HomeShopTopCtrl>());
        StepSeconds(0.6);
        EXPECT_EQ(Driver::Shows("PackRoot/HomeShopPack"), isLed);
        if (!isLed) continue;
        transcript.Note("A pack");
        ASSERT_TRUE(PressAndWait("bg/detailButton"));
        transcript.Note("What it says of itself");
        Driver::Back();
        StepSeconds(1);
        transcript.Note("The pack again");
        ASSERT_TRUE(Press("buyBtn"));
        ASSERT_TRUE(ReadNotice("Your crystals have arrived.", "OK"));
        StepSeconds(1);
        EXPECT_EQ(PicturesOf("HomeShopTop"),
                  "Goods for orbs, Goods for zell, Something for each day, page now, page, page, page, page, page")
            << "there was but one";
        isToldAll = false;  // the packs that he has bought stand in a list of their own
    }
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(ShopTest, TheListStaysWhereThePlayerBought) {
    ASSERT_TRUE(ToShop());
    KeepLedger("purchases");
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
    isToldAll = false;
    ASSERT_TRUE(ToShop());
    const std::uint32_t gold = Gold();
    ASSERT_TRUE(Press(sword));
    StepSeconds(0.5);
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        localworld::Append(accounts.All()[0]->purchases, {.shID = 1003, .purcnt = 1, .lastpur = localworld::Now()});
    });
    ASSERT_TRUE(Press(buy));
    ASSERT_TRUE(Until([] { return Driver::Shows("list/3/soldOut") || (Driver::Press("singleButton"), false); }, 20));
    EXPECT_EQ(Gold(), gold);
    StepSeconds(1);
    EXPECT_EQ(StateOf("messageDialogRect"), "it doesn't show") << "he has been told";
}

TEST_F(ShopTest, WhoLacksCrystalsIsToldSo) {
    isToldAll = false;
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    Ostravins::Database::ClientDatabase::MyAccount()->SetGem({});
    home->ToShopItem(Ostravins::ShopType::Gem);
    ASSERT_TRUE(Settle<HomeShopItemCtrl>());
    ASSERT_TRUE(Press("list/0"));
    EXPECT_TRUE(Until([] { return Driver::Shows("You don't have enough crystals.\nGo to the shop?"); }));
}

TEST_F(ShopTest, APackIsAdvertisedUntilItIsSoldOut) {
    constexpr std::uint32_t crystals = 11, packBanner = 10, pack = 4001;
    ASSERT_TRUE(ToTown());
    auto* banner = engine::Resources::Load<engine::Template>("UI/Home/HomeBanner")->Make<HomeBanner>();
    Ostravins::Database::ClientDatabase::MyAccount()->SetAnnounce(
        {{.anAid = 1, .baID = packBanner, .sort = 5},
         {.anAid = 2, .baID = 999, .sort = 6},
         {.anAid = 3, .baID = crystals, .sort = 7}});
    const auto advertised = [&] {
        banner->SetBanners(home, Ostravins::BannerAttribute::Shop);
        std::vector<std::uint32_t> ids;
        for (const auto& announce : banner->Banners()) ids.push_back(announce.baID);
        return ids;
    };
    EXPECT_EQ(advertised(), (std::vector{crystals, packBanner})) << "what matters more leads";
    Ostravins::Database::ClientDatabase::MyAccount()->SetShopMenuPurchases({{.shID = pack, .purcnt = 1}});
    EXPECT_EQ(advertised(), std::vector{crystals});
}

TEST_F(ShopTest, NoBannerOffersADrawThatHasEnded) {
    ASSERT_TRUE(ToTown());
    auto* banner = engine::Resources::Load<engine::Template>("UI/Home/HomeBanner")->Make<HomeBanner>();
    constexpr std::uint32_t draw = 9;
    Ostravins::Database::ClientDatabase::MyAccount()->SetAnnounce({{.anAid = 1, .baID = draw}});
    for (const std::size_t offered : {1, 0}) {
        banner->SetBanners(home, Ostravins::BannerAttribute::Home);
        EXPECT_EQ(banner->Banners().size(), offered);
        engine::Clock::Get().SetWall(engine::ToTicks({.year = 2038, .month = 1, .day = 5}));
        AppDelegator::Instance()->UpdateAPITime(static_cast<std::uint32_t>(engine::Clock::Get().UnixSeconds()));
    }
}

TEST_F(ShopTest, TheFirstSaleThatEndsChangesTheOffers) {
    isToldAll = false;
    ASSERT_TRUE(ToShop(Ostravins::ShopType::Orb));
    Record("shop_new_offers");
    EXPECT_TRUE(Driver::Shows("list/2"));
    ASSERT_TRUE(PressAndWait("list/0"));               // while he is asked about one of them
    local.Game().RefuseOnce("shop/checkmenu", 21001);  // it is asked again
    engine::Clock::Get().SetWall(engine::ToTicks({.year = 2027, .month = 1, .day = 1}));  // other sales go on for years
    AppDelegator::Instance()->UpdateAPITime(static_cast<std::uint32_t>(engine::Clock::Get().UnixSeconds()));
    ASSERT_TRUE(ReadNotice("The offers have changed."));
    EXPECT_TRUE(Until([] { return Driver::Shows("list/1") && !Driver::Shows("list/2"); }));
    StepSeconds(0.5);
    EXPECT_EQ(StateOf("shopDialog"), "it doesn't show");
}

}  // namespace
