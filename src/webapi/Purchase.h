#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/ResultRecords.h"
#include "webapi/WebApiClient.h"

/// Opening and closing purchases at the platform's store.
namespace Ostravins::WebApi::Purchase {

#define PURCHASE_START_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint16_t, piID)
struct PurchaseStartRequest {
    RECORD(PurchaseStartRequest, PURCHASE_START_REQUEST_FIELDS)
};

#define PURCHASE_START_RESPONSE_FIELDS(F) F(MaybeText, shop_order_id, Required)
struct PurchaseStartResponse {
    ANSWER(PurchaseStartResponse, PURCHASE_START_RESPONSE_FIELDS)
};

struct PurchaseCheckRequest {
    RECORD(PurchaseCheckRequest, REQUEST_COMMON_FIELDS)
};

#define PURCHASE_CHECK_RESPONSE_FIELDS(F) F(bool, result, Required)
struct PurchaseCheckResponse {
    ANSWER(PurchaseCheckResponse, PURCHASE_CHECK_RESPONSE_FIELDS)
};

struct PurchaseCancelRequest {
    RECORD(PurchaseCancelRequest, REQUEST_COMMON_FIELDS)
};

#define PURCHASE_CANCEL_RESPONSE_FIELDS(F)
struct PurchaseCancelResponse {
    ANSWER(PurchaseCancelResponse, PURCHASE_CANCEL_RESPONSE_FIELDS)
};

#define PURCHASE_FIX_REQUEST_FIELDS(F) F(int64_t, viewerID) F(MaybeText, sk)
struct PurchaseFixRequest {
    RECORD(PurchaseFixRequest, PURCHASE_FIX_REQUEST_FIELDS)
};

#define PURCHASE_FIX_RESPONSE_FIELDS(F) \
    F(Container::Gold, golds) F(Container::Gem, gems) F(List<Container::Item>, items, Changes) \
    F(List<Container::Equipment>, equipments, Changes) F(List<Container::SkillRune>, srunes, Changes) \
    F(List<Container::CompoundRecipe>, recipess, Changes) F(List<Container::ShopMenu>, purchases) \
    F(uint32_t, updatedpurchases) F(uint32_t, responsedgolds) F(uint32_t, responsedgems)
struct PurchaseFixResponse {
    ANSWER(PurchaseFixResponse, PURCHASE_FIX_RESPONSE_FIELDS)
};

void Start(uint16_t paymentItemID, ReceivedAction receivedAction, ErrorAction errorAction);
void check(ReceivedAction receivedAction, ErrorAction errorAction);
void PurchaseFix(ReceivedAction receivedAction, ErrorAction errorAction);
void cancel(ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Purchase
