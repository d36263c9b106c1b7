#include "home/shop/HomeShopTop.h"

#include "engine/Assets.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/shop/store/HomeShopPack.h"
#include "home/top/HomeBanner.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeShopTop", HomeShopTop)

using Ostravins::ShopType;

void HomeShopTopCtrl::OnInfo() { Ostravins::OstravinsSystemUtil::TipsInfo(Ostravins::TipsGuideCategory::Shop); }

void HomeShopTopCtrl::HandOver(HomeShopTop& ui) {
    ui.SetTemplates(Template("HomeBanner"), Template("HomeShopPack"), Template("UI/Item/ItemSetIcon"));
    if (BData) ui.SetBData(*std::exchange(BData, std::nullopt));
}

void HomeShopTop::SetTemplates(TemplatePtr bannerTemplate, TemplatePtr packTemplate, TemplatePtr iconTemplate) {
    bannerPrefab = std::move(bannerTemplate);
    packPrefab = std::move(packTemplate);
    ItemPrefab = std::move(iconTemplate);
}

void HomeShopTop::Init(SceneHome* homeScene) {
    TownTopUI::Init(homeScene);
    SetHeaderTitleActive(true, CommonHeaderTitle_TitleType::ShopTop);
    SetHeaderInfoActive(true);
    if (!banner) banner = bannerPrefab->Make<HomeBanner>(BannerRoot);
    if (!pack) pack = packPrefab->Make<HomeShopPack>(PackRoot);
    BannerSetup();
    pack->SetItemSetPrefab(ItemPrefab);
    pack->Init(home);
    pack->SetOnBannerSetup(engine::Bind(this, &HomeShopTop::BannerSetup));
    banner->SetOnShopCallback(engine::Bind(this, &HomeShopTop::OnBanner));
    crystalButton->Setup(engine::Bind(home, &SceneHome::ToShopCrystal));
    useButton->SetButtonText(MessageText("Msg_Shop_10001003"));
    useButton->Setup(engine::Bind(home, &SceneHome::ToShopCrystalTop));
    orbButton->SetButtonText(MessageText("Msg_Shop_10001002"));
    orbButton->Setup(engine::Bind(this, [this] { home->ToShopItem(ShopType::Orb); }));
    zellButton->SetButtonText(MessageText("Msg_Shop_10001001"));
    zellButton->Setup(engine::Bind(this, [this] { home->ToShopItem(ShopType::Zell); }));
    if (BData) OnBanner(*std::exchange(BData, std::nullopt));
}

void HomeShopTop::UpdateLogic() {
    TownTopUI::UpdateLogic();
    banner->UpdateLogic();
    pack->UpdateLogic();
}

void HomeShopTop::BannerSetup() {
    banner->SetBanners(home, Ostravins::BannerAttribute::Shop);
    banner->Init(home, home->GetHomeBannerScriptable());
}

void HomeShopTop::OnBanner(const Ostravins::Master::BannerData& row) {
    enum Transition { Hall = 101, Pack = 110, Crystals, Gold, Gems, Zell, Orbs };
    switch (row.BannerTransitionType) {
        case Hall: return home->ToHomeMainFromBanner(row, true);
        case Pack: return OpenPack(row);
        case Crystals: return home->ToShopCrystal();
        case Gold: return home->ToShopGold();
        case Gems: return home->ToShopItem(ShopType::Gem);
        case Zell: return home->ToShopItem(ShopType::Zell);
        case Orbs: return home->ToShopItem(ShopType::Orb);
        default: return;
    }
}

void HomeShopTop::OpenPack(const Ostravins::Master::BannerData& row) {
    Ostravins::WebApi::Container::UserInfo user;
    Ostravins::Database::ClientDatabase::MyAccount()->GetUserInfo(user);
    const bool hasStore = user.platform == 1 || user.platform == 2;
    // The banner names the pack's entry in each of the stores.
    Ostravins::Master::PaymentItem payment{}, found{};
    for (const std::uint32_t id : {row.TransitionID1, row.TransitionID2})
        if (home->TableContainer()->Find(id & 0xFFFF, found) && (!hasStore || found.Platform == user.platform)) {
            payment = found;
            if (hasStore) break;
        }
    PackRoot->SetActive(true);
    pack->SetOnCloseCallback(engine::Bind(this, [this] { PackRoot->SetActive(false); }));
    pack->SetUp(payment);
    pack->Open(0, 1, true, false);
}
