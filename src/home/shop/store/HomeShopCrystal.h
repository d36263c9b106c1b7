#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "home/shop/store/StorePurchase.h"
#include "home/town/ListScreenCtrl.h"
#include "ui/LimitedScrollItem.h"

class ChangeSpriteImage;
class FlipButton;
class LightAnim;
class LimitedScrollList;

namespace Ostravins {
enum class ShopCategory : int { Crystal, Gold };
}

/// What can be bought for money, or for crystals. The last row of the former holds the store's terms.
class HomeShopCrystalItem : public LimitedScrollItem {
public:
    static constexpr engine::Vec2 BareSize{680, 130};
    using PaymentItem = Ostravins::Master::PaymentItem;
    using GoldExchange = Ostravins::Master::GoldExchange;

    void SetUpCrystal(const PaymentItem& item, const std::string& icon, std::uint32_t price, engine::Action buy);
    void SetUpGold(SceneHome* home, const GoldExchange& item, const std::string& icon, bool isAffordable,
                   engine::Action buy);
    void SetLastItem();
    /// Also when it comes into view again.
    void ActiveAnimStart();
    void OnEnabled() { ActiveAnimStart(); }

private:
    void Show(const std::string& icon, bool isUsable, engine::Action buy);

    PART(engine::SceneObject, crystalMenu);
    PART(FlipButton, button, "crystalMenu/");
    PART(LightAnim, anim, "button/");
    PART(ChangeSpriteImage, icon, "button/");
    PART(engine::Text, crystalText, "button/");
    PART(engine::Text, crystalNumText, "button/");
    PART(engine::Text, freeCrystalText, "button/");
    PART(engine::Text, pointText, "button/");
    PART(engine::Image, currencyIcon, "button/");
    PART(engine::Text, money, "button/");
    PART(engine::Text, buyText, "button/");
    PART(engine::SceneObject, inscriptionMenu);
    PART(FlipButton, sctlButton, "inscriptionMenu/");
    PART(FlipButton, fslButton, "inscriptionMenu/");
};

/// Crystals for money and zell for crystals, on one screen.
class HomeShopCrystal : public HomeBaseUI {
public:
    using ShopCategory = Ostravins::ShopCategory;
    using PaymentItem = Ostravins::Master::PaymentItem;
    using GoldExchange = Ostravins::Master::GoldExchange;

    void SetCategory(ShopCategory value) { category = value; }
    void SetRowPrefab(std::shared_ptr<engine::Template> value) { rowPrefab = std::move(value); }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void OnBackKey();
    LimitedScrollList* ScrollList() const { return crystalList; }

private:
    /// Again: it stays where it is.
    void ShowList();
    void ShowRow(HomeShopCrystalItem& row, int index);
    void SelectGold(const GoldExchange& row);
    void Exchange(const GoldExchange& row);
    void SwitchTo(ShopCategory next, engine::Action back);

    PART(LimitedScrollList, crystalList);
    std::shared_ptr<engine::Template> rowPrefab;
    ShopCategory category{};
    std::vector<PaymentItem> paymentItemList;
    std::vector<GoldExchange> goldExchangeList;
    engine::Ref<SceneHome> home;
    engine::Action changeTypeAction;  // instead of leaving
    StorePurchase purchase;
    ServerCall exchanging;
};

class HomeCrystalShopCtrl : public ListScreenCtrl<HomeShopCrystal> {
public:
    HomeCrystalShopCtrl();
    PROPERTY(Ostravins::ShopCategory, Category, Ostravins::ShopCategory{})
    void HandOver(HomeShopCrystal& ui) override;
    void OnBackKey() override { MainUI()->OnBackKey(); }
};

/// What crystals can be used for.
class HomeShopCrystalTop : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;

private:
    PARTS(FlipButton, buttons);
};

class HomeShopCrystalTopCtrl : public HomeScreenCtrl<HomeShopCrystalTop> {
public:
    HomeShopCrystalTopCtrl()
        : HomeScreenCtrl(
              {.Place = GroupType::Shop, .MainUI = "HomeShopCrystalTop", .BgState = 1, .Title = "Msg_Shop_10005600"}) {}
};
