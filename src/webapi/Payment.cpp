/*
 * Packs what the platform's store returned into a request record and sends it to the route of that
 * platform. Each function fills its record in one step and hands it, with both actions, to
 * WebApiClient::SendRequest. Nothing is kept here between calls, and the functions themselves
 * return nothing.
 */
#include "webapi/Payment.h"

namespace Ostravins::WebApi::Payment {

RECORD_TABLE(PaymentAddGempForIosRequest, PAYMENT_ADD_GEMP_FOR_IOS_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PaymentAddGempForIosResponse, PAYMENT_ADD_GEMP_FOR_IOS_RESPONSE_FIELDS, "")
RECORD_TABLE(PaymentAddGempForAndroidRequest, PAYMENT_ADD_GEMP_FOR_ANDROID_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PaymentAddGempForAndroidResponse, PAYMENT_ADD_GEMP_FOR_ANDROID_RESPONSE_FIELDS, "")

void AddGempForIos(const engine::MaybeText& receiptData, const engine::MaybeText& localCurrency,
                   const engine::MaybeText& localPrice, uint32_t purchaseKey, ReceivedAction receivedAction,
                   ErrorAction errorAction) {
    // Designators must follow the order of the field list. The common fields and verify are not
    // named, so they keep their defaults.
    const PaymentAddGempForIosRequest request{
        .receiptData = receiptData,
        .localCurrency = localCurrency,
        .localPrice = localPrice,
        .purchaseKey = purchaseKey};
    WebApiClient::SendRequest("payment/addgempforios", request, std::move(receivedAction), std::move(errorAction));
}

void AddGempForAndroid(const engine::MaybeText& signedData, const engine::MaybeText& signature,
                       const engine::MaybeText& localCurrency, const engine::MaybeText& localPrice,
                       uint32_t purchaseKey, ReceivedAction receivedAction, ErrorAction errorAction) {
    // Two texts lead this record where the iOS one has receiptData alone; the other three named
    // fields are the same.
    const PaymentAddGempForAndroidRequest request{
        .signedData = signedData,
        .signature = signature,
        .localCurrency = localCurrency,
        .localPrice = localPrice,
        .purchaseKey = purchaseKey};
    WebApiClient::SendRequest("payment/addgempforandroid", request, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Payment
