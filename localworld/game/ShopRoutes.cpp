// The shops, and gold for gems.

#include "gameplay_common/OstravinsSystemUtil.h"
#include "localworld/game/Progress.h"
#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Shop.h"

namespace localworld {

using namespace Ostravins::WebApi::Shop;
using Ostravins::WebApi::WebApiError;

namespace {

enum ShopType : std::uint32_t { ForGold = 1, ForOrbs = 2, ForGems = 3 };

std::string SheetOf(std::uint32_t type) {
    switch (type) {
        case ForGold: return "ShopMenuListPayInGold";
        case ForOrbs: return "ShopMenuListPayInOrb";
        case ForGems: return "ShopMenuListPayInGem";
        default: throw Refusal(WebApiError::Supported::ShopOutTerm);
    }
}

/// On sale now, and to players of this rank.
bool IsOffered(const Visit& visit, const std::string& sheet, std::int64_t id) {
    const auto ranks = SheetNumbers(sheet, {id}, "SaleGrRange");
    const std::uint32_t rank = visit.player->user.gRank;
    return IsOnSale(sheet, id, visit.now) && (ranks.size() < 2 || (rank >= ranks[0] && rank <= ranks[1]));
}

template <class Answer>
void ShowMenu(const Visit& visit, std::uint32_t type, Answer& answer) {
    const std::string sheet = SheetOf(type);
    std::vector<Container::ShopMenu> menu;
    for (const std::int64_t id : SheetKeys(sheet))
        if (IsOffered(visit, sheet, id)) menu.push_back(OfferOf(*visit.player, sheet, id));
    if (type == ForGold) answer.menuSG = menu;
    if constexpr (requires { answer.menuSO; })
        if (type != ForGold) (type == ForOrbs ? answer.menuSO : answer.menuSC) = menu;
}

/// Nobody learns a recipe twice.
bool HoldsNothingNew(const Account& player, std::int64_t itemSet) {
    const auto categories = SheetNumbers("ItemSetData", {itemSet}, "Category"),
               ids = SheetNumbers("ItemSetData", {itemSet}, "ItemId");
    for (std::size_t i = 0; i < std::min(categories.size(), ids.size()); ++i)
        if (categories[i] != static_cast<std::int64_t>(Ostravins::RewardCategory::Recipe) ||
            !Find(player.recipes, [&](const auto& known) { return known.rcID == ids[i]; }))
            return false;
    return !ids.empty();
}

}  // namespace

bool IsOnSale(const std::string& sheet, std::int64_t id, std::uint32_t now) {
    return IsRunning(sheet, id, now, "SaleStartDateTime", "SaleEndDateTime");
}

Container::ShopMenu OfferOf(const Account& player, const std::string& sheet, std::int64_t id) {
    const auto shID = static_cast<std::uint16_t>(id);
    const auto* bought = Find(player.purchases, [&](const auto& one) { return one.shID == shID; });
    const std::uint32_t stock = Number(sheet, {id}, "StockNumber");  // none: there is always more
    Container::ShopMenu offer{.shID = shID};
    if (bought) offer.purcnt = bought->purcnt, offer.purcntt = bought->purcntt, offer.lastpur = bought->lastpur;
    offer.so = (stock != 0 && offer.purcnt >= stock) || HoldsNothingNew(player, Number(sheet, {id}, "ItemSetId"));
    return offer;
}

void CountPurchase(Account& player, std::uint32_t shID, std::uint32_t now) {
    const auto id = static_cast<std::uint16_t>(shID);
    auto& bought = Get(player.purchases, [&](const auto& one) { return one.shID == id; }, {.shID = id});
    ++bought.purcnt, ++bought.purcntt, bought.lastpur = now;
}

List<Container::ShopMenu> PacksOf(const Account& player) {
    std::vector<Container::ShopMenu> packs;
    for (const std::int64_t id : SheetKeys("ShopMenuListPayInCurrency"))
        packs.push_back(OfferOf(player, "ShopMenuListPayInCurrency", id));
    return packs;
}

void Routes::AddShop() {
    Add<ShopExgoldRequest, ShopExgoldResponse>("shop/exgold", [](Visit& visit, const auto& request, auto&) {
        const auto cell = [&](const char* column) { return Price("GoldExchange", {request.exglID}, column); };
        PayGems(*visit.player, cell("SalePrice"));
        visit.player->golds.goldF += cell("GoldBase") + cell("GoldExtra");
    });
    Add<ShopCheckMenuRequest, ShopCheckMenuResponse>(
        "shop/checkmenu", [](Visit& visit, const auto& request, auto& answer) {
            ShowMenu(visit, request.shType, answer);
            answer.shopResult.tEnd = Midnight(visit.now);
        });
    // For gems the gold shop is stocked again.
    Add<ShopResetMenuRequest, ShopResetMenuResponse>("shop/resetmenu", [](Visit& visit, const auto&, auto& answer) {
        PayGems(*visit.player, Price("SystemDefinesMaster", {1}, "GemsToResetShopMenu"));
        for (auto& bought : visit.player->purchases)
            if (HasRow(SheetOf(ForGold), {bought.shID})) bought.purcnt = 0;
        answer.gems = visit.player->gems;
        ShowMenu(visit, ForGold, answer);
        answer.shopResult.tEnd = Midnight(visit.now);
    });
    Add<ShopBuyMenuRequest, ShopBuyMenuResponse>("shop/buymenu", [](Visit& visit, const auto& request, auto& answer) {
        Account& player = *visit.player;
        const std::string sheet = SheetOf(request.shType);
        const std::uint32_t price = Price(sheet, {request.shID}, "SalePrice");
        if (!IsOffered(visit, sheet, request.shID) || OfferOf(player, sheet, request.shID).so)
            throw Refusal(WebApiError::Supported::ShopOutTerm);
        if (request.shType == ForGold) {
            Pay(player, price, {}, {});
        } else if (request.shType == ForGems) {
            PayGems(player, price);
        } else {
            if (player.user.sOrb < price) throw Refusal(notPossible);
            player.user.sOrb -= price;
        }
        player.GiveItemSet(Price(sheet, {request.shID}, "ItemSetId"));
        CountPurchase(player, request.shID, visit.now);
        ShowMenu(visit, request.shType, answer);
    });
}

}  // namespace localworld
