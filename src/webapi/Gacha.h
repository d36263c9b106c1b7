/*
 * Declares two ways to ask for the gacha menu and one way to draw. Each call has its own request
 * and answer type, and a draw's answer carries the result together with the player data that goes
 * with it.
 */
#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/ResultRecords.h"
#include "webapi/WebApiClient.h"

/// The gacha: what can be drawn, and a draw.
namespace Ostravins::WebApi::Gacha {

struct GachaCheckRequest {
    RECORD(GachaCheckRequest, REQUEST_COMMON_FIELDS)
};

// The answer has the same single Required field as GachaCheckMenuResponse, but the two remain
// distinct types, so code written for one does not accept the other.
#define GACHA_CHECK_RESPONSE_FIELDS(F) F(Container::GachaMenu, menu, Required)
struct GachaCheckResponse {
    ANSWER(GachaCheckResponse, GACHA_CHECK_RESPONSE_FIELDS)
};

struct GachaCheckMenuRequest {
    RECORD(GachaCheckMenuRequest, REQUEST_COMMON_FIELDS)
};

#define GACHA_CHECK_MENU_RESPONSE_FIELDS(F) F(Container::GachaMenu, menu, Required)
struct GachaCheckMenuResponse {
    ANSWER(GachaCheckMenuResponse, GACHA_CHECK_MENU_RESPONSE_FIELDS)
};

#define GACHA_EXECUTE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(int64_t, gmID) F(uint32_t, pType)
struct GachaExecuteRequest {
    RECORD(GachaExecuteRequest, GACHA_EXECUTE_REQUEST_FIELDS)
};

// Nothing is marked Required, not even gachaResult, in contrast to the menu in both checks.
#define GACHA_EXECUTE_RESPONSE_FIELDS(F) \
    F(Container::GachaResult, gachaResult) F(Container::UserMain, user) F(Container::Gold, golds) \
    F(Container::Gem, gems) F(List<Container::Equipment>, equipments) F(List<Container::Item>, items) \
    F(List<Container::Story>, stories) F(uint32_t, responseduser) F(uint32_t, responsedgolds) \
    F(uint32_t, responsedgems) F(uint32_t, updatedequipments) F(uint32_t, updateditems) F(uint32_t, updatedstories)
struct GachaExecuteResponse {
    ANSWER(GachaExecuteResponse, GACHA_EXECUTE_RESPONSE_FIELDS)
};

void Check(ReceivedAction receivedAction, ErrorAction errorAction);
void CheckMenu(ReceivedAction receivedAction, ErrorAction errorAction);
void Execute(int64_t gmID, uint32_t pType, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Gacha
