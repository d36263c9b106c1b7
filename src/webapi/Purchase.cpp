#include "webapi/Purchase.h"

namespace Ostravins::WebApi::Purchase {

RECORD_TABLE(PurchaseStartRequest, PURCHASE_START_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PurchaseStartResponse, PURCHASE_START_RESPONSE_FIELDS, "")
RECORD_TABLE(PurchaseCheckRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(PurchaseCheckResponse, PURCHASE_CHECK_RESPONSE_FIELDS, "")
RECORD_TABLE(PurchaseCancelRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(PurchaseCancelResponse, PURCHASE_CANCEL_RESPONSE_FIELDS, "")
RECORD_TABLE(PurchaseFixRequest, PURCHASE_FIX_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PurchaseFixResponse, PURCHASE_FIX_RESPONSE_FIELDS, "")

void Start(uint16_t paymentItemID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("purchase/start", PurchaseStartRequest{.piID = paymentItemID}, std::move(receivedAction),
                              std::move(errorAction));
}

void check(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "purchase/check", PurchaseCheckRequest{}, std::move(receivedAction), std::move(errorAction));
}

void PurchaseFix(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("purchase/fix", PurchaseFixRequest{}, std::move(receivedAction), std::move(errorAction));
}

void cancel(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "purchase/cancel", PurchaseCancelRequest{}, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Purchase
