#include "webapi/Item.h"

namespace Ostravins::WebApi::Item {

RECORD_TABLE(ItemSetBagRequest, ITEM_SET_BAG_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ItemSetBagResponse, ITEM_SET_BAG_RESPONSE_FIELDS, "")
RECORD_TABLE(ItemFullBagRequest, ITEM_FULL_BAG_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ItemFullBagResponse, ITEM_FULL_BAG_RESPONSE_FIELDS, "")
RECORD_TABLE(ItemSellRequest, ITEM_SELL_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ItemSellResponse, ITEM_SELL_RESPONSE_FIELDS, "")
RECORD_TABLE(ItemUseRequest, ITEM_USE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ItemUseResponse, ITEM_USE_RESPONSE_FIELDS, "")
RECORD_TABLE(ItemMixRequest, ITEM_MIX_REQUEST_FIELDS, nullptr)
RECORD_TABLE(ItemMixResponse, ITEM_MIX_RESPONSE_FIELDS, "")

void SetBag(const engine::List<uint32_t>& iIDs, const engine::List<uint32_t>& nums, ReceivedAction receivedAction,
            ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "item/setbag", ItemSetBagRequest{.iID = iIDs, .num = nums}, std::move(receivedAction), std::move(errorAction));
}

void FullBag(const engine::List<uint32_t>& iIDs, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "item/fullbag", ItemFullBagRequest{.iID = iIDs}, std::move(receivedAction), std::move(errorAction));
}

void Sell(const engine::List<uint32_t>& iIDs, const engine::List<uint32_t>& nums, ReceivedAction receivedAction,
          ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "item/sell", ItemSellRequest{.iID = iIDs, .num = nums}, std::move(receivedAction), std::move(errorAction));
}

void Use(uint32_t iID, uint32_t num, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "item/use", ItemUseRequest{.iID = iID, .num = num}, std::move(receivedAction), std::move(errorAction));
}

void Mix(uint32_t miID, uint32_t num, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "item/mix", ItemMixRequest{.miID = miID, .num = num}, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Item
