/*
 * Declares the calls for the present box and the records they exchange. Every request starts with
 * the common fields, and apart from listing and receiving everything, each call adds the numbers
 * of the entries it concerns as pAid. The answers return box entries, and those to reading and
 * receiving can bring news and changed player records along.
 */
#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/ResultRecords.h"
#include "webapi/WebApiClient.h"

/// The present box.
namespace Ostravins::WebApi::Pbox {

struct PboxListRequest {
    RECORD(PboxListRequest, REQUEST_COMMON_FIELDS)
};

// The entries are the whole answer here and marked Required, whereas the answers to the other
// calls list pboxes without that mark.
#define PBOX_LIST_RESPONSE_FIELDS(F) F(List<Container::PboxBody>, pboxes, Required)
struct PboxListResponse {
    ANSWER(PboxListResponse, PBOX_LIST_RESPONSE_FIELDS)
};

#define PBOX_READ_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<int64_t>, pAid)
struct PboxReadRequest {
    RECORD(PboxReadRequest, PBOX_READ_REQUEST_FIELDS)
};

// Nothing in this list is Required, so code that uses the answer must cope with either list being
// missing.
#define PBOX_READ_RESPONSE_FIELDS(F) \
    F(List<Container::PboxBody>, pboxes) F(List<Container::News>, news) F(uint32_t, updatedpboxes) \
    F(uint32_t, updatednews)
struct PboxReadResponse {
    ANSWER(PboxReadResponse, PBOX_READ_RESPONSE_FIELDS)
};

// unset comes after pAid, and the initializer in the source file relies on that order.
#define PBOX_PROTECT_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<int64_t>, pAid) F(bool, unset)
struct PboxProtectRequest {
    RECORD(PboxProtectRequest, PBOX_PROTECT_REQUEST_FIELDS)
};

#define PBOX_PROTECT_RESPONSE_FIELDS(F) F(List<Container::PboxBody>, pboxes) F(uint32_t, updatedpboxes)
struct PboxProtectResponse {
    ANSWER(PboxProtectResponse, PBOX_PROTECT_RESPONSE_FIELDS)
};

#define PBOX_RECEIVE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<int64_t>, pAid)
struct PboxReceiveRequest {
    RECORD(PboxReceiveRequest, PBOX_RECEIVE_REQUEST_FIELDS)
};

// Only resultR is Required. The other records come with a number each, such as equipments with
// updatedequipments, so a new list here usually needs two entries.
#define PBOX_RECEIVE_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(Container::Gem, gems) F(Container::Gold, golds) \
    F(List<Container::Equipment>, equipments) F(List<Container::Item>, items) \
    F(List<Container::CompoundRecipe>, recipes) F(List<Container::SkillRune>, srunes) \
    F(List<Container::PboxBody>, pboxes) F(List<Container::News>, news) \
    F(List<Container::ResultReceivePbox>, resultR, Required) F(uint32_t, responseduser) F(uint32_t, responsedgolds) \
    F(uint32_t, responsedgems) F(uint32_t, updatedequipments) F(uint32_t, updateditems) F(uint32_t, updatedsrunes) \
    F(uint32_t, updatedrecipes) F(uint32_t, updatedpboxes) F(uint32_t, updatednews)
struct PboxReceiveResponse {
    ANSWER(PboxReceiveResponse, PBOX_RECEIVE_RESPONSE_FIELDS)
};

#define PBOX_DELETE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<int64_t>, pAid)
struct PboxDeleteRequest {
    RECORD(PboxDeleteRequest, PBOX_DELETE_REQUEST_FIELDS)
};

// deletedpboxes is a list of 64-bit numbers like pAid, not a count like the updatedpboxes of the
// other answers.
#define PBOX_DELETE_RESPONSE_FIELDS(F) F(List<Container::PboxBody>, pboxes) F(List<int64_t>, deletedpboxes)
struct PboxDeleteResponse {
    ANSWER(PboxDeleteResponse, PBOX_DELETE_RESPONSE_FIELDS)
};

// From here on the plain name List means this function inside the namespace. The parameters below
// therefore have to spell the type as engine::List.
void List(ReceivedAction receivedAction, ErrorAction errorAction);
void Read(const engine::List<int64_t>& pAid, ReceivedAction receivedAction, ErrorAction errorAction);
void Read(int64_t pAid, ReceivedAction receivedAction, ErrorAction errorAction);
void Protect(const engine::List<int64_t>& pAid, bool unset, ReceivedAction receivedAction, ErrorAction errorAction);
void Protect(int64_t pAid, bool unset, ReceivedAction receivedAction, ErrorAction errorAction);
void Receive(const engine::List<int64_t>& pAid, ReceivedAction receivedAction, ErrorAction errorAction);
void Receive(int64_t pAid, ReceivedAction receivedAction, ErrorAction errorAction);
// This one takes no numbers and uses the request record of Receive.
void ReceiveAll(ReceivedAction receivedAction, ErrorAction errorAction);
void Delete(const engine::List<int64_t>& pAid, ReceivedAction receivedAction, ErrorAction errorAction);
void Delete(int64_t pAid, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Pbox
