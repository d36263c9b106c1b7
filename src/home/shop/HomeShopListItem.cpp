#include <algorithm>

#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Strings.h"
#include "framework/TimeBase.h"
#include "gameplay_common/EquipParameter.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ParameterUI.h"
#include "gameplay_common/WearableMark.h"
#include "home/myroom/shared/HomeMyRoomMixingMaterial.h"
#include "home/shop/HomeShopItem.h"
#include "home/shop/ShopSheet.h"
#include "home/shop/store/HomeShopPack.h"
#include "home/town/HomeShare.h"
#include "home/town/ScreenModes.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/ResultAnim.h"

REGISTER_TEMPLATE("UI/Home/HomeShopListItem", HomeShopListItem)

using Ostravins::IconCategory, Ostravins::OstravinsSystemUtil, Ostravins::RewardCategory, Ostravins::ShopType;
namespace Master = Ostravins::Master;

// --- what is on offer

namespace {

template <class Row>
std::vector<ShopOffer> ReadOffers(std::uint32_t sheetId, const engine::List<ShopOffer::ShopMenu>& menu) {
    std::vector<ShopOffer> offers;
    const auto sheet = ShopSheet<Row>(sheetId);
    for (const auto& entry : menu) {
        Row row{};
        if (!sheet || !sheet->FindUInt16(entry.shID, row)) continue;
        ShopOffer& offer = offers.emplace_back();
        offer.ID = row.ID;
        offer.ItemSetId = row.ItemSetId;
        offer.SalePrice = row.SalePrice;
        offer.SortNo = row.SortNo;
        offer.purcnt = entry.purcnt;
        offer.isSoldOut = entry.so == 1;
        // What is sold for zell doesn't tell how many are left.
        if constexpr (!requires { row.SaleGrRange; }) offer.StockNumber = row.StockNumber;
        if constexpr (requires { row.SaleEndDateTime; }) {
            offer.SaleMode = row.SaleMode;
            offer.SaleStartDateTime = row.SaleStartDateTime;
            offer.SaleEndDateTime = row.SaleEndDateTime;
            if (offer.isSoldOut && offer.SaleEndDateTime == 0 && offer.SaleMode == 1) offers.pop_back();
        }
    }
    std::ranges::stable_sort(offers, std::greater{}, &ShopOffer::SortNo);
    return offers;
}

const char* CategoryName(RewardCategory category) {
    switch (category) {
        case RewardCategory::Weapon: return "Msg_Shop_10001200";
        case RewardCategory::Armor: return "Msg_Shop_10001201";
        case RewardCategory::Accessory: return "Msg_Shop_10001202";
        case RewardCategory::Material: return "Msg_Shop_10001203";
        case RewardCategory::ConsumableItem: return "Msg_Shop_10001204";
        case RewardCategory::SkillRune: return "Msg_Shop_10001205";
        case RewardCategory::Recipe: return "Msg_Shop_10001206";
        case RewardCategory::Special: return "Msg_Shop_10008600";
        case RewardCategory::Gold: return "Msg_Shop_10001207";
        case RewardCategory::FreeCrystal: return "Msg_Shop_10001208";
        case RewardCategory::Exp: return "Msg_Shop_10001209";
        case RewardCategory::SkillPoint: return "Msg_Shop_10001210";
        case RewardCategory::None:
        case RewardCategory::Orb: break;
    }
    return "";
}

int CategoryPlate(RewardCategory category) {
    switch (category) {
        case RewardCategory::Material: return 1;
        case RewardCategory::ConsumableItem: return 2;
        case RewardCategory::SkillRune: return 3;
        case RewardCategory::Recipe: return 4;
        case RewardCategory::Special: return 5;
        case RewardCategory::SkillPoint: return 6;
        default: return 0;
    }
}

template <class T>
std::uint32_t First(const std::vector<T>& list) {
    return list.empty() ? 0 : list.front();
}

}  // namespace

std::vector<ShopOffer> ShopOffer::Read(ShopType type, const engine::List<ShopMenu>& menu) {
    switch (type) {
        case ShopType::Zell:
            return ReadOffers<Master::ShopMenuListPayInGold>(Ostravins::TableDefines::ShopMenuListPayInGoldCrc32, menu);
        case ShopType::Orb:
            return ReadOffers<Master::ShopMenuListPayInOrb>(Ostravins::TableDefines::ShopMenuListPayInOrbCrc32, menu);
        case ShopType::Gem:
            return ReadOffers<Master::ShopMenuListPayInGem>(Ostravins::TableDefines::ShopMenuListPayInGemCrc32, menu);
    }
    return {};
}

// --- a row

