#pragma once

#include "webapi/VersionRecords.h"
#include "webapi/WebApiClient.h"

/// The current versions of the game's data.
namespace Ostravins::WebApi::Version {

#define VERSION_GET_CURRENT_REQUEST_FIELDS(F) F(int32_t, dummy) F(int32_t, uvID) F(int32_t, appver)
struct VersionGetCurrentRequest {
    RECORD(VersionGetCurrentRequest, VERSION_GET_CURRENT_REQUEST_FIELDS)
};

#define VERSION_GET_CURRENT_RESPONSE_FIELDS(F) \
    F(List<Container::VersionShortID>, Versions, Required) F(int32_t, UnifiedVersion, Required) \
    F(uint32_t, IsPrivateMaster, Required)
struct VersionGetCurrentResponse {
    ANSWER(VersionGetCurrentResponse, VERSION_GET_CURRENT_RESPONSE_FIELDS)
};

#define VERSION_GET_CURRENT_ALL_REQUEST_FIELDS(F) F(MaybeText, platform) F(int32_t, uvID) F(int32_t, appver)
struct VersionGetCurrentAllRequest {
    RECORD(VersionGetCurrentAllRequest, VERSION_GET_CURRENT_ALL_REQUEST_FIELDS)
};

#define VERSION_GET_CURRENT_ALL_RESPONSE_FIELDS(F) \
    F(List<Container::VersionID>, Versions, Required) F(int32_t, UnifiedVersion, Required) \
    F(uint32_t, IsPrivateMaster, Required)
struct VersionGetCurrentAllResponse {
    ANSWER(VersionGetCurrentAllResponse, VERSION_GET_CURRENT_ALL_RESPONSE_FIELDS)
};

void GetCurrent(ReceivedAction receivedAction, ErrorAction errorAction);
void GetCurrentAll(const engine::MaybeText& platform, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Version
