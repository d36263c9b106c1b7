// What is paid with money.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Payment.h"
#include "webapi/Purchase.h"

namespace localworld {

using namespace Ostravins::WebApi::Purchase;
using namespace Ostravins::WebApi::Payment;

void Routes::AddPurchase() {
    Add<PurchaseStartRequest, PurchaseStartResponse>(
        "purchase/start", [](Visit& visit, const auto& request, auto& answer) {
            visit.town.orders[visit.player->viewerID] = request.piID;
            answer.shop_order_id = RandomText(12);
        });
    Add<PurchaseCheckRequest, PurchaseCheckResponse>("purchase/check", [](Visit& visit, const auto&, auto& answer) {
        answer.result = visit.town.orders.contains(visit.player->viewerID);
    });
    Add<PurchaseCancelRequest, PurchaseCancelResponse>("purchase/cancel", [](Visit& visit, const auto&, auto&) {
        visit.town.orders.erase(visit.player->viewerID);
    });
    Add<PurchaseFixRequest, PurchaseFixResponse>("purchase/fix", [](Visit& visit, const auto&, auto&) {
        const auto order = visit.town.orders.find(visit.player->viewerID);
        if (order == visit.town.orders.end()) throw Refusal(notPossible);
        visit.player->gems.gemP += Number("PaymentItem", {order->second}, "GemP");
        visit.player->gems.gemF += Number("PaymentItem", {order->second}, "GemF");
        visit.town.orders.erase(order);
    });
    // The stores' own receipts: nobody here can tell whether they are real.
    Add<PaymentAddGempForIosRequest, PaymentAddGempForIosResponse>(
        "payment/addgempforios", [](Visit&, const auto&, auto&) { throw Refusal(notPossible); });
    Add<PaymentAddGempForAndroidRequest, PaymentAddGempForAndroidResponse>(
        "payment/addgempforandroid", [](Visit&, const auto&, auto&) { throw Refusal(notPossible); });
}

}  // namespace localworld
