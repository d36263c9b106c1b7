#pragma once

#include <optional>

#include "home/town/TownTopUI.h"
#include "masterdata/ShopRows.h"

class FlipButton;
class HomeBanner;
class HomeShopPack;

/// The shop: what can be had for money, crystals, orbs and zell.
class HomeShopTop : public TownTopUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    using TemplatePtr = std::shared_ptr<engine::Template>;
    void SetTemplates(TemplatePtr bannerTemplate, TemplatePtr packTemplate, TemplatePtr iconTemplate);
    /// The banner that led here is tapped at once.
    void SetBData(const Ostravins::Master::BannerData& banner) { BData = banner; }

private:
    void BannerSetup();
    void OnBanner(const Ostravins::Master::BannerData& banner);
    void OpenPack(const Ostravins::Master::BannerData& banner);

    PART(engine::SceneObject, BannerRoot);
    PART(FlipButton, crystalButton);
    PART(FlipButton, useButton);
    PART(FlipButton, orbButton);
    PART(FlipButton, zellButton);
    PART(engine::SceneObject, PackRoot);
    TemplatePtr bannerPrefab, packPrefab, ItemPrefab;
    engine::Ref<HomeBanner> banner;
    engine::Ref<HomeShopPack> pack;
    std::optional<Ostravins::Master::BannerData> BData;
};

class HomeShopTopCtrl : public TownTopCtrl<HomeShopTop> {
public:
    HomeShopTopCtrl()
        : TownTopCtrl({.Place = GroupType::Shop,
                       .MainUI = "HomeShopTop",
                       .Title = "Msg_Shop_10001401",
                       .HasReturn = false,
                       .Templates = {"HomeBanner", "HomeShopPack", "UI/Item/ItemSetIcon"}}) {}
    void SetBData(const Ostravins::Master::BannerData& banner) { BData = banner; }
    void HandOver(HomeShopTop& ui) override;
    void OnInfo() override;

private:
    std::optional<Ostravins::Master::BannerData> BData;
};
