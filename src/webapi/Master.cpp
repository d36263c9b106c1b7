#include "webapi/Master.h"

namespace Ostravins::WebApi::Master {

RECORD_TABLE(JobList, JOB_LIST_FIELDS, nullptr)
RECORD_TABLE(WeaponList, PIECE_FIELDS, nullptr)
RECORD_TABLE(ArmorList, PIECE_FIELDS, nullptr)
RECORD_TABLE(QuestBattleList, QUEST_BATTLE_LIST_FIELDS, nullptr)
RECORD_TABLE(MasterCheckRequest, MASTER_CHECK_REQUEST_FIELDS, nullptr)
RECORD_TABLE(MasterCheckResponse, MASTER_CHECK_RESPONSE_FIELDS, "")

void Check(const engine::List<uint32_t>& rID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "master/check", MasterCheckRequest{.rID = rID}, std::move(receivedAction), std::move(errorAction));
}

void Check(uint32_t rID, ReceivedAction receivedAction, ErrorAction errorAction) {
    Check(engine::List<uint32_t>{rID}, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Master
