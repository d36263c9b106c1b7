// What is paid with money. The store alone says what is paid; until then an order is only a wish.

#include "engine/Crypto.h"
#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Payment.h"
#include "webapi/Purchase.h"

namespace localworld {

using namespace Ostravins::WebApi::Purchase;
using namespace Ostravins::WebApi::Payment;
using Ostravins::WebApi::WebApiError;

namespace {

constexpr const char* packs = "ShopMenuListPayInCurrency";
constexpr int mostStarted = 20;

Order* OrderIn(const Account& player, Order::State state) {
    return Find(player.orders, [&](const Order& order) { return order.state == state; });
}

void Deliver(Visit& visit, const Order& order) {
    Account& player = *visit.player;
    player.gems.gemP += Price("PaymentItem", {order.piID}, "GemP");
    player.gems.gemF += Price("PaymentItem", {order.piID}, "GemF");
    const std::uint32_t pack = Number("PaymentItem", {order.piID}, "PackageId");
    if (pack == 0) return;
    if (const std::uint32_t set = Number(packs, {pack}, "ItemSetId"); set != 0) player.GiveItemSet(set);
    if (const std::uint32_t daily = Number(packs, {pack}, "LoginPackageId"); daily != 0) {
        const auto sets = SheetNumbers("LoginPackage", {daily}, "ItemSetIds");
        const std::uint32_t days = Price("LoginPackage", {daily}, "ValidityDays");
        Remove(player.lpbonuses, [&](const auto& one) { return one.lpID == daily; });
        Append(player.lpbonuses,
               {.lpID = daily,
                .day = 1,
                .isID = sets.empty() ? 0 : static_cast<std::uint32_t>(sets[0]),
                .tEnd = (visit.now / secondsOfDay + days + 1) * secondsOfDay,  // as it was offered
                .nu = 1});
    }
    CountPurchase(player, pack, visit.now);
}

}  // namespace

const Order* PaidOrder(const Account& player) { return OrderIn(player, Order::Paid); }

void Routes::AddPurchase() {
    Add<PurchaseStartRequest, PurchaseStartResponse>(
        "purchase/start", [](Visit& visit, const auto& request, auto& answer) {
            if (!HasRow("PaymentItem", {request.piID})) throw Refusal(notPossible);
            const std::uint32_t pack = Number("PaymentItem", {request.piID}, "PackageId"),
                                daily = pack == 0 ? 0 : Number(packs, {pack}, "LoginPackageId");
            // A second one would take the place of the first, with what that still has to bring.
            const bool isRunning = daily != 0 && Find(visit.player->lpbonuses, [&](const auto& one) {
                                       return one.lpID == daily && one.tEnd > visit.now;
                                   });
            if (pack != 0 && (isRunning || !IsOnSale(packs, pack, visit.now) || OfferOf(*visit.player, packs, pack).so))
                throw Refusal(WebApiError::Supported::ShopOutTerm);
            answer.shop_order_id = RandomText(12);
            auto& orders = visit.player->orders;
            Append(orders, {.orderID = answer.shop_order_id, .piID = request.piID});
            // One that was given up may still be paid, but not after many others.
            if (std::ranges::count(orders, Order::Started, &Order::state) > mostStarted)
                Remove(orders, [oldest = OrderIn(*visit.player, Order::Started)->orderID](const Order& order) {
                    return order.orderID == oldest;
                });
        });
    Add<PurchaseCheckRequest, PurchaseCheckResponse>("purchase/check", [](Visit& visit, const auto&, auto& answer) {
        answer.result = PaidOrder(*visit.player) != nullptr;
    });
    // The store may take the money for what the player gave up: such an order can still be paid and delivered.
    Add<PurchaseCancelRequest, PurchaseCancelResponse>("purchase/cancel", [](Visit&, const auto&, auto&) {});
    Add<PurchaseFixRequest, PurchaseFixResponse>("purchase/fix", [](Visit& visit, const auto&, auto& answer) {
        Account& player = *visit.player;
        // The client may ask again for what it was already given: it sees the same, and nothing is added.
        if (Order* order = OrderIn(player, Order::Paid)) {
            const Order paid = *order;
            Remove(player.orders, [](const Order& old) { return old.state == Order::Delivered; });
            Deliver(visit, paid);
            Find(player.orders, [&](const Order& one) { return one.orderID == paid.orderID; })->state =
                Order::Delivered;
        } else if (!OrderIn(player, Order::Delivered)) {
            throw Refusal(notPossible);
        }
        answer.recipess = player.recipes;
        answer.purchases = PacksOf(player);
    });
    // The stores' own receipts: nobody here can tell whether they are real.
    Add<PaymentAddGempForIosRequest, PaymentAddGempForIosResponse>(
        "payment/addgempforios", [](Visit&, const auto&, auto&) { throw Refusal(notPossible); });
    Add<PaymentAddGempForAndroidRequest, PaymentAddGempForAndroidResponse>(
        "payment/addgempforandroid", [](Visit&, const auto&, auto&) { throw Refusal(notPossible); });
}

}  // namespace localworld
