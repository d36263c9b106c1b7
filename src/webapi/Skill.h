/*
 * Declares the records and functions of the skill upgrade and reset calls. Each field list macro
 * feeds both the struct here and its table in Skill.cpp, so a field is added in the list alone.
 */
#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/WebApiClient.h"

/// Learning skills and forgetting them.
namespace Ostravins::WebApi::Skill {

// The common fields come first, and the designated initialisers in Upgrade must follow the order
// tID, jID, sID given here.
#define SKILL_UPGRADE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, tID) F(uint32_t, jID) F(uint32_t, sID)
struct SkillUpgradeRequest {
    RECORD(SkillUpgradeRequest, SKILL_UPGRADE_REQUEST_FIELDS)
};

// jobs alone is marked Required. Skills arrive in three lists, yet just skills has an updated
// number; askills and pskills have none.
#define SKILL_UPGRADE_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(List<Container::Job>, jobs, Required) F(List<Container::Skill>, skills) \
    F(List<Container::Skill>, askills) F(List<Container::Skill>, pskills) F(uint32_t, responseduser) \
    F(uint32_t, updatedjobs) F(uint32_t, updatedskills)
struct SkillUpgradeResponse {
    ANSWER(SkillUpgradeResponse, SKILL_UPGRADE_RESPONSE_FIELDS)
};

#define SKILL_RESET_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, jID)
struct SkillResetRequest {
    RECORD(SkillResetRequest, SKILL_RESET_REQUEST_FIELDS)
};

// Unlike the upgrade answer this one marks nothing Required, and it adds gems, launchers and
// histories.
#define SKILL_RESET_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(Container::Gem, gems) F(List<Container::Job>, jobs) \
    F(List<Container::Skill>, skills) F(List<Container::Skill>, askills) F(List<Container::Skill>, pskills) \
    F(List<Container::Launcher>, launchers) F(List<Container::History>, histories) F(uint32_t, responseduser) \
    F(uint32_t, responsedgems) F(uint32_t, updatedskills) F(uint32_t, updatedjobs) F(uint32_t, updatedhistories)
struct SkillResetResponse {
    ANSWER(SkillResetResponse, SKILL_RESET_RESPONSE_FIELDS)
};

void Upgrade(uint32_t tID, uint32_t jID, uint32_t sID, ReceivedAction receivedAction, ErrorAction errorAction);
void Reset(uint32_t jID, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Skill
