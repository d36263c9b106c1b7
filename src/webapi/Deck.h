/*
 * Declares the deck calls of the web API with the records they send and receive. Each record has
 * one field macro, expanded both by the struct here and by its RECORD_TABLE line in Deck.cpp, so
 * members and table can't drift apart. Requests begin with the common request fields, and answers
 * are declared with ANSWER instead of RECORD. Inside this namespace the stored record has to be
 * written Container::Deck, as plain Deck names the namespace.
 */
#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/WebApiClient.h"

/// Decks: what a player wears and which skill runes sit in it.
namespace Ostravins::WebApi::Deck {

// A new field goes into this list alone, and struct and table follow. Its order must stay in step
// with the initializers in Deck.cpp.
#define DECK_SET_DECKS_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(uint32_t, jID) F(uint32_t, dID) F(List<Container::DeckInput>, decks) \
    F(List<Container::SubDeckInput>, subdecks) F(uint32_t, rNum)
struct DeckSetDecksRequest {
    RECORD(DeckSetDecksRequest, DECK_SET_DECKS_REQUEST_FIELDS)
};

// No field here is marked Required, unlike in the answers to Set and SetSrune.
#define DECK_SET_DECKS_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(List<Container::Job>, jobs) F(List<Container::Deck>, decks) \
    F(List<Container::DeckSrune>, decksrunes) F(List<Container::SubDeck>, subdecks) \
    F(List<Container::Launcher>, launchers) F(uint32_t, updatedjobs) F(uint32_t, updateddecks) \
    F(uint32_t, updateddecksrunes) F(uint32_t, updatedsubdecks) F(uint32_t, responseduser)
struct DeckSetDecksResponse {
    ANSWER(DeckSetDecksResponse, DECK_SET_DECKS_RESPONSE_FIELDS)
};

// Has no field of its own, so the common list is used directly.
struct DeckRemoveSruneRequest {
    RECORD(DeckRemoveSruneRequest, REQUEST_COMMON_FIELDS)
};

#define DECK_REMOVE_SRUNE_RESPONSE_FIELDS(F) \
    F(List<Container::DeckSrune>, decksrunes) F(Container::UserMain, user) F(List<Container::Job>, jobs) \
    F(uint32_t, responseduser) F(uint32_t, updatedjobs) F(uint32_t, updateddecksrunes)
struct DeckRemoveSruneResponse {
    ANSWER(DeckRemoveSruneResponse, DECK_REMOVE_SRUNE_RESPONSE_FIELDS)
};

// The seven piece ids come in the order DBMyAccount::GetDeckEquipments uses, slot1 to slot4 and
// then ac1 to ac3.
#define DECK_SET_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(uint32_t, jID) F(uint32_t, dID) F(MaybeText, dName) F(int64_t, slot1) F(int64_t, slot2) \
    F(int64_t, slot3) F(int64_t, slot4) F(int64_t, ac1) F(int64_t, ac2) F(int64_t, ac3)
struct DeckSetRequest {
    RECORD(DeckSetRequest, DECK_SET_REQUEST_FIELDS)
};

// The deck list is the only field declared for this answer, and it is marked Required.
#define DECK_SET_RESPONSE_FIELDS(F) F(List<Container::Deck>, decks, Required)
struct DeckSetResponse {
    ANSWER(DeckSetResponse, DECK_SET_RESPONSE_FIELDS)
};

#define DECK_SET_SRUNE_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(uint32_t, jID) F(uint32_t, dID) F(List<int64_t>, srunes1) F(List<int64_t>, srunes2) \
    F(List<int64_t>, srunes3) F(List<int64_t>, srunes4)
struct DeckSetSruneRequest {
    RECORD(DeckSetSruneRequest, DECK_SET_SRUNE_REQUEST_FIELDS)
};

#define DECK_SET_SRUNE_RESPONSE_FIELDS(F) F(List<Container::DeckSrune>, decksrunes, Required)
struct DeckSetSruneResponse {
    ANSWER(DeckSetSruneResponse, DECK_SET_SRUNE_RESPONSE_FIELDS)
};

#define DECK_SET_SUB_DECK_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(uint32_t, jID) F(uint32_t, dID) F(List<int64_t>, slot)
struct DeckSetSubDeckRequest {
    RECORD(DeckSetSubDeckRequest, DECK_SET_SUB_DECK_REQUEST_FIELDS)
};

#define DECK_SET_SUB_DECK_RESPONSE_FIELDS(F) \
    F(List<Container::SubDeck>, subdecks) F(Container::UserMain, user) F(List<Container::Job>, jobs) \
    F(uint32_t, responseduser) F(uint32_t, updatedjobs) F(uint32_t, updatedsubdecks)
struct DeckSetSubDeckResponse {
    ANSWER(DeckSetSubDeckResponse, DECK_SET_SUB_DECK_RESPONSE_FIELDS)
};

// The full form, to which the shorter one below forwards.
void SetDecks(uint32_t jID, uint32_t dID, const engine::List<Container::DeckInput>& decks,
              const engine::List<Container::SubDeckInput>& subdecks, uint32_t rNum, ReceivedAction receivedAction,
              ErrorAction errorAction);
// For a caller without sub-decks: they are sent as absent and rNum as 0.
void SetDecks(uint32_t jID, uint32_t dID, const engine::List<Container::DeckInput>& decks,
              ReceivedAction receivedAction, ErrorAction errorAction);
void RemoveSrune(ReceivedAction receivedAction, ErrorAction errorAction);
// Takes a whole Deck, but only what DECK_SET_REQUEST_FIELDS lists is sent.
void Set(const Container::Deck& data, ReceivedAction receivedAction, ErrorAction errorAction);
void SetSrune(uint32_t jID, uint32_t dID, const engine::List<int64_t>& srunes1, const engine::List<int64_t>& srunes2,
              const engine::List<int64_t>& srunes3, const engine::List<int64_t>& srunes4, ReceivedAction receivedAction,
              ErrorAction errorAction);
void SetSubDeck(uint32_t jID, uint32_t dID, const engine::List<int64_t>& slot, ReceivedAction receivedAction,
                ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Deck
