/*
 * Declares one call, together with the field lists that its request and answer records are built
 * from.
 */
#pragma once

#include "webapi/WebApiClient.h"

/// Whether the publisher's sign-in still holds.
namespace Ostravins::WebApi::Morvath {

// REQUEST_COMMON_FIELDS is absent here, unlike in the payment requests, so the expiry is the only
// field listed.
#define MORVATH_CHECK_TOKEN_EXPIRE_REQUEST_FIELDS(F) F(int64_t, accessTokenExpire)
struct MorvathCheckTokenExpireRequest {
    RECORD(MorvathCheckTokenExpireRequest, MORVATH_CHECK_TOKEN_EXPIRE_REQUEST_FIELDS)
};

#define MORVATH_CHECK_TOKEN_EXPIRE_RESPONSE_FIELDS(F) F(bool, result, Required)
struct MorvathCheckTokenExpireResponse {
    ANSWER(MorvathCheckTokenExpireResponse, MORVATH_CHECK_TOKEN_EXPIRE_RESPONSE_FIELDS)
};

void CheckTokenExpire(int64_t accessTokenExpire, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Morvath
