// The shops, and gold for gems.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Shop.h"

namespace localworld {

using namespace Ostravins::WebApi::Shop;
using Ostravins::WebApi::WebApiError;

namespace {

constexpr std::uint32_t day = 24 * 3600;

}  // namespace

void Routes::AddShop() {
    Add<ShopExgoldRequest, ShopExgoldResponse>("shop/exgold", [](Visit& visit, const auto& request, auto&) {
        const std::uint32_t gold = Number("GoldExchange", {request.exglID}, "GoldBase") +
                                   Number("GoldExchange", {request.exglID}, "GoldExtra");
        if (gold == 0 || !visit.player->PayGems(Number("GoldExchange", {request.exglID}, "SalePrice")))
            throw Refusal(notPossible);
        visit.player->golds.goldF += gold;
    });
    static const std::string sheets[] = {"", "ShopMenuListPayInGold", "ShopMenuListPayInOrb", "ShopMenuListPayInGem"};
    const auto showMenu = [](std::uint32_t type, auto& answer) {
        List<Container::ShopMenu> menu = List<Container::ShopMenu>::Empty();
        if (type >= std::size(sheets)) throw Refusal(WebApiError::Supported::ShopOutTerm);
        for (const std::int64_t id : SheetKeys(sheets[type])) Append(menu, {.shID = static_cast<std::uint16_t>(id)});
        (type == 1 ? answer.menuSG : type == 2 ? answer.menuSO : answer.menuSC) = menu;
    };
    Add<ShopCheckMenuRequest, ShopCheckMenuResponse>(
        "shop/checkmenu", [showMenu](Visit& visit, const auto& request, auto& answer) {
            showMenu(request.shType, answer);
            answer.shopResult.tEnd = (visit.now / day + 1) * day;
        });
    Add<ShopResetMenuRequest, ShopResetMenuResponse>("shop/resetmenu", [](Visit& visit, const auto&, auto& answer) {
        answer.shopResult.tEnd = (visit.now / day + 1) * day;
    });
    Add<ShopBuyMenuRequest, ShopBuyMenuResponse>(
        "shop/buymenu", [showMenu](Visit& visit, const auto& request, auto& answer) {
            showMenu(request.shType, answer);
            const std::uint32_t price = Number(sheets[request.shType], {request.shID}, "SalePrice"),
                                set = Number(sheets[request.shType], {request.shID}, "ItemSetId");
            Account& player = *visit.player;
            const bool isOrbs = request.shType == 2, hasOrbs = player.user.sOrb >= price;
            if (set == 0 || !(isOrbs ? hasOrbs : request.shType == 1 ? player.PayGold(price) : player.PayGems(price)))
                throw Refusal(notPossible);
            if (isOrbs) player.user.sOrb -= price;
            player.GiveItemSet(set);
        });
}

}  // namespace localworld
