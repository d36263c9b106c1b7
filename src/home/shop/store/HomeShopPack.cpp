#include "home/shop/store/HomeShopPack.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Strings.h"
#include "engine/Tween.h"
#include "framework/CRC32.h"
#include "framework/TimeBase.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/shop/gacha/HomeGachaWebView.h"
#include "home/town/SceneHome.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "platform_sdk/MorvathUtil.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "ui/LimitedScrollList.h"
#include "ui/ResultAnim.h"
#include "ui/SpriteCollection.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeShopPackItem", HomeShopPackItem)
REGISTER_TEMPLATE("UI/Home/HomeShopPack", HomeShopPack)

using Ostravins::DataCategory, Ostravins::OstravinsSystemUtil, Ostravins::RewardCategory;
namespace Master = Ostravins::Master;

namespace {

constexpr std::int64_t ticksOfDay = 24LL * 3600 * 10'000'000;

/// A day, and the hour at which the game's days begin.
std::string UntilText(const char* name, std::int64_t time) {
    using engine::Clock;
    const std::int64_t dayBase = Quon::TimeBase::GetDateTimeFromUnixTime(AppDelegator::Instance()->ServerTimeBase());
    return MessageText(name, engine::FormatDate(Clock::ToLocalTicks(time), "MM/dd"),
                       engine::FormatDate(Clock::ToLocalTicks(dayBase), "H:mm"));
}

}  // namespace

// --- rows

void HomeShopPackItem::SetUp(SceneHome* home, const PackData& data, const engine::Template& iconPrefab) {
    bg->Object()->SetActive(!data.IsLaw);
    bg->SetImageSprite(static_cast<int>(data.Rarity));
    lawBg->SetActive(data.IsLaw);
    MorvathUtil* publisher = MorvathUtil::Instance();
    ebizBtn->SetButtonText(MessageText("Msg_Shop_10004005"));
    ebizBtn->Setup(engine::Bind(publisher, &MorvathUtil::ToEBIZRule));
    tosBtn->SetButtonText(MessageText("Msg_Shop_10004006"));
    tosBtn->Setup(engine::Bind(publisher, &MorvathUtil::ToToS));
    if (data.IsLaw) return;

    const TableContainer& tables = *home->TableContainer();
    const DataCategory category = OstravinsSystemUtil::ConvertToDataFromReward(data.Category);
    title->SetText(MessageText(
        "Msg_Shop_10009700",
        OstravinsSystemUtil::GetDataName(
            tables, category, OstravinsSystemUtil::GetDataNameID(tables, category, data.ID),
            OstravinsSystemUtil::GetNameAttribute(data.Category)),
        data.Quantity + data.Bonus));
    word->SetText(data.Bonus != 0 ? MessageText("Msg_Shop_10004002", data.Bonus)
                                  : OstravinsSystemUtil::GetDataDesc(
                                        tables, category,
                                        data.Category == RewardCategory::SkillRune
                                            ? data.ID
                                            : OstravinsSystemUtil::GetDataDescID(tables, category, data.ID)));
    dayText->Object()->SetActive(data.Day != 0);
    dayText->SetText(MessageText("Msg_Guild_10021600", data.Day));
    if (!itemSet) itemSet = iconPrefab.Make<itemSetIcon>(iconRoot);
    itemSet->SetItemIcon(home, data.ID, data.Category, data.syLv);
    ShowLevels(tables, data);
    SetReceived(false);
}

void HomeShopPackItem::ShowLevels(const TableContainer& tables, const PackData& data) {
    constexpr std::uint32_t levelSize = 20;
    const bool hasLevels = data.Category == RewardCategory::Weapon || data.Category == RewardCategory::Armor;
    bool isMax = false;
    if (Master::EquipList row; hasLevels && data.coLv != 0 && tables.GetEquipment(data.ID, row)) {
        Ostravins::EquipRarityDefineMng rules;
        rules.Init(tables, row.Rarity);
        isMax = data.coLv == rules.GetCompositeMaxLevel(data.syLv);
    }
    enhanceLvLabel->Object()->SetActive(hasLevels && data.coLv != 0 && !isMax);
    enhanceLvLabel->SetText(MessageText(
        "Msg_Public_10001909", GameMessageUtil::GetSizeAdjustMessage(std::to_string(data.coLv), levelSize)));
    maxEnchantImage->Object()->SetActive(isMax);
    upgradeRankBg->SetActive(hasLevels && data.eLv >= 2);
    upgradeRankValue->SetText(std::to_string(data.eLv));
}

