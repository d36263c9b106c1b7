#include "webapi/Version.h"

namespace Ostravins::WebApi::Version {

RECORD_TABLE(VersionGetCurrentRequest, VERSION_GET_CURRENT_REQUEST_FIELDS, nullptr)
RECORD_TABLE(VersionGetCurrentResponse, VERSION_GET_CURRENT_RESPONSE_FIELDS, "")
RECORD_TABLE(VersionGetCurrentAllRequest, VERSION_GET_CURRENT_ALL_REQUEST_FIELDS, nullptr)
RECORD_TABLE(VersionGetCurrentAllResponse, VERSION_GET_CURRENT_ALL_RESPONSE_FIELDS, "")

void GetCurrent(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "version/getcurrent", VersionGetCurrentRequest{}, std::move(receivedAction), std::move(errorAction));
}

void GetCurrentAll(const engine::MaybeText& platform, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("version/getcurrentall", VersionGetCurrentAllRequest{.platform = platform},
                              std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Version
