/*
 * Declares the records and functions for selling and locking skill runes; each field list feeds
 * both the struct here and its table in Srune.cpp.
 */
#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/WebApiClient.h"

/// Skill runes.
namespace Ostravins::WebApi::Srune {

#define SRUNE_SELL_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<int64_t>, srAid)
struct SruneSellRequest {
    RECORD(SruneSellRequest, SRUNE_SELL_REQUEST_FIELDS)
};

// deletedsrunes is a list of int64_t, the type srAid has in the request, while srunes holds whole
// records.
#define SRUNE_SELL_RESPONSE_FIELDS(F) \
    F(Container::Gold, golds) F(List<Container::SkillRune>, srunes) F(List<Container::DeckSrune>, decksrunes) \
    F(uint32_t, responsedgolds) F(uint32_t, updateddecksrunes) F(List<int64_t>, deletedsrunes)
struct SruneSellResponse {
    ANSWER(SruneSellResponse, SRUNE_SELL_RESPONSE_FIELDS)
};

// srAid is a single number here but a list in the sell request, so the two are not
// interchangeable.
#define SRUNE_LOCK_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(int64_t, srAid) F(uint32_t, flag)
struct SruneLockRequest {
    RECORD(SruneLockRequest, SRUNE_LOCK_REQUEST_FIELDS)
};

#define SRUNE_LOCK_RESPONSE_FIELDS(F) F(List<Container::SkillRune>, srunes, Required) F(uint32_t, updatedsrunes)
struct SruneLockResponse {
    ANSWER(SruneLockResponse, SRUNE_LOCK_RESPONSE_FIELDS)
};

void Sell(const engine::List<int64_t>& srAid, ReceivedAction receivedAction, ErrorAction errorAction);
void Lock(int64_t srAid, bool isLock, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Srune
