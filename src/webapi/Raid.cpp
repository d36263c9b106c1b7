#include "webapi/Raid.h"

namespace Ostravins::WebApi::Raid {

RECORD_TABLE(List::Request, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(List::Response::Participate, RAID_PARTICIPATE_FIELDS, nullptr)
RECORD_TABLE(List::Response, RAID_LIST_RESPONSE_FIELDS, "")
RECORD_TABLE(Start::Request, RAID_START_REQUEST_FIELDS, nullptr)
RECORD_TABLE(Start::Response, RAID_START_RESPONSE_FIELDS, "")
RECORD_TABLE(End::Request, RAID_END_REQUEST_FIELDS, nullptr)
RECORD_TABLE(End::Response, RAID_END_RESPONSE_FIELDS, "")

void List::Send(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("raid/list", Request{}, std::move(receivedAction), std::move(errorAction));
}

void Start::CreateJoin(uint32_t itemID, const MaybeText& greeting, ReceivedAction receivedAction,
                       ErrorAction errorAction) {
    WebApiClient::SendRequest("raid/start", Request{.iID = itemID, .rLV = 1, .greeting = greeting},
                              std::move(receivedAction), std::move(errorAction));
}

void Start::JoinRoom(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "raid/start", Request{.greeting = "", .rNum = rNum}, std::move(receivedAction), std::move(errorAction));
}

void End::Send(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("raid/end", Request{.rNum = rNum}, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Raid