void HomeShopListItem::SetUp(SceneHome* home, ShopType type, const ShopOffer& offer, std::uint32_t held,
                             const engine::Template& iconPrefab, engine::Action tap) {
    const TableContainer& tables = *HomeShare::Tables();
    Master::ItemSetData set{};
    tables.Find(offer.ItemSetId, set);
    const auto first = static_cast<RewardCategory>(First(OstravinsSystemUtil::GetItemSetCategory(tables, set)));
    const bool isPossible = IsBuyPossible(type, offer.SalePrice, held);

    itemName->SetText(MessageText("Msg_Shop_10001100", OstravinsSystemUtil::GetItemSetName(tables, set),
                                  OstravinsSystemUtil::GetItemSetCount(tables, set)));
    desc->SetText(OstravinsSystemUtil::GetItemSetDesc(tables, set));
    SetRecipeDesc(*home, type == ShopType::Zell && first == RewardCategory::Recipe
                             ? First(OstravinsSystemUtil::GetItemSetID(tables, set))
                             : 0);
    SetEquipment(tables, set);
    if (!icon) icon = iconPrefab.Make<itemSetIcon>(iconRoot);
    SetItemCategoryIcon(home, set, first);

    const std::string price = GetPriceText(type, offer.SalePrice);
    rate->SetText(isPossible ? price : MessageText("Msg_Shop_10001101", price));
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    OstravinsSystemUtil::GetIcon(
        home,
        type == ShopType::Zell  ? IconCategory::Gold
        : type == ShopType::Gem ? IconCategory::Gem
                                : IconCategory::Orb,
        0, sprite, material);
    payInIcon->SetSprite(std::move(sprite));
    payInIcon->material = std::move(material);

    remaining->Object()->SetActive(offer.StockNumber != 0);
    remaining->SetText(MessageText("Msg_Shop_10002004", offer.StockNumber - std::min(offer.StockNumber, offer.purcnt)));
    SetBg(offer);
    soldOut->Object()->SetActive(offer.isSoldOut);
    // Orbs can't be bought: there is no shop to lead to.
    button->SetEnabled(!offer.isSoldOut && (isPossible || type != ShopType::Orb));
    button->Setup(engine::Bind(this, [tap = std::move(tap)] { tap(); }));
}

bool HomeShopListItem::IsBuyPossible(ShopType type, std::uint32_t price, std::uint32_t held) {
    const bool isPossible = held >= price;
    buyText->SetText(MessageText(type == ShopType::Orb ? "Msg_Shop_10002001" : "Msg_Shop_10003001"));
    buyText->SetColor(isPossible ? engine::White : engine::Grey);
    return isPossible;
}

void HomeShopListItem::SetBg(const ShopOffer& offer) {
    const bool isLimited = offer.SaleEndDateTime != 0;
    limitedBg->Object()->SetActive(isLimited);
    limitDay->Object()->SetActive(isLimited);
    const std::int64_t end = OstravinsSystemUtil::GetUtcTime(offer.SaleEndDateTime);
    limitDay->SetText(
        MessageText("Msg_Shop_10009900", engine::FormatDate(end, "MM/dd"), engine::FormatDate(end, "HH:mm")));
    anim->Object()->SetActive(isLimited && !offer.isSoldOut);
    if (anim->Object()->IsActiveSelf()) anim->StartAnywhere();
}

void HomeShopListItem::SetItemCategoryIcon(const SceneHome* home, const Master::ItemSetData& itemSet,
                                           RewardCategory first) {
    categoryBg->SetImageSprite(CategoryPlate(first));
    category->SetText(MessageText(CategoryName(first)));
    icon->SetIcon(home, itemSet);
}

std::string HomeShopListItem::GetPriceText(ShopType type, std::uint32_t price) {
    switch (type) {
        case ShopType::Zell: return MessageText("Msg_Shop_10001405", price);
        case ShopType::Gem: return MessageText("Msg_Shop_10008300", price);
        case ShopType::Orb: break;
    }
    return GameMessageUtil::GetDigitSeparator(price);
}

void HomeShopListItem::SetRecipeDesc(const SceneHome& home, std::uint32_t recipeId) {
    Master::MixedItemRecipe recipe{};
    const bool isRecipe = recipeId != 0 && HomeShare::Tables()->Find(recipeId & 0xFFFF, recipe);
    material1->Object()->SetActive(isRecipe);
    material2->Object()->SetActive(isRecipe);
    if (!isRecipe) return;
    const auto show = [&](HomeMyRoomMixingMaterial& row, std::uint8_t type, std::uint32_t id, std::uint32_t count) {
        const auto item = HomeMyRoomMixingRecipeItem::Make(home, type, id, count, 0);
        row.SetMaterialItem(item.sprite, item.material, item.name, item.count);
    };
    show(*material1, recipe.Item1Type, recipe.Item1Id, recipe.Item1Num);
    show(*material2, recipe.Item2Type, recipe.Item2Id, recipe.Item2Num);
}

void HomeShopListItem::SetEquipment(const TableContainer& tables, const Master::ItemSetData& itemSet) {
    Master::EquipList row{};
    Ostravins::BaseParameter all;  // of hat and clothes together
    for (const HomeShopPack_PackData& thing : OstravinsSystemUtil::GetItemSetPackData(tables, itemSet)) {
        Ostravins::EquipParameter own;
        if (!OstravinsSharedUtil::GetEquipParameter(tables, thing.ID, thing.eLv, thing.syLv, thing.coLv, own)) continue;
        tables.GetEquipment(thing.ID, row);
        all.Add(own.BaseParameter);
    }
    wearable->Show(tables, row);
    OstravinsSystemUtil::SetEquipParam(static_cast<Ostravins::EquipGroup>(row.EquipGroup),
                                       static_cast<Ostravins::EquipmentType>(row.EquipType), all, all, values, false);
}
