/*
 * Sends the expiry of a sign-in to its route and leaves the outcome to the two actions it is
 * given.
 */
#include "webapi/Morvath.h"

namespace Ostravins::WebApi::Morvath {

RECORD_TABLE(MorvathCheckTokenExpireRequest, MORVATH_CHECK_TOKEN_EXPIRE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(MorvathCheckTokenExpireResponse, MORVATH_CHECK_TOKEN_EXPIRE_RESPONSE_FIELDS, "")

void CheckTokenExpire(int64_t accessTokenExpire, ReceivedAction receivedAction, ErrorAction errorAction) {
    // The number goes out as it came in, with no change of unit or clock.
    const MorvathCheckTokenExpireRequest request{.accessTokenExpire = accessTokenExpire};
    WebApiClient::SendRequest("morvath/checktokenexpire", request, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Morvath
