/*
 * Sends the gacha calls, each with its own path and request type. The answer type is not named at
 * the call, only the request is.
 */
#include "webapi/Gacha.h"

namespace Ostravins::WebApi::Gacha {

// The two checks carry no fields of their own, so their tables name REQUEST_COMMON_FIELDS
// directly, just as their structs do in the header.
RECORD_TABLE(GachaCheckRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(GachaCheckResponse, GACHA_CHECK_RESPONSE_FIELDS, "")
RECORD_TABLE(GachaCheckMenuRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(GachaCheckMenuResponse, GACHA_CHECK_MENU_RESPONSE_FIELDS, "")
RECORD_TABLE(GachaExecuteRequest, GACHA_EXECUTE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(GachaExecuteResponse, GACHA_EXECUTE_RESPONSE_FIELDS, "")

void Check(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("gacha/check", GachaCheckRequest{}, std::move(receivedAction), std::move(errorAction));
}

void CheckMenu(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "gacha/checkmenu", GachaCheckMenuRequest{}, std::move(receivedAction), std::move(errorAction));
}

void Execute(int64_t gmID, uint32_t pType, ReceivedAction receivedAction, ErrorAction errorAction) {
    // gmID is 64 bits wide and pType 32, so swapped arguments could compile and lose the upper
    // half.
    WebApiClient::SendRequest("gacha/execute", GachaExecuteRequest{.gmID = gmID, .pType = pType},
                              std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Gacha
