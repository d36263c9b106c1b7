/*
 * Sends the sell and lock requests for skill runes, passing each request record and both moved
 * callbacks to WebApiClient::SendRequest.
 */
#include "webapi/Srune.h"

namespace Ostravins::WebApi::Srune {

RECORD_TABLE(SruneSellRequest, SRUNE_SELL_REQUEST_FIELDS, nullptr)
RECORD_TABLE(SruneSellResponse, SRUNE_SELL_RESPONSE_FIELDS, "")
RECORD_TABLE(SruneLockRequest, SRUNE_LOCK_REQUEST_FIELDS, nullptr)
RECORD_TABLE(SruneLockResponse, SRUNE_LOCK_RESPONSE_FIELDS, "")

void Sell(const engine::List<int64_t>& srAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "srune/sell", SruneSellRequest{.srAid = srAid}, std::move(receivedAction), std::move(errorAction));
}

void Lock(int64_t srAid, bool isLock, ReceivedAction receivedAction, ErrorAction errorAction) {
    // The bool becomes a uint32_t in flag: true is stored as 1 and false as 0, so one endpoint
    // serves both locking and unlocking.
    WebApiClient::SendRequest("srune/lock", SruneLockRequest{.srAid = srAid, .flag = isLock}, std::move(receivedAction),
                              std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Srune
