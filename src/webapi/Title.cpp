/*
 * Sends the three requests of the title screen through WebApiClient::SendRequest, each with its
 * path and both callbacks moved along. The functions fill in what the caller gave them and leave
 * uvID and appver at their defaults.
 */
#include "webapi/Title.h"

namespace Ostravins::WebApi::Title {

RECORD_TABLE(TitleAnnounceRequest, TITLE_ANNOUNCE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(TitleAnnounceResponse, TITLE_ANNOUNCE_RESPONSE_FIELDS, "")
RECORD_TABLE(TitleApplyRcodeRequest, TITLE_APPLY_RCODE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(TitleApplyRcodeResponse, TITLE_APPLY_RCODE_RESPONSE_FIELDS, "")
RECORD_TABLE(PlayerLoadUserDataRequest, TITLE_LOAD_USER_DATA_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PlayerLoadUserDataResponse, TITLE_LOAD_USER_DATA_RESPONSE_FIELDS, "")

void AnnounceTop(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "title/announce", TitleAnnounceRequest{}, std::move(receivedAction), std::move(errorAction));
}

void ApplyRcode(const engine::MaybeText& rcode, const engine::MaybeText& rcPass, const engine::MaybeText& pcode,
                const engine::MaybeText& pass, uint32_t platform, ReceivedAction receivedAction,
                ErrorAction errorAction) {
    // Four texts of one type stand in a row in the parameters, so a swap would compile; the named
    // fields keep the mapping visible. They must follow the order of the field list, or the
    // initialiser is rejected.
    const TitleApplyRcodeRequest request{
        .rcode = rcode, .rcPass = rcPass, .pcode = pcode, .pass = pass, .platform = platform};
    WebApiClient::SendRequest("title/applyrcode", request, std::move(receivedAction), std::move(errorAction));
}

void PlayerLoadUserData(const engine::MaybeText& userKey, uint32_t providerID, const engine::MaybeText& providerKey,
                        const engine::MaybeText& accessToken, uint32_t platform, ReceivedAction receivedAction,
                        ErrorAction errorAction) {
    // The record's name starts with Player, but its field list and path belong to the title calls.
    const PlayerLoadUserDataRequest request{
        .userKey = userKey,
        .providerID = providerID,
        .providerKey = providerKey,
        .accessToken = accessToken,
        .platform = platform};
    WebApiClient::SendRequest("title/loaduserdata", request, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Title
