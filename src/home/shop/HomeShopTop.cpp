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
    using Transition = HomeBanner::Transition;
    switch (static_cast<Transition>(row.BannerTransitionType)) {
        case Transition::Announcement: return home->ToHomeMainFromBanner(row, true);
        case Transition::Shop: return OpenPack(row);
        case Transition::Crystals: return home->ToShopCrystal();
        case Transition::Gold: return home->ToShopGold();
        case Transition::ItemsForGems: return home->ToShopItem(ShopType::Gem);
        case Transition::ItemsForGold: return home->ToShopItem(ShopType::Zell);
        case Transition::ItemsForOrbs: return home->ToShopItem(ShopType::Orb);
        default: return;
    }
}

void HomeShopTop::OpenPack(const Ostravins::Master::BannerData& row) {
    PackRoot->SetActive(true);
    pack->SetOnCloseCallback(engine::Bind(this, [this] { PackRoot->SetActive(false); }));
    pack->SetUp(HomeBanner::GetPaymentItem(*home->TableContainer(), row));
    pack->Open(0, 1, true, false);
}
