#include "webapi/Job.h"

namespace Ostravins::WebApi::Job {

RECORD_TABLE(JobSetDeckRequest, JOB_SET_DECK_REQUEST_FIELDS, nullptr)
RECORD_TABLE(JobSetDeckResponse, JOB_SET_DECK_RESPONSE_FIELDS, "")
RECORD_TABLE(JobSetLauncherRequest, JOB_SET_LAUNCHER_REQUEST_FIELDS, nullptr)
RECORD_TABLE(JobSetLauncherResponse, JOB_SET_LAUNCHER_RESPONSE_FIELDS, "")
RECORD_TABLE(JobSetLauncherBagRequest, JOB_SET_LAUNCHER_BAG_REQUEST_FIELDS, nullptr)
RECORD_TABLE(JobSetLauncherBagResponse, JOB_SET_LAUNCHER_BAG_RESPONSE_FIELDS, "")

void SetDeck(uint32_t jID, uint32_t dID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "job/setdeck", JobSetDeckRequest{.jID = jID, .dID = dID}, std::move(receivedAction), std::move(errorAction));
}

void SetLauncher(const engine::List<uint32_t>& type, const engine::List<uint32_t>& sID,
                 const engine::List<uint32_t>& iID, const engine::List<int64_t>& eAid,
                 const engine::List<int64_t>& srAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    const JobSetLauncherRequest request{.type = type, .sID = sID, .iID = iID, .eAid = eAid, .srAid = srAid};
    WebApiClient::SendRequest("job/setlauncher", request, std::move(receivedAction), std::move(errorAction));
}

void SetLauncherBag(const engine::List<uint32_t>& type, const engine::List<uint32_t>& sID,
                    const engine::List<int64_t>& tAid, const engine::List<uint32_t>& iID, ReceivedAction receivedAction,
                    ErrorAction errorAction) {
    const JobSetLauncherBagRequest request{.type = type, .sID = sID, .tAid = tAid, .iID = iID};
    WebApiClient::SendRequest("job/setlauncherbag", request, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Job
