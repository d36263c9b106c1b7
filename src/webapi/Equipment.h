/*
 * Declares the requests and answers for changes to equipment pieces, together with the functions
 * that callers use to send them. Each record's fields are written once as a macro list that
 * applies a macro F to a type, a name and sometimes a mark; RECORD or ANSWER then builds the
 * struct from that list. A caller passes the piece or pieces to act on, any materials, and two
 * callbacks, one for a received answer and one for an error. Pieces are identified by int64_t
 * values, the same type in which deletedequipments comes back.
 */
#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/ResultRecords.h"
#include "webapi/WebApiClient.h"

/// Changes to equipment pieces at the blacksmith.
namespace Ostravins::WebApi::Equipment {

// The shared request fields come first and the call's own fields follow. The list has to be
// defined above the struct whose RECORD line names it.
#define EQUIPMENT_UPGRADE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(int64_t, eAid)
struct EquipmentUpgradeRequest {
    RECORD(EquipmentUpgradeRequest, EQUIPMENT_UPGRADE_REQUEST_FIELDS)
};

// The backslashes join these lines into one before comments are stripped, so a // comment inside
// would swallow the rest of the list. A field type with a bare comma, such as Map<A, B>, would be
// split into two arguments of F.
#define EQUIPMENT_UPGRADE_RESPONSE_FIELDS(F) \
    F(Container::EquipmentUpgradeResult, upgradeResult, Required) F(Container::UserMain, user) \
    F(Container::Gold, golds) F(List<Container::Job>, jobs) F(List<Container::Equipment>, equipments, Required) \
    F(List<Container::Item>, items) F(uint32_t, responseduser) F(uint32_t, responsedgolds) F(uint32_t, updatedjobs) \
    F(uint32_t, updatedequipments) F(uint32_t, updateditems)
struct EquipmentUpgradeResponse {
    ANSWER(EquipmentUpgradeResponse, EQUIPMENT_UPGRADE_RESPONSE_FIELDS)
};

#define EQUIPMENT_SYNTHESIS_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(int64_t, eAid) F(List<int64_t>, material) F(List<uint32_t>, sID) \
    F(List<uint32_t>, sNum)
struct EquipmentSynthesisRequest {
    RECORD(EquipmentSynthesisRequest, EQUIPMENT_SYNTHESIS_REQUEST_FIELDS)
};

// Apart from the first field, this matches the composite answer field for field. Unlike the
// upgrade answer it also carries decks, decksrunes, subdecks and deletedequipments, so a handler
// has more than changed pieces to deal with.
#define EQUIPMENT_SYNTHESIS_RESPONSE_FIELDS(F) \
    F(Container::EquipmentSynthesisResult, synthesisResult, Required) F(Container::UserMain, user) \
    F(Container::Gold, golds) F(List<Container::Job>, jobs) F(List<Container::Equipment>, equipments, Required) \
    F(List<Container::Item>, items) F(List<Container::Deck>, decks) F(List<Container::DeckSrune>, decksrunes) \
    F(List<Container::SubDeck>, subdecks) F(uint32_t, responseduser) F(uint32_t, responsedgolds) \
    F(uint32_t, updatedjobs) F(uint32_t, updatedequipments) F(List<int64_t>, deletedequipments) \
    F(uint32_t, updateditems) F(uint32_t, updateddecks) F(uint32_t, updateddecksrunes) F(uint32_t, updatedsubdecks)
struct EquipmentSynthesisResponse {
    ANSWER(EquipmentSynthesisResponse, EQUIPMENT_SYNTHESIS_RESPONSE_FIELDS)
};

#define EQUIPMENT_COMPOSITE_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(int64_t, eAid) F(List<int64_t>, material) F(List<uint32_t>, abrasives) \
    F(List<uint32_t>, num) F(uint32_t, tutorial)
struct EquipmentCompositeRequest {
    RECORD(EquipmentCompositeRequest, EQUIPMENT_COMPOSITE_REQUEST_FIELDS)
};

#define EQUIPMENT_COMPOSITE_RESPONSE_FIELDS(F) \
    F(Container::EquipmentCompositeResult, compositeResult, Required) F(Container::UserMain, user) \
    F(Container::Gold, golds) F(List<Container::Job>, jobs) F(List<Container::Equipment>, equipments, Required) \
    F(List<Container::Item>, items) F(List<Container::Deck>, decks) F(List<Container::DeckSrune>, decksrunes) \
    F(List<Container::SubDeck>, subdecks) F(uint32_t, responseduser) F(uint32_t, responsedgolds) \
    F(uint32_t, updatedjobs) F(uint32_t, updatedequipments) F(List<int64_t>, deletedequipments) \
    F(uint32_t, updateditems) F(uint32_t, updateddecks) F(uint32_t, updateddecksrunes) F(uint32_t, updatedsubdecks)
struct EquipmentCompositeResponse {
    ANSWER(EquipmentCompositeResponse, EQUIPMENT_COMPOSITE_RESPONSE_FIELDS)
};

// eAid is a list here, while the other requests hold a single value under the same name.
#define EQUIPMENT_SELL_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<int64_t>, eAid)
struct EquipmentSellRequest {
    RECORD(EquipmentSellRequest, EQUIPMENT_SELL_REQUEST_FIELDS)
};

// No field is marked Required, not even equipments, which carries that mark in the other four
// answers.
#define EQUIPMENT_SELL_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(Container::Gold, golds) F(List<Container::Equipment>, equipments) \
    F(List<Container::Deck>, decks) F(List<Container::DeckSrune>, decksrunes) F(List<Container::SubDeck>, subdecks) \
    F(uint32_t, responseduser) F(uint32_t, responsedgolds) F(List<int64_t>, deletedequipments) \
    F(uint32_t, updateddecks) F(uint32_t, updateddecksrunes) F(uint32_t, updatedsubdecks)
struct EquipmentSellResponse {
    ANSWER(EquipmentSellResponse, EQUIPMENT_SELL_RESPONSE_FIELDS)
};

// flag is a number in the request, although Lock takes a bool.
#define EQUIPMENT_LOCK_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(int64_t, eAid) F(uint32_t, flag)
struct EquipmentLockRequest {
    RECORD(EquipmentLockRequest, EQUIPMENT_LOCK_REQUEST_FIELDS)
};

#define EQUIPMENT_LOCK_RESPONSE_FIELDS(F) \
    F(List<Container::Equipment>, equipments, Required) F(uint32_t, updatedequipments)
struct EquipmentLockResponse {
    ANSWER(EquipmentLockResponse, EQUIPMENT_LOCK_RESPONSE_FIELDS)
};

void Upgrade(int64_t eAid, ReceivedAction receivedAction, ErrorAction errorAction);
// sID and sNum have the same type, so swapping them still compiles.
void Synthesis(int64_t eAid, const engine::List<int64_t>& material, const engine::List<uint32_t>& sID,
               const engine::List<uint32_t>& sNum, ReceivedAction receivedAction, ErrorAction errorAction);
// The two ID and number lists are interchangeable to the compiler, so their order needs care. The
// overloads differ only in the tutorial argument.
void Composite(int64_t eAid, const engine::List<int64_t>& material, const engine::List<uint32_t>& abrasiveIDs,
               const engine::List<uint32_t>& abrasiveNums, uint32_t tutorial, ReceivedAction receivedAction,
               ErrorAction errorAction);
void Composite(int64_t eAid, const engine::List<int64_t>& material, const engine::List<uint32_t>& abrasiveIDs,
               const engine::List<uint32_t>& abrasiveNums, ReceivedAction receivedAction, ErrorAction errorAction);
void Sell(const engine::List<int64_t>& eAid, ReceivedAction receivedAction, ErrorAction errorAction);
void Lock(int64_t eAid, bool isLock, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Equipment
