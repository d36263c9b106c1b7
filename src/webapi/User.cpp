/*
 * Sends the requests that look up, list, block and report players. Each function builds a record
 * and gives it to WebApiClient::SendRequest with a path and both callbacks, moved since they were
 * taken by value. Search first turns its number into text, Find has a form for a single uID, and
 * SetNg and ClearNg share one path.
 */
#include "webapi/User.h"

#include <fmt/format.h>

namespace Ostravins::WebApi::User {

// UserUserDataRequest, UserActivesRequest and UserNglistRequest add nothing to the common fields,
// so their tables use REQUEST_COMMON_FIELDS directly.
RECORD_TABLE(UserUserDataRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(UserUserDataResponse, USER_USER_DATA_RESPONSE_FIELDS, "")
RECORD_TABLE(UserSearchRequest, USER_SEARCH_REQUEST_FIELDS, nullptr)
RECORD_TABLE(UserSearchResponse, USER_SEARCH_RESPONSE_FIELDS, "")
RECORD_TABLE(UserFindRequest, USER_FIND_REQUEST_FIELDS, nullptr)
RECORD_TABLE(UserFindResponse, USER_FIND_RESPONSE_FIELDS, "")
RECORD_TABLE(UserActivesRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(UserActivesResponse, USER_ACTIVES_RESPONSE_FIELDS, "")
RECORD_TABLE(UserNglistRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(UserNglistResponse, USER_NGLIST_RESPONSE_FIELDS, "")
RECORD_TABLE(UserSetNgRequest, USER_SET_NG_REQUEST_FIELDS, nullptr)
RECORD_TABLE(UserSetNgResponse, USER_SET_NG_RESPONSE_FIELDS, "")
RECORD_TABLE(UserReportRequest, USER_REPORT_REQUEST_FIELDS, nullptr)
RECORD_TABLE(UserReportResponse, USER_REPORT_RESPONSE_FIELDS, "")

// A player code is shown and typed with at least nine digits.
static std::string Digits(uint32_t uCode) { return fmt::format("{:09}", uCode); }

void UserData(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "user/userdata", UserUserDataRequest{}, std::move(receivedAction), std::move(errorAction));
}

void Search(uint32_t uCode, ReceivedAction receivedAction, ErrorAction errorAction) {
    // Digits pads with zeros on the left: 1234 becomes "000001234". A number with ten digits, such
    // as 4294967295, passes uncut.
    WebApiClient::SendRequest(
        "user/search", UserSearchRequest{.uCode = Digits(uCode)}, std::move(receivedAction), std::move(errorAction));
}

void Find(const engine::List<int64_t>& uID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "user/find", UserFindRequest{.uID = uID}, std::move(receivedAction), std::move(errorAction));
}

// Wraps the number in a list and calls the other Find, so both forms send the same kind of request
// to the same path.
void Find(int64_t uID, ReceivedAction receivedAction, ErrorAction errorAction) {
    Find(engine::List<int64_t>{uID}, std::move(receivedAction), std::move(errorAction));
}

void Actives(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("user/actives", UserActivesRequest{}, std::move(receivedAction), std::move(errorAction));
}

void Nglist(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("user/nglist", UserNglistRequest{}, std::move(receivedAction), std::move(errorAction));
}

// Leaves type unset, so the record's default is passed on; ClearNg differs only by setting it to
// 1.
void SetNg(uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "user/setng", UserSetNgRequest{.uID = uID}, std::move(receivedAction), std::move(errorAction));
}

void ClearNg(uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction) {
    // The path is the one SetNg uses, so without type this would be the very request SetNg makes.
    WebApiClient::SendRequest(
        "user/setng", UserSetNgRequest{.uID = uID, .type = 1}, std::move(receivedAction), std::move(errorAction));
}

void Report(uint32_t uID, const engine::MaybeText& desc, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "user/report", UserReportRequest{.uID = uID, .desc = desc}, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::User
