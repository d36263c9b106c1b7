#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "home/town/ListScreenCtrl.h"
#include "ui/HomeUIDialog.h"
#include "ui/LimitedScrollItem.h"
#include "ui/ScalingWindow.h"
#include "webapi/ResultRecords.h"

class ChangeSpriteImage;
class FlipButton;
class HomeMyRoomMixingMaterial;
class LightAnim;
class LimitedScrollList;
class ParameterUI;
class WearableMark;
class itemSetIcon;
namespace Ostravins {
enum class RewardCategory : int;
enum class ShopType : int;
namespace Master {
struct ItemSetData;
}
}

/// What one of the shops sells, as its own sheet has it.
struct ShopOffer {
    using ShopMenu = Ostravins::WebApi::Container::ShopMenu;

    std::uint32_t ID = 0, ItemSetId = 0, SalePrice = 0, StockNumber = 0;
    std::int16_t SortNo = 0;
    std::uint8_t SaleMode = 0;
    std::uint32_t SaleStartDateTime = 0, SaleEndDateTime = 0;  // 0: always
    std::uint32_t purcnt = 0;                                  // how often the player bought it
    bool isSoldOut = false;

    /// What the server offers now, in the order in which it is shown.
    static std::vector<ShopOffer> Read(Ostravins::ShopType type, const engine::List<ShopMenu>& menu);
};

/// A row of an item shop.
class HomeShopListItem : public LimitedScrollItem {
public:
    static constexpr engine::Vec2 BareSize{680, 170};

    void SetUp(SceneHome* home, Ostravins::ShopType type, const ShopOffer& offer, std::uint32_t held,
               const engine::Template& iconPrefab, engine::Action tap);

private:
    /// The label of what can't be bought is grey.
    bool IsBuyPossible(Ostravins::ShopType type, std::uint32_t price, std::uint32_t held);
    /// A sale that ends has a ground of its own, and says when.
    void SetBg(const ShopOffer& offer);
    void SetItemCategoryIcon(const SceneHome* home, const Ostravins::Master::ItemSetData& itemSet,
                             Ostravins::RewardCategory first);
    static std::string GetPriceText(Ostravins::ShopType type, std::uint32_t price);
    /// A recipe tells what it takes.
    void SetRecipeDesc(const SceneHome& home, std::uint32_t recipeId);
    /// Equipment tells what it is worth as it is sold, and whether the player can wear it.
    void SetEquipment(const TableContainer& tables, const Ostravins::Master::ItemSetData& itemSet);

    PART(FlipButton, button, ".");
    PART(engine::Image, limitedBg);
    PART(LightAnim, anim);  // on what is sold for a time only
    PART(engine::SceneObject, iconRoot);
    PART(engine::Text, itemName);
    PART(engine::Text, desc);
    PART(HomeMyRoomMixingMaterial, material1);
    PART(HomeMyRoomMixingMaterial, material2);
    PART(WearableMark, wearable);
    PARTS(ParameterUI, values);  // the most important first
    PART(ChangeSpriteImage, categoryBg);
    PART(engine::Text, category, "categoryBg/");
    PART(engine::Image, payInIcon);
    PART(engine::Text, rate);
    PART(engine::Text, buyText);
    PART(engine::Text, remaining);
    PART(engine::Text, limitDay);
    PART(engine::Image, soldOut);
    engine::Ref<itemSetIcon> icon;
};

/// One of the three item shops: for zell, for orbs, for crystals.
class HomeShopItem : public HomeBaseUI {
public:
    using ShopType = Ostravins::ShopType;
    using Menu = engine::List<ShopOffer::ShopMenu>;
    using TemplatePtr = std::shared_ptr<engine::Template>;
    /// Asks the server what is on offer; the action hears it, none when it can't be told.
    using AskMenu = engine::Callback<void(engine::Callback<void(const Menu*)>)>;

    void SetTemplates(TemplatePtr rowPrefab, TemplatePtr iconPrefab);
    void SetOffer(ShopType shopType, const Menu& shopMenu, AskMenu askForMenu);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    LimitedScrollList* ScrollList() const { return list; }

private:
    std::uint32_t Held() const;
    void SetLineUp();
    void LimitedMenuSetUp(const ShopOffer& offer);
    void ResetList();
    void UpdateLimit();
    void AskForNewMenu();
    void SelectItem(const ShopOffer& offer);
    void BuyPayInItem(const ShopOffer& offer);
    void DispConfirmWindow(const ShopOffer& offer);

    PART(LimitedScrollList, list);
    PART(engine::Text, noneText);
    PART(engine::SceneObject, possessionWindow);
    PART(engine::Image, possessionBg, "possessionWindow/");
    PART(engine::Text, possessionTitle, "possessionBg/");
    PART(engine::SceneObject, possessionIconRoot, "possessionBg/");
    PART(engine::Text, possessionWord, "possessionBg/");
    PART(FlipButton, possessionButton, "possessionBg/");

    engine::Ref<SceneHome> home;
    TemplatePtr listItem, itemPrefab;
    engine::Ref<itemSetIcon> possessionIcon;
    ShopType type{};
    Menu menu;
    AskMenu checkMenu;
    std::vector<ShopOffer> offers;
    std::int64_t nextSaleEnd = 0;  // the earliest of them; 0 for none
    double retryAt = 0;
    bool isLimit = false;  // a sale has ended, and the player is told
    HomeUIDialog::Question question;
    ScalingWindow possession;
    ServerCall buying;
};

class HomeShopItemCtrl : public ListScreenCtrl<HomeShopItem> {
public:
    HomeShopItemCtrl();
    PROPERTY(Ostravins::ShopType, Type, Ostravins::ShopType{})

    void OnLoadStart() override;
    bool IsWaiting() override { return asking.IsWaiting(); }
    void HandOver(HomeShopItem& ui) override;
    void OnEnterAnimateStart() override;
    void OnExitAnimateFinish() override;

private:
    void CheckMenu(engine::Callback<void(const HomeShopItem::Menu*)> completion, ServerCall::Words refused = nullptr);

    HomeShopItem::Menu menu;
    ServerCall asking;
};