void HomeShopPackItem::SetReceived(bool isReceived) {
    maskBg->Object()->SetActive(isReceived);
    getAnim->Object()->SetActive(isReceived);
    if (!isReceived) return;
    getAnim->SetFinishCallback(nullptr);
    getAnim->StartAnim(false);
    getAnim->Skip();
}

void HomeShopPackItem::GetAnimation(engine::Action stamped) {
    SetReceived(true);
    getAnim->SetFinishCallback(std::move(stamped));
    getAnim->StartAnim(false);
}

// --- what it shows

void HomeShopPack::Init(SceneHome* homeScene) {
    home = homeScene;
    Object()->SetActive(false);
    rowPrefab = engine::Resources::Load<engine::Template>("UI/Home/HomeShopPackItem");
    closeBtn->SetButtonText(MessageText("Msg_Public_10001700"));
    closeBtn->Setup(engine::Bind(this, &HomeShopPack::Close));
    detailButton->SetButtonText(MessageText("Msg_Shop_10010000"));
    detailButton->Setup(engine::Bind(this, &HomeShopPack::OpenPage));
    buyBtn->Setup(engine::Bind(this, [this] { purchase.SelectPaymentItem(payment); }));
    purchase.Init(engine::Bind(this, [this] { onBannerSetup(); }), engine::Bind(this, [this] {
                      Close();
                      // The hall greets him with the first day's gift.
                      if (isLoginPack) home->ToHomeMain(true);
                  }));
}

void HomeShopPack::ShowMenu(const Master::ShopMenuListPayInCurrency& menu) {
    const auto& sheet = home->TableContainer()->PayInCurrencyAccessor();
    url = menu.DetailPathValue(sheet);
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    if (const auto& banners = home->GetHomeBannerScriptable())
        banners->GetSpriteAndMaterial(menu.BannerValue(sheet), sprite, material);
    banner->SetSprite(std::move(sprite));
    banner->material = std::move(material);
    isLoginPack = menu.LoginPackageId != 0;
    limitText->Object()->SetActive(isLoginPack);
    packData.clear();
    receivedDays = 0;
}

void HomeShopPack::SetUp(const PaymentItem& payItem) {
    const TableContainer& tables = *home->TableContainer();
    payment = payItem;
    Master::ShopMenuListPayInCurrency menu{};
    Master::LoginPackage package{};
    tables.Find(payItem.PackageId, menu);
    ShowMenu(menu);
    std::uint32_t price = 0;
    const bool hasPrice = engine::ParseNumber(payItem.JPYValue(tables.PaymentItemAccessor()), price) && price != 0;
    buyBtn->Object()->SetActive(true);
    buyBtn->SetEnabled(hasPrice);
    buyBtn->SetButtonText(hasPrice ? MessageText("Msg_Shop_10009600", price) : "");

    if (isLoginPack && tables.Find(menu.LoginPackageId, package)) {
        engine::List<LoginPackageBonus> owned{};
        Ostravins::Database::ClientDatabase::MyAccount()->GetLoginPackBonus(owned);
        const auto own = std::ranges::find(owned, std::uint32_t{package.ID}, &LoginPackageBonus::lpID);
        if (own != owned.end()) return SetUpBonus(*own, true);
        LoginPackCreate(package);
        limitText->SetText(UntilText(
            "Msg_Shop_10009800", AppDelegator::Instance()->ServerTime() + (package.ValidityDays + 1) * ticksOfDay));
    } else if (!isLoginPack) {
        NomalPackCreate(menu);
    }
    packData.push_back({.IsLaw = true});
    ShowList();
}

void HomeShopPack::SetUpBonus(const LoginPackageBonus& bonus, bool isView) {
    const TableContainer& tables = *home->TableContainer();
    const auto menus = tables.All<Master::ShopMenuListPayInCurrency>();
    const auto menu = std::ranges::find(menus, bonus.lpID, &Master::ShopMenuListPayInCurrency::LoginPackageId);
    if (menu != menus.end()) ShowMenu(*menu);
    else ShowMenu({});
    isLoginPack = true;
    buyBtn->Object()->SetActive(false);
    Master::LoginPackage package{};
    if (tables.Find(bonus.lpID, package)) LoginPackCreate(package);
    limitText->Object()->SetActive(true);
    limitText->SetText(UntilText("Msg_Shop_10009900", Quon::TimeBase::GetDateTimeFromUnixTime(bonus.tEnd)));
    receivedDays = isView && bonus.received != 0 ? bonus.day : bonus.day - std::min(bonus.day, 1u);
    ShowList();
}

