#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "home/shop/store/StorePurchase.h"
#include "ui/LimitedScrollItem.h"
#include "ui/ScalingWindow.h"
#include "webapi/ProgressRecords.h"

class ChangeSpriteImage;
class FlipButton;
class HomeGachaWebView;
class LimitedScrollList;
class ResultAnim;
class SceneHome;
class TableContainer;
class itemSetIcon;
namespace Ostravins {
enum class RewardCategory : int;
}

/// One thing of a pack. That of a daily pack comes on its day.
struct HomeShopPack_PackData {
    Ostravins::RewardCategory Category{};
    std::uint32_t ID = 0, Quantity = 0;
    std::uint32_t Bonus = 0;  // free crystals on top
    std::uint32_t Day = 0, Rarity = 0;
    std::uint32_t coLv = 0, eLv = 0, syLv = 1;
    bool IsLaw = false;  // the row of the store's terms
};

class HomeShopPackItem : public LimitedScrollItem {
public:
    static constexpr engine::Vec2 BareSize{620, 120};
    using PackData = HomeShopPack_PackData;
    void SetUp(SceneHome* home, const PackData& data, const engine::Template& iconPrefab);
    /// The day's stamp: on it already, or pressed on now.
    void SetReceived(bool isReceived);
    void GetAnimation(engine::Action stamped);

private:
    /// How far a piece of equipment has come already.
    void ShowLevels(const TableContainer& tables, const PackData& data);

    PART(ChangeSpriteImage, bg);
    PART(engine::SceneObject, iconRoot, "bg/");
    PART(engine::Text, enhanceLvLabel, "bg/");
    PART(engine::Image, maxEnchantImage, "bg/");
    PART(engine::SceneObject, upgradeRankBg, "bg/");
    PART(engine::Text, upgradeRankValue, "upgradeRankBg/");
    PART(engine::Text, dayText, "bg/");
    PART(engine::Text, title, "bg/");
    PART(engine::Text, word, "bg/");
    PART(engine::Image, maskBg, "bg/");
    PART(ResultAnim, getAnim, "bg/");
    PART(engine::SceneObject, lawBg);
    PART(FlipButton, ebizBtn, "lawBg/");
    PART(FlipButton, tosBtn, "lawBg/");
    engine::Ref<itemSetIcon> itemSet;
};

/// A pack with all that is in it: to be bought in the shop, and, where it gives something each day, to be looked at by
/// who has it.
class HomeShopPack : public Tavro::CustomBehaviour {
public:
    using PackData = HomeShopPack_PackData;
    using PaymentItem = Ostravins::Master::PaymentItem;
    using LoginPackageBonus = Ostravins::WebApi::Container::LoginPackageBonus;

    void SetItemSetPrefab(std::shared_ptr<engine::Template> value) { iconPrefab = std::move(value); }
    void Init(SceneHome* homeScene);
    void UpdateLogic();

    // --- what it shows
    void SetUp(const PaymentItem& payItem);
    void SetUpBonus(const LoginPackageBonus& bonus, bool isView);

    /// Unless it is only looked at, that day's stamp is pressed on.
    void Open(std::uint32_t day, float scrollPos, bool isView, bool isSystemRoot);
    void Close();
    void OnBackKey();
    /// Once, when it has closed.
    void SetOnCloseCallback(engine::Action action) { onCloseCallback = std::move(action); }
    /// After each purchase.
    void SetOnBannerSetup(engine::Action action) { onBannerSetup = std::move(action); }
    /// When the stamp is on.
    void SetPopUpOpen(engine::Action action) { popUpOpen = std::move(action); }
    void SetLockMaskActive(bool isActive) { lockMask->SetActive(isActive); }

private:
    void ShowMenu(const Ostravins::Master::ShopMenuListPayInCurrency& menu);
    void LoginPackCreate(const Ostravins::Master::LoginPackage& package);
    void NomalPackCreate(const Ostravins::Master::ShopMenuListPayInCurrency& menu);
    void AddItemSet(std::uint32_t itemSetId);
    void ShowList();
    void ShowRow(HomeShopPackItem& row, int index);
    /// Presses the day's stamp on.
    void OpenEndAnim(std::uint32_t day);
    void OpenPage();

    PART(engine::SceneObject, bg);
    PART(engine::Image, panel, "bg");
    PART(engine::Image, banner, "bg/");
    PART(engine::Text, limitText, "bg/");
    PART(LimitedScrollList, scrollList, "bg/");
    PART(FlipButton, detailButton, "bg/");
    PART(FlipButton, buyBtn, "bg/");
    PART(FlipButton, closeBtn, "bg/");
    PART(engine::SceneObject, lockMask);
    PART(HomeGachaWebView, webView);

    std::shared_ptr<engine::Template> iconPrefab, rowPrefab;
    engine::Ref<SceneHome> home;
    std::vector<PackData> packData;
    PaymentItem payment{};
    std::string url;
    std::uint32_t receivedDays = 0;  // of a pack that the player has
    bool isLoginPack = false, isSystemRoot = false;
    engine::Action onCloseCallback, onBannerSetup, popUpOpen;
    ScalingWindow window;
    StorePurchase purchase;
};
