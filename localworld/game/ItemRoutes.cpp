// Items, and the bag that goes into a battle.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Item.h"

namespace localworld {

using namespace Ostravins::WebApi::Item;

namespace {

/// What is sold is paid by its sheet.
template <class Counts>
void SellItems(Account& player, const List<std::uint32_t>& ids, const Counts& counts) {
    for (std::size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) {
        if (!player.TakeItem(ids[i], counts[i])) throw Refusal(notPossible);
        player.golds.goldF += Price("ItemList", {ids[i]}, "SellPrice") * counts[i];
    }
}

}  // namespace

void Routes::AddItems() {
    Add<ItemSetBagRequest, ItemSetBagResponse>("item/setbag", [](Visit& visit, const auto& request, auto&) {
        Pack(*visit.player, request.iID, [&](std::size_t i) { return i < request.num.size() ? request.num[i] : 0; });
    });
    Add<ItemFullBagRequest, ItemFullBagResponse>("item/fullbag", [](Visit& visit, const auto& request, auto&) {
        Pack(*visit.player, request.iID, [](std::size_t) { return ~0u; });
    });
    Add<ItemSellRequest, ItemSellResponse>("item/sell", [](Visit& visit, const auto& request, auto&) {
        SellItems(*visit.player, request.iID, request.num);
    });
    // Outside of a battle none of them does anything, and it would be gone.
    Add<ItemUseRequest, ItemUseResponse>("item/use", [](Visit&, const auto&, auto&) { throw Refusal(notPossible); });
    Add<ItemMixRequest, ItemMixResponse>("item/mix", [](Visit& visit, const auto& request, auto&) {
        const auto cell = [&](const char* column) { return SheetNumber("MixedItemRecipe", {request.miID}, column); };
        if (cell("ResultItemId") == 0) throw Refusal(notPossible);
        constexpr std::uint32_t most = 9999;  // a product that wraps would cost next to nothing
        if (request.num == 0 || request.num > most) throw Refusal(notPossible);
        Pay(*visit.player, static_cast<std::uint32_t>(cell("MixedCost")) * request.num,
            {cell("Item1Id"), cell("Item2Id")}, {cell("Item1Num") * request.num, cell("Item2Num") * request.num});
        visit.player->Give(
            static_cast<std::uint32_t>(cell("ResultItemType")), static_cast<std::uint32_t>(cell("ResultItemId")),
            static_cast<std::uint32_t>(cell("ResultItemNum")) * request.num);
    });
}

}  // namespace localworld