void HomeShopPack::LoginPackCreate(const Master::LoginPackage& package) {
    const TableContainer& tables = *home->TableContainer();
    const auto sets = package.ItemSetIdsValue(tables.LoginPackAccessor());
    const auto rarities = package.RarityValue(tables.LoginPackAccessor());
    for (std::size_t i = 0; i < sets.size(); ++i) {
        const std::size_t before = packData.size();
        AddItemSet(sets[i]);
        if (packData.size() == before) continue;
        packData.resize(before + 1);  // its first thing stands for the day
        packData.back().Day = static_cast<std::uint32_t>(i + 1);
        packData.back().Rarity = i < rarities.size() ? rarities[i] : 0;
    }
}

void HomeShopPack::NomalPackCreate(const Master::ShopMenuListPayInCurrency& menu) {
    if (payment.GemP != 0)
        packData.push_back({.Category = RewardCategory::FreeCrystal, .Quantity = payment.GemP, .Bonus = payment.GemF});
    AddItemSet(menu.ItemSetId);
}

void HomeShopPack::AddItemSet(std::uint32_t itemSetId) {
    const TableContainer& tables = *home->TableContainer();
    Master::ItemSetData set{};
    if (!tables.Find(itemSetId, set)) return;
    std::ranges::move(OstravinsSystemUtil::GetItemSetPackData(tables, set), std::back_inserter(packData));
}

void HomeShopPack::ShowList() {
    scrollList->Fill<HomeShopPackItem>(
        *rowPrefab, static_cast<int>(packData.size()), engine::Bind(this, &HomeShopPack::ShowRow));
}

void HomeShopPack::ShowRow(HomeShopPackItem& row, int index) {
    const PackData& data = packData.at(static_cast<std::size_t>(index));
    row.SetUp(home, data, *iconPrefab);
    if (!data.IsLaw) row.SetReceived(data.Day != 0 && data.Day <= receivedDays);
}

// --- open and closed

void HomeShopPack::Open(std::uint32_t day, float scrollPos, bool isView, bool onSystemRoot) {
    constexpr float stampDelay = 0.5f;
    isSystemRoot = onSystemRoot;
    SetLockMaskActive(!isView);
    scrollList->SetScrollPos(scrollPos);
    window.OpenOver(Object(), bg, engine::Bind(this, &HomeShopPack::OnBackKey), engine::Bind(this, [this, day, isView] {
                        if (!isView) engine::After(stampDelay, engine::Bind(this, [this, day] { OpenEndAnim(day); }));
                    }));
}

void HomeShopPack::OpenEndAnim(std::uint32_t day) {
    receivedDays = day;
    for (const auto& cell : scrollList->ScrollItems()) {
        auto* row = static_cast<HomeShopPackItem*>(cell.Get());
        const auto index = static_cast<std::size_t>(row->ItemIndex());
        if (index < packData.size() && packData[index].Day == day && row->Object()->IsActiveSelf())
            return row->GetAnimation(std::exchange(popUpOpen, nullptr));
    }
    std::exchange(popUpOpen, nullptr)();  // out of sight
}

void HomeShopPack::Close() {
    purchase.Stop();
    webView->Close();
    popUpOpen = nullptr;
    window.Close(engine::Bind(this, [this] { std::exchange(onCloseCallback, nullptr)(); }));
}

void HomeShopPack::OnBackKey() {
    if (!lockMask->IsActiveSelf()) Close();
}

void HomeShopPack::UpdateLogic() {
    if (!Object()->IsActiveSelf()) return;
    scrollList->UpdateLogic();
    purchase.UpdateLogic();
}

void HomeShopPack::OpenPage() {
    CommonUI& common = *CommonUI::Instance();
    // The shop's header lies over its windows.
    const auto showHeader = [this, header = common.CommonHeader()](bool isShown) {
        if (isSystemRoot) return;
        header->SetInfoButtonActive(isShown);
        header->SetTitleActive(isShown, CommonHeaderTitle_TitleType::ShopTop);
    };
    showHeader(false);
    webView->Open(Tavro::NameId("Msg_System_10000409"), url, isSystemRoot ? common.CmnCamera() : home->UICamera(),
                  isSystemRoot ? common.CmnCanvasRect() : home->CanvasRect(),
                  engine::Bind(this, [showHeader] { showHeader(true); }));
}
