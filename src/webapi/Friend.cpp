/*
 * Sends the friend calls: each function fills a request record and hands it to SendRequest with a
 * path and both callbacks.
 */
#include "webapi/Friend.h"

namespace Ostravins::WebApi::Friend {

RECORD_TABLE(FriendListRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(FriendListResponse, FRIEND_LIST_RESPONSE_FIELDS, "")
RECORD_TABLE(FriendSendRequest, FRIEND_SEND_REQUEST_FIELDS, nullptr)
RECORD_TABLE(FriendSendResponse, FRIEND_SEND_RESPONSE_FIELDS, "")

void List(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("friend/list", FriendListRequest{}, std::move(receivedAction), std::move(errorAction));
}

void Send(uint32_t uID, uint32_t action, ReceivedAction receivedAction, ErrorAction errorAction) {
    // uID and action are both uint32_t, so naming the members keeps each value in its own field.
    WebApiClient::SendRequest("friend/send", FriendSendRequest{.uID = uID, .action = action}, std::move(receivedAction),
                              std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Friend
