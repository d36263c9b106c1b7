/*
 * Declares the records and functions for the announcements, the rcode call and the user data load.
 * None of the requests uses REQUEST_COMMON_FIELDS: each lists uvID and appver itself, so a field
 * added to the common macro does not reach them. Each struct shares its field list with its table
 * in Title.cpp.
 */
#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/ProgressRecords.h"
#include "webapi/WebApiClient.h"

/// What the title screen asks before anyone is signed in.
namespace Ostravins::WebApi::Title {

// AnnounceTop passes this record with none of its three fields set.
#define TITLE_ANNOUNCE_REQUEST_FIELDS(F) F(int32_t, dummy) F(int32_t, uvID) F(int32_t, appver)
struct TitleAnnounceRequest {
    RECORD(TitleAnnounceRequest, TITLE_ANNOUNCE_REQUEST_FIELDS)
};

#define TITLE_ANNOUNCE_RESPONSE_FIELDS(F) F(List<Container::Announce>, announces)
struct TitleAnnounceResponse {
    ANSWER(TitleAnnounceResponse, TITLE_ANNOUNCE_RESPONSE_FIELDS)
};

// uvID and appver close this list but open the one for loading user data, so check the list before
// naming either in an initialiser, where order counts.
#define TITLE_APPLY_RCODE_REQUEST_FIELDS(F) \
    F(MaybeText, rcode) F(MaybeText, rcPass) F(MaybeText, pcode) F(MaybeText, pass) F(uint32_t, platform) \
    F(int32_t, uvID) F(int32_t, appver)
struct TitleApplyRcodeRequest {
    RECORD(TitleApplyRcodeRequest, TITLE_APPLY_RCODE_REQUEST_FIELDS)
};

#define TITLE_APPLY_RCODE_RESPONSE_FIELDS(F) F(Container::RcodeResult, rcodeResult, Required)
struct TitleApplyRcodeResponse {
    ANSWER(TitleApplyRcodeResponse, TITLE_APPLY_RCODE_RESPONSE_FIELDS)
};

#define TITLE_LOAD_USER_DATA_REQUEST_FIELDS(F) \
    F(int32_t, uvID) F(int32_t, appver) F(MaybeText, userKey) F(uint32_t, providerID) F(MaybeText, providerKey) \
    F(MaybeText, accessToken) F(uint32_t, platform)
struct PlayerLoadUserDataRequest {
    RECORD(PlayerLoadUserDataRequest, TITLE_LOAD_USER_DATA_REQUEST_FIELDS)
};

// Has the same single field as the rcode answer, so both calls report through a RcodeResult,
// marked Required.
#define TITLE_LOAD_USER_DATA_RESPONSE_FIELDS(F) F(Container::RcodeResult, rcodeResult, Required)
struct PlayerLoadUserDataResponse {
    ANSWER(PlayerLoadUserDataResponse, TITLE_LOAD_USER_DATA_RESPONSE_FIELDS)
};

void AnnounceTop(ReceivedAction receivedAction, ErrorAction errorAction);
void ApplyRcode(const engine::MaybeText& rcode, const engine::MaybeText& rcPass, const engine::MaybeText& pcode,
                const engine::MaybeText& pass, uint32_t platform, ReceivedAction receivedAction,
                ErrorAction errorAction);
void PlayerLoadUserData(const engine::MaybeText& userKey, uint32_t providerID, const engine::MaybeText& providerKey,
                        const engine::MaybeText& accessToken, uint32_t platform, ReceivedAction receivedAction,
                        ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Title
