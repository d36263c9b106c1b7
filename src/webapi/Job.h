#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/WebApiClient.h"

/// A job's current deck and the shortcuts of the battle palette.
namespace Ostravins::WebApi::Job {

#define JOB_SET_DECK_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, jID) F(uint32_t, dID)
struct JobSetDeckRequest {
    RECORD(JobSetDeckRequest, JOB_SET_DECK_REQUEST_FIELDS)
};

#define JOB_SET_DECK_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(List<Container::Job>, jobs, Required) F(uint32_t, responseduser) \
    F(uint32_t, updatedjobs)
struct JobSetDeckResponse {
    ANSWER(JobSetDeckResponse, JOB_SET_DECK_RESPONSE_FIELDS)
};

#define JOB_SET_LAUNCHER_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(List<uint32_t>, type) F(List<uint32_t>, sID) F(List<uint32_t>, iID) \
    F(List<int64_t>, eAid) F(List<int64_t>, srAid)
struct JobSetLauncherRequest {
    RECORD(JobSetLauncherRequest, JOB_SET_LAUNCHER_REQUEST_FIELDS)
};

#define JOB_SET_LAUNCHER_RESPONSE_FIELDS(F) F(List<Container::Launcher>, launchers, Required)
struct JobSetLauncherResponse {
    ANSWER(JobSetLauncherResponse, JOB_SET_LAUNCHER_RESPONSE_FIELDS)
};

#define JOB_SET_LAUNCHER_BAG_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(List<uint32_t>, type) F(List<uint32_t>, sID) F(List<int64_t>, tAid) \
    F(List<uint32_t>, iID)
struct JobSetLauncherBagRequest {
    RECORD(JobSetLauncherBagRequest, JOB_SET_LAUNCHER_BAG_REQUEST_FIELDS)
};

#define JOB_SET_LAUNCHER_BAG_RESPONSE_FIELDS(F) \
    F(List<Container::Launcher>, launchers) F(List<Container::Item>, items) \
    F(List<Container::PortableItem>, portables) F(uint32_t, updatedlaunchers) F(uint32_t, updateditems) \
    F(uint32_t, updatedportables)
struct JobSetLauncherBagResponse {
    ANSWER(JobSetLauncherBagResponse, JOB_SET_LAUNCHER_BAG_RESPONSE_FIELDS)
};

void SetDeck(uint32_t jID, uint32_t dID, ReceivedAction receivedAction, ErrorAction errorAction);
void SetLauncher(const engine::List<uint32_t>& type, const engine::List<uint32_t>& sID,
                 const engine::List<uint32_t>& iID, const engine::List<int64_t>& eAid,
                 const engine::List<int64_t>& srAid, ReceivedAction receivedAction, ErrorAction errorAction);
void SetLauncherBag(const engine::List<uint32_t>& type, const engine::List<uint32_t>& sID,
                    const engine::List<int64_t>& tAid, const engine::List<uint32_t>& iID, ReceivedAction receivedAction,
                    ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Job
