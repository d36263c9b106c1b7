#pragma once

#include "home/town/SceneHome.h"
#include "home/town/TownTopUI.h"
#include "masterdata/ShopRows.h"

class FlipButton;
class HomeBanner;

/// The shop: what can be had for money, crystals, orbs and zell.
class HomeShopTop : public TownTopUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void SetBannerPrefab(std::shared_ptr<engine::Template> value) { bannerPrefab = std::move(value); }

private:
    void OnBanner(const Ostravins::Master::BannerData& banner);

    PART(engine::SceneObject, BannerRoot);
    PART(FlipButton, crystalButton);
    PART(FlipButton, useButton);
    PART(FlipButton, orbButton);
    PART(FlipButton, zellButton);
    std::shared_ptr<engine::Template> bannerPrefab;
    engine::Ref<HomeBanner> banner;
};

class HomeShopTopCtrl : public TownTopCtrl<HomeShopTop> {
public:
    HomeShopTopCtrl()
        : TownTopCtrl({.Place = GroupType::Shop,
                       .MainUI = "HomeShopTop",
                       .Title = "Msg_Shop_10001401",
                       .HasReturn = false,
                       .Templates = {"HomeBanner"}}) {}
    void HandOver(HomeShopTop& ui) override { ui.SetBannerPrefab(Template("HomeBanner")); }
    void OnInfo() override;
};
