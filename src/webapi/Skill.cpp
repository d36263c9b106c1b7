/*
 * Sends the skill upgrade and reset requests: each function fills its own fields of a request
 * record and passes it with both callbacks, by move, to WebApiClient::SendRequest.
 */
#include "webapi/Skill.h"

namespace Ostravins::WebApi::Skill {

RECORD_TABLE(SkillUpgradeRequest, SKILL_UPGRADE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(SkillUpgradeResponse, SKILL_UPGRADE_RESPONSE_FIELDS, "")
RECORD_TABLE(SkillResetRequest, SKILL_RESET_REQUEST_FIELDS, nullptr)
RECORD_TABLE(SkillResetResponse, SKILL_RESET_RESPONSE_FIELDS, "")

void Upgrade(uint32_t tID, uint32_t jID, uint32_t sID, ReceivedAction receivedAction, ErrorAction errorAction) {
    // All three numbers share one type, so the compiler cannot catch swapped arguments; naming the
    // fields shows which goes where.
    WebApiClient::SendRequest("skill/upgrade", SkillUpgradeRequest{.tID = tID, .jID = jID, .sID = sID},
                              std::move(receivedAction), std::move(errorAction));
}

void Reset(uint32_t jID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "skill/reset", SkillResetRequest{.jID = jID}, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Skill
