#include "home/shop/HomeShopTop.h"

#include "engine/Assets.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/top/HomeBanner.h"
#include "home/town/ScreenModes.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeShopTop", HomeShopTop)

using Ostravins::ShopType;

void HomeShopTopCtrl::OnInfo() {
    Ostravins::OstravinsSystemUtil::TipsInfo(Ostravins::TipsGuideCategory::Shop);
}

void HomeShopTop::Init(SceneHome* homeScene) {
    TownTopUI::Init(homeScene);
    SetHeaderInfoActive(true);
    if (!banner) banner = bannerPrefab->Make<HomeBanner>(BannerRoot);
    engine::List<HomeBanner::Announce> announces{};
    Ostravins::Database::ClientDatabase::MyAccount()->GetAnnounce(announces);
    banner->SetBanners(home, announces, Ostravins::BannerAttribute::Shop);
    banner->SetOnShopCallback(engine::Bind(this, &HomeShopTop::OnBanner));
    banner->Init(home, home->GetHomeBannerScriptable());
    const auto text = [](const char* name) { return GameMessageUtil::GetMessage(Tavro::NameId(name)); };
    crystalButton->Setup(engine::Bind(home, &SceneHome::ToShopCrystal));
    useButton->SetButtonText(text("Msg_Shop_10001003"));
    useButton->Setup(engine::Bind(home, &SceneHome::ToShopCrystalTop));
    orbButton->SetButtonText(text("Msg_Shop_10001002"));
    orbButton->Setup(engine::Bind(this, [this] { home->ToShopItem(ShopType::Orb); }));
    zellButton->SetButtonText(text("Msg_Shop_10001001"));
    zellButton->Setup(engine::Bind(this, [this] { home->ToShopItem(ShopType::Zell); }));
}

void HomeShopTop::UpdateLogic() {
    TownTopUI::UpdateLogic();
    banner->UpdateLogic();
}

void HomeShopTop::OnBanner(const Ostravins::Master::BannerData& row) { banner->OnHome(row); }
