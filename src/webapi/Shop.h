/*
 * Declares the request and answer records of four shop calls, and the functions that send them.
 * Each record is a field list macro that takes another macro F and applies it to every field; the
 * struct expands that list here and the record table expands it again in Shop.cpp, so members and
 * table stay in step. Answers reuse the records of the Container namespace.
 */
#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/ResultRecords.h"
#include "webapi/WebApiClient.h"

/// The shops that are paid in the game's own currencies.
namespace Ostravins::WebApi::Shop {

#define SHOP_EXGOLD_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, exglID)
struct ShopExgoldRequest {
    RECORD(ShopExgoldRequest, SHOP_EXGOLD_REQUEST_FIELDS)
};

// Golds and gems are single records, and each has a number named with the prefix responsed beside
// it; none of the four is marked Required.
#define SHOP_EXGOLD_RESPONSE_FIELDS(F) \
    F(Container::Gold, golds) F(Container::Gem, gems) F(uint32_t, responsedgolds) F(uint32_t, responsedgems)
struct ShopExgoldResponse {
    ANSWER(ShopExgoldResponse, SHOP_EXGOLD_RESPONSE_FIELDS)
};

#define SHOP_CHECK_MENU_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, shType)
struct ShopCheckMenuRequest {
    RECORD(ShopCheckMenuRequest, SHOP_CHECK_MENU_REQUEST_FIELDS)
};

// Only shopResult is marked Required; the three menu lists and the news are not, so do not count
// on them being filled.
#define SHOP_CHECK_MENU_RESPONSE_FIELDS(F) \
    F(Container::ShopMenuResult, shopResult, Required) F(List<Container::ShopMenu>, menuSG) \
    F(List<Container::ShopMenu>, menuSO) F(List<Container::ShopMenu>, menuSC) F(List<Container::News>, news) \
    F(uint32_t, updatednews)
struct ShopCheckMenuResponse {
    ANSWER(ShopCheckMenuResponse, SHOP_CHECK_MENU_RESPONSE_FIELDS)
};

#define SHOP_RESET_MENU_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, shType)
struct ShopResetMenuRequest {
    RECORD(ShopResetMenuRequest, SHOP_RESET_MENU_REQUEST_FIELDS)
};

#define SHOP_RESET_MENU_RESPONSE_FIELDS(F) \
    F(Container::Gem, gems, Required) F(Container::ShopMenuResult, shopResult, Required) \
    F(List<Container::ShopMenu>, menuSG) F(uint32_t, responsedgems)
struct ShopResetMenuResponse {
    ANSWER(ShopResetMenuResponse, SHOP_RESET_MENU_RESPONSE_FIELDS)
};

// Spells out viewerID and sk instead of using REQUEST_COMMON_FIELDS, so a field added to that
// macro does not reach this request. BuyMenu sets just shType and shID.
#define SHOP_BUY_MENU_REQUEST_FIELDS(F) F(int64_t, viewerID) F(MaybeText, sk) F(uint32_t, shType) F(uint32_t, shID)
struct ShopBuyMenuRequest {
    RECORD(ShopBuyMenuRequest, SHOP_BUY_MENU_REQUEST_FIELDS)
};

// The names pair up: single records have a responsed number (golds with responsedgolds) and most
// lists an updated one (items with updateditems). The three menu lists have no such partner.
#define SHOP_BUY_MENU_RESPONSE_FIELDS(F) \
    F(List<Container::ShopPurchase>, purchases) F(List<Container::ShopMenu>, menuSG) \
    F(List<Container::ShopMenu>, menuSO) F(List<Container::ShopMenu>, menuSC) F(Container::UserMain, user) \
    F(Container::Gold, golds) F(Container::Gem, gems) F(List<Container::Job>, jobs) \
    F(List<Container::Equipment>, equipments) F(List<Container::Item>, items) F(List<Container::SkillRune>, srunes) \
    F(List<Container::CompoundRecipe>, recipes) F(uint32_t, responseduser) F(uint32_t, responsedgolds) \
    F(uint32_t, responsedgems) F(uint32_t, updatedpurchases) F(uint32_t, updatedjobs) F(uint32_t, updatedequipments) \
    F(uint32_t, updateditems) F(uint32_t, updatedsrunes) F(uint32_t, updatedrecipes)
struct ShopBuyMenuResponse {
    ANSWER(ShopBuyMenuResponse, SHOP_BUY_MENU_RESPONSE_FIELDS)
};

void Exgold(uint32_t exglID, ReceivedAction receivedAction, ErrorAction errorAction);
void CheckMenu(uint32_t shType, ReceivedAction receivedAction, ErrorAction errorAction);
void ResetMenu(uint32_t shType, ReceivedAction receivedAction, ErrorAction errorAction);
void BuyMenu(uint32_t shType, uint32_t shID, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Shop
