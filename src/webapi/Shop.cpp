/*
 * Wraps four shop endpoints as free functions: each one builds its request record, hands it to
 * WebApiClient::SendRequest with the endpoint path and moves both callbacks along. None of them
 * returns a result, and the common request fields are left at their defaults here.
 */
#include "webapi/Shop.h"

namespace Ostravins::WebApi::Shop {

// Each table is built from the same field list as its struct in the header, so a new field goes
// into the list once and reaches both.
RECORD_TABLE(ShopExgoldRequest, SHOP_EXGOLD_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ShopExgoldResponse, SHOP_EXGOLD_RESPONSE_FIELDS, "")
RECORD_TABLE(ShopCheckMenuRequest, SHOP_CHECK_MENU_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ShopCheckMenuResponse, SHOP_CHECK_MENU_RESPONSE_FIELDS, "")
RECORD_TABLE(ShopResetMenuRequest, SHOP_RESET_MENU_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ShopResetMenuResponse, SHOP_RESET_MENU_RESPONSE_FIELDS, "")
RECORD_TABLE(ShopBuyMenuRequest, SHOP_BUY_MENU_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ShopBuyMenuResponse, SHOP_BUY_MENU_RESPONSE_FIELDS, "")

void Exgold(uint32_t exglID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "shop/exgold", ShopExgoldRequest{.exglID = exglID}, std::move(receivedAction), std::move(errorAction));
}

void CheckMenu(uint32_t shType, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "shop/checkmenu", ShopCheckMenuRequest{.shType = shType}, std::move(receivedAction), std::move(errorAction));
}

void ResetMenu(uint32_t shType, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "shop/resetmenu", ShopResetMenuRequest{.shType = shType}, std::move(receivedAction), std::move(errorAction));
}

// Both numbers have the same type, so swapped arguments would compile; shType comes first, and the
// initialisers must keep that order too.
void BuyMenu(uint32_t shType, uint32_t shID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("shop/buymenu", ShopBuyMenuRequest{.shType = shType, .shID = shID},
                              std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Shop
