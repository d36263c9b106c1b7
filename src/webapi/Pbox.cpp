/*
 * Turns each action on the present box into one request record and sends it to a route under pbox.
 * The overloads that take a single number wrap it in a list and call the list overload, so every
 * route but pbox/receive is named in one place. Both actions are taken by value and moved along at
 * each step.
 */
#include "webapi/Pbox.h"

namespace Ostravins::WebApi::Pbox {

// This request has no fields of its own, so the common list stands directly in the place of a list
// macro. The struct in the header names the same one.
RECORD_TABLE(PboxListRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(PboxListResponse, PBOX_LIST_RESPONSE_FIELDS, "")
RECORD_TABLE(PboxReadRequest, PBOX_READ_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PboxReadResponse, PBOX_READ_RESPONSE_FIELDS, "")
RECORD_TABLE(PboxProtectRequest, PBOX_PROTECT_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PboxProtectResponse, PBOX_PROTECT_RESPONSE_FIELDS, "")
RECORD_TABLE(PboxReceiveRequest, PBOX_RECEIVE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PboxReceiveResponse, PBOX_RECEIVE_RESPONSE_FIELDS, "")
RECORD_TABLE(PboxDeleteRequest, PBOX_DELETE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PboxDeleteResponse, PBOX_DELETE_RESPONSE_FIELDS, "")

void List(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("pbox/list", PboxListRequest{}, std::move(receivedAction), std::move(errorAction));
}

void Read(const engine::List<int64_t>& pAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "pbox/read", PboxReadRequest{.pAid = pAid}, std::move(receivedAction), std::move(errorAction));
}

void Read(int64_t pAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    // A single number becomes a list of one: 7 is sent as the list [7], through the same code as a
    // longer selection.
    Read(engine::List<int64_t>{pAid}, std::move(receivedAction), std::move(errorAction));
}

void Protect(const engine::List<int64_t>& pAid, bool unset, ReceivedAction receivedAction, ErrorAction errorAction) {
    // Both values of unset go to the same route, and only the flag in the record tells them apart.
    WebApiClient::SendRequest("pbox/protect", PboxProtectRequest{.pAid = pAid, .unset = unset},
                              std::move(receivedAction), std::move(errorAction));
}

void Protect(int64_t pAid, bool unset, ReceivedAction receivedAction, ErrorAction errorAction) {
    Protect(engine::List<int64_t>{pAid}, unset, std::move(receivedAction), std::move(errorAction));
}

void Receive(const engine::List<int64_t>& pAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "pbox/receive", PboxReceiveRequest{.pAid = pAid}, std::move(receivedAction), std::move(errorAction));
}

void Receive(int64_t pAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    Receive(engine::List<int64_t>{pAid}, std::move(receivedAction), std::move(errorAction));
}

void ReceiveAll(ReceivedAction receivedAction, ErrorAction errorAction) {
    // This shares its route with Receive and differs only in leaving pAid at its default. A list
    // in that same state, given to Receive, makes the very same request, so callers that mean a
    // selection should pass a filled one.
    WebApiClient::SendRequest("pbox/receive", PboxReceiveRequest{}, std::move(receivedAction), std::move(errorAction));
}

void Delete(const engine::List<int64_t>& pAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "pbox/delete", PboxDeleteRequest{.pAid = pAid}, std::move(receivedAction), std::move(errorAction));
}

void Delete(int64_t pAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    Delete(engine::List<int64_t>{pAid}, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Pbox
