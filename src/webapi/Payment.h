/*
 * Describes the purchase calls for two platforms, with one request and one answer record for each.
 * The field lists are macros that take another macro F, so the struct here and its table in the
 * source file are made from the same list and cannot drift apart. A call fills the request, and
 * the answer lists the player's records beside the payment result.
 */
#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/ResultRecords.h"
#include "webapi/WebApiClient.h"

/// Receipts of the platform's store.
namespace Ostravins::WebApi::Payment {

// F is called with two arguments or with three, so a macro passed in must accept both. A type with
// a comma outside parentheses would be split into two arguments.
#define PAYMENT_ADD_GEMP_FOR_IOS_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(MaybeText, receiptData) F(MaybeText, localCurrency) F(MaybeText, localPrice) \
    F(uint32_t, purchaseKey) F(uint32_t, verify)
struct PaymentAddGempForIosRequest {
    RECORD(PaymentAddGempForIosRequest, PAYMENT_ADD_GEMP_FOR_IOS_REQUEST_FIELDS)
};

// Only paymentResult is marked Required. The single records have a number named responsed and the
// lists one named updated, for example golds with responsedgolds and items with updateditems.
#define PAYMENT_ADD_GEMP_FOR_IOS_RESPONSE_FIELDS(F) \
    F(Container::PaymentResult, paymentResult, Required) F(Container::UserMain, user) F(Container::Gold, golds) \
    F(Container::Gem, gems) F(List<Container::Job>, jobs) F(List<Container::Equipment>, equipments) \
    F(List<Container::Item>, items) F(List<Container::SkillRune>, srunes) F(List<Container::CompoundRecipe>, recipes) \
    F(uint32_t, responseduser) F(uint32_t, responsedgolds) F(uint32_t, responsedgems) F(uint32_t, updatedjobs) \
    F(uint32_t, updatedequipments) F(uint32_t, updateditems) F(uint32_t, updatedsrunes) F(uint32_t, updatedrecipes)
struct PaymentAddGempForIosResponse {
    ANSWER(PaymentAddGempForIosResponse, PAYMENT_ADD_GEMP_FOR_IOS_RESPONSE_FIELDS)
};

#define PAYMENT_ADD_GEMP_FOR_ANDROID_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(MaybeText, signedData) F(MaybeText, signature) F(MaybeText, localCurrency) \
    F(MaybeText, localPrice) F(uint32_t, purchaseKey) F(uint32_t, verify)
struct PaymentAddGempForAndroidRequest {
    RECORD(PaymentAddGempForAndroidRequest, PAYMENT_ADD_GEMP_FOR_ANDROID_REQUEST_FIELDS)
};

// The last list is called recipe here and its number updatedrecipe, where the iOS answer has
// recipes and updatedrecipes. Code that handles both answers therefore cannot use one member name
// for them.
#define PAYMENT_ADD_GEMP_FOR_ANDROID_RESPONSE_FIELDS(F) \
    F(Container::PaymentResult, paymentResult, Required) F(Container::UserMain, user) F(Container::Gold, golds) \
    F(Container::Gem, gems) F(List<Container::Job>, jobs) F(List<Container::Equipment>, equipments) \
    F(List<Container::Item>, items) F(List<Container::SkillRune>, srunes) F(List<Container::CompoundRecipe>, recipe) \
    F(uint32_t, responseduser) F(uint32_t, responsedgolds) F(uint32_t, responsedgems) F(uint32_t, updatedjobs) \
    F(uint32_t, updatedequipments) F(uint32_t, updateditems) F(uint32_t, updatedsrunes) F(uint32_t, updatedrecipe)
struct PaymentAddGempForAndroidResponse {
    ANSWER(PaymentAddGempForAndroidResponse, PAYMENT_ADD_GEMP_FOR_ANDROID_RESPONSE_FIELDS)
};

void AddGempForIos(const engine::MaybeText& receiptData, const engine::MaybeText& localCurrency,
                   const engine::MaybeText& localPrice, uint32_t purchaseKey, ReceivedAction receivedAction,
                   ErrorAction errorAction);
// The four texts share a type, so the compiler accepts them in a wrong order.
void AddGempForAndroid(const engine::MaybeText& signedData, const engine::MaybeText& signature,
                       const engine::MaybeText& localCurrency, const engine::MaybeText& localPrice,
                       uint32_t purchaseKey, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Payment
