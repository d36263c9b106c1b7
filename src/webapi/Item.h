#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/WebApiClient.h"

/// Items: the bag, selling, using and mixing.
namespace Ostravins::WebApi::Item {

#define ITEM_SET_BAG_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<uint32_t>, iID) F(List<uint32_t>, num)
struct ItemSetBagRequest {
    RECORD(ItemSetBagRequest, ITEM_SET_BAG_REQUEST_FIELDS)
};

#define ITEM_SET_BAG_RESPONSE_FIELDS(F) \
    F(List<Container::Item>, items) F(List<Container::PortableItem>, portables) F(uint32_t, updateditems) \
    F(uint32_t, updatedportables, ElseWhole)
struct ItemSetBagResponse {
    ANSWER(ItemSetBagResponse, ITEM_SET_BAG_RESPONSE_FIELDS)
};

#define ITEM_FULL_BAG_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<uint32_t>, iID)
struct ItemFullBagRequest {
    RECORD(ItemFullBagRequest, ITEM_FULL_BAG_REQUEST_FIELDS)
};

#define ITEM_FULL_BAG_RESPONSE_FIELDS(F) \
    F(List<Container::Item>, items) F(List<Container::PortableItem>, portables) F(uint32_t, updateditems)
struct ItemFullBagResponse {
    ANSWER(ItemFullBagResponse, ITEM_FULL_BAG_RESPONSE_FIELDS)
};

#define ITEM_SELL_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<uint32_t>, iID) F(List<uint32_t>, num)
struct ItemSellRequest {
    RECORD(ItemSellRequest, ITEM_SELL_REQUEST_FIELDS)
};

#define ITEM_SELL_RESPONSE_FIELDS(F) \
    F(Container::Gold, golds) F(List<Container::Item>, items) F(uint32_t, responsedgolds) F(uint32_t, updateditems)
struct ItemSellResponse {
    ANSWER(ItemSellResponse, ITEM_SELL_RESPONSE_FIELDS)
};

#define ITEM_USE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, iID) F(uint32_t, num)
struct ItemUseRequest {
    RECORD(ItemUseRequest, ITEM_USE_REQUEST_FIELDS)
};

#define ITEM_USE_RESPONSE_FIELDS(F) F(List<Container::Item>, items, Required) F(uint32_t, updateditems)
struct ItemUseResponse {
    ANSWER(ItemUseResponse, ITEM_USE_RESPONSE_FIELDS)
};

#define ITEM_MIX_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, miID) F(uint32_t, num)
struct ItemMixRequest {
    RECORD(ItemMixRequest, ITEM_MIX_REQUEST_FIELDS)
};

#define ITEM_MIX_RESPONSE_FIELDS(F) \
    F(Container::Gold, golds) F(List<Container::Item>, items, Required) F(uint32_t, responsedgolds) \
    F(uint32_t, updateditems)
struct ItemMixResponse {
    ANSWER(ItemMixResponse, ITEM_MIX_RESPONSE_FIELDS)
};

void SetBag(const engine::List<uint32_t>& iIDs, const engine::List<uint32_t>& nums, ReceivedAction receivedAction,
            ErrorAction errorAction);
void FullBag(const engine::List<uint32_t>& iIDs, ReceivedAction receivedAction, ErrorAction errorAction);
void Sell(const engine::List<uint32_t>& iIDs, const engine::List<uint32_t>& nums, ReceivedAction receivedAction,
          ErrorAction errorAction);
void Use(uint32_t iID, uint32_t num, ReceivedAction receivedAction, ErrorAction errorAction);
void Mix(uint32_t miID, uint32_t num, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Item
